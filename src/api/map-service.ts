import { appConfig } from '@/config/settings'
import { httpRequest } from '@/platform/http'
import type { Position } from '@/platform/location'

export interface Place extends Position {
  name: string
  address: string
}

export interface RegionNames {
  province?: string
  city?: string
  district?: string
}

interface Located {
  location: { lat: number; lng: number }
}

interface PlaceEntry extends Located {
  title: string
  address?: string
}

interface Described extends Located {
  /** With its region. */
  address?: string
  address_component?: RegionNames
  formatted_addresses?: { recommend?: string }
  pois?: PlaceEntry[]
}

interface ServiceResponse {
  status: number
  message?: string
}

/** Short, because the user is waiting in front of the map. */
const TIMEOUT = 8000

/** Status 0 means that the service found something; anything else rejects. */
async function ask<Found extends object>(path: string, query: Record<string, string>) {
  const { data } = await httpRequest({
    url: appConfig.mapUrl + path,
    query: { ...query, key: appConfig.mapKey },
    timeout: TIMEOUT,
  })
  const response = data as (ServiceResponse & Found) | null
  if (response?.status !== 0) throw new Error(response?.message ?? '地图服务没有响应')
  return response
}

const positionOf = ({ location }: Located): Position => ({ latitude: location.lat, longitude: location.lng })

const placeOf = (entry: PlaceEntry): Place => ({
  name: entry.title,
  address: entry.address ?? '',
  ...positionOf(entry),
})

/** The region picker also has names that are none, such as 省直辖县. */
const CITY = /[市州盟区]$/

/** Places that a few words may mean, the likeliest first. Without a city, those of the whole country. */
export async function searchPlaces(keyword: string, city?: string): Promise<Place[]> {
  const query = { keyword, ...(city && CITY.test(city) && { region: city }) }
  const { data } = await ask<{ data?: PlaceEntry[] }>('/ws/place/v1/suggestion', query)
  return (data ?? []).map(placeOf)
}

/** How exactly an address was found, if the service knows no more of it than its city or district. */
const REGION_LEVELS = [1, 2]
/** From here on it is a door or a building, below that a street or a quarter. */
const EXACT_LEVEL = 9

/** Where an address is, which must name its city. Undefined when only its region is known. */
export async function geocode(address: string): Promise<(Position & { isExact: boolean }) | undefined> {
  const { result } = await ask<{ result: Located & { level: number } }>('/ws/geocoder/v1/', { address })
  if (REGION_LEVELS.includes(result.level)) return undefined
  return { ...positionOf(result), isExact: result.level >= EXACT_LEVEL }
}

/** What is at a position: its region, its address as a person would say it, and the places around. */
export async function reverseGeocode({ latitude, longitude }: Position) {
  const { result } = await ask<{ result: Described }>('/ws/geocoder/v1/', {
    location: `${latitude},${longitude}`,
    get_poi: '1',
  })
  return {
    region: result.address_component,
    address: result.formatted_addresses?.recommend,
    wholeAddress: result.address,
    ...positionOf(result),
    places: (result.pois ?? []).map(placeOf),
  }
}
