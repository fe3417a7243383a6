#include "games/learning/ufo_match/ufo_match.h"

#include "core/helpers/draw.h"
#include "core/sound_manager/sound_manager.h"

namespace ufo_match {

namespace {
constexpr float doorShut = 0.2f, doorOpen = 0.5f;
constexpr int stages = 7, candyStage = 5;
constexpr int doors = 2;  ///< among what is painted in the shade; patterns follow
}  // namespace

// ---- UFOs

void UFO_Color_Pattern_Match_Drop_Items::SetUpColor(const Paint& paint) {
    for (auto& part : spriteRenderer) part->colour = paint.colour;
    for (size_t i = 0; i < spriteRendererForDarkColor.size(); i++) {
        spriteRendererForDarkColor[i]->colour = paint.shade;
        if (i >= doors) spriteRendererForDarkColor[i]->picture = paint.pattern;
    }
}

void UFO_Color_Pattern_Match_Drop_Items::DropComplete() {
    Drop::DropComplete();
    switch (dropCount++) {
        case 0:
        case 2:
        case 3:
            return showNext();
        case 6:
            showNext(), leave();
    }
}

void UFO_Color_Pattern_Match_Drop_Items::leave() {
    get<Box>()->setOn(false);
    scaleTo(lightBeam, {1, 2}, 0.5f).then([this] {
        play(SceneManagerUFO_Color_Pattern_Match::instance->spaceshipOpenSound, {.overlaps = true});
        moveLocal(this, {object().localPosition().x, 20}, 2).ease(Ease::quadIn);
    });
}

void UFO_Color_Pattern_Match_Drop_Items::OpenDoor() {
    moveLocal(leftDoor, {-doorOpen, leftDoor->localPosition().y}, 1);
    moveLocal(rightDoor, {doorOpen, rightDoor->localPosition().y}, 1);
}

void UFO_Color_Pattern_Match_Drop_Items::CloseDoor() {
    moveLocal(leftDoor, {-doorShut, leftDoor->localPosition().y}, 1);
    moveLocal(rightDoor, {doorShut, rightDoor->localPosition().y}, 1);
}

void UFO_Color_Pattern_Match_Drop_Items::PlayAlienAnimation(const std::string& state) {
    if (alienAnimator) alienAnimator->play(state);
}

// ---- What they need

void UFO_Color_Pattern_Match_Drag_Items::paint(const Paint& paint) {
    color = paint.colour;
    colourWord = paint.word;
    for (auto& part : spriteRenderer) part->colour = paint.colour;
    for (auto& part : spriteRendererForDarkColor) {
        part->colour = paint.shade;
        part->picture = paint.pattern;
    }
}

void UFO_Color_Pattern_Match_Drag_Items::released() {
    if (isLetGo())
        if (auto ufo = firstUnder<UFO_Color_Pattern_Match_Drop_Items>([&](auto& one) { return one.color() == color; }))
            giveTo(ufo);
    Drag::released();
}

void UFO_Color_Pattern_Match_Drag_Items::giveTo(Ref<UFO_Color_Pattern_Match_Drop_Items> ufo) {
    accept();
    play(colourWord, {.overlaps = true, .delay = 0.2f});
    play(usedSound, {.overlaps = true});
    ufo->dragItemRef = this;
    ufo->DropComplete();
    after(0.5f, &UFO_Color_Pattern_Match_Drag_Items::OnCompleteDrag);
    if (isAlien) return sitDown(ufo);
    if (isSuitcase) return stow(ufo);
    ufo->PlayAlienAnimation(isCandy ? "eating" : "happy");
    hide();
}

void UFO_Color_Pattern_Match_Drag_Items::sitDown(Ref<UFO_Color_Pattern_Match_Drop_Items> ufo) {
    object().setParent(ufo);
    scaleTo(this, 0.8f, 0.3f);
    moveLocal(this, ufo->alienPos, 0.3f);
    get<Box>()->remove();
    auto alien = object().child(0);
    alien->get<Box>()->setOn(true);  // it giggles when it is tapped
    ufo->alienAnimator = alien->get<Animator>();
    ufo->PlayAlienAnimation("happy");
}

void UFO_Color_Pattern_Match_Drag_Items::stow(Ref<UFO_Color_Pattern_Match_Drop_Items> ufo) {
    ufo->OpenDoor();
    scaleTo(this, 0.3f, 0.5f);
    move(this, {ufo->position().x, suitcaseYpos}, 0.5f).then([this, ufo] {
        hide();
        ufo->CloseDoor();
        ufo->PlayAlienAnimation("happy");
    });
}

void UFO_Color_Pattern_Match_Drag_Items::OnCompleteDrag() { SceneManagerUFO_Color_Pattern_Match::instance->DropComplete(); }

// ---- The game

void SceneManagerUFO_Color_Pattern_Match::started() {
    SoundManager::instance->PlayBackgroundMusic(bgSound, true);
    enterGame();
    for (int i = 0; i < gameElementCountOfEachRound; i++) {
        UniqueRandomNo(selectedColorIndex, allColor.size());
        UniqueRandomNo(selectedPatternIndex, allPatternSprites.size());
        allDropItems.at(i)->SetUpColor(paintOf(i));
    }
    run(setUp(0));
}

int SceneManagerUFO_Color_Pattern_Match::UniqueRandomNo(std::vector<int>& taken, size_t length) {
    int drawn = drawOther(static_cast<int>(length), taken);
    taken.push_back(drawn);
    return drawn;
}

Paint SceneManagerUFO_Color_Pattern_Match::paintOf(int ufo) const {
    int colour = selectedColorIndex.at(ufo);
    return {allColor.at(colour), allColorShadow.at(colour), allPatternSprites.at(selectedPatternIndex.at(ufo)),
            colourWords.at(colour)};
}

auto SceneManagerUFO_Color_Pattern_Match::selectedAliens() -> Items {
    Items aliens;
    for (int i : selectedColorIndex) {
        auto& alien = aliens.emplace_back(alienDrag.at(i))->object();
        alien.setLocalPosition({lowerPartUfoDrag.at(aliens.size() - 1)->object().localPosition().x, alien.localPosition().y});
    }
    return aliens;
}

auto SceneManagerUFO_Color_Pattern_Match::itemsOf(int stage) -> Items {
    switch (stage) {
        case 0:
            return lowerPartUfoDrag;
        case 1:
            return selectedAliens();
        case 2:
            return patternPlateDrag;
        case 3:
            return flagDrag;
        case 4:
            return suitcaseDrag;
        case candyStage:
            return candyDrag;
        default:
            return spaceshipStandDrag;
    }
}

Routine SceneManagerUFO_Color_Pattern_Match::setUp(int stage) {
    Items items = itemsOf(stage);
    for (int i = 0; i < gameElementCountOfEachRound; i++) items.at(i)->paint(paintOf(i));
    swapPlaces(items, gameElementCountOfEachRound);
    if (stage == candyStage) co_await seconds(1);
    co_await popIn({items.begin(), items.end()}, balloonPopSound);
    if (stage == 0) showHint(items.back(), allDropItems.back());
}

void SceneManagerUFO_Color_Pattern_Match::DropComplete() {
    if (!countDrop(gameElementCountOfEachRound)) return;
    if (roundCount < stages)
        run(setUp(roundCount));
    else
        after(1, &SceneManagerUFO_Color_Pattern_Match::GameOver);
}

std::string SceneManagerUFO_Color_Pattern_Match::mistakeInScene() const {
    if (allColorShadow.size() != allColor.size() || colourWords.size() != allColor.size() || alienDrag.size() != allColor.size())
        return "each colour needs a shadow, a word and an alien";
    size_t needed = gameElementCountOfEachRound;
    return std::min(allColor.size(), allPatternSprites.size()) < needed ? "there are fewer colours or patterns than UFOs" : "";
}

}  // namespace ufo_match
