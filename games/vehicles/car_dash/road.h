#pragma once
#include "engine/object.h"
#include "engine/picture.h"

namespace car_dash {

/// Pieces of road, one after another from its own place on. Each is there only while it is near the view.
class Road : public Component {
public:
    COMPONENT(Road, Component, pieces, ground, loose, friends, buried)
    std::vector<Ref<Object>> pieces;
    std::vector<Picture> ground;       ///< how the pieces look here, in any order
    Picture loose;                     ///< what lies about
    std::vector<Ref<Object>> friends;  ///< who stand at the posts, in turn
    std::vector<Ref<Object>> buried;   ///< what lies under the road, in turn

    void started() override { frame(); }
    void frame() override;

private:
    Ref<Object> lay(size_t number);
    void bury(Ref<Object> piece, size_t number) const;

    std::vector<Ref<Object>> laid;
    size_t guests = 0;
};

}  // namespace car_dash
