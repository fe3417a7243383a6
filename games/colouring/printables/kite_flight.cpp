/*
 * Makes a kite of a coloured page's hero and lets the finger steer it like the wind. play() cuts
 * up the page and starts the flight, after which frame() moves the kite first and then whatever
 * follows it: dinosaur, string, tail and clouds. Things caught in the sky join the tail; the last
 * of them starts a loop, plants buds and puts the dinosaur on the string. Once the kite has passed
 * over all buds, feast() sets the friends down on the flowers. leave() stops all this and clears
 * the view.
 */
#include "games/colouring/printables/kite_flight.h"

#include "core/sound_manager/sound_manager.h"
#include "core/sound_manager/sparing.h"
#include "engine/camera.h"
#include "engine/figure.h"
#include "engine/line_drawing.h"
#include "engine/palette.h"
#include "engine/particles.h"
#include "engine/touch.h"
#include "games/colouring/alive.h"
#include "games/colouring/pads/pad_controller.h"
#include "games/colouring/pads/tricks.h"

namespace printables {

namespace {

constexpr Vec2 below{0, -10}, atEase{1, 2};
constexpr size_t bows = 3;  // on its tail, before all others
constexpr float ground = -4.1f, onTailSize = 0.66f, loopHeight = 0.9f;

}  // namespace

// Prepares everything while isFlying is false, so frame() leaves the kite alone until it has
// arrived at its resting place.
Routine KiteFlight::play() {
    constexpr float entering = 0.7f;
    isFlying = isRidden = isFeast = false;
    side = 1;
    // Below zero means that no loop is being flown; from zero on it is the time spent in one.
    loopTime = -1;
    rainbow->hide();
    auto sheet = createObject("Sheet", stage);
    sheet->setPosition(pagePlace);
    co_await makePage(sheet);
    // leave() has moved the meadow down, so it has to be brought back for another flight.
    meadow->setPosition({});
    for (auto part : {"Ground", "GroundLines"})
        if (auto land = page->object().child(part)) land->hide();
    if (auto land = page->object().child("Paint")) fade(land->get<Sprite>(), 0, entering);
    makeStrings();
    makeKite();
    ::play(AudioClip("whoosh"));
    co_await move(kite, atEase, entering).ease(Ease::backOut);
    speed = {};
    isFlying = true;
}

// The order of heroes decides, not that of the page: a later thing wins if its name comes earlier
// in the list. Without a match the first thing is taken, so the page must hold at least one.
Ref<Object> KiteFlight::findHero() const {
    for (auto& name : heroes)
        for (auto& thing : page->things())
            if (thing->name.starts_with(name)) return thing;
    return page->things().front();
}

/// Pieces of the page, as one that is held there.
Ref<Object> KiteFlight::cutOut(const std::vector<Ref<Object>>& pieces, Vec2 middle, const char* name) {
    auto made = createObject(name, stage);
    // Placed before it takes its pieces, so that later moves, turns and scaling act around their
    // middle.
    made->setPosition(middle);
    for (auto& piece : pieces) {
        // The colour has to be read before the puppet that holds it is removed. plantBuds() uses
        // the collected colours for the flowers.
        colours.push_back(piece->get<PaperPuppet>()->own);
        piece->get<PaperPuppet>()->remove();  // the finger is the wind now
        piece->setParent(made);
    }
    return made;
}

/// Who sits in the hero's bus belongs to it. All others fly up to places of their own.
void KiteFlight::makeKite() {
    constexpr float high = 4.4f, small = 2.5f, inside = 0.8f, rising = 0.9f;
    // The number of places limits how many things can be caught: five, or seven in a wide view.
    std::vector<Vec2> places{{-4.7f, 2.6f}, {5, 0.4f}, {4.8f, 3.2f}, {-5, -0.4f}, {-1.6f, 3.4f}};
    if (mainCamera()->view().max.x > 9)  // there is room for more, and for their faces beside the kite
        places = {{-5.2f, 2.4f}, {5.2f, 0}, {5.6f, 3.1f}, {-5, -0.8f}, {-2.6f, 3.4f}, {8.3f, 1.5f}, {-8.2f, 0.7f}};
    colours.clear();
    buds.clear();
    auto hero = findHero();
    Rect box = boundsOf(*hero);
    std::vector<Ref<Object>> pieces{hero};
    inSky.clear();
    for (auto& thing : page->things()) {
        if (thing == hero) continue;
        Vec2 middle = boundsOf(*thing).middle();
        // Only a middle well within the hero counts, as the box is shrunk to 0.8 of its size. On a
        // bus 5 wide that leaves the inner 4.
        if (Rect::around(box.middle(), box.size() * inside).holds(middle)) {
            pieces.push_back(thing);
        } else if (inSky.size() < places.size() && mainCamera()->view().holds(middle)) {
            auto one = cutOut({thing}, middle, "Cutting");
            Vec2 whole = boundsOf(*thing).size();
            // The longer side becomes 2.5, whatever the shape: a thing of 5 by 4 is scaled by 0.5.
            scaleTo(one, small / std::max(whole.x, whole.y), rising);
            move(one, places[inSky.size()], rising).ease(Ease::backOut);
            inSky.push_back(one);
        } else {
            // No place is left for it, or its middle is out of view and could not be seen flying
            // up.
            thing->hide();
        }
    }
    // The hero was put in first, whatever its place. Sorting by index hands the pieces to their
    // new parent in the order they had on the page.
    std::ranges::sort(pieces, {}, [](auto& piece) { return piece->index(); });
    kite = cutOut(pieces, box.middle(), "Kite");
    float scale = high / box.size().y;
    // The size after scaling, not the present one, as the kite is still growing. A hero of 3.3 by
    // 5.5 is scaled by 0.8 and counts as 2.64 by 4.4 from now on.
    size = box.size() * scale;
    scaleTo(kite, scale, rising);
}

void KiteFlight::makeStrings() {
    tailLine = createObject("Tail", stage)->add<LineDrawing>();
    tailLine->colour = Colour::bytes(124, 82, 184);
    tailLine->width = 0.07f;
    line = createObject("String", stage)->add<LineDrawing>();
    line->width = 0.05f;
    line->colour = Colour::bytes(255, 255, 255);
    // As many pictures as bows says, since trailTail() and feast() tell bows from friends by their
    // position in onTail.
    const std::vector colours{Picture("kite/bow 0.6"), Picture("kite/bow 0.6 coral=sun"), Picture("kite/bow 0.6 coral=sea")};
    onTail.clear();
    for (auto& bow : colours) {
        onTail.push_back(createObject("Bow", stage));
        onTail.back()->setPosition(below);
        onTail.back()->add<Sprite>()->picture = bow;
    }
    // One point more than there are things on the tail: the first is where it is tied to the kite,
    // and point i carries onTail[i - 1]. Whoever adds to or takes from one list has to do the same
    // with the other.
    tail.assign(onTail.size() + 1, atEase);
}

void KiteFlight::frame() {
    if (!isFlying) return;
    time += frameLength;
    // The kite moves before all that hangs on it, so that string, tail and catching go by its new
    // position.
    loopTime < 0 ? fly(wind()) : flyLoop();
    isRidden ? ride() : runAlong();
    takeAlong();
    openFlowers();
    trailTail();
    pushClouds();
}

/// The finger is the wind; without one it plays by itself.
Vec2 KiteFlight::wind() {
    auto fingers = playingFingers();
    if (!fingers.empty()) {
        if (fingers.front().isNew) ::play(AudioClip("whoosh"), {.overlaps = true});
        if (fingers.front().isGone) playUnlessAnswered("puff-down");
        return fingers.front().position();
    }
    // Sways around the resting place, between -0.4 and 2.4 across and between 1.5 and 2.5 in
    // height. The two speeds differ, so the path does not simply go to and fro on one line.
    return atEase + Vec2{1.4f * std::sin(time * 0.7f), 0.5f * std::sin(time * 1.3f)};
}

void KiteFlight::fly(Vec2 to) {
    constexpr float pull = 9, drag = 3.4f, lean = 1.7f;
    Rect view = mainCamera()->view();
    // Keeps the whole width of the kite in view, which needs a view at least as wide as the kite.
    to.x = std::clamp(to.x, view.min.x + size.x / 2, view.max.x - size.x / 2);
    // During the feast the lower limit rises from 0.8 to 2.2, which keeps the kite higher above
    // the friends on the flowers.
    to.y = std::clamp(to.y, isFeast ? 2.2f : 0.8f, 2.7f);
    // A damped spring: the pull grows with the distance and the drag with the speed. A drag of 3.4
    // is below the 6 at which a pull of 9 would settle without swinging, so the kite overshoots a
    // little.
    speed += ((to - kite->position()) * pull - speed * drag) * frameLength;
    kite->setPosition(kite->position() + speed * frameLength);
    // Leans against its sideways speed: at 10 to the right it turns by -17 degrees, and beyond 24
    // it leans no further. The small sway comes on top.
    kite->setTurn(std::clamp(-speed.x * lean, -24.f, 24.f) + 2 * std::sin(time * 3));
}

/// Below the kite, on its feet as long as the string is long enough.
void KiteFlight::runAlong() {
    constexpr float pace = 5, string = 4, near = 0.6f, before = 2.6f;
    auto animator = dinosaur->get<Animator>();
    Vec2 at = dinosaur->position(), hold = kite->position() - Vec2{0, size.y / 2};
    // The goal is 2.6 to the left of the kite's lower end, but not beyond the left edge of the
    // view.
    float edge = mainCamera()->view().min.x + 1.4f, way = std::max(edge, hold.x - before) - at.x;
    bool isBehind = std::abs(way) > near;
    // The clamp gives full pace from a distance of 1 and less below it, so the dinosaur slows down
    // before it stops within 0.6.
    if (isBehind) at.x += std::clamp(way, -1.f, 1.f) * pace * frameLength;
    float looks = isBehind ? way : hold.x - at.x;
    // Turned by the sign of its width; the size is taken from the height, so turning round does
    // not change it.
    dinosaur->setLocalScale({std::copysign(dinosaur->localScale().y, looks), dinosaur->localScale().y});
    // With the kite at 2.7 and 4.4 high, the string is held at 0.5 and its end hangs at -3.5, so
    // the feet leave the ground at -4.1. At a height of 2 the end would be at -4.2 and they stay
    // down.
    float foot = std::max(ground, hold.y - string);
    at.y = mix(at.y, foot, 0.12f);
    dinosaur->setPosition(at);
    bool isUp = at.y > ground + 0.35f;
    // The exchange makes it giggle once at take-off and not in every frame in the air. The next
    // line resets the flag after landing.
    if (isUp && !std::exchange(isLifted, isUp)) ::play(AudioClip("giggle"));
    isLifted = isUp;
    animator->play(isUp ? "floating" : isBehind ? "run" : "idle");
    drawString(hold);
}

void KiteFlight::drawString(Vec2 hold) {
    // The string is a quadratic curve through 13 points. Its control point lies 0.4 below the
    // halfway point, so the middle sags by 0.2. The dinosaur has to be in place before this, as
    // the string starts at its mouth.
    Vec2 mouth = dinosaur->get<Figure>()->point("mouth"), middle = (mouth + hold) / 2 - Vec2{0, 0.4f};
    line->points.clear();
    for (int i = 0; i <= 12; i++) {
        float share = static_cast<float>(i) / 12;
        line->points.push_back(mix(mix(mouth, middle, share), mix(middle, hold, share), share));
    }
}

/// What the kite touches hangs on to its tail. With the last one there is a feast.
void KiteFlight::takeAlong() {
    Rect reach = Rect::around(kite->position(), size);
    // Goes by the middle of a thing, and takes at most one in a frame.
    auto caught = std::ranges::find_if(inSky, [&](auto& one) { return reach.holds(one->position()); });
    if (caught == inSky.end()) return;
    ::play(AudioClip("sparkle"), {.overlaps = true});
    copyAt(objectTemplate("core/effects/success"), (*caught)->position());
    // It may still be flying up to its place, and that motion would work against the tail, which
    // sets its position from now on.
    motion::stopAll(*caught);
    scaleTo(*caught, (*caught)->localScale() * onTailSize, 0.3f);
    tail.push_back((*caught)->position());
    onTail.push_back(*caught);
    inSky.erase(caught);
    if (inSky.empty()) beginLoop();
}

/// With all of them it is strong enough to carry somebody.
void KiteFlight::beginLoop() {
    // From the next frame on flyLoop() steers instead of fly(), and ride() takes over from
    // runAlong().
    loopTime = 0;
    loopMiddle = {kite->position().x, 1.5f};  // so that all of it stays in view
    isRidden = true;
    ::play(AudioClip("cheer"));
    ::play(AudioClip("giggle"));
    plantBuds();
    for (auto& cloud : clouds) cloud->get<Alive>()->greet();
}

/// Head over heels.
void KiteFlight::flyLoop() {
    constexpr float whole = 1.8f;
    loopTime += frameLength;
    // The sine makes the turn slow at both ends and fast at the top without changing where it
    // ends. After a quarter of the time the angle is 360 * (0.25 - 1 / 12) = 60 degrees instead of
    // 90.
    float share = std::min(1.f, loopTime / whole), angle = 360 * (share - std::sin(share * 6.2832f) / 12);
    // At angle 0 the path is at its lowest point. The kite covers only 0.3 of the way to the path
    // in each frame, so it glides in from wherever it was.
    kite->setPosition(mix(kite->position(), loopMiddle + turned({0, -loopHeight}, angle), 0.3f));
    kite->setTurn(angle);
    speed = {};
    // The share is capped at exactly 1, so the comparison holds, and the time below zero gives the
    // kite back to fly().
    if (share == 1) loopTime = -1;
}

/// It dangles from the string.
void KiteFlight::ride() {
    // The string is shorter than in runAlong(), 2.4 instead of 4, so the kite lifts the dinosaur
    // off the ground much sooner.
    constexpr float following = 0.12f, string = 2.4f, swing = 2;
    Vec2 hold = kite->position() - Vec2{0, size.y / 2};
    Vec2 place{hold.x, std::max(ground, hold.y - string)};
    dinosaur->setPosition(mix(dinosaur->position(), place, following));
    dinosaur->setTurn(std::clamp(speed.x * swing, -20.f, 20.f));
    dinosaur->get<Animator>()->play(place.y > ground + 0.2f ? "floating" : "happy");
    drawString(hold);
}

/// Whose petals are most like it.
Picture KiteFlight::flowerIn(Colour colour) const {
    // Compares by the sum of the differences in red, green and blue. The petal colour is what
    // follows the last equals sign in the picture's name, or the whole name if there is none. The
    // list of flowers must not be empty.
    return *std::ranges::min_element(flowers, {}, [&](auto& flower) {
        std::string name = flower.name();
        Colour petals = ::colour(name.substr(name.rfind('=') + 1));
        return std::abs(petals.r - colour.r) + std::abs(petals.g - colour.g) + std::abs(petals.b - colour.b);
    });
}

/// All over the meadow, from its one side to the other.
void KiteFlight::plantBuds() {
    constexpr float apart = 2.3f, edge = 2.8f, closed = 0.35f, back = -4, front = -4.7f;
    float wide = mainCamera()->view().size().x - 2 * edge;
    // In a view 18 wide, 12.4 remain between the edges, which gives 5 + 1 = 6 buds. With more
    // friends than that there are as many buds as friends, and feast() relies on this.
    int count = std::max(static_cast<int>(wide / apart) + 1, static_cast<int>(onTail.size() - bows));  // one for each friend
    for (int i = 0; i < count; i++) {
        // Spread evenly from edge to edge, with every other one in the front row. Six buds over
        // 12.4 run from -6.2 to 6.2.
        Vec2 place{wide * (static_cast<float>(i) / static_cast<float>(count - 1) - 0.5f), i % 2 ? front : back};
        Colour colour = colours[static_cast<size_t>(i) % colours.size()];
        auto flower = createObject("Bud", stage);
        flower->setPosition(place);
        flower->add<Sprite>()->picture = flowerIn(colour);
        flower->add<Animator>()->play("swing");
        flower->setLocalScale(0);
        scaleTo(flower, closed, 0.5f).ease(Ease::backOut);
        buds.push_back({flower, colour});
    }
}

/// Where the kite flies over them. The rainbow is the larger the more there are.
void KiteFlight::openFlowers() {
    constexpr float near = 1.5f, opening = 0.5f;
    // The buds wait until the loop is over, so the kite does not open them while it turns.
    if (!isRidden || isFeast || loopTime >= 0) return;
    for (auto& bud : buds) {
        // Only the distance sideways counts; the height of the kite does not matter.
        if (bud.isOpen || std::abs(bud.flower->position().x - kite->position().x) > near) continue;
        bud.isOpen = true;
        scaleTo(bud.flower, 1, opening).ease(Ease::backOut);
        auto drops = copyAt(objectTemplate("games/colouring/pads/own_drops"), bud.flower->position() + Vec2{0, 3.4f}, stage);
        drops->get<Particles>()->tints = {bud.colour};
        ::play(AudioClip("star-chime"), {.overlaps = true});
        auto open = std::ranges::count_if(buds, &Bud::isOpen);
        float share = static_cast<float>(open) / static_cast<float>(buds.size());
        rainbow->show();
        // Grows from 0.3 towards full size: with 3 of 6 open the scale is 0.65.
        scaleTo(rainbow, mix(0.3f, 1, share), opening).ease(Ease::backOut);
        // Reached once, with the last bud, since open ones are skipped above. The handle is kept
        // for leave() to stop the routine.
        if (share == 1) landing = run(feast());
    }
}

/// Who hung on the tail hops among the flowers.
Routine KiteFlight::feast() {
    constexpr float landingTime = 0.8f, apart = 0.15f, large = 1.15f, pause = 1, flowerHeight = 2.35f;
    isFeast = true;
    co_await seconds(0.5f);
    ::play(AudioClip("cheer"));
    copyAt(objectTemplate("core/effects/confetti"), {0, 5.4f}, stage);
    std::vector<Ref<Object>> friends;
    // The bows are at the front of the list and stay on the kite. Tail points go along with the
    // friends, which keeps the two lists in step.
    while (onTail.size() > bows) {
        friends.push_back(onTail.back());
        onTail.pop_back();
        tail.pop_back();
    }
    for (size_t i = 0; i < friends.size(); i++) {  // each on a flower of its own
        // Spreads the friends over the row: with 6 buds and 4 friends they get numbers 0, 1, 3 and
        // 4. No two share one, as there are at least as many buds as friends.
        auto& flower = buds[i * buds.size() / friends.size()].flower;
        // Half of the friend's height at its final scale is added, so that its lower edge and not
        // its middle rests on the flower.
        float sitting = flowerHeight + boundsOf(*friends[i]).size().y * large / 2;
        scaleTo(friends[i], friends[i]->localScale() * large, landingTime);
        motion::jump(friends[i], flower->position() + Vec2{0, sitting}, 1.2f, 1, landingTime);
        ::play(AudioClip("pop"), {.overlaps = true});
        co_await seconds(apart);
    }
    co_await seconds(landingTime);
    // Goes on until leave() stops the routine.
    while (true) {
        for (size_t i = 0; i < friends.size(); i++) {
            perform(friends[i], Trick::leap, {}, colours[i % colours.size()]);
            co_await seconds(pause);
        }
        co_await seconds(pause);  // a single one has to land first
    }
}

/// Towards the side that has more room.
void KiteFlight::trailTail() {
    constexpr float bow = 0.65f, cutting = 1.15f, fall = 0.3f, wind = 5, turning = 0.04f, edge = 0.8f;
    Rect view = mainCamera()->view();
    // Changes by 4 percent of the difference in each frame, so the tail swings over gradually when
    // the kite crosses the middle.
    side = mix(side, kite->position().x > 0 ? -1 : 1, turning);
    tail[0] = kite->position() + Vec2{size.x * 0.15f * side, -size.y * 0.1f};
    // Works from the kite outwards, as each point is pulled along by the one before it, which must
    // already be in place.
    for (size_t i = 1; i < tail.size(); i++) {
        Vec2 hanging = tail[i] + Vec2{wind * side, 0.9f * std::sin(time * 4 - static_cast<float>(i)) - fall} * frameLength;
        Vec2 way = hanging - tail[i - 1];
        // A link can go slack but not stretch beyond its length: 0.65 for a bow and 1.15 for a
        // friend, which takes more room.
        tail[i] = tail[i - 1] + way.direction() * std::min(way.length(), i <= bows ? bow : cutting);
        tail[i] = {std::clamp(tail[i].x, view.min.x + edge, view.max.x - edge), std::max(tail[i].y, ground + edge)};
        onTail[i - 1]->setPosition(tail[i]);
        if (i <= bows) onTail[i - 1]->setTurn((tail[i] - tail[i - 1]).angle() + 90);
    }
    tailLine->points = tail;
}

/// What the kite brushes is glad and gives way.
void KiteFlight::pushClouds() {
    Rect box = Rect::around(kite->position(), size);
    for (auto& cloud : clouds) {
        Vec2 at = cloud->position();
        cloud->setPosition({at.x + 0.15f * frameLength, at.y});
        // Greets only when the kite is fast enough and the cloud's last animation is over, so a
        // long touch does not restart it in each frame.
        if (box.holds(at) && speed.length() > 1.5f && cloud->get<Animator>()->hasEnded()) cloud->get<Alive>()->greet();
        // A cloud that has drifted 2 beyond the right edge comes in again from 2 beyond the left.
        if (at.x > mainCamera()->view().max.x + 2) cloud->setPosition({mainCamera()->view().min.x - 2, at.y});
    }
}

Routine KiteFlight::leave() {
    constexpr float time = 0.5f;
    // Comes first, since frame() would otherwise go on placing the kite, the dinosaur and the tail
    // while the stage sinks.
    isFlying = false;
    landing.stop();
    PadController::instance->layAside(false);
    dinosaur->get<Animator>()->play("idle");
    dinosaur->setTurn(0);
    // Not awaited, so it runs beside the meadow's move, which takes the same time.
    move(stage, below, time).ease(Ease::sineIn);
    co_await move(meadow, below, time).ease(Ease::sineIn);
    stage->setPosition({});
    // Keeps its place across and puts it at -10 - 4.1 = -14.1, as far below its usual ground as
    // the meadow has sunk.
    dinosaur->setPosition({dinosaur->position().x, below.y + ground});
}

}  // namespace printables
