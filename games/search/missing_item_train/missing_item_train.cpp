#include "games/search/missing_item_train/missing_item_train.h"

#include "core/motion/journey.h"
#include "core/sound_manager/sound_manager.h"
#include "engine/camera.h"
#include "engine/collider.h"

namespace missing_item_train {

namespace {
SceneManagerFindTheMissingItemTrain& game() { return *SceneManagerFindTheMissingItemTrain::instance; }
constexpr float below = 4;      // what waits for its turn lies so far below its place
constexpr float away = 27.5f;   // so far the whole train is out of view
constexpr int outside = 16;     // in the draw list, where the monkeys stand before the train
constexpr float coming = 9.5f;  // so far its engine is seen, when the game opens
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
    defaultPos = object().localPosition();
    toyDefaultPos = toy->object().localPosition();
    lidPos = lid->localPosition();
}

void TrainBoxTap::resetBox(const Picture& newToy) {
    tap = false;
    object().setLocalPosition(defaultPos);
    toy->picture = newToy;
    toy->object().setLocalPosition(toyDefaultPos);
    toy->hide();
    lid->setLocalPosition(lidPos);
    lid->setLocalTurn(0);
    lid->show();
    face->picture = asleep;
    hide();
}

void TrainBoxTap::rise() {
    moveLocal(this, defaultPos + Vec2{0, 0.75f}, 0.5f).ease(Ease::backOut).then([this] { get<Collider>()->setOn(true); });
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
    thing->setLocalPosition(toyDefaultPos - Vec2{0, 0.9f});
    thing->show();
    moveLocal(thing, toyDefaultPos, 0.5f).ease(Ease::backOut);
    game().toyCount++;
}

void TrainBoxTap::robbed() {
    face->picture = sulky;
    toy->hide();
}

Routine TrainBoxTap::getBack() {
    Ref<Object> thing = toy->objectPointer();
    thing->setLocalPosition(toyDefaultPos + Vec2{0, 0.8f});
    thing->show();
    face->picture = glad;
    co_await moveLocal(thing, toyDefaultPos, 0.5f);
}

void ToyDragAndMatch::released() {
    if (isLetGo()) {
        Picture picture = get<Sprite>()->picture;
        auto fits = [&](auto& one) {
            return one.toy->picture == picture && std::ranges::find(game().robbed, Ref<TrainBoxTap>(&one)) != game().robbed.end();
        };
        if (auto box = firstUnder<TrainBoxTap>(fits, {1, 1})) {
            accept();
            hide();
            game().returned(box, *this);
        }
    }
    Drag::released();
}

// ---- The train

void SceneManagerFindTheMissingItemTrain::started() {
    beginGame();
    for (auto& row : scenery) speeds.push_back(row->speed.x);
    for (auto& one : box) one->object().setLocalPosition({0, -below});
    for (auto& one : toyList) one->object().setLocalPosition({0, -below});
    Drag::onHeld.listen(this, [this](Ref<Object>) { play(boxTapSound); });
    Drag::onRefused.listen(this, [this](Ref<Object>) { play(wrongDropSound, {.overlaps = true}); });
    run(story());
}

Routine SceneManagerFindTheMissingItemTrain::story() {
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
        co_await instantiateMonkey();
        co_await toyAppear();
        step = searching;
        help->hurry();
        co_await until([this] { return robbed.empty(); });
        step = travelling;
        co_await seconds(0.5f);
        for (auto& monkey : monkeys) monkey->getBelow<Animator>()->play("happy1");
        play(clapSound);
        for (auto& one : trainBox) one->face->picture = one->glad;
        for (auto& one : toyList) {
            moveLocal(one, {0, -below}, 0.8f).ease(Ease::quadIn);
            if (one->holder) moveLocal(one->holder, {0, -2 * below}, 0.8f).ease(Ease::quadIn);
        }
        co_await seconds(1);
        for (auto& toy : toyList) {
            toy->hide();  // also the one that a finger has kept
            if (toy->holder) toy->holder->destroy();
        }
        if (++gamePlayCount == gamePlayTimes) break;
        co_await trainExit();
    }
    co_await giveToys();
    gameOver();
}

