/*
 * Runs a drawer of figures: a button slides a tray in and out, and the tray's scrolling row holds
 * one card for each figure. The first click fills it, from stored records and then with random
 * figures up to a limit; records made later arrive through onMakerDone. A finger that leaves the
 * row downwards takes the touched figure out, and its card goes with it. A figure let go over the
 * tray gets a new card there.
 */
#include "core/world/figure_list.h"

#include "core/people/made_person.h"
#include "core/people/maker_visit.h"
#include "core/world/world.h"
#include "engine/camera.h"
#include "engine/sprite.h"
#include "engine/touch.h"

// ---- Cards

FigureCell::FigureCell() {
    takes = "Person";
    whenFull = WhenFull::refuses;
    pile = Pile::refused;
}

bool FigureCell::tapped(Movable& who) {
    // The figure lay in a card of the tray, so it is first moved to the middle of the view and let
    // go from there.
    who.lieAt(mainCamera()->position());
    who.letGo();
    return true;
}

// The cell is a child of its card, so the parent has to go; destroying just the cell would leave
// an empty card in the row.
void FigureCell::left(Movable&) { object().parent()->destroy(); }

FigureTray::FigureTray() {
    takes = "Person";
    pile = Pile::refused;
}

int FigureTray::count() const { return static_cast<int>(content->allBelow<FigureCell>().size()); }

void FigureTray::seat(Movable& who, int index) {
    auto card = copy(cell, content);
    card->setIndex(index);
    who.putInto(*card->getBelow<FigureCell>());
}

/// Beside the card over which they were let go.
void FigureTray::came(Movable& who) {
    // The last card to the left of the figure decides. With cards at x 1, 2 and 3 and a figure at
    // 2.5, index ends as 2, between the second and the third.
    int index = 0;
    for (Object* one : content->children())
        if (one->position().x < who.position().x) index = one->index() + 1;
    seat(who, index);
    auto card = who.spot()->object().parent();
    card->setLocalScale(0);
    scaleTo(card, 1, 0.5f).ease(Ease::backOut);
}

void FigureRow::pressed() {
    ScrollView::pressed();
    who = nullptr;
    for (auto& card : content->allBelow<FigureCell>())
        if (auto here = card->first(); here && here->get<Collider>()->holds(mainCamera()->toWorld(touchingFinger().start)))
            who = here;
}

void FigureRow::dragged() {
    float below = position().y - touchingFinger().position().y;
    // Up to half the window below the row's middle it is still scrolling: with a window 4 high,
    // the figure comes along once the finger is 2 below.
    if (!who || below < window.y / 2) return ScrollView::dragged();
    // Emptied here, so that the next drag does not pull the same figure again. The scrolling ends
    // before the figure takes over the finger.
    auto pulled = std::exchange(who, nullptr);
    ScrollView::released();
    pulled->takeFinger();
}

// ---- The list

void FigureList::enabled() { onMakerDone.listen(this, &FigureList::addNew); }
void FigureList::disabled() { onMakerDone.forget(this); }

void FigureList::onClick() {
    // isFilled has to be true before fill(), as addNew() returns at once without it. The shut
    // place is measured now, while the tray has not yet moved.
    if (!std::exchange(isFilled, true)) {
        shutAt = tray->object().localPosition();
        fill();
    }
    isOpen = !isOpen;
    if (isOpen) fitWidth();
    motion::stopAll(&tray->object());
    moveLocal(&tray->object(), isOpen ? shutAt + isOpenAt : shutAt, 0.5f).ease(isOpen ? Ease::backOut : Ease::quadIn);
    World::soundFrom(isOpen ? "slide-in" : "slide-out", mainCamera()->position());
}

/// As wide as its cards, as far as the buttons in the corners of the screen leave room.
void FigureList::fitWidth() {
    constexpr float rim = 0.6f, narrowest = 8.9f, corners = 4.4f;
    float card = newCharacter->get<Box>()->size->x + tray->content->get<Row>()->spacing;
    float all = static_cast<float>(tray->count() + newCharacter->isShown()) * card + rim;
    // With cards 2 wide, five figures and the button need 6 * 2 + 0.6 = 12.6. Three figures and
    // the button need 8.6 and get the narrowest, 8.9.
    float width = std::max(narrowest, std::min(all, screenWidth() / screenHeight * 10 - corners));
    auto row = tray->object().getBelow<FigureRow>();
    // Window and sprite grow by the same difference, which keeps the margin between them; a second
    // call with the same cards adds 0.
    float wider = width - rim - row->window.x;
    row->window.x += wider;
    tray->get<Sprite>()->stretch.x += wider;
    auto box = tray->get<Box>();
    box->size = Vec2{width, box->size->y};
}

Ref<Movable> FigureList::make() const { return copyAt(person, tray->position())->get<Movable>(); }

void FigureList::fill() {
    addNew();
    for (int i = 0; i < readyMade && tray->count() < totalCharacter; i++) {
        auto somebody = make();
        somebody->get<MadePerson>()->changeRandom();
        tray->seat(*somebody, static_cast<int>(tray->content->children().size()));
    }
}

/// Whoever was made since the last time comes first.
void FigureList::addNew() {
    // Nothing is lost by leaving here: the first fill() reads all records anyway.
    if (!isFilled) return;
    auto all = MadePeople::loadAllData();
    newCharacter->setShown(static_cast<int>(all.size()) < totalCharacter);
    for (auto& record : all) {
        if (std::ranges::find(known, record.characterId) != known.end()) continue;
        known.push_back(record.characterId);
        auto somebody = make();
        somebody->get<MadePerson>()->loadIdData(record.characterId);
        // Each goes directly behind the button and pushes the earlier ones on, so records 1, 2, 3
        // stand as 3, 2, 1.
        tray->seat(*somebody, newCharacter->index() + 1);
    }
}

void FigureList::onNewCharacterButtonClick() {
    openCharacterMaker(home == Home::farm ? FarmVisit::isFromFarmGame : TownVisit::isFromCityGame);
}
