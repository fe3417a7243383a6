#include "games/arcade/mouse_trap/mouse_trap.h"

#include "core/helpers/small_hands.h"
#include "core/sound_manager/sound_manager.h"
#include "engine/camera.h"
#include "engine/figure.h"

namespace mouse_trap {

namespace {
constexpr float hintDistance = 3.5f;  ///< from the kitten to a house that waits for a tap
constexpr float smelling = 4.5f, reach = 1.5f;
constexpr float houseSpeed = 2.4f;  ///< as the street
constexpr float playTime = 44;      ///< seconds until the bus comes
constexpr float lineGap = 1.3f;     ///< between mice

MouseTrapGame& game() { return *MouseTrapGame::instance; }
}  // namespace

// ---- Houses of mice

void MouseHouse::frame() {
    if (!game().isMoving) return;
    setPosition(position() - Vec2{houseSpeed * frameSeconds(), 0});
    if (willStop && position().x - game().cat->position().x < hintDistance) {
        willStop = false;
        if (game().cat->isUp != isUp) game().letMove(false);
    }
    if (position().x < mainCamera()->view().min.x - 2) destroy();
}

// ---- The kitten

void Kitten::changeWay() {
    isInAir = true;
    isUp = !isUp;
    play(jumpSound);
    anim->play("get_ready");
    jump(this, isUp ? upperPlace : lowerPlace, isUp ? 1.5f : 0.8f, 1, 1).after(0.2f).then([this] {
        isInAir = false;
        play(fallSound);
        anim->play(game().isMoving ? "crawl" : "idle");
        copyAt(objectTemplate("core/effects/puff"), position());
    });
}

void Kitten::frame() {
    time += frameSeconds();
    if (!game().isBusHere) lure();
    leadMice();
}

void Kitten::lure() {
    for (auto& mouse : findAll<Mouse>()) {
        if (mouse->isFollowing) continue;
        Vec2 away = mouse->position() - position();
        bool isNear = std::abs(away.y) < 1.4f && std::abs(away.x) < smelling;
        mouse->anim->play(isNear ? "sniff" : "wait");
        if (!isNear || std::abs(away.x) > reach) continue;
        mouse->isFollowing = true;
        mouse->anim->play("hover");
        mouse->object().setParent(nullptr);
        mice.insert(mice.begin(), mouse);
        play(game().mouseSound, {.overlaps = true});
        copyAt(objectTemplate("core/effects/hearts"), mouse->position() + Vec2{0, 0.8f});
    }
}

/// In a line behind the cheese, and in further ones beside it where there are too many for the view. The later ones come after
/// more slowly.
void Kitten::leadMice() {
    if (!isLeading) return;
    constexpr int mostLines = 3;
    int count = static_cast<int>(mice.size());
    Vec2 first = cheesePlace->position() + Vec2{-1.7f, -0.8f};
    float room = first.x - mainCamera()->view().min.x - 1.2f;
    int lines = std::clamp(static_cast<int>(std::ceil(static_cast<float>(count) * lineGap / room)), 1, mostLines);
    float gap = std::min(lineGap, room / static_cast<float>(std::max((count - 1) / lines, 1)));
    for (int i = 0; i < count; i++) {
        // Who comes next changes no line of the others.
        auto place = static_cast<float>(i), line = static_cast<float>((count - i) % lines), pace = 5 / (1 + 0.25f * place);
        float height = (static_cast<float>(lines - 1) / 2 - line) * 0.7f + 0.15f * std::sin(time * 5 + place);
        Vec2 to = first + Vec2{-gap * static_cast<float>(i / lines) - 0.3f * line, height};
        auto& mouse = mice[i];
        mouse->setPosition(mix(mouse->position(), to, 1 - std::exp(-pace * frameLength)));
        mouse->object().setDepth(-line);
    }
}

// ---- The way through the town

void MouseTrapGame::started() {
    beginGame();
    letMove(false);
    run(arrive());
}

void MouseTrapGame::letMove(bool willMove) {
    isMoving = willMove;
    for (auto& layer : layers) layer->setOn(willMove);
    if (!cat->isInAir) cat->anim->play(willMove ? "crawl" : "idle");
    if (!willMove) help->hurry();
}

Routine MouseTrapGame::arrive() {
    Vec2 street = cat->position();
    cat->isInAir = true;
    cat->setPosition(street + Vec2{0, 9});
    co_await seconds(0.4f);
    play(landSound);
    co_await move(cat, street, 0.8f).ease(Ease::bounceOut);
    cat->isInAir = false;
    co_await seconds(0.4f);
    letMove(true);
    co_await sendHouses();
}

/// A press moves the kitten, and the street, where that was waiting for it. One in the middle of a jump moves neither.
void MouseTrapGame::frame() {
    if (isTappedAnywhere() && !isPointerOverInterface() && !isOver && !cat->isInAir) {
        cat->changeWay();
        if (!isMoving && !isBusHere && played > 0) letMove(true);
    }
    if (isMoving && !isTimeUp) getOn();
}

void MouseTrapGame::getOn() {
    played += frameSeconds();
    bar->fill = std::min(played / playTime, 1.f);
    journey->getOn(played / playTime);
    isTimeUp = played >= playTime;
    if (isTimeUp) run(busComes());
}

/// The first houses wait for the child. Then two of three come on the street, but never more than two in a row on the same way.
Routine MouseTrapGame::sendHouses() {
    sendHouse(true, true);
    co_await until([this] { return played > 4.5f; });
    sendHouse(false, true);
    int inARow[] = {1, 0};  // on the street, and on the wall
    float next = played + 3;
    while (true) {
        co_await until([this, next] { return played > next || isTimeUp; });
        if (isTimeUp) co_return;
        bool isUp = randomInt(0, 3) == 0;
        next = played + (isUp ? 5.f : 8.f);
        inARow[!isUp] = 0;
        if (++inARow[isUp] > 2) {
            inARow[isUp] = 0;
            isUp = !isUp;
        }
        sendHouse(isUp);
    }
}

void MouseTrapGame::sendHouse(bool isUp, bool willStop) {
    Vec2 place = (isUp ? wallStart : streetStart)->position();
    auto house = copyAt(houseTemplate, {mainCamera()->view().max.x + 1.6f, place.y})->get<MouseHouse>();
    house->isUp = isUp;
    house->willStop = willStop;
}

/// To jump where mice wait, or down to the street at the end.
HelpingHand::Move MouseTrapGame::nextMove() {
    if (isOver || cat->isInAir) return {};
    if (isBusHere) return cat->isUp ? HelpingHand::Move{cat, nullptr} : HelpingHand::Move{};
    for (auto& house : findAll<MouseHouse>()) {
        float away = house->position().x - cat->position().x;
        if (house->isUp != cat->isUp && away > 1 && away < hintDistance + 0.3f) return {cat, nullptr};
    }
    return {};
}

// ---- The bus

Routine MouseTrapGame::busComes() {
    constexpr float lineOfMice = 4.6f;  // in which no house should come to stand
    auto hasPassed = [this](auto& house) { return house->position().x < cat->position().x - lineOfMice; };
    co_await until([&] { return std::ranges::all_of(findAll<MouseHouse>(), hasPassed); });
    Vec2 stop = bus->position();
    bus->setPosition({mainCamera()->view().max.x + 5, stop.y});
    bus->show();
    play(busSound);
    letMove(false);
    isBusHere = true;
    co_await move(bus, stop, 1.6f);
    co_await until([this] { return !cat->isUp && !cat->isInAir; });
    isOver = true;  // no more jumps
    cat->anim->play("crawl");
    co_await moveBy(cat, {-1.7f, 0}, 0.7f).ease(Ease::linear);
    cat->anim->play("idle");
    co_await seconds(0.2f);
    cat->isLeading = false;
    co_await celebrate();
}

Routine MouseTrapGame::celebrate() {
    panel->show();
    if (cat->mice.empty()) {
        cat->anim->play("sad");
        play(sadSound);
        co_await seconds(2);
    } else
        co_await board();
    cat->anim->play("eat");  // the cheese is its own now
    scaleTo(cat->cheesePlace, 0, 0.4f);
    play(eatSound);
    co_await seconds(1.2f);
    play(busSound);
    cat->anim->play("happy");
    gameOver({bus, cat}, driveOff());
}

Routine MouseTrapGame::driveOff() {
    co_await move(bus, {mainCamera()->view().max.x + 5, bus->position().y}, 1.8f).ease(Ease::quadIn);
}

/// One after another, and those who find no seat climb onto the roof.
Routine MouseTrapGame::board() {
    auto& mice = cat->mice;
    for (size_t i = 0; i < mice.size(); i++) {
        auto seat = seats.at(i % seats.size());
        auto mouse = mice[i];
        mouse->anim->play("happy");
        play(seatSound, {.overlaps = true});
        jump(mouse, seat->position(), 2, 1, 0.4f).then([this, mouse, seat, i] {
            mouse->object().setParent(seat);
            countText->text = std::to_string(i + 1);
            punchScale(countText, {0.3f, 0.3f}, 0.2f);
        });
        co_await seconds(0.2f);
    }
    co_await seconds(0.3f);
    play(cheerSound);
    co_await seconds(0.5f);
}

}  // namespace mouse_trap
