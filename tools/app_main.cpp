#include <SDL.h>

#include <cstdio>
#include <stdexcept>

#include "core/localization/localized_texts.h"
#include "core/splash/splash_manager.h"
#include "engine/content.h"
#include "engine/data_folder_claim.h"
#include "engine/device/key_ring.h"
#include "engine/files.h"
#include "engine/touch.h"
#include "engine/window.h"
#include "world/finger_takes.h"

namespace {

/// In the device's language: the child's own belongs to the app that is open.
std::string saidToParents(const char* key) {
    LocalizedTexts texts;
    texts.load(contentFolder() / "localization" / (std::string(languageNames.at(languageOfDevice())) + ".json"));
    return texts.get(key).empty() ? key : texts.get(key);
}

void say(const std::string& text) {
    std::fprintf(stderr, "%s\n", text.c_str());
    SDL_ShowSimpleMessageBox(SDL_MESSAGEBOX_INFORMATION, appName().c_str(), text.c_str(), nullptr);
}

/// `trucksizes` will do for `TruckSizes`.
std::string sceneCalled(const std::string& word) {
    for (auto& name : allSceneNames())
        if (SDL_strcasecmp(name.c_str(), word.c_str()) == 0) return name;
    return word;
}

}  // namespace

/// `app` begins where a child begins, `app AppleBaskets` in that scene.
int main(int count, char** words) {
    try {
        Claimant other = claimDataFolderInTime();
        if (other == Claimant::begins) return 0;  // its icon was tapped twice
        if (other != Claimant::none) throw std::runtime_error(saidToParents("The app is open already."));
        if (!std::filesystem::exists(contentFolder() / "scenes"))
            throw std::runtime_error("The app's content is missing: " + contentFolder().string());
        if (!canKeepAnything()) say("Nothing is kept for the next start: " + dataFolder().string() + " cannot be written.");
        useKeyRing();
        whoIsMeant = meantInWorld;
        runApp(appName(), appIcon(), count > 1 ? sceneCalled(words[1]) : "Splash");
        return 0;
    } catch (const std::exception& failure) {
        say(failure.what());
        return 1;
    }
}
