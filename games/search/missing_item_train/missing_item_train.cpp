#include "games/search/missing_item_train/missing_item_train.h"

#include "core/sound_manager/sound_manager.h"
#include "engine/collider.h"

namespace missing_item_train {

namespace {
MissingItemTrainGame& game() { return *MissingItemTrainGame::instance; }
constexpr float below = 4;     // what waits for its turn lies so far below its place
constexpr float away = 27.5f;  // so far the whole train is out of view
}  // namespace

// ---- Boxes

void Painted::paint(int index, const CarLook& with) {
    look = index;
    for (auto& one : bodies) one->colour = with.trainBodyColor;
    for (auto& one : tops) one->colour = with.trainBodyTopColor;
    for (auto& one : marks) one->picture = with.pattern;
}

void BoxDragAndMatch::released() {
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

Routine BoxDragAndMatch::landOn(Ref<Painted> car) {
    auto gift = car->object().getBelow<TrainBoxTap>(true);
    co_await move(this, gift->position() + Vec2{0, 0.9f}, 0.25f);
    gift->show();
    hide();
    game().boxDropCount++;
}

void TrainBoxTap::created() {
    startPlace = object().localPosition();
    toyDefaultPlace = toy->object().localPosition();
    lidPlace = lid->localPosition();
}

void TrainBoxTap::resetBox(const Picture& newToy) {
    tap = false;
    object().setLocalPosition(startPlace);
    toy->picture = newToy;
    toy->object().setLocalPosition(toyDefaultPlace);
    toy->hide();
    lid->setLocalPosition(lidPlace);
    lid->setLocalTurn(0);
    lid->show();
    face->picture = asleep;
    hide();
}

void TrainBoxTap::rise() {
    moveLocal(this, startPlace + Vec2{0, 0.75f}, 0.5f).ease(Ease::backOut).then([this] { get<Collider>()->setOn(true); });
}

void TrainBoxTap::pressed() {
    if (tap) {
        play(game().boxTapSound);
        punchScale(this, {0.06f, -0.06f}, 0.3f);
        return;
    }
    tap = true;
    play(game().rightDropSound, {.overlaps = true});
    face->picture = glad;
    jump(lid, lid->position() + Vec2{1.2f, -6}, 3, 1, 0.9f).then([this] { lid->hide(); });
    turnBy(lid, -260, 0.9f);
    copyAt(objectTemplate("core/effects/success"), position() + Vec2{0, 0.8f});
    auto thing = toy->objectPointer();
    thing->setLocalPosition(toyDefaultPlace - Vec2{0, 0.9f});
    thing->show();
    moveLocal(thing, toyDefaultPlace, 0.5f).ease(Ease::backOut);
    game().toyCount++;
}

Routine TrainBoxTap::robbed() {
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

Routine TrainBoxTap::getBack() {
    Ref<Object> thing = toy->objectPointer();
    thing->setLocalPosition(toyDefaultPlace + Vec2{0, 0.8f});
    thing->show();
    face->picture = glad;
    co_await moveLocal(thing, toyDefaultPlace, 0.5f);
}

void ToyDragAndMatch::released() {
    if (isLetGo()) {
        auto robbed = game().robbedBox;
        Picture picture = get<Sprite>()->picture;
        auto fits = [&](auto& one) { return robbed == &one && robbed->toy->picture == picture; };
        if (firstUnder<TrainBoxTap>(fits, {1, 1})) {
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
    for (auto& row : scenery) speeds.push_back(row->speed.x);
    for (auto& one : box) one->object().setLocalPosition({0, -below});
    for (auto& one : toys) one->object().setLocalPosition({0, -below});
    Drag::onHeld.listen(this, [this](Ref<Object>) { play(boxTapSound); });
    Drag::onRefused.listen(this, [this](Ref<Object>) { play(wrongDropSound, {.overlaps = true}); });
    run(story());
}

Routine MissingItemTrainGame::story() {
    while (true) {
        sceneLoad();
        co_await arrive();
        step = loading;
        help->hurry();
        co_await until([this] { return boxDropCount == static_cast<int>(box.size()); });
        co_await onBoxDropComplete();
        step = opening;
        help->hurry();
        co_await until([this] { return toyCount == static_cast<int>(trainBox.size()); });
        co_await makeMonkey();
        co_await toyAppear();
        step = searching;
        help->hurry();
        co_await until([this] { return isFound; });
        co_await robbedBox->getBack();
        monkey->getBelow<Animator>()->play("happy1");
        play(clapSound);
        for (auto& one : trainBox) one->face->picture = one->glad;
        for (auto& one : toys) moveLocal(one, {0, -below}, 0.8f).ease(Ease::quadIn);
        co_await seconds(1);
        for (auto& one : toys) one->hide();  // also the one that another finger has kept
        if (++gamePlayCount == gamePlayTimes) break;
        co_await trainExit();
    }
    gameOver();
}

void MissingItemTrainGame::sceneLoad() {
    step = travelling;
    boxDropCount = toyCount = 0;
    isFound = false;
    shuffle(toyPictures);
    for (size_t i = 0; i < trainBox.size(); i++) trainBox[i]->resetBox(toyPictures.at(i));
    colourAssignObject();
}

void MissingItemTrainGame::colourAssignObject() {
    shuffle(looks);
    shuffle(box);
    for (size_t i = 0; i < cars.size(); i++) {
        int look = static_cast<int>(i);
        for (auto& one : {cars[i], box.at(i), trainBox.at(i)->get<Painted>()}) one->paint(look, looks.at(i));
    }
}

/// The train comes from the left, and boxes for it come up.
Routine MissingItemTrainGame::arrive() {
    bogie->setPosition({-away, bogie->position().y});
    play(trainSound);
    co_await moveBy(bogie, Vec2{away, 0}, 1.4f).ease(Ease::cubicOut);
    for (auto& one : box) {
        play(boxAppearSound, {.overlaps = true});
        auto item = one->get<BoxDragAndMatch>();
        item->isDropped = false;
        item->homePlace = one->object().parent()->position();
        item->get<Collider>()->setOn(true);
        one->show();
        co_await moveLocal(one, Vec2{}, 0.35f).ease(Ease::backOut);
    }
}

void MissingItemTrainGame::drive(float to, float seconds) {
    number(pace, to, seconds, [this](float now) { pace = now; }).ease(Ease::sineInOut);
}

void MissingItemTrainGame::frame() {
    for (size_t i = 0; i < scenery.size(); i++) scenery[i]->speed.x = speeds[i] * pace;
    travelled += scenery.back()->speed.x * frameSeconds();
    constexpr float radius = 0.3f;
    for (auto& wheel : wheels) wheel->setLocalTurn(-(travelled + bogie->position().x) / radius * 57.29578f);
}

Routine MissingItemTrainGame::onBoxDropComplete() {
    step = travelling;
    for (auto& one : box) one->object().setLocalPosition({0, -below});
    co_await seconds(0.3f);
    play(trainSound);
    drive(1, 0.4f);
    co_await seconds(0.8f);
    drive(0, 0.4f);
    co_await seconds(0.4f);
    play(monkeySound);
    for (auto& one : trainBox) one->rise();
    co_await seconds(0.5f);
}

// ---- The monkey

Routine MissingItemTrainGame::makeMonkey() {
    step = travelling;
    co_await seconds(1);
    robbedBox = randomOf(trainBox);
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

Routine MissingItemTrainGame::toyAppear() {
    Picture missing = robbedBox->toy->picture;
    shuffle(toyPictures);
    std::vector<Picture> offered{missing};
    for (auto& toy : toyPictures)
        if (toy != missing && offered.size() < toys.size()) offered.push_back(toy);
    shuffle(offered);
    for (size_t i = 0; i < toys.size(); i++) {
        auto toy = toys[i];
        toy->get<Sprite>()->picture = offered[i];
        toy->isDropped = false;
        toy->homePlace = toy->object().parent()->position();
        toy->get<Collider>()->setOn(true);
        toy->show();
        play(boxAppearSound, {.overlaps = true});
        moveLocal(toy, {}, 0.6f).ease(Ease::backOut);
        co_await seconds(0.25f);
    }
    co_await seconds(0.4f);
}

void MissingItemTrainGame::returned() {
    isFound = true;
    step = travelling;
}

/// It leaves with everybody on it, and comes back in other colours.
Routine MissingItemTrainGame::trainExit() {
    play(monkeyByeSound);
    play(trainSound);
    fade(evening, static_cast<float>(gamePlayCount) / static_cast<float>(gamePlayTimes - 1), 2.5f);
    co_await moveBy(bogie, Vec2{away, 0}, 1.1f).ease(Ease::quadIn);
    monkey->destroy();
}

HelpingHand::Move MissingItemTrainGame::nextMove() {
    if (step == loading)
        for (auto& one : box)
            for (auto& car : cars)
                if (one->object().isShown() && !one->get<Drag>()->isDropped && car->look == one->look) return {one, car};
    if (step == opening)
        for (auto& one : trainBox)
            if (!one->tap) return {one};
    if (step == searching)
        for (auto& toy : toys)
            if (toy->get<Sprite>()->picture == robbedBox->toy->picture) return {toy, robbedBox};
    return {};
}

}  // namespace missing_item_train
