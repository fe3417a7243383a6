/*
 * Cuts a photograph into cells and loose pieces, and moves the pieces between slot, hand and cell.
 * `cutPhotograph` fills both lists and has to be done before `scatter`, which gives the pieces
 * their slots; `removePieces` empties the lists for another round. A cell and its piece share one
 * picture, and by that `findPlace` recognises where a piece belongs.
 */
#include "core/pictures/photo_puzzle.h"

#include "core/scene_components/screen.h"
#include "core/sound_manager/sound_manager.h"
#include "core/sound_manager/sparing.h"
#include "engine/touch.h"

namespace {

constexpr float pixelsPerUnit = 100;  ///< of a photograph
constexpr float easyToTouch = 1.25f;  ///< so much larger than they look are pieces for the finger

// Copies row by row. The part must lie wholly inside the photograph, as nothing here checks it.
Texture partOf(const Texture& whole, int x0, int y0, int width, int height) {
    Texture part(width, height);
    auto to = part.paint();
    for (int y = 0; y < height; y++)
        std::copy_n(whole.pixels().begin() + size_t(y0 + y) * whole.width() + x0, width, to.begin() + size_t(y) * width);
    return part;
}

/// From the middle of the picture to the middle of all that is not empty, in pixels.
Vec2 seenMiddleOf(const Texture& picture) {
    // `seen` begins inside out, its least corner at the far end and its greatest at zero, so the
    // first visible pixel sets both. If only the right half of 400 by 300 pixels is visible, the
    // result is (100, 0).
    Vec2 whole(picture.width(), picture.height());
    Rect seen{whole, {}};
    for (int y = 0; y < picture.height(); y++)
        for (int x = 0; x < picture.width(); x++)
            if (picture.at(x, y).a > 100) seen = seen.with({Vec2(x, y), Vec2(x + 1, y + 1)});
    // A visible pixel makes `max` at least (1, 1), so zero means that nothing was seen.
    return seen.max == Vec2{} ? Vec2{} : seen.middle() - whole / 2;
}

}  // namespace

// ---- Pieces

Vec2 PhotoPiece::restingPlace() const {
    // The way to the seen middle shrinks and turns with the piece, so it is scaled and turned
    // before it is taken off.
    return startPlace->position() - turned(seenMiddle * restingScale(), defaultRotation) * object().parent()->scale();
}

void PhotoPiece::started() {
    onNewShape.listen(this, [this] {
        if (startPlace && !isDropped && !isInHand) glideBack(0.5f);
    });
}

void PhotoPiece::takeUp(int steps) {
    isInHand = true;
    motion::stopAll(this);
    // Only the difference to what it is raised already is added, so a piece caught in its glide
    // does not climb twice.
    shiftOrder(this, steps - std::exchange(raised, steps));
    object().setLocalScale(1);
    object().setLocalTurn(0);
}

void PhotoPiece::followFinger() { setPosition(touchingFinger().position()); }

bool PhotoPiece::findPlace() {
    Picture picture = get<Sprite>()->picture;
    for (auto& collider : collidersAt(touchingFinger().position())) {
        auto cell = collider->get<Sprite>();
        // The piece lies under the finger itself and shows the same picture, so it must be left
        // out.
        if (collider->objectPointer() == objectPointer() || !cell || cell->picture != picture) continue;
        isDropped = true;
        cell->setOn(true);
        hide();
        return true;
    }
    return false;
}

// Until it arrives it cannot be touched and stays in front; `raised` is taken back only at the
// end. The way takes half a second, however fast it turns.
void PhotoPiece::glideBack(float turningSeconds) {
    isInHand = false;
    get<Box>()->setOn(false);
    turnTo(this, defaultRotation, turningSeconds).ease(Ease::linear);
    scaleTo(this, restingScale(), turningSeconds).ease(Ease::linear);
    move(this, restingPlace(), 0.5f).ease(Ease::linear).then([this] {
        shiftOrder(this, -std::exchange(raised, 0));
        get<Box>()->setOn(true);
    });
}

void PhotoPiece::hopBack() {
    play(AudioClip("boing-small"), {.overlaps = true});
    glideBack(0.3f);
    // `glideBack` has just switched the box off, so this must come after it.
    get<Box>()->setOn(true);
    punchScale(get<Sprite>(), {0.1f, 0.1f}, 0.3f);
}

