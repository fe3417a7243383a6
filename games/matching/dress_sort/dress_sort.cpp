#include "games/matching/dress_sort/dress_sort.h"

#include "core/drag/joins_in.h"
#include "core/sound_manager/sound_manager.h"

namespace dress_sort {

constexpr Colour white{1, 1, 1};
constexpr float cuttingPace = 1.6f, cutting = 7.3f / cuttingPace;  // seconds

namespace {

void hideAll(const DressSortGame::Items& stage) { stage.at(0)->object().parent()->hide(); }

}  // namespace

// ---- Tools and trimmings

void SewingItem::released() {
    if (isLetGo())
        if (auto dress = firstUnder<Dress>([&](auto& one) { return one.colour == sprite()->colour; })) {
            accept();
            dress->ownItem = this;
            dress->dropComplete();
            DressSortGame::instance->dropComplete();
        }
    Drag::released();
}

// ---- Dresses

void Dress::setupChildObjects() {
    for (auto& part : sprites) part->colour = colour;
    for (auto& trimming : enableObjects) trimming->colour = colour;
}

void Dress::dropComplete() {
    Drop::dropComplete();
    auto& game = *DressSortGame::instance;
    auto item = ownItem->get<SewingItem>();
    switch (dropCount++) {
        case 0:
            item->hide();
            dressCuttingAnimator->speed = cuttingPace;
            dressCuttingAnimator->play("dress_cutting");
            play(game.scissorSound, {.loops = true, .overlaps = true});
            after(cutting, &Dress::disableDressCuttingObject);
            break;
        case 1:
        case 2:
            enableObjects[enableObjectCount]->object().child(0)->get<Sprite>()->picture =
                game.buttonShadowPictures.at(item->buttonId);
            playAnimation(item);
            break;
        case 3:
            playAnimation(item);
            break;
        case 4:
            item->hide();
            iron->play("IronForSortDress");
            for (auto& crease : steamingShapes) fade(crease, 0, 3);
            play(game.cleanLastSound, {.overlaps = true});
            break;
        case 5:
            item->hide();
            riseOnHanger();
            break;
    }
}

void Dress::playAnimation(Ref<SewingItem> item) {
    auto place = enableObjects[enableObjectCount++];
    place->picture = item->sprite()->picture;
    scaleTo(item, place->object().localScale(), 1);
    move(item, place->position(), 1).then([place, item] {
        place->show();
        item->hide();
    });
}

void Dress::disableDressCuttingObject() {
    hush(DressSortGame::instance->scissorSound);
    clothToCut->hide();
    for (auto& crease : steamingShapes) {
        crease->colour = colour.faded(0);
        fade(crease, 1, 1).after(0.01f);
    }
}

void Dress::riseOnHanger() {
    Ref<Object> hanger = enableObjects[++enableObjectCount];
    hanger->setLocalScale(0);
    hanger->show();
    moveBy(hanger, {0, 2.2f}, 1);
    scaleTo(hanger, 1, 1);
}

void Dress::trim(Ref<Object> wearer) {
    constexpr float places[] = {0.36f, 0.12f, -0.2f}, size = 0.42f;  // from the chest, up
    auto white = createObject("White", wearer)->add<Sprite>();
    white->picture = Picture("worn-gown/white");
    white->layer = wearer->get<Figure>()->layer;
    white->order = wearer->get<Figure>()->order;
    white->object().add<OnPoint>()->point = "chest";
    for (size_t i = 0; i < std::size(places); i++) {
        auto one = copyAt(enableObjects.at(i), wearer->position(), wearer);
        one->setLocalScale(enableObjects[i]->object().localScale() * size);
        shiftOrder(one, 1);
        auto spot = one->add<OnPoint>();
        spot->point = "chest";
        spot->offset = {0, places[i]};
    }
}

// ---- The game

void DressSortGame::started() {
    enterWithMusic();
    newColour();
    newColour();
    setupDress();
    setupScissor();
}

void DressSortGame::newColour() {
    Colour drawn = white;  // which is no colour for a dress
    while (drawn == white) {
        auto at = allColour.begin() + randomInt(0, static_cast<int>(allColour.size()));
        drawn = *at;
        auto index = at - allColour.begin();
        auto& looks = selectedColour.empty() ? firstLooks : secondLooks;
        wearers.at(selectedColour.size())->get<Figure>()->become(looks.at(index).puppet->name());
        for (auto* all : {&firstLooks, &secondLooks}) all->erase(all->begin() + index);
        allColour.erase(at);
    }
    selectedColour.push_back(drawn);
}

void DressSortGame::setupDress() {
    for (size_t i = 0; i < dropItems.size(); i++) {
        dropItems[i]->colour = selectedColour.at(i);
        dropItems[i]->setupChildObjects();
    }
}

// One item for each dress, and two of other colours.
void DressSortGame::dye(const Items& items) {
    for (size_t i = 0; i < items.size(); i++) {
        Colour& colour = items[i]->sprite()->colour;
        do colour = i < 2 ? selectedColour[i] : randomOf(allColour);
        while (i == 3 && colour == items[2]->sprite()->colour);
    }
}

void DressSortGame::dyeTools(const Items& items) {
    dye(items);
    for (auto& item : items) item->object().child(0)->get<Sprite>()->colour = item->sprite()->colour;
}

Routine DressSortGame::deal(Items items) {
    swapPlaces(items, static_cast<int>(items.size()));
    co_await seconds(0.3f);
    co_await popIn({items.begin(), items.end()}, balloonPopSound);
}

void DressSortGame::setupScissor() {
    dyeTools(dragItemsScissor);
    run(deal(dragItemsScissor));
    after(2, &DressSortGame::activateHand);
}

void DressSortGame::activateHand() {
    if (roundCount > 0) return;  // the child was quicker
    int next = dragItemsScissor[0]->isDropped || !dragItemsScissor[0]->object().isShown() ? 1 : 0;
    showHint(dragItemsScissor[next], dropItems[next]);
}

HelpingHand::Move DressSortGame::nextMove() {
    for (auto& item : findAll<SewingItem>())
        for (auto& dress : dropItems)
            if (item->get<Collider>()->isWorking() && !item->isDropped && item->sprite()->colour == dress->colour)
                return {item, dress};
    return {};
}

void DressSortGame::setupButton() {
    for (size_t i = 0; i < dragItemsButton.size(); i++) {
        auto& button = *dragItemsButton[i];
        button.buttonId = randomInt(0, static_cast<int>(buttonPictures.size()));
        button.sprite()->picture = buttonPictures[button.buttonId];
        button.sprite()->colour = selectedColour[i % 2];
        button.object().child(0)->get<Sprite>()->picture = buttonShadowPictures.at(button.buttonId);
    }
    run(deal(dragItemsButton));
}

void DressSortGame::setupPocket() {
    dye(dragItemsPockets);
    for (auto& pocket : dragItemsPockets) pocket->sprite()->picture = randomOf(pocketPictures);
    run(deal(dragItemsPockets));
}

void DressSortGame::setupIron() {
    dyeTools(dragItemsIron);
    run(deal(dragItemsIron));
}

void DressSortGame::setupHanger() {
    dyeTools(dragItemsHanger);
    run(deal(dragItemsHanger));
}

void DressSortGame::dropComplete() { run(onCompleteDrop()); }

Routine DressSortGame::onCompleteDrop() {
    if (!countDrop(static_cast<int>(dropItems.size()))) co_return;
    switch (roundCount) {
        case 1:
            co_await seconds(cutting);
            setupButton();
            hideAll(dragItemsScissor);
            break;
        case 3:
            after(1, &DressSortGame::buttonParentDeactivate);
            break;
        case 4:
            after(1, &DressSortGame::pocketsParentDeactivate);
            break;
        case 5:
            co_await seconds(3);
            setupHanger();
            hideAll(dragItemsIron);
            break;
        case 6:
            co_await seconds(1.1f);
            for (auto& dress : dropItems)
                co_await moveLocal(dress, {dress->object().localPosition().x, 20}, 0.7f).ease(Ease::quadIn);
            run(showDresses());
            break;
    }
}

/// The two for whom the dresses are have them on. They come forward, turn round for all to see, and dance.
Routine DressSortGame::showDresses() {
    constexpr int onCatwalk = 11;
    for (auto& one : workplace) moveBy(one, {0, -12}, 0.8f);
    JoinsIn::call();
    catwalk->show();
    move(catwalk, {0, -3.4f}, 0.8f);
    float side = -1;
    for (size_t i = 0; i < wearers.size(); i++, side = 1) {
        wearers[i]->get<Figure>()->cover("chest", wornGown, dropItems.at(i)->colour);
        dropItems[i]->trim(wearers[i]);
        shiftOrder(wearers[i], onCatwalk);
        wearers[i]->get<Animator>()->play("happy");
        scaleTo(wearers[i], 1.75f, 1);
        jump(wearers[i], {side * 2.1f, -3.9f}, 1, 1, 1);
    }
    co_await seconds(1.5f);
    for (auto& one : wearers) {
        one->get<Animator>()->play("happy");
        number(0, 360, 1, [one](float turn) { one->setFlip(0, turn); });
    }
    co_await seconds(1);
    moveToLayer(copyAt(objectTemplate("core/effects/confetti"), {0, 5.4f}), Layer("UIDown"));
    for (auto& one : wearers) one->get<Animator>()->play("dance");
    gameOver();
}

void DressSortGame::buttonParentDeactivate() {
    hideAll(dragItemsButton);
    setupPocket();
}

void DressSortGame::pocketsParentDeactivate() {
    hideAll(dragItemsPockets);
    setupIron();
}

}  // namespace dress_sort
