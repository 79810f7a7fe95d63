export const SEARCH_ICON = '/static/res/sousuo.svg'
export const EMPTY_STATE_IMAGE = '/static/res/nhd.png'
