#include "games/matching/magic_hat/magic_hat.h"

#include "core/game_frame/closing_circle.h"
#include "core/scene_components/screen.h"
#include "core/sound_manager/sound_manager.h"
#include "core/sound_manager/sparing.h"

namespace magic_hat {

// Places in the draw list. The hat has 20 and its brim 40; Zaz, who has 5, comes up behind the table.
constexpr int tableBehindHat = 20, clothBehindHat = 25, shapeBehindBrim = 20, shapeSinking = 35, tableAtRest = 42,
              clothAtRest = 50, shapeAboveHat = 180, outOfHat = 45;

static MagicHatGame& game() { return *MagicHatGame::instance; }

// ---- Shapes

void Shape::pressed() {
    if (game().areAllOpen()) {
        game().hideHint();
        return Drag::pressed();
    }
    face->playAnew("touch");
    game().showClosedPresents();
}

bool Shape::fits(const Drop&) const { return name() == game().shapeInHat()->name(); }

void Shape::placed(Ref<Drop>) {
    hide();
    game().matched();
}

// ---- Presents

void Present::created() { place = object().localPosition(); }

void Present::pressed() {
    if (isFlying) return;
    if (game().waiting != MagicHatGame::Waiting::forTwin) return hop();
    isFlying = true;
    game().presentOpened();
    play(game().presentSound, {.overlaps = true});
    turnBy(this, static_cast<float>(randomInt(-360, 360)), 1);
    move(this, {static_cast<float>(randomInt(-20, 20)), 15}, 1).ease(Ease::linear).then([this] { hide(); });
}

void Present::comeBack() {
    isFlying = false;
    object().setLocalTurn(0);
    object().setLocalPosition(place);
    show();
    hop();
}

void Present::hop() {
    playApart(game().peekSound, 0.3f);
    motion::finishAll(this);
    punchScale(this, {0.2f, -0.2f}, 0.5f);
}

void ShowButton::pressed() { game().buttonTap(); }

void ZazTap::answer() { game().tickle(); }

// ---- The show begins

Tween MagicHatGame::moveTo(Ref<Object> what, float height, float seconds) {
    return move(what, {what->position().x, height}, seconds);
}

void MagicHatGame::started() { run(begin()); }

Routine MagicHatGame::begin() {
    beginGame();
    help->tap = presentHand;
    Drag::onRefused.listen(this, [this](Ref<Object>) { react("no"); });
    introPanel->show();
    introZaz->play("intro");
    play(drumRoll, {.overlaps = true});
    co_await seconds(6.19f);
    loader->show();
    co_await scaleTo(loader, 0, 1);
    introPanel->hide();
    gamePanel->show();
    co_await scaleTo(loader, 35, 1);
    loader->hide();
    play(curtainSound, {.overlaps = true});
    co_await moveTo(curtain, 20, 4);
    waitForButton();
}

void MagicHatGame::waitForButton() {
    waiting = Waiting::forButton;
    buttonHand->show();
    zaz->play("peek_out");
    peeking = run(peek());
}

Routine MagicHatGame::peek() {
    while (true)
        for (float height : {-5.4f, -4.2f}) {
            co_await seconds(0.5f);
            play(peekSound, {.overlaps = true});
            co_await moveTo(zaz, height, 1).ease(Ease::linear);
        }
}

// ---- A trick

void MagicHatGame::buttonTap() {
    if (waiting != Waiting::forButton) return;
    waiting = Waiting::forNothing;
    play(buttonSound, {.overlaps = true});
    buttonHand->hide();
    pressedButton->show();
    button->hide();
    peeking.stop();
    motion::stopAll(zaz);
    run(takeOffHat());
}

Routine MagicHatGame::takeOffHat() {
    co_await seconds(0.5f);
    play(risingSound, {.overlaps = true});
    co_await moveTo(zaz, -2.5f, 1);
    table->order = tableBehindHat;
    cloth->order = clothBehindHat;
    dealShapes();
    zaz->play("welcome");
    play(greeting, {.overlaps = true});
    co_await seconds(1.1f);
    zaz->play("take_hat_off");
    co_await seconds(0.3f);
    play(glitterSound, {.overlaps = true});
    co_await seconds(1);
    zaz->play("idle");
    hat->show();
    co_await raiseShape();
}

/// The first shape after the shuffle is the one in the hat, so it lies on the table, too. None comes twice.
void MagicHatGame::dealShapes() {
    shuffle(shapes);
    auto isNew = [this](auto& shape) {
        auto one = alive(shape->name);
        return one && !one->isShown();
    };
    if (auto next = std::ranges::find_if(shapes, isNew); next != shapes.end()) std::iter_swap(shapes.begin(), next);
    shuffle(places);
    for (size_t i = 0; i < places.size(); i++) copyAt(shapes.at(i), places[i]->position(), places[i]);
}

Ref<Shape> MagicHatGame::shapeInHat() const { return hat->getBelow<Shape>(true); }

Routine MagicHatGame::raiseShape() {
    auto shape = copyAt(shapes[0], hat->position(), hat);
    shape->get<Shape>()->setCollider(false);
    shape->get<Visual>()->order = shapeBehindBrim;
    shape->setLocalScale({-0.8f, 0.8f});
    play(magicSound, {.overlaps = true});
    scaleTo(shape, {-1.2f, 1.2f}, 1);
    co_await moveTo(shape, hat->position().y + 2.5f, 1);
    shape->get<Visual>()->order = shapeAboveHat;
    play(shapeSound, {.overlaps = true});
    waiting = Waiting::forTwin;
    if (roundCount == 0) presentHand->show();
}

// ---- The child looks for the twin

bool MagicHatGame::areAllOpen() const {
    return std::ranges::none_of(presents, [](auto& one) { return one->isClosed(); });
}

/// No shape can be carried before all are open: the others ask for it.
void MagicHatGame::showClosedPresents() {
    for (auto& present : presents)
        if (present->isClosed()) present->hop();
}

void MagicHatGame::presentOpened() {
    presentHand->hide();
    if (areAllOpen()) showNextMove();
}

HelpingHand::Move MagicHatGame::nextMove() {
    if (waiting != Waiting::forTwin) return {};
    for (auto& present : presents)
        if (present->isClosed()) return {present, nullptr};
    return MiniGameManager::nextMove();
}

void MagicHatGame::react(const std::string& state) {
    zaz->playAnew(state);
    stopCalls(&MagicHatGame::calmDown);
    after(1.45f, &MagicHatGame::calmDown);
}

/// As long as his hat stands on the table, he has none on.
void MagicHatGame::calmDown() {
    if (hat->isActive())
        zaz->play("idle");
    else if (waiting == Waiting::forButton)
        zaz->play("peek_out");
}

void MagicHatGame::tickle() {
    bool isBareheaded = hat->isActive();
    if (!isBareheaded && waiting != Waiting::forButton) return;
    play(isBareheaded ? laugh : greeting);
    react(isBareheaded ? "giggle" : "welcome");
}

void MagicHatGame::matched() {
    roundCount++;
    shapeInHat()->get<Visual>()->order = shapeSinking;
    shapeInHat()->face->play("touch");
    react("happy");
    play(randomOf(cheers), {.overlaps = true});
    run(finishTrick());
}

// ---- What comes out of the hat

Routine MagicHatGame::finishTrick() {
    auto shape = shapeInHat();
    co_await seconds(0.7f);
    cloth->order = clothAtRest;
    scaleTo(shape, {-0.5f, 0.5f}, 0.5f);
    co_await moveTo(shape, shape->position().y - 2, 0.5f);
    shape->hide();
    if (auto one = alive(shape->name())) {
        endCircle->get<ClosingCircle>()->closeOn(one);
        co_await comeAlive(one);
    }
    shape->destroy();
    for (auto& place : places)
        if (auto other = place->getBelow<Shape>(true)) {
            other->letTakeNoMore();
            scaleTo(other, 0, 0.3f).ease(Ease::backIn).then([other] { other->destroy(); });
        }
    waiting = Waiting::forNothing;
    hat->hide();
    zaz->play("put_hat_on");
    play(glitterSound, {.overlaps = true, .delay = 1});
    play(rightSound, {.overlaps = true, .delay = 1.8f});
    run(sink());
}

/// None for a shape that stays a shape.
Ref<Object> MagicHatGame::alive(const std::string& shape) const {
    auto found = std::ranges::find(company, "Live" + shape, [](auto& one) { return one->name; });
    return found == company.end() ? nullptr : *found;
}

/// It leaps out of the hat, to its place on the stage.
Routine MagicHatGame::comeAlive(Ref<Object> one) {
    constexpr float spots[] = {-5.2f, 5, -3.6f, 3.4f}, floor = -1.75f;
    float apart = isLongScreen() ? 1.09f : 1, size = one->localScale().y;
    Vec2 spot{spots[(roundCount - 1) % std::size(spots)] * apart, floor};
    one->show();
    one->setPosition(spot);
    spot.x += stepToBeWhole(boundsOf(*one), 0, 0);  // some have wide wings
    one->setPosition(hat->position() + Vec2{0, 0.6f});
    one->setLocalScale(size * 0.3f);
    shiftOrder(one, outOfHat);
    one->get<Animator>()->play("happy");
    copyAt(objectTemplate("core/effects/success"), hat->position() + Vec2{0, 1.5f});
    play(magicSound, {.overlaps = true});
    scaleTo(one, size, 0.7f);
    co_await jump(one, spot, 3, 1, 1);
    shiftOrder(one, -outOfHat);
    one->get<Animator>()->play("happy");
}

/// Behind the table he waits for the next trick, which has new presents.
Routine MagicHatGame::sink() {
    table->order = tableAtRest;
    co_await seconds(1.3f);
    co_await moveTo(zaz, -6, 1);
    if (roundCount == gameRound) co_return gameOver();
    for (auto& present : presents) present->comeBack();
    pressedButton->hide();
    button->show();
    waitForButton();
}

}  // namespace magic_hat
