/*
 * Defines `window.main`, which page scripts can then neither reassign nor delete.
 */
import { connectToMainProcess } from '../in-page/main-process'

Object.defineProperty(window, 'main', { value: connectToMainProcess() })
