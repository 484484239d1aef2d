import { endpoint } from '../endpoint'

export const mileageEndpoints = {
  HaveMileage: endpoint('scgy', 'mileage/haveMileage', 'get'),
  DelMilDetail: endpoint('scgy', 'mileage/delMilDetail', 'get'),
  UpdateMileage: endpoint('scgy', 'mileage/updateMileage', 'post'),
  SelMileageById: endpoint('scgy', 'mileage/selMileageById', 'get'),
  InsertMileageDetail: endpoint('scgy', 'mileage/insertMileageDetail', 'get'),
  StartMileage: endpoint('scgy', 'mileage/startMileage', 'post'),
  ComputeMileage: endpoint('scgy', 'mileage/computeMileage', 'get'),
  ResetMileage: endpoint('scgy', 'mileage/resetMileage', 'get'),
  MileageList: endpoint('scgy', 'mileage/mileageList', 'get'),
  UpdateTollFees: endpoint('scgy', 'mileage/updateTollFees', 'get'),
  SaveMileageOrder: endpoint('scgy', 'mileage-order/saveMileageOrder', 'post'),
  NeedTravelBusiness: endpoint('scgy', 'mileage/needTravelBusiness', 'post'),
  GetRuleConfig: endpoint('scgy', 'mileage/getRuleConfig', 'get'),
}
