#pragma once
#include "engine/sprite.h"
#include "engine/text.h"
#include "games/music/tales/season.h"

namespace tales {

/// A film in one of the three rows, to watch, like and keep. Those in the other two rows are copies and can only be watched.
class FilmCard : public Component {
public:
    COMPONENT(FilmCard, Component, image, title, liked, notLiked, keepButton, keeping, address, isKept, number)
    OPERATIONS(FilmCard, watch, keep, like, unlike)
    Ref<Sprite> image;
    Ref<Text> title;
    Ref<Object> liked, notLiked;
    Ref<Object> keepButton;
    Ref<Sprite> keeping;  ///< a ring that fills
    std::string address;  ///< for the player: on the server, and once it is kept, on the device
    bool isKept = false;
    int number = 0;  ///< its place in the season's row
    Video video;     ///< not of copies

    void watch();
    void keep();
    void like() { setLiked(true); }
    void unlike() { setLiked(false); }

    void showKeeping(float share) { keeping->fill = share; }
    void endKeeping(bool isGood);
    /// The film lies on the device now, or no longer.
    void moved(const std::string& place);
    void hideButtons();
    void showLiked(bool isLiked);
    /// It is on the device, or the network is there.
    bool canBePlayed() const;

private:
    void setLiked(bool isLiked);
};

}  // namespace tales
