#include "games/search/missing_item_train/missing_item_train.h"

#include "core/scene_components/screen.h"
#include "core/sound_manager/sound_manager.h"
#include "engine/collider.h"
#include "engine/figure.h"

namespace missing_item_train {

namespace {
MissingItemTrainGame& game() { return *MissingItemTrainGame::instance; }
constexpr float below = 4;     // what waits for its turn lies so far below its place
constexpr float away = 27.5f;  // so far the whole train is out of view
}  // namespace

// ---- Boxes and toys

void Painted::paint(int index, const CarLook& with) {
    look = index;
    for (auto& one : bodies) one->colour = with.bodyColour;
    for (auto& one : tops) one->colour = with.topColour;
    for (auto& one : marks) one->picture = with.mark;
}

void Offered::comeUp() {
    play(game().appearSound, {.overlaps = true});
    show();
    object().setLocalPosition({0, -below});
    homePlace = object().parent()->position();  // a phone may have been folded since it was last seen
    letTakeAgain();
    arrivedHome();
    hopping = moveLocal(this, {}, 0.5f).ease(Ease::backOut);
}

void Parcel::released() {
    if (isLetGo()) {
        int look = get<Painted>()->look;
        if (auto car =
                firstUnder<Painted>([&](auto& one) { return one.look == look && !one.template get<Drag>(); }, {1.2f, 1.6f})) {
            accept();
            run(landOn(car));
        }
    }
    Drag::released();
}

Routine Parcel::landOn(Ref<Painted> car) {
    auto gift = car->object().getBelow<Gift>(true);
    constexpr float middle = 0.9f;  // of a parcel, above its bottom
    co_await move(this, gift->position() + Vec2{0, middle}, 0.25f);
    gift->land();
    hide();
}

void Gift::created() {
    startPlace = object().localPosition();
    toyPlace = toy->object().localPosition();
    lidPlace = lid->localPosition();
}

void Gift::refill(const Picture& newToy) {
    isOpen = false;
    object().setLocalPosition(startPlace + Vec2{0, 1});  // above its car, until it lands there
    toy->picture = newToy;
    toy->object().setLocalPosition(toyPlace);
    toy->hide();
    lid->setLocalPosition(lidPlace);
    lid->setLocalTurn(0);
    lid->show();
    face->picture = asleep;
    get<Collider>()->setOn(false);  // it opens when the train has stopped again
    hide();
}

void Gift::land() {
    show();
    play(game().monkeySound, {.overlaps = true});
    moveLocal(this, startPlace, 0.4f).ease(Ease::quadIn).then([] { game().loadedParcels++; });
}

void Gift::rise() {
    moveLocal(this, startPlace + Vec2{0, 0.75f}, 0.5f).ease(Ease::backOut).then([this] { get<Collider>()->setOn(true); });
}

void Gift::pressed() {
    if (isOpen) {
        play(game().clickSound);
        punchScale(this, {0.06f, -0.06f}, 0.3f);
        return;
    }
    isOpen = true;
    play(game().rightSound, {.overlaps = true});
    face->picture = glad;
    jump(lid, lid->position() + Vec2{1.2f, -6}, 3, 1, 0.9f).then([this] { lid->hide(); });
    turnBy(lid, -260, 0.9f);
    copyAt(objectTemplate("core/effects/success"), position() + Vec2{0, 0.8f});
    auto thing = toy->objectPointer();
    thing->setLocalPosition(toyPlace - Vec2{0, 0.9f});
    thing->show();
    moveLocal(thing, toyPlace, 0.5f).ease(Ease::backOut);
    game().openGifts++;
}

Routine Gift::robbed() {
    face->picture = sulky;
    punchScale(this, {0.1f, -0.1f}, 0.5f);
    Ref<Object> thing = toy->objectPointer();
    shiftOrder(thing, 100);
    co_await moveBy(thing, Vec2{0, 1}, 0.4f);
    turnBy(thing, 360, 0.9f);
    co_await moveBy(thing, Vec2{0, -9}, 0.9f).ease(Ease::quadIn);
    shiftOrder(thing, -100);
    thing->hide();
}

Tween Gift::getBack() {
    Ref<Object> thing = toy->objectPointer();
    thing->setLocalPosition(toyPlace + Vec2{0, 0.8f});
    thing->show();
    face->picture = glad;
    return moveLocal(thing, toyPlace, 0.5f);
}

void OfferedToy::released() {
    if (isLetGo()) {
        auto robbed = game().robbedBox;
        Picture picture = get<Sprite>()->picture;
        auto fits = [&](auto& one) { return robbed == &one && robbed->toy->picture == picture; };
        if (firstUnder<Gift>(fits, {1, 2})) {
            accept();
            hide();
            game().returned();
        }
    }
    Drag::released();
}

// ---- The train

void MissingItemTrainGame::started() {
    beginGame();
    wheels = train->allBelow<Wheel>();
    for (auto& row : scenery) speeds.push_back(row->speed.x);
    Drag::onHeld.listen(this, [this](Ref<Object>) { play(clickSound); });
    run(story());
}

Routine MissingItemTrainGame::story() {
    while (true) {
        beginRound();
        co_await arrive();
        begin(loading);
        co_await until([this] { return loadedParcels == static_cast<int>(parcels.size()); });
        co_await rideOn();
        begin(opening);
        co_await until([this] { return openGifts == static_cast<int>(gifts.size()); });
        co_await steal();
        co_await offerToys();
        monkey->child("Whistle")->show();
        begin(searching);
        co_await until([this] { return isFound; });
        monkey->child("Whistle")->hide();
        monkey->getBelow<Animator>()->play("happy");
        play(cheerSound);
        for (auto& one : gifts) one->face->picture = one->glad;
        for (auto& one : toys) moveLocal(one, {0, -below}, 0.8f).ease(Ease::quadIn);
        co_await seconds(1);
        if (++roundCount == gameRound) break;
        co_await leave();
    }
    endCircle->setPosition(monkey->getBelow<Figure>()->point("mouth"));
    gameOver();
}

/// In the first round a hand soon shows how.
void MissingItemTrainGame::begin(Step next) {
    step = next;
    if (roundCount == 0) help->hurry();
}

void MissingItemTrainGame::beginRound() {
    step = travelling;
    loadedParcels = openGifts = 0;
    isFound = false;
    shuffle(toyPictures);
    for (size_t i = 0; i < gifts.size(); i++) gifts[i]->refill(toyPictures.at(i));
    paintAll();
}

void MissingItemTrainGame::paintAll() {
    shuffle(looks);
    shuffle(parcels);
    for (size_t i = 0; i < cars.size(); i++) {
        int look = static_cast<int>(i);
        for (auto& one : {cars[i], parcels.at(i), gifts.at(i)->get<Painted>()}) one->paint(look, looks.at(i));
    }
}

/// The train comes from the left, and boxes for it come up.
Routine MissingItemTrainGame::arrive() {
    train->setPosition({-away, train->position().y});
    constexpr float neighbour = 10;  // sits on the side of the middle
    for (auto& one : train->allBelow<Figure>())
        one->object().setPosition(one->position() + Vec2{stepToBeWhole(boundsOf(one->object()), -away, neighbour), 0});
    play(trainSound);
    constexpr float time = 2;
    drive(0, time);
    co_await moveBy(train, Vec2{away, 0}, time).ease(Ease::cubicOut);
    for (auto& one : parcels) {
        one->get<Parcel>()->comeUp();
        co_await seconds(0.35f);
    }
}

void MissingItemTrainGame::drive(float to, float seconds) {
    number(pace, to, seconds, [this](float now) { pace = now; }).ease(Ease::sineInOut);
}

void MissingItemTrainGame::frame() {
    for (size_t i = 0; i < scenery.size(); i++) scenery[i]->speed.x = speeds[i] * pace;
    travelled += scenery.back()->speed.x * frameSeconds();
    for (auto& wheel : wheels) wheel->rollTo(travelled + train->position().x);
}

Routine MissingItemTrainGame::rideOn() {
    step = travelling;
    co_await seconds(0.3f);
    play(trainSound);
    drive(1, 0.4f);
    co_await seconds(0.8f);
    drive(0, 0.4f);
    co_await seconds(0.4f);
    play(monkeySound);
    for (auto& one : gifts) one->rise();
    co_await seconds(0.5f);
}

// ---- The monkey

Routine MissingItemTrainGame::steal() {
    step = travelling;
    co_await seconds(1);
    robbedBox = randomOf(gifts);
    play(stealSound);
    monkey = copy(monkeyTemplate, robbedBox->beside);
    monkey->setLocalPosition({0, -2});
    co_await moveLocal(monkey, Vec2{}, 0.7f).ease(Ease::backOut);
    auto body = monkey->getBelow<Animator>();
    body->play("take");
    play(monkeySound);
    co_await robbedBox->robbed();
    body->play("giggle");
}

Routine MissingItemTrainGame::offerToys() {
    Picture missing = robbedBox->toy->picture;
    shuffle(toyPictures);
    std::vector<Picture> offered{missing};
    for (auto& toy : toyPictures)
        if (toy != missing && offered.size() < toys.size()) offered.push_back(toy);
    shuffle(offered);
    for (size_t i = 0; i < toys.size(); i++) {
        if (robbedBox->toy->object().isShown()) break;  // the child was quick
        toys[i]->get<Sprite>()->picture = offered[i];
        toys[i]->comeUp();
        co_await seconds(0.25f);
    }
    co_await seconds(0.4f);
}

void MissingItemTrainGame::returned() {
    for (auto& one : toys) {
        one->letTakeNoMore();
        one->setCollider(false);
    }
    robbedBox->getBack().then([this] { isFound = true; });
}

/// It leaves with everybody on it, and comes back in other colours.
Routine MissingItemTrainGame::leave() {
    play(byeSound);
    play(trainSound);
    fade(evening, static_cast<float>(roundCount) / static_cast<float>(gameRound - 1), 2.5f);
    constexpr float time = 1.1f;
    drive(1, time);
    co_await moveBy(train, Vec2{away, 0}, time).ease(Ease::quadIn);
    monkey->destroy();
}

HelpingHand::Move MissingItemTrainGame::nextMove() {
    if (step == loading)
        for (auto& one : parcels)
            for (auto& car : cars)
                if (!one->get<Drag>()->isDropped && car->look == one->look) return {one, car};
    if (step == opening)
        for (auto& one : gifts)
            if (!one->isOpen) return {one};
    if (step == searching)
        for (auto& toy : toys)
            if (!toy->isDropped && toy->get<Sprite>()->picture == robbedBox->toy->picture) return {toy, robbedBox};
    return {};
}

}  // namespace missing_item_train
