#pragma once
#include "engine/animator.h"
#include "engine/collider.h"
#include "games/mazes/tile_maze/maze_way.h"

class MazeFigure;

/// What the figure comes by in a maze.
class MazeSpot : public Component {
public:
    COMPONENT(MazeSpot, Component)
    virtual void entered(MazeFigure&) {}
    virtual void left(MazeFigure&) {}
    void created() override { light(false); }

protected:
    /// Shows what is below it under the name `On` or `Off`.
    void light(bool isOn);
};

/// A point of the way. It lights up when the figure first comes by.
class WayPoint : public MazeSpot {
public:
    COMPONENT(WayPoint, MazeSpot)
    bool triggered = false;
    void entered(MazeFigure&) override;
};
/// One where it ends. The figure is surprised.
class DeadEnd : public WayPoint {
public:
    COMPONENT(DeadEnd, WayPoint)
    void entered(MazeFigure&) override;
};

/// A maze, grown from a plan: see `MazeWay` for its rows. `S` is where the figure starts and `X` the end. Each digit stands
/// twice: there lies the item of that number, and when one is taken, the other one is gone. `(` is a portal, `)` where it leads.
/// What other signs mean, `legend` says.
class MazeLevel : public Component {
public:
    struct Tile {
        std::string sign;
        Ref<Object> tile;
        RECORD(Tile, sign, tile)
    };
    COMPONENT(MazeLevel, Component, rows, size, corridor, joint, point, deadEnd, legend, buried, figure)
    std::vector<std::string> rows;
    float size = 1;               ///< of its fields, see `MazeWay`
    Ref<Object> corridor, joint;  ///< templates that are drawn out: along each floor, and up between two of them
    Ref<Object> point, deadEnd;   ///< templates for the points of the way
    std::vector<Tile> legend;
    std::vector<Ref<Object>> buried;  ///< templates of what lies in the rock between
    Ref<Object> figure;               ///< its template

    MazeWay way;
    Ref<MazeFigure> character;

    void created() override;
    /// Lays each item down in its two places. Where there are fewer items than places, some stay empty.
    void layItems(const std::vector<Ref<Object>>& items);
    /// Shows its beginning, and the child plays with its figure.
    void startLevel();
    MazeView view() const;
    Vec2 placeOf(int field) const { return position() + way.fields.at(field).place; }

private:
    void growRuns(Ref<Object> kind, Vec2 along);
    void growSpots();
    Ref<Object> put(Ref<Object> kind, Vec2 place);
};
