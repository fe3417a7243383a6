#include "games/search/find_the_difference/find_the_difference.h"

#include "core/drag/onlooker.h"
#include "core/effects/confetti.h"
#include "core/scene_components/screen.h"
#include "core/sound_manager/sound_manager.h"
#include "engine/animator.h"
#include "engine/camera.h"
#include "engine/touch.h"

namespace find_the_difference {

namespace {

FindTheDifferenceGame& game() { return *FindTheDifferenceGame::instance; }

void letFriends(const std::string& state) {
    for (auto& one : findAll<Onlooker>()) one->get<Animator>()->play(state);
}

/// From its beginning, also while it is still heard.
void playAnew(const AudioClip& clip) {
    hush(clip);
    play(clip);
}

}  // namespace

// ---- The two pictures

void Album::open(const Picture& picture, const Picture& changed) {
    first->picture = picture;
    second->picture = changed;
    Texture pixels = picture.texture();
    pixelsPerUnit = static_cast<float>(pixels.width()) / first->box().size().x;
    all = differences = Differences(pixels, changed.texture());
    clear();
    moveClue();
    setLives(lives > 0 ? lives : static_cast<int>(hearts.size()));
}

void Album::clear() {
    foundCount = 0;
    for (auto& star : stars) star->setOn(false);
    for (Object* old : marks->children()) old->destroy();
}

Vec2 Album::placeOf(const Ref<Sprite>& picture, Vec2 pixel) const {
    return picture->object().world()(picture->box().min + pixel / pixelsPerUnit);
}

void Album::moveClue() {
    auto left = differences;
    if (auto next = left.takeAny()) clue->setPosition(placeOf(second, *next));
}

void Album::search(const Ref<Sprite>& picture, const std::vector<Vec2>& places) {
    if (!isSearched()) return;
    auto toPicture = picture->object().world().inverse();
    auto pixelAt = [&](Vec2 place) { return (toPicture(place) - picture->box().min) * pixelsPerUnit; };
    float fingertip = tapReach() * 2 * mainCamera()->size / screenHeight;
    float reach = fingertip / picture->object().scale().x * pixelsPerUnit;
    for (Vec2 place : places)
        if (auto nearest = differences.take(pixelAt(place), reach)) return found(*nearest);

    constexpr double doubleTap = 0.5;
    Vec2 pixel = pixelAt(places[0]);
    bool isOnMargin = !picture->box().holds(toPicture(places[0]));
    bool isSecondTap = gameSeconds() - lastFound < doubleTap && Differences(all).take(pixel, reach);
    if (isOnMargin || isSecondTap) return;
    mark(pixel, false);
    setLives(lives - 1);
    if (lives == 0) game().lose();
}

void Album::giveHint() {
    if (isSearched()) found(differences.takeAny().value());
}

void Album::found(Vec2 pixel) {
    lastFound = gameSeconds();
    mark(pixel, true);
    moveClue();
    stars.at(foundCount++)->setOn(true);
    if (foundCount == static_cast<int>(stars.size())) game().run(game().finish());
}

/// In each picture, at the same spot.
void Album::mark(Vec2 pixel, bool isRight) {
    playAnew(isRight ? game().foundSound : game().missedSound);
    for (auto& picture : {first, second}) {
        Vec2 place = placeOf(picture, pixel);
        copyAt(isRight ? foundMark : missedMark, place, marks);
        if (isRight) copyAt(objectTemplate("core/effects/success"), place)->setLocalScale(0.45f);
    }
    isRight ? cheerAll() : letFriends("no");
}

void Album::setLives(int now) {
    lives = now;
    for (int i = 0; i < static_cast<int>(hearts.size()); i++) hearts[i]->picture = i < lives ? fullHeart : emptyHeart;
}

void SearchedPicture::pressed() { drawn = {touchingFinger().position(), touchingFinger().position()}; }

void SearchedPicture::dragged() { drawn = drawn.with({touchingFinger().position(), touchingFinger().position()}); }

void SearchedPicture::tapped() {
    Vec2 from = mainCamera()->toWorld(touchingFinger().start);
    object().getAbove<Album>()->search(get<Sprite>(), {drawn.middle(), from, touchingFinger().position()});
}

// ---- The list

void ListedPair::tapped() {
    playAnew(game().chosenSound);
    game().open(id);
}

void FindTheDifferenceGame::started() {
    SoundManager::instance->playMusic(music, true);
    fitView();
    onNewShape.listen(this, &FindTheDifferenceGame::fitView);
    fillList();
    help->next = [this] { return nextMove(); };
}

/// Where the screen is wide, the pictures are larger.
void FindTheDifferenceGame::fitView() {
    constexpr float tablet = 13.33f, largest = 1.25f;
    album->object().setLocalScale(std::clamp(viewWidth() / tablet, 1.f, largest));
}

void FindTheDifferenceGame::fillList() {
    for (size_t i = 0; i < pictures.size(); i++) {
        auto pair = copy(listedPicture, list)->getBelow<ListedPair>();
        pair->get<Sprite>()->picture = pictures[i];
        pair->id = static_cast<int>(i);
    }
}

/// Also in the middle of the joy about a finished pair.
void FindTheDifferenceGame::showAlbum(bool isOpen) {
    stopRoutines();
    endJoy();
    nextPanel->hide();
    retryPanel->hide();
    for (auto& one : withList) one->setShown(!isOpen);
    for (auto& one : withAlbum) one->setShown(isOpen);
}

void FindTheDifferenceGame::open(int id) {
    pair = id;
    showAlbum(true);
    album->open(pictures.at(id), changedPictures.at(id));
}

HelpingHand::Move FindTheDifferenceGame::nextMove() const {
    for (auto& panel : {nextPanel, retryPanel})
        if (panel->isActive()) return {panel->getBelow<Button>()};
    if (list->isActive()) return {HelpingHand::firstInView(list->allBelow<ListedPair>())};
    return {album->isSearched() ? album->clue : nullptr};
}

// ---- From pair to pair

void FindTheDifferenceGame::giveHint() {
    after(0.2f, [this] { album->giveHint(); });
}

void FindTheDifferenceGame::lose() {
    playAnew(lostSound);
    album->clear();
    retryPicture->picture = pictures.at(pair);
    retryPanel->show();
}

/// The joy goes on beside the next picture.
Routine FindTheDifferenceGame::finish() {
    toList->hide();
    copyAt(objectTemplate("core/effects/confetti"), Vec2{0, 5});
    letFriends("dance");
    co_await seconds(1);
    toList->show();
    playAnew(completeSound);
    nextPicture->picture = pictures.at(next());
    nextPanel->show();
    co_await seconds(1.4f);
    endJoy();
}

void FindTheDifferenceGame::endJoy() {
    letFriends("idle");
    endConfetti();
}

}  // namespace find_the_difference
