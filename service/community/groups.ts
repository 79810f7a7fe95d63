/*
 * Lists the caller's groups and the recommended ones, and lets the caller join one.
 */
import type { CommunityOperations } from '../../src/api/community/community'
import { ok, type Area } from '../handlers'
import { communityOf } from './index'
import { groupSummary } from './records'

export const groups: Area<Pick<CommunityOperations, `group_${string}` & keyof CommunityOperations>> = world => ({
  group_list: (_, { account }) =>
    ok({
      list: communityOf(world)
        .groups.filter(group => group.admits(account))
        .map(groupSummary),
    }),

  group_recommend_list() {
    // The filter gives a new array, so sorting by number of messages, busiest first, leaves the
    // community's own order untouched.
    const recommended = communityOf(world).groups.filter(group => group.recommend_enabled === 1)
    return ok({ list: recommended.sort((one, other) => other.messages.length - one.messages.length).map(groupSummary) })
  },

  group_join({ group_id }, { account }) {
    const community = communityOf(world)
    // The group is looked up with group rather than groupOf, since the caller needn't be a member
    // yet.
    community.join(community.group(group_id), account)
    return ok(null, '已加入群聊')
  },
})
