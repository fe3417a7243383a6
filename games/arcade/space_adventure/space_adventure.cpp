#include "games/arcade/space_adventure/space_adventure.h"

#include <array>
#include <cmath>

#include "core/drag/joins_in.h"
#include "core/game_manager/game_manager.h"
#include "core/helpers/draw.h"
#include "core/helpers/small_hands.h"
#include "core/sound_manager/sound_manager.h"
#include "engine/camera.h"
#include "engine/collider.h"
#include "engine/figure.h"
#include "engine/touch.h"

namespace space_adventure {

namespace {
constexpr float behindView = -15;

SceneManagerSpaceAdventure& game() { return *SceneManagerSpaceAdventure::instance; }

enum class Clip { wrong, candy, tap, right };
void play(Clip clip) { play(game().audioClips.at(static_cast<size_t>(clip)), {.overlaps = clip == Clip::candy}); }
}  // namespace

// ---- What flies past

/// What the balloon has missed is gone before it gets to whoever dreams.
void FlyingTreat::frame() {
    constexpr float missed = 1.3f;
    if (object().localPosition().x < behindView) destroy();
    auto balloon = findFirst<SpaceAdventurePlayer>();
    if (balloon && position().x < balloon->position().x - missed) vanish();
}

void FlyingTreat::vanish() {
    if (object().children().empty()) return;
    auto look = object().child(0);
    if (!look->get<Collider>()->isOn()) return;  // it is on its way into the basket
    look->get<Collider>()->setOn(false);
    scaleTo(look, 0, 0.3f);
}

void TreatSender::started() { sendOn(); }

void TreatSender::sendOn() { run(generateCandy()); }

void TreatSender::pause() {
    stopRoutines();
    for (auto& treat : findAll<FlyingTreat>()) treat->vanish();
}

/// Every other toy is a wanted one, and those change lanes, so that there is always something to do.
Routine TreatSender::generateCandy() {
    constexpr float near = 8;
    constexpr int sweetsAfter = 4;
    Vec2 next = instantiatePosition.back();
    auto wanted = [&] { return findFirst<SpaceAdventurePlayer>()->wantedToy; };
    instantiateToy({near, next.y}, wanted());
    while (true) {
        Vec2 lane = randomOf(instantiatePosition);
        if (++instantiateCounter == sweetsAfter) {
            instantiateCounter = 0;
            Picture sweet = randomOf(sweetPictures);
            for (int made = 0; made < randomInt(2, 5); made++) {
                instantiateToy(lane, sweet);
                co_await seconds(0.45f);
            }
        } else if (instantiateCounter % 2 == 1) {
            next = instantiatePosition.at(next == instantiatePosition[0] ? 1 : 0);
            instantiateToy(next, wanted());
        } else
            instantiateToy(lane, unwanted());
        co_await seconds(waitTime);
    }
}

/// Only one other kind at a time, so that the wanted one is easy to see.
const Picture& TreatSender::unwanted() const {
    size_t wanted = std::ranges::find(toyPictures, findFirst<SpaceAdventurePlayer>()->wantedToy) - toyPictures.begin();
    return toyPictures.at((wanted + 1) % toyPictures.size());
}

void TreatSender::instantiateToy(Vec2 lane, const Picture& picture) {
    auto item = copy(candyPrefab, &object());
    item->setLocalPosition(lane);
    item->child(0)->get<Sprite>()->picture = picture;
    item->get<MoveObject>()->newPosition.y = item->position().y;
    item->get<FlyingTreat>()->glow->setShown(findFirst<SpaceAdventurePlayer>()->likes(picture));
}

// ---- Who dreams

void Dreamer::comeBy() {
    constexpr Vec2 below{-2, -9};
    object().show();  // only now it knows its place on this screen
    Vec2 place = object().localPosition();
    object().setLocalPosition(place + below);
    moveLocal(this, place, 1.2f).ease(Ease::sineOut).then([this] { isHere = true; });
}

void Dreamer::comeClose() {
    constexpr float there = 3.7f, nearer = 1.3f, below = -4, seconds = 0.9f;
    thought->hide();
    scaleTo(this, object().localScale() * nearer, seconds);
    jump(this, {there, position().y}, below, 1, seconds);
}

void Dreamer::receive() {
    constexpr float inArms = 1.5f;
    gift->picture = dream->picture;
    gift->object().show();
    gift->object().setLocalScale(gift->object().localScale() * inArms);
    punchScale(gift, {0.3f, 0.3f}, 0.5f);
    anim->play(joy);
    play(AudioClip("yay"));
    copyAt(objectTemplate("core/effects/hearts"), gift->position() + Vec2{0, 1});
}

void Dreamer::playAway(size_t toy) {
    struct Way {
        Vec2 to;
        float height;
        int hops;
        float sway, seconds;
        const char* sound;
    };
    static constexpr std::array<Way, 5> ways{{{{0, 12}, 0, 1, 18, 1.8f, "giggle"},          // it dances with the bear,
                                              {{13, 0}, 2.5f, 3, 30, 1.6f, "boing-small"},  // bounces like the ball,
                                              {{9, 14}, 0, 1, -4, 1.1f, "whoosh"},          // rides the rocket,
                                              {{13, 0}, 0.8f, 6, 10, 1.8f, "drumming"},     // marches to the drum
                                              {{-3, 13}, 1.5f, 1, 24, 1.8f, "whoosh"}}};    // or hangs from the kite
    auto& way = ways.at(toy);
    play(AudioClip(way.sound));
    turnTo(this, way.sway, way.seconds / 4).ease(Ease::sineInOut).loops(4, Loop::backAndForth);
    jump(this, position() + way.to, way.height, way.hops, way.seconds).ease(way.height > 0 ? Ease::linear : Ease::quadIn);
}

void Present::released() {
    constexpr float reach = 3.5f;
    if (auto receiver = game().receiverNear(position()); receiver && isDragged && !isDropped && !isTouchLost()) {
        auto figure = receiver->getBelow<Figure>();
        Vec2 place = figure ? figure->point("mouth") : receiver->position();
        if (isOnlyTapped() || distance(position(), place) < reach) {
            accept();
            std::erase(game().hungry, receiver);
            scaleTo(this, object().localScale() * 0.6f, 0.4f);
            jump(this, place, 1, 1, 0.4f).then([this, receiver] { game().receive(receiver, this); });
        }
    }
    Drag::released();
}

// ---- The balloon

void SpaceAdventurePlayer::started() {
    defaultPos = position();
    auto dreams = treatSender->toyPictures;
    shuffle(dreams);
    for (size_t i = 0; i < game().dreamers.size(); i++) game().dreamers[i]->dreamOf(dreams.at(i % dreams.size()));
    for (size_t i = 1; i < game().dreamers.size(); i++) game().dreamers[i]->isHere = false;
    wantedToy = dreams[0];
    floatUpAndDown();
}

void SpaceAdventurePlayer::floatUpAndDown() {
    flight = moveBy(this, {0, -0.3f}, 1).ease(Ease::sineInOut).loops(0, Loop::backAndForth);
}

void SpaceAdventurePlayer::frame() {
    if (isPointerPressed() && !GameManager::instance->disableClickOnScreen && !isHandingOver && !game().isGameComplete)
        changeLane();
}

void SpaceAdventurePlayer::changeLane() {
    constexpr float laneDistance = 3;
    play(Clip::tap);
    flight.stop();
    bool isGoingDown = std::exchange(moveDownBalloon, !moveDownBalloon);
    flight = move(this, defaultPos - Vec2{0, isGoingDown ? laneDistance : 0}, 0.5f).then([this] { floatUpAndDown(); });
    punchTurn(this, isGoingDown ? -9.f : 9.f, 0.8f);
}

void SpaceAdventurePlayer::contactBegan(Collider& other) {
    Ref<Object> item = &other.object();
    auto sprite = item->get<Sprite>();
    if (!sprite || !item->getAbove<FlyingTreat>()) return;
    other.setOn(false);
    if (!likes(sprite->picture))
        bumpInto(item);
    else if (sprite->picture == wantedToy)
        catchToy(item);
    else
        catchCandy(item);
    updateBar();
}

bool SpaceAdventurePlayer::likes(const Picture& treat) const {
    return treat == wantedToy || std::ranges::find(treatSender->sweetPictures, treat) != treatSender->sweetPictures.end();
}

void SpaceAdventurePlayer::catchCandy(Ref<Object> item) {
    game().selectedCharacterAnimator->play("a_happy");
    candyCounter++;
    play(Clip::candy);
    onCorrectToyCollide(item, true);
}

void SpaceAdventurePlayer::catchToy(Ref<Object> item) {
    game().selectedCharacterAnimator->play("a_happy");
    play(Clip::right);
    copyAt(objectTemplate("core/effects/right_move"), item->position());
    onCorrectToyCollide(item, false);
    fillAmount += 1 / game().numbersOfToysToCollect;
}

void SpaceAdventurePlayer::bumpInto(Ref<Object> item) {
    play(Clip::wrong);
    game().selectedCharacterAnimator->play("a_no");
    fillAmount -= 1 / (game().numbersOfToysToCollect * 2);
    copyAt(objectTemplate("core/effects/puff"), item->position());
    if (item->get<Sprite>()->picture == tug->child("Rocket")->get<Sprite>()->picture)
        run(beTowed());
    else
        bounceOff(item);
    item->destroy();
}

/// Up and away, as a ball does.
void SpaceAdventurePlayer::bounceOff(Ref<Object> item) {
    auto toy = copyAt(bumped, item->position())->get<Sprite>();
    toy->picture = item->get<Sprite>()->picture;
    punch(mainCamera(), {0.4f, 0}, 0.6f);
    turnBy(toy, -900, 1.6f).ease(Ease::linear);
    jump(toy, item->position() + Vec2{9, -9}, 5, 1, 1.6f).ease(Ease::linear).then([toy] { toy->object().destroy(); });
}

/// All space flies past for a while.
Routine SpaceAdventurePlayer::beTowed() {
    if (tug->isShown()) co_return;
    constexpr float hurry = 4;
    tug->show();
    play(Clip::tap);
    auto passing = findAll<MoveObject>();
    for (auto& one : passing) one->speed *= hurry;
    punchTurn(this, -14, 1.4f);
    co_await seconds(1.4f);
    for (auto& one : passing)
        if (one) one->speed /= hurry;
    co_await moveLocal(tug, tug->localPosition() + Vec2{16, 3}, 0.8f).ease(Ease::quadIn);
    tug->setLocalPosition(tug->localPosition() - Vec2{16, 3});
    tug->hide();
}

void SpaceAdventurePlayer::onCorrectToyCollide(Ref<Object> item, bool updateScore) {
    scaleTo(item, item->localScale() / 3, 0.4f);
    Picture picture = item->get<Sprite>()->picture;
    move(item, toyDropPos->position(), 0.4f).then([this, item, updateScore, picture] {
        if (updateScore)
            game().countSweets(candyCounter);
        else
            load(picture);
        item->destroy();
    });
}

/// The toys hold on to the basket on both sides of the pilot, who is still seen.
void SpaceAdventurePlayer::load(const Picture& picture) {
    static constexpr std::array<Vec2, 3> places{{{-1.15f, 0.2f}, {1.15f, 0.2f}, {-1.25f, -0.5f}}};
    if (toys.size() == places.size()) return;
    auto toy = copy(game().loaded, toyDropPos);
    toy->get<Collider>()->setOn(false);
    toy->picture = picture;
    toy->object().setLocalPosition(places[toys.size()]);
    toy->object().setLocalScale(0);
    scaleTo(toy, 0.5f, 0.3f).ease(Ease::backOut);
    toys.push_back(toy);
}

void SpaceAdventurePlayer::fulfilDreams() {
    constexpr float hair = 0.01f;
    auto& dreamers = game().dreamers;
    size_t& done = game().dreamsComeTrue;
    float share = static_cast<float>(done + 1) / static_cast<float>(dreamers.size());
    if (done == dreamers.size() || fillAmount < share - hair) return;
    isHandingOver = true;
    treatSender->pause();
    run(handOver(dreamers[done++]));
}

/// Whoever dreamed comes close, and the child gives it the toys. Then the journey goes on.
Routine SpaceAdventurePlayer::handOver(Ref<Dreamer> dreamer) {
    constexpr float apart = 2.1f, below = -3;
    co_await until([dreamer] { return dreamer->isHere; });
    co_await seconds(0.5f);  // the last one is on its way into the basket
    dreamer->comeClose();
    flight.stop();
    move(this, {defaultPos.x, 0.2f}, 0.8f).ease(Ease::sineInOut);
    moveDownBalloon = true;
    for (size_t i = 0; i < toys.size(); i++) {
        auto toy = toys[i]->get<Present>();
        toy->object().setParent(nullptr);
        toy->defaultPosition = {defaultPos.x + apart * (static_cast<float>(i) - 0.5f), below};
        scaleTo(toy, 1, 0.6f);
        jump(toy, toy->defaultPosition, 1, 1, 0.8f).then([toy] { toy->get<Collider>()->setOn(true); });
    }
    co_await seconds(0.9f);
    game().help->hurry();
    co_await until([this] { return toys.empty(); });
    dreamer->receive();
    co_await seconds(0.7f);
    auto& kinds = treatSender->toyPictures;
    dreamer->playAway(std::ranges::find(kinds, wantedToy) - kinds.begin());
    auto& dreamers = game().dreamers;
    size_t served = ++game().dreamersServed;
    game().journey->getOn(static_cast<float>(served) / static_cast<float>(dreamers.size()));
    if (served == dreamers.size()) co_return;
    wantedToy = dreamers[served]->dream->picture;
    dreamers[served]->comeBy();
    co_await seconds(0.8f);
    isHandingOver = false;
    flight = move(this, defaultPos, 0.5f).then([this] { floatUpAndDown(); });
    treatSender->sendOn();
}

Tween SpaceAdventurePlayer::land() {
    constexpr int beforeGround = 30;
    flight.stop();
    shiftOrder(this, beforeGround);
    return move(this, {-3, -2.4f}, 1.3f).ease(Ease::sineInOut);
}

/// Sums of tenths and twentieths may miss 1 by a hair.
void SpaceAdventurePlayer::updateBar() {
    fillAmount = std::clamp(fillAmount, 0.f, 1.f);
    if (fillAmount > 0.999f) fillAmount = 1;
    game().progressBarFillImage->fill = fillAmount;
    fulfilDreams();
    if (fillAmount < 1 || game().isComplete) return;
    get<Collider>()->setOn(false);
    game().onGameComplete();
}

// ---- Space

void SpaceRow::started() {
    auto& row = object().children();
    lastElement = row.back();
    distance = row.at(1)->localPosition().x - row.at(0)->localPosition().x;
}

void SpaceRow::frame() {
    Ref<Object> first = object().child(0);
    if (first->localPosition().x > behindView) return;
    first->setLocalPosition({lastElement->localPosition().x + distance, first->localPosition().y});
    first->setIndex(static_cast<int>(object().children().size()) - 1);
    lastElement = first;
}

void SceneManagerSpaceAdventure::started() {
    enterWithMusic();
    auto flyer = characters.at(GameManager::instance->petCareCharacterId);
    flyer->show();
    selectedCharacterAnimator = flyer->child(0)->get<Animator>();
}

void SceneManagerSpaceAdventure::countSweets(int count) {
    constexpr float seen = 2.5f;
    candyCounterText->text = GameManager::instance->getLocalizedNumber(count);
    sweetsWon->show();
    punchScale(sweetsWon, {0.2f, 0.2f}, 0.4f);
    sweetsSeen.stop();
    sweetsSeen = after(seen, [this] { sweetsWon->hide(); });
}

/// To the other lane, when something good comes along there, or something wrong here.
HelpingHand::Move SceneManagerSpaceAdventure::nextMove() {
    constexpr float tooLate = 1.5f, farAhead = 8;
    auto balloon = findFirst<SpaceAdventurePlayer>();
    if (!balloon) return {};
    if (balloon->isHandingOver || isGameComplete) {
        for (auto& present : findAll<Present>())
            if (!present->isDropped && present->get<Collider>()->isOn()) return {present, receiverNear(present->position())};
        return {};
    }
    Ref<FlyingTreat> next;
    for (auto& one : findAll<FlyingTreat>()) {
        float ahead = one->position().x - balloon->position().x;
        bool isComing = ahead > tooLate && ahead < farAhead && !one->object().children().empty();
        if (isComing && (!next || one->position().x < next->position().x)) next = one;
    }
    if (!next) return {};
    bool isBelow = next->position().y < 0, isHere = isBelow != balloon->moveDownBalloon;
    return {isHere == balloon->likes(next->object().child(0)->get<Sprite>()->picture) ? nullptr : balloon->objectPointer()};
}

void SceneManagerSpaceAdventure::onGameComplete() {
    isComplete = true;
    run(gameComplete());
}

Routine SceneManagerSpaceAdventure::gameComplete() {
    constexpr float leaving = 1.5f;  // the last dreamer, who comes back for the end
    co_await until([this] { return dreamersServed == dreamers.size(); });
    isGameComplete = true;
    for (auto& moving : starParent->allBelow<MoveObject>()) moving->isMoving = false;
    for (auto& late : findAll<FlyingTreat>()) scaleTo(late, 0, 0.3f).then([late] { late->destroy(); });
    bars->hide();
    for (size_t i = 0; i < gifts.size(); i++) {
        gifts[i]->picture = dreamers.at(i)->dream->picture;
        gifts[i]->object().setLocalScale(0.5f);
    }
    completePanel->show();
    auto last = gifts.back()->object().parent();
    last->hide();
    after(leaving, [last] { last->show(); });
    Vec2 ground = completePanel->position();
    completePanel->setPosition(ground - Vec2{0, 5});
    move(completePanel, ground, 1).ease(Ease::sineOut);
    moveBy(starParent->child("Worlds"), {0, -4}, 1).ease(Ease::sineIn);
    auto balloon = findFirst<SpaceAdventurePlayer>();
    balloon->land();
    co_await seconds(1);
    JoinsIn::call();
    co_await seconds(0.5f);
    co_await candyCount->fill(balloon->candyCounter, 0.05f);
    std::vector<Ref<Object>> friends;
    for (auto& one : completePanel->allBelow<JoinsIn>()) friends.push_back(one);
    hungry = friends;
    auto eating = run(handOutSweets());
    co_await eating;
    constexpr float high = 1.5f, rising = 1.4f;
    moveBy(balloon, {0, high}, rising).ease(Ease::sineInOut);
    selectedCharacterAnimator->play("a_happy");
    copyAt(objectTemplate("core/effects/confetti"), {0, 5.4f});
    constexpr Vec2 below{0, -6};
    moveBy(completePanel->child("Land"), below, rising).ease(Ease::sineIn);
    moveBy(candyCount, below, rising).ease(Ease::sineIn);
    co_await seconds(rising + 1.2f);
    gameOver();
}

Ref<Object> SceneManagerSpaceAdventure::receiverNear(Vec2 place) const {
    if (!isGameComplete) return dreamers.at(dreamersServed)->gift;
    auto isNearer = [&](auto& a, auto& b) { return distance(a->position(), place) < distance(b->position(), place); };
    auto nearest = std::ranges::min_element(hungry, isNearer);
    return nearest == hungry.end() ? nullptr : *nearest;
}

void SceneManagerSpaceAdventure::receive(Ref<Object> receiver, Ref<Present> present) {
    if (isGameComplete)
        lift(receiver);
    else
        std::erase(findFirst<SpaceAdventurePlayer>()->toys, present->get<Sprite>());
    present->object().destroy();
}

/// The largest lie before those who have waited for them.
Routine SceneManagerSpaceAdventure::handOutSweets() {
    constexpr float apart = 1.55f;
    for (size_t i = 0; i < hungry.size(); i++) {
        auto sweet = copyAt(treat, candyCount->position())->get<Present>();
        sweet->defaultPosition = table + Vec2{apart * (static_cast<float>(i) - 1), 0};
        sweet->get<Collider>()->setOn(false);
        jump(sweet, sweet->defaultPosition, 2, 1, 0.6f).then([sweet] { sweet->get<Collider>()->setOn(true); });
        hungry[i]->getBelow<Animator>()->play("hungry");
    }
    co_await seconds(0.6f);
    help->hurry();
    co_await until([this] { return hungry.empty(); });
    co_await seconds(0.8f);
}

/// Whoever has had its sweet can fly, too.
void SceneManagerSpaceAdventure::lift(Ref<Object> one) {
    constexpr float high = 1.5f, rising = 1.4f;
    auto balloon = copy(lifting, one);
    balloon->setLocalScale(0);
    scaleTo(balloon, 1, 0.4f).ease(Ease::backOut);
    play(AudioClip("munch"), {.overlaps = true});
    play(AudioClip("balloon"), {.overlaps = true});
    one->getBelow<Animator>()->play("happy");
    moveBy(one, {0, high}, rising).ease(Ease::sineInOut);
}

}  // namespace space_adventure
