#include "petcare/cup_cake/cup_cake.h"

#include "core/drag/onlooker.h"
#include "core/sound_manager/sound_manager.h"
#include "engine/camera.h"
#include "petcare/pet_house.h"

namespace cup_cake {

namespace {
auto& room() { return *CupCakeGame::instance; }
}  // namespace

void CreamTopping::letGo() {
    Topping::letGo();
    if (isDropped) room().decorated(CupCakeGame::topping);
}

void Sticker::letGo() {
    Topping::letGo();
    if (isDropped) room().decorated(CupCakeGame::sticker);
}

void Car::pressed() {
    constexpr float drive = 3;
    play(horn);
    isAway = !isAway;
    object().setLocalScale({isAway ? 1.f : -1.f, 1});
    driving.stop();
    driving = moveLocal(this, {isAway ? endPosition : startPosition, object().localPosition().y}, drive).ease(Ease::linear);
}

// ---- The panels

void CupCakeGame::started() {
    CookingRoom::started();
    constexpr int beforeBakers = 20;
    baby->dress();
    shiftOrder(baby, beforeBakers);
    for (Object* panel : topPanels->children()) panel->hide();
    cake->setOn(false);
    table->open();
    help->next = [this] { return nextMove(); };
    nextGamePopUp->onStay.listen(this, &CupCakeGame::playAgain);
}

HelpingHand::Move CupCakeGame::nextMove() const {
    if (isEating) return {cake->object().isShown() ? cake->objectPointer() : nullptr, belowMouth};
    if (isEaten && !isPageOpen()) return {thought ? thought : replayButton, nullptr};
    if (isDecorated) return {};
    bool isLast = &table->step() == &table->steps.back();
    return table->nextMove(!cake->object().isShown() ? bowl : isLast ? onLiner : onCream);
}

/// They come from above and go back there.
void CupCakeGame::choose(Ref<Object> panel, bool) {
    constexpr float above = 4.5f, panelMoveSpeed = 0.35f;
    for (Object* other : topPanels->children()) {
        if (panel == other || !other->isShown()) continue;
        motion::finishAll(other);
        Vec2 home = other->localPosition();
        play(panelDisappearSound, {.overlaps = true});
        moveLocal(other, home + Vec2{0, above}, panelMoveSpeed).ease(Ease::quadIn).then([other = Ref<Object>(other), home] {
            other->hide();
            other->setLocalPosition(home);
        });
    }
    if (!panel || (panel->isShown() && !motion::isAnyRunning(panel))) return;
    motion::finishAll(panel);
    Vec2 home = panel->localPosition();
    panel->show();
    panel->setLocalPosition(home + Vec2{0, above});
    moveLocal(panel, home, panelMoveSpeed).ease(Ease::backOut);
}

bool CupCakeGame::take(const Offer& offer) {
    constexpr float workArea = 0.2f;
    if (table->isBusy || isDecorated || !table->awaits(offer) || offer.position().y > workArea) return false;
    Picture picture = offer.get<Sprite>()->picture;
    if (offer.object().parent()->name == "Cakes") {
        throwAway(cakeSprite);
        cakeSprite->picture = picture;
        punchScale(cake, {0.1f, 0.1f}, 0.4f);
        return true;
    }
    const std::string& panel = table->step().panel->name;
    if (panel == "Powders") cakeSprite->picture = ovenCakeSprite->picture = cakePictures.at(offer.object().index());
    if (panel == "Ovens") ovenDoorSprite->picture = ovenDoorPictures.at(offer.object().index());
    bool isStaged = !table->step().state.empty();
    if (!isStaged) throwAway(table->step().pictured.at(0));
    table->put(offer);
    if (auto ground = table->step().thing->get<ToppingGround>()) ground->get<Collider>()->setOn(true);
    if (isStaged) choose(nullptr, false);
    return true;
}

/// What the child has replaced tumbles off the table.
void CupCakeGame::throwAway(Ref<Sprite> former) {
    if (!former->picture || !former->object().isShown()) return;
    auto leaving = createObject("Former");
    leaving->setPosition(former->position());
    copyLooks(former->objectPointer(), leaving);
    turnBy(leaving, 200, 1);
    jump(leaving, leaving->position() + Vec2{4, -9}, 2, 1, 1).then([leaving] { leaving->destroy(); });
}

// ---- Decoration

void CupCakeGame::decorated(Mark mark) {
    did(mark);
    if (isDecorated) return;  // the pet is on its way
    if (mark == topping) return table->chosen();
    isDecorated = true;
    run(bringPet());
}

/// All on it is now a part of it, and is bitten with it.
void CupCakeGame::freeze() {
    for (auto& one : cake->object().allBelow<Topping>()) {
        if (auto collider = one->get<Collider>()) collider->remove();
        one->remove();
        one->get<Sprite>()->masked = Masked::outside;
    }
    for (auto& ground : cake->object().allBelow<ToppingGround>()) ground->get<Collider>()->remove();
}

/// First a nose comes round the corner.
Routine CupCakeGame::bringPet() {
    choose(nullptr, false);
    table->nextButton->hide();
    table->previousButton->hide();
    co_await seconds(1);
    freeze();
    plate->show();
    jump(cake, plate->position(), 1, 1, 0.6f);
    float edge = mainCamera()->view().max.x;
    baby->setPosition({edge + 2.2f, seat->position().y});
    baby->object().setLocalScale(seat->localScale());
    baby->get<Figure>()->lookAt(cake->objectPointer());
    co_await move(baby, {edge + 0.5f, seat->position().y}, 0.5f);
    play(AudioClip("sniff"), {.overlaps = true});
    baby->get<Animator>()->play("mama");
    co_await shake(baby, {0.08f, 0.08f}, 1.2f);
    baby->get<Animator>()->play("walk");
    co_await move(baby, seat->position(), 1.8f).ease(Ease::linear);
    baby->play("giggle");
    cake->homePlace = plate->position();
    cake->setOn(true);
    cake->get<Box>()->setOn(true);
    isEating = true;
}

// ---- Eating

void CupCakeGame::bitten(const HeldMeal& meal) { did(firstBite + static_cast<int>(meal.bitesTaken)); }

void CupCakeGame::eaten() {
    isEating = false;
    auto rest = copy(onNose, baby);
    rest->picture = cream->picture;
    punchScale(rest, {0.2f, 0.2f}, 0.5f);
    cheerAll();
    run(reward(2));
    isEaten = true;
}

void CupCakeGame::playAgain() {
    playClick();
    PetHouse::instance->goToScene("CupCake");
}

}  // namespace cup_cake
