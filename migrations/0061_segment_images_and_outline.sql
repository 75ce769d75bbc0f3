-- 0000_workspace already holds this change. The file stays because the history repairs look it up.
SELECT '0061_segment_images_and_outline';
