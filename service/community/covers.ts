/*
 * Lets people see, choose or upload the background picture of their profile. Both ways of changing
 * it end in the same cover_url field, which the options read back.
 */
import { readCoverOptions, type CoverOperations } from '../../src/api/community/covers'
import { pathOf } from '../addresses'
import { ok, refuse, type Area } from '../handlers'
import type { Account } from '../world'
import { keepPicture } from './files'
import { communityOf } from './index'

/**
 * The choice is compared with these addresses as whole strings, so a name must be percent-encoded
 * here just as it comes back.
 */
const PRESETS = ['远山', '林间', '山谷', '群峰', '旷野', '天际'].map(name => ({
  name,
  url: `/random_image.php?seed=${encodeURIComponent(name)}`,
}))
/**
 * In KB, so 4 MB. keepPicture itself allows 10 MB, hence the separate check before it.
 */
const MOST_KB = 4096

export const covers: Area<CoverOperations> = world => {
  const profileOf = (account: Account) => communityOf(world).standing(account).profile

  return {
    chat_cover_options: (_, { account }) =>
      ok(
        readCoverOptions({
          presets: PRESETS,
          cover_url: profileOf(account).cover_url,
          exts: ['jpg', 'png', 'webp'],
          max_size: MOST_KB,
        }),
      ),

    chat_cover_set(fields, { account }) {
      const cover_url = pathOf(fields.cover_url ?? '', world.origin)
      // An empty address skips the search and restores the default.
      if (cover_url && !PRESETS.some(({ url }) => url === cover_url)) refuse('背景图不存在')
      profileOf(account).cover_url = cover_url
      return ok(null, cover_url ? '背景图已更新' : '已恢复默认背景')
    },

    async chat_cover_upload(_, { account, file }) {
      if (file && file.size > MOST_KB * 1024) refuse(`图片不能超过 ${MOST_KB}KB`)
      // A missing file is refused in here, before the assignment, so the old cover stays.
      profileOf(account).cover_url = await keepPicture(world, file)
      return ok(null, '背景图已更新')
    },
  }
}
