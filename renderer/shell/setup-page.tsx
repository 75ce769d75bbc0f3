import '@pages/foundation/data/window-api'
import { applyStoredThemeAttributes } from '@pages/foundation/themes/stored-theme'
import { SetupApp } from './setup/setup-app'
import { showPage } from './show-page'

applyStoredThemeAttributes()
showPage(<SetupApp />)
