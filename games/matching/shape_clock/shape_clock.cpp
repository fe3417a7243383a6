#include "games/matching/shape_clock/shape_clock.h"

#include <numbers>

#include "core/motion/journey.h"
#include "core/sound_manager/sound_manager.h"
#include "engine/camera.h"
#include "engine/touch.h"

namespace shape_clock {

namespace {
constexpr int hours = 12;
constexpr float sunrise = 5;  // so high
}  // namespace

// ---- Hollows and shapes

void Hollow::started() {
    Drop::started();
    spriteRenderer = get<Sprite>();
    defaultColour = spriteRenderer->colour;
    spriteRenderer->colour = {0.5f, 0.5f, 0.5f};
    hide();
}

void Hollow::fill(Ref<Drag> shape) {
    dragItemRef = shape;
    spriteRenderer->colour = defaultColour;
    spriteRenderer->picture = sprite;
    dropComplete();
}

void Shape::released() {
    if (isLetGo()) {
        Picture picture = get<Sprite>()->picture;
        if (auto hollow = firstUnder<Hollow>([&](auto& one) { return one.sprite == picture; })) {
            accept();
            hollow->fill(this);
            after(0.5f, &Shape::onCompleteDrag);
            hide();
        }
    }
    Drag::released();
}

void Shape::onCompleteDrag() { SceneManagerShapeMatchClock::instance->dropComplete(); }

// ---- Who sleeps

void ClockTap::answer() {
    play(sound, {.overlaps = true});
    SceneManagerShapeMatchClock::instance->disturb(state);
}

void Sleeper::wakeUp() {
    right = awakeRight;
    wrong = awakeWrong;
    touched = awakeTouched;
    laugh = awakeLaugh;
    get<Animator>()->play(wakes);
    play(awakeLaugh, {.overlaps = true});
}

void Sleeper::joinIn(Vec2 place, float size) {
    constexpr int inFront = 300;
    float outside = mainCamera()->view().size().x / 2 + 1;
    shiftOrder(this, inFront - static_cast<int>(place.y * 20));
    right = "happy";
    wrong = "no";
    object().setParent(nullptr);
    object().setLocalScale(size);
    setPosition({std::copysign(outside, place.x), place.y});
    jump(this, place, 1, 2, 0.7f).then([this] { get<Animator>()->play("dance"); });
}

// ---- The long hand

void LongHand::follow() {
    Vec2 way = touchingFinger().position() - position();
    if (way.length() > 0.5f) wanted = std::atan2(-way.x, way.y) * 180 / std::numbers::pi_v<float>;
}

void LongHand::frame() {
    constexpr float fastest = 300, oneHour = 30;  // degrees
    float turn = pointer->localTurn(), most = fastest * frameSeconds();
    float left = std::remainder(wanted - turn, 360.f);
    if (std::abs(left) < 0.1f) return;
    turn += std::clamp(left, -most, most);
    pointer->setLocalTurn(turn);
    SceneManagerShapeMatchClock::instance->strike((static_cast<int>(std::lround(-turn / oneHour)) % hours + hours) % hours);
}

// ---- The clock

void SceneManagerShapeMatchClock::started() { run(story()); }

Routine SceneManagerShapeMatchClock::story() {
    beginGame();
    Drag::onRefused.listen(this, [this](Ref<Object>) { disturb("yuck"); });
    snoring = run(snore());
    for (auto& set : {allDropItemsSet1, allDropItemsSet2, allDropItemsSet3}) swapPlaces(set, gameElementCountPerRound);
    co_await revealHollows(allDropItemsSet1);
    co_await revealShapes(allDragItemsSet1);
    showNextMove();
}

Routine SceneManagerShapeMatchClock::revealHollows(Hollows hollows) {
    co_await popIn({hollows.begin(), hollows.begin() + gameElementCountPerRound}, balloonPopSound, 0.25f);
}

Routine SceneManagerShapeMatchClock::revealShapes(Shapes shapes) {
    tray->show();
    tray->setLocalScale(0);
    co_await scaleTo(tray, 1, 0.2f).ease(Ease::backOut);
    co_await popIn({shapes.begin(), shapes.begin() + gameElementCountPerRound}, balloonPopSound, 0.15f);
}

void SceneManagerShapeMatchClock::disturb(const std::string& state) {
    if (!isSoundOff) animator->play(state);
}

HelpingHand::Move SceneManagerShapeMatchClock::nextMove() {
    if (longHand->isWorking()) {
        constexpr int quarter = 3;
        int hour = 0;
        while (hour < hours && std::ranges::count(struck, hour)) hour++;
        if (hour == hours) return {};
        for (int i = 1; i < quarter && hour + 1 < hours && !std::ranges::count(struck, hour + 1); i++) hour++;
        return {longHand->knob, hollowAt(hour)};
    }
    for (auto& shape : findAll<Shape>())
        for (auto& hollow : findAll<Hollow>())
            if (!hollow->dragItemRef && hollow->sprite == shape->get<Sprite>()->picture) return {shape, hollow};
    return {};
}

void SceneManagerShapeMatchClock::dropComplete() {
    int before = roundCount;
    if (!countDrop(gameElementCountPerRound)) {
        sleepers.at(before * (gameElementCountPerRound - 1) + dropCount - 1)->wakeUp();
        return disturb("smile");
    }
    run(goOn());
}

/// It rings for all who are awake now, and then there is another place.
Routine SceneManagerShapeMatchClock::goOn() {
    wake();
    scaleTo(tray, 0, 0.3f);
    cheerAll();
    if (roundCount == gameRound) {
        play(santaHoHoSound, {.overlaps = true});
        co_await seconds(1.2f);
        letTurn();
        co_return;
    }
    co_await seconds(1.3f);
    run(revealHollows(roundCount == 1 ? allDropItemsSet2 : allDropItemsSet3));
    co_await walkOn();
    isSoundOff = false;
    snoring = run(snore());
    co_await revealShapes(roundCount == 1 ? allDragItemsSet2 : allDragItemsSet3);
}

Routine SceneManagerShapeMatchClock::walkOn() {
    constexpr float lasts = 1.6f, placeToPlace = 26;
    animator->play("sleepwalk");
    co_await move(world, {-placeToPlace * static_cast<float>(roundCount), 0}, lasts).ease(Ease::sineInOut);
    animator->play("asleep");
}

void SceneManagerShapeMatchClock::wake() {
    isSoundOff = true;
    snoring.stop();
    hush(sleepSnoringSound);
    animator->play("monster_clock_happy");
    play(tickTockSound);
    run(callCuckoo());
}

/// In the end it stays out, and dances with the others.
Routine SceneManagerShapeMatchClock::callCuckoo() {
    constexpr Vec2 out{0, 1.65f};
    for (int i = 0; i < roundCount; i++) {
        play(cuckooSound, {.overlaps = true});
        cuckoo->get<Animator>()->play("happy");
        co_await moveBy(cuckoo, out, 0.2f).ease(Ease::backOut);
        co_await seconds(0.3f);
        if (i + 1 < gameRound) co_await moveBy(cuckoo, -out, 0.15f);
    }
    if (roundCount == gameRound) cuckoo->get<Animator>()->play("dance");
}

// ---- The hours

void SceneManagerShapeMatchClock::letTurn() {
    animator->play("turned");
    longHand->show();
    longHand->pointer->show();
    help->hurry();
}

Ref<Hollow> SceneManagerShapeMatchClock::hollowAt(int hour) const {
    Vec2 way = turned({0, 1}, -30 * static_cast<float>(hour));
    for (auto& set : {allDropItemsSet1, allDropItemsSet2, allDropItemsSet3})
        for (auto& one : set)
            if (Vec2 at = one->object().localPosition(); distance(at * (1 / at.length()), way) < 0.1f) return one;
    return nullptr;
}

void SceneManagerShapeMatchClock::strike(int hour) {
    if (std::ranges::count(struck, hour)) return;
    play(chimes.at(struck.size()), {.overlaps = true});
    punchScale(hollowAt(hour), {0.35f, 0.35f}, 0.6f);
    copyAt(objectTemplate("core/effects/success"), hollowAt(hour)->position());
    if (size_t next = struck.size(); next < sleepers.size()) {
        constexpr Vec2 beside[] = {{4.7f, -4.4f}, {6.6f, -4.5f}, {8.5f, -4.4f}, {6, -1.9f}, {8.6f, -1.8f}};
        bool isWide = mainCamera()->view().size().x > 16;
        float side = next % 2 == 0 ? -1.f : 1.f;
        size_t row = next / 2;
        Vec2 place = isWide ? beside[row] : Vec2{5.6f, -4.6f + 1.45f * static_cast<float>(row)};
        sleepers[next]->joinIn({side * place.x, place.y}, isWide ? 0.9f : 0.55f);
    }
    struck.push_back(hour);
    float share = static_cast<float>(struck.size()) / hours;
    Journey::getAllOn(share);
    moveLocal(sun, {0, sunrise * share}, 0.5f);
    if (struck.size() == hours) run(celebrate());
}

Routine SceneManagerShapeMatchClock::celebrate() {
    longHand->hide();
    animator->play("party");
    play(tickTockSound);
    for (int i = 0; i < hours; i++) {
        punchScale(hollowAt(i), {0.4f, 0.4f}, 0.5f);
        co_await seconds(0.05f);
    }
    gameOver();
}

std::string SceneManagerShapeMatchClock::mistakeInScene() const {
    if (static_cast<int>(sleepers.size()) != gameRound * (gameElementCountPerRound - 1))
        return "somebody wakes with each shape but the last of a round";
    return chimes.size() == hours ? "" : "each hour needs its chime";
}

Routine SceneManagerShapeMatchClock::snore() {
    for (;;) {
        co_await seconds(5);
        play(sleepSnoringSound);
    }
}

}  // namespace shape_clock
