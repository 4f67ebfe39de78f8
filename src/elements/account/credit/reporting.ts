import { Component } from '@angular/core';

@Component({ selector: 'ov-profile-reporting', template: '<h3 class="ov-list-note">Coming Soon!</h3>', styleUrl: '../../../common/lists/list.css' })
export class ProfileReportingComponent {}
