#include "games/dressup/nail_salon/hand_item_selector.h"

#include <span>

#include "core/analytics/firebase_manager.h"
#include "core/back/back_button.h"
#include "core/back/back_key.h"
#include "core/drag/onlooker.h"
#include "core/game_manager/game_manager.h"
#include "core/player/constant.h"
#include "core/sound_manager/sound_manager.h"
#include "engine/touch.h"
#include "games/dressup/nail_salon/design/real_hand.h"

namespace nail_salon {

namespace {
constexpr Vec2 below{0, -9};
constexpr Vec2 behindTable{0, -4};
constexpr Vec2 besideFinger{-3.9f, -3.95f};  // where the owner watches from
enum Tab { background, shape, colour };
}  // namespace

void HandItemSelector::started() {
    beginGame();
    handPlace = hand->position();
    fingerHome = finger->position();
    ownerHome = owner->position();
    bool hasOwnHand = ::Constant::isCameraSelected && RealHand::instance->open();
    if (hasOwnHand) SELECTEDCHARACTER = 0;  // who has five fingers
    takeInGuest();
    leadBackToMenu();
    ActiveSpecificBG(0);
    ActiveSpecificNail(0);
    ActiveSpecificHand(guest().colour);
    allItemHolder.at(shape)->show();
    tabs.at(shape)->show();
    hand->setPosition(handPlace + below);
    if (!hasOwnHand) comeIn();
    run(growImpatient());
}

void HandItemSelector::comeIn() {
    move(hand, handPlace, 0.5f).ease(Ease::backOut);
    play(handComingSound);
}

void HandItemSelector::takeInGuest() {
    owner->get<Figure>()->become(guest().owner.puppet->name());
    owner->get<Onlooker>()->laugh = guest().laugh;
    marks->picture = guest().marks;
    fingerMarks->picture = guest().fingerMarks;
    if (guest().isPaw) {
        places = pawPlaces;
        fingers = pawFingers;
        allHandColorCode = pawSkins;
        fingerSkins = pawFingerSkins;
    }
    auto& icons = guest().isPaw ? pawIcons : handIcons;
    for (size_t i = 0; i < skinIcons.size(); i++) skinIcons[i]->child("Icon")->get<Sprite>()->picture = icons.at(i);
    for (auto& place : places) nails.push_back(copy(nailPrefab, place));
}

/// Whoever came for the camera goes back to the games.
void HandItemSelector::leadBackToMenu() {
    constexpr const char* menu = "ZadEvezUraveMainMenu";
    if (::Constant::isCameraSelected || !sceneExists(menu)) return;
    findFirst<BackButton>()->destination.add(this, [] { GameManager::instance->LoadScene(menu, false); });
    findFirst<GamePlaySystemBackButtonHandeler>()->previousSceneName = menu;
}

// ---- The hand as a whole

/// Opening a tab tries something new at once.
void HandItemSelector::ActiveSpecificItem(int index) {
    SoundManager::instance->PlayButtonSound(0);
    if (index == background) ActiveSpecificBG(randomInt(0, static_cast<int>(bgList.size())));
    if (index == shape) ActiveSpecificNail(randomInt(0, static_cast<int>(allNailImage.size())));
    if (index == colour) ActiveSpecificHand(randomInt(0, static_cast<int>(allHandColorCode.size())));
    for (int i = 0; i < static_cast<int>(allItemHolder.size()); i++) {
        allItemHolder[i]->setShown(i == index);
        tabs[i]->setShown(i == index);
    }
}

void HandItemSelector::mark(int tab, int index) {
    auto& buttons = allItemHolder.at(tab)->children();
    for (int i = 0; i < static_cast<int>(buttons.size()); i++) buttons[i]->child("Chosen")->setShown(i == index);
}

void HandItemSelector::showHandPanel(bool shown) {
    handPanel->setShown(shown);
    for (auto& one : backbtn) one->setShown(shown);
}

void HandItemSelector::ActiveSpecificBG(int index) {
    bgImage->picture = bgList.at(index);
    mark(background, index);
}

void HandItemSelector::ActiveSpecificNail(int index) {
    for (auto& one : findAll<ClickOnNail>(true)) {
        one->shape->picture = allNailImage.at(index);
        one->rim->picture = allNailRim.at(index);
    }
    SELECTEDNAIL = index;
    mark(shape, index);
}

void HandItemSelector::ActiveSpecificHand(int index) {
    skin->picture = allHandColorCode.at(index);
    fingerSkin->picture = fingerSkins.at(index);
    SELECTEDHAND = index;
    mark(colour, index);
}

void HandItemSelector::Tickle() {
    if (isMoving) return;
    play(guest().laugh);
    shakeTurn(hand, 4, 0.6f);
    run(fingers->wiggle(skin, marks, places, 0.04f));
    owner->play("giggle");
}

/// The fingers drum on the cushion while nobody does anything with them.
Routine HandItemSelector::growImpatient() {
    constexpr float patience = 7;
    for (float idle = 0;; idle += frameSeconds()) {
        co_await nextFrame();
        auto& own = *RealHand::instance;
        if (isMoving || nail || !handPanel->isShown() || isPointerDown() || own.isTakingPhoto() || own.isUsed) idle = 0;
        if (idle < patience) continue;
        idle = 0;
        play(drumming);
        co_await fingers->wiggle(skin, marks, places, 0.085f);
    }
}

// ---- One nail

void HandItemSelector::openNail(const Ref<ClickOnNail>& which) {
    if (isMoving || nail) return;
    nail = which;
    SoundManager::instance->PlayButtonSound(0);
    FirebaseManager::instance->LogEventUserProperty("User_handcolortype", std::to_string(SELECTEDHAND));
    FirebaseManager::instance->LogEventUserProperty("User_nailtype", std::to_string(SELECTEDNAIL));
    run(zoomIn());
}

Tween HandItemSelector::peepAt(Vec2 place) {
    owner->setPosition(place + behindTable);
    return move(owner, place, 0.5f).ease(Ease::quadOut);
}

Routine HandItemSelector::zoomIn() {
    isMoving = true;
    showHandPanel(false);
    move(owner, ownerHome + behindTable, 0.4f);  // makes room for the paints
    co_await move(hand, handPlace + below, 0.4f).ease(Ease::quadIn);
    hand->hide();
    finger->show();
    RealHand::instance->comeClose(*places.at(numberOf(nail)));
    nail->object().setParent(fingerPlace, false);
    finger->setPosition(fingerHome + below);
    play(handComingSound);
    co_await move(finger, fingerHome, 0.4f).ease(Ease::backOut);
    peepAt(besideFinger);
    owner->get<Figure>()->lookAt(nail);
    paintPanel->show();
    MenuItemSelector::instance->open(nail);
    isMoving = false;
    onOpened();
}

void HandItemSelector::HandButtonClick() {
    if (isMoving || !nail) return;
    SoundManager::instance->PlayButtonSound(0);
    run(zoomOut());
}

Routine HandItemSelector::zoomOut() {
    isMoving = true;
    MenuItemSelector::instance->close();
    onClosed();
    paintPanel->hide();
    co_await move(finger, fingerHome + below, 0.4f).ease(Ease::quadIn);
    finger->hide();
    peepAt(ownerHome);
    nail->object().setParent(places.at(numberOf(nail)), false);
    hand->show();
    play(handComingSound);
    co_await move(hand, handPlace, 0.4f).ease(Ease::backOut);
    showHandPanel(true);
    if (nail->isDecorated()) {
        owner->play("happy");
        copyAt(objectTemplate("core/effects/success"), nail->position());
    }
    nail = nullptr;
    isMoving = false;
}

// ---- Photographs

void HandItemSelector::OpenScreenShortPannel() {
    if (!isMoving && !nail) run(TakeScreenShort());
}

/// The hand shows itself from three sides.
Routine HandItemSelector::TakeScreenShort() {
    isMoving = true;
    showHandPanel(false);
    struct Pose {
        Vec2 from, to;
        float turn;
    };
    static const Pose poses[] = {{{0, -14}, {0, -4.2f}, 0}, {{7, -13}, {2.4f, -3.6f}, 26}, {{-1, 14}, {-0.5f, 4.4f}, 180}};
    static const Pose ownHand{{0, -16}, {0, -6}, 0};
    std::vector<Texture> photos;
    std::span<const Pose> shown = poses;
    if (RealHand::instance->isUsed) shown = {&ownHand, 1};
    for (auto& pose : shown) {
        hand->setPosition(pose.from);
        hand->setLocalTurn(pose.turn);
        co_await move(hand, pose.to, 0.35f).ease(Ease::backOut);
        play(cameraClickSound, {.overlaps = true});
        photos.push_back(screenshortPannel->photographHand());
        cameraFlash->colour.a = 1;
        co_await fade(cameraFlash, 0, 0.5f);
        co_await move(hand, pose.from, 0.3f).ease(Ease::quadIn);
    }
    screenshortPannel->open(photos, bgImage->picture);
    isMoving = false;
}

void HandItemSelector::CloseScreenShortPannel() {
    SoundManager::instance->PlayButtonSound(0);
    screenshortPannel->hide();
    hand->setLocalTurn(0);
    hand->setPosition(handPlace + below);
    move(hand, handPlace, 0.5f).ease(Ease::backOut);
    showHandPanel(true);
}

// ---- The hint

HelpingHand::Move HandItemSelector::nextMove() {
    if (isMoving || screenshortPannel->object().isShown() || RealHand::instance->isTakingPhoto()) return {};
    if (auto own = RealHand::beingFitted()) return {own->done, {}};
    if (nail) return {nail->surface->hasPainted ? Ref<Object>() : Ref<Object>(nail->surface), {}};
    for (auto& one : nails)
        if (!one->isDecorated()) return {one, {}};
    return {photoButton, {}};
}

}  // namespace nail_salon
