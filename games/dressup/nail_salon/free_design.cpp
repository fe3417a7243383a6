#include "games/dressup/nail_salon/free_design.h"

#include <ranges>
#include <span>

#include "core/analytics/analytics_manager.h"
#include "core/back/back_button.h"
#include "core/back/back_key.h"
#include "core/character/rising_note.h"
#include "core/drag/onlooker.h"
#include "core/game_manager/game_manager.h"
#include "core/hint_hand/standstill.h"
#include "core/player/constant.h"
#include "core/sound_manager/sound_manager.h"
#include "engine/camera.h"
#include "engine/picture_store.h"
#include "engine/touch.h"
#include "games/dressup/nail_salon/design/real_hand.h"

namespace nail_salon {

namespace {
constexpr Vec2 below{0, -9};
enum Tab { background, shape, colour };
}  // namespace

bool isWide() { return mainCamera()->view().max.x > 9; }

void FreeDesign::started() {
    beginGame();
    handPlace = hand->position();
    fingerHome = finger->position();
    ownerHome = owner->position();
    ownerSizeAtHome = owner->object().localScale().x;
    bool hasOwnHand = ::Constant::isCameraSelected && RealHand::instance->open();
    if (hasOwnHand) SELECTEDCHARACTER = 0;  // who has five fingers
    takeInGuest();
    leadBackToMenu();
    activateSpecificBG(0);
    activateSpecificNail(0);
    activateSpecificHand(guest().colour);
    if (!hasOwnHand) makeRoomBesideHand();
    makeRoomBesideFinger();
    hand->setPosition(handPlace + below * (hasOwnHand ? 1 : 0.08f));
    if (!hasOwnHand) comeIn();
    run(growImpatient());
    NailTools::instance->onTab.listen(this, [this](int kind) { outlooks->goTo(kind / 2); });
    onClosed.listen(this, [this] { outlooks->goTo(-1); });
}

/// The longer the screen, the larger the hand.
void FreeDesign::makeRoomBesideHand() {
    constexpr float tablet = 6.7f, phone = 10.8f;
    float more = std::clamp((mainCamera()->view().max.x - tablet) / (phone - tablet), 0.f, 1.f);
    seatOwner({mix(-3.1f, -4.6f, more), 0.3f}, mix(1.5f, 2.2f, more), {mix(1.3f, 2.1f, more), -5.3f}, mix(0.86f, 1.18f, more));
}

/// Beside the finger she is as large as can be, and the tools lie before her on the table. Where that is short, they stand in a
/// column at the edge; a tablet has no room for her then.
void FreeDesign::makeRoomBesideFinger() {
    constexpr float finger = -2.9f, longTable = 7.4f, onTable = -3.78f, widthOfTool = 2.2f, largest = 1.12f;
    float edge = mainCamera()->view().min.x;
    hasRoomBesideFinger = finger - edge > longTable;
    float apart = (finger - edge) / 3;
    std::vector<Vec2> places;
    for (float i : {0.f, 1.f, 2.f})
        places.push_back(hasRoomBesideFinger ? Vec2{edge + apart * (i + 0.5f), onTable} : Vec2{edge + 1.35f, 1.65f - 2.2f * i});
    NailTools::instance->layOutTools(places, hasRoomBesideFinger ? std::min(apart / widthOfTool, largest) : 1);
    constexpr Vec2 fromFinger{-4.4f, 0.3f};
    besideFinger = {finger + fromFinger.x, fromFinger.y};
    sizeBesideFinger = std::min(2.f, largestGuest(besideFinger.y));
}

void FreeDesign::comeIn() {
    move(hand, handPlace, 0.5f).ease(Ease::backOut);
    play(handComingSound);
}

void FreeDesign::takeInGuest() {
    owner->get<Figure>()->become(guest().owner.puppet->name());
    mouth = (owner->get<Figure>()->point("mouth") - owner->position()) / owner->object().localScale().x;
    owner->setPosition(ownerHome - Vec2{mouth.x * owner->object().localScale().x, 0});
    owner->get<Onlooker>()->laugh = guest().laugh;
    marks->picture = guest().marks;
    fingerMarks->picture = guest().fingerMarks;
    if (guest().isPaw) {
        places = pawPlaces;
        fingers = pawFingers;
        allHandColourCode = pawSkins;
        fingerSkins = pawFingerSkins;
    }
    auto& icons = guest().isPaw ? pawIcons : handIcons;
    for (size_t i = 0; i < skinIcons.size(); i++) skinIcons[i]->child("Icon")->get<Sprite>()->picture = icons.at(i);
    for (auto& place : places) {
        nails.push_back(copy(nailPrefab, place));
        nails.back()->calmDown();
        nails.back()->surface->onStrokeEnd.listen(this, [] { NailTools::instance->bringTools(); });
    }
    owner->get<Figure>()->takeOff("upper_arm_r");  // it lies on the table
}

/// Whoever came for the camera goes back to the games.
void FreeDesign::leadBackToMenu() {
    constexpr const char* menu = "ZadEvezUraveMainMenu";
    if (::Constant::isCameraSelected || !sceneExists(menu)) return;
    findFirst<BackButton>()->destination.add(this, [] { GameManager::instance->goToScene(menu, false); });
    findFirst<GameBackKey>()->previousSceneName = menu;
}

// ---- The hand as a whole

/// Opening a tab tries something new at once.
void FreeDesign::activateSpecificItem(int index) {
    SoundManager::instance->playButtonSound(0);
    choices->show();
    if (index == background) activateSpecificBG(randomInt(0, static_cast<int>(bgList.size())));
    if (index == shape) activateSpecificNail(randomInt(0, static_cast<int>(allNailImage.size())));
    if (index == colour) activateSpecificHand(randomInt(0, static_cast<int>(allHandColourCode.size())));
    for (int i = 0; i < static_cast<int>(allItemHolder.size()); i++) {
        allItemHolder[i]->setShown(i == index);
        tabs[i]->setShown(i == index);
    }
}

void FreeDesign::mark(int tab, int index) {
    auto& buttons = allItemHolder.at(tab)->children();
    for (int i = 0; i < static_cast<int>(buttons.size()); i++) buttons[i]->child("Chosen")->setShown(i == index);
}

void FreeDesign::showHandPanel(bool shown) {
    handPanel->setShown(shown);
    for (auto& one : backButtons) one->setShown(shown);
}

void FreeDesign::activateSpecificBG(int index) {
    bgImage->picture = bgList.at(index);
    mark(background, index);
}

void FreeDesign::activateSpecificNail(int index) {
    for (auto& one : findAll<Nail>(true)) {
        one->shape->picture = allNailImage.at(index);
        one->rim->picture = allNailRim.at(index);
    }
    SELECTEDNAIL = index;
    mark(shape, index);
}

void FreeDesign::activateSpecificHand(int index) {
    skin->picture = allHandColourCode.at(index);
    fingerSkin->picture = fingerSkins.at(index);
    SELECTEDHAND = index;
    mark(colour, index);
    owner->get<Figure>()->become(guest().looks.at(index).puppet->name());
}

void FreeDesign::tickle() {
    if (isMoving) return;
    play(guest().laugh);
    shakeTurn(hand, 4, 0.6f);
    run(fingers->wiggle(skin, marks, places, 0.04f));
    owner->play("giggle");
    for (auto& one : nails) one->face->play("happy");
    after(2, [this] {
        for (auto& one : nails)
            if (one != nail) one->calmDown();
    });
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
        play(drumming);
        co_await fingers->wiggle(skin, marks, places, 0.085f);
    }
}

