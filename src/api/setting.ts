import { endpoint } from '@/common/endpoint'
import type { GlucosePeriodKey } from './glucosePeriodKey'

/*
 * The user's own account. Every constant names the method of the request layer that sends it: the method decides on the
 * server. Use them as `setting.bindSugarDevice`, with `import * as setting from '@/api/setting'`.
 */
