/*
 * Names a group's search modes and lets one be picked; a mode is its position in both lists, so
 * their order must match.
 */
import type { GroupSearchMode } from '@/api/community/community'
import { showActionSheet } from '@/platform/dialogs'

export const searchModeText = (mode: GroupSearchMode) => ['不允许被搜索', '仅群号可搜', '群号及关键词'][mode]

export const chooseSearchMode = () =>
  showActionSheet(['不允许被搜索', '可通过群号搜索', '可通过群号及关键词搜索']) as Promise<GroupSearchMode | undefined>
