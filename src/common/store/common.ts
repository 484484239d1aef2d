import { defineStore } from 'pinia'
import { deployment } from '../deployment'
import { isSameId } from '../endpoint'
import type { Banner } from '../endpoints/home/notices'
import { type Account, GetSettings } from '../settings'

/** What the travel service tells about this edition of the app. */
export interface EnterpriseInfo {
  agentAppName: string
  agentLogoDist: string
  agentName: string
  agentPlatId: string | number
  /** Overrides the built-in address; without a final "/". */
  apiUrl: string
  hostUrl: string
  integralLogoUrl: string
  platId: string
  servicePhone: string
  filingInfo: string
  /** 1 the online service, 2 the service phone */
  serviceType?: number
  /** For which enterprise it was told. */
  enterpriseId?: number
}

/** A visitor who came through the Quvex channel. */
export interface QuvexUser extends Partial<Account> {
  RefId?: number | string
  appkey?: string
  QuvexTraceId?: string
  phone?: string
}

type Product = 'hotel' | 'flight' | 'train'
type HistoryEntry = Record<string, unknown>

export const useCommonStore = defineStore('common', {
  state: () => ({
    /** Undefined until the service has told. */
    hasSubsidyPermission: undefined as boolean | undefined,
    travelBillCanChange: true,
    hasErrorOrderCount: 0,
    needTravelFormVuex: 0,
    isVeldraSale: false,
    isVeldraOnwer: false,
    homepageBanners: [] as Banner[],
    enterpriseInfo: {
      agentAppName: '',
      agentLogoDist: '',
      agentName: '',
      agentPlatId: '',
      apiUrl: '',
      hostUrl: '',
      integralLogoUrl: '',
      platId: '',
      servicePhone: '',
      filingInfo: '',
    } as Partial<EnterpriseInfo>,
    history: { hotel: [], flight: [], train: [] } as Record<Product, HistoryEntry[]>,
    QuvexUserInfo: { RefId: Number(deployment.quvexRefId), appkey: '', QuvexTraceId: '' } as QuvexUser,
    /** Design-system popups that are open. */
    NvPopupShowNum: 0,
  }),

  getters: {
    startLogo: (state): string => logo(state.enterpriseInfo, 'logo_load.png'),
    homeLogo: (state): string => logo(state.enterpriseInfo, 'logo_home.png'),
    productLogo: (state): string => logo(state.enterpriseInfo, 'logo_product.png'),
    loginLogo: (state): string => state.QuvexUserInfo.QuvexTraceId
      ? `${deployment.imageUrl}tmc/norvant/logo_login2.png`
      : logo(state.enterpriseInfo, 'logo_login.png'),
    appName: (state): string => state.QuvexUserInfo.QuvexTraceId ? '商旅酒店' : state.enterpriseInfo.agentAppName ?? '',
    enterpriseName: (state): string => state.enterpriseInfo.agentName ?? '',
    agentPlatId: (state): string | number => state.enterpriseInfo.agentPlatId ?? '',
    servicePhone: (state): string => state.enterpriseInfo.servicePhone ?? '',
    serviceType: (state): number | undefined => state.enterpriseInfo.serviceType,
    hostUrl: (state): string => state.enterpriseInfo.hostUrl ?? '',
    QuvexTraceId: (state): string => state.QuvexUserInfo.QuvexTraceId ?? '',
    QuvexAppkey: (state): string => state.QuvexUserInfo.appkey ?? '',
  },

  actions: {
    setHomepageBanners(banners?: Banner[]) { this.homepageBanners = banners ?? [] },
    setSubsidyPermission(flag?: boolean) { this.hasSubsidyPermission = flag },
    setTravelBillCanChange(flag?: boolean) { this.travelBillCanChange = flag ?? false },
    setHasErrorOrderCount(count?: number) { this.hasErrorOrderCount = count ?? 0 },
    setNeedTravelFormVuex(value?: number) { this.needTravelFormVuex = value ?? 0 },
    setIsVeldraSale(flag?: boolean) { this.isVeldraSale = flag ?? false },
    setIsVeldraOnwer(flag?: boolean) { this.isVeldraOnwer = flag ?? false },
    updateEnterpriseInfo(info?: Partial<EnterpriseInfo>) { this.enterpriseInfo = info ?? {} },
    setQuvexUserInfo(info: QuvexUser) { this.QuvexUserInfo = { ...this.QuvexUserInfo, ...info } },
    resetQuvexUserInfo() { this.QuvexUserInfo = {} },
    setNvPopupShowNum(change?: number) { this.NvPopupShowNum += change ?? 0 },
    resetNvPopupShowNum() { this.NvPopupShowNum = 0 },

    /** At most 12 searches of each product, the newest first, none twice. */
    addHistory({ type, data, keyId = 'Name' }: { type: Product, data: HistoryEntry, keyId?: string }) {
      const others = [...this.history[type]]
      const same = others.findIndex(entry => String(entry[keyId]) === String(data[keyId]))
      if (same >= 0) others.splice(same, 1)
      this.history[type] = [data, ...others].slice(0, 12)
    },
    clearHistory(type: Product) { this.history[type] = [] },
  },
})

function logo(info: Partial<EnterpriseInfo>, file: string) {
  return `${deployment.imageUrl}tmc/${info.agentLogoDist ?? ''}/${file}`
}

/** Finance staff of the deployment's own finance enterprise, who get the repayment bill. */
export function isZVFinancial() {
  const { IsFinancial, MemberInfo } = GetSettings()
  return !!IsFinancial && !!deployment.financeEnterpriseId && isSameId(MemberInfo?.EnterpriseId, deployment.financeEnterpriseId)
}
