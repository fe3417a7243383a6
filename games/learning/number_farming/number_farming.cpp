#include "games/learning/number_farming/number_farming.h"

#include "core/counting/counting.h"
#include "core/game_manager/game_manager.h"
#include "core/sound_manager/sound_manager.h"
#include "engine/figure.h"

namespace number_farming {

namespace {
auto& farm() { return *NumberFarmingGame::instance; }
}  // namespace

// ---- Thoughts

void ThoughtSeries::begin() { run(think()); }

void ThoughtSeries::clear() {
    for (Object* thing : cloud->object().children()) thing->destroy();
    for (auto& tick : tickSprites) tick->destroy();
    tickSprites.clear();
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
    id = isFirstKind ? farm().spawnFood1 : farm().spawnFood2;
    check = 0;
    count = randomInt(least, most + 1);
    Picture picture = farm().pictureOf(id);
    for (int i = 0; i < count; i++) {
        co_await seconds(0.35f);
        pictures.push_back(addToRow(cloud, picture, i, count));
        if (i < check) mark(i);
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
    tickSprites.push_back(tick);
}

void ThoughtSeries::tick() {
    if (check++ < static_cast<int>(pictures.size())) mark(check - 1);
    if (check == count) run(goOn());
}

Routine ThoughtSeries::goOn() {
    co_await seconds(pause + 0.5f);
    run(think());
}

// ---- The cart

bool Cart::takes(const Crop& crop) const { return !crop.cartLoaded && !crop.truckLoaded && thoughts->wants(crop); }

void Cart::add(Ref<Crop> crop) {
    crop->cartLoaded = true;
    Load::add(crop);
    say(left());
    thoughts->tick();
    countAloud(thoughts->check, position() + Vec2{0, 2.2f});
    farm().character->act("nod");
}

void Cart::handOutNext() {
    say(left());
    if (handOut()) return;
    isUnloading = false;
    farm().character->act("by");
    play(AudioClip("words/bye-bye"));
    after(1, [] { farm().truck->vehicleMove(); });
}

// ---- Who pulls it

void Farmer::pressed() {
    if (farm().character) {
        if (isTapped || farm().character != this) act("tap");
        return play(tapAudio);
    }
    SoundManager::instance->playButtonSound(0);
    farm().choose(this, duration - 0.5f, playerNo);
    run(walkToField());
}

Routine Farmer::walkToField() {
    shiftOrder(this, 300);
    auto animator = object().child(0)->get<Animator>();
    animator->play("run");
    co_await move(this, pos1->position(), duration).ease(Ease::linear);
    isTapped = true;
    animator->play("hold");
    cart->object().setParent(this);
    farm().panelUpDown(true);
}

void Farmer::think() {
    act("thinking_Hold");
    play(AudioClip("thinking-hum"));
}

Routine Farmer::leave() {
    act("happyHold");
    play(tapAudio);
    shiftOrder(cart, 300);  // past the plants
    co_await seconds(0.7f);
    farm().cam->characterFollow(2.2f);
    act("pull");
    play(AudioClip("cart-rattles"));
    co_await move(this, pos2->position(), 2.2f).ease(Ease::linear);
    act("hold");
    co_await seconds(0.3f);
    act("by");
    play(AudioClip("words/hello"));
    co_await seconds(0.2f);
    farm().tractorAnimChar->play("drive_wave");
    co_await seconds(0.6f);
    cart->isUnloading = true;
    cart->handOutNext();
}

void FarmCamera::characterFollow(float seconds) {
    float to = farmPlaces.at(count++)->position().x;
    number(position().x, to, seconds, [this](float x) { setPosition({x, position().y}); }).ease(Ease::sineInOut);
}

// ---- The truck

void Truck::started() {
    Load::started();
    smokeParticle->hide();
}

void Truck::pressed() {
    play(AudioClip("horn"));
    if (!isDriving) body->play("honking");
}

bool Truck::takes(const Crop& crop) const {
    return !crop.truckLoaded && !isDriving && (crop.cartLoaded || thoughts->wants(crop));
}

void Truck::add(Ref<Crop> crop) {
    crop->truckLoaded = true;
    Load::add(crop);
    farm().tractorAnimChar->play("drive_nod");
    Vec2 above = heap->position() + Vec2{0, 2.6f};
    if (crop->cartLoaded) {
        countAloud(static_cast<int>(fruits.size()), above);
        say(static_cast<int>(fruits.size()));
        return farm().cart->handOutNext();
    }
    thoughts->tick();
    say(static_cast<int>(fruits.size()));
    countAloud(thoughts->check, above);
}

void Truck::vehicleMove() {
    float time = duration.at(gotoPos);
    isDriving = true;
    farm().tractorAnimChar->play("drive");
    farm().cam->characterFollow(time);
    smokeParticle->show();
    body->play("driving");
    play(AudioClip("farm-truck"), {.loops = true});
    Vec2 to{transformPos.at(gotoPos)->position().x, position().y};
    for (auto& wheel : truckWheel) turnBy(wheel, -360 * 2, time).after(0.3f).ease(Ease::sineInOut);
    move(this, to, time).after(0.3f).ease(Ease::sineInOut).then([this] { arrive(); });
}

void Truck::arrive() {
    isDriving = false;
    smokeParticle->hide();
    body->play("braking");
    hush(AudioClip("farm-truck"));
    if (++gotoPos < static_cast<int>(transformPos.size())) return thoughts->begin();
    farm().progressBar->fillAmount = farm().progressBar->barLength / static_cast<float>(fruits.size());
    handOutNext();
}

void Truck::handOutNext() {
    say(left());
    if (!handOut()) farm().progressBar->advance();
}

// ---- The orchards

void Orchard::initialize() {
    rand = randomInt(0, static_cast<int>(farm.size()));
    for (auto& layout : farm) layout->hide();
    auto chosen = farm.at(rand);
    chosen->show();
    plant(chosen->allBelow<GrowingPlace>());
}

/// Half of the places for each kind of fruit. In the last layout vegetables grow among them, but never first or last.
void Orchard::plant(const std::vector<Ref<GrowingPlace>>& places) {
    auto& game = number_farming::farm();
    bool isMixed = rand + 1 == static_cast<int>(farm.size());
    std::vector<Ref<GrowingPlace>> fruit;
    for (size_t i = 0; i < places.size(); i++) {
        if (isMixed && i > 0 && i + 1 < places.size() && randomInt(0, 2))
            places[i]->grow(game.vegetables);
        else
            fruit.push_back(places[i]);
    }
    for (size_t i = 0; i < fruit.size(); i++) {
        bool isOther = i < fruit.size() / 2;
        std::vector<Ref<Object>> kind{game.fruits.at(isOther ? game.spawnFood2 : game.spawnFood1)};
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
    tempFill += fillAmount;
    Vec2 height{1, tempFill};
    motion::stopAll(bar);
    scaleTo(bar, height, 0.2f).ease(Ease::linear);
    punchScale(smileCoinSprite, {0.15f, 0.15f}, 0.3f);
    if (tempFill > barLength + fillAmount / 2 && !std::exchange(isFull, true)) after(0.2f, [this] { run(celebrate()); });
}

/// The coin swells, jumps down into the middle and shines there.
Routine ProgressBar::celebrate() {
    play(AudioClip("yay"));
    tint(smileCoinSprite, {1, 1, 1, 1}, 0.5f);
    co_await scaleTo(smileCoinSprite, 1.35f, 0.5f).ease(Ease::linear);
    copyAt(objectTemplate("core/effects/confetti"), coinJump->position() + Vec2{0, 6});
    play(AudioClip("coin-rain"));
    co_await scaleTo(smileCoinSprite, 1, 0.5f).ease(Ease::linear);
    coin->show();
    smileCoinSprite->hide();
    scaleTo(coin, 1.3f, 1).ease(Ease::linear);
    co_await jump(coin, coinJump->position(), 1.5f, 1, 1).ease(Ease::linear);
    shine->show();
    copyAt(objectTemplate("core/effects/success"), coin->position());
    play(AudioClip("coin"));
    farm().tractorAnimChar->play("drive_happy");
    play(AudioClip("cheer"));
    farm().run(farm().feast());
    co_await seconds(1);
    farm().onGameEnd();
}

// ---- The day

void ToolIcon::pressed() {
    play(AudioClip("pop"), {.overlaps = true});
    motion::finishAll(this);
    punchScale(this, {0.25f, 0.25f}, 0.4f);
    if (!motion::isAnyRunning(tool)) shakeTurn(tool, 14, 0.6f);
}

void NumberFarmingGame::started() {
    SoundManager::instance->playMusic(music, true);
    enterGame();
    spawnFruitIndex();
    for (auto& orchard : orchards) orchard->initialize();
    for (auto& driver : tractorChar) driver->hide();
    for (auto& cover : buttonEnabledImage) cover->show();
    invited = characters.at(randomInt(0, static_cast<int>(characters.size()) - 1));
    cart->thoughts->onThought.listen(this, [this] { character->think(); });
    cart->thoughts->onMet.listen(this, [this] { character->run(character->leave()); });
    truck->thoughts->onThought.listen(this, [this] {
        tractorAnimChar->play("drive_think");
        play(AudioClip("thinking-hum"));
    });
    truck->thoughts->onMet.listen(this, [this] { after(0.5f, [this] { truck->vehicleMove(); }); });
}

/// Two neighbours of the list, which look unlike.
void NumberFarmingGame::spawnFruitIndex() {
    int kinds = static_cast<int>(fruits.size());
    spawnFood1 = randomInt(0, kinds);
    if (spawnFood1 == kinds - 1) spawnFood1 = 0;
    spawnFood2 = spawnFood1 + 1;
    plant1->rand = box1->id = spawnFood1;
    plant2->rand = box2->id = spawnFood2;
    box1->sprite->picture = pictureOf(spawnFood1);
    box2->sprite->picture = pictureOf(spawnFood2);
}

void NumberFarmingGame::choose(Ref<Farmer> chosen, float camTiming, int num) {
    character = chosen;
    chosen->cart = cart;
    for (auto& other : characters)
        if (other != chosen) other->act("by");
    cam->characterFollow(camTiming);
    tractorCharacterChoose(num);
}

/// Somebody else drives the truck.
void NumberFarmingGame::tractorCharacterChoose(int value) {
    static const std::array<std::vector<int>, 4> others{{{1, 2, 3}, {0, 3}, {1, 0}, {0, 1, 2}}};
    auto driver = tractorChar.at(randomOf(others.at(value)));
    driver->show();
    tractorAnimChar = driver->get<Animator>();
}

void NumberFarmingGame::panelUpDown(bool up) {
    play(AudioClip(up ? "slide-in" : "slide-out"));
    auto gliding = move(farmingPanel, {farmingPanel->position().x, panelPos.at(up ? 0 : 1)}, 1).ease(Ease::backOut);
    if (up) gliding.then([this] { offerTool(); });
}

void NumberFarmingGame::offerTool() {
    auto tool = farmItems.at(toolCount);
    auto picture = icon.at(toolCount), cover = buttonEnabledImage.at(toolCount);
    punchScale(picture, {0.3f, 0.3f}, 0.6f);
    cover->hide();
    copyAt(objectTemplate("core/effects/success"), picture->position())->setLocalScale(0.6f);
    play(AudioClip("appear"));
    tool->show();
    move(tool, {tool->position().x, farmToolPos1}, 1).ease(Ease::backOut).then([this, tool] {
        tool->offer();
        help->hurry();
    });
}

void NumberFarmingGame::farmToolUpDown(bool) {
    auto tool = farmItems.at(toolCount);
    if (toolCount + 1 == static_cast<int>(farmItems.size())) {
        move(tool, {tool->position().x, farmToolPos2}, 1).ease(Ease::backIn);
        panelUpDown(false);
        constexpr float fruitIsRipe = 2.8f;
        after(fruitIsRipe, [this] { cart->thoughts->begin(); });
        return;
    }
    scaleTo(tool, 0, 0.2f).then([tool] { tool->hide(); });
    toolCount++;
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

HelpingHand::Move NumberFarmingGame::wayOf(const std::vector<Ref<Crop>>& crops, int kind, Ref<Object> to) const {
    for (auto& crop : crops)
        if (crop->id == kind && crop->get<Collider>()->isOn()) return {crop, to};
    return {};
}

HelpingHand::Move NumberFarmingGame::nextMove() {
    if (!character) return {invited};
    auto tool = farmItems.at(toolCount);
    if (tool->isWaiting()) {
        if (tool->needHold) return {tool};
        return {tool, tool->onceDone ? plant2 : plant1};
    }
    if (cart->thoughts->isWaiting()) {
        auto plot = cart->thoughts->id == spawnFood1 ? plant1 : plant2;
        return wayOf(plot->object().allBelow<Crop>(), cart->thoughts->id, cart);
    }
    if (cart->isUnloading) {
        for (auto& crop : cart->heap->allBelow<Crop>())
            if (crop->get<Collider>()->isOn()) return {crop, truck->heap};
        return {};
    }
    if (truck->thoughts->isWaiting()) return wayOf(orchards.at(truck->gotoPos - 1)->crops(), truck->thoughts->id, truck->heap);
    for (auto& crop : truck->heap->allBelow<Crop>())
        if (crop->get<Collider>()->isOn()) return {crop, crop->id == box1->id ? box1 : box2};
    return {};
}

std::string NumberFarmingGame::mistakeInScene() const {
    int uses = 0;
    for (auto& tool : farmItems) uses += tool->needHold ? 1 : tool->countHit;
    if (uses != 7) return "the uses of the tools on a field must add up to seven";
    if (fruits.size() < 2 || fruits.size() != fruitPictures.size()) return "two or more kinds of fruit, each with its picture";
    return "";
}

}  // namespace number_farming
