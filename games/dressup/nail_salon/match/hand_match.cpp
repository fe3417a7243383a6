#include "games/dressup/nail_salon/match/hand_match.h"

#include "core/back/back_button.h"
#include "core/back/back_key.h"
#include "core/drag/drag.h"
#include "core/game_manager/game_manager.h"
#include "core/sound_manager/sound_manager.h"
#include "engine/collider.h"

namespace nail_salon {

namespace {

using Kind = NailPalette::Kind;
constexpr const char* menu = "ZadEvezUraveMatchMenu";
constexpr int glitters = 12;  // where they begin among the gradients
constexpr DecorationType order[] = {DecorationType::PATTERN, DecorationType::WHITESTICKER, DecorationType::COLORSTICKER,
                                    DecorationType::GEMS};

bool takesColour(const DecorationData& item) { return item.colorIndex >= 0; }
bool liesAt(const Decoration& one, const DecorationData& item) {
    return one.itemType == item.itemType && one.indexNumber == item.indexNumber &&
           distance(one.object().localPosition(), item.position) < 0.01f;
}

}  // namespace

void HandMatch::created() { SELECTEDCHARACTER = levels().at(SELECTEDLEVELDATA).characterNumber; }

/// The salon has set itself up before.
void HandMatch::started() {
    auto& salon = *FreeDesign::instance;
    auto& tools = *NailTools::instance;
    salon.activateSpecificBG(3);
    freePanel->hide();
    toolRow->hide();
    salon.handPanel = matchPanel;
    salon.handPlace.x = 0.9f;  // between its goal and the guest
    salon.hand->setLocalScale(0.85f);
    move(salon.hand, salon.handPlace, 0.4f);

    layOutGoal();
    isComplete.assign(salon.nails.size(), false);
    for (size_t i = 0; i < stars.size(); i++) stars[i]->setShown(i < salon.nails.size());

    auto back = findFirst<BackButton>(true);
    back->destination.clear();
    back->destination.add(this, [] { GameManager::instance->goToScene(menu, false); });
    findFirst<GameBackKey>()->previousSceneName = menu;

    salon.onOpened.listen(this, &HandMatch::nailOpened);
    salon.onClosed.listen(this, &HandMatch::nailClosed);
    tools.onTake = [this](int index) { return took(index); };
    tools.onLetGo.listen(this, &HandMatch::letGo);
    tools.hasSizes = false;
    salon.help->next = [this] { return nextMove(); };
}

void HandMatch::layOutGoal() {
    auto& salon = *FreeDesign::instance;
    goalHand = copy(salon.hand, goalPlace);
    goalHand->setLocalPosition({});
    goalHand->setLocalTurn(0);
    for (auto& one : goalHand->allBelow<Collider>()) one->setOn(false);
    for (auto& place : salon.places) goalNails.push_back(goalHand->child(place->name)->getBelow<Nail>());
    auto& wantedNails = levels().at(SELECTEDLEVELDATA).fdata;
    for (size_t i = 0; i < goalNails.size(); i++) copyNail(goalNails[i], wantedNails.at(i));
}

void HandMatch::copyNail(const Ref<Nail>& to, const NailData& from) const {
    auto& tools = *NailTools::instance;
    to->surface->setOn(true);
    to->surface->fill(paintOf(from));
    to->surface->setOn(false);
    for (auto& item : from.data) {
        auto one = tools.put(*to, item.itemType, item.indexNumber);
        one->object().setLocalPosition(item.position);
        one->object().setLocalScale(item.size);
        if (takesColour(item)) tools.tint(*one, colourOfBar(item.colorIndex));
        one->get<Collider>()->setOn(false);
    }
}

std::pair<Kind, int> HandMatch::paintIn(const NailData& nail) {
    if (nail.isPlain) return {Kind::colours, nail.colorIndex};
    return nail.colorIndex < glitters ? std::pair{Kind::gradients, nail.colorIndex}
                                      : std::pair{Kind::glitters, nail.colorIndex - glitters};
}

Texture HandMatch::paintOf(const NailData& nail) const {
    auto [from, index] = paintIn(nail);
    return NailTools::instance->paletteOf(from)->tile(index);
}

const NailData& HandMatch::wanted() const {
    auto& salon = *FreeDesign::instance;
    return levels().at(SELECTEDLEVELDATA).fdata.at(salon.numberOf(salon.nail));
}

// ---- The paint

void HandMatch::nailOpened() {
    auto& salon = *FreeDesign::instance;
    auto& nail = wanted();
    isNailComplete = false;
    step = paint;
    kind = -1;
    auto goal = goalNails.at(salon.numberOf(salon.nail));
    goal->object().setParent(nailRef, false);
    nailRef->show();
    goal->object().setLocalPosition({});
    auto [from, index] = paintIn(nail);
    NailTools::instance->brushSizeSlider->value = 0.55f;  // so that a scribble soon fills the nail
    NailTools::instance->activateSpecificItem(from);
    NailTools::instance->paletteOf(from)->reveal(index);
    salon.nail->surface->onStrokeEnd.listen(this, &HandMatch::checkColour);
    if (salon.nail->surface->hasPainted) checkColour();
}

/// One pixel in twenty is looked at, and a quarter of them may be wrong. Beside the nail all is right.
void HandMatch::checkColour() {
    constexpr int apart = 20, allowed = 999;
    if (step != paint) return;
    auto& nail = *FreeDesign::instance->nail;
    Texture target = paintOf(wanted()), shape = nail.shape->picture.texture(), &there = nail.surface->seenTexture;
    if (shape.width() != there.width() || shape.height() != there.height()) shape = shape.scaled(there.width(), there.height());
    int wrong = 0;
    for (int i = there.width() * there.height() - 1; i > 0; i -= apart) {
        int x = i % there.width(), y = i / there.width();
        wrong += shape.at(x, y).a > 127 && there.at(x, y) != target.at(x % target.width(), y % target.height());
    }
    if (wrong > allowed) return;
    nail.surface->fill(target);
    copyAt(objectTemplate("core/effects/success"), nail.position());
    play(fits);
    nextKind();
}

// ---- What lies on it

void HandMatch::nextKind() {
    auto& salon = *FreeDesign::instance;
    auto& tools = *NailTools::instance;
    goals.clear();
    while (goals.empty() && ++kind < static_cast<int>(std::size(order)))
        for (auto& item : wanted().data)
            if (item.itemType == order[kind] && !isLaid(item)) goals.push_back({item});
    if (goals.empty()) {
        step = done;
        run(finishNail());
        return;
    }
    step = things;
    tools.activateSpecificItem(kindOf(order[kind]));
    for (auto& goal : goals) {
        goal.ghost = tools.put(*salon.nail, goal.item.itemType, goal.item.indexNumber);
        goal.ghost->object().setLocalPosition(goal.item.position);
        goal.ghost->object().setLocalScale(goal.item.size);
        goal.ghost->get<Collider>()->setOn(false);
        if (takesColour(goal.item)) tools.tint(*goal.ghost, colourOfBar(goal.item.colorIndex));
        goal.ghost->get<Sprite>()->colour.a = 0.35f;
    }
    revealNext();
}

/// The child has done it before it went back to the hand.
bool HandMatch::isLaid(const DecorationData& item) const {
    return std::ranges::any_of(FreeDesign::instance->nail->things(item.itemType), [&](auto& one) { return liesAt(*one, item); });
}

/// What the child looks for is in sight.
void HandMatch::revealNext() {
    auto next = std::ranges::find_if(goals, [](auto& one) { return !one.partner; });
    if (next != goals.end()) NailTools::instance->paletteOf(kindOf(order[kind]))->reveal(next->item.indexNumber);
}

/// What the child has taken and not yet laid in its place.
std::vector<Ref<Decoration>> HandMatch::loose(int index) const {
    auto pieces = FreeDesign::instance->nail->things(order[kind]);
    std::erase_if(pieces, [&](auto& one) { return one->indexNumber != index || !one->template get<Collider>()->isOn(); });
    return pieces;
}

/// What does not belong here hops off again, and nothing comes twice that is needed once.
bool HandMatch::took(int index) {
    auto& salon = *FreeDesign::instance;
    auto& tools = *NailTools::instance;
    if (step == paint) return false;
    if (step != things) return true;
    auto isOpenFor = [&](auto& one) { return !one.partner && one.item.indexNumber == index; };
    auto fitting = std::ranges::find_if(goals, isOpenFor);
    auto waiting = loose(index);
    if (!waiting.empty() && std::ssize(waiting) >= std::ranges::count_if(goals, isOpenFor)) {
        shakeTurn(waiting.back(), 14, 0.5f);
        return true;
    }
    auto piece = tools.put(*salon.nail, order[kind], index);
    tools.tint(*piece, colourOfBar(10));
    punchScale(piece, {0.3f, 0.3f}, 0.4f);
    if (fitting == goals.end()) {
        play(tools.refusal);
        Drag::onRefused(piece);
        shakeTurn(piece, 14, 0.5f);
        after(0.7f, [piece] {
            if (!piece) return;  // the child has left the nail
            copyAt(objectTemplate("core/effects/pop"), piece->position());
            piece->destroy();
        });
        return true;
    }
    play(tools.landing, {.overlaps = true});
    if (order[kind] == DecorationType::PATTERN) {
        settle(*fitting, piece);
    } else {
        float side = fitting->item.position.y > 0 ? -1.f : 1.f;  // not yet where it belongs
        piece->object().setLocalPosition({0, side});
    }
    return true;
}

void HandMatch::letGo(Ref<Decoration> which) {
    constexpr float near = 0.75f;
    if (step != things || !which || which->isLeaving()) return;
    for (auto& goal : goals)
        if (!goal.partner && goal.item.indexNumber == which->indexNumber &&
            distance(which->object().localPosition(), goal.item.position) < near) {
            return settle(goal, which);
        }
}

void HandMatch::settle(Goal& goal, Ref<Decoration> piece) {
    auto& tools = *NailTools::instance;
    goal.partner = piece;
    piece->get<Collider>()->setOn(false);
    moveLocal(piece, goal.item.position, 0.2f);
    scaleTo(piece, goal.item.size, 0.3f).ease(Ease::backOut);
    if (takesColour(goal.item)) tools.tint(*piece, colourOfBar(goal.item.colorIndex));
    copyAt(objectTemplate("core/effects/success"), goal.ghost->position());
    play(fits);
    Drag::onAccepted(piece);
    goal.ghost->destroy();
    tools.selectObjectByTapping(nullptr);
    std::ranges::all_of(goals, [](auto& one) { return static_cast<bool>(one.partner); }) ? nextKind() : revealNext();
}

// ---- Finished nails

Routine HandMatch::finishNail() {
    isNailComplete = true;
    play(cheer);
    co_await seconds(1);
    FreeDesign::instance->handButtonClick();
}

/// What was done right stays on a nail that is left before it is finished.
void HandMatch::nailClosed() {
    auto& salon = *FreeDesign::instance;
    int number = salon.numberOf(salon.nail);
    salon.nail->surface->onStrokeEnd.forget(this);
    auto goal = goalNails.at(number);
    nailRef->hide();
    goal->object().setParent(goalHand->child(salon.places.at(number)->name), false);
    for (auto& one : goals)
        if (one.ghost) one.ghost->destroy();
    goals.clear();
    if (!isNailComplete) {
        for (auto& one : salon.nail->gemsAndStickerParent->allBelow<Decoration>())
            if (std::ranges::none_of(wanted().data, [&](auto& item) { return liesAt(*one, item); })) one->destroy();
        return;
    }
    salon.nail->get<Collider>()->setOn(false);
    isComplete[number] = true;
    stars.at(nailMatchingProgress++)->child("Lit")->show();
    if (nailMatchingProgress == static_cast<int>(isComplete.size())) run(reward());
}

/// The finished hand comes out of its frame, turns round, and now they are a pair.
Routine HandMatch::clapHands() {
    auto& salon = *FreeDesign::instance;
    const float size = 0.8f, low = salon.handPlace.y;
    const Vec2 left{-3.1f, low}, right{3.1f, low};
    salon.handPlace = right;
    goalFrame->hide();
    goalHand->setParent(matchPanel);
    number(0, 180, 0.7f, [this](float degrees) { goalHand->setFlip(0, degrees); });
    scaleTo(goalHand, size, 0.7f);
    move(goalHand, left, 0.7f);
    scaleTo(salon.hand, size, 0.7f);
    co_await move(salon.hand, right, 0.7f);
    salon.owner->play("clap");
    for (int i = 0; i < 4; i++) {
        const Vec2 together{1.3f, 0.5f};
        move(goalHand, left + together, 0.14f);
        co_await move(salon.hand, right + Vec2{-together.x, together.y}, 0.14f);
        play(clap, {.overlaps = true});
        copyAt(objectTemplate("core/effects/success"), Vec2{0, 0.5f});
        move(goalHand, left, 0.2f);
        co_await move(salon.hand, right, 0.2f);
    }
    co_await showOff();
}

/// The guest comes to the middle and holds them up beside her face.
Routine HandMatch::showOff() {
    auto& salon = *FreeDesign::instance;
    const float large = 1.6f, mouth = -0.2f, aside = 0.8f, tilt = 9;
    float height =
        (salon.owner->get<Figure>()->point("mouth").y - salon.owner->position().y) / salon.owner->object().localScale().y;
    scaleTo(salon.owner, large, 0.5f);
    salon.peepAt({0, mouth - height * large});
    move(goalHand, goalHand->position() - Vec2{aside, 0}, 0.5f);
    co_await move(salon.hand, salon.handPlace + Vec2{aside, 0}, 0.5f);
    salon.owner->play("happy");
    play(cheer);
    for (float turn : {tilt, -tilt, tilt, 0.f}) {
        turnTo(goalHand, turn, 0.3f).ease(Ease::sineInOut);
        co_await turnTo(salon.hand, -turn, 0.3f).ease(Ease::sineInOut);
    }
}

/// Saved before the first one flies.
Routine HandMatch::reward() {
    constexpr int forLevel = 5;
    auto& player = GameManager::instance->gameData;
    int shown = player.TotalSmiley;
    player.TotalSmiley += forLevel + static_cast<int>(smileys.size());
    GameManager::instance->saveGameData();
    auto& buttons = GameManager::instance->buttonLock;
    buttons = true;
    co_await seconds(1);
    co_await clapHands();
    buttons = false;
    coinScore->text = std::to_string(shown += forLevel);
    for (auto& star : stars) star->hide();
    coinPop->show();
    play(coinPopSound);
    co_await seconds(1);
    for (auto& smiley : smileys) {
        co_await move(smiley, coin->position(), 0.3f);
        smiley->hide();
        coinScore->text = std::to_string(++shown);
        punchScale(coin, {0.3f, 0.3f}, 0.3f);
        play(fits, {.overlaps = true});
    }
    co_await seconds(1);
    coinPop->hide();
    menuButton->show();
}

void HandMatch::goToMainMenu() {
    SoundManager::instance->playButtonSound(0);
    GameManager::instance->goToScene(menu, false);
}

// ---- The hint

HelpingHand::Move HandMatch::nextMove() {
    auto& salon = *FreeDesign::instance;
    auto& tools = *NailTools::instance;
    if (salon.isBusy()) return {};
    for (auto& one : {goalFrame, nailRef})
        if (one->isClose) return {one, {}};
    if (!salon.nail) {
        for (size_t i = 0; i < isComplete.size(); i++)
            if (!isComplete[i]) return {salon.nails[i], {}};
        return {menuButton->isShown() ? menuButton : Ref<Object>(), {}};
    }
    auto button = [&](Kind from, int index) { return tools.paletteOf(from)->content->child(index); };
    if (step == paint) {
        auto [from, index] = paintIn(wanted());
        auto right = button(from, index);
        return {right->child("Chosen")->isShown() ? Ref<Object>(salon.nail->surface) : right, {}};
    }
    if (step == things)
        for (auto& goal : goals) {
            if (goal.partner) continue;
            if (auto there = loose(goal.item.indexNumber); !there.empty()) return {there[0], goal.ghost};
            return {button(kindOf(order[kind]), goal.item.indexNumber), {}};
        }
    return {};
}

}  // namespace nail_salon
