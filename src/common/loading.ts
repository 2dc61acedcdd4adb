import { showLoading } from '@/platform/dialogs'

/**
 * Shows the loading indicator for as long as the given work takes: `await loading.show('保存中', postNew(…))`, for several
 * steps `await loading.show('保存中', async () => { … })`.
 */
export const show = showLoading
