/*
 * Joins the project folder and the database's file name anew on each call.
 */
import { join } from 'node:path'
import { getProjectDirSync, WORKSPACE_DB_FILE } from '../storage/setup-record'

export const getDatabasePath = () => join(getProjectDirSync(), WORKSPACE_DB_FILE)
