#include "games/dressup/nail_salon/free_design.h"

#include <span>

#include "core/analytics/analytics_manager.h"
#include "core/back/back_button.h"
#include "core/back/back_key.h"
#include "core/drag/onlooker.h"
#include "core/game_manager/game_manager.h"
#include "core/hint_hand/standstill.h"
#include "core/player/constant.h"
#include "core/scene_components/screen.h"
#include "core/sound_manager/sound_manager.h"
#include "engine/touch.h"
#include "engine/while.h"
#include "games/dressup/nail_salon/design/real_hand.h"

namespace nail_salon {

namespace {
constexpr Vec2 below{0, -9};
constexpr Vec2 behindTable{0, -4};
/// Where the owner watches from: a phone has a free wall beside the picture that is copied.
Vec2 besideFinger() {
    constexpr float besideTools = 3.1f;  // from the edge, where the tools stand
    return {isLongScreen() ? besideTools - mainCamera()->view().size().x / 2 : -3.9f, -3.95f};
}
}  // namespace

void FreeDesign::started() {
    beginGame();
    handPlace = guestHand->position();
    fingerHome = finger->position();
    ownerHome = owner->position();
    bool hasOwnHand = ::Constant::isCameraSelected && RealHand::instance->open();
    if (hasOwnHand) chosenGuest = 0;  // who has five fingers
    groundChoices->offer(grounds, [this](int index) { chooseGround(index); });
    shapeChoices->offer(nailPictures, [this](int index) { chooseShape(index); });
    photoPanel->offer(grounds);
    takeInGuest();
    chooseGround(isMatch ? 3 : 0);
    chooseShape(0);
    chooseSkin(visitor().colour);
    if (!isMatch) leadBackToMenu();
    guestHand->setPosition(handPlace + below);
    if (!hasOwnHand) comeIn();
    run(growImpatient());
}

void FreeDesign::comeIn() {
    move(guestHand, handPlace, 0.5f).ease(Ease::backOut);
    play(handComingSound);
}

void FreeDesign::takeInGuest() {
    owner->get<Figure>()->become(visitor().owner.puppet->name());
    faceAside = (owner->get<Figure>()->point("mouth").x - owner->position().x) / owner->object().localScale().x;
    owner->setPosition(ownerHome - Vec2{faceAside * owner->object().localScale().x, 0});
    owner->get<Onlooker>()->laugh = visitor().laugh;
    marks->picture = visitor().marks;
    fingerMarks->picture = visitor().fingerMarks;
    if (visitor().isPaw) {
        places = pawPlaces;
        fingers = pawFingers;
        skins = pawSkins;
        fingerSkins = pawFingerSkins;
    }
    skinChoices->offer(skins, [this](int index) { chooseSkin(index); });
    for (auto& place : places) nails.push_back(copy(nailTemplate, place));
}

/// Whoever came for the camera goes back to the games. Who presses the device's key twice wants to close a nail or a panel, not
/// to lose the hand.
void FreeDesign::leadBackToMenu() {
    auto leave = [this, menu = ::Constant::isCameraSelected ? menuOfGame() : "ZadEvezUraveMainMenu"] {
        if (!nail) GameManager::instance->goToScene(menu);
    };
    findFirst<BackButton>()->destination.add(this, leave);
    findFirst<GameBackKey>()->leaving.add(this, leave);
}

// ---- The hand as a whole

/// Opening a tab tries something new at once; only the free design gets its first wall again. What is copied looks best with a
/// plain nail and the guest's own skin.
void FreeDesign::openPalette(int index) {
    constexpr int plainShapes = 4;
    if (isMoving) return;  // a ring was touched on the way
    playClick();
    if (index == background) chooseGround(isMatch ? randomInt(0, static_cast<int>(grounds.size())) : 0);
    if (index == shape) chooseShape(randomInt(0, isMatch ? plainShapes : static_cast<int>(nailPictures.size())));
    if (index == colour) chooseSkin(isMatch ? visitor().colour : randomInt(0, static_cast<int>(skins.size())));
    showPalette(index);
    move(guestHand, restingPlace(), 0.2f);
}

/// All fingers are to be seen above the board while they get rings.
Vec2 FreeDesign::restingPlace() const { return handPlace + (palettes.at(rings)->isActive() ? Vec2{0, 0.7f} : Vec2{}); }

void FreeDesign::showPalette(int index) {
    choices->show();
    for (int i = 0; i < static_cast<int>(palettes.size()); i++) {
        palettes[i]->setShown(i == index);
        tabs[i]->setShown(i == index);
    }
}

void FreeDesign::closeTabs() {
    choices->hide();
    for (auto& one : tabs) one->hide();
}

void FreeDesign::showHandPanel(bool shown) {
    handPanel->setShown(shown);
    for (auto& one : aroundHand) one->setShown(shown);
}

void FreeDesign::chooseGround(int index) {
    ground->picture = grounds.at(index);
    groundChoices->mark(index);
}

void FreeDesign::chooseShape(int index) {
    for (auto& one : findAll<Nail>(true)) {
        one->shape->picture = nailPictures.at(index);
        one->rim->picture = nailRims.at(index);
    }
    chosenShape = index;
    shapeChoices->mark(index);
}

void FreeDesign::chooseSkin(int index) {
    skin->picture = skins.at(index);
    for (auto& one : otherHands) one->picture = skin->picture;
    fingerSkin->picture = fingerSkins.at(index);
    chosenSkin = index;
    skinChoices->mark(index);
}

void FreeDesign::tickle() {
    if (isMoving) return;
    play(visitor().laugh);
    shakeTurn(guestHand, 4, 0.6f);
    run(fingers->wiggle(skin, marks, places, 0.04f));
    owner->playAnew("giggle");
}

/// The fingers drum on the cushion while nobody does anything with them.
Routine FreeDesign::growImpatient() {
    constexpr float patience = 7;
    for (float idle = 0;; idle += frameSeconds()) {
        co_await nextFrame();
        auto& own = *RealHand::instance;
        if (isMoving || nail || !handPanel->isShown() || isFingerAtWork() || own.isTakingPhoto() || own.isUsed) idle = 0;
        if (idle < patience) continue;
        idle = 0;
        if (HelpingHand::isBehindPage(*guestHand)) continue;
        play(drumming);
        co_await fingers->wiggle(skin, marks, places, 0.085f);
    }
}

// ---- One nail

void FreeDesign::openNail(const Ref<Nail>& which) {
    if (isMoving || nail) return;
    nail = which;
    playClick();
    AnalyticsManager::instance->logEventUserProperty("User_handcolortype", std::to_string(chosenSkin));
    AnalyticsManager::instance->logEventUserProperty("User_nailtype", std::to_string(chosenShape));
    run(zoomIn());
}

Tween FreeDesign::peepAt(Vec2 place) {
    place.x -= faceAside * owner->object().localScale().x;
    owner->setPosition(place + behindTable);
    return move(owner, place, 0.5f).ease(Ease::quadOut);
}

Routine FreeDesign::zoomIn() {
    While moving(isMoving);
    showHandPanel(false);
    closeTabs();
    moveBy(owner, behindTable, 0.4f);  // makes room for the paints
    co_await move(guestHand, handPlace + below, 0.4f).ease(Ease::quadIn);
    guestHand->hide();
    finger->show();
    RealHand::instance->comeClose(*places.at(numberOf(nail)));
    nail->object().setParent(fingerPlace, false);
    finger->setPosition(fingerHome + below);
    play(handComingSound);
    co_await move(finger, fingerHome, 0.4f).ease(Ease::backOut);
    peepAt(besideFinger());
    owner->get<Figure>()->lookAt(nail);
    paintPanel->show();
    NailTools::instance->open(nail);
    moving.end();
    onOpened();
}

void FreeDesign::backToHand() {
    if (isMoving || !nail) return;
    playClick();
    if (!asksBeforeLeaving || !asksBeforeLeaving()) closeNail();
}

void FreeDesign::closeNail() { run(zoomOut()); }

Routine FreeDesign::zoomOut() {
    While moving(isMoving);
    NailTools::instance->close();
    onClosed();
    paintPanel->hide();
    co_await move(finger, fingerHome + below, 0.4f).ease(Ease::quadIn);
    finger->hide();
    peepAt(ownerHome);
    nail->object().setParent(places.at(numberOf(nail)), false);
    guestHand->show();
    play(handComingSound);
    co_await move(guestHand, handPlace, 0.4f).ease(Ease::backOut);
    showHandPanel(true);
    if (nail->isDecorated()) {
        owner->play("happy");
        copyAt(objectTemplate("core/effects/success"), nail->position());
    }
    nail = nullptr;
}

// ---- Photographs

void FreeDesign::takePhotos() {
    if (!isMoving && !nail) run(showAllSides());
}

/// The hand shows itself from three sides.
Routine FreeDesign::showAllSides() {
    While moving(isMoving);
    showHandPanel(false);
    struct Pose {
        Vec2 from, to;
        float turn;
    };
    static const Pose poses[] = {{{0, -14}, {0, -4.2f}, 0}, {{7, -13}, {2.4f, -3.6f}, 26}, {{-1, 14}, {-0.5f, 4.4f}, 180}};
    static const Pose ownHand{{0, -16}, {0, -6}, 0};
    handSize = guestHand->localScale().x;
    guestHand->setLocalScale(1);
    std::vector<Texture> photos;
    std::span<const Pose> shown = poses;
    if (RealHand::instance->isUsed) shown = {&ownHand, 1};
    for (auto& pose : shown) {
        guestHand->setPosition(pose.from);
        guestHand->setLocalTurn(pose.turn);
        co_await move(guestHand, pose.to, 0.35f).ease(Ease::backOut);
        play(cameraClickSound, {.overlaps = true});
        photos.push_back(photoPanel->photographHand());
        cameraFlash->colour.a = 1;
        co_await fade(cameraFlash, 0, 0.5f);
        co_await move(guestHand, pose.from, 0.3f).ease(Ease::quadIn);
    }
    photoPanel->open(photos, ground->picture);
}

void FreeDesign::leavePhotos() {
    if (photoPanel->isSharing) return photoPanel->get<PopUp>()->stay();
    playClick();
    photoPanel->close();
    guestHand->setLocalTurn(0);
    guestHand->setLocalScale(handSize);
    guestHand->setPosition(handPlace + below);
    showHandPanel(true);
    move(guestHand, restingPlace(), 0.5f).ease(Ease::backOut);
}

// ---- The hint

HelpingHand::Move FreeDesign::nextMove() {
    if (isMoving || photoPanel->object().isShown() || RealHand::instance->isTakingPhoto()) return {};
    if (NailTools::instance->buyPop->object().isShown()) return {};
    if (auto own = RealHand::beingFitted()) return {own->done, {}};
    if (nail) return {nail->isDecorated() ? Ref<Object>(paintPanel->child("WholeHand")) : NailTools::instance->nextTouch(), {}};
    for (size_t i = 1; i <= nails.size(); i++)  // the thumb comes last
        if (auto& one = nails[i % nails.size()]; !one->isDecorated()) return {one, {}};
    return {photoButton, {}};
}

}  // namespace nail_salon
