/*
 * Runs in the database's worker thread and answers requests for the slow database tasks.
 */
import { databaseWork } from './database-work'
import { serveWork } from './serve-work'

serveWork(databaseWork)
