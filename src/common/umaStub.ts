import type { EventParameters, UmaEvent } from './analytics/umaEvent'

/** Takes the events that screens name but no service collects. */
export function trigger(_event: UmaEvent, _parameters?: EventParameters): void {}
