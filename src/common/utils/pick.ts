/** A copy with only the given fields, as far as the record has them. */
export const pick = <Whole extends object>(record: Whole, fields: readonly (keyof Whole)[]) =>
  Object.fromEntries(fields.filter(field => field in record).map(field => [field, record[field]])) as Partial<Whole>
