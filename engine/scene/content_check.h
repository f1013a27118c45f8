#pragma once

/// Builds every scene and template of the content folder, reads all their values, and ends them again without any step.
/// Each fault is logged with file and line. True when there was none.
bool CheckContent();
