#include "core/packs/download_elements.h"

#include "core/drag/drag.h"
#include "core/game_manager/game_manager.h"
#include "core/packs/load_assete_bundle.h"
#include "core/sound_manager/sound_manager.h"
#include "engine/touch.h"

namespace {
constexpr int inFrontOfIcons = 20001;
}

void DownloadCover::enabled() { LoadAsseteBundle::OnSceneDownloadComplete.listen(this, &DownloadCover::check); }
void DownloadCover::disabled() { LoadAsseteBundle::OnSceneDownloadComplete.forget(this); }

void DownloadCover::check(std::string loaded) {
    if (loaded == pack() && LoadAsseteBundle::instance->isUpToDate(loaded)) destroy();
}

void DownloadCover::appear() {
    get<Sprite>()->setOn(true);
    object().child(0)->get<Sprite>()->setOn(true);
    get<Collider>()->setOn(true);
}

// ---- Its tap

bool DownloadCover::canTap() {
    return !IsPointerOverUI::IsPointerOverUIElement() && !GameManager::instance->disableClickOnScreen;
}

void DownloadCover::pressed() {
    isPressed = canTap();
    startPos = pointer().screen;
}

void DownloadCover::released() {
    if (std::exchange(isPressed, false) && canTap() && pointer().hasStayed && !isTouchLost()) fetch();
}

void DownloadCover::fetch() {
    auto& packs = *LoadAsseteBundle::instance;
    if (!packs.isOnline()) return;
    SoundManager::instance->PlayButtonSound(0);
    packs.openPopUp();
    if (!GameManager::instance->isDownloading) packs.LoadAsynchronously(pack());
}

// ---- The two kinds

void DownloadElements::started() {
    appear();
    check(pack());
    if (auto symbol = object().child(0)->get<Sprite>()) symbol->order = inFrontOfIcons;
}

void DownloadElementBundle::started() {
    check(pack());
    if (!isUI_item) appear();
}
