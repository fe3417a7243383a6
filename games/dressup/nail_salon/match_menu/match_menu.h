#pragma once
#include "core/game_frame/mini_game_manager.h"
#include "engine/sprite.h"
#include "engine/text.h"

namespace nail_salon {

/// One level: the guest and its finished hand, small, and waving.
class MatchHandHolder : public Component {
public:
    COMPONENT(MatchHandHolder, Component, face, skin, places, pawPlaces)
    OPERATIONS(MatchHandHolder, Play)
    Ref<Sprite> face, skin;
    std::vector<Ref<Sprite>> places, pawPlaces;  ///< of its nails
    int level = 0;
    void Play(std::string scene);
};

/// A wall of hands, of which the child chooses one to copy.
class MatchMenu : public MiniGameManager {
public:
    MANAGER(MatchMenu, MiniGameManager, card, wall, coinAmmount, faces, skins, colours, gradients, glitters)
    OPERATIONS(MatchMenu, GalleryButtonClick)
    Ref<MatchHandHolder> card;
    Ref<Object> wall;
    Ref<Text> coinAmmount;
    std::vector<Picture> faces, skins;                 ///< by the guest's number
    std::vector<Colour> colours, gradients, glitters;  ///< what each paint looks like from afar
    bool lockClick = false;

    void NailMatchButtonClick(int index, const std::string& scene);
    void GalleryButtonClick(std::string scene);
    void started() override;

private:
    HelpingHand::Move nextMove() override;
    std::vector<Ref<MatchHandHolder>> cards;
};

}  // namespace nail_salon
