/*
 * Takes a coloured page through a dance and a ball. `play` lists the visible things as guests,
 * then waits while the host chases first them and then the sweets; `join` copies each caught guest
 * into the line, which `frame` draws along behind the host. `gather` sets `isBall`, after which
 * `frame` rests and guests move only by `go`, started by touches through `lead` and `comeOut`.
 * `guests` keeps everybody as drawn, so that `leave` can put the page back from any stage.
 */
#include "games/colouring/spooky_colouring_pad/midnight.h"

#include <array>
#include <numbers>

#include "core/sound_manager/sound_manager.h"
#include "engine/camera.h"
#include "engine/collider.h"
#include "engine/group.h"
#include "games/colouring/pads/tricks.h"

namespace spooky_colouring_pad {

namespace {
constexpr float danceSize = 3.1f;                 // the height of a guest in the line
constexpr Vec2 beforeMoon{0, 2}, brew{0, -2.6f};  // at the ball
constexpr Vec2 cauldronPlace{0, -5.4f}, cauldronAway{0, -9};
constexpr float pi = std::numbers::pi_v<float>;

// Two units beyond the left edge, so it depends on the view at the time of the call.
Vec2 hostHome() { return {mainCamera()->view().min.x - 2, -2.7f}; }
}  // namespace

Routine Midnight::play() {
    constexpr float growing = 0.9f, paint = 0.55f, atBall = 0.5f;
    auto sheet = createObject("Sheet", stage);
    sheet->setPosition(pagePlace);
    auto paper = createObject("Paper", sheet);
    paper->add<Group>()->window = ColouringPage::size;
    createObject("Sky", paper)->add<Sprite>()->picture = Picture("sky sky=lilac milk=blossom blossom=peach butter=butter");
    // What an earlier show left in these members is dropped before the new page is made, because
    // `frame` reads the line and `isBall` all the while.
    guests.clear();
    line.clear();
    leader = nullptr;
    isBall = false;
    cauldron->setPosition(cauldronAway);
    host->setPosition(hostHome());
    co_await makePage(sheet);
    if (auto ground = page->object().child("Paint")) ground->get<Sprite>()->colour.a = paint;
    darkness = copy(night, &page->object());
    darkness->setLocalPosition({});
    // The sheet grows to `fullView` later; the inverse scale here cancels that, so the darkness
    // ends at the size of its template.
    darkness->setLocalScale(1 / fullView);
    spot = createObject("Spot", &page->object());
    // The index of the things is asked for anew each time, because the first insertion shifts it.
    // The order becomes darkness, spot, things, so both lie behind the guests.
    for (auto& one : {darkness, spot}) one->setIndex(page->object().child("Things")->index());
    spot->add<Sprite>()->picture = Picture("glow");
    spot->get<Sprite>()->colour.a = 0;
    for (auto& one : page->things()) one->get<PaperPuppet>()->staysPut = true;
    ::play(AudioClip("ghosts-come"));
    move(sheet, {}, growing).ease(Ease::sineInOut);
    co_await scaleTo(sheet, fullView, growing).ease(Ease::sineInOut);

    std::vector<Ref<Object>> middles;
    Rect view = mainCamera()->view();
    for (auto& one : page->things()) {
        motion::finishAll(one);  // a finger was quicker
        Rect box = boundsOf(*one);
        // The middle decides, as it is also the point the host has to reach. Whoever is skipped
        // here never enters `guests`, and so counts neither for the darkness nor for the ball.
        if (!view.holds(box.middle())) {
            one->hide();  // only an edge of it would be seen
            continue;
        }
        // All of this is measured after the page has grown and before anybody dances. `show` later
        // scales and turns relative to these values, and `leave` returns to them.
        guests.push_back({one, one->localPosition(), one->localScale(), one->localTurn(), box.middle() - one->position(),
                          box.size().y, box.size().y, box.middle()});
        one->get<PaperPuppet>()->onAnswer.listen(this, [this, one] { lead(one); });
        // The origin of a thing may lie far from what is seen of it, so the host is sent after a
        // child at the visible middle. `join` gets back to the guest through the parent.
        middles.push_back(createObject("Middle", one));
        middles.back()->setPosition(box.middle());
    }
    ::play(AudioClip("dracula-laugh"));
    co_await move(host, freePlace(), growing).ease(Ease::sineOut);
    std::function<void(Ref<Object>)> met = [this](Ref<Object> middle) { join(middle->parent()); };
    auto dance = run(host->catchAll(middles, met));
    co_await dance;
    std::function<void(Ref<Object>)> eaten = [this](Ref<Object> sweet) { eat(sweet); };
    auto sweets = throwSweets();
    // The sweets fly for 0.6 seconds, so they lie still before the host sets out for them.
    co_await seconds(0.8f);
    auto parade = run(host->catchAll(sweets, eaten));
    co_await parade;
    co_await seconds(0.6f);
    // `gather` only starts its motions and returns at once; the wait of equal length lets them end
    // before anybody is touched or leads.
    gather(growing);
    co_await seconds(growing);
    // `join` had switched the colliders off, and without them nobody could be chosen at the ball.
    for (auto& one : line) {
        one.who->get<Collider>()->setOn(true);
        one.who->get<PaperPuppet>()->reach = atBall;
    }
    // The ball opens by itself with the front of the sorted line, which is the guest drawn lowest.
    // If no thing lay in the view, nobody leads.
    if (!line.empty()) lead(line.front().who);
}

/// Where the host hides least of the picture.
Vec2 Midnight::freePlace() const {
    constexpr float step = 0.5f, fromEdge = 2, farFromMiddle = 0.1f;
    constexpr Vec2 size{2.8f, 4};
    // Starting from the largest number lets the first place tried win over none. With the right
    // edge at 10, the places run from -8 to 8.
    float best = std::numeric_limits<float>::max(), most = mainCamera()->view().max.x - fromEdge;
    Vec2 place = hostHome();
    for (float x = -most; x <= most; x += step) {
        Rect his = Rect::around({x, place.y}, size);
        // Distance from the middle costs a little, so among places that hide equally much the
        // inner one wins. At x = 4 it adds 0.4, which is still better than hiding 1 square unit at
        // x = 0.
        float hidden = farFromMiddle * std::abs(x);
        for (auto& guest : guests) {
            Rect box = boundsOf(*guest.who);
            // Adds the area shared by the two boxes. Each side is held at 0 before multiplying,
            // since two negative overlaps would otherwise give a positive area for boxes that do
            // not meet.
            hidden += std::max(0.f, std::min(his.max.x, box.max.x) - std::max(his.min.x, box.min.x)) *
                      std::max(0.f, std::min(his.max.y, box.max.y) - std::max(his.min.y, box.min.y));
        }
        if (hidden < best) best = hidden, place.x = x;
    }
    return place;
}

/// It turns a somersault into the line.
void Midnight::join(Ref<Object> one) {
    // The guest must be in `guests`. The line gets a copy, so that the dance changes its own
    // height and middle and leaves the listed entry alone.
    auto guest = *std::ranges::find(guests, one, &Guest::who);
    // Measured before the running motion is finished, so the dance takes the guest up where it is
    // seen at this moment.
    guest.middle = boundsOf(*one).middle();
    motion::finishAll(one);
    one->get<Collider>()->setOn(false);  // the finger leads the line
    // The first to come gets -1, the second -0.99 and so on, which gives each in the line a depth
    // of its own.
    one->setLocalDepth(-1 + 0.01f * static_cast<float>(line.size()));
    line.insert(line.begin(), guest);  // the others make room
    // Joining leads halfway into the night: with 4 guests the second one brings 0.25 and the last
    // one 0.5.
    darken(0.5f * static_cast<float>(line.size()) / static_cast<float>(guests.size()));
    copyAt(objectTemplate("core/effects/success"), guest.middle, stage);
    ::play(one->get<PaperPuppet>()->sound, {.overlaps = true});
    ::play(AudioClip("sparkle"), {.overlaps = true});
    host->object().getBelow<Animator>()->play("happy");
}

/// It gets later with every guest.
void Midnight::darken(float share) { fade(darkness->get<Visual>(), share, 0.5f); }

/// All over the picture, so that the whole line dances through it.
std::vector<Ref<Object>> Midnight::throwSweets() {
    constexpr float time = 0.6f;
    // These are shares of half the view, counted from its middle: in a view 20 wide, -0.72 is 7.2
    // to the left. None reaches 1, so all places are inside.
    static constexpr std::array<Vec2, 5> places{{{-0.72f, 0.5f}, {0.74f, -0.45f}, {0.6f, 0.55f}, {-0.76f, -0.5f}, {0, 0.45f}}};
    static const std::array pictures{Picture("noto:candy 2.4 centred"), Picture("noto:lollipop 2.5 centred")};
    Rect view = mainCamera()->view();
    std::vector<Ref<Object>> sweets;
    for (Vec2 share : places) {
        auto sweet = createObject("Sweet", stage);
        // The number of sweets made so far picks the picture, so candy and lollipop take turns.
        sweet->add<Sprite>()->picture = pictures[sweets.size() % pictures.size()];
        sweet->get<Sprite>()->order = 500;
        sweet->setPosition({0, view.max.y + 1.5f});
        jump(sweet, view.middle() + share * view.size() / 2, 1, 1, time);
        sweets.push_back(sweet);
    }
    ::play(AudioClip("cheer"));
    return sweets;
}

void Midnight::eat(Ref<Object> sweet) {
    copyAt(objectTemplate("core/effects/success"), sweet->position(), stage);
    sweet->hide();
    ::play(AudioClip("munch"), {.overlaps = true});
    // A `since` of 0 starts the first 0.8 seconds of the dance anew in `frame`, which is where the
    // full turn happens.
    for (auto& one : line) one.since = 0;  // they turn somersaults
    // With 4 sweets left it is 0.58, with none 0.9; the last step to 1 is kept for `gather`.
    darken(0.9f - 0.08f * static_cast<float>(host->left().size()));
    host->object().getBelow<Animator>()->play("happy");
}

void Midnight::show(const Guest& guest, Vec2 middle, float height, float turn) {
    // Relative to the drawn size: a guest drawn 2 high and wanted at 3.1 is scaled by 1.55.
    float grown = height / guest.drawnHeight;
    guest.who->setLocalScale(guest.scale * grown);
    guest.who->setLocalTurn(guest.turn + turn);
    // The hub was measured at the drawn size and turn, so it is scaled and turned by the change
    // alone. Taking it off the wanted middle makes the guest spin around what is seen of it rather
    // than around its origin.
    guest.who->setPosition(middle - turned(guest.hub * grown, turn));
}

/// Each goes behind the one before it, and hops in the beat.
void Midnight::frame() {
    constexpr float apart = 2.8f, fast = 14, falling = 0.8f, beat = 7, high = 0.45f, lean = 9;
    // At the ball `go` places the guests, and this would pull them back behind the host in each
    // frame.
    if (isBall) return;
    Vec2 before = host->position();
    float number = 0;
    for (auto& one : line) {
        one.since += frameSeconds();
        Vec2 away = one.middle - before;
        // The goal lies 2.8 from the one before, on the side where the guest already is: from x =
        // -7 behind a host at 0 it is x = -2.8. If both are at the same point there is no
        // direction, and left is taken.
        Vec2 goal = before + (away.length() > 0 ? away * (apart / away.length()) : Vec2{-apart, 0});
        one.middle = towards(one.middle, goal, fast * frameSeconds());
        // The next guest follows the place just reached, so a bend of the host's way runs down the
        // line.
        before = one.middle;
        // `in` goes from 0 to 1 in the first 0.8 seconds and stays there. The number shifts the
        // beat by one radian for each guest, so neighbours do not hop together.
        float in = std::min(1.f, one.since / falling), phase = beat * one.since + ++number;
        one.height = mix(one.height, danceSize, in);
        // The hop and the arch, which is highest at half time with 4 * 0.5 * 0.5 = 1, are only
        // shown and not stored in `middle`, so those behind do not chase them. The full turn ends
        // at 360 degrees and leaves just the leaning.
        show(one, one.middle + Vec2{0, high * std::abs(std::sin(phase)) + 4 * in * (1 - in)}, one.height,
             360 * eased(Ease::sineInOut, in) + lean * std::sin(phase));
    }
}

/// To the left and to the right of the cauldron. Who was drawn high up in the picture is high up here, too.
void Midnight::gather(float time) {
    constexpr float fromEdge = 2.3f, floor = -3, high = 7, widest = 50, most = 3.4f, column = 8.4f;
    // Set before any `go`, so that `frame` stops moving the line first.
    isBall = true;
    float reach = mainCamera()->view().max.x - fromEdge;
    ::play(AudioClip("cheer"));
    darken(1);
    copyAt(objectTemplate("core/effects/confetti"), {0, 5.4f}, stage);
    host->object().getBelow<Animator>()->play("dance");
    move(host, {0, -2.2f}, time).ease(Ease::sineInOut);
    move(cauldron, cauldronPlace, time).ease(Ease::backOut);
    std::ranges::sort(line, {}, [](auto& one) { return one.place.y; });
    // Rounded up, as the right side gets the odd one: 5 guests make 3 on the right and 2 on the
    // left.
    size_t inColumn = (line.size() + 1) / 2;
    for (size_t i = 0; i < line.size(); i++) {
        // Two neighbours in the sorted line share a row. With 5 guests the rows stand at 0, 0, 25,
        // 25 and 50 degrees. With one or two guests the divisor would be 0, hence at least 1.
        float angle = widest * pi / 180 * static_cast<float>(i / 2) / static_cast<float>(std::max<size_t>(1, inColumn - 1));
        line[i].home = {(i % 2 ? -reach : reach) * std::cos(angle), floor + high * std::sin(angle)};
        // Three in a column get 8.4 / 3 = 2.8 each. Short columns are held to 3.4, and a narrow
        // view to half its reach, so that the middle stays free.
        line[i].homeHeight = std::min({most, column / static_cast<float>(inColumn), reach / 2});
        go(line[i], line[i].home, line[i].homeHeight, time);
    }
}

void Midnight::go(Guest& guest, Vec2 to, float height, float time) {
    // The guest is copied into the motion before the lines below overwrite its middle and height;
    // the copy is the start of the way.
    std::function<void(float)> way = [this, from = guest, to, height](float share) {
        show(from, mix(from.middle, to, share) + Vec2{0, 4 * share * (1 - share)}, mix(from.height, height, share), 360 * share);
    };
    // Stored at once, although the guest has yet to get there. A new `go` therefore starts at this
    // goal, and callers finish a running motion first, or the guest would leap.
    guest.middle = to;
    guest.height = height;
    motion::number(guest.who, 0, 1, time, way).ease(Ease::sineInOut);
}

/// In its own colour.
void Midnight::shineOn(const Ref<Object>& one, Vec2 place) {
    constexpr float wide = 1.6f, bright = 0.8f;
    spot->setPosition(place);
    spot->get<Sprite>()->colour = mix(one->get<PaperPuppet>()->own, {}, 0.3f);
    // Set after the colour, which would otherwise replace it.
    spot->get<Sprite>()->colour.a = bright;
    spot->setLocalScale(wide);
    punchScale(spot, {0.5f, 0.5f}, 0.5f);
}

/// At the ball it dives into the cauldron, and whoever led before goes home.
void Midnight::lead(Ref<Object> one) {
    constexpr float diving = 0.4f, small = 0.8f;
    // Before the ball a touch only lights the guest up where it is, and the line stays as it is.
    if (!isBall) return shineOn(one, boundsOf(*one).middle());
    // On the first call there is no leader yet; `before` is then the end of the line and nobody is
    // sent home.
    auto next = std::ranges::find(line, one, &Guest::who), before = std::ranges::find(line, leader, &Guest::who);
    if (next == line.end()) return;  // the ball is over
    for (auto& guest : line) motion::finishAll(guest.who);
    // The way home takes 0.8 seconds, twice as long as the dive. If the leader itself is touched
    // again, it is not sent home but dives once more.
    if (before != line.end() && before != next) go(*before, before->home, before->homeHeight, 2 * diving);
    leader = one;
    go(*next, brew, small, diving);
    // Within these 0.4 seconds somebody else may have been touched. The first one is then on its
    // way home and must not come out, so only the present leader does.
    after(diving, [this, one] {
        if (leader == one) comeOut(one);
    });
}

/// Large, and all do what it does.
void Midnight::comeOut(Ref<Object> one) {
    constexpr float rising = 0.5f, largest = 3.5f, sharp = 2.2f;
    auto guest = std::ranges::find(line, one, &Guest::who);
    motion::finishAll(one);
    ::play(AudioClip("bubbles"), {.overlaps = true});
    copyAt(objectTemplate("core/effects/splash"), brew, stage);
    punchScale(cauldron, {0.2f, -0.15f}, rising);
    shineOn(one, beforeMoon);
    // Enlarged to 2.2 times its drawn height at most: one drawn 1 high becomes 2.2, one drawn 2
    // high stops at 3.5.
    go(*guest, beforeMoon, std::min(largest, sharp * guest->drawnHeight), rising);
    for (auto& other : line) other.who->setLocalDepth(other.who == one ? -1 : -0.5f);
    // Slightly longer than the rise, so the trick does not meet a running flight. The leader is
    // read only then, and all perform the trick that belongs to its name.
    after(rising + 0.05f, [this] {
        for (auto& other : line) other.who->get<PaperPuppet>()->perform(trickOf(leader->name));
        // A host still jumping from the last leader is left alone, so jumps do not pile up.
        if (!motion::isAnyRunning(host)) jump(host, host->position(), 0.5f, 3, 1.2f);
    });
}

Routine Midnight::leave() {
    constexpr float time = 0.5f;
    host->stop();
    stopCalls();
    isBall = true;  // nobody follows any more
    // With `isBall` set and the line empty, a late touch finds nobody in `lead` and ends there.
    line.clear();
    motion::stopAll(host);
    moveBy(host, {0, -6}, time);
    move(cauldron, cauldronAway, time);
    // The show can be left before its page exists; the host and the cauldron are on their way out
    // by then.
    if (!page) co_return;
    if (darkness) darken(0);
    // Goes through `guests` and not the line, so those the host never reached are put back, too.
    for (auto& guest : guests) {
        motion::stopAll(guest.who);
        guest.who->setLocalTurn(guest.turn);  // it may have been dancing
        // The place is local because the sheet shrinks at the same time; a place in the world
        // would be wrong as soon as it moved.
        moveLocal(guest.who, guest.place, time).ease(Ease::sineInOut);
        scaleTo(guest.who, guest.scale, time).ease(Ease::sineInOut);
    }
    auto sheet = stage->child("Sheet");
    move(sheet, pagePlace, time).ease(Ease::sineInOut);
    // All motions last equally long, so waiting for this one covers the others.
    co_await scaleTo(sheet, 1, time).ease(Ease::sineInOut);
}

}  // namespace spooky_colouring_pad
