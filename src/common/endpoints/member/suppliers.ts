import { untyped } from '../../endpoint'

export const RegisterSupplierMember = untyped('common', 'api/Customer/RegisterSupplierMember')
export const GetSupplierMemberContrast = untyped('common', 'api/Customer/GetSupplierMemberContrast')
export const UnboundSupplierMember = untyped('common', 'api/Customer/UnboundSupplierMember')
export const GetSupplierMemberContrastInfo = untyped('common', 'api/Customer/GetSupplierMemberContrastInfo', 'POST')
export const RegisterSupplierCompany = untyped('common', 'api/Company/RegisterSupplierCompany')
export const BindFeiZhu = untyped('common', '/api/Customer/BindFeiZhu')
export const UpdateFeiZhuBind = untyped('common', '/api/Customer/UpdateFeiZhuBind')
export const UnBindFeiZhu = untyped('common', '/api/Customer/UnBindFeiZhu')
