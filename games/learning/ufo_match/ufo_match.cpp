#include "games/learning/ufo_match/ufo_match.h"

#include "core/drag/joins_in.h"
#include "core/game_frame/touch_each.h"
#include "core/helpers/draw.h"
#include "core/motion/journey.h"
#include "core/motion/steered_row.h"
#include "core/sound_manager/sound_manager.h"

namespace ufo_match {

namespace {
constexpr float doorShut = 0.2f, doorOpen = 0.5f;
constexpr int stages = 7, plateStage = 2, flagStage = 3, candyStage = 5;
constexpr int flights[] = {2, 5};  ///< before these stages they fly to another planet
constexpr int doors = 2;           ///< among what is painted in the shade; patterns follow
}  // namespace

// ---- UFOs

void Ufo::setUpColour(const Paint& paint) {
    for (auto& part : spriteRenderer) part->colour = paint.colour;
    for (size_t i = 0; i < spriteRendererForDarkColour.size(); i++) {
        spriteRendererForDarkColour[i]->colour = paint.shade;
        if (i >= doors) spriteRendererForDarkColour[i]->picture = paint.pattern;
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
        play(SceneManagerUfoColourPatternMatch::instance->spaceshipOpenSound, {.overlaps = true});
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
    if (alienAnimator) alienAnimator->play(state);
}

// ---- What they need

void UfoItem::paint(const Paint& paint) {
    colour = paint.colour;
    colourWord = paint.word;
    for (auto& part : spriteRenderer) part->colour = paint.colour;
    for (auto& part : spriteRendererForDarkColour) {
        part->colour = paint.shade;
        part->picture = paint.pattern;
    }
}

void UfoItem::showOnlySign(const Colour& ground, const Colour& sign) {
    for (auto& part : spriteRenderer) part->colour = ground;
    for (auto& part : spriteRendererForDarkColour) part->colour = sign;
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
    ufo->dragItemRef = this;
    ufo->dropComplete();
    if (isCandy) ufo->get<Animator>()->play("feast");
    if (bubble) bubble->hide();
    after(0.5f, &UfoItem::onCompleteDrag);
    if (isAlien) return sitDown(ufo);
    if (isSuitcase) return stow(ufo);
    ufo->playAlienAnimation(isCandy ? "eating" : "happy");
    hide();
}

void UfoItem::sitDown(Ref<Ufo> ufo) {
    object().setParent(ufo);
    scaleTo(this, 0.8f, 0.3f);
    moveLocal(this, ufo->alienPos, 0.3f);
    get<Box>()->remove();
    auto alien = object().child(0);
    alien->get<Box>()->setOn(true);  // it giggles when it is tapped
    ufo->alienAnimator = alien->get<Animator>();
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

void UfoItem::onCompleteDrag() { SceneManagerUfoColourPatternMatch::instance->dropComplete(); }

// ---- The game

void SceneManagerUfoColourPatternMatch::started() {
    enterWithMusic();
    for (int i = 0; i < gameElementCountOfEachRound; i++) {
        uniqueRandomNumber(selectedColourIndex, allColour.size());
        uniqueRandomNumber(selectedPatternIndex, allPatternSprites.size());
        allDropItems.at(i)->setUpColour(paintOf(i));
    }
    run(setUp(0));
}

int SceneManagerUfoColourPatternMatch::uniqueRandomNumber(std::vector<int>& taken, size_t length) {
    int drawn = drawOther(static_cast<int>(length), taken);
    taken.push_back(drawn);
    return drawn;
}

Paint SceneManagerUfoColourPatternMatch::paintOf(int ufo) const {
    int colour = selectedColourIndex.at(ufo);
    return {allColour.at(colour), allColourShadow.at(colour), allPatternSprites.at(selectedPatternIndex.at(ufo)),
            colourWords.at(colour)};
}

auto SceneManagerUfoColourPatternMatch::selectedAliens() -> Items {
    Items aliens;
    for (int i : selectedColourIndex) {
        auto place = flagDrag.at(aliens.size())->object().localPosition();  // where later the flags come from
        aliens.emplace_back(alienDrag.at(i))->object().setLocalPosition(place);
    }
    return aliens;
}

auto SceneManagerUfoColourPatternMatch::itemsOf(int stage) -> Items {
    switch (stage) {
        case 0:
            return lowerPartUfoDrag;
        case 1:
            return selectedAliens();
        case plateStage:
            return patternPlateDrag;
        case flagStage:
            return flagDrag;
        case 4:
            return suitcaseDrag;
        case candyStage:
            return candyDrag;
        default:
            return spaceshipStandDrag;
    }
}

/// Each flies on by one place, and the last one round the planet, so that no colour stays where it was.
void SceneManagerUfoColourPatternMatch::changePlaces(float height) {
    constexpr float arc = 0.8f, flight = 0.9f, outOfSight = 13.5f;
    play(spaceshipOpenSound, {.overlaps = true});
    auto across = [](auto& ufo) { return ufo->position().x; };
    float first = across(*std::ranges::min_element(allDropItems, {}, across));
    float last = across(*std::ranges::max_element(allDropItems, {}, across));
    for (size_t i = 0; i < allDropItems.size(); i++) {
        auto ufo = allDropItems[i];
        ufo->get<Animator>()->play("loop");
        if (ufo->position().x < last)
            jump(ufo, {allDropItems[(i + 1) % allDropItems.size()]->position().x, height}, arc, 1, flight);
        else
            move(ufo, {outOfSight, hovering}, flight / 2).ease(Ease::quadIn).then([this, ufo, first, height] {
                ufo->setPosition({-outOfSight, hovering});
                move(ufo, Vec2{first, height}, flight / 2).ease(Ease::quadOut);
            });
    }
}

/// The finger leads them through the sky, side by side, to all that floats there.
Routine SceneManagerUfoColourPatternMatch::flyOn(Ref<Object> things) {
    constexpr float faraway = 0.72f;
    things->show();
    std::vector<Ref<Object>> left;
    for (auto& thing : things->children()) {
        left.push_back(thing);
        thing->setLocalScale(0);
        scaleTo(thing, 1, 0.3f).ease(Ease::backOut);
    }
    for (auto& ufo : allDropItems) {
        scaleTo(ufo, faraway, 0.4f);
        ufo->get<Animator>()->play("float");
    }
    std::vector<Ref<Object>> row(allDropItems.begin(), allDropItems.end());
    std::ranges::sort(row, std::greater(), [](auto& ufo) { return ufo->position().x; });
    leader = steerRow(row, 2.8f);
    help->hurry();
    std::function<void(Ref<Object>)> caught = [this](Ref<Object> thing) {
        play(balloonPopSound, {.overlaps = true});
        copyAt(objectTemplate("core/effects/right_move"), thing->position());
        thing->destroy();
        for (auto& ufo : allDropItems) ufo->playAlienAnimation("happy");
    };
    auto flight = leader->catchAll(left, caught);
    co_await flight;
    leader->remove();
}

void SceneManagerUfoColourPatternMatch::landAll(float height) {
    constexpr float apart = 4.3f, size = 0.94f;
    play(spaceshipOpenSound, {.overlaps = true});
    auto row = allDropItems;
    auto first = std::ranges::min_element(row, {}, [](auto& ufo) { return ufo->position().x; });
    std::ranges::rotate(row, first);  // they always follow one another
    for (size_t i = 0; i < row.size(); i++) {
        scaleTo(row[i], size, 0.8f);
        move(row[i], {apart * (static_cast<float>(i) - 1), height}, 0.8f).ease(Ease::sineInOut);
    }
}

Routine SceneManagerUfoColourPatternMatch::setUp(int stage) {
    Items items = itemsOf(stage);
    for (int i = 0; i < gameElementCountOfEachRound; i++) {
        items.at(i)->paint(paintOf(i));
        if (stage == plateStage || stage == flagStage || stage == candyStage) items[i]->showOnlySign(unpainted, signColour);
    }
    swapPlaces(items, gameElementCountOfEachRound);
    if (stage > 0) {
        co_await seconds(0.4f);
        float height = items[0]->position().y > 0 ? parked : hovering;
        auto flight = std::ranges::find(flights, stage);
        if (flight == std::end(flights)) {
            changePlaces(height);
        } else {
            co_await flyOn(treats.at(flight - flights));
            landAll(height);
        }
        co_await seconds(0.9f);
    }
    co_await popIn({items.begin(), items.end()}, balloonPopSound);
    if (stage == 0) showHint(items.back(), allDropItems.back());
}

HelpingHand::Move SceneManagerUfoColourPatternMatch::nextMove() {
    if (leader) return leader->nextMove();
    for (auto& item : findAll<UfoItem>())
        for (auto& ufo : allDropItems)
            if (!item->isDropped && item->get<Box>() && item->get<Box>()->isWorking() && item->colour == ufo->colour())
                return {item, ufo};
    return {};
}

void SceneManagerUfoColourPatternMatch::dropComplete() {
    if (!countDrop(gameElementCountOfEachRound)) return;
    get<Journey>()->getOn(static_cast<float>(roundCount) / stages);
    if (roundCount < stages)
        run(setUp(roundCount));
    else
        run(goOnHoliday());
}

/// Off they are to the beach, and draw the friends along who stood too near. There the child lets out one after another.
Routine SceneManagerUfoColourPatternMatch::goOnHoliday() {
    constexpr float untilGone = 0.9f, above = 9, apart = 0.35f, landed = 0.6f, faraway = 0.78f;
    co_await seconds(0.4f);
    for (auto& friendly : findAll<JoinsIn>()) {
        friendly->get<Animator>()->play("scared");
        turnBy(friendly, 360, untilGone);
        moveBy(friendly, {0, 2 * above}, untilGone).ease(Ease::quadIn);
    }
    play(spaceshipOpenSound, {.overlaps = true});
    co_await seconds(untilGone);
    JoinsIn::call();
    co_await seconds(0.5f);  // they come down before the UFOs are in their way
    auto farthestFirst = allDropItems;
    std::ranges::sort(farthestFirst, std::greater(), [](auto& ufo) { return ufo->position().y; });
    for (auto& ufo : farthestFirst) {
        motion::stopAll(ufo);
        Vec2 place{ufo->object().localPosition().x, landed};
        ufo->lightBeam->setLocalScale({1, 0});
        ufo->object().setLocalPosition({place.x, above});
        ufo->object().setLocalScale(faraway);
        ufo->get<Box>()->setOn(true);
        ufo->alienAnimator->get<Box>()->setOn(false);  // a tap on it is for the UFO
        play(spaceshipOpenSound, {.overlaps = true});
        moveLocal(ufo, place, 0.9f).ease(Ease::bounceOut);
        co_await seconds(apart);
        if (crab) wakeCrab();
    }
    co_await seconds(0.5f);
    std::function<void(Ref<Object>)> open = [this](Ref<Object> ufo) {
        unpack(ufo->get<Ufo>());
        getOut(ufo->get<Ufo>());
    };
    auto opening = run(get<TouchEach>()->go({allDropItems.begin(), allDropItems.end()}, open));
    co_await opening;
    co_await seconds(2.4f);
    gameOver();
}

/// Who has slept where the UFOs land runs aside.
void SceneManagerUfoColourPatternMatch::wakeCrab() {
    constexpr Vec2 aside{-6, -4.3f};
    play(balloonPopSound, {.overlaps = true});
    jump(std::exchange(crab, nullptr), aside, 0.7f, 5, 1.1f);
}

/// In the finest glasses.
void SceneManagerUfoColourPatternMatch::getOut(Ref<Ufo> ufo) {
    constexpr float onSand = -2.6f, overHeads = 0.75f;
    constexpr int inFront = 200;
    auto figure = ufo->alienAnimator;
    auto alien = figure->object().parent();
    copy(sunglasses.at(std::ranges::find(allDropItems, ufo) - allDropItems.begin()), figure);
    alien->setParent(nullptr);
    shiftOrder(alien, inFront);
    figure->get<Box>()->setOn(true);
    figure->play("happy");
    scaleTo(alien, 1.1f, 0.7f);
    moveBy(ufo, {0, overHeads}, 0.7f).after(0.35f);
    ufo->lightBeam->get<Sprite>()->colour = ufo->colour();
    jump(alien, {ufo->position().x, onSand}, 2, 1, 0.7f).then([this, figure, ufo] {
        figure->play("dance");
        ufo->get<Animator>()->play("party");
        scaleTo(ufo->lightBeam, {1.3f, 3}, 0.4f);
    });
}

void SceneManagerUfoColourPatternMatch::unpack(Ref<Ufo> ufo) {
    constexpr Vec2 besideAlien{1.15f, -3.65f};
    auto suitcase = *std::ranges::find(suitcaseDrag, ufo->colour(), [](auto& one) { return one->colour; });
    ufo->openDoor();
    suitcase->setPosition(ufo->position() - Vec2{0, 1.3f});
    suitcase->show();
    scaleTo(suitcase, 0.6f, 0.4f);
    jump(suitcase, {ufo->position().x + besideAlien.x, besideAlien.y}, 0.8f, 2, 0.7f);
    play(balloonPopSound, {.overlaps = true});
}

std::string SceneManagerUfoColourPatternMatch::mistakeInScene() const {
    if (allColourShadow.size() != allColour.size() || colourWords.size() != allColour.size() ||
        alienDrag.size() != allColour.size())
        return "each colour needs a shadow, a word and an alien";
    if (treats.size() != std::size(flights)) return "each flight needs something to catch";
    size_t needed = gameElementCountOfEachRound;
    if (sunglasses.size() < needed) return "somebody goes to the beach without sunglasses";
    return std::min(allColour.size(), allPatternSprites.size()) < needed ? "there are fewer colours or patterns than UFOs" : "";
}

}  // namespace ufo_match
