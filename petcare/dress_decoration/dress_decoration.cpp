#include "petcare/dress_decoration/dress_decoration.h"

#include "core/drag/drag.h"
#include "core/drag/joins_in.h"
#include "core/helpers/centred.h"
#include "core/pet/chosen_pet.h"
#include "core/sound_manager/sound_manager.h"
#include "engine/camera.h"
#include "engine/collider.h"
#include "engine/particles.h"
#include "engine/picture_store.h"
#include "engine/touch.h"
#include "petcare/pet_house_manager.h"

namespace dress_decoration {

namespace {

enum Place { room, rainbow, orchard, flowers, night, reef, winter, stage };

/// Where a choice leads, by its step. Snowflakes bring the winter, a fish the sea; colours go where they shine.
constexpr Place placesOf[][6] = {{room, room, room, room, room, room},
                                 {winter, reef, rainbow, flowers, orchard, night},
                                 {rainbow, flowers, winter, orchard, night, reef},
                                 {flowers, rainbow, orchard, flowers, rainbow, night},
                                 {night, night, winter, rainbow, night, night},
                                 {night, orchard, reef, rainbow, flowers, room},
                                 {flowers, reef, winter, rainbow, orchard, night}};

constexpr float floorOfStage = -3.9f;
constexpr size_t othersOnStage = 3;

/// Those of the pet itself are seen.
void takeOffArms(Figure& feet) {
    for (const char* arm : {"upper_arm_l", "upper_arm_r"}) feet.takeOff(arm);
}

}  // namespace

// ---- The others

void Admirer::longFor(const Ref<Dress>& design, int howFar) {
    constexpr Vec2 inBubble{1.3f, 1.5f};
    auto& book = DressBook::get();
    auto further = [howFar](int from, auto& all) { return (from + howFar) % static_cast<int>(all.size()); };
    wish->hide();  // until it stands
    own = copy(design, wish);
    own->object().setLocalPosition(inBubble);
    own->object().setLocalScale(0.36f);
    own->dye(further(design->data().dressColorId, book.allColourImage));
    if (int pattern = design->data().dressPatternId; pattern >= 0) own->print(further(pattern, book.allPatternImage));
    for (auto& one : own->decorations->allBelow<DressOrnament>()) {
        auto& kind = book.decorations(one->itemType);
        one->index = further(one->index, kind);
        one->get<Sprite>()->picture = kind[one->index];
    }
}

/// It leaps into it, and stands behind it then, as the first one does.
void Admirer::wear(const Garment& shoes) {
    constexpr Vec2 waist{0, 2.6f};
    constexpr float size = 1.08f, leaping = 0.4f;
    own->object().setParent(&dancer->object());
    wish->hide();
    own->object().setLocalPosition(waist);
    own->object().setLocalScale(0);
    scaleTo(own, size, leaping).ease(Ease::backOut);
    moveLocal(pet, waist, leaping).ease(Ease::backOut);
    pet->play("model");
    legs->show();
    takeOffArms(*feet);
    feet->wear(shoes.layer);
    feet->tintLayer(shoes.layer, shoes.colour);
}

void SceneManagerDressDecoration::started() {
    DressMaker::started();
    home = model->position();
    homeSize = model->object().localScale().x;
    placeOfPrevious = previousButton->position();
    for (Object* one : {nextButton.get(), previousButton.get(), buttonPanel.get(), glow.get(), gamesButton.get()}) one->hide();
    help->next = [this] { return nextMove(); };
    Drag::onAccepted.listen(this, [this](Ref<Object> thing) {
        if (auto ornament = thing->get<DressOrnament>(); ornament && step < DressStep::Done)
            answer(ornament->index, ornament->get<Sprite>()->picture);
    });
}

HelpingHand::Move SceneManagerDressDecoration::nextMove() const {
    if (isCutting) return {scissors, nullptr};
    if (!canClick || babyPopup->isShown()) return {};
    if (isOnStage && !model->left().empty()) return model->nextMove();
    if (step == DressStep::Done) return {buttonPanel->isShown() ? buttonPanel->child("Wear") : nullptr, nullptr};
    bool isDecorating = step >= DressStep::Props && step <= DressStep::Stickers;
    bool isPlaced = !isDecorating || dress->data().data.size() > size_t(step) - size_t(DressStep::Props);
    bool isChosen = step != DressStep::Patterns || dress->data().dressPatternId >= 0;
    if (canGoOn() && step != DressStep::Shapes && isChosen && isPlaced) return {nextButton, nullptr};
    return offer(step == DressStep::Colours && colours > 0 ? 3 : 2);
}

// ---- The steps

void SceneManagerDressDecoration::dressSelect(int index) {
    if (!isCutting) run(cut(index));
}

/// The child cuts: as long as a finger is at it, the scissors follow the chalk.
void SceneManagerDressDecoration::guideScissors(const std::vector<Vec2>& way, Tween going) {
    chalk->points = way;
    chalk->object().show();
    cutting = going;
    cutting.pause();
    momentum = stood = 0;
    help->hurry();
}

void SceneManagerDressDecoration::snip() {
    constexpr float afterTouch = 0.4f, patience = 2.6f;
    for (auto& finger : playingFingers())
        if (finger.isNew) play(AudioClip("scissors"), {.overlaps = true});
    momentum = playingFingers().empty() ? momentum - frameSeconds() : afterTouch;
    stood = momentum > 0 ? 0 : stood + frameSeconds();
    if (momentum > 0 || stood > patience)
        cutting.goOn();
    else
        cutting.pause();
}

void SceneManagerDressDecoration::cutOut() {
    chalk->object().hide();
    babyTryButton->show();
    goTo(DressStep::Colours);
    dancer->play("twirl");
}

void SceneManagerDressDecoration::colourSelect(int index) {
    DressMaker::colourSelect(index);
    colours++;
    nextButton->setShown(canGoOn());
    answer(index);
}

void SceneManagerDressDecoration::patternSelect(int index) {
    DressMaker::patternSelect(index);
    answer(index, patternEchoes.at(index));
}

void SceneManagerDressDecoration::selectShoe(int index) {
    constexpr Vec2 soles{0, -2.1f};
    DressMaker::selectShoe(index);
    auto& shoes = DressBook::get().allShoeSprites.at(index);
    feet->wear(shoes.layer);
    feet->tintLayer(shoes.layer, shoes.colour);
    answer(index);
    copyAt(objectTemplate("core/effects/splash"), soles);
    play(AudioClip("boing-small"), {.overlaps = true});
    nextButton->show();
}

void SceneManagerDressDecoration::answer(int choice, const Picture& echo) {
    constexpr const char* dances[] = {"stand", "twirl", "sway", "leap", "marvel", "twirl", "stamp"};
    dancer->play("stand");
    dancer->play(dances[static_cast<int>(step)]);
    calledPlace = placesOf[static_cast<int>(step)][choice];
    places->goTo(calledPlace);
    surroundWith(echo);
}

/// Without a picture the air is free again.
void SceneManagerDressDecoration::surroundWith(const Picture& picture) {
    constexpr float size = 1.7f, apart = 0.06f;
    float delay = 0;
    for (auto& place : echoes->children()) {
        for (auto& old : place->children()) scaleTo(old, 0, 0.2f).then([old] { old->destroy(); });
        if (!picture) continue;
        auto one = copy(echo, place);
        one->get<Sprite>()->picture = picture;
        one->setLocalScale(0);
        scaleTo(one, scaleFor(picture, size), 0.4f).ease(Ease::backOut).after(delay += apart);
    }
}

/// No level has to match: here they are large.
void SceneManagerDressDecoration::took(Ref<DressOrnament> ornament) { ornament->stuckSize = 1.35f; }

bool SceneManagerDressDecoration::canGoOn() const {
    if (step == DressStep::Colours) return colours > 1;
    if (step == DressStep::Shoes) return shoeSelected;
    return step != DressStep::Done;
}

void SceneManagerDressDecoration::nextButtonClick() {
    if (!canClick || isCutting) return;
    SoundManager::instance->playButtonSound();
    goTo(static_cast<DressStep>(static_cast<int>(step) + 1));
}

void SceneManagerDressDecoration::previousButtonClick() {
    if (!canClick || isCutting) return;
    SoundManager::instance->playButtonSound();
    if (step == DressStep::Done) {
        endShow();
        JoinsIn::sendHome();
        dancer->play("stand");
    }
    goTo(static_cast<DressStep>(static_cast<int>(step) - 1));
}

void SceneManagerDressDecoration::goTo(DressStep next) {
    canClick = false;
    after(0.5f, [this] { canClick = true; });
    if (step == DressStep::Done) letPetGo(home, homeSize);
    open(next);
    if (next == DressStep::Shapes) {
        calledPlace = room;
        dancer->play("stand");  // the cloth hangs still for the scissors
    }
    places->goTo(next == DressStep::Done ? stage : calledPlace);
    if (next == DressStep::Shapes || next == DressStep::Done) surroundWith({});
    pictures::makeRoom();  // for another place
    bool isWorn = next != DressStep::Shapes;
    dressParent->setShown(isWorn);
    legs->setShown(isWorn);
    if (isWorn) {
        takeOffArms(*feet);
        sway();
    }
    sheet->setShown(!isWorn);
    const Vec2 besideBack{mainCamera()->view().min.x + 3.1f, 3.9f};
    previousButton->setPosition(next == DressStep::Done ? besideBack : placeOfPrevious);  // there nobody dances
    previousButton->setShown(next != DressStep::Shapes);
    nextButton->setShown(canGoOn());
    babyTryButton->setShown(next != DressStep::Shapes && next != DressStep::Done);
    buttonPanel->hide();
    for (auto& one : dress->decorations->allBelow<DressOrnament>(true))
        one->get<Collider>()->setOn(next != DressStep::Done);  // on the stage nothing comes off
    if (next != DressStep::Done) return;
    walking.stop();
    walking = run(comeOut());
}

// ---- The pet shows it

void SceneManagerDressDecoration::letPetGo(Vec2 place, float size) {
    constexpr float seconds = 0.6f;
    motion::stopAll(model);
    jump(model, place, 0.8f, 1, seconds);
    scaleTo(model, size, seconds);
    play(AudioClip("boing-small"), {.overlaps = true});
}

Vec2 SceneManagerDressDecoration::placeInRow(size_t which) const {
    constexpr float farthest = 4.7f, margin = 0.35f;
    const auto places = static_cast<float>(othersOnStage + 1);
    const float apart = std::min(farthest, (mainCamera()->view().size().x - 2 * margin) / places);
    return {apart * (static_cast<float>(which) + 0.5f - places / 2), floorOfStage};
}

/// The child leads it to the others, from the left to the right.
Routine SceneManagerDressDecoration::comeOut() {
    constexpr float coming = 1.1f, outside = 3.3f, widthOfDress = 4.5f, largest = 0.88f;  // below the buttons
    const Rect view = mainCamera()->view();
    const Vec2 first = placeInRow(0), last = placeInRow(othersOnStage);
    const float size = std::min(largest, (placeInRow(1).x - first.x) / widthOfDress);
    for (size_t i = 0; i < othersOnStage; i++) {
        auto one = copyAt(admirer, {view.max.x + outside, floorOfStage})->get<Admirer>();
        auto kind = petNames.at((static_cast<size_t>(baby->number()) + 1 + i) % petNames.size());
        one->pet->get<Figure>()->become(kind);
        one->feet->become(kind);
        one->object().setLocalScale(size);
        one->longFor(dress, static_cast<int>(i) + 1);
        jump(one, placeInRow(i + 1), 0.8f, 3, coming).then([one] { one->wish->show(); });
        admirers.push_back(one);
    }
    motion::stopAll(model);
    model->object().setLocalScale(size);
    model->setPosition({view.min.x - outside, floorOfStage});
    model->low = first - view.min;
    model->high = view.max - last;
    dancer->play("parade");
    play(AudioClip("fanfare"), {.overlaps = true});
    JoinsIn::call();
    co_await move(model, first, coming);
    previousButton->hide();  // nothing lies on the show
    isOnStage = true;
    help->hurry();
    auto bring = [this](Ref<Object> who) { bringDressTo(who->get<Admirer>()); };
    std::vector<Ref<Object>> others(admirers.begin(), admirers.end());
    co_await model->catchAll(others, bring);
    jump(model, last, 0.6f, 1, 0.5f);
    co_await seconds(1.2f);
    glow->show();
    copyAt(objectTemplate("core/effects/confetti"), {0, 5.4f});
    danceTogether();
    co_await seconds(1.3f);
    buttonPanel->show();
    while (true) {
        co_await seconds(3.2f);
        dance();
    }
}

void SceneManagerDressDecoration::endShow() {
    isOnStage = false;
    walking.stop();
    model->stop();
    glow->hide();
    baby->get<Figure>()->clothe("hat", {});
    for (auto& one : admirers) one->destroy();
    admirers.clear();
    dressed = 0;
}

/// Who has it on takes the place that the first one comes from, so that nobody stands before anybody.
void SceneManagerDressDecoration::bringDressTo(const Ref<Admirer>& who) {
    auto& shoes = DressBook::get().allShoeSprites;
    jump(who, placeInRow(dressed++), 1.5f, 1, 0.6f);
    who->wear(shoes.at((selectedShoeId + dressed) % shoes.size()));
    model->low.x = placeInRow(dressed).x - mainCamera()->view().min.x;
    danceTogether();
}

/// All who have the dress on.
void SceneManagerDressDecoration::dance() {
    constexpr const char* steps[] = {"twirl", "leap", "sway", "stamp"};
    const char* next = steps[dances++ % std::size(steps)];
    std::vector<Ref<Animator>> dancers{dancer};
    for (size_t i = 0; i < dressed; i++) dancers.push_back(admirers[i]->dancer);
    for (auto& one : dancers) {
        one->play("stand");
        one->play(next);
    }
}

/// The dress throws out what lies on it.
void SceneManagerDressDecoration::danceTogether() {
    constexpr Vec2 skirt{0, 2.6f};
    dance();
    auto ornaments = dress->decorations->allBelow<DressOrnament>();
    auto thrown = copyAt(spray, model->position() + skirt)->get<Particles>();
    if (!ornaments.empty()) thrown->pictures = {ornaments[dances % ornaments.size()]->get<Sprite>()->picture};
    play(AudioClip("yay"), {.overlaps = true});
}

/// Each finger takes a photograph. Once all have the dress on, they dance for it.
void SceneManagerDressDecoration::frame() {
    if (isCutting) return snip();
    if (!isOnStage || isPointerOverInterface()) return;
    for (auto& finger : playingFingers())
        if (finger.isNew) {
            copyAt(flash, finger.position());
            play(AudioClip("camera"), {.overlaps = true});
            if (dressed < othersOnStage) continue;
            putHatOn(finger.position());
            danceTogether();
        }
}

/// Whoever is touched gets another one each time.
void SceneManagerDressDecoration::putHatOn(Vec2 place) {
    std::vector<Ref<Pet>> all{baby};
    for (auto& one : admirers) all.push_back(one->pet);
    auto who = *std::ranges::min_element(all, {}, [&](auto& one) { return std::abs(one->position().x - place.x); });
    who->get<Figure>()->clothe("hat", hats.at(hatsGiven++ % hats.size()));
    copyAt(objectTemplate("core/effects/success"), who->get<Figure>()->point("hat"));
}

void SceneManagerDressDecoration::babyButtonClick() {
    SoundManager::instance->playButtonSound();
    handOver();
    PetHouseManager::instance->goToScene("Dressroom");
}

}  // namespace dress_decoration
