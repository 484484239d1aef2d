import { reactive, toRefs } from 'vue'
import { productTypeConfig } from '@/common/products'
import { financeCostBelongMixin, noFinanceFields } from '../finance'
import { applicationsMixin } from './applications'
import { attributionMixin } from './attribution'
import { certificatesMixin } from './certificates'
import { costCentersMixin } from './costCenters'
import { couponMixin, type CouponTerms } from './coupon'
import { formBaseMixin, type FormTerms } from './formBase'
import { placingMixin } from './placing'
import { standardMixin } from './standard'

/** What the first generation's order forms share. Call it first: its load and show steps come before the form's own. */
export function bookingValidationMixin(terms: FormTerms & CouponTerms) {
  const form = formBaseMixin(terms)
  const applications = applicationsMixin(form)
  const attribution = attributionMixin(form)
  const costs = costCentersMixin(form, applications, attribution)

  /** A private trip shows no finance rows, so it needs none. */
  const asksFinance = () => form.isFinance && !!form.isTravelBussiness
  const finance = financeCostBelongMixin({
    productType: form.productType,
    bookDepartmentId: () => asksFinance() ? attribution.bookDepartmentId : 0,
    needsRows: form.productType === productTypeConfig.takeout,
  })

  form.keep('finance', finance.financeChoices, finance.restoreFinance)
  const coupon = couponMixin(form, terms)

  return reactive({
    ...toRefs(form),
    ...toRefs(applications),
    ...toRefs(attribution),
    ...toRefs(costs),
    ...toRefs(standardMixin(form, applications)),
    ...toRefs(coupon),
    ...toRefs(certificatesMixin()),
    ...toRefs(placingMixin(form, { applications, attribution, costs, finance, coupon })),
    ...toRefs(finance),
    checkBeLongCanSubmit: () => !asksFinance() || finance.checkBeLongCanSubmit(),
    financeFields: () => asksFinance() ? finance.financeFields() : form.isFinance ? noFinanceFields : {},
  })
}
export type BookingValidation = ReturnType<typeof bookingValidationMixin>
