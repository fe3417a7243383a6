#include "games/mazes/ball_maze/ball_maze.h"

#include <array>
#include <map>

#include "core/analytics/analytics_manager.h"
#include "core/back/back_button.h"
#include "core/drag/drag.h"
#include "core/game_manager/game_manager.h"
#include "core/sound_manager/sound_manager.h"
#include "core/sound_manager/sparing.h"
#include "engine/animator.h"
#include "engine/camera.h"
#include "engine/settings.h"
#include "engine/touch.h"
#include "games/mazes/way_through.h"

namespace ball_maze {

namespace {
constexpr float field = 1.7f;                    // from the middle of one to that of the next
constexpr Vec2 leastRoom{7 * field, 4 * field};  // of the largest maze; smaller ones are drawn larger
constexpr Vec2 border{2.9f, 1.2f};               // around a maze that fills a wide view
constexpr float hedgeWidth = 0.45f;
constexpr Vec2 feet{0, -0.62f};  // of a friend, from the middle of its field
constexpr int besideMaze = 300;  // orders
constexpr float lowest = -1.5f;  // for a hand that points from below
constexpr std::string_view highScore = "HighScore";
}  // namespace

// ---- The hedges

char HedgePlan::at(int column, int row) const {
    bool isInside = column >= 0 && column < width() && row >= 0 && row < height();
    return isInside ? rows[static_cast<size_t>(row)].at(static_cast<size_t>(column)) : '.';
}

/// From the middle of the first garden.
Vec2 HedgePlan::place(int column, int row) const {
    int wide = (width() - 1) / gardens;
    return Vec2{static_cast<float>(2 * column - wide), static_cast<float>(height() - 2 * row - 1)} * (field / 4);
}

float HedgePlan::gardenWidth() const { return place((width() - 1) / gardens, 0).x * 2 * object().scale().x; }

void HedgePlan::created() {
    Vec2 view = mainCamera()->view().size(), size = place((width() - 1) / gardens, 0) * 2, last = place(width() - 1, 0);
    Vec2 room{std::max(leastRoom.x, view.x - border.x), leastRoom.y};
    if (room.x > leastRoom.x) room.y = view.y - border.y;
    object().setLocalScale(std::min(room.x / size.x, room.y / size.y));
    ground->picture = MazeManager::instance->season().ground;
    ground->stretch = Vec2{last.x + size.x / 2, size.y} - Vec2{1, 1};
    ground->object().setLocalPosition({(last.x - size.x / 2) / 2, 0});
    growHedges({1, 0});
    growHedges({0, 1});
    auto& wonders = MazeManager::instance->season().wonders;
    size_t hidden = 0;
    for (int row = 0; row < height(); row++)
        for (int column = 0; column < width(); column++) {
            char sign = at(column, row);
            if (sign == 'B')
                for (auto& one : starts) one->setLocalPosition(place(column, row));
            if (sign == 'c')
                for (auto& one : halfway) one->setLocalPosition(place(column, row));
            if (sign == 'X')
                for (auto& one : exits) one->setLocalPosition(place(column, row));
            if (sign == 'h') copy(hedgehog, &object())->setLocalPosition(place(column, row));
            if (sign == 'g') copy(gate, &object())->setLocalPosition(place(column, row));
            if (sign == 'k') copy(bell, &object())->setLocalPosition(place(column, row));
            placeTrampoline(column, row);
            if (sign == 'w') copy(wonders[hidden++ % wonders.size()], &object())->setLocalPosition(place(column, row));
        }
}

void HedgePlan::placeTrampoline(int column, int row) {
    static const std::map<char, Vec2> ways{{'<', {-1, 0}}, {'>', {1, 0}}, {'^', {0, 1}}, {'v', {0, -1}}};
    auto way = ways.find(at(column, row));
    if (way == ways.end()) return;
    auto placed = copy(trampoline, &object());
    placed->setLocalPosition(place(column, row));
    placed->get<Trampoline>()->landing = object().world()(place(column, row) + way->second * field);
}

/// All that run that way, each as long as it goes.
void HedgePlan::growHedges(Vec2 way) {
    int right = static_cast<int>(way.x), down = static_cast<int>(way.y);
    auto isHedge = [&](int column, int row, int steps) { return at(column + right * steps, row + down * steps) == '#'; };
    for (int row = 0; row < height(); row++)
        for (int column = 0; column < width(); column++) {
            if (!isHedge(column, row, 0) || isHedge(column, row, -1) || !isHedge(column, row, 1)) continue;
            int steps = 1;
            while (isHedge(column, row, steps + 1)) steps++;
            growHedge(place(column, row), place(column + right * steps, row + down * steps));
        }
}

void HedgePlan::growHedge(Vec2 from, Vec2 to) {
    auto grown = copy(hedge, &object());
    grown->setLocalPosition((from + to) / 2);
    Vec2 half = (to - from) / 2;
    grown->get<Box>()->size = Vec2{std::abs(half.x), std::abs(half.y)} * 2 + Vec2{hedgeWidth, hedgeWidth};
    auto& season = MazeManager::instance->season();
    auto tones = grown->allBelow<LineDrawing>();
    for (size_t i = 0; i < tones.size(); i++) {
        tones[i]->points = {-half, half};
        tones[i]->colour = season.hedge.at(i);
    }
    grown->child("Blossom")->get<Sprite>()->picture = season.blossom;
}

void Wonder::wake() {
    isAwake = true;
    asleep->hide();
    awake->show();
    play(sound, {.overlaps = true});
}

void GateBell::ring() {
    if (std::exchange(hasRung, true)) return;
    play(ringing, {.overlaps = true});
    get<Animator>()->play("shake");
    copyAt(objectTemplate("core/effects/success"), position());
    for (auto& one : findAll<Collider>()) {
        if (one->object().tag != "Gate") continue;
        one->setOn(false);
        one->get<Animator>()->play("open");
        copyAt(objectTemplate("core/effects/puff"), one->position());
        play(opening);
    }
}

// ---- The ball

void RollingBall::started() { colliderBall = get<Collider>(); }

void RollingBall::pressed() {
    takeUp();
    playUnlessAnswered("piece-up");
    Drag::onHeld(this);
}

void RollingBall::takeUp() {
    auto& maze = *MazeManager::instance;
    maze.handStart->leave();
    startPos = currentPos = touchingFinger().position();
    startNewLine(position());
    positions = {position()};
    moveIndex = landed = 0;
    startLine = startMovement = isHeld = true;
    line->show();
    maze.clickOnHintOn();
}

void RollingBall::startNewLine(Vec2 position) {
    line->points.clear();
    line->growTo(position);
}

/// A finger that has run into a hedge need not let go: it takes up the ball again where that lies.
void RollingBall::dragged() {
    constexpr float near = 0.8f;
    currentPos = touchingFinger().position();
    bool isLying = !startMovement && !isFinished && colliderBall->isOn();
    if (isLying && ::distance(currentPos, position()) < near * object().scale().x) takeUp();
    if (!startLine || !isHeld) return;
    if (::distance(startPos, currentPos) > avgDistance) drawOn();
}

void RollingBall::drawOn() {
    Vec2 way = currentPos - startPos;
    float steps = std::max(std::abs(way.x), std::abs(way.y)) / RESOLUTION;
    keepLoop = true;
    for (int i = 0; static_cast<float>(i) < steps && keepLoop; i++) {
        startPos += way / steps;
        for (auto& met : collidersAt(startPos)) meet(*met);
        line->growTo(startPos, 0);
        positions.push_back(startPos);
    }
    startPos = currentPos;
}

void RollingBall::meet(Collider& other) {
    auto& maze = *MazeManager::instance;
    const std::string& kind = other.object().tag;
    if (kind == "Bell") {
        other.get<GateBell>()->ring();
    } else if (kind == "Player" || kind == "Gate") {
        stopLine();
        play(maze.dragWrong);
    } else if (kind == "Respawn") {
        stopLine();
        fade(other.get<Sprite>(), 1, 0.5f);
        play(maze.collide);
    } else if (kind == "Finish") {
        stopLine();
        colliderBall->setOn(false);
        isFinished = true;
        maze.clickOnHintOn();
    }
}

void RollingBall::stopLine() { startLine = keepLoop = false; }

void RollingBall::released() { isHeld = false; }

/// It rolls along behind the finger, faster if that is far ahead.
void RollingBall::frame() {
    constexpr size_t close = 6, fastest = 5;
    constexpr float patience = 0.3f;
    if (!startMovement) return;
    colliderBall->setOn(false);
    size_t steps = std::clamp<size_t>((positions.size() - moveIndex) / close, 1, fastest);
    while (steps-- > 0 && moveIndex + 1 < positions.size()) rollOn();
    if (moveIndex + 1 < positions.size()) return;
    if (!isHeld || !startLine) return arrive();
    if (still <= patience && (still += frameSeconds()) > patience) comeToRest("idle");  // the finger pauses
}

void RollingBall::rollOn() {
    currentPosition = positions[moveIndex];
    Vec2 before = position();
    setPosition(towards(before, currentPosition, speed));
    roll(position() - before);
    if (moveIndex >= landed) {
        letSprout();
        bounce();
    }
    wakeWonders();
    enterNextGarden();
    if (track.length() == 0) track.begin(before);
    track.goTo(position());
    findChick();
    letFollow();
    distance = ::distance(position(), currentPosition);
    still = 0;
    play(MazeManager::instance->ballRoll);
    if (distance <= 0.1f) moveIndex++;
}

void RollingBall::roll(Vec2 by) {
    float degreesEachUnit = 57.3f / (0.5f * object().scale().x);
    float forwards = std::abs(by.x) > std::abs(by.y) ? -by.x : by.y;
    look->setLocalTurn(look->localTurn() + forwards * degreesEachUnit);
}

/// The way that the child has found stays in bloom.
void RollingBall::letSprout() {
    constexpr float apart = 0.85f;
    for (Object* grown : sprouts->children())
        if (::distance(grown->position(), position()) < apart * object().scale().x) return;
    auto grown = copy(sprout, sprouts);
    grown->setPosition(position());
    grown->get<Sprite>()->picture = MazeManager::instance->season().sprout;
    playApart(sproutSound, 0.1f);
}

/// The ball rolls in by itself, because the view moves on below the finger.
void RollingBall::enterNextGarden() {
    auto& maze = *MazeManager::instance;
    float width = maze.mazePrefabTemp->get<HedgePlan>()->gardenWidth();
    float x = std::round(position().x / width) * width;
    if (std::abs(maze.shownGarden - x) < 0.1f) return;
    maze.showGarden(x);
    float side = std::copysign(field * object().scale().x, x - position().x);
    positions.resize(moveIndex + 1);
    for (Vec2 at = position(); std::abs(at.x - position().x) < std::abs(side); at.x += std::copysign(RESOLUTION, side))
        positions.push_back(at);
    isHeld = false;
}

void RollingBall::bounce() {
    constexpr float near = 0.3f;
    for (auto& one : findAll<Trampoline>()) {
        if (::distance(one->position(), position()) > near * object().scale().x) continue;
        play(one->sound, {.overlaps = true});
        one->get<Animator>()->play("hop");
        return flyTo(one->landing);
    }
}

/// Over the hedge. If the line has already come round to there, it rolls on along it; else it waits there for the finger.
void RollingBall::flyTo(Vec2 landing) {
    constexpr float high = 1.3f, step = 0.03f;
    auto isThere = [&](Vec2 place) { return ::distance(place, landing) < 0.5f * object().scale().x; };
    auto rest = std::find_if(positions.begin() + static_cast<std::ptrdiff_t>(moveIndex), positions.end(), isThere);
    if (rest == positions.end() && isFinished) return;
    std::vector<Vec2> flight;
    for (float share = 0; share < 1; share += step)
        flight.push_back(mix(position(), landing, share) + Vec2{0, 4 * high * share * (1 - share)});
    landed = flight.size();
    flight.push_back(landing);
    if (rest == positions.end()) {
        isHeld = false;
        startLine = true;
    }
    flight.insert(flight.end(), rest, positions.end());
    positions = flight;
    moveIndex = 0;
    punchScale(look, {0.5f, 0.5f}, 0.6f);
}

void RollingBall::wakeWonders() {
    constexpr float near = 0.6f;
    for (auto& one : findAll<Wonder>()) {
        if (one->isAwake || ::distance(one->position(), position()) > near * object().scale().x) continue;
        one->wake();
        punchScale(look, {0.1f, 0.1f}, 0.5f);
    }
}

void RollingBall::findChick() {
    constexpr float near = 0.9f;
    auto figure = chick->child(0)->get<Figure>();
    if (std::ranges::count(followers, figure, &Follower::figure)) return;
    if (::distance(chick->position(), position()) > near * object().scale().x) return;
    followers.push_back({figure, track.length()});
    figure->get<Collider>()->setOn(false);
    figure->get<Animator>()->play("happy");
    copyAt(objectTemplate("core/effects/hearts"), chick->position());
    play(chickSound, {.overlaps = true});
}

/// One behind the other, each on the way that the ball has taken.
void RollingBall::letFollow() {
    constexpr float longestStep = 0.25f;
    float apart = 1.6f * object().scale().x;
    for (size_t i = 0; i < followers.size(); i++) {
        float behind = apart * static_cast<float>(i + 1);
        if (track.length() - behind <= followers[i].from) return;  // there is no room yet
        auto& one = followers[i].figure->object();
        Vec2 place = track.behind(behind) + feet * object().scale().y;
        if (auto animator = one.get<Animator>(); animator->state() != "run") animator->play("run");
        if (float side = place.x - one.position().x; std::abs(side) > 0.01f)
            one.setLocalScale({std::copysign(one.localScale().x, side), one.localScale().y});
        one.setPosition(towards(one.position(), place, longestStep));
    }
}

void RollingBall::comeToRest(const std::string& followersState) {
    hush(MazeManager::instance->ballRoll);
    for (auto& one : followers) one.figure->get<Animator>()->play(followersState);
}

void RollingBall::arrive() {
    startMovement = isHeld = false;
    comeToRest(isFinished ? "happy" : "idle");
    line->hide();
    turnTo(look, 0, 0.3f);
    if (isFinished) {
        Drag::onAccepted(this);
        constexpr float friendsHead = 1.4f, radius = 0.75f;
        Vec2 friendsPlace = MazeManager::instance->handPosEnd;
        float above = std::min(friendsPlace.y + friendsHead * object().scale().y, mainCamera()->view().max.y - radius);
        jump(this, {friendsPlace.x, above}, 1, 1, 0.4f);
        MazeManager::instance->onLevelComplete();
    } else if (startLine)
        awaitFinger();
    else
        bounceBack();
}

/// So that it does not stay in the hedge that it has met.
void RollingBall::bounceBack() {
    Drag::onRefused(this);
    auto isClear = [&](Vec2 place) { return ::distance(place, position()) > 0.5f * object().scale().x; };
    auto clear = std::ranges::find_if(positions.rbegin(), positions.rend(), isClear);
    move(this, clear == positions.rend() ? positions.front() : *clear, 0.25f).then([this] { awaitFinger(); });
}

void RollingBall::awaitFinger() {
    colliderBall->setOn(true);
    MazeManager::instance->handStart->waitAt(this);
}

// ---- How a maze begins

Routine MazeOpening::begin() {
    auto& maze = *MazeManager::instance;
    smallBall->hide();
    co_await seconds(0.6f);
    for (auto& balloon : balloons) {
        copyAt(objectTemplate("core/effects/pop"), balloon->position() + Vec2{0, 2.6f});
        balloon->hide();
        play(maze.popSound, {.overlaps = true});
        co_await seconds(0.15f);
    }
    play(maze.jumpIn);
    move(largeBall, smallBall->position(), 0.5f);
    scaleTo(largeBall, 0.45f, 0.5f).then([this] {
        smallBall->show();
        largeBall->hide();
    });
    co_await seconds(0.4f);
    maze.handStart->show();
}

// ---- The mazes

void MazeManager::started() {
    home = mainCamera()->position();
    levelNumber = settings.get(highScore, 0);
    if (levelNumber < 0 || levelNumber >= static_cast<int>(mazePrefab.size())) levelNumber = 0;
    nextPanel->hide();
    handStart->way = [this] { return wayOut(); };
    onButtonClick(levelNumber);
    SoundManager::instance->playBackgroundMusic(bgSound, true);
    getSceneNumber();
    AnalyticsManager::instance->logEventSceneName();
}

void MazeManager::onButtonClick(int number) {
    levelNumber = number;
    hintButton->show();
    for (auto& one : seasons) one->object().setShown(&*one == &season());
    mazePrefabTemp = copyAt(mazePrefab.at(static_cast<size_t>(number)), {0, 0});
    Vec2 besideHand{0.5f, -0.5f};
    letFriendsFollow();
    handPosStart = mazePrefabTemp->child(2)->position();
    handStart->setPosition(handPosStart + besideHand);
    handPosEnd = mazePrefabTemp->child(3)->position();
    bool isLow = handPosEnd.y < lowest;  // there the hand points from above
    handOut->setPosition(handPosEnd + besideHand * Vec2{1, isLow ? -1.f : 1.f});
    handOut->setLocalScale({1, isLow ? -1.f : 1.f});
    handStart->hide();
    clickOnHintOn();
}

std::vector<Vec2> MazeManager::wayOut() const {
    auto ball = findFirst<RollingBall>();  // none, while it still jumps in
    Vec2 from = ball ? ball->position() : handPosStart, to = handPosEnd;
    for (auto& one : findAll<Collider>())
        if (one->object().tag == "Gate" && one->position().x > from.x) to = one->position() + Vec2{0.5f, 0};
    return wayThrough(from, to, [](Vec2 place, float room) {
        return std::ranges::none_of(collidersInCircle(place, room), [](auto& one) {
            const std::string& kind = one->object().tag;
            return kind == "Player" || kind == "Respawn";
        });
    });
}

void MazeManager::showGarden(float x) {
    shownGarden = x;
    move(mainCamera(), home + Vec2{x, 0}, 0.9f).ease(Ease::sineInOut);
}

void MazeManager::showWayOut(bool isShown) {
    hintOn->setShown(isShown);
    hintOff->setShown(!isShown);
    handOut->setShown(isShown);
}

void MazeManager::onLevelComplete() {
    if ((levelNumber + 1) % 3 != 0) {
        nextPanel->show();
        hintButton->hide();
        gatherFriends();
    } else {
        savePlayerPrefsData();
        run(playBall());
    }
    handStart->hide();
    handOut->hide();
    play(winYaa);
}

/// They look over the ball until it rolls.
void MazeManager::letFriendsFollow() {
    constexpr float size = 0.8f, behind = 1.2f;
    constexpr float aside[] = {1.2f, -0.2f};
    auto ball = mazePrefabTemp->getBelow<RollingBall>(true);
    for (int i = 0; i < levelNumber % 3; i++) {
        auto one = copy(friendOf(levelNumber - 1 - i), mazePrefabTemp);
        for (auto& collider : one->allBelow<Collider>()) collider->setOn(false);  // the finger wants the ball
        one->setLocalScale(one->localScale() * size);
        one->setLocalPosition(ball->object().localPosition() + feet + Vec2{aside[i], behind});
        one->get<Animator>()->play("idle");
        ball->followers.push_back({one->get<Figure>()});
    }
}

/// All who have had the ball in this visit play with it while the next maze waits.
void MazeManager::gatherFriends() {
    constexpr float apart = 3.6f, size = 1.45f;
    for (Object* former : players->children()) former->destroy();
    int count = levelNumber % 3 + 1;
    for (int i = 0; i < count; i++) {
        auto one = copy(friendOf(levelNumber + 1 - count + i), players);
        moveToLayer(one, Layer("UI"));
        one->setLocalPosition({(static_cast<float>(i) - static_cast<float>(count - 1) / 2) * apart, 0});
        one->setLocalScale(size);
        one->get<Animator>()->play("dance");
    }
    constexpr float untilPanelCovers = 0.5f;
    after(untilPanelCovers, &MazeManager::clearMaze);
}

/// Nobody is seen twice.
void MazeManager::clearMaze() {
    if (!mazePrefabTemp || !nextPanel->isShown()) return;
    auto ball = mazePrefabTemp->getBelow<RollingBall>();
    for (auto& one : ball->followers)
        if (one.from == 0) one.figure->object().hide();
    mazePrefabTemp->child("Friend")->hide();
    ball->object().hide();
}

void MazeManager::savePlayerPrefsData() {
    settings.set(highScore, levelNumber + 1);
    settings.save();
}

void MazeManager::nextButtonClick() {
    nextPanel->hide();
    onBackButtonClick();
    onButtonClick((levelNumber + 1) % static_cast<int>(mazePrefab.size()));
}

void MazeManager::crossButtonOnNextButton() {
    nextPanel->hide();
    onBackButtonClick();
    GameManager::instance->goToScene(menuOfGame(), false);
}

void MazeManager::onBackButtonClick() {
    if (mazePrefabTemp) mazePrefabTemp->destroy();
    showGarden(0);
    handStart->leave();
    hintButton->hide();
    handOut->hide();
}

/// The hedges sink into the lawn, with all that has grown between them.
void MazeManager::makeRoom() {
    showGarden(0);
    hintButton->hide();
    party->show();
    mazePrefabTemp->child("Ball")->hide();
    for (Object* part : mazePrefabTemp->children()) scaleTo(part, 0, randomFloat(0.15f, 0.35f)).ease(Ease::quadIn);
}

/// All three friends of this visit play with the ball that the child has brought, among the chicks that it has found. Whoever
/// is touched catches it.
Routine MazeManager::playBall() {
    constexpr float apart = 3.9f, left = -0.5f, ground = -3.5f, outside = 15;
    co_await seconds(0.8f);
    thrown = copyAt(partyBall, handPosEnd);
    jump(thrown, {0, 3}, 1, 2, 1.1f);
    Ref<Object> chick = mazePrefabTemp->child("Chick")->child(0);
    auto come = [&](Ref<Object> who, float size, float x, bool isFromLeft, int hops) {
        shiftOrder(who, besideMaze);
        who->setLocalScale(size);
        who->setPosition({x + (isFromLeft ? -outside : outside), ground});
        jump(who, {x, ground}, 1.2f, hops, 1.1f);
    };
    makeRoom();
    play(jumpIn);
    std::vector<Ref<Object>> friends;
    for (int i = 0; i < 3; i++) {
        float x = left + static_cast<float>(i - 1) * apart;
        auto one = friends.emplace_back(copy(friendOf(levelNumber - 2 + i)));
        come(one, one->localScale().x * 2.4f, x, i == 0, 4);
        auto small = copy(chick);
        come(small, 1.5f, x + apart / 2, i == 0, 7);
        small->get<Animator>()->play("dance");
    }
    co_await seconds(1.1f);
    std::function<void(Ref<Object>)> catchIt = [this](Ref<Object> who) { throwTo(who); };
    for (int round = 0; round < 2; round++) {
        auto catching = run(touchEach->go(friends, catchIt));
        co_await catching;
        co_await seconds(0.6f);
    }
    gameOver();
    for (int turn = 0;; turn++) {
        throwTo(friends[std::array{1, 0, 1, 2}[turn % 4]]);
        co_await seconds(0.6f);
    }
}

void MazeManager::throwTo(Ref<Object> who) {
    constexpr float head = 4.1f, growth = 0.15f, largest = 1.1f;
    float size = std::min(1 + growth * static_cast<float>(throws++), largest);
    motion::stopAll(thrown);
    scaleTo(thrown, size, 0.5f);
    float above = std::min(who->position().y + head + size, mainCamera()->view().max.y - size);
    jump(thrown, {who->position().x, above}, 0.6f, 1, 0.5f);
    who->get<Animator>()->play("happy");
    play(collide, {.overlaps = true});
    copyAt(objectTemplate("core/effects/hearts"), who->position() + Vec2{0, 2.5f});
}

}  // namespace ball_maze
