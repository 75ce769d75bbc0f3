import { MAX_FILE_NAME_BYTES } from './file-name'

const reservedNames = /^(?:con|prn|aux|nul|com[1-9]|lpt[1-9])(?:\..*)?$/i
/** The last part stands for the control characters, everything before the space. */
const forbiddenCharacters = /[<>:"/\\|?*]|[^ -\u{10ffff}]/u

/**
 * The name as a folder can carry it. The rules are those of the strictest system, so that a workspace
 * can move to any computer.
 */
export function validateWorkspaceName(text: string): string {
  const name = text.trim()
  const error = getWorkspaceNameError(name)
  if (error) throw new Error(error)
  return name
}

export function getWorkspaceNameError(name: string): string | null {
  if (name === '') return 'Workspace name cannot be empty'
  if (name === '.' || name === '..') return 'Workspace name cannot be . or ..'
  if (forbiddenCharacters.test(name)) {
    return 'Workspace name contains characters that are not allowed in folder names'
  }
  if (/[. ]$/.test(name)) return 'Workspace name cannot end with a period or space'
  if (reservedNames.test(name)) return `"${name}" is a reserved folder name`
  const bytes = new TextEncoder().encode(name).length
  if (bytes > MAX_FILE_NAME_BYTES) return 'Workspace name is too long'
  return null
}
