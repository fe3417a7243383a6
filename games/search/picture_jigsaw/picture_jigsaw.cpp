#include "games/search/picture_jigsaw/picture_jigsaw.h"

#include "core/ads/ad_manager.h"
#include "core/analytics/analytics_manager.h"
#include "core/drag/drag.h"
#include "core/drag/onlooker.h"
#include "core/effects/confetti.h"
#include "core/sound_manager/sound_manager.h"
#include "engine/animator.h"
#include "engine/camera.h"
#include "engine/figure.h"
#include "engine/touch.h"

namespace picture_jigsaw {

namespace {

PictureJigsawGame& game() { return *PictureJigsawGame::instance; }

struct Division {
    int rows, columns;
};
Division divisionOf(int level) {
    constexpr Division divisions[] = {{2, 2}, {2, 3}, {3, 3}, {4, 4}};
    return level >= 0 && level < 4 ? divisions[level] : Division{3, 3};
}

}  // namespace

// ---- The shape of a piece

Tab::Tab(const Texture& texture) : width(texture.width()), height(texture.height()), left(size_t(width) * height) {
    for (auto& pixel : texture.pixels()) up.push_back(pixel.a / 255.f);
    for (int y = 0; y < height; y++)
        for (int x = 0; x < width; x++) left[size_t(x) * height + (height - 1 - y)] = up[size_t(y) * width + x];
}

PuzzleElement::PuzzleElement(int top, int left, int bottom, int right, int body, const Tab& tab)
    : top(top), left(left), bottom(bottom), right(right), body(body) {
    auto margin = [&](int side) { return side == 1 ? tab.height : 0; };
    pixelOffset = {margin(left), margin(top), margin(right), margin(bottom)};
    maskWidth = body + pixelOffset.x + pixelOffset.width;
    maskHeight = body + pixelOffset.y + pixelOffset.height;
    mask.resize(size_t(maskWidth) * maskHeight);
    for (int y = 0; y < body; y++)
        std::fill_n(mask.begin() + size_t(y + pixelOffset.height) * maskWidth + pixelOffset.x, body, 1.f);

    // A tab adds its shape, a blank takes it away. Turned by half a turn, the same shape serves the opposite side.
    auto cut = [&](int side, int x0, int y0, int width, const std::vector<float>& shape, bool isTurned) {
        for (size_t k = 0; side != 0 && k < shape.size(); k++) {
            float& at = mask[size_t(y0 + k / width) * maskWidth + x0 + k % width];
            float solid = shape[isTurned ? shape.size() - 1 - k : k];
            at = side == 1 ? solid : at * (1 - solid);
        }
    };
    int middleX = pixelOffset.x + (body - tab.width) / 2, middleY = pixelOffset.height + (body - tab.width) / 2;
    cut(top, middleX, maskHeight - tab.height, tab.width, tab.up, top == -1);
    cut(bottom, middleX, 0, tab.width, tab.up, bottom == 1);
    cut(left, 0, middleY, tab.height, tab.left, left == -1);
    cut(right, maskWidth - tab.height, middleY, tab.height, tab.left, right == 1);
}

void PuzzleElement::cutOut(const Texture& picture, int column, int row, int columns, int rows) {
    float scaleX = float(picture.width()) / columns / body, scaleY = float(picture.height()) / rows / body;
    int x0 = scaleX * (column * body - pixelOffset.x);
    int y0 = picture.height() - scaleY * body * (row + 1) - scaleY * pixelOffset.height;
    int width = scaleX * maskWidth, height = scaleY * maskHeight;
    texture = Texture(width, height);
    auto to = texture.paint();
    for (int y = 0; y < height; y++)
        for (int x = 0; x < width; x++) {
            Pixel pixel = picture.at(std::min(x0 + x, picture.width() - 1), std::min(y0 + y, picture.height() - 1));
            pixel.a *= mask[x * maskWidth / width + size_t(maskHeight * y / height) * maskWidth];
            to[size_t(y) * width + x] = pixel;
        }
    pivot = {scaleX * pixelOffset.x / width, 1 - scaleY * pixelOffset.y / height};
}

Vec2 PuzzleElement::bodySize(float pixelsPerUnit) const {
    return Vec2{float(texture.width()) * body / maskWidth, float(texture.height()) * body / maskHeight} / pixelsPerUnit;
}

// ---- The board

void JigsawPuzzleGenerator::beginPuzzle(int index) {
    game().currentLevelIndex = index;
    game().gameView->show();
    game().referenceImage->picture = spriteToCut;
    initializePuzzleGeneration(spriteToCut);
}

void JigsawPuzzleGenerator::initializePuzzleGeneration(const Picture& sprite) {
    auto division = divisionOf(difficultLevel);
    rows = division.rows;
    cols = division.columns;
    game().stepCount = rows * cols;
    createPuzzleFromImage(sprite.texture());
}

void JigsawPuzzleGenerator::createPuzzleFromImage(const Texture& texture) {
    clearBoard();
    image = texture;
    pixelsPerUnit = std::clamp(pixelsPerUnit, 10, 1024);
    cols = std::clamp(cols, 2, 35);
    rows = std::clamp(rows, 2, 35);
    cutPieces();
    createImages();
    after(1, &JigsawPuzzleGenerator::scatter);
}

void JigsawPuzzleGenerator::cutPieces() {
    Tab tab(subElement.texture());
    elementBaseSize = std::clamp(elementBaseSize, 2 * tab.width, 4 * tab.width);
    auto tabOrBlank = [] { return randomInt(-1, 1) * 2 + 1; };
    puzzleGrid.clear();
    for (int row = 0; row < rows; row++)
        for (int column = 0; column < cols; column++) {
            int top = row == 0 ? 0 : -puzzleGrid[size_t(row - 1) * cols + column].bottom;
            int left = column == 0 ? 0 : -puzzleGrid.back().right;
            int bottom = row == rows - 1 ? 0 : tabOrBlank();
            int right = column == cols - 1 ? 0 : tabOrBlank();
            puzzleGrid.emplace_back(top, left, bottom, right, elementBaseSize, tab).cutOut(image, column, row, cols, rows);
        }
}

void JigsawPuzzleGenerator::createImages() {
    Vec2 size = Vec2{float(image.width()), float(image.height())} / pixelsPerUnit;
    std::string name = spriteToCut.name();
    puzzleRect = createObject("Puzzle_" + name + "_" + std::to_string(cols) + "x" + std::to_string(rows), parentPuzzle);
    puzzleRect->setLocalPosition(Vec2{-size.x, size.y} / 2);
    for (int row = 0; row < rows; row++)
        for (int column = 0; column < cols; column++)
            addPiece(puzzleGrid[size_t(row) * cols + column], {size.x / cols * column, -size.y / rows * row},
                     "piece_" + std::to_string(column) + "x" + std::to_string(row));
}

/// It lies at the upper left corner of its body. Behind its picture are a pale rim and the shadow that it throws while it is
/// held.
void JigsawPuzzleGenerator::addPiece(const PuzzleElement& element, Vec2 place, const std::string& name) {
    auto piece = createObject(name, puzzleRect);
    piece->setLocalPosition(place);
    pieces.push_back(piece);

    Vec2 size = Vec2{float(element.texture.width()), float(element.texture.height())} / pixelsPerUnit;
    Vec2 middle = (Vec2{0.5f, 0.5f} - element.pivot) * size;
    auto add = [&](const char* part, const Texture& texture, Vec2 offset, Colour colour) {
        auto object = createObject(part, piece);
        object->setLocalPosition(middle + offset);
        auto sprite = object->add<Sprite>();
        sprite->picture = Picture::from(texture, pixelsPerUnit);
        sprite->colour = colour;
        return object;
    };
    Texture silhouette = element.texture.copy();
    for (auto& pixel : silhouette.paint()) pixel = {255, 255, 255, pixel.a};
    auto shadow = add("Shadow", silhouette, {0.08f, -0.07f}, {0, 0, 0, 0.2f});
    shadow->hide();
    for (Vec2 side : {Vec2{1, 1}, Vec2{-1, 1}, Vec2{1, -1}, Vec2{-1, -1}})
        add("Outline", silhouette, side * 0.025f, {1, 1, 1, 1});
    add("Picture", element.texture, {}, {1, 1, 1, 1});

    auto box = piece->add<Box>();  // with its tabs, which often show the best of the picture
    box->size = size;
    box->offset = middle;
    auto mover = piece->add<LoosePiece>();
    mover->tileSetPlace = place;
    mover->pieceShadow = shadow;
    mover->setOn(false);
}

/// In columns beside the board, the inner ones first, but not below the buttons; then in rows under it.
std::vector<Vec2> JigsawPuzzleGenerator::placesAround(Vec2 piece) const {
    constexpr float frame = 0.4f, reach = 4.9f, buttonWidth = 2.1f, withTabs = 1.3f;
    Rect board = game().referenceImage->bounds();
    Vec2 step = piece * withTabs, half = piece / 2, tab = (step - piece) / 2;
    float edge = mainCamera()->view().size().x / 2;
    float inner = std::min(board.max.x + frame + tab.x, edge - 0.1f - piece.x) + half.x;
    std::vector<Vec2> places;
    for (float x = inner; x + half.x < edge; x += step.x)
        for (float y = -reach + tab.y + half.y; y + half.y < reach; y += step.y)
            for (auto [side, buttons] : {std::pair{-1.f, 2.9f}, {1.f, 0.9f}})
                if (x + half.x < edge - buttonWidth || y + half.y < buttons) places.push_back({side * x, y});
    int inRow = static_cast<int>((2 * inner - step.x) / step.x);
    for (float y = -reach + tab.y + half.y; y + half.y < board.min.y - frame / 2; y += step.y)
        for (int i = 0; i < inRow; i++) {  // from both ends to the middle
            float fromMiddle = static_cast<float>(inRow - 1) / 2 - static_cast<float>(i / 2);
            places.push_back({(i % 2 == 0 ? -fromMiddle : fromMiddle) * step.x, y});
        }
    return places;
}

/// Each to a place of its own, so that none hides another. The board has its size by then.
void JigsawPuzzleGenerator::scatter() {
    Vec2 half = puzzleGrid.at(0).bodySize(pixelsPerUnit) * pieces.at(0)->scale() * LoosePiece::atRest / 2;
    auto places = placesAround(half * 2);
    places.resize(std::min(places.size(), pieces.size()));
    shuffle(places);
    for (size_t i = 0; i < pieces.size(); i++) {
        auto piece = pieces[i];
        Vec2 middle = places[i % places.size()];
        scaleTo(piece, LoosePiece::atRest, 0.5f);
        move(piece, middle + Vec2{-half.x, half.y}, 0.5f).then([piece] { piece->get<LoosePiece>()->setOn(true); });
    }
}

HelpingHand::Move JigsawPuzzleGenerator::nextPiece() const {
    for (auto& piece : pieces) {
        auto mover = piece->get<LoosePiece>();
        if (!mover->isOn() || mover->isFixed) continue;
        auto picture = piece->child("Picture");
        auto reached = touchableAt(picture->position());
        if (reached.empty() || reached[0] != piece) continue;  // another piece lies on it
        hintGoal->setPosition(puzzleRect->world()(mover->tileSetPlace + picture->localPosition()));
        return {picture, hintGoal};
    }
    return {};
}

void JigsawPuzzleGenerator::clearBoard() {
    stopCalls(&JigsawPuzzleGenerator::scatter);
    if (puzzleRect) puzzleRect->destroy();
    pieces.clear();
}

// ---- Pieces

void LoosePiece::started() {
    clampWidth = std::floor(screenWidth() / 100) * 4;
    clampHeight = std::floor(screenHeight / 100) * 8;
}

void LoosePiece::pressed() {
    if (isFixed) return;
    motion::stopAll(this);
    Vec2 finger = touchingFinger().position();
    diffPlace = (finger - position()) / object().localScale().x;
    object().setLocalScale(1);
    setPosition(finger - diffPlace);
    pieceShadow->show();
    object().setIndex(static_cast<int>(object().parent()->children().size()) - 1);
    play(game().tap);
    Drag::onHeld(this);
}

void LoosePiece::dragged() {
    if (isFixed) return;
    Vec2 finger = touchingFinger().screen;
    finger.x = std::clamp(finger.x, clampWidth, screenWidth() - clampWidth);
    finger.y = std::clamp(finger.y, clampHeight, screenHeight - clampHeight);
    setPosition(mainCamera()->toWorld(finger) - diffPlace);
}

void LoosePiece::released() {
    if (isFixed) return;
    pieceShadow->hide();
    if (distance(object().localPosition(), tileSetPlace) * 100 <= considerableDistance) return snapIn();
    move(this, position() + diffPlace * (1 - atRest), 0.2f);  // it shrinks towards the finger
    scaleTo(this, atRest, 0.2f);
}

void LoosePiece::snapIn() {
    object().setLocalPosition(tileSetPlace);
    object().setIndex(0);
    isFixed = true;
    copyAt(objectTemplate("core/effects/right_move"), position());
    Drag::onAccepted(this);
    game().stepCount--;
    game().checkMissionComplete();
    play(game().drop);
}

// ---- The gallery

void GalleryPicture::setData(const Picture& picture, int id) {
    jigsawImage = get<Sprite>();
    frameImage = object().child(0)->get<Sprite>();
    PictureJigsawGame::puzzleSizeChange.listen(this, &GalleryPicture::frameChange);
    jigsawImage->picture = picture;
    index = id;
}

void GalleryPicture::destroyed() { PictureJigsawGame::puzzleSizeChange.forget(this); }
void GalleryPicture::itemButton() { game().createPuzzle(jigsawImage->picture, index); }
void GalleryPicture::frameChange(Picture sprite) { frameImage->picture = sprite; }
void FrameChoice::choose() { game().updatePuzzleImage(frame); }

void PictureJigsawGame::started() {
    buildMenu();
    JigsawPuzzleGenerator::instance->setDifficultLevel(2);
    updateDifficultyLevelShape(9);
    updatePuzzleImage(defaultPicture);
    SoundManager::instance->playMusic(music, true);
    AnalyticsManager::instance->logEventSceneName();
    AdManager::instance->showBanner();
    help->next = [this] { return nextMove(); };
}

/// In the gallery any picture that is in view.
HelpingHand::Move PictureJigsawGame::nextMove() const {
    if (nextView->isActive()) return {nextView->child("Start")};
    if (gameView->isActive()) return JigsawPuzzleGenerator::instance->nextPiece();
    for (Object* picture : menuParent->children())
        if (std::abs(picture->position().x) < 3) return {picture};
    return {};
}

void PictureJigsawGame::buildMenu() {
    for (size_t i = 0; i < jigsawPictures.size(); i++)
        copy(menuTemplate, menuParent)->get<GalleryPicture>()->setData(jigsawPictures[i], static_cast<int>(i));
}

void PictureJigsawGame::updateDifficultyLevelShape(int number) {
    for (auto& button : jigsawShapePuzzle)
        button->get<Sprite>()->picture = button->name == std::to_string(number) ? selectedDifficulty : notSelectedDifficulty;
}

void PictureJigsawGame::showGallery() {
    gameView->hide();
    menuView->show();
}

// ---- A puzzle

void PictureJigsawGame::createPuzzle(const Picture& picture, int index) {
    stopCalls(&PictureJigsawGame::changeNextImageSprite);
    endConfetti();
    if (livingPicture) livingPicture->destroy();
    nextView->hide();
    menuView->hide();
    gameView->show();
    gameView->get<Animator>()->play("open");
    JigsawPuzzleGenerator::instance->spriteToCut = picture;
    JigsawPuzzleGenerator::instance->beginPuzzle(index);
    motion::stopAll(referenceImage);
    referenceImage->colour.a = 0.2f;
    referenceImage->object().setShown(hintOn);
    play(breakSound, {.delay = 1});
    easyOrHardButtonImage->show();
}

void PictureJigsawGame::nextGamePlayButton() { createPuzzle(nextImage->picture, currentLevelIndex); }

void PictureJigsawGame::easyOrHard() {
    hintOn = !hintOn;
    easyOrHardButtonImage->picture = hintPictures.at(hintOn ? 0 : 1);
    referenceImage->object().setShown(hintOn);
}

void PictureJigsawGame::checkMissionComplete() {
    if (stepCount < 1) missionComplete();
}

void PictureJigsawGame::missionComplete() {
    missionCompleted();
    play(gameCompleteSound);
    after(2, &PictureJigsawGame::changeNextImageSprite);
    referenceImage->show();
    fade(referenceImage, 1, 0.5f);
    JigsawPuzzleGenerator::instance->clearBoard();
    easyOrHardButtonImage->hide();
    comeAlive();
}

/// The picture grows, and whoever is in it begins to move.
void PictureJigsawGame::comeAlive() {
    std::string name = referenceImage->picture.name();
    livingPicture = copy(objectTemplate("postcards/" + name.substr(name.find(':') + 1)), referenceImage->object().parent());
    for (auto& figure : livingPicture->allBelow<Figure>()) figure->get<Animator>()->play("happy");
    cheerAll();
    gameView->get<Animator>()->play("finished");
    copyAt(objectTemplate("core/effects/confetti"), referenceImage->position() + Vec2{0, 4});
}

void PictureJigsawGame::changeNextImageSprite() {
    endConfetti();
    gameView->get<Animator>()->play("away");
    nextView->show();
    propose(currentLevelIndex + 1);
}

void PictureJigsawGame::propose(int index) {
    int count = static_cast<int>(jigsawPictures.size());
    currentLevelIndex = (index + count) % count;
    nextImage->picture = jigsawPictures[currentLevelIndex];
}

}  // namespace picture_jigsaw
