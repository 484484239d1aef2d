import { scrollPageTo } from '@/kit/page'
import type { CountedPage } from '@/common/endpoints/bills/accounts'
import { type Picker, pickerMixin } from '@/mixins/pickers/picker'

/** A picker of accounts, banks or suppliers: its search leaves out every blank. */
export function keyPickerMixin<Row>(options: Picker<Row>) {
  const picker = pickerMixin(options)

  async function KeyInput(text: string) {
    const key = text.replace(/\s/g, '')
    if (key === picker.keyword.value) return
    scrollPageTo(0)
    await picker.search(key)
  }

  return { ...picker, KeyInput }
}

export const asRows = <Row>(page: CountedPage<Row> | null | undefined, index: number) =>
  ({ rows: page?.List ?? [], isLast: index >= (page?.PageInfo?.PageCount ?? 0) })
