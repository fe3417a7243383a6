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
constexpr float fullSize = 1.3f, corner = 5, gone = -15;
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
    copyAt(objectTemplate("core/effects/right_move"), position());
    settle();
    game().count(*this);
    leave();
    updateLayer(behindAll);
}

void FishOrAlien::burst() {
    object().child(1)->hide();
    auto blast = copyAt(game().blastTemplate, position());
    if (!isColourBlast) return;
    Colour colour = randomOf(blastColour);
    for (auto& drops : blast->allBelow<Particles>(true)) drops->tints = {colour};
}

/// Out of the picture to the left, behind all others: an alien turns as it drifts, a fish bobs. On their way they can be tickled.
void FishOrAlien::leave() {
    Ref<Object> look = object().child(0);
    look->getBelow<Animator>()->play("happy");
    look->get<Collider>()->setOn(true);
    bool isAlien = habitat == Habitat::space;
    if (isAlien)
        turnBy(this, 360, 2).ease(Ease::linear).loops(0, Loop::adding);
    else
        moveLocal(look, look->localPosition() - Vec2{0, 0.8f}, 1).ease(Ease::linear).loops(0, Loop::backAndForth);
    move(this, {corner, position().y}, 0.2f).ease(Ease::linear).then([this, isAlien] {
        if (!isAlien) object().setLocalScale(object().localScale() * Vec2{-1, 1});  // it looks where it swims
        float height = isAlien ? static_cast<float>(randomInt(3, 20)) : position().y;
        move(this, {gone, height}, isAlien ? 8 : 9).then([this] { destroy(); });
    });
}

// ---- The game

void SortFishAndAliensGame::started() {
    enterWithMusic();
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

void SortFishAndAliensGame::count(const FishOrAlien& creature) {
    hideHint();
    play(yaySound, {.overlaps = true});
    bool isAlien = creature.habitat == Habitat::space;
    (isAlien ? monkeyScore : bunnyScore)++;
    (isAlien ? monkey : bunny)->getBelow<Figure>()->get<Animator>()->play(isAlien ? "Baby_gets_candy" : "a_happy");
    flyScore(creature.position(), isAlien ? top : bottom);
    after(0.3f, &SortFishAndAliensGame::createFishOrAlien);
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
        auto figure = player->getBelow<Figure>();
        figure->get<Animator>()->play(winner->getAbove<Figure>() == figure ? "carry_dance" : "dance");
    }
    co_await seconds(1);
    log("load mini game here");
    endCircle->setPosition(winner == monkeyUi ? monkey->position() : bunny->position());
    gameOver();
}

std::string SortFishAndAliensGame::mistakeInScene() const {
    return static_cast<int>(std::min(allAlien.size(), allFish.size())) < totalRound ? "too few aliens or fish" : "";
}

}  // namespace sort_fish_and_aliens
