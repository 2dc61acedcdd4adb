const earthRadius = 6_378_245
const eccentricity2 = 0.006693421622965943

/**
 * A satellite position (WGS-84) in GCJ-02, the coordinates that maps and geocoders of mainland China are drawn in; the
 * two lie up to 700 m apart there. Elsewhere they are the same.
 */
export function toGcj02(latitude: number, longitude: number): { latitude: number; longitude: number } {
  if (longitude < 72.004 || longitude > 137.8347 || latitude < 0.8293 || latitude > 55.8271)
    return { latitude, longitude }
  const { PI, sin, cos, sqrt, abs } = Math
  const x = longitude - 105
  const y = latitude - 35
  const ripple = ((20 * sin(6 * x * PI) + 20 * sin(2 * x * PI)) * 2) / 3
  const north =
    -100
    + 2 * x
    + 3 * y
    + 0.2 * y * y
    + 0.1 * x * y
    + 0.2 * sqrt(abs(x))
    + ripple
    + ((20 * sin(y * PI) + 40 * sin((y / 3) * PI)) * 2) / 3
    + ((160 * sin((y / 12) * PI) + 320 * sin((y * PI) / 30)) * 2) / 3
  const east =
    300
    + x
    + 2 * y
    + 0.1 * x * x
    + 0.1 * x * y
    + 0.1 * sqrt(abs(x))
    + ripple
    + ((20 * sin(x * PI) + 40 * sin((x / 3) * PI)) * 2) / 3
    + ((150 * sin((x / 12) * PI) + 300 * sin((x / 30) * PI)) * 2) / 3
  const radians = (latitude / 180) * PI
  const magic = 1 - eccentricity2 * sin(radians) ** 2
  return {
    latitude: latitude + (north * 180) / (((earthRadius * (1 - eccentricity2)) / (magic * sqrt(magic))) * PI),
    longitude: longitude + (east * 180) / ((earthRadius / sqrt(magic)) * cos(radians) * PI),
  }
}
