/** What differs from one deployment to the next. `.env.example` lists the names and says what they mean. */
const env: Record<string, string | undefined> = import.meta.env ?? {}
/** Addresses of folders, whose last slash may be missing. */
const folders = ['API_URL', 'IMAGE_URL', 'AGREEMENT_URL', 'CHAT_SCRIPT_URL']

function text(name: string, fallback = '') {
  const value = env[`VITE_${name}`] ?? fallback
  return folders.includes(name) ? value.replace(/([^/])$/, '$1/') : value
}

export const deployment = {
  webSiteUrl: text('WEB_SITE_URL'),
  apiUrl: text('API_URL', '/norvant/'),
  /** In whose name this build calls the service, and for which channel. */
  platId: text('PLAT_ID') || '1020',
  refId: text('REF_ID'),
  imageUrl: text('IMAGE_URL', '/images/'),
  agreementUrl: text('AGREEMENT_URL', '/agreement/'),
  ctripServiceUrl: text('CTRIP_SERVICE_URL', '/partners/terms/ctrip'),
  ctripPrivacyUrl: text('CTRIP_PRIVACY_URL', '/partners/terms/ctrip-privacy'),
  huazhuServiceUrl: text('HUAZHU_SERVICE_URL', '/partners/terms/huazhu'),
  huazhuPrivacyUrl: text('HUAZHU_PRIVACY_URL', '/partners/terms/huazhu-privacy'),
  informationSecurityNoticeUrl: text('INFORMATION_SECURITY_NOTICE_URL', '/partners/terms/information-security'),
  filingRegisterUrl: text('FILING_REGISTER_URL', 'https://beian.miit.gov.cn/'),
  filingNumber: text('FILING_NUMBER', '本地试用，无备案'),
  railRulesUrl: text('RAIL_RULES_URL', 'https://kyfw.12306.cn/otn/regist/rule'),
  servicePhone: text('SERVICE_PHONE', '400-000-0000'),
  didiHotline: text('DIDI_HOTLINE', '400-000-0001'),

  dingTalkLiteRefId: text('DINGTALK_LITE_REF_ID', '190'),
  noTabbarRefId: text('NO_TABBAR_REF_ID', '188'),
  noFooterRefId: text('NO_FOOTER_REF_ID', '189'),
  quvexRefId: text('QUVEX_REF_ID', '219'),
  ticketLoginRefId: text('TICKET_LOGIN_REF_ID', '176'),
  startRouteRefId: text('START_ROUTE_REF_ID', '191'),
  noTakeoutRefId: text('NO_TAKEOUT_REF_ID', '192'),
  entryApplyRefId: text('ENTRY_APPLY_REF_ID', '193'),
  noCostCenterRefId: text('NO_COST_CENTER_REF_ID', '194'),
  cashierFallbackRefId: text('CASHIER_FALLBACK_REF_ID', '199'),
  financeEnterpriseId: Number(text('FINANCE_ENTERPRISE_ID', '0')),
  veldraSalesEntperiseId: Number(text('VELDRA_SALES_ENTERPRISE_ID', '1004')),

  /** The account of the Quvex channel. Without it the app has no channel entry. */
  quvexEnterpriseId: Number(text('QUVEX_ENTERPRISE_ID', '0')),
  quvexMemberId: text('QUVEX_MEMBER_ID'),
  quvexMemberName: text('QUVEX_MEMBER_NAME'),
  quvexToken: text('QUVEX_TOKEN'),
  quvexAppkey: text('QUVEX_APPKEY'),

  /** The agency's account for bank transfers. */
  payeeName: text('PAYEE_NAME', 'Norvant商旅（试用账户）'),
  payeeCardNo: text('PAYEE_CARD_NO', '0000 0000 0000 0000'),
  payeeBank: text('PAYEE_BANK', '示例银行上海分行'),

  /** The official account under which members pay inside WeChat. */
  weChatAppId: text('WECHAT_APP_ID', 'norvant'),
  weChatAuthorizeUrl: text('WECHAT_AUTHORIZE_URL', '/partners/wechat/authorize'),

  /** The map service's account. Without a key the maps lie on the ground that the local travel service draws. */
  aMapKey: text('AMAP_KEY'),
  aMapSecurityCode: text('AMAP_SECURITY_CODE'),
  aMapStyle: text('AMAP_STYLE'),
  aMapMarkerUrl: text('AMAP_MARKER_URL', 'https://uri.amap.com/marker'),
  baiduMarkerUrl: text('BAIDU_MARKER_URL', 'https://api.map.baidu.com/marker'),
  appId: text('APP_ID', 'example.qelvio.app'),

  /** The chat's script lies here, under the name of the edition's key. */
  chatScriptUrl: text('CHAT_SCRIPT_URL', '/partners/chat/script/'),
  agentPanelDigest: text('AGENT_PANEL_DIGEST'),
  agentPanelDigestTime: text('AGENT_PANEL_DIGEST_TIME'),
  errorReportLoaderUrl: text('ERROR_REPORT_LOADER_URL'),

  /** Without an address no usage events are sent. */
  analyticsUrl: text('ANALYTICS_URL'),
  analyticsDefaultUrl: text('ANALYTICS_DEFAULT_URL'),
  analyticsHosts: text('ANALYTICS_HOSTS').split(',').filter(Boolean),
  noWechatPayOrigins: text('NO_WECHAT_PAY_ORIGINS').split(',').filter(Boolean),
  noTrainLineEnterpriseIds: text('NO_TRAIN_LINE_ENTERPRISE_IDS').split(',').filter(Boolean),
  noTrainAndCarEnterpriseIds: text('NO_TRAIN_AND_CAR_ENTERPRISE_IDS').split(',').filter(Boolean),
  dingTalkHosts: text('DINGTALK_HOSTS').split(',').filter(Boolean),
  noScanPayPhones: text('NO_SCAN_PAY_PHONES').split(',').filter(Boolean),
  checkMessageMemberList: text('CHECK_MESSAGE_MEMBERS').split(',').filter(Boolean),
}
