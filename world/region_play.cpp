#include "world/region_play.h"

#include <deque>

#include "core/motion/scroll_cam.h"
#include "core/scene_state/saveable.h"
#include "engine/body.h"
#include "engine/collider.h"
#include "engine/sprite.h"
#include "world/creature.h"
#include "world/ground.h"
#include "world/photo_camera.h"
#include "world/props.h"
#include "world/rail.h"
#include "world/throwable.h"
#include "world/world.h"

namespace {

Vec2 onScreen(Vec2 place) { return mainCamera()->toScreen(place); }

Vec2 anywhereIn(const Rect& area) { return {randomFloat(area.min.x, area.max.x), randomFloat(area.min.y, area.max.y)}; }

/// The finger that is down moves there within a moment.
void flick(Play& game, Vec2 from, Vec2 to) {
    for (int step = 1; step <= 4; step++) {
        input::fingerMoved(0, onScreen(mix(from, to, step / 4.f)));
        game.wait(0.02f);
    }
}

/// Where the middle of the view can be.
Rect middlesOfView() {
    auto middleAt = [](Vec2 corner) {
        InWorld::look(corner);
        return mainCamera()->position();
    };
    Vec2 from = middleAt(World::instance->from);
    return {from, middleAt(World::instance->to)};
}

/// Each thing is in one place, and only one.
std::string mistakeOf(const Ref<Movable>& thing) {
    std::string what = thing->object().path() + " ";
    auto spot = thing->spot();
    if (thing->isCarried()) return what + "is still carried";
    if (spot && static_cast<int>(spot->content().size()) > spot->room) return what + "has no room";
    if (thing->height() > Top::highest) return what + "carries too much";
    if (spot || thing->isFalling()) return "";
    if (thing->object().parent() && thing->object().parent()->get<Spot>()) return what + "hangs somewhere";
    bool liesOnColliders = bool(dynamic_cast<const Throwable*>(thing.get())), staysOnWalls = bool(thing->get<Photo>());
    if (!liesOnColliders && !staysOnWalls && !Ground::at(thing->position()) && thing->missed == Missed::falls)
        return what + "hangs in the air";
    auto world = World::instance.get();
    Vec2 at = thing->position();
    if (at.x < world->from.x || at.x > world->to.x || at.y < world->from.y || at.y > world->to.y + 2) return what + "is lost";
    if (std::abs(std::abs(thing->object().localScale().x) - thing->ownSize()) > 0.01f && !motion::isAnyRunning(&thing->object()))
        return what + "has the wrong size";
    return thing->get<Collider>()->isOn() ? "" : what + "cannot be touched";
}

bool isAbove(const Object& one, const Object& other) {
    for (auto at = &other; at; at = at->parent().get())
        if (at == &one) return true;
    return false;
}

/// Where a finger would take hold of somebody: as near to his face as he, what he sits in or his open door is in front.
std::optional<Vec2> holdOf(const Movable& who) {
    Rect area = who.get<Collider>()->bounds(), view = mainCamera()->view();
    Vec2 face = who.middle() + Vec2{0, 0.4f};
    std::optional<Vec2> best;
    for (int i = 0; i < 122; i++) {
        Vec2 at = i == 0 ? face : area.min + area.size() * Vec2{((i - 1) % 11 + 0.5f) / 11, ((i - 1) / 11 + 0.5f) / 11};
        if (!view.holds(at) || (best && distance(at, face) > distance(*best, face))) continue;
        if (auto touched = touchableAt(at); touched && isAbove(*whoIsMeant(touched, at), who.object())) best = at;
    }
    return best;
}

void setAlpha(const Movable& thing, float alpha) {
    for (auto& one : thing.object().allBelow<Visual>())
        if (one->object().getAbove<Movable>().get() == &thing) one->colour.a = alpha;
}

/// Places where something is seen, the middle of them first: there the picture changes without it.
std::vector<Vec2> seenPlacesOf(const Movable& thing) {
    constexpr int size = 48, least = 40, change = 40;
    Rect area = Rect::around(thing.middle(), Vec2{1, 1} * (0.32f * mainCamera()->size));
    auto eye = createObject("Eye")->add<Camera>();
    eye->object().hide();
    eye->groups = {""};  // without the interface
    eye->setPosition(area.middle());
    eye->size = area.size().y / 2;
    Texture with = photograph(*eye, size, size);
    setAlpha(thing, 0);
    Texture without = photograph(*eye, size, size);
    setAlpha(thing, 1);
    eye->object().destroy();
    std::vector<Vec2> seen;
    Vec2 middle;
    for (int y = 0; y < size; y++)
        for (int x = 0; x < size; x++) {
            Pixel a = with.at(x, y), b = without.at(x, y);
            if (std::abs(a.r - b.r) + std::abs(a.g - b.g) + std::abs(a.b - b.b) < change) continue;
            seen.push_back(area.min + area.size() * Vec2{(x + 0.5f) / size, (y + 0.5f) / size});
            middle = middle + seen.back();
        }
    if (seen.size() < least) return {};
    middle = middle / static_cast<float>(seen.size());
    std::ranges::sort(seen, {}, [&](Vec2 one) { return distance(one, middle); });
    std::vector<Vec2> some;
    for (size_t i = 0; i < 8; i++) some.push_back(seen[i * (seen.size() - 1) / 8]);
    return some;
}

/// Whether only others hide it that can be carried away, or it sits in something that can be pushed out from behind them.
bool isBehindOthers(const Movable& thing) {
    std::vector<Ref<Movable>> before;
    for (auto& one : findAll<Movable>())
        if (&*one != &thing && one->missed != Missed::fliesHome && distance(one->middle(), thing.middle()) < 4)
            before.push_back(one);
    for (auto& one : before) setAlpha(*one, 0);
    auto craft = thing.object().getAbove<Rail>();
    float depth = craft ? craft->object().depth() : 0;
    if (craft) craft->object().setDepth(World::depthAt(-5));
    bool isSeen = !seenPlacesOf(thing).empty();
    if (craft) craft->object().setDepth(depth);
    for (auto& one : before) setAlpha(*one, 1);
    return isSeen;
}

/// Whoever stands about in front of somebody can be carried away first.
void clearTheWayTo(const Movable& who) {
    Rect area = who.get<Collider>()->bounds();
    for (auto& other : findAll<Movable>())
        if (bool isLoose = !other->spot() || dynamic_cast<Top*>(other->spot().get());  // or stands on a pile
            &*other != &who && isLoose && area.meets(other->get<Collider>()->bounds()))
            other->destroy();
}

}  // namespace

