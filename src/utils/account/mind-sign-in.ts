import { leaveForSignIn } from './ensure-login'

/** Redirects to the quick sign-in when a refusal's message mentions signing in. The page still shows the message. */
export async function mindSignIn<Reply extends { code: number; msg: string }>(request: Promise<Reply>) {
  const reply = await request
  if (reply.code !== 0 && reply.msg.includes('登录')) leaveForSignIn('')
  return reply
}
