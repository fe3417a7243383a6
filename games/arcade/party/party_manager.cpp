#include "games/arcade/party/party_manager.h"

#include "core/drag/onlooker.h"
#include "core/motion/journey.h"
#include "core/next_game/game_list.h"
#include "core/sound_manager/sound_manager.h"
#include "engine/animator.h"
#include "engine/collider.h"
#include "engine/interface/button.h"
#include "engine/log.h"
#include "engine/touch.h"

// ---- Before the game

void PartyManager::started() {
    letEachFingerHold();
    screens->help->takeTime();
    screens->help->next = [this] { return nextMove(); };
    playerFriends.at(0)->become(screens->friendOf(0));  // the child's own friend is there before the choice
}

void PartyManager::choosePlayers(int button) {
    playClick();
    passOverQuickTaps();  // the button that begins the game comes up between the cards
    isAgainstComputer = button == 1;
    screens->selectionPanel->hide();
    screens->showPlayers(isAgainstComputer);
    screens->startPanel->show();
    screens->scorePanel->show();
    invitePlayers();
    tutorial->show();
    tutorial->child(1)->setShown(!isAgainstComputer);
    for (auto& score : screens->playerScore) score->text = scoreText(0);
    playersChosen();
}

void PartyManager::invitePlayers() {
    for (int side : {0, 1}) {
        auto& one = playerFriends.at(side);
        one->become(screens->friendOf(side));
        one->show();
        one->get<Animator>()->play("wave");
    }
}

void PartyManager::getGoing() {
    if (!screens->startPanel->isShown()) return;
    tutorial->hide();
    playClick();
    screens->startPanel->hide();
    getReady();
    willCountDown ? void(run(countDown())) : openField();
}

Routine PartyManager::countDown() {
    screens->timer->show();
    for (int number : {3, 2, 1}) {
        screens->showNumber(number);
        co_await seconds(1);
    }
    screens->whistle->show();
    play(screens->whistleSound);
    co_await seconds(1);
    screens->timer->hide();
    openField();
}

// ---- The game

void PartyManager::openField() {
    for (auto& one : playerFriends)
        if (auto onlooker = one->get<Onlooker>()) onlooker->setOn(false);  // what lies behind them can be played
    isFieldOpen = true;
    beginPlay();
}

/// Whoever already tries what the hands show is led to the button that begins it.
void PartyManager::inviteToBegin() {
    if (isPointerOverInterface() || std::ranges::none_of(playingFingers(), &Finger::isNew)) return;
    auto button = screens->startPanel->child("Ready");
    if (!motion::isAnyRunning(button)) jump(button, button->position(), 0.6f, 1, 0.4f);
    play(AudioClip("boing-small"));
    screens->help->hurry();
}

/// The friends giggle under a finger all the same. The computer's half is not for the child's.
void PartyManager::frame() {
    if (screens->startPanel->isShown()) return inviteToBegin();
    if (!isPlaying()) return;
    for (auto& finger : playingFingers()) {
        if (!finger.isNew) continue;
        if (!isAgainstComputer) lastSide = partyField(1).holds(finger.position());
        auto isTouched = [&](auto& one) { return one->isPaintedAt(finger.position()); };
        auto touched = std::ranges::find_if(playerFriends, isTouched);
        if (touched != playerFriends.end())
            (*touched)->get<Animator>()->play("giggle");
        else if (isComputer(1) && partyField(1).holds(finger.position()))
            refuse();
    }
}

HelpingHand::Move PartyManager::nextMove() {
    for (auto& choice : {screens->selectionPanel, screens->startPanel})
        if (choice->isShown()) return {choice->getBelow<Button>()};
    if (!isPlaying()) return {};
    auto things = toTouch(lastSide);
    std::ranges::reverse(things);  // the last one to come stays longest
    return {screens->help->keepTo(things)};
}

float PartyManager::besideFriend(int side) const {
    Rect friendly = boundsOf(playerFriends.at(side)->object());
    return side == 0 ? -friendly.max.x : friendly.min.x;
}

void PartyManager::addPoint(int side) {
    if (isWon) return;
    float count = points.at(side) += 1;
    showScore(side);
    Journey::getAllOn(count / static_cast<float>(goal()));
    if (auto animator = playerFriends.at(side)->get<Animator>(); animator->state() != "happy") animator->play("happy");
    if (count < static_cast<float>(goal())) return;
    isWon = true;
    endPlay();
    run(showWinner(side));
}

void PartyManager::losePoints(int side, float lost) {
    if (isWon) return;
    float& count = points.at(side);
    count = std::max(0.f, count - lost);
    showScore(side);
    playerFriends.at(side)->get<Animator>()->play("no");
}

void PartyManager::showScore(int side) {
    int count = static_cast<int>(points.at(side));
    screens->showScore(side, scoreText(count), static_cast<float>(count) / static_cast<float>(goal()));
}

void PartyManager::refuse() { playerFriends.at(1)->get<Animator>()->play("no"); }

// ---- After the game

Routine PartyManager::showWinner(int side) {
    log("gameover");
    co_await seconds(winPauses.at(0));
    fade(screens->shade, 1, 0.3f);
    screens->scorePanel->hide();
    co_await seconds(winPauses.at(1));
    for (auto& one : playerFriends) one->hide();  // they come to the podium
    screens->celebrate(side);
    co_await seconds(winPauses.at(2));
    screens->crownWinner(side);
    co_await seconds(winPauses.at(3));
    screens->offerNextGame(nextGame());
}

std::string PartyManager::nextGame() const {
    auto ring = categoryNamed("Party")->allGames;
    auto own = std::ranges::find(ring, object().scene().name);
    return own == ring.end() || ++own == ring.end() ? ring.front() : *own;
}

void PartyManager::beginAgain() { go(object().scene().name); }
void PartyManager::playNext() { go(nextGame()); }

void PartyManager::go(const std::string& scene) {
    if (std::exchange(isLeavingScene, true)) return;
    playClick();
    loadScene(scene);
}
