#include "games/matching/sort_fish_and_aliens/sort_fish_and_aliens.h"

#include <array>

#include "core/game_manager/game_manager.h"
#include "core/sound_manager/sound_manager.h"
#include "engine/particles.h"

namespace sort_fish_and_aliens {

namespace {
SortFishAndAliensGame& game() { return *SortFishAndAliensGame::instance; }

constexpr int behindAll = -5000;
constexpr float corner = 5, gone = -15;
constexpr Vec2 bubblePlace{1.7f, 0};
/// Where those who were sorted in float in the end, around the players.
constexpr std::array<Vec2, 5> aboveSea{{{-5.4f, 1.1f}, {0.8f, 1.2f}, {2.6f, 3.1f}, {4, 1.2f}, {5.6f, 2.9f}}};
constexpr std::array<Vec2, 5> inSea{{{-0.8f, -1.9f}, {-5.3f, -1.8f}, {-3.1f, -3.2f}, {5.4f, -1.7f}, {5.4f, -3.7f}}};
const std::vector<Colour> blastColours{{1, 1, 1}, {0, 0, 1}, {0, 1, 0},          {0, 1, 1},
                                       {1, 0, 1}, {1, 0, 0}, {1, 0.92f, 0.016f}, {1, 0, 0.5f}};
}  // namespace

// ---- Creatures

void Drifter::released() {
    if (isLetGo() && ownZone()->get<Collider>()->holds(position())) sortIn();
    Drag::released();
}

Ref<Zone> Drifter::ownZone() const {
    for (auto& zone : findAll<Zone>())
        if (zone->habitat == habitat) return zone;
    return nullptr;
}

void Drifter::sortIn() {
    burst();
    copyAt(objectTemplate("core/effects/success"), position());
    settle();
    game().count(*this);
    leave();
    shiftOrder(this, behindAll);
}

void Drifter::burst() {
    object().child(1)->hide();
    Colour colour = randomOf(blastColours);
    for (auto& drops : copyAt(game().blast, position())->allBelow<Particles>(true)) drops->tints = {colour};
}

/// Out of the picture to the left, behind all others: an alien turns as it drifts, a fish bobs. On their way they can be tickled.
void Drifter::leave() {
    Ref<Object> look = object().child(0);
    look->get<Animator>()->play("happy");
    setTicklish(true);
    bool isAlien = habitat == Habitat::space;
    if (isAlien)
        turnBy(this, 360, 2).ease(Ease::linear).loops(0, Loop::adding);
    else
        moveLocal(look, look->localPosition() - Vec2{0, 0.8f}, 1).ease(Ease::linear).loops(0, Loop::backAndForth);
    move(this, {corner, position().y}, 0.2f).ease(Ease::linear).then([this, isAlien] {
        if (!isAlien) object().setLocalScale(object().localScale() * Vec2{-1, 1});  // it looks where it swims
        float height = isAlien ? randomFloat(0.8f, 1.8f) : position().y;            // below the back button
        move(this, {gone, height}, isAlien ? 8 : 9);
    });
}

void Drifter::joinParty(Vec2 place) {
    constexpr float size = 0.95f;
    motion::stopAll(this);
    object().setLocalTurn(0);
    scaleTo(this, size, 1);
    move(this, place, 1.2f);
    object().child(0)->get<Animator>()->play("happy");
}

// ---- Players

void Player::showScore() { scoreText->text = GameManager::instance->getLocalizedNumber(score); }

void Player::act(const std::string& state) { object().getBelow<Figure>()->get<Animator>()->play(state); }

// ---- The game

void SortFishAndAliensGame::started() {
    beginGame();
    for (auto& kind : {fishTemplate, alienTemplate}) shuffle(kind->looks);
    run(introduce());
}

Routine SortFishAndAliensGame::introduce() {
    play(boingSound);
    move(monkey, monkey->place, 1.2f);
    co_await seconds(0.3f);
    play(boingSound);
    co_await move(bunny, bunny->place, 0.9f);
    for (auto& player : {monkey, bunny}) {
        play(appearSound, {.overlaps = true});
        co_await moveLocal(player->board, {0, 0}, 0.4f);
    }
    for (auto& player : {monkey, bunny}) {
        player->showScore();
        playRight();
        co_await seconds(0.25f);
    }
    bringNext();
}

void SortFishAndAliensGame::bringNext() {
    for (auto& player : {monkey, bunny}) {
        player->showScore();
        if (player->score == pointsToWin) return void(run(celebrate(player)));
    }
    auto creature = fetch();
    move(creature, bubblePlace, 2).then([this, creature] {
        creature->setTicklish(false);
        creature->waitHere();
        showNextMove();
    });
}

/// All of them differ. Whoever is two behind gets the next one.
Ref<Drifter> SortFishAndAliensGame::fetch() {
    int lead = monkey->score - bunny->score;
    bool isAlien = lead <= -2 || (lead < 2 && randomInt(0, 2) == 1);
    auto creature = copyAt(isAlien ? alienTemplate : fishTemplate, {15, 0})->get<Drifter>();
    creature->become(creature->looks.at(isAlien ? monkey->score : bunny->score));
    creature->setTicklish(true);
    return creature;
}

HelpingHand::Move SortFishAndAliensGame::nextMove() {
    for (auto& creature : findAll<Drifter>())
        if (creature->get<Collider>()->isWorking() && !creature->isDropped) return {creature, creature->ownZone()};
    return {};
}

void SortFishAndAliensGame::count(const Drifter& creature) {
    hideHint();
    play(yaySound, {.overlaps = true});
    auto& player = creature.habitat == monkey->collects ? monkey : bunny;
    player->score++;
    player->act(player->joy);
    flyScore(creature.position(), player->board);
    after(1.2f, &SortFishAndAliensGame::bringNext);
}

void SortFishAndAliensGame::flyScore(Vec2 from, Ref<Object> board) {
    motion::stopAll(plusOne);  // from the last one, if that still flies
    plusOne->colour.a = 1;
    plusOne->setPosition(from);
    plusOne->show();
    fade(plusOne, 0, 1.5f).ease(Ease::quadIn);  // it is seen until it is there
    move(plusOne, board->position(), 1.5f).then([this] { plusOne->hide(); });
}

Routine SortFishAndAliensGame::celebrate(Ref<Player> winner) {
    co_await seconds(0.8f);
    scorePanel->hide();
    winPanel->show();
    play(cheerSound);
    winner->cup->show();
    size_t above = 0, below = 0;
    for (auto& one : findAll<Drifter>())
        one->joinParty(one->habitat == Habitat::space ? aboveSea.at(above++) : inSea.at(below++));
    for (auto& player : {monkey, bunny}) {
        move(player, player->party, 1);
        scaleTo(player, 1.5f, 1);
        player->act(player == winner ? "carry_dance" : "dance");
    }
    after(1.5f, [this, winner] { endCircle->setPosition(winner->object().getBelow<Figure>()->point("mouth")); });
    gameOver();
}

std::string SortFishAndAliensGame::mistakeInScene() const {
    size_t most = std::min({alienTemplate->looks.size(), fishTemplate->looks.size(), aboveSea.size(), inSea.size()});
    return static_cast<int>(most) < pointsToWin ? "too few aliens or fish, or places for them" : "";
}

}  // namespace sort_fish_and_aliens
