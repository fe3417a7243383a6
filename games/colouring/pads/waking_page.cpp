/*
 * Brings the figures of a colouring page to life once enough of them is painted. lay() numbers the
 * things and has a map of parts made in the background; until frame() has fetched it, fingers have
 * no effect here. Strokes put parts into inWork, look() measures them, and a finished one is
 * filled and woken. wake() cuts its puppet out on another thread, standUp() sets it over the page,
 * and play() performs its trick over a gap until comeBack() tidies up. Part numbers tie all this
 * together: part n is things[n - 1], while sky and land have no thing.
 */
#include "games/colouring/pads/waking_page.h"

#include "core/drag/onlooker.h"
#include "core/sound_manager/sound_manager.h"
#include "engine/animator.h"
#include "engine/background.h"
#include "engine/collider.h"
#include "engine/game.h"
#include "engine/particles.h"
#include "engine/touch.h"
#include "games/colouring/pads/living_page.h"
#include "games/colouring/pads/tricks.h"

using namespace paper_cut;

namespace {

// Looking at one pixel in 36 keeps the counting cheap enough to repeat during a stroke.
constexpr int step = 6;  // between the pixels that are looked at
constexpr int overLines = 2, overAll = 30;

bool isThing(int part) { return part != Parts::sky && part != Parts::land; }

// A page counts from its middle and the pixels from a corner, so half a unit right of the middle
// is 50 pixels right of the middle pixel. onPage() is the way back.
Vec2 inPixels(Vec2 onPage) { return (onPage + ColouringPage::size / 2) * density; }
Vec2 onPage(Vec2 pixels) { return pixels / density - ColouringPage::size / 2; }

/// What lies behind a piece, in the same place.
void putBehind(Ref<Object> piece, Ref<Object> parent, const Picture& picture, Colour colour) {
    auto made = createObject("Rim", parent);
    made->setLocalPosition(piece->localPosition());
    made->setLocalTurn(piece->localTurn());
    made->setLocalScale(piece->localScale());
    made->add<Sprite>()->picture = picture;
    made->get<Sprite>()->colour = colour;
    made->setIndex(0);
}

}  // namespace

void WakingPage::created() {
    canvas->onPress.listen(this, &WakingPage::meetFingers);
    canvas->onMove.listen(this, &WakingPage::follow);
    canvas->onStrokeEnd.listen(this, [this] {
        // Looks first, because it goes through inWork, which is emptied once the last finger is
        // gone.
        look();
        if (std::ranges::all_of(playingFingers(), &Finger::isGone)) inWork.clear();
    });
}

// ---- The page

void WakingPage::lay(const ColouringPage& to) {
    // The canvas must stop asking for parts before they are emptied and the things are dropped.
    canvas->partAt = nullptr;
    parts = {};
    coming = {};
    things.clear();
    inWork.clear();
    waited = 0;
    isComplete = false;
    cheering.stop();
    for (auto old : object().children()) old->destroy();
    std::string drawn = "pages/" + to.name;
    // Without a drawing the parts stay unknown, so frame(), meetFingers() and follow() return
    // early.
    if (to.name.empty() || !to.lines || !templateExists(drawn)) return;
    page = copy(objectTemplate(drawn), &object());
    Affine toPage = page->world().inverse();
    // The same mapping as inPixels(), written as a transform so that it can be joined with those
    // of the sprites.
    Affine toPixels{density, 0, 0, density, inPixels({}).x, inPixels({}).y};
    std::vector<paper_cut::Piece> pieces;
    auto add = [&](const Sprite& sprite, int part) {
        pieces.push_back({sprite.picture.name(), sprite.picture.box(), toPixels * toPage * sprite.object().world(), part});
    };
    if (auto land = page->child("Ground")) add(*land->get<Sprite>(), Parts::land);
    for (auto thing : page->child("Things")->children()) {
        // Numbers rise from back to front, which Parts::isHidden() relies on, and have to stay
        // below Parts::land.
        int part = static_cast<int>(things.size()) + 1;
        size_t first = pieces.size();
        for (auto& sprite : thing->allBelow<Sprite>()) add(*sprite, part);
        // Takes the pieces added since first. A thing needs at least one sprite, because later
        // steps read its front piece.
        things.push_back({.drawn = thing, .pieces = {pieces.begin() + static_cast<long>(first), pieces.end()}});
    }
    page->hide();
    // The pieces are copied into the task, since the list here ends with this call.
    coming = inBackground([pieces] { return Parts(pieces); });
}

