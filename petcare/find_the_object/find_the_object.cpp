#include "petcare/find_the_object/find_the_object.h"

#include "core/helpers/draw.h"
#include "core/scene_components/screen.h"
#include "core/sound_manager/sound_manager.h"
#include "engine/camera.h"
#include "engine/collider.h"
#include "engine/touch.h"
#include "petcare/pet_house.h"

namespace find_the_object {

constexpr int perPull = 20;
constexpr size_t smallHeap = 39;  ///< with more of them the rope stays up
constexpr float ropeAway = 5;

namespace {
auto& game() { return *FindTheObjectGame::instance; }
/// As large as lets so many of them fill the room below the ledge, on every screen.
float thingSize(size_t things) {
    constexpr float area = 0.75f;  // that one takes at size 1, as a share of the room
    return std::sqrt(mainCamera()->view().size().x * area / static_cast<float>(std::max<size_t>(things, perPull)));
}
}  // namespace

// ---- Things

/// It stands where its circle stands.
void HeapThing::created() {
    Rect seen = look->get<Sprite>()->box();
    look->setLocalPosition({-seen.middle().x, -get<Circle>()->radius - seen.min.y});
}

void HeapThing::pressed() {
    if (game().shine->isShown()) return;  // one thing bows at a time
    play(voice, {.overlaps = true});
    if (game().isWanted(kind)) return game().found(this);
    isHeld = true;
    game().pet->get<Figure>()->lookAt(&object());
    lastPlace = position();
    get<Body>()->kind = BodyKind::moved;
    shiftOrder(this, 100);
}

void HeapThing::dragged() {
    if (isHeld) setPosition(touchingFinger().position());
}

void HeapThing::released() {
    if (!std::exchange(isHeld, false)) return;
    game().pet->get<Figure>()->lookAround();
    constexpr float force = 4;
    auto body = get<Body>();
    body->kind = BodyKind::free;
    body->speed = (position() - lastPlace) * force;
    shiftOrder(this, -100);
}

/// However hard it is thrown to a side or squeezed, it stays in the room, and comes to stand upright. High above it is gone, or
/// turns back if it is wanted.
void HeapThing::frame() {
    auto body = get<Body>();
    if (isHeld || !body) return;
    constexpr float gone = 20;
    if (position().y > gone) {
        if (!game().isWanted(kind)) return destroy();
        body->speed.y = std::min(body->speed.y, 0.f);
    }
    constexpr float floor = -4.1f, uprightPull = 90, calming = 7;
    body->spin -= (std::remainder(object().turn(), 360.f) * uprightPull + body->spin * calming) * frameSeconds();
    float radius = get<Circle>()->radius * object().localScale().x, edge = mainCamera()->view().max.x - radius;
    Vec2 place = position();
    object().setDepth(std::round(place.y * 2) / 2);  // whoever sits lower sits in front and covers feet, no faces
    constexpr float ledge = 0.3f;                    // above it the middle is the pet's, and the sides are the buttons'
    if (place.y > ledge) body->push({std::copysign(mainCamera()->view().max.x / 2, place.x) - place.x, 0});
    Vec2 inside{std::clamp(place.x, -edge, edge), std::max(place.y, floor + radius / 2)};
    if (inside == place) return;
    setPosition(inside);
    if (inside.x != place.x) body->speed.x *= -0.5f;
}

// ---- The game

void FindTheObjectGame::started() {
    PetGame::started();
    help->next = [this] { return nextMove(); };
    onNewShape.listen(this, [this] { makeRoom(0); });
    pet = bringPet(petPlace);
    for (auto& collider : pet->object().allBelow<Collider>()) collider->isTrigger = true;  // things fall past it
    ropePlace = rope->localPosition();
    std::vector<int> kinds(objectTemplates.size());
    for (size_t i = 0; i < kinds.size(); i++) objectTemplates[i]->kind = kinds[i] = static_cast<int>(i);
    shuffle(kinds);
    numbers.assign(kinds.begin(), kinds.begin() + static_cast<int>(wantedPictures.size()));
    for (size_t i = 0; i < numbers.size(); i++) {
        auto look = copy(objectTemplates.at(numbers[i])->look, wantedPictures[i]);
        look->setLocalPosition(look->get<Sprite>()->box().middle() * -1);
    }
    run(showWanted());
}

/// One after another comes forward, says its name and goes up into the row.
Routine FindTheObjectGame::showWanted() {
    for (auto& picture : wantedPictures) picture->parent()->hide();
    co_await until([] { return !PetHouse::instance->loadingScreen->isShown(); });
    for (size_t i = 0; i < wantedPictures.size(); i++) {
        co_await until([this] { return !shine->isShown(); });
        if (numbers[i] < 0) continue;  // a quick child has found it
        Ref<Object> frame = wantedPictures[i]->parent();
        Vec2 home = frame->localPosition();
        frame->setLocalPosition({0, -1});
        frame->setLocalScale(0.01f);
        frame->show();
        play(objectTemplates.at(numbers[i])->voice, {.overlaps = true});
        co_await scaleTo(frame, 2.2f, 0.3f).ease(Ease::backOut);
        co_await seconds(0.2f);
        scaleTo(frame, 1, 0.4f);
        moveLocal(frame, home, 0.4f);
    }
}

void FindTheObjectGame::frame() {
    if (isRopeDown || !canPullRope || heap->children().size() > smallHeap) return;
    isRopeDown = true;
    play(ropeDownSound);
    moveLocal(rope, ropePlace, 0.5f).ease(Ease::backOut);
}

void FindTheObjectGame::pullRope() {
    if (!canPullRope || !isRopeDown) return;
    canPullRope = false;
    play(ropeClickSound);
    play(ropeUpSound, {.delay = 0.3f});
    moveLocal(rope, ropePlace - Vec2{0, 0.7f}, 0.25f);
    moveLocal(rope, ropePlace + Vec2{0, ropeAway}, 0.5f).after(0.3f).then([this] { isRopeDown = false; });
    run(drop());
}

/// All that lie there get the size in which so many more have room beside them.
float FindTheObjectGame::makeRoom(size_t coming) {
    float size = thingSize(heap->children().size() + coming);
    for (auto& thing : heap->children()) scaleTo(thing, size, 0.6f);
    return size;
}

/// What is still wanted and not there comes for certain, the rest by chance, with all kinds among it.
Routine FindTheObjectGame::drop() {
    std::vector<int> kinds;
    for (int id : numbers) {
        auto isThere = [id](auto& thing) { return thing->kind == id; };
        if (id >= 0 && std::ranges::none_of(heap->allBelow<HeapThing>(), isThere)) kinds.push_back(id);
    }
    std::vector<int> others;
    while (kinds.size() < perPull) {
        if (others.empty()) others = draw(static_cast<int>(objectTemplates.size()), static_cast<int>(objectTemplates.size()));
        kinds.push_back(others.back());
        others.pop_back();
    }
    shuffle(kinds);
    float size = makeRoom(kinds.size());
    for (int id : kinds) {
        constexpr float above = 6.2f, room = 1.2f;
        float edge = mainCamera()->view().max.x - room;
        auto thing = copyAt(objectTemplates.at(id), {randomFloat(-edge, edge), above}, heap);
        moveToLayer(thing, Layer("Character"));
        thing->setLocalScale(size);
        thing->get<HeapThing>()->kind = id;
        thing->get<Body>()->spin = randomFloat(-300, 300);
        play(AudioClip("boing-small"), {.overlaps = true});
        co_await seconds(0.1f);
    }
    co_await seconds(0.5f);
    play(objectFallSound);
    canPullRope = true;
}

void FindTheObjectGame::found(Ref<HeapThing> thing) {
    int slot = static_cast<int>(std::ranges::find(numbers, thing->kind) - numbers.begin());
    numbers[slot] = -1;
    run(present(thing, slot));
}

/// It comes forward, takes a bow and sits down beside the pet.
Routine FindTheObjectGame::present(Ref<HeapThing> thing, int slot) {
    bool isLast = std::ranges::all_of(numbers, [](int id) { return id < 0; });
    tickImages.at(slot)->show();
    play(AudioClip("right"), {.overlaps = true});
    pet->play("clap");
    thing->get<Body>()->remove();
    for (auto& collider : thing->object().allBelow<Collider>()) collider->setOn(false);
    thing->object().setParent(shine->parent());
    moveToLayer(thing, Layer("UIDown"));
    shine->show();
    turnTo(thing, 0, 0.4f);
    scaleTo(thing, 1.7f, 0.4f);
    co_await move(thing, {0, -0.2f}, 0.4f);
    play(thing->voice, {.overlaps = true});
    co_await scaleTo(thing, Vec2{1.85f, 1.4f}, 0.2f);
    co_await scaleTo(thing, 1.7f, 0.35f).ease(Ease::backOut);
    if (!isLast) shine->hide();
    Ref<Object> frame = wantedPictures.at(slot)->parent();
    scaleTo(frame, 0, 0.5f).then([frame] { frame->hide(); });
    auto seat = seats.at(slot);
    scaleTo(thing, 0.6f, 0.5f);
    co_await jump(thing, seat->position(), 1, 1, 0.5f);
    copyAt(objectTemplate("core/effects/success"), seat->position());
    if (!isLast) co_return;
    shine->hide();
    complete(static_cast<int>(allStar.size()));
}

HelpingHand::Move FindTheObjectGame::nextMove() const {
    if (!canPullRope || completePanel->isShown()) return {};
    constexpr float highest = 4;  // what was thrown up comes down again
    for (auto& thing : heap->allBelow<HeapThing>())
        if (isWanted(thing->kind) && thing->position().y < highest) return {thing, nullptr};
    return isRopeDown ? HelpingHand::Move{rope, nullptr} : HelpingHand::Move{};
}

}  // namespace find_the_object
