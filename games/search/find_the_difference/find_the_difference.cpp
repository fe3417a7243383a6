#include "games/search/find_the_difference/find_the_difference.h"

#include "core/analytics/analytics_manager.h"
#include "core/drag/onlooker.h"
#include "core/effects/confetti.h"
#include "core/sound_manager/sound_manager.h"
#include "engine/animator.h"
#include "engine/camera.h"
#include "engine/touch.h"

namespace find_the_difference {

namespace {

FindTheDifferenceGame& game() { return *FindTheDifferenceGame::instance; }

constexpr int finished = 6;

/// They stay beside the album: what the child has found is not to be hidden.
void letFriends(const std::string& state) {
    for (auto& one : findAll<Onlooker>()) one->get<Animator>()->play(state);
}

}  // namespace

// ---- The two pictures

void DifferenceImages::enabled() {
    initializeSpotIt();
    updateLivesHeart(0);
    updateProgressBar(1);
}

void DifferenceImages::initializeSpotIt() {
    image1->picture = game().image1Textures.at(game().levelNo);
    image2->picture = game().image2Textures.at(game().levelNo);
    differentiator->image1 = image1->picture.texture();
    differentiator->image2 = image2->picture.texture();
}

Vec2 DifferenceImages::placeIn(const Ref<Sprite>& image, float x, float y) const {
    const Texture& texture = differentiator->image1;
    Rect box = image->box();
    return image->object().world()(box.min + Vec2{x / float(texture.width()), y / float(texture.height())} * box.size());
}

/// One in each picture, at the same spot.
void DifferenceImages::spawnCircles(int touchPositionX, int touchPositionY, bool isCorrect) {
    if (!check) return;
    game().hand->hide();
    game().playSound(isCorrect ? FindTheDifferenceGame::found : FindTheDifferenceGame::missed);
    for (auto& image : {image1, image2}) {
        Vec2 place = placeIn(image, float(touchPositionX), float(touchPositionY));
        storeAnswer.push_back(copyAt(isCorrect ? circleCorrect : circleWrong, place, circleParent));
        if (isCorrect) copyAt(objectTemplate("core/effects/success"), place)->setLocalScale(0.45f);
    }
    for (auto& friendly : findAll<Onlooker>()) isCorrect ? friendly->cheer() : friendly->get<Animator>()->play(friendly->wrong);
}

void DifferenceImages::updateLivesHeart(int increaseAmount) {
    int lives = currentLives + increaseAmount, most = static_cast<int>(heartImages.size());
    if (!check || lives < 0 || lives > most) return;
    currentLives = lives;
    for (int i = 0; i < most; i++) heartImages[i]->picture = i < currentLives ? redHeart : blackHeart;
    if (currentLives > 0) return;
    game().playSound(FindTheDifferenceGame::lost);
    resetAll();
}

void DifferenceImages::updateProgressBar(int increaseAmount) {
    int value = currentProgress + increaseAmount;
    if (value < 0 || value > static_cast<int>(fillBar->children().size())) return;
    currentProgress = value;
    lightStars();
    if (currentProgress != finished) return;
    game().backButtonInGame->hide();
    check = false;
    copyAt(objectTemplate("core/effects/confetti"), Vec2{0, 5});
    letFriends("dance");
    after(2.4f, &DifferenceImages::panelDeactivate);
}

void DifferenceImages::lightStars() {
    for (int i = 1; i < currentProgress; i++) fillBar->child(i)->get<Sprite>()->setOn(true);
}

void DifferenceImages::panelDeactivate() {
    letFriends("idle");
    endConfetti();
    game().nextLevelOn();
    game().playSound(FindTheDifferenceGame::next);
    check = true;
    game().backButtonInGame->show();
}

void DifferenceImages::resetAll() {
    game().retryButton(true);
    currentLives = static_cast<int>(heartImages.size());
    currentProgress = 0;
    fillBarActivity(false);
    destroyObject();
}

void DifferenceImages::onlyReset() {
    game().retryButton(false);
    hide();
    show();
    fillBarActivity(false);
    destroyObject();
}

void DifferenceImages::destroyObject() {
    for (auto& marker : storeAnswer) after(0.1f, [marker] { marker->destroy(); });
    storeAnswer.clear();
}

void DifferenceImages::fillBarActivity(bool check) {
    for (size_t i = 1; i < fillBar->children().size(); i++) fillBar->child(i)->get<Sprite>()->setOn(check);
}

void SearchedPicture::tapped() {
    auto sprite = get<Sprite>();
    const Texture& texture = differenceImages->differentiator->image1;
    Rect box = sprite->box();
    Vec2 share = (object().world().inverse()(touchingFinger().position()) - box.min) * Vec2{1 / box.size().x, 1 / box.size().y};
    constexpr float smallHands = 0.75f;  // so far beside a thing a small finger comes down
    float reach = smallHands / object().scale().x / box.size().x * float(texture.width());
    differenceImages->differentiator->searchNearestMisMatch(int(std::floor(share.x * float(texture.width()))),
                                                            int(std::floor(share.y * float(texture.height()))), int(reach));
}

// ---- The list

void ListedPair::choose() {
    game().playSound(FindTheDifferenceGame::chosen);
    game().touchResponse(id);
}

void FindTheDifferenceGame::started() {
    SoundManager::instance->playMusic(music, true);
    fitView();
    nextPanel->hide();
    objectOnOff(false);
    retryButton(false);
    fillList();
    AnalyticsManager::instance->logEventSceneName();
}

/// Where the screen is wide, the pictures are larger.
void FindTheDifferenceGame::fitView() {
    constexpr float tablet = 13.33f, largest = 1.25f;
    reference->setLocalScale(std::clamp(10 * screenWidth() / screenHeight / tablet, 1.f, largest));
}

void FindTheDifferenceGame::fillList() {
    for (size_t i = 0; i < image1Textures.size(); i++) {
        auto picture = copy(scrollObject, contentPanel)->child(0);
        picture->get<Sprite>()->picture = image1Textures[i];
        picture->get<ListedPair>()->id = static_cast<int>(i);
    }
}

void FindTheDifferenceGame::objectOnOff(bool permission) {
    reference->get<Differentiator>()->setOn(permission);
    reference->get<DifferenceImages>()->setOn(permission);
    hand->hide();
    for (auto& one : {scroll, bg, backButton}) one->setShown(!permission);
    for (auto& one : {uiButton, reference, heart, spot, progress}) one->setShown(permission);
}

void FindTheDifferenceGame::touchResponse(int id) {
    bg->hide();
    levelNo = id;
    objectOnOff(true);
    retryButton(false);
}

/// At the next difference, whenever the child stands still.
void FindTheDifferenceGame::frame() {
    constexpr float patience = 8;
    bool isSearching = reference->isActive() && diffImage->check && !nextPanel->isShown() && !reTry->isShown();
    if (!isSearching && !scroll->isShown()) standstill.end();
    if (standstill.count() <= patience) {
        if (scroll->isShown()) hand->hide();
    } else if (!hand->isShown()) {
        isSearching ? point() : pointAt(contentPanel->getBelow<ListedPair>()->position());
    }
}

void FindTheDifferenceGame::pointAt(Vec2 place) {
    hand->setPosition(place);
    hand->show();
}

void FindTheDifferenceGame::point() {
    if (!reference->isActive()) return;
    if (auto place = diffImage->differentiator->firstDifference()) {
        pointAt(diffImage->placeIn(diffImage->image2, place->x, place->y));
    }
}

/// The next pair begins anew, whatever was found in this one.
void FindTheDifferenceGame::showList() {
    diffImage->destroyObject();
    diffImage->fillBarActivity(false);
    diffImage->currentProgress = 0;
    objectOnOff(false);
}

// ---- From pair to pair

void FindTheDifferenceGame::retryButton(bool check) {
    reTry->setShown(check);
    retryImage->picture = image1Textures.at(levelNo);
}

void FindTheDifferenceGame::nextLevelOn() {
    nextPanel->show();
    nextImage->picture = image1Textures.at(nextLevelNo());
}

void FindTheDifferenceGame::nextLevel() {
    levelNo = nextLevelNo();
    objectOnOff(false);
    objectOnOff(true);
    nextPanel->hide();
    reTry->hide();
}

void FindTheDifferenceGame::beginAgain() {
    diffImage->onlyReset();
    diffImage->currentProgress = 1;
    nextPanel->hide();
}

void FindTheDifferenceGame::playSound(int index) {
    hush(clips.at(index));
    play(clips[index]);
}

}  // namespace find_the_difference
