/*
 * An element with an empty template, without state or behaviour.
 */
import { Component } from '@angular/core';

@Component({ selector: 'app-set-quantity-produced-labels', template: '' })
export default class SetQtyProducedLabelsPage {}
