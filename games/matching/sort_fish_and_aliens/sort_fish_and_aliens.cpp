#include "games/matching/sort_fish_and_aliens/sort_fish_and_aliens.h"

#include "core/drag/onlooker.h"
#include "core/game_manager/game_manager.h"
#include "core/motion/journey.h"
#include "core/sound_manager/sound_manager.h"
#include "engine/camera.h"
#include "engine/particles.h"

namespace sort_fish_and_aliens {

namespace {
SceneManagerSortFishAndAlien& game() { return *SceneManagerSortFishAndAlien::instance; }

constexpr int behindAll = -5000;
constexpr float surface = -0.35f, fullSize = 1.6f, waitingSize = 0.9f, giantSize = 2;
constexpr int spoutsForAll = 3, untilCarnival = 2;

/// On a long phone all is larger.
float closeness() { return game().world().guest->localScale().x; }
}  // namespace

// ---- Creatures

void FishOrAlien::arrive() {
    defaultPosition = position();
    setCollider(true);
}

void FishOrAlien::pressed() {
    if (isAbleToDrag) Drag::pressed();
    if (isDragged && costume) undress();
}

void FishOrAlien::undress() {
    constexpr Vec2 away{3.5f, -8};
    auto shed = std::exchange(costume, nullptr);
    play(AudioClip("pop"), {.overlaps = true});
    copyAt(objectTemplate("core/effects/puff"), position());
    object().getBelow<Figure>()->get<Animator>()->play("happy");
    shed->setParent(nullptr);
    turnBy(shed, -400, 0.7f);
    scaleTo(shed, 0.3f * shed->localScale(), 0.7f);  // and covers nobody
    jump(shed, position() + away, 4, 1, 0.7f).then([shed] { shed->destroy(); });
}

void FishOrAlien::released() {
    if (isLetGo())
        for (auto& below : collidersAt(position()))
            if (auto zone = below->get<Zone>()) {
                zone->habitat == habitat ? sortIn() : protest();
                break;
            }
    Drag::released();
}

/// It cannot breathe there, and plops back.
void FishOrAlien::protest() {
    object().getBelow<Figure>()->get<Animator>()->play("scared");
    after(0.35f, [this] {
        copyAt(objectTemplate("core/effects/splash"), game().surfaceAt(position()));
        play(game().splashSound, {.overlaps = true});
    });
}

void FishOrAlien::updateLayer(int number) {
    shiftOrder(this, number);
    moveToLayer(this, Layer("Character"));
}

void FishOrAlien::sortIn() {
    burst();
    copyAt(GameManager::instance->particleEffect, position());
    settle();
    auto home = game().count(*this);
    goTo(game().placeOf(*home), home->localScale().x);
    updateLayer(behindAll);
}

void FishOrAlien::burst() {
    object().child(1)->hide();
    auto blast = copyAt(game().blastPrefab, position());
    if (!isColourBlast) return;
    Colour colour = randomOf(blastColour);
    for (auto& drops : blast->allBelow<Particles>(true)) drops->tints = {colour};
}

/// It stays there, floats, and can be tickled.
void FishOrAlien::goTo(Vec2 home, float size) {
    motion::stopAll(this);
    scaleTo(this, size, 0.9f);
    object().getBelow<Figure>()->get<Collider>()->setOn(true);
    move(this, home, 0.9f).then([this, home] {
        move(this, home + Vec2{0, 0.3f}, 1.2f).ease(Ease::sineInOut).loops(0, Loop::backAndForth);
    });
}

/// Side by side behind the fountain, where the back slopes down to the tail.
void FishOrAlien::ride(Ref<Object> whale, size_t seat) {
    constexpr Vec2 first{-0.1f, 5.1f}, next{0.92f, -0.38f};
    constexpr float size = 0.65f;
    motion::stopAll(this);
    scaleTo(this, size * closeness(), 0.6f);
    Vec2 place = whale->world()(first + next * static_cast<float>(seat));
    jump(this, place, 1.5f, 1, 0.6f).then([this, place] { goTo(place, size * closeness()); });
}

void FishOrAlien::cheer() {
    object().getBelow<Figure>()->get<Animator>()->play("happy");
    punchScale(this, {-0.12f, 0.18f}, 0.6f);
}

void FishOrAlien::leap() {
    Vec2 home = position();
    bool isFish = habitat == Habitat::water;
    motion::stopAll(this);
    jump(this, home, isFish ? 3.6f : -3.6f, 1, 1.2f).then([this, home] { goTo(home, object().localScale().x); });
    for (float when : {0.25f, 0.95f})
        after(when, [home] {
            copyAt(objectTemplate("core/effects/splash"), {home.x, surface});
            play(game().splashSound, {.overlaps = true});
        });
}

void LittleWhale::released() {
    if (isLetGo()) accept();
    Drag::released();
}

void Whale::answer() {
    play(game().splashSound, {.overlaps = true});
    get<Animator>()->play("hop");
    fountain->show();
    drying.stop();
    drying = after(0.9f, [this] { fountain->hide(); });
    game().spout();
}

// ---- The game

void SceneManagerSortFishAndAlien::started() {
    enterWithMusic();
    shuffle(allAlien);
    shuffle(allFish);
    introduce();
}

void SceneManagerSortFishAndAlien::introduce() {
    constexpr Vec2 aside{2.5f, 0};
    play(boingSound);
    for (auto [player, place] : {std::pair{monkey, world().monkey}, std::pair{bunny, world().bunny}}) {
        player->setLocalScale(player->localScale() * place->localScale());
        player->setPosition(place->position());
    }
    waiting = fetch(0, 0);
    waiting->setPosition(world().guest->position() + aside);
    turnZones();
    createFishOrAlien();
}

void SceneManagerSortFishAndAlien::createFishOrAlien() {
    if (monkeyScore == totalRound) return void(run(delayOnWinPop(monkeyUi)));
    if (bunnyScore == totalRound) return void(run(delayOnWinPop(bunnyUi)));
    if (std::max(monkeyScore, bunnyScore) == world().until) return void(run(turnOver()));

    auto creature = waiting ? waiting : fetch(monkeyScore, bunnyScore);
    motion::stopAll(creature);
    bool isLast = std::max(monkeyScore, bunnyScore) == totalRound - 1;
    scaleTo(creature, (isLast ? giantSize : fullSize) * closeness(), 0.4f);
    move(creature, {world().guest->position().x, 0}, 0.4f).then([this, creature] {
        creature->arrive();
        showNextMove();
    });
    bool isAlien = creature->habitat == Habitat::space;
    int aliens = monkeyScore + isAlien, fish = bunnyScore + !isAlien;
    waiting = std::max(aliens, fish) < totalRound ? fetch(aliens, fish) : nullptr;
}

/// The sea runs out and comes back from another side, and everybody moves with it. Now each flick needs a thought.
Routine SceneManagerSortFishAndAlien::turnOver() {
    constexpr Vec2 away{0, -13};
    constexpr float running = 0.5f, pouring = 0.7f;
    play(splashSound, {.overlaps = true});
    shake(mainCamera(), {0.15f, 0.1f}, running + pouring);
    co_await move(world().sea, turned(away, world().turn), running).ease(Ease::quadIn);
    world().sea->hide();
    worldNumber++;
    auto& sea = world().sea;
    sea->setTurn(world().turn);
    sea->setPosition(turned(away, world().turn));
    sea->show();
    move(sea, {0, 0}, pouring).ease(Ease::backOut);
    play(boingSound);
    turnZones();
    moveTo(monkey, world().monkey->position(), pouring);
    moveTo(bunny, world().bunny->position(), pouring);
    for (auto [friends, homes] : {std::pair{&aliens, &world().aliens}, std::pair{&fish, &world().fish}})
        for (size_t i = 0; i < friends->size(); i++) {
            auto one = friends->at(i);
            Vec2 home = placeOf(*homes->at(i));
            float size = homes->at(i)->localScale().x;
            motion::stopAll(one);
            moveTo(one, home, pouring).then([one, home, size] { one->goTo(home, size); });
        }
    co_await seconds(pouring);
    if (worldNumber + 1 < worlds.size()) createFishOrAlien();
}

void SceneManagerSortFishAndAlien::turnZones() {
    constexpr Vec2 up{0, 3};
    for (auto& zone : findAll<Zone>()) {
        float turn = world().turn + (zone->habitat == Habitat::space ? 0.f : 180.f);
        zone->object().setTurn(turn);
        zone->setPosition(turned(up, turn));
    }
}

Vec2 SceneManagerSortFishAndAlien::surfaceAt(Vec2 place) const {
    return world().turn == 90 ? Vec2{0, place.y} : Vec2{place.x, world().turn == 180 ? -surface : surface};
}

/// So small on the way that nobody is in the way of the others.
Tween SceneManagerSortFishAndAlien::moveTo(Ref<Object> who, Vec2 place, float time) {
    Vec2 size = who->localScale();
    scaleTo(who, 0, time / 2).then([who, place] { who->setPosition(place); });
    return scaleTo(who, size, time / 2).after(time / 2).ease(Ease::backOut);
}

/// Under a hanging sea a little nearer to the surface, for there the upper edge is close to those who float.
Vec2 SceneManagerSortFishAndAlien::placeOf(const Object& home) const {
    return home.position() * Vec2{1, world().turn == 180 ? -0.86f : 1.f};
}

/// All of them differ. Whoever is two behind gets the next one.
Ref<FishOrAlien> SceneManagerSortFishAndAlien::fetch(int aliens, int fish) {
    int lead = aliens - fish;
    bool isAlien = lead <= -2 || (lead < 2 && randomInt(0, 2) == 1);
    auto creature = copyAt(isAlien ? allAlien.at(aliens) : allFish.at(fish), {14, 0})->get<FishOrAlien>();
    creature->object().setLocalScale(waitingSize);
    if ((isAlien ? aliens : fish) >= untilCarnival) {
        creature->costume = copy(costumes.at(isAlien), creature);
        creature->object().child(1)->hide();  // seen without bubble or suit
    }
    move(creature, {mainCamera()->view().max.x + 1.5f, 0}, 0.3f);  // the middle belongs to the one before
    return creature;
}

HelpingHand::Move SceneManagerSortFishAndAlien::nextMove() {
    if (cup) return {spouts < spoutsForAll ? whale->fountain : nullptr};
    if (littleWhale->get<Collider>()->isWorking()) return {littleWhale, findFirst<Zone>()};
    for (auto& creature : findAll<FishOrAlien>())
        for (auto& zone : findAll<Zone>())
            if (creature->get<Collider>()->isWorking() && !creature->isDropped && zone->habitat == creature->habitat)
                return {creature, zone};
    return {};
}

Ref<Object> SceneManagerSortFishAndAlien::count(const FishOrAlien& creature) {
    hideHint();
    play(yaySound, {.overlaps = true});
    bool isAlien = creature.habitat == Habitat::space;
    (isAlien ? monkeyScore : bunnyScore)++;
    auto& host = isAlien ? monkey : bunny;
    host->getBelow<Figure>()->get<Animator>()->play(isAlien ? "Baby_gets_candy" : "a_happy");
    scaleTo(host, host->localScale().x * 1.05f, 0.5f).ease(Ease::backOut);  // bursting with pride
    Journey::getAllOn(static_cast<float>(std::max(monkeyScore, bunnyScore)) / static_cast<float>(totalRound));
    after(0.35f, &SceneManagerSortFishAndAlien::createFishOrAlien);
    auto& friends = isAlien ? aliens : fish;
    for (auto& one : friends) one->cheer();
    friends.push_back(creature.object().get<FishOrAlien>());
    return (isAlien ? world().aliens : world().fish).at(friends.size() - 1);
}

/// Wherever the child lets it go, it dives.
Routine SceneManagerSortFishAndAlien::welcomeLittleWhale() {
    constexpr Vec2 depth{0.6f, -7};
    littleWhale->object().setLocalScale(closeness());
    littleWhale->setPosition({mainCamera()->view().max.x + 3, 0});
    littleWhale->show();
    play(boingSound);
    co_await move(littleWhale, {world().guest->position().x, 0}, 0.8f).ease(Ease::backOut);
    littleWhale->defaultPosition = littleWhale->position();
    littleWhale->get<Collider>()->setOn(true);
    help->hurry();
    co_await until([this] { return littleWhale->isDropped; });
    hideHint();
    copyAt(blastPrefab, littleWhale->position());
    littleWhale->object().child("Bubble")->hide();
    play(yaySound, {.overlaps = true});
    cheerAll();
    co_await jump(littleWhale, depth, 3, 1, 0.8f);
    littleWhale->hide();
}

/// It comes up again between sea and sky, as large as both, and takes the cup and all aliens on its back.
Routine SceneManagerSortFishAndAlien::delayOnWinPop(Ref<Object> winner) {
    constexpr float rising = 1.2f, depth = -2.6f;
    co_await seconds(0.6f);
    co_await run(turnOver());
    play(cheerKidSound);
    winner->show();
    co_await run(welcomeLittleWhale());
    whale->show();
    waves->show();
    play(splashSound, {.overlaps = true});
    for (float side : {-2.6f, 0.f, 2.6f}) copyAt(objectTemplate("core/effects/splash"), {side, surface});
    co_await move(whale, {whale->position().x, depth}, rising).ease(Ease::backOut);
    for (size_t i = 0; i < aliens.size(); i++) aliens[i]->ride(whale, i);
    winner->setParent(nullptr);  // it is for all
    scaleTo(winner, 1.3f * closeness(), 0.6f);
    cupPlace = whale->fountain->position() + Vec2{0, 0.5f};
    co_await jump(winner, cupPlace, 1, 1, 0.6f);
    cup = winner;
    help->hurry();
}

/// Each time the cup flies higher.
void SceneManagerSortFishAndAlien::spout() {
    if (!cup || spouts == spoutsForAll) return;
    spouts++;
    float height = 0.5f + 0.5f * static_cast<float>(spouts), lasts = 0.5f + 0.2f * static_cast<float>(spouts);
    motion::stopAll(cup);  // it may still be up there
    jump(cup, cupPlace, height, 1, lasts);
    turnBy(cup, 360 - cup->turn(), lasts);
    cheerAll();
    for (auto* friends : {&fish, &aliens})
        if (spouts <= static_cast<int>(friends->size())) (*friends)[spouts - 1]->leap();
    if (spouts == spoutsForAll) gameOver();
}

std::string SceneManagerSortFishAndAlien::mistakeInScene() const {
    for (auto& one : worlds)
        for (auto* places : {&one.aliens, &one.fish})
            if (static_cast<int>(places->size()) < one.until) return "each of those that are sorted needs a place";
    if (worlds.size() < 2 || worlds.back().until != totalRound) return "the last world is for the cup";
    return static_cast<int>(std::min(allAlien.size(), allFish.size())) < totalRound ? "too few aliens or fish" : "";
}

}  // namespace sort_fish_and_aliens
