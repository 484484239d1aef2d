import { choiceListMixin } from '@/mixins/invoices/choiceList'
import { titleChoices } from '@/mixins/invoices/choices'

export const InvoiceTitleListPage = () => choiceListMixin(titleChoices)
