import type { LocalServers } from '../core/localServers'
import { provinces } from '../world/provinces'

/** Names the nearest city's province and city. */
export default function geocoder({ app }: LocalServers) {
  app.get('/local/geocoder', (context) => {
    const { latitude, longitude } = context.req.query()
    if (!latitude || !longitude) return context.json({ msg: 'latitude and longitude are needed' }, 400)
    return context.json(nearestCity(Number(latitude), Number(longitude)))
  })
}

function nearestCity(latitude: number, longitude: number): { province: string; city: string } {
  // A degree of longitude is shorter than one of latitude by this factor. For finding a city, that is exact enough.
  const narrowing = Math.cos((latitude * Math.PI) / 180)
  let nearest = { province: '', city: '', distance: Infinity }
  for (const { name: province, cities } of provinces) {
    for (const [city, cityLatitude, cityLongitude] of cities) {
      const distance = Math.hypot(cityLatitude - latitude, (cityLongitude - longitude) * narrowing)
      if (distance < nearest.distance) nearest = { province, city, distance }
    }
  }
  return { province: nearest.province, city: nearest.city }
}
