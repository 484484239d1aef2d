import { reactive, ref } from 'vue'

/** For a part that is an `NvPopup`: what it binds to that, and the operations that it offers its page. */
export function popupState() {
  const isOpen = ref(false)
  const onChange = (isNowOpen: boolean) => void (isOpen.value = isNowOpen)
  return { shell: reactive({ open: isOpen, onChange }), open: () => onChange(true), close: () => onChange(false) }
}
