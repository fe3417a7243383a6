/*
 * Turns a coloured page into a ride. The page grows to fill the view, its largest things queue up
 * in front of a carousel that has one seat for each, and every touched one hops on until all are
 * aboard and the lights go on. The count of those on board ties it together: it gives the next
 * seat, the speed and how far the evening has come. Only once all is lit do fingers push the
 * carousel, and leaving sends everything but the page downwards.
 */
#include "games/colouring/colouring_pad/merry_go_round.h"

#include "core/game_frame/touch_each.h"
#include "core/sound_manager/sound_manager.h"
#include "core/sound_manager/sparing.h"
#include "engine/camera.h"
#include "engine/touch.h"
#include "games/colouring/alive.h"

namespace colouring_pad {

namespace {
// The second one is both where the carousel waits before it rises and how far things sink on
// leaving.
constexpr Vec2 middle{0, -1.2f}, below{0, -12};
constexpr float slowly = 0.5f, ridden = 1.1f;
}  // namespace

Routine MerryGoRound::play() {
    constexpr float growing = 0.8f, rising = 0.9f;
    // The count picks the seats, so one left over from an earlier show would lead past the new
    // ones.
    onBoard = 0;
    isLit = false;
    ride = nullptr;
    auto sheet = createObject("Sheet", stage);
    sheet->setPosition(pagePlace);
    auto sky = createObject("Sky", sheet);
    sky->add<Sprite>()->picture = Picture("sky");
    sky->setLocalScale({1, ColouringPage::size.y / 10});
    auto meadow = createObject("Meadow", sheet);
    meadow->add<Sprite>()->picture = Picture("meadow");
    meadow->setLocalPosition({0, -2.4f});
    co_await makePage(sheet);
    // The meadow only stands in for pages that have no ground of their own.
    meadow->setShown(!page->object().child("Ground"));
    ::play(AudioClip("whoosh"));
    move(sheet, {}, growing).ease(Ease::sineInOut);
    co_await scaleTo(sheet, fullView, growing).ease(Ease::sineInOut);
    // Comes after the growing, as riders are chosen by where they lie in the camera's view.
    auto riders = chooseRiders();
    buildFor(riders.size());
    ::play(AudioClip("appear"));
    move(ride, middle, rising).ease(Ease::backOut);
    co_await queueUp(riders);
    std::function<void(Ref<Object>)> go = [this](Ref<Object> rider) { getOn(rider); };
    // Each touched rider goes to getOn, and the show goes on when this routine has ended.
    auto boarding = run(get<TouchEach>()->go(riders, go));
    co_await boarding;
    co_await seconds(1);
    co_await lightUp();
}

/// The largest ones. All others would be a crowd, and leave the stage.
std::vector<Ref<Object>> MerryGoRound::chooseRiders() const {
    constexpr size_t most = 8;
    Rect view = mainCamera()->view();
    std::vector<Ref<Object>> riders, away;
    for (auto& one : page->things()) (view.holds(boundsOf(*one).middle()) ? riders : away).push_back(one);
    auto area = [](auto& one) {
        Vec2 size = boundsOf(*one).size();
        // Negative, so that the sort puts the largest first: 2 by 3 gives -6 and comes before 1 by
        // 1 with -1.
        return -size.x * size.y;
    };
    std::ranges::stable_sort(riders, {}, area);
    // The smallest stand last and are taken off until eight are left.
    for (; riders.size() > most; riders.pop_back()) away.push_back(riders.back());
    for (auto& one : away) one->hide();
    // Back to the order in the picture, so that they do not cross on their way into the queue.
    std::ranges::sort(riders, {}, [](auto& one) { return one->position().x; });
    return riders;
}

void MerryGoRound::buildFor(size_t riders) {
    auto made = copyAt(carousel, below, stage);
    ride = made->get<Carousel>();
    for (size_t i = 0; i < riders; i++) ride->seats.push_back(copy(mount, made));
    // The seats were added as children after the canopy, so it has to be moved to the end once
    // they are all there.
    made->child("Canopy")->setIndex(static_cast<int>(made->children().size()) - 1);
}

/// Side by side in front of it.
Routine MerryGoRound::queueUp(std::vector<Ref<Object>> riders) {
    constexpr float wide = 2.1f, high = 2.1f, edge = 0.3f, low = -4.6f, hopping = 0.7f, apart = 0.08f, inFront = -0.3f;
    Rect view = mainCamera()->view();
    // At most 2.4 for each, less when they are many: a view 16 wide leaves 15.4, which is about
    // 1.9 for each of eight. Without riders the loop below does nothing.
    float room = std::min(wide + edge, (view.size().x - 2 * edge) / static_cast<float>(riders.size()));
    for (size_t i = 0; i < riders.size(); i++) {
        auto& one = riders[i];
        Rect box = boundsOf(*one);
        // The tighter of width and height decides. In a room of 2.4 a thing of 3 by 2 gets 0.75
        // from its width, though its height would allow 1.05. Small things grow.
        float share = std::min((room - edge / 2) / box.size().x, high / box.size().y);
        one->get<PaperPuppet>()->remove();  // here a touch sends it on its ride
        one->get<Animator>()->play("invite");
        one->setParent(stage);
        one->setLocalDepth(inFront);
        // From the object's own position to the middle of its lower edge, at the new size. Taking
        // it off the place puts all feet on one line, wherever the position lies within the
        // drawing.
        Vec2 foot = (Vec2{box.middle().x, box.min.y} - one->position()) * share;
        // Centred on 0: three riders with a room of 2.4 stand at -2.4, 0 and 2.4.
        Vec2 place{(static_cast<float>(i) - static_cast<float>(riders.size() - 1) / 2) * room, low};
        scaleTo(one, one->localScale() * share, hopping);
        motion::jump(one, place - foot, 0.8f, 1, hopping);
        ::play(AudioClip("pop"), {.overlaps = true});
        co_await seconds(apart);
    }
    // The last one has only just started its hop, so the wait covers all of it.
    co_await seconds(hopping);
}

void MerryGoRound::getOn(Ref<Object> rider) {
    constexpr float onPole = 3.1f, hopping = 0.6f, height = 1.5f;
    constexpr Vec2 saddle{0, 0.35f};
    // Seats are given in the order of touches, not of the queue. There are as many as riders, so
    // the index holds as long as each rider gets on once.
    auto horse = ride->seats.at(onBoard++)->child("Horse");
    Rect box = boundsOf(*rider);
    Vec2 foot = Vec2{box.middle().x, box.min.y} - rider->position();
    float share = onPole / std::max(box.size().x, box.size().y), size = std::abs(rider->localScale().y);
    // Place and foot are measured before the rider becomes a child of the horse. The seat is a
    // place within the horse.
    Vec2 from = rider->position(), seat = saddle - foot * share;
    rider->setParent(horse);
    rider->setLocalDepth(0);
    rider->get<Animator>()->play("swing");
    scaleTo(rider, size * share, hopping).ease(Ease::backOut);
    number(0, 1, hopping, [rider, horse, from, seat](float done) {  // the pole moves on meanwhile
        if (!rider) return;                                         // the show is over
        // The arc is 0 at both ends and 1.5 high halfway: 1.5 * 4 * 0.5 * 0.5. It lies on top of
        // the straight way to the saddle.
        rider->setPosition(mix(from, horse->world()(seat), done) + Vec2{0, height * 4 * done * (1 - done)});
    });
    ::play(voiceOf(rider->name), {.overlaps = true});
    auto all = static_cast<float>(ride->seats.size());
    // This rider is already counted, so the last one brings the full share. The first of four
    // makes it 0.65, the fourth 1.1.
    ride->speed = mix(slowly, ridden, static_cast<float>(onBoard) / all);
    getDarker(static_cast<float>(onBoard) / all);
}

/// It has been day, and it will be evening.
void MerryGoRound::getDarker(float share) {
    constexpr float fading = 0.8f;
    constexpr Colour evening{0.82f, 0.68f, 1};
    auto sheet = stage->child("Sheet");
    Colour light = mix(Colour{1, 1, 1}, evening, share);
    // Only the land changes, so the riders keep the child's colours. Parts that a page lacks are
    // skipped. The light is mixed from white each time and not from the present tint, so repeated
    // calls do not add up.
    for (auto& land :
         {sheet->child("Sky"), sheet->child("Meadow"), page->object().child("Ground"), page->object().child("Paint")})
        if (auto sprite = land ? land->get<Sprite>() : nullptr) tint(sprite, light.faded(sprite->colour.a), fading);
}

Routine MerryGoRound::lightUp() {
    isLit = true;
    constexpr Vec2 near{0, -1.9f};
    copyAt(lights, {}, stage);
    move(ride, near, 0.8f).ease(Ease::sineInOut);
    scaleTo(ride, 1.08f, 0.8f).ease(Ease::sineInOut);
    ::play(AudioClip("cheer"));
    ::play(AudioClip("sparkle"));
    copyAt(objectTemplate("core/effects/confetti"), {0, 5.4f}, stage);
    ride->turnAt(4);
    co_await seconds(1);
}

/// A finger that wipes over it pushes it on.
void MerryGoRound::frame() {
    constexpr float push = 5, fastest = 6;
    if (!isLit) return;
    for (auto& finger : playingFingers()) {
        // Only a new touch pushes, as a resting finger would otherwise push in every frame. At a
        // speed of 0.5 it goes to 5.5, and from 1 on it stops at 6.
        if (!finger.isNew) continue;
        playApart(AudioClip("whoosh"), 0.3f);
        ride->turnAt(std::min(fastest, ride->speedNow() + push));
        copyAt(objectTemplate("core/effects/hearts"), finger.position(), stage);
    }
}

Routine MerryGoRound::leave() {
    constexpr float time = 0.5f;
    isLit = false;
    run(get<TouchEach>()->go({}, {}));  // nobody waits any more
    auto sheet = stage->child("Sheet");
    // Riders still in the queue are children of the stage and sink by themselves, while those on
    // board go down with the carousel.
    for (auto thing : stage->children())
        if (Ref<Object>(thing) != sheet) move(thing, thing->position() + below, time).ease(Ease::sineIn);
    move(sheet, pagePlace, time).ease(Ease::sineInOut);
    co_await scaleTo(sheet, 1, time).ease(Ease::sineInOut);
}

}  // namespace colouring_pad
