#include "rewards/room_decoration/room_decoration.h"

#include <algorithm>

#include "core/drag/beside_buttons.h"
#include "core/drag/drag.h"
#include "core/drag/onlooker.h"
#include "core/game_manager/game_manager.h"
#include "core/motion/zoom.h"
#include "core/sound_manager/sound_manager.h"
#include "engine/interface/button.h"
#include "engine/interface/scroll_view.h"
#include "engine/touch.h"
#include "rewards/gifts/visit.h"

namespace room_decoration {

static auto& game() { return *RoomDecorationGame::instance; }

// ---- The bar

void BarThing::pressed() {
    playClick();
    canGive = !isWorldLocked();  // no room that only flies past gets anything
    ownSize = image->localScale();
    ownPlace = image->localPosition();
}

/// So far up, in pixels, and it tears itself away.
void BarThing::dragged() {
    constexpr float enough = 150, aside = 100;
    if (!canGive || !isWon) return;
    auto& finger = touchingFinger();
    Vec2 way = finger.screen - finger.start;
    if (way.y < 0 || std::abs(way.x) > aside) return;
    if (way.y < enough) return stretch(way.y / enough);
    stretch(0);
    canGive = false;
    auto thing = game().place(image->get<Sprite>()->picture, finger.position());
    thing->takeUp();
    handTouchTo(thing);
}

void BarThing::stretch(float by) {
    image->setLocalScale(ownSize * Vec2{1 - 0.25f * by, 1 + by});
    image->setLocalPosition(ownPlace + Vec2{0, 0.8f * by});
}

void BarThing::released() {
    stretch(0);
    if (canGive && touchingFinger().hasStayed) Gift::released();
}

void BarThing::chosen() {
    const Picture& picture = image->get<Sprite>()->picture;
    auto thing = game().place(picture, game().freePlace(picture));
    Drag::onAccepted(&thing->object());  // the neighbours like it
}

// ---- A thing in the room

void RoomThing::show(const Picture& picture, ThingRecord* as) {
    record = as;
    Vec2 size = picture.size();
    showWhole(sprite, picture, std::max(size.x, size.y));
    get<Box>()->size = size;
    setPosition({record->posX, record->posY});
    sprite->object().parent()->setLocalScale(Vec2{record->scaleX, 1});
}

void RoomThing::takeUp() {
    constexpr float covered = 200;  // pixels at the upper and lower end, where buttons and the bar lie
    playClick();
    haveButtonsComeUp = game().shownButtons != buttons;
    game().select(buttons);
    record->order = ++game().order;
    object().setIndex(static_cast<int>(object().parent()->children().size()) - 1);
    auto& finger = touchingFinger();
    offset = position() - finger.position();
    Vec2 rim{game().scrollCam->edge, covered};
    reach = Rect{rim, Vec2{screenWidth(), screenHeight} - rim}.with({finger.screen, finger.screen});
    isHeld = true;
    Drag::onHeld(&object());
}

void RoomThing::pressed() {
    motion::stopAll(this);
    takeUp();
}

void RoomThing::dragged() {
    if (playingFingers().size() > 1) return released();
    if (isHeld) setPosition(mainCamera()->toWorld(reach.nearest(touchingFinger().screen)) + offset);
}

/// No thing gets lost behind the house or a button.
void RoomThing::released() {
    if (!std::exchange(isHeld, false)) return;
    auto& house = *game().scrollCam;
    setPosition(Rect{house.from, house.to}.shrunk(0.5f).nearest(position()));
    Vec2 place = position() + wayFromButtons(*get<Collider>());
    move(this, place, 0.2f);
    record->posX = place.x;
    record->posY = place.y;
    Drag::onAccepted(&object());
}

void RoomThing::lateFrame() {
    constexpr float nearFinger = 1.2f;
    if (!buttons->isShown()) return;
    if (!isHeld && !mainCamera()->view().meets(get<Collider>()->bounds()))
        return game().select(nullptr);  // the room was pushed on
    buttons->setPosition(placeOfButtons());
    if (!std::exchange(haveButtonsComeUp, false)) return;
    for (Object* one : buttons->children())
        if (distance(one->position(), pointer().position()) < nearFinger) passOverQuickTaps();
}

/// Over the thing, or below one that hangs high, where the way home has its place; in view, and above the bar with its button.
Vec2 RoomThing::placeOfButtons() const {
    constexpr float gap = 0.7f, side = 2, edge = 1, corner = 2.2f, apart = 1.8f;
    Rect view = mainCamera()->view();
    Vec2 away{0, get<Box>()->size->y / 2 + gap}, place = position() + away;
    if (place.y > view.max.y - corner) place = position() - away;
    return {std::clamp(place.x, view.min.x + side, view.max.x - side),
            std::clamp(place.y, game().barButton->position().y + apart, view.max.y - edge)};
}

void RoomThing::turnRound() {
    record->scaleX = -record->scaleX;
    scaleTo(sprite->object().parent(), Vec2{record->scaleX, 1}, 0.3f);
}

void RoomThing::putAway() {
    game().keeper->removeThing(record);
    copyAt(objectTemplate("core/effects/puff"), position());
    destroy();
}

// ---- Who lives here

void RaccoonTap::answer() {
    if (std::exchange(isOut, true)) return;
    animator->play("come_out");
    play(effectMoveSound);
    play(raccoonSound, {.delay = 1});
    after(6, [this] { isOut = false; });
}

/// Dara, in one of her ways.
Routine RoomDecorationGame::swingBy() {
    constexpr const char* ways[] = {"1", "4", "3", "4"};
    for (int i = 0;; i++) {
        co_await seconds(static_cast<float>(randomInt(20, 25)));
        hangingMonkey->setPosition({scrollCam->position().x, hangingMonkey->position().y});
        hangingMonkey->object().show();
        hangingMonkey->play(ways[i % 4]);
        play(monkeySound);
    }
}

// ---- The room

void RoomDecorationGame::created() {
    scrollPictures = allGifts()->scrollPictures;
    RoomFile::onLoadComplete.listen(this, &RoomDecorationGame::layOutRoom);
}

void RoomDecorationGame::started() {
    hasNewest = beginVisit(Badge::rooms, music);
    play(starMusic);
    barHome = bar->localPosition();
    barThings->fill(scrollPictures, GameManager::instance->gameData.avalableObjectsCount);
    help->next = [this]() -> HelpingHand::Move {
        bool isBusy = isWorldLocked() || barThings->object().getAbove<ScrollView>()->isMoving();
        if (hasPlacedThing || isBusy) return {};
        if (!isBarUp) return {barButton, nullptr};
        auto thing = barThings->gifts.at(hasNewest ? barThings->wonCount() - 1 : 0);
        return {thing, thing};
    };
    run(open());
    run(swingBy());
}

Routine RoomDecorationGame::open() {
    co_await flyIn();
    if (hasNewest) barThings->showNewest();
}

/// Out of the clouds, along the house, and nearer.
Routine RoomDecorationGame::flyIn() {
    InputLock::Hold still(GameManager::instance->worldLock);
    constexpr float near = 4, lower = -1;
    float away = -25;
    for (auto& cloud : clouds)
        moveBy(cloud, {std::exchange(away, -away), 0}, 1.1f).ease(Ease::quadInOut).then([cloud] { cloud->hide(); });
    co_await seconds(0.4f);
    auto camera = scrollCam->get<Camera>();
    co_await move(scrollCam, scrollCam->position() + Vec2{20, 0}, 1.5f).ease(Ease::sineInOut);
    moveBy(scrollCam, {0, lower}, 0.5f);  // where the floor is seen above the bar
    co_await zoomTo(camera, near, 0.5f);
}

/// What was touched last lies in front again. What an account brings later joins the things that are there.
void RoomDecorationGame::layOutRoom() {
    std::vector<ThingRecord*> things;
    for (auto& one : keeper->things)
        if (one.damaged.empty()) things.push_back(&one);
    for (auto& shown : room->allBelow<RoomThing>())
        if (std::erase(things, shown->record) == 0) shown->destroy();
    std::ranges::stable_sort(things, {}, &ThingRecord::order);
    for (auto* one : things) {
        order = std::max(order, one->order);
        auto picture = std::ranges::find(scrollPictures, one->name, giftName);
        make(picture != scrollPictures.end() ? *picture : scrollPictures.at(0), one);  // of a newer version of the app
    }
}

Ref<RoomThing> RoomDecorationGame::make(const Picture& picture, ThingRecord* record) {
    auto thing = copy(thingTemplate, room)->get<RoomThing>();
    thing->show(picture, record);
    return thing;
}

Ref<RoomThing> RoomDecorationGame::place(const Picture& picture, Vec2 at) {
    hasPlacedThing = true;
    select(nullptr);
    play(plop, {.overlaps = true});
    auto* record = keeper->addThing({giftName(picture), 1, at.x, at.y, ++order, ""});
    auto thing = make(picture, record);
    punchScale(thing, {0.25f, 0.25f}, 0.4f);
    return thing;
}

/// How much would be hidden, in square units: of other things, of what shall be seen, of neighbours if it hangs, and of the thing
/// itself by the way home.
float RoomDecorationGame::hiddenBy(const Rect& thing, bool isHanging) const {
    constexpr Vec2 window{3, 4}, wayHome{2.4f, 2.4f};
    float hidden = 0;
    auto spare = [&](const Rect& area) {
        Vec2 way = area.middle() - thing.middle();
        Vec2 common = (thing.size() + area.size()) / 2 - Vec2{std::abs(way.x), std::abs(way.y)};
        if (common.x > 0 && common.y > 0) hidden += common.x * common.y;
    };
    for (auto& other : room->children()) spare(Rect::around(other->position(), other->get<Box>()->size));
    for (auto& area : keptFree) spare(area->bounds());
    if (isHanging)
        for (auto& neighbour : findAll<Onlooker>()) spare(Rect::around(neighbour->position() + Vec2{0, 2}, window));
    Rect view = mainCamera()->view();
    spare({{view.min.x, view.max.y - wayHome.y}, {view.min.x + wayHome.x, view.max.y}});
    return hidden;
}

/// Where a tapped thing stands on the floor or hangs on the wall, or as near to that as it is seen above the bar: about the
/// middle of the view, and in front of as little as possible.
Vec2 RoomDecorationGame::freePlace(const Picture& picture) const {
    constexpr float floor = -3, wall = 1.5f, step = 0.3f, farthest = 4.2f;
    constexpr float worth = 0.15f;  // so much more may be hidden for each unit nearer to the middle
    Vec2 size = picture.size();
    Rect view = mainCamera()->view();
    bool isHanging = std::ranges::find(hanging, picture) != hanging.end();
    float lowest = bar->get<Sprite>()->bounds().max.y + size.y / 2, highest = view.max.y - size.y / 2;
    Vec2 best, place{0, std::min(std::max(isHanging ? wall : floor + size.y / 2, lowest), highest)};
    float least = std::numeric_limits<float>::max();
    for (float aside = 0; aside <= std::clamp((view.size().x - size.x) / 2, 0.f, farthest); aside += step)
        for (float side : {-aside, aside}) {
            place.x = view.middle().x + side;
            float cost = hiddenBy(Rect::around(place, size), isHanging) + worth * aside;
            if (cost < least) least = cost, best = place;
        }
    return best;
}

void RoomDecorationGame::select(Ref<Object> buttons) {
    if (shownButtons) shownButtons->hide();
    shownButtons = buttons;
    if (buttons) buttons->show();
}

/// A touch on the room puts the bar away, and one beside all things their buttons, too. Those are no part of the room.
void RoomDecorationGame::frame() {
    if (isWorldLocked() || !isPointerPressed() || isPointerOverInterface()) return;
    auto touched = touchableAt(pointer().position());
    if (touched && touched->get<Button>()) return;
    lowerBar();
    if (!touched) select(nullptr);
}

void RoomDecorationGame::moveBar() {
    constexpr float hidden = 1.9f;
    isBarUp = !isBarUp;
    if (isBarUp) select(nullptr);  // it may cover the thing
    play(scrollSound);
    barButton->setLocalScale(Vec2{1, isBarUp ? 1.f : -1.f});
    motion::stopAll(bar);
    moveLocal(bar, isBarUp ? barHome : barHome - Vec2{0, hidden}, 0.5f);
}

void RoomDecorationGame::lowerBar() {
    if (isBarUp) moveBar();
}

}  // namespace room_decoration
