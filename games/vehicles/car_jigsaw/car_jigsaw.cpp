#include "games/vehicles/car_jigsaw/car_jigsaw.h"

#include "core/drag/drag.h"
#include "core/sound_manager/sound_manager.h"
#include "engine/touch.h"

namespace car_jigsaw {

namespace {
constexpr int inFront = 250;
constexpr float outside = 20;
SceneManagerCarJigsaw& game() { return *SceneManagerCarJigsaw::instance; }
}  // namespace

// ---- Pieces

void CarJigsawDrag::pressed() {
    isHeld = game().isSearching;
    if (!isHeld) return;
    SoundManager::instance->PlayButtonSound();
    takeUp(inFront);
    Drag::onHeld(this);
}

void CarJigsawDrag::dragged() {
    if (isHeld) followFinger();
}

void CarJigsawDrag::released() {
    if (!std::exchange(isHeld, false)) return;
    if (isTouchLost()) return glideBack(0.5f);
    if (findPlace()) {
        Drag::onAccepted(this);
        return game().placed(this);
    }
    play(game().wrong_sound);
    Drag::onRefused(this);
    glideBack(0.5f);
}

Routine CarCutter::blowApart(Ref<Object> car) {
    resultSprite->colour = Colour();
    co_await cutPhotograph();
    car->hide();
    resultSprite->colour = {0.12f, 0.08f, 0.2f, 1};
    scatter();
}

void CarCutter::clear() {
    removePieces();
    resultSprite->hide();
}

Ref<Object> CarCutter::placeOf(Ref<Object> piece) const {
    for (size_t i = 0; i < listOfDragImage.size(); i++)
        if (Ref<Object>(listOfDragImage[i]) == piece) return listOfCropImage[i];
    return nullptr;
}

// ---- Hiding places

bool CarjigsawTap::hides() const {
    for (auto& piece : findAll<CarJigsawDrag>())
        if (!piece->isDropped && piece->defaultPos == part_pos) return true;
    return false;
}

void CarjigsawTap::giggle() { shakeTurn(this, 5, 0.6f); }

void CarjigsawTap::pressed() {
    play(sound, {.overlaps = true});
    if (isLeaving) return;
    if (!game().isSearching) return giggle();
    isLeaving = true;
    copyAt(game().leave_particle, position() + Vec2{0, 1});
    scaleTo(this, 0, 0.5f).then([this] { hide(); });
}

void CarjigsawTap::comeBack() {
    isLeaving = false;
    object().setLocalScale(def_scale);
    show();
}

// ---- The story

void SceneManagerCarJigsaw::started() {
    beginGame();
    dara_def_scal = dara_char->localScale();
    every(3, 2.5f, [this] { giggle(); });
    run(CarMovement());
}

/// One of the places that hide a piece gives itself away.
void SceneManagerCarJigsaw::giggle() {
    if (!isSearching) return;
    std::vector<Ref<CarjigsawTap>> hiding;
    for (auto& item : hidden_item)
        if (item->object().isShown() && item->hides()) hiding.push_back(item);
    if (!hiding.empty()) hiding[static_cast<size_t>(randomInt(0, static_cast<int>(hiding.size())))]->giggle();
}

void SceneManagerCarJigsaw::sit(bool isIn) {
    dara_char->setParent(isIn ? car_main->char_Pos : Ref<Object>());
    shiftOrder(dara_char, isIn ? -inFront : inFront);
    if (isIn) {
        dara_char->setLocalPosition({0, 0});
        dara_char->setLocalScale(1);
    }
    dara_anim->play(isIn ? "drive" : "idle");
}

Routine SceneManagerCarJigsaw::drive(float to) {
    play(car_main->car_sound, {.loops = true});
    co_await move(car_main, Vec2{to, car_main->position().y}, 2.5f).ease(Ease::linear);
    hush(car_main->car_sound);
}

Routine SceneManagerCarJigsaw::CarMovement() {
    match_count = 0;
    car_main = all_car.at(static_cast<size_t>(randomInt(0, static_cast<int>(all_car.size()))));
    car_main->setPosition({-outside, car_main->position().y});
    car_main->show();
    sit(true);
    co_await drive(0);
    sit(false);
    dara_anim->play("dara_walking_car_jigsaw");
    play(movesound);
    scaleTo(dara_char, dara_def_scal, 1);
    co_await move(dara_char, dara_Pos->position(), 1);
    dara_anim->play("mimihi");
    play(dara_hi_sound, {.delay = 0.4f});
    co_await AnimDelay();
}

Routine SceneManagerCarJigsaw::AnimDelay() {
    co_await seconds(2);
    strom_Anim->object().show();
    strom_Anim->play("storm");
    play(stromsound);
    co_await seconds(0.6f);
    play(dara_escape);
    dara_anim->play("dara_scared_and_run");
    co_await seconds(3);
    co_await CarCutter::instance->blowApart(car_main);
    co_await seconds(1);
    Vec2 place = dara_Pos->position();
    dara_char->setPosition({outside / 1.5f, place.y});
    dara_anim->play("dara_walking_car_jigsaw");
    play(movesound);
    co_await move(dara_char, place, 1.5f);
    play(dara_sad_sound, {.delay = 0.3f});
    dara_anim->play("dara_sad_car_jigsaw");
    isSearching = true;
    if (car_count == 0) help->hurry();
}

void SceneManagerCarJigsaw::placed(Ref<Object>) {
    play(rigth_Sound);
    if (++match_count == 4) run(MatchComplete());
}

Routine SceneManagerCarJigsaw::MatchComplete() {
    isSearching = false;
    play(complete_sound);
    car_main->show();
    CarCutter::instance->clear();
    dara_anim->play("dara_jigsaw_happy");
    play(dara_happySound);
    co_await seconds(1);
    dara_anim->play("dara_walking_car_jigsaw");
    play(movesound);
    scaleTo(dara_char, car_main->char_Pos->scale(), 0.8f);
    co_await move(dara_char, car_main->char_Pos->position(), 0.8f);
    sit(true);
    co_await drive(outside);
    sit(false);
    car_main->hide();
    if (++car_count < total_count)
        run(Reset_Game());
    else
        after(0.5f, &SceneManagerCarJigsaw::GameOver);
}

/// A wave sweeps over the scene, and behind it all is as before.
Routine SceneManagerCarJigsaw::Reset_Game() {
    play(scene_reset_sound);
    co_await moveBy(wave, Vec2{0, 12}, 1.5f);
    for (auto& item : hidden_item) item->comeBack();
    co_await moveBy(wave, Vec2{0, -12}, 1.5f);
    run(CarMovement());
}

HelpingHand::Move SceneManagerCarJigsaw::nextMove() {
    if (!isSearching) return {};
    for (auto& piece : findAll<CarJigsawDrag>()) {
        if (piece->isDropped) continue;
        for (auto& item : hidden_item)
            if (item->part_pos == piece->defaultPos && item->object().isShown()) return {item};
        return {piece, CarCutter::instance->placeOf(piece)};
    }
    return {};
}

}  // namespace car_jigsaw
