import { expect, it } from 'vitest';
import { reflectComponentType } from '@angular/core';
import { ELEMENT_INTERFACES, type ElementInterface, type ElementKey } from './element_interfaces';
import { ELEMENTS } from './elements';

it.each(Object.keys(ELEMENTS) as ElementKey[])('%s has the inputs and outputs of its row', async key => {
  const { inputs, outputs } = reflectComponentType(await ELEMENTS[key]())!;
  const row: ElementInterface = ELEMENT_INTERFACES[key];
  expect([inputs.map(({ templateName }) => templateName).toSorted(), outputs.map(({ templateName }) => templateName).toSorted()]).toEqual([
    [...(row.inputs ?? [])].toSorted(),
    [...(row.outputs ?? [])].toSorted(),
  ]);
});
