#include "games/arcade/space_adventure/space_adventure.h"

#include <array>
#include <cmath>

#include "core/drag/joins_in.h"
#include "core/game_frame/touch_each.h"
#include "core/game_manager/game_manager.h"
#include "core/helpers/draw.h"
#include "core/sound_manager/sound_manager.h"
#include "engine/camera.h"
#include "engine/collider.h"
#include "engine/touch.h"

namespace space_adventure {

namespace {
constexpr float behindView = -15;

SceneManagerSpaceAdventure& game() { return *SceneManagerSpaceAdventure::instance; }

enum class Clip { wrong, candy, tap, right };
void play(Clip clip) { play(game().audioClips.at(static_cast<size_t>(clip)), {.overlaps = clip == Clip::candy}); }
}  // namespace

// ---- What flies past

void FlyingTreat::started() { game().onGameCompleted.listen(this, &FlyingTreat::hurryAway); }

/// What the balloon has missed is gone before it gets to whoever dreams.
void FlyingTreat::frame() {
    constexpr float missed = 1.3f;
    if (object().localPosition().x < behindView) destroy();
    auto balloon = findFirst<SpaceAdventurePlayer>();
    if (isMissed || !balloon || object().children().empty() || position().x > balloon->position().x - missed) return;
    isMissed = true;
    auto look = object().child(0);
    if (!look->get<Collider>()->isOn()) return;  // it is on its way into the basket
    look->get<Collider>()->setOn(false);
    scaleTo(look, 0, 0.3f);
}

void FlyingTreat::hurryAway() {
    if (object().children().empty())
        destroy();
    else if (object().child(0)->get<Sprite>()->isSeen())
        moveObject->speed *= 3;
}

void TreatSender::started() { run(generateCandy()); }

/// Every other toy is a wanted one, and those change lanes, so that there is always something to do.
Routine TreatSender::generateCandy() {
    constexpr float near = 8;
    Vec2 next = instantiatePosition.back();
    auto wanted = [&] { return findFirst<SpaceAdventurePlayer>()->selectedToy->picture; };
    instantiateToy({near, next.y}, wanted());
    while (game().canGenerateCandies) {
        Vec2 lane = randomOf(instantiatePosition);
        if (++instantiateCounter == 7) {
            instantiateCounter = 0;
            Picture sweet = randomOf(sweetPictures);
            for (int made = 0; made < randomInt(2, 5); made++) {
                instantiateToy(lane, sweet);
                co_await seconds(0.3f);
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
    size_t wanted = std::ranges::find(toyPictures, findFirst<SpaceAdventurePlayer>()->selectedToy->picture) - toyPictures.begin();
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

void Dreamer::receive() {
    thought->hide();
    gift->picture = dream->picture;
    gift->object().show();
    punchScale(gift, {0.3f, 0.3f}, 0.5f);
    anim->play(joy);
    play(AudioClip("yay"));
    copyAt(objectTemplate("core/effects/hearts"), gift->position() + Vec2{0, 1});
}

void Dreamer::comeBy() {
    constexpr Vec2 below{-2, -9};
    object().show();  // only now it knows its place on this screen
    Vec2 place = object().localPosition();
    object().setLocalPosition(place + below);
    moveLocal(this, place, 1.2f).ease(Ease::sineOut).then([this] { isHere = true; });
}

void Dreamer::goBy() { moveBy(this, {4, 12}, 0.9f).ease(Ease::quadIn); }

// ---- The balloon

void SpaceAdventurePlayer::started() {
    defaultPos = position();
    auto dreams = treatSender->toyPictures;
    shuffle(dreams);
    for (size_t i = 0; i < game().dreamers.size(); i++) game().dreamers[i]->dreamOf(dreams.at(i % dreams.size()));
    for (size_t i = 1; i < game().dreamers.size(); i++) game().dreamers[i]->isHere = false;
    makeWish(dreams[0]);
    floatUpAndDown();
}

void SpaceAdventurePlayer::makeWish(const Picture& toy) {
    Picture before = std::exchange(selectedToy->picture, toy);
    for (auto& treat : findAll<FlyingTreat>()) {
        auto sprite = treat->object().getBelow<Sprite>();
        if (!sprite || !sprite->get<Collider>()->isOn()) continue;  // it is caught
        if (sprite->picture == before) {
            sprite->picture = toy;
            copyAt(objectTemplate("core/effects/puff"), sprite->position());
        }
        treat->glow->setShown(likes(sprite->picture));
    }
    punchScale(selectedToy, {0.3f, 0.3f}, 0.5f);
}

void SpaceAdventurePlayer::floatUpAndDown() {
    flight = moveBy(this, {0, -0.3f}, 1).ease(Ease::sineInOut).loops(0, Loop::backAndForth);
}

void SpaceAdventurePlayer::frame() {
    if (isPointerPressed() && !GameManager::instance->disableClickOnScreen && !game().isGameComplete) changeLane();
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
    else if (sprite->picture == selectedToy->picture)
        catchToy(item);
    else
        catchCandy(item);
    updateBar();
}

bool SpaceAdventurePlayer::likes(const Picture& treat) const {
    return treat == selectedToy->picture ||
           std::ranges::find(treatSender->sweetPictures, treat) != treatSender->sweetPictures.end();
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
    static constexpr std::array<Vec2, 6> places{
        {{-1.02f, 0.1f}, {1.02f, 0.1f}, {-1.2f, 0.75f}, {1.2f, 0.75f}, {-1.25f, -0.5f}, {1.25f, -0.5f}}};
    if (toys.size() == places.size()) return;
    auto toy = copy(game().loaded, toyDropPos);
    toy->picture = picture;
    toy->object().setLocalPosition(places[toys.size()]);
    toy->object().setLocalScale(0);
    scaleTo(toy, 0.34f, 0.3f).ease(Ease::backOut);
    toys.push_back(toy);
}

void SpaceAdventurePlayer::fulfilDreams() {
    constexpr float hair = 0.01f;
    auto& dreamers = game().dreamers;
    size_t& done = game().dreamsComeTrue;
    float share = static_cast<float>(done + 1) / static_cast<float>(dreamers.size());
    if (done == dreamers.size() || fillAmount < share - hair) return;
    run(bringToys(dreamers[done++]));
    if (done < dreamers.size()) makeWish(dreamers[done]->dream->picture);
}

/// The last one is still on its way into the basket. When the toys are there, the journey goes on.
Routine SpaceAdventurePlayer::bringToys(Ref<Dreamer> dreamer) {
    co_await seconds(0.5f);
    co_await until([dreamer] { return dreamer->isHere; });
    auto bringing = std::exchange(toys, {});
    for (auto& toy : bringing) {
        toy->object().setParent(nullptr);
        scaleTo(toy, 0.8f, 0.6f);
        jump(toy, dreamer->gift->position(), 1.5f, 1, 0.6f).then([toy] { toy->object().destroy(); });
        co_await seconds(0.12f);
    }
    co_await seconds(0.5f);
    dreamer->receive();
    co_await seconds(0.8f);
    dreamer->goBy();
    co_await seconds(0.6f);
    auto& dreamers = game().dreamers;
    size_t served = ++game().dreamersServed;
    game().journey->getOn(static_cast<float>(served) / static_cast<float>(dreamers.size()));
    if (served < dreamers.size()) dreamers[served]->comeBy();
}

Tween SpaceAdventurePlayer::land() {
    constexpr int beforeGround = 30;
    flight.stop();
    shiftOrder(this, beforeGround);
    return move(this, {-2.3f, -2.4f}, 1.3f).ease(Ease::sineInOut);
}

/// Sums of tenths and twentieths may miss 1 by a hair.
void SpaceAdventurePlayer::updateBar() {
    fillAmount = std::clamp(fillAmount, 0.f, 1.f);
    if (fillAmount > 0.999f) fillAmount = 1;
    game().progressBarFillImage->fill = fillAmount;
    fulfilDreams();
    if (fillAmount < 1 || game().isComplete) return;
    get<Collider>()->setOn(false);
    GameManager::instance->disableClickOnScreen = true;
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
    if (!balloon || isComplete) return {};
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
    onGameCompleted();
    isComplete = true;
    run(gameComplete());
}

Routine SceneManagerSpaceAdventure::gameComplete() {
    canGenerateCandies = false;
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
    Vec2 ground = completePanel->position();
    completePanel->setPosition(ground - Vec2{0, 5});
    move(completePanel, ground, 1).ease(Ease::sineOut);
    moveBy(starParent->child("Worlds"), {0, -4}, 1).ease(Ease::sineIn);
    auto balloon = findFirst<SpaceAdventurePlayer>();
    co_await balloon->land();
    JoinsIn::call();
    co_await seconds(0.6f);
    co_await candyCount->fill(balloon->candyCounter, 0.08f);
    std::vector<Ref<Object>> sweets = candyCount->top(5), friends;
    for (auto& one : completePanel->allBelow<JoinsIn>()) friends.push_back(one);
    auto eating = run(meal->share(sweets, friends));
    co_await eating;
    auto rising = run(takeOff(friends));
    co_await rising;
    gameOver();
}

/// Now they can fly, too: each one that is touched hangs from a balloon, and the ground is left behind.
Routine SceneManagerSpaceAdventure::takeOff(std::vector<Ref<Object>> friends) {
    constexpr float high = 1.5f, rising = 1.4f;
    std::function<void(Ref<Object>)> lift = [this](Ref<Object> one) {
        auto balloon = copy(lifting, one);
        balloon->setLocalScale(0);
        scaleTo(balloon, 1, 0.4f).ease(Ease::backOut);
        one->getBelow<Animator>()->play("happy");
        play(AudioClip("balloon"), {.overlaps = true});
        moveBy(one, {0, high}, rising).ease(Ease::sineInOut);
    };
    co_await get<TouchEach>()->go(friends, lift);
    auto balloon = findFirst<SpaceAdventurePlayer>();
    moveBy(balloon, {0, high}, rising).ease(Ease::sineInOut);
    selectedCharacterAnimator->play("a_happy");
    copyAt(objectTemplate("core/effects/confetti"), {0, 5.4f});
    constexpr Vec2 below{0, -6};
    moveBy(completePanel->child("Land"), below, rising).ease(Ease::sineIn);
    moveBy(candyCount, below, rising).ease(Ease::sineIn);
    co_await seconds(rising + 1.2f);
}

}  // namespace space_adventure
