#pragma once
#include "core/drag/belonging.h"
#include "core/game_frame/mini_game_manager.h"
#include "engine/animator.h"
#include "engine/figure.h"
#include "engine/sprite.h"

namespace dress_sort {

class Dress;

/// A tool or a trimming. It belongs to the dress of its colour.
class SewingItem : public Belonging<Dress> {
public:
    COMPONENT(SewingItem, Belonging<Dress>)
    Ref<Sprite> sprite() const { return get<Sprite>(); }

protected:
    bool fits(const Dress& dress) const override;
    void placed(Ref<Dress> dress) override;
};

/// A dress in the making: cut out, given buttons and a pocket, ironed and put on a hanger.
class Dress : public Drop {
public:
    COMPONENT(Dress, Drop, trimmings, hanger, creases, cutting, ironing, coloured)
    std::vector<Ref<Sprite>> trimmings;  ///< two buttons and a pocket
    Ref<Object> hanger;
    Ref<Sprite> creases;
    Ref<Animator> cutting;  ///< the cloth that hides the dress until it is cut out
    Ref<Animator> ironing;
    std::vector<Ref<Sprite>> coloured;  ///< all that has the colour of the dress
    Colour colour;
    int received = 0;  ///< what it has got so far

    void dye(Colour to);
    void dropComplete() override;

private:
    Routine cutOut();
    void sewOn(Ref<SewingItem> item, Ref<Sprite> place);
    void iron();
    void riseOnHanger();
};

/// Two dresses in two colours. Each pair of right moves brings them a step further. The two for whom they
/// are look on.
class DressSortGame : public MiniGameManager {
public:
    MANAGER(DressSortGame, MiniGameManager, dresses, scissors, buttons, pockets, irons, hangers, buttonPictures, buttonShadows,
            pocketPictures, colours, wearers, firstLooks, secondLooks, cuttingSound, steamSound, popSound)
    using Items = std::vector<Ref<SewingItem>>;
    std::vector<Ref<Dress>> dresses;
    Items scissors, buttons, pockets, irons, hangers;
    std::vector<Picture> buttonPictures, buttonShadows, pocketPictures;
    std::vector<Colour> colours;
    std::vector<Ref<Object>> wearers;                 ///< for whom the two dresses are; they look on
    std::vector<FigureName> firstLooks, secondLooks;  ///< theirs in each of these colours
    AudioClip cuttingSound, steamSound, popSound;

    void started() override;
    /// A dress has got what belongs to it.
    void dropComplete();

private:
    void chooseColours();
    void dye(const Items& items);
    void dyeTools(const Items& items);
    void chooseButtons();
    Routine story();
    Routine deal(Items items);
    Routine workWith(Items items, int untilRound, float rest);
    void showFirstMove();
    std::vector<Colour> otherColours;  ///< of neither dress
};

}  // namespace dress_sort