/// Where the clock runs faster than the other thread, it waits in the end.
bool WakingPage::areKnown() {
    constexpr int patience = 30;  // frames
    if (!coming.valid()) return parts.areKnown();
    // Gives the thread 29 calls in which it may be late; the 30th goes on to get(), which blocks
    // until the map is there.
    if (++waited < patience && coming.wait_for(std::chrono::seconds(0)) != std::future_status::ready) return false;
    parts = coming.get();
    // Areas come before the shares below, which are counted within them.
    measure();
    canvas->partAt = [this](int x, int y) { return parts.at(x, y); };
    // One copy serves the things that were fully coloured when the page was opened. They wake
    // without greet(), so they stand up quietly.
    Texture paint = canvas->seenTexture.copy();
    for (int part = 1; part <= static_cast<int>(things.size()); part++)
        if (things[static_cast<size_t>(part) - 1].isSeen && colouredShare(part) == 1) wake(part, paint);  // it was left so
    return true;
}

void WakingPage::measure() {
    constexpr int tip = 12;
    // The tools cover the sides, so the width that counts is seen, not that of the page.
    paper = {inPixels({-seen / 2, -ColouringPage::size.y / 2}), inPixels({seen / 2, ColouringPage::size.y / 2})};
    int part = 0;
    for (auto& thing : things) {
        Rect area = thing.pieces.front().toPaint.around(thing.pieces.front().box);
        for (auto& piece : thing.pieces) area = area.with(piece.toPaint.around(piece.box));
        // What lies under the tools cannot be painted and must not count against a thing. If
        // nothing is left, the loops over the area find no pixels.
        thing.area = {{std::max(area.min.x, paper.min.x), std::max(area.min.y, paper.min.y)},
                      {std::min(area.max.x, paper.max.x), std::min(area.max.y, paper.max.y)}};
        // Needs the area set just above. More than 12 looked-at pixels, or roughly 430 real ones,
        // make it worth waiting for.
        thing.isSeen = pixelsOf(++part).all > tip;
    }
}

int WakingPage::partBelow(Vec2 place) const {
    Vec2 at = inPixels(object().world().inverse()(place));
    return parts.at(static_cast<int>(at.x), static_cast<int>(at.y));
}

WakingPage::Pixels WakingPage::pixelsOf(int part) const {
    auto& paint = canvas->seenTexture;
    // A thing is searched in its own area, but sky and land can be anywhere on the seen paper.
    Rect area = isThing(part) ? things.at(static_cast<size_t>(part) - 1).area : paper;
    Pixels found;
    for (int y = static_cast<int>(area.min.y); y < std::min(paint.height(), static_cast<int>(area.max.y)); y += step)
        for (int x = static_cast<int>(area.min.x); x < std::min(paint.width(), static_cast<int>(area.max.x)); x += step)
            if (parts.at(x, y) == part) {
                found.all++;
                found.painted += paint.at(x, y).a > 0;
            }
    return found;
}

float WakingPage::colouredShare(int part) const {
    Pixels found = pixelsOf(part);
    // A part without visible pixels counts as uncoloured, which also avoids dividing by zero. With
    // 30 of 40 painted it is 0.75.
    return found.all == 0 ? 0 : static_cast<float>(found.painted) / static_cast<float>(found.all);
}

/// Near its middle.
Colour WakingPage::paintOn(int part) const {
    auto& paint = canvas->seenTexture;
    Rect area = things.at(static_cast<size_t>(part) - 1).area;
    Pixel found{255, 255, 255, 255};
    // The diagonal is longer than the way from the middle to a pixel in the area, so the first
    // fitting pixel is taken.
    float nearest = area.size().length();
    for (int y = static_cast<int>(area.min.y); y < std::min(paint.height(), static_cast<int>(area.max.y)); y += step)
        for (int x = static_cast<int>(area.min.x); x < std::min(paint.width(), static_cast<int>(area.max.x)); x += step) {
            float away = distance(area.middle(), {static_cast<float>(x), static_cast<float>(y)});
            // Half-transparent paint is passed over because its colour would be misleading.
            // Without a full one the answer stays white.
            if (away >= nearest || parts.at(x, y) != part || paint.at(x, y).a < 255) continue;
            nearest = away;
            found = paint.at(x, y);
        }
    return Colour::bytes(found.r, found.g, found.b);
}

