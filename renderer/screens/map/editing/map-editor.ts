/*
 * Bundles what one map screen works with and hands it to components through a React context. The
 * hooks read a chosen part of a store and are meant for rendering. The `cached` functions take the
 * editor as an argument instead, so that operations outside of rendering can read query data at
 * the moment of the call. Pins, notes and names that are not there yet read as empty.
 */
import { conceptKeys } from '@pages/foundation/data/concepts/concept-keys'
import { type ConceptRow, conceptsById } from '@pages/foundation/data/concepts/concepts'
import { mapKeys } from '@pages/foundation/data/maps/map-keys'
import { cachedCurrentNames } from '@pages/foundation/data/mentions/current-names'
import { noteKeys } from '@pages/foundation/data/notes/note-keys'
import type { CurrentNames } from '@shared/content/entity-mentions'
import type { MapPin } from '@shared/maps/map-pin'
import type { AppNote } from '@shared/planning/note-record'
import type { QueryClient } from '@tanstack/react-query'
import { createContext, useContext } from 'react'
import type { MapDocument } from '../document/map-document'
import { type Store, useStore } from '../document/store'
import type { Size } from '../geometry/points'
import type { MapEditorState } from '../state/map-state'
import type { ToolSettings } from './tool-settings'
import type { ToolState } from './tool-state'

/** What one screen edits a map with. Operations read it at the moment they run. */
export type MapEditor = Readonly<{
  document: MapDocument
  tools: Store<ToolState>
  settings: Store<ToolSettings>
  /** In CSS pixels; the canvas keeps it current. */
  viewport: Store<Size>
  client: QueryClient
}>

export const MapEditorContext = createContext<MapEditor | null>(null)

/**
 * Needs a provider of `MapEditorContext` above it: the `!` only satisfies the type, and without
 * one this returns null.
 */
export const useMapEditor = () => useContext(MapEditorContext)!

export const useMapState = <Part>(select: (state: MapEditorState) => Part) =>
  useStore(useMapEditor().document, ({ state }) => select(state))

export const useToolState = <Key extends keyof ToolState>(key: Key) =>
  useStore(useMapEditor().tools, state => state[key])

/**
 * Returns a value and its setter like `useState`, but the setter takes just a value, not an
 * updater function.
 */
export function useToolSetting<Key extends keyof ToolSettings>(key: Key) {
  const { settings } = useMapEditor()
  const set = (value: ToolSettings[Key]) => settings.set({ [key]: value })
  return [useStore(settings, state => state[key]), set] as const
}

/**
 * While nothing is cached, each call returns a new empty array, so the result cannot be compared
 * by identity.
 */
export const cachedPins = ({ client, document }: MapEditor) =>
  client.getQueryData<readonly MapPin[]>(mapKeys.mapPins(document.id)) ?? []

export const cachedNotes = ({ client, document }: MapEditor) =>
  client.getQueryData<readonly AppNote[]>(noteKeys.notes('project', document.projectId)) ?? []

export const cachedConcepts = ({ client, document }: MapEditor) =>
  conceptsById(client.getQueryData<ConceptRow[]>(conceptKeys.concepts(document.projectId)))

/**
 * One shared object, so that its `concept` keeps its identity between calls, by which
 * `withConceptNames` decides whether to reuse its labelled layers.
 */
export const NO_NAMES: CurrentNames = { concept: {}, segment: {}, alias: {} }

/** Also of concepts in the trash. */
export const cachedNames = ({ client, document }: MapEditor) =>
  cachedCurrentNames(client, document.projectId) ?? NO_NAMES
