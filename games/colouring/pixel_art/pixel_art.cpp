#include "games/colouring/pixel_art/pixel_art.h"

#include "core/drag/drag.h"
#include "core/sound_manager/sound_manager.h"
#include "engine/interface/button.h"

namespace pixel_art {

namespace {
constexpr int pixelsPerBlock = 20;

void fill(Texture& texture, int column, int row, Colour colour) {
    for (int y = 1; y < pixelsPerBlock - 1; y++)
        for (int x = 1; x < pixelsPerBlock - 1; x++)
            texture.set(column * pixelsPerBlock + x, row * pixelsPerBlock + y, Pixel::of(colour));
}
}  // namespace

void PixelArtGame::started() {
    beginGame();
    preparePaints();
    chooseLevel(levelPictures.size());
    for (int i = 0; i < totalNumberOfLevels; i++) {
        auto entry = copy(submenuItem, submenuItemHolder);
        auto& picture = *levelPictures[static_cast<size_t>(i)];
        entry->child(1)->get<Sprite>()->picture = Picture::from(drawn(coloursOf(picture), picture));
        entry->get<Button>()->onTap.add(this, [this, i] { selectLevel(i); });
    }
    PixelGame::selectColour(0);
}

/// No block, no paint: the paper shows through.
Texture PixelArtGame::drawn(const std::vector<Colour>& colours, const PixelPicture& picture) const {
    int width = static_cast<int>(picture.rows[0].size()), height = static_cast<int>(picture.rows.size());
    Texture texture(width * pixelsPerBlock, height * pixelsPerBlock);
    auto there = coloursOf(picture);
    for (int i = 0; i < width * height; i++)
        if (!(there[static_cast<size_t>(i)] == Colour())) fill(texture, i % width, i / width, colours[static_cast<size_t>(i)]);
    return texture;
}

// ---- Which picture

void PixelArtGame::selectLevel(int index) {
    SoundManager::instance->playButtonSound();
    submenuPanel->hide();
    open(index);
}

void PixelArtGame::open(int level) {
    levelId = level;
    image = levelPictures.at(static_cast<size_t>(level));
    resetColourArea();
    setPixelColour();
    help->hurry();
}

void PixelArtGame::shift(int by) {
    SoundManager::instance->playButtonSound();
    open((levelId + by + totalNumberOfLevels) % totalNumberOfLevels);
}

void PixelArtGame::backToSubmenu() {
    SoundManager::instance->playButtonSound();
    resetColourArea();
    isGameEnd = true;
    submenuPanel->show();
}

void PixelArtGame::resetColourArea() {
    closeLevel();
    joy.stop();
    alive->play("idle");
    PixelGame::selectColour(0);
    if (isHintSelected) PixelGame::onHintButtonTap();
    filledColourCount = 0;
    isGameEnd = false;
}

// ---- Painting

void PixelArtGame::setPixelColour() {
    PixelGame::setPixelColour();
    sideImagePixelLayout->picture = Picture::from(drawn(allPixelInfo, *image));
    copyOnWall = drawn(std::vector<Colour>(allPixelInfo.size()), *image);
    mainLayout2->picture = Picture::from(copyOnWall);
}

void PixelArtGame::selectColour(int buttonId) {
    SoundManager::instance->playButtonSound();
    PixelGame::selectColour(buttonId);
}

void PixelArtGame::onHintButtonTap() {
    SoundManager::instance->playButtonSound();
    PixelGame::onHintButtonTap();
}

void PixelArtGame::painted(int index, bool isRight) {
    fill(copyOnWall, index % columns(), index / columns(), selectedColour);
    blockAt(index)->get<Animator>()->play(isRight ? "click" : "wobble");
    if (!isRight) Drag::onRefused(blockAt(index));
}

void PixelArtGame::complete() {
    play(foodDropSound);
    play(gameEndSound);
    if (isHintSelected) PixelGame::onHintButtonTap();
    Drag::onAccepted(mainLayout);
    joy = run(comeAlive());
    finished.push_back(Picture::from(drawn(coloursOf(*image), *image)));
    if (levelsPlayed() + 1 == levelsPerReward) showAll();
    goOn(appearSound);
}

/// What was painted before comes back to dance on both sides.
void PixelArtGame::showAll() {
    finished.pop_back();
    for (auto& tool : tools) scaleTo(tool, 0, 0.3f).ease(Ease::backIn);
    for (size_t i = 0; i < std::min(finished.size(), places.size()); i++) {
        auto one = copyAt(dancer, places[i]->position() - Vec2{0, 8});
        one->child("Picture")->get<Sprite>()->picture = finished[finished.size() - 1 - i];
        jump(one, places[i]->position(), 2, 1, 0.6f).after(0.3f * static_cast<float>(i));
    }
}

Routine PixelArtGame::comeAlive() {
    alive->play(image->alive);
    while (true) {
        play(image->voice);
        co_await seconds(2.4f);
    }
}

HelpingHand::Move PixelArtGame::nextMove() {
    if (submenuPanel->isShown()) return {submenuItemHolder->child(0)};
    return PixelGame::nextMove();
}

}  // namespace pixel_art
