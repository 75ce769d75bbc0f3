/*
 * Puts both groups of members on window.api, frozen; where names are equal, the manual member
 * wins.
 */
import { connectToMainProcess } from '@desktop-shell/page'
import { createIpcClient } from './ipc-client'
import { createManualApi } from './manual-api'

const main = connectToMainProcess()

Object.defineProperty(window, 'api', {
  enumerable: true,
  value: Object.freeze({ ...createIpcClient(main), ...createManualApi(main) }),
})
