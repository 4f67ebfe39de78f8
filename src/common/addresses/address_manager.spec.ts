import { TestBed } from '@angular/core/testing';
import { beforeEach, describe, expect, it, vi } from 'vitest';
import { ElementsConfigManager } from '../../platform/configuration/elements_config_manager';
import { AddressGeoService } from './address_geo';
import { AddressManager, type LastLocation } from './address_manager';
import { type Place } from './place_address';
import { RemoteCustomerStore } from '../customer/remote_customer_store';
import { RemoteStorageService } from '../services/remote_storage_service';

const part = (type: string, name: string, short = name) => ({ types: [type, 'political'], long_name: name, short_name: short });

/** The maps service's own kind of point. */
class ServicePoint {
  readonly degrees = 5;
  lat() {
    return this.degrees;
  }
  lng() {
    return this.degrees;
  }
}

describe('AddressGeoService', () => {
  const geo = () => TestBed.inject(AddressGeoService);

  it.each<{ place: string; components: Place['address_components']; expected: object }>([
    {
      place: 'a house',
      components: [
        part('street_number', '12'),
        part('route', 'Main St'),
        part('sublocality', 'North Side'),
        part('locality', 'Springfield'),
        part('administrative_area_level_1', 'Illinois', 'IL'),
        part('postal_code', '62701'),
        part('country', 'United States', 'US'),
      ],
      expected: { street_address: '12 Main St', street_number: '12', city: 'Springfield', state: 'IL', zipcode: '62701', country_code: 'US' },
    },
    {
      place: 'a street that begins with its number',
      components: [part('route', '7 Elm Rd')],
      expected: { street_number: '7', street_address: '7 Elm Rd', zipcode: '10001' },
    },
    { place: 'a number without a street', components: [part('street_number', '7')], expected: { street_address: '7' } },
    { place: 'nothing', components: undefined, expected: { street_address: null, location: { lat: null, lng: null } } },
  ])('makes an address of $place', ({ components, expected }) => {
    expect(geo().autocompleteFormat({ address_components: components }, '10001')).toMatchObject(expected);
  });

  it('takes the access point of a place before its centre', () => {
    const geometry = { location: { lat: 1, lng: 2 }, access_points: [{ location: { lat: 3, lng: 4 } }] };
    expect(geo().extractLatLngFromGoogle({ geometry })).toEqual({ lat: 3, lng: 4 });
    expect(geo().extractLatLngFromGoogle({ geometry: { location: new ServicePoint() as unknown as google.maps.LatLng } })).toEqual({ lat: 5, lng: 5 });
  });

  it('writes an address on one line without its gaps', () => {
    expect(geo().formatAddress({ street_address: '1 Main St', city: 'Springfield', state: 'IL', zipcode: '62701' })).toBe('1 Main St, Springfield, IL 62701');
    expect(geo().formatAddress({ city: 'Springfield', state: 'IL' })).toBe('Springfield, IL');
  });

  it('measures in miles', () => {
    const origin = { lat: 0, lng: 0 };
    const oneDegreeEast = { lat: 0, lng: 1 };
    expect(geo().distanceInMiles(geo().distance(origin, oneDegreeEast)!)).toBe('69.17');
    expect(geo().distanceInMiles(0)).toBe('0.00');
    expect(geo().distance(origin, { lat: null, lng: null })).toBeNull();
    expect(geo().distance(origin, { lat: '', lng: '' })).toBeNull();
  });
});

describe('AddressManager', () => {
  it('keeps the address chosen last and tells about a new one', async () => {
    const stored = new Map<string, string>();
    const storage = {
      store: (key: string, value: unknown) => void stored.set(key, String(value)),
      fetch: (key: string) => Promise.resolve(stored.get(key) ?? null),
    };
    TestBed.configureTestingModule({ providers: [{ provide: RemoteStorageService, useValue: storage }] });
    const manager = TestBed.inject(AddressManager);
    const heard: LastLocation[] = [];
    manager.addressChanged.subscribe(location => heard.push(location));

    expect(await manager.fetchLastLocation()).toEqual({ address: null, addressObj: null });
    manager.storeAddress({ formatted_address: '12 Main St', address_components: [part('locality', 'Springfield')] });
    expect(heard).toMatchObject([{ address: '12 Main St', addressObj: { city: 'Springfield' } }]);
    const { address, addressObj } = await manager.fetchLastLocation();
    expect([address, JSON.parse(addressObj as string)]).toMatchObject(['12 Main St', { city: 'Springfield' }]);

    manager.storeAddress({});
    expect(await manager.fetchLastLocation()).toEqual({ address: null, addressObj: null });
  });
});

describe('RemoteCustomerStore', () => {
  const hearOf = (customer: unknown) => {
    const message = { type: 'orvalia:Customer_CustomerChanged_request', data: { inner_data: customer } };
    window.dispatchEvent(new MessageEvent('message', { data: message, source: window, origin: window.origin }));
  };

  beforeEach(() => TestBed.configureTestingModule({ providers: [{ provide: ElementsConfigManager, useValue: {} }] }));

  it('follows the customer of the page modules', () => {
    const store = TestBed.inject(RemoteCustomerStore);
    hearOf(null); // who was signed in for another test file
    const heard = vi.fn();
    const leave = store.onChange(heard);
    expect(heard).not.toHaveBeenCalled();
    hearOf({ id: 1, creditCards: [{ last_4: '1881' }, { last_4: '4242' }] });
    expect(store.getCustomer()!.creditCards.map(card => card.formattedNumber(false))).toEqual(['**** 1881', '**** 4242']);
    hearOf(null);
    expect(heard).toHaveBeenLastCalledWith(null);
    leave();
    hearOf({ id: 2 });
    expect(heard).toHaveBeenCalledTimes(2);
  });

  it('lets the next user act for nobody', () => {
    localStorage.setItem('ov_actingAsEntity', '{"id":7,"user_id":1}');
    TestBed.inject(RemoteCustomerStore).afterCustomerSignOut();
    expect(localStorage.getItem('ov_actingAsEntity')).toBeNull();
  });
});
