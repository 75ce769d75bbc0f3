import type { WindowBrowser } from '../browser/window-browser'
import { attachToWindow } from '../browser/window-page'
import type { LoopbackServer } from '../server/loopback-server'
import type { MessageBoxOptions, Rectangle } from '../types'
import { messageBoxDocument } from './message-box-document'

const WIDTH = 460
const FIRST_HEIGHT = 200

/**
 * A message box is a small window of its own, so that it can also speak for a page that doesn't answer
 * any more. Closing it, or Escape, is the first button.
 */
export async function showMessageBox(
  { connection, helper }: WindowBrowser,
  server: LoopbackServer,
  around: Rectangle,
  options: MessageBoxOptions,
): Promise<{ readonly answer: Promise<number>; bringForward(): void }> {
  const place = (height: number): Rectangle => ({
    x: Math.round(around.x + (around.width - WIDTH) / 2),
    y: Math.round(around.y + (around.height - height) / 3),
    width: WIDTH,
    height,
  })
  const url = server.addText(messageBoxDocument(options), 'text/html')
  const { windowId } = await helper.openWindow(url, place(FIRST_HEIGHT))
  const { session, targetId } = await attachToWindow(connection, windowId)

  const answer = new Promise<number>(resolve => {
    session.on('Runtime.bindingCalled', ({ payload }) => {
      session.tell('Page.close')
      resolve(Number(payload))
    })
    connection.browser.on('Target.targetDestroyed', event => {
      if (event.targetId === targetId) resolve(0)
    })
  })
  await session.send('Runtime.enable')
  await session.send('Runtime.addBinding', { name: 'answer' })
  const height = await session.evaluate<number>(LISTEN_AND_MEASURE)
  await helper.updateWindow(windowId, place(height))
  return {
    answer,
    bringForward: () => void helper.updateWindow(windowId, { focused: true }).catch(() => {}),
  }
}

const LISTEN_AND_MEASURE = `new Promise(resolve => {
  const listen = () => {
    for (const button of document.querySelectorAll('button')) {
      button.addEventListener('click', () => answer(button.value))
    }
    addEventListener('keydown', event => event.key === 'Escape' && answer('0'))
    document.querySelector('button[autofocus]').focus()
    resolve(document.documentElement.scrollHeight + outerHeight - innerHeight)
  }
  if (document.readyState === 'complete') listen()
  else addEventListener('load', listen)
})`
