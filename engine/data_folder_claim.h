#pragma once

/// False if another program that runs has claimed the data folder: two at a time would write over each other's files. The
/// claim ends with the program.
bool claimDataFolder();
