#pragma once
#include "engine/sprite.h"

namespace nail_salon {

/// A drawn hand whose fingers can move. While they do, pieces of its picture take its place: first what is no finger, then each
/// finger, with the knuckle at its 0 0.
class LivingHand : public Component {
public:
    COMPONENT(LivingHand, Component)
    /// One finger after the other, each with the nail on it.
    Routine wiggle(Ref<Sprite> skin, Ref<Sprite> marks, std::vector<Ref<Object>> nails, float apart);

private:
    void bend(int finger, Ref<Object> nail);
};

}  // namespace nail_salon
