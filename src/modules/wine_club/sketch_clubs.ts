import { mdiCurrencyUsd, mdiRefresh } from '@mdi/js';
import { CLUB_PICTURE } from '../../platform/runtime/host_pictures';
import { clubPeriod, type WineClubRecord } from '../../platform/records/wine_club_model';
import { draw, drawIcon, themeOn } from '../../common/ui/draw';
import { showSketch } from '../../elements/sketches';

/** Clubs that fill a screen. */
const MOST_CLUBS = 4;

export const successor = 'ov-club-row';

/** A store's clubs, words before pictures, as plain elements with the components' names and classes, until those are there. */
export function show(view: HTMLElement, clubs: WineClubRecord[], { merchant }: { merchant: { wine_club?: { name?: string; image?: string } | null } }) {
  const named = clubs.filter(({ name }) => name);
  if (!named.length) return undefined;
  const { name, image } = merchant.wine_club ?? {};
  return showSketch(
    view,
    draw('div', 'ov-sketch', [
      draw('ov-wine-club-page', themeOn(view), [
        draw('div', 'ov-club-page', [
          draw('ov-wine-clubs', '', [
            image && draw('img', 'ov-clubs-header', [], { loading: 'lazy', src: image, alt: 'Wine Clubs' }),
            draw('h2', 'ov-clubs-title', [name]),
            draw('div', 'ov-clubs-tabs', [tab('Plans', 'ov-is-current'), tab('Information')]),
            draw('div', 'ov-clubs-tab', [draw('ov-clubs-list', '', named.slice(0, MOST_CLUBS).map(sketchClub))]),
          ]),
        ]),
      ]),
    ]),
  );
}

function sketchClub(club: WineClubRecord): HTMLElement {
  const { name, image, subscribed, display_amount = 0, cycle_friendly_name, description } = club;
  const [whole, cents = ''] = String(display_amount).split('.');
  const text = (description ?? '').replace(/<[^>]*>/g, '').replace(/&nbsp;/gi, ' ');
  return draw('div', 'ov-club', [
    draw('ov-club-row', '', [
      draw('club-subscribe-section', '', [
        draw('img', 'ov-club-image', [], { loading: 'lazy', src: image ?? CLUB_PICTURE, alt: '' }),
        draw('subscription-button', '', [
          draw('button', `ov-subscribe${subscribed ? ' mdc-button--outlined' : ''}`, [subscribed ? 'Subscribed' : 'Subscribe Now'], { type: 'button' }),
        ]),
      ]),
      draw('div', 'ov-club-main', [
        draw('div', 'ov-club-head', [
          draw('h3', 'ov-club-name', [draw('button', 'ov-club-open', [name], { type: 'button' })]),
          draw('price-wrapper', '', [draw('span', 'ov-price', [draw('b', '', [`$${whole}`]), draw('span', 'ov-price-cents', [`.${cents.padEnd(2, '0')}`])])]),
        ]),
        draw('ov-club-facts', '', [
          fact(mdiRefresh, [cycle_friendly_name]),
          fact(mdiCurrencyUsd, ['Price: ', draw('b', '', [`$${display_amount} /${clubPeriod(cycle_friendly_name)}`])]),
        ]),
        draw('div', 'ov-club-details', [
          draw('b', '', ['Details:']),
          text && draw('div', 'ov-club-description', [text]),
          text && draw('span', 'ov-club-cut', ['...']),
        ]),
      ]),
    ]),
  ]);
}

const tab = (name: string, className = '') => draw('button', `mdc-tab ${className}`, [name], { type: 'button' });

const fact = (icon: string, content: Parameters<typeof draw>[2]) =>
  draw('ov-metadata-row', '', [draw('ov-icon', '', [drawIcon(icon, 'display: block; fill: currentcolor')]), draw('span', '', content)]);
