#include "games/colouring/tap_tap_colouring/tap_tap_colouring.h"

#include <ranges>

#include "core/game_manager/game_manager.h"
#include "core/sound_manager/sound_manager.h"
#include "engine/collider.h"
#include "engine/touch.h"
#include "engine/visual.h"
#include "games/colouring/alive.h"
#include "games/colouring/soaking.h"

namespace tap_tap_colouring {

namespace {
TapTapColouringGame& game() { return *TapTapColouringGame::instance; }
}  // namespace

// ---- A region

void Region::created() { coloured = object().parent()->child("Colour"); }

void Region::started() { makeTouchable(object()); }

void Region::pressed() {
    if (std::exchange(isTouched, true)) return;
    if (reveals) reveals->show();
    play(game().soaking, {.overlaps = true});
    soakIn(this, coloured, touchingFinger().position());
    game().page->regionColoured();
}

Vec2 Region::place() const {
    auto spot = object().parent()->child("Spot");
    return spot ? spot->position() : get<Collider>()->bounds().middle();
}

// ---- A page

void TapTapColouringPage::created() {
    regions = object().allBelow<Region>(true);
    std::ranges::reverse(regions);  // the bird begins with what is near
}

void TapTapColouringPage::started() { hint = run(showNext()); }

/// Who has got his colours answers a finger, and keeps nothing white from it that is seen beside him.
void TapTapColouringPage::frame() {
    if (std::exchange(hasColoured, false) || !isPointerPressed() || isPointerOverInterface()) return;
    auto touched = touchableAt(pointer().position());
    if (!touched || !touched->get<Alive>()) return;
    for (auto& seen : visualsAt(pointer().position()) | std::views::reverse)
        if (seen->isPaintedAt(pointer().position()) && seen->object().getAbove<TapTapColouringPage>()) {
            if (auto region = seen->object().getAbove<Region>()) region->pressed();
            return;
        }
}

void TapTapColouringPage::regionColoured() {
    hasColoured = true;
    game().hideBird();
    hint.stop();
    idleTime = 0;
    if (std::ranges::all_of(regions, [](auto& region) { return region->isTouched; })) return game().finishPage();
    idleTime = 1;  // who has begun waits a little less
    hint = run(showNext());
}

Ref<Region> TapTapColouringPage::nextRegion() const {
    for (auto& region : regions)
        if (!region->isTouched && region->object().isActive()) return region;
    return nullptr;
}

Routine TapTapColouringPage::showNext() {
    constexpr int patience = 5;
    for (; idleTime < patience; idleTime++) co_await seconds(1);
    idleTime = 0;
    if (auto next = nextRegion()) game().showBird(next->place());
}

// ---- The game

int& TapTapColouringGame::savedLevel() { return GameManager::instance->gameData.coloringPageNumber; }

void TapTapColouringGame::started() {
    beginGame();
    openPage();
}

/// A new page slides over the old one.
void TapTapColouringGame::openPage() {
    constexpr Vec2 beside{26, 0};
    chooseLevel(pages.size());
    auto old = page;
    page = copyAt(pages[static_cast<size_t>(levelId)], old ? beside : Vec2{}, this)->get<TapTapColouringPage>();
    if (old) move(page, {}, 0.5f).then([old] { old->destroy(); });
}

void TapTapColouringGame::showBird(Vec2 place) const {
    constexpr float highest = 2.4f;
    bird->child("Above")->setShown(place.y <= highest);
    bird->child("Below")->setShown(place.y > highest);
    bird->show();
    bird->setLocalPosition(place);
    play(twitter);
}

void TapTapColouringGame::hideBird() const {
    hush(twitter);
    bird->hide();
}

void TapTapColouringGame::finishPage() {
    goOn(slidingIn);
    after(0.5f, &TapTapColouringGame::cheerPage);  // when the buttons are there
}

void TapTapColouringGame::cheerPage() {
    play(complete);
    play(cheer, {.delay = 0.5f});
    confetti->show();
    confetti->play();
    for (auto& thing : page->object().allBelow<Alive>()) thing->celebrate();
}

/// The buttons glide out while the next page comes, on which nothing coloured falls.
void TapTapColouringGame::beginLevel() {
    Vec2 shown = buttons->position();
    closeLevel();
    Vec2 home = buttons->position();
    buttons->setPosition(shown);
    move(buttons, home, 0.5f).ease(Ease::linear);
    confetti->stop();
    confetti->hide();
    openPage();
}

}  // namespace tap_tap_colouring
