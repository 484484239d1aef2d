/** A deep copy, so that a popup can edit a draft. Functions are shared; maps, sets and the like become undefined. */
export function deepClone<Value>(value: Value): Value {
  return (value && typeof value === 'object' ? cloneObject(value) : value) as Value
}

function cloneObject(object: object): unknown {
  if (Array.isArray(object)) return object.map(deepClone)
  switch (Object.prototype.toString.call(object)) {
    case '[object String]':
    case '[object Number]': return object.valueOf()
    case '[object Boolean]': return Object(object.valueOf())
    // eslint-disable-next-line no-restricted-globals -- It copies an instant, and reads no clock.
    case '[object Date]': return new Date(object as Date)
    case '[object Object]': {
      const fields: [string, unknown][] = []
      for (const key in object) fields.push([key, deepClone(object[key as keyof typeof object])])
      return Object.fromEntries(fields)
    }
  }
}
