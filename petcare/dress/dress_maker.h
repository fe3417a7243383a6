#pragma once
#include "core/hint_hand/helping_hand.h"
#include "core/scene_components/taps.h"
#include "petcare/closet/closet.h"
#include "petcare/dress/dress.h"
#include "petcare/pet_game.h"

/// What a dress is made in. Each step has a shelf.
enum class DressStep { shapes, colours, patterns, props, glitters, stickers, shoes, done };
constexpr bool isDecoration(DressStep step) { return step >= DressStep::props && step <= DressStep::stickers; }
/// What a shelf of decorations holds.
OrnamentType typeOf(DressStep step);

/// A row of all things for one step.
class DressShelf : public Component {
public:
    COMPONENT(DressShelf, Component, step)
    DressStep step{};
    void created() override;

private:
    Ref<Object> addChoice(int index);
    Ref<Object> addDecoration(int index);
};

class DressChoice : public Offered {
public:
    COMPONENT(DressChoice, Offered, dress, hanger, mark)
    Ref<Dress> dress;
    Ref<Hanger> hanger;  ///< shows shoes instead
    Ref<Object> mark;    ///< of the one that is chosen
    DressStep step{};
    int index = 0;

    /// Looks like the dress would with it.
    void showOn(DressData now);

protected:
    void tapped() override;
};

class OrnamentMaker : public ToppingMaker {
public:
    COMPONENT(OrnamentMaker, ToppingMaker)
    int index = 0;
    OrnamentType itemType{};

protected:
    void made(Ref<Topping> topping) override;
};

/// Tapped, the pet in the mirror shows itself from another side.
class MirrorPet : public SceneTap {
public:
    COMPONENT(MirrorPet, SceneTap)

protected:
    void answer() override;
};

/// A workshop for dresses: shelf after shelf the child chooses a shape, a colour, a pattern and decorations, and looks at the
/// chosen pet in it. What is accepted is for the games to say.
class DressMaker : public PetGame {
public:
    MANAGER(DressMaker, PetGame, dress, dressParent, sheet, hole, scissors, bottomPanels, baby, mirrorButton, mirror, wearer,
            catwalk, glow, buttonPanel, help)
    OPERATIONS(DressMaker, openMirror, closeMirror)
    Ref<Dress> dress;
    Ref<Object> dressParent;  ///< sways with the dress in the making
    Ref<Object> sheet;        ///< the cloth before it is cut
    Ref<Mask> hole;
    Ref<Object> scissors;
    std::vector<Ref<DressShelf>> bottomPanels;  ///< by their steps
    Ref<Pet> baby;
    Ref<Object> mirrorButton, mirror;
    Ref<Pet> wearer;            ///< the same pet in the mirror
    Ref<Object> catwalk, glow;  ///< where the pet shows the finished dress
    Ref<Object> buttonPanel;    ///< of the last step
    Ref<HelpingHand> help;

    DressStep step{};
    int chosenShoes = 0;
    bool hasShoes = false;

    virtual void dressSelect(int index) = 0;
    virtual void colourSelect(int index);
    virtual void patternSelect(int index);
    virtual void selectShoe(int index);
    /// A decoration came off its shelf.
    virtual void took(Ref<DressOrnament>) {}
    void openMirror();
    void closeMirror();
    void started() override;

protected:
    /// The scissors go round the new shape, and the rest of the cloth falls down. Then `cutOut` is called.
    Routine cut(int index);
    virtual void cutOut() = 0;
    void open(DressStep next);
    Ref<DressShelf> shelf() const { return bottomPanels.at(static_cast<int>(step)); }
    /// What the hand shows: one thing of this shelf, and the dress if it is to be carried there.
    HelpingHand::Move offer(int item) const;
    void mark(int index);
    void sway();
    /// Decorations that fly to the dress are there at once.
    void landDecorations();
    /// The dress and the shoes, as they are now.
    Outfit outfit() const;
    /// The pet has come to the catwalk.
    void showOff();
    /// The chosen pet gets it, here and everywhere.
    void handOver();
    bool isCutting = false;

private:
    Routine snipAround(int shape);
    void dropSheet(int shape);
};
