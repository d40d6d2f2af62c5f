/*
 * An empty page: neither its template nor its class holds anything.
 */
import { Component } from '@angular/core';

@Component({ selector: 'app-list-production-pending-closure', template: '' })
export default class ListProductionPendingClosurePage {}
