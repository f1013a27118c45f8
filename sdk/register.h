#pragma once

/// The kit's components.
void RegisterKit();
