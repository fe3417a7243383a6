#include "colouring_studio/drawing_scene/drawable_character.h"

#include <cmath>

#include "colouring_studio/drawing_scene/draw_view.h"
#include "colouring_studio/host/paint_store.h"
#include "core/hint_hand/standstill.h"
#include "core/sound_manager/sound_manager.h"
#include "engine/camera.h"
#include "engine/collider.h"
#include "engine/figure_parts.h"
#include "engine/group.h"
#include "engine/line_drawing.h"
#include "engine/outline.h"
#include "engine/palette.h"

namespace colouring_studio {

namespace {

constexpr float strokeReach = 0.45f;  ///< how near a stroke comes to a point of the outline that it marks
constexpr int abovePaper = 200;       ///< in the draw list: what is not painted
constexpr float patience = 5;         ///< seconds of rest until the hand comes

/// Of a line, only the points where it really bends.
std::vector<Vec2> simplified(const std::vector<Vec2>& line, float tolerance) {
    if (line.size() < 3) return line;
    Vec2 from = line.front(), way = line.back() - from;
    size_t farthest = 0;
    float most = tolerance;
    for (size_t i = 1; i + 1 < line.size(); i++) {
        float off = way.length() > 0 ? std::abs(cross(way.direction(), line[i] - from)) : distance(from, line[i]);
        if (off > most) {
            most = off;
            farthest = i;
        }
    }
    if (farthest == 0) return {line.front(), line.back()};
    auto bend = line.begin() + long(farthest);
    auto before = simplified({line.begin(), bend + 1}, tolerance), after = simplified({bend, line.end()}, tolerance);
    before.insert(before.end(), after.begin() + 1, after.end());
    return before;
}

/// The corners of each outline of a sheet, in the order in which a hand goes round it.
std::vector<std::vector<Vec2>> cornersOf(const Texture& paper, float tolerance, const std::function<Vec2(Vec2)>& place) {
    constexpr int finer = 4;
    std::vector<std::vector<Vec2>> corners;
    for (auto& outline : outlinesOf(paper.scaled(paper.width() / finer, paper.height() / finer))) {
        std::vector<Vec2> line;
        for (Vec2 pixel : outline) line.push_back(place(pixel * finer));
        if (line.empty()) continue;
        line.push_back(line.front());
        corners.push_back(simplified(line, tolerance));
    }
    return corners;
}

/// With more points between its corners.
std::vector<Vec2> inSmallSteps(const std::vector<Vec2>& line) {
    constexpr float step = 0.2f;
    std::vector<Vec2> points;
    for (size_t i = 1; i < line.size(); i++) {
        float steps = std::ceil(distance(line[i - 1], line[i]) / step);
        for (float done = 0; done < steps; done++) points.push_back(mix(line[i - 1], line[i], done / steps));
    }
    points.push_back(line.back());
    return points;
}

/// A place at the paper's edge, moved onto it: a stroke only paints if it begins there.
Vec2 ontoPaper(const Paper& paper, Vec2 place) {
    constexpr int ways = 16;
    constexpr float inside = 0.2f;
    Vec2 sum;
    for (int i = 0; i < ways; i++) {
        Vec2 way = turned({inside, 0}, 360.f / ways * static_cast<float>(i));
        if (paper.isOnPaper(place + way)) sum += way;
    }
    return sum.length() > 0 ? place + sum.direction() * inside : place;
}

/// Where the sprite of a part lies on a thing.
Vec2 placeOn(const StudioCharacter& character, const DrawablePart& part) {
    if (character.thing.empty()) return {};
    return objectTemplate(character.thing)->child(part.name)->localPosition();
}

/// Empty paper of that form.
Texture sheetOf(const Texture& form, Pixel ground) {
    Texture made = form.copy();
    for (Pixel& pixel : made.paint()) pixel = {ground.r, ground.g, ground.b, pixel.a};
    return made;
}

}  // namespace

void showLines(LineHand& hand, std::vector<std::vector<Vec2>> lines) {
    constexpr float usual = 5, width = 0.3f;
    float closeness = mainCamera()->size / usual;
    hand.object().setLocalScale(closeness);
    auto trail = hand.object().getBelow<Trail>(true);
    trail->width = width * closeness;
    trail->colour = colour("berry").faded(0.7f);
    hand.followLines(std::move(lines));
}

// ---- The tracing

void PathVerifier::setPath(std::vector<Vec2> path, PointState defaultState) {
    points = std::move(path);
    states.assign(points.size(), defaultState);
}

void PathVerifier::mark(Vec2 place, PointState state) {
    for (size_t i = 0; i < points.size(); i++)
        if (distance(points[i], place) <= strokeReach) states[i] = state;
}

std::vector<Vec2> PathVerifier::remaining() const {
    std::vector<Vec2> left;
    for (size_t i = 0; i < points.size(); i++)
        if (states[i] == untouched) left.push_back(points[i]);
    return left;
}

/// Wherever it lies nearer to an untouched point than to all others, and around each of them.
bool PathVerifier::isMissing(Vec2 place) const {
    float missing = INFINITY, done = INFINITY;
    for (size_t i = 0; i < points.size(); i++) {
        float& nearest = states[i] == untouched ? missing : done;
        nearest = std::min(nearest, distance(points[i], place));
    }
    return missing <= std::max(strokeReach, done);
}

// ---- A sheet

void PartSheet::lay(const DrawablePart& drawn, Pixel ground, int inOrder) {
    part = &drawn;
    order = inOrder;
    Texture sheet = sheetOf(drawn.paper.texture(), ground);
    Rect box = drawn.paper.box();
    object().setLocalScale(1 / DrawablePart::detail);
    auto below = createObject("Paper", &object());
    auto picture = below->add<Sprite>();
    picture->picture = Picture::from(sheet, box);
    auto touch = below->add<Box>();
    touch->size = box.size();
    touch->offset = box.middle();
    paper = below->add<Paper>();
    auto above = createObject("Lines", &object());
    lines = above->add<Sprite>();
    lines->picture = drawn.lines;
    auto place = [&](Vec2 pixel) {
        Vec2 share{pixel.x / float(sheet.width()), pixel.y / float(sheet.height())};
        return object().world()(box.min + share * box.size());
    };
    constexpr float rough = 0.25f, fine = 0.04f;
    for (auto& corners : cornersOf(sheet, rough, place))
        tracingPoints.insert(tracingPoints.end(), corners.begin(), corners.end() - 1);
    for (auto& corners : cornersOf(sheet, fine, place)) outlines.push_back(inSmallSteps(corners));
    setActive(false);
}

/// Whoever is being coloured lies above all others.
void PartSheet::setActive(bool isActive) {
    constexpr int top = 100;
    int at = isActive ? std::max(top, order) : order;
    paper->get<Sprite>()->order = at;
    lines->order = at + 1;
    paper->get<Collider>()->setOn(isActive);
}

// ---- The character

void DrawableCharacter::init(Ref<StudioCharacter> who, bool saves) {
    constexpr float quickly = 0.5f;  // small things are done in no time
    character = who;
    canSave = saves;
    float scale = saves ? 1 : quickly;
    model->setLocalScale(scale);
    for (auto& one : {sheets, face}) one->setLocalScale(scale * who->size);
    for (size_t i = 0; i < who->parts.size(); i++) {
        auto sheet = createObject(who->parts[i].name, sheets);
        sheet->setLocalPosition(placeOn(*who, who->parts[i]));
        auto part = sheet->add<PartSheet>();
        // The head comes first and lies in front of all that follows, but wheels lie in front of their car.
        bool isWheel = !who->thing.empty() && i > 0;
        part->lay(who->parts[i], who->emptyPaper(), isWheel ? abovePaper + int(i) * 2 : int(who->parts.size() - i) * 2);
        part->paper->pixelsPerBrush = 1 / scale / who->size;
        sheet->hide();
        parts.push_back(part);
    }
    auto& drawing = *DrawManager::instance;
    drawing.onDrawing.listen(this, &DrawableCharacter::recordStroke);
    drawing.onErasing.listen(this, &DrawableCharacter::eraseStroke);
    drawing.onDrawingEnded.listen(this, &DrawableCharacter::checkCompletion);
    showFace();
    nextPart();
}

/// Only eyes and mouth: all else is paper.
void DrawableCharacter::showFace() {
    if (!character->figure.puppet) return showThing();
    auto figure = copyFigure(character, face)->get<Figure>();
    figure->order = abovePaper;
    figure->repaint([puppet = character->figure.puppet, nothing = Picture::from(Texture(1, 1))](auto& joint, auto& own) {
        if (isOfFace(joint)) return withRim(own);
        return partOf(puppet->skeleton(), joint).empty() ? Picture() : nothing;
    });
}

/// A car has its driver, its seat, its windscreen and its eyes around the paper.
void DrawableCharacter::showThing() {
    if (character->thing.empty()) return;
    bool isAbove = false;
    for (auto& piece : copy(objectTemplate(character->thing), face)->children()) {
        bool isPaper = std::ranges::count(character->parts, piece->name, &DrawablePart::name) > 0;
        if (isPaper)
            piece->hide();
        else if (isAbove)
            shiftOrder(piece, abovePaper);
        isAbove = isAbove || isPaper;
    }
}

void DrawableCharacter::nextPart() {
    if (isFinished) return;
    autoProgress.stop();
    hand->end();
    if (auto part = activePart()) part->setActive(false);
    if (current + 1 < int(parts.size())) return open(current + 1);
    isFinished = true;
    run(complete());
}

/// What comes later is not there yet.
void DrawableCharacter::previousPart() {
    if (isFinished || current < 1) return;
    autoProgress.stop();
    hand->end();
    activePart()->setActive(false);
    activePart()->object().hide();
    open(current - 1);
}

void DrawableCharacter::open(int index) {
    current = index;
    auto part = activePart();
    part->object().show();
    part->setActive(true);
    part->paper->ignoreFingers();  // the paper moves below them
    pathVerifier.setPath(part->tracingPoints, part->isColouringComplete ? PathVerifier::traversed : PathVerifier::untouched);
    DrawManager::instance->workOn(part->paper);
    resting = index == 0 ? patience / 2 : 0;  // a new child is shown sooner
    canGoBack = index > 0;
    canGoNext = part->isColouringComplete;
    onPartChanged();
    Rect seen = part->lines->bounds();
    onCloseUp(index == 0 ? withDriver(seen) : seen);
}

/// Nobody's head is cut off who sits in a car.
Rect DrawableCharacter::withDriver(Rect part) const {
    if (!character->figure.puppet)
        for (auto& driver : face->allBelow<Figure>()) part = part.with(driver->bounds());
    return part;
}

Rect DrawableCharacter::openParts() const {
    Rect all = withDriver(parts.at(0)->lines->bounds());
    for (int i = 1; i <= current; i++) all = all.with(parts.at(i)->lines->bounds());
    return all;
}

void DrawableCharacter::recordStroke(Vec2 place) {
    autoProgress.stop();
    resting = 0;
    hand->end();
    pathVerifier.mark(place, PathVerifier::traversed);
    if (activePart()->part->name != "head") laugh();
}

void DrawableCharacter::eraseStroke(Vec2 place) {
    autoProgress.stop();
    resting = 0;
    pathVerifier.mark(place, PathVerifier::untouched);
}

void DrawableCharacter::checkCompletion() {
    auto part = activePart();
    if (!part) return;
    bool wasComplete = std::exchange(part->isColouringComplete, pathVerifier.isDone());
    canGoNext = false;
    canGoBack = current > 0 && !part->isColouringComplete;
    onPartChanged();
    if (!part->isColouringComplete) return;
    if (!wasComplete) beGlad(*part);
    playRight();
    autoProgress = after(finishedPause, &DrawableCharacter::nextPart);
}

/// What is full hops, and the face laughs.
void DrawableCharacter::beGlad(PartSheet& part) {
    constexpr float springing = 0.09f;
    moveToLayer(copyAt(objectTemplate("core/effects/success"), part.lines->bounds().middle()), Layer());  // behind the picture
    play(AudioClip("sparkle"));
    motion::punchScale(&part.object(), Vec2{springing, springing} * part.object().localScale().x, 0.6f);
    seriousFor = INFINITY;
    laugh();
}

/// Whoever has a face is ticklish.
void DrawableCharacter::laugh() {
    constexpr float pause = 4;
    auto animator = face->getBelow<Animator>();
    if (!animator || seriousFor < pause) return;
    seriousFor = 0;
    play(tickled);
    if (animator->knows("tickled")) animator->play("tickled");
}

/// A part can look finished and still lack a corner: the hand shows where.
void DrawableCharacter::frame() {
    seriousFor += frameSeconds();
    bool isErasing = DrawManager::instance->brush == BrushType::eraser;
    if (std::exchange(showsCrayon, isErasing) != isErasing && activePart()) hand->end();
    if (DrawView::instance->isLookingAtPictures) {  // and not at what lies below them
        resting = 0;
        return hand->end();
    }
    if (!activePart() || activePart()->isColouringComplete || isFingerAtWork()) return;
    resting += frameSeconds();
    if (resting >= patience && !hand->object().isShown()) showWay();
}

void DrawableCharacter::showWay() {
    if (showsCrayon) return showLines(*hand, {{DrawManager::instance->buttonOf(BrushType::crayon)->position()}});
    showLines(*hand, missingLines());
}

/// All the way round at first, later only where strokes are missing.
std::vector<std::vector<Vec2>> DrawableCharacter::missingLines() const {
    std::vector<std::vector<Vec2>> lines;
    for (auto outline : activePart()->outlines) {
        auto done = std::ranges::find_if(outline, [this](Vec2 place) { return !pathVerifier.isMissing(place); });
        if (done != outline.end()) {  // it begins there, so that no gap is shown in two halves
            std::rotate(outline.begin(), done, outline.end() - 1);
            outline.back() = outline.front();
        }
        bool goesOn = false;
        for (Vec2 place : outline) {
            if (!pathVerifier.isMissing(place)) {
                goesOn = false;
                continue;
            }
            if (!std::exchange(goesOn, true)) lines.emplace_back();
            lines.back().push_back(ontoPaper(*activePart()->paper, place));
        }
    }
    return lines;
}

Rect DrawableCharacter::wholeFigure() const {
    Rect whole = parts.at(0)->lines->bounds();
    for (auto& part : parts) whole = whole.with(part->lines->bounds());
    for (auto& figure : model->allBelow<Figure>()) whole = whole.with(figure->bounds());
    return whole;
}

void DrawableCharacter::keepColours() const {
    for (auto& part : parts) PaintStore::instance().saveTexture(character->key(*part->part), part->paper->seenTexture, !canSave);
}

bool DrawableCharacter::isAboutToWake() const {
    return !isFinished && current >= 0 && current + 1 == int(parts.size()) && pathVerifier.isDone();
}

/// Whoever leaves between the last stroke and the waking has coloured it all the same, and so has whose device ends the app then.
void DrawableCharacter::keep() {
    if (canSave && isAboutToWake()) keepColours();
}

void DrawableCharacter::disabled() {
    if (!isAboutToWake()) return;
    keepColours();
    StudioEvents::onQuickDrawCompleted(character);
}

/// The lines melt, light falls on it, and it wakes up in its colours, once the child has eyes for it.
Routine DrawableCharacter::complete() {
    auto& drawing = *DrawManager::instance;
    drawing.workOn(nullptr);
    drawing.onDrawing.forget(this);
    drawing.onErasing.forget(this);
    drawing.onDrawingEnded.forget(this);
    keepColours();
    StudioEvents::onQuickDrawCompleted(character);
    for (auto& part : parts) fade(part->lines, 0, 0.6f);
    auto group = model->get<Group>();
    group->colour.a = 0;
    auto body = model->add<CharacterModel>();
    body->somebody = character;
    body->isPatient = true;
    model->show();
    co_await seconds(frameLength);  // a driver sits down
    Rect whole = wholeFigure();
    light->setPosition(whole.middle());
    onCloseUp(whole);
    auto touch = get<Box>();
    touch->size = whole.size();
    touch->offset = whole.middle() - position();
    co_await seconds(0.6f);
    co_await until([&body] { return body->isDressed(); });
    light->show();
    co_await fade(group, 1, 0.4f);
    sheets->hide();
    face->hide();
    co_await until([] { return !DrawView::instance->isLookingAtPictures; });
    play(wakingSound);
    body->play(character->figure.puppet ? "wake" : "hop");
    onDrawingCompleted();
    if (!canSave) {
        run(fallBackAsleep());
        co_return;
    }
    co_await seconds(2.6f);
    if (!isTouched) tapHand->show();
}

/// A small thing goes back into its game.
Routine DrawableCharacter::fallBackAsleep() {
    co_await seconds(1.3f);
    co_await scaleTo(model, 0, 0.5f).ease(Ease::backIn);
    StudioEvents::onForceCloseDrawingModeRequested();
}

void DrawableCharacter::stopHint() {
    isTouched = true;
    tapHand->hide();
}

void DrawableCharacter::answerTap() {
    constexpr float danceSeconds = 3.2f;
    if (sheets->isShown() || dance.isWaiting()) return;
    stopHint();
    model->get<CharacterModel>()->play("dance");
    play(character->characterSound);
    dance = after(danceSeconds, [this] { model->get<CharacterModel>()->play("idle"); });
}

}  // namespace colouring_studio
