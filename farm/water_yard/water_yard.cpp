#include "farm/water_yard/water_yard.h"

#include <sstream>

#include "engine/palette.h"
#include "engine/touch.h"
#include "farm/soaked.h"
#include "world/tint.h"
#include "world/world.h"

namespace water_yard {

void Cord::lateFrame() {
    auto above = object().parent();
    float scale = above ? above->scale().y : 1;
    object().setLocalScale({object().localScale().x, (to->position().y - position().y) / scale});
}

// ---- Water

Colour plainWater() { return colour("sky-dark"); }

void BucketWell::turnCrank() {
    constexpr float depths[]{0, 0.5f, 1, 0.5f}, way = 1.25f;
    if (turns == 0) rope->open(false);
    if (turns == 2) dip();
    turns = (turns + 1) % 4;
    motion::finishAll(crank);
    turnBy(crank, -360, 0.5f);
    motion::stopAll(&rope->object());
    moveLocal(rope, top - Vec2{0, way * depths[turns]}, 0.5f);
    scaleTo(rope, 1 - 0.45f * depths[turns], 0.5f);  // it goes into the depth
    if (turns == 2) World::soundFrom("splash", position());
    if (turns == 0) after(0.5f, &BucketWell::empty);
}

void BucketWell::dip() {
    auto bucket = rope->first();
    if (!bucket) return;
    if (auto vessel = bucket->get<Vessel>(); vessel->isEmpty()) vessel->fill(plainWater(), 10);
    if (auto sunk = shaft->content(); !sunk.empty()) sunk.back()->putInto(*bucket->spots().at(0));
}

/// Also if the child is already winding it down again.
void BucketWell::empty() {
    if (turns == 0) rope->open(true);
    if (auto bucket = rope->first()) bucket->dropLoad();
}

// ---- Weighing

ScalePan::ScalePan() {
    whenFull = WhenFull::refuses;
    pile = Pile::stays;
    pose = Pose::sit;
    size = 0.8f;
}

void ScalePan::frame() {
    float sum = 0;
    for (auto& thing : content()) sum += thing->wholeWeight();
    if (std::exchange(shown, sum) == sum) return;
    std::ostringstream text;  // without needless zeros
    text << sum;
    weightText->text = text.str();
}

void Pulley::started() {
    leftHeight = left->localPosition().y;
    rightHeight = right->localPosition().y;
}

void Pulley::frame() {
    float way = wheel->localTurn() * 0.01745329f * radius;
    left->setLocalPosition({left->localPosition().x, leftHeight - way});
    right->setLocalPosition({right->localPosition().x, rightHeight + way});
}

// ---- A cloud

constexpr float street = -2.6f;  // where the shadow and the rain of a cloud fall

Colour WhiteCloud::water() const { return get<Tint>()->colour; }

void WhiteCloud::started() {
    Movable::started();
    moved();
}

void WhiteCloud::frame() {
    for (auto& part : body) part->colour = water() == plainWater() ? Colour{} : mix(water(), Colour{}, 0.2f);
}

/// Its shadow stays on the street, however it is squashed.
void WhiteCloud::lateFrame() {
    shade->setShown(!isCarried() && !spot());
    shade->setPosition({position().x, street});
    shade->setDepth(World::depthAt(-1.3f));
    shade->get<Sprite>()->colour.a = mix(1.f, 0.3f, std::clamp((position().y + 1.5f) / 3, 0.f, 1.f));
}

void WhiteCloud::letRain(bool rains) {
    for (auto& drops : {rain, ripples}) {
        drops->tints = {water()};
        rains ? drops->play() : drops->stop();
    }
    rains ? World::loop("rain", object()) : World::endLoop("rain", object());
}

void WhiteCloud::rainInto() {
    rain->tints = {water()};
    rain->life = {0.06f, 0.1f};
    rain->play();
}

void WhiteCloud::pressed() {
    isHeld = true;
    letRain(true);
    Movable::pressed();
}

void WhiteCloud::dragged() {
    Movable::dragged();
    if (!isHeld) return;
    held += frameSeconds();
    setOwnSize(1 - 0.3f * held / lasts);
    rainOn();
    if (held > lasts) burst();
}

void WhiteCloud::released() {
    isHeld = false;
    letRain(false);
    Movable::released();
}

/// Down to the street, on all that drinks, and a puddle stays for a while.
void WhiteCloud::rainOn() {
    farm::Plant::rainFrom(position(), 1.4f);
    constexpr float pace = 7;
    float ground = std::min(street, position().y - 1.2f);
    ripples->setPosition({position().x, ground});
    float time = (position().y - ground) / pace;
    rain->life = {time * 0.95f, time * 1.05f};
    farm::Soaked::wetIn({{position().x - 1, ground}, {position().x + 1, position().y}}, water(), seat->first().get());
    if ((wet -= frameSeconds()) > 0) return;
    wet = 0.7f;
    auto pool = copyAt(puddle, {position().x + randomFloat(-0.9f, 0.9f), ground + randomFloat(-0.5f, 0.5f)});
    auto look = pool->get<Sprite>();
    look->colour = water();
    pool->setDepth(World::depthAt(-1));
    pool->setLocalScale(0.1f);
    motion::scaleTo(pool, randomFloat(0.7f, 1.1f), 0.8f);
    motion::fade(look, 0, 4).after(6).then([pool] { pool->destroy(); });
}

void WhiteCloud::burst() {
    isHeld = false;
    letRain(false);
    auto puff = copyAt(poof, position());
    puff->setDepth(World::depthAt(-5));
    for (auto& bits : puff->allBelow<Particles>(true)) bits->tints = {water()};
    World::soundFrom("pop", position());
    destroy();
}

float WhiteCloud::riderWeight() const {
    auto rider = seat->first();
    return rider ? rider->wholeWeight() : 0;
}

float WhiteCloud::restHeight() const {
    float weight = riderWeight();
    return weight == 0 ? 2.3f : weight <= 1 ? 1.9f : weight < 5 ? 0 : -1.5f;
}

/// As if it had been pushed: to the side a little, then to its height.
Routine WhiteCloud::missing(Vec2 speed) {
    Vec2 from = position();
    float to = std::clamp(from.x + speed.x, World::instance->from.x + 1.6f, World::instance->to.x - 1.6f);
    constexpr float length = 1;
    for (float time = 0; time < length; time += frameLength) {
        setPosition({mix(from.x, to, eased(Ease::quadOut, time / length)),
                     mix(from.y, restHeight(), eased(Ease::backOut, time / length))});
        co_await nextFrame();
    }
    setPosition({to, restHeight()});
    land();
}

bool WhiteCloud::fits(const Spot& spot) const { return dynamic_cast<const CloudMaker*>(&spot); }

/// However high it floats, it is above the middle of the street.
void WhiteCloud::moved() {
    if (!isCarried() && !isFalling() && !spot()) object().setDepth(World::depthAt(-1.9f));
}

/// Whoever is heavy sinks in until his feet come out below.
void WhiteCloud::loadChanged() {
    float weight = riderWeight();
    seat->object().setLocalPosition({0, weight < 3 ? 0.1f : weight < 5 ? -0.1f : -0.82f});
    if (!isCarried() && !spot() && !World::instance->isQuiet()) letGo();
}

CloudSeat::CloudSeat() {
    whenFull = WhenFull::pushesOut;
    pile = Pile::falls;
    pose = Pose::sit;
    size = 0.9f;
}

bool CloudSeat::wants(const Movable& thing) const {
    auto cloud = holder();
    return cloud && !cloud->spot() && !cloud->isCarried() && Spot::wants(thing);
}

// ---- The cloud maker

CloudMaker::CloudMaker() {
    takes = "WhiteCloud, bucket, Food";
    whenFull = WhenFull::refuses;
}

/// It opens its mouth for whatever the child brings.
void CloudMaker::frame() {
    if (std::exchange(shown, drinks()) != drinks()) showLevel();
    auto thing = Movable::inFinger();
    bool wasHungry = std::exchange(isHungry, thing && wants(*thing));
    if (isHungry != wasHungry) animator->setFlag("hungry", isHungry);
}

static Ref<Vessel> asBucket(const Movable& thing) { return thing.object().tag == "bucket" ? thing.get<Vessel>() : nullptr; }

static bool isEmptyBucket(const Movable& thing) {
    auto bucket = asBucket(thing);
    return bucket && bucket->isEmpty();
}

bool CloudMaker::wants(const Movable& thing) const {
    return drinks() < static_cast<int>(lamps.size()) && !isEmptyBucket(thing) && Spot::wants(thing);
}

void CloudMaker::refused(Movable& thing) {
    animator->play("no");
    if (isEmptyBucket(thing)) pushOut(thing);
}

void CloudMaker::came(Movable& thing) {
    if (!World::instance->isQuiet()) run(drink(&thing));
}

void CloudMaker::setAtWork(bool works) {
    isAtWork = works;
    open(isOpen);
    animator->setFlag("ready", !works && drinks() > 0);
}

void CloudMaker::showLevel() {
    for (int i = 0; i < static_cast<int>(lamps.size()); i++) lamps[i]->colour = colour(i < drinks() ? "sun-mid" : "deep-mid");
    animator->setFlag("ready", !isAtWork && drinks() > 0);
    if (drinks() > 0 && wish->isShown()) scaleTo(wish, 0, 0.2f).then([this] { wish->hide(); });
    if (drinks() == 0 && !wish->isShown()) {
        wish->show();
        wish->setLocalScale(0.1f);
        scaleTo(wish, 1, 0.4f).ease(Ease::backOut);
    }
}

Colour CloudMaker::waterIn(const Movable& thing) const {
    if (auto vessel = thing.get<Vessel>()) return vessel->colour;
    auto tint = thing.get<Tint>();
    return tint ? tint->colour : plainWater();
}

Routine CloudMaker::drink(Ref<Movable> thing) {
    setAtWork(true);
    thing->dropLoad();
    animator->play("drink");
    World::soundFrom("gulp", position());
    auto bucket = asBucket(*thing);
    auto cloud = thing->get<WhiteCloud>();
    Colour before = tank->colour, after = waterIn(*thing);
    float level = tank->level;
    if (bucket) {
        moveLocal(thing, {-1 - turned(bucket->mouth, 80).x, 0}, 0.25f);  // jugs are taller
        bucket->run(bucket->tip({}));
    } else {
        thing->object().setLocalPosition({-object().localPosition().x, cloud ? 0.5f : 0});  // over its mouth
        scaleTo(thing, 0, cloud ? 2.8f : 0.6f).ease(Ease::linear);
    }
    if (cloud) cloud->rainInto();
    co_await number(0, 1, 3, [this, before, after, level](float share) {
        tank->level = level;
        tank->fill(mix(before, after, std::min(1.f, share * 2)), perDrink * share);
    });
    setAtWork(false);
    if (!thing) co_return;
    bucket ? pushOut(*thing) : thing->destroy();
}

void CloudMaker::makeCloud() {
    if (isAtWork || first()) return;
    if (drinks() > 0) return void(run(blow()));
    animator->play("no");
    punchScale(wish, Vec2{0.15f, 0.15f}, 0.5f);
}

float CloudMaker::wayOut() const {
    float widest = 0, best = 0;
    for (float way : {-1.5f, 3.f, -4.8f, 6.2f, -8.f}) {
        float room = 99;
        for (auto& other : findAll<WhiteCloud>())
            if (other->position() != hole->position())
                room = std::min(room, std::abs(other->position().x - hole->position().x - way));
        if (room > widest + 0.1f) widest = room, best = way;
        if (room > 3) break;
    }
    return best + randomFloat(-0.2f, 0.2f);
}

Routine CloudMaker::blow() {
    setAtWork(true);
    animator->play("blow");
    World::soundFrom("bubbles-rise", position());
    number(tank->level, tank->level - perDrink, 3, [this](float level) { tank->pour(tank->level - level); });
    co_await seconds(4.2f);
    auto fresh = copyAt(cloud, hole->position())->get<WhiteCloud>();
    fresh->get<Tint>()->take(tank->colour);
    clouds.add(fresh);
    fresh->letGo({wayOut(), 0});
    fresh->object().setLocalScale(0.2f);
    scaleTo(fresh, 1, 0.8f).ease(Ease::backOut);
    World::soundFrom("inflate", position());
    setAtWork(false);
}

}  // namespace water_yard
