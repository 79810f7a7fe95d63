/*
 * Writes a Lua program for one application, with its keys built in. A LuaCipher supplies the
 * middle part: luaSample puts the constants before it and the request building after it, and that
 * part calls `encrypt`, so each cipher's code must define a function of that name from text to
 * bytes. Whether the keys suit has to be asked with `fits` first, since `code` puts them in
 * unchecked.
 */
import type { SafeConfig } from '../../src/api/apps/ciphers'
import type { DemoApp } from './records'

/** A Lua text. Whatever the developer has typed stays inside it. */
const quote = (text: string) =>
  `"${text.replace(/[\\"\p{Cc}]/gu, letter => [...Buffer.from(letter)].map(byte => `\\${String(byte).padStart(3, '0')}`).join(''))}"`

/** A cipher of the catalogue as Lua that defines `encrypt`. */
interface LuaCipher {
  /**
   * The `value` of the same cipher in CRYPTO_TYPES; an application's `mi_type` is compared with
   * it.
   */
  type: number
  fits: (safe: SafeConfig) => boolean
  code: (safe: SafeConfig) => string
}

export const RC4: LuaCipher = {
  type: 1,
  // The Lua code repeats the key by `i % #KEY`, which fails with an empty one. Any other length
  // works: with 17 bytes, step 17 starts again at the first.
  fits: ({ rc4_key }) => rc4_key !== '',
  code: ({ rc4_key }) => `local KEY = ${quote(rc4_key)}

-- RC4：加密和解密是同一个函数
local function encrypt(text)
  local box, j = {}, 0
  for i = 0, 255 do box[i] = i end
  for i = 0, 255 do
    j = (j + box[i] + KEY:byte(i % #KEY + 1)) % 256
    box[i], box[j] = box[j], box[i]
  end
  local a, b = 0, 0
  return (text:gsub(".", function(letter)
    a = (a + 1) % 256
    b = (b + box[a]) % 256
    box[a], box[b] = box[b], box[a]
    return string.char(letter:byte() ~ box[(box[a] + box[b]) % 256])
  end))
end`,
}

/**
 * The S-box is computed, not listed. `power` holds the powers of 3 in the field, and as the 255th
 * is 1, the inverse of power[i] is power[255 - i]. For i = 0 that is 1: its shifts combine to
 * 0x1f, and with 0x63 the entry for 1 becomes 0x7c. Zero has no inverse, so its entry is set by
 * hand.
 */
export const AES: LuaCipher = {
  type: 6,
  // Counted in bytes, as the Lua code reads them: a Chinese character takes three. With a shorter
  // key or IV, the program would calculate with nil and stop.
  fits: ({ aes_key, aes_iv }) => Buffer.byteLength(aes_key) === 32 && Buffer.byteLength(aes_iv) === 16,
  // The 32 key bytes grow to 240, 16 for each of the 15 round keys. Padding adds 1 to 16 bytes, so
  // a text of 20 gets 12 and one of 16 gets another 16; the blocks then cover it without a rest.
  // `state` isn't reset between blocks, which is what chains them, and the last turn skips the
  // mixing of columns.
  code: ({ aes_key, aes_iv }) => `local KEY = ${quote(aes_key)}
local IV = ${quote(aes_iv)}

local function double(n) return (n << 1 ~ (n >> 7) * 0x1b) & 255 end

-- S 盒：有限域上的逆元，再做仿射变换
local sbox, power = { [0] = 0x63 }, { [0] = 1 }
for i = 1, 255 do power[i] = power[i - 1] ~ double(power[i - 1]) end
for i = 0, 254 do
  local n = power[255 - i]
  n = n ~ n << 1 ~ n << 2 ~ n << 3 ~ n << 4
  sbox[power[i]] = (n ~ n >> 8 ~ 0x63) & 255
end

-- 15 个轮密钥
local keys, round = { KEY:byte(1, 32) }, 1
for at = 32, 236, 4 do
  local word = { table.unpack(keys, at - 3, at) }
  if at % 16 == 0 then for i = 1, 4 do word[i] = sbox[word[i]] end end
  if at % 32 == 0 then
    word = { word[2] ~ round, word[3], word[4], word[1] }
    round = double(round)
  end
  for i = 1, 4 do keys[at + i] = keys[at + i - 32] ~ word[i] end
end

-- AES-256-CBC，PKCS#7 填充
local function encrypt(text)
  local padding = 16 - #text % 16
  local state = { IV:byte(1, 16) }
  text = text .. string.char(padding):rep(padding)
  return (text:gsub(("."):rep(16), function(block)
    for i = 1, 16 do state[i] = state[i] ~ block:byte(i) ~ keys[i] end
    for turn = 1, 14 do
      local moved = {}
      for i = 0, 15 do moved[i] = sbox[state[i * 5 % 16 + 1]] end
      for i = 0, 15 do
        local top, n = i & 12, moved[i]
        if turn < 14 then
          local all = moved[top] ~ moved[top + 1] ~ moved[top + 2] ~ moved[top + 3]
          n = n ~ all ~ double(n ~ moved[top + (i + 1) % 4])
        end
        state[i + 1] = n ~ keys[turn * 16 + i + 1]
      end
    end
    return string.char(table.unpack(state))
  end))
end`,
}

/** A program that runs as it is, with nothing but Lua 5.3: it asks for a card key and builds the encrypted request that signs in with it. */
export const luaSample = (app: DemoApp, label: string, cipher: LuaCipher) => `-- Norv云验证 示例 ${quote(label)}
-- 需要 Lua 5.3 或更高版本，无其他依赖
-- 运行后输出加密好的请求内容；Lua 本身不带网络库，请用所在环境的 HTTP 函数发送

local APP_NAME = ${quote(app.name)}
local VERSION = ${quote(app.version)}
local APPID = ${app.id}
local APPKEY = ${quote(app.appkey)}
${cipher.code(app.safe)}

local function hex(bytes)
  return (bytes:gsub(".", function(letter)
    return ("%02x"):format(letter:byte())
  end))
end

local function escape(text)
  return (text:gsub("[^%w._-]", function(letter) return "%" .. hex(letter) end))
end

-- 生成卡密登录的请求内容
local function login(kami)
  local fields = ("kami=%s&appkey=%s&version=%s&t=%d"):format(escape(kami), APPKEY, escape(VERSION), os.time())
  return ("app=%d&data=%s"):format(APPID, hex(encrypt(fields)))
end

print(APP_NAME .. " V" .. VERSION .. "，请输入卡密：")
print(login(io.read() or ""))
`
