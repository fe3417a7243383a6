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
constexpr DecorationType order[] = {DecorationType::pattern, DecorationType::whiteSticker, DecorationType::sticker,
                                    DecorationType::gem};

constexpr int firstColumn = 10;  // of the colour bar: black
constexpr int mostPieces = 15;   // on a nail

bool takesColour(const DecorationData& item) { return item.colorIndex >= 0; }

}  // namespace

/// The salon sets itself up after this.
void HandMatch::created() {
    chosenGuest = levels().at(chosenLevel).guest;
    auto& salon = *FreeDesign::instance;
    salon.isMatch = true;
    salon.aroundHand.push_back(matchPanel);
    salon.guestHand->setLocalPosition(salon.guestHand->localPosition() + Vec2{3, 0});  // beside its goal
    salon.guestHand->setLocalScale(0.8f);
    for (auto& one : unneeded) {
        one->hide();
        std::erase(salon.aroundHand, one);  // or it would come back with the hand
    }
    handTabs->isUpright = false;
    handTabs->object().setParent(handTools, false);
}

void HandMatch::started() {
    auto& salon = *FreeDesign::instance;
    auto& tools = *NailTools::instance;
    layOutGoal();
    if (!isLongScreen()) lookOutBelowGoal();
    onNewShape.listen(this, [this] {
        if (!isLongScreen() && !isBelowGoal) lookOutBelowGoal();
    });
    isComplete.assign(salon.nails.size(), false);
    for (size_t i = 0; i < stars.size(); i++) stars[i]->setShown(i < salon.nails.size());

    findFirst<BackButton>(true)->destination.add(this, [this] { goToMainMenu(); });
    findFirst<GameBackKey>()->leaving.add(this, [this] { goToMainMenu(); });

    salon.onOpened.listen(this, &HandMatch::nailOpened);
    salon.onClosed.listen(this, &HandMatch::nailClosed);
    salon.asksBeforeLeaving = [this] { return asksBeforeLeaving(); };
    goalFrame->onLook.listen(this, &HandMatch::lookedCloser);
    tools.onTake = [this](int index) { return took(index); };
    tools.onMoved.listen(this, &HandMatch::moved);
    tools.changes = [this] { return Changes{.size = step == size, .colour = step == colour}; };
    tools.onSlide.listen(this, &HandMatch::slid);
    salon.help->next = [this] { return nextMove(); };
}

/// On a tablet the guest has no room beside the hands, so its face lies before the lower edge of what is to be copied.
void HandMatch::lookOutBelowGoal() {
    constexpr Vec2 mouth{-3.6f, -2.45f};
    auto& salon = *FreeDesign::instance;
    isBelowGoal = true;
    salon.owner->get<Anchor>()->setOn(false);
    float height = salon.owner->get<Figure>()->point("mouth").y - salon.owner->position().y;
    salon.ownerHome = mouth - Vec2{0, height};
    if (!salon.nail) salon.peepAt(salon.ownerHome);
    auto goalSide = goalFrame->object().parent();
    bool isSeen = goalSide->isActive();  // not beside an open nail
    goalSide->setParent(salon.owner->object().parent());
    goalSide->setIndex(salon.owner->object().index());
    goalSide->setShown(isSeen);
    salon.aroundHand.push_back(goalSide);
}

/// While the finished hand is looked at closely, no nail opens, and nothing lies over it. The smileys have the tools' place.
void HandMatch::lookedCloser() {
    auto& salon = *FreeDesign::instance;
    for (size_t i = 0; i < isComplete.size(); i++) salon.nails[i]->get<Collider>()->setOn(!goalFrame->isClose && !isComplete[i]);
    salon.handPanel->setShown(!goalFrame->isClose);
    handTools->setShown(!goalFrame->isClose && !rewardPanel->isShown());
}

/// And while the finished nail is, nothing is painted.
void HandMatch::frame() {
    if (nailGoal->isClose) FreeDesign::instance->nail->surface->ignoreFingers();
}

