ALTER TABLE `music_playlists` ADD `uuid` text;--> statement-breakpoint
-- The same on each computer that has the playlist.
UPDATE `music_playlists` SET `uuid` = `id` || '-' || hex(`name`);--> statement-breakpoint
CREATE UNIQUE INDEX `music_playlists_uuid_unique` ON `music_playlists` (`uuid`);
