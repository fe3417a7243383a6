/*
 * Walks a mascot along two roads with holes, part by part. startPart digs the holes of the coming
 * stop and sets the mascot walking; endPart opens the stop, where ropes offer pieces; pieceFitted
 * counts them and starts the next part after the last one. At the end of the first road travelTo
 * carries the mascot to the next level, and at the end of the second the game is over. Levels and
 * manager share the walker, the camera offset and the flag for the second road.
 */
#include "games/mazes/walk_game.h"

#include "core/effects/passing_stars.h"
#include "core/sound_manager/sound_manager.h"
#include "engine/camera.h"
#include "engine/panel.h"

// ---- house and mascot

void WalkHouse::light(bool turnOn) {
    play(WalkGameManager::instance->lightSound, {.overlaps = true});
    dark->setShown(!turnOn);
    lamp->setShown(turnOn);
}

void WalkerTap::pressed() {
    auto& game = *WalkGameManager::instance;
    play(game.giggleSound);
    if (game.isMoving) {
        // A squash still under way is finished first, because the new one is measured from the
        // current scale. At scale 1 the mascot gets a tenth wider and a tenth flatter.
        motion::finishAll(game.walkerAnimator);
        punchScale(game.walkerAnimator, game.walkerAnimator->object().localScale() * Vec2{0.1f, -0.1f}, 0.4f);
        return;
    }
    // Further taps are shut out for 1.9 seconds, so they cannot start the movement over.
    get<Collider>()->setOn(false);
    game.act(WalkGameManager::Movement::correct);
    after(1.9f, [this] { get<Collider>()->setOn(true); });
}

// ---- The road

/// A frame later it lies or sits there as it will. A pilot goes with the balloon.
void RoadNeighbour::started() {
    constexpr float oneFrame = 1 / 60.f;
    bool isPilot = bool(object().parent()->getAbove<RoadNeighbour>());
    if (object().getAbove<WalkLevel>() && !isPilot) after(oneFrame, &RoadNeighbour::standWhole);
}

/// The nearest place where that is so.
void RoadNeighbour::standWhole() {
    constexpr float small = 0.1f, unseen = 0.05f, button = 2.1f;
    constexpr int farthest = 25;
    auto level = object().getAbove<WalkLevel>();
    // For a den the first child alone is measured, so the rest of it may be cut by a side of the
    // screen.
    Rect seen = boundsOf(isDen ? *object().child(0) : object());
    auto views = level->restingViews();
    auto isWhole = [&](float step) {
        Rect there = Rect{seen.min + Vec2{step, 0}, seen.max + Vec2{step, 0}}.shrunk(unseen);
        return std::ranges::none_of(views, [&](const Rect& view) {
            // The button takes a square of 2.1 in the upper left corner. With that corner at (-6,
            // 3.5) it reaches from (-6, 1.4) to (-3.9, 3.5).
            Vec2 corner{view.min.x, view.max.y};
            auto isCutAt = [&](float x) { return x > there.min.x && x < there.max.x; };
            return isCutAt(view.min.x) || isCutAt(view.max.x) ||
                   there.meets({corner - Vec2{0, button}, corner + Vec2{button, 0}});
        });
    };
    Vec2 place = position();
    // Tries 0, then 0.1 to the right, 0.1 to the left, 0.2 to the right and so on up to 2.5, so
    // the first hit is the nearest. The height changes by as much as the road does between the two
    // places. If nothing fits, it stays where it is.
    for (int i = 0; i <= farthest; i++)
        for (float step : {small * i, -small * i})
            if (isWhole(step)) return setPosition(place + Vec2{step, level->heightAt(place.x + step) - level->heightAt(place.x)});
}

void WalkLevel::created() {
    for (Vec2 point : corners) path.push_back(object().world()(point));
    neighbours = object().allBelow<Onlooker>();
    // The nearest one stands at the back, where greet can take it off cheaply.
    std::ranges::sort(neighbours, std::greater(), [](auto& one) { return one->position().x; });
    pave();
    drawDifficulties();
    chooseNext();
}

