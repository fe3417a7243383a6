#pragma once
#include "core/motion/steered.h"
#include "core/pictures/souvenir.h"
#include "engine/audio.h"
#include "games/dressup/character_maker/class_photo.h"

namespace character_maker {

/// A flying boat with room for all friends. The child steers it from star to star, and each star stays on its side. In the end
/// there is a picture of the trip.
class Outing : public Component {
public:
    COMPONENT(Outing, Component, boat, star, lights, souvenir, fanfare, boarding, chime)
    Ref<Steered> boat;
    Ref<Object> star;                 ///< a template
    std::vector<Ref<Object>> lights;  ///< on the boat: each star lights one
    Ref<Souvenir> souvenir;
    AudioClip fanfare, boarding, chime;

    Routine go(std::vector<Ref<Classmate>> friends);
    /// Everybody is off at once.
    void end();
    bool isOn() const { return !passengers.empty(); }
    void lateFrame() override;

private:
    Vec2 seat(size_t which) const;
    void board();
    std::vector<Ref<Classmate>> passengers;
    std::vector<Ref<Object>> stars;
    bool isAboard = false;
    int lit = 0;
};

}  // namespace character_maker
