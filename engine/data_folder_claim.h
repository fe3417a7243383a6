#pragma once

/// False if another program that runs has claimed the data folder: two at a time would write over each other's files. The
/// claim ends with the program.
bool claimDataFolder();
/// Says that this program only stores the last things: the next one waits for it.
void announceEndOfClaim();

/// What the program does that has claimed it.
enum class Claimant { begins, runs, ends };
Claimant claimant();
