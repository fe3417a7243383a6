#include "games/learning/ufo_match/ufo_match.h"

#include "core/drag/joins_in.h"
#include "core/drag/onlooker.h"
#include "core/helpers/draw.h"
#include "core/motion/journey.h"
#include "core/sound_manager/sound_manager.h"

namespace ufo_match {

namespace {
constexpr int stageCount = 7, aliens = 1, suitcases = 4;
constexpr int doors = 2;  ///< among what is painted in the shade; patterns follow
}  // namespace

// ---- UFOs

void Ufo::paint(const Paint& paint) {
    for (auto& part : painted) part->colour = paint.colour;
    for (size_t i = 0; i < shaded.size(); i++) {
        shaded[i]->colour = paint.shade;
        if (i >= doors) shaded[i]->picture = paint.pattern;
    }
}

/// Who sits in it giggles. The glass and the disc lie before him, so the touch is theirs.
void Ufo::pressed() {
    if (!alien) return;
    alien->playAnew("giggle");
    play(alien->get<Onlooker>()->laugh, {.overlaps = true});
}

void Ufo::dropComplete() {
    Drop::dropComplete();
    if (++dropCount == stageCount) leave();
}

void Ufo::showNextPart() { parts.at(partCount++)->show(); }

void Ufo::leave() {
    get<Box>()->setOn(false);
    scaleTo(lightBeam, {1, 2}, 0.5f).then([this] {
        play(UfoMatchGame::instance->leavingSound, {.overlaps = true});
        moveLocal(this, {object().localPosition().x, 20}, 2).ease(Ease::quadIn);
    });
}

void Ufo::moveDoors(bool areOpen) {
    float aside = areOpen ? 0.5f : 0.2f;
    moveLocal(leftDoor, {-aside, leftDoor->localPosition().y}, 1);
    moveLocal(rightDoor, {aside, rightDoor->localPosition().y}, 1);
}

void Ufo::playAlien(const std::string& state) {
    if (alien) alien->play(state);
}

// ---- What they need

void UfoItem::paint(const Paint& paint) {
    colour = paint.colour;
    colourWord = paint.word;
    for (auto& part : painted) part->colour = paint.colour;
    for (auto& part : shaded) {
        part->colour = paint.shade;
        part->picture = paint.pattern;
    }
}

void UfoItem::placed(Ref<Ufo> ufo) {
    play(colourWord, {.overlaps = true, .delay = 0.2f});
    play(usedSound, {.overlaps = true});
    ufo->ownItem = this;
    ufo->dropComplete();
    after(0.5f, [] { UfoMatchGame::instance->dropComplete(); });
    if (use == Use::alien) return sitDown(ufo);
    if (use == Use::suitcase) return void(run(stow(ufo)));
    if (use == Use::part) ufo->showNextPart();
    ufo->playAlien(use == Use::candy ? "eating" : "happy");
    hide();
}

void UfoItem::sitDown(Ref<Ufo> ufo) {
    object().setParent(ufo);
    scaleTo(this, 0.8f, 0.3f);
    moveLocal(this, ufo->alienPlace, 0.3f);
    get<Box>()->remove();
    ufo->alien = object().child(0)->get<Animator>();
    ufo->playAlien("happy");
}

Routine UfoItem::stow(Ref<Ufo> ufo) {
    ufo->moveDoors(true);
    scaleTo(this, 0.3f, 0.5f);
    co_await move(this, {ufo->position().x, ufo->leftDoor->position().y}, 0.5f);
    ufo->moveDoors(false);
    ufo->playAlien("happy");
    hide();
}

// ---- The game

void UfoMatchGame::started() {
    beginGame();
    ufoColours = draw(static_cast<int>(colours.size()), static_cast<int>(ufos.size()));
    ufoPatterns = draw(static_cast<int>(patterns.size()), static_cast<int>(ufos.size()));
    for (size_t i = 0; i < ufos.size(); i++) ufos[i]->paint(paintOf(i));
    run(setUp(0));
}

Paint UfoMatchGame::paintOf(size_t ufo) const {
    int colour = ufoColours.at(ufo);
    return {colours[colour], shades[colour], patterns[ufoPatterns.at(ufo)], colourWords[colour]};
}

std::vector<Ref<UfoItem>> UfoMatchGame::itemsOf(int stage) const {
    std::vector<Ref<UfoItem>> items;
    for (size_t i = 0; i < ufos.size(); i++)
        items.push_back(stages[stage]->child(stage == aliens ? ufoColours[i] : i)->get<UfoItem>());
    return items;
}

Routine UfoMatchGame::setUp(int stage) {
    auto items = itemsOf(stage);
    for (size_t i = 0; i < items.size(); i++) {
        items[i]->paint(paintOf(i));
        items[i]->setPosition({ufos[i]->position().x, items[i]->position().y});
    }
    swapPlaces(items, static_cast<int>(items.size()));
    if (stage == suitcases + 1) co_await seconds(1);  // until all are stowed
    std::vector<Ref<Object>> things(items.begin(), items.end());
    co_await popIn(things, popSound);
    bool isNeeded = stage == 0 && !items.back()->isDropped;  // a quick child may have gone that way
    if (isNeeded) showHint(items.back(), ufos.back());
}

void UfoMatchGame::dropComplete() {
    if (!countDrop(static_cast<int>(ufos.size()))) return;
    get<Journey>()->getOn(static_cast<float>(roundCount) / stageCount);
    if (roundCount < stageCount) return void(run(setUp(roundCount)));
    JoinsIn::call();
    gameOver();
}

std::string UfoMatchGame::mistakeInScene() const {
    if (stages.size() != stageCount) return "the UFOs get ready in seven stages";
    if (shades.size() != colours.size() || colourWords.size() != colours.size() ||
        stages[aliens]->children().size() != colours.size())
        return "each colour needs a shade, a word and an alien";
    return std::min(colours.size(), patterns.size()) < ufos.size() ? "there are fewer colours or patterns than UFOs" : "";
}

}  // namespace ufo_match
