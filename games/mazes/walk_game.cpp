#include "games/mazes/walk_game.h"

#include "core/effects/passing_stars.h"
#include "core/sound_manager/sound_manager.h"
#include "engine/camera.h"
#include "engine/panel.h"

// ---- House and mascot

void WalkHouse::lightControl(bool turnOn) {
    play(WalkGameManager::instance->collectSound, {.overlaps = true});
    darkOverlay->setShown(!turnOn);
    onLamp->setShown(turnOn);
}

void WalkerTap::pressed() {
    auto& game = *WalkGameManager::instance;
    play(game.giggleSound);
    if (game.isMoving) {
        motion::finishAll(game.tuvoAnimator);
        punchScale(game.tuvoAnimator, game.tuvoAnimator->object().localScale() * Vec2{0.1f, -0.1f}, 0.4f);
        return;
    }
    get<Collider>()->setOn(false);
    game.animateTuvo(WalkGameManager::CORRECT);
    after(1.9f, [this] { get<Collider>()->setOn(true); });
}

// ---- The road

void WalkLevel::created() {
    for (Vec2 point : posPoints) path.push_back(object().world()(point));
    neighbours = object().allBelow<Onlooker>();
    std::ranges::sort(neighbours, std::greater(), [](auto& one) { return one->position().x; });
    pave();
    nameHoles();
    chooseNext();
}

void WalkLevel::enabled() { WalkGameManager::instance->dropSuccess.listen(this, &WalkLevel::dropSuccess); }
void WalkLevel::disabled() {
    if (WalkGameManager::instance) WalkGameManager::instance->dropSuccess.forget(this);
}

/// Far scenery drifts as seen from there.
void WalkLevel::moveTo(Vec2 place) {
    setPosition(place);
    for (auto& scenery : object().allBelow<Drift>(true)) scenery->carried = place * (1 - scenery->share);
}

/// As far as a camera sees that goes on a little at its ends.
void WalkLevel::pave() {
    Vec2 view{26, 0};
    auto points = posPoints;
    points.insert(points.begin(), posPoints.front() - view);
    points.push_back(posPoints.back() + view);
    for (auto& line : road) line->points = points;
}

/// E, M and H: easy, medium, hard. The second road is harder.
void WalkLevel::nameHoles() {
    bool isSecond = WalkGameManager::instance->levelChanged;
    auto name = [&](size_t group, size_t hole, std::string difficulty) { obstacles.at(group)->child(hole)->name = difficulty; };
    std::string hard = isSecond ? "H" : "M", easy = isSecond ? "M" : "E";
    name(0, 0, isSecond ? "H" : "E");
    size_t harder = randomInt(0, 2);
    name(1, harder, hard);
    name(1, 1 - harder, easy);
    size_t hardest = randomInt(0, 3);
    for (size_t hole = 0; hole < 3; hole++) name(2, hole, hole == hardest ? "H" : easy);
}

void WalkLevel::chooseNext() {
    auto& game = *WalkGameManager::instance;
    moveUp = realm == UNDERGROUND || (realm == NORMAL && randomInt(0, 2) == 1);
    nextLevel = realm != NORMAL ? game.normalLevel : moveUp ? game.heavenLevel : game.undergroundLevel;
    nextPlace = (moveUp ? upPos : downPos)->position();
}

void WalkLevel::startGame() {
    auto& game = *WalkGameManager::instance;
    game.level = this;
    motion::stopAll(game.tuvoCharacter);
    auto point = [&](size_t index) { return path.begin() + checkPoints.at(index); };
    subPath.assign(checkPointIndex == 0 ? path.begin() : point(checkPointIndex - 1) - 1, point(checkPointIndex));
    if (checkPointIndex == 0) {
        controlCam = true;
        game.House->setPosition(game.levelChanged ? path.back() : path.front());
        if (game.levelChanged)
            game.House->lightControl(true);
        else {
            auto& carrier = moveUp ? Lift : WaterFall;
            carrier->show();
            carrier->setPosition(path.back());
        }
    }
    run(setUpHolesInGround());
    startWalking();
}

