import { reactive } from 'vue'
import { navigateBack, usePage } from '@/kit/page'
import { GetBlongBankInfos } from '@/common/endpoints/payment/creditCards'
import { $request } from '@/common/request'
import { openingMixin } from '@/mixins/common/pageRequests'
import { cardInUse, cardModes, chosenCard } from '@/mixins/hotel/guarantee/cardChoice'

/** Where the bank of a new card is chosen. */
export function BankListPage() {
  const { Index } = usePage().query
  const { content: bankCardList, ...opening } = openingMixin(async () =>
    (await $request({ apiName: GetBlongBankInfos })).Data.BlongBanks ?? [])
  const chosen = cardInUse.take()?.Name

  return reactive({
    ...opening,
    bankCardList,
    isChosen: (Name: string, index: number) => chosen ? Name === chosen : String(index) === Index,
    choose(Name: string) {
      chosenCard.give({ bul: cardModes.newCard, Name })
      navigateBack()
    },
  })
}
