import { startRenderer } from './start/start-renderer'

void startRenderer()
