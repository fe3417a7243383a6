#include "games/matching/sort_fish_and_aliens/sort_fish_and_aliens.h"

#include "core/game_manager/game_manager.h"
#include "core/sound_manager/sound_manager.h"
#include "engine/log.h"
#include "engine/particles.h"

namespace sort_fish_and_aliens {

using Place = SortFishAndAlienSpaceType;

namespace {
SceneManagerSortFishAndAlien& game() { return *SceneManagerSortFishAndAlien::instance; }

std::string spelled(int score) { return score == 0 ? std::string(1, '0') : GameManager::instance->GetLocalisedNmber(score); }

constexpr int behindAll = -5000;
constexpr float corner = 5, gone = -15;
}  // namespace

// ---- Creatures

void SortFishAndAlienDrag::arrive() {
    defaultPosition = position();
    setCollider(true);
}

void SortFishAndAlienDrag::pressed() {
    if (isAbleToDrag) Drag::pressed();
}

void SortFishAndAlienDrag::released() {
    if (isLetGo())
        for (auto& below : collidersAt(position()))
            if (auto zone = below->get<SortFishAndAlienDrop>(); zone && zone->_spaceType == _spaceType) {
                sortIn();
                break;
            }
    Drag::released();
}

void SortFishAndAlienDrag::UpdateLayer(int number) {
    shiftOrder(this, number);
    moveToLayer(this, Layer("Character"));
}

void SortFishAndAlienDrag::sortIn() {
    burst();
    copyAt(GameManager::instance->particleEffect, position());
    settle();
    game().count(*this);
    object().getBelow<Animator>()->play("happy");
    _spaceType == Place::space ? flyAway() : swimAway();
    UpdateLayer(behindAll);
}

void SortFishAndAlienDrag::burst() {
    object().child(1)->hide();
    auto blast = copyAt(game().blastPrefab, position());
    if (!isColorBlast) return;
    Colour colour = randomOf(blastColor);
    for (auto& drops : blast->allBelow<Particles>(true)) drops->tints = {colour};
}

void SortFishAndAlienDrag::flyAway() {
    AlienRotate();
    move(this, {corner, position().y}, 0.2f).ease(Ease::linear).then([this] {
        move(this, {gone, static_cast<float>(randomInt(3, 20))}, 8).then([this] { destroy(); });
    });
}

void SortFishAndAlienDrag::AlienRotate() { turnBy(this, 360, 2).ease(Ease::linear).loops(0, Loop::adding); }

/// It turns round and swims off to the left.
void SortFishAndAlienDrag::swimAway() {
    auto swimTo = [this](float x, float seconds) {
        return number(position().x, x, seconds, [this](float at) { setPosition({at, position().y}); });
    };
    FishFloating();
    swimTo(corner, 0.2f).ease(Ease::linear).then([this, swimTo] {
        object().setLocalScale(object().localScale() * Vec2{-1, 1});
        swimTo(gone, 9).then([this] { destroy(); });
    });
}

void SortFishAndAlienDrag::FishFloating() {
    float height = position().y;
    number(height, height - 1, 1,
           [this](float y) {
               setPosition({position().x, y});
           })
        .ease(Ease::linear)
        .loops(0, Loop::backAndForth);
}

// ---- The game

void SceneManagerSortFishAndAlien::started() {
    SoundManager::instance->PlayBackgroundMusic(bgSound, true);
    enterGame();
    run(introduce());
}

Routine SceneManagerSortFishAndAlien::introduce() {
    play(boingSound);
    move(monkey, monkeyPos->position(), 1.5f);
    co_await seconds(1);
    play(boingSound);
    co_await move(bunny, bunnyPos->position(), 1);
    for (auto& board : {top, bottom}) {
        play(apearSound, {.overlaps = true});
        co_await moveLocal(board, {0, 0}, 0.5f);
    }
    for (auto& score : {monkeyScoreTxt, bunnyScoreTxt}) {
        co_await seconds(0.5f);
        score->text = spelled(0);
        SoundManager::instance->PlayButtonSound(1);
    }
    CreateFishOrAlien();
}

void SceneManagerSortFishAndAlien::CreateFishOrAlien() {
    monkeyScoreTxt->text = spelled(monkeyScore);
    bunnyScoreTxt->text = spelled(bunnyScore);
    if (monkeyScore == totalRound) return void(run(DelayOnWinPop(monkeyUi)));
    if (bunnyScore == totalRound) return void(run(DelayOnWinPop(bunnyUi)));

    auto creature = copyAt(randomOf(isAlienNext() ? allAlien : allFish), {15, 0})->get<SortFishAndAlienDrag>();
    move(creature, {bubblePos->position().x, 0}, 2).then([this, creature] {
        creature->arrive();
        showNextMove();
    });
}

HelpingHand::Move SceneManagerSortFishAndAlien::nextMove() {
    for (auto& creature : findAll<SortFishAndAlienDrag>())
        for (auto& zone : findAll<SortFishAndAlienDrop>())
            if (creature->get<Collider>()->isWorking() && !creature->isDropped && zone->_spaceType == creature->_spaceType)
                return {creature, zone};
    return {};
}

/// Whoever is two behind gets the next one.
bool SceneManagerSortFishAndAlien::isAlienNext() const {
    int lead = monkeyScore - bunnyScore;
    return lead <= -2 || (lead < 2 && randomInt(0, 2) == 1);
}

void SceneManagerSortFishAndAlien::count(const SortFishAndAlienDrag& creature) {
    hideHint();
    play(yaySound, {.overlaps = true});
    bool isAlien = creature._spaceType == Place::space;
    (isAlien ? monkeyScore : bunnyScore)++;
    (isAlien ? monkey : bunny)->getBelow<Figure>()->get<Animator>()->play(isAlien ? "Baby_gets_candy" : "a_happy");
    flyScore(creature.position(), isAlien ? top : bottom);
    after(1.2f, &SceneManagerSortFishAndAlien::CreateFishOrAlien);
}

void SceneManagerSortFishAndAlien::flyScore(Vec2 from, Ref<Object> board) {
    scoreText->setPosition(from);
    scoreText->show();
    fade(scoreText, 0, 1.5f);
    move(scoreText, board->position(), 1.5f).then([this] {
        scoreText->hide();
        scoreText->colour.a = 1;
    });
}

Routine SceneManagerSortFishAndAlien::DelayOnWinPop(Ref<Object> winner) {
    co_await seconds(3);
    scorePanel->hide();
    winPanel->show();
    play(cheerKidSound);
    winner->show();
    co_await seconds(3);
    log("load mini game here");
    GameOver();
}

}  // namespace sort_fish_and_aliens
