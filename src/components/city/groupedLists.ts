/** The fields of a group that hold a list, which a service leaves out when it is empty. */
export type ListField<Group> = { [Key in keyof Group]-?: NonNullable<Group[Key]> extends readonly object[] ? Key : never }[keyof Group]
export type EntryIn<Group, Key extends ListField<Group>> = NonNullable<Group[Key]> extends readonly (infer Entry extends object)[]
  ? Entry : never

export const entriesIn = <Group, Key extends ListField<Group>>(group: Group, key: Key) => (group[key] ?? []) as EntryIn<Group, Key>[]
