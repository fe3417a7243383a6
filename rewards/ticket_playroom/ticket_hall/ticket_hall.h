#pragma once
#include "rewards/tickets/tickets.h"

namespace ticket_playroom {

/// Dovar takes the ticket to the cabinet, one of its presents cannot keep still any more, and a balloon brings the toy that was
/// in it. The view stays in the hall until the balloon is on its way out, or until Next.
class TicketHall : public ToyStoreGame {
public:
    MANAGER(TicketHall, ToyStoreGame, cabinet, carriedTicket)
    Ref<Animator> cabinet;
    Ref<Object> carriedTicket;  ///< above Dovar's head

    void started() override;
    void goToToys() override;

protected:
    Routine feedMachine() override;
    Routine unpack(Ref<Object> box) override;

private:
    void clearFloor();
    Routine bringToy(int id);
    void payFor(int id);
    void drift(float x);
    void showToys();
};

}  // namespace ticket_playroom
