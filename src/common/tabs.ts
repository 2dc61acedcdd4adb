/** The tabs by their place in the tab bar, as badges and red dots name them. */
export const tabs = { home: 0, shop: 1, message: 2, community: 3, my: 4 } as const