/// Far scenery drifts as seen from there.
void WalkLevel::moveTo(Vec2 place) {
    setPosition(place);
    // With a share of 0.25 and a level moved to x = 40, 30 is carried; with a share of 1 nothing
    // is.
    for (auto& scenery : object().allBelow<Drift>(true)) scenery->carried = place * (1 - scenery->share);
}

std::vector<Rect> WalkLevel::restingViews() const {
    auto& game = *WalkGameManager::instance;
    Vec2 size = mainCamera()->view().size();
    std::vector<Rect> views;
    if (!game.isSecondRoad) views.push_back(Rect::around(game.camera()->position(), size));
    // partEnds counts one past the corner where a part ends, hence the -1: an entry of 3 means
    // that the mascot waits at path[2].
    for (size_t i = 0; i < stops.size(); i++)
        views.push_back(Rect::around(path.at(partEnds.at(i) - 1) + game.offsetOnTheWay, size));
    return views;
}

float WalkLevel::heightAt(float x) const {
    // Needs corners that run from left to right. Beyond either end the height of the end corner
    // holds. Between (0, 0) and (4, 2), x = 1 gives 0.5. The corner found lies right of x and the
    // one before it does not, so the division below is never by zero.
    auto next = std::ranges::find_if(path, [x](Vec2 corner) { return corner.x > x; });
    if (next == path.begin()) return path.front().y;
    if (next == path.end()) return path.back().y;
    Vec2 before = *std::prev(next);
    return std::lerp(before.y, next->y, (x - before.x) / (next->x - before.x));
}

/// As far as a camera sees that goes on a little at its ends.
void WalkLevel::pave() {
    Vec2 view{26, 0};
    auto points = corners;
    points.insert(points.begin(), corners.front() - view);
    points.push_back(corners.back() + view);
    for (auto& line : road) line->points = points;
}

/// One hole at each stop is harder than the others, and the second road is harder than the first.
void WalkLevel::drawDifficulties() {
    bool isSecond = WalkGameManager::instance->isSecondRoad;
    Difficulty usual = isSecond ? medium : easy, harder = isSecond ? hard : medium;
    // The stops have one, two and three holes. On the first road that makes easy; easy and medium;
    // easy, easy and hard, with the odd one at a random place. digHoles looks for a child of the
    // stop for each entry.
    difficulties = {{isSecond ? hard : easy}, {usual, usual}, {usual, usual, usual}};
    difficulties[1][randomInt(0, 2)] = harder;
    difficulties[2][randomInt(0, 3)] = hard;
}

void WalkLevel::chooseNext() {
    auto& game = *WalkGameManager::instance;
    // Only the normal road leaves it to chance. Underground leads up and heaven leads down, both
    // back to normal.
    moveUp = realm == underground || (realm == normal && randomInt(0, 2) == 1);
    nextLevel = realm != normal ? game.normalLevel : moveUp ? game.heavenLevel : game.undergroundLevel;
    nextPlace = (moveUp ? nextAbove : nextBelow)->position();
}

void WalkLevel::startPart() {
    auto& game = *WalkGameManager::instance;
    game.level = this;
    motion::stopAll(game.walker);
    auto point = [&](size_t index) { return path.begin() + partEnds.at(index); };
    // A later part begins with the corner where the one before ended, so the walk has no gap. With
    // partEnds {3, 6} the first part takes corners 0 to 2 and the second 2 to 5.
    stretch.assign(part == 0 ? path.begin() : point(part - 1) - 1, point(part));
    if (part == 0) {
        leadsCamera = true;
        // The house is the start of the first road and the goal of the second.
        game.house->setPosition(game.isSecondRoad ? path.back() : path.front());
        if (game.isSecondRoad)
            game.house->light(true);
        else {
            auto& carrier = moveUp ? lift : waterfall;
            carrier->show();
            carrier->setPosition(path.back());
        }
    }
    run(digHoles());
    startWalking();
}