// ---- One nail

void FreeDesign::openNail(const Ref<Nail>& which) {
    if (isMoving || nail) return;
    nail = which;
    SoundManager::instance->playButtonSound(0);
    AnalyticsManager::instance->logEventUserProperty("User_handcolortype", std::to_string(SELECTEDHAND));
    AnalyticsManager::instance->logEventUserProperty("User_nailtype", std::to_string(SELECTEDNAIL));
    run(zoomIn());
}

/// So far below where it is that the table covers all of it.
Vec2 FreeDesign::hidingPlace() const { return {0, -4.2f * std::max(1.f, owner->object().localScale().x)}; }

Tween FreeDesign::peepAt(Vec2 place, float size) {
    owner->object().setLocalScale(size);
    place.x -= mouth.x * size;
    owner->setPosition(place + hidingPlace());
    return move(owner, place, 0.5f).ease(Ease::quadOut);
}

void FreeDesign::seatOwner(Vec2 mouthPlace, float largest, Vec2 handAt, float sizeOfHand) {
    handPlace = handAt;
    handSize = sizeOfHand;
    hand->setLocalScale(handSize);
    ownerSizeAtHome = std::min(largest, largestGuest(mouthPlace.y));
    ownerHome = mouthPlace - Vec2{0, mouth.y * ownerSizeAtHome};
    owner->object().setLocalScale(ownerSizeAtHome);
    owner->setPosition(mouthPlace - mouth * ownerSizeAtHome);
}

