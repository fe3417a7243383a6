/*
 * Leads the figure through a maze by touch, and checks by calculation, without any touch, that the
 * mazes can be finished. `clearMaze` calls `leadTo` for what still lies there and then for the
 * end, always on the maze that the game manager has open. `checkPlans` grows each plan and asks
 * `comesTo` about the fields that matter; that one takes a finger's path from `hasty` and runs it
 * frame by frame through a `MazeTrack` and a `MazeView`.
 */
#include "games/mazes/tile_maze/maze_play.h"

void maze_play::leadTo(Play& game, int goal) {
    auto& maze = *MazeGameManager::instance;
    auto level = maze.level;
    auto isThere = [&] { return distance(maze.character->position(), level->placeOf(goal)) < 0.4f; };
    // Each try is one touch. A touch can end early, when the view goes on or a tile takes the
    // figure away, so the route is looked up anew from where the figure stands now.
    for (int tries = 0; !isThere() && maze.canLead; tries++) {
        ASSERT_LT(tries, 20) << "field " << goal;
        game.press(maze.character);
        // The finger may hold the figure above or below its middle. This offset is added to each
        // target, so that the figure's middle and not the grip comes to the field.
        float grip = pointer().position().y - maze.character->position().y;
        for (int field : level->way.route(level->way.nearestField(maze.character->position() - level->position()), goal)) {
            Vec2 place = level->placeOf(field);
            Rect view = mainCamera()->view();
            // A field can lie outside the view, where no finger can go. The finger then waits 0.1
            // inside the edge, and the view is read again for each field because it may have
            // moved.
            game.moveTo(Vec2{std::clamp(place.x, view.min.x + 0.1f, view.max.x - 0.1f), place.y + grip});
            auto arrived = [&] { return !maze.character->isLed || distance(maze.character->position(), place) < 0.3f; };
            game.waitFor(arrived, 5);
            if (!maze.character->isLed) break;
        }
        game.lift();
        bool isEnd = goal == level->way.find('X');
        // After the last field `canLead` may stay false, so a new level or having arrived at the
        // end counts as well. Otherwise the wait is for the figure to be free for the next try.
        game.waitFor([&] { return maze.canLead || maze.level != level || (isEnd && isThere()); }, 6);
    }
}

void maze_play::clearMaze(Play& game) {
    auto& maze = *MazeGameManager::instance;
    auto level = maze.level;
    auto left = [&] {
        std::vector<Ref<CollectableTile>> all;
        for (auto& tile : game.all<CollectableTile>())
            if (!tile->collected) all.push_back(tile);
        return all;
    };
    // The list is made anew after each walk: taking one thing marks its twin as collected too, and
    // the figure may have picked up others on its way.
    for (auto tiles = left(); !tiles.empty(); tiles = left())
        leadTo(game, level->way.nearestField(tiles[0]->position() - level->position()));
    leadTo(game, level->way.find('X'));
}

std::vector<Vec2> maze_play::hasty(const MazeWay& way, Vec2 from, int goal, float cut) {
    std::vector<Vec2> places{from};
    for (int field : way.route(way.nearestField(from), goal)) places.push_back(way.fields[field].place);
    std::vector<Vec2> path{from};
    for (size_t i = 1; i + 1 < places.size(); i++) {
        Vec2 before = (places[i - 1] - places[i]).direction(), after = (places[i + 1] - places[i]).direction();
        // Both directions point away from the field, so on a straight stretch their dot product is
        // -1 and the field is no corner. At a right angle it is 0, and two points are added: with
        // a cut of 0.8 the finger leaves the way 0.8 before the corner and meets it again 0.8
        // behind it.
        if (std::abs(dot(before, after)) > 0.9f) continue;
        path.push_back(places[i] + before * cut);
        path.push_back(places[i] + after * cut);
    }
    path.push_back(places.back());
    return path;
}

bool maze_play::comesTo(const MazeWay& way, int goal, float speed, float width) {
    MazeView view{.left = 0, .right = way.width(), .width = width};
    float middle = view.first();
    Vec2 figure = way.fields[way.find('S')].place;
    // One round is one touch. When the view shifts, the flag starts another round with a new path
    // and a new track from where the figure stands; a round of 1200 frames, 20 seconds, with
    // neither shift nor arrival ends in false.
    for (bool hasShifted = true; std::exchange(hasShifted, false);) {
        auto path = hasty(way, figure, goal, 0.8f * way.size);
        MazeTrack track;
        track.begin(figure);
        Vec2 finger = figure;
        size_t next = 1;
        for (int frame = 0; frame < 20 * 60 && !hasShifted; frame++) {
            for (float step = speed / 60; step > 0 && next < path.size();) {
                Vec2 further = towards(finger, path[next], step);
                // The finger stops at the edge of the view and stays there until the figure has
                // caught up and the view goes on.
                if (std::abs(further.x - middle) > width / 2) break;
                // A move of no length still costs a little, so the loop ends even if points of the
                // path coincide.
                step -= std::max(distance(finger, further), 0.0001f);
                finger = further;
                if (finger == path[next]) next++;
            }
            track.lead(way, finger);
            figure = track.walk(5 * way.size / 60);
            if (distance(figure, way.fields[goal].place) < 0.3f) return true;
            if (float shifted = view.next(middle, figure.x); shifted != middle) {
                middle = shifted;
                hasShifted = true;
            }
        }
    }
    return false;
}

void maze_play::checkPlans(std::string_view items, std::string_view needed) {
    auto& maze = *MazeGameManager::instance;
    // Counts the pools, not the dead ends: 0 for easy, where none are allowed, 1 for medium, where
    // there must be some, and 2 for hard, where there must be three or more.
    size_t deadEnds = 0;
    for (auto& pool : {maze.easyLevels, maze.mediumLevels, maze.hardLevels}) {
        ASSERT_EQ(pool.size(), 2);
        for (auto& plan : pool) {
            SCOPED_TRACE(plan->name);
            auto grown = copyAt(plan, {0, 100})->get<MazeLevel>();
            ASSERT_TRUE(grown->character) << "it has all that it needs";
            const MazeWay& way = grown->way;
            size_t ends = 0;
            for (int field = 0; field < static_cast<int>(way.fields.size()); field++) {
                char sign = way.fields[field].sign;
                // Start and end have one neighbour by nature and would be counted wrongly.
                ends += way.isDeadEnd(field) && sign != 'S' && sign != 'X';
                if (sign != 'X' && items.find(sign) == std::string_view::npos) continue;
                for (float width : {13.33f, 23.33f})
                    for (float speed : {4.f, 10.f, 25.f})
                        EXPECT_TRUE(comesTo(way, field, speed, width)) << sign << " at speed " << speed << ", view " << width;
            }
            EXPECT_TRUE(deadEnds == 0 ? ends == 0 : deadEnds == 1 ? ends > 0 : ends >= 3) << ends;
            for (char item : items) EXPECT_EQ(std::ranges::count(way.fields, item, &MazeWay::Field::sign), 2) << item;
            // All needed signs are closed at once, so a way that is left would be one past every
            // one of them.
            EXPECT_TRUE(needed.empty() || way.route(way.find('S'), way.find('X'), needed).empty());
        }
        deadEnds++;
    }
}