void WalkLevel::startWalking() {
    auto& game = *WalkGameManager::instance;
    constexpr float duration = 7;  // however far it is
    float delay = game.isSecondRoad ? 2 : 4;
    // Already true during the delay, so a tap in that time squashes the mascot instead of starting
    // a movement that the walk would cut short.
    game.isMoving = true;
    game.setOut(delay);
    game.get<PassingStars>()->begin();
    follow(game.walker, stretch, duration, false, [this](int index) { lean(index); })
        .after(delay)
        .onStart([] { WalkGameManager::instance->act(WalkGameManager::Movement::walk); })
        .then([this] { endPart(); });
}

/// It leans with the road.
void WalkLevel::lean(size_t index) {
    // The last corner has no next one to turn to, so the mascot keeps its lean.
    if (index + 1 >= stretch.size()) return;
    turnTo(WalkGameManager::instance->walker, (stretch[index + 1] - stretch[index]).angle(), 0.5f);
}

void WalkLevel::endPart() {
    auto& game = *WalkGameManager::instance;
    // Counted up first: with four parts, 1 to 3 open a stop and 4 is the end of the road. So
    // partEnds needs one entry more than stops.
    part++;
    if (part < partEnds.size()) {
        game.isMoving = false;
        play(game.stopSound);
        game.halt();
        game.act(WalkGameManager::Movement::obstacle);
        offering = run(openStop());
        return;
    }
    game.halt();
    game.act(WalkGameManager::Movement::idle);
    if (game.isSecondRoad) {
        game.get<PassingStars>()->end();
        game.house->light(false);
        return game.onGameEnd();
    }
    auto next = nextLevel->get<WalkLevel>();
    // created works out path from where the level stands, and moveTo does not renew it. The level
    // has to be in place before that happens.
    next->moveTo(nextPlace);
    // Set before the level is shown, because its difficulties, its house and the resting views of
    // its neighbours depend on it.
    game.isSecondRoad = true;
    nextLevel->show();
    run(travelTo(next));
}

Routine WalkLevel::travelTo(Ref<WalkLevel> next) {
    Ref<WalkGameManager> game = WalkGameManager::instance;
    // Both are copied now: centreOnWalker overwrites cameraOffset, and goBeside needs the old
    // value after the ride.
    Vec2 offset = game->cameraOffset, target = next->path.front();
    motion::stopAll(game->walker);
    game->centreOnWalker();
    game->walker->setTurn(0);
    if (moveUp) {
        play(game->liftSound);
        lift->getBelow<Animator>()->play("swing");
        move(lift, target, game->rideTime).after(game->rideDelay);
    } else {
        game->flowDown(waterfall, target);
        game->act(WalkGameManager::Movement::fall);
        play(game->boingSound);
    }
    co_await move(game->walker, target, game->rideTime).after(game->rideDelay);
    game->goBeside(offset);
    next->startPart();
    hide();
}

void WalkLevel::frame() {
    auto& game = *WalkGameManager::instance;
    // The camera stops at the end of the road while the mascot walks on. leadsCamera is cleared so
    // that this happens once for a road and later camera moves are not held up.
    if (leadsCamera && game.camera()->position().x >= path.back().x) {
        leadsCamera = false;
        game.isCameraStill = true;
    }
    greet();
}

/// Whoever lives there is glad when the mascot comes by.
void WalkLevel::greet() {
    constexpr float ahead = 2.5f;
    float seen = WalkGameManager::instance->walker->position().x + ahead;
    for (; !neighbours.empty() && neighbours.back()->position().x < seen; neighbours.pop_back()) neighbours.back()->cheer();
}

void WalkLevel::pieceFitted() {
    WalkGameManager::instance->act(WalkGameManager::Movement::correct);
    // A piece may fit while others are still to come down; those are then left out.
    offering.stop();
    if (++dropCount < wanted.size()) {
        offering = run(offerPieces());
        return;
    }
    dropCount = 0;
    // With nothing wanted, missing() has no shape to give until the next stop opens.
    wanted.clear();
    constexpr float outOfSight = 45;
    run(pullUpAll(outOfSight));
    startPart();
}

// ---- Holes, and the pieces that are offered for them

