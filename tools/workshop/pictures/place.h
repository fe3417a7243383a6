#pragma once
#include <string>
#include <string_view>
#include <vector>

#include "engine/geometry.h"

namespace pictures {

/// One picture of a place, in units of the world; 0 0 is the middle of the view.
struct PlaceItem {
    std::string layer;
    float drift = 0;   ///< how far its layer moves when the view moves by 1
    std::string spec;  ///< the picture's name, with colours and the air of its layer, but drawn at its own size
    enum class Edge { none, left, right } edge = Edge::none;
    Vec2 at;  ///< with an edge, x counts from that edge of the view towards the middle
    float scale = 1;
    float turn = 0;  ///< degrees, against the clock as everywhere in the world
    bool flip = false;
    float fade = 1;       ///< how solid it is
    std::string version;  ///< `original` or `changed`: only this version of a postcard has it
    std::string state;    ///< what it plays where the place is alive
    int line = 0;         ///< of the text

    /// The picture drawn as large as it is seen here, so that it is as sharp as can be at scale 1.
    std::string specAtScale() const;
    /// x in a view that is so wide.
    float x(float viewWidth) const {
        return edge == Edge::left ? at.x - viewWidth / 2 : edge == Edge::right ? viewWidth / 2 - at.x : at.x;
    }
};

/// Reads the text of a place. A line that says no place for its picture throws a ContentError.
std::vector<PlaceItem> readPlace(std::string_view text, const std::string& file = "place");

}  // namespace pictures
