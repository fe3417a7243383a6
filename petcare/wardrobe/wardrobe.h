#pragma once
#include "core/drag/drag.h"
#include "core/hint_hand/helping_hand.h"
#include "core/scene_components/taps.h"
#include "engine/interface/scroll_view.h"
#include "petcare/closet/closet.h"
#include "petcare/pet_room.h"

namespace wardrobe {

/// Hangs in the cupboard until it is carried to the pet, and hangs there again at once.
class DressItem : public Drag {
public:
    COMPONENT(DressItem, Drag, hanger)
    Ref<Hanger> hanger;
    Garment garment;
    int costume = -1;  ///< instead of a single garment

    void released() override;
    void disabled() override;
};

/// What hangs in the cupboard together.
class Category : public Component {
public:
    COMPONENT(Category, Component, item, part, states, stands)
    Ref<DressItem> item;
    std::string part;                 ///< of the pet; none for costumes
    std::vector<std::string> states;  ///< how a pet shows what it was given
    bool stands = false;              ///< on the boards, instead of hanging

    void created() override;
};

/// Opens the cupboard with its kind of clothes.
class DressUpButton : public Offered {
public:
    COMPONENT(DressUpButton, Offered, category, enabledButton, disabledButton)
    Ref<Category> category;
    Ref<Object> enabledButton, disabledButton;
    void enableButton(bool enable);

protected:
    void tapped() override;
};

/// The head of a pet: a tap calls that pet onto the stage.
class PetHead : public Offered {
public:
    COMPONENT(PetHead, Offered)

protected:
    void tapped() override;
};

/// Whether the pet on the stage should take everything off. It shows that pet.
class ResetPopUp : public Component {
public:
    COMPONENT(ResetPopUp, Component, characters)
    OPERATIONS(ResetPopUp, tickle)
    std::vector<Ref<Object>> characters;
    void tickle();
    void enabled() override;
};

/// All six pets are dressed, one after another, and show themselves on a stage.
class Wardrobe : public PetRoom {
public:
    MANAGER(Wardrobe, PetRoom, stage, babies, heads, buttons, door1, door2, companionPlace, question, help, doorSound, boingSound)
    OPERATIONS(Wardrobe, showQuestion, undress)
    Ref<ScrollView> stage;
    std::vector<Ref<Pet>> babies;
    std::vector<Ref<PetHead>> heads;
    std::vector<Ref<DressUpButton>> buttons;
    Ref<Object> door1, door2;  ///< of the cupboard
    Ref<CompanionPlace> companionPlace;
    Ref<Object> question;
    Ref<HelpingHand> help;
    AudioClip doorSound, boingSound;
    int onStage = 0;
    Ref<Category> shown;  ///< what hangs in the open cupboard

    void showItems(Ref<Category> category);
    void goToPet(int index);
    void putOn(const DressItem& item);
    void showQuestion(bool enable);
    void undress();
    void started() override;
    void frame() override;

protected:
    void rewarded() override { progressCounter = {}; }

private:
    Routine parade();
    Routine openDoors(Ref<Category> category);
    void changePet(int index, int before);
    void count();
    HelpingHand::Move nextMove() const;
    int nextPet() const;
    std::array<int, 6> progressCounter{};
    Ref<Pet> mirrored;
    Call showEnd;           ///< of a pet in its costume
    bool isMoving = false;  ///< the doors, or the pets of the opening show
};

}  // namespace wardrobe
