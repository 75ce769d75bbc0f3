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
  const url = server.addAnswer([messageBoxDocument(options)], 'text/html; charset=utf-8')
  let showQuestion = () => {}
  const question = new Promise<string>(resolve => {
    showQuestion = () => resolve(url)
  })
  const { windowId } = await helper.openWindow(server.addStart(question), place(FIRST_HEIGHT))
  const { session, targetId } = await attachToWindow(connection, windowId)

  const answer = new Promise<number>(resolve => {
    session.on('Runtime.bindingCalled', ({ name, payload }) => {
      if (name === 'fit') {
        // by now the writer may have answered, and the box has gone
        helper.updateWindow(windowId, place(Number(payload))).catch(() => {})
        return
      }
      session.tell('Page.close')
      resolve(Number(payload))
    })
    connection.browser.on('Target.targetDestroyed', event => {
      if (event.targetId === targetId) resolve(0)
    })
  })
  await Promise.all([
    session.send('Page.enable'),
    session.send('Runtime.enable'),
    ...['answer', 'fit'].map(name => session.send('Runtime.addBinding', { name })),
    session.send('Page.addScriptToEvaluateOnNewDocument', { source: IN_THE_BOX }),
  ])
  // only now can it be answered
  showQuestion()
  return {
    answer,
    bringForward: () => void helper.updateWindow(windowId, { focused: true }).catch(() => {}),
  }
}

/** It listens before there is a button to press. */
const IN_THE_BOX = `
addEventListener('click', ({ target }) => target.matches('button') && answer(target.value))
addEventListener('keydown', ({ key }) => key === 'Escape' && answer('0'))
addEventListener('load', () => {
  document.querySelector('button[autofocus]').focus()
  fit(String(document.documentElement.scrollHeight + outerHeight - innerHeight))
})`
