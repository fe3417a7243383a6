#pragma once

/// False if nobody may write in the data folder, however much room there is.
bool canKeepAnything();

/// False if another program that runs has claimed the data folder: two at a time would write over each other's files. The
/// claim ends with the program.
bool claimDataFolder();
/// Says that this program only stores the last things: the next one waits for it.
void announceEndOfClaim();

/// What the program does that has claimed it.
enum class Claimant { none, begins, runs, ends };
/// Claims it for whoever opens the app again right after it has ended: waits until the last things are stored, and for a moment
/// also where the other program seems to run, since one that the system ends takes that long. Says who keeps the folder then.
Claimant claimDataFolderInTime();
