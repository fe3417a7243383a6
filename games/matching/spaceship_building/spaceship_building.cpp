#include "games/matching/spaceship_building/spaceship_building.h"

#include "core/drag/onlooker.h"
#include "core/effects/passing_stars.h"
#include "core/helpers/draw.h"
#include "core/scene_components/screen.h"
#include "core/sound_manager/sound_manager.h"

namespace spaceship_building {

constexpr int partsAtOnce = 3, shapesOnShip = 3;
constexpr float oneByOne = 0.25f, fallsApart = 1.1f;

namespace {
SpaceshipBuildingGame& game() { return *SpaceshipBuildingGame::instance; }
}  // namespace

// ---- What the child carries

bool Part::fits(const PartPlace& place) const {
    auto own = get<Sprite>(), wanted = place.get<Sprite>();
    return wanted->picture == own->picture && wanted->colour == own->colour;
}

void Part::placed(Ref<PartPlace> place) {
    play(game().yaySound);
    place->fill();
    hide();
    scaleTo(bubble, 0, 0.15f);
    game().rightMove(kind);
}

void Part::pressed() {
    Drag::pressed();
    if (isDragged && kind == Type::shipPart) scaleTo(this, {object().localScale().x < 0 ? -1.f : 1.f, 1}, 0.15f);
}

void Part::frame() {
    constexpr float beside = 0.1f;
    if (bubble) homePlace = bubble->position();
    if (get<Collider>()->isOn() && !liftOf(object()) && distance(position(), homePlace) > beside)
        glideHome();  // the screen has another shape now
    Drag::frame();
}

void Part::arrivedHome() {
    Drag::arrivedHome();
    if (auto small = get<WaitingSize>()) small->fitBubble();
}

void WaitingSize::started() {
    fitBubble();
    onNewShape.listen(this, [this] {
        if (!get<Part>()->isDragged) fitBubble();
    });
}

void WaitingSize::fitBubble() {
    constexpr float widest = 2.15f;
    Vec2 size = get<Sprite>()->picture.size();
    float room = widest / object().parent()->scale().y, share = std::min(1.f, room / std::max(size.x, size.y));
    get<Box>()->size = Vec2{std::max(size.x, room / share), std::max(size.y, room / share)};
    scaleTo(this, {std::copysign(share, object().localScale().x), share}, 0.2f);
}

// ---- The places on a ship

constexpr float easyToHit = 1.5f;

void PartPlace::created() {
    scaleAdd.x = std::copysign(scaleAdd.x, object().localScale().x);
    if (plan) {
        auto picture = get<Sprite>();
        picture->setOn(false);
        Vec2 size = picture->picture.size() * 0.8f;
        object().add<Box>()->size = Vec2{std::max(size.x, easyToHit), std::max(size.y, easyToHit)};
        trimmed = copyAt(game().trim, position(), objectPointer());
        trimmed->get<Sprite>()->picture = trim;
        planned = copyAt(game().plan, position(), objectPointer());
        planned->get<Sprite>()->picture = plan;
    }
    Drop::created();
}

Ref<Part> PartPlace::makePart(Ref<Object> stage) {
    auto part = copyAt(game().part, position(), stage);
    part->setLocalScale({object().localScale().x, 1});
    part->get<Sprite>()->picture = get<Sprite>()->picture;
    part->get<ColourFollower>()->followed = get<Sprite>();
    part->child(0)->get<Sprite>()->picture = trim;
    return part->get<Part>();
}

void PartPlace::fill() {
    motion::stopAll(this);
    object().setLocalScale(defaultScale);
    get<Sprite>()->setOn(true);
    if (planned) {
        trimmed->show();
        planned->hide();
        object().add<BuiltPart>();
    } else
        object().child(0)->hide();  // its glow
    remove();
}

void BuiltPart::pressed() {
    motion::finishAll(this);
    punchScale(this, {0.08f, 0.08f}, 0.4f);
    play(AudioClip("boing-small"), {.overlaps = true});
}

// ---- A ship

void Spaceship::started() {
    for (auto& place : ship->allBelow<PartPlace>()) {
        places.push_back(place->get<Sprite>());
        parts.push_back(place->makePart(objectPointer()));
    }
    shuffle(parts);
    dye();
}

/// All in one colour and three different shapes, or every part in its own and one shape three times.
void Spaceship::dye() {
    auto colours = game().colours;
    shuffle(colours);
    auto kinds = draw(static_cast<int>(game().shapePictures.size()), shapesOnShip);
    auto passengers = draw(static_cast<int>(game().passengers.size()), shapesOnShip);
    bool isSame = std::exchange(game().isSameColour, !game().isSameColour);
    for (size_t i = 0; i < places.size(); i++) places[i]->colour = colours.at(isSame ? 0 : i);
    for (int i = 0; i < shapesOnShip; i++) {
        int kind = kinds[isSame ? i : 0];
        auto& hole = holes.at(i);
        hole->object().child(0)->get<Sprite>()->picture = game().hollowPictures.at(kind);
        for (auto& window : {hole, shapes.at(i)}) {
            window->picture = game().shapePictures[kind];
            window->colour = hole->object().parent()->get<Sprite>()->colour;
            window->object().child("Rim")->get<Sprite>()->picture = game().shapePictures[kind];
            window->object().child("Passenger")->get<Sprite>()->picture = game().passengers[passengers[i]];
        }
    }
}

void Spaceship::fallApart() {
    play(game().crackSound, {.overlaps = true});
    for (auto& place : ship->allBelow<PartPlace>()) place->showPlan();
    for (size_t i = 0; i < parts.size(); i++) {
        turnBy(parts[i], i % 2 ? 360.f : -360.f, fallsApart);
        move(parts[i], {24, parts[i]->position().y}, fallsApart).ease(Ease::quadIn).then([part = parts[i]] {
            part->get<WaitingSize>()->setOn(true);
        });
    }
}

void Spaceship::flyIn(Ref<Part> item, int slot, float delay) {
    item->bubble = game().voyage->tray->child(slot);
    move(item, item->bubble->position(), 0.5f)
        .after(delay)
        .onStart([this, item] {
            play(game().partSound, {.overlaps = true});
            scaleTo(item->bubble, 1, 0.5f).ease(Ease::backOut);
        })
        .then([item] { item->get<Collider>()->setOn(true); });
}

void Spaceship::bringFirst() { bring(0, partsAtOnce); }

void Spaceship::bringOthers() { bring(partsAtOnce, parts.size()); }

void Spaceship::bring(size_t from, size_t to) {
    for (size_t i = from; i < to; i++) flyIn(parts.at(i), static_cast<int>(i - from), static_cast<float>(i - from) * oneByOne);
}

void Spaceship::bringShapes() {
    scaleTo(builder->child(1), 0, 0.5f);
    for (int i = 0; i < shapesOnShip; i++) {
        Ref<Object> hole = holes[i];
        shapes[i]->show();
        hole->show();
        Vec2 size = hole->localScale();
        hole->setLocalScale(0);
        scaleTo(hole, size, 0.5f).after(static_cast<float>(i) * oneByOne).ease(Ease::backOut).onStart([] {
            play(game().boingSound, {.overlaps = true});
        });
        flyIn(shapes[i]->get<Part>(), i, static_cast<float>(i) * oneByOne + 0.6f);
    }
}

Routine Spaceship::takeOff() {
    if (!isQuiet) play(game().engineSound, {.loops = true});
    ship->get<Animator>()->setOn(true);
    co_await seconds(1.5f);
    hush(game().engineSound);
    for (float x : {-1.4f, 0.f, 1.4f}) copyAt(objectTemplate("core/effects/puff"), ship->position() + Vec2{x, -2.4f});
    play(game().startSound);
    co_await move(ship, leavesTo, 1.3f).ease(Ease::quadIn);
}

// ---- The journey

void Voyage::started() {
    play(game().helloSound);
    onNewShape.listen(this, [this] {
        if (!isSideways || isGoingHome) return;
        motion::stopAll(builder);
        move(builder, {besideShip(), builder->position().y}, 0.5f);
    });
    run(travelTo(0));
}

/// Where the builder stands on this screen, if the journey goes sideways.
float Voyage::besideShip() { return isLongScreen() ? -6 : -5.21f; }

/// There the ship rattles and falls apart.
Routine Voyage::travelTo(int stop) {
    auto ship = ships.at(stop);
    get<PassingStars>()->begin();  // until there is something to build
    Vec2 place = builder->position();
    move(builder, isSideways ? Vec2{besideShip(), place.y} : Vec2{place.x, -2}, 0.8f).ease(Ease::backOut);
    co_await moveBy(way, isSideways ? Vec2{-70, 0} : Vec2{0, -24}, stop == 0 ? 2.6f : 2.2f).ease(Ease::quadInOut);
    play(game().rattleSound, {.overlaps = true});
    tray->show();
    for (Object* empty : tray->children()) empty->setLocalScale(0);
    for (int i = 0; i < 3; i++) {
        co_await moveBy(ship, {1, 0}, 0.1f).ease(Ease::linear);
        co_await moveBy(ship, {-1, 0}, 0.1f).ease(Ease::linear);
    }
    hush(game().rattleSound);
    ship->fallApart();
    play(game().thoughtSound, {.overlaps = true});
    scaleTo(builder->child(1), 1, 0.5f).ease(Ease::backOut);
    co_await seconds(fallsApart);
    get<PassingStars>()->end();
    ship->bringFirst();
    co_await seconds(3);
    game().showFirstMove();
}

Routine Voyage::flyHome() {
    isGoingHome = true;
    // Upwards no higher than it is seen whole, beside the back button.
    co_await moveBy(builder, isSideways ? Vec2{20, 0} : Vec2{2, 2.5f}, 2);
}

// ---- The game

void SpaceshipBuildingGame::started() {
    beginGame();
    Drag::onRefused.listen(this, [this](Ref<Object>) { play(noSound); });
    isSameColour = randomInt(0, 2) == 1;
    voyage = randomOf(voyages);
    ship().show();
    voyage->show();
}

void SpaceshipBuildingGame::showFirstMove() {
    if (roundCount == 0 && placed == 0) showNextMove();  // else the child was quicker
}

void SpaceshipBuildingGame::rightMove(Part::Type kind) {
    hideHint();
    placed++;
    if (kind == Part::Type::shape) {
        if (placed == shapesOnShip) run(finishShip());
    } else if (placed == partsAtOnce)
        ship().bringOthers();
    else if (placed == static_cast<int>(ship().parts.size())) {
        placed = 0;
        ship().bringShapes();
    }
}

Routine SpaceshipBuildingGame::finishShip() {
    placed = 0;
    cheerAll();
    voyage->tray->hide();
    co_await ship().takeOff();
    ship().hide();
    if (roundCount + 1 == gameRound) {
        play(cheerSound);
        gameOver({voyage->builder}, voyage->flyHome());
        co_return;
    }
    roundCount++;
    ship().show();
    voyage->run(voyage->travelTo(roundCount));
}

}  // namespace spaceship_building
