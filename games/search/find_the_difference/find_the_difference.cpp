#include "games/search/find_the_difference/find_the_difference.h"

#include "core/analytics/firebase_manager.h"
#include "core/drag/onlooker.h"
#include "core/effects/confetti.h"
#include "core/sound_manager/sound_manager.h"
#include "engine/animator.h"
#include "engine/camera.h"
#include "engine/touch.h"

namespace find_the_difference {

namespace {

FindDifferenceManager& game() { return *FindDifferenceManager::instance; }

constexpr int finished = 6;

}  // namespace

// ---- The two pictures

void DifferenceImages::enabled() {
    InitializeSpotIt();
    UpdateLivesHeart(0);
    UpdateProgressBar(1);
}

void DifferenceImages::InitializeSpotIt() {
    image1->picture = game().img1tex.at(game().levelNo);
    image2->picture = game().imag2tex.at(game().levelNo);
    differentiator->Image1 = image1->picture.texture();
    differentiator->Image2 = image2->picture.texture();
}

Vec2 DifferenceImages::placeIn(const Ref<Sprite>& image, float x, float y) const {
    const Texture& texture = differentiator->Image1;
    Rect box = image->box();
    return image->object().world()(box.min + Vec2{x / float(texture.width()), y / float(texture.height())} * box.size());
}

/// One in each picture, at the same spot.
void DifferenceImages::SpawnCircles(int touchPositionX, int touchPositionY, bool isCorrect) {
    if (!check) return;
    game().hand->hide();
    game().PlaySound(isCorrect ? FindDifferenceManager::found : FindDifferenceManager::missed);
    for (auto& image : {image1, image2}) {
        Vec2 place = placeIn(image, float(touchPositionX), float(touchPositionY));
        storeAns.push_back(copyAt(isCorrect ? circleCorrect : circleWrong, place, circleParent));
        if (isCorrect) copyAt(objectTemplate("core/effects/success"), place)->setLocalScale(0.45f);
    }
    for (auto& friendly : findAll<Onlooker>()) isCorrect ? friendly->cheer() : friendly->get<Animator>()->play(friendly->wrong);
}

void DifferenceImages::UpdateLivesHeart(int increaseAmount) {
    int lives = currentLives + increaseAmount, most = static_cast<int>(heartImages.size());
    if (!check || lives < 0 || lives > most) return;
    currentLives = lives;
    for (int i = 0; i < most; i++) heartImages[i]->picture = i < currentLives ? redHeart : blackHeart;
    if (currentLives > 0) return;
    game().PlaySound(FindDifferenceManager::lost);
    ResetAll();
}

void DifferenceImages::UpdateProgressBar(int increaseAmount) {
    int value = currentProgres + increaseAmount;
    if (value < 0 || value > static_cast<int>(fillBar->children().size())) return;
    currentProgres = value;
    lightStars();
    if (currentProgres != finished) return;
    game().bckBTN->hide();
    check = false;
    copyAt(objectTemplate("core/effects/confetti"), Vec2{0, 5});
    after(1, &DifferenceImages::PanelDeActive);
}

void DifferenceImages::lightStars() {
    for (int i = 1; i < currentProgres; i++) fillBar->child(i)->get<Sprite>()->setOn(true);
}

void DifferenceImages::PanelDeActive() {
    endConfetti();
    game().NextLevelOn();
    game().PlaySound(FindDifferenceManager::next);
    check = true;
    game().bckBTN->show();
}

void DifferenceImages::ResetAll() {
    game().RetryButton(true);
    currentLives = static_cast<int>(heartImages.size());
    currentProgres = 0;
    FillBarActivity(false);
    DestroyOBJ();
}

void DifferenceImages::OnlyReset() {
    game().RetryButton(false);
    hide();
    show();
    FillBarActivity(false);
    DestroyOBJ();
}

void DifferenceImages::DestroyOBJ() {
    for (auto& marker : storeAns) after(0.1f, [marker] { marker->destroy(); });
    storeAns.clear();
}

void DifferenceImages::FillBarActivity(bool check) {
    for (size_t i = 1; i < fillBar->children().size(); i++) fillBar->child(i)->get<Sprite>()->setOn(check);
}

void Touch::tapped() {
    auto sprite = get<Sprite>();
    const Texture& texture = _differenceImages->differentiator->Image1;
    Rect box = sprite->box();
    Vec2 share = (object().world().inverse()(touchingFinger().position()) - box.min) * Vec2{1 / box.size().x, 1 / box.size().y};
    _differenceImages->differentiator->SearchNearestMisMatch(int(std::floor(share.x * float(texture.width()))),
                                                             int(std::floor(share.y * float(texture.height()))));
}

// ---- The list

void FindDifferenceId::GetID() {
    game().PlaySound(FindDifferenceManager::chosen);
    game().TouchResponse(id);
}

void FindDifferenceManager::started() {
    SoundManager::instance->PlayBackgroundMusic(bgsound, true);
    fitView();
    nextPanel->hide();
    ObjectOnOff(false);
    RetryButton(false);
    FetchFromServer();
    FirebaseManager::instance->LogEventSceneName();
}

/// Where the screen is wide, the pictures are larger.
void FindDifferenceManager::fitView() {
    constexpr float tablet = 13.33f, largest = 1.25f;
    reference->setLocalScale(std::clamp(10 * screenWidth() / screenHeight / tablet, 1.f, largest));
}

void FindDifferenceManager::FetchFromServer() {
    for (size_t i = 0; i < img1tex.size(); i++) {
        auto picture = copy(scroll_OBJ, contentPanel)->child(0);
        picture->get<Sprite>()->picture = img1tex[i];
        picture->get<FindDifferenceId>()->id = static_cast<int>(i);
    }
}

void FindDifferenceManager::ObjectOnOff(bool permission) {
    reference->get<Differentiator>()->setOn(permission);
    reference->get<DifferenceImages>()->setOn(permission);
    hand->hide();
    for (auto& one : {scroll, bg, backButton}) one->setShown(!permission);
    for (auto& one : {uIButton, reference, heart, spot, progress}) one->setShown(permission);
}

void FindDifferenceManager::TouchResponse(int id) {
    bg->hide();
    levelNo = id;
    ObjectOnOff(true);
    RetryButton(false);
    after(2, &FindDifferenceManager::pointOnce);
}

/// Shows at the first difference what there is to do, unless the child knows.
void FindDifferenceManager::pointOnce() {
    if (!reference->isActive() || diffImg->currentProgres > 1 || std::exchange(hasPointed, true)) return;
    if (auto place = diffImg->differentiator->firstDifference()) {
        hand->setPosition(diffImg->placeIn(diffImg->image2, place->x, place->y));
        hand->show();
    }
}

/// The next pair begins anew, whatever was found in this one.
void FindDifferenceManager::showList() {
    diffImg->DestroyOBJ();
    diffImg->FillBarActivity(false);
    diffImg->currentProgres = 0;
    ObjectOnOff(false);
}

// ---- From pair to pair

void FindDifferenceManager::RetryButton(bool check) {
    reTry->setShown(check);
    retryImage->picture = img1tex.at(levelNo);
}

void FindDifferenceManager::NextLevelOn() {
    nextPanel->show();
    nextImage->picture = img1tex.at(nextLevelNo());
}

void FindDifferenceManager::NextLevel() {
    levelNo = nextLevelNo();
    ObjectOnOff(false);
    ObjectOnOff(true);
    nextPanel->hide();
    reTry->hide();
}

void FindDifferenceManager::SpecificPurpose() {
    diffImg->OnlyReset();
    diffImg->currentProgres = 1;
    nextPanel->hide();
}

void FindDifferenceManager::PlaySound(int index) {
    hush(clips.at(index));
    play(clips[index]);
}

}  // namespace find_the_difference
