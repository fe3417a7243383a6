#include "petcare/dress_decoration/dress_decoration.h"

#include "core/drag/drag.h"
#include "core/drag/joins_in.h"
#include "core/pet/chosen_pet.h"
#include "core/sound_manager/sound_manager.h"
#include "engine/touch.h"
#include "petcare/pet_house_manager.h"

namespace dress_decoration {

void SceneManagerDressDecoration::started() {
    DressMaker::started();
    home = baby->position();
    homeSize = baby->object().localScale().x;
    for (Object* one : {nextButton.get(), previousButton.get(), buttonPanel.get(), glow.get(), podium.get(), gamesButton.get()})
        one->hide();
    help->next = [this] { return nextMove(); };
    Drag::onAccepted.listen(this, [this](Ref<Object>) {
        if (legs->isShown()) baby->play("Giggle");  // what was laid on its dress tickles
    });
    for (size_t i = 0; i < admirers.size(); i++)
        admirers[i]->get<Figure>()->become(petNames.at((static_cast<size_t>(baby->number()) + 1 + i) % petNames.size()));
}

HelpingHand::Move SceneManagerDressDecoration::nextMove() const {
    if (isCutting) return {scissors, nullptr};
    if (!canClick || babyPopup->isShown()) return {};
    if (step == DressStep::Done) return {buttonPanel->isShown() ? buttonPanel->child("Wear") : nullptr, nullptr};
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

/// The child cuts: as long as a finger is at it, the scissors follow the chalk.
void SceneManagerDressDecoration::guideScissors(const std::vector<Vec2>& way, Tween going) {
    chalk->points = way;
    chalk->object().show();
    cutting = going;
    cutting.pause();
    momentum = stood = 0;
    help->hurry();
}

void SceneManagerDressDecoration::snip() {
    constexpr float afterTouch = 0.4f, patience = 2.6f;
    for (auto& finger : playingFingers())
        if (finger.isNew) play(AudioClip("scissors"), {.overlaps = true});
    momentum = playingFingers().empty() ? momentum - frameSeconds() : afterTouch;
    stood = momentum > 0 ? 0 : stood + frameSeconds();
    if (momentum > 0 || stood > patience)
        cutting.goOn();
    else
        cutting.pause();
}

void SceneManagerDressDecoration::cutOut() {
    chalk->object().hide();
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
    baby->play("happy");
    jump(baby, fitting->position(), 0.5f, 2, 0.6f);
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
        isPosing = false;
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
    buttonPanel->hide();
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

/// From the curtain all the way to the front.
Routine SceneManagerDressDecoration::comeOut() {
    constexpr float way = 2.4f;
    constexpr int steps = 6;
    baby->show(outfit());
    motion::stopAll(baby);
    baby->object().setPosition(curtain->position());
    baby->object().setLocalScale(curtain->localScale());
    baby->play("Baby_dancing");
    play(AudioClip("fanfare"), {.overlaps = true});
    scaleTo(baby, catwalk->localScale().x, way).ease(Ease::sineIn);
    co_await jump(baby, catwalk->position(), 0.35f, steps, way);
    glow->show();
    previousButton->hide();  // nothing lies on the show
    copyAt(objectTemplate("core/effects/confetti"), {0, 5.4f});
    baby->play("Dressup_3");
    isPosing = true;
    dressAdmirers();
    JoinsIn::call();
    photos = 0;
    constexpr int enough = 4;
    constexpr float patience = 7;
    for (float passed = 0; photos < enough && passed < patience; passed += frameSeconds()) co_await nextFrame();
    co_await seconds(1);
    buttonPanel->show();
    previousButton->show();
}

/// Each in a colour and a pattern of its own.
void SceneManagerDressDecoration::dressAdmirers() {
    auto& book = DressBook::get();
    int colour = dress->data().dressColorId, colours = static_cast<int>(book.allColourImage.size());
    int pattern = dress->data().dressPatternId, patterns = static_cast<int>(book.allPatternImage.size());
    for (size_t i = 0; i < admirers.size(); i++) {
        int further = static_cast<int>(i) + 1;
        dress->dye((colour + 2 * further) % colours);
        dress->print((pattern + further) % patterns);
        admirers[i]->show(outfit());
    }
    dress->dye(colour);
    dress->print(pattern);
}

void SceneManagerDressDecoration::frame() {
    if (isCutting) return snip();
    if (!isPosing || isPointerOverInterface()) return;
    for (auto& finger : playingFingers())
        if (finger.isNew) pose(finger.position());
}

void SceneManagerDressDecoration::pose(Vec2 finger) {
    constexpr const char* poses[] = {"Dressup_2", "Greet_HELLO", "Dressup_3", "Clapping", "i_love_you"};
    copyAt(flash, finger);
    copyAt(objectTemplate("core/effects/success"), finger);
    play(AudioClip("camera"), {.overlaps = true});
    baby->play(poses[photos++ % std::size(poses)]);
}

void SceneManagerDressDecoration::babyButtonClick() {
    SoundManager::instance->playButtonSound();
    handOver();
    PetHouseManager::instance->goToScene("Dressroom");
}

}  // namespace dress_decoration