std::vector<Ref<Object>> freshFoods() {
    std::vector<Ref<Object>> all;
    for (auto name : {"apple", "banana", "carrot", "corn", "potato", "strawberry", "pineapple", "orange", "grapes", "tomato",
                      "aubergine", "broccoli"})
        all.push_back(objectTemplate("world/food/" + std::string(name)));
    return all;
}

namespace {

void waitForView(Play& game) {
    if (auto view = mainCamera()->get<ScrollCam>()) game.waitFor([&] { return view->canScroll; });
}

struct Place {
    int spot = 0;
    Vec2 at;
    bool isAtRest = false;
};

/// Of what machines and plants leave about, the newest are there at the next visit, four of a kind at least.
bool mayBeTidiedAway(const Movable& thing) {
    constexpr int sureToStay = 4;
    auto isSuch = [&](auto& one) { return one->template get<Spare>() && one->name() == thing.name(); };
    return thing.get<Spare>() && std::ranges::count_if(findAll<Movable>(true), isSuch) > sureToStay;
}

/// Of all things of a kind, by names that are the same at each visit.
std::map<std::string, Place> allPlaces(const TypeInfo& kind) {
    auto& ids = ObjectFinder::instance();
    std::map<std::string, Place> all;
    for (Component* one : findComponents(kind, true)) {
        auto& thing = dynamic_cast<Movable&>(*one);
        auto sprite = thing.get<Sprite>();
        int id = ids.idOf(&thing.object());
        bool growsAgain = !id && &kind == &Movable::type();
        if (growsAgain || thing.object().wholeGroup() == "UI") continue;
        all[thing.name() + " " + (id ? std::to_string(id) : sprite->picture.name())] = {
            thing.spot() ? ids.idOf(&thing.spot()->object()) : 0, thing.position(),
            !thing.isFalling() && !thing.isCarried() && !mayBeTidiedAway(thing)};
    }
    return all;
}

/// One move in a second; the last one may never end.
void moveSomething(Play& game, bool isLast) {
    InWorld::look(anywhereIn({World::instance->from, World::instance->to}));
    auto things = findAll<Movable>();
    Rect view = mainCamera()->view().shrunk(1);
    std::erase_if(things, [&](auto& one) { return !view.holds(one->middle()); });
    Vec2 from = things.empty() ? anywhereIn(view) : randomOf(things)->middle();
    Vec2 to = things.empty() || randomInt(0, 2) ? anywhereIn(view) : randomOf(things)->middle();
    from = onScreen(from), to = onScreen(to);
    input::fingerDown(0, from);
    for (int step = 1; step <= 5; step++) {
        game.wait(0.04f);
        input::fingerMoved(0, mix(from, to, static_cast<float>(step) / 5));
        if (isLast && randomInt(0, 8) == 0) return;
    }
    input::fingerUp(0);
    game.wait(isLast ? randomFloat(0, 0.8f) : 0.8f);
}

}  // namespace