void SceneManagerFindTheMissingItemTrain::sceneLoad() {
    step = travelling;
    boxDropCount = toyCount = 0;
    shuffle(toySprite);
    for (size_t i = 0; i < trainBox.size(); i++) trainBox[i]->resetBox(toySprite.at(i));
    colourAssignObject();
}

void SceneManagerFindTheMissingItemTrain::colourAssignObject() {
    shuffle(looks);
    shuffle(box);
    for (size_t i = 0; i < cars.size(); i++) {
        int look = static_cast<int>(i);
        for (auto& one : {cars[i], box.at(i), trainBox.at(i)->get<Painted>()}) one->paint(look, looks.at(i));
    }
}

/// The train comes from the left, and boxes for it come up.
Routine SceneManagerFindTheMissingItemTrain::arrive() {
    float way = gamePlayCount == 0 ? coming : away;
    bogie->setPosition({-way, bogie->position().y});
    play(trainSound);
    co_await moveBy(bogie, Vec2{way, 0}, 1.4f).ease(Ease::cubicOut);
    for (auto& one : box) {
        play(boxAppearSound, {.overlaps = true});
        auto item = one->get<BoxDragAndMatch>();
        item->isDropped = false;
        item->get<Collider>()->setOn(true);
        one->show();
        moveLocal(one, Vec2{}, 0.35f).ease(Ease::backOut);
        co_await seconds(0.15f);
    }
    co_await seconds(0.2f);
}

void SceneManagerFindTheMissingItemTrain::drive(float to, float seconds) {
    constexpr Vec2 abreast{-1.4f, -4}, behind{-9.8f, -4.4f};  // there it is in nobody's way
    number(pace, to, seconds, [this](float now) { pace = now; }).ease(Ease::sineInOut);
    bool isOff = to > 0;
    runner->play(isOff ? "walk" : "idle");
    move(runner, isOff ? abreast : behind, 0.9f).ease(Ease::sineInOut);
}

void SceneManagerFindTheMissingItemTrain::frame() {
    for (size_t i = 0; i < scenery.size(); i++) scenery[i]->speed.x = speeds[i] * pace;
    travelled += scenery.back()->speed.x * frameSeconds();
    constexpr float radius = 0.3f;
    for (auto& wheel : wheels) wheel->setLocalTurn(-(travelled + bogie->position().x) / radius * 57.29578f);
}

