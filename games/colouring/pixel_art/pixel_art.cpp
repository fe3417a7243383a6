#include "games/colouring/pixel_art/pixel_art.h"

#include "core/drag/drag.h"
#include "core/motion/journey.h"
#include "core/sound_manager/sound_manager.h"
#include "core/sound_manager/sparing.h"
#include "engine/camera.h"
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
    showPaints(true);
    help->hurry();
}

void SceneManagerPixelArt::onLeftShiftButtonTap() {
    SoundManager::instance->playButtonSound();
    open((levelId + totalNumberOfLevels - 1) % totalNumberOfLevels);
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
    mainLayout2->object().parent()->hide();
    sideImagePixelLayout->picture = Picture::from(drawn(allPixelInfo, *image));
    copyOnWall = drawn(std::vector<Colour>(allPixelInfo.size()), *image);
    mainLayout2->picture = Picture::from(copyOnWall);
}

/// Only those of this picture, and the first of them is taken.
void SceneManagerPixelArt::offerPaints() {
    constexpr float most = 2.05f, room = 8, large = 1.2f;
    std::vector<int> needed;
    for (size_t i = 0; i < colourList.size(); i++) {
        bool isNeeded = std::ranges::find(allPixelInfo, colourList[i]) != allPixelInfo.end();
        colourButtonParent->child(i)->setShown(isNeeded);
        if (isNeeded) needed.push_back(static_cast<int>(i));
    }
    float apart = std::min(most, room / static_cast<float>(needed.size()));
    float highest = apart * static_cast<float>(needed.size() - 1) / 2;
    for (size_t i = 0; i < needed.size(); i++) {
        auto paint = colourButtonParent->child(static_cast<size_t>(needed[i]));
        paint->setLocalPosition({0, highest - apart * static_cast<float>(i)});
        paint->setLocalScale(large * apart / most);
    }
    PixelGame::selectColour(needed.front());
    invite();
}

void SceneManagerPixelArt::showPaints(bool isShown) {
    for (auto& one : {colourButtonParent, hintButtonImage->object().parent()})
        scaleTo(one, isShown ? 1 : 0, 0.3f).ease(isShown ? Ease::backOut : Ease::backIn);
}

void SceneManagerPixelArt::selectColour(int buttonId) {
    SoundManager::instance->playButtonSound();
    PixelGame::selectColour(buttonId);
    if (!isGameEnd) invite();
}

void SceneManagerPixelArt::invite() {
    constexpr float shine = 0.38f, apart = 0.03f;
    float delay = 0;
    for (int i = 0; i < totalNumberOfBlock; i++) {
        auto brick = blockAt(i);
        bool isPainted = std::ranges::find(colourList, brick->colour) != colourList.end();
        if (!isThere(i) || isPainted) continue;
        bool isMeant = allPixelInfo[static_cast<size_t>(i)] == selectedColour;
        brick->colour = isMeant ? mix(Colour(), selectedColour, shine) : Colour();
        if (isMeant) after(delay += apart, [brick] { brick->get<Animator>()->play("click"); });
    }
}

void SceneManagerPixelArt::onHintButtonTap() {
    SoundManager::instance->playButtonSound();
    PixelGame::onHintButtonTap();
}

void SceneManagerPixelArt::changeColourWork(int pixelIndex) {
    constexpr double joyful = 1.2;  // a finger that still paints does not send it away
    if (disableButtonClick || gameSeconds() < finishedAt + joyful) {
        PixelGame::changeColourWork(pixelIndex);
        if (selectedColour == allPixelInfo[static_cast<size_t>(pixelIndex)])
            for (int bare : living().restOf(pixelIndex)) PixelGame::changeColourWork(bare);
        return;
    }
    copyAt(burst, plate->position());
    play(image->voice, {.overlaps = true});
    nextButtonClick();
}

void SceneManagerPixelArt::painted(int index, bool isRight) {
    fill(copyOnWall, index % columns(), index / columns(), selectedColour);
    blockAt(index)->get<Animator>()->play(isRight ? "click" : "wobble");
    if (!isRight) Drag::onRefused(blockAt(index));
}

