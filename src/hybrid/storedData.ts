import { $dataManager } from '@/common/dataManager'

/** Lists that are the same for everybody, shared with the app. Nothing stored reads as an empty record. */
export const getStorageData = async <Fields extends object>(key: string): Promise<Partial<Fields>> =>
  await $dataManager.getDBData<Fields>('globalData', key).catch(() => undefined) || {}

/** Does not wait until it is stored. */
export const setStorageData = (key: string, value: object) => void $dataManager.setDBData('globalData', key, value).catch(() => {})
