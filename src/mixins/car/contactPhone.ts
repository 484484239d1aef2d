import { computed, type Ref } from 'vue'
import { digitsIn, fitted } from '@/common/utils/text'
import { checkContactPhone } from '@/mixins/orderForm/submission'

/** The phone at which a driver calls. Until he has typed one, the last one that he used stands. */
export function contactPhoneMixin(typedPhone: Ref<string | undefined>, last: () => string | undefined) {
  const contactPhone = computed(() => typedPhone.value ?? last() ?? '')
  return {
    contactPhone,
    setPhone: (text: string) => (typedPhone.value = fitted(digitsIn(text), 11, contactPhone.value)),
    checkPhone: () => checkContactPhone(contactPhone.value),
  }
}
