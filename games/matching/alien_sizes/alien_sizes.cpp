#include "games/matching/alien_sizes/alien_sizes.h"

#include "core/drag/drag.h"
#include "core/effects/passing_stars.h"
#include "core/helpers/small_hands.h"
#include "core/motion/journey.h"
#include "core/motion/steered_row.h"
#include "core/motion/zoom.h"
#include "core/sound_manager/sound_manager.h"
#include "engine/touch.h"

namespace alien_sizes {

namespace {
constexpr int heldInFront = 1200, waiting = 100;
// Heights: first those on the ground, then those in the sky.
constexpr float aboveView = 12, floating = 2.05f, parked = -2.3f, belowView = -10;
constexpr float sky = 24, beforePlanets = 25.6f, farAway = 35, planetsFrom = 16, planetsAt = 21.4f, homeAt = 21.9f;

}  // namespace

void Ufo::started() {
    float x = position().x;
    if (size == Size::Big && x != 0) setPosition({x + std::copysign(0.4f, x), position().y});
}

void Planet::pressed() {
    auto& game = *SceneManagerAlienSizeSorting::instance;
    if (!game.canMove || !game.isBlowingUp()) return;
    game.hideHint();
    room = game.blowUp(&object(), room);
}

// ---- Aliens

void Alien::created() { collider = get<Collider>(); }

void Alien::upDownAnimation() {
    bubble->setShown(!shell);
    run(bob());
}

Routine Alien::bob() {
    while (true) {
        co_await move(this, startPos + Vec2{0, 0.25f}, 0.8f).ease(Ease::sineInOut);
        co_await move(this, startPos - Vec2{0, 0.2f}, 0.8f).ease(Ease::sineInOut);
    }
}

void Alien::settle() {
    isHome = true;
    collider->setOn(true);
}

void Alien::pressed() {
    auto& game = *SceneManagerAlienSizeSorting::instance;
    if (isHome) {
        act("giggle");
        return play(game.alienSound, {.overlaps = true});
    }
    if (!game.canMove) return;
    isHeld = true;
    game.hideHint();
    stopRoutines();
    motion::stopAll(this);
    motion::stopAll(carrier());
    if (!isAboard) object().setLocalScale(size);
    shiftOrder(carrier(), heldInFront);
    diffPos = carrier()->position() - touchingFinger().position();
    game.alienColliderOff();
    if (shell) hatch();
    if (bubble->isShown()) leaveBubble();
    act("hang");
    for (auto& other : game.aliens) other->figure->lookAt(this);
    Drag::onHeld(this);
}

void Alien::hideIn(Ref<Object> egg, float eggSize) {
    shell = copy(egg, &object());
    shell->setLocalPosition({0, 0});
    shell->setLocalScale(eggSize / size);
    figure->object().setLocalScale(0);
    bubble->hide();
    Vec2 body = get<Box>()->size;
    get<Box>()->size = body * (eggSize / size);
}

void Alien::hatch() {
    constexpr float grown = 0.92f;
    Vec2 reach = get<Box>()->size;
    get<Box>()->size = reach / shell->localScale().x;
    std::exchange(shell, nullptr)->destroy();
    scaleTo(figure, grown, 0.3f).ease(Ease::backOut);
    copyAt(objectTemplate("core/effects/success"), position());
    play(SceneManagerAlienSizeSorting::instance->popSound, {.overlaps = true});
}

void Alien::leaveBubble() {
    bubble->hide();
    copyAt(objectTemplate("core/effects/pop"), position());
    play(SceneManagerAlienSizeSorting::instance->popSound, {.overlaps = true});
}

Ref<Object> Alien::carrier() const { return isAboard ? object().parent() : Ref<Object>(objectPointer()); }

/// A ship leans into its flight.
void Alien::dragged() {
    constexpr float leans = 70, most = 20;
    if (!isHeld) return;
    auto what = carrier();
    Vec2 to = touchingFinger().position() + diffPos;
    float lean = std::clamp((what->position().x - to.x) * leans, -most, most);
    what->setPosition(to);
    if (isAboard) what->setTurn(mix(what->turn(), lean, 0.2f));
}

void Alien::released() {
    if (!std::exchange(isHeld, false)) return;
    auto landing = isTouchLost() ? nullptr : landingBelow();
    if (landing && fits(*landing)) return land(landing);
    if (landing) {
        play(SceneManagerAlienSizeSorting::instance->dragWrong, {.overlaps = true});
        Drag::onRefused(this);
        if (!isAboard) return void(run(tryOut(landing)));
        act("no");
    } else if (!isTouchLost() && isOnlyTapped() && !isAboard && SceneManagerAlienSizeSorting::instance->isBlowingUp()) {
        return blowUp();
    } else
        act("giggle");
    goBack();
}

/// In the last round any of them can become the right one.
bool Alien::fits(const Landing& landing) const {
    if (!SceneManagerAlienSizeSorting::instance->isBlowingUp()) return landing.id == id;
    return std::abs(landing.room - size) < 0.01f;
}

void Alien::blowUp() {
    size = SceneManagerAlienSizeSorting::instance->blowUp(&object(), size);
    act("happy");
    goBack(0.3f);
}

/// It gets in all the same: who is too large is stuck and bursts out, who is too small goes under and peeps over the rim.
Routine Alien::tryOut(Ref<Landing> landing) {
    constexpr float getIn = 0.2f, tall = 2.6f;
    float size = object().scale().y, room = landing->object().scale().y;
    bool isTooLarge = size > room;
    Vec2 seat = landing->position() + landing->seat * room, rim{0, tall / 2 * (size - room)};
    shiftOrder(this, -heldInFront);
    co_await move(this, seat + (isTooLarge ? rim * 0.6f : rim), getIn);
    if (isTooLarge) {
        act("scared");
        shake(landing, {0.12f, 0.05f}, 0.7f);
        punchScale(landing, {0.25f, -0.15f}, 0.7f);
        co_await seconds(0.6f);
        copyAt(objectTemplate("core/effects/pop"), seat);
        copyAt(objectTemplate("core/effects/splash"), seat);
        play(SceneManagerAlienSizeSorting::instance->popSound, {.overlaps = true});
    } else {
        act("peer_down");
        co_await moveBy(this, {0, 0.45f * room}, 0.35f).after(0.15f).ease(Ease::backOut);
        co_await seconds(0.35f);
    }
    shiftOrder(this, heldInFront);
    act("giggle");
    goBack();
}

Ref<Landing> Alien::landingBelow() const {
    for (auto& collider : collidersInBox(position(), object().localScale() * 1.2f))
        if (auto landing = collider->get<Landing>()) return landing;
    return nullptr;
}

void Alien::land(Ref<Landing> landing) {
    auto& game = *SceneManagerAlienSizeSorting::instance;
    play(game.dragRight);
    auto left = carrier();
    game.bringTogether(*this, *landing);
    shiftOrder(left, -heldInFront);
    object().setParent(landing);
    if (isAboard) {
        object().setTurn(0);
        moveLocal(this, landing->seat, 0.3f).ease(Ease::backOut);
        game.sendAway(left);
    } else
        object().setLocalPosition(landing->seat);
    landing->get<Collider>()->setOn(false);
    isMatch = true;
    if (!isAboard && landing->get<Ufo>()->isWet) copyAt(objectTemplate("core/effects/splash"), landing->position());
    Drag::onAccepted(this);
    act("happy");
    play(game.alienSound, {.overlaps = true});
    if (std::exchange(isAboard, true))
        game.secondMatch();
    else
        game.firstMatch();
    game.alienColliderOn();
}

void Alien::goBack(float time) {
    auto what = carrier();
    if (what->turn() != 0) turnTo(what, 0, 0.5f);
    move(what, startPos, time).then([this, what] {
        shiftOrder(what, -heldInFront);
        SceneManagerAlienSizeSorting::instance->alienColliderOn();
        if (!isAboard) upDownAnimation();
    });
}

// ---- The rounds

void SceneManagerAlienSizeSorting::started() {
    enterWithMusic();
    gameStart();
}

/// Larger and larger, and then all the air goes out again.
float SceneManagerAlienSizeSorting::blowUp(Ref<Object> thing, float size) {
    std::vector<float> sizes;
    for (auto& ufo : ufos) sizes.push_back(ufo->object().localScale().x);
    std::ranges::sort(sizes);
    auto larger = std::ranges::find_if(sizes, [&](float one) { return one > size + 0.01f; });
    bool isLarger = larger != sizes.end();
    float next = isLarger ? *larger : sizes.front();
    play(isLarger ? blowSound : airSound, {.overlaps = true});
    motion::stopAll(thing);
    scaleTo(thing, next, 0.3f).ease(Ease::backOut);
    return next;
}

void SceneManagerAlienSizeSorting::bringTogether(const Alien& alien, const Landing& landing) {
    auto trade = [one = alien.id, other = landing.id](auto& things) {
        std::swap(things.at(one), things.at(other));
        std::swap(things[one]->id, things[other]->id);
    };
    if (alien.id == landing.id) return;
    if (alien.isAboard)
        trade(planets);
    else
        trade(aliens);
}

void SceneManagerAlienSizeSorting::alienColliderOff() {
    for (auto& alien : aliens) alien->collider->setOn(false);
}

void SceneManagerAlienSizeSorting::alienColliderOn() {
    for (auto& alien : aliens) alien->collider->setOn(!alien->isMatch);
}

/// One for each column, in the order of the sizes.
template <class Kind>
std::vector<Ref<Kind>> SceneManagerAlienSizeSorting::deal(const std::vector<Ref<Object>>& templates, float y) {
    shuffle(positionList);
    std::vector<Ref<Kind>> dealt;
    for (size_t i = 0; i < positionList.size(); i++) {
        auto column = positionList[i];
        auto one = copyAt(templates.at(i % templates.size()), {column->position().x, y});
        one->setLocalScale(sizeList.at(i) * column->localScale().x);
        dealt.push_back(one->template get<Kind>());
        dealt.back()->id = static_cast<int>(i);
    }
    return dealt;
}

void SceneManagerAlienSizeSorting::gameStart() {
    canMove = false;
    for (size_t i = 0; roundCount == 0 && i < allAlienPrefab.size(); i++) {
        int j = randomInt(0, static_cast<int>(allAlienPrefab.size()));
        std::swap(allAlienPrefab[i], allAlienPrefab[j]);
        std::swap(allAlienColour[i], allAlienColour[j]);
    }
    shuffle(sizeList);
    auto looks = allAlienPrefab;
    auto colours = allAlienColour;
    if (roundCount > 0) {  // all of a round look the same, and only their size tells them apart
        size_t next = positionList.size() - 1 + static_cast<size_t>(roundCount);
        looks = {allAlienPrefab.at(next)};
        colours.assign(positionList.size(), allAlienColour.at(next));
    }
    aliens = deal<Alien>(looks, aboveView);
    float smallest = std::ranges::min(sizeList) * positionList[0]->localScale().x;
    planets = deal<Planet>({planet}, planetsFrom);
    ufos = deal<Ufo>({vehicles.at(roundCount)}, belowView);
    for (size_t i = 0; i < ufos.size(); i++) {
        using enum Ufo::Size;
        ufos[i]->size = sizeList[i] == 1 ? Big : sizeList[i] == 0.75f ? Medium : Small;
        ufos[i]->paint->colour = planets[i]->paint->colour = colours.at(i);
        ufos[i]->room = planets[i]->room = aliens[i]->size = ufos[i]->object().localScale().x;
        if (isBlowingUp()) {
            planets[i]->room = aliens[i]->size = smallest;
            planets[i]->object().setLocalScale(smallest);
            aliens[i]->object().setLocalScale(smallest);
        }
        planets[i]->hide();
        if (roundCount == 1) aliens[i]->hideIn(egg, std::ranges::max(sizeList) * positionList[0]->localScale().x);
    }
    run(dropIn());
    run(raiseUfos());
}

Routine SceneManagerAlienSizeSorting::dropIn() {
    alienColliderOff();
    for (auto& alien : aliens) {
        play(alienSound, {.overlaps = true});
        constexpr float lower = 0.45f;  // large ones keep their feelers in view
        alien->startPos = {alien->position().x, floating - lower * std::max(0.f, alien->size - 1)};
        move(alien, alien->startPos, 0.6f).ease(Ease::linear).then([alien] { alien->upDownAnimation(); });
        co_await seconds(0.35f);
    }
}

Routine SceneManagerAlienSizeSorting::raiseUfos() {
    co_await seconds(0.4f);
    for (auto& one : ufos) {
        co_await seconds(0.25f);
        play(ufoSound, {.overlaps = true});
        move(one, {one->position().x, parked}, 0.6f).ease(Ease::linear);
    }
    co_await seconds(0.6f);
    beginPhase(ufos.at(0));
    co_await seconds(0.1f);
    alienColliderOn();
}

void SceneManagerAlienSizeSorting::beginPhase(Ref<Landing> first) {
    if (!handShow) hand->showWay(aliens.at(0), first);
    canMove = true;
    if (isBlowingUp()) help->hurry();
    get<PassingStars>()->end();
}

HelpingHand::Move SceneManagerAlienSizeSorting::nextMove() {
    if (homeShip->isWorking() && !homeShip->isDropped && homeShip->get<Collider>()->isOn()) return {homeShip, landingPlace};
    if (!touchEach->waiting().empty()) return {touchEach->waiting().front()};
    if (leader && !leader->left().empty()) return leader->nextMove();
    if (canMove)
        for (size_t i = 0; i < aliens.size(); i++)
            if (aliens[i]->collider->isWorking()) {
                Ref<Landing> goal = ufos[i];
                if (aliens[i]->isAboard) goal = planets[i];
                if (aliens[i]->fits(*goal)) return {aliens[i], goal};
                return {aliens[i]->isAboard ? &goal->object() : &aliens[i]->object()};
            }
    return {};
}

void SceneManagerAlienSizeSorting::firstMatch() {
    if (++matchCount < static_cast<int>(aliens.size())) return;
    matchCount = 0;
    canMove = false;
    play(completeSound, {.overlaps = true});
    after(0.7f, &SceneManagerAlienSizeSorting::cameraAndUfoMove);
}

void SceneManagerAlienSizeSorting::flyUfos(float toY, float seconds) {
    for (auto& one : ufos) move(one, {one->position().x, toY}, seconds);
}

void SceneManagerAlienSizeSorting::cameraAndUfoMove() {
    get<PassingStars>()->begin();
    move(cam, {0, sky}, 1.7f);
    play(ufoMoveSound, {.loops = true, .overlaps = true});
    flyUfos(beforePlanets, 1.7f);
    run(flyAmongStars());
}

/// The largest ship flies where the finger is, the others after it, and all shine brighter with each star.
Routine SceneManagerAlienSizeSorting::flyAmongStars() {
    co_await seconds(1.7f);
    get<PassingStars>()->end();
    hush(ufoMoveSound);
    std::vector<Ref<Object>> left;
    for (auto& one : stars) {
        left.push_back(copyAt(one, one->position() + Vec2{0, sky}));
        left.back()->setLocalScale(0);
        scaleTo(left.back(), 1, 0.3f).ease(Ease::backOut);
    }
    std::vector<float> columns;
    for (auto& one : ufos) columns.push_back(one->position().x);
    std::vector<Ref<Object>> ships(ufos.begin(), ufos.end());
    std::ranges::sort(ships, std::greater{}, [](auto& one) { return one->scale().y; });
    leader = steerRow(ships, cam->view().size().x / 6.5f);
    help->hurry();
    std::function<void(Ref<Object>)> caught = [this](Ref<Object> star) {
        play(alienSound, {.overlaps = true});
        copyAt(objectTemplate("core/effects/right_move"), star->position());
        star->destroy();
        for (auto& alien : aliens) alien->act("happy");
    };
    auto flight = leader->catchAll(left, caught);
    co_await flight;
    leader->remove();
    for (size_t i = 0; i < ufos.size(); i++) move(ufos[i], {columns[i], beforePlanets}, 0.8f);
    run(showPlanets());
}

Routine SceneManagerAlienSizeSorting::showPlanets() {
    co_await seconds(0.3f);
    for (auto& one : planets) {
        co_await seconds(0.2f);
        play(planetSound, {.overlaps = true});
        one->show();
        move(one, {one->position().x, planetsAt}, 0.6f);
    }
    co_await seconds(0.6f);
    for (auto& alien : aliens) {
        alien->isMatch = false;
        alien->startPos = alien->carrier()->position();
    }
    beginPhase(planets.at(0));
    handShow = true;
    alienColliderOn();
}

void SceneManagerAlienSizeSorting::secondMatch() {
    if (++matchCount < static_cast<int>(aliens.size())) return;
    matchCount = 0;
    play(completeSound, {.overlaps = true});
    after(0.8f, &SceneManagerAlienSizeSorting::ufoExit);
}

/// A ship that has brought its alien home.
void SceneManagerAlienSizeSorting::sendAway(Ref<Object> ship) {
    play(ufoMoveSound, {.overlaps = true});
    turnTo(ship, 0, 0.3f);
    move(ship, {ship->position().x, farAway}, 1.2f).after(0.3f).ease(Ease::quadIn);
}

void SceneManagerAlienSizeSorting::ufoExit() {
    for (auto& alien : aliens) alien->act("wave");
    if (++roundCount == gameRound)
        run(flyHome());
    else
        after(0.7f, &SceneManagerAlienSizeSorting::comeDown);
    get<Journey>()->getOn(static_cast<float>(roundCount) / static_cast<float>(gameRound));
}

void SceneManagerAlienSizeSorting::showThatOfTheRound(const std::vector<Ref<Object>>& places) {
    for (size_t i = 0; i < places.size(); i++) places[i]->setShown(static_cast<int>(i) == roundCount);
}

void SceneManagerAlienSizeSorting::comeDown() {
    play(camMoveSound, {.overlaps = true});
    showThatOfTheRound(moons);
    get<PassingStars>()->begin();
    move(cam, {0, 0}, 1.5f).then([this] {
        get<PassingStars>()->end();  // the next ones come down where they are
        for (auto& alien : aliens) board(alien, false);
        for (auto& one : ufos) one->destroy();
        for (auto& one : planets) one->destroy();
        ufos.clear();
        planets.clear();
        aliens.clear();
        showThatOfTheRound(skies);
        gameStart();
    });
}

// ---- The way home

void HomeShip::released() {
    constexpr float close = 3;
    auto& game = *SceneManagerAlienSizeSorting::instance;
    if (isLetGo() && distance(position(), game.landingPlace->position()) < close) {
        accept();
        game.landHome();
    }
    Drag::released();
}

/// Five sit in the back, four in front of them.
void SceneManagerAlienSizeSorting::board(Ref<Alien> alien, bool isSeen) {
    constexpr Vec2 seats[] = {{0, 0.6f},      {-1.7f, 0.6f}, {1.7f, 0.6f},   {-3.3f, 0.5f}, {3.3f, 0.5f},
                              {-0.9f, -0.3f}, {0.9f, -0.3f}, {-2.6f, -0.4f}, {2.6f, -0.4f}};
    constexpr size_t inBack = 5;
    constexpr int inFront = 20;
    size_t seat = passengers.size() % std::size(seats);
    passengers.push_back(alien);
    alien->bubble->hide();
    if (seat >= inBack) shiftOrder(alien, inFront);
    alien->object().setParent(homeShip);
    float size = 0.45f + 0.35f * alien->object().localScale().y;  // the small ones grow a little, to be seen
    if (!isSeen) {
        alien->object().setLocalScale(size);
        return alien->object().setLocalPosition(seats[seat]);
    }
    shiftOrder(alien, -waiting);
    scaleTo(alien, size, 0.6f);
    moveLocal(alien, seats[seat], 0.6f).ease(Ease::backOut);
    play(alienSound, {.overlaps = true});
}

Routine SceneManagerAlienSizeSorting::flyHome() {
    canMove = false;
    for (auto& alien : aliens) shiftOrder(alien, waiting);  // the ship comes down behind them
    co_await seconds(0.4f);
    homeShip->show();
    homeShip->get<Collider>()->setOn(false);
    co_await move(homeShip, {homeShip->position().x, sky + 2}, 1).ease(Ease::backOut);
    for (size_t i = 0; i < aliens.size(); i++) {
        scaleTo(planets[i], 0, 0.5f);
        board(aliens[i], true);
        co_await seconds(0.2f);
    }
    home->show();  // once there is room for it
    play(camMoveSound, {.overlaps = true});
    move(home, {0, homeAt + 2.5f * (home->localScale().x - 1)}, 0.9f).ease(Ease::backOut);
    co_await seconds(0.9f);
    for (auto& alien : passengers) alien->act("wave");
    homeShip->defaultPosition = homeShip->position();
    homeShip->get<Collider>()->setOn(true);
    help->hurry();
}

void SceneManagerAlienSizeSorting::landHome() {
    hideHint();
    play(completeSound, {.overlaps = true});
    for (float side : {-2.5f, 0.f, 2.5f}) copyAt(objectTemplate("core/effects/puff"), landingPlace->position() + Vec2{side, 0});
    move(homeShip, landingPlace->position() + Vec2{0, 1}, 0.4f).ease(Ease::bounceOut);
    run(getOut());
}

/// Each that the child touches jumps out of the ship and into its tower.
Routine SceneManagerAlienSizeSorting::getOut() {
    co_await seconds(0.6f);
    co_await move(homeShip, Vec2{0, sky + 2.7f}, 0.7f).ease(Ease::sineInOut);
    std::vector<Ref<Object>> all(passengers.begin(), passengers.end());
    std::function<void(Ref<Object>)> climb = [this](Ref<Object> alien) { joinTower(alien->get<Alien>()); };
    auto building = run(touchEach->go(all, climb));
    co_await building;
    moveBy(homeShip, {0, 9}, 1.4f).ease(Ease::quadIn);
    play(ufoMoveSound, {.overlaps = true});
    play(completeSound, {.overlaps = true});
    co_await seconds(0.7f);
    for (auto& alien : passengers) alien->act("dance");
    constexpr float floor = sky - 4.9f;
    float near = sizeToShow(cam, {6, 3.9f});
    turnTo(rocket, 0, 0.8f);
    move(rocket, {5, sky - 1.6f}, 1.2f).ease(Ease::backOut);
    zoomTo(cam, near, 1.2f).ease(Ease::sineInOut);
    co_await move(cam, {0, floor + near}, 1.2f).ease(Ease::sineInOut);
    circleMaskForGameEndTransition->setPosition(towers[1].back()->position());
    gameOver();
}

/// Whoever is larger stands below, however late it comes: the others are lifted.
void SceneManagerAlienSizeSorting::joinTower(Ref<Alien> alien) {
    constexpr float apart = 2.7f, foot = sky - 4.5f, sole = 1.32f, head = 2.05f;
    constexpr int inFrontOfShip = 200;
    size_t column = (std::ranges::find(passengers, alien) - passengers.begin()) / positionList.size();
    auto& tower = towers.at(column);
    auto size = [](const Ref<Alien>& one) { return one->object().scale().y; };
    auto above = std::ranges::find_if(tower, [&](auto& one) { return size(one) < size(alien); });
    tower.insert(above, alien);
    alien->object().setParent(nullptr);
    shiftOrder(alien, inFrontOfShip);
    play(alienSound, {.overlaps = true});
    float y = foot;
    for (auto& one : tower) {
        Vec2 place{(static_cast<float>(column) - 1) * apart, y + sole * size(one)};
        motion::stopAll(one);
        one->act("happy");
        jump(one, place, one == alien ? 1.f : 0.4f, 1, 0.6f).then([one] { one->settle(); });
        y += head * size(one);
    }
}

// ---- Scenery

void ShuffledRow::started() {
    shuffle(size);
    Vec2 place = pos;
    float reach = 0;  // from the middle of the last one to its edge
    for (float scale : size) {
        auto one = copyAt(prefab, place);
        one->setLocalScale(scale);
        float half = one->get<Collider>()->bounds().size().x / 2;
        if (!transforms.empty()) place.x += reach + additionValue + half;
        one->setPosition(place);
        reach = half;
        transforms.push_back(one);
    }
}

}  // namespace alien_sizes
