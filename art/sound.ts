export const sampleRate = 44_100

/** The notice of a new message: two soft bell tones, the second a fourth higher. */
export function notice(): Int16Array {
  const samples = new Int16Array(sampleRate * 0.7)
  for (let index = 0; index < samples.length; index++) {
    const seconds = index / sampleRate
    samples[index] = 32_767 * 0.42 * (bell(783.99, seconds) + bell(1046.5, seconds - 0.13))
  }
  return samples
}

function bell(hertz: number, seconds: number) {
  if (seconds < 0) return 0
  const attack = Math.min(1, seconds / 0.006)
  const tone = (multiple: number, share: number, fading: number) =>
    share * Math.sin(2 * Math.PI * hertz * multiple * seconds) * Math.exp(-seconds * fading)
  return attack * (tone(1, 0.75, 8) + tone(2, 0.18, 14) + tone(3.01, 0.07, 24))
}