void playWithSuddenEnds(const std::string& scene, int times, const TypeInfo& kept, TestDevice tablet, float mostMoved) {
    constexpr size_t tenSeconds = 10;
    std::map<std::string, Place> rested;
    size_t before = 1000;
    for (int end = 0; end < times && !testing::Test::HasFailure(); end++) {
        Play game(scene, [&] { tablet.open(); });
        game.wait(0.05f);
        auto found = allPlaces(kept);
        for (auto& [name, was] : rested) {
            auto now = found.find(name);
            if (now == found.end())
                ADD_FAILURE() << name << " is lost after life " << end;
            else if (now->second.spot != was.spot || (!was.spot && distance(now->second.at, was.at) > mostMoved))
                ADD_FAILURE() << name << " was in " << was.spot << " at " << was.at.x << " " << was.at.y << " at the end of life "
                              << end << " and is in " << now->second.spot << " at " << now->second.at.x << " "
                              << now->second.at.y;
        }
        size_t count = findAll<Movable>(true).size();
        EXPECT_LT(count, before + 10) << "something is there twice";  // what was eaten or opened comes again
        seedRandom(static_cast<uint64_t>(end + 100 * testing::GTEST_FLAG(random_seed)));
        waitForView(game);
        std::deque<std::map<std::string, Place>> last;
        for (int second = randomInt(12, 40); second >= 0; second--) {
            last.push_back(allPlaces(kept));
            if (last.size() > tenSeconds + 1) last.pop_front();
            moveSomething(game, second == 0);
        }
        tablet.losePower();
        rested = allPlaces(kept);
        for (auto& earlier : last)
            std::erase_if(rested, [&](auto& one) {
                auto same = earlier.find(one.first);
                return !one.second.isAtRest || same == earlier.end() || !same->second.isAtRest ||
                       same->second.spot != one.second.spot || distance(same->second.at, one.second.at) > 0.01f;
            });
        EXPECT_GT(rested.size(), 5u);
        before = findAll<Movable>(true).size();
    }
}

InWorld::InWorld(const std::string& scene) : game(scene) { waitForView(game); }

void InWorld::look(Vec2 middle) {
    auto view = mainCamera()->get<ScrollCam>();
    view ? view->lookAt(middle) : mainCamera()->setPosition(middle);
}

void InWorld::playAtRandom(int moves, const std::set<std::string>& usedUp) {
    std::map<Object*, std::string> all;
    for (auto& one : findAll<Movable>(true))
        if (!one->get<Spare>() && !usedUp.contains(one->name())) all[&one->object()] = one->name();
    Rect middles = middlesOfView();
    int taken = 0, seated = 0;
    for (int move = 0; move < moves; move++) {
        look(anywhereIn(middles));
        auto things = findAll<Movable>();
        Rect view = mainCamera()->view();
        std::erase_if(things, [&](auto& one) { return !view.holds(one->middle()) || one->isFalling(); });
        if (things.empty()) {
            game.wait(0.5f);
            continue;
        }
        auto carried = randomOf(things);
        Vec2 start = carried->middle(), end = randomOf(things)->middle();
        if (randomInt(0, 2) == 0) end = anywhereIn(view.shrunk(1));
        if (randomInt(0, 5) == 0) end = start;
        input::fingerDown(0, onScreen(start));
        game.wait(0.02f);
        flick(game, start, end);
        taken += carried && carried->isCarried();
        input::fingerUp(0);
        game.wait(randomFloat(0.05f, 1.5f));
        seated += carried && carried->spot();
        for (auto& one : findAll<Movable>()) {
            auto mistake = mistakeOf(one);
            ASSERT_EQ(mistake, "") << "after move " << move;
        }
    }
    EXPECT_GT(taken, moves / 13) << "hardly anything could be taken up";
    EXPECT_GT(seated, moves / 40) << "hardly anything found a place";
    game.wait(5);
    std::set<Object*> left;
    for (auto& one : findAll<Movable>(true)) left.insert(&one->object());
    for (auto& [object, name] : all) EXPECT_TRUE(left.contains(object)) << name << " is missing";
}

