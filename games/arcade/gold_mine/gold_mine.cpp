#include "games/arcade/gold_mine/gold_mine.h"

#include <functional>

#include "core/drag/joins_in.h"
#include "core/drag/onlooker.h"
#include "core/game_frame/touch_each.h"
#include "core/game_manager/game_manager.h"
#include "core/helpers/draw.h"
#include "core/motion/journey.h"
#include "core/sound_manager/sound_manager.h"
#include "core/sound_manager/sparing.h"
#include "engine/camera.h"
#include "engine/touch.h"

namespace gold_mine {

constexpr float secondArea = 23;
constexpr int intoCart = 180;  ///< orders, from the earth to between the sides of the cart
constexpr int beforeCart = 220;
constexpr int stone = 2, firstExtra = 3;  ///< kinds

// ---- Hook, lanterns and wheels

void GoldMineHook::contactBegan(Collider& other) {
    if (auto thing = other.get<MineFind>()) SceneManagerGoldMine::instance->objectCollision(thing);
}

void GoldMineLantern::pressed() {
    auto& game = *SceneManagerGoldMine::instance;
    if (GameManager::instance->disableClickOnScreen || !game.isMining()) return;  // it would be left behind
    game.isLanternTap = true;
    game.after(0.3f, [&game] { game.isLanternTap = false; });
    play(game.lightSound, {.overlaps = true});
    light(tap);
    game.lanternTapCount += tap ? 1 : -1;
    game.checkDarkness();
}

void GoldMineLantern::light(bool isLit) {
    tap = !isLit;
    get<Sprite>()->picture = isLit ? lit : off;
    punchTurn(this, 14, 0.8f);
}

void WheelRotate::frame() {
    constexpr float radius = 0.36f;
    float x = position().x;
    object().setLocalTurn(object().localTurn() - (x - std::exchange(last, x)) / radius * 57.3f);
}

// ---- The opening

void SceneManagerGoldMine::started() {
    beginGame();
    counts.assign(finds.size(), 0);
    kinds = {0, 1};
    for (int extra : draw(static_cast<int>(finds.size()) - firstExtra, 2)) kinds.push_back(firstExtra + extra);
    run(opening());
}

Routine SceneManagerGoldMine::opening() {
    play(helloSound);
    introCart->getBelow<Figure>()->get<Animator>()->play("goldmine_tuvo_greet");
    co_await seconds(0.5f);
    play(cartSound, {.loops = true});
    scaleTo(introCart, 0.42f, 1.3f).ease(Ease::quadIn);
    co_await move(introCart, firstBackGround->child("Entrance")->position(), 1.3f).ease(Ease::quadIn);
    hush(cartSound);
    iris->show();
    co_await scaleTo(iris, 0, 0.4f);
    firstBackGround->hide();
    secondBackground->show();
    constexpr Vec2 belowHook{0, -2.9f};
    grow(belowHook, kinds[1]);
    co_await scaleTo(iris, 13, 0.5f).ease(Ease::quadIn);
    iris->hide();
    run(rollIn());
}

Routine SceneManagerGoldMine::rollIn() {
    cartMain->show();
    float y = cartMain->position().y;
    cartMain->setPosition({mainCamera()->view().min.x - 3, y});
    play(cartSound, {.loops = true});
    co_await move(cartMain, {0, y}, 1.4f).ease(Ease::quadOut);
    hush(cartSound);
    beginPart();
    callOut();
}

void SceneManagerGoldMine::beginPart() {
    partTime = 0;
    isFriendHidden = false;
    isPartRunning = true;
    isHookMoving = collided = false;
    if (!isUnearthed) showNextMove();
}

// ---- Wishes

/// The newest in the train; it sits next to the bubble.
Ref<Figure> SceneManagerGoldMine::wisher() const {
    for (size_t i = riders.size(); i-- > 0;)
        if (riders[i]->object().isShown()) return riders[i];
    return mainCartTuvo;
}

/// What they wish for wears the crown, and hops until the hook has it.
void SceneManagerGoldMine::callOut() {
    constexpr float interval = 1, height = 0.45f;
    after(interval, &SceneManagerGoldMine::callOut);
    if (!isPartRunning || !isUnearthed) return;
    if (!wished) makeWish();
    if (wished && wished->get<Collider>()->isOn()) jump(wished, wished->position(), height, 1, interval / 2);
}

/// For one of those that can be seen, and something else than before.
void SceneManagerGoldMine::makeWish() {
    std::vector<Ref<MineFind>> there;
    for (auto& thing : findAll<MineFind>())
        if (thing->get<Collider>()->isOn() && !thing->isRat && !thing->isFriend && finds[thing->kind].isTreasure &&
            mainCamera()->view().holds(thing->position()))
            there.push_back(thing);
    auto isNew = [this](auto& thing) { return thing->kind != lastWish; };
    if (std::ranges::any_of(there, isNew)) std::erase_if(there, std::not_fn(isNew));
    if (there.empty()) return;
    wished = randomOf(there);
    lastWish = wished->kind;
    wishedCrown = copy(crown, wished);
    wishedCrown->setLocalPosition(finds[lastWish].head);
    punchScale(wishedCrown, {0.5f, 0.5f}, 0.4f);
}

/// Who has wished for it gets the crown, and all are glad.
void SceneManagerGoldMine::grant() {
    auto glad = wisher();
    wishedCrown->destroy();
    wished = nullptr;
    glad->object().child("Crown")->show();
    copyAt(objectTemplate("core/effects/hearts"), glad->position() + Vec2{0, 1.6f}, &glad->object());
    for (auto& one : {riders[0], riders[1], passenger})
        if (one->object().isShown()) one->get<Animator>()->play("happy");
    play(crackSound, {.overlaps = true});
    makeWish();
}

// ---- What lies in the earth

void SceneManagerGoldMine::unearth() {
    if (std::exchange(isUnearthed, true)) return;
    bool isSecond = randomInt(0, 2);
    bury(isSecond ? spots2 : spots1);
    bury(isSecond ? spots3 : spots4);
    if (isPartRunning) makeWish();
}

/// Stones in the first two, and treasure in the others.
void SceneManagerGoldMine::bury(const std::vector<Vec2>& spots) {
    constexpr size_t stones = 2;
    for (size_t i = 0; i < spots.size(); i++) {
        Vec2 spot = spread(spots[i]);
        hollows.push_back(copyAt(hollow, spot, secondBackground));
        grow(spot, i < stones ? stone : randomOf(kinds));
    }
}

/// A wide screen shows more of the earth, so things lie further apart.
Vec2 SceneManagerGoldMine::spread(Vec2 spot) const {
    constexpr float tablet = 20 / 3.f, widest = 1.4f;  // half of its view; beyond it are those who live here
    float middle = spot.x > secondArea / 2 ? secondArea : 0;
    return {middle + (spot.x - middle) * std::min(mainCamera()->view().max.x / tablet, widest), spot.y};
}

void SceneManagerGoldMine::grow(Vec2 spot, int kind) {
    auto thing = copyAt(findPrefab, spot, secondBackground)->get<MineFind>();
    float size = randomOf(objSize);
    thing->spot = spot;
    thing->kind = kind;
    thing->weight = finds[thing->kind].weight * size;
    thing->get<Sprite>()->picture = finds[thing->kind].picture;
    thing->object().setLocalScale(0);
    scaleTo(thing, size, 0.7f).ease(Ease::backOut);
}

// ---- The hook

/// How much of a part is done.
float SceneManagerGoldMine::partShare() const {
    float filled = static_cast<float>(cartObj.size()) / static_cast<float>(firstCartPos.size());
    return std::min(1.f, std::max(filled, partTime / partSeconds));
}

void SceneManagerGoldMine::frame() {
    if (isPartRunning) {
        partTime += frameSeconds();
        Journey::getAllOn(((firstPartComplete ? 1.f : 0.f) + partShare()) / 2);
        if (partShare() == 1 && !isHookMoving) endPart();
    }
    if (reeling > 0) haul();
    if (!isPointerPressed() || isLanternTap || isPointerOverInterface()) return;
    if (auto aim = touched(); aim && isStone(aim) && isPartRunning)
        knock(aim);
    else if (!isHookMoving)
        shot = run(shoot());
    else if (reeling > 0)
        pull();
}

HelpingHand::Move SceneManagerGoldMine::nextMove() {
    if (isHookMoving) return {};
    std::vector<Ref<Object>> treasures;
    for (auto& thing : findAll<MineFind>()) {
        if (!thing->get<Collider>()->isOn() || thing->isRat || !mainCamera()->view().holds(thing->position())) continue;
        if (thing->isFriend) return {thing, mainCartTuvo};
        if (finds[thing->kind].isTreasure) treasures.push_back(&thing->object());
        if (thing == wished) return {thing, mainCartTuvo};
    }
    auto treasure = help->keepTo(treasures);
    return treasure ? HelpingHand::Move{treasure, mainCartTuvo} : HelpingHand::Move{};
}

/// What hangs on the hook follows a finger that moves up to the cart, heavy things slowly. Without one it is reeled in.
void SceneManagerGoldMine::haul() {
    constexpr float strength = 15, home = 1.7f;
    Vec2 top = rope->top()->position(), hook = rope->hook()->position(), finger = pointer().position();
    bool isPulling = isPointerDown() && distance(finger, top) < distance(hook, top) - 0.1f;
    if (!isPulling) {
        reeling -= frameSeconds();
        if (std::exchange(isHauled, false) && reeling > 0) rope->comeBack(reeling);
        return;
    }
    if (!std::exchange(isHauled, true)) {
        mainCartTuvo->get<Animator>()->play("heave");
        punchScale(cartMain, {0.03f, -0.04f}, 0.2f);
    }
    bool isGiant = giant && giant->object().parent() == rope->hook();
    if (isGiant && distance(hook, top) <= held) {
        reeling -= frameSeconds();
        return;
    }
    Vec2 next = towards(hook, finger, strength / (1 + load) * frameSeconds());
    rope->holdAt(next);
    if (isGiant && distance(next, top) <= held) jerk();
    float before = distance(hook, top) - home, left = distance(next, top) - home;
    reeling = left > 0 ? reeling * left / before : 0;  // whoever lets go has done that part of the work
}

void SceneManagerGoldMine::grip() {
    constexpr float nearer = 0.55f;
    held = distance(rope->hook()->position(), rope->top()->position()) - nearer;
}

/// The earth holds the giant, so it takes several pulls, and everybody helps.
void SceneManagerGoldMine::jerk() {
    play(groan, {.overlaps = true});
    play(collisionSound, {.overlaps = true});
    copyAt(objectTemplate("core/effects/puff"), giant->position() - Vec2{0, 1.4f});
    shake(&mainCamera()->object(), {0.1f, 0.1f}, 0.4f);
    for (auto& one : helpers) punch(one, {0, 0.9f}, 0.6f);
    for (auto& one : {riders[0], riders[1], passenger})
        if (one->object().isShown()) one->get<Animator>()->play("happy");
}

/// Each tap helps to reel it in.
void SceneManagerGoldMine::pull() {
    grip();
    constexpr float shorter = 0.75f, heavy = 0.9f;
    reeling *= isGiantFound ? heavy : shorter;
    rope->comeBack(reeling);
    playApart(AudioClip("boing-small"), 0.25f);
    punchScale(cartMain, {0.03f, -0.04f}, 0.2f);
}

/// What the finger touches; a small one may be beside it a little.
Ref<MineFind> SceneManagerGoldMine::touched() const {
    constexpr float near = 1.5f;
    Ref<MineFind> nearest;
    for (auto& thing : findAll<MineFind>()) {
        float away = distance(thing->position(), pointer().position());
        if (thing->get<Collider>()->isOn() && away < near &&
            (!nearest || away < distance(nearest->position(), pointer().position())))
            nearest = thing;
    }
    return nearest;
}

/// Where the way of the hook meets the ground or the side of the area. It cannot miss the giant.
Vec2 SceneManagerGoldMine::endOfShot() const {
    if (giant) return giant->position();
    constexpr float ground = -4.6f;
    auto aim = touched();
    Vec2 from = rope->top()->position(), way = ((aim ? aim->position() : rope->hook()->position()) - from).direction();
    Rect view = mainCamera()->view();
    float length = (ground - from.y) / way.y;
    if (way.x != 0) length = std::min(length, ((way.x > 0 ? view.max.x : view.min.x) - from.x) / way.x);
    return from + way * length;
}

Routine SceneManagerGoldMine::shoot() {
    constexpr float speed = 14;
    isHookMoving = true;
    play(ropeSound);
    Vec2 end = endOfShot();
    co_await rope->shootTo(end, distance(end, rope->hook()->position()) / speed);
    co_await rope->comeBack(0.5f);
    isHookMoving = false;
}

void SceneManagerGoldMine::objectCollision(Ref<MineFind> thing) {
    if (!isHookMoving || std::exchange(collided, true)) return;
    shot.stop();
    run(isStone(thing) ? strike(thing) : reel(thing));
}

Routine SceneManagerGoldMine::reel(Ref<MineFind> thing) {
    constexpr float ratWeight = 4, heavy = 2;
    play(collisionSound);
    thing->get<Collider>()->setOn(false);
    motion::stopAll(thing);
    if (!thing->isRat && !thing->isFriend) counts[thing->kind]++;
    float speed = rope->stretch() / 7 + (thing->isRat ? ratWeight * 0.5f : thing->weight);
    thing->object().setParent(rope->hook());
    shiftOrder(thing, thing->isFriend || thing == giant ? beforeCart : intoCart);
    float below = magnet->isShown() ? 1.9f : 0.75f;
    moveLocal(thing, {0, -below}, 0.12f);
    mainCartTuvo->get<Animator>()->play(speed > heavy ? "heave" : "goldmine_tuvo_reel_extended");
    if (speed > heavy) play(groan);
    load = thing->weight;
    isHauled = false;
    grip();
    reeling = speed * 0.9f;
    rope->comeBack(reeling);
    if (thing->isFriend && !isGiantFound && !frontCar->isShown()) {
        frontCar->show();
        punchScale(frontCar, {0.2f, 0.2f}, 0.5f);
    }
    auto second = attract(*thing);
    co_await until([this] { return reeling <= 0; });
    co_await rope->comeBack(0.12f);
    Ref<Object> place = freePlace();
    Vec2 landing = place->position();
    if (thing->isFriend) {
        place = seatOfFriend()->object().parent();
        landing = seatOfFriend()->position() + Vec2{0, 0.6f};
    } else if (thing == giant) {  // too large for the cart
        place = cartMain;
        landing = cartMain->position() + Vec2{0, 0.75f};
    }
    thing->object().setParent(place);
    turnTo(thing, 0, 0.3f);
    play(jumpSound);
    if (!thing->isRat) scaleTo(thing, isGiantFound ? 0.5f : 0.4f, 0.5f);
    co_await jump(thing, landing, 0.8f, 1, 0.5f);
    play(dropSound);
    if (thing->isRat) {
        grow(thing->spot, randomOf(kinds));
        run(ratExit(thing));
        co_return;
    }
    if (!isUnearthed)
        unearth();
    else if (!isGiantFound)
        after(2, [this, spot = thing->spot] { replace(spot); });
    if (thing->isFriend) {
        run(free(thing));
        co_return;
    }
    mainCartTuvo->get<Animator>()->play("tuvohappy");
    play(tuvoHappySound);
    cartObj.push_back(thing);
    if (thing == wished) grant();
    if (second) co_await stow(second);
    checkTimeAndStarTransition();
}

Ref<MineFind> SceneManagerGoldMine::attract(const MineFind& first) {
    constexpr Vec2 left{-1, -2}, right{1, -2};
    constexpr float hanging = 0.8f;
    if (!magnet->isShown() || isGiantFound || first.isRat || first.isFriend) return nullptr;
    Ref<MineFind> nearest;
    auto away = [&](auto& thing) { return distance(thing->position(), first.position()); };
    for (auto& thing : findAll<MineFind>())
        if (thing->get<Collider>()->isOn() && !thing->isRat && !thing->isFriend && !isStone(thing) &&
            mainCamera()->view().holds(thing->position()) && (!nearest || away(thing) < away(nearest)))
            nearest = thing;
    if (!nearest) return nullptr;
    counts[nearest->kind]++;
    nearest->get<Collider>()->setOn(false);
    motion::stopAll(nearest);
    nearest->object().setParent(rope->hook());
    shiftOrder(nearest, intoCart);
    play(ropeSound, {.overlaps = true});
    moveLocal(nearest, right, 0.35f).ease(Ease::quadIn);
    moveLocal(first.objectPointer(), left, 0.35f);
    for (auto* one : {nearest->objectPointer(), first.objectPointer()}) scaleTo(one, hanging, 0.35f);
    return nearest;
}

/// What has come along lands behind the first.
Routine SceneManagerGoldMine::stow(Ref<MineFind> thing) {
    auto place = freePlace();
    thing->object().setParent(place);
    turnTo(thing, 0, 0.3f);
    play(jumpSound, {.overlaps = true});
    scaleTo(thing, 0.4f, 0.4f);
    co_await jump(thing, place->position(), 0.8f, 1, 0.4f);
    play(dropSound, {.overlaps = true});
    cartObj.push_back(thing);
    after(2, [this, spot = thing->spot] { replace(spot); });
    if (thing == wished) grant();
}

/// Each thing has its own place, so that the child sees the cart fill.
Ref<Object> SceneManagerGoldMine::freePlace() const {
    auto& places = firstPartComplete || isGiantFound ? secondCartPos : firstCartPos;
    auto free = std::ranges::find_if(places, [](auto& place) { return place->children().empty(); });
    return free == places.end() ? places.back() : *free;
}

// ---- Stones, in which somebody sleeps

bool SceneManagerGoldMine::isStone(Ref<MineFind> thing) const {
    return !thing->isRat && !thing->isFriend && thing->kind == stone;
}

/// Each knock opens one eye, and the third one breaks the stone.
void SceneManagerGoldMine::knock(Ref<MineFind> stone) {
    constexpr int hard = 3;
    play(crackSound, {.overlaps = true});
    copyAt(objectTemplate("core/effects/spark"), pointer().position());
    if (++stone->knocks == hard) return wake(stone);
    auto half = copy(crack, stone);
    half->setLocalPosition({});
    half->setLocalScale({stone->knocks == 1 ? 1.f : -1.f, 1});
    punchTurn(stone, 12, 0.5f);
}

/// The hook breaks it at once, and comes back with nothing.
Routine SceneManagerGoldMine::strike(Ref<MineFind> stone) {
    play(collisionSound);
    wake(stone);
    co_await rope->comeBack(0.5f);
    checkTimeAndStarTransition();
}

/// Whoever has slept in there stays and looks on.
void SceneManagerGoldMine::wake(Ref<MineFind> stone) {
    constexpr Vec2 feet{0, -0.95f};
    counts[stone->kind]++;
    copyAt(objectTemplate("core/effects/puff"), stone->position());
    play(laughSound, {.overlaps = true});
    auto sleeper = copyAt(sleepers.at(woken++ % sleepers.size()), stone->position() + feet, secondBackground);
    stone->destroy();
    helpers.push_back(sleeper);
    Vec2 size = sleeper->localScale();
    sleeper->setLocalScale(size * 0.3f);
    scaleTo(sleeper, size, 0.5f).ease(Ease::backOut);
    jump(sleeper, sleeper->position(), 1.2f, 1, 0.6f);
}

/// They come to the giant from both sides, and it is lighter for each of them.
void SceneManagerGoldMine::callHelpers() {
    constexpr float beside = 3.6f, floor = -4.55f, lighter = 0.8f;
    std::ranges::sort(helpers, {}, [](auto& one) { return one->position().x; });
    float side = -beside;
    for (auto& one : helpers) {
        jump(one, {mainCamera()->position().x + side, floor}, 1, 2, 0.8f);
        side = -side;
        giant->weight *= lighter;
    }
}

/// The amber breaks, and the friend comes along.
Routine SceneManagerGoldMine::free(Ref<MineFind> amber) {
    copyAt(objectTemplate("core/effects/success"), amber->position());
    play(crackSound);
    amber->destroy();
    auto freed = seatOfFriend();
    freed->object().show();
    freed->get<Animator>()->play("happy");
    mainCartTuvo->get<Animator>()->play("tuvohappy");
    play(tuvoHappySound);
    co_await seconds(isGiantFound ? 1 : 0.4f);
    checkTimeAndStarTransition();
}

Ref<Figure> SceneManagerGoldMine::seatOfFriend() const { return isGiantFound ? passenger : riders.at(firstPartComplete); }

void SceneManagerGoldMine::hideFriend(Vec2 spot) {
    isFriendHidden = true;
    auto hidden = copyAt(littleFriends.at(firstPartComplete), spot, secondBackground);
    hidden->get<MineFind>()->spot = spot;
    hidden->setLocalScale(0);
    scaleTo(hidden, 1, 0.7f).ease(Ease::backOut);
    help->hurry();
}

/// Each free spot gets something of its own. One rat at a time, or too little else is left to catch.
void SceneManagerGoldMine::replace(Vec2 spot) {
    if (isGiantFound) return;
    if (!isFriendHidden) return hideFriend(spot);
    bool isRatThere = std::ranges::any_of(findAll<MineFind>(), [](auto& thing) { return thing->isRat; });
    if (!isRatThere && randomInt(0, 2))
        run(instantiateRat(spot));
    else
        grow(spot, randomOf(kinds));
}

// ---- Rats

Routine SceneManagerGoldMine::instantiateRat(Vec2 spot) {
    Rect view = mainCamera()->view();
    bool isFromLeft = randomInt(0, 2);
    constexpr float outside = 1.5f;
    auto rat = copyAt(ratPrefab, {isFromLeft ? view.min.x - outside : view.max.x + outside, spot.y - 0.5f}, secondBackground)
                   ->get<MineFind>();
    rat->spot = spot;
    rat->object().setLocalScale(rat->object().localScale() * Vec2{isFromLeft ? 1.f : -1.f, 1});
    rat->get<Collider>()->setOn(false);
    play(ratSounds);
    rat->get<Animator>()->play("run");
    co_await move(rat, {spot.x, spot.y - 0.5f}, 3).ease(Ease::linear);
    rat->get<Animator>()->play("eat");
    rat->get<Collider>()->setOn(!isGiantFound);
}

/// It tips its hat, takes what lies deepest in the cart and is off.
Routine SceneManagerGoldMine::ratExit(Ref<MineFind> rat) {
    play(ratEscapeSound);
    rat->get<Animator>()->play("tip the hat");
    co_await seconds(1.5f);
    mainCartTuvo->get<Animator>()->play("tuvosad");
    play(tuvoSadSound);
    rat->object().setParent(secondBackground);
    float way = rat->object().scale().x >= 0 ? 1 : -1;
    Vec2 ground = rat->position() + Vec2{way * 3, -3};
    steal(ground.x);
    checkTimeAndStarTransition();
    co_await jump(rat, ground, 1.5f, 1, 1).ease(Ease::linear);
    rat->get<Animator>()->play("run");
    Rect view = mainCamera()->view();
    co_await move(rat, {way > 0 ? view.max.x + 2 : view.min.x - 2, ground.y}, 1.6f).ease(Ease::linear);
    rat->destroy();
}

void SceneManagerGoldMine::steal(float x) {
    for (float aside : {1.f, -2.f}) {
        if (cartObj.empty()) return;
        auto loot = cartObj.front();
        cartObj.erase(cartObj.begin());
        counts[loot->kind]--;
        shiftOrder(loot, 200);
        jump(loot, {x + aside, -7}, 3, 1, 1.6f).ease(Ease::linear).then([loot] { loot->destroy(); });
    }
}

// ---- Lanterns

void SceneManagerGoldMine::checkDarkness() {
    constexpr float darkness[] = {0, 0.5f, 1};
    fade(darkOverlay, darkness[std::clamp(lanternTapCount, 0, 2)], 0.5f);
}

// ---- Parts

void SceneManagerGoldMine::checkTimeAndStarTransition() {
    if (isGiantFound || partShare() == 1) return endPart();
    isHookMoving = collided = false;
}

void SceneManagerGoldMine::endPart() {
    isPartRunning = false;
    wished = nullptr;
    isHookMoving = collided = true;
    after(0.4f, [this] { run(!isGiantFound ? findGiant() : firstPartComplete ? gameEnd() : secondPartStart()); });
}

/// After each part something comes up that nobody can miss and that takes many taps to lift.
Routine SceneManagerGoldMine::findGiant() {
    constexpr float deep = -4.1f;  // only its top looks out of the ground
    isGiantFound = true;
    for (auto& thing : findAll<MineFind>())
        if (thing->object().parent() == secondBackground && mainCamera()->view().holds(thing->position())) {
            thing->get<Collider>()->setOn(false);
            if (!thing->isRat) motion::stopAll(thing);  // it may still be growing
            scaleTo(thing, 0, 0.4f);
        }
    for (auto& one : hollows) one->hide();
    fossils.at(firstPartComplete)->show();
    if (!firstPartComplete) run(couple());
    play(cartClashSound);
    shake(&mainCamera()->object(), {0.15f, 0.15f}, 0.7f);
    co_await seconds(0.3f);
    Vec2 place{mainCamera()->position().x, deep};
    giant = copyAt(firstPartComplete ? giantFind : friendInAmber, place, secondBackground)->get<MineFind>();
    giant->kind = 1;
    giant->object().setLocalScale(0);
    callHelpers();
    copyAt(objectTemplate("core/effects/success"), place);
    mainCartTuvo->get<Animator>()->play("tuvohappy");
    play(tuvoHappySound);
    co_await scaleTo(giant, 1, 0.6f).ease(Ease::backOut);
    isHookMoving = collided = false;
    help->hurry();
}

/// A second car, for the friend and for the second part.
Routine SceneManagerGoldMine::couple() {
    Vec2 coupled = cart2ndBogie->localPosition();
    cart2ndBogie->setLocalPosition(coupled - Vec2{10, 0});
    cart2ndBogie->show();
    play(cartSound, {.loops = true});
    co_await moveLocal(cart2ndBogie, coupled, 0.8f).ease(Ease::quadOut);
    hush(cartSound);
}

Routine SceneManagerGoldMine::secondPartStart() {
    constexpr float journey = 2.4f;
    isGiantFound = false;
    firstPartComplete = true;
    helpers.clear();
    magnet->show();
    rope->hook()->get<Sprite>()->setOn(false);
    cartObj.clear();  // what is in the first car is safe from now on
    lanternTapCount = 0;
    for (auto& one : lanterns)
        if (one->tap) one->light(true);
    fade(darkOverlay, 0, 1);
    play(cartSound, {.loops = true});
    move(&mainCamera()->object(), {secondArea, 0}, journey).ease(Ease::sineInOut);
    co_await move(cartMain, {secondArea, cartMain->position().y}, journey).ease(Ease::sineInOut);
    hush(cartSound);
    beginPart();
}

Routine SceneManagerGoldMine::gameEnd() {
    play(cartSound, {.loops = true});
    float y = cartMain->position().y;
    co_await move(cartMain, {mainCamera()->view().max.x + 7, y}, 1.3f).ease(Ease::quadIn);
    co_await comeOut();
    hush(cartSound);
    run(showPopUp());
}

/// The way of the opening, back into the sun.
Routine SceneManagerGoldMine::comeOut() {
    iris->setPosition(mainCamera()->position());
    iris->show();
    co_await scaleTo(iris, 0, 0.5f);
    secondBackground->hide();
    mainCamera()->object().setPosition({0, 0});
    firstBackGround->show();
    prize->show();
    popUpTuvo->object().child("Crown")->show();
    iris->setPosition({0, 0});
    co_await scaleTo(iris, 13, 0.5f).ease(Ease::quadIn);
    iris->hide();
    scaleTo(introCart, 1.1f, 1.2f).ease(Ease::quadOut);
    co_await move(introCart, {0, -3.7f}, 1.2f).ease(Ease::quadOut);
}

int SceneManagerGoldMine::total() const {
    int sum = 0;
    for (size_t kind = 0; kind < finds.size(); kind++)
        if (finds[kind].isTreasure) sum += counts[kind];
    return sum;
}

Routine SceneManagerGoldMine::showPopUp() {
    constexpr int beforeMountain = 450;
    constexpr float loaded = 0.36f, interval = 0.13f;
    shiftOrder(popUp, beforeMountain);
    popUp->show();
    JoinsIn::call();
    popUpTuvo->get<Animator>()->play(total() < 7 ? "tuvosad" : "tuvohappy");
    play(total() < 7 ? tuvoSadSound : tuvoHappySound);
    int most = 0;
    for (size_t i = 0; i < kinds.size(); i++) {
        auto basket = baskets.at(i);
        basket->thing = finds[kinds[i]].picture;
        basket->one->object().setLocalScale(loaded);
        run(basket->fill(counts[kinds[i]], interval));
        most = std::max(most, counts[kinds[i]]);
    }
    co_await seconds(0.8f + interval * static_cast<float>(most));
    co_await giveStars();
    if (total() >= 4) cheerAll();
    co_await seconds(2.2f);
    gameOver();
}

/// The child touches the giant diamond, and each time it lets a star and a rain of treasure fly.
Routine SceneManagerGoldMine::giveStars() {
    int stars = total() >= 10 ? 3 : total() >= 7 ? 2 : total() >= 4 ? 1 : 0;
    std::vector<Ref<Object>> diamond{prize};
    for (int i = 0; i < stars; i++) {
        std::function<void(Ref<Object>)> answer = [this](Ref<Object>) { play(crackSound, {.overlaps = true}); };
        co_await get<TouchEach>()->go(diamond, answer);
        punchScale(prize, {0.35f, 0.35f}, 0.5f);
        star.at(i)->picture = filledStar;
        if (total() >= 7) popUpTuvo->get<Animator>()->play("tuvohappy");
        punchScale(star[i], {0.6f, 0.6f}, 0.5f);
        copyAt(objectTemplate("core/effects/success"), star[i]->object().position(), popUp);
        copyAt(fountain, introCart->position() + Vec2{0, 2}, popUp);
        play(dropSound, {.overlaps = true});
        co_await seconds(0.4f);
    }
}

}  // namespace gold_mine
