#include "games/matching/dress_sort/dress_sort.h"

#include <numbers>

#include "core/drag/onlooker.h"
#include "core/game_frame/closing_circle.h"
#include "core/motion/journey.h"
#include "core/sound_manager/sound_manager.h"
#include "core/sound_manager/sparing.h"
#include "engine/camera.h"
#include "engine/figure.h"
#include "engine/touch.h"

namespace dress_sort {

constexpr Colour white{1, 1, 1};
constexpr int steps = 6;  // each dress needs so many things

// ---- Tools and trimmings

void SewingItem::released() {
    if (isLetGo())
        if (auto dress = firstUnder<Dress>([&](auto& one) { return one.colour == spriteRenderer()->colour; })) {
            accept();
            dress->dragItemRef = this;
            dress->dropComplete();
            SceneManagerDressSortByColour::instance->dropComplete();
        }
    Drag::released();
}

void LedTool::begin(std::function<void()> whenDone) {
    onDone = std::move(whenDone);
    tool->show();
    get<Collider>()->setOn(true);
}

void LedTool::dragged() {
    if (!isInWork()) return;
    float before = done;
    follow(object().world().inverse()(touchingFinger().position()));
    if (done == before) return;
    playApart(sound, soundEvery);
    if (done < 1) return;
    get<Collider>()->setOn(false);
    tool->hide();
    onDone();
}

Vec2 Shears::at(float point) const {
    auto before = std::min(static_cast<size_t>(point), way.size() - 2);
    return mix(way[before], way[before + 1], point - static_cast<float>(before));
}

Vec2 Shears::next() const {
    constexpr float further = 4;
    return at(std::min(done * goal() + further, goal()));
}

/// The share of a whole turn, with the clock.
static float roundFromTop(Vec2 place) {
    float turn = std::atan2(place.x, place.y) / (2 * std::numbers::pi_v<float>);
    return turn < 0 ? turn + 1 : turn;
}

void Shears::follow(Vec2 finger) {
    constexpr float pace = 0.22f, lookout = 5, step = 0.25f, turning = 0.2f;  // in points of the way
    float now = done * goal(), nearest = now;
    for (float point = now; point <= std::min(now + lookout, goal()); point += step)
        if (distance(at(point), finger) < distance(at(nearest), finger)) nearest = point;
    if (nearest > goal() - step) nearest = goal();
    now = std::min(now + pace, nearest);
    done = now / goal();
    cut->fill = done < 1 ? std::max(cut->fill, roundFromTop(at(now))) : 1;
    Vec2 heading = at(std::min(now + 0.7f, goal())) - at(std::max(now - 0.3f, 0.f));
    float wanted = heading.angle() - 90, turn = tool->localTurn();
    tool->setLocalTurn(turn + std::remainder(wanted - turn, 360.f) * turning);
    tool->setLocalPosition(at(now));
}

/// From side to side, and down.
Vec2 Iron::next() const {
    constexpr float side = 1.1f, top = 1.2f, bottom = -1.8f;
    return {tool->localPosition().x > 0 ? -side : side, mix(top, bottom, done)};
}

void Iron::follow(Vec2 finger) {
    constexpr float pace = 0.2f, wholeWay = 13;
    constexpr Rect cloth{{-1.2f, -2}, {1.2f, 1.5f}};
    Vec2 from = tool->localPosition(), to = towards(from, cloth.nearest(finger), pace);
    tool->setLocalPosition(to);
    done = std::min(done + distance(from, to) / wholeWay, 1.f);
    for (auto& crease : creases) crease->colour.a = 1 - done;
}

// ---- Dresses

void Dress::follow(const SewingPattern& pattern) {
    enum { gown, fabric, left, right };
    constexpr int pocket = 2;
    constexpr float pocketSize = 0.45f;
    spriteRendererList.at(gown)->picture = pattern.cloth;
    spriteRendererList.at(left)->picture = spriteRendererList.at(right)->picture = pattern.rest;
    white->picture = pattern.white;
    line->picture = pattern.line;
    shape->picture = pattern.cloth;
    enableObjects.at(pocket)->object().setLocalPosition(pattern.pocket);
    enableObjects.at(pocket)->object().setLocalScale(pocketSize);
    for (auto& crease : steamingShapes) crease->picture = pattern.creases;
    auto& blades = *shears->get<Shears>();
    blades.cut->picture = pattern.cut;
    blades.way = pattern.way;
}

void Dress::setupChildObjects() {
    for (auto& part : spriteRendererList) part->colour = colour;
    for (auto& trimming : enableObjects) trimming->colour = colour;
}

void Dress::dropComplete() {
    Drop::dropComplete();
    auto& game = *SceneManagerDressSortByColour::instance;
    auto item = dragItemRef->get<SewingItem>();
    switch (dropCount++) {
        case 0:
            item->hide();
            shears->begin([this] { fallOutOfCloth(); });
            break;
        case 1:
        case 2:
            enableObjects[enableObjectCount]->object().child(0)->get<Sprite>()->picture =
                game.allButtonShadowSprite.at(item->buttonId);
            playAnimation(item);
            break;
        case 3:
            playAnimation(item);
            break;
        case 4:
            item->hide();
            iron->begin([this] {
                copyAt(objectTemplate("core/effects/success"), position());
                SceneManagerDressSortByColour::instance->admire(*this);
            });
            break;
        case 5:
            item->hide();
            riseOnHanger();
            break;
    }
}

void Dress::playAnimation(Ref<SewingItem> item) {
    auto place = enableObjects[enableObjectCount++];
    place->picture = item->spriteRenderer()->picture;
    scaleTo(item, place->object().localScale(), 1);
    move(item, place->position(), 1).then([this, place, item] {
        place->show();
        item->hide();
        SceneManagerDressSortByColour::instance->admire(*this);
    });
}

Ref<LedTool> Dress::toolInWork() const {
    for (auto& tool : {shears, iron})
        if (tool->isInWork()) return tool;
    return nullptr;
}

void Dress::fallOutOfCloth() {
    constexpr float falling = 0.8f;
    dressCuttingAnimator->play("falls_off");
    punchScale(this, {0.12f, 0.12f}, 0.6f);
    copyAt(objectTemplate("core/effects/success"), position());
    for (auto& crease : steamingShapes) {
        crease->colour = colour.faded(0);
        fade(crease, 1, 1);
    }
    after(falling, [this] { dressCuttingObject->hide(); });
}

void Dress::riseOnHanger() {
    Ref<Object> hanger = enableObjects[++enableObjectCount];
    hanger->setLocalScale(0);
    hanger->show();
    moveBy(hanger, {0, 2.2f}, 1);
    scaleTo(hanger, 1, 1);
}

// ---- The game

void SceneManagerDressSortByColour::started() {
    enterWithMusic();
    newColour();
    newColour();
    setupDress();
    setupScissor();
}

void SceneManagerDressSortByColour::newColour() {
    Colour drawn = white;  // which is no colour for a dress
    while (drawn == white) {
        auto at = allColour.begin() + randomInt(0, static_cast<int>(allColour.size()));
        drawn = *at;
        auto index = at - allColour.begin();
        wearers.push_back((wearers.empty() ? firstWearers : secondWearers).at(index));
        wearers.back()->show();
        for (auto* all : {&firstWearers, &secondWearers}) all->erase(all->begin() + index);
        allColour.erase(at);
    }
    selectedColour.push_back(drawn);
}

void SceneManagerDressSortByColour::setupDress() {
    dropItems.back()->follow(overall);
    for (size_t i = 0; i < dropItems.size(); i++) {
        dropItems[i]->colour = selectedColour.at(i);
        dropItems[i]->setupChildObjects();
    }
}

// One item for each dress, and two of other colours.
void SceneManagerDressSortByColour::dye(const Items& items) {
    for (size_t i = 0; i < items.size(); i++) {
        Colour& colour = items[i]->spriteRenderer()->colour;
        do colour = i < 2 ? selectedColour[i] : randomOf(allColour);
        while (i == 3 && colour == items[2]->spriteRenderer()->colour);
    }
}

void SceneManagerDressSortByColour::dyeTools(const Items& items) {
    dye(items);
    for (auto& item : items) item->object().child(0)->get<Sprite>()->colour = item->spriteRenderer()->colour;
}

Routine SceneManagerDressSortByColour::deal(Items items) {
    swapPlaces(items, static_cast<int>(items.size()));
    co_await seconds(0.3f);
    co_await popIn({items.begin(), items.end()}, balloonPopSound);
}

void SceneManagerDressSortByColour::setupScissor() {
    dyeTools(dragItemsScissor);
    run(deal(dragItemsScissor));
    after(2, &SceneManagerDressSortByColour::activateHand);
}

void SceneManagerDressSortByColour::activateHand() {
    if (roundCount > 0 || dressInWork()) return;  // the child was quicker
    int next = dragItemsScissor[0]->isDropped || !dragItemsScissor[0]->object().isShown() ? 1 : 0;
    showHint(dragItemsScissor[next], dropItems[next]);
}

HelpingHand::Move SceneManagerDressSortByColour::nextMove() {
    for (auto& model : models)
        if (model->nextMove().thing) return model->nextMove();
    if (auto dress = dressInWork()) return {dress->toolInWork()->tool, spot.at(dress->toolInWork()->ahead())};
    for (auto& item : findAll<SewingItem>())
        for (auto& dress : dropItems)
            if (item->get<Collider>()->isWorking() && !item->isDropped && item->spriteRenderer()->colour == dress->colour)
                return {item, dress};
    return {};
}

void SceneManagerDressSortByColour::setupButton() {
    for (size_t i = 0; i < dragItemsButton.size(); i++) {
        auto& button = *dragItemsButton[i];
        button.buttonId = randomInt(0, static_cast<int>(allButtonSprite.size()));
        button.spriteRenderer()->picture = allButtonSprite[button.buttonId];
        button.spriteRenderer()->colour = selectedColour[i % 2];
        button.object().child(0)->get<Sprite>()->picture = allButtonShadowSprite.at(button.buttonId);
    }
    run(deal(dragItemsButton));
}

void SceneManagerDressSortByColour::setupPocket() {
    dye(dragItemsPockets);
    for (auto& pocket : dragItemsPockets) pocket->spriteRenderer()->picture = randomOf(allPocketSprite);
    run(deal(dragItemsPockets));
}

void SceneManagerDressSortByColour::setupIron() {
    dyeTools(dragItemsIron);
    run(deal(dragItemsIron));
}

void SceneManagerDressSortByColour::setupHanger() {
    dyeTools(dragItemsHanger);
    run(deal(dragItemsHanger));
}

void SceneManagerDressSortByColour::dropComplete() {
    onCompleteDrop();
    if (dressInWork() && !working.isRunning()) working = run(workOnDresses());
}

void SceneManagerDressSortByColour::onCompleteDrop() {
    if (!countDrop(static_cast<int>(dropItems.size()))) return;
    if (roundCount == 3) run(changeTray(dragItemsButton, &SceneManagerDressSortByColour::setupPocket));
    if (roundCount == 4) run(changeTray(dragItemsPockets, &SceneManagerDressSortByColour::setupIron));
    if (roundCount == steps) run(showDresses());
}

Ref<Dress> SceneManagerDressSortByColour::dressInWork() const {
    for (auto& dress : dropItems)
        if (dress->toolInWork()) return dress;
    return nullptr;
}

Routine SceneManagerDressSortByColour::workOnDresses() {
    constexpr float admiring = 0.9f;
    while (auto dress = dressInWork()) {
        hideHint();
        help->hurry();
        co_await until([&dress] { return !dress->toolInWork(); });
        co_await seconds(admiring);
    }
    if (dropCount > 0) co_return;  // the other dress still waits for its tool
    if (roundCount == 1) {
        putOnDresses();
        run(changeTray(dragItemsScissor, &SceneManagerDressSortByColour::setupButton));
    }
    if (roundCount == 5) run(changeTray(dragItemsIron, &SceneManagerDressSortByColour::setupHanger));
}

Routine SceneManagerDressSortByColour::changeTray(Items used, void (SceneManagerDressSortByColour::*next)()) {
    constexpr float aside = 8, leaving = 0.5f, coming = 0.3f;
    Vec2 place = tray->position();
    for (auto& item : used) item->isDropped = true;  // what is left goes with the tray
    move(tray, place + Vec2{aside, 0}, leaving).ease(Ease::quadIn);
    co_await seconds(1);  // the last trimming flies to its place
    get<Journey>()->getOn(static_cast<float>(roundCount) / steps);
    used.at(0)->object().parent()->hide();
    (this->*next)();
    move(tray, place, coming);
}

/// The two for whom the dresses are have them on, and the child leads one after the other over the carpet.
Routine SceneManagerDressSortByColour::showDresses() {
    constexpr float change = 0.45f;
    auto circle = circleMaskForGameEndTransition->get<ClosingCircle>();
    co_await seconds(1.1f);
    circle->object().show();
    co_await circle->close(change);
    for (auto& one : workplace) one->hide();
    catwalk->show();
    prepareShow();
    co_await circle->open(change);
    circle->object().hide();
    for (size_t i = 0; i < models.size(); i++) co_await present(i);
    for (float side = 1; auto& one : models) jump(one, {1.1f + std::exchange(side, -1) * 2.3f, one->position().y}, 0.8f, 2, 0.8f);
    co_await seconds(0.9f);
    for (auto& one : models) turnRound(one);
    co_await seconds(1.6f);
    gameOver();
}

constexpr float hem = 2.95f;  // of a dress, above the floor

/// The boards are gone, and both friends stand there in their clothes.
void SceneManagerDressSortByColour::putOnDresses() {
    for (Object* board : boards->children()) scaleTo(board, 0, 0.4f).ease(Ease::backIn);
    for (size_t i = 0; i < models.size(); i++) {
        auto& dress = dropItems[i];
        models[i]->setPosition(dress->position() - Vec2{0, hem});
        models[i]->show();
        wearers[i]->setParent(models[i]);
        dress->object().setParent(models[i]);
        auto legs = models[i]->object().child("Legs")->getBelow<Figure>();
        for (const char* part : {"upper_arm_l", "upper_arm_r", "tail"}) legs->takeOff(part);
        twirl(models[i]);
    }
}

void SceneManagerDressSortByColour::admire(const Dress& dress) {
    for (size_t i = 0; i < models.size(); i++)
        if (&*dropItems[i] == &dress) {
            wearers[i]->get<Animator>()->play("wave");
            jump(models[i], models[i]->position(), 0.25f, 1, 0.4f);
            twirl(models[i]);
        }
}

void SceneManagerDressSortByColour::prepareShow() {
    constexpr int onCatwalk = 12;
    constexpr float size = 0.98f;
    for (size_t i = 0; i < models.size(); i++) {
        dropItems[i]->takeOff();
        motion::stopAll(models[i]);
        shiftOrder(models[i], onCatwalk);
        models[i]->object().setLocalScale(size);
        models[i]->hide();
    }
}

/// From star to star. The first one waits on the right, where the way of the second ends before it.
Routine SceneManagerDressSortByColour::present(size_t which) {
    constexpr float aside = 2.4f, coming = 0.9f, above = 5.4f, apartAtEnd = 4;
    constexpr float leftEnd = 4.2f, rightEnd = 6.3f;  // between the onlookers
    auto model = models.at(which);
    const Rect view = mainCamera()->view();
    const float floor = -4, first = -std::min(view.max.x - aside, leftEnd);
    const float last = std::min(view.max.x - aside, rightEnd) - static_cast<float>(which) * apartAtEnd;
    const float apart = (last - first) / static_cast<float>(stars.size());
    for (size_t i = 0; i < stars.size(); i++) {
        stars[i]->setPosition({last - apart * static_cast<float>(i), floor + above});
        stars[i]->show();
    }
    model->low = Vec2{first, floor} - view.min;
    model->high = view.max - Vec2{last, floor};
    model->setPosition({view.min.x - aside, floor});
    model->show();
    wearers[which]->get<Animator>()->play("wave");
    co_await move(model, {first, floor}, coming);
    help->hurry();
    auto dress = dropItems.at(which);
    layOutCloths(*dress);
    auto shine = [this, model, dress](Ref<Object> star) {
        star->hide();
        printAs(star, dress);
        turnRound(model);
    };
    co_await model->catchAll(stars, shine);
    co_await seconds(0.9f);
}

void SceneManagerDressSortByColour::layOutCloths(const Dress& dress) {
    for (auto& star : stars) {
        star->child("Ground")->get<Sprite>()->colour = dress.colour;
        star->child("Cloth")->get<Sprite>()->picture = prints.at(printed++ % prints.size());
    }
}

void SceneManagerDressSortByColour::printAs(const Ref<Object>& star, const Ref<Dress>& dress) {
    dress->print->picture = star->child("Cloth")->get<Sprite>()->picture;
    dress->print->object().parent()->show();
    copyAt(objectTemplate("core/effects/success"), dress->position());
}

/// It shows the dress from all sides.
void SceneManagerDressSortByColour::twirl(const Ref<Steered>& model) {
    constexpr float thinnest = 0.72f;
    number(0, 360, 0.8f, [model](float turn) {
        if (std::abs(turned({1, 0}, turn).x) > thinnest) model->object().setFlip(0, turn);
    });
}

/// For all who look on.
void SceneManagerDressSortByColour::turnRound(const Ref<Steered>& model) {
    twirl(model);
    copyAt(flowers, {model->position().x, -6});
    play(cheerSound, {.overlaps = true});
    cheerAll();
}

}  // namespace dress_sort
