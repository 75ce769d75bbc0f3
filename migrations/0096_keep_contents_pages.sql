ALTER TABLE `segments` ADD `publication_role` text;--> statement-breakpoint
UPDATE `segments` SET `publication_role` = 'toc' WHERE `id` IN (SELECT `segment_id` FROM `manuscript_entries` WHERE `publication_role` = 'toc');
