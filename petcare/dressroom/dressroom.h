#pragma once
#include "core/hint_hand/helping_hand.h"
#include "core/scene_components/taps.h"
#include "core/smileys/buy_pop.h"
#include "engine/text.h"
#include "petcare/closet/closet.h"
#include "petcare/dress/dress.h"

namespace dressroom {

enum class DressType { hat, shirt, shoe, dress };

/// One thing on a shelf. What is locked costs smileys.
class ShelfItem : public Offered {
public:
    COMPONENT(ShelfItem, Offered, hanger, lock)
    Ref<Hanger> hanger;
    Ref<Object> lock;  ///< with the price
    int id = 0;
    int itemPrice = 0;
    DressType dressType{};

    bool isLocked() const;
    void showLock();

protected:
    void tapped() override;
};

/// All things of one kind, row below row.
class Shelf : public Component {
public:
    COMPONENT(Shelf, Component, item, dressType)
    Ref<ShelfItem> item;
    DressType dressType{};
    void created() override;
};

/// Shows its shelf and puts the others away.
class ShelfTab : public Offered {
public:
    COMPONENT(ShelfTab, Offered, shelf, chosen)
    Ref<Object> shelf;
    Ref<Object> chosen;  ///< its look while that is shown

protected:
    void tapped() override;
};

/// The chosen pet puts on what the child taps. For a costume it goes into the cupboard, and nobody knows what happens there.
class Dressroom : public Manager {
public:
    MANAGER(Dressroom, Manager, music, babyContainer, shelves, tabs, cupboard, doors, openDoors, sock, resetDressButton,
            customDressButton, buyPopUp, smileys, companionPlace, help, nextDress)
    OPERATIONS(Dressroom, undress, wearDesigned, goToMatching)
    AudioClip music;
    Ref<Object> babyContainer;
    std::vector<Ref<Object>> shelves;
    std::vector<Ref<ShelfTab>> tabs;
    Ref<Object> cupboard, doors, openDoors;
    Ref<Object> sock;  ///< flies out of it
    Ref<Object> resetDressButton, customDressButton;
    Ref<BuyPop> buyPopUp;
    Ref<Text> smileys;
    Ref<CompanionPlace> companionPlace;
    Ref<HelpingHand> help;
    Ref<Dress> nextDress;  ///< what the copying game asks for next
    Ref<Pet> baby;

    void show(Ref<Object> shelf);
    void choose(Ref<ShelfItem> item);
    void undress();
    void wearDesigned();
    void goToMatching();
    void started() override;

private:
    HelpingHand::Move nextMove() const;
    void put(Ref<ShelfItem> item);
    Routine changeDress(int costume);
    Routine idle();
    void shutCupboard(bool isShut);
    void leaveCupboard();
    void showOutfit();
    void showState();
    RoutineHandle change;  ///< of clothes, in the cupboard
};

}  // namespace dressroom
