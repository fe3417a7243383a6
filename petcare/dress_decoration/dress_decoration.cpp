#include "petcare/dress_decoration/dress_decoration.h"

#include "core/drag/joins_in.h"
#include "core/sound_manager/sound_manager.h"
#include "petcare/pet_house.h"

namespace dress_decoration {

void DressDecorationGame::started() {
    DressMaker::started();
    home = baby->position();
    homeSize = baby->object().localScale().x;
    for (auto& one : {nextButton, previousButton, podium}) one->hide();
    help->next = [this] { return nextMove(); };
}

HelpingHand::Move DressDecorationGame::nextMove() const {
    if (mirror->isShown()) return {mirror->child("LeaveMirror"), nullptr};
    if (isCutting || !canClick) return {};
    if (step == DressStep::done) return {buttonPanel->child("Wear"), nullptr};
    if (canGoOn() && isTried()) return {nextButton, nullptr};
    bool hasThatColour = step == DressStep::colours && dress->data().dressColorId == 2;
    return offer(hasThatColour ? 3 : 2);
}

/// The dress has something from this shelf.
bool DressDecorationGame::isTried() const {
    auto made = dress->data();
    if (isDecoration(step)) return std::ranges::count(made.data, typeOf(step), &DressData::Item::itemType) > 0;
    if (step == DressStep::patterns) return made.dressPatternId >= 0;
    return step != DressStep::shapes;
}

// ---- The steps

void DressDecorationGame::dressSelect(int index) {
    if (!isCutting) run(cut(index));
}

void DressDecorationGame::cutOut() {
    mirrorButton->show();
    baby->play("clap");
    goTo(DressStep::colours);
}

void DressDecorationGame::colourSelect(int index) {
    DressMaker::colourSelect(index);
    colours++;
    nextButton->setShown(canGoOn());
}

void DressDecorationGame::selectShoe(int index) {
    DressMaker::selectShoe(index);
    shoe->hang(DressBook::get().shoes.at(index));
    shoe->show();
    if (!motion::isAnyRunning(shoe)) jump(shoe, shoe->position(), 0.6f, 1, 0.4f);
    play(AudioClip("boing-small"), {.overlaps = true});
    nextButton->show();
}

bool DressDecorationGame::canGoOn() const {
    if (step == DressStep::colours) return colours > 1;
    if (step == DressStep::shoes) return hasShoes;
    return step != DressStep::done;
}

void DressDecorationGame::playNext() {
    if (!canClick || isCutting) return;
    playClick();
    goTo(static_cast<DressStep>(static_cast<int>(step) + 1));
}

void DressDecorationGame::playPrevious() {
    if (!canClick || isCutting) return;
    playClick();
    if (step == DressStep::done) {
        walking.stop();
        walking = run(goBack());
    }
    goTo(static_cast<DressStep>(static_cast<int>(step) - 1));
}

void DressDecorationGame::goTo(DressStep next) {
    canClick = false;
    after(0.5f, [this] { canClick = true; });
    open(next);
    bool isOnHanger = next > DressStep::shapes && next < DressStep::shoes;
    if (!isOnHanger) landDecorations();  // nothing stays on a hidden dress
    dressParent->setShown(isOnHanger);
    if (isOnHanger) sway();
    sheet->setShown(next == DressStep::shapes);
    podium->setShown(next == DressStep::shoes);
    shoe->object().setShown(hasShoes);
    previousButton->setShown(next != DressStep::shapes);
    nextButton->setShown(canGoOn());
    mirrorButton->setShown(next != DressStep::shapes && next != DressStep::done);
    gamesButton->setShown(next != DressStep::done);
    buttonPanel->setShown(next == DressStep::done);
    if (next != DressStep::done) return;
    walking.stop();
    walking = run(comeOut());
}

// ---- The pet shows it

void DressDecorationGame::walk(Vec2 place, float size) {
    constexpr float seconds = 1;
    baby->get<Animator>()->play("walk");
    motion::stopAll(baby);
    move(baby, place, seconds).ease(Ease::linear);
    scaleTo(baby, size, seconds).ease(Ease::linear);
}

Routine DressDecorationGame::comeOut() {
    baby->show(outfit());
    play(AudioClip("rattle"), {.overlaps = true});
    walk(catwalk->position(), catwalk->localScale().x);
    co_await seconds(1);
    showOff();
    JoinsIn::call();
}

Routine DressDecorationGame::goBack() {
    glow->hide();
    JoinsIn::sendHome();
    walk(home, homeSize);
    co_await seconds(1);
    baby->dress();
    baby->play("idle");
}

void DressDecorationGame::keepDress() {
    playClick();
    handOver();
    PetHouse::instance->goToScene("Dressroom");
}

}  // namespace dress_decoration