void WalkLevel::startWalking() {
    auto& game = *WalkGameManager::instance;
    constexpr float duration = 7;  // however far it is
    float delay = game.levelChanged ? 2 : 4;
    game.isMoving = true;
    game.setOut(delay);
    game.get<PassingStars>()->begin();
    follow(game.tuvoCharacter, subPath, duration, false, [this](int index) { onPointChange(static_cast<size_t>(index)); })
        .after(delay)
        .onStart([] { WalkGameManager::instance->animateTuvo(WalkGameManager::WALK); })
        .then([this] { endPart(); });
}

/// It leans with the road.
void WalkLevel::onPointChange(size_t index) {
    if (index + 1 >= subPath.size()) return;
    turnTo(WalkGameManager::instance->tuvoCharacter, (subPath[index + 1] - subPath[index]).angle(), 0.5f);
}

void WalkLevel::endPart() {
    auto& game = *WalkGameManager::instance;
    checkPointIndex++;
    if (checkPointIndex < checkPoints.size()) {
        game.isMoving = false;
        play(game.stopSound);
        game.halt();
        game.animateTuvo(WalkGameManager::OBSTACLE);
        offering = run(activateCheckPoint());
        return;
    }
    game.halt();
    game.animateTuvo(WalkGameManager::IDLE);
    if (game.levelChanged) {
        game.get<PassingStars>()->end();
        game.House->lightControl(false);
        return game.onGameEnd();
    }
    auto next = nextLevel->get<WalkLevel>();
    next->moveTo(nextPlace);
    game.levelChanged = true;
    nextLevel->show();
    tuvoMoveToOtherScene(*next);
}

void WalkLevel::tuvoMoveToOtherScene(WalkLevel& next) {
    auto& game = *WalkGameManager::instance;
    Vec2 savedOffset = game.camOffset, target = next.path.front();
    motion::stopAll(game.tuvoCharacter);
    game.centreOnWalker();
    game.tuvoCharacter->setTurn(0);
    if (moveUp) {
        play(game.liftSound);
        move(Lift, target, game.rideTime).after(game.rideDelay);
    } else {
        game.flowDown(WaterFall, target);
        game.animateTuvo(WalkGameManager::FALL);
        play(game.boingSound);
    }
    Ref<WalkLevel> level = &next;
    move(game.tuvoCharacter, target, game.rideTime).after(game.rideDelay).then([this, level, savedOffset] {
        auto& game = *WalkGameManager::instance;
        game.waitToFollow = true;
        game.move(game.camera(), game.tuvoCharacter->position() + savedOffset, 0.8f).then([savedOffset] {
            WalkGameManager::instance->waitToFollow = false;
            WalkGameManager::instance->camOffset = savedOffset;
        });
        level->startGame();
        hide();
    });
}

void WalkLevel::frame() {
    auto& game = *WalkGameManager::instance;
    if (controlCam && game.camera()->position().x >= path.back().x) {
        controlCam = false;
        game.waitToFollow = true;
    }
    greet();
}

/// Whoever lives there is glad when the mascot comes by.
void WalkLevel::greet() {
    constexpr float ahead = 2.5f;
    float seen = WalkGameManager::instance->tuvoCharacter->position().x + ahead;
    for (; !neighbours.empty() && neighbours.back()->position().x < seen; neighbours.pop_back()) neighbours.back()->cheer();
}

void WalkLevel::dropSuccess() {
    WalkGameManager::instance->animateTuvo(WalkGameManager::CORRECT);
    offering.stop();
    if (++dropCount < dropShapes.size()) {
        offering = run(setUpDragItems());
        return;
    }
    dropCount = 0;
    dropShapes.clear();
    constexpr float outOfSight = 45;
    run(ropeMoveUp(outOfSight));
    startGame();
}

