#include "games/matching/dress_sort/dress_sort.h"

#include "core/drag/joins_in.h"
#include "core/sound_manager/sound_manager.h"
#include "engine/figure.h"

namespace dress_sort {

constexpr Colour white{1, 1, 1};
constexpr float cuttingPace = 1.6f, cutting = 7.3f / cuttingPace;  // seconds

namespace {

void hideAll(const SceneManagerDressSortByColor::Items& stage) { stage.at(0)->object().parent()->hide(); }

}  // namespace

// ---- Tools and trimmings

void DressSortByColorDragItems::released() {
    if (isLetGo())
        if (auto dress =
                firstUnder<DressSortByColorDropItems>([&](auto& one) { return one.color == spriteRenderer()->colour; })) {
            accept();
            dress->dragItemRef = this;
            dress->DropComplete();
            SceneManagerDressSortByColor::instance->DropComplete();
        }
    Drag::released();
}

// ---- Dresses

void DressSortByColorDropItems::SetupChildObjects() {
    for (auto& part : spriteRendererList) part->colour = color;
    for (auto& trimming : enableObjects) trimming->colour = color;
}

void DressSortByColorDropItems::DropComplete() {
    Drop::DropComplete();
    auto& game = *SceneManagerDressSortByColor::instance;
    auto item = dragItemRef->get<DressSortByColorDragItems>();
    switch (dropCount++) {
        case 0:
            item->hide();
            dressCuttingAnimator->speed = cuttingPace;
            dressCuttingAnimator->play("dress_cutting");
            play(game.scissorSound, {.loops = true, .overlaps = true});
            after(cutting, &DressSortByColorDropItems::DisableDressCuttingObject);
            break;
        case 1:
        case 2:
            enableObjects[enableObjectCount]->object().child(0)->get<Sprite>()->picture =
                game.allButtonShadowSprite.at(item->buttonId);
            PlayAnimation(item);
            break;
        case 3:
            PlayAnimation(item);
            break;
        case 4:
            item->hide();
            ironAnimator->play("IronForSortDress");
            for (auto& crease : steamingShapes) fade(crease, 0, 3);
            play(game.cleanlastSound, {.overlaps = true});
            break;
        case 5:
            item->hide();
            riseOnHanger();
            break;
    }
}

void DressSortByColorDropItems::PlayAnimation(Ref<DressSortByColorDragItems> item) {
    auto place = enableObjects[enableObjectCount++];
    place->picture = item->spriteRenderer()->picture;
    scaleTo(item, place->object().localScale(), 1);
    move(item, place->position(), 1).then([place, item] {
        place->show();
        item->hide();
    });
}

void DressSortByColorDropItems::DisableDressCuttingObject() {
    hush(SceneManagerDressSortByColor::instance->scissorSound);
    dressCuttingObject->hide();
    for (auto& crease : steamingShapes) {
        crease->colour = color.faded(0);
        fade(crease, 1, 1).after(0.01f);
    }
}

void DressSortByColorDropItems::riseOnHanger() {
    Ref<Object> hanger = enableObjects[++enableObjectCount];
    hanger->setLocalScale(0);
    hanger->show();
    moveBy(hanger, {0, 2.2f}, 1);
    scaleTo(hanger, 1, 1);
}

void DressSortByColorDropItems::trim(Ref<Object> wearer) {
    constexpr float places[] = {0.36f, 0.12f, -0.2f}, size = 0.42f;  // from the chest, up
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

void SceneManagerDressSortByColor::started() {
    SoundManager::instance->PlayBackgroundMusic(bgSound, true);
    enterGame();
    NewColor();
    NewColor();
    SetupDress();
    SetupScissor();
}

void SceneManagerDressSortByColor::NewColor() {
    Colour drawn = white;  // which is no colour for a dress
    while (drawn == white) {
        auto at = allColor.begin() + randomInt(0, static_cast<int>(allColor.size()));
        drawn = *at;
        auto index = at - allColor.begin();
        wearers.push_back((wearers.empty() ? firstWearers : secondWearers).at(index));
        wearers.back()->show();
        for (auto* all : {&firstWearers, &secondWearers}) all->erase(all->begin() + index);
        allColor.erase(at);
    }
    selectedColor.push_back(drawn);
}

void SceneManagerDressSortByColor::SetupDress() {
    for (size_t i = 0; i < dropItems.size(); i++) {
        dropItems[i]->color = selectedColor.at(i);
        dropItems[i]->SetupChildObjects();
    }
}

// One item for each dress, and two of other colours.
void SceneManagerDressSortByColor::dye(const Items& items) {
    for (size_t i = 0; i < items.size(); i++) {
        Colour& colour = items[i]->spriteRenderer()->colour;
        do colour = i < 2 ? selectedColor[i] : randomOf(allColor);
        while (i == 3 && colour == items[2]->spriteRenderer()->colour);
    }
}

void SceneManagerDressSortByColor::dyeTools(const Items& items) {
    dye(items);
    for (auto& item : items) item->object().child(0)->get<Sprite>()->colour = item->spriteRenderer()->colour;
}

Routine SceneManagerDressSortByColor::deal(Items items) {
    swapPlaces(items, static_cast<int>(items.size()));
    co_await seconds(0.3f);
    co_await popIn({items.begin(), items.end()}, balloonPopSound);
}

void SceneManagerDressSortByColor::SetupScissor() {
    dyeTools(dragItemsScissor);
    run(deal(dragItemsScissor));
    after(2, &SceneManagerDressSortByColor::ActiveHand);
}

void SceneManagerDressSortByColor::ActiveHand() {
    if (roundCount > 0) return;  // the child was quicker
    int next = dragItemsScissor[0]->isDropped || !dragItemsScissor[0]->object().isShown() ? 1 : 0;
    showHint(dragItemsScissor[next], dropItems[next]);
}

HelpingHand::Move SceneManagerDressSortByColor::nextMove() {
    for (auto& item : findAll<DressSortByColorDragItems>())
        for (auto& dress : dropItems)
            if (item->get<Collider>()->isWorking() && !item->isDropped && item->spriteRenderer()->colour == dress->color)
                return {item, dress};
    return {};
}

void SceneManagerDressSortByColor::SetupButton() {
    for (size_t i = 0; i < dragItemsButton.size(); i++) {
        auto& button = *dragItemsButton[i];
        button.buttonId = randomInt(0, static_cast<int>(allButtonSprite.size()));
        button.spriteRenderer()->picture = allButtonSprite[button.buttonId];
        button.spriteRenderer()->colour = selectedColor[i % 2];
        button.object().child(0)->get<Sprite>()->picture = allButtonShadowSprite.at(button.buttonId);
    }
    run(deal(dragItemsButton));
}

void SceneManagerDressSortByColor::SetupPocket() {
    dye(dragItemsPockets);
    for (auto& pocket : dragItemsPockets) pocket->spriteRenderer()->picture = randomOf(allPocketSprite);
    run(deal(dragItemsPockets));
}

void SceneManagerDressSortByColor::SetupIron() {
    dyeTools(dragItemsIron);
    run(deal(dragItemsIron));
}

void SceneManagerDressSortByColor::SetupHanger() {
    dyeTools(dragItemsHanger);
    run(deal(dragItemsHanger));
}

void SceneManagerDressSortByColor::DropComplete() { run(OnCompleteDrop()); }

Routine SceneManagerDressSortByColor::OnCompleteDrop() {
    if (!countDrop(static_cast<int>(dropItems.size()))) co_return;
    switch (roundCount) {
        case 1:
            co_await seconds(cutting);
            SetupButton();
            hideAll(dragItemsScissor);
            break;
        case 3:
            after(1, &SceneManagerDressSortByColor::ButtonParentDeActive);
            break;
        case 4:
            after(1, &SceneManagerDressSortByColor::PocketsParentDeActive);
            break;
        case 5:
            co_await seconds(3);
            SetupHanger();
            hideAll(dragItemsIron);
            break;
        case 6:
            co_await seconds(1.1f);
            for (auto& dress : dropItems) moveLocal(dress, {dress->object().localPosition().x, 20}, 1);
            run(showDresses());
            break;
    }
}

/// The two for whom the dresses are have them on. They come forward, turn round for all to see, and dance.
Routine SceneManagerDressSortByColor::showDresses() {
    constexpr int onCatwalk = 11;
    for (auto& one : workplace) moveBy(one, {0, -12}, 0.8f);
    JoinsIn::call();
    catwalk->show();
    move(catwalk, {0, -3.4f}, 0.8f);
    float side = -1;
    for (size_t i = 0; i < wearers.size(); i++, side = 1) {
        dropItems.at(i)->trim(wearers[i]);
        shiftOrder(wearers[i], onCatwalk);
        wearers[i]->get<Animator>()->play("happy");
        scaleTo(wearers[i], 1.75f, 1);
        jump(wearers[i], {side * 2.1f, -4.3f}, 1, 1, 1);
    }
    co_await seconds(1.5f);
    for (auto& one : wearers) {
        one->get<Animator>()->play("happy");
        number(0, 360, 1, [one](float turn) { one->setFlip(0, turn); });
    }
    co_await seconds(1);
    moveToLayer(copyAt(objectTemplate("core/effects/confetti"), {0, 5.4f}), Layer("UIDown"));
    for (auto& one : wearers) one->get<Animator>()->play("dance");
    co_await seconds(2.5f);
    GameOver();
}

void SceneManagerDressSortByColor::ButtonParentDeActive() {
    hideAll(dragItemsButton);
    SetupPocket();
}

void SceneManagerDressSortByColor::PocketsParentDeActive() {
    hideAll(dragItemsPockets);
    SetupIron();
}

}  // namespace dress_sort
