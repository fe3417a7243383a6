/*
 * Grows a maze from its rows of text and lets its points react to the figure. On creation the rows
 * become fields, then come the corridors and joints, a tile for each field, what lies in the rock,
 * and the figure on `S`. Items are laid by a later call, and `startLevel` finally moves the camera
 * and hands level and figure to the game.
 */
#include "games/mazes/tile_maze/level.h"

#include "core/drag/drag.h"
#include "engine/camera.h"
#include "engine/line_drawing.h"
#include "engine/sprite.h"
#include "games/mazes/tile_maze/maze_game.h"
#include "games/mazes/tile_maze/tiles.h"
#include "games/mazes/tile_maze/walker.h"

void MazeSpot::light(bool isOn) {
    if (auto on = object().child("On")) on->setShown(isOn);
    if (auto off = object().child("Off")) off->setShown(!isOn);
}

void WayPoint::entered(MazeFigure&) {
    // Only the first visit is counted and lights the point. A dead end still surprises the figure
    // on later visits, since this return leaves just the base method.
    if (std::exchange(triggered, true)) return;
    MazeGameManager::instance->pointLit();
    light(true);
    punchScale(this, {0.4f, 0.4f}, 0.5f);
}

void DeadEnd::entered(MazeFigure& figure) {
    WayPoint::entered(figure);
    figure.act(figure.surprised);
}

void MazeLevel::created() {
    way = MazeWay(rows, size);
    growRuns(corridor, {1, 0});
    growRuns(joint, {0, 1});
    growSpots();
    shuffle(buried);
    // The shuffled kinds are used in turn: with three kinds, the fourth rock gets the first kind
    // again. The check for an empty list also prevents a remainder by zero.
    for (size_t i = 0; i < way.rocks.size() && !buried.empty(); i++) put(buried[i % buried.size()], way.rocks[i]);
    character = put(figure, way.fields.at(way.find('S')).place)->get<MazeFigure>();
}

Ref<Object> MazeLevel::put(Ref<Object> kind, Vec2 place) {
    auto thing = copy(kind, &object());
    thing->setLocalPosition(place);
    return thing;
}

/// One for each stretch that goes straight on in that direction. Its lines run from end to end, and what is tiled or stretched is
/// drawn out by its length.
void MazeLevel::growRuns(Ref<Object> kind, Vec2 along) {
    auto neighbour = [&](const MazeWay::Field& field, float side) -> const MazeWay::Field* {
        for (int next : field.next) {
            auto& other = way.fields[next];
            if (dot(other.place - field.place, along) * side > 0.1f) return &other;
        }
        return nullptr;
    };
    for (auto& field : way.fields) {
        const MazeWay::Field* end = neighbour(field, 1);
        // A run starts only at a field with a neighbour ahead and none behind, so each stretch is
        // grown once. For fields at x = 0, 2 and 4, `half` is 2: the run sits at 2, its lines go
        // from -2 to 2, and its sprites grow by 4.
        if (!end || neighbour(field, -1)) continue;
        while (auto next = neighbour(*end, 1)) end = next;
        Vec2 half = (end->place - field.place) / 2;
        auto run = put(kind, field.place + half);
        for (auto& line : run->allBelow<LineDrawing>()) line->points = {-half, half};
        Vec2 longer = half * 2;
        for (auto& sprite : run->allBelow<Sprite>()) {
            if (sprite->tiles.x > 0)
                sprite->tiles += longer;
            else
                sprite->stretch += longer;
        }
    }
}

void MazeLevel::growSpots() {
    for (int i = 0; i < static_cast<int>(way.fields.size()); i++) {
        auto& field = way.fields[i];
        // The legend goes first. `S` gets a plain point even where the way ends, so the figure is
        // not surprised at its start.
        auto meant = std::ranges::find(legend, std::string(1, field.sign), &Tile::sign);
        if (meant != legend.end())
            put(meant->tile, field.place);
        else
            put(way.isDeadEnd(i) && field.sign != 'S' ? deadEnd : point, field.place);
    }
}

void MazeLevel::layItems(const std::vector<Ref<Object>>& items) {
    // `1` means item 0. Signs below `1` wrap round to a huge number and drop out, while `S` gives
    // 34, so the list must stay shorter than that.
    for (auto& field : way.fields)
        if (size_t number = static_cast<size_t>(field.sign - '1'); number < items.size()) {
            auto thing = put(items[number], field.place);
            if (auto carried = thing->get<Drag>()) carried->remove();  // only after the maze
            thing->add<CollectableTile>()->item = items[number];
        }
}

MazeView MazeLevel::view() const {
    float left = position().x;
    return {.left = left, .right = left + way.width(), .width = mainCamera()->view().size().x};
}

void MazeLevel::startLevel() {
    auto& game = *MazeGameManager::instance;
    mainCamera()->setPosition({view().first(), mainCamera()->position().y});
    game.level = this;
    game.character = character;
}