void HandMatch::layOutGoal() {
    auto& salon = *FreeDesign::instance;
    goalHand = copy(salon.guestHand, goalPlace);
    goalHand->setLocalPosition({});
    goalHand->setLocalScale(1);
    for (auto& one : goalHand->allBelow<Collider>()) one->setOn(false);
    salon.otherHands.push_back(goalHand->child("Skin")->get<Sprite>());
    for (auto& place : salon.places) goalNails.push_back(goalHand->child(place->name)->getBelow<Nail>());
    auto& wantedNails = levels().at(chosenLevel).nails;
    for (size_t i = 0; i < goalNails.size(); i++) copyNail(goalNails[i], wantedNails.at(i));
}

void HandMatch::copyNail(const Ref<Nail>& to, const NailData& from) const {
    to->surface->setOn(true);
    to->surface->fill(paintOf(from));
    to->surface->setOn(false);
    for (auto& item : from.data) lay(item, to);
}

/// As it has to be. No finger moves it.
Ref<Decoration> HandMatch::lay(const DecorationData& item, const Ref<Nail>& on) const {
    auto& tools = *NailTools::instance;
    auto one = tools.put(*on, item.itemType, item.index);
    one->object().setLocalPosition(item.position);
    one->object().setLocalScale(item.size);
    if (takesColour(item)) tools.tint(*one, colourOfBar(item.colorIndex));
    one->get<Collider>()->setOn(false);
    return one;
}

const NailData& HandMatch::wanted() const {
    auto& salon = *FreeDesign::instance;
    return levels().at(chosenLevel).nails.at(salon.numberOf(salon.nail));
}

// ---- The paint

void HandMatch::nailOpened() {
    auto& salon = *FreeDesign::instance;
    auto& nail = wanted();
    isNailDone = false;
    step = paint;
    kind = -1;
    auto goal = goalNails.at(salon.numberOf(salon.nail));
    goal->object().setParent(nailGoal, false);
    nailGoal->show();
    goal->object().setLocalPosition({});
    for (auto& one : goal->laid->children()) one->hide();  // until it is their turn
    auto [from, index] = paintIn(nail);
    NailTools::instance->chooseColour(firstColumn);
    NailTools::instance->openPalette(from);
    NailTools::instance->paletteOf(from)->reveal(index);
    salon.nail->surface->onStrokeEnd.listen(this, &HandMatch::checkColour);
    chooseStroke();
}

/// Whether a pixel of the open nail still lacks its paint. Beside the nail all is right.
std::function<bool(int x, int y)> HandMatch::lacksPaint() const {
    auto& nail = *FreeDesign::instance->nail;
    Texture target = paintOf(wanted()), shape = nail.shape->picture.texture(), there = nail.surface->seenTexture;
    if (shape.width() != there.width() || shape.height() != there.height()) shape = shape.scaled(there.width(), there.height());
    return [=](int x, int y) {
        return shape.at(x, y).a > 127 && there.at(x, y) != target.at(x % target.width(), y % target.height());
    };
}

/// One pixel in twenty is looked at, and a quarter of them may be wrong.
void HandMatch::checkColour() {
    constexpr int apart = 20, allowed = 999;
    if (step != paint) return;
    auto& nail = *FreeDesign::instance->nail;
    auto& there = nail.surface->seenTexture;
    auto isWrong = lacksPaint();
    int wrong = 0;
    for (int i = there.width() * there.height() - 1; i > 0; i -= apart) wrong += isWrong(i % there.width(), i / there.width());
    if (wrong > allowed) return chooseStroke();
    nail.surface->fill(paintOf(wanted()));
    copyAt(objectTemplate("core/effects/success"), nail.position());
    play(fits);
    nextKind();
}

/// For the hand: along the nail, where most is left to paint. What a stroke does not reach, at both ends, does not count, or the
/// thinnest brush would be led over the same line for ever.
void HandMatch::chooseStroke() {
    constexpr float fromRim = 0.6f;
    auto& surface = *FreeDesign::instance->nail->surface;
    Rect nail = surface.get<Collider>()->bounds();
    int height = surface.seenTexture.height(), end = static_cast<int>(fromRim / nail.size().y * static_cast<float>(height));
    auto isWrong = lacksPaint();
    float x = surface.barestPlace([&](int x, int y) { return y > end && y < height - end && isWrong(x, y); }).x;
    nail = nail.shrunk(fromRim);
    stroke = {strokeBegin.at({x, nail.max.y}), strokeEnd.at({x, nail.min.y})};
}

// ---- What lies on it