float FreeDesign::largestGuest(float mouthHeight) const {
    constexpr float edge = 4.65f;
    auto& figure = *owner->get<Figure>();
    float above = (figure.bounds().max.y - figure.point("mouth").y) / owner->object().localScale().y;
    return (edge - mouthHeight) / above;
}

Tween FreeDesign::moveOwner(Vec2 mouthPlace, float size, float seconds) {
    scaleTo(owner, size, seconds);
    return move(owner, mouthPlace - mouth * size, seconds);
}

Routine FreeDesign::zoomIn() {
    isMoving = true;
    showHandPanel(false);
    choices->hide();
    for (auto& one : tabs) one->hide();
    if (hasRoomBesideFinger)
        moveOwner(besideFinger, sizeBesideFinger, 0.5f);
    else
        moveBy(owner, hidingPlace(), 0.4f);  // makes room for the paints
    co_await move(hand, handPlace + below, 0.4f).ease(Ease::quadIn);
    hand->hide();
    pictures::makeRoom();  // the whole hand is not seen from here
    finger->show();
    RealHand::instance->comeClose(*places.at(numberOf(nail)));
    nail->object().setParent(fingerPlace, false);
    nail->face->play("idle");
    finger->setPosition(fingerHome + below);
    play(handComingSound);
    co_await move(finger, fingerHome, 0.4f).ease(Ease::backOut);
    owner->get<Figure>()->lookAt(nail);
    paintPanel->show();
    NailTools::instance->open(nail);
    isMoving = false;
    onOpened();
}

void FreeDesign::handButtonClick() {
    if (isMoving || !nail) return;
    SoundManager::instance->playButtonSound(0);
    run(zoomOut());
}

Routine FreeDesign::zoomOut() {
    isMoving = true;
    NailTools::instance->close();
    onClosed();
    paintPanel->hide();
    if (hasRoomBesideFinger) moveOwner(ownerHome + Vec2{0, mouth.y * ownerSizeAtHome}, ownerSizeAtHome, 0.5f);
    co_await move(finger, fingerHome + below, 0.4f).ease(Ease::quadIn);
    finger->hide();
    pictures::makeRoom();
    if (!hasRoomBesideFinger) peepAt(ownerHome, ownerSizeAtHome);
    nail->object().setParent(places.at(numberOf(nail)), false);
    nail->calmDown();
    hand->show();
    play(handComingSound);
    co_await move(hand, handPlace, 0.4f).ease(Ease::backOut);
    showHandPanel(true);
    auto finished = nail;
    nail = nullptr;
    isMoving = false;
    if (!finished->isDecorated()) co_return;
    owner->play("happy");
    copyAt(objectTemplate("core/effects/success"), finished->position());
    if (!wakesThings) co_return;
    prepareParty();
    run(joinChoir(finished));
}

