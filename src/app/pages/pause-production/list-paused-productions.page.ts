/*
 * An empty page: it has a selector and renders nothing.
 */
import { Component } from '@angular/core';

@Component({ selector: 'app-list-paused-productions', template: '' })
export default class ListPausedProductionsPage {}
