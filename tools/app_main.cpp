#include <cstdio>
#include <stdexcept>

#include "engine/data_folder_claim.h"
#include "engine/device/key_ring.h"
#include "engine/window.h"

/// `app` begins where a child begins, `app AppleBaskets` in that scene.
int main(int count, char** words) {
    try {
        if (!claimDataFolder()) throw std::runtime_error("the app is open already");
        useKeyRing();
        runApp("Play", count > 1 ? words[1] : "Splash");
        return 0;
    } catch (const std::exception& failure) {
        std::fprintf(stderr, "%s\n", failure.what());
        return 1;
    }
}
