import { ride, stands } from '../compare.mjs'
import { finishRides } from './carLine.mjs'

/** The second home's tab for a car of our own services. Its order goes out from the page that it opens. */
export default {
  prepare(subject, world, { enterprise: { configs } }) {
    finishRides(subject, world)
    if (configs[19]?.startsWith('3')) configs[19] = '2,3'
  },
  member: ['traveller', 'applicant', 'marketer', 'commuter', 'pointsSaver', 'voyager'],
  open: ['/pages/index2.0/index?type=car'],
  page: 'pages/index2.0/index',
  submit: /^输入你的目的地/,
  sends: 'none',
  search: ['陆家嘴', '虹桥', '外滩', '火车站'],
  but: /滴滴|费用报销|消费|商务卡|酒店|机票|火车|国内|国际|新上线|扫一扫|付款码|外卖|私车|审批|管家|行程$|首页|我的$|有限公司|^上海$|清除|常用/,
  taps: [[4, /差旅用车|加班|临时|工作地|现在出发|预约出发|上车$/], [3, /出差申请|部门|成本中心|项目中心/]],
  handedOver({ kit, GetSettings }) {
    const { ride } = GetSettings()
    return kit.currentPage().route === 'pages/car/index/index' && ride?.carInfo && ride
  },
  compare(shown, { tcCarParams, carInfo }, world) {
    const { startPlaceInfo, carUseTimeInfo } = carInfo
    const isStart = ({ path, params }) => path.endsWith('SearchGeocodeReGeo') && Number(params.CarBoardType) === 1
    const isChosenSince = shown.text.includes('正在获取上车地点') || world.calls.slice(shown.asked).some(isStart)
    return [
      ride(shown, tcCarParams, world),
      // An earlier tap goes on with the start that he has chosen since.
      isChosenSince ? [] : stands('start', shown, `${startPlaceInfo.Regeocode.Name} 上车`),
      stands('time', shown, carUseTimeInfo.timeVal ? '预约出发' : '现在出发'),
    ].flat()
  },
}
