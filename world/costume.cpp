#include "world/costume.h"

#include "core/people/made_person.h"
#include "engine/animator.h"
#include "engine/collider.h"
#include "engine/figure.h"
#include "engine/sprite.h"
#include "engine/touch.h"
#include "world/finger_takes.h"

namespace {
/// A finger reaches what is worn where that is seen, and small hands miss it by a little. Returns what it reached before.
Rect reachOnly(Box& area, Rect seen) {
    Rect before = Rect::around(area.offset, area.size);
    area.offset = seen.middle();
    area.size = seen.size() * Vec2{1, 1.4f};
    return before;
}

void reachAll(Movable& thing, Rect& loose) {
    auto area = thing.get<Box>();
    if (!area || loose.size() == Vec2{}) return;
    area->offset = loose.middle();
    area->size = std::exchange(loose, {}).size();
}
}  // namespace

float Eyes::sizeOf(const Movable& glasses) const {
    auto figure = object().getAbove<Figure>();
    auto sprite = glasses.get<Sprite>();
    if (!figure || !sprite || !holder()) return size;
    auto &right = figure->pointSpace("eye_r"), &left = figure->pointSpace("eye_l");
    float apart = distance({right.tx, right.ty}, {left.tx, left.ty});
    if (apart < 0.1f) apart = 0.5f * Vec2{right.a, right.b}.length();  // a single eye, in the middle
    apart *= holder()->ownSize();
    return 2.3f * apart / (sprite->box().size().x * glasses.ownSize());
}

void Eyes::lateFrame() {
    auto figure = object().getAbove<Figure>();
    auto &right = figure->pointSpace("eye_r"), &left = figure->pointSpace("eye_l");
    Vec2 from{left.tx, left.ty}, to{right.tx, right.ty};
    object().setLocalPosition(mix(from, to, 0.5f));
    object().setLocalTurn((to - from).angle());
}

void Eyes::came(Movable& glasses) {
    auto area = glasses.get<Box>();
    auto sprite = glasses.get<Sprite>();
    if (area && sprite) loose = reachOnly(*area, sprite->box());
}

void Eyes::left(Movable& glasses) { reachAll(glasses, loose); }

Ref<Movable> MadeEyes::takeOff() {
    int worn = object().getAbove<MadePerson>()->takeOffGlasses();
    return worn > 0 ? copyAt(spectacles.at(worn - 1), position())->get<Movable>() : nullptr;
}

void MadeEyes::pressed() {
    bool isOnCard = object().wholeGroup() == "UI";
    auto pair = isOnCard ? nullptr : takeOff();
    pair ? pair->takeFinger() : pressInstead(holder());
}

void MadeEyes::came(Movable& glasses) {
    Eyes::came(glasses);
    if (auto pair = takeOff()) pushOut(*pair);
}

/// Loose, it is shown as it hangs on somebody.
void Costume::created() {
    for (auto& [part, picture] : {std::pair{"Look/Front", front}, {"Look/Neck", neck}, {"Look/Hat", hat}})
        if (auto shown = object().child(part)) shown->get<Sprite>()->picture = picture;
}

bool CostumeWearer::isBird() const {
    auto figure = object().getAbove<Figure>();
    return figure && figure->puppet().skeleton().cut() == "bird";
}

bool CostumeWearer::wants(const Movable& thing) const { return Spot::wants(thing) && (!isBird() || thing.get<Costume>()->front); }

void CostumeWearer::came(Movable& thing) {
    if (isBird()) return pushOut(thing);
    thing.object().child("Look")->hide();
    auto costume = thing.get<Costume>();
    wear(*costume);
    if (auto area = thing.get<Box>(); area && costume->hat) {
        Rect hat = costume->hat.box();
        float size = std::abs(holder()->object().scale().x / thing.object().scale().x);
        loose = reachOnly(*area, {hat.min * size, hat.max * size});
    }
    auto animator = object().getAbove<Animator>();
    animator->raise("dressedUp");
    after(5, [animator] { animator->lower("dressedUp"); });
}

void CostumeWearer::left(Movable& thing) {
    thing.object().child("Look")->show();
    reachAll(thing, loose);
    wear({});
    stopCalls();
    object().getAbove<Animator>()->lower("dressedUp");
}

void CostumeWearer::wear(const Costume& costume) {
    auto figure = object().getAbove<Figure>();
    auto& body = figure->puppet().skeleton();
    bool isSlim = body.cut() == "slim";  // as people are
    Vec2 size = isSlim ? Vec2{0.68f, 0.82f} : Vec2{1, 1};
    figure->clothe("chest", body.legs().size() > 2 ? costume.back : costume.front, size);
    figure->clothe("neck", costume.neck, isSlim ? Vec2{0.7f, 0.7f} : Vec2{1, 1});
    figure->clothe("hat", costume.hat);
}
