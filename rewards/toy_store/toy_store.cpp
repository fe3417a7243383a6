#include "rewards/toy_store/toy_store.h"

#include <cmath>
#include <numbers>

#include "core/drag/onlooker.h"
#include "core/game_manager/game_manager.h"
#include "core/motion/journey.h"
#include "core/motion/steered.h"
#include "core/sound_manager/sound_manager.h"
#include "core/sound_manager/sparing.h"
#include "engine/animator.h"
#include "engine/camera.h"
#include "engine/figure.h"
#include "engine/touch.h"

namespace toy_store {

namespace {

constexpr float inList = 1.7f, onShelf = 1.9f, sky = 7;
/// The fewer toys a child has, and the more room, the larger they are.
float toyLength() {
    int count = std::max(1, GameManager::instance->gameData.totalNumberOfActiveToy);
    return std::clamp(1.2f * mainCamera()->view().size().x / static_cast<float>(count), inList, 2.7f);
}
auto& game() { return *SceneManagerToyStoreGame::instance; }
Ref<ToyTray> area() { return findFirst<ToyTray>(); }
void mark(int id, bool isInTray) {
    GameManager::instance->gameData.isPresentInScene.at(id) = isInTray;
    GameManager::instance->saveGameData();
}

}  // namespace

// ---- The shop

void ToyShop::started() {
    SceneManagerToyStoreGame::started();
    for (auto& present : giftBoxes) present->get<Collider>()->setOn(false);  // the finger meets the belly
}

/// It opens its mouth for any ticket that the child takes up.
void ToyShop::frame() {
    bool isOffered = bool(findFirst<HeldTicket>());
    if (isOffered == std::exchange(wasOffered, isOffered) || !canDragTicket) return;
    punchingMachine->play(isOffered ? "begging" : "waiting");
}

/// It chews, and the child tickles one present after the other out of it. If nobody does, it has to laugh all the same.
Routine ToyShop::feedMachine() {
    constexpr float patience = 3;
    play(ticketSound, {.delay = 0.4f});
    punchingMachine->play("chew");
    guest->play("bunny shop idle2");
    cashRegisterAnimator->play("cash register");
    co_await seconds(1.2f);
    isTicklish = true;
    ask(punchingMachine);
    for (size_t i = 0; i < giftBoxes.size(); i++) {
        for (float waited = 0; tickles == 0 && waited < patience; waited += frameSeconds()) co_await nextFrame();
        tickles = std::max(0, tickles - 1);
        co_await spitOut(giftBoxes[i], places.at(i)->position());
    }
    isTicklish = false;
    punchingMachine->play("full");
    canTapOnGiftBox = true;
    ask(giftBoxes.at(0));
}

Routine ToyShop::spitOut(Ref<Object> present, Vec2 place) {
    constexpr float swallowed = 0.25f, size = 1.15f;
    punchingMachine->play("tickled");
    play(AudioClip("monster-ha"), {.overlaps = true});
    Vec2 throat = punchingMachine->object().child("punchingMachine")->position();
    co_await move(present, throat, swallowed);
    play(spit, {.overlaps = true});
    present->setParent(shopPart);
    shiftOrder(present, 60);
    scaleTo(present, size, 0.5f);
    copyAt(objectTemplate("core/effects/puff"), throat);
    co_await jump(present, place, 2, 1, 0.55f).ease(Ease::linear);
    punchScale(present, {0.15f, -0.2f}, 0.4f);
    present->get<Collider>()->setOn(true);
}

/// What is not chosen goes back into the belly.
Routine ToyShop::unpack(Ref<Object> box) {
    Vec2 throat = punchingMachine->object().child("punchingMachine")->position();
    for (auto& other : giftBoxes) {
        if (Ref<Object>(&other->object()) == box) continue;
        other->get<Collider>()->setOn(false);
        scaleTo(other, 0.3f, 0.5f);
        jump(other, throat, 1.2f, 1, 0.5f).then([other] { other->hide(); });
    }
    after(0.5f, [this] { play(AudioClip("munch")); });
    auto unpacking = run(SceneManagerToyStoreGame::unpack(box));
    co_await unpacking;
}

void Ticklish::pressed() {
    auto& shop = *ToyShop::instance;
    if (shop.isTicklish) {
        shop.tickles++;
        copyAt(objectTemplate("core/effects/right_move"), touchingFinger().position());
        return;
    }
    if (shop.punchingMachine->state() == "waiting") shop.punchingMachine->play("snap");
    play(AudioClip("boing-small"));
}

// ---- A toy

void Toy::pressed() {
    if (GameManager::instance->disableClickOnScreen) return;
    if (isGuest) return burst();
    canDrag = true;
    isGiven = isInRing = false;
    playmate = nullptr;
    area()->openSides();
    Drag::onHeld(&object());
    play(dragSound, {.loops = true});
    SoundManager::instance->playButtonSound();
    poses[0] = poses[1] = touchingFinger().position();
    offsetToMouse = position() - poses[0];
    delayTime = 0;
    shiftOrder(this, 100);
    object().setIndex(static_cast<int>(object().parent()->children().size()) - 1);  // the one played with last lies in front
}

void Toy::burst() {
    play(AudioClip("pop"), {.overlaps = true});
    copyAt(objectTemplate("core/effects/pop"), position());
    copyAt(objectTemplate("core/effects/success"), position());
    destroy();
}

void Toy::withdraw() {
    if (std::exchange(canDrag, false)) hush(dragSound);
    playmate = nullptr;
    isGiven = false;
    isInRing = true;
    hover();
    get<Collider>()->setOn(false);
}

void Toy::dragged() {
    constexpr float sampled = 0.025f, margin = 0.7f;
    if (!canDrag) return;
    Vec2 finger = mainCamera()->view().shrunk(margin).nearest(touchingFinger().position());
    hover();
    setPosition(finger + offsetToMouse);
    delayTime += frameSeconds();
    if (delayTime <= sampled) return;
    delayTime = 0;
    poses[0] = std::exchange(poses[1], finger);
}

void Toy::released() {
    constexpr float force = 10;
    if (!std::exchange(canDrag, false)) return;
    hush(dragSound);
    shiftOrder(this, -100);
    isGiven = true;
    auto body = get<Body>();
    body->gravity = 1;
    body->speed = force * (poses[1] - poses[0]);
    play(game().moveDownSound);
    Drag::onAccepted(&object());
}

void Toy::hover() {
    auto body = get<Body>();
    body->gravity = 0;
    body->speed = {};
    body->spin = 0;
}

void Toy::flyTo(Vec2 place, float time) {
    playmate = nullptr;
    auto body = get<Body>();
    body->gravity = 1;
    body->speed = (place - position()) / time - usualGravity * (time / 2);
    body->spin = -30 * body->speed.x;
}

void Toy::frame() {
    constexpr float lost = -10, rim = 0.8f;
    float out = std::abs(position().x) - mainCamera()->view().max.x + rim;
    auto body = get<Body>();
    if (out > 0 && !isGiven && !isGuest && position().x * body->speed.x > 0)
        body->speed.x *= -0.5f;  // only the child throws them out
    if (position().y > lost) return;
    if (id >= 0) area()->putAway(id);
    destroy();
}

// ---- Who plays along

void Playmate::created() {
    Drag::onHeld.listen(this, [this](Ref<Object>) {
        if (!playing.isRunning()) get<Animator>()->play("reach");
    });
}

Vec2 Playmate::crown() const { return get<Figure>()->point("hat"); }

void Playmate::frame() {
    constexpr float armLength = 1.7f, tallest = 7;
    for (auto& toy : findAll<Toy>()) {
        Vec2 way = toy->position() - position();
        bool isNear = std::abs(way.x) < armLength && way.y < tallest;
        if (toy->isFree() && isNear && (toy->isGiven || !playing.isRunning())) return take(toy);
    }
}

void Playmate::take(Ref<Toy> toy) {
    passOn();
    playing.stop();
    held = toy;
    toy->playmate = this;
    bool isGift = std::exchange(toy->isGiven, false);
    get<Animator>()->play("carry_dance");
    playApart(AudioClip("pop"), 3);
    playing = run(dance());
    if (isGift) area()->cheer();
}

Routine Playmate::dance() {
    constexpr float danced = 1.8f, lifted = 0.25f, rested = 0.8f, header = 0.52f;
    Vec2 from = held->position();
    float turn = std::remainder(held->object().turn(), 360.f);
    for (float time = 0; held && held->playmate && time < danced; time += frameSeconds()) {
        held->hover();
        float share = std::min(1.f, time / lifted);
        held->object().setTurn(turn * (1 - share));
        float sole = held->position().y - held->get<Collider>()->bounds().min.y;
        float beat = std::abs(std::sin(std::numbers::pi_v<float> * (time - lifted) / header));
        Vec2 onHead = crown() + Vec2{0, sole - 0.35f + bounce * beat};
        held->setPosition(from + (onHead - from) * share);
        co_await nextFrame();
    }
    get<Animator>()->play("happy");
    passOn();
    co_await seconds(rested);
}

void Playmate::passOn() {
    constexpr float flight = 1.1f;
    if (held && held->playmate) held->flyTo(other->crown() + Vec2{0, 0.8f}, flight);
    held = nullptr;
}

// ---- The machine at play

void Glutton::frame() {
    constexpr float reach = 1.7f;
    if (isEating) return;
    kickAway();
    if (area()->isJuggling) return;
    bool isOffered = false;
    for (auto& toy : findAll<Toy>()) {
        isOffered |= toy->isHeld();
        bool isNear = distance(toy->position(), throat->position()) < reach;
        if (isNear && toy->isFree() && toy->isGiven && !toy->isGuest) return void(run(eat(toy)));
    }
    bool isNews = isOffered != std::exchange(wasOffered, isOffered), hasLaughed = get<Animator>()->state() == "giddy";
    if (isNews || hasLaughed) get<Animator>()->play(isOffered ? "begging" : "waiting");
}

/// What lies before its feet goes back to the others, as long as there is little of it.
void Glutton::kickAway() {
    constexpr size_t few = 4;
    constexpr float near = 2.3f, low = -1.8f, still = 0.4f;
    auto toys = findAll<Toy>();
    if (toys.size() > few) return;
    auto playmates = findAll<Playmate>();
    for (auto& toy : toys) {
        bool isLying = toy->position().y < low && distance(toy->get<Body>()->speed, {}) < still;
        if (!isLying || !toy->isFree() || std::abs(toy->position().x) > near) continue;
        toy->flyTo(randomOf(playmates)->crown() + Vec2{0, 0.8f}, 1.1f);
        play(AudioClip("boing-small"), {.overlaps = true});
        punchScale(this, {0.08f, -0.1f}, 0.4f);
    }
}

void Glutton::pressed() {
    tickles++;
    if (isEating) return void(copyAt(objectTemplate("core/effects/right_move"), touchingFinger().position()));
    laugh();
}

void Glutton::laugh() {
    get<Animator>()->play("tickled");
    play(AudioClip("monster-ha"), {.overlaps = true});
}

void Glutton::showInBelly(const Picture& meal) {
    constexpr float room = 1.5f;
    showWhole(belly, meal, room, {0, 0.95f});
    belly->object().show();
}

Routine Glutton::swallow(Ref<Toy> toy) {
    constexpr float time = 0.25f;
    isEating = true;
    wasOffered = false;
    toy->withdraw();
    scaleTo(toy, toy->object().localScale() * 0.3f, time);
    co_await move(toy, throat->position(), time);
    toy->object().hide();
    get<Animator>()->play("chew");
    play(AudioClip("munch"));
    showInBelly(toy->get<Sprite>()->picture);
}

Routine Glutton::feelTickle() {
    constexpr float patience = 3;
    tickles = 0;
    for (float waited = 0; tickles == 0 && waited < patience; waited += frameSeconds()) co_await nextFrame();
    laugh();
    co_await seconds(0.25f);
}

Routine Glutton::eat(Ref<Toy> toy) {
    Vec2 size = toy->object().localScale();
    auto swallowing = run(swallow(toy));
    co_await swallowing;
    co_await seconds(1);
    auto tickled = run(feelTickle());
    co_await tickled;
    belly->object().hide();
    toy->object().show();
    toy->setPosition(throat->position());
    toy->get<Collider>()->setOn(true);
    scaleTo(toy, size, 0.3f);
    toy->isInRing = false;
    toy->flyTo(findFirst<Playmate>()->crown() + Vec2{0, 0.8f}, 1);
    co_await seconds(0.4f);
    area()->spray(throat->position());
    co_await seconds(0.5f);
    get<Animator>()->play("waiting");
    isEating = false;
    after(1.3f, [] { area()->cheer(); });  // when the balls are gone
}

// ---- The railway

Routine SkyRailway::drive(Ref<Toy> newest, size_t stars) {
    constexpr float small = 0.54f, boarding = 0.8f;
    float large = stars < stops.size() ? 2.6f : 3.4f;
    constexpr Vec2 station{-2.8f, -2.9f};
    auto steered = get<Steered>();
    Vec2 size = newest->object().localScale();
    newest->withdraw();
    setPosition(station);
    turnTo(newest, 0, boarding);
    scaleTo(newest, size * (large / toyLength()), boarding).ease(Ease::backOut);
    jump(newest, station, 1, 1, boarding);
    std::vector<Vec2> homes, sizes;
    Vec2 seat = station;
    for (auto& one : friends) {
        homes.push_back(one->position());
        sizes.push_back(one->localScale());
        seat.x += steered->apart;
        scaleTo(one, small * one->localScale(), boarding);
        jump(one, seat, 1.5f, 1, boarding);
    }
    play(AudioClip("juggling"));
    co_await seconds(boarding);
    line = createObject("Line", object().parent());
    line->setIndex(object().index());
    railhead = seat;
    engine = newest;
    for (auto& one : friends) one->get<Animator>()->play(one->get<Glutton>() ? "giddy" : "dance");
    std::vector<Ref<Object>> goals(stops.begin(), stops.begin() + static_cast<std::ptrdiff_t>(stars));
    for (auto& star : goals) star->show();
    steered->followers = friends;
    std::function<void(Ref<Object>)> collected = [this](Ref<Object> star) { collect(star); };
    auto ride = run(steered->catchAll(goals, collected));
    askForNext();
    co_await ride;
    co_await seconds(0.6f);
    engine = nullptr;
    newest->object().setFlip(0, 0);
    copyAt(objectTemplate("core/effects/confetti"), mainCamera()->position() + Vec2{0, 5.4f});
    line->destroy();
    scaleTo(newest, size, boarding);
    for (size_t i = 0; i < friends.size(); i++) {
        scaleTo(friends[i], sizes[i], boarding);
        jump(friends[i], homes[i], 1.5f, 1, boarding);
    }
    co_await seconds(boarding);
}

void SkyRailway::lateFrame() {
    if (!engine) return;
    engine->setPosition(position());
    engine->object().setFlip(object().flip().x, object().flip().y);
    layRails();
}

void SkyRailway::layRails() {
    constexpr float length = 0.7f;
    while (distance(railhead, position()) >= length) {
        Vec2 next = towards(railhead, position(), length), way = next - railhead;
        if (way.x < 0) way = way * -1;  // the sleepers lie below
        auto piece = copyAt(rail, (railhead + next) / 2, line);
        piece->setTurn(way.angle());
        railhead = next;
    }
}

void SkyRailway::collect(Ref<Object> star) {
    star->hide();
    SoundManager::instance->playButtonSound(1);
    copyAt(objectTemplate("core/effects/success"), star->position());
    askForNext();
}

void SkyRailway::askForNext() {
    auto move = get<Steered>()->nextMove();
    game().ask(move.thing, move.goal);
}

// ---- The tray

void ToyTray::started() {
    auto& player = GameManager::instance->gameData;
    listHome = scrollView->localPosition();
    ToyBalloon::onFreed.listen(this, &ToyTray::welcome);
    int count = player.totalNumberOfActiveToy - (game().isNextButtonClicked ? 0 : 1);  // the newest one is on the balloon
    std::vector<int> inTray{-1};
    for (int id = 0; id < count; id++)
        if (player.isPresentInScene.at(id))
            inTray.push_back(id);
        else
            putAway(id);
    run(fillTray(inTray));
}

/// One after another, and never onto the last one.
Routine ToyTray::fillTray(std::vector<int> ids) {
    constexpr float rim = 2;
    float apart = toyLength() + 0.5f;
    float x = 0;
    for (int id : ids) {
        float half = mainCamera()->view().size().x / 2 - rim, from = x;
        while (std::abs(x - from) < apart) x = randomFloat(-half, half);
        makeToy(id, {x, sky});
        co_await seconds(0.25f);
    }
    co_await seconds(2);
    haveLanded = true;
}

void ToyTray::cheer() {
    auto& balloon = game().toyBalloon;
    if (isJuggling || isAtHome || (balloon && balloon->object().isShown())) return;
    game().ask();
    lamps.at(gifts)->show();
    play(AudioClip("right"), {.overlaps = true});
    copyAt(objectTemplate("core/effects/success"), lamps[gifts]->position());
    get<Journey>()->getOn(static_cast<float>(++gifts) / static_cast<float>(lamps.size()));
    if (gifts < lamps.size()) return;
    gifts = 0;
    run(juggle());
}

/// All toys rise and circle above the friends, with balls that come for it. The child can take any toy out of the ring, and
/// bursts the balls; with the last one the trick ends.
Routine ToyTray::juggle() {
    constexpr float lasts = 9, round = 3.4f, pace = 9, smaller = 0.78f;
    constexpr Vec2 middle{0, 2.5f};  // nobody's face is behind it
    const Vec2 ring{0.36f * mainCamera()->view().size().x, 1};
    isJuggling = true;
    co_await until([this] { return !glutton->isEating; });
    limelight->show();
    play(AudioClip("juggling"));
    std::vector<Ref<Toy>> guests, toys;
    for (size_t i = 0; i < partyBalls.size(); i++) guests.push_back(makeGuest({randomFloat(-5, 5), sky}));
    for (auto& toy : findAll<Toy>()) {
        toy->playmate = nullptr;  // they give up what they play with
        if (toy->isFree()) toys.push_back(toy);
    }
    for (auto& toy : toys) {
        toy->isInRing = true;
        scaleTo(toy, toy->object().localScale() * smaller, 0.4f);
    }
    for (auto& friendly : findAll<Playmate>()) friendly->get<Animator>()->play("dance");
    glutton->get<Animator>()->play("giddy");
    auto isAnyLeft = [&] { return std::ranges::any_of(guests, [](auto& ball) { return bool(ball); }); };
    for (float time = 0; time < lasts && isAnyLeft(); time += frameSeconds()) {
        for (size_t i = 0; i < toys.size(); i++) {
            if (!toys[i] || !toys[i]->isInRing) continue;
            float share = static_cast<float>(i) / static_cast<float>(toys.size()) + time / round;
            toys[i]->hover();
            toys[i]->setPosition(
                mix(toys[i]->position(), middle + ring * turned({1, 0}, 360 * share), 1 - std::exp(-pace * frameSeconds())));
        }
        co_await nextFrame();
    }
    for (auto& toy : toys)
        if (toy) {
            scaleTo(toy, toy->object().localScale() / smaller, 0.4f);
            if (std::exchange(toy->isInRing, false)) toy->flyTo({toy->position().x, 0}, 1);
        }
    for (auto& ball : guests)
        if (ball) ball->burst();
    cheerAll();
    co_await seconds(0.5f);  // until they are as large as before
    Ref<Toy> star;
    for (auto& toy : toys) {
        if (!toy) continue;
        toy->playmate = nullptr;  // whoever has caught it hands it over
        if (toy->isFree() && toy->id >= 0 && (!star || toy->id > star->id)) star = toy;
    }
    limelight->hide();
    if (star) {
        for (auto& toy : findAll<Toy>()) {
            toy->isInRing = true;  // nobody plays with it now
            if (toy->id < 0) toy->burst();
        }
        auto ride = run(railway->drive(star, railway->stops.size()));
        co_await ride;
    }
    if (star) co_await goHome(star);
    for (auto& lamp : lamps) lamp->hide();
    isJuggling = false;
}

/// They bow, the curtain falls, and behind it is the place where the toys live. The machine has carried them home in its belly:
/// the child tickles them out of it onto the shelf.
Routine ToyTray::goHome(Ref<Toy> star) {
    constexpr float bowed = 1.6f, falls = 0.6f, high = 11.5f;
    auto lastBite = run(glutton->swallow(star));
    co_await lastBite;
    play(AudioClip("yay"));
    for (auto& friendly : findAll<Playmate>()) friendly->get<Animator>()->play("bow");
    co_await seconds(bowed);
    curtain->show();
    curtain->setLocalPosition({0, high});
    play(AudioClip("curtain"));
    co_await moveLocal(curtain, {0, 0}, falls).ease(Ease::quadIn);
    std::vector<Ref<Toy>> toys{star};
    for (auto& toy : findAll<Toy>()) {
        toy->withdraw();
        toy->object().hide();
        if (toy != star) toys.push_back(toy);
    }
    furnish();
    co_await seconds(0.4f);
    play(AudioClip("curtain"));
    co_await moveLocal(curtain, {0, high}, falls).ease(Ease::quadIn);
    curtain->hide();
    for (auto& toy : toys) {
        glutton->showInBelly(toy->get<Sprite>()->picture);
        game().ask(glutton);
        auto tickled = run(glutton->feelTickle());
        co_await tickled;
        auto flying = run(putOnShelf(toy));
        co_await flying;
    }
    game().ask();
    glutton->belly->object().hide();
    glutton->get<Animator>()->play("full");
    glutton->isEating = false;
    for (auto& place : places) {
        for (auto& toy : place->children()) jump(toy, toy->position(), 0.5f, 2, 0.8f);
        co_await seconds(0.1f);
    }
    copyAt(objectTemplate("core/effects/confetti"), mainCamera()->position() + Vec2{0, 5.4f});
    cheerAll();
}

/// Some of the other toys stand there already.
void ToyTray::furnish() {
    isAtHome = true;
    stage->hide();
    nursery->show();
    constexpr float belowShelf = 0.82f;
    for (auto& one : railway->friends) one->setLocalScale(belowShelf * one->localScale());
    slideList(false);
    std::vector<Ref<ListedToy>> listed;
    for (auto& button : scrollContent->children()) listed.push_back(button->get<ListedToy>());
    for (size_t i = 1; i < places.size() && !listed.empty(); i++) {  // the first place is for the new one
        stand(listed.back(), places[i]);
        listed.pop_back();
    }
}

Ref<Object> ToyTray::freePlace() const {
    auto place = std::ranges::find_if(places, [](auto& one) { return one->children().empty(); });
    return place == places.end() ? Ref<Object>() : *place;
}

Routine ToyTray::putOnShelf(Ref<Toy> toy) {
    constexpr float flight = 0.8f;
    auto place = freePlace();
    toy->setPosition(glutton->throat->position());
    toy->object().show();
    shiftOrder(toy, 200);
    scaleTo(toy, scaleFor(toy->get<Sprite>()->picture, onShelf), flight);
    turnTo(toy, 0, flight);
    Vec2 goal = place ? place->position() + Vec2{0, onShelf / 2} : Vec2{0, sky};
    co_await jump(toy, goal, 1.2f, 1, flight).ease(Ease::linear);
    play(AudioClip("pop"), {.overlaps = true});
    copyAt(objectTemplate("core/effects/success"), goal);
    putAway(toy->id);
    toy->destroy();
}

void ToyTray::stand(Ref<ListedToy> toy, Ref<Object> place) {
    toy->object().setParent(place);
    toy->object().setLocalScale(onShelf / inList);
    toy->setPosition(place->position());
    toy->setPosition(place->position() + Vec2{0, place->position().y - boundsOf(toy->image->object()).min.y});
}

Ref<Toy> ToyTray::makeGuest(Vec2 from) {
    auto ball = makeToy(-1, from);
    ball->get<Sprite>()->picture = partyBalls.at(guestCount++ % partyBalls.size());
    ball->isGuest = true;
    return ball;
}

void ToyTray::spray(Vec2 from) {
    constexpr float apart = 2.2f, high = 3;
    for (float place : {-2.5f, -1.5f, -0.5f, 0.5f, 1.5f, 2.5f}) {
        auto ball = makeGuest(from);
        ball->isInRing = true;  // nobody plays with it
        ball->get<Outline>()->isTrigger = true;
        ball->flyTo({apart * place, high - std::abs(place) / 2}, 0.8f);
    }
}

void ToyTray::openSides() {
    if (haveLanded) sides->hide();
}

Ref<Toy> ToyTray::makeToy(int id, Vec2 from) {
    constexpr float high = 0.65f, low = 0.05f, usual = 0.3f;
    auto toy = copyAt(toyPrefab, from, this)->get<Toy>();
    toy->id = id;
    auto sprite = toy->get<Sprite>();
    if (id >= 0) sprite->picture = game().allToySprites.at(id);
    auto isOne = [&](auto& list) { return std::ranges::find(list, sprite->picture) != list.end(); };
    toy->object().setLocalScale(scaleFor(sprite->picture, toyLength()));
    toy->get<Outline>()->fit();
    toy->get<Outline>()->bounce = id < 0 || isOne(bouncy) ? high : isOne(limp) ? low : usual;
    play(game().moveDownSound, {.overlaps = true});
    return toy;
}

Ref<Toy> ToyTray::takeOut(int id, Vec2 from) {
    auto toy = makeToy(id, from);
    mark(id, true);
    return toy;
}

/// What is new is tried out at once.
void ToyTray::welcome(int id, Vec2 from) { run(firstRide(takeOut(id, from))); }

Routine ToyTray::firstRide(Ref<Toy> newest) {
    constexpr size_t stars = 5;
    constexpr float falling = 0.7f;
    isJuggling = true;
    co_await seconds(falling);
    co_await until([this] { return !glutton->isEating; });
    if (!newest) {  // the child has thrown it out at once
        isJuggling = false;
        co_return;
    }
    auto others = findAll<Toy>();
    std::erase(others, newest);
    for (auto& toy : others) {  // in the way
        toy->released();        // another finger may have it
        toy->hide();
    }
    auto ride = run(railway->drive(newest, stars));
    co_await ride;
    for (auto& toy : others) toy->show();
    newest->isInRing = false;
    newest->get<Collider>()->setOn(true);
    newest->flyTo({0, 0}, 0.6f);
    isJuggling = false;
    cheer();
    game().ask(newest, glutton->throat);
}

// ---- The list

void ToyTray::putAway(int id) {
    auto button = copy(toyButton, scrollContent)->get<ListedToy>();
    button->id = id;
    showWhole(button->image, game().allToySprites.at(id), inList);
    if (auto place = freePlace(); isAtHome && place) stand(button, place);
    if (GameManager::instance->gameData.isPresentInScene.at(id)) mark(id, false);
}

void ListedToy::tapped() {
    area()->takeOut(id, position());
    destroy();
}

void ToyTray::frame() {
    auto& balloon = game().toyBalloon;
    bool isAnyThere = !scrollContent->children().empty() && !(balloon && balloon->object().isShown());
    scrollView->setShown(isAnyThere);
    showButton->setShown(isAnyThere && !isListShown);
    bool isWorldTouched = isPointerPressed() && !isPointerOverInterface() && !GameManager::instance->disableClickOnScreen;
    if (isWorldTouched && isListShown) slideList(false);
}

void ToyTray::itemScrollViewUpDown() { slideList(!isListShown); }

void ToyTray::slideList(bool isShown) {
    constexpr float outOfView = 3;
    isListShown = isShown;
    motion::stopAll(scrollView);
    moveLocal(scrollView, isShown ? listHome : listHome + Vec2{0, outOfView}, 0.5f);
}

}  // namespace toy_store
