#include "games/vehicles/fix_the_boat/fix_the_boat.h"

#include "core/helpers/draw.h"
#include "core/motion/journey.h"
#include "core/sound_manager/sound_manager.h"
#include "engine/figure.h"

namespace fix_the_boat {

namespace {
SceneManagerFixTheBoat& game() { return *SceneManagerFixTheBoat::instance; }
constexpr int enoughBubbles = 70, enoughPaint = 5000, enoughSpouts = 3;
constexpr float onWhale = 0.52f;  // so small is the boat there
constexpr Vec2 whalesBack{-0.5f, 0.3f};
}  // namespace

void Scrubber::work() {
    Vec2 place = position();
    bool isHere = false;
    for (auto& one : collidersAt(place)) isHere |= one == hull;
    if (!isHere) return hush(game().scrubbingSound);
    play(game().scrubbingSound, {.loops = true});
    game().face->picture = game().ticklish;
    if (std::abs(place.x - startPos.x) <= 0.4f && std::abs(place.y - startPos.y) <= 0.4f) return;
    for (auto* bubble : foamParent->children())
        if (distance(bubble->position(), place) < 0.25f) return;
    startPos = place;
    for (Vec2 beside : {Vec2{0, 0}, Vec2{-0.3f, 0.35f}, Vec2{0.3f, -0.35f}}) {
        auto bubble = copyAt(soapBubble, place + beside, foamParent);
        bubble->setLocalTurn(randomFloat(-30, 30));
        bubble->setLocalScale(randomFloat(0.5f, 0.9f));
        foamCount++;
    }
}

void Scrubber::rest() {
    hush(game().scrubbingSound);
    game().face->picture = game().seasick;
    if (foamCount > enoughBubbles) game().scrubbed();
}

void Bucket::work() {
    setPosition({position().x, 3.5f});
    if (!water->isShown()) pour(true);
    play(game().showerSound, {.loops = true});
    game().wash();
    game().showerAt(position().x);
    for (auto* bubble : foam->children()) {
        auto sprite = bubble->get<Sprite>();
        if (!sprite->isOn() || std::abs(bubble->position().x - position().x) > 0.7f || bubble->tag == "washed") continue;
        bubble->tag = "washed";
        foamRemoveCount++;
        moveBy(bubble, {0, -1}, 2);
        fade(sprite, 0, 2);
    }
}

void Bucket::pour(bool isPouring) {
    water->setShown(isPouring);
    turnTo(pail, isPouring ? 110 : 0, 0.15f);
}

void Bucket::rest() {
    pour(false);
    hush(game().showerSound);
    if (foamRemoveCount == static_cast<int>(foam->children().size())) game().rinsed();
}

void Fish::released() {
    if (isLetGo() && game().deliver(this)) accept();
    Drag::released();
}

void Whale::pressed() {
    if (game().step != SceneManagerFixTheBoat::spouting) return;
    spouts++;
    game().spouted();
}

void SceneManagerFixTheBoat::started() {
    beginGame();
    for (size_t i = 0; i < boatHole.size(); i++) {
        std::swap(boatPatchSprite[i],
                  boatPatchSprite[static_cast<size_t>(randomInt(static_cast<int>(i), static_cast<int>(boatPatchSprite.size())))]);
        patches.push_back(patch->child(i));
        patches[i]->get<Sprite>()->picture = boatHole[i]->get<Sprite>()->picture = boatPatchSprite[i];
    }
    swapPlaces(patches, static_cast<int>(patches.size()));
    Vec2 home = patch->localPosition();
    patch->setLocalPosition(home + Vec2{20, 0});
    play(slideSound);
    moveLocal(patch, home, 1).then([this] {
        for (auto& one : patches) one->get<Drag>()->defaultPosition = one->position();
    });
    Patch::onFixed.listen(this, [this](Ref<Object> fixed) {
        fixed->setParent(boat);
        boat->play("tap");
        if (++patchDropCount < static_cast<int>(patches.size())) return;
        after(1, [this] {
            step = nailing;
            play(sparkleSound);
            hammer->begin(patches);
        });
    });
    hammer->onDone.listen(this, [this] { next(scrubbing, scrubber); });
    brush->onRest.listen(this, [this] {
        face->picture = proud;
        arrow->setShown(arrow->isShown() || colourSprite->covered > enoughPaint);
    });
    brush->onTaken.listen(this, [this] {
        face->picture = ticklish;
        if (!colourSprite->covered) help->hurry();
    });
}

void SceneManagerFixTheBoat::next(Step to, Ref<Object> tool) {
    step = to;
    coast->getOn(static_cast<float>(to) / static_cast<float>(sailing));
    play(sparkleSound);
    tool->show();
    help->hurry();
}

void SceneManagerFixTheBoat::scrubbed() {
    if (step != scrubbing) return;
    scrubber->hide();
    next(rinsing, bucket);
}

void SceneManagerFixTheBoat::wash() {
    for (auto& one : std::exchange(dirt, {})) fade(one, 0, 3);
}

/// The monkey gets its share of the water.
void SceneManagerFixTheBoat::showerAt(float x) {
    if (std::abs(x - monkey->position().x) < 0.7f && monkey->state() == "idle") monkey->play("giggle");
}

void SceneManagerFixTheBoat::rinsed() {
    if (step != rinsing) return;
    face->picture = proud;
    bucket->hide();
    step = painting;
    coast->getOn(static_cast<float>(painting) / static_cast<float>(sailing));
    run(colourSetup());
}

Routine SceneManagerFixTheBoat::colourSetup() {
    boat->play("hop");
    co_await seconds(1);
    colourButtonParent->show();
    for (auto* button : colourButtonParent->children()) {
        button->show();
        SoundManager::instance->playButtonSound(0);
        co_await seconds(0.3f);
    }
}

void SceneManagerFixTheBoat::fishGameEnterAnimationPlay() {
    if (step != painting) return;
    step = sailing;
    brush->hide();
    colourSprite->get<Collider>()->setOn(false);
    play(popSound);
    copyAt(objectTemplate("core/effects/pop"), arrow->position());
    arrow->hide();
    colourButtonParent->child(0)->get<ColourTab>()->tick->hide();
    colourButtonParent->hide();
    run(sail());
}

Routine SceneManagerFixTheBoat::sail() {
    constexpr float sizeAtSea = 1.2f;
    constexpr Vec2 atSea{0, -0.5f};
    play(yaySound);
    monkey->play("happy");
    moveBy(beach, {0, -1}, 1.2f);
    scaleTo(boat, sizeAtSea, 1.2f).ease(Ease::sineInOut);  // the sail needs room
    move(boat, atSea, 1.2f).ease(Ease::sineInOut);
    co_await moveBy(swell, {0, 4.3f}, 1.2f);
    stripes->colour = brush->colour;
    mast->show();
    play(slideSound);
    mast->setLocalScale({1, 0.1f});
    scaleTo(mast, 1, 0.7f).ease(Ease::backOut);
    boat->play("float");
    moveBy(swell, {0.8f, 0}, 1.6f).ease(Ease::sineInOut).loops(0, Loop::backAndForth);
    monkey->play("wave");
    play(splashSound);
    for (auto& friendly : beach->allBelow<Figure>()) friendly->get<Animator>()->play("happy");
    co_await moveBy(beach, {-26, -4}, 2.4f).ease(Ease::quadIn);
    beach->hide();
    moveBy(swimmers, {0, 3}, 1).ease(Ease::backOut);
    play(helloSound);
    step = fishing;
    fishActive();
}

void SceneManagerFixTheBoat::fishActive() {
    std::vector<int> kinds = draw(static_cast<int>(fishes.size()), numberOfFishToAppear);
    // Whoever is aboard already is not wished for again.
    auto isAboard = [this](int kind) { return std::ranges::count(crew, fishes.at(kind)) > 0; };
    auto thought = std::ranges::find_if_not(kinds, isAboard) - kinds.begin();
    for (int i = 0; i < numberOfFishToAppear; i++) {
        Vec2 place = fishPlaces.at(i)->position();
        auto fish = copyAt(fishPrefab, place - Vec2{0, 4}, fishPlaces[i]);
        fish->get<Sprite>()->picture = fishes.at(kinds[i]);
        fish->get<Collider>()->setOn(false);
        fish->show();
        move(fish, place, 0.7f).after(0.15f * i).ease(Ease::backOut).then([fish] {
            fish->get<Fish>()->defaultPosition = fish->position();
            fish->get<Collider>()->setOn(true);
        });
        if (i == thought) wishedFish = fish;
    }
    play(splashSound);
    wished->picture = fishes.at(kinds[thought]);
    thoughtBubble->show();
}

bool SceneManagerFixTheBoat::deliver(Ref<Fish> fish) {
    if (fish->position().y < -2) return false;
    if (fish->get<Sprite>()->picture != wished->picture) {
        monkey->play("no");
        play(noSound);
        return false;
    }
    monkey->play("happy");
    play(yaySound);
    thoughtBubble->hide();
    for (auto& place : fishPlaces)
        for (auto& one : std::vector(place->children())) {
            if (one == fish->objectPointer()) continue;
            one->get<Collider>()->setOn(false);
            Ref<Object> other = one;
            moveBy(other, {0, -4}, 0.5f).ease(Ease::quadIn).then([other] { other->destroy(); });
        }
    crew.push_back(wished->picture);
    run(climbIn(fish, rim.at(fishGameCounter)));
    fishGameCounter++;
    get<Journey>()->getOn(static_cast<float>(fishGameCounter) / static_cast<float>(numberOfFishToAppear));
    if (fishGameCounter < numberOfFishToAppear) {
        after(1, &SceneManagerFixTheBoat::fishActive);
    } else {
        run(whaleComes());
    }
    return true;
}

/// The largest of all wants to play, too.
Routine SceneManagerFixTheBoat::whaleComes() {
    constexpr float rising = 1.2f, low = 2.6f;
    constexpr Vec2 place{0.3f, -4.5f};
    co_await seconds(0.9f);
    motion::stopAll(swell);
    play(splashSound);
    whale->show();
    moveBy(swell, {0, -low}, rising).ease(Ease::sineInOut);
    move(whale, place, rising).ease(Ease::backOut);
    scaleTo(boat, boat->object().localScale() * onWhale, rising).ease(Ease::sineInOut);
    monkey->play("happy");
    co_await move(boat, whalesBack, rising).ease(Ease::backOut);
    play(cheerSound);
    step = spouting;
    help->hurry();
}

/// Higher each time, and all who are aboard leap.
void SceneManagerFixTheBoat::spouted() {
    constexpr float higher = 0.62f, leaping = 0.7f, leap = 0.7f, keel = 0.6f, column = 7;
    play(splashSound, {.overlaps = true});
    copyAt(objectTemplate("core/effects/splash"), whale->fountain->position() + Vec2{0, 1});
    punchScale(whale, {0.06f, -0.08f}, 0.5f);
    whale->fountain->show();
    Vec2 top = whalesBack + Vec2{0, higher * static_cast<float>(whale->spouts)};  // wherever the last leap has got to
    float height = top.y - keel - whale->fountain->position().y;
    scaleTo(whale->fountain, {1, std::max(0.05f, height / column)}, 0.3f).ease(Ease::backOut);
    jump(boat, top, leap, 1, leaping);
    jump(rim.front()->parent(), top, leap * 1.8f, 1, leaping);
    monkey->play("happy");
    if (whale->spouts < enoughSpouts) return;
    step = done;
    run(comeHome());
}

/// It brings them back to the beach with all that was caught, and who waited there comes aboard. The sea stays in front of the
/// sand, so that the whale swims, and who lives in it dives.
Routine SceneManagerFixTheBoat::comeHome() {
    constexpr float below = 9, behindHull = 8;
    constexpr float tide = 2;
    constexpr Vec2 shore{0, -1.6f}, aboard{2.3f, 0.46f};
    play(cheerSound);
    copyAt(objectTemplate("core/effects/confetti"), {0, 5.4f});
    beach->setPosition(shore - Vec2{0, below});
    beach->show();
    beach->child("Blossoms")->child("Rainbow")->hide();  // not over the moon
    moveBy(swimmers, {0, -4}, 0.8f).ease(Ease::quadIn);
    moveBy(swell, {0, tide}, 1.4f).ease(Ease::sineInOut);
    co_await move(beach, shore, 1.4f).ease(Ease::quadOut);
    play(helloSound);
    cub->setParent(boat);
    shiftOrder(cub, behindHull);
    co_await jump(cub, boat->object().world()(aboard), 1.8f, 1, 0.7f);
    cub->getBelow<Animator>()->play("dance");
    monkey->play("dance");
    play(yaySound);
    gameOver();
}

/// It leaps behind the boat's rim and looks out from there. Each one brings something that makes the boat finer.
Routine SceneManagerFixTheBoat::climbIn(Ref<Object> fish, Ref<Object> seat) {
    fish->get<Collider>()->setOn(false);
    co_await moveBy(fish, Vec2{0, 2}, 0.3f);
    fish->setParent(seat);
    fish->get<Fish>()->remove();
    auto picture = fish->get<Sprite>();
    picture->order = 9;
    scaleTo(fish, 0.6f, 0.4f);
    co_await jump(fish, seat->position() + Vec2{0, 0.85f}, 1.5f, 1, 0.5f);
    play(splashSound);
    punchScale(fish, {0.2f, -0.2f}, 0.4f);
    boat->play("tap");
    auto gift = gifts.at(fishGameCounter - 1);
    gift->show();
    copyAt(objectTemplate("core/effects/success"), boundsOf(*gift).middle());
}

/// The one farthest from where the bucket hangs: on its way it washes away the others.
Ref<Object> SceneManagerFixTheBoat::lastFoam() const {
    Ref<Object> last = boat;
    float farthest = 0;
    for (auto* bubble : bucket->foam->children()) {
        float away = std::abs(bubble->position().x - bucket->defaultPosition.x);
        if (bubble->tag == "washed" || away <= farthest) continue;
        farthest = away;
        last = bubble;
    }
    return last;
}

HelpingHand::Move SceneManagerFixTheBoat::nextMove() {
    if (step == patching)
        for (size_t i = 0; i < patches.size(); i++)
            if (boatHole[i]) return {patches[i], boatHole[i]};
    if (step == nailing) return {hammer};
    if (step == scrubbing) return {scrubber, bare.on(*scrubber->hull, scrubber->foamParent->children())};
    if (step == rinsing) return {bucket, lastFoam()};
    if (step == painting && arrow->isShown()) return {arrow};
    if (step == painting && brush->object().isShown()) return {brush, bare.at(colourSprite->barestPlace())};
    if (step == painting && !colourButtonParent->children().empty() && colourButtonParent->children().back()->isActive())
        return {colourButtonParent->child(0)};
    if (step == spouting) return {whale};
    if (step == fishing && wishedFish && thoughtBubble->isShown()) return {wishedFish, boat};
    return {};
}

std::string SceneManagerFixTheBoat::mistakeInScene() const {
    if (!patch || patch->children().size() != boatHole.size() || boatPatchSprite.size() < boatHole.size())
        return "each hole needs a patch and a shape of its own";
    auto catches = static_cast<size_t>(numberOfFishToAppear);
    return fishes.size() < catches || fishPlaces.size() < catches || rim.size() < catches || gifts.size() < catches
               ? "there are too few fish, or places for them"
               : "";
}

}  // namespace fix_the_boat
