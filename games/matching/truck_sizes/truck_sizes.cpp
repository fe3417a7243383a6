#include "games/matching/truck_sizes/truck_sizes.h"

#include "core/motion/journey.h"
#include "core/sound_manager/sound_manager.h"
#include "engine/touch.h"

namespace truck_sizes {

namespace {
constexpr int inMound = 80, inAir = 200, inCrate = 20, besideGiant = 110;  // places in the draw list
constexpr float farAway = 25;
}  // namespace

// ---- Crops and crates

void Crop::created() {
    Drag::created();
    spriteRenderer = get<Sprite>();
    objCollider = get<Box>();
}

void Crop::setDefaultPos() {
    defaultPosition = position();
    spriteRenderer->order = inMound;
    defaultScale = object().localScale();
}

void Crop::resetPos() { setPosition(defaultPosition); }

void Crop::bury(const Picture& crop, Vec2 size) {
    object().setLocalScale(size);
    setDefaultPos();
    spriteRenderer->picture = crop;
    objCollider->setOn(false);
    show();
}

void Crop::released() {
    if (isLetGo())
        if (auto crate = firstUnder<Crate>([&](auto& one) { return one.dragItemRef == this; })) {
            settle();
            SoundManager::instance->playButtonSound(1);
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
    spriteRenderer->order = inAir;
    co_await moveLocal(this, place + Vec2{0, 5}, 0.3f);
    spriteRenderer->order = inCrate;
    scaleTo(this, 0.5f, 0.3f);
    co_await moveLocal(this, place + Vec2{0, 1}, 0.3f);
    object().setParent(mound);
    crate->fill(spriteRenderer->picture);
    SceneManagerTruckSizes::instance->dropComplete();
    hide();
}

void Crate::expect(const Picture& shadow) {
    label->picture = shadow;
    content->hide();
}

void Crate::fill(const Picture& crop) {
    label->picture = content->picture = crop;
    content->show();
    motion::punchScale(content, {0.25f, 0.25f}, 0.4f);
}

// ---- Digging

void Mound::created() {
    Drop::created();
    objCollider = get<Box>();
    objCollider->size = *objCollider->size * size;
    objCollider->offset = *objCollider->offset * size;
    for (int part = 0; part < 4; part++) object().child(part)->setLocalScale(size);
}

void Mound::resetMud() {
    for (auto& layer : mudList) fade(layer, 1, 0);
    dropCount = 0;
    objCollider->setOn(true);
}

void Mound::heap(std::span<const Picture> layers) {
    for (size_t i = 0; i < mudList.size(); i++) mudList[i]->picture = layers[i];
}

void Mound::dig() {
    dropComplete();
    fade(mudList.at(dropCount), 0, 0.8f).after(0.3f);
    dropCount++;
    if (isCleared()) objCollider->setOn(false);
}

void Shovel::created() {
    Drag::created();
    animator = get<Animator>();
}

void Shovel::enabled() { setPosition(defaultPosition); }

Ref<Mound> Shovel::moundBelow() const {
    for (auto& collider : collidersAt(position()))
        if (auto mound = collider->get<Mound>()) return mound;
    return nullptr;
}

void Shovel::thrust(Ref<Mound> mound) {
    auto& game = *SceneManagerTruckSizes::instance;
    mound->dig();
    game.hand1->hide();
    SoundManager::instance->playButtonSound(0);
    if (mound->isCleared())
        game.uncover(mound->buried());
    else
        game.run(game.throwFind(mound->position()));
}

/// Earth takes one thrust after the other. Leaves and snow are light: they fly as long as the child sweeps to and fro.
void Shovel::dragged() {
    constexpr float enough = 1.8f;
    Vec2 before = position();
    Drag::dragged();
    auto& game = *SceneManagerTruckSizes::instance;
    if (!isDragged || isDropped || game.roundCount == 0 || game.digCount == 3) return;
    auto mound = moundBelow();
    if (!mound) return;
    if (mound != swept) stroke = 0;
    swept = mound;
    stroke += distance(before, position());
    if (stroke < enough) return;
    stroke = 0;
    thrust(mound);
    play(game.diggingSound, {.overlaps = true});
    copyAt(game.flurries.at(game.roundCount - 1), mound->position() + Vec2{0, 1});
    punchTurn(this, position().x > before.x ? -18 : 18, 0.3f);
    if (game.digCount < 3) return;
    putAway();
    Drag::released();  // out of the hand
}

void Shovel::released() {
    if (auto mound = isLetGo() ? moundBelow() : nullptr) {
        thrust(mound);
        play(SceneManagerTruckSizes::instance->diggingSound, {.loops = true, .overlaps = true});
        animator->play("shovel");
        putAway();
    } else if (isLetGo() && swept) {
        glideHome();  // its work is done
        isDragged = false;
    }
    swept = nullptr;
    Drag::released();
}

void Shovel::putAway() {
    settle();
    after(0.8f, &Shovel::onCompleteDrag);
}

void Shovel::onCompleteDrag() {
    auto& game = *SceneManagerTruckSizes::instance;
    animator->play("Idle");
    hush(game.diggingSound);
    glideHome();
    if (game.digCount < 3) return;
    game.gameStart();
    setCollider(true);
    hide();
}

void Toy::bury() {
    isFree = false;
    setCollider(false);
    defaultPosition = position();
}

void Toy::free() {
    isFree = true;
    setCollider(true);
}

/// The child may have held it until its mound was closed again.
void Toy::arrivedHome() {
    Drag::arrivedHome();
    setCollider(isFree);
}

// ---- The giant

void GiantCrop::pressed() {
    grip = touchingFinger().position();
    punchScale(crop, {-0.04f, 0.05f}, 0.3f);
}

/// It gives way a little.
void GiantCrop::dragged() {
    constexpr float most = 0.12f, perUnit = 0.05f;
    float stretch = std::clamp((touchingFinger().position().y - grip.y) * perUnit, 0.f, most);
    crop->setLocalScale({1 - stretch / 2, 1 + stretch});
}

void GiantCrop::released() {
    constexpr float further = 0.5f;
    scaleTo(crop, 1, 0.2f).ease(Ease::backOut);
    if (isTouchLost()) return;
    pulls++;
    moveBy(crop, {0, further}, 0.3f).ease(Ease::backOut);
    punchTurn(crop, pulls % 2 ? 9 : -9, 0.6f);
    SceneManagerTruckSizes::instance->pulled();
}

void GiantCrop::leapOut() {
    get<Collider>()->setOn(false);
    motion::stopAll(crop);
    scaleTo(crop, 1, 0.2f);
    after(0.25f, [this] { ground->window = {}; });  // its tip is out
    jump(crop, ground->position() + Vec2{0, 0.1f}, 2.2f, 1, 0.9f);
}

// ---- The round

void SceneManagerTruckSizes::started() {
    beginGame();
    layOut();
    hand1->showWay(shovel, allMudDropItems.at(0));
}

void SceneManagerTruckSizes::layOut() {
    int kinds = static_cast<int>(allDragSprites.size());
    dragSpriteId = (dragSpriteId + randomInt(1, kinds)) % kinds;  // another one than in the round before
    for (auto& mound : allMudDropItems) mound->heap(std::span(heaps).subspan(roundCount * mound->mudList.size()));
    for (auto& crop : allDragItems) crop->resetPos();
    for (auto& toy : toyItems) toy->resetPos();
    arrangeMounds();
    for (auto& toy : toyItems) toy->bury();
    for (size_t i = 0; i < allDragItems.size(); i++) {
        allDragItems[i]->bury(allDragSprites.at(dragSpriteId), allDropItems.at(i)->defaultScale);
        allDropItems[i]->expect(allDragShadows.at(dragSpriteId));
    }
    int ofSeason = static_cast<int>(allOtherSprites.size()) / gameRound;
    for (auto& plant : otherSpriteRenderer) plant->picture = allOtherSprites.at(roundCount * ofSeason + randomInt(0, ofSeason));
}

/// In any order, side by side.
void SceneManagerTruckSizes::arrangeMounds() {
    constexpr float field = 12.2f;
    auto row = allMudDropItems;
    shuffle(row);
    float all = 0, left = -field / 2;
    for (auto& mound : row) all += mound->size;
    for (auto& mound : row) {
        float width = field * mound->size / all;
        mound->setPosition({left + width / 2, mound->position().y});
        left += width;
    }
}

void SceneManagerTruckSizes::uncover(Ref<Object> thing) {
    after(0.8f, [this, thing] {
        punchScale(thing, {0.3f, 0.3f}, 0.5f);
        play(foundSound);
        run(peep(thing->parent()));
    });
    if (thing->get<Crop>())
        digCount++;
    else
        draggableToys.push_back(thing->get<Toy>());
}

Routine SceneManagerTruckSizes::throwFind(Vec2 from) {
    constexpr Vec2 top{0, 1.6f}, hands{0, 1.3f};
    constexpr float flight = 0.9f;
    co_await seconds(0.3f);
    auto thing = copyAt(find, from + top);
    thing->get<Sprite>()->picture = finds.at(found++ % finds.size());
    thing->setLocalScale(0.3f);
    scaleTo(thing, 1, 0.3f).ease(Ease::backOut);
    turnBy(thing, 360, flight);
    co_await jump(thing, collector->position() + hands, 1.2f, 1, flight);
    play(foundSound, {.overlaps = true});
    co_await scaleTo(thing, 0, 0.3f);
    thing->destroy();
}

/// Somebody lives under there, and would like to know who is knocking.
Routine SceneManagerTruckSizes::peep(Ref<Object> mound) {
    constexpr Vec2 underground{0, -0.3f}, out{0, 0.9f};
    auto neighbour = copyAt(neighbours.at(digCount % neighbours.size()), mound->position() + underground);
    Vec2 size = neighbour->localScale();
    neighbour->setLocalScale(0);
    scaleTo(neighbour, size, 0.3f);
    co_await moveBy(neighbour, out, 0.4f).ease(Ease::backOut);
    co_await seconds(1.3f);
    scaleTo(neighbour, 0, 0.3f);
    co_await moveBy(neighbour, -out, 0.3f);
    neighbour->destroy();
}

Tween SceneManagerTruckSizes::drive(const std::string& state, float toX, float seconds) {
    truck->child(0)->get<Animator>()->play(state);
    play(carSound);
    return moveLocal(truck, {toX, truck->localPosition().y}, seconds);
}

void SceneManagerTruckSizes::gameStart() {
    drive("truck entry", 0, 2).then([this] { arrive(); });
    for (auto& mound : allMudDropItems) mound->objCollider->setOn(false);
    for (auto& crop : allDragItems) crop->objCollider->setOn(true);
    for (auto& toy : draggableToys) toy->free();
    draggableToys.clear();
    if (roundCount + 1 < gameRound) seasons.at(roundCount + 1)->show();  // behind the season that is seen
}

void SceneManagerTruckSizes::arrive() {
    play(helloSound);
    hush(carSound);
    for (auto& crop : allDragItems) punch(crop, {0, 0.4f}, 0.7f);
    showHint(allDragItems.at(0), allDropItems.at(0));
}

/// First a mound that hides a crop is dug away, then the crops go into their crates.
HelpingHand::Move SceneManagerTruckSizes::nextMove() {
    if (giant->object().isActive()) {
        if (giant->get<Collider>()->isWorking()) return {giant, giant};
        return {};  // the truck is coming for it
    }
    if (hand1->object().isShown()) return {};
    if (shovel->isActive()) {
        if (shovel->get<Collider>()->isWorking())
            for (auto& mound : allMudDropItems)
                if (!mound->isCleared() && mound->buried()->get<Crop>()) return {shovel, mound};
        return {};
    }
    for (size_t i = 0; i < allDragItems.size(); i++)
        if (allDragItems[i]->object().isActive() && allDragItems[i]->objCollider->isWorking())
            return {allDragItems[i], allDropItems.at(i)};
    return {};
}

void SceneManagerTruckSizes::dropComplete() {
    isTutorialComplete = true;
    if (countDrop(3)) leave();
}

void SceneManagerTruckSizes::leave() {
    number(fillImage->fill, roundCount * 0.33f, 0.5f, [this](float share) { fillImage->fill = share; });
    bool isLast = roundCount == gameRound;
    if (isLast)
        findGiant();
    else {
        Journey::getAllOn(static_cast<float>(roundCount) / static_cast<float>(gameRound));
        after(1, &SceneManagerTruckSizes::enableSmoke);
        growPlants(0);
        fade(seasons.at(roundCount - 1)->get<Group>(), 0, 3);
    }
    play(byeByeSound);
    drive("truck bye", -farAway, 3).then([this, isLast] {
        hush(carSound);
        if (!isLast) nextRound();
    });
}

/// On the empty field, while the truck drives home.
void SceneManagerTruckSizes::findGiant() {
    for (auto& mound : allMudDropItems) scaleTo(mound, 0, 0.4f);
    fillImage->object().parent()->hide();
    giant->crop->get<Sprite>()->picture = giants.at(dragSpriteId);
    giant->object().show();
    giant->object().setLocalScale(0.1f);
    scaleTo(giant, 1, 0.7f).after(0.3f).ease(Ease::backOut);
    play(foundSound);
    help->hurry();
}

/// Each pull brings one more who helps.
void SceneManagerTruckSizes::pulled() {
    hideHint();
    play(diggingSound, {.overlaps = true});
    auto next = static_cast<size_t>(giant->pulls - 1);
    for (size_t i = 0; i < std::min(next, guests.size()); i++) guests[i]->get<Animator>()->play("happy");
    if (next > guests.size()) return void(run(loadGiant()));  // the one before was with all together
    if (next == guests.size()) return;
    auto &guest = guests[next], &seat = seats.at(next);
    shiftOrder(guest, besideGiant);
    scaleTo(guest, seat->localScale(), 0.5f);
    jump(guest, seat->position(), 1.5f, 1, 0.5f);
}

/// The truck comes back for the giant, which is as long as its whole bed.
Routine SceneManagerTruckSizes::loadGiant() {
    constexpr Vec2 bed{1.95f, 2.75f};
    constexpr float lying = -90, largest = 0.9f, highest = 3.4f, loading = 0.7f, apart = 2.9f, inFront = 0.95f;
    giant->leapOut();
    play(foundSound, {.overlaps = true});
    copyAt(objectTemplate("core/effects/success"), giant->position() + Vec2{0, 2});
    for (auto& crate : allDropItems) crate->object().hide();
    motion::stopAll(truck);
    truck->setLocalPosition({farAway, truck->localPosition().y});
    co_await drive("truck entry", 0, 2);
    hush(carSound);
    play(helloSound);
    auto crop = giant->crop;
    float size = std::min(largest, highest / boundsOf(*crop).size().x);
    turnTo(crop, lying, loading);
    scaleTo(crop, size, loading);
    co_await jump(crop, truck->position() + bed, 1, 1, loading);
    play(bumpSound);
    punchScale(truck, {0.04f, -0.14f}, 0.9f);
    punch(crop, {0, -0.35f}, 0.9f);
    float place = -0.9f;  // beside the driver's face
    for (auto& guest : guests) {
        scaleTo(guest, inFront, 0.5f);
        jump(guest, {std::exchange(place, place + apart), -4.65f}, 1, 1, 0.5f);
    }
    gameOver();
}

/// Each time another friend comes for the harvest.
void SceneManagerTruckSizes::nextRound() {
    truck->getBelow<Figure>()->become(drivers.at(roundCount).puppet->name());
    cab->picture = cabs.at(roundCount);
    truck->setLocalPosition({farAway, truck->localPosition().y});
    shovel->show();
    layOut();
    for (auto& mound : allMudDropItems) mound->resetMud();
    digCount = 0;
    growPlants(0.7f);
    disableSmoke();
}

void SceneManagerTruckSizes::growPlants(float size) {
    for (int i = 0; i < 2; i++) scaleTo(otherSpriteRenderer.at(i), size, 0.3f);
}

std::string SceneManagerTruckSizes::mistakeInScene() const {
    size_t rounds = gameRound;
    return std::min({seasons.size(), cabs.size(), drivers.size(), heaps.size() / 3, flurries.size() + 1}) < rounds
               ? "each round has its season, heaps, truck and driver"
               : "";
}

}  // namespace truck_sizes