void FreeDesign::letSing(const Ref<Nail>& singer) {
    play(notes.at(numberOf(singer)), {.overlaps = true});
    singer->laugh();
    punchScale(singer, {0.25f, 0.25f}, 0.4f);
    RisingNote::rise(objectTemplate("core/character/note"), singer->position(), 1.5f);
}

/// A finger that has just been painted grows and sings, and all that were painted before sing along.
Routine FreeDesign::joinChoir(Ref<Nail> newest) {
    constexpr float large = 1.75f, beat = 0.24f;
    constexpr int beats = 12, inFront = 10;
    std::vector<Ref<Nail>> choir{newest};
    for (auto& one : nails)
        if (one != newest && one->isDecorated()) choir.push_back(one);
    Ref<Object> place = places.at(numberOf(newest));
    const float size = place->localScale().x;
    shiftOrder(place, inFront);
    scaleTo(place, size * large, 0.3f).ease(Ease::backOut);
    pourOut(newest, 3);
    for (int i = 0; i < beats && !isMoving; i++) {
        letSing(choir[i % choir.size()]);
        co_await seconds(beat);
    }
    shiftOrder(place, -inFront);
    scaleTo(place, size, 0.12f);
    for (auto& one : choir)
        if (one != nail) one->calmDown();
}

void FreeDesign::prepareParty() {
    auto finished = std::ranges::count_if(nails, &Nail::isDecorated);
    for (auto& one : party | std::views::take(finished)) {
        if (one->isShown()) continue;
        one->show();
        copyAt(objectTemplate("core/effects/success"), one->position());
        play(applause);
    }
}

Ref<Decoration> FreeDesign::lastThingOn(const Ref<Nail>& nail) const {
    auto things = nail->gemsAndStickerParent->allBelow<Decoration>(true);
    std::erase_if(things, [](auto& one) { return one->itemType == DecorationType::PATTERN; });
    return things.empty() ? nullptr : things.back();
}

Ref<Object> FreeDesign::wake(const Ref<Nail>& nail, float size) {
    auto thing = lastThingOn(nail);
    if (!thing) return nullptr;
    auto& sprite = *thing->get<Sprite>();
    auto woken = copyAt(dancer, thing->position());
    woken->get<Sprite>()->picture = sprite.picture;
    woken->get<Sprite>()->colour = sprite.colour;
    woken->setLocalScale(0.3f);
    scaleTo(woken, size, 0.4f).ease(Ease::backOut);
    return woken;
}

void FreeDesign::pourOut(const Ref<Nail>& from, int many) {
    const float right = mainCamera()->view().max.x - 1, left = -2;  // farther over is her face
    for (int i = 0; i < many; i++) {
        auto woken = wake(from, randomFloat(1.2f, 2.4f));
        if (!woken) return;
        Vec2 goal{mix(left, right, (static_cast<float>(i) + 0.5f) / static_cast<float>(many)), randomFloat(-2, 3)};
        jump(woken, goal, 2, 1, randomFloat(0.6f, 1)).then([this, woken] {
            move(woken, woken->position() - Vec2{0, 9}, 1).ease(Ease::quadIn).then([woken] { woken->destroy(); });
        });
    }
}

// ---- Photographs

void FreeDesign::openScreenshotPanel() {
    if (!isMoving && !nail) run(takeScreenshot());
}

/// The hand shows itself from three sides.
Routine FreeDesign::takeScreenshot() {
    isMoving = true;
    showHandPanel(false);
    moveBy(owner, hidingPlace(), 0.3f);  // out of the picture
    hand->setLocalScale(1);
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
        co_await move(hand, pose.to, 0.3f).ease(Ease::backOut);
        play(cameraClickSound, {.overlaps = true});
        photos.push_back(screenshotPanel->photographHand());
        cameraFlash->colour.a = 1;
        co_await fade(cameraFlash, 0, 0.4f);
        co_await move(hand, pose.from, 0.25f).ease(Ease::quadIn);
    }
    showBehindPhotos(false);
    pictures::makeRoom();
    screenshotPanel->open(photos, bgImage->picture);
    isMoving = false;
}

