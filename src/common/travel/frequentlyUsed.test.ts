import { expect, test } from 'vitest'
import { dialogs } from '@/kit/dialogs'
import { refuse, startService } from '../../../service/testing'
import { frequentlyUsedBusinessAddApi } from '../endpoints/member/frequentlyUsed'
import { addFrequentlyUsed, getFrequentlyUsedIndex } from './frequentlyUsed'

test('entries filed in quick succession all arrive, and a refusal goes to the caller', async () => {
  const service = startService()
  service.signIn('owner')
  const hotel = (mainKey: number) => ({ productType: 1, arrivalCity: '321', mainKey, productName: `${mainKey}` })
  await Promise.all([addFrequentlyUsed(hotel(321001)), addFrequentlyUsed(hotel(321002))])
  expect(dialogs.toast?.title).toBe('已设为常用')
  const { data } = await getFrequentlyUsedIndex({ productType: 1, arrivalCity: '321' })
  expect(data?.frequentlyUsed?.map(({ mainKey }) => mainKey).sort()).toEqual([321001, 321002])

  service.answerNext(frequentlyUsedBusinessAddApi.address, refuse('最多添加20个'))
  await expect(addFrequentlyUsed(hotel(321003))).rejects.toMatchObject({ message: '最多添加20个' })
})
