import { computed } from 'vue'
import { passes } from '@/mixins/orderForm/passes'
import { type ApplicationsHost, carApplicationsMixin } from '../order/applications'
import type { CarChoices } from './choices'
import { didiPlatform } from './rules'

/** The travel application of an older car form, and the reason for a ride that differs from it. */
export function formApplications(choices: CarChoices, host: Omit<ApplicationsHost, 'travellerName'>) {
  const IsCanChangeTravel = () => !!choices.infoData.IsCanChangeTravel
  const applications = carApplicationsMixin({
    travellerName: () => choices.infoData.CustomerInfo?.Name ?? '',
    pickerQuery: () => ({ iscanchangetravel: IsCanChangeTravel() }),
    ...host,
  })
  const asksChangeReason = computed(() => choices.platformType === didiPlatform && IsCanChangeTravel()
    && applications.instanceList.value.some(({ IsMatchTravel }) => IsMatchTravel === false))

  return {
    ...applications,
    asksChangeReason,
    checkChangeReason: () => passes(!asksChangeReason.value || choices.travelChangeReason, '请输入行程变更原因'),
  }
}
