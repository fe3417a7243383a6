#include "games/dressup/nail_salon/match/living_motif.h"

#include "core/drag/drag.h"
#include "core/helpers/centred.h"
#include "core/hint_hand/standstill.h"
#include "core/sound_manager/sound_manager.h"
#include "core/sound_manager/sparing.h"
#include "engine/camera.h"
#include "engine/game.h"
#include "engine/touch.h"
#include "games/dressup/nail_salon/free_design.h"

namespace nail_salon {

namespace {

constexpr int mouthfuls = 4;

/// A long phone has more room beside the finger.
struct Stage {
    Vec2 begin, guest, pot, sky;
    float size, guestSize;
    Vec2 rainbow;  ///< its middle on the ground
    float width;   ///< of that
};
const Stage& stage() {
    static constexpr Stage phone{{2.5f, 1.9f}, {6.6f, -2.9f}, {3.9f, -3.7f}, {3.6f, 3}, 2.6f, 1.5f, {5.4f, -2.9f}, 7.6f};
    static constexpr Stage tablet{{2.1f, 2.4f}, {4.9f, -2.9f}, {2.6f, -3.7f}, {2.8f, 3}, 2.1f, 1.1f, {3.8f, -2.9f}, 5.6f};
    return isWide() ? phone : tablet;
}

}  // namespace

Deed deedOf(const Picture& thing) {
    struct Word {
        std::string_view part;
        Deed deed;
    };
    static constexpr Word words[] = {
        {"drop", Deed::waters},      {"cloud", Deed::waters},    {"lollipop", Deed::feeds},    {"strawberry", Deed::feeds},
        {"watermelon", Deed::feeds}, {"clover", Deed::feeds},    {"ice-cream", Deed::feeds},   {"leaf", Deed::feeds},
        {"star", Deed::shines},      {"moon", Deed::shines},     {"spark", Deed::shines},      {"gem/round", Deed::shines},
        {"rainbow", Deed::slides},   {"butterfly", Deed::flies}, {"lady-beetle", Deed::flies}, {"unicorn", Deed::flies},
        {"rocket", Deed::flies},     {"dolphin", Deed::flies},   {"dragon", Deed::flies},      {"pattern", Deed::flies},
    };
    const std::string name = thing.name().substr(0, thing.name().find(' '));  // without its colours
    for (auto& one : words)
        if (name.find(one.part) != std::string::npos) return one.deed;
    return Deed::adorns;
}

void LivingMotif::takeLookOf(const Decoration& thing) {
    auto& there = *thing.get<Sprite>();
    const bool isPattern = thing.itemType == DecorationType::PATTERN;
    look->colour = there.colour;
    showWhole(look, there.picture, stage().size * (isPattern ? 1.3f : 1));
    look->object().parent()->setLocalTurn(isPattern ? 90 : 0);
    carpet->object().setShown(isPattern);
    if (isPattern) {
        carpet->picture = Picture::from(thing.object().getAbove<Nail>()->surface->seenTexture.copy());
        constexpr Vec2 lying{0.45f, 1};
        look->object().setLocalScale(look->object().localScale() * lying);
        carpet->object().setLocalScale(look->object().localScale());
    }
    object().setLocalScale(0.3f);
    setPosition(thing.position());
}

void LivingMotif::prepare(int place) {
    done = 0;
    bites = 0;
    isHeld = wasHeld = isRidden = false;
    if (deed == Deed::waters) {
        flower->picture = flowers.at(place % flowers.size());
        flower->object().setLocalScale(0.25f);
        pot->setPosition(stage().pot);
        pot->show();
        punchScale(pot, {0.2f, 0.2f}, 0.4f);
    }
    if (deed == Deed::shines) {
        auto sky = night.at(0)->object().parent();
        sky->setParent(guest->object().parent(), false);
        sky->setIndex(guest->object().index());
        for (auto& one : night) one->colour.a = 0;
        sky->show();
    }
}

Routine LivingMotif::playWith(Ref<Decoration> thing, Ref<Figure> forGuest, Ref<Figure> forOwner, int place) {
    constexpr float patience = 6;
    guest = forGuest;
    owner = forOwner;
    const Deed kind = deedOf(thing->get<Sprite>()->picture);
    const bool isAgain = place > 0 && kind == deed;
    deed = isAgain && kind == Deed::adorns ? Deed::shines : isAgain && kind == Deed::shines ? Deed::adorns : kind;
    takeLookOf(*thing);
    prepare(place);
    show();
    scaleTo(this, 1, 0.5f).ease(Ease::backOut);
    scaleTo(guest, stage().guestSize, 0.6f);
    jump(guest, stage().guest, 1.4f, 2, 0.6f);
    co_await jump(this, stage().begin, 1.2f, 1, 0.5f);
    guest->lookAt(&object());
    waits = true;
    FreeDesign::instance->help->hurry();
    Standstill standstill;
    while (done < 1) {
        co_await nextFrame();
        const float still = standstill.count();
        goal->setPosition(whereTo());
        if (!isHeld && (wasHeld || still > patience)) {
            constexpr float pace = 9;
            setPosition(towards(position(), whereTo(), pace * frameSeconds()));
        }
        goOn(frameSeconds());
    }
    waits = false;
    rain->stop();
    co_await finish();
    scaleTo(pot, 0, 0.3f).then([this] {
        pot->hide();
        pot->setLocalScale(1);
    });
    object().setParent(nullptr);  // the rainbow stood in its place
    hide();
}

void LivingMotif::pressed() {
    offset = position() - touchingFinger().position();
    isHeld = wasHeld = true;
    Drag::onHeld(this);
}

void LivingMotif::dragged() {
    if (isHeld && waits) setPosition(touchingFinger().position() + offset);
}

Vec2 LivingMotif::whereTo() const {
    switch (deed) {
        case Deed::feeds:
            return guest->point("mouth") - Vec2{0.5f * stage().size, 0.2f};
        case Deed::waters:
            return stage().pot + Vec2{0, 6.3f};
        case Deed::shines:
            return stage().sky;
        case Deed::flies: {
            constexpr float radius = 1.7f;
            return isRidden ? Vec2{stage().guest.x - radius, -0.6f} + turned(Vec2{radius, 0}, 360 * done)
                            : guest->bounds().middle();
        }
        case Deed::slides:
            return guest->bounds().middle();
        default:
            return guest->point("hat");
    }
}

bool LivingMotif::isThere() const {
    constexpr float near = 1.3f;
    if (deed == Deed::waters) return std::abs(position().x - whereTo().x) < near;
    return distance(position(), whereTo()) < near;
}

/// A little more of what it does, as long as it is where it should be.
void LivingMotif::goOn(float time) {
    constexpr float raining = 2, eating = 2, flight = 3, highest = 1.2f;
    switch (deed) {
        case Deed::waters:
            if (!wasHeld && !isThere()) return;
            rain->setPosition(position() - Vec2{0, 0.8f});
            rain->show();
            if (!isThere()) return;
            playApart(growing, 0.25f);
            done += time / raining;
            return flower->object().setLocalScale(mix(0.25f, 1.f, std::min(done, 1.f)));
        case Deed::feeds:
            if (!isThere()) return;
            if (done * mouthfuls >= static_cast<float>(bites)) {
                bites++;
                play(bite, {.overlaps = true});
                guest->get<Animator>()->play("eat");
                copyAt(objectTemplate("core/effects/pop"), guest->point("mouth"));
                scaleTo(this, 1 - 0.2f * static_cast<float>(bites), 0.2f);
            }
            done += time / eating;
            return;
        case Deed::shines: {
            const float low = stage().begin.y - 3, high = stage().sky.y - 0.3f;
            const float risen = std::clamp((position().y - low) / (high - low), 0.f, 1.f);
            done = std::max(done, risen);
            for (auto& one : night) one->colour.a = done;
            return;
        }
        case Deed::flies:
            if (!isRidden && !isThere()) return;
            if (!isRidden) {
                isRidden = true;
                play(flying);
                guest->get<Animator>()->play("happy");
                motion::stopAll(guest);
                scaleTo(guest, 0.6f * stage().guestSize, 0.3f);
            }
            setPosition({position().x, std::min(position().y, highest)});  // with all of its rider in view
            guest->setPosition(position() + Vec2{0, 0.1f * stage().size});
            done += time / flight;
            return;
        default:
            if (isThere()) done = 1;
    }
}

void LivingMotif::putOn(const Ref<Figure>& who) const {
    constexpr float width = 1.15f;
    if (auto before = who->object().child(worn->object().name)) before->destroy();
    auto one = copy(worn, &who->object());
    one->picture = look->picture;
    one->colour = look->colour;
    one->object().setLocalScale(scaleFor(look->picture, width));
}

/// It becomes a whole rainbow behind the table, and the guest slides down on it.
Routine LivingMotif::slide() {
    constexpr float size = 0.55f;
    const float radius = 0.49f * stage().width, height = stage().width * arch.size().y / arch.size().x;
    const Vec2 middle = stage().rainbow;
    object().setParent(guest->object().parent());
    object().setIndex(guest->object().index());
    showWhole(look, arch, stage().width);
    object().setLocalScale(0.3f);
    move(this, middle + Vec2{0, height / 2}, 0.4f);
    scaleTo(guest, size * stage().guestSize, 0.4f);
    co_await scaleTo(this, 1, 0.5f).ease(Ease::backOut);
    co_await jump(guest, middle + Vec2{0, radius}, 1.5f, 1, 0.5f);
    play(sliding);
    std::vector<Vec2> curve;
    for (float angle = 90; angle <= 170; angle += 10) curve.push_back(middle + turned(Vec2{radius, 0}, angle));
    co_await follow(guest, curve, 0.9f).ease(Ease::quadIn);
    scaleTo(guest, stage().guestSize, 0.5f);
    co_await jump(guest, middle, 1.2f, 1, 0.5f);
}

/// The joy of it.
Routine LivingMotif::finish() {
    auto glad = guest->get<Animator>();
    play(arrival, {.overlaps = true});
    Drag::onAccepted(this);
    if (deed == Deed::slides) co_await slide();
    if (deed == Deed::flies) {
        scaleTo(guest, stage().guestSize, 0.4f);
        move(this, stage().begin, 0.5f);
        co_await jump(guest, stage().guest, 0.6f, 1, 0.5f);
    }
    if (deed == Deed::feeds) {
        object().setLocalScale(0);
        scaleTo(guest, 1.15f * stage().guestSize, 0.5f).ease(Ease::backOut);
    }
    if (deed == Deed::adorns) {
        object().setLocalScale(0);
        putOn(guest);
        putOn(owner);
    }
    if (deed == Deed::waters) {
        scaleTo(this, 0, 0.3f);
        punchScale(flower, {0.25f, 0.25f}, 0.6f);
        copyAt(objectTemplate("core/effects/success"), flower->object().position() + Vec2{0, 3});
    }
    if (deed == Deed::shines) {
        play(nightfall);
        scaleTo(this, 1.3f, 0.6f).ease(Ease::backOut);
        copyAt(objectTemplate("core/effects/success"), position());
    }
    copyAt(objectTemplate("core/effects/hearts"), guest->point("hat"));
    glad->play("dance");
    co_await seconds(1.5f);
}

}  // namespace nail_salon
