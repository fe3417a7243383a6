#include "games/arcade/mouse_trap/mouse_trap.h"

#include "core/ads/ad_manager.h"
#include "core/sound_manager/sound_manager.h"
#include "core/sound_manager/sparing.h"
#include "engine/camera.h"
#include "engine/touch.h"

namespace mouse_trap {

namespace {
constexpr float hintDistance = 3.8f;   ///< from the kitten to a house that waits for a tap
constexpr float mountDistance = 3.4f;  ///< and to what it can ride on
constexpr float smelling = 4.5f, reach = 1.5f;
constexpr float lineGap = 1.15f;  ///< between mice, where there is room

MouseTrapSceneManager& game() { return *MouseTrapSceneManager::instance; }
}  // namespace

// ---- What passes

void Passing::frame() {
    if (!game().isMoving) return;
    setPosition(position() - Vec2{game().mouseHoleSpeed * frameSeconds(), 0});
    if (position().x < mainCamera()->view().min.x - 2) destroy();
}

void MouseHouse::frame() {
    Passing::frame();
    if (!willStop || position().x - game().cat->position().x > hintDistance) return;
    willStop = false;
    if (game().cat->isUp != isUp) game().stopMovement();
}

void Mount::frame() {
    if (is == ridden) return;
    Passing::frame();
    if (is != coming || position().x - game().cat->position().x > mountDistance) return;
    is = waiting;
    play(greeting);
    game().stopMovement();
}

// ---- The kitten

void Kitten::changePosition() {
    if (std::exchange(stopMove, true)) return;
    isUp = !isUp;
    play(catJumping);
    anim->play("Cat_Jump_Anticipation");
    jump(this, isUp ? upperPos : lowerPos, isUp ? 1.5f : 0.8f, 1, 0.7f).after(0.15f).then([this] {
        stopMove = false;
        play(fallSound);
        walk(game().isMoving);
        copyAt(objectTemplate("core/effects/puff"), position());
    });
}

/// What it came on stays behind.
void Kitten::leapOnto(Ref<Mount> next) {
    constexpr float catchUp = 0.9f;
    if (std::exchange(stopMove, true)) return;
    isUp = false;
    play(catJumping);
    anim->play("Cat_Jump_Anticipation");
    if (mount) {
        mount->object().setParent(nullptr);
        mount->is = Mount::left;
        mount->anim->play("idle");
    }
    next->is = Mount::ridden;
    moveLocal(anim, next->saddle, 0.7f);
    jump(this, next->position(), 3, 1, 0.8f).then([this, next] {
        mount = next;
        next->object().setParent(&object());
        walk(true);
        play(fallSound);
        copyAt(objectTemplate("core/effects/success"), position() + next->saddle);
        game().playGame();
        move(this, lowerPos, catchUp).then([this] { stopMove = false; });
    });
}

void Kitten::walk(bool isOnTheWay) {
    if (mount) mount->anim->play(isOnTheWay ? mount->onTheWay : "idle");
    anim->play(mount ? "sit" : isOnTheWay ? "CatCrawl" : "Catidle");
}

void Kitten::frame() {
    time += frameSeconds();
    if (!game().carOnPos) lure();
    cheeseFollowers();
}

void Kitten::lure() {
    for (auto& mouse : findAll<Mouse>()) {
        if (mouse->isTrapped) continue;
        Vec2 away = mouse->position() - position();
        bool isNear = std::abs(away.y) < 1.4f && std::abs(away.x) < smelling;
        mouse->anim->play(isNear ? "Smell" : "Peak");
        if (!isNear || std::abs(away.x) > reach) continue;
        mouse->isTrapped = true;
        mouse->anim->play("Hower");
        mouse->object().setParent(nullptr);
        trappedMouse.insert(trappedMouse.begin(), mouse);
        play(game().rat, {.overlaps = true});
        copyAt(objectTemplate("core/effects/hearts"), mouse->position() + Vec2{0, 0.8f});
    }
}

/// In a line behind the cheese, which closes up so that all stay in view: then every other mouse looks over the rest. The later
/// ones come after more slowly.
void Kitten::cheeseFollowers() {
    if (!isLeading) return;
    float count = static_cast<float>(trappedMouse.size());
    Vec2 first = cheesePosition->position() + Vec2{-1.7f, -0.8f};
    if (mount) first -= mount->saddle + Vec2{0.5f, 0};
    float room = first.x - mainCamera()->view().min.x - 0.8f, gap = std::min(lineGap, room / std::max(count - 1, 1.f));
    for (size_t i = 0; i < trappedMouse.size(); i++) {
        float place = static_cast<float>(i), pace = 5 / (1 + 0.25f * place);
        bool isBehind = i % 2;
        Vec2 to = first - Vec2{gap * place, -0.15f * std::sin(time * 5 + place)};
        if (isBehind) to.y += lineGap - gap;
        auto& mouse = trappedMouse[i];
        mouse->object().setDepth(isBehind ? 1 : 0);
        mouse->setPosition(mix(mouse->position(), to, 1 - std::exp(-pace * frameLength)));
    }
}

// ---- The way through the town

void MouseTrapSceneManager::started() {
    enterWithMusic();
    AdManager::instance->showBanner();
    stopMovement();
    run(sceneTransition());
}

void MouseTrapSceneManager::letMove(bool willMove) {
    isMoving = willMove;
    for (auto& layer : houseSlide) layer->setOn(willMove);
    if (!cat->stopMove) cat->walk(willMove);
}

Routine MouseTrapSceneManager::sceneTransition() {
    play(catLanding);
    co_await seconds(0.8f);
    playGame();
    co_await spawnController();
}

/// A press moves the kitten, and the street, where that was waiting for it. Later it calls mice into the bus, and lets that hop.
void MouseTrapSceneManager::answerPress() {
    if (nextToBoard) calls++;
    if (isDriving) {
        punch(car, {0, 1.5f}, 0.8f);
        punch(cat, {0, 2}, 0.8f);
        playApart(ratInCage, 0.2f);
    }
    if (isGameComplete) return;
    for (auto& mount : findAll<Mount>())
        if (mount->is == Mount::waiting) return cat->leapOnto(mount);
    cat->changePosition();
    if (!isMoving && !carOnPos && played > 0) playGame();
}

void MouseTrapSceneManager::frame() {
    if (isPointerPressed() && !isPointerOverInterface()) answerPress();
    if (!isMoving || progressBarComplete) return;
    played += frameSeconds();
    fillBar->fill = std::min(played / timing, 1.f);
    Journey::getAllOn(played / timing);
    progressBarComplete = played >= timing;
    if (progressBarComplete) run(onEndBar());
}

/// The first houses wait for the child. After that no way gets more than two in a row.
Routine MouseTrapSceneManager::spawnController() {
    spawnHole(true, true);
    co_await until([this] { return played > 4.5f; });
    spawnHole(false, true);
    float next = played + 3;
    bool wasUp = false;
    while (!progressBarComplete) {
        co_await until([this, next] { return played > next || progressBarComplete; });
        if (progressBarComplete) co_return;
        if (sendMount()) {
            next = played + 3.4f;
            continue;
        }
        bool isUp = randomInt(0, 4) == 0 ? wasUp : !wasUp;  // there is nearly always a reason to jump
        int& inARow = isUp ? upperCount : lowerCount;
        (isUp ? lowerCount : upperCount) = 0;
        next = played + (isUp ? 2.3f : 2.8f);
        if (inARow < 2)
            inARow++;
        else {
            inARow = 0;
            isUp = !isUp;
        }
        spawnHole(isUp);
        wasUp = isUp;
    }
}

/// One for each new part of the town.
bool MouseTrapSceneManager::sendMount() {
    float share = static_cast<float>(mountsSent + 1) / static_cast<float>(mounts.size() + 1);
    if (mountsSent == mounts.size() || played < 0.9f * share * timing) return false;
    copyAt(mounts[mountsSent++], {mainCamera()->view().max.x + 2, cat->lowerPos.y});
    return true;
}

void MouseTrapSceneManager::spawnHole(bool isUp, bool willStop) {
    Vec2 place = pos.at(isUp ? 0 : 1)->position();
    auto house = copyAt(hole, {mainCamera()->view().max.x + 1.6f, place.y})->get<MouseHouse>();
    house->isUp = isUp;
    house->willStop = willStop;
    auto part = static_cast<size_t>(played / timing * static_cast<float>(homes.size()));
    house->object().child(0)->get<Sprite>()->picture = homes.at(std::min(part, homes.size() - 1));
    if (!willStop) house->object().child(randomInt(1, 3))->destroy();  // only the first houses are full
    for (auto& mouse : house->object().allBelow<Mouse>()) mouse->object().getBelow<Sprite>()->picture = hats[hat++ % hats.size()];
}

/// To jump where mice wait, or down to the street at the end, and then to call them into the bus.
HelpingHand::Move MouseTrapSceneManager::nextMove() {
    if (nextToBoard) return {nextToBoard, nullptr};
    if (isGameComplete || cat->stopMove) return {};
    for (auto& mount : findAll<Mount>())
        if (mount->is == Mount::waiting) return {mount, nullptr};
    if (carOnPos) return cat->isUp ? HelpingHand::Move{cat, nullptr} : HelpingHand::Move{};
    for (auto& house : findAll<MouseHouse>()) {
        float away = house->position().x - cat->position().x;
        if (house->isUp != cat->isUp && away > 1 && away < hintDistance + 0.3f) return {cat, nullptr};
    }
    return {};
}

// ---- The bus

Routine MouseTrapSceneManager::onEndBar() {
    auto hasPassed = [this](auto& house) { return house->position().x < cat->position().x - 3; };
    co_await until([&] { return std::ranges::all_of(findAll<MouseHouse>(), hasPassed); });
    Vec2 stop = car->position();
    car->setPosition({mainCamera()->view().max.x + 5, stop.y});
    car->show();
    play(carStart);
    stopMovement();
    carOnPos = true;
    co_await move(car, stop, 1.6f);
    co_await until([this] { return !cat->isUp && !cat->stopMove; });
    isGameComplete = true;  // no more jumps
    cat->walk(true);
    co_await moveBy(cat, {-2.1f, 0}, 0.9f).ease(Ease::linear);
    cat->walk(false);
    co_await seconds(0.6f);
    cat->isLeading = false;
    co_await onGameEnd();
}

Routine MouseTrapSceneManager::onGameEnd() {
    panel->show();
    if (cat->trappedMouse.empty()) {
        cat->anim->play("sad");
        play(crying);
        co_await seconds(2);
    } else
        co_await boardCar();
    for (auto& bar : {panel, fillBar->object().parent()}) moveBy(bar, {0, 7}, 0.5f).ease(Ease::backIn);
    co_await driveToPalace();
    co_await feast();
    circleMaskForGameEndTransition->setPosition(palace->position() + Vec2{0, 2});
    gameOver();
}

/// The kitten runs ahead, and the bus comes after it, much faster than they came.
Routine MouseTrapSceneManager::driveToPalace() {
    constexpr float hurry = 3, ahead = 3.3f;
    constexpr Vec2 busOnTheWay{-2.9f, -3.9f};
    play(carStart);
    isDriving = true;
    move(car, busOnTheWay, 0.8f);
    cat->anim->play("Cat_Jump_Anticipation");
    co_await jump(cat, {ahead, cat->lowerPos.y}, 2.5f, 1, 0.8f);
    for (auto& layer : houseSlide) layer->speed = layer->speed * hurry;
    mouseHoleSpeed *= hurry;
    playGame();
    co_await seconds(1.4f);
    Vec2 place = palace->position();
    palace->setPosition({mainCamera()->view().max.x + 4, place.y});
    palace->show();
    float way = palace->position().x - place.x;
    move(cat, {place.x, cat->lowerPos.y}, way / mouseHoleSpeed);
    moveBy(car, {-2.2f, 0}, way / mouseHoleSpeed);
    co_await move(palace, place, way / mouseHoleSpeed).ease(Ease::linear);
    stopMovement();
    isDriving = false;
    punchScale(palace, {0.06f, -0.06f}, 0.5f);
}

/// The mice sit all round it, the kitten in front, and the child hands out what the cheese is laid with.
Routine MouseTrapSceneManager::feast() {
    constexpr Vec2 dome{3.1f, 4.95f};
    constexpr float first = 172, last = 8, apart = 1.25f, belowFaces = 0.05f, roomFor = 12, smallest = 0.75f;
    auto& mice = cat->trappedMouse;
    float size = std::clamp(roomFor / static_cast<float>(std::max<size_t>(mice.size(), 1)), smallest, 1.f);  // all faces are seen
    auto along = [&](size_t i, size_t count) {
        return turned({1, 0}, mix(first, last, (static_cast<float>(i) + 0.5f) / static_cast<float>(count)));
    };
    std::vector<Ref<Object>> foods, guests{&cat->anim->object()};
    for (size_t i = 0; i < mice.size(); i++) {
        Vec2 seat = dome * along(i, mice.size());
        mice[i]->object().setParent(nullptr);
        mice[i]->object().setLocalScale({seat.x > 0 ? -size : size, size});
        shiftOrder(mice[i], 2 * static_cast<int>(std::min(i, mice.size() - 1 - i)));  // no hat hides a face above it
        jump(mice[i], palace->position() + seat, 2, 1, 0.5f);
        playApart(ratInCage, 0.2f);
        guests.push_back(mice[i]);
        co_await seconds(0.08f);
    }
    Vec2 view = mainCamera()->position();
    move(mainCamera(), {palace->position().x, view.y}, 1);
    moveBy(car, {-10, 0}, 1.5f).ease(Ease::quadIn);
    float left = -apart * static_cast<float>(treats.size() - 1) / 2;
    for (size_t i = 0; i < treats.size(); i++) {
        auto one = copyAt(treat, palace->position() + Vec2{0, 1});
        one->get<Sprite>()->picture = treats[i];
        jump(one, palace->position() + Vec2{left + apart * static_cast<float>(i), belowFaces}, 1, 1, 0.5f);
        foods.push_back(one);
        playApart(ratInCage, 0.2f);
        co_await seconds(0.1f);
    }
    scaleTo(cat->cheesePosition, 0, 0.4f);
    auto eating = run(meal->share(foods, guests));
    co_await eating;
    play(kidsCheer);
    copyAt(objectTemplate("core/effects/confetti"), mainCamera()->position() + Vec2{0, 5.4f});
    copyAt(objectTemplate("core/effects/hearts"), cat->position() + Vec2{0, 2.4f});
    cat->anim->play("happy");
    for (auto& mouse : mice) mouse->anim->play("happy");
    co_await seconds(1.5f);
}

/// One after another, as the child calls them, and those who find no seat climb onto the roof.
Routine MouseTrapSceneManager::boardCar() {
    constexpr float patience = 1.8f, between = 0.3f;
    float wait = patience;
    auto& mice = cat->trappedMouse;
    for (size_t i = 0; i < mice.size(); i++) {
        auto seat = seats.at(i % seats.size());
        auto mouse = nextToBoard = mice[i];
        mouse->anim->play("wave");
        for (float waited = 0; calls == 0 && waited < wait; waited += frameSeconds()) co_await nextFrame();
        wait = calls > 0 ? patience : between;
        calls = std::max(0, calls - 1);
        mouse->anim->play("happy");
        play(ratInCage, {.overlaps = true});
        jump(mouse, seat->position(), 2, 1, 0.4f).then([mouse, seat] { mouse->object().setParent(seat); });
        punchScale(car, {0.03f, -0.05f}, 0.3f);
        mouseCountText->text = std::to_string(i + 1);
        punchScale(mouseCountText, {0.3f, 0.3f}, 0.2f);
        co_await seconds(0.12f);
    }
    nextToBoard = nullptr;
    co_await seconds(0.8f);
}

}  // namespace mouse_trap
