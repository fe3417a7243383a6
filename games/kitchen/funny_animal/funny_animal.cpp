#include "games/kitchen/funny_animal/funny_animal.h"

#include <algorithm>
#include <cmath>

#include "core/back/back_key.h"
#include "core/helpers/centred.h"
#include "core/helpers/small_hands.h"
#include "core/sound_manager/sound_manager.h"
#include "engine/camera.h"
#include "engine/figure.h"
#include "engine/touch.h"

namespace funny_animal {

namespace {
auto& game() { return *FunnyAnimalGame::instance; }
constexpr float drawerDown = 0, drawerUp = 11;
constexpr Vec2 onStump{-0.2f, -4.1f};
}  // namespace

// ---- The animal

void ThingSpot::wear(const Picture& thing) {
    auto sprite = get<Sprite>();
    sprite->picture = thing;
    isAwaiting = false;
    float scale = scaleFor(thing, size);
    object().setLocalScale(scale * 0.4f);
    scaleTo(this, scale, 0.4f).ease(Ease::backOut);
    if (!replaces.empty()) object().getAbove<Figure>()->takeOff(replaces);
}

void AnimalBody::laugh() {
    get<Animator>()->playAnew("laughing");
    play(voice);
}

void AnimalBody::pressed() { laugh(); }

Ref<ThingSpot> AnimalBody::nextSpot(ThingKind kind) const {
    Ref<ThingSpot> next;
    for (auto& spot : spots())
        if (spot->kind == kind && (!next || !next->isFree())) next = spot;
    return next;
}

// ---- Things

void CarriedThing::take(ThingKind type, const Picture& picture) {
    constexpr float carried = 1.5f;
    kind = type;
    auto sprite = object().child(0)->get<Sprite>();
    sprite->picture = picture;
    sprite->object().setLocalScale(scaleFor(picture, carried));
    pressed();
    game().animal()->get<Animator>()->play("waiting");
    game().showRings(true, type);
}

void CarriedThing::fit(ThingSpot& spot) {
    spot.wear(object().child(0)->get<Sprite>()->picture);
    accept();
    play(AudioClip("face-pop"));
    game().hasFitted = true;
    spot.object().getAbove<Animator>()->play("surprise");
    destroy();
}

/// Those who watch can wear it, too.
Ref<ThingSpot> CarriedThing::nearestSpot() const {
    Ref<ThingSpot> nearest;
    for (auto& collider : collidersInBox(position(), {1.1f, 1.1f}))
        if (auto spot = collider->get<ThingSpot>(); spot && spot->kind == kind)
            if (!nearest || distance(spot->position(), position()) < distance(nearest->position(), position())) nearest = spot;
    return nearest;
}

void CarriedThing::released() {
    if (!isDragged) return;
    game().showRings(false, kind);
    game().animal()->get<Animator>()->play("idle");
    if (isOnlyTapped()) {
        letTakeNoMore();
        auto spot = game().animal()->nextSpot(kind);
        spot->isAwaiting = true;
        jump(this, spot->position(), 1, 1, 0.4f).then([this, spot] { fit(*spot); });
    } else if (auto spot = nearestSpot(); spot && !isTouchLost()) {
        fit(*spot);
    } else {
        fall();
    }
    endHold();
}

void CarriedThing::fall() {
    letTakeNoMore();
    onRefused(this);
    play(AudioClip("slide-whistle-down"));
    moveBy(this, {0, 1}, 0.1f).then([this] { moveBy(this, {0, -11}, 1.2f).ease(Ease::quadIn).then([this] { destroy(); }); });
    turnBy(this, randomInt(0, 2) ? 200.f : -200.f, 1.3f);
}

void ThingOffer::offer(ThingKind type, const Picture& picture, float delay) {
    constexpr float shown = 1.25f, above = 3;
    kind = type;
    auto sprite = object().child(0)->get<Sprite>();
    motion::stopAll(sprite);
    sprite->picture = picture;
    sprite->object().setLocalScale(scaleFor(picture, shown));
    sprite->object().setLocalPosition({0, above});
    sprite->colour.a = 0;
    fade(sprite, 1, 0.15f).after(delay + 0.15f);
    moveLocal(sprite, {}, 0.5f).ease(Ease::bounceOut).after(delay);
}

/// The finger goes on with a copy.
void ThingOffer::pressed() {
    playClick();
    auto sprite = object().child(0)->get<Sprite>();
    punchScale(sprite, {0.2f, 0.2f}, 0.3f);
    auto thing = copyAt(game().thingTemplate, touchingFinger().position())->get<CarriedThing>();
    thing->take(kind, sprite->picture);
    handTouchTo(thing);
}

// ---- The lever

/// Now and then it waves, so that somebody pulls it.
void Lever::started() {
    object().setLocalTurn(maxAngle);
    every(10, 10, [this] {
        if (!isHeld && !HelpingHand::isBehindPage(object())) springBack();
    });
}

float Lever::fingerAngle() const { return (touchingFinger().position() - position()).angle(); }

void Lever::pressed() {
    game().hasPulled = true;
    isHeld = true;
    motion::stopAll(this);
    startAngle = fingerAngle() - object().localTurn();
}

void Lever::dragged() {
    if (!isHeld) return;
    float angle = std::remainder(fingerAngle() - startAngle, 360.f);
    object().setLocalTurn(std::clamp(angle, minAngle, maxAngle));
}

void Lever::released() {
    if (!std::exchange(isHeld, false)) return;
    springBack();
    if (!isTouchLost()) onPull();
}

void Lever::springBack() {
    play(AudioClip("lever-clack"));
    turnTo(this, minAngle, 0.12f).then([this] { turnTo(this, maxAngle, 0.4f).ease(Ease::backOut); });
}

// ---- The drawer

void FunnyAnimalGame::started() {
    beginGame();
    buttons->hide();
    nextThings();
    picked = randomOf(animals);  // stands there until the child chooses
    openDrawer();
}

Ref<AnimalBody> FunnyAnimalGame::animal() const { return standing ? standing->getBelow<AnimalBody>() : nullptr; }

void FunnyAnimalGame::openDrawer() {
    if (isDrawerGliding) return;
    isDrawerGliding = isDrawerOpen = true;
    play(AudioClip("slide-in"));
    drawer->show();
    buttons->hide();
    fade(drawer->child("Behind")->get<Visual>(), 0.7f, 0.6f);
    showPicked();
    moveLocal(drawer->child(0), {0, drawerDown}, 1).ease(Ease::backOut).then([this] { isDrawerGliding = false; });
}

void FunnyAnimalGame::pickAnimal(int animal) {
    if (isDrawerGliding) return;
    picked = animals.at(animal);
    hasChosen = true;
    showPicked();
    pickedPlace->getBelow<AnimalBody>()->laugh();
    help->hurry();
}

/// As it is now, with all that it wears.
void FunnyAnimalGame::showPicked() {
    for (Object* former : pickedPlace->children()) former->destroy();
    auto preview = copy(picked, pickedPlace);
    preview->show();
    preview->setLocalPosition({});
    preview->setLocalScale(0.48f);
    moveToLayer(preview, Layer("layerondrag"));
    shiftOrder(preview, 100);
    punchScale(preview, {0.08f, 0.1f}, 0.5f);
}

void FunnyAnimalGame::closeDrawer() {
    if (isDrawerGliding) return drawer->get<PopUp>()->stay();
    if (standing != picked) {
        stepForward(picked);  // first, so that its place is free
        if (standing) stepAside(standing);
    }
    standing = picked;
    isDrawerGliding = true;
    play(AudioClip("slide-out"));
    fade(drawer->child("Behind")->get<Visual>(), 0, 1);
    moveLocal(drawer->child(0), {0, drawerUp}, 1).ease(Ease::backIn).then([this] {
        isDrawerGliding = isDrawerOpen = false;
        drawer->hide();
        buttons->show();
        animal()->get<Animator>()->play("hello");
        help->hurry();
    });
}

/// Whoever was on the stump stays and watches, with the face that the child has made. Who would be cut by the screen's edge hops
/// out of view and comes back when it is chosen: a tablet has room for two.
void FunnyAnimalGame::stepAside(Ref<Object> one) {
    struct Place {
        Vec2 foot;
        float size;
    };
    constexpr Place places[] = {{{-7.6f, -3}, 0.4f}, {{7.6f, -3}, 0.4f},       {{8.7f, -2.5f}, 0.4f},  {{-9.1f, -2.7f}, 0.4f},
                                {{9.8f, -3}, 0.4f},  {{-3.65f, -2.5f}, 0.41f}, {{3.25f, -2.5f}, 0.41f}};
    constexpr float halfWide = 1.25f;  // with the tail
    float edge = mainCamera()->view().max.x;
    auto isWhole = [&](size_t place) { return std::abs(places[place].foot.x) <= edge - halfWide; };
    size_t free = 0;
    while (free < watching.size() && (watching[free] || !isWhole(free))) free++;
    bool hasRoom = free < watching.size();
    if (!hasRoom) free = std::ranges::find(watching, Ref<Object>()) - watching.begin();
    watching[free] = one;
    Place place = places[free];
    if (!hasRoom) place.foot.x = std::copysign(edge + 2 * halfWide, place.foot.x);
    scaleTo(one, place.size, 0.8f);
    jump(one, place.foot, 1.2f, 2, 0.8f);
}

void FunnyAnimalGame::stepForward(Ref<Object> one) {
    one->show();
    auto seat = std::ranges::find(watching, one);
    if (seat == watching.end()) return;
    *seat = nullptr;
    motion::stopAll(one);
    scaleTo(one, 1, 0.8f);
    jump(one, onStump, 1.2f, 2, 0.8f);
}

// ---- What it does

void FunnyAnimalGame::laugh() { animal()->laugh(); }

void FunnyAnimalGame::showRings(bool shown, ThingKind kind) {
    for (auto& spot : animal()->spots())
        if (spot->kind == kind) spot->ring->setShown(shown);
}

/// Two round things and two long ones.
void FunnyAnimalGame::nextThings() {
    page++;
    for (size_t i = 0; i < offers.size(); i++) {
        auto& things = i % 2 ? longThings : roundThings;
        size_t which = (page * offers.size() / 2 + i / 2) % things.size();
        offers[i]->offer(i % 2 ? ThingKind::square : ThingKind::circle, things[which],
                         0.1f * static_cast<float>(offers.size() - i));
    }
    play(AudioClip("things-tumble"), {.delay = 0.25f});
}

void FunnyAnimalGame::askToReset() { question->show(); }
void FunnyAnimalGame::keepAnimal() { question->hide(); }

void FunnyAnimalGame::resetAnimal() {
    question->hide();
    run(resetBehindLeaves());
}

Routine FunnyAnimalGame::resetBehindLeaves() {
    curtain->show();
    curtain->get<Animator>()->play("flutter");
    play(AudioClip("bushes-rustle"));
    co_await seconds(2);
    auto former = animal();
    auto fresh = copy(former->clean, standing);
    fresh->setLocalPosition(former->object().localPosition());
    fresh->get<AnimalBody>()->clean = former->clean;
    former->destroy();
    play(AudioClip("bushes-rustle"));
    co_await seconds(2);
    curtain->hide();
    animal()->laugh();
}

HelpingHand::Move FunnyAnimalGame::nextMove() {
    if (isDrawerGliding || curtain->isShown()) return {};
    if (question->isShown()) return {question->child("No")};
    if (isDrawerOpen) return {hasChosen ? tickButton : drawer->child("Panel/Animal1")};
    if (hasFitted) return {};
    if (!hasPulled) return {findFirst<Lever>()};
    return {offers.at(0), animal()->nextSpot(offers[0]->kind)};
}

}  // namespace funny_animal
