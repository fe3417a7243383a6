#include "games/kitchen/diaper_change/diaper_change.h"

#include "core/game_manager/game_manager.h"
#include "core/motion/zoom.h"
#include "core/sound_manager/sound_manager.h"
#include "engine/particles.h"
#include "engine/picture_store.h"
#include "engine/sprite.h"

namespace diaper_change {

namespace {

constexpr int inFront = 300;  ///< the diaper on its way
constexpr Vec2 aside{-3.3f, 0}, outside{11, 0}, atHand{-0.5f, 0};

void showOnly(const std::vector<Ref<Object>>& things, int index) {
    for (int i = 0; auto& thing : things) thing->setShown(i++ == index);
}

}  // namespace

void SceneManagerDiaperDesign::started() {
    enterWithMusic();
    cabinetParent->setLocalPosition(outside);
    for (auto& pet : characters) pet->wear(Picture("worn-diaper"));
    characters[0]->object().show();
    characters[0]->waiting->object().hide();
    after(0.8f, &SceneManagerDiaperDesign::popUpScene);
    every(14, 40, [this] { guestAtWindow->show(); });
}

std::string SceneManagerDiaperDesign::mistakeInScene() const {
    return cabinets.size() == 3 ? "" : "it needs three drawers: tissues, powder, diapers";
}

// ---- Whose turn it is

void SceneManagerDiaperDesign::popUpScene() {
    if (isBusy) return;
    if (isPopUpOpen()) {
        scaleTo(popUp, 0.1f, 0.2f).ease(Ease::backIn).then([this] { popUp->hide(); });
        return;
    }
    ::play(appearAnything);
    pictures::makeRoom();  // the studio is out of view again
    popUp->show();
    popUp->setLocalScale(0.6f);
    scaleTo(popUp, 1, 0.35f).ease(Ease::backOut);
    chooseCharacter(characterCount);
}

void SceneManagerDiaperDesign::chooseCharacter(int index) {
    if (isBusy) return;
    characterCount = index;
    ::play(tap, {.overlaps = true});
    for (int i = 0; auto& pet : characters) {
        bool isChosen = i++ == index;
        pet->object().setShown(isChosen);
        pet->waiting->object().setShown(!isChosen);
        pet->portrait->object().parent()->child("Chosen")->setShown(isChosen);
        pet->portrait->get<Animator>()->play(isChosen ? "happy" : "idle");
    }
}

/// From here on neither the tick nor the button of the pop-up answers, until the room is ready.
void SceneManagerDiaperDesign::onTickButtonClick() {
    if (isBusy) return;
    ::play(dragSelected);
    popUpScene();
    begin();
}

void SceneManagerDiaperDesign::call(int index) {
    constexpr float onItsWay = 0.6f;
    if (!isFreePlay() || isPopUpOpen()) return;
    auto pet = characters.at(index);
    Vec2 from = pet->waiting->position(), mat = pet->object().localPosition();
    chooseCharacter(index);
    pet->object().setPosition(from);
    pet->play("happy");
    moveLocal(pet, mat, onItsWay).ease(Ease::backOut);
    begin();
}

void SceneManagerDiaperDesign::begin() {
    isBusy = true;
    characterButton->hide();
    isDesign = character().isChanged;
    grounds->goTo(characterCount);
    studio->goTo(characterCount);
    for (auto& cabinet : cabinets) cabinet->closeCabinetForNew();
    auto& cleaner = character().cleaner;
    cabinets[0]->childGameObject[0]->get<Sprite>()->picture = cleaner ? cleaner : Picture("tissue-box");
    run(isDesign ? comeBack() : change());
}

// ---- A new diaper

Routine SceneManagerDiaperDesign::change() {
    auto pet = characters.at(characterCount);
    isWiped = isPowdered = isThrown = false;
    moveRoom(false);
    co_await seconds(0.4f);
    pet->play("potty");
    ::play(expression);
    co_await seconds(0.6f);
    for (auto& one : characters)
        if (one != pet) one->waiting->get<Animator>()->play("no");
    co_await seconds(0.6f);
    if (!pet->hideouts.empty()) co_await hideAndSeek(pet);
    if (pet->isFullOfAir)
        co_await letAirOut(pet);
    else
        co_await openDiaper(pet);
    co_await throwAway(pet);

    moveRoom(true);
    co_await seconds(0.8f);
    for (int drawer : pet->drawers) {
        cabinetDoShake(drawer);
        co_await until([this, drawer] { return drawer == 0 ? isWiped : isPowdered; });
        co_await seconds(0.8f);
    }
    if (pet->sneezes) co_await sneeze(pet);
    if (!isWiped) wiped();  // what the pet has in its diaper makes off by itself
    cabinetDoShake(2);
}

/// It does not want to be changed.
Routine SceneManagerDiaperDesign::hideAndSeek(Ref<DiaperPet> pet) {
    constexpr float way = 0.6f;
    Vec2 mat = pet->object().position();
    float size = pet->object().localScale().y;
    for (auto hideout : pet->hideouts) {
        hideout->show();
        pet->play("run");
        ::play(whooshSound);
        scaleTo(pet, size * hideout->localScale().y, way);
        co_await jump(pet, hideout->position(), 0.5f, 2, way);
        pet->play("idle");
        pet->isHiding = true;
        co_await until([pet] { return !pet->isHiding; });
        copyAt(objectTemplate("core/effects/hearts"), pet->bottom());
        co_await seconds(0.5f);
        hideout->hide();
    }
    scaleTo(pet, size, way);
    co_await jump(pet, mat, 1, 1, way);
}

Routine SceneManagerDiaperDesign::openDiaper(Ref<DiaperPet> pet) {
    constexpr float close = 3.5f;  // with its face
    pet->play("idle");
    co_await zoom(pet->bottom() + Vec2{0, 1.8f}, close);
    auto worn = pet->diaper->get<WornDiaper>();
    pet->wear({});
    pet->diaper->show();
    pet->get<Collider>()->setOn(false);
    worn->colliderOnSequenceOpen();
    co_await until([worn] { return worn->isOpen(); });
    spill(pet);
    co_await seconds(0.8f);
    co_await zoom({}, 5);
}

/// It has swollen and carries the pet up. With each piece that is opened some air goes out, and the pet whirls a little lower.
Routine SceneManagerDiaperDesign::letAirOut(Ref<DiaperPet> pet) {
    constexpr float above = 2.4f, swollen = 1.9f;
    Vec2 mat = pet->object().position();
    auto worn = pet->diaper->get<WornDiaper>();
    int pieces = static_cast<int>(worn->flaps.size());
    pet->wear({});
    pet->diaper->show();
    pet->get<Collider>()->setOn(false);
    pet->play("hang");
    ::play(whooshSound);
    scaleTo(pet->diaper, swollen, 0.8f).ease(Ease::backOut);
    co_await move(pet, mat + Vec2{0, above}, 1.2f).ease(Ease::sineInOut);
    worn->colliderOnSequenceOpen();
    for (int opened = 1; opened <= pieces; opened++) {
        co_await until([worn, opened] { return worn->diaperOpenCount >= opened; });
        float left = 1 - static_cast<float>(opened) / static_cast<float>(pieces);
        ::play(expression, {.overlaps = true});
        copyAt(objectTemplate("core/effects/puff"), pet->bottom());
        scaleTo(pet->diaper, 1 + (swollen - 1) * left, 0.8f);
        co_await pet->somersault(mat + Vec2{0, above * left}, 1, 1.2f);
    }
    pet->object().setTurn(0);
    pet->play("giggle");
    spill(pet);
    co_await seconds(0.3f);
}

/// Its diaper was full of such things.
void SceneManagerDiaperDesign::spill(Ref<DiaperPet> pet) {
    auto ground = grounds->object().child(characterCount);
    auto shower = copyAt(objectTemplate("core/effects/shower"), pet->bottom(), ground)->get<Particles>();
    shower->order = 0;  // behind the pet
    for (auto& thing : pet->dirt->allBelow<Sprite>(true)) shower->pictures.push_back(thing->picture);
    shower->rate = 12;  // after the first burst
    shower->seconds = 1.5f;
    ::play(AudioClip("boing"), {.overlaps = true});
}

Routine SceneManagerDiaperDesign::throwAway(Ref<DiaperPet> pet) {
    pet->diaper->hide();
    pet->get<Collider>()->setOn(true);
    pet->dirt->show();
    dirtyOne = copyAt(dirtyDiaper, pet->bottom())->get<RolledDiaper>();
    Vec2 floor = characterForMove->position() + Vec2{2.3f, -2.8f}, binPlace = dustBin->position();
    dirtyOne->get<Collider>()->setOn(false);
    dirtyOne->defaultPosition = floor;
    jump(dirtyOne, floor, 1.5f, 1, 0.6f);
    ::play(whooshSound);
    co_await jump(dustBin, binPlace - outside, 0.6f, 3, 0.9f);
    dirtyOne->get<Collider>()->setOn(true);
    co_await until([this] { return isThrown; });
    dustBin->holdBreath(false);
    ::play(AudioClip("burp"));
    punchScale(dustBin, {0.2f, -0.2f}, 0.5f);
    co_await seconds(0.7f);
    ::play(whooshSound);
    jump(dustBin, binPlace, 0.6f, 4, 1.2f);
    co_await seconds(0.4f);
}

/// Powder is everywhere, and the child wipes the view free.
Routine SceneManagerDiaperDesign::sneeze(Ref<DiaperPet> pet) {
    constexpr int columns = 4, rows = 3, fewLeft = 2;
    constexpr float blast = 0.5f;
    pet->play("sneeze");
    co_await seconds(0.6f);
    ::play(AudioClip("fluff-sneeze"));
    wiped();
    Rect view = mainCamera()->view();
    for (int i = 0; i < columns * rows; i++) {
        Vec2 share{(static_cast<float>(i % columns) + 0.5f) / columns, (static_cast<float>(i / columns) + 0.5f) / rows};
        auto cloud = copyAt(powderCloud, pet->bottom() + Vec2{0, 1.5f});
        cloud->setLocalScale(0.2f);
        scaleTo(cloud, randomFloat(0.95f, 1.15f), blast);
        move(cloud, view.min + Vec2{share.x * view.size().x, share.y * view.size().y}, blast).ease(Ease::quadOut);
    }
    for (auto& one : characters)
        if (one != pet) one->waiting->get<Animator>()->play("sneeze");
    co_await until([] { return findAll<PowderCloud>().size() <= fewLeft; });
    for (auto& cloud : findAll<PowderCloud>()) cloud->blowAway();
    pet->play("giggle");
    ::play(happy);
    co_await seconds(0.8f);
}

/// To a pet that has its diaper: all drawers are at hand.
Routine SceneManagerDiaperDesign::comeBack() {
    moveRoom(true);
    co_await seconds(0.8f);
    characterButton->show();
    isBusy = false;
}

void SceneManagerDiaperDesign::moveRoom(bool hasChest) {
    moveLocal(characterForMove, hasChest ? aside : Vec2{}, 0.6f);
    moveLocal(cabinetParent, hasChest ? atHand : outside, 0.6f);
}

void SceneManagerDiaperDesign::cabinetDoShake(int index) { cabinets.at(index)->shakePosition(); }

Routine SceneManagerDiaperDesign::zoom(Vec2 place, float size) {
    constexpr float time = 0.9f;
    ::play(cameraEffect);
    auto camera = mainCamera();
    zoomTo(camera, size, time).ease(Ease::sineInOut);
    co_await move(camera, place, time).ease(Ease::sineInOut);
}

void SceneManagerDiaperDesign::wiped() {
    if (std::exchange(isWiped, true)) return;
    constexpr float time = 1.2f, large = 2;
    float side = -1;
    for (auto& thing : character().dirt->allBelow<Sprite>()) {
        shiftOrder(thing, inFront);
        scaleTo(thing, large, time / 2);
        turnBy(thing, -360 * side, time);
        jump(thing, thing->position() + Vec2{side * 4.5f, 0.6f}, 2.2f, 1, time);
        scaleTo(thing, 0, time / 3).after(time * 2 / 3);
        side++;
    }
    ::play(AudioClip("boing"), {.overlaps = true});
    for (auto& one : characters) one->waiting->get<Animator>()->play("happy");
    after(time, [dirt = character().dirt] { dirt->hide(); });
}

void SceneManagerDiaperDesign::pleased() {
    isPowdered = true;
    character().play("expression3");
    ::play(happy);
}

// ---- Its design

void SceneManagerDiaperDesign::doDiaperDesign(Ref<NewDiaper> diaper) {
    if (currentDiaper || isPopUpOpen()) return;
    currentDiaper = diaper;
    cabinets.at(2)->keepOnly(diaper);
    run(design());
}

Routine SceneManagerDiaperDesign::design() {
    constexpr float time = 1.2f;
    isBusy = true;
    characterButton->hide();
    ::play(cameraEffect);
    client->become(character().get<Figure>()->figureName());
    currentDiaper->object().setParent(nullptr);
    shiftOrder(currentDiaper, inFront);
    move(mainCamera(), Vec2{diaperDesignPos->position().x, 0}, time).ease(Ease::sineInOut);
    scaleTo(currentDiaper, diaperDesignPos->scale(), time / 2).after(time / 2);  // beside the pets it stays small
    co_await move(currentDiaper, diaperDesignPos->position(), time).ease(Ease::sineInOut);
    pictures::makeRoom();  // the nursery is not seen from here
    primaryButton(0);
    co_await moveLocal(designPanel, {}, 0.5f).ease(Ease::backOut);
    currentDiaper->childCollider(true);
    designTickButton->show();
}

void SceneManagerDiaperDesign::primaryButton(int index) {
    showOnly(secondaryObject, index);
    showOnly(primaryMarks, index);
}

void SceneManagerDiaperDesign::closeDiaperDesign() {
    if (!designTickButton->isShown()) return;
    designTickButton->hide();
    ::play(dragSelected);
    run(putOn());
}

/// The pet wears a picture of it, and the diaper itself lies in its drawer again.
Routine SceneManagerDiaperDesign::putOn() {
    constexpr float time = 1.2f;
    constexpr Vec2 onPet{1.43f, 0.762f}, below{0, -11};
    auto pet = characters.at(characterCount);
    auto diaper = currentDiaper;
    diaper->childCollider(false);
    Texture photo = photograph(*photoCamera, 600, 320);
    ::play(cameraEffect);
    moveLocal(designPanel, below, 0.5f);
    move(mainCamera(), Vec2{}, time).ease(Ease::sineInOut);
    scaleTo(diaper, NewDiaper::small, time / 2);
    co_await move(diaper, pet->bottom(), time).ease(Ease::sineInOut);

    pet->wear(Picture::from(photo, Rect::around({0, -0.15f}, onPet)));
    pet->isChanged = isDesign = true;
    pet->done->show();
    pet->play("dance");
    ::play(happy);
    copyAt(GameManager::instance->particleEffect, pet->bottom());
    diaper->object().setParent(cabinets.at(2)->drawer);
    shiftOrder(diaper, -inFront);
    co_await moveLocal(diaper, {0, 0.85f}, 0.4f);
    bool haveAll = std::ranges::all_of(characters, [](auto& one) { return one->isChanged; });
    if (haveAll && !std::exchange(hasParaded, true)) {
        co_await seconds(0.3f);
        co_await parade();
    }
    currentDiaper = nullptr;
    characterButton->show();
    isBusy = false;
    if (auto next = nextInLine()) next->get<Animator>()->play("wave");
    co_await seconds(2);
    if (pet->get<Animator>()->state() == "dance") pet->play("idle");
}

/// Once all have a new one, each shows on a stage, from near, what the child has made for it; then they dance together, and the
/// diapers turn out to be full of air.
Routine SceneManagerDiaperDesign::parade() {
    constexpr float entrance = 9.5f, above = 7, close = 3.2f, nearest = 4, floor = -5;
    auto host = characters.at(characterCount);
    Vec2 view = mainCamera()->view().size(), home = host->object().position(), onStage = stage->position() + Vec2{0, home.y};
    bool isWide = view.x > 1.8f * view.y;
    float apart = isWide ? 4.2f : 3.1f, sides = isWide ? 8.f : 6.5f;
    float all = sizeToShow(mainCamera(), {sides, nearest});
    pictures::makeRoom();  // the room is not seen from there
    stage->show();
    for (auto& pet : characters) {
        pet->waiting->object().hide();
        pet->show();
        shiftOrder(pet, inFront);
        pet->object().setPosition(onStage + Vec2{0, above});
    }
    characters.front()->object().setPosition(onStage);
    co_await zoom({stage->position().x, home.y + close - 0.6f}, close);
    for (auto& pet : characters) {
        pet->play("happy");
        co_await move(pet, onStage, 0.45f).ease(Ease::quadIn);
        punchScale(pet, {0.12f, -0.15f}, 0.4f);
        pet->play("dance");
        ::play(happy, {.overlaps = true});
        copyAt(GameManager::instance->particleEffect, pet->bottom());
        co_await seconds(0.6f);
        pet->play("walk");
        move(pet, onStage + Vec2{entrance, 0}, 0.6f).ease(Ease::quadIn);
    }
    co_await seconds(0.3f);
    for (size_t i = 0; i < characters.size(); i++) {
        auto pet = characters[i];
        Vec2 place = onStage + Vec2{apart * (1.5f - static_cast<float>(i)), 0};
        jump(pet, place, 0.8f, 2, 0.9f).then([pet] { pet->play("dance"); });
    }
    co_await zoom({stage->position().x, floor + all}, all);
    copyAt(objectTemplate("core/effects/confetti"), stage->position() + Vec2{0, 5});
    constexpr float roomToFly = 1.3f;
    isAirborne = true;
    co_await zoom({stage->position().x, floor + all * roomToFly}, all * roomToFly);
    for (auto& pet : characters) {
        if (!pet->hasFlown) pet->fly();  // to a child that only looks on they show how
        co_await seconds(0.9f);
    }
    co_await seconds(0.8f);
    for (auto& pet : characters) pet->fly();  // and all at once
    isAirborne = false;                       // whoever took off now would not be down in time
    co_await seconds(2);
    for (auto& pet : characters) {
        shiftOrder(pet, -inFront);
        pet->object().setPosition(home);
        pet->object().setShown(pet == host);
        if (pet != host) pet->waiting->object().show();
    }
    stage->hide();
    mainCamera()->object().setPosition({});  // nobody sees the way back from the stage
    zoomTo(mainCamera(), 5, 0);
}

/// Who has no diaper of its own yet and is in view.
Ref<Figure> SceneManagerDiaperDesign::nextInLine() const {
    for (auto& one : characters)
        if (!one->isChanged && one->waiting->object().isShown() && mainCamera()->view().holds(one->waiting->position()))
            return one->waiting;
    return nullptr;
}

HelpingHand::Move SceneManagerDiaperDesign::nextMove() {
    auto pet = characters.at(characterCount);
    if (isPopUpOpen()) {
        if (!pet->isChanged) return {popUp->child("Tick")};
        for (auto& one : characters)
            if (!one->isChanged) return {one->portrait->object().parent()};
        return {};
    }
    if (currentDiaper) {
        if (!designTickButton->isShown()) return {};
        bool isDecorated = currentDiaper->coloured > 0 || currentDiaper->object().getBelow<Topping>();
        return {isDecorated || !secondaryObject[0]->isShown() ? designTickButton : secondaryObject[0]->child(size_t(0))};
    }
    if (isDesign) {
        if (auto next = isFreePlay() ? nextInLine() : nullptr) return {next};
        bool isOneLeft = std::ranges::any_of(characters, [](auto& one) { return !one->isChanged; });
        return {isOneLeft && characterButton->isShown() ? characterButton : nullptr};
    }
    if (pet->isHiding) return {pet};
    if (auto clouds = findAll<PowderCloud>(); !clouds.empty()) return {clouds.front(), pet};
    auto worn = pet->diaper->get<WornDiaper>();
    if (pet->diaper->isShown() && !worn->isOpen()) {
        auto flap = worn->flaps.at(worn->diaperOpenCount);
        return {flap->get<Collider>()->isOn() ? flap : nullptr};
    }
    if (dirtyOne && dirtyOne->get<Collider>()->isOn()) return {dirtyOne, dustBin};
    for (auto& cabinet : cabinets)
        if (cabinet->isShaking()) return {cabinet};
    if (cabinets[2]->isOpen) return {cabinets[2]->shownThing()};
    if (cabinets[1]->isOpen && !isPowdered) return {cabinets[1]->shownThing(), pet};
    if (cabinets[0]->isOpen && !isWiped) return {cabinets[0]->shownThing(), pet};
    return {};
}

}  // namespace diaper_change