Routine WalkLevel::digHoles() {
    Ref<WalkGameManager> game = WalkGameManager::instance;
    co_await seconds(0.2f);
    if (part == 0) game->house->light(true);
    if (part >= stops.size()) co_return;
    holes.clear();
    // In the order of Difficulty, whose values serve as index.
    std::array templates{&game->easyHoles, &game->mediumHoles, &game->hardHoles};
    // Each hole takes its own index from the shuffled lists, so no template comes twice at a stop.
    // A hard hole at index 2 needs at least three hard templates.
    for (auto list : templates) shuffle(*list);
    for (size_t i = 0; i < difficulties.at(part).size(); i++) {
        auto marker = stops[part]->child(i);
        auto dug = copyAt(templates[difficulties[part][i]]->at(i), marker->position())->get<WalkHole>();
        dug->pit = copyAt(objectTemplate("games/mazes/pit"), marker->position())->get<RoadPit>();
        dug->pit->dig(road.front()->colour, road.back()->colour);
        holes.push_back(dug);
    }
}

Routine WalkLevel::openStop() {
    WalkGameManager::instance->get<PassingStars>()->end();
    shuffle(holes);
    orderShapes();
    co_await offerPieces();
}

/// First the first shapes of those holes that have several, then all others in any order.
void WalkLevel::orderShapes() {
    wanted.clear();
    std::vector<Picture> others;
    // Holes with the shapes {A, B} and {C} give A first, then B and C in either order. A hole
    // without shapes is not allowed here.
    for (auto& hole : holes) {
        bool isHybrid = hole->shapes.size() > 1;
        (isHybrid ? wanted : others).push_back(hole->shapes[0]);
        others.insert(others.end(), hole->shapes.begin() + 1, hole->shapes.end());
    }
    shuffle(others);
    wanted.insert(wanted.end(), others.begin(), others.end());
}

/// The right shape and two that fit nowhere here, others than those that go up now.
std::vector<Picture> WalkLevel::offer() const {
    auto& game = *WalkGameManager::instance;
    std::vector<Picture> offered{wanted.at(dropCount)};
    shuffle(game.allShapes);
    // Shapes that do not hang now come to the front and are taken first. Those that hang are used
    // only when the others run out, and if even they are too few, fewer pieces are offered.
    std::ranges::partition(game.allShapes, [this](auto& shape) {
        return std::ranges::none_of(pieces, [&](auto& piece) { return piece->template get<Sprite>()->picture == shape; });
    });
    for (auto& shape : game.allShapes)
        if (offered.size() < game.ropePlaces.size() && std::ranges::find(wanted, shape) == wanted.end()) offered.push_back(shape);
    shuffle(offered);
    return offered;
}

Routine WalkLevel::offerPieces() {
    constexpr float justAbove = 4.5f;
    // Has to come before pullUpAll, which empties the list of pieces that offer avoids.
    auto offered = offer();
    if (!ropes.empty()) {
        run(pullUpAll(justAbove));
        co_await seconds(0.5f);
    }
    for (size_t slot = 0; slot < offered.size(); slot++) co_await hangUp(slot, offered[slot]);
    co_await seconds(0.5f);  // until the last one is down
    showHints();
}

Routine WalkLevel::hangUp(size_t slot, Picture shape) {
    Ref<WalkGameManager> game = WalkGameManager::instance;
    co_await seconds(0.5f);
    auto option = game->ropePlaces.at(slot);
    auto rope = copy(ropeTemplate, option->parent())->get<Rope>();
    rope->object().setLocalPosition(option->localPosition());
    auto piece = copy(game->pieceTemplate, &rope->object())->get<RopePiece>();
    piece->object().setIndex(1);  // the rope's hook stays its last child
    piece->get<Sprite>()->picture = shape;
    piece->hangOn(rope);
    ropes.push_back(rope);
    pieces.push_back(piece);
    moveLocal(rope->top(), {0, 0}, 0.5f);
    play(game->ropeSound);
}

Picture WalkLevel::missing() const { return dropCount < wanted.size() ? wanted[dropCount] : Picture{}; }

void WalkLevel::showHints() {
    auto& game = *WalkGameManager::instance;
    if (!Drag::isAnyHeld()) game.showNextMove();
    // A stop with a single hole does not use up canGlow, so the glow is kept for the first stop
    // with several.
    if (holes.size() < 2 || !std::exchange(game.canGlow, false)) return;
    for (auto& hole : holes)
        if (hole->needs(missing())) hole->glow();
}

