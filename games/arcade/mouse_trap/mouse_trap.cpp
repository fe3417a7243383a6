#include "games/arcade/mouse_trap/mouse_trap.h"

#include "core/ads/ad_manager.h"
#include "core/sound_manager/sound_manager.h"
#include "engine/camera.h"
#include "engine/figure.h"
#include "engine/touch.h"

namespace mouse_trap {

namespace {
constexpr float hintDistance = 3.5f;  ///< from the kitten to a house that waits for a tap
constexpr float smelling = 4.5f, reach = 1.5f;
constexpr float lineGap = 1.15f;  ///< between mice, where there is room

MouseTrapGame& game() { return *MouseTrapGame::instance; }
}  // namespace

// ---- Houses of mice

void MouseHouse::frame() {
    if (!game().isMoving) return;
    setPosition(position() - Vec2{game().mouseHoleSpeed * frameSeconds(), 0});
    if (willStop && position().x - game().cat->position().x < hintDistance) {
        willStop = false;
        if (game().cat->isUp != isUp) game().stopMovement();
    }
    if (position().x < mainCamera()->view().min.x - 2) destroy();
}

// ---- The kitten

void Kitten::changePosition() {
    if (std::exchange(stopMove, true)) return;
    isUp = !isUp;
    play(catJumping);
    anim->play("Cat_Jump_Anticipation");
    jump(this, isUp ? upperPlace : lowerPlace, isUp ? 1.5f : 0.8f, 1, 1).after(0.2f).then([this] {
        stopMove = false;
        play(fallSound);
        anim->play(game().isMoving ? "CatCrawl" : "Catidle");
        copyAt(objectTemplate("core/effects/puff"), position());
    });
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

/// In a line behind the cheese, which closes up so that all stay in view. The later ones come after more slowly.
void Kitten::cheeseFollowers() {
    if (!isLeading) return;
    float count = static_cast<float>(trappedMouse.size());
    Vec2 first = cheesePlace->position() + Vec2{-1.7f, -0.8f};
    float room = first.x - mainCamera()->view().min.x - 0.8f, gap = std::min(lineGap, room / std::max(count - 1, 1.f));
    for (size_t i = 0; i < trappedMouse.size(); i++) {
        float place = static_cast<float>(i), pace = 5 / (1 + 0.25f * place);
        Vec2 to = first - Vec2{gap * place, -0.15f * std::sin(time * 5 + place)};
        auto& mouse = trappedMouse[i];
        mouse->setPosition(mix(mouse->position(), to, 1 - std::exp(-pace * frameLength)));
    }
}

// ---- The way through the town

void MouseTrapGame::started() {
    enterWithMusic();
    AdManager::instance->showBanner();
    stopMovement();
    run(sceneTransition());
}

void MouseTrapGame::letMove(bool willMove) {
    isMoving = willMove;
    for (auto& layer : houseSlide) layer->setOn(willMove);
    if (!cat->stopMove) cat->anim->play(willMove ? "CatCrawl" : "Catidle");
}

Routine MouseTrapGame::sceneTransition() {
    Vec2 street = cat->position();
    cat->stopMove = true;
    cat->setPosition(street + Vec2{0, 9});
    co_await seconds(0.4f);
    play(catLanding);
    co_await move(cat, street, 0.8f).ease(Ease::bounceOut);
    cat->stopMove = false;
    co_await seconds(0.4f);
    playGame();
    co_await spawnController();
}

/// A press moves the kitten, and the street, where that was waiting for it.
void MouseTrapGame::frame() {
    if (isPointerPressed() && !isPointerOverInterface() && !isGameComplete) {
        cat->changePosition();
        if (!isMoving && !carOnPos && played > 0) playGame();
    }
    if (!isMoving || progressBarComplete) return;
    played += frameSeconds();
    fillBar->fill = std::min(played / timing, 1.f);
    journey->getOn(played / timing);
    progressBarComplete = played >= timing;
    if (progressBarComplete) run(onEndBar());
}

/// The first houses wait for the child. Then two of three come on the street, but never more than two in a row on the same way.
Routine MouseTrapGame::spawnController() {
    spawnHole(true, true);
    co_await until([this] { return played > 4.5f; });
    spawnHole(false, true);
    lowerCount = 1;
    float next = played + 3;
    while (true) {
        co_await until([this, next] { return played > next || progressBarComplete; });
        if (progressBarComplete) co_return;
        bool isUp = randomInt(0, 3) == 0;
        next = played + (isUp ? 5.f : 8.f);
        int& inARow = isUp ? upperCount : lowerCount;
        (isUp ? lowerCount : upperCount) = 0;
        if (inARow < 2)
            inARow++;
        else {
            inARow = 0;
            isUp = !isUp;
        }
        spawnHole(isUp);
    }
}

void MouseTrapGame::spawnHole(bool isUp, bool willStop) {
    Vec2 place = pos.at(isUp ? 0 : 1)->position();
    auto house = copyAt(hole, {mainCamera()->view().max.x + 1.6f, place.y})->get<MouseHouse>();
    house->isUp = isUp;
    house->willStop = willStop;
}

/// To jump where mice wait, or down to the street at the end.
HelpingHand::Move MouseTrapGame::nextMove() {
    if (isGameComplete || cat->stopMove) return {};
    if (carOnPos) return cat->isUp ? HelpingHand::Move{cat, nullptr} : HelpingHand::Move{};
    for (auto& house : findAll<MouseHouse>()) {
        float away = house->position().x - cat->position().x;
        if (house->isUp != cat->isUp && away > 1 && away < hintDistance + 0.3f) return {cat, nullptr};
    }
    return {};
}

// ---- The bus

Routine MouseTrapGame::onEndBar() {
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
    cat->anim->play("CatCrawl");
    co_await moveBy(cat, {-2.1f, 0}, 0.9f).ease(Ease::linear);
    cat->anim->play("Catidle");
    co_await seconds(0.6f);
    cat->isLeading = false;
    co_await onGameEnd();
}

Routine MouseTrapGame::onGameEnd() {
    panel->show();
    if (cat->trappedMouse.empty()) {
        cat->anim->play("sad");
        play(crying);
        co_await seconds(2);
    } else
        co_await boardCar();
    cat->anim->play("eat");  // the cheese is its own now
    scaleTo(cat->cheesePlace, 0, 0.4f);
    play(happy);
    co_await seconds(1.2f);
    play(carStart);
    cat->anim->play("happy");
    endCircle->setPosition(cat->anim->get<Figure>()->point("mouth"));
    gameOver();
}

/// One after another, and those who find no seat climb onto the roof.
Routine MouseTrapGame::boardCar() {
    auto& mice = cat->trappedMouse;
    for (size_t i = 0; i < mice.size(); i++) {
        auto seat = seats.at(i % seats.size());
        auto mouse = mice[i];
        mouse->anim->play("happy");
        play(ratInCage, {.overlaps = true});
        jump(mouse, seat->position(), 2, 1, 0.4f).then([this, mouse, seat, i] {
            mouse->object().setParent(seat);
            mouseCountText->text = std::to_string(i + 1);
            punchScale(mouseCountText, {0.3f, 0.3f}, 0.2f);
        });
        co_await seconds(0.2f);
    }
    co_await seconds(0.3f);
    play(kidsCheer);
    copyAt(objectTemplate("core/effects/confetti"), Vec2{0, 5.4f});
    co_await seconds(1);
}

}  // namespace mouse_trap