void InWorld::takeEverybodyOut() {
    game.wait(1);
    std::map<Spot*, Ref<Shutter>> doors;
    for (auto& door : findAll<Shutter>())
        for (auto& spot : door->opens) doors[spot.get()] = door;
    int seated = 0;
    for (auto& spot : findAll<Spot>()) {
        if (!spot || spot->object().wholeGroup() == "UI" || dynamic_cast<Top*>(spot.get()) || dynamic_cast<Gulp*>(spot.get()))
            continue;
        if (spot->position().y > World::instance->to.y) continue;  // it waits above the clouds
        if (auto door = doors[spot.get()]) door->setOpen(true);
        auto who = copyAt(objectTemplate("world/person"), spot->position())->get<Movable>();
        game.wait(0.1f);
        if (!spot->wants(*who)) {
            who->destroy();
            continue;
        }
        who->putInto(*spot);
        seated++;
        game.wait(0.8f);
        look(spot->position());
        auto isOut = [&] { return !who || who->spot() != spot; };
        std::optional<Vec2> hold;
        for (int tries = 0; tries < 40 && !isOut() && !hold; tries++) {  // a machine may be at work
            hold = holdOf(*who);
            if (!hold) clearTheWayTo(*who);
            if (!hold) game.wait(0.5f);
        }
        if (!isOut()) {
            EXPECT_TRUE(hold) << "nobody can be reached in " << spot->object().path();
            auto pull = [&] {
                game.press(*hold);
                game.moveTo(*hold + (mainCamera()->position() - *hold).direction() * 0.9f);
                return who->isCarried();
            };
            if (hold && !pull()) {  // others hide his face
                game.lift();
                clearTheWayTo(*who);
                game.wait(0.5f);
                hold = holdOf(*who);
                EXPECT_TRUE(hold && pull()) << "from " << spot->object().path();
            }
            game.lift();
        }
        if (who) who->destroy();
        game.wait(0.1f);
    }
    EXPECT_GT(seated, 0);
}

void InWorld::throwEverybodyOut(const std::string& crowded) {
    constexpr float asIfInIt = 0.7f;
    game.wait(1);
    int thrown = 0;
    for (auto& spot : findAll<Spot>()) {
        if (!spot || spot->object().wholeGroup() == "UI" || spot->holder() || spot->position().y > World::instance->to.y)
            continue;
        auto who = copyAt(objectTemplate("world/person"), spot->position())->get<Movable>();
        bool isWanted = spot->wants(*who) && !spot->object().path().ends_with(crowded);
        if (isWanted) {
            look(spot->position());
            game.wait(0.1f);
            for (auto& before : spot->content()) before->destroy();
            who->putInto(*spot);
            if (who && who->spot() == spot) spot->pushOut(*who);
            game.wait(5);
        }
        if (!isWanted || !who || who->isFalling() || who->spot()) {
            if (who) who->destroy();
            continue;
        }
        thrown++;
        std::string where = "out of " + spot->object().path();
        Rect area = who->get<Collider>()->bounds();
        Vec2 place = who->position();
        EXPECT_TRUE(mainCamera()->view().holds(area.middle())) << where << ", out of view";
        EXPECT_FALSE(dynamic_cast<Water*>(Ground::at(place).get())) << where << ", into the water";
        auto seen = touchableAt(area.middle());
        EXPECT_EQ(seen, &who->object()) << where << ", hidden by " << (seen ? seen->path() : "");
        for (auto& other : findAll<Spot>())
            if (!other->holder() && !other->first() && other->isFor(*who) &&
                (distance(other->position(), place) < asIfInIt || area.holds(other->position())))
                ADD_FAILURE() << where << ", as if into or right before " << other->object().path();
        std::vector<Vec2> covered;
        for (auto& one : collidersInBox(area.middle(), area.size()))
            if (Vec2 middle = one->bounds().middle(); touchableAt(middle) == &who->object()) covered.push_back(middle);
        who->destroy();
        game.wait(0.05f);
        for (Vec2 at : covered)
            if (auto hidden = touchableAt(at);
                hidden && !hidden->get<Movable>() && distance(hidden->get<Collider>()->bounds().middle(), at) < 0.1f)
                ADD_FAILURE() << where << ", before " << hidden->path();
    }
    EXPECT_GT(thrown, 0);
}