void HandMatch::nextKind() {
    auto& nail = FreeDesign::instance->nail;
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
    for (auto& one : nailGoal->object().allBelow<Decoration>(true))
        if (one->itemType == order[kind]) one->object().show();
    NailTools::instance->openPalette(kindOf(order[kind]));
    for (auto& goal : goals) {
        goal.ghost = lay(goal.item, nail);
        goal.ghost->get<Sprite>()->colour.a = 0.35f;
    }
    revealNext();
}

/// The first one of this kind where nothing lies yet.
Goal* HandMatch::nextGoal() {
    auto next = std::ranges::find_if(goals, [](auto& one) { return !one.partner; });
    return next == goals.end() ? nullptr : &*next;
}

/// What the child looks for is in sight.
void HandMatch::revealNext() { NailTools::instance->paletteOf(kindOf(order[kind]))->reveal(nextGoal()->item.index); }

/// What the child has taken and not yet laid in its place.
std::vector<Ref<Decoration>> HandMatch::loose() const {
    auto pieces = FreeDesign::instance->nail->things(order[kind]);
    std::erase_if(pieces, [&](auto& one) {
        return one->isLeaving() ||
               std::ranges::any_of(goals, [&](auto& goal) { return goal.ghost == one || goal.partner == one; });
    });
    return pieces;
}

/// Paint is up to the tools.
bool HandMatch::took(int index) {
    if (step == paint) return false;
    if (open) punchScale(slider().knob, {0.4f, 0.4f}, 0.4f);  // first this
    if (step == things) layNew(index);
    return true;
}

/// Of a pattern there is one at most: another one takes its place.
void HandMatch::layNew(int index) {
    auto& tools = *NailTools::instance;
    bool isPattern = order[kind] == DecorationType::pattern;
    auto waiting = loose();
    if (isPattern)
        for (auto& one : waiting) one->destroy();
    else if (std::ssize(waiting) >= mostPieces)
        return play(tools.refusal);
    if (tools.paletteOf(kindOf(order[kind]))->isNone(index)) return;
    auto piece = tools.put(*FreeDesign::instance->nail, order[kind], index);
    tools.tint(*piece, tools.patternColour);
    punchScale(piece, {0.3f, 0.3f}, 0.4f);
    play(tools.landing, {.overlaps = true});
    auto fitting = std::ranges::find_if(goals, [&](auto& one) { return !one.partner && one.item.index == index; });
    if (fitting == goals.end()) Drag::onRefused(piece);
    if (!isPattern) return layBeside(piece);
    if (fitting != goals.end()) settle(*fitting, piece);
}

/// Not yet where it belongs, unless a hand has pulled it there.
void HandMatch::layBeside(const Ref<Decoration>& piece) {
    float away = goals[0].item.position.y > 0 ? -1.f : 1.f;
    piece->object().setLocalPosition({randomFloat(-0.5f, 0.5f), away * randomFloat(0.8f, 1.3f)});
    bool isPulled = layWherePulled(*piece, onNail);
    copyAt(objectTemplate("core/effects/spark"), piece->position());
    if (isPulled) moved(piece);
}

