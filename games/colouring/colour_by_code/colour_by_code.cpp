/*
 * Lets a child colour a page whose regions are told apart by their exact colour. readRegions finds
 * them and lowers their alpha to alphaCode, regionAt looks a touched pixel up by its colour, and
 * fill sets the alpha back to 255. Control goes from the leaves, which unlock painting once all
 * are away, through selectColour and tapped to paint or refuse, and from the last region to
 * finishPage. canMoveLeaves and canPaint decide which touches count, and the routines that animate
 * clear canPaint while they run. One index serves the palette, the pots, Region::colour and
 * selected, so their orders have to match.
 */
#include "games/colouring/colour_by_code/colour_by_code.h"

#include "core/button/pull_out.h"
#include "core/game_manager/game_manager.h"
#include "core/helpers/small_hands.h"
#include "core/paint/cell_grid.h"
#include "core/scene_components/screen.h"
#include "core/sound_manager/sound_manager.h"
#include "engine/camera.h"
#include "engine/collider.h"
#include "engine/touch.h"

namespace colour_by_code {

// ---- The page

int CodedPage::colourOf(Pixel pixel) const {
    for (size_t i = 0; i < palette.size(); i++) {
        Pixel paint = Pixel::of(palette[i]);
        // With a paint of red 200 and an offset of 10, reds 200 down to 191 belong to it and 190
        // does not. Two paints with equal green and blue therefore need reds at least 10 apart, or
        // the earlier one takes the other's regions.
        int less = paint.r - pixel.r;
        if (pixel.g == paint.g && pixel.b == paint.b && less >= 0 && less < colourOffset) return static_cast<int>(i);
    }
    return -1;
}

void CodedPage::readRegions() {
    auto sprite = get<Sprite>();
    Rect box = sprite->picture.box();
    seenTexture = sprite->picture.texture();
    // The same page serves every level, so nothing of the last picture may stay.
    regions.clear();
    filledCount = 0;
    auto pixels = seenTexture.paint();
    int width = seenTexture.width();
    constexpr int room = 24;  // pixels above and below a spot that a finger finds
    // Alpha is left out of the comparison because the rows above already carry alphaCode while
    // those below are still at 255. x needs no check, as the middle of a run lies within the row.
    auto isInside = [&](int x, int y, Pixel code) {
        if (y < 0 || y >= seenTexture.height()) return false;
        Pixel pixel = pixels[static_cast<size_t>(y) * static_cast<size_t>(width) + static_cast<size_t>(x)];
        return pixel.r == code.r && pixel.g == code.g && pixel.b == code.b;
    };
    // Each row is read in runs of equal pixels. A run holds at least its first pixel, so x always
    // moves on.
    for (int y = 0; y < seenTexture.height(); y++)
        for (int x = 0, end; x < width; x = end) {
            auto row = pixels.subspan(static_cast<size_t>(y) * static_cast<size_t>(width), static_cast<size_t>(width));
            Pixel code = row[static_cast<size_t>(x)];
            for (end = x; end < width && row[static_cast<size_t>(end)] == code;) end++;
            int colour = code.a == 255 ? colourOf(code) : -1;
            if (colour < 0) continue;
            // The colour alone is the key: patches that do not touch but share it are one region
            // and are filled together.
            auto region = std::ranges::find(regions, code, &Region::code);
            if (region == regions.end()) region = regions.insert(region, {code, colour});
            int middle = (x + end) / 2;
            // The widest run wins, but only with enough of the same colour above and below its
            // middle: a run from 100 to 200 is tested at 150. A region that is too flat everywhere
            // keeps width 0 and gets no spot.
            if (end - x > region->width && isInside(middle, y - room, code) && isInside(middle, y + room, code)) {
                region->width = end - x;
                region->spot = {static_cast<float>(middle) + 0.5f, static_cast<float>(y) + 0.5f};
            }
            // Only alpha changes, so that regionAt can still read from the pixel which region it
            // is.
            for (int i = x; i < end; i++) row[static_cast<size_t>(i)].a = alphaCode;
        }
    seenTexture.changed();
    sprite->picture = Picture::from(seenTexture, box);
}

Vec2 CodedPage::placeOf(const Region& region) const {
    Rect box = get<Sprite>()->bounds();
    // A spot at 330 of 1320 pixels, on a page from -4 to 4, lies at -4 + 0.25 * 8 = -2. regionAt
    // goes the opposite way.
    return {box.min.x + region.spot.x / static_cast<float>(seenTexture.width()) * box.size().x,
            box.min.y + region.spot.y / static_cast<float>(seenTexture.height()) * box.size().y};
}

CodedPage::Region* CodedPage::regionAt(Vec2 place) {
    Rect box = get<Sprite>()->bounds();
    int x = static_cast<int>((place.x - box.min.x) / box.size().x * static_cast<float>(seenTexture.width()));
    int y = static_cast<int>((place.y - box.min.y) / box.size().y * static_cast<float>(seenTexture.height()));
    // A place on the far edge gives an index one too high, and one beside the page gives more;
    // both read the nearest edge pixel.
    Pixel pixel = seenTexture.at(std::clamp(x, 0, seenTexture.width() - 1), std::clamp(y, 0, seenTexture.height() - 1));
    // Full alpha means an outline, a detail or a region already filled, so a filled region cannot
    // be tapped again.
    if (pixel.a == 255) return nullptr;
    // The codes were stored with full alpha, so the pixel needs it back to be found.
    pixel.a = 255;
    auto region = std::ranges::find(regions, pixel, &Region::code);
    return region == regions.end() ? nullptr : &*region;
}

// Expects a region that is not yet filled: a second call would change no pixel but still raise
// filledCount, and paint() would take the page for finished too early.
void CodedPage::fill(Region& region) {
    Pixel faint = region.code;
    faint.a = alphaCode;
    std::ranges::replace(seenTexture.paint(), faint, region.code);
    seenTexture.changed();
    region.isFilled = true;
    filledCount++;
}

Picture CodedPage::cutOut() const {
    constexpr Pixel paper{255, 255, 255, 255}, nothing{45, 33, 67, 0};  // of the outlines' colour, so that no pale rim is left
    auto figure = seenTexture.copy();
    auto pixels = figure.paint();
    CellGrid grid{figure.width(), figure.height()};
    std::vector<bool> isAround(pixels.size()), isInside(pixels.size());
    // From the corner through white and through all that is not solid. Regions still unfilled
    // would be washed away too, so the page has to be complete.
    grid.flood(
        0, [&](size_t at) { return !isAround[at] && (pixels[at] == paper || pixels[at].a < 255); },
        [&](size_t at) { isAround[at] = true; });
    // From the middle to all that hangs together with it. White enclosed by the figure was not
    // reached before and stays, while things standing apart are left out.
    grid.flood(
        grid.index(grid.width / 2, grid.height / 2), [&](size_t at) { return !isAround[at] && !isInside[at]; },
        [&](size_t at) { isInside[at] = true; });
    for (size_t i = 0; i < pixels.size(); i++)
        if (!isInside[i]) pixels[i] = nothing;
    figure.changed();
    // Half the pixels in the same box, so the figure keeps its size in the scene.
    return Picture::from(figure.scaled(figure.width() / 2, figure.height() / 2), get<Sprite>()->picture.box());
}

/// Who scribbles over a region as with a crayon means the one where that began, wherever it ends, also beside the page.
void CodedPage::released() {
    auto& game = *ColourByCodeGame::instance;
    Finger begun = touchingFinger();
    // Moves a copy of the finger back to where it came down, so that position() tells the place
    // where the stroke began.
    begun.screen = begun.start;
    auto region = regionAt(begun.position());
    if (!isTouchLost() && region && region->colour == game.selected)
        game.tapped(begun.position());
    else
        Tappable::released();
}

void CodedPage::tapped() { ColourByCodeGame::instance->tapped(tappedPlace()); }

// ---- Leaves

void HidingLeaf::close(float seconds) {
    isAway = false;
    auto& page = *ColourByCodeGame::instance->page;
    // The offset grows with the page: a cover of (2, 1) at scale 1.5 lies (3, 1.5) from the
    // middle.
    move(this, page.position() + cover * page.object().scale().y, seconds);
}

void HidingLeaf::pressed() {
    auto& game = *ColourByCodeGame::instance;
    if (isAway || !game.canMoveLeaves) {
        shakeTurn(this, 6, 0.4f);
        return;
    }
    // Has to be set before leafLeft, which asks whether all leaves are away.
    isAway = true;
    play(sound, {.overlaps = true});
    move(this, startPlace, 1).ease(Ease::linear);
    game.leafLeft();
}

// ---- The game

int& ColourByCodeGame::savedLevel() { return GameManager::instance->gameData.currentImageIndex; }

void ColourByCodeGame::started() {
    beginGame();
    for (size_t i = 0; i < pots.size(); i++) pots[i]->colour = codedPage->palette.at(i);
    for (auto& leaf : leaves) leaf->close(0.6f);
    onNewShape.listen(this, &ColourByCodeGame::layOutAnew);
    play(rustle);
    run(openPage(1.5f));
}

Routine ColourByCodeGame::openPage(float delay) {
    chooseLevel(pictures.size());
    square->picture = faint->picture = pictures[static_cast<size_t>(levelId)];
    // The new picture comes with its paints solid, so it stays hidden until readRegions has made
    // them faint.
    square->object().hide();
    faint->object().hide();
    page->play("idle");
    co_await seconds(delay);
    codedPage->readRegions();
    square->object().show();
    faint->object().show();
    play(appearing);
    cheer();
    canMoveLeaves = true;
}

void ColourByCodeGame::cheer() { monkey->play(cheers.at(static_cast<size_t>(randomInt(0, static_cast<int>(cheers.size()))))); }

void ColourByCodeGame::leafLeft() {
    if (!std::ranges::all_of(leaves, [](auto& leaf) { return leaf->isAway; })) return;
    canMoveLeaves = false;
    canPaint = true;
}

/// Always taken, also while the page does not listen yet.
void ColourByCodeGame::selectColour(int i) {
    playClick();
    wanted = -1;
    // Set before the check below, because a pot pulled onto the page counts as a tap there with
    // this paint.
    selected = i;
    auto paint = pots.at(static_cast<size_t>(i));
    paint->get<Animator>()->playAnew("tap");
    tick->show();
    tick->setPosition(paint->position() + Vec2{0.5f, -0.5f});
    if (auto place = PullOut::place; place && codedPage->get<Collider>()->holds(*place)) tapped(*place);
}

void ColourByCodeGame::tapped(Vec2 place) {
    if (!canPaint) return;
    play(tap);
    auto region = codedPage->regionAt(place);
    if (!region) return;
    if (region->colour == selected) {
        // Hands over an index, which paint() looks up again after its waits.
        run(paint(place, static_cast<int>(region - codedPage->regions.data())));
    } else {
        // With paint 2 chosen, a first tap on a region of colour 4 is only refused. A second on
        // the same region sets wanted to 4 and calls the hand. Without any paint the first tap
        // does so.
        if (region->code == lastTapped || selected < 0) {
            wanted = region->colour;
            help->hurry();
        }
        if (selected >= 0) run(refuse());
    }
    lastTapped = region->code;
}

Routine ColourByCodeGame::paint(Vec2 place, int region) {
    canPaint = false;
    wanted = -1;
    // Fetched once, since selectColour may change selected while this pot is on its way.
    auto pot = pots.at(static_cast<size_t>(selected));
    auto holder = pot->object().parent();
    play(flight);
    tick->hide();
    pot->get<Collider>()->setOn(false);  // it hovers where the child taps
    co_await move(holder, place, 0.35f).ease(Ease::quadOut);
    pot->get<Animator>()->play("spin");
    co_await seconds(0.3f);
    play(soaking);
    codedPage->fill(codedPage->regions.at(static_cast<size_t>(region)));
    copyAt(objectTemplate("core/effects/success"), place);
    co_await seconds(0.3f);
    play(flight);
    co_await moveLocal(holder, {}, 0.35f).ease(Ease::quadIn);
    pot->get<Collider>()->setOn(true);
    tick->show();
    // After the last region canPaint stays false until the next page is uncovered.
    if (codedPage->filledCount == static_cast<int>(codedPage->regions.size()))
        run(finishPage());
    else
        canPaint = true;
}

Routine ColourByCodeGame::refuse() {
    canPaint = false;
    play(steps);
    auto animator = dara->child(0)->get<Animator>();
    animator->play("walk");
    // Both walks are relative and equally long, so she ends where she began. canPaint keeps a
    // second refusal from starting in between.
    co_await moveBy(dara, Vec2{-15, 0}, 0.7f).ease(Ease::linear);
    animator->play("nono");
    play(no);
    co_await seconds(1);
    play(steps);
    animator->play("walk");
    co_await moveBy(dara, Vec2{15, 0}, 0.5f).ease(Ease::linear);
    canPaint = true;
}

Routine ColourByCodeGame::finishPage() {
    play(complete);
    copyAt(confetti, page->position());
    page->play("hop");
    cheer();
    co_await seconds(1);
    // The page just finished counts as well: with a reward after 3, the figures of the first two
    // jump off and the third stays.
    if (levelsPlayed() + 1 < levelsPerReward) {
        auto one = copyAt(painted, page->position());
        one->setLocalScale(page->object().localScale());
        one->get<Sprite>()->picture = codedPage->cutOut();
        // settle() takes the home from the size of alive, so the figure has to be in it first.
        alive.push_back(one);
        square->object().hide();
        faint->object().hide();
        settle(one);
    }
    play(appearing);
    co_await seconds(1.6f);
    for (auto& leaf : leaves) leaf->close(0.6f);
    co_await seconds(0.6f);
    goOn(slidingIn);
}

/// It jumps off its page and stays beside the next ones, as large as there is room.
void ColourByCodeGame::settle(Ref<Object> one) {
    jump(one, homes.at((alive.size() - 1) % homes.size())->position(), 1.5f, 1, 1);
    scaleTo(one, sizeBesidePage(), 1);
}

float ColourByCodeGame::sizeBesidePage() const {
    constexpr float pictureWidth = 6.6f, cardWidth = 7.2f;
    // The gap between the left edge of the view and the card. With the page at 0, scale 1 and the
    // view from -6.24, it is 2.64, and 2.64 / 6.6 gives 0.4. A gap too narrow, even below zero,
    // gives 0.3.
    float room = page->position().x - page->object().scale().x * cardWidth / 2 - mainCamera()->view().min.x;
    return std::clamp(room / pictureWidth, 0.3f, 0.5f);
}

/// On a screen of another shape the page has another place, and all that lies on it or beside it.
void ColourByCodeGame::layOutAnew() {
    for (auto& leaf : leaves)
        if (!leaf->isAway) leaf->close(0.1f);
    for (size_t i = 0; i < alive.size(); i++) {
        // The same home as settle() chose: with 2 homes, the third figure shares the first.
        alive[i]->setPosition(homes.at(i % homes.size())->position());
        alive[i]->setLocalScale(sizeBesidePage());
    }
}

void ColourByCodeGame::beginLevel() {
    closeLevel();
    tick->hide();
    selected = -1;
    // No delay, since finishPage has already closed the leaves and waited for them.
    run(openPage(0));
}

HelpingHand::Move ColourByCodeGame::nextMove() {
    if (canMoveLeaves)
        for (auto& leaf : leaves)
            if (!leaf->isAway) return {leaf};
    // Stands before the check of canPaint because refuse() clears that for about 2.2 seconds.
    if (wanted >= 0) return {pots.at(static_cast<size_t>(wanted))};  // also while she is told no
    if (!canPaint) return {};
    // Regions for the chosen paint come first. With selected at -1 none matches, and the hand goes
    // to the pot of the first unfilled region.
    for (auto& region : codedPage->regions)
        if (!region.isFilled && region.colour == selected) {
            spot->setPosition(codedPage->placeOf(region));
            return {spot};
        }
    for (auto& region : codedPage->regions)
        if (!region.isFilled) return {pots.at(static_cast<size_t>(region.colour))};
    return {};
}

}  // namespace colour_by_code
