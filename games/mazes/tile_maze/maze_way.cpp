/*
 * Turns a plan into fields joined to a graph, and works out on it where a finger leads, which
 * fields join two others, and where the view belongs. A `MazeTrack` asks `MazeWay::lead` for the
 * corners from its leader to the finger, adds them to its list, and lets the figure use that list
 * up from the front as it walks. Places are relative to the maze, and ways run level or upright,
 * which the search and the shortening of the track both rely on. `MazeView` is independent of the
 * graph and works on x alone.
 */
#include "games/mazes/tile_maze/maze_way.h"

#include <map>

namespace {
constexpr float fieldWidth = 1.95f, floorHeight = 2.5f;  // from the middle of one to that of the next
constexpr float ground = -3.73f;                         // of the lowest floor
constexpr float overGround = 0.93f;
constexpr float endOfRock = 1.375f;  // from the last field to the end of the maze
constexpr float reach = 2.4f;        // how far the leader looks round corners
// Cost for each unit of way: going 1 further must bring the leader more than 0.1 nearer to the
// finger.
constexpr float effort = 0.1f;       // a longer way has to be worth it
constexpr float same = 0.001f;

// True for level or upright lines alone, and whatever the order of the three: `b` may also lie
// beyond `c`, which is how a turn back is noticed.
bool isOnLine(Vec2 a, Vec2 b, Vec2 c) {
    auto near = [](float x, float y) { return std::abs(x - y) < same; };
    return (near(a.x, b.x) && near(b.x, c.x)) || (near(a.y, b.y) && near(b.y, c.y));
}
}  // namespace

MazeWay::MazeWay(const std::vector<std::string>& rows, float size) : size(size) {
    std::map<std::pair<size_t, size_t>, int> known;
    auto join = [&](int one, int other) {
        fields[one].next.push_back(other);
        fields[other].next.push_back(one);
    };
    // Rows count from the top, floors from the bottom. With five rows, row 0 is floor 2 and row 4
    // is floor 0; at size 1 their heights are 2.2 and -2.8. The column may be a half, for the
    // middle of a stretch of rock.
    auto placeAt = [&](size_t row, float column) {
        float floors = static_cast<float>(rows.size() - 1 - row) / 2;
        return Vec2{0, ground} + Vec2{endOfRock + fieldWidth * column, overGround + floorHeight * floors} * size;
    };
    for (size_t row = 0; row < rows.size(); row += 2)
        for (size_t column = 0; column < rows[row].size(); column++) {
            length = std::max(length, static_cast<int>(column) + 1);
            if (rows[row][column] == '#') {
                // When rock goes on to the end of the row the search finds nothing, and the row's
                // length takes its place. For `##.` the stretch ends at 2 and its middle is column
                // 0.5.
                size_t end = std::min(rows[row].find_first_not_of('#', column), rows[row].size());
                if (column == 0 || rows[row][column - 1] != '#')
                    rocks.push_back(placeAt(row, static_cast<float>(column + end - 1) / 2));
                continue;
            }
            int field = static_cast<int>(fields.size());
            Vec2 place = placeAt(row, static_cast<float>(column));
            fields.push_back({.place = place, .sign = rows[row][column], .next = {}});
            known[{row, column}] = field;
            // Fields are joined to the left and upwards, to those that exist already, so each
            // joint is made once.
            if (auto left = known.find({row, column - 1}); column > 0 && left != known.end()) join(left->second, field);
            if (row == 0 || rows[row - 1].size() <= column || rows[row - 1][column] != '|') continue;
            // Rock was never entered in `known`, so a `|` below rock joins nothing.
            if (auto above = known.find({row - 2, column}); above != known.end()) join(above->second, field);
        }
}

float MazeWay::width() const { return size * (2 * endOfRock + fieldWidth * static_cast<float>(length - 1)); }

int MazeWay::find(char sign) const {
    auto found = std::ranges::find(fields, sign, &Field::sign);
    return found == fields.end() ? -1 : static_cast<int>(found - fields.begin());
}

// Needs at least one field. Of equally near ones the first in the plan wins.
int MazeWay::nearestField(Vec2 place) const {
    auto far = [&](const Field& field) { return distance(field.place, place); };
    return static_cast<int>(std::ranges::min_element(fields, {}, far) - fields.begin());
}

/// The fields that can be reached from a place without passing another one.
std::vector<int> MazeWay::around(Vec2 place) const {
    int nearest = nearestField(place);
    auto& [middle, sign, next] = fields[nearest];
    if (distance(middle, place) < same) return next;
    for (int other : next) {
        Vec2 end = fields[other].place;
        // A field can have neighbours on both sides in one line; the sign of the product picks the
        // one on whose side the place lies. Between two fields both ways are open.
        if (isOnLine(middle, place, end) && dot(place - middle, end - middle) > 0) return {nearest, other};
    }
    // A place off every joint can go to the nearest field alone, which brings it back onto the
    // way.
    return {nearest};
}

