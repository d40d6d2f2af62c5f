/*
 * Renders nothing: an empty template and a class without members.
 */
import { Component } from '@angular/core';

@Component({ selector: 'app-list-resumed-productions', template: '' })
export default class ListResumedProductionsPage {}
