#include "games/arcade/space_adventure/space_adventure.h"

#include <array>
#include <cmath>

#include "core/game_manager/game_manager.h"
#include "core/helpers/draw.h"
#include "core/sound_manager/sound_manager.h"
#include "engine/camera.h"
#include "engine/collider.h"
#include "engine/touch.h"

namespace space_adventure {

namespace {
constexpr float behindView = -15, laneDistance = 3;
constexpr float apartInTrain = 3, endOfTrain = 1.9f;

SceneManagerSpaceAdventure& game() { return *SceneManagerSpaceAdventure::instance; }

enum class Clip { wrong, candy, tap, right };

/// Of a wide phone's view, so that the train fits on any screen.
float viewShare() { return std::clamp(mainCamera()->view().size().x / 20, 0.72f, 1.f); }

void play(Clip clip) { play(game().audioClips.at(static_cast<size_t>(clip)), {.overlaps = clip == Clip::candy}); }
}  // namespace

// ---- What flies past

/// How things come along in each place: straight, hopping, in waves, whirling, or down from above.
static float swayOf(size_t place, float ahead) {
    switch (place) {
        case 1:
            return 1.5f * std::abs(std::sin(ahead * 0.8f));
        case 2:
            return 1.7f * std::sin(ahead * 0.6f);
        case 3:
            return 0.8f * std::sin(ahead * 1.8f);
        case 4:
            return 0.45f * ahead;
        default:
            return 0;
    }
}

/// What the balloon has missed may still meet one of its friends. All else is gone before it gets to whoever dreams.
void FlyingTreat::frame() {
    constexpr float missed = 1.3f;
    if (object().localPosition().x < behindView) destroy();
    auto balloon = findFirst<SpaceAdventurePlayer>();
    if (!balloon) return;
    float ahead = position().x - balloon->position().x;
    if (ahead < -missed && !balloon->isForTrain(*this)) vanish();
    // The last bit is straight, so that it can be seen where it will pass.
    float inwards = lane > 0 ? -1.f : 1.f;
    setPosition({position().x, lane + inwards * swayOf(game().dreamersServed, std::max(0.f, ahead - 3))});
}

void FlyingTreat::vanish() {
    if (object().children().empty()) return;
    auto look = object().child(0);
    if (!look->get<Collider>()->isOn()) return;  // it is on its way into the basket
    look->get<Collider>()->setOn(false);
    scaleTo(look, 0, 0.3f);
}

void TreatSender::sendOn() { run(generateCandy()); }

void TreatSender::pause() {
    stopRoutines();
    for (auto& treat : findAll<FlyingTreat>()) treat->vanish();
}

/// Every other toy is a wanted one, and those change lanes, so that there is always something to do.
Routine TreatSender::generateCandy() {
    constexpr float near = 7.5f;
    constexpr int sweetsAfter = 4;
    Vec2 next = instantiatePosition.back();
    auto wanted = [&] { return findFirst<SpaceAdventurePlayer>()->wantedToy; };
    instantiateToy({findFirst<SpaceAdventurePlayer>()->position().x + near - position().x, next.y}, wanted());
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

Vec2 Dreamer::meetingPlace() const {
    constexpr float fromEdge = 0.42f, height = -1.9f;  // of half the view
    return {mainCamera()->view().max.x * (1 - fromEdge), height};
}

void Dreamer::comeBy(bool isThinking) {
    constexpr float seconds = 0.8f;
    constexpr float size = 1.25f;
    object().show();
    object().setLocalScale(size * viewShare());
    thought->setShown(isThinking);
    setPosition({mainCamera()->view().max.x + 3, meetingPlace().y});
    move(this, meetingPlace(), seconds).ease(Ease::backOut);
}

void Dreamer::flyAhead() {
    move(this, {mainCamera()->view().max.x + 4, meetingPlace().y + 1}, 0.7f).ease(Ease::quadIn).then([this] { object().hide(); });
}

void Dreamer::receive() {
    constexpr float inArms = 1.5f;
    gift->picture = dream->picture;
    gift->object().show();
    gift->object().setLocalScale(gift->object().localScale() * inArms);
    punchScale(gift, {0.3f, 0.3f}, 0.5f);
    play(AudioClip("yay"));
    copyAt(objectTemplate("core/effects/hearts"), gift->position() + Vec2{0, 1});
    rejoice();
}

void Dreamer::rejoice() {
    anim->play(joy);
    punchScale(anim, {0.15f, 0.15f}, 0.5f);
}

Routine Dreamer::fetch(Ref<Object> treat, Vec2 to) {
    constexpr float there = 0.45f, back = 0.5f;
    isAway = true;
    play(AudioClip("whoosh"), {.overlaps = true});
    co_await move(this, treat->position() - Vec2{0.9f, 1}, there);
    copyAt(magic, treat->position());
    punchScale(treat, {0.6f, 0.6f}, 0.4f);
    jump(treat, to, 1.4f, 1, back);
    co_await jump(this, to - Vec2{1.8f, 0}, 1.4f, 1, back);
    isAway = false;
}

// ---- The balloon

void SpaceAdventurePlayer::started() {
    defaultPos = position();
    auto dreams = treatSender->toyPictures;
    shuffle(dreams);
    for (size_t i = 0; i < game().dreamers.size(); i++) game().dreamers[i]->dreamOf(dreams.at(i % dreams.size()));
    floatUpAndDown();
    run(hearWish(game().dreamers[0]));
}

/// Who comes next shows what it dreams of, and flies ahead.
Routine SpaceAdventurePlayer::hearWish(Ref<Dreamer> dreamer) {
    wish->picture = wantedToy = dreamer->dream->picture;
    dreamer->comeBy(true);
    co_await seconds(1.4f);
    punchScale(wish, {0.3f, 0.3f}, 0.5f);
    play(Clip::tap);
    dreamer->flyAhead();
    co_await seconds(0.3f);
    treatSender->sendOn();
}

void SpaceAdventurePlayer::floatUpAndDown() {
    flight = moveBy(this, {0, -0.3f}, 1).ease(Ease::sineInOut).loops(0, Loop::backAndForth);
}

void SpaceAdventurePlayer::frame() {
    bool isFree = !GameManager::instance->disableClickOnScreen && !isMeeting && !game().isGameComplete;
    if (isFree && isPointerPressed() && friendUnder(pointer().position())) {
        run(sendOut(friendUnder(pointer().position())));
    } else if (isFree && isPointerPressed()) {
        touchedAt = pointer().position().y;
        changeLane();
    } else if (isFree) {
        followFinger();
    }
    pullTrain();
}

void SpaceAdventurePlayer::changeLane() {
    play(Clip::tap);
    bool isGoingDown = std::exchange(moveDownBalloon, !moveDownBalloon);
    flyTo(defaultPos.y - (isGoingDown ? laneDistance : 0));
    punchTurn(this, isGoingDown ? -9.f : 9.f, 0.8f);
}

void SpaceAdventurePlayer::hoverAt(Vec2 place, float seconds) {
    flight.stop();
    flight = move(this, place, seconds).then([this] { floatUpAndDown(); });
}

/// A finger that goes up or down takes the balloon along, which stays in the nearer lane afterwards.
void SpaceAdventurePlayer::followFinger() {
    constexpr float noTap = 0.9f, gentle = 9;
    if (isFingerAtWork() && isPointerDown()) {
        float y = pointer().position().y;
        isLed = isLed || std::abs(y - touchedAt) > noTap;
        if (!isLed) return;
        flight.stop();
        float goal = std::clamp(y - 1, defaultPos.y - laneDistance, defaultPos.y);
        setPosition({position().x, mix(position().y, goal, std::min(1.f, gentle * frameSeconds()))});
        moveDownBalloon = position().y > defaultPos.y - laneDistance / 2;
    } else if (std::exchange(isLed, false)) {
        flyTo(defaultPos.y - (moveDownBalloon ? 0 : laneDistance));
    }
}

/// One behind the other on a rope, each a little later than the one before it.
void SpaceAdventurePlayer::pullTrain() {
    constexpr float lag = 9;
    rope->points.clear();
    if (!train.empty()) rope->points.push_back(position());
    Vec2 place = position();
    for (size_t i = 0; i < train.size(); i++) {
        place += stepInTrain(i);
        if (train[i]->isAway) continue;
        train[i]->setPosition(mix(train[i]->position(), place, std::min(1.f, lag * frameSeconds())));
        place = train[i]->position();
        rope->points.push_back(place);
    }
}

/// From the one before it. Where the view is narrow they fly up and down in turn.
Vec2 SpaceAdventurePlayer::stepInTrain(size_t number) const {
    constexpr float aboveBasket = 0.9f;
    float room = defaultPos.x - mainCamera()->view().min.x - endOfTrain * viewShare();
    float along = std::min(apartInTrain, room / static_cast<float>(std::max<size_t>(1, train.size())));
    float swerve = apartInTrain - along;
    if (number == 0) return {-along, aboveBasket + swerve / 2};
    return {-along, number % 2 == 1 ? -swerve : swerve};
}

// ---- Its friends

Ref<Dreamer> SpaceAdventurePlayer::friendUnder(Vec2 finger) const {
    auto isTouched = [&](const Ref<Dreamer>& one) { return one->get<Collider>()->holds(finger); };
    auto found = std::ranges::find_if(train, isTouched);
    return found == train.end() ? nullptr : *found;
}

/// Whoever of them it comes to catches what the balloon has missed.
bool SpaceAdventurePlayer::isForTrain(FlyingTreat& treat) {
    if (treat.object().children().empty()) return false;
    Ref<Object> look = treat.object().child(0);
    if (isMeeting || train.empty() || !look->get<Collider>()->isOn() || !likes(look->get<Sprite>()->picture)) return false;
    auto friendly = friendUnder(look->position());
    if (friendly && !friendly->isAway) {
        friendly->rejoice();
        look->get<Collider>()->setOn(false);
        catchTreat(look);
    }
    return true;
}

Ref<Object> SpaceAdventurePlayer::fetchable() const {
    constexpr float seen = 1;
    Ref<Object> nearest;
    for (auto& treat : findAll<FlyingTreat>()) {
        float x = treat->position().x;
        if (treat->object().children().empty() || x < position().x || x > mainCamera()->view().max.x - seen) continue;
        Ref<Object> look = treat->object().child(0);
        bool isFlying = look->get<Collider>()->isOn() && likes(look->get<Sprite>()->picture);
        if (isFlying && (!nearest || x < nearest->position().x)) nearest = look;
    }
    return nearest;
}

Routine SpaceAdventurePlayer::sendOut(Ref<Dreamer> friendly) {
    friendly->rejoice();
    play(friendly->voice, {.overlaps = true});
    auto treat = fetchable();
    if (!treat || friendly->isAway) co_return;
    knowsFriends = true;
    treat->get<Collider>()->setOn(false);
    auto way = treat->parent()->get<MoveObject>();
    way->isMoving = false;
    auto fetching = friendly->fetch(treat, toyDropPos->position());
    co_await fetching;
    way->isMoving = true;
    catchTreat(treat);
}

void SpaceAdventurePlayer::contactBegan(Collider& other) {
    Ref<Object> item = &other.object();
    auto sprite = item->get<Sprite>();
    if (!sprite || !item->getAbove<FlyingTreat>()) return;
    other.setOn(false);
    catchTreat(item);
}

void SpaceAdventurePlayer::catchTreat(Ref<Object> item) {
    const Picture& picture = item->get<Sprite>()->picture;
    if (!likes(picture))
        bumpInto(item);
    else if (picture == wantedToy)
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
    if (isMeeting) return;  // a friend brings one more than is needed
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
    isMeeting = true;
    treatSender->pause();
    run(handOver(dreamers[done++]));
}

/// The child leads the train to whoever dreamed. It gets its toys and comes along.
Routine SpaceAdventurePlayer::handOver(Ref<Dreamer> dreamer) {
    co_await seconds(0.5f);  // the last one is on its way into the basket
    dreamer->comeBy(false);
    moveDownBalloon = true;
    co_await seconds(0.8f);
    game().help->hurry();
    flight.stop();
    steered->reach.x *= viewShare();
    auto meet = steered->catchAll({dreamer}, [](Ref<Object>) {});
    co_await meet;
    steered->reach.x /= viewShare();
    for (auto& toy : toys) {
        toy->object().setParent(nullptr);
        jump(toy, dreamer->gift->position(), 1, 1, 0.4f).then([toy] { toy->object().destroy(); });
    }
    toys.clear();
    co_await seconds(0.4f);
    dreamer->receive();
    co_await seconds(0.9f);
    auto& dreamers = game().dreamers;
    size_t served = ++game().dreamersServed;
    game().journey->getOn(static_cast<float>(served) / static_cast<float>(dreamers.size()));
    auto boarding = takeAlong(dreamer);
    co_await boarding;
    if (served == dreamers.size()) co_return;
    isMeeting = false;
    run(hearWish(dreamers[served]));
}

/// The others make room, and the balloon gets what it lends. Only the moon stays where it is.
Routine SpaceAdventurePlayer::takeAlong(Ref<Dreamer> dreamer) {
    constexpr float size = 0.8f, seconds = 0.9f, foremost = 0.25f;
    dreamer->isAway = true;
    train.insert(train.begin(), dreamer);
    if (train.size() < game().dreamers.size()) {
        Rect view = mainCamera()->view();
        float goal = view.min.x + endOfTrain + apartInTrain * static_cast<float>(train.size());
        defaultPos.x = std::max(defaultPos.x, std::min(goal, foremost * view.max.x));
        flyTo(defaultPos.y);
        play(AudioClip("whoosh"));
        scaleTo(dreamer, size * viewShare(), seconds);
        co_await jump(dreamer, defaultPos + stepInTrain(0), 2, 1, seconds);
        dreamer->isAway = false;
    }
    for (auto& one : train) one->rejoice();
    for (auto& one : train)
        if (one->loan) one->loan->setShown(one == dreamer);
    for (auto& part : basket) part->setShown(!dreamer->carriesPilot);
    copyAt(objectTemplate("core/effects/puff"), position());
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
    if (isGameComplete) return {touchEach->waiting().empty() ? nullptr : touchEach->waiting().front()};
    if (balloon->isMeeting) return balloon->steered->nextMove();
    if (!balloon->train.empty() && !balloon->knowsFriends && balloon->fetchable()) return {balloon->train[0]};
    Ref<FlyingTreat> next;
    for (auto& one : findAll<FlyingTreat>()) {
        float ahead = one->position().x - balloon->position().x;
        bool isComing = ahead > tooLate && ahead < farAhead && !one->object().children().empty();
        if (isComing && (!next || one->position().x < next->position().x)) next = one;
    }
    if (!next) return {};
    bool isBelow = next->lane < 0, isHere = isBelow != balloon->moveDownBalloon;
    return {isHere == balloon->likes(next->object().child(0)->get<Sprite>()->picture) ? nullptr : balloon->objectPointer()};
}

void SceneManagerSpaceAdventure::onGameComplete() {
    isComplete = true;
    run(gameComplete());
}

Routine SceneManagerSpaceAdventure::gameComplete() {
    co_await until([this] { return findFirst<SpaceAdventurePlayer>()->train.size() == dreamers.size(); });
    isGameComplete = true;
    for (auto& moving : starParent->allBelow<MoveObject>()) moving->isMoving = false;
    for (auto& late : findAll<FlyingTreat>()) late->destroy();
    bars->hide();
    moveBy(starParent->child("Worlds"), {0, -6}, 0.8f).ease(Ease::sineIn);
    gatherRoundMoon();
    co_await seconds(1);
    completePanel->show();
    auto balloon = findFirst<SpaceAdventurePlayer>();
    co_await candyCount->fill(balloon->candyCounter, 0.05f);
    auto party = feast();
    co_await party;
    gameOver();
}

/// It swells in the middle, two friends on either side.
void SceneManagerSpaceAdventure::gatherRoundMoon() {
    constexpr float seconds = 0.9f, fromMiddle = 0.67f, size = 0.95f;
    static constexpr std::array<Vec2, 4> corners{{{1, 1.2f}, {1, -3.4f}, {-1, -3.6f}, {-1, 0.8f}}};
    auto balloon = findFirst<SpaceAdventurePlayer>();
    auto friends = std::exchange(balloon->train, {});
    float side = mainCamera()->view().max.x * fromMiddle;
    auto moon = friends[0];
    for (size_t i = 0; i < corners.size(); i++) {
        auto guest = friends[i + 1];
        guests.push_back(guest);
        move(guest, {corners[i].x * side, corners[i].y}, seconds).ease(Ease::sineInOut);
        scaleTo(guest, size * viewShare(), seconds);
    }
    constexpr Vec2 place{0.9f, -2.95f};
    moon->gift->object().hide();
    move(moon, place, seconds).ease(Ease::sineInOut);
    scaleTo(moon, 1.6f, seconds).ease(Ease::backOut);
    balloon->hoverAt({-2.6f * viewShare(), -0.2f}, seconds);
    guests.push_back(balloon);
    guests.push_back(moon);
}

/// Each guest that the child touches gets a sweet, and dances. The moon eats the whole basket.
Routine SceneManagerSpaceAdventure::feast() {
    help->hurry();
    auto serve = [this](Ref<Object> guest) { run(eat(guest)); };
    auto meal = touchEach->go(guests, serve);
    co_await meal;
    co_await seconds(1.2f);
    constexpr Vec2 onMoon{0.9f, -0.2f};
    findFirst<SpaceAdventurePlayer>()->hoverAt(onMoon, 0.8f);
    copyAt(objectTemplate("core/effects/confetti"), {0, 5.4f});
    co_await seconds(2.4f);
}

Routine SceneManagerSpaceAdventure::eat(Ref<Object> guest) {
    constexpr float there = 0.5f, large = 1.5f;
    Ref<Object> treat = candyCount;
    if (guest != guests.back()) {
        treat = treats.back();
        treats.pop_back();
        treat->setPosition(candyCount->position() + Vec2{0, 1});
        treat->show();
    }
    play(AudioClip("whoosh"), {.overlaps = true});
    scaleTo(treat, large, there);
    if (guest->get<Dreamer>()) jump(guest, guest->position(), 1, 1, 2 * there);
    co_await jump(treat, guest->position() + Vec2{0, 1}, 1.5f, 1, there);
    play(AudioClip("munch"), {.overlaps = true});
    copyAt(objectTemplate("core/effects/right_move"), treat->position());
    scaleTo(treat, 0, 0.3f);
    if (auto dreamer = guest->get<Dreamer>()) {
        play(dreamer->voice, {.overlaps = true});
        dreamer->anim->play(dreamer->dance);
    } else
        selectedCharacterAnimator->play("a_happy");
}

}  // namespace space_adventure
