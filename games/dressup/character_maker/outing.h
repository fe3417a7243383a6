#pragma once
#include "core/motion/steered.h"
#include "core/pictures/souvenir.h"
#include "engine/audio.h"
#include "games/dressup/character_maker/class_photo.h"

namespace character_maker {

/// A boat with room for all friends, which flies, swims or slides as the place wants it. The child steers it from treasure to
/// treasure, and each one stays on its side. In the end there is a picture of the trip.
class Outing : public Component {
public:
    COMPONENT(Outing, Component, boat, grounds, treasure, treasures, lights, corners, souvenir, fanfare, boarding, chime)
    Ref<Steered> boat;
    Ref<Object> grounds;              ///< for each place what the boat goes on
    Ref<Object> treasure;             ///< a template
    std::vector<Picture> treasures;   ///< for each place
    std::vector<Ref<Sprite>> lights;  ///< places for them on the boat
    Ref<Object> corners;              ///< buttons that are not to be in the picture
    Ref<Souvenir> souvenir;
    AudioClip fanfare, boarding, chime;

    Routine go(std::vector<Ref<Classmate>> friends, int place);
    /// Everybody is off at once.
    void end();
    bool isOn() const { return !passengers.empty(); }
    void lateFrame() override;

private:
    Vec2 seat(size_t which) const;
    void board(int place);
    std::vector<Ref<Classmate>> passengers;
    std::vector<Ref<Object>> waiting;
    bool isAboard = false;
    size_t lit = 0;
};

}  // namespace character_maker
