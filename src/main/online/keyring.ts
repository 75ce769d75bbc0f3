/*
 * Reads and writes one secret by running the system's own tool: secret-tool on Linux, security on
 * macOS, PowerShell with the password vault on Windows. The table gives the commands for a
 * platform, and run turns a command into its trimmed output or null. A failed write is not
 * reported, so the caller has to read the secret back.
 */
import { execFile } from 'node:child_process'

/** Long enough for the writer to answer the keyring's unlock prompt. */
const KEYRING_TIMEOUT_MS = 60_000
const SERVICE = 'Larkspine'
const ACCOUNT = 'storage-key'

type Command = { readonly program: string; readonly args: string[]; readonly input?: string }
type Keyring = { readonly read: Command; readonly write: (secret: string) => Command }

const secretAttributes = ['service', SERVICE, 'account', ACCOUNT]
/**
 * The macOS write joins these with spaces, so no value may contain one.
 */
const keychainItem = ['-s', SERVICE, '-a', ACCOUNT]

const withPasswordVault = (script: string, input?: string): Command => ({
  program: 'powershell.exe',
  args: [
    '-NoProfile',
    '-NonInteractive',
    '-Command',
    `$vault = [Windows.Security.Credentials.PasswordVault,Windows.Security.Credentials,ContentType=WindowsRuntime]::new(); ${script}`,
  ],
  input,
})

// The secret always goes through standard input: other users can read a process's arguments.
const keyrings: Partial<Record<NodeJS.Platform, Keyring>> = {
  linux: {
    read: { program: 'secret-tool', args: ['lookup', ...secretAttributes] },
    write: secret => ({
      program: 'secret-tool',
      args: ['store', `--label=${SERVICE}`, ...secretAttributes],
      input: secret,
    }),
  },
  darwin: {
    read: { program: 'security', args: ['find-generic-password', ...keychainItem, '-w'] },
    // The tool splits this line into arguments itself, so the secret must hold no spaces or
    // quotes. -U replaces an item that exists already.
    write: secret => ({
      program: 'security',
      args: ['-i'],
      input: `add-generic-password -U ${keychainItem.join(' ')} -w ${secret}\n`,
    }),
  },
  win32: {
    read: withPasswordVault(`$vault.Retrieve('${SERVICE}', '${ACCOUNT}').Password`),
    write: secret =>
      withPasswordVault(
        `$vault.Add([Windows.Security.Credentials.PasswordCredential]::new('${SERVICE}', '${ACCOUNT}', [Console]::In.ReadToEnd()))`,
        secret,
      ),
  },
}

/** Null when there is no such secret, the keyring is locked, or there is no keyring: they all fail alike. */
export const readKeyringSecret = () => run(keyrings[process.platform]?.read)

export async function writeKeyringSecret(secret: string): Promise<void> {
  await run(keyrings[process.platform]?.write(secret))
}

function run(command: Command | undefined): Promise<string | null> {
  // A platform without an entry behaves like an empty keyring.
  if (!command) return Promise.resolve(null)
  return new Promise(resolve => {
    const options = { timeout: KEYRING_TIMEOUT_MS, windowsHide: true }
    const child = execFile(command.program, command.args, options, (error, output) =>
      resolve(error ? null : output.trim()),
    )
    // A tool that ends early breaks this pipe, and without a listener that error would be an
    // uncaught exception. Closing the input, even with nothing to send, keeps a tool from waiting
    // for more.
    child.stdin?.on('error', () => {}).end(command.input)
  })
}
