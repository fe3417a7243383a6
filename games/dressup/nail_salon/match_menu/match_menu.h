#pragma once
#include "core/game_frame/mini_game_manager.h"
#include "engine/sprite.h"
#include "engine/text.h"
#include "games/dressup/nail_salon/match/levels.h"
#include "games/dressup/nail_salon/small_hand.h"

namespace nail_salon {

/// One level: the guest and its finished hand, small.
class MatchHandHolder : public Component {
public:
    COMPONENT(MatchHandHolder, Component, face, hand)
    OPERATIONS(MatchHandHolder, Play)
    Ref<Sprite> face;
    Ref<SmallHand> hand;
    int level = 0;
    void Play(std::string scene);
};

/// A wall of hands, of which the child chooses one to copy.
class MatchMenu : public MiniGameManager {
public:
    MANAGER(MatchMenu, MiniGameManager, card, wall, coinAmmount, faces, laid, pattern, glitters)
    OPERATIONS(MatchMenu, GalleryButtonClick)
    Ref<MatchHandHolder> card;
    Ref<Object> wall;
    Ref<Text> coinAmmount;
    std::vector<Picture> faces;    ///< by the guest's number
    Ref<Object> laid, pattern;     ///< copied for what lies on the nails
    std::vector<Colour> glitters;  ///< what they look like from afar
    bool lockClick = false;

    void NailMatchButtonClick(int index, const std::string& scene);
    void GalleryButtonClick(std::string scene);
    void started() override;

private:
    Routine greet();
    HelpingHand::Move nextMove() override;
    void paint(Sprite& nail, const FingureData& as) const;
    std::vector<Ref<MatchHandHolder>> cards;
};

}  // namespace nail_salon
