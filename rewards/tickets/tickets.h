#pragma once
#include "core/hint_hand/helping_hand.h"
#include "engine/animator.h"
#include "engine/collider.h"
#include "engine/interface/button.h"
#include "engine/text.h"
#include "rewards/gifts/visit.h"

/// Where tickets are taken from. It shows how many are left.
class TicketStand : public Component {
public:
    COMPONENT(TicketStand, Component, ticketTemplate)
    Ref<Object> ticketTemplate;
    void pressed() override;
};

/// A ticket in the child's hand. The machine snaps at it as soon as it is near; let go anywhere else, it flutters away and costs
/// nothing.
class HeldTicket : public Component {
public:
    COMPONENT(HeldTicket, Component, fliesBack)
    bool fliesBack = false;  ///< from where nobody wants it; and it is only taken when the child lets go
    void dragged() override;
    void released() override;

private:
    bool isAtMouth() const;
    void beEaten();
    Routine flyBack();
    bool isGone = false;
};

/// One of the presents, each with a toy.
class ToyPresent : public Component {
public:
    COMPONENT(ToyPresent, Component, paper, lid)
    Picture paper, lid;
    void created() override;
    void pressed() override;
};

/// Carries the new toy until it is popped.
class ToyBalloon : public Component {
public:
    COMPONENT(ToyBalloon, Component, toy)
    Ref<Sprite> toy;
    int id = 0;                              ///< of the toy
    static inline Event<int, Vec2> onFreed;  ///< the toy falls from there
    void pressed() override;
};

/// A ticket buys a toy: it is eaten, and the toy rises out of one of three presents. The ticket and the toy change hands in the
/// same moment, so that nobody who leaves has lost one of them. It also serves scenes without a shop.
class ToyStoreGame : public Manager {
public:
    MANAGER(ToyStoreGame, Manager, help, endCircle, ticket, stand, machine, glass, glassOpen, presents, unpackPlace, balloon,
            shop, playArea, toToys, cashRegister, guest, music, bite, slidingSound, ticketSound, fallSound, noSound,
            giftOpenSound, blastSound)
    OPERATIONS(ToyStoreGame, goToToys)
    Ref<HelpingHand> help;
    Ref<Object> endCircle;
    Ref<Text> ticket;  ///< how many there are
    Ref<Collider> stand;
    Ref<Animator> machine;
    Ref<Object> glass, glassOpen;  ///< before the presents, and where it slides to
    std::vector<Ref<Animator>> presents;
    Ref<Object> unpackPlace;
    Ref<ToyBalloon> balloon;
    Ref<Object> shop, playArea;
    Ref<Button> toToys;
    Ref<Animator> cashRegister, guest;
    AudioClip music, bite, slidingSound, ticketSound, fallSound, noSound, giftOpenSound, blastSound;
    std::vector<Picture> toyPictures;
    bool canDragTicket = true, canOpenPresent = false, canPopBalloon = false;
    bool hasNoNewToy = false;  ///< the child went to its toys without a new one

    void started() override;
    /// As far as there are toys for them.
    int tickets() const;
    void showTickets(int count);
    void spendTicket();
    void openPresent(Ref<Object> box);
    virtual void goToToys();
    void ask(Ref<Object> thing = {}, Ref<Object> goal = {});

protected:
    /// What becomes of the ticket, until a present can be chosen.
    virtual Routine feedMachine();
    /// What a present does once it was chosen.
    virtual Routine unpack(Ref<Object> box);
    /// The balloon appears where it is, with that toy, so long, below it.
    void inflateBalloon(int id, float length, float size);
    /// One present that cannot keep still.
    Routine fidget(Ref<Animator> box);
    RoutineHandle fidgeting;

private:
    Routine takeTurns();
    void raiseBalloon(Vec2 from);
    Routine moveOn(float delay);
    void floatBalloon(float side);

    HelpingHand::Move asked;
};
