/** Functions that the oldest browsers lack. (Newer syntax needs nothing here: the build rewrites it.) */
const fillIn = (owner: object, name: string, value: unknown) => {
  if (!(name in owner)) Object.defineProperty(owner, name, { value, configurable: true, writable: true })
}

fillIn(Array.prototype, 'at', function (this: unknown[], index: number) {
  return this[index < 0 ? this.length + index : index]
})
fillIn(Object, 'hasOwn', (record: object, name: string) => Object.prototype.hasOwnProperty.call(record, name))
