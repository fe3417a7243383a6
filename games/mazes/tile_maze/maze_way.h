#pragma once
#include <array>
#include <string>
#include <vector>

#include "engine/geometry.h"

/// The way through a maze of some floors. Its plan is a text: every second row is a floor, from the uppermost down, and each
/// sign of it a field; `#` is rock, all else is way. In the rows between, `|` joins the fields above and below it.
class MazeWay {
public:
    struct Field {
        Vec2 place;  ///< from the left end of the maze, at half its height
        char sign = '.';
        std::vector<int> next;  ///< the fields that it is joined to
    };
    std::vector<Field> fields;
    std::vector<Vec2> rocks;  ///< the middles of all stretches of a floor where there is no way
    int length = 0;           ///< fields from end to end
    float size = 1;           ///< of a field: three floors have room at 1, two at 1.5

    MazeWay() = default;
    explicit MazeWay(const std::vector<std::string>& rows, float size = 1);

    /// How wide a maze of that length is, with the rock at both ends.
    float width() const;
    /// The first field of that sign; -1 if there is none.
    int find(char sign) const;
    bool isDeadEnd(int field) const { return fields[field].next.size() == 1; }
    int nearestField(Vec2 place) const;

    /// The corners from a place on the way to where a finger leads: along it, as long as that comes closer to the finger. Round
    /// corners that the finger has cut as well.
    std::vector<Vec2> lead(Vec2 from, Vec2 finger) const;
    /// All fields from one to another, both included. Empty if there is no way, or none without those signs.
    std::vector<int> route(int from, int to, std::string_view without = "") const;

private:
    struct Search;
    std::vector<int> around(Vec2 place) const;
};

/// How a figure follows a finger. An unseen leader does so at once, however the finger hurries, and the figure walks after it,
/// from corner to corner.
class MazeTrack {
public:
    /// The figure stands there and has nobody to follow.
    void begin(Vec2 place) { corners = {place}; }
    void lead(const MazeWay& way, Vec2 finger);
    /// The figure's place, so much further.
    Vec2 walk(float step);
    Vec2 leader() const { return corners.back(); }
    Vec2 figure() const { return corners.front(); }

private:
    void add(Vec2 corner);
    std::vector<Vec2> corners{{}};  ///< from the figure to the leader
};

/// The part of a maze that a device shows. It does not scroll along: when the figure comes to its edge, it goes on by a whole
/// view, less what the child needs to find the figure again.
struct MazeView {
    float left = 0, right = 0;  ///< where the maze ends
    float width = 0;            ///< what the device shows

    float first() const { return left + width / 2; }
    float last() const { return std::max(first(), right - width / 2); }
    /// The middle of the view that shows a place best.
    float around(float x) const { return std::clamp(x, first(), last()); }
    /// Where the middle of the view belongs, seen from where it is: there, unless the figure is about to leave it.
    float next(float middle, float figure) const;
};
