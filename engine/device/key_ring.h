#pragma once

/// From now on the protected settings lie in the desktop's key ring, where there is one. The program of the app calls it; tests
/// and tools leave the user's key ring alone.
void useKeyRing();
