import { existsSync } from 'node:fs'
import { join } from 'node:path'
import { findProgramFolder } from './program-folder'

/** Tests steer the program by these variables. One that runs without its sources knows none of them. */
export function testSwitch(name: `LARKSPINE_E2E_${string}`): string | null {
  return (isCheckout() && process.env[name]) || null
}

export const isCheckout = () => existsSync(join(findProgramFolder(), 'tests'))
