CREATE TABLE `project_blocks` (
	`id` integer PRIMARY KEY AUTOINCREMENT NOT NULL,
	`uuid` text,
	`project_id` integer NOT NULL,
	`name` text NOT NULL,
	`description` text,
	`content_json` text NOT NULL,
	`preview_text` text DEFAULT '' NOT NULL,
	`favorite` integer DEFAULT 0 NOT NULL,
	`usage_count` integer DEFAULT 0 NOT NULL,
	`last_used_at` integer,
	`created_at` integer DEFAULT (unixepoch()) NOT NULL,
	`updated_at` integer DEFAULT (unixepoch()) NOT NULL,
	FOREIGN KEY (`project_id`) REFERENCES `projects`(`id`) ON UPDATE no action ON DELETE cascade
);
--> statement-breakpoint
CREATE UNIQUE INDEX `project_blocks_uuid_unique` ON `project_blocks` (`uuid`);--> statement-breakpoint
CREATE TABLE `calendar_epochs` (
	`id` integer PRIMARY KEY AUTOINCREMENT NOT NULL,
	`uuid` text,
	`project_id` integer NOT NULL,
	`name` text NOT NULL,
	`abbreviation` text,
	`description` text,
	`year_offset` integer DEFAULT 0,
	`is_primary` integer DEFAULT 0,
	`is_backward` integer DEFAULT 0,
	`position` integer NOT NULL,
	`created_at` integer DEFAULT (unixepoch()) NOT NULL,
	`updated_at` integer DEFAULT (unixepoch()) NOT NULL,
	FOREIGN KEY (`project_id`) REFERENCES `projects`(`id`) ON UPDATE no action ON DELETE cascade
);
--> statement-breakpoint
CREATE UNIQUE INDEX `calendar_epochs_uuid_unique` ON `calendar_epochs` (`uuid`);--> statement-breakpoint
CREATE TABLE `days` (
	`id` integer PRIMARY KEY AUTOINCREMENT NOT NULL,
	`uuid` text,
	`project_id` integer NOT NULL,
	`name` text NOT NULL,
	`number` integer NOT NULL,
	`position` integer NOT NULL,
	`month` integer,
	`day` integer,
	`description` text,
	`category` text,
	`recurrence_type` text DEFAULT 'annual',
	`lunar_phase` text,
	`moon_id` integer,
	`weekday_occurrence` integer,
	`weekday_id` integer,
	`year` integer,
	`color` text,
	`icon` text,
	`is_public_holiday` integer DEFAULT 0,
	`is_religious` integer DEFAULT 0,
	`duration_days` integer DEFAULT 1,
	`created_at` integer DEFAULT (unixepoch()) NOT NULL,
	`updated_at` integer DEFAULT (unixepoch()) NOT NULL,
	FOREIGN KEY (`project_id`) REFERENCES `projects`(`id`) ON UPDATE no action ON DELETE cascade
);
--> statement-breakpoint
CREATE UNIQUE INDEX `days_uuid_unique` ON `days` (`uuid`);--> statement-breakpoint
CREATE TABLE `eras` (
	`id` integer PRIMARY KEY AUTOINCREMENT NOT NULL,
	`uuid` text,
	`name` text NOT NULL,
	`abbreviation` text,
	`full_name` text,
	`description` text,
	`is_backward` integer DEFAULT 0,
	`starts_at_year` integer,
	`start_date_year` integer,
	`start_date_month` integer,
	`start_date_day` integer,
	`end_year` integer,
	`color` text,
	`position` integer,
	`project_id` integer NOT NULL,
	`created_at` integer DEFAULT (unixepoch()) NOT NULL,
	`updated_at` integer DEFAULT (unixepoch()) NOT NULL,
	FOREIGN KEY (`project_id`) REFERENCES `projects`(`id`) ON UPDATE no action ON DELETE cascade
);
--> statement-breakpoint
CREATE UNIQUE INDEX `eras_uuid_unique` ON `eras` (`uuid`);--> statement-breakpoint
CREATE TABLE `intercalary_days` (
	`id` integer PRIMARY KEY AUTOINCREMENT NOT NULL,
	`uuid` text,
	`project_id` integer NOT NULL,
	`name` text NOT NULL,
	`description` text,
	`position_after_month` integer,
	`position_in_sequence` integer DEFAULT 1,
	`is_leap_day` integer DEFAULT 0,
	`day_of_week` integer,
	`created_at` integer DEFAULT (unixepoch()) NOT NULL,
	`updated_at` integer DEFAULT (unixepoch()) NOT NULL,
	FOREIGN KEY (`project_id`) REFERENCES `projects`(`id`) ON UPDATE no action ON DELETE cascade
);
--> statement-breakpoint
CREATE UNIQUE INDEX `intercalary_days_uuid_unique` ON `intercalary_days` (`uuid`);--> statement-breakpoint
CREATE TABLE `month_leap_days` (
	`id` integer PRIMARY KEY AUTOINCREMENT NOT NULL,
	`uuid` text,
	`month_id` integer NOT NULL,
	`name` text DEFAULT 'Leap Day' NOT NULL,
	`position` integer DEFAULT 0,
	`rules` text DEFAULT '[{"cycle": 4, "action": "add"}, {"cycle": 100, "action": "skip"}, {"cycle": 400, "action": "add"}]',
	`created_at` integer DEFAULT (unixepoch()) NOT NULL,
	`updated_at` integer DEFAULT (unixepoch()) NOT NULL,
	FOREIGN KEY (`month_id`) REFERENCES `months`(`id`) ON UPDATE no action ON DELETE cascade
);
--> statement-breakpoint
CREATE UNIQUE INDEX `month_leap_days_uuid_unique` ON `month_leap_days` (`uuid`);--> statement-breakpoint
CREATE TABLE `months` (
	`id` integer PRIMARY KEY AUTOINCREMENT NOT NULL,
	`uuid` text,
	`name` text NOT NULL,
	`abbreviation` text,
	`number` integer NOT NULL,
	`days_in_month` integer,
	`days_in_leap_month` integer,
	`position` integer,
	`season_id` integer,
	`description` text,
	`color` text,
	`project_id` integer NOT NULL,
	`created_at` integer DEFAULT (unixepoch()) NOT NULL,
	`updated_at` integer DEFAULT (unixepoch()) NOT NULL,
	FOREIGN KEY (`season_id`) REFERENCES `seasons`(`id`) ON UPDATE no action ON DELETE set null,
	FOREIGN KEY (`project_id`) REFERENCES `projects`(`id`) ON UPDATE no action ON DELETE cascade
);
--> statement-breakpoint
CREATE UNIQUE INDEX `months_uuid_unique` ON `months` (`uuid`);--> statement-breakpoint
CREATE UNIQUE INDEX `months_project_number_unique` ON `months` (`project_id`,`number`);--> statement-breakpoint
CREATE TABLE `moons` (
	`id` integer PRIMARY KEY AUTOINCREMENT NOT NULL,
	`uuid` text,
	`project_id` integer NOT NULL,
	`name` text NOT NULL,
	`description` text,
	`cycle_length_days` real NOT NULL,
	`phase_offset` real DEFAULT 0,
	`color` text,
	`position` integer,
	`phase_names` text,
	`is_visible` integer DEFAULT 1,
	`created_at` integer DEFAULT (unixepoch()) NOT NULL,
	`updated_at` integer DEFAULT (unixepoch()) NOT NULL,
	FOREIGN KEY (`project_id`) REFERENCES `projects`(`id`) ON UPDATE no action ON DELETE cascade
);
--> statement-breakpoint
CREATE UNIQUE INDEX `moons_uuid_unique` ON `moons` (`uuid`);--> statement-breakpoint
CREATE TABLE `seasons` (
	`id` integer PRIMARY KEY AUTOINCREMENT NOT NULL,
	`uuid` text,
	`project_id` integer NOT NULL,
	`name` text NOT NULL,
	`description` text,
	`color` text,
	`icon` text,
	`start_month` integer,
	`start_day` integer,
	`end_month` integer,
	`end_day` integer,
	`position` integer NOT NULL,
	`created_at` integer DEFAULT (unixepoch()) NOT NULL,
	`updated_at` integer DEFAULT (unixepoch()) NOT NULL,
	FOREIGN KEY (`project_id`) REFERENCES `projects`(`id`) ON UPDATE no action ON DELETE cascade
);
--> statement-breakpoint
CREATE UNIQUE INDEX `seasons_uuid_unique` ON `seasons` (`uuid`);--> statement-breakpoint
CREATE TABLE `time_system_settings` (
	`id` integer PRIMARY KEY AUTOINCREMENT NOT NULL,
	`project_id` integer NOT NULL,
	`hours_per_day` integer DEFAULT 24,
	`minutes_per_hour` integer DEFAULT 60,
	`seconds_per_minute` integer DEFAULT 60,
	`days_per_week` integer DEFAULT 7,
	`days_per_month` real,
	`months_per_year` integer DEFAULT 12,
	`weeks_per_year` integer,
	`epoch_weekday` integer,
	`epoch_year` integer DEFAULT 1,
	`weekdays_reset_each_month` integer DEFAULT 0,
	`eras_start_on_zero_year` integer DEFAULT 0,
	`eras_continue_years` integer DEFAULT 0,
	`year_zero_exists` integer DEFAULT 0,
	`negative_years_allowed` integer DEFAULT 1,
	`date_format` text DEFAULT 'DMY',
	`date_separator` text DEFAULT '/',
	`month_display` text DEFAULT 'number',
	`day_display` text DEFAULT 'number',
	`year_display` text DEFAULT 'full',
	`era_display` text DEFAULT 'suffix',
	`show_weekday` integer DEFAULT 0,
	`use_leading_zeros` integer DEFAULT 1,
	`long_date_format` text,
	`time_format` text DEFAULT '24h',
	`time_separator` text DEFAULT ':',
	`show_seconds` integer DEFAULT 0,
	`earliest_date_year` integer,
	`earliest_date_month` integer,
	`earliest_date_day` integer,
	`latest_date_year` integer,
	`latest_date_month` integer,
	`latest_date_day` integer,
	`created_at` integer DEFAULT (unixepoch()) NOT NULL,
	`updated_at` integer DEFAULT (unixepoch()) NOT NULL,
	FOREIGN KEY (`project_id`) REFERENCES `projects`(`id`) ON UPDATE no action ON DELETE cascade
);
--> statement-breakpoint
CREATE UNIQUE INDEX `time_system_settings_project_id_unique` ON `time_system_settings` (`project_id`);--> statement-breakpoint
CREATE TABLE `time_zones` (
	`id` integer PRIMARY KEY AUTOINCREMENT NOT NULL,
	`uuid` text,
	`project_id` integer NOT NULL,
	`name` text NOT NULL,
	`abbreviation` text,
	`offset_hours` integer DEFAULT 0,
	`offset_minutes` integer DEFAULT 0,
	`description` text,
	`is_primary` integer DEFAULT 0,
	`position` integer NOT NULL,
	`created_at` integer DEFAULT (unixepoch()) NOT NULL,
	`updated_at` integer DEFAULT (unixepoch()) NOT NULL,
	FOREIGN KEY (`project_id`) REFERENCES `projects`(`id`) ON UPDATE no action ON DELETE cascade
);
--> statement-breakpoint
CREATE UNIQUE INDEX `time_zones_uuid_unique` ON `time_zones` (`uuid`);--> statement-breakpoint
CREATE TABLE `weekdays` (
	`id` integer PRIMARY KEY AUTOINCREMENT NOT NULL,
	`uuid` text,
	`project_id` integer NOT NULL,
	`name` text NOT NULL,
	`abbreviation` text,
	`number` integer NOT NULL,
	`position` integer NOT NULL,
	`description` text,
	`is_rest_day` integer DEFAULT 0,
	`color` text,
	`created_at` integer DEFAULT (unixepoch()) NOT NULL,
	`updated_at` integer DEFAULT (unixepoch()) NOT NULL,
	FOREIGN KEY (`project_id`) REFERENCES `projects`(`id`) ON UPDATE no action ON DELETE cascade
);
--> statement-breakpoint
CREATE UNIQUE INDEX `weekdays_uuid_unique` ON `weekdays` (`uuid`);--> statement-breakpoint
CREATE TABLE `attributes` (
	`id` integer PRIMARY KEY AUTOINCREMENT NOT NULL,
	`uuid` text,
	`entity_type` text NOT NULL,
	`entity_id` integer NOT NULL,
	`key` text NOT NULL,
	`value` text NOT NULL,
	`attribute_type` text DEFAULT 'text' NOT NULL,
	`start_year` integer,
	`start_month` integer,
	`start_day` integer,
	`start_era_id` integer,
	`end_year` integer,
	`end_month` integer,
	`end_day` integer,
	`end_era_id` integer,
	`linked_date_id` integer,
	`color` text,
	`position` integer,
	`timeline_label_pinned` integer DEFAULT false NOT NULL,
	`created_at` integer DEFAULT (unixepoch()) NOT NULL,
	`updated_at` integer DEFAULT (unixepoch()) NOT NULL,
	`deleted_at` integer,
	FOREIGN KEY (`linked_date_id`) REFERENCES `linked_dates`(`id`) ON UPDATE no action ON DELETE restrict
);
--> statement-breakpoint
CREATE UNIQUE INDEX `attributes_uuid_unique` ON `attributes` (`uuid`);--> statement-breakpoint
CREATE INDEX `attributes_entity_idx` ON `attributes` (`entity_type`,`entity_id`);--> statement-breakpoint
CREATE INDEX `attributes_key_idx` ON `attributes` (`key`);--> statement-breakpoint
CREATE INDEX `attributes_deleted_at_idx` ON `attributes` (`deleted_at`);--> statement-breakpoint
CREATE TABLE `concept_aliases` (
	`id` integer PRIMARY KEY AUTOINCREMENT NOT NULL,
	`uuid` text,
	`concept_id` integer NOT NULL,
	`name` text NOT NULL,
	`position` integer,
	`created_at` integer DEFAULT (unixepoch()) NOT NULL,
	`updated_at` integer DEFAULT (unixepoch()) NOT NULL,
	`deleted_at` integer,
	FOREIGN KEY (`concept_id`) REFERENCES `concepts`(`id`) ON UPDATE no action ON DELETE cascade
);
--> statement-breakpoint
CREATE UNIQUE INDEX `concept_aliases_uuid_unique` ON `concept_aliases` (`uuid`);--> statement-breakpoint
CREATE INDEX `concept_aliases_concept_idx` ON `concept_aliases` (`concept_id`);--> statement-breakpoint
CREATE INDEX `concept_aliases_concept_position_idx` ON `concept_aliases` (`concept_id`,`position`);--> statement-breakpoint
CREATE INDEX `concept_aliases_deleted_at_idx` ON `concept_aliases` (`deleted_at`);--> statement-breakpoint
CREATE TABLE `concept_images` (
	`id` integer PRIMARY KEY AUTOINCREMENT NOT NULL,
	`concept_id` integer NOT NULL,
	`image_id` integer NOT NULL,
	`position` integer,
	`picture_position_x` text,
	`picture_position_y` text,
	`created_at` integer DEFAULT (unixepoch()) NOT NULL,
	FOREIGN KEY (`concept_id`) REFERENCES `concepts`(`id`) ON UPDATE no action ON DELETE cascade,
	FOREIGN KEY (`image_id`) REFERENCES `images`(`id`) ON UPDATE no action ON DELETE cascade
);
--> statement-breakpoint
CREATE INDEX `concept_images_concept_idx` ON `concept_images` (`concept_id`);--> statement-breakpoint
CREATE INDEX `concept_images_image_idx` ON `concept_images` (`image_id`);--> statement-breakpoint
CREATE UNIQUE INDEX `concept_images_concept_id_image_id_unique` ON `concept_images` (`concept_id`,`image_id`);--> statement-breakpoint
CREATE TABLE `concept_sidebar_visibility` (
	`id` integer PRIMARY KEY AUTOINCREMENT NOT NULL,
	`project_id` integer NOT NULL,
	`type_id` integer,
	`concept_id` integer,
	`section` text NOT NULL,
	`visible` integer NOT NULL,
	FOREIGN KEY (`project_id`) REFERENCES `projects`(`id`) ON UPDATE no action ON DELETE cascade,
	FOREIGN KEY (`type_id`) REFERENCES `entity_types`(`id`) ON UPDATE no action ON DELETE cascade,
	FOREIGN KEY (`concept_id`) REFERENCES `concepts`(`id`) ON UPDATE no action ON DELETE cascade,
	CONSTRAINT "concept_sidebar_visibility_owner" CHECK(type_id IS NULL OR concept_id IS NULL)
);
--> statement-breakpoint
CREATE INDEX `concept_sidebar_visibility_lookup` ON `concept_sidebar_visibility` (`project_id`,`concept_id`);--> statement-breakpoint
CREATE UNIQUE INDEX `concept_sidebar_visibility_project` ON `concept_sidebar_visibility` (`project_id`,`section`) WHERE type_id IS NULL AND concept_id IS NULL;--> statement-breakpoint
CREATE UNIQUE INDEX `concept_sidebar_visibility_type` ON `concept_sidebar_visibility` (`project_id`,`type_id`,`section`) WHERE type_id IS NOT NULL;--> statement-breakpoint
CREATE UNIQUE INDEX `concept_sidebar_visibility_concept` ON `concept_sidebar_visibility` (`project_id`,`concept_id`,`section`) WHERE concept_id IS NOT NULL;--> statement-breakpoint
CREATE TABLE `concepts` (
	`id` integer PRIMARY KEY AUTOINCREMENT NOT NULL,
	`uuid` text,
	`project_id` integer NOT NULL,
	`folder_id` integer,
	`name` text NOT NULL,
	`icon` text,
	`color` text,
	`type_id` integer,
	`description` text,
	`content_hash` text,
	`editor_background_color` text,
	`editor_background_opacity` real,
	`editor_text_color` text,
	`editor_background_image_id` integer,
	`editor_background_image_opacity` real DEFAULT 0.25,
	`editor_background_image_size` text DEFAULT 'cover' NOT NULL,
	`editor_background_image_position_x` real DEFAULT 50 NOT NULL,
	`editor_background_image_position_y` real DEFAULT 50 NOT NULL,
	`editor_background_image_blur` real DEFAULT 0 NOT NULL,
	`editor_background_image_zoom` real DEFAULT 1 NOT NULL,
	`editor_background_image_mode` text,
	`position` integer,
	`word_count` integer,
	`exclude_from_word_count` integer DEFAULT 0,
	`picture_id` integer,
	`displayed_image_id` integer,
	`picture_position_x` text,
	`picture_position_y` text,
	`banner_mode` text DEFAULT 'hidden' NOT NULL,
	`banner_image_id` integer,
	`banner_position_x` text,
	`banner_position_y` text,
	`sidebar_section_order` text,
	`readonly` integer DEFAULT 0,
	`created_at` integer DEFAULT (unixepoch()) NOT NULL,
	`updated_at` integer DEFAULT (unixepoch()) NOT NULL,
	`deleted_at` integer,
	FOREIGN KEY (`project_id`) REFERENCES `projects`(`id`) ON UPDATE no action ON DELETE cascade,
	FOREIGN KEY (`folder_id`) REFERENCES `folders`(`id`) ON UPDATE no action ON DELETE set null,
	FOREIGN KEY (`type_id`) REFERENCES `entity_types`(`id`) ON UPDATE no action ON DELETE cascade,
	FOREIGN KEY (`editor_background_image_id`) REFERENCES `images`(`id`) ON UPDATE no action ON DELETE set null,
	FOREIGN KEY (`picture_id`) REFERENCES `images`(`id`) ON UPDATE no action ON DELETE set null,
	FOREIGN KEY (`displayed_image_id`) REFERENCES `images`(`id`) ON UPDATE no action ON DELETE set null,
	FOREIGN KEY (`banner_image_id`) REFERENCES `images`(`id`) ON UPDATE no action ON DELETE set null
);
--> statement-breakpoint
CREATE UNIQUE INDEX `concepts_uuid_unique` ON `concepts` (`uuid`);--> statement-breakpoint
CREATE INDEX `concepts_counted_words_idx` ON `concepts` (`project_id`,`deleted_at`,`type_id`,`exclude_from_word_count`,`word_count`);--> statement-breakpoint
CREATE INDEX `concepts_project_type_idx` ON `concepts` (`project_id`,`type_id`);--> statement-breakpoint
CREATE INDEX `concepts_deleted_at_idx` ON `concepts` (`deleted_at`);--> statement-breakpoint
CREATE INDEX `concepts_type_position_idx` ON `concepts` (`type_id`,`position`);--> statement-breakpoint
CREATE TABLE `entity_types` (
	`id` integer PRIMARY KEY AUTOINCREMENT NOT NULL,
	`uuid` text,
	`project_id` integer NOT NULL,
	`parent_type_id` integer,
	`name` text NOT NULL,
	`description` text,
	`icon` text,
	`color` text,
	`exclude_from_word_count` integer DEFAULT 0,
	`position` integer,
	`created_at` integer DEFAULT (unixepoch()) NOT NULL,
	`updated_at` integer DEFAULT (unixepoch()) NOT NULL,
	`deleted_at` integer,
	FOREIGN KEY (`project_id`) REFERENCES `projects`(`id`) ON UPDATE no action ON DELETE cascade,
	FOREIGN KEY (`parent_type_id`) REFERENCES `entity_types`(`id`) ON UPDATE no action ON DELETE cascade
);
--> statement-breakpoint
CREATE UNIQUE INDEX `entity_types_uuid_unique` ON `entity_types` (`uuid`);--> statement-breakpoint
CREATE INDEX `entity_types_project_parent_idx` ON `entity_types` (`project_id`,`parent_type_id`);--> statement-breakpoint
CREATE INDEX `entity_types_project_position_idx` ON `entity_types` (`project_id`,`position`);--> statement-breakpoint
CREATE INDEX `entity_types_deleted_at_idx` ON `entity_types` (`deleted_at`);--> statement-breakpoint
CREATE TABLE `linked_dates` (
	`id` integer PRIMARY KEY AUTOINCREMENT NOT NULL,
	`uuid` text,
	`project_id` integer NOT NULL,
	`start_year` integer,
	`start_month` integer,
	`start_day` integer,
	`start_era_id` integer,
	`end_year` integer,
	`end_month` integer,
	`end_day` integer,
	`end_era_id` integer,
	`created_at` integer DEFAULT (unixepoch()) NOT NULL,
	`updated_at` integer DEFAULT (unixepoch()) NOT NULL,
	FOREIGN KEY (`project_id`) REFERENCES `projects`(`id`) ON UPDATE no action ON DELETE cascade
);
--> statement-breakpoint
CREATE UNIQUE INDEX `linked_dates_uuid_unique` ON `linked_dates` (`uuid`);--> statement-breakpoint
CREATE INDEX `linked_dates_project_idx` ON `linked_dates` (`project_id`);--> statement-breakpoint
CREATE TABLE `dialogue_attributions` (
	`id` integer PRIMARY KEY AUTOINCREMENT NOT NULL,
	`project_id` integer NOT NULL,
	`segment_id` integer NOT NULL,
	`dialogue_id` text NOT NULL,
	`speaker_concept_id` integer NOT NULL,
	`block_id` text,
	`dialogue_text` text NOT NULL,
	`word_count` integer NOT NULL,
	`start_offset` integer NOT NULL,
	`end_offset` integer NOT NULL,
	`created_at` integer DEFAULT (unixepoch()) NOT NULL,
	`updated_at` integer DEFAULT (unixepoch()) NOT NULL,
	FOREIGN KEY (`project_id`) REFERENCES `projects`(`id`) ON UPDATE no action ON DELETE cascade,
	FOREIGN KEY (`segment_id`) REFERENCES `segments`(`id`) ON UPDATE no action ON DELETE cascade,
	FOREIGN KEY (`speaker_concept_id`) REFERENCES `concepts`(`id`) ON UPDATE no action ON DELETE cascade
);
--> statement-breakpoint
CREATE INDEX `dialogue_attributions_segment_idx` ON `dialogue_attributions` (`segment_id`);--> statement-breakpoint
CREATE INDEX `dialogue_attributions_concept_idx` ON `dialogue_attributions` (`speaker_concept_id`);--> statement-breakpoint
CREATE UNIQUE INDEX `dialogue_attributions_segment_dialogue_unique` ON `dialogue_attributions` (`project_id`,`segment_id`,`dialogue_id`);--> statement-breakpoint
CREATE INDEX `dialogue_attributions_speaker_idx` ON `dialogue_attributions` (`project_id`,`speaker_concept_id`,`segment_id`);--> statement-breakpoint
CREATE TABLE `project_service_preferences` (
	`project_id` integer NOT NULL,
	`service_id` text NOT NULL,
	`enabled` integer NOT NULL,
	PRIMARY KEY(`project_id`, `service_id`),
	FOREIGN KEY (`project_id`) REFERENCES `projects`(`id`) ON UPDATE no action ON DELETE cascade,
	CONSTRAINT "project_service_enabled_boolean" CHECK(enabled IN (0, 1))
);
--> statement-breakpoint
CREATE TABLE `document_branches` (
	`id` integer PRIMARY KEY AUTOINCREMENT NOT NULL,
	`uuid` text NOT NULL,
	`segment_id` integer,
	`concept_id` integer,
	`name` text NOT NULL,
	`is_primary` integer NOT NULL,
	`was_primary` integer DEFAULT false NOT NULL,
	`deleted_at` integer,
	`description` text,
	`word_count` integer NOT NULL,
	`head_id` integer,
	`fork_id` integer,
	`imported_from_device` text,
	FOREIGN KEY (`segment_id`) REFERENCES `segments`(`id`) ON UPDATE no action ON DELETE cascade,
	FOREIGN KEY (`concept_id`) REFERENCES `concepts`(`id`) ON UPDATE no action ON DELETE cascade,
	FOREIGN KEY (`head_id`) REFERENCES `document_revisions`(`id`) ON UPDATE no action ON DELETE no action,
	FOREIGN KEY (`fork_id`) REFERENCES `document_revisions`(`id`) ON UPDATE no action ON DELETE no action,
	CONSTRAINT "document_branch_owner" CHECK((segment_id IS NULL) <> (concept_id IS NULL)),
	CONSTRAINT "document_branch_primary_storage" CHECK(NOT is_primary OR (description IS NULL AND deleted_at IS NULL))
);
--> statement-breakpoint
CREATE UNIQUE INDEX `document_branches_uuid_unique` ON `document_branches` (`uuid`);--> statement-breakpoint
CREATE UNIQUE INDEX `document_branch_primary_segment` ON `document_branches` (`segment_id`) WHERE is_primary = 1;--> statement-breakpoint
CREATE UNIQUE INDEX `document_branch_primary_concept` ON `document_branches` (`concept_id`) WHERE is_primary = 1;--> statement-breakpoint
CREATE INDEX `document_branch_segment` ON `document_branches` (`segment_id`);--> statement-breakpoint
CREATE INDEX `document_branch_concept` ON `document_branches` (`concept_id`);--> statement-breakpoint
CREATE INDEX `document_branch_head` ON `document_branches` (`head_id`);--> statement-breakpoint
CREATE INDEX `document_branch_fork` ON `document_branches` (`fork_id`);--> statement-breakpoint
CREATE TABLE `document_revision_images` (
	`revision_id` integer NOT NULL,
	`reference` text NOT NULL,
	FOREIGN KEY (`revision_id`) REFERENCES `document_revisions`(`id`) ON UPDATE no action ON DELETE cascade
);
--> statement-breakpoint
CREATE UNIQUE INDEX `document_revision_image_reference` ON `document_revision_images` (`reference`,`revision_id`);--> statement-breakpoint
CREATE INDEX `document_revision_image_revision` ON `document_revision_images` (`revision_id`);--> statement-breakpoint
CREATE TABLE `document_revisions` (
	`id` integer PRIMARY KEY AUTOINCREMENT NOT NULL,
	`uuid` text NOT NULL,
	`branch_id` integer NOT NULL,
	`parent_id` integer,
	`merge_parent_id` integer,
	`legacy_version_id` integer,
	`created_at` integer NOT NULL,
	`title` text NOT NULL,
	`word_count` integer NOT NULL,
	`milestone` integer DEFAULT false NOT NULL,
	`origin` text NOT NULL,
	`schema_version` integer NOT NULL,
	`encoding_version` integer NOT NULL,
	`encoding` text NOT NULL,
	`payload` blob NOT NULL,
	`content_hash` text NOT NULL,
	FOREIGN KEY (`branch_id`) REFERENCES `document_branches`(`id`) ON UPDATE no action ON DELETE cascade,
	FOREIGN KEY (`parent_id`) REFERENCES `document_revisions`(`id`) ON UPDATE no action ON DELETE no action,
	FOREIGN KEY (`merge_parent_id`) REFERENCES `document_revisions`(`id`) ON UPDATE no action ON DELETE no action
);
--> statement-breakpoint
CREATE UNIQUE INDEX `document_revisions_uuid_unique` ON `document_revisions` (`uuid`);--> statement-breakpoint
CREATE UNIQUE INDEX `document_revisions_legacy_version_id_unique` ON `document_revisions` (`legacy_version_id`);--> statement-breakpoint
CREATE INDEX `document_revision_branch` ON `document_revisions` (`branch_id`,`created_at`,`id`);--> statement-breakpoint
CREATE INDEX `document_revision_parent` ON `document_revisions` (`parent_id`);--> statement-breakpoint
CREATE INDEX `document_revision_merge_parent` ON `document_revisions` (`merge_parent_id`);--> statement-breakpoint
CREATE TABLE `versions` (
	`id` integer PRIMARY KEY AUTOINCREMENT NOT NULL,
	`name` text DEFAULT 'untitled' NOT NULL,
	`project_id` integer NOT NULL,
	`segment_id` integer,
	`concept_id` integer,
	`description` text NOT NULL,
	`content_hash` text,
	`word_count` integer NOT NULL,
	`is_major_version` integer DEFAULT 0,
	`created_at` integer DEFAULT (unixepoch()) NOT NULL,
	FOREIGN KEY (`project_id`) REFERENCES `projects`(`id`) ON UPDATE no action ON DELETE cascade,
	FOREIGN KEY (`segment_id`) REFERENCES `segments`(`id`) ON UPDATE no action ON DELETE cascade,
	FOREIGN KEY (`concept_id`) REFERENCES `concepts`(`id`) ON UPDATE no action ON DELETE cascade,
	CONSTRAINT "versions_exactly_one_owner_check" CHECK((segment_id IS NULL) <> (concept_id IS NULL))
);
--> statement-breakpoint
CREATE INDEX `versions_segment_created_id_idx` ON `versions` (`segment_id`,"created_at" desc,"id" desc);--> statement-breakpoint
CREATE INDEX `versions_concept_created_id_idx` ON `versions` (`concept_id`,"created_at" desc,"id" desc);--> statement-breakpoint
CREATE TABLE `editor_appearance_preferences` (
	`id` integer PRIMARY KEY AUTOINCREMENT NOT NULL,
	`project_id` integer NOT NULL,
	`scope` text NOT NULL,
	`font_mode` text DEFAULT 'default' NOT NULL,
	`title_font_mode` text DEFAULT 'serif' NOT NULL,
	`width_px` real DEFAULT 896 NOT NULL,
	`font_size_px` real DEFAULT 16 NOT NULL,
	`title_size_px` real DEFAULT 36 NOT NULL,
	`font_weight` integer DEFAULT 400 NOT NULL,
	`title_font_weight` integer DEFAULT 600 NOT NULL,
	`paragraph_spacing_px` real DEFAULT 18 NOT NULL,
	`title_spacing_px` real DEFAULT 18 NOT NULL,
	`line_height` real DEFAULT 1.6 NOT NULL,
	`text_align_preset` text DEFAULT 'left' NOT NULL,
	`title_text_align_preset` text DEFAULT 'left' NOT NULL,
	`hyphenation` integer DEFAULT 0 NOT NULL,
	`paragraph_indent` text DEFAULT 'none' NOT NULL,
	`paragraph_indent_em` real DEFAULT 1.5 NOT NULL,
	`background_image_id` integer,
	`background_image_opacity` real DEFAULT 0.25,
	`background_image_size` text DEFAULT 'cover' NOT NULL,
	`background_image_position_x` real DEFAULT 50 NOT NULL,
	`background_image_position_y` real DEFAULT 50 NOT NULL,
	`background_image_blur` real DEFAULT 0 NOT NULL,
	`background_image_zoom` real DEFAULT 1 NOT NULL,
	`created_at` integer DEFAULT (unixepoch()) NOT NULL,
	`updated_at` integer DEFAULT (unixepoch()) NOT NULL,
	FOREIGN KEY (`project_id`) REFERENCES `projects`(`id`) ON UPDATE no action ON DELETE cascade,
	FOREIGN KEY (`background_image_id`) REFERENCES `images`(`id`) ON UPDATE no action ON DELETE set null
);
--> statement-breakpoint
CREATE UNIQUE INDEX `editor_appearance_preferences_project_id_scope_unique` ON `editor_appearance_preferences` (`project_id`,`scope`);--> statement-breakpoint
CREATE TABLE `editor_view_preferences` (
	`id` integer PRIMARY KEY AUTOINCREMENT NOT NULL,
	`project_id` integer NOT NULL,
	`show_segment_scrollbar` integer DEFAULT 0 NOT NULL,
	`show_concept_scrollbar` integer DEFAULT 0 NOT NULL,
	`show_document_outline` integer DEFAULT 1 NOT NULL,
	`show_manuscript_scrollbar` integer DEFAULT 0 NOT NULL,
	`show_segment_references` integer DEFAULT 1 NOT NULL,
	`show_concept_references` integer DEFAULT 1 NOT NULL,
	`highlight_dialogue` integer DEFAULT 0 NOT NULL,
	`dialogue_highlight_mode` text DEFAULT 'quotes' NOT NULL,
	`segment_typewriter_mode` integer DEFAULT 0 NOT NULL,
	`segment_typewriter_blur` integer DEFAULT 0 NOT NULL,
	`segment_typewriter_blur_px` real DEFAULT 2 NOT NULL,
	`segment_quillward_mode` integer DEFAULT 0 NOT NULL,
	`segment_dim_mode` integer DEFAULT 0 NOT NULL,
	`segment_dim_scope` text DEFAULT 'block' NOT NULL,
	`segment_conversation_focus` integer DEFAULT 0 NOT NULL,
	`concept_typewriter_mode` integer DEFAULT 0 NOT NULL,
	`concept_typewriter_blur` integer DEFAULT 0 NOT NULL,
	`concept_typewriter_blur_px` real DEFAULT 2 NOT NULL,
	`concept_quillward_mode` integer DEFAULT 0 NOT NULL,
	`concept_dim_mode` integer DEFAULT 0 NOT NULL,
	`concept_dim_scope` text DEFAULT 'block' NOT NULL,
	`zen_mode` integer DEFAULT 0 NOT NULL,
	`fixed_editor_toolbar` integer DEFAULT 0 NOT NULL,
	`show_bubble_menu_with_fixed_toolbar` integer DEFAULT 1 NOT NULL,
	`fixed_editor_toolbar_position` text DEFAULT 'bottom' NOT NULL,
	`concept_link_suggestions` integer DEFAULT 1 NOT NULL,
	`show_relationship_graph_mentions` integer DEFAULT 1 NOT NULL,
	`created_at` integer DEFAULT (unixepoch()) NOT NULL,
	`updated_at` integer DEFAULT (unixepoch()) NOT NULL,
	FOREIGN KEY (`project_id`) REFERENCES `projects`(`id`) ON UPDATE no action ON DELETE cascade
);
--> statement-breakpoint
CREATE UNIQUE INDEX `editor_view_preferences_project_id_unique` ON `editor_view_preferences` (`project_id`);--> statement-breakpoint
CREATE TABLE `project_harper_preferences` (
	`project_id` integer PRIMARY KEY NOT NULL,
	`rule_overrides` text DEFAULT '{}' NOT NULL,
	FOREIGN KEY (`project_id`) REFERENCES `projects`(`id`) ON UPDATE no action ON DELETE cascade
);
--> statement-breakpoint
CREATE TABLE `sidebar_concept_tag_display_preferences` (
	`id` integer PRIMARY KEY AUTOINCREMENT NOT NULL,
	`project_id` integer NOT NULL,
	`display_mode` text DEFAULT 'all' NOT NULL,
	`max_visible_tags` integer DEFAULT 9999 NOT NULL,
	`visible_tag_ids_json` text DEFAULT '[]' NOT NULL,
	`tag_style` text DEFAULT 'full' NOT NULL,
	`list_style` text DEFAULT 'calm' NOT NULL,
	`folder_style` text DEFAULT 'colorful' NOT NULL,
	`exclude_all_concept_word_counts` integer DEFAULT 0 NOT NULL,
	`hover_preview_enabled` integer DEFAULT 1 NOT NULL,
	`faded_dot_background_enabled` integer DEFAULT 1 NOT NULL,
	`created_at` integer DEFAULT (unixepoch()) NOT NULL,
	`updated_at` integer DEFAULT (unixepoch()) NOT NULL,
	FOREIGN KEY (`project_id`) REFERENCES `projects`(`id`) ON UPDATE no action ON DELETE cascade
);
--> statement-breakpoint
CREATE UNIQUE INDEX `sidebar_concept_tag_display_preferences_project_id_unique` ON `sidebar_concept_tag_display_preferences` (`project_id`);--> statement-breakpoint
CREATE TABLE `sidebar_segment_tag_display_preferences` (
	`id` integer PRIMARY KEY AUTOINCREMENT NOT NULL,
	`project_id` integer NOT NULL,
	`display_mode` text DEFAULT 'all' NOT NULL,
	`max_visible_tags` integer DEFAULT 9999 NOT NULL,
	`visible_tag_ids_json` text DEFAULT '[]' NOT NULL,
	`tag_style` text DEFAULT 'full' NOT NULL,
	`list_style` text DEFAULT 'calm' NOT NULL,
	`folder_style` text DEFAULT 'colorful' NOT NULL,
	`exclude_all_concept_word_counts` integer DEFAULT 0 NOT NULL,
	`hover_preview_enabled` integer DEFAULT 1 NOT NULL,
	`faded_dot_background_enabled` integer DEFAULT 1 NOT NULL,
	`created_at` integer DEFAULT (unixepoch()) NOT NULL,
	`updated_at` integer DEFAULT (unixepoch()) NOT NULL,
	FOREIGN KEY (`project_id`) REFERENCES `projects`(`id`) ON UPDATE no action ON DELETE cascade
);
--> statement-breakpoint
CREATE UNIQUE INDEX `sidebar_segment_tag_display_preferences_project_id_unique` ON `sidebar_segment_tag_display_preferences` (`project_id`);--> statement-breakpoint
CREATE TABLE `entity_labels_junction` (
	`id` integer PRIMARY KEY AUTOINCREMENT NOT NULL,
	`entity_type` text NOT NULL,
	`entity_id` integer NOT NULL,
	`label_id` integer NOT NULL,
	`position` integer DEFAULT 0 NOT NULL,
	`created_at` integer DEFAULT (unixepoch()) NOT NULL,
	FOREIGN KEY (`label_id`) REFERENCES `labels`(`id`) ON UPDATE no action ON DELETE cascade
);
--> statement-breakpoint
CREATE UNIQUE INDEX `entity_labels_junction_entity_type_entity_id_label_id_unique` ON `entity_labels_junction` (`entity_type`,`entity_id`,`label_id`);--> statement-breakpoint
CREATE TABLE `label_scopes_junction` (
	`id` integer PRIMARY KEY AUTOINCREMENT NOT NULL,
	`label_id` integer NOT NULL,
	`scope` text NOT NULL,
	`created_at` integer DEFAULT (unixepoch()) NOT NULL,
	FOREIGN KEY (`label_id`) REFERENCES `labels`(`id`) ON UPDATE no action ON DELETE cascade
);
--> statement-breakpoint
CREATE UNIQUE INDEX `label_scopes_junction_label_id_scope_unique` ON `label_scopes_junction` (`label_id`,`scope`);--> statement-breakpoint
CREATE TABLE `labels` (
	`id` integer PRIMARY KEY AUTOINCREMENT NOT NULL,
	`uuid` text,
	`project_id` integer NOT NULL,
	`name` text NOT NULL,
	`color` text DEFAULT '#6b7280',
	`description` text,
	`position` integer DEFAULT 0 NOT NULL,
	`created_at` integer DEFAULT (unixepoch()) NOT NULL,
	`updated_at` integer DEFAULT (unixepoch()) NOT NULL,
	`deleted_at` integer,
	FOREIGN KEY (`project_id`) REFERENCES `projects`(`id`) ON UPDATE no action ON DELETE cascade
);
--> statement-breakpoint
CREATE UNIQUE INDEX `labels_uuid_unique` ON `labels` (`uuid`);--> statement-breakpoint
CREATE UNIQUE INDEX `labels_project_id_name_unique` ON `labels` (`project_id`,`name`) WHERE deleted_at is null;--> statement-breakpoint
CREATE TABLE `library_canvas_images` (
	`id` integer PRIMARY KEY AUTOINCREMENT NOT NULL,
	`uuid` text,
	`image_id` integer NOT NULL,
	`anchor` text DEFAULT 'shelf' NOT NULL,
	`anchor_shelf_id` integer,
	`x` real DEFAULT 0 NOT NULL,
	`y` real DEFAULT 0 NOT NULL,
	`width` real DEFAULT 240 NOT NULL,
	`height` real DEFAULT 160 NOT NULL,
	`frame` text DEFAULT 'none' NOT NULL,
	`z` integer DEFAULT 0 NOT NULL,
	`created_at` integer DEFAULT (unixepoch()) NOT NULL,
	`updated_at` integer DEFAULT (unixepoch()) NOT NULL,
	FOREIGN KEY (`image_id`) REFERENCES `images`(`id`) ON UPDATE no action ON DELETE cascade,
	FOREIGN KEY (`anchor_shelf_id`) REFERENCES `shelves`(`id`) ON UPDATE no action ON DELETE set null
);
--> statement-breakpoint
CREATE UNIQUE INDEX `library_canvas_images_uuid_unique` ON `library_canvas_images` (`uuid`);--> statement-breakpoint
CREATE INDEX `library_canvas_images_image_idx` ON `library_canvas_images` (`image_id`);--> statement-breakpoint
CREATE INDEX `library_canvas_images_z_idx` ON `library_canvas_images` (`z`);--> statement-breakpoint
CREATE TABLE `library_settings` (
	`id` integer PRIMARY KEY NOT NULL,
	`default_shelf_name` text,
	`background_mode` text,
	`background_image_id` integer,
	`background_image_opacity` real DEFAULT 0.25 NOT NULL,
	`background_image_size` text DEFAULT 'cover' NOT NULL,
	`background_image_position_x` real DEFAULT 50 NOT NULL,
	`background_image_position_y` real DEFAULT 50 NOT NULL,
	`background_image_blur` real DEFAULT 0 NOT NULL,
	`background_image_zoom` real DEFAULT 1 NOT NULL,
	`updated_at` integer DEFAULT (unixepoch()) NOT NULL,
	FOREIGN KEY (`background_image_id`) REFERENCES `images`(`id`) ON UPDATE no action ON DELETE set null
);
--> statement-breakpoint
CREATE TABLE `manuscript_entries` (
	`id` integer PRIMARY KEY AUTOINCREMENT NOT NULL,
	`uuid` text,
	`manuscript_id` integer NOT NULL,
	`section_id` integer NOT NULL,
	`entry_type` text NOT NULL,
	`segment_id` integer,
	`title` text NOT NULL,
	`display_title` text,
	`description` text,
	`position` integer NOT NULL,
	`show_title` integer DEFAULT 1 NOT NULL,
	`empty_space_variant` text DEFAULT 'quarter_2',
	`publication_role` text,
	`created_at` integer DEFAULT (unixepoch()) NOT NULL,
	`updated_at` integer DEFAULT (unixepoch()) NOT NULL,
	FOREIGN KEY (`manuscript_id`) REFERENCES `manuscripts`(`id`) ON UPDATE no action ON DELETE cascade,
	FOREIGN KEY (`section_id`) REFERENCES `manuscript_sections`(`id`) ON UPDATE no action ON DELETE cascade,
	FOREIGN KEY (`segment_id`) REFERENCES `segments`(`id`) ON UPDATE no action ON DELETE cascade
);
--> statement-breakpoint
CREATE UNIQUE INDEX `manuscript_entries_uuid_unique` ON `manuscript_entries` (`uuid`);--> statement-breakpoint
CREATE INDEX `manuscript_entries_manuscript_position_idx` ON `manuscript_entries` (`manuscript_id`,`section_id`,`position`);--> statement-breakpoint
CREATE TABLE `manuscript_format` (
	`id` integer PRIMARY KEY AUTOINCREMENT NOT NULL,
	`manuscript_id` integer NOT NULL,
	`config` text DEFAULT '{}' NOT NULL,
	`created_at` integer DEFAULT (unixepoch()) NOT NULL,
	`updated_at` integer DEFAULT (unixepoch()) NOT NULL,
	FOREIGN KEY (`manuscript_id`) REFERENCES `manuscripts`(`id`) ON UPDATE no action ON DELETE cascade
);
--> statement-breakpoint
CREATE UNIQUE INDEX `manuscript_format_manuscript_id_unique` ON `manuscript_format` (`manuscript_id`);--> statement-breakpoint
CREATE TABLE `manuscript_sections` (
	`id` integer PRIMARY KEY AUTOINCREMENT NOT NULL,
	`uuid` text,
	`manuscript_id` integer NOT NULL,
	`kind` text NOT NULL,
	`numbering_mode` text DEFAULT 'restart' NOT NULL,
	`numbering_style` text DEFAULT 'arabic' NOT NULL,
	`numbering_start_at` integer DEFAULT 1 NOT NULL,
	`start_rule` text DEFAULT 'continuous' NOT NULL,
	`show_header` integer DEFAULT 1 NOT NULL,
	`show_footer` integer DEFAULT 1 NOT NULL,
	FOREIGN KEY (`manuscript_id`) REFERENCES `manuscripts`(`id`) ON UPDATE no action ON DELETE cascade
);
--> statement-breakpoint
CREATE UNIQUE INDEX `manuscript_sections_uuid_unique` ON `manuscript_sections` (`uuid`);--> statement-breakpoint
CREATE INDEX `manuscript_sections_manuscript_kind_idx` ON `manuscript_sections` (`manuscript_id`,`kind`);--> statement-breakpoint
CREATE TABLE `manuscripts` (
	`id` integer PRIMARY KEY AUTOINCREMENT NOT NULL,
	`uuid` text,
	`project_id` integer NOT NULL,
	`name` text NOT NULL,
	`description` text,
	`status` text DEFAULT 'draft' NOT NULL,
	`position` integer NOT NULL,
	`cover_image_id` integer,
	`cover_focal_x` real DEFAULT 0.5 NOT NULL,
	`cover_focal_y` real DEFAULT 0.5 NOT NULL,
	`cover_zoom` real DEFAULT 1 NOT NULL,
	`created_at` integer DEFAULT (unixepoch()) NOT NULL,
	`updated_at` integer DEFAULT (unixepoch()) NOT NULL,
	FOREIGN KEY (`project_id`) REFERENCES `projects`(`id`) ON UPDATE no action ON DELETE cascade,
	FOREIGN KEY (`cover_image_id`) REFERENCES `images`(`id`) ON UPDATE no action ON DELETE set null
);
--> statement-breakpoint
CREATE UNIQUE INDEX `manuscripts_uuid_unique` ON `manuscripts` (`uuid`);--> statement-breakpoint
CREATE INDEX `manuscripts_cover_image_idx` ON `manuscripts` (`cover_image_id`);--> statement-breakpoint
CREATE TABLE `images` (
	`id` integer PRIMARY KEY AUTOINCREMENT NOT NULL,
	`uuid` text,
	`project_id` integer NOT NULL,
	`name` text NOT NULL,
	`url` text NOT NULL,
	`thumbnail_url` text NOT NULL,
	`file_name` text NOT NULL,
	`file_size` integer,
	`mime_type` text,
	`width` integer,
	`height` integer,
	`deleted_at` integer,
	`created_at` integer DEFAULT (unixepoch()) NOT NULL,
	`updated_at` integer DEFAULT (unixepoch()) NOT NULL,
	FOREIGN KEY (`project_id`) REFERENCES `projects`(`id`) ON UPDATE no action ON DELETE cascade
);
--> statement-breakpoint
CREATE UNIQUE INDEX `images_uuid_unique` ON `images` (`uuid`);--> statement-breakpoint
CREATE TABLE `map_pins` (
	`id` integer PRIMARY KEY AUTOINCREMENT NOT NULL,
	`uuid` text,
	`map_id` integer NOT NULL,
	`x` text NOT NULL,
	`y` text NOT NULL,
	`pin_type` text NOT NULL,
	`ref_id` integer NOT NULL,
	`label` text,
	`created_at` integer DEFAULT (unixepoch()) NOT NULL,
	`updated_at` integer DEFAULT (unixepoch()) NOT NULL,
	FOREIGN KEY (`map_id`) REFERENCES `maps`(`id`) ON UPDATE no action ON DELETE cascade
);
--> statement-breakpoint
CREATE UNIQUE INDEX `map_pins_uuid_unique` ON `map_pins` (`uuid`);--> statement-breakpoint
CREATE TABLE `maps` (
	`id` integer PRIMARY KEY AUTOINCREMENT NOT NULL,
	`uuid` text,
	`project_id` integer NOT NULL,
	`name` text NOT NULL,
	`description` text,
	`image_id` integer,
	`editor_state` text,
	`created_at` integer DEFAULT (unixepoch()) NOT NULL,
	`updated_at` integer DEFAULT (unixepoch()) NOT NULL,
	FOREIGN KEY (`project_id`) REFERENCES `projects`(`id`) ON UPDATE no action ON DELETE cascade,
	FOREIGN KEY (`image_id`) REFERENCES `images`(`id`) ON UPDATE no action ON DELETE cascade
);
--> statement-breakpoint
CREATE UNIQUE INDEX `maps_uuid_unique` ON `maps` (`uuid`);--> statement-breakpoint
CREATE TABLE `music_playlist_images` (
	`id` integer PRIMARY KEY AUTOINCREMENT NOT NULL,
	`project_id` integer NOT NULL,
	`playlist_id` integer,
	`pack_id` text,
	`image_id` integer NOT NULL,
	FOREIGN KEY (`project_id`) REFERENCES `projects`(`id`) ON UPDATE no action ON DELETE cascade,
	FOREIGN KEY (`playlist_id`) REFERENCES `music_playlists`(`id`) ON UPDATE no action ON DELETE cascade,
	FOREIGN KEY (`image_id`) REFERENCES `images`(`id`) ON UPDATE no action ON DELETE cascade,
	CONSTRAINT "music_playlist_images_one_target" CHECK((playlist_id IS NULL) <> (pack_id IS NULL))
);
--> statement-breakpoint
CREATE UNIQUE INDEX `music_playlist_images_playlist_unique` ON `music_playlist_images` (`project_id`,`playlist_id`);--> statement-breakpoint
CREATE UNIQUE INDEX `music_playlist_images_pack_unique` ON `music_playlist_images` (`project_id`,`pack_id`);--> statement-breakpoint
CREATE TABLE `music_playlist_tracks` (
	`playlist_id` integer NOT NULL,
	`track_id` integer NOT NULL,
	`position` integer DEFAULT 0 NOT NULL,
	FOREIGN KEY (`playlist_id`) REFERENCES `music_playlists`(`id`) ON UPDATE no action ON DELETE cascade
);
--> statement-breakpoint
CREATE UNIQUE INDEX `music_playlist_tracks_unique` ON `music_playlist_tracks` (`playlist_id`,`track_id`);--> statement-breakpoint
CREATE TABLE `music_playlists` (
	`id` integer PRIMARY KEY AUTOINCREMENT NOT NULL,
	`name` text NOT NULL
);
--> statement-breakpoint
CREATE TABLE `music_tracks` (
	`id` integer PRIMARY KEY AUTOINCREMENT NOT NULL,
	`path` text NOT NULL,
	`filename` text NOT NULL,
	`title` text NOT NULL,
	`artist` text,
	`album` text,
	`duration` integer,
	`created_at` integer DEFAULT (unixepoch()) NOT NULL
);
--> statement-breakpoint
CREATE UNIQUE INDEX `music_tracks_path_unique` ON `music_tracks` (`path`);--> statement-breakpoint
CREATE TABLE `entity_notes_junction` (
	`id` integer PRIMARY KEY AUTOINCREMENT NOT NULL,
	`entity_type` text NOT NULL,
	`entity_id` integer NOT NULL,
	`note_id` integer NOT NULL,
	`created_at` integer DEFAULT (unixepoch()) NOT NULL,
	FOREIGN KEY (`note_id`) REFERENCES `notes`(`id`) ON UPDATE no action ON DELETE cascade
);
--> statement-breakpoint
CREATE UNIQUE INDEX `entity_notes_junction_entity_type_entity_id_note_id_unique` ON `entity_notes_junction` (`entity_type`,`entity_id`,`note_id`);--> statement-breakpoint
CREATE TABLE `note_editor_anchors` (
	`id` integer PRIMARY KEY AUTOINCREMENT NOT NULL,
	`project_id` integer NOT NULL,
	`owner_type` text NOT NULL,
	`owner_id` integer NOT NULL,
	`note_id` integer NOT NULL,
	`anchor_type` text NOT NULL,
	`block_id` text NOT NULL,
	`selected_text` text,
	`created_at` integer DEFAULT (unixepoch()) NOT NULL,
	`updated_at` integer DEFAULT (unixepoch()) NOT NULL,
	FOREIGN KEY (`project_id`) REFERENCES `projects`(`id`) ON UPDATE no action ON DELETE cascade,
	FOREIGN KEY (`note_id`) REFERENCES `notes`(`id`) ON UPDATE no action ON DELETE cascade
);
--> statement-breakpoint
CREATE UNIQUE INDEX `note_editor_anchors_project_id_owner_type_owner_id_note_id_anchor_type_block_id_unique` ON `note_editor_anchors` (`project_id`,`owner_type`,`owner_id`,`note_id`,`anchor_type`,`block_id`);--> statement-breakpoint
CREATE TABLE `notes` (
	`id` integer PRIMARY KEY AUTOINCREMENT NOT NULL,
	`uuid` text,
	`project_id` integer NOT NULL,
	`content` text,
	`position` integer,
	`completed` integer DEFAULT false NOT NULL,
	`color` text,
	`deleted_at` integer,
	`status` text DEFAULT 'active',
	`pinned_to_project` integer DEFAULT 0,
	`created_at` integer DEFAULT (unixepoch()) NOT NULL,
	`updated_at` integer DEFAULT (unixepoch()) NOT NULL,
	FOREIGN KEY (`project_id`) REFERENCES `projects`(`id`) ON UPDATE no action ON DELETE cascade
);
--> statement-breakpoint
CREATE UNIQUE INDEX `notes_uuid_unique` ON `notes` (`uuid`);--> statement-breakpoint
CREATE TABLE `graph_preferences` (
	`id` integer PRIMARY KEY AUTOINCREMENT NOT NULL,
	`project_id` integer NOT NULL,
	`show_all_labels` integer DEFAULT 0 NOT NULL,
	`show_concepts` integer DEFAULT 1 NOT NULL,
	`show_segments` integer DEFAULT 0 NOT NULL,
	`show_relationships` integer DEFAULT 1 NOT NULL,
	`show_arrows` integer DEFAULT 0 NOT NULL,
	`show_images` integer DEFAULT 0 NOT NULL,
	`show_mentions` integer DEFAULT 1 NOT NULL,
	`text_fade_threshold` real DEFAULT 1 NOT NULL,
	`node_size` real DEFAULT 1 NOT NULL,
	`node_border_radius` real DEFAULT 1 NOT NULL,
	`link_thickness` real DEFAULT 1 NOT NULL,
	`line_type` text DEFAULT 'solid' NOT NULL,
	`animate` integer DEFAULT 1 NOT NULL,
	`center_force` real DEFAULT 1 NOT NULL,
	`axis_force_x` real DEFAULT 1 NOT NULL,
	`axis_force_y` real DEFAULT 1 NOT NULL,
	`radial_force` real DEFAULT 0 NOT NULL,
	`orphan_orbit_enabled` integer DEFAULT 0 NOT NULL,
	`orphan_orbit_outer_radius` real DEFAULT 0.42 NOT NULL,
	`orphan_orbit_strength` real DEFAULT 1 NOT NULL,
	`repel_force` real DEFAULT 1 NOT NULL,
	`charge_distance` real DEFAULT 1 NOT NULL,
	`link_force` real DEFAULT 1 NOT NULL,
	`link_distance` real DEFAULT 1 NOT NULL,
	`groups_json` text DEFAULT '[]' NOT NULL,
	`group_hostilities_json` text DEFAULT '[]' NOT NULL,
	`filters_json` text DEFAULT '{"query":"","types":[],"tags":[],"concepts":[],"showOrphans":true}' NOT NULL,
	`created_at` integer DEFAULT (unixepoch()) NOT NULL,
	`updated_at` integer DEFAULT (unixepoch()) NOT NULL,
	FOREIGN KEY (`project_id`) REFERENCES `projects`(`id`) ON UPDATE no action ON DELETE cascade
);
--> statement-breakpoint
CREATE UNIQUE INDEX `graph_preferences_project_id_unique` ON `graph_preferences` (`project_id`);--> statement-breakpoint
CREATE TABLE `kanban_card_order` (
	`id` integer PRIMARY KEY AUTOINCREMENT NOT NULL,
	`project_id` integer NOT NULL,
	`label_id` integer NOT NULL,
	`entity_type` text NOT NULL,
	`entity_id` integer NOT NULL,
	`position` integer NOT NULL,
	`created_at` integer DEFAULT (unixepoch()) NOT NULL,
	`updated_at` integer DEFAULT (unixepoch()) NOT NULL,
	FOREIGN KEY (`project_id`) REFERENCES `projects`(`id`) ON UPDATE no action ON DELETE cascade,
	FOREIGN KEY (`label_id`) REFERENCES `labels`(`id`) ON UPDATE no action ON DELETE cascade
);
--> statement-breakpoint
CREATE UNIQUE INDEX `kanban_card_order_project_id_label_id_entity_type_entity_id_unique` ON `kanban_card_order` (`project_id`,`label_id`,`entity_type`,`entity_id`);--> statement-breakpoint
CREATE TABLE `kanban_column_order` (
	`id` integer PRIMARY KEY AUTOINCREMENT NOT NULL,
	`project_id` integer NOT NULL,
	`label_id` integer NOT NULL,
	`position` integer NOT NULL,
	`created_at` integer DEFAULT (unixepoch()) NOT NULL,
	`updated_at` integer DEFAULT (unixepoch()) NOT NULL,
	FOREIGN KEY (`project_id`) REFERENCES `projects`(`id`) ON UPDATE no action ON DELETE cascade,
	FOREIGN KEY (`label_id`) REFERENCES `labels`(`id`) ON UPDATE no action ON DELETE cascade
);
--> statement-breakpoint
CREATE UNIQUE INDEX `kanban_column_order_project_id_label_id_unique` ON `kanban_column_order` (`project_id`,`label_id`);--> statement-breakpoint
CREATE TABLE `segment_graph_node_positions` (
	`id` integer PRIMARY KEY AUTOINCREMENT NOT NULL,
	`project_id` integer NOT NULL,
	`graph_root_folder_id` integer DEFAULT 0 NOT NULL,
	`node_type` text NOT NULL,
	`node_id` integer NOT NULL,
	`node_key` text DEFAULT '' NOT NULL,
	`x` real NOT NULL,
	`y` real NOT NULL,
	`updated_at` integer DEFAULT (unixepoch()) NOT NULL,
	FOREIGN KEY (`project_id`) REFERENCES `projects`(`id`) ON UPDATE no action ON DELETE cascade
);
--> statement-breakpoint
CREATE UNIQUE INDEX `segment_graph_node_positions_view_node_unique` ON `segment_graph_node_positions` (`project_id`,`graph_root_folder_id`,`node_type`,`node_id`,`node_key`);--> statement-breakpoint
CREATE TABLE `projects` (
	`id` integer PRIMARY KEY AUTOINCREMENT NOT NULL,
	`uuid` text,
	`name` text NOT NULL,
	`description` text,
	`archived` integer DEFAULT 0 NOT NULL,
	`color` text,
	`library_position` integer DEFAULT 0 NOT NULL,
	`shelf_id` integer,
	`series_id` integer,
	`series_position` integer DEFAULT 0 NOT NULL,
	`shelf_face` text DEFAULT 'spine' NOT NULL,
	`shelf_gap_before` integer DEFAULT 0 NOT NULL,
	`archive_position` integer DEFAULT 0 NOT NULL,
	`spine_width` integer DEFAULT 52 NOT NULL,
	`spine_height` integer DEFAULT 188 NOT NULL,
	`spine_lean_degrees` integer DEFAULT 0 NOT NULL,
	`spine_variant` text DEFAULT 'cloth' NOT NULL,
	`book_mark` text DEFAULT 'none' NOT NULL,
	`cover_frame` text DEFAULT 'mitred' NOT NULL,
	`cover_line` text DEFAULT 'straight' NOT NULL,
	`cover_mark` text DEFAULT 'DiamondIcon' NOT NULL,
	`spine_text_color` text,
	`spine_text_flipped` integer DEFAULT 1 NOT NULL,
	`feature_flags` text DEFAULT '{}' NOT NULL,
	`icon` text,
	`banner_image_id` integer,
	`banner_position_x` text,
	`banner_position_y` text,
	`graph_image_mode` text DEFAULT 'project' NOT NULL,
	`graph_image_id` integer,
	`graph_image_opacity` real DEFAULT 0.25 NOT NULL,
	`graph_image_size` text DEFAULT 'cover' NOT NULL,
	`graph_image_position_x` real DEFAULT 50 NOT NULL,
	`graph_image_position_y` real DEFAULT 50 NOT NULL,
	`graph_image_blur` real DEFAULT 0 NOT NULL,
	`graph_image_zoom` real DEFAULT 1 NOT NULL,
	`chronology_image_mode` text DEFAULT 'project' NOT NULL,
	`chronology_image_id` integer,
	`chronology_image_opacity` real DEFAULT 0.25 NOT NULL,
	`chronology_image_size` text DEFAULT 'cover' NOT NULL,
	`chronology_image_position_x` real DEFAULT 50 NOT NULL,
	`chronology_image_position_y` real DEFAULT 50 NOT NULL,
	`chronology_image_blur` real DEFAULT 0 NOT NULL,
	`chronology_image_zoom` real DEFAULT 1 NOT NULL,
	`target_rorar_length` integer,
	`target_deadline_date` text,
	`writing_days_mask` text DEFAULT '1111111',
	`analytics_start_date` text,
	`appearance_override_enabled` integer DEFAULT 0 NOT NULL,
	`appearance_theme` text,
	`appearance_mode` text,
	`appearance_light_theme` text,
	`appearance_dark_theme` text,
	`appearance_font` text,
	`appearance_title_font` text,
	`created_at` integer DEFAULT (unixepoch()) NOT NULL,
	`updated_at` integer DEFAULT (unixepoch()) NOT NULL,
	FOREIGN KEY (`shelf_id`) REFERENCES `shelves`(`id`) ON UPDATE no action ON DELETE set null,
	FOREIGN KEY (`series_id`) REFERENCES `series`(`id`) ON UPDATE no action ON DELETE set null
);
--> statement-breakpoint
CREATE UNIQUE INDEX `projects_uuid_unique` ON `projects` (`uuid`);--> statement-breakpoint
CREATE INDEX `projects_series_position_idx` ON `projects` (`series_id`,`series_position`);--> statement-breakpoint
CREATE INDEX `projects_shelf_idx` ON `projects` (`shelf_id`);--> statement-breakpoint
CREATE TABLE `series` (
	`id` integer PRIMARY KEY AUTOINCREMENT NOT NULL,
	`uuid` text,
	`name` text NOT NULL,
	`created_at` integer DEFAULT (unixepoch()) NOT NULL,
	`updated_at` integer DEFAULT (unixepoch()) NOT NULL
);
--> statement-breakpoint
CREATE UNIQUE INDEX `series_uuid_unique` ON `series` (`uuid`);--> statement-breakpoint
CREATE TABLE `shelves` (
	`id` integer PRIMARY KEY AUTOINCREMENT NOT NULL,
	`uuid` text,
	`name` text NOT NULL,
	`position` integer DEFAULT 0 NOT NULL,
	`created_at` integer DEFAULT (unixepoch()) NOT NULL,
	`updated_at` integer DEFAULT (unixepoch()) NOT NULL
);
--> statement-breakpoint
CREATE UNIQUE INDEX `shelves_uuid_unique` ON `shelves` (`uuid`);--> statement-breakpoint
CREATE TABLE `users` (
	`id` integer PRIMARY KEY AUTOINCREMENT NOT NULL,
	`name` text NOT NULL,
	`age` integer NOT NULL,
	`email` text NOT NULL
);
--> statement-breakpoint
CREATE UNIQUE INDEX `users_email_unique` ON `users` (`email`);--> statement-breakpoint
CREATE TABLE `relationship_attributes` (
	`id` integer PRIMARY KEY AUTOINCREMENT NOT NULL,
	`uuid` text,
	`relationship_id` integer NOT NULL,
	`key` text NOT NULL,
	`value` text NOT NULL,
	`created_at` integer DEFAULT (unixepoch()) NOT NULL,
	`updated_at` integer DEFAULT (unixepoch()) NOT NULL,
	`deleted_at` integer,
	FOREIGN KEY (`relationship_id`) REFERENCES `relationships`(`id`) ON UPDATE no action ON DELETE cascade
);
--> statement-breakpoint
CREATE UNIQUE INDEX `relationship_attributes_uuid_unique` ON `relationship_attributes` (`uuid`);--> statement-breakpoint
CREATE UNIQUE INDEX `relationship_attributes_relationship_id_key_unique` ON `relationship_attributes` (`relationship_id`,`key`);--> statement-breakpoint
CREATE TABLE `relationship_group_order` (
	`id` integer PRIMARY KEY AUTOINCREMENT NOT NULL,
	`entity_type` text DEFAULT 'concept' NOT NULL,
	`entity_id` integer NOT NULL,
	`group_key` text NOT NULL,
	`position` integer NOT NULL,
	`created_at` integer DEFAULT (unixepoch()) NOT NULL,
	`updated_at` integer DEFAULT (unixepoch()) NOT NULL
);
--> statement-breakpoint
CREATE INDEX `relationship_group_order_entity_idx` ON `relationship_group_order` (`entity_type`,`entity_id`);--> statement-breakpoint
CREATE UNIQUE INDEX `relationship_group_order_entity_type_entity_id_group_key_unique` ON `relationship_group_order` (`entity_type`,`entity_id`,`group_key`);--> statement-breakpoint
CREATE TABLE `relationship_item_order` (
	`id` integer PRIMARY KEY AUTOINCREMENT NOT NULL,
	`entity_type` text DEFAULT 'concept' NOT NULL,
	`entity_id` integer NOT NULL,
	`group_key` text NOT NULL,
	`relationship_id` integer NOT NULL,
	`position` integer NOT NULL,
	`created_at` integer DEFAULT (unixepoch()) NOT NULL,
	`updated_at` integer DEFAULT (unixepoch()) NOT NULL,
	FOREIGN KEY (`relationship_id`) REFERENCES `relationships`(`id`) ON UPDATE no action ON DELETE cascade
);
--> statement-breakpoint
CREATE INDEX `relationship_item_order_group_idx` ON `relationship_item_order` (`entity_type`,`entity_id`,`group_key`);--> statement-breakpoint
CREATE INDEX `concept_relationship_item_order_relationship_idx` ON `relationship_item_order` (`relationship_id`);--> statement-breakpoint
CREATE UNIQUE INDEX `relationship_item_order_entity_type_entity_id_group_key_relationship_id_unique` ON `relationship_item_order` (`entity_type`,`entity_id`,`group_key`,`relationship_id`);--> statement-breakpoint
CREATE TABLE `relationship_types` (
	`id` integer PRIMARY KEY AUTOINCREMENT NOT NULL,
	`uuid` text,
	`project_id` integer,
	`folder_id` integer,
	`name` text NOT NULL,
	`description` text,
	`icon` text,
	`color` text,
	`source_label` text,
	`target_label` text,
	`created_at` integer DEFAULT (unixepoch()) NOT NULL,
	`updated_at` integer DEFAULT (unixepoch()) NOT NULL,
	`deleted_at` integer,
	FOREIGN KEY (`project_id`) REFERENCES `projects`(`id`) ON UPDATE no action ON DELETE cascade,
	FOREIGN KEY (`folder_id`) REFERENCES `folders`(`id`) ON UPDATE no action ON DELETE set null
);
--> statement-breakpoint
CREATE UNIQUE INDEX `relationship_types_uuid_unique` ON `relationship_types` (`uuid`);--> statement-breakpoint
CREATE UNIQUE INDEX `relationship_types_project_id_name_unique` ON `relationship_types` (`project_id`,`name`);--> statement-breakpoint
CREATE TABLE `relationships` (
	`id` integer PRIMARY KEY AUTOINCREMENT NOT NULL,
	`uuid` text,
	`source_type` text DEFAULT 'concept' NOT NULL,
	`source_id` integer NOT NULL,
	`target_type` text DEFAULT 'concept' NOT NULL,
	`target_id` integer NOT NULL,
	`type_id` integer NOT NULL,
	`notes` text,
	`created_at` integer DEFAULT (unixepoch()) NOT NULL,
	`updated_at` integer DEFAULT (unixepoch()) NOT NULL,
	`deleted_at` integer,
	FOREIGN KEY (`type_id`) REFERENCES `relationship_types`(`id`) ON UPDATE no action ON DELETE cascade
);
--> statement-breakpoint
CREATE UNIQUE INDEX `relationships_uuid_unique` ON `relationships` (`uuid`);--> statement-breakpoint
CREATE INDEX `relationships_source_idx` ON `relationships` (`source_type`,`source_id`);--> statement-breakpoint
CREATE INDEX `relationships_target_idx` ON `relationships` (`target_type`,`target_id`);--> statement-breakpoint
CREATE INDEX `relationships_type_idx` ON `relationships` (`type_id`);--> statement-breakpoint
CREATE INDEX `relationships_deleted_at_idx` ON `relationships` (`deleted_at`);--> statement-breakpoint
CREATE TABLE `entity_links` (
	`id` integer PRIMARY KEY AUTOINCREMENT NOT NULL,
	`project_id` integer NOT NULL,
	`source_type` text NOT NULL,
	`source_id` integer NOT NULL,
	`target_type` text NOT NULL,
	`target_id` integer NOT NULL,
	`context` text,
	`occurrence_count` integer DEFAULT 1 NOT NULL,
	`created_at` integer DEFAULT (unixepoch()) NOT NULL,
	`updated_at` integer DEFAULT (unixepoch()) NOT NULL,
	FOREIGN KEY (`project_id`) REFERENCES `projects`(`id`) ON UPDATE no action ON DELETE cascade
);
--> statement-breakpoint
CREATE INDEX `idx_entity_links_target` ON `entity_links` (`project_id`,`target_type`,`target_id`);--> statement-breakpoint
CREATE INDEX `idx_entity_links_source` ON `entity_links` (`project_id`,`source_type`,`source_id`);--> statement-breakpoint
CREATE INDEX `idx_entity_links_story_graph_mentions` ON `entity_links` (`project_id`,`source_type`,`target_type`);--> statement-breakpoint
CREATE INDEX `idx_entity_links_project` ON `entity_links` (`project_id`);--> statement-breakpoint
CREATE UNIQUE INDEX `entity_links_project_id_source_type_source_id_target_type_target_id_unique` ON `entity_links` (`project_id`,`source_type`,`source_id`,`target_type`,`target_id`);--> statement-breakpoint
CREATE TABLE `external_link_occurrences` (
	`id` integer PRIMARY KEY AUTOINCREMENT NOT NULL,
	`project_id` integer NOT NULL,
	`external_link_id` integer NOT NULL,
	`source_type` text NOT NULL,
	`source_id` integer NOT NULL,
	`link_text` text DEFAULT '' NOT NULL,
	`context` text DEFAULT '' NOT NULL,
	`occurrence_count` integer DEFAULT 1 NOT NULL,
	`created_at` integer DEFAULT (unixepoch()) NOT NULL,
	`updated_at` integer DEFAULT (unixepoch()) NOT NULL,
	FOREIGN KEY (`project_id`) REFERENCES `projects`(`id`) ON UPDATE no action ON DELETE cascade,
	FOREIGN KEY (`external_link_id`) REFERENCES `project_external_links`(`id`) ON UPDATE no action ON DELETE cascade,
	FOREIGN KEY (`external_link_id`,`project_id`) REFERENCES `project_external_links`(`id`,`project_id`) ON UPDATE no action ON DELETE cascade
);
--> statement-breakpoint
CREATE INDEX `idx_external_link_occurrences_link` ON `external_link_occurrences` (`external_link_id`);--> statement-breakpoint
CREATE INDEX `idx_external_link_occurrences_source` ON `external_link_occurrences` (`project_id`,`source_type`,`source_id`);--> statement-breakpoint
CREATE UNIQUE INDEX `external_link_occurrences_project_id_external_link_id_source_type_source_id_unique` ON `external_link_occurrences` (`project_id`,`external_link_id`,`source_type`,`source_id`);--> statement-breakpoint
CREATE TABLE `project_external_links` (
	`id` integer PRIMARY KEY AUTOINCREMENT NOT NULL,
	`uuid` text,
	`project_id` integer NOT NULL,
	`title` text NOT NULL,
	`url` text NOT NULL,
	`normalized_url` text NOT NULL,
	`domain` text,
	`note` text,
	`usage_count` integer DEFAULT 0 NOT NULL,
	`last_used_at` integer,
	`created_at` integer DEFAULT (unixepoch()) NOT NULL,
	`updated_at` integer DEFAULT (unixepoch()) NOT NULL,
	FOREIGN KEY (`project_id`) REFERENCES `projects`(`id`) ON UPDATE no action ON DELETE cascade
);
--> statement-breakpoint
CREATE UNIQUE INDEX `project_external_links_uuid_unique` ON `project_external_links` (`uuid`);--> statement-breakpoint
CREATE INDEX `idx_project_external_links_project` ON `project_external_links` (`project_id`);--> statement-breakpoint
CREATE UNIQUE INDEX `project_external_links_project_id_normalized_url_unique` ON `project_external_links` (`project_id`,`normalized_url`);--> statement-breakpoint
CREATE UNIQUE INDEX `project_external_links_id_project_id_unique` ON `project_external_links` (`id`,`project_id`);--> statement-breakpoint
CREATE TABLE `search_index` (
	`id` integer PRIMARY KEY AUTOINCREMENT NOT NULL,
	`project_id` integer NOT NULL,
	`entity_type` text NOT NULL,
	`entity_id` integer NOT NULL,
	`name` text NOT NULL,
	`content_text` text,
	`icon` text,
	`updated_at` integer,
	`created_at` integer DEFAULT (unixepoch()) NOT NULL,
	FOREIGN KEY (`project_id`) REFERENCES `projects`(`id`) ON UPDATE no action ON DELETE cascade
);
--> statement-breakpoint
CREATE INDEX `idx_search_index_entity` ON `search_index` (`entity_type`,`entity_id`);--> statement-breakpoint
CREATE INDEX `idx_search_index_project` ON `search_index` (`project_id`);--> statement-breakpoint
CREATE UNIQUE INDEX `search_index_project_id_entity_type_entity_id_unique` ON `search_index` (`project_id`,`entity_type`,`entity_id`);--> statement-breakpoint
CREATE TABLE `folders` (
	`id` integer PRIMARY KEY AUTOINCREMENT NOT NULL,
	`uuid` text,
	`project_id` integer NOT NULL,
	`parent_folder_id` integer,
	`name` text NOT NULL,
	`description` text,
	`icon` text,
	`color` text,
	`banner_mode` text DEFAULT 'project' NOT NULL,
	`banner_image_id` integer,
	`banner_position_x` text,
	`banner_position_y` text,
	`banner_image_opacity` real DEFAULT 0.25 NOT NULL,
	`banner_image_size` text DEFAULT 'cover' NOT NULL,
	`banner_image_blur` real DEFAULT 0 NOT NULL,
	`banner_image_zoom` real DEFAULT 1 NOT NULL,
	`exclude_from_word_count` integer DEFAULT 0,
	`exclude_from_outline` integer DEFAULT 0,
	`sidebar_section_order` text,
	`position` integer,
	`folder_type` text NOT NULL,
	`deleted_at` integer,
	`created_at` integer DEFAULT (unixepoch()) NOT NULL,
	`updated_at` integer DEFAULT (unixepoch()) NOT NULL,
	FOREIGN KEY (`project_id`) REFERENCES `projects`(`id`) ON UPDATE no action ON DELETE cascade,
	FOREIGN KEY (`parent_folder_id`) REFERENCES `folders`(`id`) ON UPDATE no action ON DELETE cascade
);
--> statement-breakpoint
CREATE UNIQUE INDEX `folders_uuid_unique` ON `folders` (`uuid`);--> statement-breakpoint
CREATE TABLE `segment_images` (
	`id` integer PRIMARY KEY AUTOINCREMENT NOT NULL,
	`segment_id` integer NOT NULL,
	`image_id` integer NOT NULL,
	`position` integer DEFAULT 0 NOT NULL,
	`created_at` integer DEFAULT (unixepoch()) NOT NULL,
	FOREIGN KEY (`segment_id`) REFERENCES `segments`(`id`) ON UPDATE no action ON DELETE cascade,
	FOREIGN KEY (`image_id`) REFERENCES `images`(`id`) ON UPDATE no action ON DELETE cascade
);
--> statement-breakpoint
CREATE INDEX `segment_images_segment_idx` ON `segment_images` (`segment_id`);--> statement-breakpoint
CREATE INDEX `segment_images_image_idx` ON `segment_images` (`image_id`);--> statement-breakpoint
CREATE UNIQUE INDEX `segment_images_segment_id_image_id_unique` ON `segment_images` (`segment_id`,`image_id`);--> statement-breakpoint
CREATE TABLE `segments` (
	`id` integer PRIMARY KEY AUTOINCREMENT NOT NULL,
	`uuid` text,
	`project_id` integer NOT NULL,
	`name` text NOT NULL,
	`folder_id` integer,
	`description` text,
	`planning_excerpt` text,
	`content_hash` text,
	`editor_background_color` text,
	`editor_background_opacity` real,
	`editor_text_color` text,
	`editor_background_image_id` integer,
	`editor_background_image_opacity` real DEFAULT 0.25,
	`editor_background_image_size` text DEFAULT 'cover' NOT NULL,
	`editor_background_image_position_x` real DEFAULT 50 NOT NULL,
	`editor_background_image_position_y` real DEFAULT 50 NOT NULL,
	`editor_background_image_blur` real DEFAULT 0 NOT NULL,
	`editor_background_image_zoom` real DEFAULT 1 NOT NULL,
	`editor_background_image_mode` text,
	`word_count` integer,
	`exclude_from_word_count` integer DEFAULT 0,
	`exclude_from_outline` integer DEFAULT 0,
	`position` integer,
	`sidebar_section_order` text,
	`readonly` integer DEFAULT 0,
	`deleted_at` integer,
	`created_at` integer DEFAULT (unixepoch()) NOT NULL,
	`updated_at` integer DEFAULT (unixepoch()) NOT NULL,
	FOREIGN KEY (`project_id`) REFERENCES `projects`(`id`) ON UPDATE no action ON DELETE cascade,
	FOREIGN KEY (`folder_id`) REFERENCES `folders`(`id`) ON UPDATE no action ON DELETE set null,
	FOREIGN KEY (`editor_background_image_id`) REFERENCES `images`(`id`) ON UPDATE no action ON DELETE set null
);
--> statement-breakpoint
CREATE UNIQUE INDEX `segments_uuid_unique` ON `segments` (`uuid`);--> statement-breakpoint
CREATE INDEX `segments_counted_words_idx` ON `segments` (`project_id`,`deleted_at`,`folder_id`,`exclude_from_word_count`,`word_count`);--> statement-breakpoint
CREATE INDEX `segments_project_recent_idx` ON `segments` (`project_id`,`deleted_at`,`updated_at`,`id`);--> statement-breakpoint
CREATE TABLE `concept_dates` (
	`id` integer PRIMARY KEY AUTOINCREMENT NOT NULL,
	`uuid` text,
	`project_id` integer,
	`concept_id` integer,
	`label` text NOT NULL,
	`start_year` integer,
	`start_month` integer,
	`start_day` integer,
	`duration_days` integer,
	`era_id` integer,
	`description` text,
	`color` text,
	`position` integer,
	`created_at` integer DEFAULT (unixepoch()) NOT NULL,
	`updated_at` integer DEFAULT (unixepoch()) NOT NULL,
	`deleted_at` integer,
	FOREIGN KEY (`project_id`) REFERENCES `projects`(`id`) ON UPDATE no action ON DELETE cascade,
	FOREIGN KEY (`concept_id`) REFERENCES `concepts`(`id`) ON UPDATE no action ON DELETE cascade,
	CONSTRAINT "concept_dates_owner_check" CHECK(project_id IS NOT NULL OR concept_id IS NOT NULL)
);
--> statement-breakpoint
CREATE UNIQUE INDEX `concept_dates_uuid_unique` ON `concept_dates` (`uuid`);--> statement-breakpoint
CREATE INDEX `concept_dates_concept_idx` ON `concept_dates` (`concept_id`);--> statement-breakpoint
CREATE INDEX `concept_dates_project_year_idx` ON `concept_dates` (`project_id`,`start_year`);--> statement-breakpoint
CREATE INDEX `concept_dates_concept_year_idx` ON `concept_dates` (`concept_id`,`start_year`);--> statement-breakpoint
CREATE INDEX `concept_dates_deleted_at_idx` ON `concept_dates` (`deleted_at`);--> statement-breakpoint
CREATE TABLE `legacy_orphan_dates` (
	`id` integer PRIMARY KEY AUTOINCREMENT NOT NULL,
	`source_date_id` integer NOT NULL,
	`project_id` integer,
	`concept_id` integer,
	`label` text NOT NULL,
	`start_year` integer,
	`start_month` integer,
	`start_day` integer,
	`duration_days` integer,
	`era_id` integer,
	`description` text,
	`color` text,
	`position` integer,
	`deleted_at` integer,
	`reason` text NOT NULL,
	`archived_at` integer DEFAULT (unixepoch()) NOT NULL
);
--> statement-breakpoint
CREATE INDEX `legacy_orphan_dates_source_idx` ON `legacy_orphan_dates` (`source_date_id`);--> statement-breakpoint
CREATE TABLE `relative_date_attributes` (
	`attribute_id` integer PRIMARY KEY NOT NULL,
	`source_attribute_id` integer NOT NULL,
	`source_endpoint` text NOT NULL,
	`direction` text NOT NULL,
	`years` integer,
	`months` integer,
	`weeks` integer,
	`days` integer,
	FOREIGN KEY (`attribute_id`) REFERENCES `attributes`(`id`) ON UPDATE no action ON DELETE cascade,
	FOREIGN KEY (`source_attribute_id`) REFERENCES `attributes`(`id`) ON UPDATE no action ON DELETE restrict,
	CONSTRAINT "relative_date_attributes_valid" CHECK(source_endpoint IN ('start', 'end') AND direction IN ('before', 'after') AND (years IS NULL OR years > 0) AND (months IS NULL OR months > 0) AND (weeks IS NULL OR weeks > 0) AND (days IS NULL OR days > 0) AND (years IS NOT NULL OR months IS NOT NULL OR weeks IS NOT NULL OR days IS NOT NULL))
);
--> statement-breakpoint
CREATE INDEX `relative_date_attributes_source_idx` ON `relative_date_attributes` (`source_attribute_id`);--> statement-breakpoint
CREATE TABLE `timeline_date_concepts` (
	`date_id` integer NOT NULL,
	`concept_id` integer NOT NULL,
	`position` integer DEFAULT 0 NOT NULL,
	`created_at` integer DEFAULT (unixepoch()) NOT NULL,
	PRIMARY KEY(`date_id`, `concept_id`),
	FOREIGN KEY (`date_id`) REFERENCES `concept_dates`(`id`) ON UPDATE no action ON DELETE cascade,
	FOREIGN KEY (`concept_id`) REFERENCES `concepts`(`id`) ON UPDATE no action ON DELETE cascade
);
--> statement-breakpoint
CREATE INDEX `timeline_date_concepts_concept_idx` ON `timeline_date_concepts` (`concept_id`,`date_id`);--> statement-breakpoint
CREATE TABLE `timeline_date_segments` (
	`date_id` integer NOT NULL,
	`segment_id` integer NOT NULL,
	`position` integer DEFAULT 0 NOT NULL,
	`created_at` integer DEFAULT (unixepoch()) NOT NULL,
	PRIMARY KEY(`date_id`, `segment_id`),
	FOREIGN KEY (`date_id`) REFERENCES `concept_dates`(`id`) ON UPDATE no action ON DELETE cascade,
	FOREIGN KEY (`segment_id`) REFERENCES `segments`(`id`) ON UPDATE no action ON DELETE cascade
);
--> statement-breakpoint
CREATE INDEX `timeline_date_segments_segment_idx` ON `timeline_date_segments` (`segment_id`,`date_id`);--> statement-breakpoint
CREATE TABLE `custom_themes` (
	`id` integer PRIMARY KEY AUTOINCREMENT NOT NULL,
	`uuid` text,
	`name` text NOT NULL,
	`slug` text NOT NULL,
	`tokens` text NOT NULL,
	`options` text DEFAULT '{"grainy":true,"rounded":true,"sidebarItemBorders":true}' NOT NULL,
	`created_at` integer DEFAULT (unixepoch()) NOT NULL,
	`updated_at` integer DEFAULT (unixepoch()) NOT NULL
);
--> statement-breakpoint
CREATE UNIQUE INDEX `custom_themes_uuid_unique` ON `custom_themes` (`uuid`);--> statement-breakpoint
CREATE UNIQUE INDEX `custom_themes_slug_unique` ON `custom_themes` (`slug`);--> statement-breakpoint
CREATE TABLE `main_navigation_preferences` (
	`id` integer PRIMARY KEY AUTOINCREMENT NOT NULL,
	`project_id` integer NOT NULL,
	`items` text NOT NULL,
	`created_at` integer DEFAULT (unixepoch()) NOT NULL,
	`updated_at` integer DEFAULT (unixepoch()) NOT NULL,
	FOREIGN KEY (`project_id`) REFERENCES `projects`(`id`) ON UPDATE no action ON DELETE cascade
);
--> statement-breakpoint
CREATE UNIQUE INDEX `main_navigation_preferences_project_id_unique` ON `main_navigation_preferences` (`project_id`);--> statement-breakpoint
CREATE TABLE `readable_backup_settings` (
	`id` integer PRIMARY KEY AUTOINCREMENT NOT NULL,
	`project_id` integer NOT NULL,
	`enabled` integer DEFAULT 0 NOT NULL,
	`destination_path` text,
	`markdown_enabled` integer DEFAULT 1 NOT NULL,
	`docx_enabled` integer DEFAULT 0 NOT NULL,
	`debounce_ms` integer DEFAULT 30000 NOT NULL,
	`last_run_at` integer,
	`last_success_at` integer,
	`last_error` text,
	`initial_sync_status` text DEFAULT 'idle' NOT NULL,
	`initial_sync_total` integer DEFAULT 0 NOT NULL,
	`initial_sync_completed` integer DEFAULT 0 NOT NULL,
	`created_at` integer DEFAULT (unixepoch()) NOT NULL,
	`updated_at` integer DEFAULT (unixepoch()) NOT NULL,
	FOREIGN KEY (`project_id`) REFERENCES `projects`(`id`) ON UPDATE no action ON DELETE cascade
);
--> statement-breakpoint
CREATE UNIQUE INDEX `readable_backup_settings_project_id_unique` ON `readable_backup_settings` (`project_id`);--> statement-breakpoint
CREATE TABLE `workspace_identity` (
	`id` integer PRIMARY KEY NOT NULL,
	`uuid` text NOT NULL,
	`created_at` integer DEFAULT (unixepoch()) NOT NULL
);
--> statement-breakpoint
CREATE TABLE `workspace_profile` (
	`id` integer PRIMARY KEY DEFAULT 1 NOT NULL,
	`avatar_image_id` integer,
	`avatar_position_x` real DEFAULT 50 NOT NULL,
	`avatar_position_y` real DEFAULT 50 NOT NULL,
	`avatar_zoom` real DEFAULT 1 NOT NULL,
	`banner_image_id` integer,
	`banner_position_y` real DEFAULT 50 NOT NULL,
	`description` text,
	`is_public` integer DEFAULT true NOT NULL,
	`shortcut_overrides` text,
	`created_at` integer DEFAULT (unixepoch()) NOT NULL,
	`updated_at` integer DEFAULT (unixepoch()) NOT NULL,
	FOREIGN KEY (`avatar_image_id`) REFERENCES `images`(`id`) ON UPDATE no action ON DELETE set null,
	FOREIGN KEY (`banner_image_id`) REFERENCES `images`(`id`) ON UPDATE no action ON DELETE set null,
	CONSTRAINT "workspace_profile_singleton_check" CHECK(id = 1)
);
--> statement-breakpoint
CREATE TABLE `daily_word_counts` (
	`id` integer PRIMARY KEY AUTOINCREMENT NOT NULL,
	`project_id` integer NOT NULL,
	`entity_type` text NOT NULL,
	`entity_id` integer NOT NULL,
	`date` text NOT NULL,
	`word_count` integer NOT NULL,
	`words_added` integer DEFAULT 0 NOT NULL,
	`words_removed` integer DEFAULT 0 NOT NULL,
	`created_at` integer DEFAULT (unixepoch()) NOT NULL,
	FOREIGN KEY (`project_id`) REFERENCES `projects`(`id`) ON UPDATE no action ON DELETE cascade
);
--> statement-breakpoint
CREATE INDEX `daily_word_counts_project_date_idx` ON `daily_word_counts` (`project_id`,`date`);--> statement-breakpoint
CREATE UNIQUE INDEX `daily_word_counts_project_id_entity_type_entity_id_date_unique` ON `daily_word_counts` (`project_id`,`entity_type`,`entity_id`,`date`);--> statement-breakpoint
CREATE TABLE `daily_writing_stats` (
	`id` integer PRIMARY KEY AUTOINCREMENT NOT NULL,
	`project_id` integer NOT NULL,
	`date` text NOT NULL,
	`words_written` integer DEFAULT 0 NOT NULL,
	`goal_words` integer,
	`required_words` integer,
	`starting_word_count` integer DEFAULT 0 NOT NULL,
	FOREIGN KEY (`project_id`) REFERENCES `projects`(`id`) ON UPDATE no action ON DELETE cascade
);
--> statement-breakpoint
CREATE UNIQUE INDEX `daily_writing_stats_project_id_date_unique` ON `daily_writing_stats` (`project_id`,`date`);--> statement-breakpoint
CREATE TABLE `project_word_count_totals` (
	`project_id` integer PRIMARY KEY NOT NULL,
	`total_words` integer DEFAULT 0 NOT NULL,
	`is_stale` integer DEFAULT 1 NOT NULL,
	`updated_at` integer DEFAULT (unixepoch()) NOT NULL,
	FOREIGN KEY (`project_id`) REFERENCES `projects`(`id`) ON UPDATE no action ON DELETE cascade
);
--> statement-breakpoint
CREATE TABLE `word_count_events` (
	`id` integer PRIMARY KEY AUTOINCREMENT NOT NULL,
	`project_id` integer NOT NULL,
	`entity_type` text NOT NULL,
	`entity_id` integer NOT NULL,
	`parent_entity_type` text,
	`parent_entity_id` integer,
	`source_field` text DEFAULT 'description' NOT NULL,
	`title_snapshot` text,
	`words_added` integer DEFAULT 0 NOT NULL,
	`words_removed` integer DEFAULT 0 NOT NULL,
	`net_words` integer NOT NULL,
	`previous_word_count` integer,
	`new_word_count` integer,
	`date_key` text NOT NULL,
	`event_source` text DEFAULT 'activity' NOT NULL,
	`created_at` integer DEFAULT (unixepoch()) NOT NULL,
	FOREIGN KEY (`project_id`) REFERENCES `projects`(`id`) ON UPDATE no action ON DELETE cascade
);
--> statement-breakpoint
CREATE INDEX `word_count_events_project_date_idx` ON `word_count_events` (`project_id`,`date_key`);--> statement-breakpoint
CREATE INDEX `word_count_events_project_entity_date_idx` ON `word_count_events` (`project_id`,`entity_type`,`entity_id`,`date_key`);