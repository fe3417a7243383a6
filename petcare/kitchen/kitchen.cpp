#include "petcare/kitchen/kitchen.h"

#include "core/game_manager/game_manager.h"
#include "core/helpers/centred.h"
#include "core/pet/chosen_pet.h"
#include "core/sound_manager/sound_manager.h"
#include "engine/interface/scroll_view.h"
#include "petcare/shop/shop.h"

namespace kitchen {

constexpr int mealsForSmiley = 3, wishesInRound = 6;
constexpr int firstMade = 5;  // milk, juice and toast stand there on the menu
constexpr float robotHome = -4.9f, robotAway = -13.5f;
constexpr Vec2 cloudMiddle{-1.22f, 1.42f};  // of the thought
constexpr int inFrontOfPet = 300;
constexpr float fullySeen = 2.6f;  // from the middle of the menu

namespace {
auto& room() { return *Kitchen::instance; }
}  // namespace

// ---- Drinks and the napkin

void Drink::pressed() {
    if (!room().isHungry) return room().baby->play("no");
    room().baby->play(reactions.at(taste));
    motion::finishAll(&object());  // it may still be growing on the plate
    auto held = copy(Ref<Drink>(this), room().onPet);
    held->object().setLocalScale(1 / room().onPet->scale().x);
    held->setPosition(position());
    held->run(held->beDrunk());
    hide();
    room().eaten();
}

Routine Drink::beDrunk() {
    constexpr float coming = 0.35f;
    get<Collider>()->setOn(false);
    room().pacifier->hide();
    shiftOrder(this, inFrontOfPet);
    auto figure = room().baby->get<Figure>();
    co_await jump(this, figure->point("mouth") - spout, 0.6f, 1, coming);
    float whole = level->fill, lasts = animLength - coming;
    for (float time = 0; time < lasts; time += frameLength) {
        setPosition(figure->point("mouth") - spout);
        level->fill = whole * (1 - time / lasts);
        co_await nextFrame();
    }
    room().pacifier->show();
    object().destroy();
}

void Napkin::work() {
    if (!room().isAtMouth(position())) return;
    if (!room().baby->plays("wipe")) room().baby->play("wipe");
    for (auto& crumb : room().foodCrumbs)
        if (crumb->colour.a == 1) fade(crumb, 0, 1);
}

void Napkin::rest() {
    if (room().baby->plays("wipe")) room().backToRest();
}

void RobotEar::pressed() {
    playClick();
    light->show();
    after(0.3f, [this] { light->hide(); });
}

// ---- The room

void Kitchen::started() {
    PetRoom::started();
    baby->dress();
    for (const char* part : {"Legs", "Belly", "RightHand", "LeftHand"})  // they are behind the table
        baby->object().child(part)->get<Collider>()->setOn(false);
    onPet = copy(onPet, baby);
    foodCrumbs = onPet->child("Crumbs")->allBelow<Visual>();
    for (auto& sprite : special) sprite->picture = specialFood.at(chosenPet);
    help->next = [this] { return nextMove(); };
}

Ref<Object> Kitchen::dish(int button) const {
    int made = static_cast<int>(tables.size());
    if (button >= firstMade && button < firstMade + made) return nullptr;
    return foods.at(button < firstMade ? button : button - made);
}

HelpingHand::Move Kitchen::nextMove() const {
    Ref<Object> mouth = baby->object().child("Head");
    if (isCovered()) return {};
    if (table) {
        auto move = table->nextMove();
        if (wish) move.thing = wish;
        return move;
    }
    if (!wearsBib)
        return bibPanel->isShown() ? HelpingHand::Move{bibPanel->child(1), mouth} : HelpingHand::Move{bibHook, nullptr};
    if (!isHungry)
        return foodCrumbs.at(0)->colour.a == 1 ? HelpingHand::Move{onTable->child("Tissue"), mouth} : HelpingHand::Move{};
    if (auto drink = onTable->getBelow<Drink>()) return {drink, nullptr};
    if (auto food = onTable->getBelow<HeldMeal>(); food && wants(food->dish)) return {food, mouth};
    return {bibPanel->isShown() ? bibHook : wish, nullptr};
}

/// A child that stands still finds what the pet wishes, wherever the menu was pushed: it hops now and then.
void Kitchen::frame() {
    constexpr float patience = 3;
    if (!baby->plays("suck")) onPet->child("Pacifier")->hide();
    if (standstill.count() <= patience || !thoughtCloud->isShown()) return;
    scrollToWish();
    standstill.end();
    motion::finishAll(wish);
    punchScale(wish, {0.12f, 0.12f}, 0.5f);
}

/// Not if it is seen already: a menu on its way takes no tap.
void Kitchen::scrollToWish() {
    if (wish->parent() != menu || !buttonPanel->isShown()) return;
    auto view = menu->parent()->get<ScrollView>();
    float below = buttonPanel->position().y - wish->position().y;
    if (std::abs(below) > fullySeen) view->scrollTo(view->place() + below, 0.4f);
}

void Kitchen::giveWayToShop(bool isOpen) {
    PetRoom::giveWayToShop(isOpen);
    for (auto& one : {thoughtCloud, buttonPanel}) one->parent()->setShown(!isOpen);
    foods.front()->parent()->setLocalScale(isOpen ? 0 : 1);  // hidden, a dish would be whole again
}

void Kitchen::showPanel(Ref<Object> panel) {
    for (Object* other : buttonPanel->parent()->children()) other->setShown(panel == other);
    if (!panel) return;
    panel->setLocalScale(0.8f);
    scaleTo(panel, 1, 0.3f).ease(Ease::backOut);
}

bool Kitchen::take(const Offer& offer) {
    Vec2 place = offer.position();
    if (offer.object().parent() == bibPanel) {
        constexpr float reach = 2.5f;  // its whole face, and its chest
        bool isOnPet = distance(place, baby->get<Figure>()->point("mouth")) < reach;
        if (isOnPet) changeBibs(offer);
        return isOnPet;
    }
    bool isOnTable = place.x < buttonPanel->position().x - 2;
    if (!isOnTable || !table || table->isBusy || !table->awaits(offer)) return false;
    if (wish && wish != &offer.object()) {
        baby->play("no");
        refused();
        return false;
    }
    stopThinking();
    showPanel(nullptr);
    table->put(offer);
    if (auto drink = table->result->get<Drink>()) drink->madeOf(offer.object().index());
    return true;
}

// ---- Bibs

void Kitchen::changeBibs(const Offer& offer) {
    onPet->child("Bib")->get<Sprite>()->picture = offer.get<Sprite>()->picture;
    onPet->child("Bib")->show();
    baby->play("clap");
    showPanel(buttonPanel);
    if (std::exchange(wearsBib, true)) return;
    moveRobot(robotHome, "arrive");
    wishLater();
}

/// While something is made the hook is only good for a giggle.
void Kitchen::toggleBibPanel() {
    if (table) return play(AudioClip("boing-small"));
    if (motion::isAnyRunning(bibPanel) || motion::isAnyRunning(buttonPanel)) return;  // a quick second tap
    playClick();
    showPanel(bibPanel->isShown() ? buttonPanel : bibPanel);
}

// ---- What the pet wishes

void Kitchen::wishLater() {
    if (wishes >= wishesInRound) wishes = 0;
    stopThinking();
    stopCalls(&Kitchen::makeWish);
    after(5, &Kitchen::makeWish);
}

/// A dish, milk, a dish, juice, a dish, toast.
void Kitchen::makeWish() {
    if (wish || table) return;
    int button = firstMade + wishes / 2;
    while (wishes % 2 == 0 && !dish(button)) button = randomInt(0, static_cast<int>(menu->children().size()));
    wishes++;
    think(menu->child(button));
    scrollToWish();
}

void Kitchen::think(Ref<Object> of) {
    constexpr float widest = 1.4f;
    wish = of;
    Picture picture = (of->get<Offer>() ? of : of->child("Dish"))->get<Sprite>()->picture;
    float scale = std::min(1.f, scaleFor(picture, widest));
    thoughtFood->picture = picture;
    thoughtFood->object().setLocalScale(scale);
    thoughtFood->object().setLocalPosition(cloudMiddle - picture.box().middle() * scale);
    thoughtCloud->show();
    isHungry = true;
    baby->play("hungry");
}

void Kitchen::stopThinking() {
    thoughtCloud->hide();
    wish = nullptr;
}

bool Kitchen::wants(const Ref<Object>& dish) const { return isHungry && (wishes >= wishesInRound || !dish || wish == dish); }

// ---- The menu

void Kitchen::selectFood(int index) {
    if (table) return;
    playClick();
    forgetThought();
    bool isWished = wish == menu->child(index);
    thoughtCloud->setShown(wish && !isWished);
    if (isWished || !dish(index)) moveRobot(robotAway, "leave");
    serve(dish(index));
    if (dish(index)) {
        if (isHungry && !wish && !wants(menu->child(index))) makeWish();  // what was made for it is gone
        return;
    }
    stopThinking();
    table = tables.at(index - firstMade);
    onTable->hide();
    table->open();
}

void Kitchen::serve(Ref<Object> food) {
    for (Object* other : foods.front()->parent()->children()) other->setShown(food == other);
    if (!food) return;
    food->setLocalScale(0.3f);
    scaleTo(food, 1, 0.3f).ease(Ease::backOut);
}

void Kitchen::choose(Ref<Object> panel, bool isFirst) {
    showPanel(panel);
    if (!isFirst) return;
    auto offers = panel->allBelow<Offer>();
    think(randomOf(offers));
}

void Kitchen::made(Ref<Object> result) {
    table = nullptr;
    onTable->show();
    serve(result);
    showPanel(buttonPanel);
    isHungry = true;
}

void Kitchen::bitten(const HeldMeal&) {
    for (auto& crumb : foodCrumbs) crumb->colour.a = 1;
}

/// It says what it wants instead.
void Kitchen::refused() {
    if (!wish) return;
    thoughtCloud->show();
    punchScale(thoughtCloud, {0.15f, 0.15f}, 0.5f);
}

void Kitchen::eaten() {
    isHungry = false;
    moveRobot(robotHome, "arrive");
    countMeal();
    wishLater();
}

void Kitchen::moveRobot(float x, const std::string& state) {
    play(robotSound, {.overlaps = true});
    for (auto& robot : robotTrans->allBelow<Figure>()) robot->get<Animator>()->play(state);
    moveLocal(robotTrans, {x, robotTrans->localPosition().y}, 0.5f).ease(Ease::linear);
}

void Kitchen::countMeal() {
    meals++;
    fillBar(static_cast<float>(meals) / mealsForSmiley, 3);
    if (meals < mealsForSmiley) return;
    meals = 0;
    run(reward(baby->plays("drink_milk") ? 3.6f : 1.2f));  // first one sees it drink
}

void Kitchen::suckPacifier() {
    baby->play("suck");
    pacifier->hide();
    onPet->child("Pacifier")->show();
    after(2.2f, [this] { pacifier->setShown(!onPet->getBelow<Drink>()); });
}

}  // namespace kitchen
