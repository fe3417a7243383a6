#pragma once
#include "core/game_frame/mini_game_manager.h"
#include "engine/interface/scroll_view.h"
#include "engine/interface/slider.h"
#include "engine/sprite.h"
#include "engine/text.h"
#include "games/dressup/nail_salon/match/levels.h"
#include "games/dressup/nail_salon/small_hand.h"

namespace nail_salon {

/// One level: the guest and its finished hand, small.
class LevelCard : public Component {
public:
    COMPONENT(LevelCard, Component, face, hand)
    OPERATIONS(LevelCard, play)
    Ref<Sprite> face;
    Ref<SmallHand> hand;
    int level = 0;
    void play(std::string scene);
};

/// Tells which page of a list is seen, and turns to others.
class PageSlider : public Slider {
public:
    COMPONENT(PageSlider, Slider, list)
    Ref<ScrollView> list;  ///< its `step` is a page
    int pages = 2;
    void pressed() override;
    void dragged() override;
    void released() override;
    void frame() override;

private:
    int page() const;
    bool isHeld = false;
};

/// A wall of hands, of which the child chooses one to copy.
class MatchMenu : public MiniGameManager {
public:
    MANAGER(MatchMenu, MiniGameManager, card, wall, list, purse, faces, laid, pattern)
    OPERATIONS(MatchMenu, openGallery)
    Ref<LevelCard> card;
    Ref<Object> wall;
    Ref<ScrollView> list;  ///< shows it page by page
    Ref<Text> purse;
    std::vector<Picture> faces;  ///< by the guest's number
    Ref<Object> laid, pattern;   ///< copied for what lies on the nails

    void playLevel(int index, const std::string& scene);
    void openGallery(std::string scene);
    void started() override;

private:
    void layOutPages();
    Routine greet();
    HelpingHand::Move nextMove() override;
    void paint(Sprite& nail, const NailData& as) const;
    void lay(const DecorationData& item, const Sprite& nail) const;
    std::vector<Ref<LevelCard>> cards;
    bool hasChosen = false;
};

}  // namespace nail_salon