int WakingPage::countAwake() const { return static_cast<int>(std::ranges::count_if(things, &Thing::isAwake)); }

// ---- Under the fingers

void WakingPage::meetFingers() {
    if (!parts.areKnown() || !canvas->get<Collider>()->isWorking()) return;
    for (auto& finger : fingers()) {
        if (!finger.isNew) continue;
        int part = partBelow(finger.position());
        // A puppet lies down at the first touch, so that the paint under it is seen. Sky and land
        // are noted for look() but have nothing to lay down.
        layDown(part);
        inWork.insert(part);
    }
}

void WakingPage::follow(Vec2 brush) {
    constexpr int pause = 6;
    if (!parts.areKnown()) return;
    if (canvas->brushKind == PaintSurface::BrushKind::Eraser) {  // it goes everywhere
        float reach = static_cast<float>(canvas->eraserSize) / density;
        // The eraser is wide, so its middle and four points at its reach are tested. A size of 40
        // pixels reaches 0.4 units.
        for (Vec2 away : {Vec2{}, Vec2{reach, 0}, Vec2{-reach, 0}, Vec2{0, reach}, Vec2{0, -reach}}) {
            int part = partBelow(brush + away);
            layDown(part);
            inWork.insert(part);
        }
    } else if (++moves % pause == 0) {
        // Counting pixels at each move would be costly, so one in six does it. The eraser waits
        // for the end of its stroke.
        look();
    }
}

/// Whether one of those that are being painted has got enough.
void WakingPage::look() {
    constexpr float ofThing = 0.65f, ofLand = 0.5f;
    bool isErasing = canvas->brushKind == PaintSurface::BrushKind::Eraser;
    // Goes through a copy, because parts are erased from the set on the way.
    for (int part : std::vector<int>(inWork.begin(), inWork.end())) {
        // Measured before the rest is filled, so that sky and land which were already full are not
        // celebrated again below.
        float share = colouredShare(part);
        // After erasing, only a part that is still fully coloured passes: the eraser touched it
        // without effect, and it may stand up again.
        if (share < (isErasing ? 1 : isThing(part) ? ofThing : ofLand)) continue;
        inWork.erase(part);
        // Filling comes before waking, as the puppet is cut from a copy of this paint.
        if (!isErasing) canvas->fillRest(part);
        if (isThing(part)) {
            wake(part, canvas->seenTexture.copy());
            greet(part);
        } else if (share < 1) {
            shine(part);
            cheer();
        }
    }
}

// ---- Awake

/// Another thread takes the colours over.
void WakingPage::wake(int part, const Texture& paint) {
    auto& thing = things.at(static_cast<size_t>(part) - 1);
    // Drops the former puppet and a result still on its way, which would show old colours.
    layDown(part);
    thing.waited = 0;
    // The task has its own pieces and parts, because lay() may replace those of the page while it
    // runs.
    thing.coming = inBackground([pieces = thing.pieces, paint, parts = parts] {
        std::vector<Cutting> all;
        for (auto& piece : pieces) {
            // The rim is made from the uncut picture and then cut itself. Made afterwards, it
            // would draw a white line along the edge of whoever stands in front.
            Texture coloured = inColours(piece, paint, parts), rim = rimOf(coloured);
            Rect around = rimBox(coloured, piece.box);
            float hidden = cutAwayHidden(coloured, piece.box, piece, parts);
            cutAwayHidden(rim, around, piece, parts);
            all.push_back({coloured, rim, around, hidden});
        }
        return all;
    });
}

void WakingPage::greet(int part) {
    auto& thing = things.at(static_cast<size_t>(part) - 1);
    // standUp() reads this later, when the cut-out is there, and starts the trick.
    thing.isGlad = true;
    ::play(voiceOf(thing.drawn->name), {.overlaps = true});
    copyAt(objectTemplate("core/effects/success"), canvas->position() + onPage(thing.area.middle()));
    cheerAll();
    // One whose cut-out is still coming counts as awake, and one that hardly shows is not waited
    // for.
    bool areAll = std::ranges::all_of(things, [](auto& one) { return one.isAwake() || !one.isSeen; });
    // The flag stays set until the next lay(), so repainting a figure does not bring the big cheer
    // again.
    if (areAll && !std::exchange(isComplete, true)) cheer();
}

