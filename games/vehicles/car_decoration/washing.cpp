#include "games/vehicles/car_decoration/washing.h"

#include "core/sound_manager/sound_manager.h"
#include "engine/collider.h"
#include "engine/interface/button.h"
#include "engine/touch.h"
#include "games/vehicles/car_decoration/car_decoration.h"
#include "games/vehicles/car_decoration/painting.h"

namespace car_decoration {

namespace {
WashStation& wash() { return *WashStation::instance; }
}  // namespace

// ---- Any tool

void WashTool::pressed() {
    isHeld = true;
    offset = position() - touchingFinger().position();
    motion::stopAll(this);
    if (effect) effect->show();
    play(sound, {.loops = true});
}

void WashTool::dragged() {
    constexpr float right = 6, top = 4.4f, bottom = -2.6f;
    if (!isHeld) return;
    Vec2 place = touchingFinger().position() + offset;
    float middle = wash().carPlace.x;
    setPosition({std::clamp(place.x, middle - right, middle + right), std::clamp(place.y, bottom, top)});
    work();
}

void WashTool::released() {
    if (!std::exchange(isHeld, false)) return;
    if (effect) effect->hide();
    hush(sound);
    letGo();
}

void WashTool::frame() {
    constexpr float speed = 10;
    Vec2 way = startPlace - position();
    if (isHeld || way == Vec2{}) return;
    float step = speed * frameLength;
    setPosition(way.length() <= step ? startPlace : position() + way * (step / way.length()));
}

void WashTool::disabled() {
    isHeld = false;
    if (effect) effect->hide();
    hush(sound);
    setPosition(startPlace);
}

// ---- Dust

void Duster::pressed() {
    WashTool::pressed();
    wash().dustArea->rubWith(this);
}

void Duster::letGo() { wash().dustArea->rubWith(nullptr); }

// ---- Soap

void SoapSponge::work() {
    constexpr size_t most = 99;
    constexpr float apart = 0.3f, closer = 0.97f;
    auto& bubbles = wash().foam->children();
    auto& car = *wash().car;
    Vec2 place = position() + Vec2{randomFloat(-0.7f, 0.7f), randomFloat(-0.6f, 0.6f)};
    if (bubbles.size() > most || (!car.isOnBody(place, {0.3f, 0.3f}) && car.wayToWheel(place) > 0)) return;
    room *= closer;
    if (std::ranges::any_of(bubbles, [&](Object* one) { return distance(one->position(), place) < room; })) return;
    room = apart;
    auto bubble = copyAt(wash().soapBubble, place, wash().foam);
    bubble->setLocalScale(0.1f);
    scaleTo(bubble, randomFloat(0.4f, 0.75f), 0.25f).ease(Ease::backOut);
    if (bubbles.size() > most) wash().soaped();
}

// ---- Water

void Shower::pressed() {
    wash().putToolAway();
    WashTool::pressed();
    wash().drops->show();
    wash().drops->play();
    fade(wash().dustArea->get<Sprite>(), 0, 0.5f);  // what the duster has left
}

void Shower::comeDown() {
    constexpr float above = 5;
    show();
    play(wash().appearSound);
    setPosition(startPlace + Vec2{0, above});
    fill = 0;
}

void Shower::work() {
    constexpr float reach = 1, sink = 0.5f, time = 0.8f;
    for (Ref<Object> one : std::vector(wash().foam->children())) {
        if (std::abs(one->position().x - position().x) > reach) continue;
        one->setParent(wash().car);  // it is no foam any more
        moveBy(one, {0, -sink}, time);
        fade(one->get<Sprite>(), 0, time).then([one] { one->destroy(); });
    }
    if (wash().foam->children().empty()) wash().rinsed();
}

/// The car rocks on the water.
void Shower::frame() {
    constexpr float filling = 0.4f, draining = 0.5f, height = 4.3f, half = 0.5f, floating = 0.55f, lift = 0.7f, rocking = 5,
                    beat = 2.2f;
    WashTool::frame();
    fill = std::clamp(fill + (isHeld ? filling : -draining) * frameLength, 0.f, 1.f);
    if (fill > 0 && !water->isShown()) play(waterSound, {.loops = true});
    if (fill == 0 && water->isShown()) hush(waterSound);
    block(fill > half);
    water->setShown(fill > 0);
    water->setLocalPosition({0, height * fill});
    time += frameLength;
    float high = std::max(0.f, fill - floating) / (1 - floating);
    wash().car->setPosition(wash().carPlace + Vec2{0, lift * high});
    wash().car->object().setLocalTurn(rocking * high * std::sin(time * beat));
}

void Shower::block(bool isHigh) {
    if (std::exchange(isBlocking, isHigh) == isHigh) return;
    auto& workshop = *CarDecorationGame::instance;
    isHigh ? workshop.closeWayOn() : workshop.openWayOn();
}

/// The water runs off, and the car stands again.
void Shower::disabled() {
    constexpr float quick = 0.3f;
    WashTool::disabled();
    if (std::exchange(fill, 0) == 0 || !WashStation::instance) return;
    hush(waterSound);
    block(false);
    wash().moveLocal(water, {}, quick).then([surface = water] { surface->hide(); });
    wash().move(wash().car, wash().carPlace, quick);
    wash().turnTo(wash().car, 0, quick);
}

// ---- Dryer and cloth

void Dryer::pressed() {
    WashTool::pressed();
    wash().drops->stop();
}

void Dryer::work() {
    constexpr float enough = 3;
    if (!motion::isAnyRunning(this)) shakeTurn(this, 3, 0.4f);
    if (driedFor >= enough) return;
    driedFor += frameLength;
    if (driedFor >= enough) wash().unlockNextTool();
}

void PolishingCloth::enabled() {
    rubbed = 0;
    setSize(1);
    get<Sprite>()->picture = wipes.at(0);
}

void PolishingCloth::work() {
    constexpr float each = 0.8f, smallest = 0.5f, shrinking = 0.15f;
    if (!wash().car->isOnBody(position(), {1, 1})) return;
    rubbed += frameLength;
    size_t last = wipes.size() - 1;
    get<Sprite>()->picture = wipes.at(std::min(last, static_cast<size_t>(rubbed / each)));
    float worn = std::max(0.f, rubbed - each * static_cast<float>(last));
    setSize(std::max(smallest, 1 - shrinking * worn));
}

/// For the finger it stays as large as it was.
void PolishingCloth::setSize(float size) {
    constexpr float grip = 1.1f;
    object().setLocalScale(size);
    get<Circle>()->radius = grip / size;
}

/// The car shines, however little was rubbed.
void PolishingCloth::letGo() {
    if (!wash().isComplete && !isTouchLost()) wash().polished();
}

// ---- Step by step

void WashStation::soil(Ref<DecoratedCar> on) {
    show();
    Rect box = on->colouringArea->box();
    Texture pixels = on->colouringArea->picture.texture(), tile = tileOf(dust, 200);
    for (int y = 0; y < pixels.height(); y++)
        for (int x = 0; x < pixels.width(); x++) {
            Pixel there = tile.at(x % tile.width(), y % tile.height());
            there.a = static_cast<uint8_t>(there.a * pixels.at(x, y).a / 255);
            pixels.set(x, y, there);
        }
    if (!dustArea) {
        auto layer = createObject("Dust", Ref<Object>(on));
        layer->setIndex(on->object().child("Body")->index() + 1);
        auto sprite = layer->add<Sprite>();
        sprite->layer = on->colouringArea->layer;
        sprite->picture = Picture::from(pixels, box);
        auto area = layer->add<Box>();
        area->size = box.size();
        area->offset = box.middle();
        dustArea = layer->add<DustArea>();
        dustArea->eraserSize = 42;
        dustArea->onClean.listen(this, &WashStation::unlockNextTool);
        foam = createObject("Foam", Ref<Object>(on));
    }
    dustArea->lie(pixels);
    dustArea->show();
    dustArea->get<Sprite>()->colour.a = 0;
    fade(dustArea->get<Sprite>(), 1, 1);
}

void WashStation::arrived() {
    carPlace = car->position();
    step = 0;
    isSoapDone = isRinsed = isComplete = false;
    washTools.at(2)->get<Dryer>()->driedFor = 0;
    for (size_t i = 1; i < toolButtons.size(); i++) lock(toolButtons[i], true);
}

void WashStation::departing() {
    putToolAway();
    shower->hide();
    clean();
}

void WashStation::clean() {
    fade(dustArea->get<Sprite>(), 0, 0.5f).then([this] { dustArea->hide(); });
    for (Object* bubble : foam->children()) bubble->destroy();
    drops->hide();
}

void WashStation::takeTool(int id) {
    if (!isPlayable) return;
    putToolAway();
    currentTool = washTools.at(id);
    currentTool->show();
    punchScale(currentTool, {0.3f, 0.3f}, 0.4f);
    CarDecorationGame::instance->help->hurry();
}

void WashStation::pullTool(int id) {
    if (!isPlayable) return;
    takeTool(id);
    currentTool->setPosition(touchingFinger().position());
    handTouchTo(Ref<Object>(currentTool));
    currentTool->pressed();
}

void WashStation::putToolAway() {
    if (currentTool) currentTool->hide();
    currentTool = nullptr;
}

Ref<WashTool> WashStation::wantedTool() const {
    bool isRinsing = step == 1 && isSoapDone;
    return isRinsing ? shower : washTools.at(step);
}

HelpingHand::Move WashStation::nextMove() {
    if (isComplete) return {};
    auto tool = wantedTool();
    if (tool != currentTool && tool != shower) return {toolButtons.at(step)};
    auto& body = *PaintStation::instance->colouringArea->get<Collider>();
    switch (step) {
        case 0:
            return {tool, spot.at(dustArea->barestPlace())};
        case 1: {
            auto& bubbles = foam->children();
            if (tool == shower)
                return {tool, bubbles.empty() ? spot.at(body.bounds().middle()) : spot.at(bubbles[0]->position())};
            return {tool, spot.on(body, bubbles, [this](Vec2 place) { return car->isOnBody(place, {0.5f, 0.5f}); })};
        }
        default:
            return {tool, spot.at(body.bounds().middle())};
    }
}

void WashStation::lock(Ref<Object> button, bool isLocked) {
    button->get<Button>()->setOn(!isLocked);
    button->child("Tool")->get<Sprite>()->colour.a = isLocked ? 0.35f : 1;
}

void WashStation::unlockNextTool() {
    auto next = toolButtons.at(++step);
    lock(next, false);
    shake(next, {0.15f, 0.15f}, 0.4f);
    playRight();
    enjoy();
}

void WashStation::soaped() {
    if (std::exchange(isSoapDone, true)) return;
    playRight();
    shower->comeDown();
    CarDecorationGame::instance->help->hurry();
}

void WashStation::rinsed() {
    if (std::exchange(isRinsed, true)) return;
    unlockNextTool();
}

void WashStation::polished() {
    isComplete = true;
    play(shineSound);
    copyAt(objectTemplate("core/effects/success"), car->position() + Vec2{0, 1.5f});
    copyAt(objectTemplate("core/effects/confetti"), car->position() + Vec2{0, 8});
    enjoy();
    CarDecorationGame::instance->carIsClean();
}

}  // namespace car_decoration
