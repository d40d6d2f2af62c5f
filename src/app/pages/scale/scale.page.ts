import { Component } from '@angular/core';

@Component({ selector: 'app-scale', template: '' })
export default class ScalePage {}
