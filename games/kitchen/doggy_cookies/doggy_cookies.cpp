#include "games/kitchen/doggy_cookies/doggy_cookies.h"

#include "core/drag/joins_in.h"
#include "core/game_manager/game_manager.h"
#include "core/motion/journey.h"
#include "core/sound_manager/sound_manager.h"
#include "engine/animator.h"
#include "engine/camera.h"

namespace doggy_cookies {

namespace {

constexpr int cookieCount = 6, shapeCount = 3, progressSteps = 13;
constexpr Vec2 worktop{0, -1.6f}, atOvenDoor{0, -2.6f}, inOven{0, -2.3f}, offStage{20, 0};
constexpr int beforeOven = 300;  // in the draw order
constexpr float doughAtFirst = 0.55f;
constexpr float large = 1.25f;     // a cookie on its plate, to be decorated
constexpr Vec2 closeUp{0, 1.55f};  // of the full guests
constexpr float closer = 0.74f;

auto& game() { return *SceneManagerDoggyCookie::instance; }

/// Two rows of three, on the dough, on the tray and on the table.
Vec2 spot(int index, float wide = 2.3f, float high = 1.8f) {
    return worktop + Vec2{static_cast<float>(index % 3 - 1) * wide, index < 3 ? high / 2 : -high / 2};
}

/// On the table.
Vec2 plateSpot(int index) { return spot(index, 3.5f, 1.95f); }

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
    game().doughWakes();
    if (size >= 1) finish();
}

void RollerDrag::rest() { hush(game().rub); }

void RollerDrag::finish() {
    stop();
    game().isRollerActive = false;
    play(game().rightAudio);
    copyAt(GameManager::instance->particleEffect, worktop);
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
        if (firstUnder<Dough>([](auto&) { return true; })) {
            game().cut(cookie, position());
            if (--left > 0) {
                isDragged = GameManager::instance->isDragged = false;
                onAccepted(this);
                return glideHome();
            }
            settle();
            scaleTo(this, 0, 0.3f).ease(Ease::backIn);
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
    constexpr Vec2 mouth{0, 1.3f};
    if (isLetGo()) {
        game().hideHint();
        if (auto puppy = firstUnder<Puppy>([](auto&) { return true; })) {
            accept();
            game().bakeAgain(this);
            game().buttonDeactivate();
            puppy->get<Animator>()->play("eat");
            play(game().eat);
            object().setParent(puppy);  // which goes back to its place
            scaleTo(this, 0, 0.5f);
            moveLocal(this, mouth, 0.5f).then([this, puppy] {
                if (auto topping = object().getBelow<ToppingsDrag>()) puppy->get<Figure>()->figure = topping->eater;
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

void Puppy::created() { Drag::onHeld.listen(this, &Puppy::sniff); }

void Puppy::sniff(Ref<Object> food) {
    get<Figure>()->lookAt(food);
    smelt = food;
}

/// Along the table, always where the food is.
void Puppy::frame() {
    constexpr float besideFriends = 7.2f, farthest = 3, haste = 0.08f, still = 0.01f;
    auto carried = smelt ? smelt->get<Drag>() : nullptr;
    float room = std::clamp(mainCamera()->view().size().x / 2 - besideFriends, 0.8f, farthest);
    float goal = carried && carried->isDragged ? std::clamp(carried->position().x, -room, room) : 0;
    float way = goal - position().x;
    if (std::abs(way) > still) setPosition(position() + Vec2{haste * way, 0});
}

void Puppy::pressed() {
    get<Animator>()->play("giggle");
    play(game().happyEating);
}

void TapOnOven::pressed() { game().tapOven(); }

void TapOnBakedCookie::pressed() { game().tapBakedCookie(); }

// ---- What comes next

HelpingHand::Move SceneManagerDoggyCookie::nextMove() {
    if (isReady || isComplete) return {oven};
    if (tray->get<Box>()->isOn()) return {tray};
    if (!flying.empty()) return {flying.front()};
    if (isRollerActive) {
        auto pin = roller->get<RollerDrag>();
        bool isUp = roller->position().y > pin->defaultPos.y + pin->way / 2;
        return {roller, rolled.at(pin->defaultPos + Vec2{0, isUp ? 0 : pin->way})};
    }
    if (shapeBox->isShown())
        for (auto& cutter : shapeBox->allBelow<CookieCutterDrag>())
            if (!cutter->isDropped) {
                room->setPosition(roomNear(spot(positionIndex)));
                return {cutter, room};
            }
    for (auto& cookie : findAll<RawCookieDrag>())
        if (cookie->get<Box>()->isOn()) return {cookie, findFirst<TrayPlace>()};
    if (dogIcon->isShown()) return {dogIcon};
    if (toppingsMenuBar->isShown()) return {toppingsMenuBar->getBelow<ToppingMaker>(), storeRawCookie[0]};
    if (toppingsButton->isShown())
        for (auto& cookie : findAll<DecoratedCookie>())
            if (!cookie->isDropped) return {cookie, dog};
    return {};
}

// ---- The dough

void SceneManagerDoggyCookie::started() {
    beginGame();
    help->tap = tapHand;
    shuffle(cookieCutter);
    room = createObject("Room");
    shuffle(toppings);
    dough->setLocalScale(doughAtFirst);
    run(dogComingScene());
}

Routine SceneManagerDoggyCookie::dogComingScene() {
    play(dogEntry);
    dog->get<Animator>()->play("hungry");
    co_await seconds(0.4f);
    play(appear);
    auto pin = roller->get<RollerDrag>();
    pin->defaultPos = worktop - Vec2{0, pin->way / 2};
    co_await move(roller, pin->defaultPos, 0.9f);
    isRollerActive = true;
    showHint(roller, dough);
    dog->get<Animator>()->play("wave");
    co_await seconds(1);
    dog->get<Animator>()->play("hungry");
}

void SceneManagerDoggyCookie::fillProgressBar() {
    float from = fillImage->fill, to = static_cast<float>(++steps) / progressSteps;
    number(from, to, 0.5f, [this](float share) { fillImage->fill = share; });
    get<Journey>()->getOn(to);
    size_t places = std::ranges::count_if(get<Journey>()->begins, [to](float begin) { return to >= begin; });
    if (places > 0) tint(table, tableColours.at(places - 1), 2);
}

/// It is ticklish.
void SceneManagerDoggyCookie::doughWakes() {
    dough->child("Asleep")->hide();
    auto laughing = dough->child("Laughing");
    laughing->show();
    if (!motion::isAnyRunning(laughing)) punchScale(laughing, {0.25f, -0.15f}, 0.4f);
}

void SceneManagerDoggyCookie::showShapeBox() {
    shapeBox->show();
    for (auto& part : dough->children()) scaleTo(part, 0, 0.5f).ease(Ease::backIn);
    for (int i = 0; i < shapeCount; i++)
        copyAt(cookieCutter[i], shapeBox->position() + Vec2{static_cast<float>(i - 1) * 2.3f, 0}, shapeBox);
    room->setPosition(spot(1));
    hand->showWay(shapeBox->getBelow<CookieCutterDrag>(), room);
}

/// As near as the edge of the dough and the cookies that are cut already let it.
Vec2 SceneManagerDoggyCookie::roomNear(Vec2 place) const {
    constexpr float apart = 1.85f, grid = 0.15f;
    constexpr Vec2 half{2.75f, 1.05f};
    Vec2 best = worktop;
    float least = std::numeric_limits<float>::max();
    for (float x = -half.x; x <= half.x; x += grid)
        for (float y = -half.y; y <= half.y; y += grid) {
            Vec2 there = worktop + Vec2{x, y};
            float effort = distance(there, place);
            for (auto& cookie : storeRawCookie) effort += 20 * std::max(0.f, apart - distance(there, cookie->position()));
            if (effort < least) {
                least = effort;
                best = there;
            }
        }
    return best;
}

void SceneManagerDoggyCookie::cut(Ref<Object> shape, Vec2 place) {
    play(rightAudio);
    auto cookie = copyAt(shape, roomNear(place));
    copy(face, cookie);
    cookie->add<Animator>()->play("dance");
    punchScale(cookie, {0.35f, 0.35f}, 0.5f);
    storeRawCookie.push_back(cookie);
    if (++positionIndex < cookieCount) return;
    fillProgressBar();
    run(secondPhase());
}

// ---- The tray

/// The cookies run away, to both sides of the tray. There the child catches them and puts them to bed.
Routine SceneManagerDoggyCookie::secondPhase() {
    constexpr float aside = 5.3f, apart = 1.6f, highest = -0.75f, away = 0.9f, swollen = 1.15f;
    constexpr int hops = 4;
    co_await seconds(1);
    shapeBox->hide();
    play(happyEating);
    dog->get<Animator>()->play("giggle");
    for (int i = 0; i < cookieCount; i++) {
        Vec2 place{i % 2 ? aside : -aside, highest - apart * static_cast<float>(i / 2)};
        jump(storeRawCookie[i], place, 0.8f, hops, away);
        scaleTo(storeRawCookie[i], swollen, away);
    }
    co_await seconds(away);
    move(dough, worktop - offStage, 1);
    play(slowMove);
    co_await move(tray, worktop, 1);
    for (auto& cookie : storeRawCookie) {
        cookie->get<Drag>()->defaultPosition = cookie->position();
        cookie->get<Box>()->setOn(true);
    }
    hand->showWay(storeRawCookie[0], findFirst<TrayPlace>());
}

void SceneManagerDoggyCookie::matchComplete(Ref<Object> cookie, Ref<TrayPlace> place) {
    cookie->setParent(tray);
    cookie->get<Box>()->setOn(false);
    cookie->child("Face")->destroy();
    copy(asleep, cookie);
    cookie->get<Animator>()->play("idle");
    scaleTo(cookie, 1, 0.2f);
    play(AudioClip("little-yawn"), {.overlaps = true});
    move(cookie, place->position(), 0.1f);
    place->destroy();
    if (++count < cookieCount) return;
    fillProgressBar();
    run(secondScene());
}

// ---- The oven

Routine SceneManagerDoggyCookie::secondScene() {
    co_await seconds(0.4f);
    callDog();  // it smells what is in the oven
    play(slowMove);
    scaleTo(tray, 0.5f, 0.8f);
    move(tray, worktop - Vec2{4, 0}, 0.8f);
    co_await move(oven, {0, oven->position().y}, 1);
    play(moveSound);
    shiftOrder(tray, beforeOven);
    scaleTo(tray, 0.41f, 0.5f);
    co_await move(tray, atOvenDoor, 0.5f);
    shiftOrder(tray, -beforeOven);
    scaleTo(tray, 0.38f, 0.4f);
    co_await move(tray, inOven, 0.4f);
    isReady = true;
    pointAt(oven);
}

void SceneManagerDoggyCookie::pointAt(Ref<Object> thing) {
    thing->get<Box>()->setOn(true);
    help->hurry();
}

void SceneManagerDoggyCookie::tapOven() {
    if (isBaking) return puff();
    if (!isReady && !isComplete) return;
    oven->get<Box>()->setOn(false);
    play(tap);
    fillProgressBar();
    run(isReady ? ovenClose() : ovenOpen());
}

Routine SceneManagerDoggyCookie::ovenClose() {
    isReady = false;
    isBaking = true;
    oven->get<Box>()->setOn(true);
    oven->get<Animator>()->play("bake");
    play(microwaveAudio);
    co_await seconds(0.5f);
    for (auto& cookie : storeRawCookie) cookie->get<Sprite>()->picture = cookie->get<RawCookieDrag>()->baked;
    co_await seconds(1.7f);
    isBaking = false;
    isComplete = true;
    pointAt(oven);
}

/// Whoever cannot wait lets the oven puff.
void SceneManagerDoggyCookie::puff() {
    constexpr Vec2 top{0, 4.4f};
    punchScale(oven, {0.12f, 0.16f}, 0.35f);
    copyAt(objectTemplate("core/effects/puff"), oven->position() + top);
    play(plateCome, {.overlaps = true});
}

Routine SceneManagerDoggyCookie::ovenOpen() {
    isComplete = false;
    hush(microwaveAudio);
    oven->get<Animator>()->play("open");
    co_await seconds(0.45f);
    play(slowMove);
    shiftOrder(tray, beforeOven);
    scaleTo(tray, 1, 0.7f);
    co_await move(tray, worktop, 0.7f);
    co_await move(oven, oven->position() + offStage, 0.7f).ease(Ease::quadIn);
    shiftOrder(tray, -beforeOven);
    pointAt(tray);
}

// ---- The plates

void SceneManagerDoggyCookie::tapBakedCookie() {
    tray->get<Box>()->setOn(false);
    play(tap);
    run(createPlate());
}

/// The cookies have risen so much that they are up and away.
Routine SceneManagerDoggyCookie::createPlate() {
    constexpr float swollen = 1.5f;
    play(dogEntry);
    for (int i = 0; i < cookieCount; i++) {
        auto cookie = storeRawCookie[i];
        int row = i % 3;
        float side = i < 3 ? -1 : 1;
        cookie->setParent(nullptr);
        cookie->child("Asleep")->destroy();
        copy(face, cookie);
        cookie->get<RawCookieDrag>()->remove();
        cookie->add<FlyingCookie>();
        cookie->get<Animator>()->play("float");
        scaleTo(cookie, swollen, 0.6f);
        play(plateCome, {.overlaps = true});
        jump(cookie, {side * (row == 1 ? 4.9f : 2.9f), 0.1f + 1.25f * static_cast<float>(row)}, 1.5f, 1, 0.7f);
        co_await seconds(0.1f);
    }
    play(slowMove);
    move(tray, worktop - offStage, 1).ease(Ease::quadIn);
    fillProgressBar();
    for (int i = 0; i < cookieCount; i++) {
        plates.push_back(copyAt(plate, plateSpot(i) + offStage));
        move(plates.back(), plateSpot(i), 0.7f).ease(Ease::backOut);
        co_await seconds(0.08f);
    }
    flying = storeRawCookie;
    for (auto& cookie : flying) cookie->get<Box>()->setOn(true);
    help->hurry();
}

void FlyingCookie::pressed() { game().cookieCaught(&object()); }

void SceneManagerDoggyCookie::cookieCaught(Ref<Object> cookie) {
    std::erase(flying, cookie);
    cookie->get<Box>()->setOn(false);
    cookie->get<Animator>()->play("idle");
    cookie->get<FlyingCookie>()->remove();
    auto number = std::ranges::find(storeRawCookie, cookie) - storeRawCookie.begin();
    auto dish = plates.at(number);
    play(AudioClip("boing-small"), {.overlaps = true});
    scaleTo(cookie, large, 0.5f);
    jump(cookie, plateSpot(static_cast<int>(number)), 1, 1, 0.5f).then([this, dish] {  // it may still be on its way
        play(rightAudio, {.overlaps = true});
        punchScale(dish, {0.15f, -0.15f}, 0.4f);
    });
    if (!flying.empty()) return;
    after(0.8f, [this] {
        fillProgressBar();
        startDecorating();
    });
}

void SceneManagerDoggyCookie::startDecorating() {
    for (auto& cookie : storeRawCookie) cookie->add<DecoratedCookie>();
    toppingsMenuBar->show();
    auto makers = toppingsMenuBar->allBelow<ToppingMaker>();
    for (size_t i = 0; i < makers.size(); i++) {
        makers[i]->item = toppings[i];
        makers[i]->get<Sprite>()->picture = toppings[i]->get<Sprite>()->picture;
    }
    hand->showWay(makers[0], storeRawCookie[0]);
}

// ---- The puppy

void SceneManagerDoggyCookie::callDog() {
    play(dogEntry);
    dog->get<Animator>()->play("hungry");
    punch(dog, {0, 0.5f}, 0.6f);
}

void SceneManagerDoggyCookie::clickOnDogButton() {
    play(tap);
    dogIcon->hide();
    toppingsMenuBar->hide();
    toppingsButton->show();
    for (auto& topping : findAll<ToppingsDrag>()) topping->get<Collider>()->setOn(false);
    for (auto& cookie : findAll<DecoratedCookie>()) cookie->get<Box>()->setOn(true);
    callDog();
    if (auto cookie = findFirst<DecoratedCookie>(); cookie && eatenCount == 0) hand->showWay(cookie, dog);
}

void SceneManagerDoggyCookie::clickOnToppingsButton() {
    play(tap);
    hideHint();
    toppingsButton->hide();
    toppingsMenuBar->show();
    dogIcon->show();
    for (auto& cookie : findAll<DecoratedCookie>()) cookie->get<Box>()->setOn(false);
    for (auto& topping : findAll<ToppingsDrag>()) topping->get<Collider>()->setOn(true);
    dog->get<Animator>()->play("hungry");
}

void SceneManagerDoggyCookie::buttonDeactivate() {
    if (std::ranges::all_of(findAll<DecoratedCookie>(), [](auto& cookie) { return cookie->isDropped; })) toppingsButton->hide();
}

void SceneManagerDoggyCookie::cookieEaten() {
    constexpr float rounder = 1.045f;  // with each cookie
    copyAt(objectTemplate("core/effects/hearts"), dog->position() + Vec2{0, 3.6f});
    scaleTo(dog, dog->localScale() * Vec2{rounder, 1}, 0.4f).ease(Ease::backOut);
    fillProgressBar();
    eatenCount++;
    if (eatenCount % 2 == 0) dressUp(finery.at(eatenCount / 2 - 1));
    if (eatenCount == cookieCount) run(feast());
}

/// The friends bring it something for its party.
void SceneManagerDoggyCookie::dressUp(Ref<Object> piece) {
    piece->show();
    punchScale(piece, {0.4f, 0.4f}, 0.5f);
    play(plateCome);
}

/// A giant bone of what was left of the dough, for the puppy and all who have helped.
Routine SceneManagerDoggyCookie::feast() {
    fillImage->object().parent()->hide();
    co_await seconds(0.6f);
    play(slowMove);
    for (auto& one : ingredients) scaleTo(one, 0, 0.4f).ease(Ease::quadIn);
    for (auto& dish : plates) move(dish, dish->position() - offStage, 0.8f).ease(Ease::quadIn);
    JoinsIn::call();
    move(mainCamera(), closeUp, 0.8f).ease(Ease::quadInOut);
    scaleTo(mainCamera(), closer, 0.8f).ease(Ease::quadInOut);
    play(dogEntry);
    giant->show();
    constexpr float size = 0.85f;
    constexpr Vec2 beforeThem{0, -1.05f};
    giant->object().setLocalScale(0.1f);
    scaleTo(giant, size, 0.7f).ease(Ease::backOut);
    co_await jump(giant, beforeThem, 2.5f, 1, 0.7f);
    play(moveSound);
    copyAt(objectTemplate("core/effects/success"), beforeThem);
    co_await seconds(0.6f);
    std::vector<Ref<Object>> guests{dog};
    for (auto& friendly : findAll<JoinsIn>()) guests.push_back(friendly);
    co_await giant->feed(guests);
    run(burp());
    co_await seconds(1.2f);
    co_await cookiesDance();
    for (auto& guest : guests) guest->getBelow<Animator>()->play("dance");
    play(happyEating);
    gameOver();
}

void SceneManagerDoggyCookie::bakeAgain(Ref<Object> cookie) { copyLooks(cookie, dancers); }

/// They leap out of the oven onto the table, and each dances as soon as it is touched.
Routine SceneManagerDoggyCookie::cookiesDance() {
    constexpr float apart = 1.6f, size = 0.95f, below = 4;
    dancers->show();
    std::vector<Ref<Object>> cookies;
    for (auto& one : dancers->children()) cookies.push_back(one);
    for (size_t i = 0; i < cookies.size(); i++) {
        Vec2 place{apart * (static_cast<float>(i) - static_cast<float>(cookies.size() - 1) / 2), 0};
        cookies[i]->setLocalScale(size);
        cookies[i]->setLocalPosition(place - Vec2{0, below});
        cookies[i]->add<Box>()->size = {1.6f, 2};
        play(plateCome, {.overlaps = true});
        jump(cookies[i], dancers->position() + place, 1, 1, 0.5f);
        co_await seconds(0.1f);
    }
    co_await seconds(0.4f);
    auto dancing = run(get<TouchEach>()->go(cookies, [this](Ref<Object> cookie) {
        cookie->add<Animator>()->play("dance");
        play(AudioClip("boing-small"), {.overlaps = true});
        copyAt(objectTemplate("core/effects/hearts"), cookie->position());
    }));
    co_await dancing;
}

/// So full that the whole table hops.
Routine SceneManagerDoggyCookie::burp() {
    dog->get<Animator>()->play("sneeze");
    scaleTo(dog, dog->localScale() * Vec2{1.12f, 1.04f}, 0.7f);
    co_await seconds(0.8f);
    play(belch);
    copyAt(objectTemplate("core/effects/puff"), dog->get<Figure>()->point("mouth"));
    punch(table, {0, 0.25f}, 0.5f);
    co_await scaleTo(dog, dog->localScale() * Vec2{0.92f, 0.97f}, 0.2f);
}

}  // namespace doggy_cookies
