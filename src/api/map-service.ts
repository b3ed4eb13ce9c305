import { appConfig } from '@/config/settings'
import { httpRequest } from '@/platform/http'

export interface Place {
  name: string
  address: string
  latitude: number
  longitude: number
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

const placeOf = ({ title, address = '', location }: PlaceEntry): Place => ({
  name: title,
  address,
  latitude: location.lat,
  longitude: location.lng,
})

/** Places that a text may mean, the likeliest first. */
export async function searchPlaces(keyword: string): Promise<Place[]> {
  const { data } = await ask<{ data?: PlaceEntry[] }>('/ws/place/v1/suggestion', { keyword })
  return (data ?? []).map(placeOf)
}

/** The province, city and district that an address lies in. */
export async function geocode(address: string): Promise<RegionNames> {
  const { result } = await ask<{ result: Described }>('/ws/geocoder/v1/', { address })
  return result.address_component ?? {}
}

/** What is at a position: its region, its address as a person would say it, and the places around. */
export async function reverseGeocode({ latitude, longitude }: { latitude: number; longitude: number }) {
  const { result } = await ask<{ result: Described }>('/ws/geocoder/v1/', {
    location: `${latitude},${longitude}`,
    get_poi: '1',
  })
  return {
    region: result.address_component,
    address: result.formatted_addresses?.recommend,
    latitude: result.location.lat,
    longitude: result.location.lng,
    places: (result.pois ?? []).map(placeOf),
  }
}
