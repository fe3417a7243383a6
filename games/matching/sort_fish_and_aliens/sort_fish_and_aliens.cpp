#include "games/matching/sort_fish_and_aliens/sort_fish_and_aliens.h"

#include "core/game_manager/game_manager.h"
#include "core/sound_manager/sound_manager.h"
#include "engine/log.h"
#include "engine/particles.h"

namespace sort_fish_and_aliens {

namespace {
SortFishAndAliensGame& game() { return *SortFishAndAliensGame::instance; }

std::string spelled(int score) { return score == 0 ? std::string(1, '0') : GameManager::instance->getLocalizedNumber(score); }

constexpr int behindAll = -5000;
constexpr float surface = -0.35f, fullSize = 1.3f;
constexpr Vec2 monkeyParty{-2.3f, 1.5f}, bunnyParty{2.4f, -2.1f};
}  // namespace

// ---- Creatures

void FishOrAlien::arrive() {
    homePlace = position();
    setCollider(true);
}

void FishOrAlien::pressed() {
    if (isAbleToDrag) Drag::pressed();
}

void FishOrAlien::released() {
    if (isLetGo())
        for (auto& below : collidersAt(position()))
            if (auto zone = below->get<Zone>(); zone && zone->habitat == habitat) {
                sortIn();
                break;
            }
    Drag::released();
}

void FishOrAlien::updateLayer(int number) {
    shiftOrder(this, number);
    moveToLayer(this, Layer("Character"));
}

void FishOrAlien::sortIn() {
    burst();
    copyAt(GameManager::instance->particleEffect, position());
    settle();
    goTo(game().count(*this), 1.1f);
    updateLayer(behindAll);
}

void FishOrAlien::burst() {
    object().child(1)->hide();
    auto blast = copyAt(game().blastTemplate, position());
    if (!isColourBlast) return;
    Colour colour = randomOf(blastColour);
    for (auto& drops : blast->allBelow<Particles>(true)) drops->tints = {colour};
}

/// It stays there, floats, and can be tickled.
void FishOrAlien::goTo(Vec2 home, float size) {
    motion::stopAll(this);
    scaleTo(this, size, 0.9f);
    object().getBelow<Figure>()->get<Collider>()->setOn(true);
    move(this, home, 0.9f).then([this, home] {
        move(this, home + Vec2{0, 0.3f}, 1.2f).ease(Ease::sineInOut).loops(0, Loop::backAndForth);
    });
}

void FishOrAlien::leap() {
    Vec2 home = position();
    bool isFish = habitat == Habitat::water;
    motion::stopAll(this);
    jump(this, home, isFish ? 3.6f : -3.6f, 1, 1.2f);
    for (float when : {0.25f, 0.95f})
        after(when, [home] {
            copyAt(objectTemplate("core/effects/splash"), {home.x, surface});
            play(game().splashSound, {.overlaps = true});
        });
}

// ---- The game

void SortFishAndAliensGame::started() {
    SoundManager::instance->playMusic(music, true);
    enterGame();
    shuffle(allAlien);
    shuffle(allFish);
    run(introduce());
}

Routine SortFishAndAliensGame::introduce() {
    play(boingSound);
    move(monkey, monkeyPlace->position(), 1.2f);
    co_await seconds(0.3f);
    play(boingSound);
    waiting = fetch(0, 0);
    co_await move(bunny, bunnyPlace->position(), 0.9f);
    for (auto& board : {top, bottom}) {
        play(appearSound, {.overlaps = true});
        co_await moveLocal(board, {0, 0}, 0.4f);
    }
    for (auto& score : {monkeyScoreText, bunnyScoreText}) {
        score->text = spelled(0);
        SoundManager::instance->playButtonSound(1);
        co_await seconds(0.25f);
    }
    createFishOrAlien();
}

void SortFishAndAliensGame::createFishOrAlien() {
    monkeyScoreText->text = spelled(monkeyScore);
    bunnyScoreText->text = spelled(bunnyScore);
    if (monkeyScore == totalRound) return void(run(delayOnWinPop(monkeyUi)));
    if (bunnyScore == totalRound) return void(run(delayOnWinPop(bunnyUi)));

    auto creature = waiting ? waiting : fetch(monkeyScore, bunnyScore);
    motion::stopAll(creature);
    scaleTo(creature, fullSize, 0.4f);
    move(creature, {bubblePlace->position().x, 0}, 0.5f).then([this, creature] {
        creature->arrive();
        showNextMove();
    });
    bool isAlien = creature->habitat == Habitat::space;
    int aliens = monkeyScore + isAlien, fish = bunnyScore + !isAlien;
    waiting = std::max(aliens, fish) < totalRound ? fetch(aliens, fish) : nullptr;
}

/// All of them differ. Whoever is two behind gets the next one.
Ref<FishOrAlien> SortFishAndAliensGame::fetch(int aliens, int fish) {
    int lead = aliens - fish;
    bool isAlien = lead <= -2 || (lead < 2 && randomInt(0, 2) == 1);
    auto creature = copyAt(isAlien ? allAlien.at(aliens) : allFish.at(fish), {12, 0})->get<FishOrAlien>();
    creature->object().setLocalScale(fullSize * 0.7f);
    move(creature, {5.2f, 0}, 1.2f);
    return creature;
}

HelpingHand::Move SortFishAndAliensGame::nextMove() {
    for (auto& creature : findAll<FishOrAlien>())
        for (auto& zone : findAll<Zone>())
            if (creature->get<Collider>()->isWorking() && !creature->isDropped && zone->habitat == creature->habitat)
                return {creature, zone};
    return {};
}

Vec2 SortFishAndAliensGame::count(const FishOrAlien& creature) {
    hideHint();
    play(yaySound, {.overlaps = true});
    bool isAlien = creature.habitat == Habitat::space;
    (isAlien ? monkeyScore : bunnyScore)++;
    (isAlien ? monkey : bunny)->getBelow<Figure>()->get<Animator>()->play(isAlien ? "Baby_gets_candy" : "a_happy");
    flyScore(creature.position(), isAlien ? top : bottom);
    after(0.3f, &SortFishAndAliensGame::createFishOrAlien);
    auto& friends = isAlien ? aliens : fish;
    friends.push_back(creature.object().get<FishOrAlien>());
    return (isAlien ? alienHomes : fishHomes).at(friends.size() - 1);
}

void SortFishAndAliensGame::flyScore(Vec2 from, Ref<Object> board) {
    scoreText->setPosition(from);
    scoreText->show();
    fade(scoreText, 0, 1.5f);
    move(scoreText, board->position(), 1.5f).then([this] {
        scoreText->hide();
        scoreText->colour.a = 1;
    });
}

Routine SortFishAndAliensGame::delayOnWinPop(Ref<Object> winner) {
    co_await seconds(0.8f);
    scorePanel->hide();
    winPanel->show();
    play(cheerKidSound);
    winner->show();
    for (auto& player : {monkey, bunny}) {
        move(player, (player == monkey ? monkeyParty : bunnyParty), 1);
        scaleTo(player, 1.5f, 1);
        player->getBelow<Figure>()->get<Animator>()->play("dance");
    }
    for (size_t i = 0; i < aliens.size(); i++) aliens[i]->goTo(alienParty.at(i), 1.3f);
    for (size_t i = 0; i < fish.size(); i++) fish[i]->goTo(fishParty.at(i), 1.3f);
    co_await seconds(1);
    auto all = fish;
    all.insert(all.end(), aliens.begin(), aliens.end());
    shuffle(all);
    for (auto& one : all) {
        one->leap();
        co_await seconds(0.4f);
    }
    co_await seconds(0.8f);
    log("load mini game here");
    endCircle->setPosition(winner->parent()->position() + Vec2{0, 0.5f});
    gameOver();
}

std::string SortFishAndAliensGame::mistakeInScene() const {
    for (auto* places : {&alienHomes, &fishHomes, &alienParty, &fishParty})
        if (static_cast<int>(places->size()) < totalRound) return "each of those that are sorted needs a place";
    return static_cast<int>(std::min(allAlien.size(), allFish.size())) < totalRound ? "too few aliens or fish" : "";
}

}  // namespace sort_fish_and_aliens
