#include "petcare/dress/dress_maker.h"

#include "core/game_manager/game_manager.h"
#include "core/helpers/centred.h"
#include "core/sound_manager/sound_manager.h"
#include "engine/collider.h"
#include "engine/outline.h"
#include "engine/while.h"
#include "petcare/pet_house.h"

namespace {

auto& maker() { return *DressMaker::instance; }

/// Some places around a picture's outline, as seen from its 0 0.
std::vector<Vec2> wayAround(const Picture& picture) {
    constexpr size_t places = 28;
    auto texture = picture.texture();
    auto outlines = outlinesOf(texture);
    auto& longest = *std::ranges::max_element(outlines, {}, &std::vector<Vec2>::size);
    Rect box = picture.box();
    std::vector<Vec2> way;
    for (size_t i = 0; i <= places; i++) {
        Vec2 pixel = longest[i * longest.size() / places % longest.size()];
        way.push_back(box.min + box.size() * Vec2{pixel.x / float(texture.width()), pixel.y / float(texture.height())});
    }
    return way;
}

}  // namespace

OrnamentType typeOf(DressStep step) {
    return step == DressStep::props      ? OrnamentType::props
           : step == DressStep::stickers ? OrnamentType::sticker
                                         : OrnamentType::glitters;
}

// ---- Shelves

void DressShelf::created() {
    constexpr int count = 6;
    constexpr float pace = 2.03f;
    for (int i = 0; i < count; i++) {
        auto one = isDecoration(step) ? addDecoration(i) : addChoice(i);
        one->setLocalPosition({(float(i) - (count - 1) / 2.f) * pace, 0});
    }
}

Ref<Object> DressShelf::addChoice(int index) {
    auto one = copy(objectTemplate("petcare/dress/choice"), this);
    auto choice = one->get<DressChoice>();
    choice->step = step;
    choice->index = index;
    choice->showOn({});
    return one;
}

Ref<Object> DressShelf::addDecoration(int index) {
    constexpr float largest = 1.5f, touched = 1.95f;  // up to its neighbours
    auto one = createObject("Decoration", this);
    auto sprite = one->add<Sprite>();
    sprite->picture = DressBook::get().decorations(typeOf(step)).at(index);
    sprite->layer = Layer("MenuObject");
    one->setLocalScale(scaleFor(sprite->picture, largest));
    one->add<Box>()->size = Vec2{touched, touched} / one->localScale().x;
    auto source = one->add<OrnamentMaker>();
    source->item = objectTemplate("petcare/dress/decoration");
    source->index = index;
    source->itemType = typeOf(step);
    return one;
}

void DressChoice::showOn(DressData now) {
    hanger->object().setShown(step == DressStep::shoes);
    dress->object().setShown(step != DressStep::shoes);
    if (step == DressStep::shoes) return hanger->hang(DressBook::get().shoes.at(index));
    dress->cut(step == DressStep::shapes ? index : now.dressId);
    if (step == DressStep::shapes) {
        dress->dress->colour = DressBook::get().clothColours.at(index);  // side by side, white ones look alike
        return;
    }
    dress->dye(step == DressStep::colours ? index : now.dressColorId);
    if (step == DressStep::patterns) dress->print(index);
}

void DressChoice::tapped() {
    punchScale(this, {0.12f, 0.12f}, 0.3f);
    switch (step) {
        case DressStep::shapes:
            return maker().dressSelect(index);
        case DressStep::colours:
            return maker().colourSelect(index);
        case DressStep::patterns:
            return maker().patternSelect(index);
        default:
            return maker().selectShoe(index);
    }
}

void OrnamentMaker::made(Ref<Topping> topping) {
    auto decoration = topping->get<DressOrnament>();
    decoration->index = index;
    decoration->itemType = itemType;
    maker().took(decoration);
}

// ---- The workshop

void DressMaker::started() {
    PetGame::started();
    for (auto& one : {mirrorButton, glow, buttonPanel}) one->hide();
    for (auto& pet : {baby, wearer}) pet->beChosen();
    baby->dress();
    baby->get<Figure>()->lookAtFinger();
    dress->takeDecorations();
    for (auto& one : bottomPanels) one->hide();
    open(DressStep::shapes);
}

