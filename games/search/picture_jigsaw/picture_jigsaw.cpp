#include "games/search/picture_jigsaw/picture_jigsaw.h"

#include "core/ads/ad_manager.h"
#include "core/drag/beside_buttons.h"
#include "core/drag/drag.h"
#include "core/drag/onlooker.h"
#include "core/effects/confetti.h"
#include "core/scene_components/screen.h"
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

/// It touches its piece, without the empty rim that pictures have.
Tab::Tab(const Texture& texture) : width(texture.width()) {
    for (auto& pixel : texture.pixels()) up.push_back(pixel.a / 255.f);
    auto foot = std::ranges::find_if(up, [](float solid) { return solid > 0; });
    up.erase(up.begin(), foot - (foot - up.begin()) % width);
    height = static_cast<int>(up.size()) / width;
    left.resize(up.size());
    for (int y = 0; y < height; y++)
        for (int x = 0; x < width; x++) left[size_t(x) * height + (height - 1 - y)] = up[size_t(y) * width + x];
}

PieceShape::PieceShape(int top, int left, int bottom, int right, int body, const Tab& tab)
    : top(top), left(left), bottom(bottom), right(right), body(body) {
    auto margin = [&](int side) { return side == 1 ? tab.height : 0; };
    tabs = {margin(left), margin(top), margin(right), margin(bottom)};
    maskWidth = body + tabs.x + tabs.width;
    maskHeight = body + tabs.y + tabs.height;
    mask.resize(size_t(maskWidth) * maskHeight);
    for (int y = 0; y < body; y++) std::fill_n(mask.begin() + size_t(y + tabs.height) * maskWidth + tabs.x, body, 1.f);

    // A tab adds its shape, a blank takes it away. Turned by half a turn, the same shape serves the opposite side.
    auto cut = [&](int side, int x0, int y0, int width, const std::vector<float>& shape, bool isTurned) {
        for (size_t k = 0; side != 0 && k < shape.size(); k++) {
            float& at = mask[size_t(y0 + k / width) * maskWidth + x0 + k % width];
            float solid = shape[isTurned ? shape.size() - 1 - k : k];
            at = side == 1 ? solid : at * (1 - solid);
        }
    };
    int middleX = tabs.x + (body - tab.width) / 2, middleY = tabs.height + (body - tab.width) / 2;
    cut(top, middleX, maskHeight - tab.height, tab.width, tab.up, top == -1);
    cut(bottom, middleX, 0, tab.width, tab.up, bottom == 1);
    cut(left, 0, middleY, tab.height, tab.left, left == -1);
    cut(right, maskWidth - tab.height, middleY, tab.height, tab.left, right == 1);
}

void PieceShape::cutOut(const Texture& picture, int column, int row, int columns, int rows) {
    float scaleX = float(picture.width()) / columns / body, scaleY = float(picture.height()) / rows / body;
    int x0 = scaleX * (column * body - tabs.x);
    int y0 = picture.height() - scaleY * body * (row + 1) - scaleY * tabs.height;
    int width = scaleX * maskWidth, height = scaleY * maskHeight;
    texture = Texture(width, height);
    auto to = texture.paint();
    for (int y = 0; y < height; y++)
        for (int x = 0; x < width; x++) {
            Pixel pixel = picture.at(std::min(x0 + x, picture.width() - 1), std::min(y0 + y, picture.height() - 1));
            pixel.a *= mask[x * maskWidth / width + size_t(maskHeight * y / height) * maskWidth];
            to[size_t(y) * width + x] = pixel;
        }
    pivot = {scaleX * tabs.x / width, 1 - scaleY * tabs.y / height};
}

Vec2 PieceShape::bodySize(float pixelsPerUnit) const {
    return Vec2{float(texture.width()) * body / maskWidth, float(texture.height()) * body / maskHeight} / pixelsPerUnit;
}

// ---- The board

void JigsawBoard::started() { onNewShape.listen(this, &JigsawBoard::scatter); }

