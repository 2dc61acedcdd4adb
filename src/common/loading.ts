import { showLoading } from '@/platform/dialogs'

/**
 * The loading indicator stands as long as the work for which it was shown:
 * `await loading.show('保存中', postNew(…))`, for several steps `await loading.show('保存中', async () => { … })`.
 */
export const show = showLoading
