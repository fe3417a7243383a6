#include "world/figure_list.h"

#include "core/back/back_key.h"
#include "core/people/made_person.h"
#include "core/people/maker_visit.h"
#include "core/scene_components/screen.h"
#include "engine/camera.h"
#include "engine/sprite.h"
#include "engine/while.h"
#include "world/creature.h"
#include "world/world.h"

namespace {
constexpr int most = 20;         // as many can be made
constexpr size_t readyMade = 4;  // others who wait there, too

void dropIntoView(Movable& who) {
    who.lieAt(mainCamera()->position());
    who.letGo();
}
}  // namespace

// ---- Cards

FigureCell::FigureCell() {
    takes = "Person";
    whenFull = WhenFull::refuses;
    pile = Pile::refused;
}

bool FigureCell::tapped(Movable& who) {
    dropIntoView(who);
    return true;
}

void FigureCell::left(Movable&) { object().parent()->destroy(); }

FigureTray::FigureTray() {
    takes = "Person";
    isWide = true;
    pile = Pile::refused;
}

int FigureTray::count() const { return static_cast<int>(content->allBelow<FigureCell>().size()); }

void FigureTray::seat(Movable& who, int index) {
    auto card = copy(cell, content);
    card->setIndex(index);
    who.putInto(*card->getBelow<FigureCell>());
}

/// Beside the card over which they were let go, but never before the button for new ones. At the begin of a visit in their old
/// order; what somebody on a card held then falls into the view, as soon as that is chosen.
void FigureTray::came(Movable& who) {
    bool isBack = World::instance && World::instance->isQuiet();
    if (!who.get<Person>()) {
        after(0.1f, [this, thing = Ref<Movable>(&who)] {
            if (!thing || thing->spot() != this) return;
            thing->lieAt(mainCamera()->position());
            pushOut(*thing);
        });
        return;
    }
    int index = 1;
    for (Object* one : content->children())
        if (isBack || one->position().x < who.position().x) index = one->index() + 1;
    seat(who, index);
    if (isBack) return;
    auto card = who.spot()->object().parent()->get<Sprite>();  // in its full size, so that the row leaves it room
    card->colour.a = 0;
    fade(card, 1, 0.25f);
    punchScale(&who, who.object().localScale() * 0.25f, 0.5f);
    after(0.05f, [card, row = object().getBelow<CardRow>()] {  // by then it has its place
        if (!card) return;
        float aside = std::abs(row->object().world().inverse()(card->position()).x);
        if (aside + card->box().size().x / 2 > row->window.x / 2) row->scrollTo(&card->object(), 0.3f);
    });
}

std::vector<Ref<Movable>> FigureTray::people() const {
    std::vector<Ref<Movable>> all;
    for (Object* card : content->children())
        for (Object* place : card->children())
            for (Object* one : place->children())
                if (auto who = one->get<Movable>()) all.push_back(who);
    return all;
}

// ---- The list

void FigureList::started() {
    onMakerDone.listen(this, &FigureList::addNew);
    onNewShape.listen(this, [this] {
        if (isOpen) fitWidth();
    });
    if (int who = std::exchange(*arrivingPerson, -1); who >= 0) after(1, [this, who] { bring(who); });
}

Json FigureList::captureState() const {
    if (!isFilled) return readyMadeBefore;
    Json all = Json::array();
    for (auto& who : tray->people())
        if (auto made = who->get<MadePerson>(); made && made->characterId < 0) all.push_back(made->captureState());
    return all;
}

void FigureList::toggle() {
    if (!std::exchange(isFilled, true)) {
        shutAt = tray->object().localPosition();
        fill();
    }
    isOpen = !isOpen;
    tray->get<PopUp>()->setOn(isOpen);
    if (isOpen) fitWidth();
    motion::stopAll(&tray->object());
    moveLocal(&tray->object(), isOpen ? shutAt + isOpenAt : shutAt, 0.5f).ease(isOpen ? Ease::backOut : Ease::quadIn);
    World::soundFrom(isOpen ? "slide-in" : "slide-out", mainCamera()->position());
}

/// As wide as its cards, as far as the buttons in the corners of the screen leave room.
void FigureList::fitWidth() {
    constexpr float rim = 0.6f, narrowest = 8.9f, corners = 4.4f;
    float card = newCard->get<Box>()->size->x + tray->content->get<Row>()->spacing;
    float all = static_cast<float>(tray->count() + newCard->isShown()) * card + rim;
    float width = std::max(narrowest, std::min(all, viewWidth() - corners));
    auto row = tray->object().getBelow<CardRow>();
    float wider = width - rim - row->window.x;
    row->window.x += wider;
    tray->get<Sprite>()->stretch.x += wider;
    auto box = tray->get<Box>();
    box->size = Vec2{width, box->size->y};
}

Ref<Movable> FigureList::make() const { return copyAt(person, tray->position())->get<Movable>(); }

void FigureList::fill() {
    While filling(World::instance->quiet);
    for (auto& one : findAll<MadePerson>(true))
        if (one->characterId >= 0) known.push_back(one->characterId);
    addNew();
    size_t count = readyMadeBefore.is_array() ? readyMadeBefore.size() : readyMade;
    for (size_t i = 0; i < count && tray->count() < most; i++) {
        auto somebody = make();
        auto looks = somebody->get<MadePerson>();
        readyMadeBefore.is_array() ? looks->restoreState(readyMadeBefore[i]) : looks->becomePasserBy();
        tray->seat(*somebody, static_cast<int>(tray->content->children().size()));
    }
}

void FigureList::bring(int characterId) {
    Ref<Movable> who;
    for (auto& one : findAll<MadePerson>(true))
        if (one->characterId == characterId) who = one->get<Movable>();
    if (!who) {
        who = make();
        who->get<MadePerson>()->loadIdData(characterId);
        known.push_back(characterId);
    }
    dropIntoView(*who);
}

/// Whoever was made since the last time comes first.
void FigureList::addNew() {
    if (!isFilled) return;
    auto all = MadePeople::loadAllData();
    newCard->setShown(static_cast<int>(all.size()) < most);
    for (auto& record : all) {
        if (std::ranges::find(known, record.characterId) != known.end()) continue;
        known.push_back(record.characterId);
        auto somebody = make();
        somebody->get<MadePerson>()->loadIdData(record.characterId);
        tray->seat(*somebody, newCard->index() + 1);
    }
}

void FigureList::makeNew() { openCharacterMaker(); }
