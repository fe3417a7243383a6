#pragma once
#include "engine/sprite.h"

/// A friend among the stars. Each of its stars comes out of a burst, it shines brighter with every one, and the last one wakes
/// it.
class StarPicture : public Component {
public:
    COMPONENT(StarPicture, Component, look, star, places, faint)
    Ref<Sprite> look;
    Ref<Object> star;
    std::vector<Vec2> places;  ///< of the stars, around the figure's foot
    float faint = 0.15f;       ///< how much of it is seen before the first star

    void show(const Picture& picture);
    void add(Vec2 from);
    bool isWhole() const { return stars.size() == places.size(); }
    /// Is gone at once, stars and all.
    void clear();

private:
    void wake();
    std::vector<Ref<Object>> stars;
};
