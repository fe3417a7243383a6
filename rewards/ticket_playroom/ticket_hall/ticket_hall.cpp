#include "rewards/ticket_playroom/ticket_hall/ticket_hall.h"

#include "core/game_manager/game_manager.h"
#include "core/sound_manager/sound_manager.h"
#include "engine/camera.h"
#include "rewards/ticket_playroom/toy_keeper.h"
#include "world/world_camera.h"

namespace ticket_playroom {

namespace {
constexpr float nursery = 22, exitDoor = 18, cabinetEnd = 16;
}

void TicketHall::started() {
    ToyStoreGame::started();
    stand->setOn(true);  // an empty stand answers, too
    mainCamera()->get<WorldCamera>()->setOn(false);
    if (tickets() > 0)
        clearFloor();
    else
        ask(toToys);
    ToyBalloon::onFreed.listen(this, [this](int id, Vec2 from) {
        payFor(id);
        auto& toy = *ToyKeeper::instance->add(id + AllToys::everyones, from);
        toy.letGo();
    });
}

/// What was left there would lie before the presents: it falls into the nursery.
void TicketHall::clearFloor() {
    for (auto& toy : findAll<Throwable>())
        if (toy->isLoose() && toy->position().x < cabinetEnd) toy->lieAt({randomFloat(24, 56), 0});
}

// ---- The ticket

/// He dances with it, runs, and would not give it away for anything else.
Routine TicketHall::feedMachine() {
    constexpr float way = 5.2f;
    carriedTicket->show();
    punchScale(carriedTicket, {0.3f, 0.3f}, 0.5f);
    guest->play("dance_with_box");
    co_await seconds(1);
    guest->play("carry_walk");
    co_await moveBy(guest, {way, 0}, 2).ease(Ease::linear);
    guest->play("idle");
    cabinet->play("open");
    play(fallSound);
    carriedTicket->setParent(cabinet);
    shiftOrder(carriedTicket, 100);
    co_await jump(carriedTicket, cabinet->object().child("Mouth")->position(), 2, 1, 0.7f);
    carriedTicket->hide();
    play(ticketSound);
    cabinet->play("chew");
    guest->play("welcome");
    co_await seconds(cabinet->length());
    canOpenPresent = true;
    auto eager = presents.at(randomInt(0, static_cast<int>(presents.size())));
    ask(eager);
    fidgeting = run(fidget(eager));
}

// ---- The present

Routine TicketHall::unpack(Ref<Object> box) {
    shiftOrder(box, 300);
    guest->play("take_present");
    co_await jump(box, unpackPlace->position(), 2, 1, 1);
    box->get<Animator>()->play("burst_open");
    play(giftOpenSound, {.delay = 0.5f});
    co_await seconds(1);
    int id = GameManager::instance->gameData.totalNumberOfActiveToy;
    balloon->setPosition(box->position());
    run(bringToy(id));
    guest->play("clap");
    co_await seconds(0.5f);
    co_await scaleTo(box, 0, 0.3f).ease(Ease::backIn);
    box->destroy();
}

Routine TicketHall::bringToy(int id) {
    constexpr float rising = 4, crossing = 3, height = 2.2f;
    inflateBalloon(id, 2.8f, 1.6f);
    play("cheer", {.delay = 0.4f});
    copyAt(objectTemplate("core/effects/confetti"), mainCamera()->position() + Vec2{0, 11})->setLocalScale(2);
    move(balloon, {balloon->position().x, height}, rising);
    canPopBalloon = true;
    co_await seconds(rising);
    if (balloon) move(balloon, {exitDoor, height}, crossing).ease(Ease::linear);
    co_await seconds(crossing);
    payFor(id);
    showToys();
    if (!balloon) co_return;
    ask(balloon);
    drift(30);
}

/// When the flight is over or the child has popped the balloon: from then on it has the toy, whenever the app ends.
void TicketHall::payFor(int id) {
    auto& player = GameManager::instance->gameData;
    if (player.totalNumberOfActiveToy != id) return;
    player.avalableTicketCount--;
    player.totalNumberOfActiveToy++;
    GameManager::instance->saveGameData();
}

void TicketHall::drift(float x) {
    move(balloon, {x, balloon->position().y}, 10).ease(Ease::quadInOut).then([this, x] {
        if (balloon) drift(x > exitDoor ? exitDoor : 30);
    });
}

// ---- To the toys

void TicketHall::goToToys() {
    toToys->object().parent()->hide();
    ask();
    showToys();
}

/// From then on the child can look about.
void TicketHall::showToys() {
    auto view = mainCamera()->get<WorldCamera>();
    number(view->position().x, nursery, 1, [view](float x) { view->lookAt({x, 0}); }).then([view] { view->setOn(true); });
}

}  // namespace ticket_playroom
