/*
 * An empty component: its template is blank and its class holds nothing.
 */
import { Component } from '@angular/core';

@Component({ selector: 'app-cancel-production', template: '' })
export default class CancelProductionPage {}
