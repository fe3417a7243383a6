#include "petcare/kitchen/kitchen.h"

#include "core/game_manager/game_manager.h"
#include "core/sound_manager/sound_manager.h"
#include "engine/touch.h"

namespace kitchen {

constexpr int mealsForSmiley = 3, wishesInRound = 6, patience = 4;
constexpr float robotHome = -4.9f, robotAway = -9, tableAway = -14, mouthSize = 1.1f;

namespace {
auto& room() { return *SceneManagerKitchen::instance; }
void backToRest() { room().baby->Play("Baby_All_Through"); }
}  // namespace

void Offer::released() {
    if (!isLetGo() || !room().take(*this)) return Drag::released();
    isDragged = GameManager::instance->isDragged = false;
    copyAt(GameManager::instance->particleEffect, position());
    SoundManager::instance->PlayButtonSound(1);
    setPosition(defaultPosition);
    arrivedHome();
}

// ---- Food

void Food::enabled() {
    setPosition(defaultPosition);
    foodIndex = 0;
    noCount = 0;
    for (auto& hole : bites) hole->hide();
}

void Food::pressed() {
    Tool::pressed();
    sayNo = false;
    canEat = true;
}

void Food::work() {
    if (!canEat) return;
    if (room().isAtMouth(position())) return meetMouth();
    bool isNear = distance(position(), room().baby->get<Figure>()->point("mouth")) < 3 && room().wants(dish);
    if (isNear != room().baby->plays("open")) isNear ? room().baby->Play("open") : backToRest();
}

void Food::meetMouth() {
    canEat = false;
    if (room().wants(dish)) return bite();
    sayNo = true;
    room().baby->Play("Lunchroom_no_try");
}

void Food::bite() {
    room().baby->Play("Lunchroom_Munching");
    for (auto& crumb : room().allFoodCrumbs) crumb->colour.a = 1;
    if (foodIndex < bites.size()) return bites.at(foodIndex++)->show();
    hide();
    room().eaten();
}

void Food::rest() {
    if (room().baby->plays("open")) backToRest();
    if (sayNo && ++noCount >= patience) room().baby->Play("Baby_Crying");
}

void Drink::pressed() {
    if (!room().isHungry) return room().baby->Play("Lunchroom_no_try");
    room().pacifier->hide();
    room().baby->Play(reaction);
    room().after(animLength, [] { room().pacifier->show(); });
    hide();
    room().eaten();
}

void Napkin::work() {
    if (!room().isAtMouth(position())) return;
    if (!room().baby->plays("Lunchroom_CLEANface")) room().baby->Play("Lunchroom_CLEANface");
    for (auto& crumb : room().allFoodCrumbs)
        if (crumb->colour.a == 1) fade(crumb, 0, 1);
}

void Napkin::rest() {
    if (room().baby->plays("Lunchroom_CLEANface")) backToRest();
}

// ---- The work tables

void WorkTable::open() {
    show();
    get<Animator>()->reset();
    for (auto& step : steps) {
        step.thing->get<Collider>()->setOn(false);
        if (step.panel) step.thing->hide();
    }
    float place = object().localPosition().x;
    object().setLocalPosition({tableAway, object().localPosition().y});
    moveLocal(this, {place, object().localPosition().y}, 0.3f);
    begin(0);
}

void WorkTable::begin(size_t next) {
    current = next;
    if (step().panel)
        room().choose(step().panel, current == 0);
    else
        step().thing->get<Collider>()->setOn(true);
}

void WorkTable::put(const Offer& offer) {
    for (auto& sprite : step().pictured) sprite->picture = offer.get<Sprite>()->picture;
    for (auto& visual : step().tinted) visual->colour = offer.colour;
    step().thing->show();
    step().thing->get<Collider>()->setOn(true);
}

void WorkTable::tapped() {
    step().thing->get<Collider>()->setOn(false);
    play(step().sound, {.overlaps = true});
    if (step().state.empty()) return leave();
    get<Animator>()->play(step().state);
    after(step().seconds, [this] { begin(current + 1); });
}

void WorkTable::leave() {
    Vec2 place = object().localPosition();
    room().made(result);
    moveLocal(this, {tableAway, place.y}, 1).then([this, place] {
        hide();
        object().setLocalPosition(place);
    });
}

// ---- The room

void SceneManagerKitchen::started() {
    PetRoom::started();
    baby->dress();
    onPet = copy(onPet, baby);
    allFoodCrumbs = onPet->child("Crumbs")->allBelow<Visual>();
    for (auto& sprite : special) sprite->picture = specialFood.at(GameManager::instance->petCareCharacterId);
    after(0.8f, [this] {
        if (!isWearBib) handForBib->showWay(bibPanel->child(1), baby->object().child("Head"));
    });
}

void SceneManagerKitchen::frame() {
    if (isPointerPressed()) handForBib->hide();
}

bool SceneManagerKitchen::isAtMouth(Vec2 place) const { return distance(place, baby->get<Figure>()->point("mouth")) < mouthSize; }

void SceneManagerKitchen::showPanel(Ref<Object> panel) {
    for (Object* other : buttonPanel->parent()->children()) other->setShown(panel == other);
    if (!panel) return;
    panel->setLocalScale(0.8f);
    scaleTo(panel, 1, 0.3f).ease(Ease::backOut);
}

bool SceneManagerKitchen::take(const Offer& offer) {
    Vec2 place = offer.position();
    if (offer.object().parent() == bibPanel) {
        bool isOnPet = distance(place, baby->get<Figure>()->point("mouth")) < 2;
        if (isOnPet) ChangeBibs(offer);
        return isOnPet;
    }
    bool isOnTable = place.x < buttonPanel->position().x - 2;
    if (!isOnTable || (wish && wish != &offer.object())) return false;
    stopThinking();
    showPanel(nullptr);
    table->put(offer);
    return true;
}

// ---- Bibs

void SceneManagerKitchen::ChangeBibs(const Offer& offer) {
    onPet->child("Bib")->get<Sprite>()->picture = offer.get<Sprite>()->picture;
    onPet->child("Bib")->show();
    baby->Play("Clapping");
    showPanel(buttonPanel);
    if (std::exchange(isWearBib, true)) return;
    RobotMovement(robotHome, "robot_intro2");
    ThoughtFood(1.5f);
}

void SceneManagerKitchen::ToggleBibPanel() {
    SoundManager::instance->PlayButtonSound();
    showPanel(bibPanel->isShown() && isWearBib ? buttonPanel : bibPanel);
}

// ---- What the pet wishes

void SceneManagerKitchen::ThoughtFood(float delay) {
    if (thoughtFoodCount >= wishesInRound) thoughtFoodCount = 0;
    stopThinking();
    stopCalls(&SceneManagerKitchen::FoodFlow);
    after(delay, &SceneManagerKitchen::FoodFlow);
}

/// A dish, milk, a dish, juice, a dish, toast.
void SceneManagerKitchen::FoodFlow() {
    if (isThoughtVisible || table) return;
    int dishes = static_cast<int>(allFoods.size());
    think(buttonPanel->child(thoughtFoodCount % 2 == 0 ? randomInt(0, dishes) : dishes + thoughtFoodCount / 2));
    thoughtFoodCount++;
}

void SceneManagerKitchen::think(Ref<Object> of) {
    wish = of;
    auto picture = of->get<Offer>() ? of->get<Sprite>() : of->child("Dish")->get<Sprite>();
    thoughtFood->picture = picture->picture;
    thoughtCloud->show();
    isThoughtVisible = isHungry = true;
    baby->Play("hungry");
}

void SceneManagerKitchen::stopThinking() {
    thoughtCloud->hide();
    isThoughtVisible = false;
    wish = nullptr;
}

bool SceneManagerKitchen::wants(const Ref<Object>& dish) const {
    return isHungry && (thoughtFoodCount >= wishesInRound || !dish || wish == dish);
}

// ---- The menu

void SceneManagerKitchen::SelectFood(int index) {
    SoundManager::instance->PlayButtonSound();
    forgetThought();
    int dishes = static_cast<int>(allFoods.size());
    if (wish == buttonPanel->child(index)) {
        thoughtCloud->hide();
        isThoughtVisible = false;
        RobotMovement(robotAway, "robot_exit");
    }
    if (index < dishes) return serve(allFoods.at(index));
    serve(nullptr);
    table = tables.at(index - dishes);
    onTable->hide();
    table->open();
}

void SceneManagerKitchen::serve(Ref<Object> food) {
    for (Object* other : allFoods.front()->parent()->children()) other->setShown(food == other);
    if (!food) return;
    food->setLocalScale(0.3f);
    scaleTo(food, 1, 0.3f).ease(Ease::backOut);
}

void SceneManagerKitchen::choose(Ref<Object> panel, bool hasWish) {
    showPanel(panel);
    if (hasWish) think(panel->child(randomInt(0, static_cast<int>(panel->children().size()))));
}

void SceneManagerKitchen::made(Ref<Object> result) {
    table = nullptr;
    onTable->show();
    serve(result);
    showPanel(buttonPanel);
    isHungry = true;
}

void SceneManagerKitchen::eaten() {
    isHungry = false;
    RobotMovement(robotHome, "robot_entry");
    CheckActivityComplete();
    ThoughtFood();
}

void SceneManagerKitchen::RobotMovement(float x, const std::string& state) {
    play(robotSound, {.overlaps = true});
    robotTrans->play(state);
    moveLocal(robotTrans, {x, robotTrans->object().localPosition().y}, 0.5f).ease(Ease::linear);
}

void SceneManagerKitchen::CheckActivityComplete() {
    if (activityCount == 0) emptyBar();
    activityCount++;
    fillBar(static_cast<float>(activityCount) / mealsForSmiley, 3);
    if (activityCount < mealsForSmiley) return;
    activityCount = 0;
    run(reward(1.2f));
}

void SceneManagerKitchen::SuckPacifier() {
    baby->Play("Pacifier");
    pacifier->hide();
    onPet->child("Pacifier")->show();
    after(2.2f, [this] {
        onPet->child("Pacifier")->hide();
        pacifier->setShown(!baby->get<Animator>()->state().starts_with("Lunchroom_drink"));
    });
}

}  // namespace kitchen
