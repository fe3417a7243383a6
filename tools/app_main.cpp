#include <SDL.h>

#include <cstdio>
#include <stdexcept>

#include "core/localization/localized_texts.h"
#include "core/splash/splash_manager.h"
#include "engine/content.h"
#include "engine/data_folder_claim.h"
#include "engine/device/key_ring.h"
#include "engine/touch.h"
#include "engine/window.h"
#include "world/finger_takes.h"

namespace {

constexpr const char* name = "Nibbleton";

/// In the device's language: the child's own belongs to the app that is open.
std::string saidToParents(const char* key) {
    LocalizedTexts texts;
    texts.load(contentFolder() / "localization" / (std::string(languageNames.at(languageOfDevice())) + ".json"));
    return texts.get(key).empty() ? key : texts.get(key);
}

}  // namespace

/// `app` begins where a child begins, `app AppleBaskets` in that scene.
int main(int count, char** words) {
    try {
        Claimant other = claimDataFolderInTime();
        if (other == Claimant::begins) return 0;  // its icon was tapped twice
        if (other != Claimant::none) throw std::runtime_error(saidToParents("The app is open already."));
        useKeyRing();
        whoIsMeant = meantInWorld;
        runApp(name, appIcon(), count > 1 ? words[1] : "Splash");
        return 0;
    } catch (const std::exception& failure) {
        std::fprintf(stderr, "%s\n", failure.what());
        SDL_ShowSimpleMessageBox(SDL_MESSAGEBOX_INFORMATION, name, failure.what(), nullptr);
        return 1;
    }
}
