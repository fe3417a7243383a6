#include "games/kitchen/doggy_cookies/doggy_cookies.h"

#include "core/sound_manager/sound_manager.h"
#include "engine/animator.h"
#include "engine/touch.h"

namespace doggy_cookies {

namespace {

constexpr int cookieCount = 6, shapeCount = 3, progressSteps = 13;
constexpr Vec2 worktop{0, -2.05f}, atOvenDoor{0, -2.6f}, inOven{0, -2.3f}, offStage{20, 0};
constexpr int beforeOven = 300;  // in the draw order
constexpr float doughAtFirst = 0.42f;
constexpr float dogHidden = 6;

auto& game() { return *DoggyCookiesGame::instance; }

/// Two rows of three, on the dough, on the tray and on the table.
Vec2 spot(int index, float wide = 2.3f, float high = 1.8f) {
    return worktop + Vec2{static_cast<float>(index % 3 - 1) * wide, index < 3 ? high / 2 : -high / 2};
}

}  // namespace

// ---- The rolling pin

void RollerDrag::pressed() {
    if (!game().isRollerActive) return;
    game().hideHint();
    RollingPin::pressed();
}

void RollerDrag::rolled(int strokes) {
    constexpr float growth = 0.014f;
    float size = game().dough->localScale().x + growth * static_cast<float>(strokes);
    play(game().rub);
    game().dough->setLocalScale(std::min(size, 1.f));
    if (size >= 1) finish();
}

void RollerDrag::rest() { hush(game().rub); }

void RollerDrag::finish() {
    stop();
    game().isRollerActive = false;
    play(game().rightAudio);
    copyAt(objectTemplate("core/effects/right_move"), worktop);
    move(this, {0, -14}, 2).then([this] {
        game().fillProgressBar();
        destroy();
    });
    game().showShapeBox();
}

// ---- Cutters and cookies

void CookieCutterDrag::released() {
    if (isLetGo()) {
        game().hideHint();
        if (auto mark = firstUnder<CookieMarkDrop>([&](auto& one) { return one.id == id; })) {
            endHold();
            game().shapeMatch(mark);
            onAccepted(this);
            return glideHome();
        }
    }
    Drag::released();
}

void RawCookieDrag::released() {
    if (isLetGo()) {
        game().hideHint();
        if (auto place = firstUnder<TrayPlace>([](auto&) { return true; })) {
            accept();
            game().matchComplete(this, place);
        }
    }
    Drag::released();
}

void DecoratedCookie::released() {
    if (isLetGo()) {
        game().hideHint();
        if (auto puppy = firstUnder<Puppy>([](auto&) { return true; })) {
            accept();
            game().buttonDeactivate();
            copyAt(game().crumbs, homePlace);
            puppy->get<Animator>()->play("eat");
            play(game().eat);
            scaleTo(this, 0, 0.5f);
            move(this, puppy->position() + Vec2{0, 2.3f}, 0.5f).then([this] {
                game().cookieEaten();
                destroy();
            });
        }
    }
    Drag::released();
}

void ToppingsDrag::letGo() {
    game().hideHint();
    Topping::letGo();
    if (isDropped) game().dogIcon->show();
}

// ---- What is tapped

void Puppy::pressed() {
    get<Animator>()->play("giggle");
    play(game().happyEating);
}

void TapOnOven::pressed() { game().tapOven(); }

void TapOnBakedCookie::pressed() { game().tapBakedCookie(); }

// ---- What comes next

HelpingHand::Move DoggyCookiesGame::nextMove() {
    if (isReady || isComplete) return {oven};
    if (tray->get<Box>()->isOn()) return {tray};
    if (isRollerActive) {
        auto pin = roller->get<RollerDrag>();
        bool isUp = roller->position().y > pin->startPlace.y + pin->way / 2;
        return {roller, rolled.at(pin->startPlace + Vec2{0, isUp ? 0 : pin->way})};
    }
    if (shapeBox->isShown()) {
        auto mark = findFirst<CookieMarkDrop>();
        for (auto& cutter : shapeBox->allBelow<CookieCutterDrag>())
            if (mark && cutter->id == mark->id) return {cutter, mark};
    }
    if (rawCookieMenuBar->isShown())
        for (auto& cookie : storeRawCookie)
            if (cookie->get<Box>()->isOn()) return {cookie, findFirst<TrayPlace>()};
    if (dogIcon->isShown()) return {dogIcon};
    if (toppingsMenuBar->isShown()) return {toppingsMenuBar->getBelow<ToppingMaker>(), findFirst<DecoratedCookie>()};
    if (toppingsButton->isShown())
        for (auto& cookie : findAll<DecoratedCookie>())
            if (!cookie->isDropped) return {cookie, dog};
    return {};
}

// ---- The dough

void DoggyCookiesGame::started() {
    beginGame();
    help->tap = tapHand;
    for (int i = 0; i < static_cast<int>(rawCookie.size()); i++) {
        int other = randomInt(i, static_cast<int>(rawCookie.size()));
        for (auto* shapes : {&cookieCutter, &cookieMark, &rawCookie}) std::swap(shapes->at(i), shapes->at(other));
    }
    shuffle(toppings);
    dogHome = dog->position();
    dough->setLocalScale(doughAtFirst);
    run(dogComingScene());
}

Routine DoggyCookiesGame::dogComingScene() {
    dog->setPosition(dogHome - Vec2{0, dogHidden});
    dog->show();
    play(dogEntry);
    co_await move(dog, dogHome, 0.5f).ease(Ease::backOut);
    dog->get<Animator>()->play("hungry");
    co_await seconds(1);
    co_await move(dough, worktop, 2).ease(Ease::backOut);
    dog->get<Animator>()->play("wave");
    move(dog, dogHome - Vec2{0, dogHidden}, 2).ease(Ease::quadIn);
    play(appear);
    auto pin = roller->get<RollerDrag>();
    pin->startPlace = worktop - Vec2{0, pin->way / 2};
    co_await move(roller, pin->startPlace, 1);
    isRollerActive = true;
    showHint(roller, dough);
}

void DoggyCookiesGame::fillProgressBar() {
    float from = fillImage->fill, to = static_cast<float>(++steps) / progressSteps;
    number(from, to, 0.5f, [this](float share) { fillImage->fill = share; });
}

void DoggyCookiesGame::showShapeBox() {
    shapeBox->show();
    std::vector<int> slots{0, 1, 2};
    shuffle(slots);
    for (int i = 0; i < shapeCount; i++)
        copyAt(cookieCutter[i], shapeBox->position() + Vec2{static_cast<float>(slots[i] - 1) * 2.3f, 0}, shapeBox);
    createCookieMark();
    for (auto& cutter : shapeBox->allBelow<CookieCutterDrag>())
        if (cutter->id == findFirst<CookieMarkDrop>()->id) hand->showWay(cutter, findFirst<CookieMarkDrop>());
}

void DoggyCookiesGame::createCookieMark() { copyAt(cookieMark[positionIndex % shapeCount], spot(positionIndex)); }

void DoggyCookiesGame::shapeMatch(Ref<CookieMarkDrop> mark) {
    play(rightAudio);
    auto cookie = copyAt(rawCookie[positionIndex % shapeCount], mark->position());
    punchScale(cookie, {0.15f, 0.15f}, 0.4f);
    storeRawCookie.push_back(cookie);
    mark->destroy();
    if (++positionIndex < cookieCount) return createCookieMark();
    fillProgressBar();
    run(secondPhase());
}

// ---- The tray

Routine DoggyCookiesGame::secondPhase() {
    co_await seconds(1);
    shapeBox->hide();
    rawCookieMenuBar->show();
    for (int i = 0; i < cookieCount; i++)
        jump(storeRawCookie[i], rawCookieMenuBar->position() + Vec2{(static_cast<float>(i) - 2.5f) * 1.65f, 0}, 1, 1, 0.8f);
    co_await seconds(0.8f);
    move(dough, worktop - offStage, 1);
    play(slowMove);
    co_await move(tray, worktop, 1);
    for (auto& cookie : storeRawCookie) {
        cookie->get<Drag>()->homePlace = cookie->position();
        cookie->get<Box>()->setOn(true);
    }
    hand->showWay(storeRawCookie[0], findFirst<TrayPlace>());
}

void DoggyCookiesGame::matchComplete(Ref<Object> cookie, Ref<TrayPlace> place) {
    cookie->setParent(tray);
    cookie->get<Box>()->setOn(false);
    move(cookie, place->position(), 0.1f);
    place->destroy();
    if (++count < cookieCount) return;
    fillProgressBar();
    run(secondScene());
}

// ---- The oven

Routine DoggyCookiesGame::secondScene() {
    co_await seconds(0.7f);
    rawCookieMenuBar->hide();
    play(slowMove);
    scaleTo(tray, 0.5f, 1);
    move(tray, worktop - Vec2{4, 0}, 1);
    co_await move(oven, {0, oven->position().y}, 1.5f);
    play(moveSound);
    shiftOrder(tray, beforeOven);
    scaleTo(tray, 0.41f, 0.7f);
    co_await move(tray, atOvenDoor, 0.7f);
    shiftOrder(tray, -beforeOven);
    scaleTo(tray, 0.38f, 0.4f);
    co_await move(tray, inOven, 0.4f);
    isReady = true;
    pointAt(oven);
}

void DoggyCookiesGame::pointAt(Ref<Object> thing) {
    thing->get<Box>()->setOn(true);
    help->hurry();
}

void DoggyCookiesGame::tapOven() {
    if (!isReady && !isComplete) return;
    oven->get<Box>()->setOn(false);
    play(tap);
    fillProgressBar();
    run(isReady ? ovenClose() : ovenOpen());
}

Routine DoggyCookiesGame::ovenClose() {
    isReady = false;
    oven->get<Animator>()->play("bake");
    play(microwaveAudio);
    co_await seconds(0.5f);
    for (auto& cookie : storeRawCookie) cookie->get<Sprite>()->picture = cookie->get<RawCookieDrag>()->baked;
    co_await seconds(3);
    isComplete = true;
    pointAt(oven);
}

Routine DoggyCookiesGame::ovenOpen() {
    isComplete = false;
    hush(microwaveAudio);
    oven->get<Animator>()->play("open");
    co_await seconds(0.7f);
    play(slowMove);
    shiftOrder(tray, beforeOven);
    scaleTo(tray, 1, 1);
    co_await move(tray, worktop, 1);
    co_await move(oven, oven->position() + offStage, 1).ease(Ease::quadIn);
    shiftOrder(tray, -beforeOven);
    pointAt(tray);
}

// ---- The plates

void DoggyCookiesGame::tapBakedCookie() {
    tray->get<Box>()->setOn(false);
    play(tap);
    run(createPlate());
}

Routine DoggyCookiesGame::createPlate() {
    play(slowMove);
    co_await move(tray, worktop - offStage, 1).ease(Ease::quadIn);
    fillProgressBar();
    constexpr float served = 1.2f;  // large enough to be decorated
    for (int i = 0; i < cookieCount; i++) {
        Vec2 place = spot(i, 3.2f, 2.1f) - Vec2{0, 0.3f};
        auto dish = copyAt(plate, place - offStage);
        storeRawCookie[i]->setParent(nullptr);
        storeRawCookie[i]->setPosition(place - offStage);
        storeRawCookie[i]->setLocalScale(served);
        play(plateCome);
        move(dish, place, 0.6f).ease(Ease::backOut);
        co_await move(storeRawCookie[i], place, 0.6f).ease(Ease::backOut);
    }
    fillProgressBar();
    startDecorating();
}

void DoggyCookiesGame::startDecorating() {
    for (auto& cookie : storeRawCookie) {
        cookie->get<RawCookieDrag>()->remove();
        cookie->add<DecoratedCookie>();
    }
    toppingsMenuBar->show();
    auto makers = toppingsMenuBar->allBelow<ToppingMaker>();
    for (size_t i = 0; i < makers.size(); i++) {
        makers[i]->item = toppings[i];
        makers[i]->get<Sprite>()->picture = toppings[i]->get<Sprite>()->picture;
    }
    hand->showWay(makers[0], storeRawCookie[0]);
}

// ---- The puppy

void DoggyCookiesGame::clickOnDogButton() {
    play(tap);
    dogIcon->hide();
    toppingsMenuBar->hide();
    toppingsButton->show();
    for (auto& topping : findAll<ToppingsDrag>()) topping->get<Collider>()->setOn(false);
    for (auto& cookie : findAll<DecoratedCookie>()) cookie->get<Box>()->setOn(true);
    play(dogEntry);
    motion::stopAll(dog);
    dog->get<Animator>()->play("hungry");
    move(dog, dogHome, 0.5f).ease(Ease::backOut);
    if (auto cookie = findFirst<DecoratedCookie>(); cookie && eatenCount == 0) hand->showWay(cookie, dog);
}

void DoggyCookiesGame::clickOnToppingsButton() {
    play(tap);
    hideHint();
    toppingsButton->hide();
    toppingsMenuBar->show();
    for (auto& cookie : findAll<DecoratedCookie>()) cookie->get<Box>()->setOn(false);
    for (auto& topping : findAll<ToppingsDrag>()) topping->get<Collider>()->setOn(true);
    motion::stopAll(dog);
    dog->get<Animator>()->play("wave");
    move(dog, dogHome - Vec2{0, dogHidden}, 1);
}

void DoggyCookiesGame::buttonDeactivate() {
    if (std::ranges::all_of(findAll<DecoratedCookie>(), [](auto& cookie) { return cookie->isDropped; })) toppingsButton->hide();
}

void DoggyCookiesGame::cookieEaten() {
    copyAt(objectTemplate("core/effects/hearts"), dog->position() + Vec2{eatenCount % 2 ? 2.3f : -2.3f, 4.3f});
    fillProgressBar();
    if (++eatenCount == cookieCount) run(feast());
}

Routine DoggyCookiesGame::feast() {
    co_await seconds(1);
    dog->get<Animator>()->play("happy");
    play(happyEating);
    gameOver();
}

}  // namespace doggy_cookies
