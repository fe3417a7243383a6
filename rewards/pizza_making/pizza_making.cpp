#include "rewards/pizza_making/pizza_making.h"

#include <numeric>

#include "core/ads/ad_manager.h"
#include "core/game_frame/closing_circle.h"
#include "core/game_manager/game_manager.h"
#include "core/motion/zoom.h"
#include "engine/camera.h"
#include "engine/particles.h"

namespace pizza_making {

namespace {
auto& game() { return *SceneManagerPizzaMaking::instance; }
}  // namespace

void PizzaOrder::answer() {
    SoundManager::instance->playButtonSound();
    get<Collider>()->setOn(false);
    game().transitGameToPizzaMakingPart();
}

void ShopProp::answer() {
    if (!std::exchange(canPlay, false)) return;
    get<Animator>()->play("play");
    play(sound, {.overlaps = true});
}

void GuestTap::pressed() {
    play(laugh);
    punchScale(this, {0.06f, -0.08f}, 0.4f);
    copyAt(objectTemplate("core/effects/hearts"), position() + Vec2{0, 3.5f});
}

// ---- The shop

void SceneManagerPizzaMaking::started() {
    hasNewTopping = beginVisit(Badge::pizza, bgMusic);
    AdManager::instance->showBanner();
    guestExitPos = guest->position();
    view = mainCamera()->position();
    book->readyStickerPanel();
    welcomeGuest();
    help->next = [this]() -> HelpingHand::Move {
        if (book->isOpen()) return {book->stickerToTake(), {}};
        if (auto& waiting = get<TouchEach>()->waiting(); !waiting.empty()) return {waiting.front(), {}};
        return GameManager::instance->disableClickOnScreen ? HelpingHand::Move{} : asked;
    };
    ask(pizzaFull);
    after(0.2f, [this] {
        play(greeting);
        shopBaker->play("wave");
    });
}

/// Each pizza is for somebody else and has his ears, and the walls have another colour.
void SceneManagerPizzaMaking::welcomeGuest() {
    auto& won = GameManager::instance->gameData.numberOfStickerToShow;
    int count = static_cast<int>(guests.size());
    int next = book->checkAvailableSticker() < 0 ? randomInt(0, count) : std::accumulate(won.begin(), won.end(), 0) % count;
    watchers.push_back(guest->get<Figure>());
    for (auto& one : watchers) one->become(guests.at(next).puppet->name());
    for (auto& one : ears) one->picture = guestsEars.at(next);
    for (auto& wall : walls) wall->picture = papers.at(next % papers.size());
    for (auto& part : worktops) part->picture = tops.at(next % tops.size());
    visitor = static_cast<size_t>(next);
}

void SceneManagerPizzaMaking::ask(Ref<Object> thing, Ref<Object> goal) {
    asked = {thing, goal};
    help->hurry();
}

void SceneManagerPizzaMaking::transitGameToPizzaMakingPart() {
    ask();
    run(orderPizza());
}

Routine SceneManagerPizzaMaking::orderPizza() {
    auto circle = transitCircle->get<ClosingCircle>();
    co_await circle->close(0.6f);
    pizzaShopPart->hide();
    pizzaMakingPart->show();
    run(appearPhase1());
    co_await circle->open(0.6f);
}

// ---- From step to step

void SceneManagerPizzaMaking::showStep(int step) {
    phases.at(step)->show();
    if (step > 0) phases.at(step - 1)->hide();
}

Tween SceneManagerPizzaMaking::slideIn(Ref<Object> thing, Vec2 from) {
    thing->show();
    Vec2 home = thing->localPosition();
    thing->setLocalPosition(home + from);
    randomAppearSoundPlay();
    return moveLocal(thing, home, 0.8f).ease(Ease::backOut);
}

Tween SceneManagerPizzaMaking::slideOut(Ref<Object> thing, Vec2 by) {
    Vec2 home = thing->localPosition();
    randomAppearSoundPlay();
    return moveLocal(thing, home + by, 0.7f).ease(Ease::quadIn).then([thing, home] {
        thing->hide();
        thing->setLocalPosition(home);
    });
}

Tween SceneManagerPizzaMaking::goOnTo(float x, float seconds) {
    constexpr float besideTheView = 3.6f;
    baker->play("run");
    Vec2 place{x + besideTheView, baker->position().y};
    move(baker, place, seconds).ease(Ease::quadInOut).then([this] { baker->play("idle"); });
    return move(mainCamera(), {x, view.y}, seconds).ease(Ease::quadInOut);
}

// ---- The guest takes the box

void SceneManagerPizzaMaking::onNextButtonPhase6Tap() {
    ask();
    nextButtonPhase6->hide();
    selectedSticker = {};
    GameManager::instance->disableClickOnScreen = true;
    run(deliver());
}

Routine SceneManagerPizzaMaking::deliver() {
    slideOut(stickerBookButton, {-8, 0});
    auto circle = transitCircle->get<ClosingCircle>();
    transitCircle->setPosition(mainCamera()->position());
    co_await circle->close(0.7f);
    pizzaBox->object().setParent(pizzaShopPart);
    pizzaBox->setPosition(pizzaBoxModifiedTransform->position());
    pizzaBox->object().setLocalTurn(pizzaBoxModifiedTransform->localTurn());
    pizzaBox->object().setLocalScale(pizzaBoxModifiedTransform->localScale());
    pizzaMakingPart->hide();
    pizzaFull->hide();
    pizzaShopPart->show();
    mainCamera()->setPosition(view);
    transitCircle->setPosition(view);
    circle->open(0.7f);

    play(greeting);
    guest->play("walk");
    co_await move(guest, guestMovePos->position(), 1).ease(Ease::linear);
    guest->play("sniff");
    co_await showPortrait();
    co_await eatTogether();
    run(removeGuest());
}

/// The pizza looks out of its box, and he sees himself.
Routine SceneManagerPizzaMaking::showPortrait() {
    constexpr float size = 0.74f;
    constexpr Vec2 aboveTheCounter{-1, 0.35f};
    auto portrait = &pizza->object();
    portrait->setParent(pizzaShopPart);
    portrait->setPosition(pizzaBox->position());
    portrait->setLocalTurn(0);
    portrait->setLocalScale(0.2f);
    shiftOrder(portrait, 300);
    portrait->show();
    play(arrival, {.overlaps = true});
    scaleTo(portrait, size, 0.5f).ease(Ease::backOut);
    co_await move(portrait, aboveTheCounter, 0.5f);
    pizza->face->play("giggle");
    guest->play("happy");
    shopBaker->play("clap");
    copyAt(objectTemplate("core/effects/hearts"), portrait->position() + Vec2{0, 2});
    co_await seconds(1.5f);
}

/// The guest cannot wait, and the baker is hungry, too. The view comes close to them until all is eaten.
Routine SceneManagerPizzaMaking::eatTogether() {
    constexpr Vec2 table{-0.7f, -1.1f};
    constexpr float closer = 0.74f, coming = 0.8f;
    auto camera = mainCamera();
    float size = camera->size;
    move(camera, table, coming);
    zoomTo(camera, size * closer, coming);
    std::vector<Ref<Object>> pieces;
    auto cheese = cheeseOnSlices.at(std::ranges::find(meltPizzaImages, cheeseMelt->picture) - meltPizzaImages.begin());
    for (auto& place : plates) {
        auto piece = copyAt(slice, pizza->position());
        piece->child("Sauce")->get<Sprite>()->colour = pizza->pizzaSauceWhite->colour;
        piece->child("Cheese")->get<Sprite>()->picture = cheese;
        showWhole(piece->child(0)->get<Sprite>(), selectedTopping->picture(), 0.6f);
        scaleTo(pizza, pizza->object().localScale() * 0.8f, 0.2f);
        play(arrival, {.overlaps = true});
        jump(piece, place->position(), 1.2f, 1, 0.35f);
        pieces.push_back(piece);
        co_await seconds(0.2f);
    }
    pizza->hide();
    co_await seconds(0.2f);
    std::vector<Ref<Object>> eaters{guest, shopBaker};
    co_await meal->share(pieces, eaters);
    std::function<void(Ref<Object>)> breathe = [this](Ref<Object> eater) { breatheOut(eater); };
    auto breathing = run(get<TouchEach>()->go(eaters, breathe));
    co_await breathing;
    co_await seconds(1.2f);
    move(camera, view, coming);
    zoomTo(camera, size, coming);
}

/// Fire, bubbles, notes or hearts: whoever is touched breathes them at the other one.
void SceneManagerPizzaMaking::breatheOut(Ref<Object> eater) {
    constexpr Range toTheRight{8, 50}, toTheLeft{130, 172};
    constexpr float lips = 0.55f;
    bool isGuest = eater == Ref<Object>(&guest->object());
    Vec2 mouth = eater->get<Figure>()->point("mouth") + Vec2{isGuest ? -lips : lips, 0};
    auto particles = copyAt(breath, mouth)->get<Particles>();
    particles->pictures = {taste};
    particles->angle = isGuest ? toTheLeft : toTheRight;
    eater->get<Animator>()->play("giggle");
    eater->get<Collider>()->setOn(true);
    play(AudioClip("burp"));
}

Routine SceneManagerPizzaMaking::removeGuest() {
    co_await jump(pizzaBox, pizzaToHandTransform->position(), 1, 1, 0.5f);
    pizzaBox->object().setParent(guestPizzaHand);
    guest->play("carry_dance");
    play(happySound);
    copyAt(objectTemplate("core/effects/hearts"), guest->position() + Vec2{0, 3.5f});
    co_await seconds(0.8f);
    turnGuest();
    guest->play("carry_walk");
    move(guest, guestExitPos, 1.4f).ease(Ease::linear).then([this] { guest->play("carry_dance"); });
    int sheet = book->checkAvailableSticker();
    if (sheet >= 0) {
        Picture sticker = book->win(sheet);
        co_await showStickerCollectPanel(sticker);
    }
    co_await seconds(0.2f);
    co_await transitCircle->get<ClosingCircle>()->close(0.7f);
    GameManager::instance->goToScene(object().scene().name, false);
}

/// He walks off the other way; what he holds is not mirrored.
void SceneManagerPizzaMaking::turnGuest() {
    pizzaBox->object().setParent(pizzaShopPart);
    guest->object().setLocalScale(guest->object().localScale() * Vec2{-1, 1});
    pizzaBox->object().setParent(guestPizzaHand);
}

Routine SceneManagerPizzaMaking::showStickerCollectPanel(Picture sticker) {
    play(panelOnSound);
    showWhole(stickerObjectImage, sticker, 3.4f);
    stickerCollectPanel->show();
    co_await seconds(1.2f);
    randomAppearSoundPlay();
    Vec2 size = stickerObjectImage->object().localScale();
    scaleTo(stickerObjectImage, size * 0.3f, 0.6f);
    co_await move(stickerObjectImage, stickerObjectMovePos->position(), 0.6f);
    stickerCollectPanel->hide();
    stickerObjectMovePos->getBelow<Animator>()->play("calender");
}

}  // namespace pizza_making
