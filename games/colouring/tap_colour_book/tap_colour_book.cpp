/*
 * Lets a child colour the two drawings of a page, region by region. A press or a dropped brush
 * ends in `takeColour` when the region's colour is the chosen one; `regionColoured` then looks for
 * a white region, and `finishDrawing` adds the second drawing or ends the page. The number of
 * `drawings` tells which one is being worked on, so it must be empty when a page begins. Colouring
 * and choosing both calm the pots that the hint has set moving.
 */
#include "games/colouring/tap_colour_book/tap_colour_book.h"

#include "core/sound_manager/sound_manager.h"
#include "engine/animator.h"
#include "engine/collider.h"
#include "engine/touch.h"
#include "games/colouring/soaking.h"

namespace tap_colour_book {

namespace {
TapColourBookGame& game() { return *TapColourBookGame::instance; }

/// Small fingers miss thin regions: right beside one that takes the chosen colour is good enough.
Ref<Region> besideFinger() {
    constexpr float fingertip = 0.4f;
    // Regions already coloured are passed over, and the first fitting one found is taken, not the
    // nearest.
    for (auto& collider : collidersInCircle(touchingFinger().position(), fingertip))
        if (auto near = collider->get<Region>(); near && !near->isTouched && near->colour == game().chosenColour) return near;
    return nullptr;
}
}  // namespace

// ---- A region

void Region::pressed() {
    // A press on a wrong region is refused only if no fitting one lies beside the finger.
    if (auto meant = colour == game().chosenColour ? Ref<Region>(this) : besideFinger())
        meant->takeColour();
    else
        game().refuse();
}

void Region::takeColour() {
    // Marked before anything else, so a second touch while the colour still spreads neither starts
    // it again nor reports the region twice, which could finish the drawing twice.
    if (std::exchange(isTouched, true)) return;
    play(game().soaking);
    soakIn(this, coloured, touchingFinger().position());
    game().regionColoured();
}

Vec2 Region::place() const {
    constexpr int steps = 16;
    // Asks what a finger would really touch there, so parts covered by something else do not count
    // as this region.
    auto isHere = [this](Vec2 at) { return touchableAt(at) == objectPointer(); };
    Rect box = get<Sprite>()->bounds();
    // The middle is enough for most plain shapes; a ring or a crescent needs the search below.
    if (isHere(box.middle())) return box.middle();
    std::vector<Vec2> here, elsewhere;
    // The grid reaches one step beyond the box on each side: a box 16 wide is tried from -1 to 17.
    // The points outside count as elsewhere, so a spot at the rim does not seem roomy.
    for (int x = -1; x <= steps + 1; x++)
        for (int y = -1; y <= steps + 1; y++) {
            Vec2 at = box.min + box.size() * Vec2{static_cast<float>(x), static_cast<float>(y)} / steps;
            (isHere(at) ? here : elsewhere).push_back(at);
        }
    // The room of a point is its distance to the nearest point elsewhere, at most the width of the
    // box. The point with the most room lies deepest inside the region.
    auto room = [&](Vec2 at) {
        float nearest = box.size().x;
        for (Vec2 other : elsewhere) nearest = std::min(nearest, distance(at, other));
        return nearest;
    };
    auto widest = std::ranges::max_element(here, {}, room);
    // A region thinner than the grid may be missed by all points; its middle must do then.
    return widest == here.end() ? box.middle() : *widest;
}

// ---- A drawing

void DrawingPiece::layOut() {
    add("Paper", parts.paper);
    for (auto& [colour, paper, coloured] : parts.parts) {
        auto white = add(colour, paper);
        white->add<Outline>();
        auto region = white->add<Region>();
        region->colour = colour;
        // Added beside the white part and not below it, because `soakIn` hides the white part at
        // the end and would hide the colour with it.
        region->coloured = add(colour + " coloured", coloured);
        region->coloured->hide();
    }
    add("Lines", parts.lines);
}

Ref<Object> DrawingPiece::add(const std::string& name, const Picture& picture) {
    auto made = createObject(name, objectPointer());
    made->add<Sprite>()->picture = picture;
    return made;
}

void Drawing::created() {
    for (auto& piece : object().allBelow<DrawingPiece>()) piece->layOut();
    // Collected after the laying out, which is what makes the regions.
    regions = object().allBelow<Region>(true);
}

Ref<Region> Drawing::nextRegion() const {
    // The first white one in the order of the parts; null means that the drawing is finished.
    auto white = std::ranges::find_if(regions, [](auto& region) { return !region->isTouched; });
    return white == regions.end() ? nullptr : *white;
}

void Drawing::showColours() {
    for (auto& region : regions) {
        region->coloured->show();
        region->hide();
    }
}

// ---- Colours

void ColourPot::tapped() { game().choose(*this); }

void ColourPot::dragged() {
    constexpr int inFront = 500;
    // The brush appears only when the finger has left the pot, so a plain tap makes none. Choosing
    // comes along with it, so a drag needs no tap before.
    if (!carried && !isUnderFinger(object())) {
        game().choose(*this);
        carried = createObject("Brush");
        copyLooks(object().child(2), carried)->setLocalPosition({});
        moveToLayer(carried, Layer("UI"));
        shiftOrder(carried, inFront);
    }
    if (carried) carried->setPosition(touchingFinger().position());
}

void ColourPot::released() {
    // Without a brush this was no drag, and the usual release decides whether it was a tap.
    if (!carried) return Tappable::released();
    carried->destroy();
    carried = nullptr;
    // If the touch was lost, the brush vanishes and nothing is coloured.
    if (isTouchLost()) return;
    auto below = touchableAt(touchingFinger().position());
    auto region = below ? below->get<Region>() : nullptr;
    // Dropped on a region, it counts as a press and may be refused; dropped elsewhere, it colours
    // a fitting region nearby or does nothing.
    region ? region->pressed() : game().paintBesideFinger();
}

void ColourPot::disabled() {
    // A brush in the hand is no child of the pot, so it would stay behind.
    if (carried) carried->destroy();
}

void TapColourBookGame::choose(ColourPot& chosen) {
    playClick();
    chosenColour = chosen.name();
    for (auto& pot : pots) pot->child(2)->setShown(pot->name == chosenColour);
    calmPots();
    punchScale(chosen.object().child(1), {0.15f, 0.15f}, 0.4f);
}

void TapColourBookGame::calmPots() {
    for (auto& pot : pots) {
        // Stopping alone would leave a pot at whatever size the hint had brought it to, so the
        // scale is set back as well.
        motion::stopAll(pot);
        pot->setLocalScale(1);
    }
}

/// The chosen pot says no; while none is chosen, all ask for it.
void TapColourBookGame::refuse() {
    play(refusal);
    for (auto& pot : pots)
        if (chosenColour.empty())
            punchScale(pot->child(1), {0.2f, 0.2f}, 0.5f);
        else if (pot->name == chosenColour)
            shakeTurn(pot->child(1), 12, 0.5f);
}

// ---- A page

void TapColourBookGame::started() {
    // Noted before `finishPage` moves the control away; `playAgain` brings it back here.
    controlHome = control->position();
    pages = book->pages;
    shuffle(pages);
    addDrawing();
}

/// Where the drawing is coloured already, nothing else answers.
void TapColourBookGame::frame() {
    hint.step();
    if (isPointerPressed() && pointer().isForNobody) paintBesideFinger();
}

void TapColourBookGame::paintBesideFinger() {
    if (auto region = besideFinger()) region->takeColour();
}

void TapColourBookGame::showPlace() {
    // The second drawing, or a next page in the same place, keeps the surroundings that are there.
    if (place->picture == page().place) return;
    place->picture = page().place;
    for (Object* old : surroundingsPlace->children()) old->destroy();
    copyAt(page().surroundings, surroundingsPlace->position(), surroundingsPlace);
}

void TapColourBookGame::addDrawing() {
    // Taken before the new drawing is added, so it is 0 for the first and 1 for the second, and
    // serves as index into all lists of the page.
    size_t number = drawings.size();
    showPlace();
    auto& look = page().drawings.at(number);
    // The first one begins at the work place and moves to `places[0]` when it is finished; the
    // second stands at its own place from the start.
    auto drawing = copyAt(look, number == 0 ? page().workPlace : page().places.at(number), drawingPlaces.at(number));
    drawings.push_back(drawing->get<Drawing>());
    patternFrame->show();
    pattern = copyAt(look, patternPlace->position() + page().patternPlaces.at(number), patternPlace);
    moveToLayer(pattern, Layer("UIDown"));
    pattern->get<Drawing>()->showColours();
    patternFrame->hide();  // until there is something in it
    // Both stay at size 0 until `appear` shows them a second later.
    drawing->setLocalScale(0);
    pattern->setLocalScale(0);
    run(appear(drawing, page().patternSizes.at(number)));
    waitForChild(7);
}

/// As large as it may be without leaving the view at the top.
static void fitToWork(Ref<Object> item, float size) {
    constexpr float highest = 4.6f;
    item->setLocalScale(size);
    float top = boundsOf(*item).max.y, foot = item->position().y;
    // Scaling keeps the foot in place, so only the height above it is fitted. With the foot at -2
    // and the top at 5.3, a size of 1.3 becomes 1.3 * 6.6 / 7.3, about 1.18.
    if (top > highest) item->setLocalScale(size * (highest - foot) / (top - foot));
}

Routine TapColourBookGame::appear(Ref<Object> drawing, float patternSize) {
    constexpr float firstSize = 1.3f, secondSize = 1.15f;  // while it is coloured; the first one steps back to its own size
    co_await seconds(1);
    patternFrame->show();
    fitToWork(drawing, drawings.size() == 1 ? firstSize : secondSize);
    pattern->setLocalScale(patternSize);
    for (auto& one : {drawing, pattern}) punchScale(one, {0.1f, 0.1f}, 0.5f);
}

void TapColourBookGame::regionColoured() {
    bee->hide();
    calmPots();
    waitForChild(8);
    // The drawing at the back is the one being coloured. The region just touched is marked
    // already, though its colour is still spreading.
    if (!drawings.back()->nextRegion()) finishDrawing();
}

/// The first one steps back and makes room for the second.
void TapColourBookGame::finishDrawing() {
    auto makeWay = [this] {
        pattern->destroy();
        patternFrame->hide();
    };
    if (drawings.size() == 2) {
        makeWay();
        return finishPage();
    }
    auto first = drawings[0];
    scaleTo(first, 1, 1).after(0.5f);
    // The next drawing comes only after the first has arrived, and until then the pattern stays.
    // `drawings` holds one entry at that time, so `addDrawing` takes the second look.
    move(first, page().places.at(0), 1).ease(Ease::linear).after(0.5f).then([this, makeWay] {
        makeWay();
        addDrawing();
    });
}

void TapColourBookGame::finishPage() {
    // Opens the way for `playNext` and `playAgain`, which do nothing before.
    isPageFinished = true;
    for (auto& drawing : drawings) drawing->get<Animator>()->setOn(true);
    falling = copyAt(confetti, confetti->position());
    play(complete);
    move(control, controlPlace->position(), 1).ease(Ease::linear);
}

void TapColourBookGame::playNext() {
    if (!isPageFinished) return;
    // After the last page comes the first: with 5 pages, 4 leads to 0. The check above keeps early
    // taps from skipping pages.
    pageIndex = (pageIndex + 1) % pages.size();
    playAgain();
}

void TapColourBookGame::playAgain() {
    // Cleared with the first tap, so further ones cannot tear down the page just begun.
    if (!std::exchange(isPageFinished, false)) return;
    playClick();
    move(control, controlHome, 1).ease(Ease::linear);
    if (falling) falling->destroy();
    for (auto& drawing : drawings) drawing->destroy();
    // Emptied before `addDrawing`, which would otherwise look for a third drawing.
    drawings.clear();
    addDrawing();
}

// ---- The hint

void TapColourBookGame::waitForChild(float patience) { hint.start(hint.action, patience); }

/// A bee shows where, and a pot with what, unless that is chosen already.
void TapColourBookGame::showNext() {
    auto white = drawings.back()->nextRegion();
    // Between two drawings all is coloured, and there is nothing to show.
    if (!white) return;
    bee->show();
    bee->setPosition(white->place());
    calmPots();
    for (auto& pot : pots)
        if (pot->name == white->colour && pot->name != chosenColour)
            scaleTo(pot, 1.25f, 0.7f).ease(Ease::linear).loops(0, Loop::backAndForth);
}

}  // namespace tap_colour_book
