#include "games/halloween/bat_pieces/bat_pieces.h"

#include "core/game_manager/game_manager.h"
#include "core/sound_manager/sound_manager.h"
#include "engine/camera.h"
#include "engine/sprite.h"
#include "engine/touch.h"

namespace bat_pieces {

constexpr Colour shadow{0.47f, 0.47f, 0.47f, 0.82f};

namespace {
BatPiecesGame& game() { return *BatPiecesGame::instance; }

void tintAll(const Object& thing, const Colour& colour) {
    for (auto& one : thing.allBelow<Sprite>(true)) one->colour = colour;
}

/// Where it is seen. Of a shard that is what its mask leaves.
Rect lookOf(const Object& thing) {
    auto mask = thing.getBelow<Mask>(true);
    Rect box = mask ? mask->picture.box() : thing.getBelow<Sprite>(true)->picture.box();
    return {thing.position() + box.min * thing.scale(), thing.position() + box.max * thing.scale()};
}

/// How much more room a street has than on a tablet.
float roomInTheStreet() {
    constexpr float tablet = 1.33f;
    return std::max(1.f, screenWidth() / screenHeight / tablet);
}
}  // namespace

// ---- Machines

void ThingInPieces::created() {
    if (!animator) return;
    for (auto& slot : slots) {
        auto dark = copy(slot, outline);
        dark->setLocalPosition(slot->localPosition());
        tintAll(*dark, {0.1f, 0.05f, 0.2f});
        slot->hide();
    }
    animator->setOn(false);
}

void ThingInPieces::showShadow(int index) {
    heldSlot = slots.at(index);
    tintAll(*heldSlot, shadow);
    heldSlot->show();
    scaleTo(heldSlot, 0.9f, 0.5f).ease(Ease::linear).loops(0, Loop::backAndForth);
}

void ThingInPieces::hideShadow() {
    if (!heldSlot) return;
    motion::stopAll(heldSlot);
    heldSlot->setLocalScale(1);
    heldSlot->hide();
}

void ThingInPieces::fillSlot() {
    motion::stopAll(heldSlot);
    heldSlot->setLocalScale(1);
    tintAll(*heldSlot, {});
    punchScale(heldSlot, {0.07f, 0.07f}, 0.3f);
    dropCount++;
    if (!isFinished()) return;
    outline->object().hide();
    if (animator)
        run(takeZazAboard());
    else
        game().nextLevel();
}

Routine ThingInPieces::takeZazAboard() {
    auto waiting = game().here()->waitingZaz;
    play(game().poofSound, {.overlaps = true});
    play(game().landSound, {.overlaps = true, .delay = 1});
    copyAt(game().smoke, waiting->position() + Vec2{0, 1.2f});
    waiting->hide();
    zaz->setParent(seat);
    zaz->show();
    copyAt(game().smoke, zaz->position() + Vec2{0, 1.2f});
    co_await seconds(0.6f);
    constexpr float besideHim = 4;
    co_await move(this, {waiting->position().x + besideHim, position().y}, 0.8f);
    get<Box>()->size = {6, 6.9f};  // over him, too
    get<Box>()->offset = {-0.6f, 3.25f};
    isReady = true;
    if (game().level == 1) game().help->hurry();  // the first one that is to be tapped
}

void ThingInPieces::pressed() {
    if (!std::exchange(isReady, false)) return hop();
    play(flySound);
    animator->setOn(true);
    animator->play("throws");
}

void ThingInPieces::hop() {
    play(game().tapSound, {.overlaps = true});
    punchScale(this, {0.05f, -0.05f}, 0.3f);
}

void Thrower::throwZaz() {
    rider->setParent(nullptr);
    rider->setTurn(0);
    shiftOrder(rider, 100);
    riderFigure->play("fly_ahead");
    std::vector<Vec2> way;
    for (auto& point : game().here()->flyPath) way.push_back(point->position());
    auto reached = [](int point) {
        if (point == 0) game().batHit();
    };
    follow(rider, way, 2.4f, true, reached).then([this] {
        rider->destroy();
        game().nextLevel();
    });
}

// ---- Pieces

float StreetPiece::sizeInTheStreet(const Object& slot) {
    float inHand = 1.9f * std::min(roomInTheStreet(), 1.1f);
    Vec2 size = lookOf(slot).size();
    return std::min(1.f, inHand / std::max(size.x, size.y));
}

void StreetPiece::beFor(Ref<ThingInPieces> of, int slot) {
    machine = of;
    slotIndex = slot;
    auto part = copy(of->slots.at(slot), look());
    part->show();
    tintAll(*part, {});
    part->setLocalScale(1);
    part->setPosition(position());
    part->setPosition(position() * 2 - lookOf(*part).middle());
    streetSize = sizeInTheStreet(*part);
    look()->setLocalScale(streetSize);
}

void StreetPiece::pressed() {
    Drag::pressed();
    if (!isDragged) return;
    play(game().tapSound);
    machine->showShadow(slotIndex);
    look()->setLocalScale(machine->object().scale());
}

void StreetPiece::frame() {
    homePlace = object().parent()->position();
    Drag::frame();
}

void StreetPiece::released() {
    bool isHeld = isDragged;
    if (isLetGo() && firstUnder<ThingInPieces>([&](auto& one) { return &one == machine.get(); }, {1, 1})) {
        accept();
        machine->fillSlot();
        play(game().dropSound);
        destroy();
    } else if (isHeld) {
        machine->hideShadow();
        look()->setLocalScale(streetSize);
    }
    Drag::released();
}

// ---- Checkpoints

/// The pieces lie as far apart as the screen is wide.
void StreetStop::follow() {
    float wider = roomInTheStreet(), step = wider / std::exchange(room, wider);
    if (step == 1) return;
    for (auto& spot : piecePlaces) spot->setLocalPosition(spot->localPosition() * Vec2{step, 1});
}

void StreetStop::setUpMachine(Ref<Object> machine) {
    thing = copyAt(machine, machinePlace->position(), machinePlace)->get<ThingInPieces>();
}

Ref<StreetPiece> StreetStop::addPiece(int i) {
    auto piece = copyAt(game().piece, piecePlaces.at(i)->position())->get<StreetPiece>();
    piece->object().setParent(piecePlaces.at(i));
    piece->beFor(thing, i);
    return piece;
}

void StreetStop::layOutPieces() {
    shuffle(piecePlaces);
    for (size_t i = 0; i < thing->slots.size(); i++) addPiece(static_cast<int>(i))->get<Collider>()->setOn(false);
}

void StreetStop::givePieces() {
    for (auto& piece : object().allBelow<StreetPiece>()) piece->get<Collider>()->setOn(true);
}

Routine StreetStop::crackPhoto() {
    shuffle(piecePlaces);
    auto slots = thing->slots;
    std::vector<Vec2> whole;
    for (auto& slot : slots) whole.push_back(slot->localPosition());  // it may hop meanwhile
    co_await seconds(1);
    play(game().glassBreakSound, {.loops = true, .delay = 0.2f});
    for (auto& slot : slots) {
        co_await seconds(0.2f);
        move(slot, slot->position() + Vec2{randomFloat(-0.1f, 0.1f), randomFloat(-0.1f, 0.1f)}, 0.1f);
    }
    hush(game().glassBreakSound);
    for (size_t i = 0; i < slots.size(); i++) run(dropShard(static_cast<int>(i), whole[i]));
    co_await seconds(1);
    thing->outline->object().show();
}

Routine StreetStop::dropShard(int i, Vec2 startPlace) {
    auto slot = thing->slots.at(i);
    co_await seconds(1);
    play(game().pieceFallSound);
    float small = StreetPiece::sizeInTheStreet(*slot);
    scaleTo(slot, small, 0.5f).ease(Ease::linear);
    Vec2 middle = (lookOf(*slot).middle() - slot->position()) * small;
    co_await move(slot, piecePlaces.at(i)->position() - middle, 0.5f).ease(Ease::linear);
    slot->hide();
    slot->setLocalPosition(startPlace);
    slot->setLocalScale(1);
    addPiece(i);
}

Routine StreetStop::zazJumpIntoScene() {
    co_await until([this] { return mainCamera()->position().x >= position().x - 0.1f; });
    play(game().moveSound);
    auto animator = waitingZaz->getBelow<Animator>();
    animator->play("fly_ahead");
    co_await jump(waitingZaz, landing->position(), 1.5f, 1, 1.5f).ease(Ease::sineIn);
    play(game().cheerSound);
    animator->play("happy");
    game().bat->act("laughs");
    game().end(run(comeCloser()));
}

Routine StreetStop::comeCloser() {
    auto camera = mainCamera();
    move(camera, (landing->position() + game().bat->position()) / 2 - Vec2{0, 1.35f}, 1);
    float size = camera->size;
    co_await number(size, size - 0.6f, 1, [camera](float now) { camera->size = now; }).ease(Ease::linear);
}

// ---- The ride

void HatCart::frame() {
    if (!isRolling) return;
    for (auto& wheel : wheels) wheel->setLocalTurn(wheel->localTurn() + rollingSpeed * 10 * frameSeconds());
}

void TravellingCamera::frame() {
    if (!isMoving) return;
    Vec2 step{speed * frameSeconds(), 0};
    setPosition(position() + step);
    if (takesObjects)
        for (auto& one : objects) one->setPosition(one->position() + step);
    if (game().here()->position().x > position().x) return;
    isMoving = false;
    game().arrived();
}

// ---- The bat

void Bat::created() { get<Collider>()->setOn(false); }

void Bat::hang() {
    act("hang");
    run(comeWithinReach());
}

Routine Bat::comeWithinReach() {
    co_await seconds(1.1f);
    get<Collider>()->setOn(true);
}

void Bat::pressed() { run(flapWings()); }

Routine Bat::flapWings() {
    play(game().batSound, {.overlaps = true});
    get<Collider>()->setOn(false);
    act("flap");
    co_await seconds(1.5f);
    get<Collider>()->setOn(true);
}

void HitEffect::started() {
    Vec2 size = object().localScale();
    object().setLocalScale(0);
    fade(get<Visual>(), 0, 0.3f);
    scaleTo(this, size, 0.3f).then([this] { destroy(); });
}

// ---- The story

void BatPiecesGame::started() {
    beginGame();
    shuffle(machineTemplates);
    playLevel();
}

void BatPiecesGame::nextLevel() {
    level++;
    playLevel();
}

void BatPiecesGame::playLevel() {
    if (level == 0) {
        here()->setUpMachine(photo);
        run(rollIn());
    } else if (level == 1)
        run(turnPhotoIntoBat());
    else {
        play(moveSound);
        travel(false);
        if (level == 4) return void(here()->run(here()->zazJumpIntoScene()));
        here()->setUpMachine(machineTemplates.at(level - 1));
        here()->layOutPieces();
    }
}

Routine BatPiecesGame::rollIn() {
    constexpr float stop = -4.9f;
    play(cartSound, {.loops = true, .overlaps = true});
    play(shakeSound, {.loops = true, .overlaps = true, .delay = 0.2f});
    zaz->isRolling = true;
    auto bumps = travellingCamera->shake(travellingCamera, {0, 0.1f}, 0.3f).loops(0, Loop::backAndForth);
    here()->run(here()->crackPhoto());
    co_await move(zaz, {stop, zaz->position().y}, 3).ease(Ease::linear);
    hush(cartSound);
    hush(shakeSound);
    zaz->isRolling = false;
    bumps.finish();
}

void BatPiecesGame::travel(bool withCart) {
    travellingCamera->isMoving = true;
    travellingCamera->takesObjects = withCart;
}

Routine BatPiecesGame::turnPhotoIntoBat() {
    auto before = stops.at(0);
    co_await seconds(0.5f);
    here()->setUpMachine(machineTemplates.at(0));
    here()->layOutPieces();
    Vec2 place = before->machinePlace->position() + Vec2{-0.2f, 3};
    copyAt(smoke, place);
    play(poofSound, {.overlaps = true});
    before->thing->object().destroy();
    bat->object().setPosition(place);
    bat->show();
    travellingCamera->objects.push_back(bat->objectPointer());
    bat->act("fly");
    co_await seconds(0.4f);
    play(batSound);
    co_await move(bat, before->batPlace->position(), 1);
    zaz->isRolling = true;
    play(batSound);
    play(cartSound, {.loops = true, .overlaps = true});
    travel(true);
}

void BatPiecesGame::arrived() {
    zaz->isRolling = false;
    here()->givePieces();
    if (level == 1) {
        hush(cartSound);
        travellingCamera->objects.pop_back();
        play(batSound, {.delay = 0.5f});
        move(bat, here()->batPlace->position(), 0.5f);
    }
    bat->hang();
}

void BatPiecesGame::batHit() { run(tumble(stops.at(level + 1))); }

/// Down it goes, and hangs at the next place before the view gets there.
Routine BatPiecesGame::tumble(Ref<StreetStop> next) {
    play(batHitSound, {.overlaps = true});
    bat->stopRoutines();  // it may still answer a touch
    bat->get<Collider>()->setOn(false);
    copyAt(hitEffect, bat->position());
    bat->act("hit");
    co_await seconds(0.6f);
    play(batFallSound);
    auto rocking = turnTo(bat, -90, 0.5f).ease(Ease::linear).loops(0, Loop::backAndForth);
    co_await move(bat, {bat->position().x, -10}, 2);
    hush(batFallSound);
    rocking.stop();
    bat->object().setTurn(0);
    bat->object().setPosition(next->batPlace->position());
    bat->act("hang");
}

void BatPiecesGame::end(Waiting ending) {
    Rect view = mainCamera()->view();
    if (!view.holds(endCircle->position())) endCircle->setPosition(view.middle());
    gameOver(ending);
}

/// The next piece, or the machine that waits for a tap.
HelpingHand::Move BatPiecesGame::nextMove() {
    auto machine = here()->thing;
    if (!machine || travellingCamera->isMoving) return {};
    if (machine->isReady) return {machine->objectPointer(), nullptr};
    for (auto& piece : here()->object().allBelow<StreetPiece>())
        if (!piece->isMoving && !piece->isDropped) return {piece->objectPointer(), machine->slots.at(piece->slotIndex)};
    return {};
}

}  // namespace bat_pieces
