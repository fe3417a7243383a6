#include "games/colouring/colour_by_code/colour_by_code.h"

#include "core/game_frame/touch_each.h"
#include "core/game_manager/game_manager.h"
#include "core/motion/journey.h"
#include "core/paint/cell_grid.h"
#include "core/sound_manager/sound_manager.h"
#include "engine/camera.h"
#include "engine/collider.h"
#include "engine/touch.h"
#include "games/colouring/colour_by_code/pastimes.h"

namespace colour_by_code {

namespace {

/// All pixels that hang together with the first one.
template <class Belongs>
std::vector<bool> together(const CellGrid& grid, size_t first, Belongs belongs) {
    std::vector<bool> found(grid.index(0, grid.height));
    grid.flood(
        first, [&](size_t at) { return !found[at] && belongs(at); }, [&](size_t at) { found[at] = true; });
    return found;
}

constexpr float everywhere = 2000;  // pixels
constexpr float ground = -4;
constexpr Pixel white{255, 255, 255, 255}, line{45, 33, 67, 255}, detail{46, 33, 67, 255};

/// What leaves its page has no outlines any more: each takes a darker tone of the colour beside it.
void softenOutlines(std::span<Pixel> pixels, const CellGrid& grid, Pixel line) {
    constexpr int reach = 16;
    constexpr float tone = 0.72f;
    std::vector<size_t> coloured;
    std::vector<bool> isDone(pixels.size());
    for (size_t at = 0; at < pixels.size(); at++)
        if (pixels[at].a == 255 && pixels[at] != line) coloured.push_back(at);
    auto source = std::vector<Pixel>(pixels.begin(), pixels.end());
    auto takeOver = [&](size_t from, size_t to) {
        if (isDone[to] || pixels[to] != line) return false;
        isDone[to] = true;
        source[to] = source[from];
        return true;
    };
    grid.spread(coloured, takeOver, reach);
    auto darker = [](uint8_t channel) { return static_cast<uint8_t>(static_cast<float>(channel) * tone); };
    for (size_t at = 0; at < pixels.size(); at++)
        if (isDone[at]) pixels[at] = {darker(source[at].r), darker(source[at].g), darker(source[at].b), 255};
}

/// How far below its middle a figure ends that was cut out of its page.
float footOf(const Picture& figure) {
    Texture texture = figure.texture();
    auto pixels = texture.pixels();
    auto first = std::ranges::find_if(pixels, [](const Pixel& pixel) { return pixel.a > 0; });
    auto row = static_cast<float>((first - pixels.begin()) / texture.width());
    return figure.size().y * (0.5f - row / static_cast<float>(texture.height()));
}

}  // namespace

// ---- The page

int CodedPage::colourOf(Pixel pixel) const {
    for (size_t i = 0; i < allColour.size(); i++) {
        Pixel paint = Pixel::of(allColour[i]);
        int less = paint.r - pixel.r;
        if (pixel.g == paint.g && pixel.b == paint.b && less >= 0 && less < colourOffset) return static_cast<int>(i);
    }
    return -1;
}

void CodedPage::startColourReadWork() {
    auto sprite = get<Sprite>();
    Rect box = sprite->picture.box();
    seenTexture = sprite->picture.texture();
    for (auto& pixel : seenTexture.paint())
        if (pixel == white) pixel = paper;
    codes = seenTexture.copy();
    flood = {};
    isTaken.clear();
    regions.clear();
    colourFillCounter = 0;
    auto pixels = seenTexture.paint();
    int width = seenTexture.width();
    constexpr int room = 24;  // pixels above and below a spot that a finger finds
    auto isInside = [&](int x, int y, Pixel code) {
        if (y < 0 || y >= seenTexture.height()) return false;
        Pixel pixel = pixels[static_cast<size_t>(y) * static_cast<size_t>(width) + static_cast<size_t>(x)];
        return pixel.r == code.r && pixel.g == code.g && pixel.b == code.b;
    };
    for (int y = 0; y < seenTexture.height(); y++)
        for (int x = 0, end; x < width; x = end) {
            auto row = pixels.subspan(static_cast<size_t>(y) * static_cast<size_t>(width), static_cast<size_t>(width));
            Pixel code = row[static_cast<size_t>(x)];
            for (end = x; end < width && row[static_cast<size_t>(end)] == code;) end++;
            int colour = code.a == 255 ? colourOf(code) : -1;
            if (colour < 0) continue;
            auto region = std::ranges::find(regions, code, &Region::code);
            if (region == regions.end()) region = regions.insert(region, {.code = code, .colour = colour, .low = y});
            region->high = y;
            int middle = (x + end) / 2;
            if (end - x > region->width && isInside(middle, y - room, code) && isInside(middle, y + room, code)) {
                region->width = end - x;
                region->spot = {static_cast<float>(middle) + 0.5f, static_cast<float>(y) + 0.5f};
            }
            for (int i = x; i < end; i++) row[static_cast<size_t>(i)].a = alphaCode;
        }
    seenTexture.changed();
    sprite->picture = Picture::from(seenTexture, box);
}

Vec2 CodedPage::placeOf(const Region& region) const {
    Rect box = get<Sprite>()->bounds();
    return {box.min.x + region.spot.x / static_cast<float>(seenTexture.width()) * box.size().x,
            box.min.y + region.spot.y / static_cast<float>(seenTexture.height()) * box.size().y};
}

/// With the outline around it, which leaves the page with it where it is nobody else's, too.
CodedPage::Piece CodedPage::cutPiece(const Region& region) {
    constexpr int outline = 20, tip = 90, nearGround = 40;  // pixels
    constexpr float hangsAside = 0.25f;                     // of its size
    constexpr float farthest = 13, reach = 3200;            // degrees, and less for what is large
    int width = codes.width(), height = codes.height();
    CellGrid grid{width, height};
    auto all = std::as_const(codes).pixels();
    int low = std::max(0, region.low - tip), high = std::min(height - 1, region.high + tip);
    std::vector<uint8_t> isOwn(all.size()), isOthers(all.size());
    auto grow = [&](std::vector<uint8_t>& reached, const std::vector<size_t>& from, int steps, bool onlyFree) {
        auto takes = [&](size_t, size_t to) {
            if (reached[to] || all[to] != line || (onlyFree && isOthers[to])) return false;
            reached[to] = 1;
            return true;
        };
        return grid.spread(from, takes, steps);
    };
    std::vector<size_t> own, others;
    Vec2 middle;
    bool hasFace = false;
    for (int y = low; y <= high; y++)
        for (int x = 0; x < width; x++) {
            size_t at = grid.index(x, y);
            if (all[at] == region.code) {
                own.push_back(at);
                isOwn[at] = 1;
                middle += {static_cast<float>(x), static_cast<float>(y)};
                grid.beside(at, [&](size_t to) { hasFace = hasFace || all[to] == detail; });
            } else if (colourOf(all[at]) >= 0)
                others.push_back(at);
        }
    middle = middle / static_cast<float>(own.size());
    grow(isOthers, others, outline, false);
    grow(isOwn, grow(isOwn, own, outline, false), tip - outline, true);  // into pointed corners, too, where nobody else is near

    Piece piece{.code = region.code, .way = Piece::Way::stays, .joint = middle};
    Vec2 joint;
    float touching = 0;
    std::vector<Pixel> neighbours;
    for (int y = low; y <= high; y++)
        for (int x = 0; x < width; x++) {
            size_t at = grid.index(x, y);
            if (!isOwn[at] || !isOthers[at]) continue;
            joint += {static_cast<float>(x), static_cast<float>(y)};
            touching++;
            grid.beside(at, [&](size_t to) {
                if (colourOf(all[to]) >= 0 && all[to] != region.code &&
                    std::ranges::find(neighbours, all[to]) == neighbours.end())
                    neighbours.push_back(all[to]);
            });
        }
    if (hasFace) return piece;

    float across = std::sqrt(static_cast<float>(own.size()));
    piece.far = std::min(farthest, reach / across);
    if (touching == 0) {
        piece.way = region.low < nearGround ? Piece::Way::swings : Piece::Way::floats;
        if (piece.way == Piece::Way::swings) piece.joint.y = static_cast<float>(region.low);
    } else if (joint = joint / touching; distance(joint, middle) > hangsAside * across) {
        piece.way = Piece::Way::swings;
        piece.joint = joint;
    } else {
        piece.way = Piece::Way::beats;
        if (neighbours.size() == 1) piece.within = neighbours[0];
    }

    int left = width, right = 0, bottom = high, top = low;
    for (int y = low; y <= high; y++)
        for (int x = 0; x < width; x++) {
            if (!isOwn[grid.index(x, y)]) continue;
            left = std::min(left, x);
            right = std::max(right, x);
            bottom = std::min(bottom, y);
            top = std::max(top, y);
        }
    Texture cut(right - left + 1, top - bottom + 1);
    auto seen = seenTexture.paint();
    isTaken.resize(all.size());
    for (int y = bottom; y <= top; y++)
        for (int x = left; x <= right; x++) {
            size_t at = grid.index(x, y);
            if (!isOwn[at]) continue;
            cut.set(x - left, y - bottom, all[at] == region.code ? lit(region, x, y) : line);
            if (all[at] == region.code || !isOthers[at] || isTaken[at]) seen[at] = paper;
            isTaken[at] = true;
        }
    seenTexture.changed(left, bottom, cut.width(), cut.height());
    Rect box = get<Sprite>()->picture.box();
    float pixel = box.size().x / static_cast<float>(width);
    piece.joint = box.min + piece.joint * pixel;
    Vec2 corner = box.min + Vec2{static_cast<float>(left), static_cast<float>(bottom)} * pixel - piece.joint;
    piece.object = createObject("Piece", &object());
    piece.object->setLocalPosition(piece.joint);
    auto sprite = piece.object->add<Sprite>();
    Vec2 size{static_cast<float>(cut.width()), static_cast<float>(cut.height())};
    sprite->picture = Picture::from(cut, {corner, corner + size * pixel});
    sprite->order = get<Sprite>()->order + (piece.within ? 2 : 1);
    return piece;
}

void CodedPage::wake(const Region& region) {
    constexpr float hopping = 0.6f;
    constexpr Vec2 stretch{0.28f, 0.34f};
    if (flood) cover({flood->region, flood->before, {}, everywhere});
    flood = {};
    auto piece = cutPiece(region);
    if (piece.object) punchScale(piece.object, stretch, hopping);
    pieces.push_back(piece);
}

void CodedPage::settle() {
    for (auto& piece : pieces)
        if (piece.object) piece.object->destroy();
    pieces.clear();
    isTaken.clear();
    auto pixels = seenTexture.paint();
    std::ranges::copy(std::as_const(codes).pixels(), pixels.begin());
    for (auto& region : regions)
        for (int y = region.low; y <= region.high; y++)
            for (int x = 0; x < codes.width(); x++)
                if (codes.at(x, y) == region.code)
                    pixels[static_cast<size_t>(y) * static_cast<size_t>(codes.width()) + static_cast<size_t>(x)] =
                        lit(region, x, y);
    seenTexture.changed();
}

float CodedPage::Piece::turn() const {
    constexpr float often = 5, beginning = 0.5f;
    return way == Way::swings ? far * std::sin(since * often) * std::min(1.f, since / beginning) : 0;
}

Pixel CodedPage::at(const Texture& texture, Vec2 place) const {
    Rect box = get<Sprite>()->bounds();
    int x = static_cast<int>((place.x - box.min.x) / box.size().x * static_cast<float>(texture.width()));
    int y = static_cast<int>((place.y - box.min.y) / box.size().y * static_cast<float>(texture.height()));
    return texture.at(std::clamp(x, 0, texture.width() - 1), std::clamp(y, 0, texture.height() - 1));
}

CodedPage::Region* CodedPage::regionAt(Vec2 place) {
    Pixel pixel = at(seenTexture, place);
    if (pixel.a == 255) return nullptr;
    pixel.a = 255;
    auto region = std::ranges::find(regions, pixel, &Region::code);
    return region == regions.end() ? nullptr : &*region;
}

void CodedPage::fillColour(Region& region, std::optional<Vec2> from) {
    if (flood) cover({flood->region, flood->before, {}, everywhere});
    Vec2 pixel{region.spot};
    if (from) {
        Rect box = get<Sprite>()->bounds();
        pixel = (*from - box.min) / (box.size().x / static_cast<float>(seenTexture.width()));
    }
    Pixel faint = region.code;
    faint.a = alphaCode;
    flood = Flood{region, faint, pixel, from ? 0 : everywhere};
    region.isFilled = true;
    colourFillCounter++;
    if (!from) frame();
}

void CodedPage::fillPaper(const Colour& colour) {
    Vec2 middle{static_cast<float>(seenTexture.width()) / 2, static_cast<float>(seenTexture.height()) / 2};
    flood = Flood{{.code = Pixel::of(colour), .colour = -1, .low = 0, .high = seenTexture.height() - 1}, paper, middle};
}

void CodedPage::frame() {
    constexpr float pace = 50;  // pixels, and faster all the time
    constexpr float often = 4, high = 0.14f, larger = 0.09f;
    for (auto& piece : pieces) {
        piece.since += frameSeconds();
        if (!piece.object) continue;
        float wave = std::sin(piece.since * often);
        Vec2 place = piece.joint;
        float turn = piece.turn();
        if (piece.way == Piece::Way::floats) place.y += high * wave;
        if (piece.way == Piece::Way::beats) piece.object->setLocalScale(1 + larger * (1 - std::cos(piece.since * often)) / 2);
        auto around = piece.within ? std::ranges::find(pieces, *piece.within, &Piece::code) : pieces.end();
        if (around != pieces.end()) {
            turn = around->turn();
            place = around->joint + turned(piece.joint - around->joint, turn);
        }
        piece.object->setLocalPosition(place);
        piece.object->setLocalTurn(turn);
    }
    if (!flood) return;
    flood->reach = flood->reach * 1.08f + pace;
    cover(*flood);
    if (flood->reach > everywhere) flood = {};
}

void CodedPage::cover(const Flood& flood) {
    auto pixels = seenTexture.paint();
    int width = seenTexture.width();
    for (int y = flood.region.low; y <= flood.region.high; y++)
        for (int x = 0; x < width; x++) {
            auto& pixel = pixels[static_cast<size_t>(y) * static_cast<size_t>(width) + static_cast<size_t>(x)];
            if (pixel != flood.before) continue;
            Vec2 away = Vec2{static_cast<float>(x), static_cast<float>(y)} - flood.from;
            if (away.squaredLength() < flood.reach * flood.reach) pixel = lit(flood.region, x, y);
        }
    seenTexture.changed(0, flood.region.low, width, flood.region.high - flood.region.low + 1);
}

/// Light falls from above: paler there, and with a rim of shade below.
Pixel CodedPage::lit(const Region& region, int x, int y) const {
    constexpr int rim = 20;
    constexpr float dark = 0.92f, pale = 0.2f, shade = 0.83f;
    float up = static_cast<float>(y - region.low) / static_cast<float>(std::max(1, region.high - region.low));
    bool isRim = region.colour >= 0 && (y < rim || codes.at(x, y - rim) != region.code);
    auto channel = [&](uint8_t own) {
        float value = up < 0.5f ? own * mix(dark, 1.f, up * 2) : mix(static_cast<float>(own), 255.f, (up - 0.5f) * 2 * pale);
        return static_cast<uint8_t>(isRim ? value * shade : value);
    };
    return {channel(region.code.r), channel(region.code.g), channel(region.code.b), 255};
}

Picture CodedPage::cutOut() const {
    constexpr Pixel nothing{45, 33, 67, 0};  // of the outlines' colour, so that no pale rim is left
    auto figure = seenTexture.copy();
    auto pixels = figure.paint();
    CellGrid grid{figure.width(), figure.height()};
    auto around = together(grid, 0, [&](size_t at) { return pixels[at] == paper || pixels[at].a < 255; });
    auto inside = together(grid, pixels.size() / 2 + static_cast<size_t>(grid.width) / 2, [&](size_t at) { return !around[at]; });
    for (size_t i = 0; i < pixels.size(); i++)
        if (!inside[i]) pixels[i] = nothing;
    softenOutlines(pixels, grid, line);
    figure.changed();
    return Picture::from(figure.scaled(figure.width() / 2, figure.height() / 2), get<Sprite>()->picture.box());
}

void CodedPage::tapped() { SceneManagerColourFill::instance->tapped(touchingFinger().position()); }

// ---- Leaves

void HidingLeaf::close(float seconds) {
    isAway = false;
    move(this, cover, seconds);
}

void HidingLeaf::pressed() {
    auto& game = *SceneManagerColourFill::instance;
    if (isAway || !game.canTapOnLeaf) {
        shakeTurn(this, 6, 0.4f);
        return;
    }
    isAway = true;
    play(sound, {.overlaps = true});
    move(this, defaultPos, 1).ease(Ease::linear);
    game.leafLeft();
}

// ---- Friends

void Splashed::hit(int paint) {
    get<Figure>()->figure = looks.at(static_cast<size_t>(paint));
    get<Animator>()->play("happy");
    play(laugh, {.overlaps = true});
    copyAt(objectTemplate("core/effects/pop"), position() + Vec2{0, 1.5f});
    punchScale(this, {0.2f, -0.15f}, 0.5f);
}

// ---- The game

int& SceneManagerColourFill::savedLevel() { return GameManager::instance->gameData.currentImageIndex; }
int& SceneManagerColourFill::levelsPlayed() { return GameManager::instance->halfColouringPlayCount; }

void SceneManagerColourFill::started() {
    beginGame();
    for (size_t i = 0; i < allColourButton.size(); i++) allColourButton[i]->colour = codedPage->allColour.at(i);
    for (auto& leaf : leaves) {
        leaf->setPosition(leaf->cover);
        leaf->close(0);
        shakeTurn(leaf, 5, 0.8f);
    }
    run(startGame(true, 0.8f));
}

Routine SceneManagerColourFill::startGame(bool playLeafAppearSound, float delayTime) {
    chooseLevel(allColouringSprites.size());
    imagePart1->picture = imagePart2->picture = allColouringSprites[static_cast<size_t>(levelId)];
    imagePart1->object().hide();
    imagePart2->object().hide();
    page->play("idle");
    if (playLeafAppearSound) play(audioClips[leavesCover]);
    co_await seconds(delayTime);
    constexpr float pale = 0.55f;  // until the picture is finished
    sheet->colour = Colour();      // behind pale fields
    codedPage->paper = Pixel::of(mix(papers.at(static_cast<size_t>(levelId)), Colour(), pale));
    codedPage->startColourReadWork();
    imagePart1->object().show();
    imagePart2->object().show();
    play(audioClips[shown]);
    cheer();
    canTapOnLeaf = true;
}

void SceneManagerColourFill::cheer() {
    hangingMonkeyAnimator->play(monkeyStates.at(static_cast<size_t>(randomInt(0, static_cast<int>(monkeyStates.size())))));
}

void SceneManagerColourFill::leafLeft() {
    if (!std::ranges::all_of(leaves, [](auto& leaf) { return leaf->isAway; })) return;
    canTapOnLeaf = false;
    canTapOnImage = true;
}

/// Always taken, also while the page does not listen yet.
void SceneManagerColourFill::selectColour(int i) {
    SoundManager::instance->playButtonSound();
    wanted = -1;
    selected = i;
    auto paint = allColourButton.at(static_cast<size_t>(i));
    paint->get<Animator>()->play("tap");
    colourTick->show();
    colourTick->setPosition(paint->position() + Vec2{0.5f, -0.5f});
}

void SceneManagerColourFill::tapped(Vec2 place) {
    if (!canTapOnImage) return;
    play(audioClips[tappedPage]);
    auto region = codedPage->regionAt(place);
    if (!region) return;
    if (region->colour == selected) {
        run(paint(place, static_cast<int>(region - codedPage->regions.data())));
    } else {
        if (region->code == recentlyTappedColour || selected < 0) {
            wanted = region->colour;
            help->hurry();
        }
        if (selected >= 0) run(refuse());
    }
    recentlyTappedColour = region->code;
}

Routine SceneManagerColourFill::paint(Vec2 place, int region) {
    canTapOnImage = false;
    auto pot = allColourButton.at(static_cast<size_t>(selected));
    auto holder = pot->object().parent();
    Vec2 home = holder->position();
    play(audioClips[flies]);
    colourTick->hide();
    pot->get<Collider>()->setOn(false);  // it hovers where the child taps
    co_await move(holder, place, 0.35f).ease(Ease::quadOut);
    pot->get<Animator>()->play("spin");
    co_await seconds(0.2f);
    play(audioClips[filled]);
    codedPage->fillColour(codedPage->regions.at(static_cast<size_t>(region)), place);
    copyAt(objectTemplate("core/effects/right_move"), place);
    co_await seconds(0.2f);
    codedPage->wake(codedPage->regions.at(static_cast<size_t>(region)));
    surprise(codedPage->regions.at(static_cast<size_t>(region)).code);
    splash(place, codedPage->regions.at(static_cast<size_t>(region)).colour);
    play(audioClips[flies]);
    co_await move(holder, home, 0.3f).ease(Ease::quadIn);
    pot->get<Collider>()->setOn(true);
    colourTick->show();
    if (codedPage->colourFillCounter == static_cast<int>(codedPage->regions.size()))
        run(onAllFillComplete());
    else
        canTapOnImage = true;
}

/// Onto one friend after the other, as far as they are seen.
void SceneManagerColourFill::splash(Vec2 from, int paint) {
    std::vector<Ref<Splashed>> near;
    for (auto& one : friends)
        if (mainCamera()->view().holds(one->position())) near.push_back(one->get<Splashed>());
    if (near.empty()) return;
    auto wet = near[static_cast<size_t>(codedPage->colourFillCounter) % near.size()];
    auto drop = copyAt(blob, from);
    drop->get<Sprite>()->colour = codedPage->allColour.at(static_cast<size_t>(paint));
    jump(drop, wet->position() + Vec2{0, 1.5f}, 1.2f, 1, 0.45f).then([wet, drop, paint] {
        drop->destroy();
        wet->hit(paint);
    });
}

Routine SceneManagerColourFill::refuse() {
    canTapOnImage = false;
    play(audioClips[walks]);
    auto animator = noNoMonkey->child(0)->get<Animator>();
    animator->play("walk");
    co_await moveBy(noNoMonkey, Vec2{-15, 0}, 0.7f).ease(Ease::linear);
    animator->play("nono");
    play(audioClips[shakesHead]);
    co_await seconds(1);
    play(audioClips[walks]);
    animator->play("walk");
    co_await moveBy(noNoMonkey, Vec2{15, 0}, 0.5f).ease(Ease::linear);
    canTapOnImage = true;
}

/// Somebody looks out, smoke rises, a flower opens.
void SceneManagerColourFill::surprise(Pixel code) {
    for (Object* one : surprises.at(static_cast<size_t>(levelId))->children())
        if (!one->isShown() && codedPage->codeAt(one->position()) == code) {
            one->show();
            play(audioClips[shown], {.overlaps = true});
        }
    cheer();
}

void SceneManagerColourFill::hideSurprises() {
    for (auto& all : surprises)
        for (Object* one : all->children()) one->hide();
}

Routine SceneManagerColourFill::onAllFillComplete() {
    constexpr float lively = 1;  // all of it moves together
    play(audioClips[allFilled]);
    copyAt(endParticle, page->position());
    page->play("hop");
    cheer();
    co_await seconds(lively);
    hideSurprises();
    codedPage->settle();
    Picture figure = codedPage->cutOut();
    codedPage->fillPaper(papers.at(static_cast<size_t>(levelId)));
    co_await seconds(1);
    auto one = copyAt(painted, page->position());
    one->setLocalScale(page->object().localScale());
    one->get<Sprite>()->picture = figure;
    alive.push_back({one, levelId, footOf(figure)});
    imagePart1->object().hide();
    imagePart2->object().hide();
    sheet->colour = papers.at(static_cast<size_t>(levelId));
    play(audioClips[shown]);
    if (levelsPlayed() + 1 < noOfPlayTime) {
        settle(one);
        co_await seconds(1);
        for (auto& leaf : leaves) leaf->close(0.6f);
        co_await seconds(0.6f);
    } else {
        co_await showAll();
    }
    goOn(audioClips[buttonsSlide]);
}

/// It jumps off its page and stays beside the next ones, as large as there is room.
void SceneManagerColourFill::settle(Ref<Object> one) {
    constexpr float besidePage = 4.4f, pictureWidth = 6.6f;
    auto home = homes.at((alive.size() - 1) % homes.size());
    float room = mainCamera()->view().size().x / 2 - besidePage;
    if (alive.back().level == swimming) {
        bubble->setParent(one, false);
        bubble->show();
    }
    jump(one, home->position(), 1.5f, 1, 1);
    scaleTo(one, std::clamp(room / pictureWidth, 0.3f, 0.62f), 1);
}

Routine SceneManagerColourFill::showAll() {
    constexpr float pictureWidth = 6.6f, sky = 0.2f, water = -1.7f, landing = 1.1f, joy = 3;
    page->play("vanish");
    colourTick->hide();
    moveBy(pots, {0, -3}, 0.5f);
    float step = std::min(mainCamera()->view().size().x * 0.32f, 5.6f), size = step / pictureWidth * 1.08f;
    float x = -step * static_cast<float>(alive.size() - 1) / 2;
    std::vector<Ref<Object>> things;
    for (size_t i = 0; i < alive.size(); i++, x += step) {
        auto& [one, level, foot] = alive[i];
        if (stands(level)) {
            auto below = copyAt(shadow, {x, ground + 0.4f});
            below->setLocalScale(0);
            scaleTo(below, size * 1.6f, 1).ease(Ease::quadIn);
        }
        if (level == swimming) {
            bubble->hide();
            pond->setPosition({x, ground + 0.4f});
            pond->setLocalScale(size * 1.12f);
            pond->show();
        }
        jump(one, {x, stands(level) ? ground + 0.4f + size * foot : level == swimming ? water : sky}, 1, 1, 1);
        scaleTo(one, size, 1);
        things.push_back(one);
    }
    co_await seconds(landing);
    std::function<void(Ref<Object>)> use = [this](Ref<Object> thing) {
        run(meet(static_cast<size_t>(std::ranges::find(alive, thing, &Alive::object) - alive.begin())));
    };
    auto usingThem = run(get<TouchEach>()->go(things, use));
    co_await usingThem;
    co_await seconds(joy);
}

Routine SceneManagerColourFill::meet(size_t i) {
    auto [one, level, foot] = alive.at(i);
    auto picture = static_cast<size_t>(level);
    Pastime pastime{friends.at(i % friends.size()), one, {one->position().x, ground}, seats.at(picture)};
    Routine joy = enjoy(pastime, pastimes.at(picture));
    co_await std::move(joy);
}

void SceneManagerColourFill::beginLevel() {
    closeLevel();
    get<Journey>()->getOn(static_cast<float>(levelsPlayed()) / static_cast<float>(noOfPlayTime));
    colourTick->hide();
    selected = -1;
    run(startGame(false, 0));
}

HelpingHand::Move SceneManagerColourFill::nextMove() {
    if (canTapOnLeaf)
        for (auto& leaf : leaves)
            if (!leaf->isAway) return {leaf};
    if (!canTapOnImage) return {};
    if (wanted >= 0) return {allColourButton.at(static_cast<size_t>(wanted))};
    for (auto& region : codedPage->regions)
        if (!region.isFilled && region.colour == selected) {
            spot->setPosition(codedPage->placeOf(region));
            return {spot};
        }
    for (auto& region : codedPage->regions)
        if (!region.isFilled) return {allColourButton.at(static_cast<size_t>(region.colour))};
    return {};
}

}  // namespace colour_by_code
