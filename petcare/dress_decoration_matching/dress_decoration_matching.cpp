#include "petcare/dress_decoration_matching/dress_decoration_matching.h"

#include "core/scene_components/screen.h"
#include "core/sound_manager/sound_manager.h"
#include "engine/touch.h"
#include "petcare/coin_page.h"
#include "petcare/dress/levels.h"

namespace dress_decoration_matching {

namespace {

auto& game() { return *DressMatchingGame::instance; }

DressStep stepOf(OrnamentType type) {
    return type == OrnamentType::props      ? DressStep::props
           : type == OrnamentType::glitters ? DressStep::glitters
                                            : DressStep::stickers;
}

}  // namespace

// ---- Places

void OrnamentPlace::frame() {
    constexpr float reach = 0.9f;
    if (isTaken || game().step != stepOf(item.itemType)) return;
    for (auto& one : findAll<DressOrnament>())
        if (one->index == item.itemId && one->itemType == item.itemType && distance(one->position(), position()) < reach)
            return take(one);
}

void OrnamentPlace::take(Ref<DressOrnament> decoration) {
    isTaken = true;
    Ref<Object> guest = decoration->objectPointer();
    decoration->remove();
    motion::stopAll(guest);
    move(guest, position(), 0.2f).then([this, guest] {
        copyAt(objectTemplate("core/effects/success"), position());
        playRight();
        get<Sprite>()->setOn(true);
        punchScale(this, {0.3f, 0.3f}, 0.4f);
        guest->destroy();
        game().decorated();
    });
}

// ---- The game

void DressMatchingGame::started() {
    DressMaker::started();
    level = dress_levels::next(baby->number());
    dollSize = dollDress->object().localScale().x;
    dollDress->cut(level.dressId);
    for (auto& item : level.data) {
        dollDress->add(item)->hide();
        auto place = dress->add(item);
        place->setOn(false);
        slots.push_back(place->object().add<OrnamentPlace>());
        slots.back()->item = item;
    }
    happyFace->hide();
    help->next = [this] { return nextMove(); };
}

HelpingHand::Move DressMatchingGame::nextMove() const {
    if (mirror->isShown()) return {mirror->child("LeaveMirror"), nullptr};
    if (isCutting) return {};
    switch (step) {
        case DressStep::shapes:
            return offer(level.dressId);
        case DressStep::colours:
            return offer(level.dressColorId);
        case DressStep::patterns:
            return offer(level.dressPatternId);
        case DressStep::done:
            return buttonPanel->isShown() && !coinPage->isShown() ? HelpingHand::Move{buttonPanel->child("Again"), nullptr}
                                                                  : HelpingHand::Move{};
        default:
            break;
    }
    for (auto& slot : slots)
        if (!slot->isTaken && stepOf(slot->item.itemType) == step) {
            auto move = offer(slot->item.itemId);
            move.goal = slot;
            return move;
        }
    return {};
}

void DressMatchingGame::right() {
    copyAt(objectTemplate("core/effects/success"), dress->position());
    playRight();
    face->hide();
    happyFace->show();
    motion::finishAll(doll);
    jump(doll, doll->position(), 0.3f, 2, 0.6f);
    gladness.stop();
    gladness = after(1.2f, [this] {
        happyFace->hide();
        face->show();
    });
}

void DressMatchingGame::wrong() {
    playWrong();
    motion::finishAll(face);
    motion::finishAll(doll);
    shakeTurn(face, 18, 0.6f);
    shake(doll, {0.15f, 0}, 0.5f);
}

/// A second tap on the right one is no mistake.
void DressMatchingGame::dressSelect(int index) {
    if (index != level.dressId) return wrong();
    if (!isCutting) run(cut(index));
}

void DressMatchingGame::cutOut() {
    mirrorButton->show();
    right();
    goTo(DressStep::colours);
}

void DressMatchingGame::colourSelect(int index) {
    DressMaker::colourSelect(index);
    if (index != level.dressColorId) return wrong();
    right();
    goOnFrom(DressStep::colours);
}

void DressMatchingGame::patternSelect(int index) {
    DressMaker::patternSelect(index);
    if (index != level.dressPatternId) return wrong();
    right();
    goOnFrom(DressStep::patterns);
}

void DressMatchingGame::took(Ref<DressOrnament> decoration) { ornaments.push_back(decoration); }

void DressMatchingGame::decorated() {
    right();
    auto hasCome = [](OrnamentPlace& slot) { return slot.get<Sprite>()->isOn(); };  // and is no longer on its way
    bool isComplete =
        std::ranges::all_of(slots, [&](auto& slot) { return hasCome(*slot) || stepOf(slot->item.itemType) != step; });
    if (isComplete) goOnFrom(step);
}

/// To the next step that this dress has.
void DressMatchingGame::goOnFrom(DressStep done) {
    if (done == DressStep::colours && level.dressPatternId >= 0) return goTo(DressStep::patterns);
    for (DressStep next : {DressStep::props, DressStep::glitters, DressStep::stickers})
        if (next > done && std::ranges::any_of(level.data, [&](auto& item) { return stepOf(item.itemType) == next; }))
            return goTo(next);
    goTo(DressStep::done);
}

void DressMatchingGame::goTo(DressStep next) {
    for (auto& one : ornaments)
        if (one) one->fall();
    ornaments.clear();
    open(next);
    passOverQuickTaps();  // one shelf takes the place of the other
    if (next == DressStep::done) return (void)run(finish());
    scaleTo(dollDress, 0, 0.4f).then([this] {
        reveal();
        scaleTo(dollDress, dollSize, 0.4f).ease(Ease::backOut);
    });
}

/// The doll shows what the next shelf is about.
void DressMatchingGame::reveal() {
    if (step >= DressStep::colours) dollDress->dye(level.dressColorId);
    if (step >= DressStep::patterns) dollDress->print(level.dressPatternId);
    for (size_t i = 0; i < level.data.size(); i++)
        if (stepOf(level.data[i].itemType) <= step) dollDress->decorations->child(int(i))->show();
}

/// The pet has it on.
Routine DressMatchingGame::finish() {
    constexpr float away = 16;
    mirrorButton->hide();
    mirror->hide();  // a quick child has just opened it
    handOver();
    CoinPage::collectCoin();
    dress_levels::advance(baby->number());
    co_await seconds(1);
    moveBy(shopWindow, {-away, 0}, 1).ease(Ease::quadIn);
    play(AudioClip("whoosh"), {.overlaps = true});
    moveBy(dressHolder, {0, away}, 1).ease(Ease::quadIn);
    co_await seconds(0.6f);
    baby->get<OnWideScreen>()->remove();  // the catwalk is in the middle of every screen
    scaleTo(baby, catwalk->localScale(), 0.6f);
    co_await jump(baby, catwalk->position(), 0.8f, 1, 0.6f);
    showOff();
    buttonPanel->show();
    co_await seconds(2);
    coinPage->show();
    coinPage->get<CoinPage>()->dropCoin();
}

}  // namespace dress_decoration_matching
