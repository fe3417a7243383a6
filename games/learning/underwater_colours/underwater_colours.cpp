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
constexpr float friendsPlace = -4.35f;
constexpr float untilSomersaultEnds = 1;
constexpr int inFrontOfGlass = 500;

/// So many places at even distances along the heart behind them.
std::vector<Vec2> heart(size_t count) {
    constexpr int steps = 90;
    constexpr Vec2 dip{0, 1.61f}, tip{0, -3.45f};
    constexpr Vec2 rightHalf[][4] = {{dip, {0.92f, 3.91f}, {4.14f, 3.22f}, {3.68f, 0.69f}},
                                     {{3.68f, 0.69f}, {3.45f, -1.15f}, {1.38f, -2.3f}, tip}};
    std::vector<Vec2> line{dip}, places;
    for (auto& [from, out, in, to] : rightHalf)
        for (int i = 1; i <= steps; i++) {
            float t = static_cast<float>(i) / steps, left = 1 - t;
            line.push_back(from * (left * left * left) + out * (3 * left * left * t) + in * (3 * left * t * t) +
                           to * (t * t * t));
        }
    for (size_t i = line.size() - 1; i-- > 0;) line.push_back({-line[i].x, line[i].y});
    std::vector<float> way{0};
    for (size_t i = 1; i < line.size(); i++) way.push_back(way.back() + distance(line[i - 1], line[i]));
    for (size_t i = 0, at = 0; i < count; i++) {
        while (way[at] < way.back() * static_cast<float>(i) / static_cast<float>(count)) at++;
        places.push_back(line[at]);
    }
    return places;
}

}  // namespace

// ---- Fish

void Fish::settleHere() {
    defaultPosition = position();
    setCollider(true);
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
    move(character1, {friendsPlace, character1->position().y}, 1.6f);
    co_await move(character2, {friendsPlace, character2->position().y}, 2);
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
    for (size_t i = 0; i < fishPos.size(); i++) dragFishList[i]->object().setLocalPosition(fishPos[i]);
}

Ref<Fish> SceneManagerUnderWaterColourMatching::fishOf(const Colour& colour) const {
    return *std::ranges::find_if(allFishes, [&](auto& one) { return one->colour == colour; });
}

Routine SceneManagerUnderWaterColourMatching::travel(float to) {
    play(bubbleSound);
    moveLocal(farScenery, {to * farShare, farScenery->localPosition().y}, 3);
    co_await moveLocal(bg, {to, bg->localPosition().y}, 3);
    for (auto& fish : dragFishList) fish->settleHere();
    showHint(*std::ranges::find_if(dragFishList, [&](auto& one) { return one->colour == selectedColour.at(0); }), character1);
}

HelpingHand::Move SceneManagerUnderWaterColourMatching::nextMove() {
    for (auto& fish : dragFishList)
        if (fish && !fish->isDropped && fish->get<Collider>()->isWorking())
            for (auto& friendly : {character1, character2})
                if (friendly->get<DivingBoat>()->colour == fish->colour) return {fish, friendly};
    return {};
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
    co_await seconds(untilSomersaultEnds);
    swimAhead();
    newColours();
    resetFishes(next);
    for (auto& boat : {character1, character2}) copyAt(objectTemplate("core/effects/splash"), boat->position());
    run(sayColours());
    run(travel(to));
}

void SceneManagerUnderWaterColourMatching::swimAhead() {
    constexpr float outOfSight = 16;
    for (auto& fish : dragFishList) {
        fish->get<Collider>()->setOn(false);
        fish->object().setParent(nullptr);
        if (fish->isDropped) fish->setLayerOrder(inFrontOfGlass);
        fish->isDropped = true;  // it may just have come home and be held again, and the boats get other colours
        scaleTo(fish, 1, 0.5f);
        move(fish, {outOfSight, fish->position().y}, 1.5f).ease(Ease::quadIn).then([fish] { fish->hide(); });
        ahead.push_back(fish);
    }
}

/// All whom they have met come back. The child calls one colour after another into a large heart around the friends, which beats.
Routine SceneManagerUnderWaterColourMatching::celebrate() {
    constexpr float asFriends = 0.66f;
    co_await seconds(untilSomersaultEnds);
    swimAhead();
    particle->show();
    play(bubbleSound, {.loops = true, .overlaps = true});
    for (auto& boat : {character1, character2}) scaleTo(boat, asFriends, 1);
    move(character1, {-1.35f, 0.5f}, 1.6f);
    co_await move(character2, {1.35f, -0.2f}, 1.6f);
    comeBack();
    co_await seconds(1);
    std::vector<Ref<Object>> waiting(ahead.begin(), ahead.end());
    std::function<void(Ref<Object>)> join = [this](Ref<Object> fish) { joinHeart(fish->get<Fish>()); };
    auto joining = run(get<TouchEach>()->go(waiting, join));
    co_await joining;
    co_await seconds(1.5f);
    gameOver();
}

/// A shoal of each colour.
void SceneManagerUnderWaterColourMatching::comeBack() {
    constexpr float asFish = 0.56f, comesFrom = 14, toEdge = 2.1f;
    constexpr Vec2 shoals[] = {{-1, 1.5f}, {1, 2.3f}, {-1, -0.5f}, {1, -1}, {-1, -2.4f}},
                   apart{1.15f, 0.85f};  // on the left and right
    Vec2 beside{mainCamera()->view().size().x / 2 - toEdge, 1};
    constexpr size_t inRow = 3;
    std::ranges::stable_sort(ahead, {},
                             [this](auto& fish) { return std::ranges::find(allColour, fish->colour) - allColour.begin(); });
    for (size_t i = 0, shoal = 0, number = 0; i < ahead.size(); i++, number++) {
        if (i > 0 && ahead[i]->colour != ahead[i - 1]->colour) {
            shoal++;
            number = 0;
        }
        auto fish = ahead[i];
        Vec2 inShoal{static_cast<float>(number % inRow) - 1, 0.5f - static_cast<float>(number / inRow)};
        Vec2 place = shoals[shoal % std::size(shoals)] * beside + inShoal * apart;
        fish->show();
        fish->object().setLocalScale(asFish);
        fish->setPosition({place.x < 0 ? -comesFrom : comesFrom, place.y});
        move(fish, place, 0.9f).ease(Ease::quadOut);
    }
}

/// The others of its colour follow.
void SceneManagerUnderWaterColourMatching::joinHeart(Ref<Fish> fish) {
    constexpr float beat = 0.08f, apart = 0.08f;
    Vec2 place = heart(ahead.size()).at(std::ranges::find(ahead, fish) - ahead.begin());
    playApart(fish->colourWord, 1);
    move(fish, place, 0.7f).then([fish, place] {
        motion::move(fish, place * (1 + beat), 0.45f).ease(Ease::sineInOut).loops(0, Loop::backAndForth);
    });
    auto touchEach = get<TouchEach>();
    for (auto& other : touchEach->waiting())
        if (other->get<Fish>()->colour == fish->colour) {
            after(apart, [touchEach, other] { touchEach->touch(other); });
            return;
        }
    playApart(yaySound, 0.6f);
}

std::string SceneManagerUnderWaterColourMatching::mistakeInScene() const {
    if (static_cast<int>(allColour.size()) < 2 * playerCount) return "there are too few colours for new ones in each sea";
    for (auto& colour : allColour)
        if (std::ranges::none_of(allFishes, [&](auto& one) { return one->colour == colour; })) return "each colour needs a fish";
    return "";
}

}  // namespace underwater_colours
