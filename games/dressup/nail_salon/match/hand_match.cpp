#include "games/dressup/nail_salon/match/hand_match.h"

#include "core/back/back_button.h"
#include "core/back/back_key.h"
#include "core/drag/drag.h"
#include "core/game_manager/game_manager.h"
#include "core/scene_components/screen.h"
#include "core/sound_manager/sound_manager.h"
#include "engine/collider.h"

namespace nail_salon {

namespace {

using Kind = NailPalette::Kind;
constexpr const char* menu = "ZadEvezUraveMatchMenu";
constexpr DecorationType order[] = {DecorationType::PATTERN, DecorationType::WHITESTICKER, DecorationType::COLORSTICKER,
                                    DecorationType::GEMS};

constexpr int firstColumn = 10;  // of the colour bar: black

bool takesColour(const DecorationData& item) { return item.colorIndex >= 0; }

}  // namespace

/// The salon sets itself up after this.
void HandMatch::created() {
    SELECTEDCHARACTER = levels().at(SELECTEDLEVELDATA).characterNumber;
    auto& salon = *FreeDesign::instance;
    salon.isMatch = true;
    salon.aroundHand.push_back(matchPanel);
    salon.hand->setLocalPosition(salon.hand->localPosition() + Vec2{0.9f, 0});  // between its goal and the guest
    salon.hand->setLocalScale(0.85f);
    for (auto& one : unneeded) one->hide();
    handTabs->isUpright = false;
    handTabs->object().setParent(handTools, false);
}

void HandMatch::started() {
    auto& salon = *FreeDesign::instance;
    auto& tools = *NailTools::instance;
    layOutGoal();
    isComplete.assign(salon.nails.size(), false);
    for (size_t i = 0; i < stars.size(); i++) stars[i]->setShown(i < salon.nails.size());

    findFirst<BackButton>(true)->destination.add(this, [this] { goToMainMenu(); });
    findFirst<GameBackKey>()->leaving.add(this, [this] { goToMainMenu(); });

    salon.onOpened.listen(this, &HandMatch::nailOpened);
    salon.onClosed.listen(this, &HandMatch::nailClosed);
    salon.asksBeforeLeaving = [this] { return asksBeforeLeaving(); };
    goalFrame->onLook.listen(this, &HandMatch::lookedCloser);
    tools.onTake = [this](int index) { return took(index); };
    tools.onLetGo.listen(this, &HandMatch::letGo);
    tools.changes = [this] { return Changes{.size = step == size, .colour = step == colour}; };
    tools.onSlide.listen(this, &HandMatch::slid);
    salon.help->next = [this] { return nextMove(); };
}

/// While the finished hand is looked at closely, no nail opens.
void HandMatch::lookedCloser() {
    auto& nails = FreeDesign::instance->nails;
    for (size_t i = 0; i < nails.size(); i++) nails[i]->get<Collider>()->setOn(!goalFrame->isClose && !isComplete[i]);
}

/// And while the finished nail is, nothing is painted.
void HandMatch::frame() {
    if (nailRef->isClose) FreeDesign::instance->nail->surface->ignoreFingers();
}

void HandMatch::layOutGoal() {
    auto& salon = *FreeDesign::instance;
    goalHand = copy(salon.hand, goalPlace);
    goalHand->setLocalPosition({});
    goalHand->setLocalTurn(0);
    for (auto& one : goalHand->allBelow<Collider>()) one->setOn(false);
    salon.otherHands.push_back(goalHand->child("Skin")->get<Sprite>());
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
    int gradients = NailTools::instance->paletteOf(Kind::gradients)->count();  // glitters follow them
    return nail.colorIndex < gradients ? std::pair{Kind::gradients, nail.colorIndex}
                                       : std::pair{Kind::glitters, nail.colorIndex - gradients};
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
    NailTools::instance->chooseColour(firstColumn);
    NailTools::instance->activateSpecificItem(from);
    NailTools::instance->paletteOf(from)->reveal(index);
    salon.nail->surface->onStrokeEnd.listen(this, &HandMatch::checkColour);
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
            if (item.itemType == order[kind]) goals.push_back({item});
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
    if (open) punchScale(slider().knob, {0.4f, 0.4f}, 0.4f);  // first this
    if (step != things) return true;
    auto isOpenFor = [&](auto& one) { return !one.partner && one.item.indexNumber == index; };
    auto fitting = std::ranges::find_if(goals, isOpenFor);
    auto waiting = loose(index);
    if (!waiting.empty() && std::ssize(waiting) >= std::ranges::count_if(goals, isOpenFor)) {
        shakeTurn(waiting.back(), 14, 0.5f);
        return true;
    }
    auto piece = tools.put(*salon.nail, order[kind], index);
    tools.tint(*piece, tools.patternColour);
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

/// It lies in its place, and all others wait until it also has its size and its colour.
void HandMatch::settle(Goal& goal, Ref<Decoration> piece) {
    goal.partner = piece;
    open = &goal;
    for (auto& one : FreeDesign::instance->nail->things(order[kind])) one->get<Collider>()->setOn(false);
    moveLocal(piece, goal.item.position, 0.2f);
    play(fits);
    letSlide(size);
}

Slider& HandMatch::slider() const {
    auto& tools = *NailTools::instance;
    return step == size ? *tools.scaleSlider : *tools.colourSlider;
}

void HandMatch::letSlide(Step what) {
    constexpr float above = 0.75f;
    auto& tools = *NailTools::instance;
    step = what;
    tools.selectObjectByTapping(open->partner);
    if (step == colour) slider().value = NailTools::knobForColumn(firstColumn);
    knob = slider().value;
    auto& item = open->item;
    float wanted = step == size ? NailTools::knobForSize(item.size) : NailTools::knobForColumn(item.colorIndex);
    slideGoal->setParent(&slider().object(), false);
    slideGoal->setLocalPosition({(wanted - 0.5f) * slider().length, above});
    slideGoal->show();
    slid();  // some are right as they are
}

/// A knob that comes near, or goes past, has found its place.
void HandMatch::slid() {
    constexpr float near = 0.06f;
    if (!open) return;
    auto& item = open->item;
    float wanted = slideGoal->localPosition().x / slider().length + 0.5f, now = slider().value, before = std::exchange(knob, now);
    if (std::abs(now - wanted) > near && (before < wanted) == (now < wanted)) return;
    if (step == size) {
        scaleTo(open->partner, item.size, 0.2f).ease(Ease::backOut);
        if (takesColour(item)) return letSlide(colour);
    } else {
        NailTools::instance->tint(*open->partner, colourOfBar(item.colorIndex));
    }
    accept();
}

void HandMatch::accept() {
    copyAt(objectTemplate("core/effects/success"), open->ghost->position());
    play(fits);
    Drag::onAccepted(open->partner);
    open->ghost->destroy();
    open = nullptr;
    step = things;
    slideGoal->hide();
    NailTools::instance->chooseColour(firstColumn);
    NailTools::instance->selectObjectByTapping(nullptr);
    for (auto& one : FreeDesign::instance->nail->things(order[kind]))
        one->get<Collider>()->setOn(
            std::ranges::none_of(goals, [&](auto& goal) { return goal.partner == one || goal.ghost == one; }));
    std::ranges::all_of(goals, [](auto& one) { return static_cast<bool>(one.partner); }) ? nextKind() : revealNext();
}

// ---- Finished nails

Routine HandMatch::finishNail() {
    isNailComplete = true;
    play(cheer);
    co_await seconds(1);
    FreeDesign::instance->handButtonClick();
}

bool HandMatch::asksBeforeLeaving() {
    auto& salon = *FreeDesign::instance;
    if (isNailComplete || !salon.nail->isDecorated()) return false;
    salon.paintPanel->get<PopUp>()->stay();
    nailQuestion->show();
    return true;
}

void HandMatch::leaveNail() {
    SoundManager::instance->playButtonSound(0);
    nailQuestion->hide();
    FreeDesign::instance->closeNail();
}

void HandMatch::nailClosed() {
    auto& salon = *FreeDesign::instance;
    int number = salon.numberOf(salon.nail);
    salon.nail->surface->onStrokeEnd.forget(this);
    auto goal = goalNails.at(number);
    nailRef->hide();
    goal->object().setParent(goalHand->child(salon.places.at(number)->name), false);
    slideGoal->hide();
    open = nullptr;
    goals.clear();
    if (!isNailComplete) {
        salon.nail->surface->resetBoard();
        salon.nail->surface->hasPainted = false;
        for (auto& one : salon.nail->gemsAndStickerParent->children()) one->destroy();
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
    handTools->hide();
    salon.handPanel->hide();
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
    const float large = 1.6f, mouth = -0.2f, tilt = 9;
    const float aside = isLongScreen() ? 0.8f : 0.4f, size = isLongScreen() ? 0.8f : 0.62f;  // all nails are seen
    float height =
        (salon.owner->get<Figure>()->point("mouth").y - salon.owner->position().y) / salon.owner->object().localScale().y;
    scaleTo(salon.owner, large, 0.5f);
    salon.peepAt({0, mouth - height * large});
    scaleTo(goalHand, size, 0.5f);
    scaleTo(salon.hand, size, 0.5f);
    move(goalHand, goalHand->position() - Vec2{aside, 0}, 0.5f);
    salon.handPlace += Vec2{aside, 0};
    co_await move(salon.hand, salon.handPlace, 0.5f);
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
    handTools->show();
    FreeDesign::instance->handPanel->show();
    menuButton->show();
}

void HandMatch::goToMainMenu() {
    bool isHalfDone = nailMatchingProgress > 0 && nailMatchingProgress < static_cast<int>(isComplete.size());
    isHalfDone ? handQuestion->get<PopUp>()->open() : leaveHand();
}

void HandMatch::leaveHand() {
    SoundManager::instance->playButtonSound(0);
    GameManager::instance->goToScene(menu, false);
}

// ---- The hint

HelpingHand::Move HandMatch::nextMove() {
    auto& salon = *FreeDesign::instance;
    auto& tools = *NailTools::instance;
    for (auto& page : {shop, nailQuestion, handQuestion, Ref<Object>(tools.buyPop), Ref<Object>(salon.screenshotPanel)})
        if (page->isShown()) return {};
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
    if (open) return {slider().knob, slideGoal};
    if (step == things)
        for (auto& goal : goals) {
            if (goal.partner) continue;
            if (auto there = loose(goal.item.indexNumber); !there.empty()) return {there[0], goal.ghost};
            return {button(kindOf(order[kind]), goal.item.indexNumber), {}};
        }
    return {};
}

}  // namespace nail_salon
