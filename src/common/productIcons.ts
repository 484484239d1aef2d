import { productTypeConfig } from './products'

/** 0 stands for payments. */
export const productIcons: Record<number, string> = {
  0: 'icon-[tabler--credit-card]',
  [productTypeConfig.hotel]: 'icon-[tabler--building]',
  [productTypeConfig.flight]: 'icon-[tabler--plane]',
  [productTypeConfig.train]: 'icon-[tabler--train]',
  [productTypeConfig.car]: 'icon-[tabler--car]',
  [productTypeConfig.takeout]: 'icon-[tabler--tools-kitchen-2]',
}