// ---- Holes, and the pieces that are offered for them

Routine WalkLevel::setUpHolesInGround() {
    auto& game = *WalkGameManager::instance;
    co_await seconds(0.2f);
    if (checkPointIndex == 0) game.House->lightControl(true);
    if (checkPointIndex >= obstacles.size()) co_return;
    dropItems.clear();
    for (auto list : {&game.shapeObjsEasy, &game.shapeObjsMedium, &game.shapeObjsHard}) shuffle(*list);
    auto group = obstacles[checkPointIndex];
    for (size_t hole = 0; hole < group->children().size(); hole++) {
        auto marker = group->child(hole);
        auto& templates = marker->name == "E"   ? game.shapeObjsEasy
                          : marker->name == "M" ? game.shapeObjsMedium
                                                : game.shapeObjsHard;
        auto dug = copyAt(templates.at(hole), marker->position())->get<WalkHole>();
        dug->pit = copyAt(objectTemplate("games/mazes/pit"), marker->position())->get<RoadPit>();
        dug->pit->dig(road.front()->colour, road.back()->colour);
        dropItems.push_back(dug);
    }
}

Routine WalkLevel::activateCheckPoint() {
    WalkGameManager::instance->get<PassingStars>()->end();
    shuffle(dropItems);
    sortDropSprites();
    co_await setUpDragItems();
}

/// First the first shapes of those holes that have several, then all others in any order.
void WalkLevel::sortDropSprites() {
    dropShapes.clear();
    std::vector<Picture> others;
    for (auto& hole : dropItems) {
        bool isHybrid = hole->shapes.size() > 1;
        (isHybrid ? dropShapes : others).push_back(hole->shapes[0]);
        others.insert(others.end(), hole->shapes.begin() + 1, hole->shapes.end());
    }
    shuffle(others);
    dropShapes.insert(dropShapes.end(), others.begin(), others.end());
}

/// The right shape and two that fit nowhere here, others than those that go up now.
std::vector<Picture> WalkLevel::offer() const {
    auto& game = *WalkGameManager::instance;
    std::vector<Picture> offered{dropShapes.at(dropCount)};
    shuffle(game.allShapes);
    std::ranges::partition(game.allShapes, [this](auto& shape) {
        return std::ranges::none_of(ropePieces, [&](auto& piece) { return piece->template get<Sprite>()->picture == shape; });
    });
    for (auto& shape : game.allShapes)
        if (offered.size() < game.ropePlaces.size() && std::ranges::find(dropShapes, shape) == dropShapes.end())
            offered.push_back(shape);
    shuffle(offered);
    return offered;
}

Routine WalkLevel::setUpDragItems() {
    constexpr float justAbove = 4.5f;
    auto offered = offer();
    if (!ropeList.empty()) {
        run(ropeMoveUp(justAbove));
        co_await seconds(0.5f);
    }
    for (size_t slot = 0; slot < offered.size(); slot++) co_await hangUp(slot, offered[slot]);
    co_await seconds(0.5f);  // until the last one is down
    showHints();
}

Routine WalkLevel::hangUp(size_t slot, Picture shape) {
    auto& game = *WalkGameManager::instance;
    co_await seconds(0.5f);
    auto option = game.ropePlaces.at(slot);
    auto rope = copy(ropeTemplate, option->parent())->get<WalkRope>();
    rope->object().setLocalPosition(option->localPosition());
    auto piece = copy(game.dragItemTemplate, &rope->object())->get<RopePiece>();
    piece->object().setIndex(1);  // the rope's hook stays its last child
    piece->get<Sprite>()->picture = shape;
    piece->hangOn(rope);
    ropeList.push_back(rope);
    ropePieces.push_back(piece);
    moveLocal(rope->top(), {0, 0}, 0.5f);
    play(game.ropeSound);
}

