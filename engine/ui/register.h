#pragma once

/// Makes the interface's classes known to scene files and takes the interface's places in the frame.
void RegisterInterface();