void HandMatch::moved(Ref<Decoration> which) {
    constexpr float near = 0.75f;
    if (step != things || !which || which->isLeaving()) return;
    for (auto& goal : goals)
        if (!goal.partner && goal.item.index == which->index &&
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
    return step == size ? *tools.sizeSlider : *tools.colourSlider;
}

void HandMatch::letSlide(Step what) {
    constexpr float above = 0.75f;
    auto& tools = *NailTools::instance;
    step = what;
    tools.choose(open->partner);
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
    NailTools::instance->choose(nullptr);
    bool isKindDone = !nextGoal();
    for (auto& one : loose()) isKindDone ? one->object().destroy() : one->get<Collider>()->setOn(true);
    isKindDone ? nextKind() : revealNext();
}

// ---- Finished nails

Routine HandMatch::finishNail() {
    isNailDone = true;
    play(cheer);
    co_await seconds(1);
    auto& salon = *FreeDesign::instance;
    if (!salon.nail || salon.isBusy()) co_return;  // the child has gone on already
    progress->show();
    stars.at(finishedNails)->child("Lit")->show();
    play(fits);
}

bool HandMatch::asksBeforeLeaving() {
    auto& salon = *FreeDesign::instance;
    if (isNailDone || !salon.nail->isDecorated()) return false;
    salon.paintPanel->get<PopUp>()->stay();
    nailQuestion->show();
    return true;
}

void HandMatch::leaveNail() {
    playClick();
    nailQuestion->hide();
    FreeDesign::instance->closeNail();
}

void HandMatch::nailClosed() {
    auto& salon = *FreeDesign::instance;
    int number = salon.numberOf(salon.nail);
    salon.nail->surface->onStrokeEnd.forget(this);
    auto goal = goalNails.at(number);
    nailGoal->hide();
    goal->object().setParent(goalHand->child(salon.places.at(number)->name), false);
    for (auto& one : goal->laid->children()) one->show();
    progress->hide();
    slideGoal->hide();
    open = nullptr;
    goals.clear();
    if (!isNailDone) {
        salon.nail->surface->resetBoard();
        salon.nail->surface->hasPainted = false;
        for (auto& one : salon.nail->laid->children()) one->destroy();
        return;
    }
    salon.nail->get<Collider>()->setOn(false);
    isComplete[number] = true;
    stars.at(finishedNails++)->child("Lit")->show();
    if (finishedNails == static_cast<int>(isComplete.size())) run(reward());
}

/// Saved before the first one flies.
Routine HandMatch::reward() {
    constexpr int forLevel = 5;
    auto& salon = *FreeDesign::instance;
    auto& player = GameManager::instance->gameData;
    int shown = player.TotalSmiley;
    player.TotalSmiley += forLevel + static_cast<int>(smileys.size());
    GameManager::instance->saveGameData();
    salon.photoButton->hide();  // a photograph would hide it
    co_await seconds(1);
    salon.owner->play("clap");
    salon.run(salon.fingers->wiggle(salon.skin, salon.marks, salon.places, 0.04f));
    purse->text = std::to_string(shown += forLevel);
    handTools->hide();
    rewardPanel->show();
    play(rewardSound);
    co_await seconds(1);
    for (auto& smiley : smileys) {
        co_await move(smiley, purseSmiley->position(), 0.3f);
        smiley->hide();
        purse->text = std::to_string(++shown);
        punchScale(purseSmiley, {0.3f, 0.3f}, 0.3f);
        play(fits, {.overlaps = true});
    }
    co_await seconds(1);
    rewardPanel->hide();
    lookedCloser();
    salon.photoButton->show();
    menuButton->show();
}

void HandMatch::goToMainMenu() {
    bool isHalfDone = finishedNails > 0 && finishedNails < static_cast<int>(isComplete.size());
    isHalfDone ? handQuestion->get<PopUp>()->open() : leaveHand();
}

void HandMatch::leaveHand() {
    playClick();
    GameManager::instance->goToScene(menu);
}

// ---- The hint

HelpingHand::Move HandMatch::nextMove() {
    auto& salon = *FreeDesign::instance;
    auto& tools = *NailTools::instance;
    for (auto& page : {shop, nailQuestion, handQuestion, Ref<Object>(tools.buyPop), Ref<Object>(salon.photoPanel)})
        if (page->isShown()) return {};
    if (salon.isBusy()) return {};
    for (auto& one : {goalFrame, nailGoal})
        if (one->isClose) return {one, {}};
    if (!salon.nail) {
        for (size_t i = 1; i <= isComplete.size(); i++)  // the thumb comes last
            if (size_t one = i % isComplete.size(); !isComplete[one]) return {salon.nails[one], {}};
        return {menuButton->isShown() ? menuButton : Ref<Object>(), {}};
    }
    auto button = [&](Kind from, int index) { return tools.paletteOf(from)->content->child(index); };
    if (step == paint) {
        auto [from, index] = paintIn(wanted());
        auto right = button(from, index);
        if (right->child("Chosen")->isShown()) return stroke;
        return {right, {}};
    }
    if (open) return {slider().knob, slideGoal};
    if (progress->isShown()) return {toHand, {}};
    if (step != things) return {};
    auto& next = *nextGoal();
    auto there = loose();
    for (auto& one : there)
        if (one->index == next.item.index) return {one, next.ghost};
    if (std::ssize(there) >= mostPieces) return {there.back(), nailGoal};  // off with it
    return {button(kindOf(order[kind]), next.item.index), {}};
}

}  // namespace nail_salon
