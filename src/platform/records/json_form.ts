/**
 * The record as plain data, the way it crosses to another window. Models lose what they derive when they are posted as they
 * are; their JSON form has it. Functions and elements stay behind.
 */
export function jsonForm<Data>(record: Data): Data {
  return JSON.parse(JSON.stringify(record)) as Data;
}
