#include "games/matching/dress_sort/dress_sort.h"

#include "core/game_frame/closing_circle.h"
#include "core/helpers/draw.h"
#include "core/sound_manager/sound_manager.h"

namespace dress_sort {

constexpr float cuttingPace = 1.6f, timeToCut = 7.3f / cuttingPace;

// ---- Tools and trimmings

bool SewingItem::fits(const Dress& dress) const { return dress.colour == sprite()->colour; }

void SewingItem::placed(Ref<Dress> dress) {
    dress->ownItem = this;
    dress->dropComplete();
    DressSortGame::instance->dropComplete();
}

// ---- Dresses

void Dress::dye(Colour to) {
    colour = to;
    for (auto& part : coloured) part->colour = colour;
}

void Dress::dropComplete() {
    Drop::dropComplete();
    auto item = ownItem->get<SewingItem>();
    int step = received++;
    if (step >= 1 && step <= 3) return sewOn(item, trimmings.at(step - 1));
    item->hide();
    if (step == 0) run(cutOut());
    if (step == 4) iron();
    if (step == 5) riseOnHanger();
}

Routine Dress::cutOut() {
    AudioClip sound = DressSortGame::instance->cuttingSound;
    cutting->speed = cuttingPace;
    cutting->play("dress_cutting");
    play(sound, {.loops = true});
    co_await seconds(timeToCut);
    cutting->hide();
    auto isBeingCut = [](auto& dress) {
        return dress->cutting->object().isShown() && dress->cutting->state() == "dress_cutting";
    };
    if (std::ranges::none_of(DressSortGame::instance->dresses, isBeingCut)) hush(sound);
    creases->colour = colour.faded(0);
    fade(creases, 1, 1);
}

/// It flies to its place.
void Dress::sewOn(Ref<SewingItem> item, Ref<Sprite> place) {
    place->picture = item->sprite()->picture;
    if (!place->object().children().empty())  // a button has a shadow
        place->object().child(0)->get<Sprite>()->picture = item->object().child(0)->get<Sprite>()->picture;
    scaleTo(item, place->object().scale() / item->object().parent()->scale().x, 1);
    move(item, place->position(), 1).then([place, item] {
        place->show();
        item->hide();
    });
}

void Dress::iron() {
    ironing->play("IronForSortDress");
    fade(creases, 0, 3);
    play(DressSortGame::instance->steamSound, {.overlaps = true});
}

void Dress::riseOnHanger() {
    hanger->setLocalScale(0);
    hanger->show();
    moveBy(hanger, {0, 2.2f}, 1);
    scaleTo(hanger, 1, 1);
}

// ---- The game

void DressSortGame::started() {
    beginGame();
    chooseColours();
    run(story());
    after(2, &DressSortGame::showFirstMove);
}

void DressSortGame::chooseColours() {
    auto drawn = draw(static_cast<int>(colours.size()), static_cast<int>(colours.size()));
    for (size_t i = 0; i < drawn.size(); i++) {
        Colour colour = colours[drawn[i]];
        if (i >= dresses.size()) {
            otherColours.push_back(colour);
            continue;
        }
        dresses[i]->dye(colour);
        auto& looks = i == 0 ? firstLooks : secondLooks;
        wearers.at(i)->get<Figure>()->become(looks.at(drawn[i]).puppet->name());
    }
}

/// One item for each dress, and two of other colours.
void DressSortGame::dye(const Items& items) {
    shuffle(otherColours);
    for (size_t i = 0; i < items.size(); i++)
        items[i]->sprite()->colour = i < dresses.size() ? dresses[i]->colour : otherColours.at(i - dresses.size());
}

void DressSortGame::dyeTools(const Items& items) {
    dye(items);
    for (auto& item : items) item->object().child(0)->get<Sprite>()->colour = item->sprite()->colour;
}

void DressSortGame::chooseButtons() {
    for (size_t i = 0; i < buttons.size(); i++) {
        int kind = randomInt(0, static_cast<int>(buttonPictures.size()));
        buttons[i]->sprite()->picture = buttonPictures[kind];
        buttons[i]->sprite()->colour = dresses[i % dresses.size()]->colour;
        buttons[i]->object().child(0)->get<Sprite>()->picture = buttonShadows.at(kind);
    }
}

Routine DressSortGame::story() {
    for (auto* tools : {&scissors, &irons, &hangers}) dyeTools(*tools);
    chooseButtons();
    dye(pockets);
    for (auto& pocket : pockets) pocket->sprite()->picture = randomOf(pocketPictures);
    co_await workWith(scissors, 1, timeToCut);
    co_await workWith(buttons, 3, 1);
    co_await workWith(pockets, 4, 1);
    co_await workWith(irons, 5, 3);
    co_await workWith(hangers, 6, 1.1f);
    for (auto& dress : dresses) co_await moveLocal(dress, {dress->object().localPosition().x, 20}, 0.7f).ease(Ease::quadIn);
    endCircle->get<ClosingCircle>()->closeOn(wearers[0]);
    gameOver();
}

/// Until both dresses have got theirs, and so much longer.
Routine DressSortGame::workWith(Items items, int untilRound, float rest) {
    run(deal(items));
    co_await until([this, untilRound] { return roundCount == untilRound; });
    co_await seconds(rest);
}

/// They lie in the tray in place of those before.
Routine DressSortGame::deal(Items items) {
    Ref<Object> own = items.at(0)->object().parent();
    for (Object* kind : own->parent()->children()) kind->setShown(kind == own.get());
    swapPlaces(items, static_cast<int>(items.size()));
    co_await seconds(0.3f);
    co_await popIn({items.begin(), items.end()}, popSound);
}

void DressSortGame::dropComplete() { countDrop(static_cast<int>(dresses.size())); }

void DressSortGame::showFirstMove() {
    if (roundCount > 0) return;  // the child was quicker
    int next = scissors[0]->isDropped || !scissors[0]->object().isShown() ? 1 : 0;
    showHint(scissors[next], dresses[next]);
}

}  // namespace dress_sort
