import { existsSync } from 'node:fs'
import { findCommand } from '../../packages/desktop-shell/src/browser/find-browser.mjs'
import { installSystemPackages } from './packages.mjs'

const command = name => () => Boolean(findCommand(name))
const file = path => () => existsSync(path)

/** Programs of others that judge our output in tests: their Debian packages, and how to find them. */
export const judges = {
  epubcheck: { packages: ['epubcheck'], isInstalled: file('/usr/share/java/epubcheck.jar') },
  java: { packages: ['default-jre-headless'], isInstalled: command('java') },
  keyring: {
    packages: ['libsecret-tools', 'gnome-keyring', 'dbus-daemon'],
    isInstalled: () =>
      ['secret-tool', 'gnome-keyring-daemon', 'dbus-daemon'].every(name => findCommand(name)),
  },
  libreoffice: { packages: ['libreoffice-writer'], isInstalled: command('soffice') },
  openssl: { packages: ['openssl'], isInstalled: command('openssl') },
  pandoc: { packages: ['pandoc'], isInstalled: command('pandoc') },
  poppler: { packages: ['poppler-utils'], isInstalled: command('pdftotext') },
  qpdf: { packages: ['qpdf'], isInstalled: command('qpdf') },
  screenReader: {
    packages: ['at-spi2-core', 'dbus-bin', 'dbus-daemon', 'xvfb'],
    isInstalled: () =>
      file('/usr/share/dbus-1/services/org.a11y.Bus.service')() &&
      ['dbus-daemon', 'dbus-send', 'Xvfb'].every(name => findCommand(name)),
  },
  syncthing: { packages: ['syncthing'], isInstalled: command('syncthing') },
  wordFonts: {
    packages: ['fonts-liberation2', 'fonts-crosextra-carlito', 'fonts-crosextra-caladea'],
    isInstalled: () =>
      [
        'liberation2/LiberationSerif-Regular.ttf',
        'crosextra/Carlito-Regular.ttf',
        'crosextra/Caladea-Regular.ttf',
      ].every(font => existsSync(`/usr/share/fonts/truetype/${font}`)),
  },
}

/** The packages of those judges that are not on this computer. */
export const missingPackages = (wanted = Object.values(judges)) =>
  wanted.filter(judge => !judge.isInstalled()).flatMap(judge => judge.packages)

/** Installs the missing judges where we may. Tests that still lack theirs say so themselves. */
export async function ensureJudges() {
  const missing = missingPackages()
  if (missing.length > 0) await installSystemPackages(missing, { withRecommended: false })
}
