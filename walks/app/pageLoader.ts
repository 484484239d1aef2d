import { firstPages, homes } from 'virtual:firstPages'
import pages from 'virtual:pages'
import './common/members/asking'

// Both lists come from the route table. Nothing is fetched here, so there is nothing to fetch ahead either.
const all: Record<string, unknown> = { ...pages, ...homes }
export const loadPage = async (route: string) => firstPages[route] ?? (all[route] as () => Promise<unknown>)()
export const fetchAhead = () => {}
