#include "games/kitchen/doggy_cookies/doggy_cookies.h"

#include "core/scene_components/in_between.h"
#include "core/sound_manager/sound_manager.h"
#include "engine/animator.h"
#include "engine/touch.h"

namespace doggy_cookies {

namespace {

constexpr int cookieCount = 6, shapeCount = 3, progressSteps = 13;
constexpr Vec2 worktop{0, -2.05f}, atOvenDoor{0, -2.6f}, inOven{0, -2.3f}, offStage{20, 0};
constexpr int beforeOven = 300;  // in the draw order
constexpr float doughAtFirst = 0.42f;
constexpr float inPanel = 0.84f;   // so large are cookies side by side
constexpr float dogHidden = 8.6f;  // where no finger reaches it

auto& game() { return *DoggyCookiesGame::instance; }

/// Two rows of three, on the dough, on the tray and on the table.
Vec2 spot(int index, float wide = 2.3f, float high = 1.8f) {
    return worktop + Vec2{static_cast<float>(index % 3 - 1) * wide, index < 3 ? high / 2 : -high / 2};
}

}  // namespace

// ---- The rolling pin

void DoughPin::pressed() {
    if (!game().canRoll) return;
    game().hideHint();
    RollingPin::pressed();
}

void DoughPin::rolled(int strokes) {
    constexpr float growth = 0.014f;
    float size = game().dough->localScale().x + growth * static_cast<float>(strokes);
    play(game().rubSound);
    game().dough->setLocalScale(std::min(size, 1.f));
    if (size >= 1) finish();
}

void DoughPin::rest() { hush(game().rubSound); }

void DoughPin::finish() {
    stop();
    game().canRoll = false;
    play(game().rightSound);
    copyAt(objectTemplate("core/effects/success"), worktop);
    move(this, {0, -14}, 2).then([this] {
        game().fillProgressBar();
        destroy();
    });
    game().beginCutting();
}

// ---- Cutters and cookies

/// The dough keeps it, also when the cookie has gone.
void CookieMark::becomeHole() {
    get<Sprite>()->picture = hole;
    get<Box>()->setOn(false);
    object().setParent(game().dough);
    remove();
}

void CookieCutter::released() {
    if (isLetGo()) {
        game().hideHint();
        if (auto mark = firstUnder<CookieMark>([&](auto& one) { return one.id == id; })) {
            endHold();
            game().cut(mark);
            onAccepted(this);
            return glideHome();
        }
    }
    Drag::released();
}

void RawCookie::released() {
    if (isLetGo()) {
        game().hideHint();
        if (auto place = firstUnder<TrayPlace>([](auto&) { return true; })) {
            accept();
            game().putOnTray(this, place);
        }
    }
    Drag::released();
}

void DecoratedCookie::released() {
    if (isLetGo()) {
        game().hideHint();
        if (auto puppy = firstUnder<Puppy>([](auto&) { return true; })) {
            accept();
            game().cookieTaken();
            copyAt(game().crumbs, homePlace);
            puppy->get<Animator>()->play("eat");
            play(game().eatSound);
            scaleTo(this, 0, 0.5f);
            move(this, puppy->position() + Vec2{0, 2.3f}, 0.5f).then([this] {
                game().cookieEaten();
                destroy();
            });
        }
    }
    Drag::released();
}

void CookieTopping::letGo() {
    game().hideHint();
    Topping::letGo();
    if (!isDropped) return;
    bool canGoOn = game().toppingPanel->isShown();  // else the puppy was called while it flew
    get<Collider>()->setOn(canGoOn);
    if (canGoOn) game().dogButton->show();
}

// ---- What is tapped

void Puppy::pressed() {
    playInBetween(*this, get<Animator>(), "giggle");
    play(game().giggleSound);
}

void CookieOven::pressed() { game().tapOven(); }

void BakingTray::pressed() { game().tapTray(); }

// ---- What comes next

HelpingHand::Move DoggyCookiesGame::nextMove() {
    if (isFilled || isBaked) return {oven};
    if (tray->get<Box>()->isOn()) return {tray};
    if (canRoll) {
        auto pin = roller->get<DoughPin>();
        return {roller, rolled.at(pin->otherEnd())};
    }
    if (cutterPanel->isShown()) {
        auto mark = findFirst<CookieMark>();
        for (auto& cutter : cutterPanel->allBelow<CookieCutter>())
            if (mark && cutter->id == mark->id) return {cutter, mark};
    }
    if (cookiePanel->isShown())
        for (auto& cookie : cookies)
            if (cookie->get<Box>()->isOn()) return {cookie, findFirst<TrayPlace>()};
    if (dogButton->isShown()) return {dogButton};
    if (toppingPanel->isShown()) return {toppingPanel->getBelow<ToppingMaker>(), findFirst<DecoratedCookie>()};
    if (toppingButton->isShown())
        for (auto& cookie : findAll<DecoratedCookie>())
            if (!cookie->isDropped) return {cookie, dog};
    return {};
}

// ---- The dough

void DoggyCookiesGame::started() {
    beginGame();
    help->tap = tapHand;
    for (int i = 0; i < static_cast<int>(rawCookies.size()); i++) {
        int other = randomInt(i, static_cast<int>(rawCookies.size()));
        for (auto* shapes : {&cutters, &marks, &rawCookies}) std::swap(shapes->at(i), shapes->at(other));
    }
    shuffle(toppings);
    dogHome = dog->position();
    dough->setLocalScale(doughAtFirst);
    run(opening());
}

Routine DoggyCookiesGame::opening() {
    dog->setPosition(dogHome - Vec2{0, dogHidden});
    dog->show();
    play(dogSound);
    co_await move(dog, dogHome, 0.5f).ease(Ease::backOut);
    dog->get<Animator>()->play("hungry");
    co_await seconds(1);
    co_await move(dough, worktop, 2).ease(Ease::backOut);
    dog->get<Animator>()->play("wave");
    move(dog, dogHome - Vec2{0, dogHidden}, 2).ease(Ease::quadIn);
    play(appearSound);
    auto pin = roller->get<DoughPin>();
    pin->startPlace = worktop - Vec2{0, pin->way / 2};
    co_await move(roller, pin->startPlace, 1);
    canRoll = true;
    showHint(roller, dough);
}

void DoggyCookiesGame::fillProgressBar() {
    float from = barFill->fill, to = static_cast<float>(++steps) / progressSteps;
    number(from, to, 0.5f, [this](float share) { barFill->fill = share; });
}

void DoggyCookiesGame::beginCutting() {
    cutterPanel->show();
    std::vector<int> slots{0, 1, 2};
    shuffle(slots);
    for (int i = 0; i < shapeCount; i++)
        copyAt(cutters[i], cutterPanel->position() + Vec2{static_cast<float>(slots[i] - 1) * 2.3f, 0}, cutterPanel);
    showMark();
    for (auto& cutter : cutterPanel->allBelow<CookieCutter>())
        if (cutter->id == findFirst<CookieMark>()->id) hand->showWay(cutter, findFirst<CookieMark>());
}

void DoggyCookiesGame::showMark() { copyAt(marks[cutCount % shapeCount], spot(cutCount)); }

void DoggyCookiesGame::cut(Ref<CookieMark> mark) {
    play(rightSound);
    auto cookie = copyAt(rawCookies[cutCount % shapeCount], mark->position());
    punchScale(cookie, {0.15f, 0.15f}, 0.4f);
    cookies.push_back(cookie);
    mark->becomeHole();
    if (++cutCount < cookieCount) return showMark();
    fillProgressBar();
    run(bringTray());
}

// ---- The tray

Routine DoggyCookiesGame::bringTray() {
    co_await seconds(1);
    cutterPanel->hide();
    cookiePanel->show();
    for (int i = 0; i < cookieCount; i++) {
        jump(cookies[i], cookiePanel->position() + Vec2{(static_cast<float>(i) - 2.5f) * 1.65f, 0}, 1, 1, 0.8f);
        scaleTo(cookies[i], inPanel, 0.8f);
    }
    co_await seconds(0.8f);
    move(dough, worktop - offStage, 1);
    play(whooshSound);
    co_await move(tray, worktop, 1);
    for (auto& cookie : cookies) cookie->get<Drag>()->waitHere();
    hand->showWay(cookies[0], findFirst<TrayPlace>());
}

void DoggyCookiesGame::putOnTray(Ref<Object> cookie, Ref<TrayPlace> place) {
    cookie->setParent(tray);
    cookie->get<Box>()->setOn(false);
    move(cookie, place->position(), 0.1f);
    scaleTo(cookie, 1, 0.1f);
    place->destroy();
    if (++trayCount < cookieCount) return;
    fillProgressBar();
    run(bringOven());
}

// ---- The oven

Routine DoggyCookiesGame::bringOven() {
    co_await seconds(0.7f);
    cookiePanel->hide();
    play(whooshSound);
    scaleTo(tray, 0.5f, 1);
    move(tray, worktop - Vec2{4, 0}, 1);
    co_await move(oven, {0, oven->position().y}, 1.5f);
    play(slideSound);
    shiftOrder(tray, beforeOven);
    scaleTo(tray, 0.41f, 0.7f);
    co_await move(tray, atOvenDoor, 0.7f);
    shiftOrder(tray, -beforeOven);
    scaleTo(tray, 0.38f, 0.4f);
    co_await move(tray, inOven, 0.4f);
    isFilled = true;
    pointAt(oven);
}

void DoggyCookiesGame::pointAt(Ref<Object> thing) {
    thing->get<Box>()->setOn(true);
    help->hurry();
}

void DoggyCookiesGame::tapOven() {
    if (!isFilled && !isBaked) return;
    oven->get<Box>()->setOn(false);
    play(tapSound);
    fillProgressBar();
    run(isFilled ? bake() : takeOut());
}

Routine DoggyCookiesGame::bake() {
    isFilled = false;
    oven->get<Animator>()->play("bake");
    play(ovenSound);
    co_await seconds(0.5f);
    for (auto& cookie : cookies) cookie->get<Sprite>()->picture = cookie->get<RawCookie>()->baked;
    co_await seconds(3);
    isBaked = true;
    pointAt(oven);
}

Routine DoggyCookiesGame::takeOut() {
    isBaked = false;
    hush(ovenSound);
    oven->get<Animator>()->play("open");
    co_await seconds(0.7f);
    play(whooshSound);
    shiftOrder(tray, beforeOven);
    co_await move(tray, atOvenDoor, 1);
    scaleTo(tray, 1, 1);
    move(tray, worktop, 1);
    co_await move(oven, oven->position() + offStage, 1).ease(Ease::quadIn);
    shiftOrder(tray, -beforeOven);
    pointAt(tray);
}

// ---- The plates

void DoggyCookiesGame::tapTray() {
    tray->get<Box>()->setOn(false);
    play(tapSound);
    run(serve());
}

Routine DoggyCookiesGame::serve() {
    play(whooshSound);
    co_await move(tray, worktop - offStage, 1).ease(Ease::quadIn);
    fillProgressBar();
    constexpr float served = 1.2f;  // large enough to be decorated
    for (int i = 0; i < cookieCount; i++) {
        Vec2 place = spot(i, 3.2f, 2.1f) - Vec2{0, 0.3f};
        auto dish = copyAt(plate, place - offStage);
        cookies[i]->setParent(nullptr);
        cookies[i]->setPosition(place - offStage);
        cookies[i]->setLocalScale(served);
        play(plateSound);
        move(dish, place, 0.6f).ease(Ease::backOut);
        co_await move(cookies[i], place, 0.6f).ease(Ease::backOut);
    }
    fillProgressBar();
    startDecorating();
}

void DoggyCookiesGame::startDecorating() {
    for (auto& cookie : cookies) {
        cookie->get<RawCookie>()->remove();
        cookie->add<DecoratedCookie>();
    }
    toppingPanel->show();
    auto makers = toppingPanel->allBelow<ToppingMaker>();
    for (size_t i = 0; i < makers.size(); i++) {
        makers[i]->item = toppings[i];
        makers[i]->get<Sprite>()->picture = toppings[i]->get<Sprite>()->picture;
    }
    hand->showWay(makers[0], cookies[0]);
}

// ---- The puppy

/// The other button comes up in the place of the one that was tapped.
void DoggyCookiesGame::callPuppy() {
    passOverQuickTaps();
    play(tapSound);
    dogButton->hide();
    toppingPanel->hide();
    toppingButton->show();
    for (auto& topping : findAll<CookieTopping>()) topping->get<Collider>()->setOn(false);
    for (auto& cookie : findAll<DecoratedCookie>()) cookie->get<Box>()->setOn(true);
    play(dogSound);
    motion::stopAll(dog);
    dog->get<Animator>()->play("hungry");
    move(dog, dogHome, 0.5f).ease(Ease::backOut);
    if (auto cookie = findFirst<DecoratedCookie>(); cookie && eatenCount == 0) hand->showWay(cookie, dog);
}

void DoggyCookiesGame::sendPuppyAway() {
    passOverQuickTaps();
    play(tapSound);
    hideHint();
    toppingButton->hide();
    toppingPanel->show();
    for (auto& cookie : findAll<DecoratedCookie>()) cookie->get<Box>()->setOn(false);
    for (auto& topping : findAll<CookieTopping>()) topping->get<Collider>()->setOn(true);
    motion::stopAll(dog);
    dog->get<Animator>()->play("wave");
    move(dog, dogHome - Vec2{0, dogHidden}, 1);
}

void DoggyCookiesGame::cookieTaken() {
    if (std::ranges::all_of(findAll<DecoratedCookie>(), [](auto& cookie) { return cookie->isDropped; })) toppingButton->hide();
}

void DoggyCookiesGame::cookieEaten() {
    copyAt(objectTemplate("core/effects/hearts"), dog->position() + Vec2{eatenCount % 2 ? 2.3f : -2.3f, 4.3f});
    fillProgressBar();
    if (++eatenCount == cookieCount) run(feast());
}

Routine DoggyCookiesGame::feast() {
    co_await seconds(1);
    dog->get<Animator>()->play("dance");
    play(giggleSound);
    gameOver();
}

}  // namespace doggy_cookies
