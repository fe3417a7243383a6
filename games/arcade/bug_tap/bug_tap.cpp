#include "games/arcade/bug_tap/bug_tap.h"

#include "core/game_manager/game_manager.h"
#include "core/sound_manager/sound_manager.h"
#include "engine/collider.h"
#include "engine/touch.h"
#include "engine/visual.h"

namespace bug_tap {

namespace {
constexpr float unit = 1 / 64.f;  ///< ways are counted on a canvas 640 high
constexpr float fright = 220 * unit;
}  // namespace

// ---- Bugs

void PaintBug::created() {
    size_t part = 0;
    for (auto& body : {body1, body2, splashBody}) body->get<Sprite>()->picture = looks.at(part++);
    steps->pictures = {looks.at(part)};
}

void PaintBug::started() { run(bodyAnimation()); }

void PaintBug::crawlTo(Vec2 place, float seconds) {
    object().setTurn((place - position()).angle());
    move(this, place, seconds).ease(Ease::linear).then([this] { destroy(); });
}

Routine PaintBug::bodyAnimation() {
    while (true) {
        co_await seconds(speed);
        std::swap(body1, body2);
        body1->show();
        body2->hide();
    }
}

void PaintBug::tap() {
    auto& game = *BugTapGame::instance;
    play(randomOf(game.splashSound), {.overlaps = true});
    get<Collider>()->setOn(false);
    scareOthers();
    motion::stopAll(this);
    stopRoutines();
    body1->hide();
    body2->hide();
    splashBody->setTurn(0);
    splashBody->show();
    fade(splashBody->get<Visual>(), 0, 1).ease(Ease::quadIn).then([this] { destroy(); });
    game.paintNear(position());
    game.generateConstantBug();
}

void PaintBug::scareOthers() {
    bool firstTime = true;
    for (auto& near : collidersInCircle(position(), fright))
        if (auto bug = near->get<PaintBug>()) {
            if (std::exchange(firstTime, false)) play(randomOf(BugTapGame::instance->randomMoveSound));
            bug->moveRandom();
        }
}

void PaintBug::moveRandom() {
    motion::stopAll(this);
    auto seconds = static_cast<float>(randomInt(1, 3));
    speed = seconds / 10;
    crawlTo(randomInt(0, 2) ? endPlace : startPlace, seconds);
}

// ---- The paper

void BugTapGame::started() {
    beginGame();
    letEachFingerHold();
    GameManager::instance->worldLock = true;
    run(makeBug());
}

Routine BugTapGame::makeBug() {
    for (float ahead : {0.2f, 0.3f}) generateMonster(ahead);  // so that the child can begin at once
    while (true) {
        co_await seconds(randomFloat(0.5f, 1));
        generateMonster();
    }
}

void BugTapGame::generateConstantBug() {
    generateMonster();
    generateMonster();
}

/// Each corner sends its bugs to the opposite edge, more often than not to the far half of it.
void BugTapGame::generateMonster(float ahead) {
    int corner = randomInt(0, 4);
    bool fromLeft = corner == 0 || corner == 3, fromAbove = corner < 2;
    Vec2 start = positions.at(corner)->position() + Vec2(randomInt(-20, 20), randomInt(-20, 20)) * unit;
    Vec2 exit(fromLeft ? randomInt(-300, 600) : randomInt(-600, 300), fromAbove ? -400 : 400);

    auto bug = copyAt(randomOf(bugs), start, parent)->get<PaintBug>();
    bug->object().setLocalScale(randomFloat(0.8f, 1.25f));
    bug->startPlace = start;
    bug->endPlace = exit * unit;
    bug->setPosition(mix(start, bug->endPlace, ahead));
    float seconds = randomFloat(12, 16) * (1 - ahead);
    bug->speed = seconds / 50;
    bug->crawlTo(bug->endPlace, seconds);
}

void BugTapGame::paintNear(Vec2 place) {
    Ref<Object> next;
    size_t pale = 0;
    for (auto& thing : drawing) {
        if (thing->isShown()) continue;
        pale++;
        if (!next || distance(thing->position(), place) < distance(next->position(), place)) next = thing;
    }
    if (!next) return;
    next->show();
    next->setLocalScale(0.3f);
    scaleTo(next, 1, 0.5f).ease(Ease::backOut);
    if (pale == 1) run(celebrate());
}

/// All of it dances, and the next child finds the paper as it was.
Routine BugTapGame::celebrate() {
    for (auto& bug : findAll<PaintBug>())
        if (bug->get<Collider>()->isOn()) bug->moveRandom();  // the picture is to be seen
    co_await seconds(0.6f);
    play(cheer);
    copyAt(objectTemplate("core/effects/confetti"), {0, 5.4f});
    for (int round = 0; round < 3; round++)
        for (auto& thing : drawing) {
            jump(thing, thing->position(), 0.5f, 1, 0.4f);
            co_await seconds(0.15f);
        }
    co_await seconds(1);
    for (auto& thing : drawing) scaleTo(thing, 0, 0.4f).then([thing] { thing->hide(); });
}

void Paper::pressed() { copyAt(randomOf(dabs), touchingFinger().position()); }

}  // namespace bug_tap
