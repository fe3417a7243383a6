#include "home/sub_menu/items.h"

#include "core/game_manager/game_manager.h"
#include "core/hint_hand/standstill.h"
#include "core/next_game/game_list.h"
#include "core/sound_manager/sound_manager.h"
#include "engine/camera.h"
#include "engine/group.h"
#include "engine/log.h"
#include "engine/visual.h"
#include "home/sub_menu/category_menu.h"

// ---- Items

void GameItem::started() {
    moveToLayer(this, Layer("UI"));
    shiftOrder(this, layerIncrement);
}

/// It gives way under the finger and springs back.
void GameItem::setDown(bool isDown) { isDown ? scaleTo(this, 0.93f, 0.08f) : scaleTo(this, 1, 0.3f).ease(Ease::backOut); }

void GameItem::tapped() {
    if (isCutOff(object(), position())) return;  // its middle lies outside of the menu's window
    auto panel = object().getAbove<CategoryPanel>();
    auto category = categoryNamed(panel ? panel->name() : "");
    if (!category) return logMistake("the list of games has no category for " + name());
    GameManager::instance->categoryGames = category->allGames;
    GameManager::instance->selectedSubmenuName = category->submenuPrefabPath;
    playClick();
    open();
}

void PlainGameItem::open() { GameManager::instance->goToScene(name()); }

void PetGameItem::open() { CategoryMenu::instance->choosePetFor(name()); }
void CameraGameItem::open() { CategoryMenu::instance->askForCamera(name()); }

// ---- Coming alive

void LivingItems::created() { run(animate()); }

Routine LivingItems::animate() {
    std::vector<Ref<Object>> places(object().children().begin(), object().children().end());
    if (places.empty()) co_return;
    places.pop_back();
    shuffle(places);
    places.resize(places.size() / 2);
    for (auto& place : places) {
        co_await seconds(randomFloat(3, 8));
        if (isFingerAtWork()) co_await until([] { return !isFingerAtWork(); });  // no tap gets lost
        Ref<Object> still = place->child(0);
        auto alive = objectTemplate(prefabPath + "/" + still->name);
        if (!alive) co_return;
        punchScale(copy(alive, place), {0.06f, 0.06f}, 0.5f);
        still->destroy();
    }
}

void ComesWhenNear::frame() {
    constexpr float near = 4;
    Rect view = mainCamera()->view(), own = get<Visual>()->bounds();
    if (own.min.x > view.max.x + near || own.max.x < view.min.x - near) return;
    copy(objectTemplate(prefabPath), this);
    setOn(false);
}