Picture WalkLevel::missing() const { return dropCount < dropShapes.size() ? dropShapes[dropCount] : Picture{}; }

HelpingHand::Move WalkLevel::rightMove() const {
    Picture shape = missing();
    auto fits = std::ranges::find_if(dropItems, [&](auto& hole) { return hole->needs(shape); });
    auto isRight = [&](auto& one) { return one->template get<Sprite>()->picture == shape && one->checkDistance; };
    auto piece = std::ranges::find_if(ropePieces, isRight);
    if (!shape || fits == dropItems.end() || piece == ropePieces.end()) return {};
    return {*piece, *fits};
}

void WalkLevel::showHints() {
    auto& game = *WalkGameManager::instance;
    auto [piece, hole] = rightMove();
    if (!piece) return;
    game.showHint(piece, hole);
    if (dropItems.size() > 1 && std::exchange(game.showGlowHint, false)) hole->get<WalkHole>()->glow();
}

/// Shortly after one another the pieces fall, and the ropes go up.
Routine WalkLevel::ropeMoveUp(float height) {
    auto ropes = std::exchange(ropeList, {});
    auto pieces = std::exchange(ropePieces, {});
    for (size_t i = 0; i < ropes.size(); i++) {
        run(pullUp(ropes[i], pieces[i], height));
        co_await seconds(0.15f);  // sooner than new ones come down there
    }
}

Routine WalkLevel::pullUp(Ref<WalkRope> rope, Ref<RopePiece> piece, float height) {
    piece->fallAway();
    co_await seconds(0.5f);
    play(WalkGameManager::instance->ropeSound);
    moveLocal(rope->top(), {0, height}, 0.5f);
    after(0.7f, [rope] { rope->destroy(); });
}

// ---- The game

Ref<Object> WalkGameManager::camera() const { return &mainCamera()->object(); }

void WalkGameManager::makeCharacter() {
    for (auto& level : {normalLevel, heavenLevel, undergroundLevel}) level->hide();
    int number = levelDesign ? defaultLevel : randomInt(0, 3);
    auto& first = number == 1 ? heavenLevel : number == 0 ? normalLevel : undergroundLevel;
    first->setPosition({0, 0});
    first->show();
    level = first->get<WalkLevel>();
    tuvoCharacter = copyAt(characterTemplate, level->path.front());
    tuvoCharacter->setLocalScale(0.6f);
    tuvoAnimator = tuvoCharacter->getBelow<Animator>();
    tuvoCollider = tuvoCharacter->get<Collider>();
    get<PassingStars>()->catcher = tuvoCharacter;
    camOffset = camera()->position() - tuvoCharacter->position();
    level->startGame();
}

/// The mascot gets a little ahead of it.
Routine WalkGameManager::startCameraFollow() {
    constexpr float catchingUp = 0.85f;
    co_await seconds(5.8f);
    Vec2 before = camera()->position() - tuvoCharacter->position(), offset = camOffset - Vec2{1.2f, 0};
    waitToFollow = false;
    co_await number(0, 1, catchingUp, [=, this](float share) { camOffset = mix(before, offset, share); }).ease(Ease::sineInOut);
    caughtUp();
}

/// It runs dry behind those who have landed.
void WalkGameManager::flowDown(Ref<Object> waterfall, Vec2) {
    constexpr float landed = rideDelay + rideTime - 0.1f;
    scaleTo(waterfall->child("Water"), {0, 1}, 0.5f).after(landed);
    scaleTo(waterfall->child("Foam"), 0, 0.5f).after(landed);
}

void WalkGameManager::centreOnWalker() {
    Vec2 offset = camera()->position() - tuvoCharacter->position();
    waitToFollow = false;
    number(1, 0, 0.5f, [this, offset](float share) { camOffset = offset * share; });
}

void WalkGameManager::lateFrame() {
    if (!waitToFollow) camera()->setPosition(tuvoCharacter->position() + camOffset);
}
