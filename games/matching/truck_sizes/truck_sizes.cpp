#include "games/matching/truck_sizes/truck_sizes.h"

#include "core/game_manager/game_manager.h"
#include "core/sound_manager/sound_manager.h"
#include "engine/figure.h"
#include "engine/group.h"

namespace truck_sizes {

namespace {
constexpr int inMound = 80, inAir = 200, inCrate = 20, atTable = 110;  // places in the draw list
constexpr float farAway = 25;
}  // namespace

// ---- Crops and crates

void Crop::created() {
    Drag::created();
    sprite = get<Sprite>();
}

void Crop::bury(const Picture& crop, Vec2 size) {
    homePlace = position();
    object().setLocalScale(size);
    sprite->order = inMound;
    sprite->picture = crop;
    fade(sprite, 0, 0);  // it is larger than the heap over it
    setCollider(false);
    show();
}

void Crop::released() {
    if (isLetGo())
        if (auto crate = firstUnder<Crate>([&](auto& one) { return one.ownItem == this; })) {
            settle();
            playRight();
            crate->dropComplete();
            run(flyInto(crate));
        }
    Drag::released();
}

/// Up and down into the crate, also while the truck is still rolling.
Routine Crop::flyInto(Ref<Crate> crate) {
    auto mound = object().parent();
    object().setParent(crate->object().parent());
    Vec2 place = crate->object().localPosition();
    sprite->order = inAir;
    co_await moveLocal(this, place + Vec2{0, 5}, 0.3f);
    sprite->order = inCrate;
    scaleTo(this, 0.5f, 0.3f);
    co_await moveLocal(this, place + Vec2{0, 1}, 0.3f);
    object().setParent(mound);
    auto& game = *TruckSizesGame::instance;
    crate->fill(game.cropPictures.at(game.cropId));
    game.dropComplete();
    hide();
}

void Crate::expect(const Picture& shadow) {
    label->picture = shadow;
    content->hide();
}

void Crate::fill(const Picture& crop) {
    label->picture = content->picture = crop;
    content->show();
    punchScale(content, {0.25f, 0.25f}, 0.4f);
}

// ---- Digging

void Mound::heapUp() {
    for (auto& layer : earth) fade(layer, 1, 0);
    digs = 0;
    dropCollider->setOn(true);
}

void Mound::dig() {
    dropComplete();
    fade(earth.at(digs++), 0, 2).after(0.5f);
    if (isCleared()) close();
}

void Shovel::created() {
    Drag::created();
    animator = get<Animator>();
}

void Shovel::enabled() { setPosition(homePlace); }

/// Its blade digs, too, where the finger is still above the mound.
void Shovel::released() {
    constexpr Vec2 blade{0.3f, 2};  // so narrow that it digs in the mound right below
    if (isLetGo())
        if (auto mound = firstUnder<Mound>([](auto&) { return true; }, blade)) dig(mound);
    Drag::released();
}

void Shovel::dig(Ref<Mound> mound) {
    settle();
    move(this, mound->dropCollider->bounds().middle(), 0.1f);  // into what is left of the heap
    auto& game = *TruckSizesGame::instance;
    game.digHand->hide();
    animator->play("shovel");
    playClick();
    play(game.diggingSound, {.loops = true, .overlaps = true});
    mound->dig();
    if (mound->isCleared()) game.uncover(mound->buried);
    after(2, &Shovel::digEnded);
}

void Shovel::digEnded() {
    auto& game = *TruckSizesGame::instance;
    animator->play("idle");
    hush(game.diggingSound);
    glideHome();
    if (game.moundToDig()) return;
    game.bringTruck();
    setCollider(true);
    hide();
}

void Toy::bury() {
    isFree = false;
    setCollider(false);
    homePlace = position();
}

void Toy::free() {
    isFree = true;
    setCollider(true);
}

/// The child may have held it until its mound was heaped up again.
void Toy::arrivedHome() {
    Drag::arrivedHome();
    setCollider(isFree);
}

// ---- The round

void TruckSizesGame::started() {
    beginGame();
    layOut();
    digHand->showWay(shovel, mounds.at(0));
}

void TruckSizesGame::layOut() {
    cropId = randomInt(0, static_cast<int>(cropPictures.size()));
    for (auto& crop : crops) crop->setPosition(crop->homePlace);
    for (auto& toy : toys) toy->setPosition(toy->homePlace);
    swapPlaces(mounds, static_cast<int>(mounds.size()));
    for (auto& toy : toys) toy->bury();
    for (size_t i = 0; i < crops.size(); i++) {
        crops[i]->bury(dugOutPictures.at(cropId), crates.at(i)->defaultScale);
        crates[i]->expect(cropShadows.at(cropId));
    }
    for (auto& plant : plants) plant->picture = randomOf(plantPictures);
}

void TruckSizesGame::uncover(Ref<Object> thing) {
    after(1.7f, [this, thing] {  // the spade is out of the earth
        punchScale(thing, {0.3f, 0.3f}, 0.5f);
        play(foundSound);
    });
    if (auto crop = thing->get<Crop>()) fade(crop->sprite, 1, 0.5f).after(0.5f);
}

Ref<Mound> TruckSizesGame::moundToDig() const {
    for (auto& mound : mounds)
        if (!mound->isCleared() && mound->buried->get<Crop>()) return mound;
    return nullptr;
}

Tween TruckSizesGame::drive(const std::string& state, float toX, float seconds) {
    truck->child(0)->get<Animator>()->play(state);
    play(carSound);
    return moveLocal(truck, {toX, truck->localPosition().y}, seconds);
}

void TruckSizesGame::bringTruck() {
    drive("arrive", 0, 2).then([this] { arrive(); });
    for (auto& mound : mounds) {
        mound->close();
        if (auto toy = mound->buried->get<Toy>(); toy && mound->isCleared()) toy->free();
    }
    for (auto& crop : crops) crop->setCollider(true);
    if (roundCount + 1 < gameRound) hours.at(roundCount + 1)->show();  // behind the hour that is seen
}

void TruckSizesGame::arrive() {
    play(helloSound);
    hush(carSound);
    for (auto& crop : crops) punch(crop, {0, 0.4f}, 0.7f);
    showHint(crops.at(0), crates.at(0));
}

/// First a mound that hides a crop is dug away, then the crops go into their crates.
HelpingHand::Move TruckSizesGame::nextMove() {
    if (auto mound = moundToDig()) {
        if (digHand->object().isShown() || !shovel->get<Collider>()->isWorking()) return {};
        return {shovel, mound};
    }
    for (size_t i = 0; i < crops.size(); i++)
        if (crops[i]->get<Collider>()->isWorking()) return {crops[i], crates.at(i)};
    return {};
}

void TruckSizesGame::dropComplete() {
    isTutorialComplete = true;
    if (countDrop(3)) leave();
}

void TruckSizesGame::leave() {
    number(fillImage->fill, roundCount * 0.33f, 0.5f, [this](float share) { fillImage->fill = share; });
    bool isLast = roundCount == gameRound;
    dishes.at(roundCount - 1)->picture = cropPictures[cropId];
    if (isLast)
        feast();
    else {
        after(1, [this] { smokeParticle->play(); });
        growPlants(0);
        fade(hours.at(roundCount - 1)->get<Group>(), 0, 3);
    }
    play(byeByeSound);
    drive("leave", -farAway, 3).then([this, isLast] {
        hush(carSound);
        isLast ? gameOver() : nextRound();
    });
}

/// On the empty field, while the truck drives home.
void TruckSizesGame::feast() {
    for (auto& mound : mounds) scaleTo(mound, 0, 0.4f);
    cloth->show();
    cloth->setLocalScale(0.2f);
    scaleTo(cloth, 1, 0.5f).after(0.2f).ease(Ease::backOut);
    for (size_t i = 0; i < guests.size(); i++) {
        dishes.at(i)->setPosition(crates.at(i)->position());
        run(eat(guests[i], dishes[i], seats.at(i)));
    }
}

Routine TruckSizesGame::eat(Ref<Object> guest, Ref<Object> dish, Ref<Object> seat) {
    constexpr float bite = 0.65f;
    constexpr float wholeCrop = 1.35f, lastBite = 0.65f, lessEachTime = 0.12f;
    dish->show();
    scaleTo(dish, wholeCrop, 0.5f);
    jump(dish, seat->position() + Vec2{0, 0.6f}, 2, 1, 0.8f);
    shiftOrder(guest, atTable);
    scaleTo(guest, seat->localScale(), 0.7f);
    co_await jump(guest, seat->position(), 2, 1, 0.8f);
    for (float size = wholeCrop; size > lastBite; size -= lessEachTime) {
        guest->get<Animator>()->play("eat");
        play(crunchSound);
        scaleTo(dish, size, 0.15f);
        for (float t = 0; t < bite; t += frameSeconds()) {  // the head goes up and down
            dish->setPosition(guest->get<Figure>()->point("mouth") - Vec2{0, size * 0.9f});
            co_await nextFrame();
        }
    }
    jump(dish, seat->position() + Vec2{0, 0.1f}, 0.5f, 1, 0.4f);  // what is left lies at their feet, and all faces are free
}

void TruckSizesGame::nextRound() {
    truck->setLocalPosition({farAway, truck->localPosition().y});
    shovel->show();
    layOut();
    for (auto& mound : mounds) mound->heapUp();
    growPlants(0.7f);
    after(1, [this] { smokeParticle->stop(); });
}

void TruckSizesGame::growPlants(float size) {
    for (auto& plant : plants) scaleTo(plant, size, 0.3f);
}

}  // namespace truck_sizes
