#include "games/colouring/tap_colour_book/tap_colour_book.h"

#include "core/analytics/analytics_manager.h"
#include "core/sound_manager/sound_manager.h"
#include "engine/collider.h"
#include "engine/touch.h"
#include "games/colouring/soaking.h"

namespace tap_colour_book {

namespace {
/// How large the first and the second drawing are while they are coloured. The first one steps back to its own size.
constexpr std::array sizeAtWork{1.3f, 1.15f};

TapColourBookGame& book() { return *TapColourBookGame::instance; }
}  // namespace

// ---- A region

void Region::pressed() {
    if (auto region = meant())
        region->colour();
    else
        book().refuse();
}

/// Small fingers miss thin regions: right beside one that takes the chosen colour is good enough.
Ref<Region> Region::meant() {
    constexpr float fingertip = 0.4f;
    if (takes(book().buttonColourValue)) return this;
    for (auto& collider : collidersInCircle(touchingFinger().position(), fingertip))
        if (auto near = collider->get<Region>(); near && !near->isTouched && near->takes(book().buttonColourValue)) return near;
    return nullptr;
}

void Region::colour() {
    if (std::exchange(isTouched, true)) return;
    play(book().correctTap);
    book().isTapped = true;
    soakIn(this, colourImage, touchingFinger().position());
    setAttachedImage(true);
    book().colourImageCount++;
    book().itemColourCompleteCheck();
}

void Region::setAttachedImage(bool state) {
    for (size_t i = 0; i < attachedColourImage.size(); i++) {
        attachedWhiteImage.at(i)->setShown(!state);
        attachedColourImage[i]->setShown(state);
    }
}

Vec2 Region::place() const {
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

void DrawingPiece::layOut() {
    add("Paper", parts.paper);
    for (auto& [colour, paper, coloured] : parts.parts) {
        auto white = add(colour, paper);
        white->add<Outline>();
        auto region = white->add<Region>();
        region->colourValue = colour;
        region->colourImage = add(colour + " coloured", coloured);
        region->colourImage->hide();
    }
    add("Lines", parts.lines);
}

Ref<Object> DrawingPiece::add(const std::string& name, const Picture& picture) {
    auto made = createObject(name, objectPointer());
    made->add<Sprite>()->picture = picture;
    return made;
}

void Drawing::created() {
    for (auto& drawing : object().allBelow<DrawingPiece>()) drawing->layOut();
    colouringItems = object().allBelow<Region>(true);
    itemAnimator = get<Animator>();
}

void Drawing::started() {
    functionTimer.emplace([this] { timeEndAction(); }, 7);
    setAnimator(false);
}

void Drawing::frame() {
    if (book().isTapped) {
        book().bee->hide();
        book().setButtonToDefault();
        functionTimer->startTimer([this] { timeEndAction(); }, 8);
    }
    functionTimer->timeUpdater();
}

void Drawing::timeEndAction() { book().beeHintActive(); }

void Drawing::setLayer(std::string lName) {
    visuals = object().allBelow<Visual>(true);
    moveToLayer(this, Layer(lName));
}

void Drawing::switchWhiteToColourImage(bool enable) {
    for (auto& region : colouringItems) {
        region->colourImage->setShown(enable);
        region->object().setShown(!enable);
        region->setAttachedImage(enable);
    }
}

void Drawing::setAnimator(bool state) {
    if (itemAnimator) itemAnimator->setOn(state);
}

// ---- Colours

void ColourButton::tapped() {
    book().colourButtonSelect(name());
    book().buttonTickToggle(object().child(2));
    punchScale(object().child(1), {0.15f, 0.15f}, 0.4f);
}

void TapColourBookGame::colourButtonSelect(std::string colourValue) {
    buttonColourValue = colourValue;
    setButtonToDefault();
}

void TapColourBookGame::buttonTickToggle(Ref<Object> tick) {
    SoundManager::instance->playButtonSound(0);
    if (previousTick) previousTick->hide();
    tick->show();
    previousTick = tick;
}

void TapColourBookGame::setButtonToDefault() {
    for (auto& pot : colourButtons) {
        motion::stopAll(pot);
        pot->setLocalScale(1);
    }
}

/// The chosen pot says no; while none is chosen, all ask for it.
void TapColourBookGame::refuse() {
    play(wrongTap);
    for (auto& pot : colourButtons)
        if (buttonColourValue.empty())
            punchScale(pot->child(1), {0.2f, 0.2f}, 0.5f);
        else if (pot->name == buttonColourValue)
            shakeTurn(pot->child(1), 12, 0.5f);
}

// ---- Pages

void TapColourBookGame::started() {
    AnalyticsManager::instance->logEventSceneName();
    buttonDefaultPlace = button->position();
    pictureList = itemData->pictureList;
    shuffle(pictureList);
    buildPage();
}

void TapColourBookGame::buildPage() {
    setPictureBookPage(pageIndex);
    run(setItemDelay());
}

void TapColourBookGame::setPictureBookPage(int index) {
    auto& shown = pictureList.at(index);
    int i = currentItemIndex;
    showPlace();

    auto item = copyAt(shown.itemPrefabs.at(i), i == 0 ? shown.middlePos : shown.posOffset.at(i), currentItemPlaces.at(i));
    item->setLocalScale(0);
    currentItem.push_back(item);
    drawings.push_back(item->getBelow<Drawing>());

    refParent->show();
    currentRefImage = copyAt(shown.itemPrefabs[i], refImagePlace->position() + shown.refImgPosOffset.at(i), refImagePlace);
    currentRefImage->setLocalScale(0);
    auto copy = currentRefImage->getBelow<Drawing>();
    copy->setLayer("UIDown");
    copy->switchWhiteToColourImage(true);
    copy->setOn(false);  // it waits for nobody
    refParent->hide();   // until there is something in the frame
}

void TapColourBookGame::showPlace() {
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

Routine TapColourBookGame::setItemDelay() {
    co_await seconds(1);
    refParent->show();
    fitToWork(currentItem.at(currentItemIndex), sizeAtWork.at(currentItemIndex));
    currentRefImage->setLocalScale(page().refImgScale.at(currentItemIndex));
    for (auto& one : {currentItem[currentItemIndex], currentRefImage}) punchScale(one, {0.1f, 0.1f}, 0.5f);
}

void TapColourBookGame::itemColourCompleteCheck() {
    if (colourImageCount != static_cast<int>(drawings.at(currentItemIndex)->colouringItems.size())) return;
    if (currentItemIndex == 1) return setNextImage();
    scaleTo(currentItem.at(0), 1, 1).after(0.5f);
    move(currentItem.at(0), page().posOffset.at(0), 1).ease(Ease::linear).after(0.5f).then([this] { setNextImage(); });
}

void TapColourBookGame::setNextImage() {
    currentRefImage->destroy();
    currentRefImage = nullptr;
    refParent->hide();
    colourImageCount = 0;
    if (++currentItemIndex == 1) return buildPage();
    animationPlay();
    celebration = copyAt(particle, particle->position());
    play(particleSound);
    buttonMove(buttonMovePlace->position());
    currentItemIndex = 0;
}

void TapColourBookGame::animationPlay() {
    for (auto& drawing : drawings) drawing->setAnimator(true);
}

void TapColourBookGame::buttonMove(Vec2 position) { move(button, position, 1).ease(Ease::linear); }

void TapColourBookGame::playNext() {
    if (!isPageFinished()) return;
    if (++pageIndex == static_cast<int>(pictureList.size())) pageIndex = 0;
    playAgain();
}

void TapColourBookGame::playAgain() {
    if (!isPageFinished()) return;
    SoundManager::instance->playButtonSound(0);
    buttonMove(buttonDefaultPlace);
    if (celebration) celebration->destroy();
    for (auto& item : currentItem) item->destroy();
    currentItem.clear();
    drawings.clear();
    buildPage();
}

// ---- The hint

void TapColourBookGame::beeHintActive() {
    auto& regions = drawings.at(currentItemIndex)->colouringItems;
    auto white = std::ranges::find_if(regions, [](auto& region) { return !region->isTouched; });
    if (white == regions.end()) return;
    bee->show();
    bee->setPosition((*white)->place());
    setButtonToDefault();
    for (size_t i = 0; i < colourButtons.size(); i++)
        if (colourButtonCode.at(i) == (*white)->colourValue && !colourButtons[i]->child(2)->isActive())
            scaleTo(colourButtons[i], 1.25f, 0.7f).ease(Ease::linear).loops(0, Loop::backAndForth);
}

}  // namespace tap_colour_book
