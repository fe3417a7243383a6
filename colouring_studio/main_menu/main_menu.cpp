/*
 * Runs the menu in which a child picks a character. A tap on a figure goes to
 * StudioMenu::choose(), which either asks for drawing at once or opens the question whose answers
 * call requestDrawMode() or requestGameMode(). A turn of the wheel sets its page and raises an
 * event, and changePage() answers it by swapping the pages. The wheel's lock ties the two
 * together: while pages change, neither a turn nor a choice gets through.
 */
#include "colouring_studio/main_menu/main_menu.h"

#include "colouring_studio/host/game_initializer.h"
#include "core/helpers/small_hands.h"
#include "core/sound_manager/sound_manager.h"
#include "engine/camera.h"
#include "engine/picture_store.h"
#include "engine/touch.h"
#include "engine/while.h"

namespace colouring_studio {

// ---- Somebody on a page

void PageCharacter::frame() {
    // In a view 20 wide, a figure counts as in the middle up to 5.4 from the centre.
    constexpr float share = 0.27f;  // of the view, to each side
    Rect view = mainCamera()->view();
    bool isNow = std::abs(position().x - view.middle().x) < share * view.size().x;
    // An animation starts only when the figure crosses the border. Without this, play() would be
    // called anew in each frame.
    if (std::exchange(isInMiddle, isNow) == isNow) return;
    model()->play(!isNow ? "idle" : model()->who()->isColoured() ? "dance" : "reach");
}

void PageCharacter::tapped() {
    play(tap);
    play(model()->who()->characterSound);
    StudioMenu::instance->choose(model()->who());
}

// ---- A row of them

void PageRow::created() {
    content = object().child("Row");
    layOut();
    ScrollView::created();
}

void PageRow::layOut() {
    // A view 20 wide puts the figures 5.6 apart. Their size would be 5.6 / 3.6 = 1.56, so
    // `largest` caps it at 1.45, and the first one stands at x = -7.2, half a gap from the left
    // edge. In a view 10 wide, `least` holds them 4 apart.
    constexpr float least = 4, share = 0.28f, usual = 3.6f, halfAFigure = 1.55f;
    float view = viewWidth(), apart = std::max(least, share * view);
    float size = std::min(apart / usual, largest), x = (apart - view) / 2;
    window = {view, 10};
    margin = apart / 2 - halfAFigure * size;
    for (auto& one : content->children()) {
        one->setLocalPosition({x, one->localPosition().y});
        one->setLocalScale(size);
        x += apart;
    }
}

void PageRow::frame() {
    // layOut() keeps the width it worked with in window.x, so a changed screen is noticed here.
    // The old place was measured on the old layout, hence the return to the start.
    if (window.x != viewWidth()) {
        layOut();
        goToStart();
    }
    ScrollView::frame();
    // Compared after the base class has had its frame, so that the layers follow the row in the
    // same frame.
    if (std::exchange(seenPlace, place()) != place()) moveLayers();
}

// Moves the layers itself, as changePage() also calls it for a page that is already hidden.
void PageRow::goToStart() {
    stop();
    setPlace(0);
    moveLayers();
}

/// The ground goes with who stands on it.
void PageRow::moveLayers() {
    // With the row at -4, "back" goes to -1, "far" to -1.8 and "sides" to -2.8, while "background"
    // stays at 0 and all others go the full -4.
    auto paceOf = [](const std::string& layer) {
        return layer == "background" ? 0 : layer == "back" ? 0.25f : layer == "far" ? 0.45f : layer == "sides" ? 0.7f : 1;
    };
    for (auto& layer : object().parent()->child("Scenery")->children())
        layer->setLocalPosition({place() * paceOf(layer->name), layer->localPosition().y});
}

// ---- The wheel

void WheelButton::released() {
    if (isTouchLost()) return;
    auto& finger = touchingFinger();
    // A finger on the wheel chooses by the side of the centre it is on. One that has left it
    // counts as a swipe, and a swipe to the left brings the next page.
    bool isRight = isAboutThere(finger) ? finger.position().x > position().x : finger.screen.x < finger.start.x;
    turn(isRight ? 1 : -1);
}

void WheelButton::turn(int by) {
    if (auto& studio = GameSceneManager::instance; isLocked || !studio || studio->isChanging()) return;
    int count = int(StudioMenu::instance->pages.size());
    // Adding `count` keeps the remainder from going negative: of five pages, one step back from
    // page 0 gives (0 - 1 + 5) % 5 = 4.
    page = (page + by + count) % count;
    turnBy(this, pageAngle * float(by), turnSeconds).ease(Ease::backOut);
    onWheelMoveStarted(page);
}

// ---- The menu

namespace {

/// Something of a page, and where it is when another page is shown.
struct Piece {
    Ref<Object> thing;
    Vec2 home, away;
    // The exact comparison holds because a sideways `away` is `home` with 0 added to its height.
    bool isBeside() const { return home.y == away.y; }
};

// Takes the present positions as home, so it may only be called while the pieces of the page are
// in place. The background is left out, since it fades instead of moving.
std::vector<Piece> piecesOf(const CharacterPage& page) {
    constexpr float outOfView = 13;
    constexpr Vec2 up{0, outOfView}, right{outOfView, 0};
    std::vector<Piece> pieces;
    auto add = [&](Ref<Object> thing, Vec2 way) {
        pieces.push_back({thing, thing->localPosition(), thing->localPosition() + way});
    };
    add(page.page->child("Friends"), -up);
    for (auto& layer : page.page->child("Scenery")->children()) {
        // The things at the sides part to the left and right one by one, whereas the other layers
        // move as a whole.
        if (layer->name == "sides")
            for (auto& thing : layer->children()) add(thing, thing->localPosition().x > 0 ? right : -right);
        else if (layer->name != "background")
            add(layer, layer->name == "back" ? up : -up);
    }
    return pieces;
}

Ref<Object> backgroundOf(const CharacterPage& page) { return page.page->child("Scenery/background"); }

}  // namespace

void StudioMenu::created() {
    if (!GameInitializer::isHosting(GameMode::menu)) return;
    constexpr int behindAllPages = -10;
    for (int i = 0; i < int(pages.size()); i++) {
        pages[i].page->setShown(i == shown);
        shiftOrder(backgroundOf(pages[i]), behindAllPages);
    }
    // The wheel is set to the remembered page directly, without turn(), so no event is raised and
    // no page change starts.
    wheel->page = shown;
    wheel->object().setLocalTurn(WheelButton::pageAngle * float(shown));
    wheel->onWheelMoveStarted.listen(this, [this](int to) { run(changePage(to)); });
}

void StudioMenu::started() {
    if (GameSceneManager::instance) GameSceneManager::instance->chooseGame(pages.at(shown).category);
}

/// One page leaves in all directions, while the colour behind it turns into that of the next, which comes together there.
Routine StudioMenu::changePage(int to) {
    // Holds the lock across both waits until the routine ends. A second change in between would
    // take pieces on their way for pieces at home.
    While changing(wheel->isLocked);
    constexpr float leaving = 0.6f, coming = 0.7f;
    play(turning);
    auto before = pages[shown], next = pages[to];
    shown = to;
    GameSceneManager::instance->chooseGame(next.category);
    auto old = piecesOf(before), fresh = piecesOf(next);
    for (auto& piece : old) moveLocal(piece.thing, piece.away, leaving).ease(piece.isBeside() ? Ease::cubicIn : Ease::backIn);
    // The homes have been noted by now. The pieces go out of view before the page is shown, or it
    // would flash up complete.
    for (auto& piece : fresh) piece.thing->setLocalPosition(piece.away);
    next.page->show();
    // One step up puts the old background over the new one, yet still behind the pages, which are
    // ten steps in front.
    shiftOrder(backgroundOf(before), 1);
    auto veil = backgroundOf(before)->child(0)->get<Sprite>();
    fade(veil, 0, leaving);
    co_await seconds(leaving);
    before.page->hide();
    // Once hidden, the old page is put back as piecesOf() expects it next time. goToStart() has to
    // come after this, because the homes were noted with the row scrolled and would bring those x
    // positions back.
    for (auto& piece : old) piece.thing->setLocalPosition(piece.home);
    before.page->child("Friends")->get<PageRow>()->goToStart();
    shiftOrder(backgroundOf(before), -1);
    veil->colour.a = 1;
    play(next.greeting);
    for (auto& piece : fresh) moveLocal(piece.thing, piece.home, coming).ease(piece.isBeside() ? defaultEase : Ease::backOut);
    co_await seconds(coming);
    pictures::makeRoom();  // for the pages are large
}

/// While the pages change, nobody of the old one is taken into the game of the next; and who is chosen stays so once the curtain
/// closes.
void StudioMenu::choose(Ref<StudioCharacter> character) {
    if (auto& studio = GameSceneManager::instance; wheel->isLocked || !studio || studio->isChanging()) return;
    chosen = character;
    // `chosen` must be set before this, as requestDrawMode() passes it on.
    if (!character->isColoured()) return requestDrawMode();
    question->show();
    // Both previews are built anew for each choice, and the models of the last one are destroyed
    // first. The fields are filled in while the place is hidden, and the size is fitted once it is
    // shown.
    for (auto& [place, state] : {std::pair{drawingModel, "idle"}, std::pair{playingModel, "dance"}}) {
        for (auto& old : place->children()) old->destroy();
        place->hide();
        auto shows = createObject("Model", place)->add<CharacterModel>();
        shows->somebody = character;
        shows->state = state;
        shows->isPatient = true;
        shows->isWhite = place == drawingModel;  // as its paper will be
        place->show();
        shows->fill(shows->isWhite ? Vec2{3.3f, 3.9f} : Vec2{4.1f, 4.4f});
    }
}

void StudioMenu::requestDrawMode() {
    close();
    // Set before the event, so that whoever answers it can already read the character.
    ChosenCharacter::value = chosen;
    SoundManager::instance->playSound(std::string("CharacterButton"));
    StudioEvents::onGameModeChangeRequested(GameMode::draw);
}

void StudioMenu::requestGameMode() {
    close();
    ChosenCharacter::value = chosen;
    StudioEvents::onGameModeChangeRequested(GameMode::gameplay);
}

}  // namespace colouring_studio
