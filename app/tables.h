#pragma once

/// Reads every table that only code names, for the check of the content. Those that a scene or another table names come by themselves.
void ReadTables();
