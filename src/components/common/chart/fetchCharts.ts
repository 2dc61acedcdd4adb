/** Fetches the chart library while nobody waits for it: for a screen whose next tab is a chart. */
export async function fetchCharts(): Promise<void> {
  await Promise.all([import('./engine/drawing'), import('./engine/axes'), import('./engine/round')])
}