/// What the photographs cover takes no memory meanwhile.
void FreeDesign::showBehindPhotos(bool shown) {
    for (const Ref<Object>& one : {festoons, hand, Ref<Object>(owner)}) one->setShown(shown);
}

void FreeDesign::closeScreenshotPanel() {
    SoundManager::instance->playButtonSound(0);
    screenshotPanel->close();
    showBehindPhotos(true);
    pictures::makeRoom();
    hand->setLocalTurn(0);
    hand->setLocalScale(handSize);
    hand->setPosition(handPlace + below);
    if (wakesThings && !RealHand::instance->isUsed) {
        run(sing());
    } else {
        peepAt(ownerHome, ownerSizeAtHome);
        move(hand, handPlace, 0.5f).ease(Ease::backOut);
        showHandPanel(true);
    }
}

void FreeDesign::goOnStage() { outlooks->goTo(static_cast<int>(outlooks->object().children().size()) - 1); }

void FreeDesign::inviteGuests(const std::vector<Vec2>& where) {
    constexpr float size = 0.85f;
    for (auto& one : guests) one->destroy();
    guests.clear();
    if (!isWide()) return;
    auto& all = outlooks->object().children();
    for (size_t i = 0; i < where.size(); i++) {
        Ref<Object> home = all.at(i)->getBelow<Figure>(true);
        auto guest = copy(home, all.back());
        guest->setLocalPosition(where[i]);
        guest->setLocalScale(size);
        guest->get<Animator>()->play("dance");
        guests.push_back(guest);
    }
}

/// On a stage the hand is a puppet theatre: each finger that is touched puts on its hat and sings, and in the end all together.
Routine FreeDesign::sing() {
    constexpr float withHats = 0.82f, inTheEnd = 0.9f;  // of its size
    isMoving = true;
    goOnStage();
    inviteGuests({{-9, -3}, {9.2f, -3}});
    peepAt(ownerHome, ownerSizeAtHome);
    hand->setLocalScale(withHats * handSize);
    co_await move(hand, handPlace, 0.5f).ease(Ease::backOut);
    std::vector<Ref<Object>> fingers(nails.begin(), nails.end());
    std::function<void(Ref<Object>)> part = [this](Ref<Object> finger) {
        auto singer = finger->get<Nail>();
        auto hat = copy(hats.at(numberOf(singer)), finger);
        const Vec2 size = hat->localScale();
        hat->setLocalScale(0);
        scaleTo(hat, size, 0.4f).ease(Ease::backOut);
        letSing(singer);
        pourOut(singer, 2);
        owner->play("happy");
    };
    auto singing = run(touchEach->go(fingers, part));
    co_await singing;
    co_await seconds(0.8f);
    play(applause);
    copyAt(objectTemplate("core/effects/confetti"), Vec2{0, 5.4f});
    owner->play("dance");
    scaleTo(hand, inTheEnd * handSize, 0.5f).ease(Ease::backOut);
    for (int round = 0; round < 2; round++)
        for (auto& one : nails) {
            letSing(one);
            co_await seconds(0.22f);
        }
    co_await seconds(1);
    for (auto& one : nails) {
        one->calmDown();
        one->get<Collider>()->setOn(true);
    }
    for (auto& one : nails) one->object().child("Hat")->destroy();
    scaleTo(hand, handSize, 0.4f);
    outlooks->goTo(-1);
    owner->play("idle");
    showHandPanel(true);
    isMoving = false;
}

// ---- The hint

HelpingHand::Move FreeDesign::nextMove() {
    if (!touchEach->waiting().empty()) return {touchEach->waiting().front(), {}};
    if (isMoving || screenshotPanel->object().isShown() || RealHand::instance->isTakingPhoto()) return {};
    if (auto own = RealHand::beingFitted()) return {own->done, {}};
    if (nail) return {nail->surface->hasPainted ? Ref<Object>(paintPanel->child("WholeHand")) : Ref<Object>(nail->surface), {}};
    for (auto& one : nails)
        if (!one->isDecorated()) return {one, {}};
    return {photoButton, {}};
}

}  // namespace nail_salon
