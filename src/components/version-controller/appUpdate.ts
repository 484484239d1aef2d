import { ref } from 'vue'
import { phone } from '@/kit/phone'
import { stamp } from '@/common/clock'
import type { VersionReply } from '@/common/endpoints/app/config'
import { inform, Toast } from '@/common/feedback'
import { changeSettings } from '@/common/settings'

/** Brings the newer version: from the App Store, or as a package for the phone's installer. */
export function appUpdate({ AppId, ApkAddress = '' }: VersionReply) {
  /** Download progress in percent; undefined while nothing is downloading. */
  const speedDownLoad = ref<number>()

  async function updateNow() {
    changeSettings({ LastVersionTip: stamp() })
    if (phone.system === 'iOS') return phone.openAddress(`itms-apps://apps.apple.com/app/id${AppId}`).catch(() => Toast('无法打开App Store'))
    speedDownLoad.value = 0
    try {
      // Without HTTPS the package could be swapped in transit.
      if (!ApkAddress.startsWith('https://')) throw new Error('Not over https')
      if (!await phone.installUpdate(ApkAddress, percent => (speedDownLoad.value = percent))) return
      speedDownLoad.value = undefined
      await inform('更新完成', '确定')
      await phone.restart()
    }
    catch (error) {
      const { code, message } = error as { code?: string, message: string }
      void inform(code ? `安装失败[${code}]${message}` : '下载失败，请稍后重试', '确定')
    }
    finally {
      speedDownLoad.value = undefined
    }
  }

  return { speedDownLoad, updateNow }
}
