DROP INDEX IF EXISTS `concept_aliases_concept_idx`;--> statement-breakpoint
DROP INDEX IF EXISTS `concept_images_concept_idx`;--> statement-breakpoint
DROP INDEX IF EXISTS `dialogue_attributions_concept_idx`;--> statement-breakpoint
CREATE INDEX `dialogue_attributions_speaker_concept_idx` ON `dialogue_attributions` (`speaker_concept_id`);--> statement-breakpoint
DROP INDEX IF EXISTS `document_branch_segment`;--> statement-breakpoint
DROP INDEX IF EXISTS `document_branch_concept`;--> statement-breakpoint
DROP INDEX IF EXISTS `document_branch_head`;--> statement-breakpoint
DROP INDEX IF EXISTS `document_branch_fork`;--> statement-breakpoint
CREATE INDEX `document_branches_segment_idx` ON `document_branches` (`segment_id`);--> statement-breakpoint
CREATE INDEX `document_branches_concept_idx` ON `document_branches` (`concept_id`);--> statement-breakpoint
CREATE INDEX `document_branches_head_idx` ON `document_branches` (`head_id`);--> statement-breakpoint
CREATE INDEX `document_branches_fork_idx` ON `document_branches` (`fork_id`);--> statement-breakpoint
DROP INDEX IF EXISTS `document_revision_image_revision`;--> statement-breakpoint
CREATE INDEX `document_revision_images_revision_idx` ON `document_revision_images` (`revision_id`);--> statement-breakpoint
DROP INDEX IF EXISTS `document_revision_parent`;--> statement-breakpoint
DROP INDEX IF EXISTS `document_revision_merge_parent`;--> statement-breakpoint
CREATE INDEX `document_revisions_parent_idx` ON `document_revisions` (`parent_id`);--> statement-breakpoint
CREATE INDEX `document_revisions_merge_parent_idx` ON `document_revisions` (`merge_parent_id`);--> statement-breakpoint
DROP INDEX IF EXISTS `concept_relationship_item_order_relationship_idx`;--> statement-breakpoint
CREATE INDEX `relationship_item_order_relationship_idx` ON `relationship_item_order` (`relationship_id`);--> statement-breakpoint
DROP INDEX IF EXISTS `idx_entity_links_project`;--> statement-breakpoint
DROP INDEX IF EXISTS `idx_external_link_occurrences_link`;--> statement-breakpoint
CREATE INDEX `external_link_occurrences_external_link_idx` ON `external_link_occurrences` (`external_link_id`);--> statement-breakpoint
DROP INDEX IF EXISTS `idx_project_external_links_project`;--> statement-breakpoint
DROP INDEX IF EXISTS `idx_search_index_project`;--> statement-breakpoint
DROP INDEX IF EXISTS `segment_images_segment_idx`;--> statement-breakpoint
DROP INDEX IF EXISTS `concept_dates_concept_idx`;--> statement-breakpoint
DROP INDEX IF EXISTS `relative_date_attributes_source_idx`;--> statement-breakpoint
CREATE INDEX `relative_date_attributes_source_attribute_idx` ON `relative_date_attributes` (`source_attribute_id`);--> statement-breakpoint
CREATE INDEX `project_blocks_project_idx` ON `project_blocks` (`project_id`);--> statement-breakpoint
CREATE INDEX `calendar_epochs_project_idx` ON `calendar_epochs` (`project_id`);--> statement-breakpoint
CREATE INDEX `days_project_idx` ON `days` (`project_id`);--> statement-breakpoint
CREATE INDEX `eras_project_idx` ON `eras` (`project_id`);--> statement-breakpoint
CREATE INDEX `intercalary_days_project_idx` ON `intercalary_days` (`project_id`);--> statement-breakpoint
CREATE INDEX `month_leap_days_month_idx` ON `month_leap_days` (`month_id`);--> statement-breakpoint
CREATE INDEX `months_season_idx` ON `months` (`season_id`);--> statement-breakpoint
CREATE INDEX `moons_project_idx` ON `moons` (`project_id`);--> statement-breakpoint
CREATE INDEX `seasons_project_idx` ON `seasons` (`project_id`);--> statement-breakpoint
CREATE INDEX `time_zones_project_idx` ON `time_zones` (`project_id`);--> statement-breakpoint
CREATE INDEX `weekdays_project_idx` ON `weekdays` (`project_id`);--> statement-breakpoint
CREATE INDEX `attributes_linked_date_idx` ON `attributes` (`linked_date_id`);--> statement-breakpoint
CREATE INDEX `concept_sidebar_visibility_type_idx` ON `concept_sidebar_visibility` (`type_id`);--> statement-breakpoint
CREATE INDEX `concept_sidebar_visibility_concept_idx` ON `concept_sidebar_visibility` (`concept_id`);--> statement-breakpoint
CREATE INDEX `concepts_folder_idx` ON `concepts` (`folder_id`);--> statement-breakpoint
CREATE INDEX `concepts_editor_background_image_idx` ON `concepts` (`editor_background_image_id`);--> statement-breakpoint
CREATE INDEX `concepts_picture_idx` ON `concepts` (`picture_id`);--> statement-breakpoint
CREATE INDEX `concepts_displayed_image_idx` ON `concepts` (`displayed_image_id`);--> statement-breakpoint
CREATE INDEX `concepts_banner_image_idx` ON `concepts` (`banner_image_id`);--> statement-breakpoint
CREATE INDEX `entity_types_parent_type_idx` ON `entity_types` (`parent_type_id`);--> statement-breakpoint
CREATE INDEX `versions_project_idx` ON `versions` (`project_id`);--> statement-breakpoint
CREATE INDEX `editor_appearance_preferences_background_image_idx` ON `editor_appearance_preferences` (`background_image_id`);--> statement-breakpoint
CREATE INDEX `entity_labels_junction_label_idx` ON `entity_labels_junction` (`label_id`);--> statement-breakpoint
CREATE INDEX `labels_project_idx` ON `labels` (`project_id`);--> statement-breakpoint
CREATE INDEX `library_canvas_images_anchor_shelf_idx` ON `library_canvas_images` (`anchor_shelf_id`);--> statement-breakpoint
CREATE INDEX `library_settings_background_image_idx` ON `library_settings` (`background_image_id`);--> statement-breakpoint
CREATE INDEX `manuscript_entries_section_idx` ON `manuscript_entries` (`section_id`);--> statement-breakpoint
CREATE INDEX `manuscript_entries_segment_idx` ON `manuscript_entries` (`segment_id`);--> statement-breakpoint
CREATE INDEX `manuscripts_project_idx` ON `manuscripts` (`project_id`);--> statement-breakpoint
CREATE INDEX `images_project_idx` ON `images` (`project_id`);--> statement-breakpoint
CREATE INDEX `map_pins_map_idx` ON `map_pins` (`map_id`);--> statement-breakpoint
CREATE INDEX `maps_project_idx` ON `maps` (`project_id`);--> statement-breakpoint
CREATE INDEX `maps_image_idx` ON `maps` (`image_id`);--> statement-breakpoint
CREATE INDEX `music_playlist_images_playlist_idx` ON `music_playlist_images` (`playlist_id`);--> statement-breakpoint
CREATE INDEX `music_playlist_images_image_idx` ON `music_playlist_images` (`image_id`);--> statement-breakpoint
CREATE INDEX `entity_notes_junction_note_idx` ON `entity_notes_junction` (`note_id`);--> statement-breakpoint
CREATE INDEX `note_editor_anchors_note_idx` ON `note_editor_anchors` (`note_id`);--> statement-breakpoint
CREATE INDEX `notes_project_idx` ON `notes` (`project_id`);--> statement-breakpoint
CREATE INDEX `kanban_card_order_label_idx` ON `kanban_card_order` (`label_id`);--> statement-breakpoint
CREATE INDEX `kanban_column_order_label_idx` ON `kanban_column_order` (`label_id`);--> statement-breakpoint
CREATE INDEX `relationship_types_folder_idx` ON `relationship_types` (`folder_id`);--> statement-breakpoint
CREATE INDEX `folders_project_idx` ON `folders` (`project_id`);--> statement-breakpoint
CREATE INDEX `folders_parent_folder_idx` ON `folders` (`parent_folder_id`);--> statement-breakpoint
CREATE INDEX `segments_folder_idx` ON `segments` (`folder_id`);--> statement-breakpoint
CREATE INDEX `segments_editor_background_image_idx` ON `segments` (`editor_background_image_id`);--> statement-breakpoint
CREATE INDEX `workspace_profile_avatar_image_idx` ON `workspace_profile` (`avatar_image_id`);--> statement-breakpoint
CREATE INDEX `workspace_profile_banner_image_idx` ON `workspace_profile` (`banner_image_id`);