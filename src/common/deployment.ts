/** What differs from one deployment to the next. `.env.example` lists the names and says what they mean. */
const env: Record<string, string | undefined> = import.meta.env ?? {}
const text = (name: string, fallback = '') => env[`VITE_${name}`] ?? fallback

export const deployment = {
  webSiteUrl: text('WEB_SITE_URL'),
  apiUrl: text('API_URL', '/norvant/'),
  imageUrl: text('IMAGE_URL', '/images/'),
  agreementUrl: text('AGREEMENT_URL', '/agreement/'),
  servicePhone: text('SERVICE_PHONE', '400-000-0000'),

  dingTalkLiteRefId: text('DINGTALK_LITE_REF_ID', '154'),
  noTabbarRefId: text('NO_TABBAR_REF_ID', '188'),
  quvexRefId: text('QUVEX_REF_ID', '219'),
  ticketLoginRefId: text('TICKET_LOGIN_REF_ID', '176'),
  startRouteRefId: text('START_ROUTE_REF_ID', '191'),
  noTakeoutRefId: text('NO_TAKEOUT_REF_ID', '192'),
  entryApplyRefId: text('ENTRY_APPLY_REF_ID', '193'),
  financeEnterpriseId: Number(text('FINANCE_ENTERPRISE_ID', '0')),
  veldraSalesEntperiseId: Number(text('VELDRA_SALES_ENTERPRISE_ID', '1004')),

  /** The account of the Quvex channel. Without it the app has no channel entry. */
  quvexEnterpriseId: Number(text('QUVEX_ENTERPRISE_ID', '0')),
  quvexMemberId: text('QUVEX_MEMBER_ID'),
  quvexMemberName: text('QUVEX_MEMBER_NAME'),
  quvexToken: text('QUVEX_TOKEN'),
  quvexAppkey: text('QUVEX_APPKEY'),

  /** The map service's account. Without a key the maps lie on the ground that the local travel service draws. */
  aMapKey: text('AMAP_KEY'),
  aMapSecurityCode: text('AMAP_SECURITY_CODE'),
  aMapStyle: text('AMAP_STYLE'),

  /** Without an address no usage events are sent. */
  analyticsUrl: text('ANALYTICS_URL'),
  analyticsDefaultUrl: text('ANALYTICS_DEFAULT_URL'),
  analyticsHosts: text('ANALYTICS_HOSTS').split(',').filter(Boolean),
  noWechatPayOrigins: text('NO_WECHAT_PAY_ORIGINS').split(',').filter(Boolean),
  noTrainLineEnterpriseIds: text('NO_TRAIN_LINE_ENTERPRISE_IDS').split(',').filter(Boolean),
  noScanPayPhones: text('NO_SCAN_PAY_PHONES').split(',').filter(Boolean),
}
