import { shellStart } from './shell'

// Windows need a browser, which takes longer to start than the program to load.
await shellStart.catch(() => {})
await import('./program')
