#include "games/learning/ufo_match/ufo_match.h"

#include "core/drag/joins_in.h"
#include "core/helpers/draw.h"
#include "core/motion/journey.h"
#include "core/sound_manager/sound_manager.h"

namespace ufo_match {

namespace {
constexpr float doorShut = 0.2f, doorOpen = 0.5f;
constexpr int stages = 7, candyStage = 5;
constexpr int doors = 2;  ///< among what is painted in the shade; patterns follow
}  // namespace

// ---- UFOs

void Ufo::setUpColour(const Paint& paint) {
    for (auto& part : sprites) part->colour = paint.colour;
    for (size_t i = 0; i < darkSprites.size(); i++) {
        darkSprites[i]->colour = paint.shade;
        if (i >= doors) darkSprites[i]->picture = paint.pattern;
    }
}

void Ufo::dropComplete() {
    Drop::dropComplete();
    switch (dropCount++) {
        case 0:
        case 2:
        case 3:
            return showNext();
        case 6:
            showNext(), leave();
    }
}

void Ufo::leave() {
    get<Box>()->setOn(false);
    scaleTo(lightBeam, {1, 2}, 0.5f).then([this] {
        play(UfoMatchGame::instance->spaceshipOpenSound, {.overlaps = true});
        moveLocal(this, {object().localPosition().x, 20}, 2).ease(Ease::quadIn);
    });
}

void Ufo::openDoor() {
    moveLocal(leftDoor, {-doorOpen, leftDoor->localPosition().y}, 1);
    moveLocal(rightDoor, {doorOpen, rightDoor->localPosition().y}, 1);
}

void Ufo::closeDoor() {
    moveLocal(leftDoor, {-doorShut, leftDoor->localPosition().y}, 1);
    moveLocal(rightDoor, {doorShut, rightDoor->localPosition().y}, 1);
}

void Ufo::playAlienAnimation(const std::string& state) {
    if (alien) alien->play(state);
}

// ---- What they need

void UfoItem::paint(const Paint& paint) {
    colour = paint.colour;
    colourWord = paint.word;
    for (auto& part : sprites) part->colour = paint.colour;
    for (auto& part : darkSprites) {
        part->colour = paint.shade;
        part->picture = paint.pattern;
    }
}

void UfoItem::released() {
    if (isLetGo())
        if (auto ufo = firstUnder<Ufo>([&](auto& one) { return one.colour() == colour; })) giveTo(ufo);
    Drag::released();
}

void UfoItem::giveTo(Ref<Ufo> ufo) {
    accept();
    play(colourWord, {.overlaps = true, .delay = 0.2f});
    play(usedSound, {.overlaps = true});
    ufo->ownItem = this;
    ufo->dropComplete();
    after(0.5f, &UfoItem::onCompleteDrag);
    if (isAlien) return sitDown(ufo);
    if (isSuitcase) return stow(ufo);
    ufo->playAlienAnimation(isCandy ? "eating" : "happy");
    hide();
}

void UfoItem::sitDown(Ref<Ufo> ufo) {
    object().setParent(ufo);
    scaleTo(this, 0.8f, 0.3f);
    moveLocal(this, ufo->alienPlace, 0.3f);
    get<Box>()->remove();
    auto alien = object().child(0);
    alien->get<Box>()->setOn(true);  // it giggles when it is tapped
    ufo->alien = alien->get<Animator>();
    ufo->playAlienAnimation("happy");
}

void UfoItem::stow(Ref<Ufo> ufo) {
    ufo->openDoor();
    scaleTo(this, 0.3f, 0.5f);
    move(this, {ufo->position().x, suitcaseYPos}, 0.5f).then([this, ufo] {
        hide();
        ufo->closeDoor();
        ufo->playAlienAnimation("happy");
    });
}

void UfoItem::onCompleteDrag() { UfoMatchGame::instance->dropComplete(); }

// ---- The game

void UfoMatchGame::started() {
    enterWithMusic();
    for (int i = 0; i < gameElementCountOfEachRound; i++) {
        uniqueRandomNumber(selectedColourIndex, allColour.size());
        uniqueRandomNumber(selectedPatternIndex, patternPictures.size());
        ufos.at(i)->setUpColour(paintOf(i));
    }
    run(setUp(0));
}

int UfoMatchGame::uniqueRandomNumber(std::vector<int>& taken, size_t length) {
    int drawn = drawOther(static_cast<int>(length), taken);
    taken.push_back(drawn);
    return drawn;
}

Paint UfoMatchGame::paintOf(int ufo) const {
    int colour = selectedColourIndex.at(ufo);
    return {allColour.at(colour), colourShadows.at(colour), patternPictures.at(selectedPatternIndex.at(ufo)),
            colourWords.at(colour)};
}

auto UfoMatchGame::selectedAliens() -> Items {
    Items aliens;
    for (int i : selectedColourIndex) {
        auto& alien = aliens.emplace_back(alienDrag.at(i))->object();
        alien.setLocalPosition({lowerPartUfoDrag.at(aliens.size() - 1)->object().localPosition().x, alien.localPosition().y});
    }
    return aliens;
}

auto UfoMatchGame::itemsOf(int stage) -> Items {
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

Routine UfoMatchGame::setUp(int stage) {
    Items items = itemsOf(stage);
    for (int i = 0; i < gameElementCountOfEachRound; i++) items.at(i)->paint(paintOf(i));
    swapPlaces(items, gameElementCountOfEachRound);
    if (stage == candyStage) co_await seconds(1);
    co_await popIn({items.begin(), items.end()}, balloonPopSound);
    if (stage == 0) showHint(items.back(), ufos.back());
}

HelpingHand::Move UfoMatchGame::nextMove() {
    for (auto& item : findAll<UfoItem>())
        for (auto& ufo : ufos)
            if (!item->isDropped && item->get<Box>() && item->get<Box>()->isWorking() && item->colour == ufo->colour())
                return {item, ufo};
    return {};
}

void UfoMatchGame::dropComplete() {
    if (!countDrop(gameElementCountOfEachRound)) return;
    get<Journey>()->getOn(static_cast<float>(roundCount) / stages);
    if (roundCount < stages)
        run(setUp(roundCount));
    else
        run(flyPast());
}

/// Off they are, and back once more, to show what they can do now.
Routine UfoMatchGame::flyPast() {
    constexpr float untilGone = 1.6f, above = 9, apart = 0.35f;
    co_await seconds(untilGone);
    JoinsIn::call();
    for (auto& ufo : ufos) {
        motion::stopAll(ufo);
        Vec2 place{ufo->object().localPosition().x, 0.9f};
        ufo->lightBeam->setLocalScale({1, 0});
        ufo->object().setLocalPosition({place.x, above});
        ufo->playAlienAnimation("dance");
        ufo->get<Box>()->setOn(true);
        play(spaceshipOpenSound, {.overlaps = true});
        moveLocal(ufo, place, 0.9f).ease(Ease::backOut).then([this, ufo] {
            turnBy(ufo, 360, 0.8f).ease(Ease::sineInOut).loops(2);
        });
        co_await seconds(apart);
    }
    co_await seconds(0.8f);
    gameOver();
}

std::string UfoMatchGame::mistakeInScene() const {
    if (colourShadows.size() != allColour.size() || colourWords.size() != allColour.size() ||
        alienDrag.size() != allColour.size())
        return "each colour needs a shadow, a word and an alien";
    size_t needed = gameElementCountOfEachRound;
    return std::min(allColour.size(), patternPictures.size()) < needed ? "there are fewer colours or patterns than UFOs" : "";
}

}  // namespace ufo_match
