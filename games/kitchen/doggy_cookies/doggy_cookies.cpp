#include "games/kitchen/doggy_cookies/doggy_cookies.h"

#include "core/scene_components/in_between.h"
#include "core/sound_manager/sound_manager.h"
#include "engine/animator.h"
#include "engine/figure.h"
#include "engine/touch.h"

namespace doggy_cookies {

namespace {

constexpr int cookieCount = 6, shapeCount = 3, progressSteps = 13;
constexpr Vec2 worktop{0, -2.05f}, atOvenDoor{0, -2.6f}, inOven{0, -2.3f}, offStage{20, 0};
constexpr int beforeOven = 300;  // in the draw order
constexpr float doughAtFirst = 0.42f;
constexpr float inPanel = 0.84f;      // so large are cookies side by side
constexpr Vec2 aboveView{0, 4};       // from there panels come to their places
constexpr Vec2 belowTable{0, -8.6f};  // there no finger reaches the puppy

auto& game() { return *DoggyCookiesGame::instance; }

/// Two rows of three, on the dough and on the table.
Vec2 spot(int index, float wide = 2.3f, float high = 1.8f) {
    return worktop + Vec2{static_cast<float>(index % 3 - 1) * wide, index < 3 ? high / 2 : -high / 2};
}

}  // namespace

// ---- The rolling pin

void DoughPin::pressed() {
    if (game().canRoll) RollingPin::pressed();
}

void DoughPin::rolled(int strokes) {
    constexpr float growth = 0.014f;
    float size = game().dough->localScale().x;
    if (size >= 1) return finish();
    play(game().rubSound);
    game().dough->setLocalScale(std::min(size + growth * static_cast<float>(strokes), 1.f));
}

void DoughPin::rest() { hush(game().rubSound); }

void DoughPin::finish() {
    stop();
    game().canRoll = false;
    play(game().rightSound);
    copyAt(objectTemplate("core/effects/success"), worktop);
    constexpr Vec2 belowView{0, -14};
    move(this, belowView, 2).then([this] {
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

/// After the last cut they leave, and none of them from a hand.
void CookieCutter::pressed() { game().cutCount < cookieCount ? Drag::pressed() : play(game().tapSound); }

void CookieCutter::released() {
    if (isLetGo())
        if (auto mark = firstUnder<CookieMark>([&](auto& one) { return one.id == id; })) {
            endHold();
            game().cut(mark);
            onAccepted(this);
            return glideHome();
        }
    Drag::released();
}

void RawCookie::released() {
    if (isLetGo())
        if (auto place = firstUnder<TrayPlace>()) {
            accept();
            game().putOnTray(this, place);
        }
    Drag::released();
}

void DecoratedCookie::released() {
    if (isLetGo())
        if (auto puppy = firstUnder<Puppy>()) {
            accept();
            game().cookieTaken();
            copyAt(game().crumbs, homePlace);
            puppy->get<Animator>()->playAnew("eat");
            play(game().eatSound);
            scaleTo(this, 0, 0.5f);
            move(this, puppy->get<Figure>()->point("mouth"), 0.5f).then([this] {
                game().cookieEaten();
                destroy();
            });
        }
    Drag::released();
}

/// The puppy may have been sent away meanwhile.
void DecoratedCookie::arrivedHome() {
    Drag::arrivedHome();
    setCollider(!game().toppingPanel->isShown());
}

void CookieTopping::letGo() {
    Topping::letGo();
    if (!isDropped) return;
    bool canGoOn = game().toppingPanel->isShown();  // else the puppy was called while it flew
    get<Collider>()->setOn(canGoOn);
    if (canGoOn) game().dogButton->show();
}

void Puppy::pressed() {
    playInBetween(*this, get<Animator>(), "giggle");
    play(game().giggleSound);
}

// ---- What comes next

HelpingHand::Move DoggyCookiesGame::nextMove() {
    if (isFilled || isBaked) return {oven};
    if (tray->get<Box>()->isOn()) return {tray};
    if (canRoll) return {roller, acrossDough.at(roller->get<DoughPin>()->otherEnd())};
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

void DoggyCookiesGame::showHow() {
    auto [thing, goal] = nextMove();
    hand->showWay(thing, goal);
}

Tween DoggyCookiesGame::slideIn(Ref<Object> panel) {
    Vec2 place = panel->position();
    panel->setPosition(place + aboveView);
    panel->show();
    return move(panel, place, 1);
}

Tween DoggyCookiesGame::slideOut(Ref<Object> panel) {
    return move(panel, panel->position() + aboveView, 1).then([panel] { panel->hide(); });
}

// ---- The dough

void DoggyCookiesGame::started() {
    beginGame();
    Drag::onHeld.listen(this, [this](Ref<Object>) { hideHint(); });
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
    dog->setPosition(dogHome + belowTable);
    dog->show();
    play(dogSound);
    co_await move(dog, dogHome, 0.5f).ease(Ease::backOut);
    dog->get<Animator>()->play("hungry");
    co_await seconds(1);
    co_await move(dough, worktop, 2).ease(Ease::backOut);
    dog->get<Animator>()->play("wave");
    move(dog, dogHome + belowTable, 2).ease(Ease::quadIn);
    play(appearSound);
    auto pin = roller->get<DoughPin>();
    pin->startPlace = worktop - Vec2{0, pin->way / 2};
    co_await move(roller, pin->startPlace, 1);
    canRoll = true;
    showHow();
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
    showHow();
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

/// The cutters go when all of them are back.
Routine DoggyCookiesGame::bringTray() {
    auto cutters = cutterPanel->allBelow<CookieCutter>();
    auto areHome = [&] { return std::ranges::all_of(cutters, [](auto& one) { return Drag::liftOf(one->object()) == 0; }); };
    co_await until(areHome);
    co_await slideOut(cutterPanel);
    for (int i = 0; i < cookieCount; i++) {
        jump(cookies[i], cookiePanel->position() + Vec2{(static_cast<float>(i) - 2.5f) * 1.65f, 0}, 1, 1, 1);
        scaleTo(cookies[i], inPanel, 1);
    }
    co_await slideIn(cookiePanel);
    move(dough, worktop - offStage, 1);
    play(whooshSound);
    co_await move(tray, worktop, 1);
    for (auto& cookie : cookies) cookie->get<Drag>()->waitHere();
    showHow();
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
    slideOut(cookiePanel);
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
    slideIn(toppingPanel);
    auto makers = toppingPanel->allBelow<ToppingMaker>();
    for (size_t i = 0; i < makers.size(); i++) {
        makers[i]->item = toppings[i];
        makers[i]->get<Sprite>()->picture = toppings[i]->get<Sprite>()->picture;
    }
    help->hurry();
}

// ---- The puppy

void DoggyCookiesGame::callPuppy() {
    dogButton->hide();
    letDecorate(false);
    play(dogSound);
    motion::stopAll(dog);
    dog->get<Animator>()->play("hungry");
    move(dog, dogHome, 0.5f).ease(Ease::backOut);
    showHow();
}

void DoggyCookiesGame::sendPuppyAway() {
    hideHint();
    letDecorate(true);
    motion::stopAll(dog);
    dog->get<Animator>()->play("wave");
    move(dog, dogHome + belowTable, 1);
}

void DoggyCookiesGame::letDecorate(bool isDecorating) {
    passOverQuickTaps();  // one button takes the place of the other
    play(tapSound);
    toppingButton->setShown(!isDecorating);
    toppingPanel->setShown(isDecorating);
    for (auto& cookie : findAll<DecoratedCookie>()) cookie->setCollider(!isDecorating);
    for (auto& topping : findAll<CookieTopping>()) topping->get<Collider>()->setOn(isDecorating && topping->isDropped);
}

void DoggyCookiesGame::cookieTaken() {
    if (std::ranges::all_of(findAll<DecoratedCookie>(), [](auto& cookie) { return cookie->isDropped; })) toppingButton->hide();
}

void DoggyCookiesGame::cookieEaten() {
    Vec2 besideHead{eatenCount % 2 ? 2.3f : -2.3f, 4.3f};
    copyAt(objectTemplate("core/effects/hearts"), dog->position() + besideHead);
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
