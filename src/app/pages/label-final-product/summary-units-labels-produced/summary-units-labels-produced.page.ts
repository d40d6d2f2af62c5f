/*
 * An empty page: it renders no content and has no members.
 */
import { Component } from '@angular/core';

@Component({ selector: 'app-summary-units-labels-produced', template: '' })
export default class SummaryUnitsLabelsProduced {}
