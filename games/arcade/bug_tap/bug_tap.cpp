#include "games/arcade/bug_tap/bug_tap.h"

#include "core/sound_manager/sound_manager.h"
#include "engine/collider.h"
#include "engine/touch.h"
#include "engine/visual.h"

namespace bug_tap {

namespace {
constexpr float unit = 1 / 60.f;  ///< ways are counted on a canvas 600 high
constexpr float fright = 220 * unit;
}  // namespace

// ---- Bugs

void PaintBug::created() {
    size_t part = 0;
    for (auto& body : {step1, step2, splash}) body->get<Sprite>()->picture = looks.at(part++);
    steps->pictures = {looks.at(part)};
}

void PaintBug::started() { run(walk()); }

void PaintBug::crawlTo(Vec2 place, float seconds) {
    object().setTurn((place - position()).angle());
    move(this, place, seconds).ease(Ease::linear).then([this] { destroy(); });
}

Routine PaintBug::walk() {
    while (true) {
        co_await seconds(stepTime);
        std::swap(step1, step2);
        step1->show();
        step2->hide();
    }
}

void PaintBug::pressed() {
    auto& game = *BugTapGame::instance;
    play(randomOf(game.splashSounds), {.overlaps = true});
    get<Collider>()->setOn(false);
    scareOthers();
    motion::stopAll(this);
    stopRoutines();
    step1->hide();
    step2->hide();
    splash->setTurn(0);
    splash->show();
    fade(splash->get<Visual>(), 0, 1).ease(Ease::quadIn).then([this] { destroy(); });
    game.paintNear(position());
    game.sendBug();
    game.sendBug();
}

void PaintBug::scareOthers() {
    bool firstTime = true;
    for (auto& near : collidersInCircle(position(), fright))
        if (auto bug = near->get<PaintBug>()) {
            if (std::exchange(firstTime, false)) play(randomOf(BugTapGame::instance->runSounds));
            bug->runOff();
        }
}

void PaintBug::runOff() {
    motion::stopAll(this);
    auto seconds = static_cast<float>(randomInt(1, 3));
    stepTime = seconds / 10;
    crawlTo(randomInt(0, 2) ? to : from, seconds);
}

// ---- The paper

void BugTapGame::started() {
    beginGame();
    letEachFingerHold();
    run(sendBugs());
}

Routine BugTapGame::sendBugs() {
    for (int corner : {1, 3}) sendBug(0.3f, corner);  // so that the child can begin at once
    while (true) {
        co_await seconds(randomFloat(0.5f, 1));
        sendBug();
    }
}

/// Each corner sends its bugs to the opposite edge, more often than not to the far half of it; never below the back button, which
/// a finger that hunts them would hit.
void BugTapGame::sendBug(float ahead, int corner) {
    bool fromLeft = corner == 0 || corner == 3, fromAbove = corner < 2;
    Vec2 start = corners.at(corner)->position() + Vec2(randomInt(-20, 20), randomInt(-20, 20)) * unit;
    constexpr int besideButton = -190;
    int farthestLeft = !fromAbove ? besideButton : fromLeft ? -300 : -600;
    Vec2 exit(randomInt(farthestLeft, fromLeft ? 600 : 300), fromAbove ? -400 : 400);

    auto bug = copyAt(randomOf(bugs), start, allBugs)->get<PaintBug>();
    bug->object().setLocalScale(randomFloat(0.8f, 1.25f));
    bug->from = start;
    bug->to = exit * unit;
    bug->setPosition(mix(start, bug->to, ahead));
    float seconds = randomFloat(12, 16) * (1 - ahead);
    bug->stepTime = seconds / 50;
    bug->crawlTo(bug->to, seconds);
}

void BugTapGame::paintNear(Vec2 place) {
    Ref<Object> next, line;
    size_t pale = 0;
    for (size_t i = 0; i < drawing.size(); i++) {
        if (drawing[i]->isShown()) continue;
        pale++;
        if (next && distance(drawing[i]->position(), place) >= distance(next->position(), place)) continue;
        next = drawing[i];
        line = lines.at(i);
    }
    if (!next) return;
    next->show();
    next->setLocalScale(0.3f);
    scaleTo(next, 1, 0.5f).ease(Ease::backOut).then([line] { line->hide(); });
    if (pale == 1) run(celebrate());
}

/// All of it dances, and the next child finds the paper as it was.
Routine BugTapGame::celebrate() {
    for (auto& bug : findAll<PaintBug>())
        if (bug->get<Collider>()->isOn()) bug->runOff();  // the picture is to be seen
    co_await seconds(0.6f);
    play(cheerSound);
    copyAt(objectTemplate("core/effects/confetti"), {0, 5.4f});
    for (int round = 0; round < 3; round++)
        for (auto& thing : drawing) {
            jump(thing, thing->position(), 0.5f, 1, 0.4f);
            co_await seconds(0.15f);
        }
    co_await seconds(1);
    for (auto& line : lines) line->show();
    for (auto& thing : drawing) scaleTo(thing, 0, 0.4f).then([thing] { thing->hide(); });
}

HelpingHand::Move BugTapGame::nextMove() {
    std::vector<Ref<Object>> inSight;  // the last one to come stays longest
    for (auto& bug : findAll<PaintBug>())
        if (bug->get<Collider>()->isOn() && Rect::around({}, {9, 6}).holds(bug->position()))
            inSight.insert(inSight.begin(), bug->objectPointer());
    return {help->keepTo(inSight), nullptr};
}

void Paper::pressed() { copyAt(randomOf(dabs), touchingFinger().position()); }

}  // namespace bug_tap
