import { phone } from '@/kit/phone'
import type { PermissionKey } from './permission'

/** Asks for a permission of the phone. A browser asks by itself, and so does without the texts. */
export async function mayUse(key: PermissionKey): Promise<boolean> {
  return !phone.system || (await import('./permission')).$permissionManager.requestApplicationPermission(key)
}
