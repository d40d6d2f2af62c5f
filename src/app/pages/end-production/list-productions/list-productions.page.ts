/*
 * An element with an empty template, without state or behaviour.
 */
import { Component } from '@angular/core';

@Component({ selector: 'app-list-productions', template: '' })
export default class ListProductionsPage {}
