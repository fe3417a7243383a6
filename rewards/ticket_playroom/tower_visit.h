#pragma once
#include "core/player/first_rewards.h"
#include "core/player/saved_game.h"
#include "rewards/ticket_playroom/ticket_hall/ticket_hall.h"
#include "rewards/ticket_playroom/toy_keeper.h"
#include "world/region_play.h"

namespace ticket_playroom {

/// Some of the toys that every child has.
constexpr int ball = 0, duck = 1, bell = 2, monkey = 3, blowfish = 4, boat = 5, key = 6;

inline Ref<PlayroomToy> toy(int id) { return ToyKeeper::instance->toy(id); }
/// From a place in the world.
inline void letFall(int id, Vec2 from) {
    toy(id)->setPosition(from);
    toy(id)->shoot({});
}

/// A child with so many tickets who has won so many toys.
struct TowerVisit : Play {
    TowerVisit(int tickets, int won)
        : Play("TicketPlayroom", [=] {
              GameData data{.loadingMainmenuNotForVeryFirstTime = true};
              giveFirstRewards(data);
              data.avalableTicketCount = tickets;
              data.totalNumberOfActiveToy = won;
              SavedGame::save(data);
          }) {
        wait(0.5f);
    }
    static TicketHall& hall() { return *TicketHall::instance; }
    void look(float x) {
        InWorld::look({x, 0});
        wait(0.1f);
    }
    void giveTicket() { drag(hall().stand, hall().guest->object().child("Mouth")); }
    /// Until its balloon can be popped.
    void choosePresent() {
        waitFor([] { return hall().canOpenPresent; }, 12);
        tap(hall().presents[1]);
        waitFor([] { return hall().canPopBalloon; }, 6);
    }
};

/// In one region of the tower.
struct TowerRegion : Region {
    explicit TowerRegion(const std::string& name) : Region("TicketPlayroom", name) {}
    /// To the floor, where the child can take it.
    void bring(int id, float x) {
        toy(id)->lieAt({middle + x, -7.6f});
        game.wait(0.5f);
    }
};

}  // namespace ticket_playroom
