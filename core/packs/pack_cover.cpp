#include "core/packs/pack_cover.h"

#include "core/drag/drag.h"
#include "core/game_manager/game_manager.h"
#include "core/packs/game_packs.h"
#include "core/sound_manager/sound_manager.h"
#include "engine/touch.h"

namespace {
constexpr int inFrontOfIcons = 20001;
}

void DownloadCover::enabled() { GamePacks::onSceneDownloadComplete.listen(this, &DownloadCover::check); }
void DownloadCover::disabled() { GamePacks::onSceneDownloadComplete.forget(this); }

void DownloadCover::check(std::string loaded) {
    if (loaded == pack() && GamePacks::instance->isUpToDate(loaded)) destroy();
}

void DownloadCover::appear() {
    get<Sprite>()->setOn(true);
    object().child(0)->get<Sprite>()->setOn(true);
    get<Collider>()->setOn(true);
}

// ---- Its tap

bool DownloadCover::canTap() { return !IsPointerOverUI::isPointerOverUIElement() && !GameManager::instance->worldLock; }

void DownloadCover::pressed() {
    isPressed = canTap();
    startPlace = pointer().screen;
}

void DownloadCover::released() {
    if (std::exchange(isPressed, false) && canTap() && pointer().hasStayed && !isTouchLost()) fetch();
}

void DownloadCover::fetch() {
    auto& packs = *GamePacks::instance;
    if (!packs.isOnline()) return;
    SoundManager::instance->playButtonSound(0);
    packs.openPopUp();
    if (!GameManager::instance->isDownloading) packs.loadAsynchronously(pack());
}

// ---- The two kinds

void PackCover::started() {
    appear();
    check(pack());
    if (auto symbol = object().child(0)->get<Sprite>()) symbol->order = inFrontOfIcons;
}

void ItemPackCover::started() {
    check(pack());
    if (!isUIItem) appear();
}
