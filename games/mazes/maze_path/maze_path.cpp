#include "games/mazes/maze_path/maze_path.h"

#include "core/analytics/analytics_manager.h"
#include "core/drag/drag.h"
#include "core/drag/joins_in.h"
#include "core/drag/onlooker.h"
#include "core/game_manager/game_manager.h"
#include "core/motion/track.h"
#include "engine/touch.h"
#include "games/mazes/way_through.h"

namespace maze_path {

// ---- The maze

void MazePicture::started() {
    spriteRenderer = get<Sprite>();
    texture = spriteRenderer->picture.texture();
    get<Box>()->size = spriteRenderer->box().size();
    get<Box>()->offset = spriteRenderer->box().middle();
    auto& game = *MazePathManager::instance;
    game.friendly->setPosition(finish());
    game.hintArrow->way = [this, &game] {
        return wayThrough(game.player->position(), finish(), [this](Vec2 place, float room) { return isFree(place, room); });
    };
}

void MazePicture::frame() {
    if (isPointerPressed()) callCreateLine = true;
    if (isPointerDown() && MazePathManager::instance->canDrawLine) checkAlpha();
}

/// All that the finger has passed since the last time, so that a fast one does not jump over a wall.
void MazePicture::checkAlpha() {
    constexpr float step = 0.1f;
    Vec2 finger = pointer().position();
    if (callCreateLine) lastTested = finger;
    do {
        lastTested = towards(lastTested, finger, step);
        for (auto& hit : collidersAt(lastTested))
            if (&hit->object() == &object()) updateTexture(lastTested);
    } while (lastTested != finger && MazePathManager::instance->canDrawLine);
}

void MazePicture::updateTexture(Vec2 place) {
    auto& game = *MazePathManager::instance;
    constexpr float reach = 1;
    Pixel pixel = pixelAt(place);
    // A ladybird that leans on a wall is touched over that wall.
    if (pixel.a > 0 && callCreateLine && distance(place, game.player->position()) < reach) return;
    if (pixel.a == 0) {
        if (std::exchange(callCreateLine, false)) game.createLine();
        game.lineRenderer->growTo(place, 0.5f);
        return;
    }
    if (isFinish(pixel)) game.isGameEnd = true;
    game.isFinishLineTouched = true;
    game.canDrawLine = false;
    callCreateLine = true;
}

Pixel MazePicture::pixelAt(Vec2 place) const {
    Rect bounds = get<Collider>()->bounds();
    Vec2 share = place - bounds.min;
    int x = static_cast<int>(share.x * static_cast<float>(texture.width()) / bounds.size().x);
    int y = static_cast<int>(share.y * static_cast<float>(texture.height()) / bounds.size().y);
    return texture.at(std::clamp(x, 0, texture.width() - 1), std::clamp(y, 0, texture.height() - 1));
}

bool MazePicture::isFinish(Pixel pixel) {
    constexpr int mostAlpha = 99;
    Pixel end = Pixel::of(MazePathManager::instance->endColour);
    return pixel.r == end.r && pixel.g == end.g && pixel.b == end.b && pixel.a > 0 && pixel.a <= mostAlpha;
}

bool MazePicture::isFree(Vec2 place, float room) const {
    for (int degrees = 0; degrees < 360; degrees += 45) {
        Pixel pixel = pixelAt(place + turned({room, 0}, static_cast<float>(degrees)));
        if (pixel.a > 0 && !isFinish(pixel)) return false;
    }
    return true;
}

Vec2 MazePicture::finish() const {
    constexpr float step = 0.1f;
    Rect bounds = get<Collider>()->bounds();
    Vec2 sum;
    int count = 0;
    for (float y = bounds.min.y; y < bounds.max.y; y += step)
        for (float x = bounds.min.x; x < bounds.max.x; x += step)
            if (isFinish(pixelAt({x, y}))) sum += {x, y}, count++;
    return sum / static_cast<float>(std::max(count, 1));
}

// ---- The ladybird

void Ladybird::pressed() {
    if (GameManager::instance->disableClickOnScreen) return;
    MazePathManager::instance->canDrawLine = true;
    MazePathManager::instance->hintArrow->leave();
    Drag::onHeld(this);
}

void Ladybird::released() {
    if (GameManager::instance->disableClickOnScreen || !MazePathManager::instance) return;
    MazePathManager::instance->canDrawLine = false;
    playerCollider->setOn(false);
    MazePathManager::instance->movePlayer();
}

// ---- The game

void MazePathManager::play(Sound sound, PlayOptions options) const { ::play(audioClips.at(sound), options); }

int& MazePathManager::savedLevel() { return GameManager::instance->gameData.currentLevelId; }
int& MazePathManager::levelsPlayed() { return GameManager::instance->mazesPlayCount; }

void MazePathManager::created() {
    chooseLevel(levelImages.size());
    level->picture = levelImages[levelId];
    ways->picture = levelWays.at(levelId);
    petals->picture = flowers.at(levelId);
    auto place = places.at(levelId);
    place->show();
    if (auto topping = place->child("OnFood")) topping->setParent(food);  // it is eaten up, too
}

void MazePathManager::started() {
    AnalyticsManager::instance->logEventSceneName();
    getSceneNumber();
    GameManager::instance->disableClickOnScreen = true;
    SoundManager::instance->playBackgroundMusic(bgSound, true);
    play(begun);
    playerDefaultPos = player->position();
    player->setPosition(playerDefaultPos - Vec2{5, 0});
    player->playerCollider->setOn(false);
    run(leadFamily());
    if (levelsPlayed() == 0) {
        after(2.5f, &MazePathManager::activatePlayButton);
        return;
    }
    startPopUp->hide();  // the story is known
    walkIn();
}

void MazePathManager::startGame() {
    SoundManager::instance->playButtonSound();
    startPopUp->hide();
    walkIn();
}

void MazePathManager::walkIn() {
    play(playPressed);
    player->body->play("walk");
    move(player, playerDefaultPos, 1).ease(Ease::linear).then([this] {
        player->body->play("idle");
        layOutSnacks();
        hintArrow->show();
        player->playerCollider->setOn(true);
        GameManager::instance->disableClickOnScreen = false;
    });
}

/// All along the way to the friend, so that it can be seen.
void MazePathManager::layOutSnacks() {
    constexpr float apart = 2.1f, beforeFriend = 1.3f;
    float gone = 0;
    auto way = hintArrow->way();
    for (size_t i = 1; i < way.size(); i++) {
        gone += distance(way[i - 1], way[i]);
        if (gone < apart || distance(way[i], friendly->position()) < beforeFriend) continue;
        gone = 0;
        auto one = copyAt(snack, way[i]);
        one->getBelow<Sprite>()->picture = snacks.at(levelId);
        onTheWay.push_back(one);
    }
    if (onTheWay.size() < 2) return;
    ride = copyAt(rides.at(levelId), onTheWay.front()->position());
    onTheWay.front()->destroy();
    onTheWay.erase(onTheWay.begin());
    auto middle = onTheWay.begin() + static_cast<std::ptrdiff_t>(onTheWay.size() / 2);
    layToSleep((*middle)->position());
    (*middle)->destroy();
    onTheWay.erase(middle);
}

void MazePathManager::layToSleep(Vec2 place) {
    sleeper = copyAt(little, place);
    sleeper->setTurn(-60);
    dreaming = copyAt(dream, place + Vec2{0.45f, 0.5f});
}

/// It wakes when its parent comes, and joins the others when they have passed.
void MazePathManager::wakeSleeper(Vec2 endOfFamily) {
    constexpr float reach = 0.8f, near = 0.15f;
    if (!sleeper) return;
    if (dreaming && distance(sleeper->position(), player->position()) < reach) {
        ::play(AudioClip("giggle"), {.overlaps = true});
        copyAt(objectTemplate("core/effects/hearts"), sleeper->position());
        dreaming->destroy();
        dreaming = nullptr;
        sleeper->getBelow<Animator>()->play("happy");
    }
    if (!dreaming && (hasArrived || distance(sleeper->position(), endOfFamily) < near))
        family.push_back(std::exchange(sleeper, nullptr));
}

/// Its face is up, whichever way it goes.
static void keepUpright(Ref<Object> bug) {
    Vec2 size = bug->localScale();
    float up = std::abs(bug->turn()) > 100 ? -1.f : 1.f;
    if (size.y * up < 0) bug->setLocalScale({size.x, -size.y});
}

/// Each touch on the way makes it leap towards the child.
void MazePathManager::leap() {
    if (!isPointerPressed() || isPointerOverInterface() || player->playerCollider->isOn()) return;
    constexpr float high = 0.6f, seconds = 0.6f;
    ::play(AudioClip(isRiding ? "slide-whistle-up" : "boing"), {.overlaps = true});
    copyAt(objectTemplate("core/effects/right_move"), player->position());
    std::vector<Ref<Object>> leaping{player->body};
    if (isRiding) leaping.push_back(ride);
    for (auto& part : leaping) {
        motion::finishAll(part);
        scaleTo(part, part->localScale() * (1 + high), seconds / 2).ease(Ease::quadOut).loops(2, Loop::backAndForth);
        turnBy(part, 360, seconds).ease(Ease::linear);
    }
}

/// With each it gets rounder.
void MazePathManager::eatSnacks() {
    std::erase_if(onTheWay, [this](auto& one) {
        constexpr float reach = 0.7f;
        if (distance(one->position(), player->position()) > reach) return false;
        ::play(eaten, {.overlaps = true});
        copyAt(objectTemplate("core/effects/pop"), one->position());
        one->destroy();
        cheerAll();
        punchScale(player, {0.25f, 0.25f}, 0.4f);
        scaleTo(player, player->object().localScale() * Vec2{1.03f, 1.06f}, 0.3f);
        return true;
    });
}

/// From there on it goes faster.
void MazePathManager::climbOn() {
    constexpr float reach = 0.6f, quicker = 0.7f;
    if (!ride || isRiding || distance(ride->position(), player->position()) > reach) return;
    isRiding = true;
    ::play(AudioClip("whoosh"), {.overlaps = true});
    motion::stopAll(ride);
    ride->setParent(player);
    ride->setLocalPosition({});
    ride->setLocalTurn(0);
    shiftOrder(ride, -10);
    ride->child("Trail")->show();
    moveTimePerUnit *= quicker;
    cheerAll();
}

/// In each maze one more little one is found. All of them come along behind.
Routine MazePathManager::leadFamily() {
    constexpr float first = 1.25f, apart = 1, length = 0.2f, still = 0.01f;
    for (int i = 0; i < levelsPlayed(); i++) family.push_back(copyAt(little, player->position()));
    Track track;
    Vec2 before = player->position();
    track.begin(before);
    while (!hasArrived) {
        track.goTo(player->position());
        bool isWalking = distance(player->position(), std::exchange(before, player->position())) > still;
        auto placeOf = [&](size_t number) { return first + apart * static_cast<float>(number); };
        for (size_t i = 0; i < family.size(); i++) {
            Vec2 place = track.behind(placeOf(i)), way = track.behind(placeOf(i) - length) - place;
            family[i]->setPosition(place);
            if (way != Vec2{}) family[i]->setTurn(way.angle());
            family[i]->getBelow<Animator>()->play(isWalking ? "walk" : "idle");
        }
        for (auto& one : family) keepUpright(one);
        keepUpright(player);
        climbOn();
        eatSnacks();
        if (isWalking) leap();
        wakeSleeper(track.behind(placeOf(family.size())));
        co_await nextFrame();
    }
}

// ---- The walk

void MazePathManager::movePlayer() {
    if (!lineRenderer) return awaitFinger();
    play(walking, {.loops = true});
    player->body->play("walk");
    positions = lineRenderer->points;
    look(player->position(), positions.front());
    walk(player).then([this] { endWalk(); });
}

void MazePathManager::eraseLine(int index) {
    auto reached = static_cast<size_t>(index);
    if (reached + 1 >= positions.size()) return;
    look(positions[reached], positions[reached + 1]);
    after(0.2f, &MazePathManager::eraseLineRenderer);
}

void MazePathManager::look(Vec2 from, Vec2 to) {
    if (from != to) turnTo(player, (to - from).angle(), 0.5f);
}

void MazePathManager::eraseLineRenderer() {
    PathGameManager::eraseLine(0);
    if (lineRenderer && lineRenderer->points.size() == 1) removeLine();
}

void MazePathManager::endWalk() {
    hush(audioClips.at(walking));
    player->body->play("idle");
    if (isGameEnd) {
        copyAt(particle, friendly->position());
        play(arrived);
        Drag::onAccepted(player);
        run(gameEndTransition());
        return;
    }
    if (std::exchange(isFinishLineTouched, false)) {
        play(atWall);
        Drag::onRefused(player);
    }
    run(enablePlayerCollider());
}

Routine MazePathManager::enablePlayerCollider() {
    co_await seconds(0.3f);
    awaitFinger();
}

void MazePathManager::awaitFinger() {
    player->playerCollider->setOn(true);
    hintArrow->waitAt(player);
}

/// All guests eat the maze up, and the whole family watches.
Routine MazePathManager::eatAll() {
    constexpr float ground = -3.6f, usual = 1.7f, betweenGuests = 7;
    hasArrived = true;
    if (ride) ride->hide();  // even if the child has led them past it
    wakeSleeper({});
    std::vector<Ref<Object>> bugs(family);
    bugs.insert(bugs.begin(), player->objectPointer());
    bugs.push_back(friendly);
    float apart = std::min(usual, betweenGuests / static_cast<float>(bugs.size() - 1));
    for (size_t i = 0; i < bugs.size(); i++) {
        float x = (static_cast<float>(i) - static_cast<float>(bugs.size() - 1) / 2) * apart;
        turnTo(bugs[i], 0, 0.3f);
        bugs[i]->setLocalScale({bugs[i]->localScale().x, std::abs(bugs[i]->localScale().y)});
        jump(bugs[i], {x, ground}, 1, 1, 0.7f);
        bugs[i]->getBelow<Animator>()->play("happy");
    }
    std::vector<Ref<Object>> guests;
    for (auto& one : findAll<Onlooker>()) guests.push_back(one);
    JoinsIn::call();
    co_await seconds(0.3f);
    run(letFlowerGrow());
    co_await food->feed(guests);
    JoinsIn::goOn();
    if (levelsPlayed() + 1 == noOfPlayTime) {
        auto flying = run(letFamilyFly());
        co_await flying;
    } else
        gatherFamily();
    co_await seconds(0.7f);
    copyAt(particle, Vec2{0, 1.8f});
}

/// Where the last bite has been.
Routine MazePathManager::letFlowerGrow() {
    constexpr float crumb = 0.2f;
    co_await until([this] { return food->object().localScale().y < crumb; });
    flower->show();
}

/// Seats on the flower: for the two who have found each other, and for all their little ones in a bow below them.
std::vector<std::pair<Ref<Object>, Vec2>> MazePathManager::seats() const {
    constexpr float between = 2.1f, bow = 2.9f;
    std::vector<std::pair<Ref<Object>, Vec2>> all{{player, {-between - 0.4f, 0.7f}}, {friendly, {between, 0.7f}}};
    for (size_t i = 0; i < family.size(); i++) {
        float turn = 180 + 180 * (static_cast<float>(i) + 0.5f) / static_cast<float>(family.size());
        all.emplace_back(family[i], turned({bow, 0}, turn) * Vec2{1, 0.6f} + Vec2{0, -0.9f});
    }
    return all;
}

void MazePathManager::flyTo(Ref<Object> one, Vec2 seat, float height) {
    constexpr float larger = 1.3f, largest = 1.27f;  // however much it has eaten
    jump(one, seat, height, 1, 0.2f + 0.35f * height);
    scaleTo(one, std::min(largest, one->localScale().y * larger), 0.6f);
    one->getBelow<Animator>()->play("happy");
}

void MazePathManager::gatherFamily() {
    for (auto& [one, seat] : seats()) flyTo(one, seat, 1.2f);
}

void Passenger::pressed() {
    if (std::exchange(hasFlown, true)) return;
    auto& game = *MazePathManager::instance;
    get<Collider>()->setOn(false);
    turnBy(this, 360, 0.9f);
    game.flyTo(&object(), seat, 2.6f);
    ::play(game.audioClips.at(MazePathManager::playPressed), {.overlaps = true});
}

/// After the last maze the child lets them fly, one after the other. Who is forgotten flies by itself.
Routine MazePathManager::letFamilyFly() {
    constexpr float patience = 2.2f, touched = 1.7f;
    player->setOn(false);  // it walks no more
    std::vector<Ref<Passenger>> waiting;
    for (auto& [one, seat] : seats()) {
        if (!one->get<Collider>()) one->add<Box>()->size = Vec2{touched, touched} / one->scale().y;
        one->get<Collider>()->setOn(true);
        waiting.push_back(one->add<Passenger>());
        waiting.back()->seat = seat;
    }
    for (float waited = 0; !waiting.empty(); waited += frameSeconds()) {
        if (waited > patience) waiting.front()->pressed();
        if (std::erase_if(waiting, [](auto& one) { return one->hasFlown; }) > 0) waited = 0;
        co_await nextFrame();
    }
}

Routine MazePathManager::gameEndTransition() {
    player->body->play("happy");
    friendly->getBelow<Animator>()->play("happy");
    co_await seconds(0.2f);
    play(endShown);
    bool isLast = levelsPlayed() + 1 == noOfPlayTime;
    if (isLast) food->slices += 2;
    co_await eatAll();
    co_await seconds(isLast ? 2.5f : 0.3f);
    goOn(audioClips.at(buttonsSlide));
}

}  // namespace maze_path
