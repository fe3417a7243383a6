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

/// They stay beside the album: what the child has found is not to be hidden.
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
    differences = Differences(pixels, changed.texture());
    clear();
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

Vec2 Album::nextPlace() const {
    auto left = differences;
    return placeOf(second, left.takeAny().value());
}

void Album::search(const Ref<Sprite>& picture, const std::vector<Vec2>& places) {
    if (!isSearched()) return;
    float fingertip = tapReach() * 2 * mainCamera()->size / screenHeight;
    auto pixelAt = [&](Vec2 place) { return (picture->object().world().inverse()(place) - picture->box().min) * pixelsPerUnit; };
    for (Vec2 place : places)
        if (auto nearest = differences.take(pixelAt(place), fingertip / picture->object().scale().x * pixelsPerUnit))
            return found(*nearest);
    constexpr double doubleTap = 0.5;
    bool isBeside = !picture->box().holds(picture->object().world().inverse()(places[0]));  // on the page's margin
    if (isBeside || gameSeconds() - lastFound < doubleTap) return;
    mark(pixelAt(places[0]), false);
    setLives(lives - 1);
    if (lives == 0) game().lose();
}

void Album::giveHint() {
    if (isSearched()) found(differences.takeAny().value());
}

void Album::found(Vec2 pixel) {
    lastFound = gameSeconds();
    mark(pixel, true);
    stars.at(foundCount++)->setOn(true);
    if (foundCount == static_cast<int>(stars.size())) game().run(game().finish());
}

/// In each picture, at the same spot.
void Album::mark(Vec2 pixel, bool isRight) {
    game().hand->hide();
    playAnew(isRight ? game().foundSound : game().missedSound);
    for (auto& picture : {first, second}) {
        Vec2 place = placeOf(picture, pixel);
        copyAt(isRight ? foundMark : missedMark, place, marks);
        if (isRight) copyAt(objectTemplate("core/effects/success"), place)->setLocalScale(0.45f);
    }
    for (auto& friendly : findAll<Onlooker>()) isRight ? friendly->cheer() : friendly->get<Animator>()->play(friendly->wrong);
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
}

/// Where the screen is wide, the pictures are larger.
void FindTheDifferenceGame::fitView() {
    constexpr float tablet = 13.33f, largest = 1.25f;
    float before = album->object().localScale().x, now = std::clamp(viewWidth() / tablet, 1.f, largest);
    album->object().setLocalScale(now);
    for (Object* mark : album->marks->children())
        mark->setPosition(album->position() + (mark->position() - album->position()) * (now / before));
}

void FindTheDifferenceGame::fillList() {
    for (size_t i = 0; i < pictures.size(); i++) {
        auto pair = copy(listedPicture, list)->getBelow<ListedPair>();
        pair->get<Sprite>()->picture = pictures[i];
        pair->id = static_cast<int>(i);
    }
}

void FindTheDifferenceGame::showAlbum(bool isOpen) {
    hand->hide();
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

/// Also in the middle of the joy about a finished pair.
void FindTheDifferenceGame::showList() {
    stopRoutines();
    endJoy();
    showAlbum(false);
}

/// Where nothing is searched: the key that leads on, or a pair that is in view.
Ref<Object> FindTheDifferenceGame::nextTap() const {
    for (auto& panel : {nextPanel, retryPanel})
        if (panel->isActive()) return panel->getBelow<Button>();
    if (list->isActive())
        for (auto& listed : list->allBelow<ListedPair>())
            if (std::abs(listed->position().x) < 3) return listed;
    return {};
}

/// At the next difference, or at what leads on, whenever the child stands still.
void FindTheDifferenceGame::frame() {
    constexpr float patience = 8;
    bool isSearching = album->isSearched();
    auto leadsOn = isSearching ? Ref<Object>() : nextTap();
    if (!isSearching && !leadsOn) standstill.end();
    if (standstill.count() <= patience) {
        if (!isSearching) hand->hide();
    } else if (!hand->isShown()) {
        hand->setPosition(isSearching ? album->nextPlace() : leadsOn->position());
        hand->show();
    }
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

Routine FindTheDifferenceGame::finish() {
    toList->hide();
    copyAt(objectTemplate("core/effects/confetti"), Vec2{0, 5});
    letFriends("dance");
    co_await seconds(2.4f);
    endJoy();
    playAnew(completeSound);
    nextPicture->picture = pictures.at(next());
    nextPanel->show();
}

void FindTheDifferenceGame::endJoy() {
    letFriends("idle");
    endConfetti();
    toList->show();
}

}  // namespace find_the_difference
