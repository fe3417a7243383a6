#include "games/learning/number_farming/number_farming.h"

#include "core/counting/counting.h"
#include "core/sound_manager/sound_manager.h"
#include "engine/figure.h"
#include "engine/touch.h"
#include "engine/while.h"

namespace number_farming {

namespace {
auto& farm() { return *NumberFarmingGame::instance; }
}  // namespace

// ---- Thoughts

void ThoughtSeries::begin() { run(think()); }

void ThoughtSeries::clear() {
    for (Object* thing : cloud->object().children()) thing->destroy();
    for (auto& tick : ticks) tick->destroy();
    ticks.clear();
    pictures.clear();
}

Routine ThoughtSeries::think() {
    constexpr int thoughts = 3;
    clear();
    if (thoughtCount == thoughts) {
        id = noKind;
        thoughtCount = 0;
        hide();
        onMet();
        co_return;
    }
    if (!object().isShown()) show();
    onThought();
    bool isFirstKind = thoughtCount++ != 1;
    id = isFirstKind ? farm().firstKind : farm().secondKind;
    met = 0;
    count = randomInt(least, most + 1);
    Picture picture = farm().pictureOf(id);
    for (int i = 0; i < count; i++) {
        co_await seconds(0.35f);
        pictures.push_back(addToRow(cloud, picture, i, count));
        if (i < met) mark(i);
        play(AudioClip("pop"));
    }
}

void ThoughtSeries::mark(int place) {
    auto tick = createObject("Tick", this);
    tick->setPosition(pictures.at(place)->position() + Vec2{0.34f, -0.4f});
    auto sprite = tick->add<Sprite>();
    sprite->picture = ticked;
    sprite->layer = cloud->layer;
    sprite->order = cloud->order + 2;
    tick->setLocalScale(0.2f);
    scaleTo(tick, 0.8f, 0.3f).ease(Ease::backOut);
    ticks.push_back(tick);
}

void ThoughtSeries::tick() {
    if (met++ < static_cast<int>(pictures.size())) mark(met - 1);
    if (met == count) run(goOn());
}

Routine ThoughtSeries::goOn() {
    co_await seconds(pause + 0.5f);
    run(think());
}

// ---- The cart

bool Cart::takes(const Crop& crop) const { return !crop.wasInCart && !crop.wasOnTruck && thoughts->wants(crop); }

void Cart::add(Ref<Crop> crop) {
    crop->wasInCart = true;
    Load::add(crop);
    say(left());
    thoughts->tick();
    countAloud(left(), position() + Vec2{0, 2.2f});
    farm().farmer->act("nod");
}

void Cart::handOutNext() {
    say(left());
    if (handOut()) return;
    isUnloading = false;
    farm().farmer->act("wave");
    play(AudioClip("words/bye-bye"), {.delay = 0.9f});  // after the last fruit's number
    after(1, [] { farm().truck->drive(); });
}

// ---- Who pulls it

void Farmer::pressed() {
    if (farm().farmer) {
        if (!isWalking) act("tap");
        return play(laugh);
    }
    playClick();
    farm().choose(this);
    run(walkToField());
}

Routine Farmer::walkToField() {
    While walking(isWalking);
    shiftOrder(this, 300);
    auto animator = object().child(0)->get<Animator>();
    animator->play("run");
    co_await move(this, inFields->position(), duration).ease(Ease::linear);
    animator->play("hold");
    farm().cart->object().setParent(this);
    farm().slidePanel(true);
}

void Farmer::think() {
    act("think");
    play(AudioClip("thinking-hum"));
}

Routine Farmer::leave() {
    While walking(isWalking);
    auto cart = farm().cart;
    act("show_harvest");
    play(laugh);
    shiftOrder(cart, 300);  // past the plants
    co_await seconds(0.7f);
    farm().camera->goOn(2.2f);
    act("pull");
    cart->hideSign();
    play(AudioClip("cart-rattles"));
    co_await move(this, besideTruck->position(), 2.2f).ease(Ease::linear);
    act("hold");
    co_await seconds(0.3f);
    act("wave");
    play(AudioClip("words/hello"));
    co_await seconds(0.2f);
    farm().driver->play("drive_wave");
    play(AudioClip(farm().driver->get<Figure>()->figureName() + "-hello"));
    co_await seconds(0.6f);
    cart->isUnloading = true;
    cart->handOutNext();
}

void FarmCamera::goOn(float seconds) {
    float to = stops.at(count++)->position().x;
    number(position().x, to, seconds, [this](float x) { setPosition({x, position().y}); }).ease(Ease::sineInOut);
}

// ---- The truck

void Truck::started() {
    Load::started();
    smoke->hide();
}

void Truck::pressed() {
    if (farm().driver && isUnderFinger(farm().driver->object())) return handTouchTo(farm().driver);
    play(AudioClip("horn"));
    if (!isDriving) body->playAnew("honking");
}

bool Truck::takes(const Crop& crop) const { return !crop.wasOnTruck && !isDriving && (crop.wasInCart || thoughts->wants(crop)); }

void Truck::add(Ref<Crop> crop) {
    crop->wasOnTruck = true;
    Load::add(crop);
    farm().driver->play("drive_nod");
    Vec2 above = heap->position() + Vec2{0, 2.6f};
    if (crop->wasInCart) {
        countAloud(static_cast<int>(fruits.size()), above);
        say(static_cast<int>(fruits.size()));
        return farm().cart->handOutNext();
    }
    thoughts->tick();
    say(thoughts->met);
    countAloud(thoughts->met, above);
}

void Truck::drive() {
    float time = duration.at(nextStop);
    isDriving = true;
    hideSign();
    farm().driver->play("drive");
    farm().camera->goOn(time);
    smoke->show();
    body->play("driving");
    play(AudioClip("farm-truck"), {.loops = true});
    Vec2 to{stops.at(nextStop)->position().x, position().y};
    for (auto& wheel : wheels) turnBy(wheel, -360 * 2, time).after(0.3f).ease(Ease::sineInOut);
    move(this, to, time).after(0.3f).ease(Ease::sineInOut).then([this] { arrive(); });
}

void Truck::arrive() {
    isDriving = false;
    smoke->hide();
    body->play("braking");
    hush(AudioClip("farm-truck"));
    if (++nextStop < static_cast<int>(stops.size())) return thoughts->begin();
    farm().progressBar->share = farm().progressBar->fullHeight / static_cast<float>(fruits.size());
    handOutNext();
}

void Truck::handOutNext() {
    say(left());
    if (!handOut()) farm().progressBar->advance();
}

// ---- The orchards

void Orchard::grow() {
    for (auto& layout : layouts) layout->hide();
    auto chosen = randomOf(layouts);
    chosen->show();
    plant(chosen->allBelow<GrowingPlace>(), chosen == layouts.back());
}

/// Half of the places for each kind of fruit. In the last layout vegetables grow among them, but never first or last.
void Orchard::plant(const std::vector<Ref<GrowingPlace>>& places, bool isMixed) {
    std::vector<Ref<GrowingPlace>> fruit;
    for (size_t i = 0; i < places.size(); i++) {
        if (isMixed && i > 0 && i + 1 < places.size() && randomInt(0, 2))
            places[i]->grow(farm().vegetables);
        else
            fruit.push_back(places[i]);
    }
    for (size_t i = 0; i < fruit.size(); i++) {
        bool isOther = i < fruit.size() / 2;
        std::vector<Ref<Object>> kind{farm().fruits.at(isOther ? farm().secondKind : farm().firstKind)};
        fruit[i]->grow(kind);
    }
}

// ---- The market

void SellBox::add(Ref<Crop> crop) {
    Load::add(crop);
    farm().truck->handOutNext();
    farm().progressBar->advance();
}

void ProgressBar::advance() {
    height += share;
    motion::stopAll(bar);
    scaleTo(bar, {1, height}, 0.2f).ease(Ease::linear);
    punchScale(smile, {0.15f, 0.15f}, 0.3f);
    if (height > fullHeight + share / 2 && !std::exchange(isFull, true)) after(0.2f, [this] { run(celebrate()); });
}

/// The coin swells, jumps down into the middle and shines there.
Routine ProgressBar::celebrate() {
    play(AudioClip("yay"));
    tint(smile, {1, 1, 1, 1}, 0.5f);
    co_await scaleTo(smile, 1.35f, 0.5f).ease(Ease::linear);
    copyAt(objectTemplate("core/effects/confetti"), coinPlace->position() + Vec2{0, 6});
    play(AudioClip("coin-rain"));
    co_await scaleTo(smile, 1, 0.5f).ease(Ease::linear);
    coin->show();
    smile->hide();
    scaleTo(coin, 1.3f, 1).ease(Ease::linear);
    co_await jump(coin, coinPlace->position(), 0.5f, 1, 1).ease(Ease::linear);
    shine->show();
    copyAt(objectTemplate("core/effects/success"), coin->position());
    play(AudioClip("coin"));
    farm().driver->play("drive_happy");
    play(AudioClip("cheer"));
    farm().run(farm().feast());
    co_await seconds(1);
    farm().gameOver();
}

// ---- The day

void ToolIcon::pressed() {
    play(AudioClip("pop"), {.overlaps = true});
    motion::finishAll(this);
    punchScale(this, {0.25f, 0.25f}, 0.4f);
    if (!motion::isAnyRunning(tool)) shakeTurn(tool, 14, 0.6f);
}

void NumberFarmingGame::started() {
    beginGame();
    chooseKinds();
    for (auto& orchard : orchards) orchard->grow();
    invited = farmers.at(randomInt(0, static_cast<int>(farmers.size()) - 1));
    cart->thoughts->onThought.listen(this, [this] { farmer->think(); });
    cart->thoughts->onMet.listen(this, [this] { farmer->run(farmer->leave()); });
    truck->thoughts->onThought.listen(this, [this] {
        truck->hideSign();
        driver->play("drive_think");
        play(AudioClip("thinking-hum"));
    });
    truck->thoughts->onMet.listen(this, [this] { after(0.5f, [this] { truck->drive(); }); });
}

/// Two neighbours of the list, which look unlike.
void NumberFarmingGame::chooseKinds() {
    int kinds = static_cast<int>(fruits.size());
    firstKind = randomInt(0, kinds);
    if (firstKind == kinds - 1) firstKind = 0;
    secondKind = firstKind + 1;
    field1->kind = box1->id = firstKind;
    field2->kind = box2->id = secondKind;
    box1->sprite->picture = pictureOf(firstKind);
    box2->sprite->picture = pictureOf(secondKind);
}

void NumberFarmingGame::choose(Ref<Farmer> chosen) {
    farmer = chosen;
    for (auto& other : farmers)
        if (other != chosen) other->act("wave");
    camera->goOn(chosen->duration - 0.5f);
    chooseDriver();
}

/// Somebody else drives the truck.
void NumberFarmingGame::chooseDriver() {
    static const std::array<std::vector<int>, 4> others{{{1, 2, 3}, {0, 3}, {1, 0}, {0, 1, 2}}};
    driver = drivers.at(randomOf(others.at(farmer->index)))->get<Animator>();
    driver->object().show();
}

void NumberFarmingGame::slidePanel(bool up) {
    play(AudioClip(up ? "slide-in" : "slide-out"));
    auto gliding = move(panel, {panel->position().x, panelHeights.at(up ? 0 : 1)}, 1).ease(Ease::backOut);
    if (up) gliding.then([this] { offerTool(); });
}

void NumberFarmingGame::offerTool() {
    auto tool = tools.at(toolIndex);
    auto picture = icons.at(toolIndex), cover = covers.at(toolIndex);
    help->tap = holdingHand;  // whatever is not carried is held from now on
    punchScale(picture, {0.3f, 0.3f}, 0.6f);
    cover->hide();
    copyAt(objectTemplate("core/effects/success"), picture->position())->setLocalScale(0.6f);
    play(AudioClip("appear"));
    move(tool, {tool->position().x, offeredAt}, 1).ease(Ease::backOut).then([this, tool] {
        tool->offer();
        help->hurry();
    });
}

void NumberFarmingGame::toolDone() {
    auto tool = tools.at(toolIndex);
    if (toolIndex + 1 == static_cast<int>(tools.size())) {
        move(tool, {tool->position().x, goneTo}, 1).ease(Ease::backIn);
        slidePanel(false);
        constexpr float fruitIsRipe = 2.8f;
        after(fruitIsRipe, [this] { cart->thoughts->begin(); });
        return;
    }
    scaleTo(tool, 0, 0.2f).then([tool] { tool->hide(); });
    toolIndex++;
    offerTool();
}

/// The animals from the way come to the stall, and what was harvested is eaten.
Routine NumberFarmingGame::feast() {
    constexpr float besideTruck = 91.3f, apart = 2.1f, street = -4, comesFrom = 9, size = 0.85f;
    constexpr int beforeShine = 60, bites = 3;
    for (size_t i = 0; i < customers.size(); i++) {
        auto& one = customers[i];
        moveToLayer(one, Layer("layerondrag"));
        shiftOrder(one, beforeShine);
        Vec2 place{besideTruck + apart * static_cast<float>(i), street};
        one->setPosition(place + Vec2{comesFrom, 0});
        one->setLocalScale(size);
        jump(one, place, 0.8f, 3, 1.1f);
        co_await seconds(0.15f);
    }
    co_await seconds(1);
    std::vector<Ref<Crop>> food = box1->fruits;
    food.insert(food.end(), box2->fruits.begin(), box2->fruits.end());
    shuffle(food);
    food.resize(std::min<size_t>(food.size(), bites));
    for (size_t i = 0; i < food.size(); i++) {
        auto eater = customers[i % customers.size()];
        auto bite = food[i];
        bite->object().setParent(nullptr);
        moveToLayer(bite, Layer("layerondrag"));
        scaleTo(bite, 0.55f, 0.2f);
        jump(bite, eater->getBelow<Figure>()->point("mouth"), 1.2f, 1, 0.5f).then([this, bite, eater] {
            eater->getBelow<Animator>()->play("eat");
            play(AudioClip("munch"), {.overlaps = true});
            scaleTo(bite, 0, 0.3f).then([bite] { bite->destroy(); });
        });
        co_await seconds(0.3f);
    }
}

// ---- What the child can do next

/// One that can be taken, of any kind if none is asked for.
static Ref<Crop> readyOne(const std::vector<Ref<Crop>>& crops, int kind = noKind) {
    for (auto& crop : crops)
        if ((kind == noKind || crop->id == kind) && crop->get<Collider>()->isOn()) return crop;
    return nullptr;
}

HelpingHand::Move NumberFarmingGame::nextMove() {
    if (!farmer) return {invited};
    auto tool = tools.at(toolIndex);
    if (tool->isWaiting()) {
        if (tool->worksWhileHeld) return {tool};
        return {tool, tool->isOnSecond ? field2 : field1};
    }
    if (cart->thoughts->isWaiting()) {
        auto plot = cart->thoughts->id == firstKind ? field1 : field2;
        return {readyOne(plot->object().allBelow<Crop>()), cart};
    }
    if (cart->isUnloading) return {readyOne(cart->heap->allBelow<Crop>()), truck->heap};
    if (truck->thoughts->isWaiting())
        return {readyOne(orchards.at(truck->nextStop - 1)->crops(), truck->thoughts->id), truck->heap};
    auto crop = readyOne(truck->heap->allBelow<Crop>());
    return {crop, crop && crop->id == box1->id ? box1 : box2};
}

std::string NumberFarmingGame::mistakeInScene() const {
    int uses = 0;
    for (auto& tool : tools) uses += tool->worksWhileHeld ? 1 : tool->usesNeeded;
    if (uses != 7) return "the uses of the tools on a field must add up to seven";
    if (fruits.size() < 2 || fruits.size() != fruitPictures.size()) return "two or more kinds of fruit, each with its picture";
    return "";
}

}  // namespace number_farming