/// Where the clock runs faster than the other thread, it waits in the end.
void WakingPage::standUp(Thing& thing) {
    constexpr Colour darkPaper{0.42f, 0.35f, 0.55f, 0.55f};
    constexpr Vec2 light{0.07f, -0.09f};
    constexpr float hardly = 0.06f, far = 2, usual = 1.2f;
    constexpr int patience = 20;  // frames
    // Waits at most 19 frames without blocking. After get() the future is no longer valid, so
    // frame() does not call this again.
    if (++thing.waited < patience && thing.coming.wait_for(std::chrono::seconds(0)) != std::future_status::ready) return;
    auto cuttings = thing.coming.get();
    // Higher parts lie nearer. Part 3 has its puppet at -0.03 and its shadow at 0.97, with room
    // for a gap at 0.5 between them.
    float depth = -0.01f * static_cast<float>(thing.pieces.front().part);
    thing.shadow = createObject("Shadow", &object());
    thing.shadow->setLocalPosition(thing.drawn->localPosition() + light);
    thing.shadow->setLocalDepth(1 + depth);
    thing.puppet = copy(thing.drawn, &object());
    thing.puppet->setLocalPosition(thing.drawn->localPosition());
    thing.puppet->setLocalDepth(depth);
    // Listed before the rims are added, so that number i means the same sprite here, in the pieces
    // and in the cuttings.
    auto sprites = thing.puppet->allBelow<Sprite>();
    for (size_t i = 0; i < sprites.size(); i++) {
        sprites[i]->picture = Picture::from(cuttings[i].coloured, thing.pieces[i].box);
        Picture rim = Picture::from(cuttings[i].rim, cuttings[i].around);
        putBehind(sprites[i], thing.puppet, rim, {});
        putBehind(sprites[i], thing.shadow, rim, darkPaper);
    }
    // Raised after the rims are in, so that they move up along with their pictures.
    shiftOrder(thing.shadow, overLines);
    shiftOrder(thing.puppet, overLines);
    thing.puppet->add<Animator>();
    // A single piece with 6 percent or more hidden is enough to keep the thing in its place.
    thing.isFree = std::ranges::all_of(cuttings, [](auto& one) { return one.hidden < hardly; });
    if (!std::exchange(thing.isGlad, false)) return;
    auto trick = trickOf(thing.drawn->name);
    play(thing, trick == Trick::fly || trick == Trick::roll ? far : usual);  // there is room towards the middle
}

void WakingPage::layDown(int part) {
    if (!isThing(part)) return;
    auto& thing = things.at(static_cast<size_t>(part) - 1);
    // Without a valid future, frame() will not stand it up.
    thing.coming = {};
    // Emptying the gap as well makes a comeBack() that still arrives do nothing.
    for (auto* one : {&thing.puppet, &thing.shadow, &thing.gap})
        if (*one) std::exchange(*one, nullptr)->destroy();
}

/// Who stands behind others stays there.
void WakingPage::play(Thing& thing, float reach) {
    constexpr float margin = 16;  // pixels
    // One that is already away is left alone: perform() would take its pose in mid-air for its
    // home.
    if (!thing.puppet || thing.gap) return;
    thing.gap = createObject("Gap", &object());
    // Shrinking by a negative margin makes the area larger, so the gap reaches a little beyond the
    // drawing.
    Rect area = thing.area.shrunk(-margin);
    int part = thing.pieces.front().part;
    thing.gap->add<Sprite>()->picture =
        Picture::from(placeOf(part, area, canvas->seenTexture, parts), {onPage(area.min), onPage(area.max)});
    thing.gap->get<Sprite>()->order = overLines;
    thing.gap->setLocalDepth(0.5f);
    // The shadow does not follow the puppet, so it would be left lying in the empty place.
    thing.shadow->hide();
    // comeBack() takes off the same amount under the same condition; the two must match, or the
    // order drifts with each trick.
    if (thing.isFree) shiftOrder(thing.puppet, overAll);
    Vec2 middle = onPage(thing.area.middle());
    // Points to the middle of the page: from {2, -1} it goes left and up.
    TrickRoom room{reach, {middle.x > 0 ? -1.f : 1.f, middle.y > 0 ? -1.f : 1.f}};
    // The index is kept for the end of the trick, and the thing is looked up again then.
    size_t index = static_cast<size_t>(part) - 1;
    perform(thing.puppet, thing.isFree ? trickOf(thing.drawn->name) : Trick::sway, room, paintOn(part)).then([this, index] {
        comeBack(things.at(index));
    });
}

