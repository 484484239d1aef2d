import { currentPage, pages } from '@/kit/page'
import { changeSettings } from '@/common/settings'
import { convertPosition, getCurrentLocation, type MapPoint } from '@/common/travel/position'

declare module '@/common/settings' {
  interface Settings {
    /** Where the rider was last: the car-hailing page's map begins there. Nothing while he cannot be located. */
    carMapDetailPosition?: { CoordType: string, CurrentLat: number, CurrentLon: number } | null
  }
}

/** Where the rider is now. */
export async function locateRider(): Promise<MapPoint> {
  const page = currentPage()
  const keep = (carMapDetailPosition: { CoordType: string, CurrentLat: number, CurrentLon: number } | null) =>
    pages.includes(page!) && changeSettings({ carMapDetailPosition })
  try {
    const point = await convertPosition(await getCurrentLocation({ maximumAge: 0 }))
    keep({ CoordType: 'gcj02', CurrentLat: point.Latitude, CurrentLon: point.Longitude })
    return point
  }
  catch (error) {
    keep(null)
    throw error
  }
}
