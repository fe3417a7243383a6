#include "games/arcade/gold_mine/gold_mine.h"

#include "core/drag/joins_in.h"
#include "core/helpers/draw.h"
#include "core/helpers/small_hands.h"
#include "core/scene_components/screen.h"
#include "core/sound_manager/sound_manager.h"
#include "engine/camera.h"

namespace gold_mine {

constexpr float secondArea = 23;
constexpr int intoCart = 185;  ///< orders, from the earth to between Tuvo and the front of his cart
constexpr int usual = 3;       ///< kinds that every play has

// ---- Hook, lanterns and wheels

void GoldMineHook::contactStays(Collider& other) {
    if (auto thing = other.get<MineFind>()) GoldMineGame::instance->objectCollision(thing);
}

void GoldMineLantern::pressed() {
    auto& game = *GoldMineGame::instance;
    if (game.isTravelling) return;  // one put out now would be left behind
    game.isLanternTap = true;
    game.after(0.3f, [&game] { game.isLanternTap = false; });
    play(game.lightSound, {.overlaps = true});
    light(isOut);
    game.lanternTapCount += isOut ? 1 : -1;
    game.checkDarkness();
}

void GoldMineLantern::light(bool isLit) {
    isOut = !isLit;
    get<Sprite>()->picture = isLit ? lit : off;
    punchTurn(this, 14, 0.8f);
}

void WheelRotate::frame() {
    constexpr float radius = 0.36f;
    float x = position().x;
    object().setLocalTurn(object().localTurn() - (x - std::exchange(last, x)) / radius * 57.3f);
}

// ---- The opening

void GoldMineGame::started() {
    beginGame();
    onNewShape.listen(this, &GoldMineGame::spreadAnew);
    counts.assign(finds.size(), 0);
    kinds = {0, 1, 2};
    for (int extra : draw(static_cast<int>(finds.size()) - usual, 2)) kinds.push_back(usual + extra);
    run(opening());
}

Routine GoldMineGame::opening() {
    play(helloSound);
    introCart->getBelow<Figure>()->get<Animator>()->play("greet");
    co_await seconds(0.8f);
    play(cartSound, {.loops = true});
    scaleTo(introCart, 0.42f, 1.8f).ease(Ease::quadIn);
    co_await move(introCart, firstBackGround->child("Entrance")->position(), 1.8f).ease(Ease::quadIn);
    hush(cartSound);
    play(moveSound);
    co_await iris->close(0.7f);
    firstBackGround->hide();
    secondBackground->show();
    makeCollectableObject();
    play(moveSound);
    co_await iris->open(0.7f).ease(Ease::quadIn);
    run(rollIn());
}

Routine GoldMineGame::rollIn() {
    cartMain->show();
    float y = cartMain->position().y;
    cartMain->setPosition({mainCamera()->view().min.x - 3, y});
    play(cartSound, {.loops = true});
    co_await move(cartMain, {0, y}, 2).ease(Ease::quadOut);
    hush(cartSound);
    co_await dropClock();
    rest = 4;
}

Routine GoldMineGame::dropClock() {
    fillBar->fill = 1;
    fillBarObject->show();
    Vec2 place = fillBarObject->localPosition();
    fillBarObject->setLocalPosition(place + Vec2{0, 3});
    play(moveSound);
    co_await moveLocal(fillBarObject, place, 0.4f).ease(Ease::backOut);
    play(clockSound);
    shake(fillBarObject, {0.12f, 0.12f}, 0.5f);
    isHookMoving = collided = wasWarned = isTravelling = false;
    progress = true;
}

void GoldMineGame::makeCollectableObject() {
    bool isSecond = randomInt(0, 2);
    for (auto* spots : {isSecond ? &spots2 : &spots1, isSecond ? &spots3 : &spots4})
        for (Vec2 spot : *spots) grow(spot);
}

/// A wide screen shows more of the earth, so things lie further apart, as far as the hook reaches.
Vec2 GoldMineGame::spread(Vec2 spot) const {
    constexpr float tablet = 20 / 3.f, slant = 1.2f;  // half of its view; how far aside the hook gets with each step down
    float middle = spot.x > secondArea / 2 ? secondArea : 0, aside = spot.x - middle;
    float most = std::max(std::abs(aside), (1 - spot.y) * slant);
    float further = std::min(std::abs(aside) * mainCamera()->view().size().x / 2 / tablet, most);
    return {middle + (aside < 0 ? -further : further), spot.y};
}

void GoldMineGame::grow(Vec2 spot) {
    auto thing = copyAt(findTemplate, spread(spot), secondBackground)->get<MineFind>();
    float size = randomOf(objSize);
    thing->kind = randomOf(kinds);
    thing->weight = finds[thing->kind].weight * size;
    thing->spot = spot;
    thing->get<Sprite>()->picture = finds[thing->kind].picture;
    thing->object().setLocalScale(0);
    scaleTo(thing, size, 0.7f).ease(Ease::backOut);
}

/// What lies in the earth is in view on a folded screen, too.
void GoldMineGame::spreadAnew() {
    for (auto& thing : findAll<MineFind>())
        if (!thing->isRat && thing->object().parent() == secondBackground) thing->setPosition(spread(thing->spot));
}

// ---- The hook

void GoldMineGame::frame() {
    if (progress) {
        fillBar->fill = std::max(0.f, left() - frameSeconds() / partSeconds);
        if (left() < 0.1f && !std::exchange(wasWarned, true)) {
            play(clockSound);
            shake(fillBarObject, {0.12f, 0.12f}, 0.5f);
        }
        if (left() == 0) {
            progress = false;
            moveLocal(fillBarObject, fillBarObject->localPosition() + Vec2{0, 3}, 0.5f).after(0.5f);
            play(moveSound, {.delay = 0.5f});
            if (!isHookMoving) endPart();  // else it waits for one more catch
        }
    }
    constexpr float patience = 5;
    rest = isHookMoving ? 0 : rest + frameSeconds();
    pointer->setShown(rest > patience);
    if (isTappedAnywhere() && !isHookMoving && !isLanternTap && !isPointerOverInterface()) shot = run(shoot());
}

/// Where the way of the hook meets the ground or the side of the area.
Vec2 GoldMineGame::endOfShot() const {
    constexpr float ground = -4.6f;
    Vec2 from = rope->top()->position(), way = (rope->hook()->position() - from).direction();
    Rect view = mainCamera()->view();
    float length = (ground - from.y) / way.y;
    if (way.x != 0) length = std::min(length, ((way.x > 0 ? view.max.x : view.min.x) - from.x) / way.x);
    return from + way * length;
}

Routine GoldMineGame::shoot() {
    constexpr float speed = 8;
    isHookMoving = true;
    play(ropeSound, {.loops = true});
    Vec2 end = endOfShot();
    co_await rope->shootTo(end, distance(end, rope->hook()->position()) / speed);
    co_await rope->comeBack(1);
    hush(ropeSound);
    isHookMoving = false;
}

void GoldMineGame::objectCollision(Ref<MineFind> thing) {
    if (!isHookMoving || std::exchange(collided, true)) return;
    shot.stop();
    run(reel(thing));
}

Routine GoldMineGame::reel(Ref<MineFind> thing) {
    constexpr float ratWeight = 4, heavy = 2;
    play(collisionSound);
    thing->get<Collider>()->setOn(false);
    motion::stopAll(thing);
    if (!thing->isRat) counts[thing->kind]++;
    float speed = rope->stretch() / 7 + (thing->isRat ? ratWeight * 0.5f : thing->weight);
    thing->object().setParent(rope->hook());
    shiftOrder(thing, intoCart);
    moveLocal(thing, {0, -0.75f}, 0.12f);
    mainCartTuvo->get<Animator>()->play(speed > heavy ? "heave" : "reel_in");
    if (speed > heavy) play(groan);
    co_await rope->comeBack(speed * 1.5f);
    hush(ropeSound);
    auto& places = firstPartComplete ? secondCartPlaces : firstCartPlaces;
    auto place = randomOf(places);
    thing->object().setParent(place);
    turnTo(thing, 0, 0.3f);
    play(jumpSound);
    constexpr float loaded = 0.36f;
    if (!thing->isRat) scaleTo(thing, loaded, 0.5f);
    co_await jump(thing, place->position(), firstPartComplete ? 0.8f : 0.5f, 1, 0.5f);
    play(dropSound);
    auto tuvo = mainCartTuvo->get<Animator>();
    if (thing->isRat) {
        grow(thing->spot);
        run(ratExit(thing));
        co_return;
    }
    tuvo->play(finds[thing->kind].isTreasure ? "happy" : "idle");
    if (finds[thing->kind].isTreasure) play(tuvoHappySound);
    cartObj.push_back(thing);
    after(2, [this, spot = thing->spot] { replace(spot); });
    checkTimeAndStarTransition();
}

/// Each free spot gets something of its own.
void GoldMineGame::replace(Vec2 spot) { randomInt(0, 2) ? void(run(makeRat(spot))) : grow(spot); }

// ---- Rats

Routine GoldMineGame::makeRat(Vec2 spot) {
    Rect view = mainCamera()->view();
    bool isFromLeft = randomInt(0, 2);
    constexpr float outside = 1.5f;
    auto rat = copyAt(ratTemplate, {isFromLeft ? view.min.x - outside : view.max.x + outside, spot.y - 0.5f}, secondBackground)
                   ->get<MineFind>();
    rat->spot = spot;
    rat->object().setLocalScale(rat->object().localScale() * Vec2{isFromLeft ? 1.f : -1.f, 1});
    rat->get<Collider>()->setOn(false);
    play(ratSounds);
    rat->get<Animator>()->play("run");
    co_await move(rat, spread(spot) - Vec2{0, 0.5f}, 3).ease(Ease::linear);
    rat->get<Animator>()->play("eat");
    rat->get<Collider>()->setOn(true);
}

/// It tips its hat, takes what lies deepest in the cart and is off.
Routine GoldMineGame::ratExit(Ref<MineFind> rat) {
    play(ratEscapeSound);
    rat->get<Animator>()->play("tip the hat");
    co_await seconds(1.5f);
    mainCartTuvo->get<Animator>()->play("sad");
    play(tuvoSadSound);
    rat->object().setParent(secondBackground);
    float way = rat->object().scale().x >= 0 ? 1 : -1;
    Vec2 ground = rat->position() + Vec2{way * 3, -3};
    steal(ground.x);
    co_await jump(rat, ground, 1.5f, 1, 1).ease(Ease::linear);
    rat->get<Animator>()->play("run");
    play(moveSound);
    Rect view = mainCamera()->view();
    co_await move(rat, {way > 0 ? view.max.x + 2 : view.min.x - 2, ground.y}, 1.6f).ease(Ease::linear);
    rat->destroy();
    checkTimeAndStarTransition();
}

void GoldMineGame::steal(float x) {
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

void GoldMineGame::checkDarkness() {
    constexpr float darkness[] = {0, 0.5f, 1};
    fade(darkOverlay, darkness[std::clamp(lanternTapCount, 0, 2)], 0.5f);
}

// ---- Parts

void GoldMineGame::checkTimeAndStarTransition() {
    if (left() == 0) return endPart();
    isHookMoving = collided = false;
}

void GoldMineGame::endPart() {
    isHookMoving = collided = isTravelling = true;
    lanternTapCount = 0;
    for (auto& one : lanterns)
        if (one->isOut) one->light(true);
    fade(darkOverlay, 0, 0.5f);
    after(0.4f, [this] { run(firstPartComplete ? gameEnd() : secondPartStart()); });
}

Routine GoldMineGame::secondPartStart() {
    // A second car for the second part; what is in the first one is safe from now on.
    Vec2 coupled = cart2ndBogie->localPosition();
    cart2ndBogie->setLocalPosition(coupled - Vec2{14, 0});
    cart2ndBogie->show();
    play(cartSound, {.loops = true});
    co_await moveLocal(cart2ndBogie, coupled, 0.8f).ease(Ease::quadOut);
    cartObj.clear();
    play(cartClashSound);
    shake(&mainCamera()->object(), {0.15f, 0.15f}, 0.2f);
    float y = cartMain->position().y;
    co_await move(cartMain, {0.8f, y}, 0.3f);
    move(&mainCamera()->object(), {secondArea, 0}, 2).ease(Ease::sineInOut);
    co_await move(cartMain, {secondArea, y}, 2).ease(Ease::sineInOut);
    hush(cartSound);
    firstPartComplete = true;
    fillBarObject->setLocalPosition(fillBarObject->localPosition() - Vec2{0, 3});
    co_await dropClock();
}

Routine GoldMineGame::gameEnd() {
    pointer->hide();
    play(cartSound, {.loops = true});
    float y = cartMain->position().y;
    move(cartMain, {mainCamera()->view().max.x + 6, y}, 2).ease(Ease::quadIn);
    co_await seconds(0.9f);
    co_await comeOut();
    hush(cartSound);
    run(showPopUp());
}

/// The way of the opening, back into the sun.
Routine GoldMineGame::comeOut() {
    iris->setPosition(mainCartTuvo->faceArea().middle());
    co_await iris->close(0.5f);
    secondBackground->hide();
    mainCamera()->object().setPosition({0, 0});
    firstBackGround->show();
    iris->setPosition({0, 0});
    co_await iris->open(0.5f).ease(Ease::quadIn);
    scaleTo(introCart, 1.1f, 1.2f).ease(Ease::quadOut);
    co_await move(introCart, {0, -3.7f}, 1.2f).ease(Ease::quadOut);
}

int GoldMineGame::total() const {
    int sum = 0;
    for (size_t kind = 0; kind < finds.size(); kind++)
        if (finds[kind].isTreasure) sum += counts[kind];
    return sum;
}

Routine GoldMineGame::showPopUp() {
    constexpr int beforeMountain = 450;
    constexpr float loaded = 0.36f, interval = 0.1f;
    shiftOrder(popUp, beforeMountain);
    popUp->show();
    JoinsIn::call();
    popUpTuvo->get<Animator>()->play(total() < 7 ? "sad" : "happy");
    play(total() < 7 ? tuvoSadSound : tuvoHappySound);
    std::vector<int> shown{0, 1, kinds[3], kinds[4]};
    int most = 0;
    for (size_t i = 0; i < shown.size(); i++) {
        auto basket = baskets.at(i);
        basket->thing = finds[shown[i]].picture;
        basket->one->object().setLocalScale(loaded);
        run(basket->fill(counts[shown[i]], interval));
        most = std::max(most, counts[shown[i]]);
    }
    co_await seconds(0.8f + interval * static_cast<float>(most));
    int stars = total() >= 10 ? 3 : total() >= 7 ? 2 : total() >= 4 ? 1 : 0;
    for (int i = 0; i < stars; i++) {
        co_await seconds(0.5f);
        star.at(i)->picture = filledStar;
        if (total() >= 7) popUpTuvo->get<Animator>()->play("happy");
        punchScale(star[i], {0.6f, 0.6f}, 0.5f);
        copyAt(objectTemplate("core/effects/success"), star[i]->object().position(), popUp);
        play(dropSound, {.overlaps = true});
    }
    gameOver();
    popUpTuvo->get<Animator>()->play("dance");  // with those who have come
}

}  // namespace gold_mine