void JigsawBoard::begin(const Picture& picture) {
    clear();
    auto division = divisionOf(level);
    rows = division.rows;
    columns = division.columns;
    Texture texture = picture.texture();
    cutPieces(texture);
    Vec2 size = Vec2{float(texture.width()), float(texture.height())} / pixelsPerUnit;
    laid = createObject("Pieces", table);
    laid->setLocalPosition(Vec2{-size.x, size.y} / 2);
    for (int row = 0; row < rows; row++)
        for (int column = 0; column < columns; column++)
            addPiece(shapes[size_t(row) * columns + column], {size.x / columns * column, -size.y / rows * row});
}

void JigsawBoard::cutPieces(const Texture& picture) {
    Tab tab(tabPicture.texture());
    maskSize = std::clamp(maskSize, 2 * tab.width, 4 * tab.width);
    pixelsPerUnit = std::clamp(pixelsPerUnit, 10, 1024);
    auto tabOrBlank = [] { return randomInt(-1, 1) * 2 + 1; };
    shapes.clear();
    for (int row = 0; row < rows; row++)
        for (int column = 0; column < columns; column++) {
            int top = row == 0 ? 0 : -shapes[size_t(row - 1) * columns + column].bottom;
            int left = column == 0 ? 0 : -shapes.back().right;
            int bottom = row == rows - 1 ? 0 : tabOrBlank();
            int right = column == columns - 1 ? 0 : tabOrBlank();
            shapes.emplace_back(top, left, bottom, right, maskSize, tab).cutOut(picture, column, row, columns, rows);
        }
}

/// Its tabs answer, too, as they often show the best of the picture, but not the corners beside them, where neighbours lie.
static void answerWhereSeen(Object& piece, Vec2 size, Vec2 middle, Vec2 body) {
    constexpr float tabWidth = 0.35f;  // as a share of the body
    Vec2 bodyMiddle{body.x / 2, -body.y / 2};
    auto answer = [&](Vec2 size, Vec2 offset) {
        auto box = piece.add<Box>();
        box->size = size;
        box->offset = offset;
    };
    answer(body, bodyMiddle);
    answer({body.x * tabWidth, size.y}, {bodyMiddle.x, middle.y});
    answer({size.x, body.y * tabWidth}, {middle.x, bodyMiddle.y});
}

/// It lies at the upper left corner of its body. Behind its picture are a pale rim and the shadow that it throws while it is
/// held.
void JigsawBoard::addPiece(const PieceShape& shape, Vec2 place) {
    auto piece = createObject("Piece", laid);
    piece->setLocalPosition(place);
    pieces.push_back(piece);

    Vec2 size = Vec2{float(shape.texture.width()), float(shape.texture.height())} / pixelsPerUnit;
    Vec2 middle = (Vec2{0.5f, 0.5f} - shape.pivot) * size;
    auto add = [&](const char* part, const Texture& texture, Vec2 offset, Colour colour) {
        auto object = createObject(part, piece);
        object->setLocalPosition(middle + offset);
        auto sprite = object->add<Sprite>();
        sprite->picture = Picture::from(texture, pixelsPerUnit);
        sprite->colour = colour;
        return object;
    };
    Texture silhouette = shape.texture.copy();
    for (auto& pixel : silhouette.paint()) pixel = {255, 255, 255, pixel.a};
    auto shadow = add("Shadow", silhouette, {0.08f, -0.07f}, {0, 0, 0, 0.2f});
    shadow->hide();
    for (Vec2 side : {Vec2{1, 1}, Vec2{-1, 1}, Vec2{1, -1}, Vec2{-1, -1}})
        add("Outline", silhouette, side * 0.025f, {1, 1, 1, 1});
    add("Picture", shape.texture, {}, {1, 1, 1, 1});

    answerWhereSeen(*piece, size, middle, shape.bodySize(pixelsPerUnit));
    auto mover = piece->add<LoosePiece>();
    mover->ownPlace = place;
    mover->shadow = shadow;
    mover->setOn(false);
}