void PhotoPiece::stir() {
    playUnlessAnswered("click");
    if (!motion::isAnyRunning(this)) punch(this, {0, 0.15f}, 0.3f);
}

// ---- The cutter

std::string PhotoCutter::mistakeInScene() const {
    // `scatter` takes one slot for each piece by index, so too few slots would lead it past the
    // end of the list.
    return piecePlaces.size() < size_t(rowCount * colCount) ? "there are more pieces than slots for them" : "";
}

HelpingHand::Move PhotoCutter::nextPiece() const {
    for (size_t i = 0; i < pieces.size(); i++)
        if (auto piece = pieces[i]->get<PhotoPiece>(); piece && !piece->isDropped) return {piece, cells[i]};
    return {};
}

Ref<Sprite> PhotoCutter::addPiece(size_t index) {
    auto piece = copy(pieceTemplate, resultSprite);
    piece->name = std::to_string(index);
    return piece->get<Sprite>();
}

Routine PhotoCutter::cutPhotograph() {
    // Both lists are full before the first wait, so index i means the same place in each, even
    // while the cutting goes on.
    for (auto* list : {&cells, &pieces})
        for (int i = 0; i < rowCount * colCount; i++) {
            list->push_back(addPiece(i));
            list->back()->object().hide();
        }
    co_await seconds(0.05f);

    Texture photo = photograph(*cam, fixedWidth, fixedHeight);
    resultSprite->picture = Picture::from(photo);
    resultSprite->show();
    for (int i = 0; i < rowCount * colCount; i++) {
        cutOut(i, photo);
        co_await nextFrame();
    }
}

// In the 2 by 2 grid of 800 by 600 pixels, index 3 starts at pixel (400, 300), is 4 by 3 units
// large and has its middle at (2, 1.5). The divisions are whole: 3 columns would be 266 wide and
// leave 2 pixels uncut.
void PhotoCutter::cutOut(int index, const Texture& photo) {
    int width = fixedWidth / colCount, height = fixedHeight / rowCount;
    int x = index % colCount * width, y = index / colCount * height;
    Texture part = partOf(photo, x, y, width, height);
    Picture picture = Picture::from(part);
    Vec2 size = Vec2(width, height) / pixelsPerUnit, corner = Vec2(x - fixedWidth / 2.f, y - fixedHeight / 2.f) / pixelsPerUnit;
    for (auto& piece : {cells.at(index), pieces.at(index)}) {
        piece->picture = picture;
        piece->object().setLocalPosition(corner + size / 2);
        auto box = piece->get<Box>() ? piece->get<Box>() : piece->object().add<Box>();
        box->size = size;
        piece->show();
    }
    // The cell stays off until `findPlace` switches it on.
    cells[index]->setOn(false);
    auto piece = makeLoose(pieces[index]);
    piece->seenMiddle = seenMiddleOf(part) / pixelsPerUnit;
    // This replaces the box size from the loop, and `offset` moves the box to the part that is
    // seen.
    piece->get<Box>()->size = size * easyToTouch;
    piece->get<Box>()->offset = piece->seenMiddle;
}

void PhotoCutter::scatter() {
    for (size_t i = 0; i < pieces.size(); i++) {
        // Slot i is exchanged with one from i onwards, so no slot is given twice, and spare slots
        // get their chance too.
        std::swap(piecePlaces[i], piecePlaces[randomInt(int(i), int(piecePlaces.size()))]);
        auto piece = pieces[i]->get<PhotoPiece>();
        // The slot and the turn are set first, because `restingPlace` and `restingScale` read
        // them.
        piece->startPlace = piecePlaces[i];
        piece->defaultRotation = randomFloat(slant.x, slant.y);
        move(piece, piece->restingPlace(), 0.5f).ease(Ease::linear);
        turnTo(piece, piece->defaultRotation, 0.5f).ease(Ease::linear);
        scaleTo(piece, piece->restingScale(), 0.5f).ease(Ease::linear);
    }
}

void PhotoCutter::removePieces() {
    for (auto* list : {&cells, &pieces}) {
        for (auto& piece : *list) piece->destroy();
        // `cutPhotograph` appends, so leftovers would shift every index.
        list->clear();
    }
}
