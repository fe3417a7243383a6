#include "games/arcade/space_adventure/space_adventure.h"

#include <array>

#include "core/drag/joins_in.h"
#include "core/game_manager/game_manager.h"
#include "core/helpers/small_hands.h"
#include "core/motion/parallax.h"
#include "core/sound_manager/sound_manager.h"
#include "engine/camera.h"
#include "engine/collider.h"

namespace space_adventure {

namespace {
constexpr float behindView = -15;
constexpr float toysToCollect = 10;

SpaceAdventureGame& game() { return *SpaceAdventureGame::instance; }

}  // namespace

// ---- What flies past

void FlyingTreat::started() {
    game().onComplete.listen(this, &FlyingTreat::hurryAway);
    auto look = object().child(0);
    look->child("Glow")->setShown(findFirst<Balloon>()->likes(look->get<Sprite>()->picture));
}

/// On its way out it fades before it gets behind the back button.
void FlyingTreat::frame() {
    constexpr float backButton = 2.2f;
    if (object().localPosition().x < behindView) return destroy();
    float room = position().x - mainCamera()->view().min.x - backButton;
    get<Group>()->colour.a = std::clamp(room, 0.f, 1.f);
}

void FlyingTreat::hurryAway() {
    if (object().children().empty())
        destroy();
    else if (object().child(0)->get<Sprite>()->isSeen())
        get<MoveObject>()->speed *= 3;
}

void TreatSender::started() { run(send()); }

Routine TreatSender::send() {
    while (!game().isComplete) {
        Vec2 lane = randomOf(lanes);
        if (++toysInRow == 7) {
            toysInRow = 0;
            Picture sweet = randomOf(sweetPictures);
            for (int made = 0; made < randomInt(2, 5); made++) {
                makeTreat(lane, sweet);
                co_await seconds(0.3f);
            }
        } else {
            makeTreat(lane, randomOf(toyPictures));
        }
        co_await seconds(waitTime);
    }
}

void TreatSender::makeTreat(Vec2 lane, const Picture& picture) {
    auto item = copy(treatTemplate, &object());
    item->setLocalPosition(lane);
    item->child(0)->get<Sprite>()->picture = picture;
    item->get<MoveObject>()->newPosition.y = item->position().y;
}

// ---- The balloon

void Balloon::started() {
    startPlace = position();
    wanted->picture = randomOf(treatSender->toyPictures);
    game().wantedOnBar->picture = wanted->picture;
    floatUpAndDown();
}

void Balloon::floatUpAndDown() { flight = moveBy(this, {0, -0.3f}, 1).ease(Ease::sineInOut).loops(0, Loop::backAndForth); }

void Balloon::frame() {
    if (isTappedAnywhere() && !game().isComplete) changeLane();
}

void Balloon::changeLane() {
    constexpr float laneDistance = 3;
    play(game().tapSound);
    flight.stop();
    bool isGoingDown = std::exchange(isUp, !isUp);
    flight = move(this, startPlace - Vec2{0, isGoingDown ? laneDistance : 0}, 0.5f).then([this] { floatUpAndDown(); });
    punchTurn(this, isGoingDown ? -9.f : 9.f, 0.8f);
}

void Balloon::contactBegan(Collider& other) {
    Ref<Object> item = &other.object();
    auto sprite = item->get<Sprite>();
    if (!sprite || !item->getAbove<FlyingTreat>()) return;
    other.setOn(false);
    if (!likes(sprite->picture))
        bumpInto(item);
    else if (sprite->picture == wanted->picture)
        catchToy(item);
    else
        catchSweet(item);
    addProgress();
}

bool Balloon::likes(const Picture& treat) const {
    return treat == wanted->picture || std::ranges::find(treatSender->sweetPictures, treat) != treatSender->sweetPictures.end();
}

void Balloon::catchSweet(Ref<Object> item) {
    game().flyer->play("happy");
    sweets++;
    play(game().sweetSound, {.overlaps = true});
    takeIn(item, [this] { game().sweetsText->text = GameManager::instance->getLocalizedNumber(sweets); });
}

void Balloon::catchToy(Ref<Object> item) {
    game().flyer->play("happy");
    play(game().rightSound);
    copyAt(objectTemplate("core/effects/success"), item->position());
    takeIn(item, [this] { load(); });
    progress += 1 / toysToCollect;
}

void Balloon::bumpInto(Ref<Object> item) {
    play(game().wrongSound);
    game().flyer->play("no");
    progress -= 1 / (toysToCollect * 2);
    copyAt(objectTemplate("core/effects/puff"), item->position());
    bounceOff(item);
    item->destroy();
}

/// Up and away, as a ball does.
void Balloon::bounceOff(Ref<Object> item) {
    auto toy = copyAt(bouncedToy, item->position())->get<Sprite>();
    toy->picture = item->get<Sprite>()->picture;
    punch(mainCamera(), {0.4f, 0}, 0.6f);
    turnBy(toy, -900, 1.6f).ease(Ease::linear);
    jump(toy, item->position() + Vec2{9, -9}, 5, 1, 1.6f).ease(Ease::linear).then([toy] { toy->object().destroy(); });
}

void Balloon::takeIn(Ref<Object> item, std::function<void()> then) {
    scaleTo(item, item->localScale() / 3, 0.4f);
    move(item, basket->position(), 0.4f).then([item, then] {
        then();
        item->destroy();
    });
}

/// The toys look over the rim in a row.
void Balloon::load() {
    static constexpr std::array<Vec2, 5> places{{{-0.78f, 0.02f}, {0.78f, 0.02f}, {-0.4f, -0.1f}, {0.4f, -0.1f}, {0, -0.14f}}};
    if (toys.size() == places.size()) return;
    auto toy = copy(game().loaded, basket);
    toy->picture = wanted->picture;
    toy->object().setLocalPosition(places[toys.size()]);
    toy->object().setLocalScale(0);
    scaleTo(toy, 0.36f, 0.3f).ease(Ease::backOut);
    toys.push_back(toy);
}

/// No more are in it than the bar shows.
void Balloon::spill() {
    if (static_cast<float>(toys.size()) < progress * toysToCollect + 0.9f) return;
    auto toy = toys.back();
    toys.pop_back();
    jump(toy, toy->position() + Vec2{-1.5f, -9}, 2, 1, 1.2f).ease(Ease::linear).then([toy] { toy->object().destroy(); });
}

Tween Balloon::land() {
    constexpr int beforeGround = 30;
    flight.stop();
    shiftOrder(this, beforeGround);
    return move(this, {-1.4f, -2.4f}, 1.3f).ease(Ease::sineInOut);
}

/// Sums of tenths and twentieths may miss 1 by a hair.
void Balloon::addProgress() {
    progress = std::clamp(progress, 0.f, 1.f);
    if (progress > 0.999f) progress = 1;
    game().bar->fill = progress;
    spill();
    if (progress < 1 || game().isComplete) return;
    get<Collider>()->setOn(false);
    game().run(game().finish());
}

// ---- The flight

void SpaceAdventureGame::started() {
    beginGame();
    auto chosen = randomOf(flyers);
    chosen->show();
    flyer = chosen->child(0)->get<Animator>();
    run(changeSkies());
}

/// Each fades in over the one before, and the last one away before the first.
Routine SpaceAdventureGame::changeSkies() {
    constexpr float each = 15, fading = 3;
    for (size_t now = 0; !isComplete;) {
        co_await seconds(each);
        size_t next = (now + 1) % skies.size();
        Ref<Group> before = skies[now], after = skies[next];
        bool isOver = next > now;
        Ref<Group> changing = isOver ? after : before;
        after->colour.a = isOver ? 0.f : 1.f;
        after->show();
        for (auto& sky : {before, after})
            if (auto sun = space->child("Suns")->child(sky->name())) fade(sun->get<Group>(), sky == after, fading);
        co_await fade(changing, isOver, fading);
        before->hide();
        now = next;
    }
}

/// To the other lane, when something good comes along there, or something wrong here.
HelpingHand::Move SpaceAdventureGame::nextMove() {
    constexpr float tooLate = 1.5f, farAhead = 8;
    auto balloon = findFirst<Balloon>();
    if (!balloon || isComplete) return {};
    Ref<FlyingTreat> next;
    for (auto& one : findAll<FlyingTreat>()) {
        float ahead = one->position().x - balloon->position().x;
        bool isComing = ahead > tooLate && ahead < farAhead && !one->object().children().empty();
        if (isComing && (!next || one->position().x < next->position().x)) next = one;
    }
    if (!next) return {};
    bool isBelow = next->position().y < 0, isHere = isBelow != balloon->isUp;
    return {isHere == balloon->likes(next->object().child(0)->get<Sprite>()->picture) ? nullptr : balloon->basket};
}

Routine SpaceAdventureGame::finish() {
    onComplete();
    isComplete = true;
    co_await seconds(1);
    for (auto& row : space->allBelow<Parallax>()) row->setOn(false);
    for (auto& late : findAll<FlyingTreat>()) scaleTo(late, 0, 0.3f).then([late] { late->destroy(); });
    bars->hide();
    for (auto& gift : gifts) {
        gift->picture = wantedOnBar->picture;
        gift->object().setLocalScale(0.5f);
    }
    countingBasket->number->text.clear();  // unless there is something to count
    ground->show();
    Vec2 place = ground->position();
    ground->setPosition(place - Vec2{0, 5});
    move(ground, place, 1).ease(Ease::sineOut);
    moveBy(space->child("Worlds"), {0, -4}, 1).ease(Ease::sineIn);
    auto balloon = findFirst<Balloon>();
    co_await balloon->land();
    JoinsIn::call();
    co_await countingBasket->fill(balloon->sweets, 0.05f);
    co_await seconds(0.5f);
    gameOver();
}

}  // namespace space_adventure
