import '@pages/foundation/data/window-api'
import { keepFocusSteady } from '@pages/foundation/kit/focus/steady-focus'
import { applyStoredThemeAttributes } from '@pages/foundation/themes/stored-theme'
import { SetupApp } from './setup/setup-app'
import { showPage } from './show-page'

keepFocusSteady()
applyStoredThemeAttributes()
showPage(<SetupApp />)
