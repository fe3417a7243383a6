#include "core/game_frame/clumsy_play.h"

void ClumsyChild::playBadly() {
    switch (roll(20)) {
        case 0:
            return hurry();
        case 1:
            return game.wait(chance(4) ? 10 : 2);
        case 2:
            return leaveTheApp();
        case 3:
            return useTwoHands();
        case 16:
            return foldPhone();
        case 17:
        case 18:
        case 19:
            return overdo();
        case 4:
        case 5:
        case 6:
        case 7:
            return tap(anything());
        default:
            return carry();
    }
}

HelpingHand::Move ClumsyChild::asked() const {
    HelpingHand::Move move;
    if (auto way = findFirst<SlidingHand>())
        move = {way->thing, way->goal};
    else if (auto help = findFirst<HelpingHand>(); help && help->next)
        move = help->next();
    bool isInReach = move.thing && move.thing->scene().name == scene && mainCamera()->view().holds(middleOf(*move.thing)) &&
                     !HelpingHand::isBehindPage(*move.thing);
    return isInReach ? move : HelpingHand::Move{};
}

bool ClumsyChild::followHand() {
    if (auto line = findFirst<LineHand>()) return followMoving(line->handObject), true;
    if (auto hand = findFirst<TappingHand>()) return tap(hand->position()), true;
    if (auto way = findFirst<SlidingHand>(); way && !way->thing) return followMoving(way), true;
    auto move = asked();
    if (!move.thing) return false;
    auto help = findFirst<HelpingHand>();
    auto tapping = help && help->tap ? help->tap->get<TappingHand>() : nullptr;
    bool isHeld = tapping && tapping->isHolding();
    Vec2 to = move.goal ? pointedAt(*move.goal) : Vec2{};
    bool isNew = move != shown || distance(to, goal) > 0.1f || move.goal == move.thing;
    inVain = isNew ? 0 : inVain + 1;
    shown = move;
    goal = to;
    if (inVain % 5 == 4) game.wait(6);  // at a loss, until the hand comes and brings back what was scrolled away
    if (!isThere() || !move.thing) return true;
    if (!move.goal) return tap(middleOf(*move.thing), isHeld || chance(3) ? 2 : 0.05f), true;
    drag(middleOf(*move.thing), move.goal == move.thing ? anyTarget() : to, chance(3) ? 3 : 0);
    return true;
}

Vec2 ClumsyChild::middleOf(const Object& thing) {
    auto collider = thing.getBelow<Collider>();
    return collider ? collider->bounds().middle() : thing.position();
}

Vec2 ClumsyChild::anywhere() {
    Rect view = mainCamera()->view();
    return view.min + view.size() * Vec2{roll(100) / 99.f, roll(100) / 99.f};
}

Vec2 ClumsyChild::anything() {
    std::vector<Vec2> spots;
    for (auto& one : findAll<Collider>()) {
        Vec2 middle = one->bounds().middle();
        if (one->isWorking() && mainCamera()->view().holds(middle) && touchableAt(middle) == &one->object())
            spots.push_back(middle);
    }
    return spots.empty() || chance(6) ? anywhere() : spots[roll(spots.size())];
}

Vec2 ClumsyChild::anyTarget() {
    std::vector<Vec2> spots;
    for (auto& one : findAll<Collider>())
        if (Vec2 middle = one->bounds().middle(); one->isWorking() && mainCamera()->view().holds(middle)) spots.push_back(middle);
    return spots.empty() ? anywhere() : spots[roll(spots.size())];
}

void ClumsyChild::step(int finger, Vec2 screen) {
    input::fingerMoved(finger, screen);
    game.wait(1 / 60.f);
}

void ClumsyChild::tap(Vec2 at, float held) {
    input::fingerDown(0, onScreen(at));
    game.wait(held);
    input::fingerUp(0);
    game.wait(0.05f);
}

void ClumsyChild::hurry() {
    Vec2 at = anything();
    for (int taps = 3 + roll(6); taps > 0 && isThere(); taps--) tap(chance(2) ? at : anything(), 0.02f);
}

void ClumsyChild::drag(Vec2 from, Vec2 to, float rubbed) {
    Vec2 start = onScreen(from), end = onScreen(to);
    input::fingerDown(0, start);
    game.wait(0.03f);
    int steps = 3 + roll(20);
    for (int i = 1; i <= steps; i++) step(0, mix(start, end, static_cast<float>(i) / static_cast<float>(steps)));
    float width = 40 + roll(400), height = 40 + roll(250);
    for (int i = 0; i < rubbed * 60; i++) step(0, end + Vec2{width * std::sin(i / 3.f), height * std::sin(i / 17.f)});
    game.wait(0.05f);
    input::fingerUp(0);
    game.wait(0.05f);
}

void ClumsyChild::carry() {
    std::vector<Vec2> things;
    for (auto& one : findAll<Drag>())
        if (Vec2 middle = middleOf(one->object()); mainCamera()->view().holds(middle)) things.push_back(middle);
    Vec2 from = things.empty() || chance(3) ? anything() : things[roll(things.size())];
    Vec2 to = anyTarget();
    switch (roll(5)) {
        case 0:
            to = anywhere();
            break;
        case 1:
            to = mix(from, to, 0.5f);
            break;
        case 2:
            to = from + (anywhere() - from) * 3;
            break;
        default:
            break;
    }
    drag(from, to);
}

void ClumsyChild::overdo() {
    auto [thing, goal] = asked();
    if (!thing) return carry();
    Vec2 place = pointedAt(goal ? *goal : *thing);
    auto doAgain = [&](const Object& with) { goal ? drag(middleOf(with), place) : tap(place); };
    for (int times = 2 + roll(5); times > 0 && thing && isThere(); times--) {
        doAgain(*thing);
        game.wait(2.5f);  // until it can be taken again
    }
    if (!isThere()) return;
    if (auto next = asked().thing) doAgain(*next);
}

void ClumsyChild::useTwoHands() {
    input::fingerDown(1, onScreen(anything()));
    carry();
    if (isThere() && chance(2)) input::fingerMoved(1, onScreen(anything()));
    if (isThere()) carry();
    input::fingerUp(1);
}

void ClumsyChild::leaveTheApp() {
    bool isHolding = chance(2);
    if (isHolding) input::fingerDown(0, onScreen(anything()));
    game.wait(0.1f);
    game::pause(true);
    game::pause(false);
    if (isHolding) input::fingerUp(0);
    game.wait(0.1f);
}

void ClumsyChild::foldPhone() {
    constexpr float widths[] = {1440, 1620, 1920, 2160, 2400};
    setScreenWidth(widths[roll(std::size(widths))]);
    game.wait(0.1f);
}

void ClumsyChild::followMoving(Ref<Object> hand) {
    Vec2 last = hand->position();
    input::fingerDown(0, onScreen(last));
    for (int frames = 0; frames < 300 && hand && isThere() && distance(last, hand->position()) < 1; frames++) {
        last = hand->position();
        step(0, onScreen(last));
    }
    input::fingerUp(0);
    game.wait(0.05f);
}
