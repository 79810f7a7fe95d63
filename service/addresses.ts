/**
 * The service keeps its own files by their path, since it is reached under several hosts. Replies name them by their whole
 * address: on a phone a bare path would point into the app. Application icons stay paths: their form edits them as such.
 */
const FILE = String.raw`/(?:files/(?!apps/)\w+/[\w.-]+|random_image\.php\?seed=[\w%-]+)`
/** In a reply's JSON: a whole value, the source of a picture in marked-up text, or a reported picture. */
const FILE_IN_JSON = new RegExp(String.raw`(?<=(?<!\\)"|src=\\"|"\[img\])${FILE}(?=\\?")`, 'g')

export const replyWithAddresses = (body: unknown, origin: string) =>
  new Response(
    JSON.stringify(body).replace(FILE_IN_JSON, path => origin + path),
    { headers: { 'Content-Type': 'application/json' } },
  )

/** The path of a file whose address the app sends back. */
export const pathOf = (address: string, origin: string) =>
  address.startsWith(`${origin}/`) ? address.slice(origin.length) : address
