/*
 * Declares a page with an empty template, so it shows nothing.
 */
import { Component } from '@angular/core';

@Component({ selector: 'app-list-modify-materia-prima', template: '' })
export default class ListModifyMateriaPrimaPage {}