void SceneManagerPixelArt::partWoke(int index) {
    copyAt(objectTemplate("core/effects/right_move"), blockAt(index)->position());
    playApart(image->voice, 0.8f);
    cheerAll();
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
    finishedAt = gameSeconds();
    showPaints(false);
    goOn(appearSound);
}

void SceneManagerPixelArt::keepCopy() {
    auto mount = createObject("Finished");
    mount->add<Animator>();
    copy(mainLayout, mount);
    finished.push_back(mount);
    voices.push_back(image->voice);
    animate(mount->child(size_t(0)));
    mount->hide();
}

void SceneManagerPixelArt::moveOut() {
    constexpr int inFront = 200;  // of the plate, on which the next picture begins
    constexpr float leap = 1.2f;
    if (finished.empty() || finished.back()->isShown()) return;
    size_t number = finished.size() - 1;
    auto one = finished.back();
    one->setPosition(plate->position());
    one->setLocalScale(plate->object().localScale());
    one->show();
    shiftOrder(one, inFront);
    scaleTo(one, small, leap).ease(Ease::quadIn);
    turnBy(one, number % 2 ? -360 : 360, leap).ease(Ease::sineInOut);
    jump(one, homes.at(number)->position(), 3, 1, leap).then([=, this] {
        shiftOrder(one, -inFront);
        one->get<Animator>()->play("dance");
        mount(friends.at(number), one, one->child(size_t(0)), 0.7f);
    });
}

Routine SceneManagerPixelArt::showAll() {
    constexpr float large = 0.62f, room = 20, gathering = 0.9f, apart = 0.3f, joy = 1.5f;
    constexpr float beside = 6, larger = 1.36f;  // in the end they fill the picture
    constexpr Vec2 start{3.4f, -1.2f}, behind{-3.4f, 0}, together{0, -1.4f};
    float share = std::clamp(mainCamera()->view().size().x / room, 0.75f, 1.f);  // on a tablet they are smaller
    auto leader = plate->get<Steered>();
    leader->apart *= share;
    voices.push_back(image->voice);
    for (auto& tool : tools) scaleTo(tool, 0, 0.3f).ease(Ease::backIn);
    fade(plate, 0, 0.5f);
    move(plate, start, 0.5f);
    scaleTo(plate, large * share, 0.5f);
    auto rider = friends.at(finished.size());
    after(0.6f, [=, this] { mount(rider, alive, mainLayout, 0.8f); });
    for (size_t i = 0; i < finished.size(); i++) {
        leader->followers.push_back(finished[finished.size() - 1 - i]);
        scaleTo(leader->followers.back(), small * share, gathering);
        jump(leader->followers.back(), start + behind * static_cast<float>(i + 1), 1.4f, 1, gathering)
            .after(apart * static_cast<float>(i));
    }
    for (auto& star : stars) star->show();
    co_await seconds(gathering + apart * static_cast<float>(finished.size()));
    alive->play("idle");
    help->hurry();
    std::function<void(Ref<Object>)> caught = [this](Ref<Object> star) { catchStar(star); };
    auto walk = run(leader->catchAll(stars, caught));
    co_await walk;
    for (size_t i = 0; i < leader->followers.size(); i++) {
        jump(leader->followers[i], together + Vec2{(i % 2 ? -beside : beside) * share, 0}, 1, 2, joy);
        scaleTo(leader->followers[i], larger * small * share, joy);
    }
    jump(plate, together, 1, 2, joy);
    scaleTo(plate, larger * large * share, joy);
    play(gameEndSound);
    cheerAll();
    co_await seconds(joy);
    goOn(appearSound);
}

/// It bursts into bricks, and they call out in turn.
void SceneManagerPixelArt::catchStar(Ref<Object> star) {
    copyAt(burst, star->position());
    star->hide();
    play(AudioClip("firework-bang"), {.overlaps = true});
    play(voices.at(plate->get<Steered>()->left().size() % voices.size()), {.overlaps = true});
    punchScale(plate, {0.1f, 0.14f}, 0.5f);
    cheerAll();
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
    if (!disableButtonClick) return {alive};
    auto move = PixelGame::nextMove();
    return move.thing ? move : plate->get<Steered>()->nextMove();
}

}  // namespace pixel_art
