#include "games/matching/pair_lines/pair_lines.h"

#include "core/analytics/analytics_manager.h"
#include "core/drag/drag.h"
#include "core/drag/onlooker.h"
#include "core/effects/confetti.h"
#include "core/helpers/centred.h"
#include "core/sound_manager/sound_manager.h"
#include "engine/camera.h"
#include "engine/touch.h"
#include "engine/while.h"

namespace pair_lines {

// ---- Drawing

void Partner::pressed() {
    reached = nullptr;
    hasEnded = false;
    PairLinesGame::instance->beginLine(*this);
    touchable(false);
    answer("tap");
}

void Partner::become(const Picture& thing, const FigureName& who) {
    isJoined = false;
    life()->reset();
    showCentred(picture(), thing);
    constexpr Vec2 least{2.8f, 2.7f};
    get<Box>()->size = {std::max(least.x, thing.size().x), std::max(least.y, thing.size().y)};
    picture()->object().setShown(!who.puppet);
    figure()->object().setShown(who.puppet);
    if (who.puppet) {
        figure()->become(who.puppet->name());
        fitInto(thing.size(), figure(), position());
    }
    rest();
}

void Partner::answer(const std::string& movement) {
    life()->playAnew(movement);
    if (isAlive()) figure()->get<Animator>()->playAnew(movement == "shake" ? "no" : movement == "hop" ? "happy" : "wave");
    stopCalls(&Partner::rest);
    after(0.8f, &Partner::rest);
}

/// The right partner takes a line that comes near it; any other one only where it is seen, so that lines can pass.
static Ref<Partner> reachedAt(Vec2 place, int id) {
    for (auto& collider : collidersAt(place)) {
        auto other = collider->get<Partner>();
        if (other && (other->id == id || Rect::around(other->position(), other->size() * 0.7f).holds(place))) return other;
    }
    return nullptr;
}

void Partner::dragged() {
    auto& game = *PairLinesGame::instance;
    Vec2 place = touchingFinger().position();
    if (reached || hasEnded || distance(place, game.line->points.back()) <= 0.3f) return;
    if (auto other = reachedAt(place, id)) {
        game.line->points.push_back(other->position());
        if (other->id != id) {
            hasEnded = true;
            other->answer("shake");
            Drag::onRefused(this);
            return play(game.wrongSound);
        }
        reached = other;
        other->answer("hop");
        Drag::onAccepted(this);
        return play(game.rightSound);
    }
    auto& points = game.line->points;  // one every 0.1, however quick the finger: its picture hops over ten at a time
    Vec2 last = points.back();
    int steps = static_cast<int>(distance(last, place) / 0.1f);
    for (int i = 1; i <= steps; i++) points.push_back(mix(last, place, static_cast<float>(i) / static_cast<float>(steps)));
}

void Partner::released() {
    auto& game = PairLinesGame::instance;
    if (!game) return;  // the scene is left with a line in the hand
    if (reached && !isTouchLost())
        game->join(this, reached);
    else
        game->removeLine(this);
}

// ---- Levels

void PairLinesGame::started() {
    shuffle(levels);
    hand->next = [this] { return nextMove(); };
    beginLevel();
}

void PairLinesGame::beginLevel() {
    endConfetti();
    SoundManager::instance->playMusic(music, true);
    for (auto row : {&left, &right, &up, &down})
        for (auto& slot : *row) slot->hide();
    arrive();
    const Row* layouts[][2] = {{&left, &right}, {&right, &left}, {&up, &down}, {&down, &up}};
    auto [thingsAt, partnersAt] = layouts[level().liesAnywhere ? randomInt(0, 4) : 0];
    partners = *partnersAt;
    things = *thingsAt;
    if (level().things.size() == 1) things = {things.at(1)};  // in the middle
    deal(things, level().things, level().figures);
    deal(partners, level().partners, level().partnerFigures);
}

/// The next place comes in from the right while the old one leaves.
void PairLinesGame::arrive() {
    constexpr Vec2 aside{26, 0};
    auto old = std::exchange(ground, level().ground);
    auto oldPerches = std::exchange(perches, createObject("Perches", ground));
    if (old == ground) return oldPerches->destroy();
    ground->show();
    ground->setPosition({});
    if (!old) return;
    ground->setPosition(aside);
    move(ground, {}, 0.7f).ease(Ease::quadInOut);
    move(old, -aside, 0.7f).ease(Ease::quadInOut).then([old, oldPerches] {
        old->hide();
        oldPerches->destroy();
    });
}

void PairLinesGame::deal(Row& row, const std::vector<Picture>& pictures, const std::vector<FigureName>& figures) {
    shuffle(row);
    for (size_t i = 0; i < pictures.size(); i++) {
        auto& slot = row.at(i);
        slot->id = static_cast<int>(i);
        slot->setPosition(slot->startPlace);
        slot->object().setLocalScale(1);
        slot->show();
        slot->become(pictures[i], i < figures.size() ? figures[i] : FigureName{});
        auto perch = createObject("Perch", perches);  // stays behind when its picture hops off
        perch->add<Sprite>()->picture = level().perch;
        perch->setLocalPosition(slot->startPlace - Vec2{0, pictures[i].size().y / 2});
        slot->perch = perch;
        slot->object().setLocalScale(0);
        slot->touchable(true);
        scaleTo(slot, 1, 0.4f).after(0.3f + static_cast<float>(i) * 0.12f).ease(Ease::backOut);
    }
}

/// Nobody else stands between them.
static bool seeEachOther(const Partner& one, const Partner& other) {
    constexpr int steps = 24;
    for (int i = 1; i < steps; i++) {
        auto third = reachedAt(mix(one.position(), other.position(), static_cast<float>(i) / steps), one.id);
        if (third && third != &one && third != &other) return false;
    }
    return true;
}

HelpingHand::Move PairLinesGame::nextMove() const {
    HelpingHand::Move any;
    if (isHopping) return any;
    for (auto& from : things)
        for (auto& to : partners) {
            bool isWaiting = from->get<Box>()->isWorking() && !from->isJoined && from->object().localScale().x == 1;
            if (from->id != to->id || !isWaiting) continue;
            if (seeEachOther(*from, *to)) return {from, to};
            any = {from, to};
        }
    return any;
}

void PairLinesGame::beginLine(Partner& from) {
    Drag::onHeld(from.objectPointer());
    if (erasing.isRunning()) {  // the new line takes its place
        erasing.stop();
        hush(rubbingSound);
        if (erased) erased->touchable(true);
    }
    Colour colour = randomOf(colours);
    line->colour = colour;
    for (auto& sparks : spark->allBelow<Particles>(true)) sparks->tints = {colour};
    line->points = {from.position()};
}

Routine PairLinesGame::erase(Ref<Partner> from) {
    erased = from;
    play(rubbingSound, {.loops = true});
    auto& points = line->points;
    while (!points.empty()) {
        points.resize(points.size() - (points.size() >= 6 ? 5 : 1));
        co_await nextFrame();
    }
    from->touchable(true);
    hush(rubbingSound);
}

// ---- Two have found each other

void PairLinesGame::letTouch(bool on) {
    for (auto& one : things) one->touchable(on);
    for (auto& one : partners) one->touchable(on && things.size() == partners.size());
}

Routine PairLinesGame::bringTogether(Ref<Partner> one, Ref<Partner> partner) {
    While hopping(isHopping);
    letTouch(false);
    shiftOrder(one, 100);
    if (things.size() == 1)  // nobody needs the others any more, and they would stand in the way
        for (auto& other : partners)
            if (other != one && other != partner)
                for (const Ref<Object>& gone : {Ref<Object>(other), other->perch}) scaleTo(gone, 0, 0.3f);
    co_await hopAlongLine(one);
    play(matchSound);
    Vec2 higher{0, one->size().y * one->object().localScale().y * 0.35f};
    copyAt(objectTemplate("core/effects/hearts"), partner->position() + higher, partner->perch);  // behind their faces
    one->isJoined = partner->isJoined = true;
    joined++;
    hopping.end();
    letTouch(true);  // the child can go on while these two meet and play
    bool areLast = isLast(joined);
    co_await meet(one, partner);
    for (auto& each : {one, partner}) each->answer("hop");
    if (areLast) cheer();
    co_await seconds(1.5f);
    Vec2 way = wayOut(partner);
    move(one, one->position() + way, 1.2f).ease(Ease::quadIn);
    co_await move(partner, partner->position() + way, 1.2f).ease(Ease::quadIn);
    shiftOrder(one, -100);
    one->hide();
    partner->hide();
    countPair();
}

static bool isIn(const PairLinesGame::Row& row, const Ref<Partner>& one) { return std::ranges::find(row, one) != row.end(); }

/// The line vanishes behind it.
Routine PairLinesGame::hopAlongLine(Ref<Partner> one) {
    constexpr int pointsToHop = 10;
    auto& points = line->points;
    std::vector<Vec2> stops;
    for (size_t i = 0; i < points.size() / pointsToHop; i++) stops.push_back(points[pointsToHop * i]);
    stops.push_back(points.back());
    float size = 1;
    bool willEat = level().meeting == Meeting::eating && isIn(things, one);
    if (willEat) {  // it stands where the food lies, and no head is above the view
        constexpr float overHead = 0.2f;
        float foot = stops.back().y - one->reached->size().y / 2;
        size = std::min(size, (mainCamera()->view().max.y - overHead - foot) / one->size().y);
        stops.back().y = foot + size * one->size().y / 2;
    }
    std::reverse(points.begin(), points.end());
    bool endsBeside = level().meeting == Meeting::sideBySide || level().meeting == Meeting::halves;
    size_t hops = std::max<size_t>(1, stops.size() - (endsBeside ? 1 : 0));
    float length = (stops.size() < 16 ? 3.f : 6.f) / static_cast<float>(stops.size());
    scaleTo(one, size, length).after(length * static_cast<float>(hops - 1));
    spark->setPosition(one->position());
    spark->show();
    for (size_t i = 0; i < hops; i++) {
        play(melody.at(nextNote));
        nextNote = (nextNote + 1) % static_cast<int>(melody.size());
        jump(spark, one->position(), 0.5f, 1, length);
        co_await jump(one, stops[i], 1, 1, length);
        if (points.size() >= pointsToHop) points.resize(points.size() - pointsToHop);
    }
    points.clear();
    spark->hide();
}

/// Past the edge where the partner stood.
Vec2 PairLinesGame::wayOut(const Ref<Partner>& partner) const {
    if (isIn(left, partner)) return {-15, 0};
    if (isIn(right, partner)) return {15, 0};
    return {0, isIn(up, partner) ? 7.f : -7.f};
}

/// As the level has it: side by side, the shadow filled, two halves made whole, or eaten.
Routine PairLinesGame::meet(Ref<Partner> one, Ref<Partner> partner) {
    auto [drawing, other] = isIn(things, one) ? std::pair(one, partner) : std::pair(partner, one);
    float side = partner->position().x < 0 ? 1 : -1;
    switch (level().meeting) {
        case Meeting::sideBySide:
            co_await move(one, partner->position() + Vec2{1.5f * side, 0}, 0.2f).ease(Ease::linear);
            break;
        case Meeting::halves: {  // both halves are drawn around the middle of the whole
            Vec2 whole = partner->picture()->position() - one->picture()->object().localPosition();
            co_await move(one, whole, 0.2f).ease(Ease::linear);
            break;
        }
        case Meeting::shadow:
            other->picture()->hide();
            co_await move(partner, one->position(), 0.2f).ease(Ease::linear);
            break;
        case Meeting::eating: {  // the food hops into the mouth
            constexpr int inFront = 200;
            shiftOrder(other, inFront);
            scaleTo(other, 0.5f, 0.6f);
            co_await jump(other, drawing->figure()->point("mouth"), 1, 1, 0.6f);
            co_await seconds(0.6f);
            play(eatingSound);
            drawing->figure()->get<Animator>()->play("eat");
            scaleTo(other, 0, 0.8f);
            co_await shake(drawing, {0.2f, 0.2f}, 1);
            shiftOrder(other, -inFront);
            break;
        }
    }
}

void PairLinesGame::countPair() {
    if (!isLast(++pairsGone)) return;
    pairsGone = joined = 0;
    levelIndex = (levelIndex + 1) % static_cast<int>(levels.size());
    AnalyticsManager::instance->logEventSceneName();
    beginLevel();
}

void PairLinesGame::cheer() {
    copyAt(objectTemplate("core/effects/confetti"), {0, 6});
    cheerAll();
    play(randomOf(winSounds), {.overlaps = true});
    play(cheerSound, {.overlaps = true});
}

}  // namespace pair_lines
