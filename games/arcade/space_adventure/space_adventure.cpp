#include "games/arcade/space_adventure/space_adventure.h"

#include <array>

#include "core/drag/joins_in.h"
#include "core/game_manager/game_manager.h"
#include "core/sound_manager/sound_manager.h"
#include "engine/camera.h"
#include "engine/collider.h"
#include "engine/touch.h"

namespace space_adventure {

namespace {
constexpr float behindView = -15;

SpaceAdventureGame& game() { return *SpaceAdventureGame::instance; }

enum class Clip { wrong, candy, tap, right };
void play(Clip clip) { play(game().audioClips.at(static_cast<size_t>(clip)), {.overlaps = clip == Clip::candy}); }
}  // namespace

// ---- What flies past

void FlyingTreat::started() { game().onGameCompleted.listen(this, &FlyingTreat::hurryAway); }

void FlyingTreat::frame() {
    if (object().localPosition().x < behindView) destroy();
}

void FlyingTreat::hurryAway() {
    if (object().children().empty())
        destroy();
    else if (object().child(0)->get<Sprite>()->isSeen())
        moveObject->speed *= 3;
}

void TreatSender::started() { run(generateCandy()); }

Routine TreatSender::generateCandy() {
    while (game().canGenerateCandies) {
        Vec2 lane = randomOf(toyPlaces);
        if (++instantiateCounter == 7) {
            instantiateCounter = 0;
            Picture sweet = randomOf(sweetPictures);
            for (int made = 0; made < randomInt(2, 5); made++) {
                makeToy(lane, sweet);
                co_await seconds(0.3f);
            }
        } else {
            makeToy(lane, randomOf(toyPictures));
        }
        co_await seconds(waitTime);
    }
}

void TreatSender::makeToy(Vec2 lane, const Picture& picture) {
    auto item = copy(candyTemplate, &object());
    item->setLocalPosition(lane);
    item->child(0)->get<Sprite>()->picture = picture;
    item->get<MoveObject>()->newPosition.y = item->position().y;
}

// ---- The balloon

void SpaceAdventurePlayer::started() {
    startPlace = position();
    selectedToy->picture = randomOf(treatSender->toyPictures);
    game().fillBarImage->picture = selectedToy->picture;
    floatUpAndDown();
}

void SpaceAdventurePlayer::floatUpAndDown() {
    flight = moveBy(this, {0, -0.3f}, 1).ease(Ease::sineInOut).loops(0, Loop::backAndForth);
}

void SpaceAdventurePlayer::frame() {
    if (isPointerPressed() && !GameManager::instance->worldLock && !game().isGameComplete) changeLane();
}

void SpaceAdventurePlayer::changeLane() {
    constexpr float laneDistance = 3;
    play(Clip::tap);
    flight.stop();
    bool isGoingDown = std::exchange(moveDownBalloon, !moveDownBalloon);
    flight = move(this, startPlace - Vec2{0, isGoingDown ? laneDistance : 0}, 0.5f).then([this] { floatUpAndDown(); });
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
    game().selectedCharacter->play("a_happy");
    candyCounter++;
    play(Clip::candy);
    onCorrectToyCollide(item, true);
}

void SpaceAdventurePlayer::catchToy(Ref<Object> item) {
    game().selectedCharacter->play("a_happy");
    play(Clip::right);
    copyAt(objectTemplate("core/effects/right_move"), item->position());
    onCorrectToyCollide(item, false);
    fillAmount += 1 / game().numbersOfToysToCollect;
}

void SpaceAdventurePlayer::bumpInto(Ref<Object> item) {
    play(Clip::wrong);
    game().selectedCharacter->play("a_no");
    fillAmount -= 1 / (game().numbersOfToysToCollect * 2);
    copyAt(objectTemplate("core/effects/puff"), item->position());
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

void SpaceAdventurePlayer::onCorrectToyCollide(Ref<Object> item, bool updateScore) {
    scaleTo(item, item->localScale() / 3, 0.4f);
    move(item, toyDropPlace->position(), 0.4f).then([this, item, updateScore] {
        if (updateScore)
            game().candyCounterText->text = GameManager::instance->getLocalizedNumber(candyCounter);
        else
            load();
        item->destroy();
    });
}

/// The toys look over the rim in a row.
void SpaceAdventurePlayer::load() {
    static constexpr std::array<Vec2, 5> places{{{-0.78f, 0.02f}, {0.78f, 0.02f}, {-0.4f, -0.1f}, {0.4f, -0.1f}, {0, -0.14f}}};
    if (toys == places.size()) return;
    auto toy = copy(game().loaded, toyDropPlace);
    toy->picture = selectedToy->picture;
    toy->object().setLocalPosition(places[toys++]);
    toy->object().setLocalScale(0);
    scaleTo(toy, 0.36f, 0.3f).ease(Ease::backOut);
}

Tween SpaceAdventurePlayer::land() {
    constexpr int beforeGround = 30;
    flight.stop();
    shiftOrder(this, beforeGround);
    return move(this, {-1.4f, -2.4f}, 1.3f).ease(Ease::sineInOut);
}

/// Sums of tenths and twentieths may miss 1 by a hair.
void SpaceAdventurePlayer::updateBar() {
    fillAmount = std::clamp(fillAmount, 0.f, 1.f);
    if (fillAmount > 0.999f) fillAmount = 1;
    game().progressBarFillImage->fill = fillAmount;
    game().journey->getOn(fillAmount);
    if (fillAmount < 1 || game().isComplete) return;
    get<Collider>()->setOn(false);
    GameManager::instance->worldLock = true;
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

void SpaceAdventureGame::started() {
    enterWithMusic();
    auto flyer = randomOf(characters);
    flyer->show();
    selectedCharacter = flyer->child(0)->get<Animator>();
}

/// To the other lane, when something good comes along there, or something wrong here.
HelpingHand::Move SpaceAdventureGame::nextMove() {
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

void SpaceAdventureGame::onGameComplete() {
    onGameCompleted();
    isComplete = true;
    run(gameComplete());
}

Routine SpaceAdventureGame::gameComplete() {
    canGenerateCandies = false;
    co_await seconds(1);
    isGameComplete = true;
    for (auto& moving : starParent->allBelow<MoveObject>()) moving->isMoving = false;
    for (auto& late : findAll<FlyingTreat>()) scaleTo(late, 0, 0.3f).then([late] { late->destroy(); });
    bars->hide();
    for (auto& gift : gifts) {
        gift->picture = fillBarImage->picture;
        gift->object().setLocalScale(0.5f);
    }
    completePanel->show();
    Vec2 ground = completePanel->position();
    completePanel->setPosition(ground - Vec2{0, 5});
    move(completePanel, ground, 1).ease(Ease::sineOut);
    moveBy(starParent->child("Worlds"), {0, -4}, 1).ease(Ease::sineIn);
    auto balloon = findFirst<SpaceAdventurePlayer>();
    co_await balloon->land();
    JoinsIn::call();
    co_await candyCount->fill(balloon->candyCounter, 0.05f);
    co_await seconds(0.5f);
    gameOver();
}

}  // namespace space_adventure
