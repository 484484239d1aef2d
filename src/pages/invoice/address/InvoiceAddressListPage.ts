import { choiceListMixin } from '@/mixins/invoices/choiceList'
import { addressChoices } from '@/mixins/invoices/choices'

export const InvoiceAddressListPage = () => choiceListMixin(addressChoices)
