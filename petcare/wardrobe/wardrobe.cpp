#include "petcare/wardrobe/wardrobe.h"

#include <numeric>

#include "core/pet/chosen_pet.h"
#include "core/sound_manager/sound_manager.h"
#include "engine/while.h"

namespace wardrobe {

constexpr int countedThings = 3;      ///< for each pet
constexpr float eachThing = 0.0555f;  ///< of the bar
constexpr Vec2 cell{1.8f, 2.6f};      ///< in the cupboard, with three in a row
constexpr float toBoard = 1.17f;      ///< from the middle of a cell
constexpr float doorOpen = 2.8f, slideTime = 0.5f;

namespace {

auto& room() { return *Wardrobe::instance; }

/// Until its foot is at that height.
void moveDown(Ref<Hanger> hanger, float height) {
    hanger->setPosition(hanger->position() - Vec2{0, boundsOf(hanger->object()).min.y - height});
}

}  // namespace

// ---- In the cupboard

void Category::created() {
    auto& closet = Closet::get();
    auto& garments = part == "Glasses" ? closet.glasses
                     : part == "Hat"   ? closet.hats
                     : part == "Shirt" ? closet.shirts
                                       : closet.shoes;
    int count = part.empty() ? static_cast<int>(closet.costumes.size()) : 6, rows = 2, columns = count / rows;
    float width = cell.x * 3 / float(columns);
    for (int i = 0; i < count; i++) {
        auto hung = copy(item, this);
        hung->object().setLocalPosition(
            {(float(i % columns) - float(columns - 1) / 2) * width, (i < columns ? 0.5f : -0.5f) * cell.y});
        hung->homePlace = hung->position();
        if (part.empty()) {
            hung->costume = i;
            hung->hanger->hang(closet.costumes[i].garments);
        } else {
            hung->garment = garments.at(i);
            hung->hanger->hang(hung->garment);
        }
        hung->hanger->fit({width - 0.15f, 1.9f});
        if (stands) moveDown(hung->hanger, hung->position().y - toBoard);
        hung->get<Box>()->size = Vec2{width, 2};
    }
}

void DressItem::released() {
    if (!isLetGo() || !firstUnder<Pet>([](Pet& pet) { return &pet == room().baby.get(); })) return Drag::released();
    endHold();
    copyAt(objectTemplate("core/effects/success"), room().baby->position());  // where it hides nothing
    room().putOn(*this);
    setPosition(homePlace);
    arrivedHome();
    scaleTo(hanger, hanger->object().localScale(), 0.4f).ease(Ease::backOut);
    hanger->object().setLocalScale(0.01f);
}

/// The doors have closed while the child still held it: it hangs in there again.
void DressItem::disabled() {
    if (!isDragged && !isMoving) return;
    endHold();
    stay();
    setPosition(homePlace);
    arrivedHome();
}

void DressUpButton::enableButton(bool enable) {
    enabledButton->setShown(enable);
    disabledButton->setShown(!enable);
}
void DressUpButton::tapped() { room().showItems(category); }

void PetHead::tapped() {
    if (room().stage->isLocked) {  // a show goes on
        get<Animator>()->playAnew("hop");
        return ::play(AudioClip("giggle"), {.overlaps = true});
    }
    room().goToPet(static_cast<int>(std::ranges::find(room().heads, Ref<PetHead>(this)) - room().heads.begin()));
}

void ResetPopUp::enabled() {
    for (int i = 0; i < static_cast<int>(characters.size()); i++) characters[i]->setShown(i == room().onStage);
}

void ResetPopUp::tickle() {
    Ref<Object> face = characters.at(room().onStage);
    motion::finishAll(face);
    punchScale(face, {0.12f, -0.1f}, 0.4f);
    play(AudioClip("giggle"), {.overlaps = true});
}

// ---- The show

void Wardrobe::started() {
    enter();
    help->next = [this] { return nextMove(); };
    for (auto& pet : babies) {
        pet->get<Figure>()->lookAtFinger();
        pet->dress();
    }
    baby = babies.at(0);
    stage->onRest.listen(this, &Wardrobe::changePet);
    run(parade());
}

Routine Wardrobe::parade() {
    While parading(isMoving), alone(stage->isLocked);
    co_await seconds(0.5f);
    int count = static_cast<int>(babies.size()), chosen = chosenPet;
    for (int i = chosen + 1; i <= chosen + count; i++) {
        goToPet(i % count);
        co_await seconds(slideTime + 0.15f);
    }
    baby->play("wave");
}

void Wardrobe::goToPet(int index) {
    play(AudioClip("whoosh"), {.overlaps = true});
    stage->goTo(index, slideTime);
}

/// The mirror shows whoever takes up most of the stage, also while the next one comes.
void Wardrobe::frame() {
    float middle = stage->position().x;
    auto nearest = *std::ranges::min_element(babies, {}, [&](auto& pet) { return std::abs(pet->position().x - middle); });
    if (nearest != std::exchange(mirrored, nearest)) companionPlace->reflect(nearest);
}

void Wardrobe::changePet(int index, int) {
    onStage = index;
    baby = babies.at(index);
    baby->get<Animator>()->play("idle");
    baby->get<Figure>()->lookAtFinger();
    for (int i = 0; i < static_cast<int>(heads.size()); i++) heads[i]->object().child("Look")->setShown(i != onStage);
    companionPlace->callFor(baby);
    if (question->isShown()) question->get<ResetPopUp>()->enabled();  // it asks about whoever has come meanwhile
}

// ---- The cupboard

void Wardrobe::showItems(Ref<Category> category) {
    if (isMoving) return;
    playClick();
    for (auto& button : buttons) button->enableButton(button->category == category);
    run(openDoors(category));
}

Routine Wardrobe::openDoors(Ref<Category> category) {
    While moving(isMoving);
    play(doorSound, {.overlaps = true});
    moveLocal(door1, {0, 0}, slideTime);
    co_await moveLocal(door2, {0, 0}, slideTime);
    for (auto& button : buttons) button->category->object().setShown(button->category == category);
    shown = category;
    punchScale(door1->parent(), {0.04f, 0.04f}, 0.3f);
    co_await seconds(0.2f);
    play(doorSound, {.overlaps = true});
    moveLocal(door1, {-doorOpen, 0}, slideTime);
    co_await moveLocal(door2, {doorOpen, 0}, slideTime);
}

void Wardrobe::putOn(const DressItem& item) {
    play(boingSound, {.overlaps = true});
    count();
    if (item.costume >= 0) {
        constexpr float show = 3;  // meanwhile the others wait
        Closet::putOn(baby, item.costume);
        baby->playAndRest(Closet::get().costumes.at(item.costume).state);
        stage->isLocked = true;
        showEnd.stop();
        showEnd = after(show, [this] { stage->isLocked = false; });
    } else {
        baby->wear(shown->part, item.garment);
        baby->playAndRest(randomOf(shown->states));
    }
    companionPlace->callFor(baby);
}

/// Three things of each pet count.
void Wardrobe::count() {
    beginAnew();
    int& counted = progressCounter.at(onStage);
    counted = std::min(counted + 1, countedThings);
    float fill = eachThing * float(std::accumulate(progressCounter.begin(), progressCounter.end(), 0));
    bool isComplete = fill > 0.9f;
    fillBar(isComplete ? 1 : fill, 1);
    if (isComplete) return (void)run(reward(1.2f));
    if (counted < countedThings) return;
    heads.at(nextPet())->get<Animator>()->play("hop");
    baby->get<Figure>()->lookAt(heads.at(nextPet()));
}

void Wardrobe::showQuestion(bool enable) {
    playClick();
    question->setShown(enable);
}

void Wardrobe::undress() {
    showQuestion(false);
    baby->undress();
    baby->play("giggle");
    copyAt(objectTemplate("core/effects/puff"), baby->position() + Vec2{0, 1.5f});
    companionPlace->callFor(baby);
}

// ---- What comes next

int Wardrobe::nextPet() const {
    for (int i = 1; i < static_cast<int>(babies.size()); i++)
        if (int other = (onStage + i) % int(babies.size()); progressCounter[other] < countedThings) return other;
    return onStage;
}

HelpingHand::Move Wardrobe::nextMove() const {
    if (isMoving || isPageOpen() || question->isShown()) return {};
    if (isThoughtVisible) return {thought, nullptr};
    if (stage->isLocked) return {};
    if (progressCounter[onStage] == countedThings) return {heads.at(nextPet()), nullptr};
    if (!shown) return {buttons.at(1), nullptr};
    return {shown->object().getBelow<DressItem>(), baby};
}

}  // namespace wardrobe
