#include "games/kitchen/thought_feeding/thought_feeding.h"

#include "core/motion/journey.h"
#include "core/sound_manager/sound_manager.h"
#include "engine/figure.h"

namespace thought_feeding {

constexpr Vec2 beltStart{12, -3.25f};
constexpr float beltEnd = -14, beltSpeed = 2.6f;
constexpr float itemDistance = 1.08f, markerDistance = 0.86f;

namespace {

/// Things in a row around a middle.
Vec2 inRow(Vec2 middle, int index, int count, float apart) {
    return middle + Vec2{(static_cast<float>(index) - static_cast<float>(count - 1) / 2) * apart, 0};
}

/// Draws one of those that are not taken yet and puts it at that place of the list.
template <class T>
T& drawTo(int place, std::vector<T>& from) {
    std::swap(from.at(place), from.at(randomInt(place, static_cast<int>(from.size()))));
    return from[place];
}

void clear(std::vector<Ref<Object>>& things) {
    for (auto& thing : things)
        if (thing) thing->destroy();
    things.clear();
}

}  // namespace

// ---- Food

void BeltFood::started() { rideTo(beltEnd, (position().x - beltEnd) / beltSpeed); }

void BeltFood::pressed() {
    PassingFood::pressed();
    if (isDragged) ThoughtFeedingGame::instance->lookAt(this);
}

bool BeltFood::offer() {
    auto& game = *ThoughtFeedingGame::instance;
    return game.isThoughtFoodEnable && firstUnder<Drop>([&](Drop& taster) { return game.taste(taster, *this); });
}

void BeltFood::flyInto(Vec2 mouth) {
    accept();
    ThoughtFeedingGame::instance->lookAround();
    move(this, mouth, 0.8f);
    after(0.5f, &BeltFood::setDisableClickOnScreen);
}

void BeltFood::setDisableClickOnScreen() {
    scaleTo(this, 0, 1).then([this] { destroy(); });
}

void BeltFood::tumbleAway() {
    ThoughtFeedingGame::instance->lookAround();
    PassingFood::tumbleAway(3, 0.2f);
}

// ---- The animals come

void ThoughtFeedingGame::started() {
    enterWithMusic();
    createMarkers();
    chooseWishes();
    run(foodInstantiate());
    run(animalEntry());
}

void ThoughtFeedingGame::createMarkers() {
    for (int place = 0; place < numberOfAnimalToEnter; place++)
        for (int round = 0; round < roundNo; round++) {
            Vec2 middle{characterInstantiatePos.at(place).x, emojiParent->position().y};
            auto marker = copyAt(emojiTemplate, inRow(middle, round, roundNo, markerDistance), emojiParent);
            marker->get<Sprite>()->picture = emojiInactive.at(round);
            emojis[place].push_back(marker);
        }
}

Routine ThoughtFeedingGame::animalEntry() {
    for (int place = 0; place < numberOfAnimalToEnter; place++) {
        animal[place] = copyAt(drawTo(place, animals), characterExitPlaces.at(place))->get<Character>();
        animal[place]->animator->play("walk");
        move(animal[place], characterInstantiatePos.at(place), 1).then([one = animal[place]] { one->animator->play("idle"); });
        play(boingSound, {.overlaps = true});
        co_await seconds(0.3f);
    }
    co_await seconds(0.8f);
    run(thoughtBubbleActive());
}

void ThoughtFeedingGame::lookAt(Ref<Object> carried) {
    for (auto& one : animal)
        if (one) one->animator->get<Figure>()->lookAt(carried);
}

void ThoughtFeedingGame::lookAround() {
    for (auto& one : animal)
        if (one) one->animator->get<Figure>()->lookAround();
}

// ---- Thoughts and food

/// The first three foods of the list.
void ThoughtFeedingGame::chooseWishes() {
    for (int place = 0; place < numberOfAnimalToEnter; place++) drawTo(place, food);
}

Routine ThoughtFeedingGame::thoughtBubbleActive() {
    for (int bubble = 0; bubble < numberOfAnimalToEnter; bubble++) {
        fillBubble(bubble);
        isThoughtFoodEnable = bubble == numberOfAnimalToEnter - 1;
        play(balloonPopSound, {.overlaps = true});
        co_await seconds(0.15f);
    }
}

void ThoughtFeedingGame::fillBubble(int bubble) {
    int count = noOfItemInABubble[bubble] = randomInt(1, 4);
    auto& wanted = food[bubble];
    auto& cloud = thoughtBubbles.at(bubble);
    cloud->show();
    for (int item = 0; item < count; item++) {
        auto thought = copyAt(thoughtItemTemplate, inRow(cloud->position(), item, count, itemDistance), cloud);
        thought->get<Sprite>()->picture = wanted;
        thoughtItems[bubble].push_back(thought);
    }
}

/// Some food is there when the child comes, and a new one follows each second.
Routine ThoughtFeedingGame::foodInstantiate() {
    int counter = 1;
    for (float x = -4; x < beltStart.x; x += beltSpeed) serve(counter++, x);
    for (;;) {
        serve(counter++, beltStart.x);
        co_await seconds(1);
    }
}

/// Each of the three wanted foods comes in its turn, and between them anything.
void ThoughtFeedingGame::serve(int counter, float x) {
    int next = counter % 4 == 0 ? 0 : counter % 5 == 0 ? 1 : counter % 6 == 0 ? 2 : randomInt(0, static_cast<int>(food.size()));
    copyAt(foodTemplate, {x, beltStart.y}, foodParent)->get<Sprite>()->picture = food.at(next);
}

HelpingHand::Move ThoughtFeedingGame::wantedFood() const {
    if (!isThoughtFoodEnable) return {};
    for (auto& one : findAll<BeltFood>())
        for (int place = 0; place < numberOfAnimalToEnter; place++)
            if (isHungry(place) && std::abs(one->position().x - 3) < 2 && one->get<Sprite>()->picture == food[place])
                return {one, animal[place]->mouth};
    return {};
}

bool ThoughtFeedingGame::taste(Drop& taster, BeltFood& offered) {
    isTutorialComplete = true;
    hideHint();
    int place = static_cast<int>(std::ranges::find(animal, taster.get<Character>()) - animal.begin());
    int next = bubbleTickCount[place];
    auto& eater = *animal.at(place);
    if (!isHungry(place) || thoughtItems[place][next]->get<Sprite>()->picture != offered.get<Sprite>()->picture) {
        eater.animator->play("eating_wrongfood");
        play(yuckSound, {.overlaps = true});
        return false;
    }
    offered.flyInto(eater.mouth->position());
    taster.dropComplete();
    eater.animator->play("eating_rightfood");
    play(eatSound, {.overlaps = true});
    onComplete(place, next);
    return true;
}

void ThoughtFeedingGame::onComplete(int bubbleNo, int thoughtItem) {
    auto& cloud = thoughtBubbles[bubbleNo];
    tick[bubbleNo].push_back(copyAt(tickTemplate, thoughtItems[bubbleNo][thoughtItem]->position(), cloud));
    bubbleTickCount[bubbleNo]++;
    if (isHungry(bubbleNo)) return;

    auto& marker = emojis[bubbleNo][roundIndex];
    marker->get<Sprite>()->picture = emojiActive.at(roundIndex);
    punchScale(marker, {0.5f, 0.5f}, 0.6f);
    play(babyAhh, {.overlaps = true});
    after(1, [this, bubbleNo] { disableThoughtBubble(bubbleNo); });
    if (roundIndex + 1 == roundNo) run(removeAnimal(bubbleNo));
    if (++emojiActivateCounter == numberOfAnimalToEnter) completeRound();
}

void ThoughtFeedingGame::disableThoughtBubble(int index) {
    clear(thoughtItems[index]);
    clear(tick[index]);
    thoughtBubbles[index]->hide();
}

/// The bubbles are emptied in the frame in which the first new one is filled, and before it.
void ThoughtFeedingGame::completeRound() {
    roundIndex++;
    emojiActivateCounter = 0;
    isThoughtFoodEnable = false;
    after(1, &ThoughtFeedingGame::resetGame);
    get<Journey>()->getOn(static_cast<float>(roundIndex) / static_cast<float>(roundNo));
    if (roundIndex == roundNo) return;
    chooseWishes();
    after(1, [this] { run(thoughtBubbleActive()); });
}

void ThoughtFeedingGame::resetGame() {
    for (int bubble = 0; bubble < numberOfAnimalToEnter; bubble++) disableThoughtBubble(bubble);
    bubbleTickCount = {};
}

/// It has had enough and goes home; with the last one the game ends.
Routine ThoughtFeedingGame::removeAnimal(int place) {
    constexpr float joy = 2, way = 4;
    auto one = animal[place];
    co_await seconds(joy);
    one->animator->play("walk");
    play(boingSound, {.overlaps = true});
    move(one, characterExitPlaces.at(place), way).ease(Ease::quadIn);
    if (++animalExitCount < numberOfAnimalToEnter) co_return;
    endCircle->setPosition(one->mouth->position());
    gameOver();
}

}  // namespace thought_feeding
