import { describe, expect, it } from 'vitest'
import { getWorkspaceNameError, validateWorkspaceName } from './workspace-name'

describe('workspace name', () => {
  it.each([
    ['', /empty/],
    ['..', /cannot be \. or \.\./],
    ['Tides/Ebb', /not allowed/],
    ['Tides\u0007', /not allowed/],
    ['Tides.', /end with a period/],
    ['Aux', /"Aux" is a reserved/],
    ['LPT1.backup', /reserved/],
    ['é'.repeat(128), /too long/],
  ])('refuses %j', (name, reason) => expect(getWorkspaceNameError(name)).toMatch(reason))

  it.each(['COM0', 'console', 'My Writing', '海の本 📚', `${'é'.repeat(127)}a`])('takes %j', name =>
    expect(validateWorkspaceName(`  ${name}\n`)).toBe(name),
  )
})
