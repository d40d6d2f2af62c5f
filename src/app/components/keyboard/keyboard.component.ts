import { Component } from '@angular/core';

@Component({ selector: 'app-keyboard', template: '' })
export class KeyboardComponent {}
