#include "games/colouring/pixel_art/pixel_art.h"

#include "core/drag/drag.h"
#include "core/hint_hand/standstill.h"
#include "core/motion/journey.h"
#include "core/sound_manager/sound_manager.h"
#include "engine/interface/button.h"
#include "engine/interface/rows.h"
#include "games/colouring/riding.h"

namespace pixel_art {

namespace {
constexpr int pixelsPerBlock = 20;
constexpr float small = 0.54f;  ///< a picture beside the plate

void fill(Texture& texture, int column, int row, Colour colour) {
    for (int y = 1; y < pixelsPerBlock - 1; y++)
        for (int x = 1; x < pixelsPerBlock - 1; x++)
            texture.set(column * pixelsPerBlock + x, row * pixelsPerBlock + y, Pixel::of(colour));
}
}  // namespace

void SceneManagerPixelArt::started() {
    beginGame();
    preparePaints();
    chooseLevel(allLevelGamePlayImages.size());
    for (int i = 0; i < totalNumberOfLevels; i++) {
        auto entry = copy(submenuItem, submenuItemHolder);
        auto& picture = *allLevelGamePlayImages[static_cast<size_t>(i)];
        entry->child(1)->get<Sprite>()->picture = Picture::from(drawn(coloursOf(picture), picture));
        entry->get<Button>()->onTap.add(this, [this, i] { selectLevel(i); });
    }
    submenuItemHolder->get<Grid>()->frame();  // all have their places in the first picture
    PixelGame::selectColour(0);
}

/// No block, no paint: the paper shows through.
Texture SceneManagerPixelArt::drawn(const std::vector<Colour>& colours, const PixelPicture& picture) const {
    int width = static_cast<int>(picture.rows[0].size()), height = static_cast<int>(picture.rows.size());
    Texture texture(width * pixelsPerBlock, height * pixelsPerBlock);
    auto there = coloursOf(picture);
    for (int i = 0; i < width * height; i++)
        if (!(there[static_cast<size_t>(i)] == Colour())) fill(texture, i % width, i / width, colours[static_cast<size_t>(i)]);
    return texture;
}

// ---- Which picture

void SceneManagerPixelArt::selectLevel(int index) {
    SoundManager::instance->playButtonSound();
    submenuPanel->hide();
    open(index);
}

void SceneManagerPixelArt::open(int level) {
    levelId = level;
    image = allLevelGamePlayImages.at(static_cast<size_t>(level));
    resetColourArea();
    moveOut();
    get<Journey>()->getOn(static_cast<float>(finished.size()) / static_cast<float>(noOfPlayTime));
    setPixelColour();
    help->hurry();
}

void SceneManagerPixelArt::shift(int by) {
    SoundManager::instance->playButtonSound();
    open((levelId + by + totalNumberOfLevels) % totalNumberOfLevels);
}

void SceneManagerPixelArt::backToSubmenu() {
    SoundManager::instance->playButtonSound();
    resetColourArea();
    isGameEnd = true;
    submenuPanel->show();
}

void SceneManagerPixelArt::resetColourArea() {
    closeLevel();
    joy.stop();
    alive->play("idle");
    PixelGame::selectColour(0);
    if (isHintSelected) PixelGame::onHintButtonTap();
    filledColourCount = 0;
    isGameEnd = false;
}

// ---- Painting

void SceneManagerPixelArt::setPixelColour() {
    PixelGame::setPixelColour();
    offerPaints();
    showArrows(false);
    mainLayout2->object().parent()->hide();
    sideImagePixelLayout->picture = Picture::from(drawn(allPixelInfo, *image));
    copyOnWall = drawn(std::vector<Colour>(allPixelInfo.size()), *image);
    mainLayout2->picture = Picture::from(copyOnWall);
}

/// Only those of this picture, and the first of them is taken.
void SceneManagerPixelArt::offerPaints() {
    constexpr float apart = 2.05f, large = 1.2f;
    std::vector<int> needed;
    for (size_t i = 0; i < colourList.size(); i++) {
        bool isNeeded = std::ranges::find(allPixelInfo, colourList[i]) != allPixelInfo.end();
        colourButtonParent->child(i)->setShown(isNeeded);
        if (isNeeded) needed.push_back(static_cast<int>(i));
    }
    float highest = apart * static_cast<float>(needed.size() - 1) / 2;
    for (size_t i = 0; i < needed.size(); i++) {
        auto paint = colourButtonParent->child(static_cast<size_t>(needed[i]));
        paint->setLocalPosition({0, highest - apart * static_cast<float>(i)});
        paint->setLocalScale(large);
    }
    PixelGame::selectColour(needed.front());
}

void SceneManagerPixelArt::showArrows(bool areShown) {
    for (auto& arrow : arrows) scaleTo(arrow, areShown ? 1 : 0, 0.3f).ease(areShown ? Ease::backOut : Ease::backIn);
}

void SceneManagerPixelArt::selectColour(int buttonId) {
    SoundManager::instance->playButtonSound();
    PixelGame::selectColour(buttonId);
}

void SceneManagerPixelArt::onHintButtonTap() {
    SoundManager::instance->playButtonSound();
    PixelGame::onHintButtonTap();
}

void SceneManagerPixelArt::painted(int index, bool isRight) {
    fill(copyOnWall, index % columns(), index / columns(), selectedColour);
    blockAt(index)->get<Animator>()->play(isRight ? "click" : "wobble");
    if (!isRight) Drag::onRefused(blockAt(index));
}

void SceneManagerPixelArt::complete() {
    play(foodDropSound);
    play(gameEndSound);
    if (isHintSelected) PixelGame::onHintButtonTap();
    Drag::onAccepted(mainLayout);
    mainLayout2->object().parent()->show();
    joy = run(comeAlive());
    if (levelsPlayed() + 1 == noOfPlayTime) {
        run(showAll());
        return;
    }
    keepCopy();
    showArrows(true);
    goOn(appearSound);
}

void SceneManagerPixelArt::keepCopy() {
    auto mount = createObject("Finished");
    mount->add<Animator>();
    copy(mainLayout, mount);
    mount->hide();
    finished.push_back(mount);
}

void SceneManagerPixelArt::moveOut() {
    if (finished.empty() || finished.back()->isShown()) return;
    size_t number = finished.size() - 1;
    auto one = finished.back();
    one->setPosition(plate->position());
    one->setLocalScale(plate->object().localScale());
    one->show();
    scaleTo(one, small, 0.8f);
    jump(one, homes.at(number)->position(), 2, 1, 0.8f).then([=, this] {
        one->get<Animator>()->play("dance");
        mount(friends.at(number), one, one->child(size_t(0)), 0.7f);
    });
}

/// The last picture leaves its plate, the others come along with their riders, and it gets one, too. Then they leap one
/// after the other at every touch, higher and larger each time; for a child that only watches they do so by themselves.
Routine SceneManagerPixelArt::showAll() {
    constexpr float middle = 0.7f, apart = 0.3f, growing = 1.04f, leaping = 0.8f, later = 0.12f;
    constexpr Vec2 nearer{0, -0.12f};  // so all of them stay in view
    constexpr float patience = 2.5f;
    constexpr size_t leaps = 4;
    size_t last = finished.size();
    for (auto& tool : tools) scaleTo(tool, 0, 0.3f).ease(Ease::backIn);
    fade(plate, 0, 0.5f);
    move(plate, places.at(last)->position(), 0.5f);
    scaleTo(plate, middle, 0.5f);
    after(0.7f, [=, this] { mount(friends.at(last), alive, mainLayout, 0.9f); });
    for (size_t i = 0; i < last; i++)
        jump(finished[i], places.at(i)->position(), 1.4f, 2, 0.9f).after(apart * static_cast<float>(i));
    auto riders = finished;
    riders.push_back(plate);
    co_await seconds(1.8f);
    for (size_t round = 1; round <= leaps; round++) {
        co_await nextTouch(patience);
        if (round == leaps) goOn(appearSound);
        ::play(AudioClip("boing"), {.overlaps = true});
        play(image->voice);
        for (size_t i = 0; i < riders.size(); i++) {
            auto by = static_cast<float>(round);
            jump(riders[i], places.at(i)->position() + nearer * by, 0.75f + 0.1f * by, 1, leaping)
                .after(later * static_cast<float>(i));
            scaleTo(riders[i], riders[i]->localScale() * growing, leaping);
        }
        co_await seconds(leaping + later * static_cast<float>(riders.size()));
    }
}

/// On its uppermost brick near the middle.
void SceneManagerPixelArt::mount(Ref<Object> who, Ref<Object> on, Ref<Object> bricks, float size) {
    Vec2 seat{0, -100};
    for (auto& brick : bricks->children())
        if (brick->isShown() && std::abs(brick->localPosition().x) < 2 * blockSize && brick->localPosition().y > seat.y)
            seat = brick->localPosition();
    shiftOrder(who, 200);
    run(ride(who, on, seat + Vec2{0, blockSize / 4}, size));
}

Routine SceneManagerPixelArt::comeAlive() {
    alive->play(image->alive);
    while (true) {
        play(image->voice);
        co_await seconds(2.4f);
    }
}

HelpingHand::Move SceneManagerPixelArt::nextMove() {
    if (submenuPanel->isShown()) return {submenuItemHolder->child(0)};
    return PixelGame::nextMove();
}

}  // namespace pixel_art
