#include "home/more_apps/more_apps.h"

#include <algorithm>
#include <cmath>

#include "core/game_manager/game_manager.h"
#include "core/grown_ups/grown_up_popup.h"
#include "core/links/links.h"
#include "core/player/constant.h"

std::string AppList::page(int app) const {
    std::string own = pageAddress("APPAD" + std::to_string(app));
    auto& usual = gameAppData.at(app).androidURL;
    return !own.empty() || !leadsSomewhere(usual) ? own : usual;
}

bool hasOtherApps() {
    auto apps = objectTemplate("home/more_apps/apps")->get<AppList>();
    for (int i = 0; i < static_cast<int>(apps->gameAppData.size()); i++)
        if (!apps->page(i).empty()) return true;
    return false;
}

void NeedsApps::created() {
    if (!hasOtherApps()) hide();
}

void MoreApps::fill(Ref<Object> place) {
    auto& apps = gameAppList->gameAppData;
    for (int i = 0; i < static_cast<int>(apps.size()); i++) {
        const Picture& icon = hasTiles ? apps[i].tile : apps[i].icon;
        if (!icon || gameAppList->page(i).empty()) continue;
        auto button = copy(buttonTemplate, place);
        button->name = std::to_string(i);
        button->get<MoreAppButton>()->index = i;
        button->get<MoreAppButton>()->icon->picture = icon;
    }
}

void MoreApps::open(int index) {
    auto open = [page = gameAppList->page(index)] {
        GameManager::instance->openLink(page + std::string(Constant::UTM_SOURCE_MOREAPPS));
    };
    if (!asksGrownUp) return open();
    GrownUpPopup::instance->askThen(open);
}

void MoreAppsRow::created() {
    fill(row);
    row->arrange();
}

void MoreAppsRow::frame() {
    constexpr float drift = 0.01f;  // units a frame
    if (!scrollRect->isTouched() && scrollRect->speed == 0) scrollRect->setPlace(scrollRect->place() - drift);
}

void MoreAppsRow::lateFrame() {
    constexpr float radius = 0.36f, smallest = 0.01f;  // of an icon
    auto fromWorld = scrollRect->object().world().inverse();
    for (Object* button : row->object().children()) {
        float room = scrollRect->window.x / 2 - std::abs(fromWorld(button->position()).x);
        button->get<MoreAppButton>()->icon->object().setLocalScale(std::clamp(room / radius, smallest, 1.f));
    }
}

void MoreAppButton::open() { object().getAbove<MoreApps>()->open(index); }

void MakerLinks::showApps() {
    GrownUpPopup::instance->askThen([] { GameManager::instance->moreAppsButtonClick(); });
}
void MakerLinks::showVideos() {
    GrownUpPopup::instance->askThen([] { GameManager::instance->openYoutube(); });
}