/// Looks at all that can be reached in a moment for the place nearest to the finger.
struct MazeWay::Search {
    const MazeWay& way;
    Vec2 finger;
    float best;
    std::vector<Vec2> found, corners;

    void look(Vec2 from, const std::vector<int>& next, float gone) {
        for (int field : next) {
            auto& [end, sign, further] = way.fields[field];
            float length = distance(from, end);
            Vec2 direction = (end - from).direction();
            // The finger's foot on this stretch, but neither beyond its end nor beyond what is
            // left of the reach. That rest is positive, since the search goes deeper just while
            // some reach remains.
            float along = std::clamp(dot(finger - from, direction), 0.f, std::min(length, reach * way.size - gone));
            Vec2 place = from + direction * along;
            // With the finger at (1, 0.4) from here and a level way, the place at 1 costs 0.4 +
            // 0.1 = 0.5 against 1.08 for staying. A finger straight across the way gains nothing,
            // so the leader stays. The margin keeps rounding from counting as progress.
            if (float far = distance(place, finger) + effort * (gone + along); far < best - 2 * same) {
                best = far;
                found = corners;
                found.push_back(place);
            }
            if (gone + length >= reach * way.size) continue;
            // `corners` holds the fields passed on this branch; it is copied when a better place
            // turns up and shortened again on the way back.
            corners.push_back(end);
            look(end, further, gone + length);
            corners.pop_back();
        }
    }
};

std::vector<Vec2> MazeWay::lead(Vec2 from, Vec2 finger) const {
    std::vector<Vec2> corners;
    // Each search starts where the last one ended, with its reach and costs at zero, so a distant
    // finger is reached in several looks. The limit ends the loop in any case.
    for (int steps = 0; steps < 2 * length; steps++) {
        Search search{*this, finger, distance(from, finger), {}, {}};
        search.look(from, around(from), 0);
        if (search.found.empty()) break;
        corners.insert(corners.end(), search.found.begin(), search.found.end());
        from = corners.back();
    }
    return corners;
}

std::vector<int> MazeWay::route(int from, int to, std::string_view without) const {
    // Searches from the goal backwards, so `back` names the next field towards the goal and the
    // route can be read off in walking order. Breadth first gives the fewest fields. Both
    // arguments must be valid fields, not the -1 of `find`.
    std::vector<int> back(fields.size(), -1), open{to};
    back[to] = to;
    for (size_t i = 0; i < open.size(); i++)
        for (int next : fields[open[i]].next)
            if (auto& way = back[next]; way < 0 && without.find(fields[next].sign) == std::string_view::npos) {
                way = open[i];
                open.push_back(next);
            }
    std::vector<int> route;
    if (back[from] < 0) return route;
    for (int at = from; at != to; at = back[at]) route.push_back(at);
    route.push_back(to);
    return route;
}

void MazeTrack::lead(const MazeWay& way, Vec2 finger) {
    for (Vec2 corner : way.lead(leader(), finger)) add(corner);
}

/// What the leader has gone there and back is forgotten.
void MazeTrack::add(Vec2 corner) {
    if (distance(leader(), corner) < same) return;
    corners.push_back(corner);
    // From 0 to 2 and back to 1 becomes 0 to 1. Removing a corner can bring the next three into
    // line, hence the loop. The first entry is never removed here, as it is the figure itself.
    for (size_t last = corners.size() - 1; last >= 2 && isOnLine(corners[last - 2], corners[last - 1], corners[last]); last--)
        corners.erase(corners.end() - 2);
    if (corners.size() == 2 && distance(corners[0], corners[1]) < same) corners.pop_back();
}

Vec2 MazeTrack::walk(float step) {
    while (corners.size() > 1) {
        float left = distance(corners[0], corners[1]);
        if (left > step) {
            corners[0] = towards(corners[0], corners[1], step);
            break;
        }
        // What is left of the step goes into the next stretch: with a corner 0.3 away, a step of
        // 0.5 goes 0.2 beyond it. One entry always remains, so figure and leader exist even at
        // rest.
        step -= left;
        corners.erase(corners.begin());
    }
    return figure();
}

float MazeView::next(float middle, float figure) const {
    constexpr float edge = 1, kept = 4;
    float ahead = 0;
    if (figure > middle + width / 2 - edge) ahead = last() - middle;
    if (figure < middle - width / 2 + edge) ahead = first() - middle;
    // Equal steps, so that the last one is not a mere nudge.
    float steps = std::ceil(std::abs(ahead) / (width - kept) - 0.05f);
    // A maze of 32 in a view of 13.33 leaves 18.67 to go, at most about 9.33 at a time. That is
    // 2.001 steps, and the 0.05 taken off makes it two of 9.335 instead of three. With nothing
    // worth a step ahead, `middle` comes back unchanged, so callers can compare for equality. The
    // width must be above 4.
    return steps < 1 ? middle : middle + ahead / steps;
}
