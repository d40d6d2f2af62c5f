import { Component } from '@angular/core';

@Component({ selector: 'app-zebra-print-queue', template: '' })
export class ZebraPrintQueueComponent {}
