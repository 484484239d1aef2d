import { reactive } from 'vue'
import { navigateTo, onShow, type PageAddress } from '@/kit/page'
import { isSameId } from '@/common/endpoint'
import { agrees, inform, Toast } from '@/common/feedback'
import { submitMixin } from '@/mixins/common/pageRequests'
import { pageListMixin } from '@/mixins/lists/pageList'
import { chooseMixin, pickerPage, takeAskedRow } from '@/mixins/pickers/picker'

export interface Choice<Value> {
  id: string
  name: string
  note: string
  /** What a form holds of it. */
  value: Value
}

export interface ChoiceKind<Value> {
  noun: string
  emptyText: string
  editor: PageAddress
  /** The key under which the editor takes an id. */
  idKey: string
  fetch(Page: { Index: number, Size: number }): Promise<Choice<Value>[]>
  remove(id: string): Promise<unknown>
}

const all = { Index: 0, Size: 100 }

/** For whoever sends the chosen one, or its id: it may have been corrected or deleted since, in another tab. */
export async function choiceNow<Value>({ noun, fetch }: ChoiceKind<Value>, chosenId: string) {
  const choice = (await fetch(all)).find(({ id }) => isSameId(id, chosenId))
  if (!choice) throw { Msg: `该${noun}已被删除，请重新选择` }
  return choice.value
}

/** The member's titles or addresses for paper invoices: he keeps them here, and picks one for the page below. */
export function choiceListMixin<Value>(kind: ChoiceKind<Value>) {
  const { noun, emptyText } = kind
  const { current: chosenId, answer } = takeAskedRow<Value, string>()
  const isSelect = ({ id }: { id: string }) => isSameId(id, chosenId)

  const { reload, reloadWithout, ...paging } = pageListMixin('id', async () => {
    const rows = await kind.fetch(all)
    // It may have been edited.
    const held = rows.find(isSelect)
    if (held) answer(held.value)
    return { rows, isLast: true }
  }, { isQuiet: true })
  onShow(reload)

  const { submit } = submitMixin()
  const { choose } = chooseMixin<Choice<Value>>(({ value }) => answer(value))
  /** Until the list has come again, its rows may be from before they were edited. */
  const isOld = () => !!paging.list.failure || paging.list.status === 'loading'
  async function select({ id }: { id: string }) {
    if (isOld() && (!await submit(reload) || isOld())) return
    const choice = paging.list.rows.find(row => isSameId(row.id, id))
    if (choice) choose(choice)
  }

  const openEditor = pickerPage<Value, string>(kind.editor, 'edited', answer)
  const add = () => navigateTo(kind.editor, { type: 0 })
  const edit = ({ id }: { id: string }) => openEditor(chosenId, { type: 1, [kind.idKey]: id })

  async function remove({ id }: { id: string }) {
    if (isSelect({ id })) return void await inform(`该${noun}正在被使用，不可删除！`)
    const confirm = await agrees(`确定删除该${noun}吗？`, '确认')
    if (!confirm || !await submit(() => kind.remove(id), '删除中...')) return
    Toast('删除成功')
    await reloadWithout(row => isSameId(row.id, id))
  }

  return reactive({ ...paging, noun, emptyText, isSelect, select, add, edit, remove })
}
