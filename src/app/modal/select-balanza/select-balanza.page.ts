import { Component } from '@angular/core';

@Component({ selector: 'app-select-balanza', template: '' })
export default class SelectBalanzaPage {}
