import type { Connection, Session } from './protocol'

/** The page that a window shows; a window of ours has one. */
export async function attachToWindow(
  connection: Connection,
  windowId: number,
): Promise<{ readonly session: Session; readonly targetId: string }> {
  const { targetInfos } = await connection.browser.send('Target.getTargets')
  for (const { type, targetId } of targetInfos) {
    if (type !== 'page') continue
    // one that is closing has no window any more
    const owner = await connection.browser
      .send('Browser.getWindowForTarget', { targetId })
      .catch(() => null)
    if (owner?.windowId === windowId)
      return { session: await connection.attach(targetId), targetId }
  }
  throw new Error('The new window has no page')
}
