import { leaveForSignIn } from './ensure-login'

/** Leads to the quick sign-in when a refusal speaks of signing in. Showing the refusal is still the page's. */
export async function mindSignIn<Reply extends { code: number, msg: string }>(request: Promise<Reply>) {
  const reply = await request
  if (reply.code !== 0 && reply.msg.includes('登录')) leaveForSignIn('')
  return reply
}
