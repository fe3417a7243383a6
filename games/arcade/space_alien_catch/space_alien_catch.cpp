#include "games/arcade/space_alien_catch/space_alien_catch.h"

#include "core/sound_manager/sound_manager.h"
#include "engine/figure.h"
#include "engine/touch.h"

namespace space_alien_catch {

constexpr int seats = 5, saucers = 3;
constexpr Vec2 inHole{0, -2.6f};  // below its opening

// ---- An alien

Routine SpaceAlienMove::AlienUpDown() {
    constexpr float climb = 1.2f;
    auto collider = get<Collider>();
    Vec2 top = object().localPosition();
    object().setLocalPosition(top + inHole);
    isWaiting = true;
    co_await moveLocal(this, top, climb).ease(Ease::backOut);
    co_await seconds(randomFloat(1, 3));
    isWaiting = false;
    collider->setOn(false);
    co_await moveLocal(this, top + inHole, climb).ease(Ease::quadIn);
    SceneManagerSpaceAlien::instance->WrongMatchAddRemove(this);
}

void SpaceAlienMove::pressed() { SceneManagerSpaceAlien::instance->tap(*this); }

void SpaceAlienMove::beHooked() {
    cycle.stop();
    motion::stopAll(this);
    get<Collider>()->setOn(false);
    isCorrect = true;
    isWaiting = false;
    get<Animator>()->play("scared");
}

void SpaceAlienMove::duck() {
    get<Animator>()->play("giggle");
    play(SceneManagerSpaceAlien::instance->laugh, {.overlaps = true});
}

void SpaceAlienMove::sink() {
    cycle.stop();
    motion::stopAll(this);
    get<Collider>()->setOn(false);
    isWaiting = false;
    moveLocal(this, inHole, 0.5f).ease(Ease::quadIn).then([this] { destroy(); });
}

void SpaceLand::pressed() { SceneManagerSpaceAlien::instance->shootAt(touchingFinger().position()); }

// ---- Who comes out

void SceneManagerSpaceAlien::started() {
    beginGame();
    AlienSuffle();
}

/// Saucer by saucer, the shuffled order says which kind is wanted.
void SceneManagerSpaceAlien::AlienSuffle() {
    std::vector<int> order;
    for (int i = 0; i < static_cast<int>(alienList.size()); i++) order.push_back(i);
    shuffle(order);
    auto before = std::tuple(alienList, alienColor, alienImgList);
    for (size_t i = 0; i < order.size(); i++) {
        alienList[i] = std::get<0>(before).at(order[i]);
        alienColor[i] = std::get<1>(before).at(order[i]);
        alienImgList[i] = std::get<2>(before).at(order[i]);
    }
    run(AlienAdd());
}

Routine SceneManagerSpaceAlien::AlienAdd() {
    selectAlien = spaceshipCount;
    deactiveAlienList.clear();
    for (int kind = 0; kind < static_cast<int>(alienList.size()); kind++) deactiveAlienList.push_back(kind);
    co_await seconds(0.5f);
    run(UfoMove());
    std::vector<int> holes;
    for (int i = 0; i < static_cast<int>(alienPosList.size()); i++) holes.push_back(i);
    shuffle(holes);
    for (size_t i = 0; i < holes.size(); i++) {  // every second one, so that the wanted kind of the next saucer waits its turn
        int kind = deactiveAlienList.at(i);
        deactiveAlienList.erase(deactiveAlienList.begin() + static_cast<long>(i));
        comeOut(kind, holes[i]);
        co_await seconds(0.2f);
    }
}

void SceneManagerSpaceAlien::comeOut(int kind, int hole) {
    auto alien = copy(alienList.at(kind), alienPosList.at(hole))->get<SpaceAlienMove>();
    alien->object().setLocalPosition({0, 0});
    alien->kind = kind;
    alien->hole = hole;
}

void SceneManagerSpaceAlien::nextOut(int hole) {
    int next = deactiveAlienList.front();
    deactiveAlienList.pop_front();
    comeOut(next, hole);
}

void SceneManagerSpaceAlien::WrongMatchAddRemove(Ref<SpaceAlienMove> alien) {
    alien->destroy();
    deactiveAlienList.insert(deactiveAlienList.begin() + 1, alien->kind);
    nextOut(alien->hole);
}

// ---- The saucer and its rope

Routine SceneManagerSpaceAlien::UfoMove() {
    auto saucer = copy(ufo);
    ufoComponent = saucer->get<UfoComponent>();
    ufoComponent->ufoFront->colour = ufoComponent->ufoBack->colour = alienColor.at(selectAlien);
    ufoComponent->alienImg->picture = alienImgList.at(selectAlien);
    ufoComponent->thoughtBubble->hide();
    play(ufoSound);
    Vec2 place = ufoPos->position();
    saucer->setPosition(place + Vec2{0, 8});
    co_await move(saucer, place, 1).ease(Ease::backOut);
    auto bubble = ufoComponent->thoughtBubble;
    bubble->show();
    bubble->setLocalScale(0);
    scaleTo(bubble, 1, 0.4f).ease(Ease::backOut);
    isClicked = false;
    isGameReset = true;
    help->hurry();
}

void SceneManagerSpaceAlien::tap(SpaceAlienMove& alien) {
    if (!isGameReset || std::exchange(isClicked, true)) return;
    if (alien.kind == selectAlien) return void(run(fetch(&alien)));
    alien.duck();
    run(miss(alien.position() + Vec2{0, 1.6f}));
}

void SceneManagerSpaceAlien::shootAt(Vec2 place) {
    if (isGameReset && !std::exchange(isClicked, true)) run(miss(place));
}

Routine SceneManagerSpaceAlien::miss(Vec2 place) {
    auto rope = ufoComponent->rope;
    play(ropeSound);
    co_await rope->shootTo(place, 0.5f);
    play(wrong);
    co_await rope->comeBack(0.5f);
    isClicked = false;
}

Routine SceneManagerSpaceAlien::fetch(Ref<SpaceAlienMove> alien) {
    auto rope = ufoComponent->rope;
    int seat = countAlien++;
    alien->beHooked();
    play(ropeSound);
    constexpr Vec2 head{0, 1.9f};
    co_await rope->shootTo(alien->position() + head, 0.5f);
    // All of it comes out of the hole and up to the saucer.
    alien->object().setParent(rope->hook());
    shiftOrder(alien, 300);
    scaleTo(alien, 0.35f, 0.6f);
    co_await rope->comeBack(0.5f);
    auto place = ufoComponent->alienposInUfo.at(seat);
    alien->object().setParent(place);
    jump(alien, place->position(), 0.8f, 1, 0.5f);
    turnTo(alien, 0, 0.3f);
    co_await scaleTo(alien, 0.46f, 0.5f);
    auto light = ufoComponent->ufoLight.at(seat);
    light->picture = onOffList.at(1);
    punchScale(light, {0.5f, 0.5f}, 0.5f);
    play(correct);
    alien->get<Animator>()->play("nose on the glass");
    // The same kind is the next but one to come.
    deactiveAlienList.insert(deactiveAlienList.begin() + 1, selectAlien);
    nextOut(alien->hole);
    if (countAlien < seats) {
        isClicked = false;
    } else {
        isGameReset = false;
        run(ResetUfo());
    }
}

// ---- It is full

Routine SceneManagerSpaceAlien::ResetUfo() {
    auto saucer = &ufoComponent->object();
    ufoComponent->thoughtBubble->hide();
    for (auto& friendly : saucer->allBelow<SpaceAlienMove>()) friendly->get<Animator>()->play("happy");
    copyAt(objectTemplate("core/effects/confetti"), saucer->position() + Vec2{0, 3});
    play(ufogone);
    for (auto& alien : findAll<SpaceAlienMove>())
        if (!alien->isCorrect) alien->sink();
    co_await seconds(1);
    ufoComponent->rope->hide();
    auto place = ufoendPos.at(spaceshipCount);
    co_await moveBy(saucer, {0, 9}, 1.3f).ease(Ease::quadIn);
    saucer->setParent(place);
    saucer->setPosition(place->position());
    saucer->setLocalScale(1);
    countAlien = 0;
    if (++spaceshipCount < saucers)
        run(AlienAdd());
    else
        run(UfoDestroy());
}

/// Up there all saucers wait, and all wave. Then they fly home one after another.
Routine SceneManagerSpaceAlien::UfoDestroy() {
    co_await move(cameraMove, {0, 15}, 1.4f).ease(Ease::sineInOut);
    for (auto& place : ufoendPos)
        for (auto& alien : place->allBelow<Animator>())
            if (alien->knows("dance")) alien->play("dance");
    play(correct);
    co_await seconds(2.5f);
    for (auto& place : ufoendPos) {
        play(ufogone, {.overlaps = true});
        moveBy(place, {0, 12}, 1).ease(Ease::backIn);
        co_await seconds(0.6f);
    }
    GameOver();
}

HelpingHand::Move SceneManagerSpaceAlien::nextMove() {
    if (!isGameReset || isClicked) return {};
    for (auto& alien : findAll<SpaceAlienMove>())
        if (alien->kind == selectAlien && alien->isWaiting) return {&alien->object(), nullptr};
    return {};
}

}  // namespace space_alien_catch