void InWorld::takeOffByItsLowerEdge(Ref<Movable> apple) {
    Vec2 below = apple->middle();
    while (touchableAt(below) == &apple->object()) below.y -= 0.05f;
    game.press(below);
    game.moveTo(below + Vec2{0, 1});
    EXPECT_TRUE(apple->isCarried());
    game.lift();
}

void InWorld::letGoOverEachPlace() {
    game.wait(3);
    int taken = 0;
    for (auto& spot : findAll<Spot>()) {
        if (!spot || spot->object().wholeGroup() == "UI" || spot->holder() || spot->first()) continue;
        Vec2 place = spot->position() + Vec2{0, 0.3f};
        look(place);
        if (!mainCamera()->view().holds(place)) continue;
        for (auto what : {"world/person", "world/food/carrot"}) {
            auto thing = spot ? copyAt(objectTemplate(what), mainCamera()->position() - Vec2{0, 3.5f})->get<Movable>() : nullptr;
            if (!thing) continue;
            game.wait(0.05f);
            if (spot->wants(*thing)) {
                thing->lift();
                game.press(thing);
                game.moveTo(place);
                game.lift();
                auto holder = thing && thing->spot() ? thing->spot()->holder() : nullptr;
                EXPECT_FALSE(holder && holder->get<Creature>())
                    << what << " for " << spot->object().path() << " is taken by " << holder->object().path();
                taken++;
            }
            if (thing) thing->destroy();
            game.wait(0.1f);
        }
    }
    EXPECT_GT(taken, 0);
}

void InWorld::pushTheViewFromEachDoor() {
    int pushed = 0;
    for (auto& door : findAll<Shutter>()) {
        look(door->position());
        game.wait(0.3f);
        Vec2 from = mainCamera()->position(), middle = door->get<Collider>()->bounds().middle(),
             finger = mainCamera()->toScreen(middle);
        if (whoIsMeant(touchableAt(middle), middle) != Ref<Object>(door)) continue;  // somebody is seen there
        bool wasOpen = door->isOpen, isFarRight = from.x > World::area().middle().x;
        for (Vec2 way : {Vec2{isFarRight ? 300.f : -300.f, 0}, Vec2{0, 250}}) {
            input::fingerDown(0, finger);
            game.wait(0.1f);
            input::fingerMoved(0, finger + way);
            game.wait(0.5f);
            EXPECT_TRUE(way.x == 0 || distance(mainCamera()->position(), from) > 1) << door->object().path();
            input::fingerUp(0);
            game.wait(0.1f);
            EXPECT_TRUE(door->isOpen == wasOpen || door->get<Grip>()) << door->object().path();
            look(from);
        }
        pushed++;
    }
    EXPECT_GT(pushed, 0);
}

