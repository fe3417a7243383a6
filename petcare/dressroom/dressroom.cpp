#include "petcare/dressroom/dressroom.h"

#include "core/back/back_button.h"
#include "core/game_manager/game_manager.h"
#include "core/player/arrivals.h"
#include "core/sound_manager/sound_manager.h"
#include "engine/interface/scroll_view.h"
#include "petcare/dress/levels.h"
#include "petcare/pet_house.h"

namespace dressroom {

namespace {

auto& room() { return *Dressroom::instance; }

/// What the player's record says of a kind; none for costumes, which are free.
BoolList* locks(DressType type) {
    auto& data = GameManager::instance->gameData;
    switch (type) {
        case DressType::hat:
            return &data.hatIsLocked;
        case DressType::shirt:
            return &data.tShirtIsLocked;
        case DressType::shoe:
            return &data.shoeIsLocked;
        case DressType::dress:
            break;
    }
    return nullptr;
}

const std::vector<Closet::Ware>& garments(DressType type) {
    auto& closet = Closet::get();
    return type == DressType::hat ? closet.hats : type == DressType::shirt ? closet.shirts : closet.shoes;
}

}  // namespace

// ---- Shelves

void Shelf::created() {
    constexpr int columns = 3;
    bool isDress = dressType == DressType::dress;
    // All costumes are seen at once; of other things half a row says that there are more.
    Vec2 cell{2.15f, isDress ? 2.f : 2.15f};
    int count = static_cast<int>(isDress ? Closet::get().costumes.size() : garments(dressType).size());
    for (int i = 0; i < count; i++) {
        auto one = copy(item, this);
        int inRow = std::min(columns, count - i / columns * columns);
        one->object().setLocalPosition(Vec2{float(i % columns) - float(inRow - 1) / 2, -float(i / columns)} * cell);
        one->object().setLocalScale(isDress ? 0.93f : 1);
        one->id = i;
        one->dressType = dressType;
        if (isDress) {
            one->hanger->hang(Closet::get().costumes[i].garments);
        } else {
            one->hanger->hang(garments(dressType)[i]);
            one->itemPrice = garments(dressType)[i].price;
        }
        one->hanger->fit({1.65f, isDress ? 1.75f : 1.5f});
        one->showLock();
    }
}

/// Also when it is newer than the player's record.
bool ShelfItem::isLocked() const {
    if (itemPrice == 0) return false;
    auto& list = *locks(dressType);
    return id >= static_cast<int>(list.size()) || list[id];
}

void ShelfItem::showLock() {
    lock->setShown(isLocked());
    lock->getBelow<PriceTag>(true)->showPrice(itemPrice);
}

void ShelfItem::tapped() { room().choose(this); }

void ShelfTab::tapped() {
    playClick();
    room().show(shelf);
}

// ---- The room

void Dressroom::started() {
    PetHouse::begin(music);
    baby = copy(objectTemplate("core/pet/pet"), babyContainer)->get<Pet>();
    baby->beChosen();
    baby->dress();
    baby->get<Figure>()->lookAtFinger();
    baby->play("wave");
    nextDress->show(dress_levels::next(baby->number()));
    DoubleTapToBack::onButtonClick.listen(this, [this] { baby->play("goodbye"); });
    help->next = [this] { return nextMove(); };
    arrivals::onRecord.listen(this, [this] {
        for (auto& item : findAll<ShelfItem>(true)) item->showLock();
        showState();
    });
    show(shelves.at(0));
    showOutfit();
    run(idle());
}

/// What is seen on the shelf, however far it was pushed.
HelpingHand::Move Dressroom::nextMove() const {
    constexpr float seen = 2;  // from the middle of the shelf
    if (change.isRunning() || buyPopUp->object().isShown() || !baby->outfit().garments.empty()) return {};
    for (auto& item : findAll<ShelfItem>())
        if (std::abs(item->position().y - item->object().getAbove<ScrollView>()->position().y) < seen) return {item, nullptr};
    return {};
}

void Dressroom::show(Ref<Object> shelf) {
    for (auto& one : shelves) one->setShown(one == shelf);
    for (auto& tab : tabs) tab->chosen->setShown(tab->shelf == shelf);
}

/// In the mirror, on the buttons, and to the friend that comes for a costume.
void Dressroom::showOutfit() {
    companionPlace->callFor(baby);
    showState();
}

void Dressroom::showState() {
    smileys->text = std::to_string(GameManager::instance->gameData.TotalSmiley);
    auto isWorn = [](const Garment& garment) { return !garment.isEmpty(); };
    auto& dress = baby->clothes->child("Dress")->get<DressedPart>()->worn();
    auto& designed = PetOutfits::instance->designed.at(baby->number()).garments;  // the dress is the last of them
    resetDressButton->setShown(std::ranges::any_of(baby->outfit().garments, isWorn));
    customDressButton->setShown(!designed.empty() && !(dress.motif == designed.back().motif));
}

void Dressroom::choose(Ref<ShelfItem> item) {
    if (change.isRunning() && item->dressType == DressType::dress) return;
    playClick();
    if (!item->isLocked()) return put(item);
    buyPopUp->ask(item->hanger, item->itemPrice, [this, item] {
        auto& list = *locks(item->dressType);
        list.resize(std::max(list.size(), size_t(item->id) + 1), true);
        list[item->id] = false;
        item->showLock();
        put(item);
    });
}

void Dressroom::put(Ref<ShelfItem> item) {
    if (item->dressType == DressType::dress) {
        change = run(changeDress(item->id));
        return;
    }
    leaveCupboard();
    constexpr const char* parts[] = {"Hat", "Shirt", "Shoes"};
    baby->wear(parts[static_cast<int>(item->dressType)], garments(item->dressType).at(item->id));
    play(AudioClip("boing-small"), {.overlaps = true});
    copyAt(objectTemplate("core/effects/success"), babyContainer->position());  // where it hides nothing
    baby->play("clap");
    showOutfit();
}

/// It rumbles and giggles, and a sock flies out.
Routine Dressroom::changeDress(int costume) {
    play(AudioClip("jump"), {.overlaps = true});
    co_await jump(baby, cupboard->position() + Vec2{0, 0.55f}, 1, 1, 0.5f);
    shutCupboard(true);
    Closet::putOn(baby, costume);  // also for a child that leaves now
    companionPlace->reflect(baby);
    showState();
    for (int i = 0; i < 3; i++) {
        play(AudioClip(i == 1 ? "giggle" : "rattle"), {.overlaps = true});
        shakeTurn(cupboard, 4, 0.6f);
        punchScale(cupboard, {0.05f, -0.04f}, 0.5f);
        if (i == 1) {
            auto thrown = copyAt(sock, cupboard->position() + Vec2{0, 5});
            turnBy(thrown, 500, 1);
            jump(thrown, cupboard->position() + Vec2{1.05f, -1.4f}, 1.2f, 1, 1);
        }
        co_await seconds(0.7f);
    }
    shutCupboard(false);
    copyAt(objectTemplate("core/effects/confetti"), {0, 5.4f});
    co_await jump(baby, babyContainer->position(), 1, 1, 0.5f);
    baby->playAndRest(Closet::get().costumes.at(costume).state);
    showOutfit();
}

/// With the pet in it.
void Dressroom::shutCupboard(bool isShut) {
    doors->setShown(isShut);
    openDoors->setShown(!isShut);
    baby->object().setShown(!isShut);
    companionPlace->reflection->object().setShown(!isShut);
    play(AudioClip("door"), {.overlaps = true});
}

/// The child wants something else by now.
void Dressroom::leaveCupboard() {
    if (!change.isRunning()) return;
    change.stop();
    motion::stopAll(baby);
    shutCupboard(false);
    jump(baby, babyContainer->position(), 1, 1, 0.5f);
}

void Dressroom::undress() {
    playClick();
    leaveCupboard();
    moveToLayer(copyAt(objectTemplate("core/effects/puff"), baby->position() + Vec2{0, 1.5f}), Layer("Character"));
    baby->undress();
    baby->play("giggle");
    showOutfit();
}

void Dressroom::wearDesigned() {
    playClick();
    leaveCupboard();
    baby->wear(PetOutfits::instance->designed.at(baby->number()));
    baby->play("clap");
    showOutfit();
}

Routine Dressroom::idle() {
    while (true) {
        co_await seconds(float(randomInt(7, 15)));
        if (!change.isRunning()) baby->fidget();
    }
}

void Dressroom::goToMatching() {
    playClick();
    PetHouse::instance->goToScene("DressDecorationMatching");
}

}  // namespace dressroom
