/*
 * Watches for the pack it stands for and destroys itself once that is open and up to date, and
 * until then starts its download when tapped.
 */
#include "core/packs/pack_cover.h"

#include "core/drag/drag.h"
#include "core/packs/game_packs.h"
#include "core/sound_manager/sound_manager.h"
#include "engine/touch.h"

namespace {
constexpr int inFrontOfIcons = 20001;
}

void PackCover::enabled() { GamePacks::onSceneDownloadComplete.listen(this, &PackCover::check); }
void PackCover::disabled() { GamePacks::onSceneDownloadComplete.forget(this); }

void PackCover::started() {
    // A pack found when the app started counts as installed already, so the cover need not wait
    // for its event.
    check(pack);
    object().child(0)->get<Sprite>()->order = inFrontOfIcons;
}

void PackCover::check(std::string loaded) {
    if (loaded == pack && GamePacks::instance->isUpToDate(loaded)) destroy();
}

// ---- Its tap

void PackCover::released() {
    if (touchingFinger().hasStayed && !isTouchLost()) fetch();
}

void PackCover::fetch() {
    if (!GamePacks::instance->checkOnline()) return;
    playClick();
    GamePacks::instance->startDownload(pack);
}
