import { Component } from '@angular/core';
import { mdiEmoticonSadOutline } from '@mdi/js';
import { Icon } from '../../common/ui/icon/icon';

/** The end of the road until the app is started again. */
@Component({
  selector: 'ov-under-age-screen',
  imports: [Icon],
  template: `
    <b>Oh Noes</b>
    <ov-icon [path]="sadFace" />
    <p role="status">You Must Be Over <b>21</b> To Use This App</p>
  `,
  styles: `
    :host {
      display: grid;
      place-content: center;
      justify-items: center;
      gap: 16px;
      min-height: 100%;
      box-sizing: border-box;
      padding: 24px;
      font-size: 20px;
      text-align: center;
    }
    ov-icon {
      font-size: 64px;
    }
    p {
      margin: 0;
    }
  `,
})
export class UnderAgeScreen {
  protected readonly sadFace = mdiEmoticonSadOutline;
}
