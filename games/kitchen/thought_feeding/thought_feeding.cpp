#include "games/kitchen/thought_feeding/thought_feeding.h"

#include "core/motion/journey.h"
#include "core/mouths/takes_after.h"
#include "core/sound_manager/sound_manager.h"
#include "engine/figure.h"

namespace thought_feeding {

constexpr Vec2 beltStart{12, -3.78f};
constexpr float beltEnd = -14, beltSpeed = 2.6f, betweenFoods = 1.1f;  ///< seconds
constexpr float giant = 0.95f;
constexpr std::array<int, 3> wishes[] = {{1, 1, 1}, {2, 1, 1}, {2, 2, 1}, {1, 2, 1}};  ///< of the guests, in each round
/// The fewer foods somebody thinks of, the larger they are.
constexpr float thoughtSize[] = {1.05f, 0.86f, 0.68f}, thoughtDistance = 1.62f;

namespace {

/// How those who have had enough rock and rise in each place: they dance, leap, drift in the water and are weightless.
struct Joy {
    float height, seconds, turn, secondsToTurn;
};
constexpr Joy joys[] = {{0.5f, 0.3f, 6, 0.3f}, {1.2f, 0.4f, 14, 0.8f}, {1.2f, 1.6f, 18, 1.3f}, {1.1f, 2, 24, 2.2f}};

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

void BeltFood::started() {
    ride();
    if (SceneManagerThoughtBubbleEating::instance->areWishesGiant()) swell();
    heed(SceneManagerThoughtBubbleEating::instance->place());
}

void BeltFood::heed(Place place) {
    constexpr float slowly = 8;  // seconds for a turn
    if (!get<Collider>()->isOn()) return;
    object().child("Bubble")->setShown(place == Place::deep);
    if (place == Place::moon) turnBy(this, -360, slowly).ease(Ease::linear).loops(0, Loop::again);
}

void BeltFood::ride() { rideTo(beltEnd, (position().x - beltEnd) / beltSpeed); }

void BeltFood::swell() {
    constexpr float higher = 0.15f;        // it still stands on the belt
    if (!get<Collider>()->isOn()) return;  // it is carried, eaten or falls
    motion::stopAll(this);
    object().setLocalPosition(object().localPosition() + Vec2{0, higher});
    scaleTo(this, giant, 0.5f).ease(Ease::backOut);
    ride();
}

void BeltFood::pressed() {
    PassingFood::pressed();
    if (auto bubble = object().child("Bubble"); isDragged && bubble->isShown()) {
        bubble->hide();
        copyAt(objectTemplate("core/effects/pop"), position());
        play(AudioClip("pop"), {.overlaps = true});
    }
    if (isDragged) SceneManagerThoughtBubbleEating::instance->lookAt(this);
}

bool BeltFood::offer() {
    auto& game = *SceneManagerThoughtBubbleEating::instance;
    return game.isThoughtFoodEnable && firstUnder<Drop>([&](Drop& taster) { return game.taste(taster, *this); });
}

void BeltFood::flyInto(Vec2 mouth) {
    accept();
    SceneManagerThoughtBubbleEating::instance->lookAround();
    move(this, mouth, 0.8f);
    after(0.5f, &BeltFood::setDisableClickOnScreen);
}

void BeltFood::setDisableClickOnScreen() {
    scaleTo(this, 0, 1).then([this] { destroy(); });
}

void BeltFood::tumbleAway() {
    SceneManagerThoughtBubbleEating::instance->lookAround();
    PassingFood::tumbleAway(3, 0.2f);
}

// ---- The guests

void SceneManagerThoughtBubbleEating::started() {
    enterWithMusic();
    createMarkers();
    chooseWishes();
    run(foodInstantiate());
    run(greet());
}

/// In the thoughts of those who will have had enough.
void SceneManagerThoughtBubbleEating::createMarkers() {
    for (int place = 0; place < numberOfAnimalToEnter; place++)
        for (auto& feeling : emojiActive) {
            auto& cloud = thoughtBubbles.at(place);
            auto marker = copyAt(emojiPrefab, cloud->position(), cloud);
            marker->get<Sprite>()->picture = feeling;
            marker->hide();
            emojis[place].push_back(marker);
        }
}

/// They sit there when the child comes, and greet it.
Routine SceneManagerThoughtBubbleEating::greet() {
    for (int place = 0; place < numberOfAnimalToEnter; place++) {
        animal[place] = copyAt(drawTo(place, animals), seats.at(place)->position())->get<Character>();
        builds[place] = animal[place]->object().localScale();
        animal[place]->animator->play("wave");
    }
    play(boingSound, {.overlaps = true});
    co_await seconds(1);
    run(thoughtBubbleActive());
}

void SceneManagerThoughtBubbleEating::lookAt(Ref<Object> carried) {
    for (auto& one : animal)
        if (one) one->animator->get<Figure>()->lookAt(carried);
}

void SceneManagerThoughtBubbleEating::lookAround() {
    for (auto& one : animal)
        if (one) one->animator->get<Figure>()->lookAround();
}

/// Whatever the next place asks for.
void SceneManagerThoughtBubbleEating::dressUp() {
    constexpr int underWater = 2, onMoon = 3;
    for (auto& one : animal) {
        one->object().child("Snorkel")->setShown(roundIndex == underWater);
        one->object().child("Helmet")->setShown(roundIndex == onMoon);
    }
}

// ---- Thoughts and food

std::string SceneManagerThoughtBubbleEating::mistakeInScene() const {
    auto hasJoke = [this](auto& one) { return std::ranges::find(jokes, one, &Joke::food) != jokes.end(); };
    return std::ranges::all_of(food, hasJoke) ? "" : "each food needs its joke";
}

int SceneManagerThoughtBubbleEating::onTheirWay(const Picture& wanted) const {
    constexpr float nearlyGone = -1;
    return static_cast<int>(std::ranges::count_if(findAll<BeltFood>(), [&](const Ref<BeltFood>& one) {
        return one->get<Collider>()->isOn() && one->position().x > nearlyGone && one->get<Sprite>()->picture == wanted;
    }));
}

/// The first three foods of the list, if possible some that are coming by, and how many of them.
void SceneManagerThoughtBubbleEating::chooseWishes() {
    constexpr int tries = 8;
    for (int place = 0; place < numberOfAnimalToEnter; place++)
        for (int i = 0; i < tries && (i == 0 || onTheirWay(food[place]) == 0); i++) drawTo(place, food);
    portions = wishes[roundIndex];
    shuffle(portions);
}

Routine SceneManagerThoughtBubbleEating::thoughtBubbleActive() {
    dressUp();
    regainShapes();
    for (auto& one : animal) one->object().child("Crown")->hide();
    for (auto& one : findAll<BeltFood>()) {
        if (areWishesGiant()) one->swell();
        one->heed(place());
    }
    for (int bubble = 0; bubble < numberOfAnimalToEnter; bubble++) {
        fillBubble(bubble);
        isThoughtFoodEnable = bubble == numberOfAnimalToEnter - 1;
        play(balloonPopSound, {.overlaps = true});
        co_await seconds(0.15f);
    }
}

void SceneManagerThoughtBubbleEating::fillBubble(int bubble) {
    int count = noOfItemInABubble[bubble] = portions[bubble];
    auto& wanted = food[bubble];
    auto& cloud = thoughtBubbles.at(bubble);
    cloud->show();
    for (int item = 0; item < count; item++) {
        float size = thoughtSize[count - 1] * (areWishesGiant() ? 1.25f : 1);
        auto thought = copyAt(thoughtItemPrefab, inRow(cloud->position(), item, count, thoughtDistance * size), cloud);
        thought->setLocalScale(size);
        thought->get<Sprite>()->picture = wanted;
        thoughtItems[bubble].push_back(thought);
    }
}

/// Some food is there when the child comes, and more follows until all have had enough.
Routine SceneManagerThoughtBubbleEating::foodInstantiate() {
    int counter = 0;
    for (float x = -4; x < beltStart.x; x += beltSpeed * betweenFoods) serve(counter++, x);
    while (roundIndex < roundNo) {
        serve(counter++, beltStart.x);
        co_await seconds(betweenFoods);
    }
}

/// First of all what somebody still thinks of and cannot see. Of the rest, two of three are wanted by somebody, too.
void SceneManagerThoughtBubbleEating::serve(int counter, float x) {
    int wanted = randomInt(0, static_cast<int>(food.size()));
    for (int i = 0; counter % 3 != 2 && i < numberOfAnimalToEnter; i++) {
        int place = (counter - counter / 3 + i) % numberOfAnimalToEnter;
        if (isThoughtFoodEnable && !isHungry(place)) continue;
        wanted = place;
        break;
    }
    for (int place = 0; place < numberOfAnimalToEnter; place++)
        if (isThoughtFoodEnable && onTheirWay(food[place]) < noOfItemInABubble[place] - bubbleTickCount[place]) wanted = place;
    copyAt(foodPrefab, {x, beltStart.y}, foodParent)->get<Sprite>()->picture = food.at(wanted);
}

HelpingHand::Move SceneManagerThoughtBubbleEating::wantedFood() const {
    if (!isThoughtFoodEnable) return {};
    for (auto& one : findAll<BeltFood>())
        for (int place = 0; place < numberOfAnimalToEnter; place++)
            if (isHungry(place) && std::abs(one->position().x - 3) < 2 && one->get<Sprite>()->picture == food[place])
                return {one, animal[place]->mouth};
    return {};
}

bool SceneManagerThoughtBubbleEating::taste(Drop& taster, BeltFood& offered) {
    isTutorialComplete = true;
    hideHint();
    int place = static_cast<int>(std::ranges::find(animal, taster.get<Character>()) - animal.begin());
    int next = bubbleTickCount[place];
    auto& eater = *animal.at(place);
    takeShape(place, offered.get<Sprite>()->picture);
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

void SceneManagerThoughtBubbleEating::takeShape(int place, const Picture& tasted) {
    auto& joke = *std::ranges::find(jokes, tasted, &Joke::food);
    auto taster = animal[place]->get<Drop>();
    taster->defaultScale = builds[place] * joke.shape;
    after(0.45f, [this, taster, &joke] {  // when its pulse has come to rest
        scaleTo(taster, taster->defaultScale, 0.5f).ease(Ease::backOut);
        play(joke.sound, {.overlaps = true});
        if (joke.effect) copyAt(joke.effect, taster->get<Character>()->mouth->position());
    });
}

void SceneManagerThoughtBubbleEating::regainShapes() {
    for (int place = 0; place < numberOfAnimalToEnter; place++) {
        animal[place]->get<Drop>()->defaultScale = builds[place];
        scaleTo(animal[place], builds[place], 0.4f);
    }
}

void SceneManagerThoughtBubbleEating::onComplete(int bubbleNo, int thoughtItem) {
    bubbleTickCount[bubbleNo]++;
    if (isHungry(bubbleNo)) {
        auto place = thoughtItems[bubbleNo][thoughtItem]->position();
        tick[bubbleNo].push_back(copyAt(tickPrefab, place, thoughtBubbles[bubbleNo]));
        return;
    }
    clear(thoughtItems[bubbleNo]);
    clear(tick[bubbleNo]);
    auto& marker = emojis[bubbleNo][roundIndex];
    marker->show();
    punchScale(marker, {0.5f, 0.5f}, 0.6f);
    play(babyAhh, {.overlaps = true});
    crownWith(bubbleNo, food[bubbleNo]);
    after(1, [this, bubbleNo] {
        disableThoughtBubble(bubbleNo);
        if (isThoughtFoodEnable) rejoice(bubbleNo);
    });
    if (++emojiActivateCounter == numberOfAnimalToEnter) completeRound();
}

/// Whoever has had enough wears what it has eaten, until it is hungry again, and keeps its colours.
void SceneManagerThoughtBubbleEating::crownWith(int place, const Picture& eaten) {
    constexpr float chewed = 0.9f;
    after(chewed, [this, wearer = animal[place], eaten] {
        wearer->object().child("Crown")->get<Sprite>()->picture = eaten;
        wearer->object().child("Crown")->show();
        wearer->get<TakesAfter>()->taste(std::ranges::find(jokes, eaten, &Joke::food) - jokes.begin());
        copyAt(objectTemplate("core/effects/success"), wearer->mouth->position());
    });
}

/// As long as others are still hungry. These moves are not the guest's own: food held over it would end those in the air.
void SceneManagerThoughtBubbleEating::rejoice(int place) {
    auto one = animal[place];
    auto& joy = joys[roundIndex];
    one->animator->play("dance");
    auto rise = [one, seat = one->position()](float height) { one->object().setPosition(seat + Vec2{0, height}); };
    rising[place] = number(0, joy.height, joy.seconds, rise).loops(0, Loop::backAndForth);
    auto rock = [one](float turn) { one->object().setTurn(turn); };
    rocking[place] = number(-joy.turn / 2, joy.turn / 2, joy.secondsToTurn, rock);
    rocking[place].ease(Ease::sineInOut).loops(0, Loop::backAndForth);
}

void SceneManagerThoughtBubbleEating::sitDown() {
    for (int place = 0; place < numberOfAnimalToEnter; place++) {
        rising[place].stop();
        rocking[place].stop();
        move(animal[place], seats.at(place)->position(), 0.4f);
        turnTo(animal[place], 0, 0.4f);
    }
}

void SceneManagerThoughtBubbleEating::disableThoughtBubble(int index) {
    clear(thoughtItems[index]);
    clear(tick[index]);
    for (auto& marker : emojis[index]) marker->hide();
    thoughtBubbles[index]->hide();
}

/// The bubbles are emptied in the frame in which the first new one is filled, and before it.
void SceneManagerThoughtBubbleEating::completeRound() {
    sitDown();
    roundIndex++;
    emojiActivateCounter = 0;
    isThoughtFoodEnable = false;
    after(roundIndex == roundNo ? 0.7f : 1, &SceneManagerThoughtBubbleEating::resetGame);
    get<Journey>()->getOn(static_cast<float>(roundIndex) / static_cast<float>(roundNo));
    if (roundIndex == roundNo) {
        run(feast());
        return;
    }
    chooseWishes();
    bool isChange = roundIndex == roundNo / 2;
    after(isChange ? 0.7f : 1, [this, isChange] { run(isChange ? nextGuests() : thoughtBubbleActive()); });
}

/// Those who have had enough make room for three others, and come back to the feast.
Routine SceneManagerThoughtBubbleEating::nextGuests() {
    regainShapes();
    for (int place = 0; place < numberOfAnimalToEnter; place++) {
        auto one = animal[place];
        earlier[place] = one;
        one->animator->play("walk");
        move(one, characterExitPos.at(place), 0.9f).ease(Ease::quadIn);
        play(boingSound, {.overlaps = true});
    }
    co_await seconds(0.4f);
    for (int place = 0; place < numberOfAnimalToEnter; place++) {
        auto& kind = animals.at(place + numberOfAnimalToEnter);
        animal[place] = copyAt(kind, characterExitPos.at(place))->get<Character>();
        auto one = animal[place];
        builds[place] = one->object().localScale();
        one->animator->play("walk");
        move(one, seats.at(place)->position(), 0.9f).ease(Ease::quadOut).then([one] { one->animator->play("idle"); });
    }
    co_await seconds(0.6f);
    co_await thoughtBubbleActive();
}

void SceneManagerThoughtBubbleEating::resetGame() {
    for (int bubble = 0; bubble < numberOfAnimalToEnter; bubble++) disableThoughtBubble(bubble);
    bubbleTickCount = {};
}

/// One large cake for all guests.
Routine SceneManagerThoughtBubbleEating::feast() {
    co_await seconds(0.7f);  // until the thoughts are gone
    dressUp();
    regainShapes();
    cake->show();
    lookAt(cake);
    for (auto& food : findAll<BeltFood>()) scaleTo(food, 0, 0.4f);
    constexpr Vec2 center{1.3f, -1.8f};
    shiftOrder(animal[1], -9);
    jump(animal[1], center, 1, 1, 0.6f);  // makes room for the cake
    for (int place = 0; place < numberOfAnimalToEnter; place++) {
        constexpr Vec2 behind[] = {{-2.9f, -2.9f}, {-1.3f, -1.8f}, {2.9f, -2.9f}};
        auto one = earlier[place];
        shiftOrder(one, place == 1 ? -8 : -6);
        one->object().setPosition(behind[place] - Vec2{0, 8});
        jump(one, behind[place], 1.5f, 1, 0.9f).after(0.2f * static_cast<float>(place));
    }
    co_await move(cake, {0, cake->position().y}, 1.8f);
    play(boingSound, {.overlaps = true});
    co_await seconds(0.6f);
    std::vector<Ref<Character>> all(animal.begin(), animal.end());
    all.insert(all.end(), earlier.begin(), earlier.end());
    std::vector<Ref<Object>> guests(all.begin(), all.end());
    co_await cake->feed(guests);
    for (auto& guest : all) guest->animator->play("dance");
    play(babyAhh, {.overlaps = true});
    gameOver();
}

}  // namespace thought_feeding
