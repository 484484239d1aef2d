import { systemInfo } from './phone'

/** 750 rpx are the width of the layout. */
export const rpx2px = (rpx: number) => (rpx / 750) * systemInfo().safeAreaWidth
export const px2rpx = (px: number) => (750 / systemInfo().windowWidth) * px

/** A length for a style that is worked out at run time. */
export const rpx = (length: number | string) => `${Number(length) / 100}rem`