void DressMaker::open(DressStep next) {
    constexpr float below = 2.6f;
    if (step != DressStep::done) shelf()->hide();
    step = next;
    if (step == DressStep::done) return;
    Vec2 place = shelf()->object().localPosition();
    shelf()->show();
    for (auto& one : shelf()->object().allBelow<DressChoice>()) one->showOn(dress->data());
    motion::finishAll(Ref<Object>(shelf()));
    shelf()->object().setLocalPosition(place - Vec2{0, below});
    moveLocal(shelf(), place, 0.4f).ease(Ease::backOut);
}

HelpingHand::Move DressMaker::offer(int item) const {
    auto things = shelf()->object().children();  // the first is the board itself
    HelpingHand::Move move{things.at(item + 1), nullptr};
    if (isDecoration(step)) move.goal = dress->dress;
    return move;
}

void DressMaker::mark(int index) {
    for (auto& one : shelf()->object().allBelow<DressChoice>()) one->mark->setShown(one->index == index);
}

void DressMaker::sway() { shakeTurn(dressParent, 5, 0.8f); }

void DressMaker::landDecorations() {
    for (auto& one : findAll<DressOrnament>())
        if (one->flightGoal) motion::finishAll(one);
}

Routine DressMaker::cut(int index) {
    While cutting(isCutting);
    playClick();
    mark(index);
    sheet->show();
    co_await run(snipAround(index));
    dress->cut(index);
    dressParent->show();
    for (auto& one : dress->decorations->allBelow<DressOrnament>(true))
        if (!dress->dress->get<Outline>()->holds(one->position())) one->fall();
    sway();
    dropSheet(index);
    cutting.end();
    cutOut();
}

Routine DressMaker::snipAround(int shape) {
    constexpr float seconds = 1.4f;
    auto way = wayAround(DressBook::get().dresses.at(shape));
    for (Vec2& place : way) place = place * dress->object().scale().x + sheet->position();
    scissors->setPosition(way.front());
    scissors->show();
    play(AudioClip("scissors"), {.overlaps = true});
    auto snipping = scaleTo(scissors, {1, 0.75f}, 0.1f).loops(0, Loop::backAndForth);
    co_await follow(scissors, way, seconds);
    snipping.stop();
    scissors->hide();
}

void DressMaker::dropSheet(int shape) {
    constexpr float outOfView = 11;
    hole->picture = DressBook::get().dresses.at(shape);
    play(AudioClip("whoosh"), {.overlaps = true});
    Vec2 home = sheet->localPosition();
    moveLocal(sheet, home - Vec2{0, outOfView}, 0.7f).ease(Ease::quadIn).then([this, home] {
        sheet->setShown(step == DressStep::shapes);  // the child can be back already
        sheet->setLocalPosition(home);
        hole->picture = Picture();
    });
}

void DressMaker::colourSelect(int index) {
    playClick();
    dress->dye(index);
    mark(index);
    sway();
}

void DressMaker::patternSelect(int index) {
    playClick();
    dress->print(index);
    mark(index);
    sway();
}

void DressMaker::selectShoe(int index) {
    playClick();
    chosenShoes = index;
    hasShoes = true;
    mark(index);
}

// ---- On the pet

Outfit DressMaker::outfit() const {
    Outfit all;
    all.garments.resize(4);
    if (hasShoes) all.garments[0] = DressBook::get().shoes.at(chosenShoes);
    all.garments[3] = dress->photograph();
    return all;
}

void DressMaker::showOff() {
    glow->show();
    copyAt(objectTemplate("core/effects/confetti"), {0, 5.4f});
    play(AudioClip("fanfare"), {.overlaps = true});
    baby->play("show");
}

void DressMaker::handOver() {
    hasShoes = true;  // the first ones, if the child has chosen none
    auto& designed = PetOutfits::instance->designed.at(baby->number());
    designed = outfit();
    baby->wear(designed);
}

void DressMaker::openMirror() {
    playClick();
    landDecorations();
    mirror->show();
    wearer->show(outfit());
    wearer->play("show");
}

void DressMaker::closeMirror() {
    playClick();
    mirror->hide();
}

void MirrorPet::answer() {
    constexpr const char* states[] = {"giggle", "show", "dance", "clap"};
    get<Pet>()->playAndRest(states[randomInt(0, 4)]);
    play(AudioClip("pet-laugh"), {.overlaps = true});
}
