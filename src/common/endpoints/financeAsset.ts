/*
 * Groups the `finance-asset` bank lookups as plain endpoints in one object.
 */
import { endpoint } from '../endpoint'

export const financeAssetEndpoints = {
  ListBankType: endpoint('finance-asset', 'asset/listBankType'),
  PageBankInfo: endpoint('finance-asset', 'asset/pageBankInfo'),
}
