#include "games/colouring/tap_colour_book/tap_colour_book.h"

#include "core/analytics/firebase_manager.h"
#include "core/sound_manager/sound_manager.h"
#include "engine/collider.h"
#include "engine/touch.h"
#include "games/colouring/soaking.h"

namespace tap_colour_book {

namespace {
/// How large the first and the second drawing are while they are coloured. The first one steps back to its own size.
constexpr std::array sizeAtWork{1.3f, 1.15f};

SceneManagerTapColorAnimation& book() { return *SceneManagerTapColorAnimation::instance; }
}  // namespace

// ---- A region

void TapColorAndAnimationObject::pressed() {
    if (auto region = meant())
        region->colour();
    else
        book().refuse();
}

/// Small fingers miss thin regions: right beside one that takes the chosen colour is good enough.
Ref<TapColorAndAnimationObject> TapColorAndAnimationObject::meant() {
    constexpr float fingertip = 0.4f;
    if (takes(book().buttonColorValue)) return this;
    for (auto& collider : collidersInCircle(touchingFinger().position(), fingertip))
        if (auto near = collider->get<TapColorAndAnimationObject>();
            near && !near->isTouched && near->takes(book().buttonColorValue))
            return near;
    return nullptr;
}

void TapColorAndAnimationObject::colour() {
    if (std::exchange(isTouched, true)) return;
    play(book().correctTap);
    book().isTapped = true;
    soakIn(this, colorImage, touchingFinger().position());
    SetAttacedImage(true);
    book().colorImgCount++;
    book().ItemColorCompeleteCheck();
}

void TapColorAndAnimationObject::SetAttacedImage(bool state) {
    for (size_t i = 0; i < attachedColorImage.size(); i++) {
        attachedWhiteImage.at(i)->setShown(!state);
        attachedColorImage[i]->setShown(state);
    }
}

Vec2 TapColorAndAnimationObject::place() const {
    constexpr int steps = 16;
    auto isHere = [this](Vec2 at) { return std::ranges::count(touchableAt(at), objectPointer()) > 0; };
    Rect box = get<Sprite>()->bounds();
    if (isHere(box.middle())) return box.middle();
    std::vector<Vec2> here, elsewhere;
    for (int x = -1; x <= steps + 1; x++)
        for (int y = -1; y <= steps + 1; y++) {
            Vec2 at = box.min + box.size() * Vec2{static_cast<float>(x), static_cast<float>(y)} / steps;
            (isHere(at) ? here : elsewhere).push_back(at);
        }
    auto room = [&](Vec2 at) {
        float nearest = box.size().x;
        for (Vec2 other : elsewhere) nearest = std::min(nearest, distance(at, other));
        return nearest;
    };
    auto widest = std::ranges::max_element(here, {}, room);
    return widest == here.end() ? box.middle() : *widest;
}

// ---- A drawing

void BookDrawing::layOut() {
    add("Paper", parts.paper);
    for (auto& [colour, paper, coloured] : parts.parts) {
        auto white = add(colour, paper);
        white->add<Outline>();
        auto region = white->add<TapColorAndAnimationObject>();
        region->colorValue = colour;
        region->colorImage = add(colour + " coloured", coloured);
        region->colorImage->hide();
    }
    add("Lines", parts.lines);
}

Ref<Object> BookDrawing::add(const std::string& name, const Picture& picture) {
    auto made = createObject(name, objectPointer());
    made->add<Sprite>()->picture = picture;
    return made;
}

void TapColorAndAnimationPage::created() {
    for (auto& drawing : object().allBelow<BookDrawing>()) drawing->layOut();
    coloringItems = object().allBelow<TapColorAndAnimationObject>(true);
    itemAnimator = get<Animator>();
}

void TapColorAndAnimationPage::started() {
    functionTimer.emplace([this] { TimeEndAction(); }, 7);
    SetAnimator(false);
}

void TapColorAndAnimationPage::frame() {
    if (book().isTapped) {
        book().bee->hide();
        book().SetButtonToDefault();
        functionTimer->StartTimer([this] { TimeEndAction(); }, 8);
    }
    functionTimer->timeUpdater();
}

void TapColorAndAnimationPage::TimeEndAction() { book().BeeHintActive(); }

void TapColorAndAnimationPage::SetLayer(std::string lName) {
    allSpriteRenderer = object().allBelow<Visual>(true);
    moveToLayer(this, Layer(lName));
}

void TapColorAndAnimationPage::SwitchWhiteToColorImage(bool enable) {
    for (auto& region : coloringItems) {
        region->colorImage->setShown(enable);
        region->object().setShown(!enable);
        region->SetAttacedImage(enable);
    }
}

void TapColorAndAnimationPage::SetAnimator(bool state) {
    if (itemAnimator) itemAnimator->setOn(state);
}

// ---- Colours

void ColorButton::tapped() {
    book().ColorButtonSelect(name());
    book().ButtonTickToggle(object().child(2));
    punchScale(object().child(1), {0.15f, 0.15f}, 0.4f);
}

void SceneManagerTapColorAnimation::ColorButtonSelect(std::string colorValue) {
    buttonColorValue = colorValue;
    SetButtonToDefault();
}

void SceneManagerTapColorAnimation::ButtonTickToggle(Ref<Object> tick) {
    SoundManager::instance->PlayButtonSound(0);
    if (previousTick) previousTick->hide();
    tick->show();
    previousTick = tick;
}

void SceneManagerTapColorAnimation::SetButtonToDefault() {
    for (auto& pot : colorBtnList) {
        motion::stopAll(pot);
        pot->setLocalScale(1);
    }
}

/// The chosen pot says no; while none is chosen, all ask for it.
void SceneManagerTapColorAnimation::refuse() {
    play(wrongTap);
    for (auto& pot : colorBtnList)
        if (buttonColorValue.empty())
            punchScale(pot->child(1), {0.2f, 0.2f}, 0.5f);
        else if (pot->name == buttonColorValue)
            shakeTurn(pot->child(1), 12, 0.5f);
}

// ---- Pages

void SceneManagerTapColorAnimation::started() {
    FirebaseManager::instance->LogEventSceneName();
    buttonDefaultPos = button->position();
    pictureList = itemData->pictureList;
    shuffle(pictureList);
    buildPage();
}

void SceneManagerTapColorAnimation::buildPage() {
    SetPictureBookPage(pageIndex);
    run(SetItemDelay());
}

void SceneManagerTapColorAnimation::SetPictureBookPage(int index) {
    auto& shown = pictureList.at(index);
    int i = currentItemIndex;
    showPlace();

    auto item = copyAt(shown.itemPrefabs.at(i), i == 0 ? shown.middlePos : shown.posOffset.at(i), currentItemPos.at(i));
    item->setLocalScale(0);
    currentItem.push_back(item);
    ImageScript.push_back(item->getBelow<TapColorAndAnimationPage>());

    refParent->show();
    currentRefImage = copyAt(shown.itemPrefabs[i], refImagePos->position() + shown.refImgPosOffset.at(i), refImagePos);
    currentRefImage->setLocalScale(0);
    auto copy = currentRefImage->getBelow<TapColorAndAnimationPage>();
    copy->SetLayer("UIDown");
    copy->SwitchWhiteToColorImage(true);
    copy->setOn(false);  // it waits for nobody
    refParent->hide();   // until there is something in the frame
}

void SceneManagerTapColorAnimation::showPlace() {
    if (bg->picture == page().bgImage) return;
    bg->picture = page().bgImage;
    for (Object* old : surroundingsPlace->children()) old->destroy();
    copyAt(page().surroundings, surroundingsPlace->position(), surroundingsPlace);
}

/// As large as it may be without leaving the view at the top.
static void fitToWork(Ref<Object> item, float size) {
    constexpr float highest = 4.6f;
    item->setLocalScale(size);
    float top = boundsOf(*item).max.y, foot = item->position().y;
    if (top > highest) item->setLocalScale(size * (highest - foot) / (top - foot));
}

Routine SceneManagerTapColorAnimation::SetItemDelay() {
    co_await seconds(1);
    refParent->show();
    fitToWork(currentItem.at(currentItemIndex), sizeAtWork.at(currentItemIndex));
    currentRefImage->setLocalScale(page().refImgScale.at(currentItemIndex));
    for (auto& one : {currentItem[currentItemIndex], currentRefImage}) punchScale(one, {0.1f, 0.1f}, 0.5f);
}

void SceneManagerTapColorAnimation::ItemColorCompeleteCheck() {
    if (colorImgCount != static_cast<int>(ImageScript.at(currentItemIndex)->coloringItems.size())) return;
    if (currentItemIndex == 1) return SetNextImage();
    scaleTo(currentItem.at(0), 1, 1).after(0.5f);
    move(currentItem.at(0), page().posOffset.at(0), 1).ease(Ease::linear).after(0.5f).then([this] { SetNextImage(); });
}

void SceneManagerTapColorAnimation::SetNextImage() {
    currentRefImage->destroy();
    currentRefImage = nullptr;
    refParent->hide();
    colorImgCount = 0;
    if (++currentItemIndex == 1) return buildPage();
    AnimationPlay();
    celebration = copyAt(particle, particle->position());
    play(particleSound);
    ButtonMove(buttonMovePos->position());
    currentItemIndex = 0;
}

void SceneManagerTapColorAnimation::AnimationPlay() {
    for (auto& drawing : ImageScript) drawing->SetAnimator(true);
}

void SceneManagerTapColorAnimation::ButtonMove(Vec2 position) { move(button, position, 1).ease(Ease::linear); }

void SceneManagerTapColorAnimation::NextButtonClick() {
    if (!isPageFinished()) return;
    if (++pageIndex == static_cast<int>(pictureList.size())) pageIndex = 0;
    ReplayButtonClick();
}

void SceneManagerTapColorAnimation::ReplayButtonClick() {
    if (!isPageFinished()) return;
    SoundManager::instance->PlayButtonSound(0);
    ButtonMove(buttonDefaultPos);
    if (celebration) celebration->destroy();
    for (auto& item : currentItem) item->destroy();
    currentItem.clear();
    ImageScript.clear();
    buildPage();
}

// ---- The hint

void SceneManagerTapColorAnimation::BeeHintActive() {
    auto& regions = ImageScript.at(currentItemIndex)->coloringItems;
    auto white = std::ranges::find_if(regions, [](auto& region) { return !region->isTouched; });
    if (white == regions.end()) return;
    bee->show();
    bee->setPosition((*white)->place());
    SetButtonToDefault();
    for (size_t i = 0; i < colorBtnList.size(); i++)
        if (colorBtnCode.at(i) == (*white)->colorValue && !colorBtnList[i]->child(2)->isActive())
            scaleTo(colorBtnList[i], 0.5f, 1).ease(Ease::linear).loops(0, Loop::backAndForth);
}

}  // namespace tap_colour_book