/// Shortly after one another the pieces fall, and the ropes go up.
Routine WalkLevel::pullUpAll(float height) {
    // The members are emptied at once, so hangUp can fill them anew while the old ropes are still
    // going up. The first old rope is up after 1 second, just when the first new one starts down;
    // the third is up after 1.3, and its successor starts at 2.
    auto oldRopes = std::exchange(ropes, {});
    auto oldPieces = std::exchange(pieces, {});
    for (size_t i = 0; i < oldRopes.size(); i++) {
        run(pullUp(oldRopes[i], oldPieces[i], height));
        co_await seconds(0.15f);  // sooner than new ones come down there
    }
}

Routine WalkLevel::pullUp(Ref<Rope> rope, Ref<RopePiece> piece, float height) {
    piece->fallAway();
    co_await seconds(0.5f);
    play(WalkGameManager::instance->ropeSound);
    moveLocal(rope->top(), {0, height}, 0.5f);
    // The rope needs 0.5 seconds to go up, so it is gone from sight before it is destroyed.
    after(0.7f, [rope] { rope->destroy(); });
}

// ---- The game

Ref<Object> WalkGameManager::camera() const { return &mainCamera()->object(); }

void WalkGameManager::openFirstRoad() {
    for (auto& one : {normalLevel, heavenLevel, undergroundLevel}) one->hide();
    std::vector<Ref<Object>> levels{normalLevel, heavenLevel, undergroundLevel};
    auto first = randomOf(levels);
    first->setPosition({0, 0});
    // The level has to be shown before path is read below, since created fills it.
    first->show();
    level = first->get<WalkLevel>();
    walker = copyAt(walkerTemplate, level->path.front());
    walker->setLocalScale(0.6f);
    walkerAnimator = walker->getBelow<Animator>();
    get<PassingStars>()->catcher = walker;
    cameraOffset = camera()->position() - walker->position();
    // With an offset of (3, 1) this gives (1.8, 1). Neighbours read it through restingViews a
    // frame after they start, so it has to be set by then.
    offsetOnTheWay = cameraOffset - Vec2{1.2f, 0};
    level->startPart();
}

/// The mascot gets a little ahead of it.
Routine WalkGameManager::startCameraFollow() {
    constexpr float catchingUp = 0.85f;
    co_await seconds(5.8f);
    // Measured anew from where both are now, before the camera is let loose; otherwise lateFrame
    // would make it jump.
    Vec2 before = cameraOffset = camera()->position() - walker->position();
    isCameraStill = false;
    co_await number(0, 1, catchingUp, [=, this](float share) {
        cameraOffset = mix(before, offsetOnTheWay, share);
    }).ease(Ease::sineInOut);
    caughtUp();
}

/// It runs dry behind those who have landed.
void WalkGameManager::flowDown(Ref<Object> waterfall, Vec2) {
    // 0.5 + 3 - 0.1 = 3.4 seconds, just before the ride ends.
    constexpr float landed = rideDelay + rideTime - 0.1f;
    scaleTo(waterfall->child("Water"), {0, 1}, 0.5f).after(landed);
    scaleTo(waterfall->child("Foam"), 0, 0.5f).after(landed);
}

void WalkGameManager::centreOnWalker() {
    Vec2 offset = cameraOffset = camera()->position() - walker->position();
    isCameraStill = false;
    number(1, 0, 0.5f, [this, offset](float share) { cameraOffset = offset * share; });
}

void WalkGameManager::goBeside(Vec2 offset) {
    // lateFrame must keep off the camera while the motion moves it. The offset is handed over at
    // the end, so following goes on from the same place if the mascot has stood still for these
    // 0.8 seconds.
    isCameraStill = true;
    move(camera(), walker->position() + offset, 0.8f).then([this, offset] {
        isCameraStill = false;
        cameraOffset = offset;
    });
}

void WalkGameManager::lateFrame() {
    if (!isCameraStill) camera()->setPosition(walker->position() + cameraOffset);
}
