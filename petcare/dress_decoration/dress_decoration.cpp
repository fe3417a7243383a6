#include "petcare/dress_decoration/dress_decoration.h"

#include "core/drag/drag.h"
#include "core/drag/joins_in.h"
#include "core/pet/chosen_pet.h"
#include "core/sound_manager/sound_manager.h"
#include "petcare/pet_house_manager.h"

namespace dress_decoration {

void SceneManagerDressDecoration::started() {
    DressMaker::started();
    home = baby->position();
    homeSize = baby->object().localScale().x;
    for (Object* one : {nextButton.get(), previousButton.get(), buttonPanel.get(), glow.get(), podium.get()}) one->hide();
    help->next = [this] { return nextMove(); };
    Drag::onAccepted.listen(this, [this](Ref<Object>) {
        if (legs->isShown()) baby->play("Giggle");  // what was laid on its dress tickles
    });
    for (size_t i = 0; i < admirers.size(); i++)
        admirers[i]->get<Figure>()->become(petNames.at((static_cast<size_t>(baby->number()) + 1 + i) % petNames.size()));
}

HelpingHand::Move SceneManagerDressDecoration::nextMove() const {
    if (isCutting || !canClick || babyPopup->isShown()) return {};
    if (step == DressStep::Done) return {buttonPanel->child("Wear"), nullptr};
    bool isDecorating = step >= DressStep::Props && step <= DressStep::Stickers;
    bool isPlaced = !isDecorating || dress->data().data.size() > size_t(step) - size_t(DressStep::Props);
    bool isChosen = step != DressStep::Patterns || dress->data().dressPatternId >= 0;
    if (canGoOn() && step != DressStep::Shapes && isChosen && isPlaced) return {nextButton, nullptr};
    return offer(step == DressStep::Colours && colours > 0 ? 3 : 2);
}

// ---- The steps

void SceneManagerDressDecoration::dressSelect(int index) {
    if (!isCutting) run(cut(index));
}

void SceneManagerDressDecoration::cutOut() {
    babyTryButton->show();
    baby->play("Clapping");
    goTo(DressStep::Colours);
}

void SceneManagerDressDecoration::colourSelect(int index) {
    DressMaker::colourSelect(index);
    colours++;
    nextButton->setShown(canGoOn());
}

void SceneManagerDressDecoration::selectShoe(int index) {
    DressMaker::selectShoe(index);
    shoe->hang(DressBook::get().allShoeSprites.at(index));
    shoe->show();
    baby->show(outfit());
    baby->play("Touch_Feet");
    jump(shoe, shoe->position(), 0.6f, 1, 0.4f);
    play(AudioClip("boing-small"), {.overlaps = true});
    nextButton->show();
}

/// No level has to match: here they are large.
void SceneManagerDressDecoration::took(Ref<DressOrnament> ornament) { ornament->stuckSize = 1.35f; }

bool SceneManagerDressDecoration::canGoOn() const {
    if (step == DressStep::Colours) return colours > 1;
    if (step == DressStep::Shoes) return shoeSelected;
    return step != DressStep::Done;
}

void SceneManagerDressDecoration::nextButtonClick() {
    if (!canClick || isCutting) return;
    SoundManager::instance->playButtonSound();
    goTo(static_cast<DressStep>(static_cast<int>(step) + 1));
}

void SceneManagerDressDecoration::previousButtonClick() {
    if (!canClick || isCutting) return;
    SoundManager::instance->playButtonSound();
    if (step == DressStep::Done) {
        walking.stop();
        glow->hide();
        JoinsIn::sendHome();
    }
    goTo(static_cast<DressStep>(static_cast<int>(step) - 1));
}

void SceneManagerDressDecoration::goTo(DressStep next) {
    canClick = false;
    after(0.5f, [this] { canClick = true; });
    bool hasComeOut = step >= DressStep::Shoes;
    open(next);
    places->goTo(static_cast<int>(next));
    bool isInTheMaking = next > DressStep::Shapes && next < DressStep::Shoes;
    dressParent->setShown(isInTheMaking);
    legs->setShown(isInTheMaking);
    if (isInTheMaking) sway();
    if (next == DressStep::Shoes) {
        baby->show(outfit());
        letPetGo(fitting->position(), fitting->localScale().x);
    } else if (next < DressStep::Shoes && hasComeOut) {
        baby->dress();
        letPetGo(home, homeSize);
    }
    sheet->setShown(next == DressStep::Shapes);
    podium->setShown(next == DressStep::Shoes);
    shoe->object().setShown(shoeSelected);
    previousButton->setShown(next != DressStep::Shapes);
    nextButton->setShown(canGoOn());
    babyTryButton->setShown(next != DressStep::Shapes && next != DressStep::Done);
    gamesButton->setShown(next != DressStep::Done);
    buttonPanel->setShown(next == DressStep::Done);
    if (next != DressStep::Done) return;
    walking.stop();
    walking = run(comeOut());
}

// ---- The pet shows it

void SceneManagerDressDecoration::letPetGo(Vec2 place, float size) {
    constexpr float seconds = 0.6f;
    motion::stopAll(baby);
    jump(baby, place, 0.8f, 1, seconds);
    scaleTo(baby, size, seconds);
    play(AudioClip("boing-small"), {.overlaps = true});
}

Routine SceneManagerDressDecoration::comeOut() {
    baby->show(outfit());
    letPetGo(catwalk->position(), catwalk->localScale().x);
    co_await seconds(0.8f);
    glow->show();
    copyAt(objectTemplate("core/effects/confetti"), {0, 5.4f});
    play(AudioClip("fanfare"), {.overlaps = true});
    baby->play("Dressup_3");
    for (auto& one : admirers) one->show(outfit());
    JoinsIn::call();
    co_await seconds(1.6f);
    baby->play("Baby_dancing");
}

void SceneManagerDressDecoration::babyButtonClick() {
    SoundManager::instance->playButtonSound();
    handOver();
    PetHouseManager::instance->goToScene("Dressroom");
}

}  // namespace dress_decoration
