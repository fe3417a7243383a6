#pragma once

/// How a file is kept: see `engine/files.h`.
struct Keeping {
    bool lastCopy = false;   ///< what the file held before stays beside it, for `loadFile` to fall back on
    bool onlyOwner = false;  ///< no other user of the device can read it, not even while it is written
    bool byChild = false;    ///< who has made it is to hear if it cannot be written: see `hasLostWork`
};
