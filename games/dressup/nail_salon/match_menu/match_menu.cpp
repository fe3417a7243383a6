#include "games/dressup/nail_salon/match_menu/match_menu.h"

#include <cmath>

#include "core/game_manager/game_manager.h"
#include "core/scene_components/screen.h"
#include "core/sound_manager/sound_manager.h"
#include "engine/animator.h"
#include "engine/camera.h"
#include "engine/interface/rows.h"

namespace nail_salon {

void LevelCard::play(std::string scene) { MatchMenu::instance->playLevel(level, scene); }

// ---- Pages

void PageSlider::pressed() {
    isHeld = true;
    dragged();
}
void PageSlider::dragged() {
    int before = page();
    Slider::dragged();
    if (page() != before) list->scrollTo(-list->step * static_cast<float>(page()), 0.4f);
}
void PageSlider::released() {
    dragged();
    isHeld = false;
    playClick();
}

int PageSlider::page() const { return static_cast<int>(std::lround(value * static_cast<float>(pages - 1))); }

/// It follows a list that is pushed. One that it has sent somewhere itself moves without a speed.
void PageSlider::frame() {
    constexpr float haste = 0.2f;
    bool leads = isHeld || (list->isMoving() && list->speed == 0);
    if (!leads) {
        float seen = std::round(-list->place() / list->step) / static_cast<float>(pages - 1);
        value = mix(value, seen, haste);
    }
    Slider::frame();
}

/// As many columns each as the screen shows whole.
void MatchMenu::layOutPages() {
    constexpr float narrowest = 4.1f;
    auto& grid = *wall->get<Grid>();
    float width = viewWidth();
    int columns = static_cast<int>(width / narrowest);
    grid.cell.x = width / static_cast<float>(columns);
    wall->setLocalPosition({-grid.cell.x * static_cast<float>(columns - 1) / 2, wall->localPosition().y});
    list->step = width;
    findFirst<PageSlider>()->pages = (grid.columns + columns - 1) / columns;
}

// ---- The menu

void MatchMenu::started() {
    beginGame();
    layOutPages();
    onNewShape.listen(this, &MatchMenu::layOutPages);
    purse->text = std::to_string(GameManager::instance->gameData.TotalSmiley);
    for (auto& level : levels()) {
        auto one = copy(card, wall);
        one->level = static_cast<int>(cards.size());
        one->face->picture = faces.at(level.guest);
        auto& nails = one->hand->belongTo(level.guest);
        for (size_t i = 0; i < nails.size(); i++) paint(*nails[i], level.nails.at(i));
        cards.push_back(one);
    }
    run(greet());
}

/// One after the other, here and there.
Routine MatchMenu::greet() {
    while (true) {
        randomOf(cards)->hand->get<Animator>()->play("wave");
        co_await seconds(0.8f);
    }
}

/// With the paints and pictures that the salon has.
void MatchMenu::paint(Sprite& nail, const NailData& as) const {
    if (as.isPlain) {
        nail.colour = paletteOfSalon(NailPalette::colours)->shades.at(as.colorIndex);
    } else {
        auto coat = copy(pattern, Ref<Object>(&nail.object()))->child("Picture")->get<Sprite>();
        coat->picture = Picture::from(paintOf(as));
        coat->tiles = nail.picture.size();
    }
    for (auto& item : as.data) lay(item, nail);
}

void MatchMenu::lay(const DecorationData& item, const Sprite& nail) const {
    bool isPattern = item.itemType == DecorationType::pattern;
    auto one = copy(isPattern ? pattern : laid, Ref<Object>(&nail.object()));
    auto sprite = isPattern ? one->child("Picture")->get<Sprite>() : one->get<Sprite>();
    sprite->picture = paletteOfSalon(kindOf(item.itemType))->pictures.at(item.index);
    if (takesColour(item.itemType, sprite->picture)) sprite->colour = colourOfBar(item.colorIndex);
    one->setLocalPosition(item.position);
    one->setLocalScale(item.size);
}

void MatchMenu::playLevel(int index, const std::string& scene) {
    if (std::exchange(hasChosen, true)) return;
    playClick();
    chosenLevel = index;
    GameManager::instance->goToScene(scene);
}

void MatchMenu::openGallery(std::string scene) {
    playClick();
    GameManager::instance->goToScene(scene);
}

HelpingHand::Move MatchMenu::nextMove() { return {hasChosen ? Ref<Object>() : HelpingHand::firstInView(cards)}; }

}  // namespace nail_salon