namespace {

/// An apple or a chick into each free place that takes it.
void fillPlaces() {
    for (auto& spot : findAll<Spot>()) {
        auto holder = spot ? spot->holder() : nullptr;
        if (!spot || spot->first() || spot->object().wholeGroup() == "UI" || (holder && holder->get<Creature>())) continue;
        if (dynamic_cast<Gulp*>(spot.get()) || dynamic_cast<Grower*>(spot.get())) continue;
        bool isFood = randomInt(0, 2);
        auto thing = copyAt(objectTemplate(isFood ? "world/food/apple" : "world/animal"), spot->position())->get<Movable>();
        if (!isFood) thing->get<Figure>()->become("chick");
        spot->wants(*thing) ? thing->putInto(*spot) : thing->destroy();
    }
}

/// Things come out of the finger anywhere, and are carried or thrown anywhere.
void strew(Play& game, int count) {
    Rect middles = middlesOfView();
    for (int i = 0; i < count; i++) {
        InWorld::look(anywhereIn(middles));
        Rect view = mainCamera()->view().shrunk(1);
        Vec2 start = anywhereIn(view), end = anywhereIn(view);
        if (!collidersAt(start, {.group = "UI"}).empty() || touchableAt(start)) continue;
        input::fingerDown(0, onScreen(start));
        game.wait(0.02f);
        static const char* kinds[] = {"world/food/apple", "world/food/banana", "world/animal"};
        auto thing = copyAt(objectTemplate(kinds[i % 3]), start)->get<Movable>();
        if (i % 6 == 2) thing->get<Figure>()->become("chick");
        thing->takeFinger();
        flick(game, start, end);
        if (i % 4) game.wait(0.1f);  // the others are thrown
        input::fingerUp(0);
        game.wait(0.1f);
    }
}

}  // namespace

void InWorld::takeAllThatIsSeen(int strewn) {
    seedRandom(3 + testing::GTEST_FLAG(random_seed));
    game.wait(1);
    fillPlaces();
    strew(game, strewn);
    game.wait(10);
    constexpr size_t most = 120;  // at a time; another `--gtest_random_seed` chooses others
    auto things = findAll<Movable>();
    shuffle(things);
    if (things.size() > most) things.resize(most);
    int taken = 0;
    for (auto& thing : things) {
        auto isAtRest = [&] {
            auto body = thing ? thing->get<Body>() : nullptr;
            bool isPushed = body && body->speed.length() > 1;
            return thing && thing->object().isActive() && !thing->isFalling() && !isPushed && thing->get<Collider>()->isOn();
        };
        if (!isAtRest() || thing->object().wholeGroup() == "UI" || thing->position().y > World::instance->to.y) continue;
        if (dynamic_cast<Gulp*>(thing->spot().get())) continue;
        look(thing->middle());
        game.wait(0.05f);
        if (!isAtRest()) continue;
        auto places = seenPlacesOf(*thing);
        // What somebody holds, wears or carries on him comes with him.
        auto isReached = [&] { return (thing->spot() && thing->spot()->holder()) || isBehindOthers(*thing); };
        for (int tries = 0; tries < 4 && places.empty() && !isReached(); tries++) {
            game.wait(3);  // belts and carousels bring it back
            if (!isAtRest()) break;
            look(thing->middle());
            places = seenPlacesOf(*thing);
        }
        if (!isAtRest() || (places.empty() && isReached())) continue;
        auto spot = thing->spot();
        Vec2 lay = thing->position();
        bool isSeen = !places.empty(), isTaken = false;
        std::string what = thing->object().path() + (isSeen ? " gives way to" : " is hidden");
        std::erase_if(places, [](Vec2 place) {
            return !mainCamera()->view().shrunk(0.3f).holds(place) || !collidersAt(place, {.group = "UI"}).empty();
        });
        if (isSeen && places.empty()) continue;  // below a button
        for (Vec2 place : places) {
            if (isTaken) break;
            auto taker = touchableAt(place);
            Vec2 before = taker ? taker->position() : Vec2{};
            what += " " + (taker ? taker->path() : "nothing");
            input::fingerDown(0, onScreen(place));
            game.wait(0.02f);
            input::fingerMoved(0, onScreen(place) + (mainCamera()->position() - place).direction() * tapReach() * 2);
            game.wait(0.04f);
            auto other = Movable::inFinger();
            isTaken = !thing || thing->isCarried() || (other && other->missed != Missed::fliesHome);  // first what lies before it
            input::fingerUp(0);
            game.wait(0.02f);
            // Or a car before it is pushed away.
            isTaken = isTaken || (taker && !isAbove(*taker, thing->object()) && distance(taker->position(), before) > 0.2f);
        }
        taken += isTaken;
        if (isTaken && thing) {  // back to where it was; what a place has no more room for falls
            if (spot)
                spot->wants(*thing) ? thing->putInto(*spot) : thing->letGo();
            else
                thing->lieAt(lay);
        }
        EXPECT_TRUE(isTaken) << what << " at " << lay.x << " " << lay.y;
    }
    EXPECT_GT(taken, 20);
}