void WakingPage::comeBack(Thing& thing) {
    if (!thing.gap) return;
    std::exchange(thing.gap, nullptr)->destroy();
    thing.shadow->show();
    if (thing.isFree) shiftOrder(thing.puppet, -overAll);
}

void WakingPage::settle() {
    // Stopped first, or the round would send further puppets off.
    cheering.stop();
    for (auto& thing : things)
        if (thing.gap) motion::finishAll(thing.puppet);
    // Trails of the tricks lie directly under this object and would otherwise still be seen in the
    // picture.
    for (auto left : object().children())
        if (left->get<Particles>()) left->destroy();
}

bool WakingPage::isStill() const {
    // A glad one whose cut-out is on its way counts as moving, because its trick is about to
    // begin.
    return !cheering.isRunning() &&
           std::ranges::none_of(things, [](auto& one) { return (one.isGlad && one.coming.valid()) || one.gap; });
}

void WakingPage::cheer() {
    ::play(AudioClip("cheer"));
    // A round still running is replaced, so that two do not send off puppets side by side.
    cheering.stop();
    cheering = run(playInTurn());
}

/// All over the sky, or the land.
void WakingPage::shine(int part) const {
    constexpr int stars = 5;
    float height = part == Parts::sky ? 2.4f : -2.6f;
    for (int i = 0; i < stars; i++)
        copyAt(objectTemplate("core/effects/success"),
               canvas->position() + Vec2{seen * ((static_cast<float>(i) + 0.5f) / stars - 0.5f), height});
    cheerAll();
}

/// From the left to the right.
Routine WakingPage::playInTurn() {
    constexpr float apart = 0.12f, small = 0.5f;  // all at once need more room
    std::vector<std::pair<float, size_t>> order;
    for (size_t i = 0; i < things.size(); i++) order.emplace_back(things[i].area.min.x, i);
    // Sorts by the left edge, and by number where two edges are equal.
    std::ranges::sort(order);
    for (auto [place, i] : order) {
        // Checked after each pause, since things may have become shorter meanwhile.
        if (i >= things.size()) co_return;  // another page lies there
        if (!things[i].puppet) continue;
        play(things[i], small);
        // Much shorter than the 1.5 seconds of a trick, so the tricks overlap and run across the
        // page like a wave.
        co_await seconds(apart);
    }
}

bool WakingPage::isInTheWay(const Thing& thing) const {
    constexpr float near = 3.2f;
    Vec2 middle = canvas->position() + onPage(thing.area.middle());
    return std::ranges::any_of(fingers(), [&](auto& finger) { return distance(finger.position(), middle) < near; });
}

/// Now and then one of them moves.
void WakingPage::frame() {
    constexpr float pause = 0.8f;
    constexpr int often = 2;  // one of so many times it is the whole trick
    static const std::vector<std::string> little{"hop", "greet", "tap"};
    if (!areKnown()) return;
    // Comes before the pause below, so that puppets stand up as soon as they can.
    for (auto& thing : things)
        if (thing.coming.valid()) standUp(thing);
    idle += frameLength;
    if (idle < pause) return;
    idle = 0;
    std::vector<Thing*> awake;
    for (auto& thing : things)
        if (thing.puppet && !thing.gap) awake.push_back(&thing);
    if (awake.empty()) return;
    Thing& one = *randomOf(awake);
    // With a finger near, the whole trick is left out and a small movement takes its place.
    if (randomInt(0, often) == 0 && !isInTheWay(one)) return play(one);
    auto animator = one.puppet->get<Animator>();
    // A small movement that is still running is not cut short.
    if (animator->hasEnded() || animator->state().empty()) animator->play(randomOf(little));
}
