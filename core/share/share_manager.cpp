#include "core/share/share_manager.h"

#include "core/game_manager/game_manager.h"
#include "core/localization/localization_manager.h"
#include "core/sound_manager/sound_manager.h"
#include "engine/device/share.h"
#include "engine/log.h"
#include "engine/settings.h"

namespace {

/// What became of it: for the log, and for the grown-up where the device itself has shown nothing.
struct Outcome {
    const char *name, *message;
};
constexpr Outcome outcomes[] = {{"NotAvailable", "Not available on this device"},
                                {"NotShared", ""},
                                {"Shared", ""},
                                {"Saved", "Picture saved"},
                                {"Copied", "Text copied"}};

void tell(const Shared& shared) {
    auto& outcome = outcomes[shared.result];
    log(std::string("Share result: ") + outcome.name + ", selected app: " + shared.app);
    if (*outcome.message) GameManager::instance->showMessage(LocalizationManager::instance->getLocalizedValue(outcome.message));
}

}  // namespace

void ShareManager::created() {
    if (instance.get() != this) return destroy();
    object().makeLasting();
}

void ShareManager::shareImage(const std::string& imagePath) {
    if (GameManager::instance->buttonLock) return;
    run(shareAfterSound(imagePath));
}

Routine ShareManager::shareAfterSound(std::string imagePath) {
    {
        InputLock::Hold still(GameManager::instance->buttonLock);
        playClick();
        co_await seconds(0.6f);
    }
    constexpr const char* text = "TRY THIS AWESOME KIDS PETCARE GAME. GET IT ON THE PLAYSTORE AT -";
    share({.picture = imagePath,
           .subject = imagePath.empty() ? "Rezavid Game for Kids" : "",
           .text = LocalizationManager::instance->getLocalizedValue(text),
           .link = settings.get("STOREPAGE", "")},
          tell);
}
