#include "games/learning/underwater_colours/underwater_colours.h"

#include "core/game_frame/touch_each.h"
#include "core/motion/journey.h"
#include "core/sound_manager/sound_manager.h"
#include "core/sound_manager/sparing.h"
#include "engine/camera.h"

namespace underwater_colours {

namespace {

constexpr float firstShoal = -23.5f, secondShoal = -47.5f, thirdShoal = -71.5f;  ///< where the scenery then lies
constexpr float farShare = 0.3f;                                                 ///< how much of its way distant rocks go
constexpr Vec2 upperPlace{-4.35f, 0.75f}, lowerPlace{-4.35f, -2.85f};
constexpr float untilSomersaultEnds = 0.9f;
constexpr int inFrontOfGlass = 500;
constexpr float inBubble = 0.8f;  ///< so small that it fits in

constexpr int inBand = 4;  ///< fish of each colour that the giant is made of

/// Each colour is a band across the giant's body.
Vec2 placeInGiant(int band, int number) {
    constexpr float first = -0.65f, apart = 0.95f, middle = 0.1f, halfLength = 3.8f, halfHeight = 1.7f;
    float x = first + apart * static_cast<float>(band), along = (x - middle) / halfLength;
    float half = halfHeight * std::sqrt(1 - along * along);
    return {x, mix(half, -half, static_cast<float>(number) / (inBand - 1))};
}

}  // namespace

// ---- Fish

void Fish::settleHere() {
    defaultPosition = position();
    setCollider(true);
}

void Fish::wrapInBubble() {
    object().child("Figure")->setLocalScale(object().child("Figure")->localScale() * inBubble);
    bubble = createObject("Bubble", &object());
    bubble->add<Sprite>()->picture = Picture("bubble 3.1");
    bubble->get<Sprite>()->order = 1;
}

void Fish::burstBubble() {
    if (!bubble) return;
    copyAt(objectTemplate("core/effects/pop"), position());
    play(AudioClip("bubble-burst"), {.overlaps = true});
    object().child("Figure")->setLocalScale(object().child("Figure")->localScale() / inBubble);
    bubble->destroy();
    bubble = nullptr;
}

void Fish::pressed() {
    burstBubble();
    Drag::pressed();
}

void Fish::released() {
    if (isLetGo())
        if (auto boat = firstBelow<DivingBoat>(); boat && boat->colour == colour) goOnBoard(boat);
    Drag::released();
}

/// In through the hatch, then down under the glass.
void Fish::goOnBoard(Ref<DivingBoat> boat) {
    accept();
    play(colourWord, {.overlaps = true, .delay = 0.2f});
    object().setParent(boat->object().child(0));  // which the movements turn about
    setLayerOrder(inFrontOfGlass);
    Vec2 place = boat->nextPlace();
    scaleTo(this, 0.45f, 0.5f);
    moveLocal(this, place + Vec2{0, 2}, 0.5f).then([this, place] {
        setLayerOrder(-inFrontOfGlass);
        moveLocal(this, place, 0.25f);
    });
    boat->dropComplete();
    SceneManagerUnderWaterColourMatching::instance->onDragComplete();
}

// ---- The journey

void SceneManagerUnderWaterColourMatching::started() { run(arrive()); }

Routine SceneManagerUnderWaterColourMatching::arrive() {
    enterWithMusic();
    newColours();
    resetFishes(fishContainer1);
    character1->show();
    character2->show();
    run(passBy());
    run(travel(firstShoal));
    play(bubbleSound, {.loops = true, .overlaps = true});
    move(character1, upperPlace, 1.6f);
    co_await move(character2, lowerPlace, 2);
    run(sayColours());
    hush(bubbleSound);
}

/// The submarine that has brought them.
Routine SceneManagerUnderWaterColourMatching::passBy() {
    auto bubbles = run(letBubblesRise());
    play(submarineSound, {.loops = true, .overlaps = true});
    co_await move(submarine, {-16, 3}, 3).ease(Ease::sineInOut);
    hush(submarineSound);
    bubbles.stop();
}

/// As long as there are no fish, the child has something to burst.
Routine SceneManagerUnderWaterColourMatching::letBubblesRise() {
    while (true) {
        copyAt(objectTemplate("core/effects/soap_bubble"), {randomFloat(-5.5f, 5.5f), -3.5f});
        co_await seconds(0.8f);
    }
}

Routine SceneManagerUnderWaterColourMatching::sayColours() {
    play(fishOf(selectedColour.at(0))->colourWord);
    co_await seconds(0.9f);
    play(fishOf(selectedColour.at(1))->colourWord);
}

/// None that the boats have just had.
void SceneManagerUnderWaterColourMatching::newColours() {
    auto before = std::exchange(selectedColour, {});
    auto isIn = [](auto& colours, auto& one) { return std::ranges::find(colours, one) != colours.end(); };
    while (static_cast<int>(selectedColour.size()) < playerCount) {
        auto drawn = randomOf(allColour);
        if (!isIn(before, drawn) && !isIn(selectedColour, drawn)) selectedColour.push_back(drawn);
    }
    paint(character1, selectedColour.at(0));
    paint(character2, selectedColour.at(1));
}

void SceneManagerUnderWaterColourMatching::paint(Ref<Character> character, const Colour& colour) {
    for (auto& part : character->colouredObjects) part->colour = colour;
    character->get<DivingBoat>()->colour = colour;
}

void SceneManagerUnderWaterColourMatching::resetFishes(Ref<Object> container) {
    dragFishList.clear();
    shuffle(allFishes);
    for (int i = 0; i < 2; i++) dragFishList.push_back(copy(fishOf(selectedColour.at(i)), container));
    while (dragFishList.size() < fishPos.size()) {
        auto any = randomOf(allFishes);
        dragFishList.push_back(copy(any, container));
        if (isWanted(any->colour)) dragCount++;
    }
    shuffle(dragFishList);
    for (size_t i = 0; i < fishPos.size(); i++) {
        dragFishList[i]->object().setLocalPosition(fishPos[i]);
        if (areBetweenBoats()) riseInBubble(dragFishList[i], static_cast<int>(i));
        if (container == fishContainer3) dragFishList[i]->hide();  // the whale has them
    }
}

/// From below, once the boats have made room, and before they arrive.
void SceneManagerUnderWaterColourMatching::riseInBubble(Ref<Fish> fish, int number) {
    constexpr float below = 9, boatsMakeRoom = 1.9f, apart = 0.05f;
    Vec2 place = fishPosBetween.at(number);
    fish->wrapInBubble();
    fish->object().setLocalPosition(place - Vec2{0, below});
    moveLocal(fish, place, 0.8f).after(boatsMakeRoom + apart * static_cast<float>(number));
}

Ref<Fish> SceneManagerUnderWaterColourMatching::fishOf(const Colour& colour) const {
    return *std::ranges::find_if(allFishes, [&](auto& one) { return one->colour == colour; });
}

Routine SceneManagerUnderWaterColourMatching::travel(float to) {
    constexpr float gliding = 2.5f;
    play(bubbleSound);
    moveLocal(farScenery, {to * farShare, farScenery->localPosition().y}, gliding);
    co_await moveLocal(bg, {to, bg->localPosition().y}, gliding);
    if (to == thirdShoal) co_await comeOutOfWhale();
    co_await until([this] { return std::ranges::none_of(dragFishList, [](auto& fish) { return motion::isAnyRunning(fish); }); });
    for (auto& fish : dragFishList) fish->settleHere();
    showHint(*std::ranges::find_if(dragFishList, [&](auto& one) { return one->colour == selectedColour.at(0); }), character1);
}

/// It blows them out, one after the other.
Routine SceneManagerUnderWaterColourMatching::comeOutOfWhale() {
    constexpr float apart = 0.12f, flying = 0.7f;
    constexpr Vec2 blowhole{-0.3f, 3};
    whale->get<Animator>()->play("hop");
    play(AudioClip("splash"));
    copyAt(objectTemplate("core/effects/splash"), whale->position() + blowhole);
    for (auto& fish : dragFishList) {
        Vec2 place = fish->position();
        fish->show();
        fish->setPosition(whale->position() + blowhole);
        fish->object().setLocalScale(0.2f);
        scaleTo(fish, 1, flying);
        jump(fish, place, 1.2f, 1, flying);
        play(AudioClip("pop"), {.overlaps = true});
        co_await seconds(apart);
    }
    Vec2 aside{std::max(mainCamera()->view().max.x - 1.8f, 7.8f), whale->position().y};
    co_await move(whale, aside, flying).ease(Ease::sineInOut);  // its face stays free
}

HelpingHand::Move SceneManagerUnderWaterColourMatching::nextMove() {
    for (auto& fish : dragFishList)
        if (fish && !fish->isDropped && fish->get<Collider>()->isWorking())
            for (auto& friendly : {character1, character2})
                if (friendly->get<DivingBoat>()->colour == fish->colour) return {fish, friendly};
    return giant->nextMove();
}

void SceneManagerUnderWaterColourMatching::onDragComplete() {
    if (!countDrop(dragCount)) return;
    play(yaySound);
    for (auto& fish : dragFishList) fish->get<Collider>()->setOn(false);
    character1->animator->playFrom("underwater_correct", 1);
    character2->animator->play("underwater_correct");
    dragCount = 2;
    Journey::getAllOn(static_cast<float>(roundCount) / static_cast<float>(gameRound));
    if (roundCount == 1)
        run(travelOn(fishContainer2, secondShoal));
    else if (roundCount == 2)
        run(travelOn(fishContainer3, thirdShoal));
    else
        run(celebrate());
}

/// The fish leave the boats, which take on the next two colours.
Routine SceneManagerUnderWaterColourMatching::travelOn(Ref<Object> next, float to) {
    constexpr float untilBoatsAreEmpty = 0.5f;
    co_await seconds(untilSomersaultEnds);
    swimAhead();
    co_await seconds(untilBoatsAreEmpty);
    newColours();
    resetFishes(next);
    takePlaces();
    for (auto& boat : {character1, character2}) copyAt(objectTemplate("core/effects/splash"), boat->position());
    run(sayColours());
    run(travel(to));
}

/// In the second sea they have the shoal between them.
void SceneManagerUnderWaterColourMatching::takePlaces() {
    constexpr float swimming = 2;
    constexpr float deep = -1, toEdge = 2.6f, nearest = 4.5f, farthest = 6.2f;
    Vec2 right{std::clamp(mainCamera()->view().max.x - toEdge, nearest, farthest), deep}, left{-right.x, deep};
    move(character1, areBetweenBoats() ? left : upperPlace, swimming).ease(Ease::sineInOut);
    move(character2, areBetweenBoats() ? right : lowerPlace, swimming).ease(Ease::sineInOut);
    auto boat = character2->get<DivingBoat>();
    boat->defaultScale = {areBetweenBoats() ? -std::abs(boat->defaultScale.x) : std::abs(boat->defaultScale.x),
                          boat->defaultScale.y};
    character2->object().setLocalScale(boat->defaultScale);
}

/// One after the other, and each at a height of its own.
void SceneManagerUnderWaterColourMatching::swimAhead() {
    constexpr float outOfSight = 16, highest = 2.8f, deepest = -2.8f, apart = 0.1f, size = 0.8f;
    std::ranges::stable_partition(dragFishList, [](auto& fish) { return fish->isDropped; });  // those on board go first
    float number = 0;
    for (auto& fish : dragFishList) {
        fish->get<Collider>()->setOn(false);
        fish->object().setParent(nullptr);
        if (fish->isDropped) fish->setLayerOrder(inFrontOfGlass);
        fish->isDropped = true;  // it may just have come home and be held again, and the boats get other colours
        fish->burstBubble();
        scaleTo(fish, size, 0.5f).after(apart * number);
        float height = mix(highest, deepest, number / static_cast<float>(dragFishList.size() - 1));
        move(fish, {outOfSight, height}, 1.3f).after(apart * number++).ease(Ease::quadIn).then([fish] { fish->hide(); });
        ahead.push_back(fish);
    }
}

/// All whom they have met come back. The child calls one colour after another, until they are one huge fish, and steers it.
Routine SceneManagerUnderWaterColourMatching::celebrate() {
    constexpr float asRiders = 0.5f, swimming = 1.2f, untilTheyAreGone = 0.9f;
    constexpr Vec2 saddles[] = {{-1, 2.75f}, {1.2f, 2.7f}};
    co_await seconds(untilSomersaultEnds);
    swimAhead();
    co_await seconds(untilTheyAreGone);
    particle->show();
    giant->show();
    giant->object().setLocalScale(0.3f);
    scaleTo(giant, 1, swimming).ease(Ease::backOut);
    play(bubbleSound, {.overlaps = true});
    for (auto& boat : {character1, character2}) {
        boat->get<DivingBoat>()->defaultScale = {-asRiders, asRiders};
        scaleTo(boat, Vec2{-asRiders, asRiders}, swimming);
        move(boat, giant->position() + saddles[boat == character1 ? 0 : 1], swimming);
        shiftOrder(boat, inFrontOfGlass);
    }
    co_await seconds(swimming);
    for (auto& boat : {character1, character2}) boat->object().setParent(giant);
    comeBack();
    co_await seconds(1);
    std::vector<Ref<Object>> waiting(ahead.begin(), ahead.end());
    std::function<void(Ref<Object>)> join = [this](Ref<Object> fish) { joinGiant(fish->get<Fish>()); };
    auto joining = run(get<TouchEach>()->go(waiting, join));
    co_await joining;
    co_await seconds(1);
    co_await steerGiant();
    gameOver();
}

/// Little ones are caught in bubbles all around. It sets them free, and they swim along.
Routine SceneManagerUnderWaterColourMatching::steerGiant() {
    constexpr float asGiant = 0.74f, little = 0.7f, toEdge = 1.7f, joy = 1.6f;
    constexpr Vec2 places[] = {{-1, 1.2f}, {1, 2.4f}, {1, -2.6f}, {-0.1f, -2.9f}, {-1, -2.4f}};
    Vec2 beside{mainCamera()->view().size().x / 2 - toEdge, 1};
    scaleTo(giant, asGiant, 0.6f);
    play(yaySound);
    std::vector<Ref<Object>> caught;
    for (size_t i = 0; i < std::size(places); i++) {
        auto fish = copy(fishOf(allColour.at(i % allColour.size())), nullptr);
        fish->object().setPosition(places[i] * beside);
        fish->wrapInBubble();
        fish->object().setLocalScale(0);
        scaleTo(fish, little, 0.5f).after(0.1f * static_cast<float>(i)).ease(Ease::backOut);
        caught.push_back(fish);
    }
    std::function<void(Ref<Object>)> free = [this](Ref<Object> fish) { setFree(fish->get<Fish>()); };
    auto steering = run(giant->catchAll(caught, free));
    co_await steering;
    play(yaySound, {.overlaps = true});
    for (auto& boat : {character1, character2}) boat->animator->play("underwater_correct");
    copyAt(objectTemplate("core/effects/confetti"), {0, 3});
    jump(giant, {0, -0.4f}, 0.5f, 2, joy);
    co_await seconds(joy);
}

void SceneManagerUnderWaterColourMatching::setFree(Ref<Fish> fish) {
    constexpr float behind = 7.2f, apart = 1.25f, catchingUp = 0.8f;
    fish->burstBubble();
    play(fish->colourWord, {.overlaps = true});
    fish->object().setParent(giant);
    auto number = static_cast<float>(giant->left().size());
    moveLocal(fish, {behind, (number - 2) * apart}, catchingUp);
    punchScale(giant, {0.06f, 0.08f}, 0.5f);
}

/// A small shoal of each colour, around the giant.
void SceneManagerUnderWaterColourMatching::comeBack() {
    constexpr float asFish = 0.5f, comesFrom = 14, widest = 6.8f;
    constexpr Vec2 shoals[] = {{-1, 0.45f}, {1, 1}, {-1, -1}, {1, -1}, {0, -1.15f}}, apart{1.5f, 1.15f}, toEdge{1.8f, 1.4f};
    Rect view = mainCamera()->view();
    Vec2 beside = view.size() / 2 - toEdge;
    beside.x = std::min(beside.x, widest);
    std::vector<Ref<Fish>> all;
    for (size_t band = 0; band < allColour.size(); band++)
        for (int number = 0; number < inBand; number++) {
            auto met = std::ranges::find(ahead, allColour[band], [](auto& fish) { return fish->colour; });
            auto fish = met == ahead.end() ? copy(fishOf(allColour[band]), nullptr)->get<Fish>() : *met;
            if (met != ahead.end()) ahead.erase(met);
            fish->isDropped = true;  // it is touched, and not carried
            Vec2 inShoal{static_cast<float>(number % 2) - 0.5f, 0.5f - static_cast<float>(number / 2)};
            if (band + 1 == allColour.size()) inShoal = {static_cast<float>(number) - 1.5f, 0};  // below the giant
            Vec2 place = view.middle() + shoals[band % std::size(shoals)] * beside + inShoal * apart;
            fish->show();
            fish->object().setLocalScale(asFish);
            fish->setPosition({place.x < 0 ? -comesFrom : comesFrom, place.y});
            move(fish, place, 0.9f).ease(Ease::quadOut);
            all.push_back(fish);
        }
    ahead = all;
}

/// The others of its colour follow.
void SceneManagerUnderWaterColourMatching::joinGiant(Ref<Fish> fish) {
    constexpr float apart = 0.08f;
    auto number = static_cast<int>(std::ranges::find(ahead, fish) - ahead.begin());
    playApart(fish->colourWord, 1);
    fish->object().setParent(giant);
    moveLocal(fish, placeInGiant(number / inBand, number % inBand), 0.7f).ease(Ease::sineInOut);
    bands.at(static_cast<size_t>(number / inBand))->show();
    auto touchEach = get<TouchEach>();
    for (auto& other : touchEach->waiting())
        if (other->get<Fish>()->colour == fish->colour) {
            after(apart, [touchEach, other] { touchEach->touch(other); });
            return;
        }
    playApart(yaySound, 0.6f);
    punchScale(giant, {0.06f, 0.08f}, 0.5f);
}

std::string SceneManagerUnderWaterColourMatching::mistakeInScene() const {
    if (static_cast<int>(allColour.size()) < 2 * playerCount) return "there are too few colours for new ones in each sea";
    for (auto& colour : allColour)
        if (std::ranges::none_of(allFishes, [&](auto& one) { return one->colour == colour; })) return "each colour needs a fish";
    return "";
}

}  // namespace underwater_colours