Routine SceneManagerFindTheMissingItemTrain::onBoxDropComplete() {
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

void TunnelWindow::hide(const Picture& who, const Picture& what) {
    face->picture = who;
    loot->picture = what;
    eyes->show();
    for (Object* part : {&*light, &face->object(), &loot->object()}) part->hide();
}

void TunnelWindow::lightUp() {
    eyes->hide();
    light->show();
    for (Object* part : {&face->object(), &loot->object()}) {
        Vec2 size = part->localScale();
        part->show();
        part->setLocalScale(0);
        scaleTo(part, size, 0.35f).ease(Ease::backOut);
    }
    play(loot->picture ? game().monkeySound : game().boxAppearSound, {.overlaps = true});
}

/// It comes in the dark, and when the train is out again a toy is gone. It brings one more friend each time.
Routine SceneManagerFindTheMissingItemTrain::instantiateMonkey() {
    constexpr float pastTrain = 24, fast = 2.3f, comes = 1.5f;
    step = travelling;
    co_await seconds(0.2f);
    auto victims = trainBox;
    shuffle(victims);
    victims.resize(std::min(victims.size(), static_cast<size_t>(gamePlayCount) + 1));
    shuffle(windows);
    for (size_t i = 0; i < windows.size(); i++) {
        bool isThief = i < victims.size();
        windows[i]->hide(isThief ? thief : sleepers.at(i), isThief ? victims[i]->toy->picture : Picture{});
    }
    play(trainSound);
    drive(fast, 0.5f);
    Vec2 place = tunnel->position();
    tunnel->get<Sprite>()->picture = tunnels.at(gamePlayCount);
    tunnel->setPosition({pastTrain, place.y});
    tunnel->show();
    float middle = mainCamera()->position().x;
    after(comes - 0.5f, [this] { drive(0, 0.5f); });
    co_await move(tunnel, {middle, place.y}, comes).ease(Ease::sineOut);
    play(stealSound);
    monkeys.clear();
    for (auto& box : victims) {
        box->robbed();
        if (isLastRound()) continue;  // the gang waits outside
        monkeys.push_back(copy(monkeyPrefab, box->beside));
        monkeys.back()->setLocalPosition({});
    }
    robbed = victims;
    co_await lightUpTunnel();
    play(trainSound);
    drive(fast, 0.4f);
    co_await move(tunnel, {-pastTrain - 2, place.y}, comes).ease(Ease::sineIn);
    tunnel->hide();
    drive(0, 0.6f);
    for (auto& monkey : monkeys) monkey->getBelow<Animator>()->play("giggle");
    play(monkeySound);
}

/// Who was it? The train waits in the dark until the child has looked behind each window.
Routine SceneManagerFindTheMissingItemTrain::lightUpTunnel() {
    std::vector<Ref<Object>> dark;
    for (auto& window : windows) dark.push_back(&window->object());
    std::ranges::sort(dark, {}, [](auto& one) { return one->position().x; });
    std::function<void(Ref<Object>)> look = [](Ref<Object> window) { window->get<TunnelWindow>()->lightUp(); };
    auto looking = run(touchEach->go(dark, look));
    help->hurry();
    co_await looking;
    co_await seconds(0.9f);
}

Routine SceneManagerFindTheMissingItemTrain::toyAppear() {
    std::vector<Picture> offered;
    for (auto& box : robbed) offered.push_back(box->toy->picture);
    shuffle(toySprite);
    for (auto& toy : toySprite)
        if (std::ranges::find(offered, toy) == offered.end() && offered.size() < toyList.size()) offered.push_back(toy);
    shuffle(offered);
    for (size_t i = 0; i < toyList.size(); i++) {
        auto toy = toyList[i];
        toy->get<Sprite>()->picture = offered[i];
        toy->isDropped = false;
        toy->get<Collider>()->setOn(true);
        toy->show();
        play(boxAppearSound, {.overlaps = true});
        Vec2 place;
        if (gamePlayCount > 0) place = bringHolder(toy);
        moveLocal(toy, place, 0.6f).ease(Ease::backOut);
        co_await seconds(0.25f);
    }
    co_await seconds(0.4f);
}

/// On the beach they ride on crabs, and in the snow the gang holds them. Returns where the toy is then.
Vec2 SceneManagerFindTheMissingItemTrain::bringHolder(Ref<ToyDragAndMatch> toy) {
    constexpr float size = 0.8f, foot = -1.2f, toySize = 0.75f;
    constexpr Vec2 overHead{0, 0.35f}, inHands{0, -0.6f};
    Vec2 held = isLastRound() ? inHands : overHead;
    auto slot = toy->object().parent();
    auto holder = copy(isLastRound() ? monkeyPrefab : crab, slot);
    holder->setLocalPosition({0, foot - below});
    holder->setLocalScale(size);
    shiftOrder(holder, outside);
    moveLocal(holder, {0, foot}, 0.6f).ease(Ease::backOut);
    toy->holder = holder;
    toy->defaultPosition = slot->world()(held);
    toy->object().setLocalScale(toySize);
    return held;
}

void SceneManagerFindTheMissingItemTrain::returned(Ref<TrainBoxTap> box, ToyDragAndMatch& toy) {
    std::erase(robbed, box);
    run(box->getBack());
    if (!isLastRound()) return;
    auto monkey = std::exchange(toy.holder, nullptr);
    monkey->setParent(box->beside);
    shiftOrder(monkey, -outside);
    scaleTo(monkey, monkeyPrefab->localScale(), 0.6f);
    jump(monkey, box->beside->position(), 1.2f, 1, 0.6f);
    monkey->getBelow<Animator>()->play("giggle");
    play(monkeySound, {.overlaps = true});
    monkeys.push_back(monkey);
}

/// It leaves with everybody on it, and comes back in other colours.
Routine SceneManagerFindTheMissingItemTrain::trainExit() {
    play(monkeyByeSound);
    play(trainSound);
    Journey::getAllOn(static_cast<float>(gamePlayCount));
    co_await moveBy(bogie, Vec2{away, 0}, 1.1f).ease(Ease::quadIn);
    for (auto& monkey : monkeys) monkey->destroy();
}

/// The train brings them to those who wait for them in the last cars, and the child hands them out. A monkey has something for
/// one of them, too.
Routine SceneManagerFindTheMissingItemTrain::giveToys() {
    play(trainSound);
    co_await moveBy(bogie, Vec2{5.2f, 0} * bogie->localScale().x, 1.2f).ease(Ease::sineInOut);
    std::vector<Ref<Object>> givers(trainBox.begin(), trainBox.end());
    givers.push_back(monkeys.front());
    auto give = [this](Ref<Object> giver) { run(giveToy(giver)); };
    auto giving = run(touchEach->go(givers, give));
    co_await giving;
    co_await seconds(0.7f);
    play(clapSound);
    co_await danceTogether();
}

Routine SceneManagerFindTheMissingItemTrain::giveToy(Ref<Object> giver) {
    constexpr float size = 0.6f;
    auto guest = passengers.at(given++);
    auto box = giver->get<TrainBoxTap>();
    auto toy = copyAt(toyList.at(0), box ? box->toy->position() : giver->position() + Vec2{0, 1});
    toy->get<Collider>()->setOn(false);
    toy->get<Sprite>()->picture = box ? box->toy->picture : toySprite.back();
    toy->show();
    if (box) box->toy->hide();
    play(boxAppearSound, {.overlaps = true});
    scaleTo(toy, size, 0.6f);
    co_await jump(toy, guest->point("hat") + Vec2{0, 0.3f}, 2.2f, 1, 0.6f);
    toy->setParent(guest);
    guest->get<Animator>()->play("drive_happy");
    play(rightDropSound, {.overlaps = true});
    copyAt(objectTemplate("core/effects/hearts"), toy->position());
}

/// The whole train is seen, and before it dance all who have driven it, run beside it or robbed it.
Routine SceneManagerFindTheMissingItemTrain::danceTogether() {
    constexpr float whole = 19.2f, middleOfTrain = -3.3f, apart = 2.7f, ground = -4.4f, time = 0.9f;
    Rect view = mainCamera()->view();
    float size = view.size().x / whole;
    scaleTo(bogie, size, time);
    move(bogie, {view.middle().x - middleOfTrain * size, bogie->position().y}, time);
    std::vector<Ref<Object>> dancers{&runner->object(), monkeys.at(0), driver, monkeys.at(1), monkeys.at(2)};
    float place = view.middle().x - 2 * apart;
    for (auto& one : dancers) {
        one->setParent(nullptr);
        shiftOrder(one, 2 * outside);
        scaleTo(one, 1, time);
        jump(one, {place, ground}, 1.5f, 1, time);
        place += apart;
    }
    co_await seconds(time);
    circleMaskForGameEndTransition->setPosition(driver->position() + Vec2{0, 2});
    for (auto& one : dancers) one->getBelow<Animator>()->play("dance");
    for (auto& guest : passengers) guest->get<Animator>()->play("drive_happy");
    co_await seconds(1);
}

HelpingHand::Move SceneManagerFindTheMissingItemTrain::nextMove() {
    if (step == loading)
        for (auto& one : box)
            for (auto& car : cars)
                if (one->object().isShown() && !one->get<Drag>()->isDropped && car->look == one->look) return {one, car};
    if (step == opening)
        for (auto& one : trainBox)
            if (!one->tap) return {one};
    if (step == searching)
        for (auto& toy : toyList)
            for (auto& waiting : robbed)
                if (!toy->isDropped && toy->get<Sprite>()->picture == waiting->toy->picture) return {toy, waiting};
    return {touchEach->waiting().empty() ? nullptr : touchEach->waiting().front()};
}

}  // namespace missing_item_train
