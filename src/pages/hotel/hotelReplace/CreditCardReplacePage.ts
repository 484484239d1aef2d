import { reactive, ref } from 'vue'
import { navigateBack, pages, usePage } from '@/kit/page'
import { isSameId } from '@/common/endpoint'
import { DeleteCreditCard, GetCreditCardPageInfos, type SavedCard } from '@/common/endpoints/payment/creditCards'
import { Toast } from '@/common/feedback'
import { tellRefusal } from '@/common/refusals'
import { $request } from '@/common/request'
import { openingMixin, submitMixin } from '@/mixins/common/pageRequests'
import { cardInUse, choiceOf, chosenCard } from '@/mixins/hotel/guarantee/cardChoice'

/** The saved cards: one of them is chosen, or deleted, or none is wanted. */
export function CreditCardReplacePage() {
  const { submit } = submitMixin()
  const askCards = async () => (await $request({ apiName: GetCreditCardPageInfos })).Data.CreditCards ?? []
  const { content: creditCardsArr, ...opening } = openingMixin(askCards)
  const CreditID = ref(cardInUse.take()?.CreditID)
  const opener = pages[pages.indexOf(usePage()) - 1]

  /** A card in use that is gone gives way to the first that is left. */
  function show(cards: SavedCard[]) {
    creditCardsArr.value = cards
    if (!CreditID.value || cards.some(card => isSameId(card.CreditID, CreditID.value))) return
    chosenCard.give(choiceOf(cards[0]), opener)
    CreditID.value = cards[0]?.CreditID
  }

  async function deleteCard(card: SavedCard) {
    try {
      if (!await submit(() => $request({ apiName: DeleteCreditCard, params: { CreditID: card.CreditID } }))) return
      Toast('删除成功')
      show(creditCardsArr.value!.filter(other => !isSameId(other.CreditID, card.CreditID)))
    }
    catch (error) {
      tellRefusal(error)
    }
    await askCards().then(show, () => {})
  }

  return reactive({
    ...opening,
    creditCardsArr,
    CreditID,
    /** Without a card: another one. */
    choose(card?: SavedCard) {
      chosenCard.give(choiceOf(card), opener)
      CreditID.value = undefined
      navigateBack()
    },
    deleteCard,
  })
}
