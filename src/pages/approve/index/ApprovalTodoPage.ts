import { inboxMixin } from '@/mixins/approval/inbox'
import { classicTodo } from '@/mixins/approval/inboxes'

export function ApprovalTodoPage() {
  const inbox = inboxMixin(classicTodo)

  /** Every letter searches at once; a field emptied by hand keeps what was found. */
  async function search(keyWords: string) {
    inbox.keyWords = keyWords
    if (keyWords.trim()) await inbox.choose({})
  }

  return Object.assign(inbox, { search })
}