/// In columns beside the board, the inner ones first, but not below the buttons; then in rows under it.
std::vector<Vec2> JigsawBoard::placesAround(Vec2 piece, float withTabs) const {
    constexpr float frame = 0.4f, reach = 4.9f, buttonWidth = 2.1f;
    Rect board = game().wholePicture->bounds();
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
void JigsawBoard::scatter() {
    auto loose = pieces;
    std::erase_if(loose, [](const Ref<Object>& piece) { return piece->get<LoosePiece>()->isFixed; });
    if (loose.empty()) return;
    Vec2 half = shapes.at(0).bodySize(pixelsPerUnit) * laid->scale() * LoosePiece::atRest / 2;
    auto places = placesAround(half * 2, 1.3f);
    auto isFarOut = [&](Vec2 place) { return std::abs(place.x) > std::abs(places[0].x) + 0.1f; };
    if (places.size() < loose.size() || isFarOut(places[loose.size() - 1]))
        places = placesAround(half * 2, 1.15f);  // closer together, so that there is room beside the board
    places.resize(std::min(places.size(), loose.size()));
    shuffle(places);
    for (size_t i = 0; i < loose.size(); i++) {
        auto piece = loose[i];
        Vec2 middle = places[i % places.size()];
        scaleTo(piece, LoosePiece::atRest, 0.5f);
        move(piece, middle + Vec2{-half.x, half.y}, 0.5f).then([piece] { piece->get<LoosePiece>()->setOn(true); });
    }
}

HelpingHand::Move JigsawBoard::nextPiece() const {
    for (auto& piece : pieces) {
        auto mover = piece->get<LoosePiece>();
        if (!mover->isOn() || mover->isFixed) continue;
        auto picture = piece->child("Picture");
        if (touchableAt(picture->position()) != piece) continue;  // another piece lies on it
        hintGoal->setPosition(laid->world()(mover->ownPlace + picture->localPosition()));
        return {picture, hintGoal};
    }
    return {};
}

void JigsawBoard::clear() {
    if (laid) laid->destroy();
    pieces.clear();
}

// ---- Pieces

void LoosePiece::pressed() {
    if (isFixed) return;
    motion::stopAll(this);
    Vec2 finger = touchingFinger().position();
    fromFinger = (finger - position()) / object().localScale().x;
    object().setLocalScale(1);
    setPosition(finger - fromFinger);
    shadow->show();
    object().setIndex(static_cast<int>(object().parent()->children().size()) - 1);
    play(game().takeSound);
    Drag::onHeld(this);
}

void LoosePiece::dragged() {
    if (isFixed) return;
    Vec2 finger = touchingFinger().screen;
    float margin = 0.04f * screenWidth(), low = 80;  // it stays in the picture
    finger.x = std::clamp(finger.x, margin, screenWidth() - margin);
    finger.y = std::clamp(finger.y, low, screenHeight - low);
    setPosition(mainCamera()->toWorld(finger) - fromFinger);
}

void LoosePiece::released() {
    if (isFixed) return;
    shadow->hide();
    constexpr float isNear = 0.55f;
    if (distance(object().localPosition(), ownPlace) <= isNear) return snapIn();
    Vec2 place = position() + fromFinger * (1 - atRest);  // it shrinks towards the finger
    move(this, place + wayIntoReach(*get<Collider>()), 0.2f);
    scaleTo(this, atRest, 0.2f);
}

void LoosePiece::snapIn() {
    object().setLocalPosition(ownPlace);
    object().setIndex(0);
    isFixed = true;
    copyAt(objectTemplate("core/effects/success"), get<Collider>()->bounds().middle());
    Drag::onAccepted(this);
    play(game().snapSound);
    game().pieceLaid();
}

// ---- The gallery

void GalleryPicture::tapped() { game().begin(number); }

void PictureJigsawGame::started() {
    for (size_t i = 0; i < pictures.size(); i++) {
        auto picture = copy(hangingPicture, wall)->get<GalleryPicture>();
        picture->get<Sprite>()->picture = pictures[i];
        picture->number = static_cast<int>(i);
    }
    setLevel(2);
    SoundManager::instance->playMusic(music, true);
    AdManager::instance->showBanner();
    help->next = [this] { return nextMove(); };
}

/// In the gallery any picture that is in view.
HelpingHand::Move PictureJigsawGame::nextMove() const {
    if (nextPanel->isActive()) return {nextPanel->child("Start")};
    if (playroom->isActive()) return JigsawBoard::instance->nextPiece();
    for (Object* picture : wall->children())
        if (std::abs(picture->position().x) < 3) return {picture};
    return {};
}

/// The frames on the wall show into how many pieces their pictures will fall.
void PictureJigsawGame::setLevel(int level) {
    JigsawBoard::instance->level = level;
    for (int i = 0; i < static_cast<int>(choices.size()); i++) choices[i]->picture = i == level ? chosen : notChosen;
    for (auto& picture : wall->allBelow<GalleryPicture>()) picture->cuts->picture = cuts.at(level);
}

void PictureJigsawGame::showGallery() {
    leavePuzzle();
    playroom->hide();
    gallery->show();
}

// ---- A puzzle

void PictureJigsawGame::begin(int picture) {
    leavePuzzle();
    if (livingPicture) livingPicture->destroy();
    nextPanel->hide();
    gallery->hide();
    playroom->show();
    playroom->get<Animator>()->play("open");
    number = picture;
    auto& board = *JigsawBoard::instance;
    board.begin(pictures.at(number));
    piecesLeft = static_cast<int>(board.pieces.size());
    motion::stopAll(wholePicture);
    wholePicture->picture = pictures[number];
    wholePicture->colour.a = 0.2f;
    wholePicture->object().setShown(isHintOn);
    hintButton->show();
    after(1, &PictureJigsawGame::breakApart);
}

void PictureJigsawGame::breakApart() {
    play(breakSound);
    JigsawBoard::instance->scatter();
}

/// What was still to come with it no longer does.
void PictureJigsawGame::leavePuzzle() {
    stopCalls(&PictureJigsawGame::breakApart);
    stopCalls(&PictureJigsawGame::proposeNext);
    endConfetti();
}

void PictureJigsawGame::switchHint() {
    isHintOn = !isHintOn;
    hintButton->picture = hintLooks.at(isHintOn ? 0 : 1);
    wholePicture->object().setShown(isHintOn);
}

void PictureJigsawGame::pieceLaid() {
    if (--piecesLeft > 0) return;
    play(completeSound);
    after(2, &PictureJigsawGame::proposeNext);
    wholePicture->show();
    fade(wholePicture, 1, 0.5f);
    JigsawBoard::instance->clear();
    hintButton->hide();
    comeAlive();
}

/// The picture grows, and whoever is in it begins to move.
void PictureJigsawGame::comeAlive() {
    std::string name = wholePicture->picture.name();
    livingPicture = copy(objectTemplate("postcards/" + name.substr(name.find(':') + 1)), wholePicture->object().parent());
    for (auto& figure : livingPicture->allBelow<Figure>()) figure->get<Animator>()->play("happy");
    cheerAll();
    playroom->get<Animator>()->play("finished");
    copyAt(objectTemplate("core/effects/confetti"), wholePicture->position() + Vec2{0, 4});
}

void PictureJigsawGame::proposeNext() {
    endConfetti();
    playroom->get<Animator>()->play("away");
    nextPanel->show();
    propose(number + 1);
}

void PictureJigsawGame::propose(int picture) {
    int count = static_cast<int>(pictures.size());
    number = (picture + count) % count;
    nextPicture->picture = pictures[number];
}

}  // namespace picture_jigsaw
