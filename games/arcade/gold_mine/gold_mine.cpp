#include "games/arcade/gold_mine/gold_mine.h"

#include <array>

#include "core/drag/joins_in.h"
#include "core/helpers/draw.h"
#include "core/helpers/small_hands.h"
#include "core/scene_components/screen.h"
#include "core/sound_manager/sound_manager.h"
#include "engine/camera.h"

namespace gold_mine {

constexpr float secondArea = 23;
constexpr float loaded = 0.36f;   // the size of finds in cars and baskets
constexpr int beforeTrain = 250;  // orders, from the earth
constexpr int intoCar = 65;       // orders back from there, to between Tuvo and the front of his car

static bool isInSecondArea(Vec2 place) { return place.x > secondArea / 2; }

// ---- Hook, lanterns and wheels

void GoldMineHook::contactStays(Collider& other) {
    if (auto thing = other.get<MineFind>()) GoldMineGame::instance->bring(thing);
}

void GoldMineLantern::pressed() {
    auto& game = *GoldMineGame::instance;
    game.isLanternTap = true;
    game.after(0.3f, [&game] { game.isLanternTap = false; });
    play(game.lightSound, {.overlaps = true});
    isOut = !isOut;
    get<Sprite>()->picture = isOut ? off : lit;
    punchTurn(this, 14, 0.8f);
    game.dim();
}

void WheelRotate::frame() {
    constexpr float radius = 0.36f;
    float x = position().x;
    object().setLocalTurn(object().localTurn() - (x - std::exchange(last, x)) / radius * 57.3f);
}

// ---- The opening

void GoldMineGame::started() {
    constexpr int usual = 3;  // kinds that every play has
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
    co_await move(introCart, outside->child("Entrance")->position(), 1.8f).ease(Ease::quadIn);
    hush(cartSound);
    play(moveSound);
    co_await iris->close(0.7f);
    outside->hide();
    mine->show();
    for (Vec2 spot : randomInt(0, 2) ? spots : otherSpots) grow(spot);
    play(moveSound);
    co_await iris->open(0.7f).ease(Ease::quadIn);
    train->show();
    Vec2 place = train->position();
    train->setPosition({mainCamera()->view().min.x - 3, place.y});
    play(cartSound, {.loops = true});
    co_await move(train, place, 2).ease(Ease::quadOut);
    hush(cartSound);
    co_await dropClock();
}

// ---- What the earth hides

/// A wide screen shows more of the earth, so things lie further apart, as far as the hook reaches. Rats stand on their feet.
Vec2 GoldMineGame::placeOf(const MineFind& thing) const {
    constexpr float tablet = 20 / 3.f, slant = 1.2f;  // half of its view; how far aside the hook gets with each step down
    Vec2 spot = thing.spot;
    float middle = isInSecondArea(spot) ? secondArea : 0, aside = spot.x - middle;
    float most = std::max(std::abs(aside), (1 - spot.y) * slant);
    float further = std::min(std::abs(aside) * mainCamera()->view().size().x / 2 / tablet, most);
    return {middle + (aside < 0 ? -further : further), thing.isRat ? spot.y - 0.5f : spot.y};
}

void GoldMineGame::grow(Vec2 spot) {
    auto thing = copyAt(findTemplate, {}, mine)->get<MineFind>();
    float size = randomOf(sizes);
    thing->kind = randomOf(kinds);
    thing->weight = finds[thing->kind].weight * size;
    thing->spot = spot;
    thing->setPosition(placeOf(*thing));
    thing->get<Sprite>()->picture = finds[thing->kind].picture;
    thing->object().setLocalScale(0);
    scaleTo(thing, size, 0.7f).ease(Ease::backOut);
}

/// It runs in from either side, and has its cheese where a find was.
Routine GoldMineGame::sendRat(Vec2 spot) {
    constexpr float outside = 1.5f;
    Rect view = mainCamera()->view();
    bool isFromLeft = randomInt(0, 2);
    auto rat = copyAt(ratTemplate, {}, mine)->get<MineFind>();
    rat->spot = spot;
    Vec2 place = placeOf(*rat);
    rat->setPosition({isFromLeft ? view.min.x - outside : view.max.x + outside, place.y});
    rat->object().setLocalScale({isFromLeft ? 1.f : -1.f, 1});
    rat->get<Collider>()->setOn(false);
    play(ratSounds);
    rat->get<Animator>()->play("run");
    co_await move(rat, place, 3).ease(Ease::linear);
    rat->get<Animator>()->play("eat");
    rat->get<Collider>()->setOn(true);
}

/// What waits in the earth is in view on a folded screen, too.
void GoldMineGame::spreadAnew() {
    for (auto& thing : findAll<MineFind>())
        if (thing->get<Collider>()->isOn()) thing->setPosition(placeOf(*thing));
}

/// Each lantern that is out where the train is takes half of the light.
void GoldMineGame::dim() {
    auto isMissing = [&](auto& one) { return one->isOut && isInSecondArea(one->position()) == isSecondPart; };
    fade(darkness, 0.5f * static_cast<float>(std::ranges::count_if(lanterns, isMissing)), 0.5f);
}

// ---- The clock

Routine GoldMineGame::dropClock() {
    timeLeft->fill = 1;
    play(moveSound);
    co_await moveBy(clock, {0, -3}, 0.4f).ease(Ease::backOut);
    ringClock();
    isClockRunning = true;
    wasWarned = false;
    hook = Hook::swinging;
}

void GoldMineGame::ringClock() {
    play(clockSound);
    shake(clock, {0.12f, 0.12f}, 0.5f);
}

void GoldMineGame::runClock() {
    timeLeft->fill = std::max(0.f, timeLeft->fill - frameSeconds() / partSeconds);
    if (timeLeft->fill < 0.1f && !std::exchange(wasWarned, true)) ringClock();
    if (timeLeft->fill > 0) return;
    isClockRunning = false;
    ringClock();
    moveBy(clock, {0, 3}, 0.5f).after(0.5f);
    play(moveSound, {.delay = 0.5f});
    if (hook == Hook::swinging) endPart();  // else it waits for one more catch
}

// ---- The hook

void GoldMineGame::frame() {
    if (isClockRunning) runClock();
    if (isTappedAnywhere() && hook == Hook::swinging && !isLanternTap && !isPointerOverInterface()) shot = run(shoot());
}

HelpingHand::Move GoldMineGame::nextMove() {
    if (hook != Hook::swinging) return {};
    return {rope->hook(), nullptr};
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
    hook = Hook::shot;
    play(ropeSound, {.loops = true});
    Vec2 end = endOfShot();
    co_await rope->shootTo(end, distance(end, rope->hook()->position()) / speed);
    co_await rope->comeBack(1);
    hush(ropeSound);
    hook = Hook::swinging;
}

void GoldMineGame::bring(Ref<MineFind> thing) {
    if (hook != Hook::shot) return;
    hook = Hook::loaded;
    shot.stop();
    play(collisionSound);
    thing->get<Collider>()->setOn(false);
    motion::stopAll(thing);
    if (!thing->isRat) counts[thing->kind]++;
    run(reelIn(thing));
}

/// What is heavy or far away takes longer.
Routine GoldMineGame::reelIn(Ref<MineFind> thing) {
    constexpr float heavy = 2;
    float effort = rope->stretch() / 7 + thing->weight;
    thing->object().setParent(rope->hook());
    shiftOrder(thing, beforeTrain);
    moveLocal(thing, {0, -0.75f}, 0.12f);
    tuvo->get<Animator>()->play(effort > heavy ? "heave" : "reel_in");
    if (effort > heavy) play(groan);
    co_await rope->comeBack(effort * 1.5f);
    hush(ropeSound);
    co_await putIntoCar(thing);
    if (thing->isRat)
        co_await robTrain(thing);
    else
        keep(thing);
}

Routine GoldMineGame::putIntoCar(Ref<MineFind> thing) {
    auto place = randomOf(isSecondPart ? secondCarPlaces : firstCarPlaces);
    thing->object().setParent(place);
    turnTo(thing, 0, 0.3f);
    if (!thing->isRat) scaleTo(thing, loaded, 0.5f);
    play(jumpSound);
    after(0.35f, [thing] { shiftOrder(thing, -intoCar); });  // it is above the rim
    co_await jump(thing, place->position(), 2, 1, 0.5f);
    play(dropSound);
}

void GoldMineGame::keep(Ref<MineFind> thing) {
    bool isTreasure = finds[thing->kind].isTreasure;
    tuvo->get<Animator>()->play(isTreasure ? "happy" : "idle");
    if (isTreasure) play(tuvoHappySound);
    newLoot.push_back(thing);
    after(2, [this, spot = thing->spot] { replace(spot); });
    swingOn();
}

/// Unless Tuvo has left the mine, by something new or by a rat.
void GoldMineGame::replace(Vec2 spot) {
    if (!mine->isShown()) return;
    randomInt(0, 2) ? void(run(sendRat(spot))) : grow(spot);
}

/// The rat tips its hat, takes what lies deepest in the car and is off.
Routine GoldMineGame::robTrain(Ref<MineFind> rat) {
    grow(rat->spot);
    play(ratEscapeSound);
    rat->get<Animator>()->play("tip the hat");
    co_await seconds(1.5f);
    tuvo->get<Animator>()->play("sad");
    play(tuvoSadSound);
    rat->object().setParent(mine);
    shiftOrder(rat, intoCar);
    float way = rat->object().scale().x >= 0 ? 1 : -1;
    Vec2 ground = rat->position() + Vec2{way * 3, -3};
    steal(ground.x);
    co_await jump(rat, ground, 1.5f, 1, 1).ease(Ease::linear);
    rat->get<Animator>()->play("run");
    play(moveSound);
    Rect view = mainCamera()->view();
    co_await move(rat, {way > 0 ? view.max.x + 2 : view.min.x - 2, ground.y}, 1.6f).ease(Ease::linear);
    rat->destroy();
    swingOn();
}

void GoldMineGame::steal(float x) {
    for (float aside : {1.f, -2.f}) {
        if (newLoot.empty()) return;
        auto loot = newLoot.front();
        newLoot.erase(newLoot.begin());
        counts[loot->kind]--;
        shiftOrder(loot, intoCar);
        jump(loot, {x + aside, -7}, 3, 1, 1.6f).ease(Ease::linear).then([loot] { loot->destroy(); });
    }
}

// ---- Parts

void GoldMineGame::swingOn() {
    if (timeLeft->fill == 0) return endPart();
    hook = Hook::swinging;
}

void GoldMineGame::endPart() {
    hook = Hook::still;
    after(0.4f, [this] { run(isSecondPart ? endGame() : goToSecondPart()); });
}

/// With a second car; what is in the first one is safe from now on.
Routine GoldMineGame::goToSecondPart() {
    Vec2 coupled = secondCar->localPosition();
    secondCar->setLocalPosition(coupled - Vec2{14, 0});
    secondCar->show();
    play(cartSound, {.loops = true});
    co_await moveLocal(secondCar, coupled, 0.8f).ease(Ease::quadOut);
    newLoot.clear();
    play(cartClashSound);
    shake(&mainCamera()->object(), {0.15f, 0.15f}, 0.2f);
    float y = train->position().y;
    co_await move(train, {0.8f, y}, 0.3f);
    isSecondPart = true;
    dim();
    move(&mainCamera()->object(), {secondArea, 0}, 2).ease(Ease::sineInOut);
    co_await move(train, {secondArea, y}, 2).ease(Ease::sineInOut);
    hush(cartSound);
    co_await dropClock();
}

Routine GoldMineGame::endGame() {
    play(cartSound, {.loops = true});
    moveBy(train, {mainCamera()->view().size().x / 2 + 6, 0}, 2).ease(Ease::quadIn);
    co_await seconds(0.9f);
    co_await comeOut();
    hush(cartSound);
    co_await showResult();
}

/// The way of the opening, back into the sun.
Routine GoldMineGame::comeOut() {
    iris->setPosition(tuvo->faceArea().middle());
    co_await iris->close(0.5f);
    mine->hide();
    mainCamera()->object().setPosition({0, 0});
    outside->show();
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

Routine GoldMineGame::fillBaskets() {
    std::vector<RoutineHandle> fillings;
    for (size_t i = 0; i < baskets.size(); i++) {
        int kind = std::array{0, 1, kinds[3], kinds[4]}.at(i);
        baskets[i]->thing = finds[kind].picture;
        baskets[i]->one->object().setLocalScale(loaded);
        fillings.push_back(run(baskets[i]->fill(counts[kind])));
    }
    for (auto& filling : fillings) co_await filling;
}

Routine GoldMineGame::showResult() {
    constexpr int beforeMountain = 450;
    shiftOrder(result, beforeMountain);
    result->show();
    JoinsIn::call();
    auto greeter = introCart->getBelow<Figure>()->get<Animator>();
    bool isGood = total() >= 7;
    greeter->play(isGood ? "happy" : "sad");
    play(isGood ? tuvoHappySound : tuvoSadSound);
    co_await fillBaskets();
    co_await seconds(0.8f);
    int reached = total() >= 10 ? 3 : isGood ? 2 : total() >= 4 ? 1 : 0;
    for (int i = 0; i < reached; i++) {
        co_await seconds(0.5f);
        stars.at(i)->picture = filledStar;
        if (isGood) greeter->play("happy");
        punchScale(stars[i], {0.6f, 0.6f}, 0.5f);
        copyAt(objectTemplate("core/effects/success"), stars[i]->object().position(), result);
        play(dropSound, {.overlaps = true});
    }
    gameOver();
    greeter->play("dance");  // with those who have come
}

}  // namespace gold_mine
