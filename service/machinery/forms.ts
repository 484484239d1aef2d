type Fields = Record<string, unknown>

/** A form holds only text. These fields are text in the service's model too, whatever they look like. */
const textFields = /(Phone|Name|Address|Reason|CityId|Code|Mark|SerialNo|OrderIds?|MemberId|Token|^keywords|^city)$/

function valueOf(field: string, text: string) {
  if (textFields.test(field)) return text
  return text === 'true' || text === 'false' ? text === 'true' : String(Number(text)) === text ? Number(text) : text
}

const forms = new WeakSet<object>()
/** Only the pages of the web view call the car module with forms. */
export const cameAsForm = (params: object) => forms.has(params)

/** Rebuilds a record from `name[member]`, `name[]` and `name[index][member]`. What is empty is absent. */
export function fromForm(body: string) {
  const fields: Fields = {}
  for (const [name, text] of new URLSearchParams(body)) {
    const keys = name.replaceAll(']', '').split('[')
    if (!text || keys.some(key => key in Object.prototype)) continue
    let holder = fields
    for (const [depth, key] of keys.slice(0, -1).entries()) holder = (holder[key] ??= /^\d*$/.test(keys[depth + 1]!) ? [] : {}) as Fields
    holder[keys.at(-1) || Object.keys(holder).length] = valueOf(keys.findLast(Boolean) ?? '', text)
  }
  forms.add(fields)
  return fields
}
