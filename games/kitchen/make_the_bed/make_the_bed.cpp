#include "games/kitchen/make_the_bed/make_the_bed.h"

#include "core/sound_manager/sound_manager.h"
#include "engine/camera.h"
#include "engine/figure.h"

namespace make_the_bed {

namespace {
auto& room() { return *MakeTheBedGame::instance; }
constexpr int inside = 20;  // in the draw list, between the back and the front of a box or bed
}  // namespace

// ---- Boxes and beds

bool BedOrBox::takes(const ThingToPlace& thing) const {
    return thing.coloured.empty() ? thing.kind == kind : hasColour(thing.colour());
}

void BedOrBox::paint(const Colour& colour) {
    for (auto& part : {bed, foot, pillow->get<Visual>(), bedsheet->get<Visual>(), lamp->getBelow<Visual>(true)})
        part->colour = colour;
}

// ---- What is carried

void ThingToPlace::paint(const Colour& colour) {
    for (auto& part : coloured) part->colour = colour;
    if (auto figure = object().getBelow<Figure>()) figure->tintLayer("shirt", colour);
}

void ThingToPlace::released() {
    if (isLetGo()) {
        auto place = firstUnder<BedOrBox>([&](auto& one) { return one.takes(*this); }, {1.4f, 1.4f});
        if (dropObject) dropObject->get<BedOrBox>()->dropComplete();  // it stirs, whether it takes this or not
        if (place) {
            accept();
            run(coloured.empty() ? fallInto(place) : kind == "guest" ? goToBed(place) : lieOn(place));
        }
    }
    Drag::released();
}

Routine ThingToPlace::fallInto(Ref<BedOrBox> box) {
    Vec2 above = box->position() + Vec2{randomFloat(-0.5f, 0.5f), 2.4f};
    turnBy(this, randomFloat(-90, 90), 0.8f);
    co_await move(this, above, 0.35f);
    for (auto& part : object().allBelow<Visual>()) part->order = inside;
    scaleTo(this, 0.5f, 0.4f);
    co_await move(this, above - Vec2{0, 1.7f}, 0.4f).ease(Ease::quadIn);
    play(AudioClip("boing-low"));
    room().placed(this);
    destroy();
}

/// It lies down where the bed has a place for it.
Routine ThingToPlace::lieOn(Ref<BedOrBox> bed) {
    auto place = kind == "bedsheet" ? bed->bedsheet : kind == "pillow" ? bed->pillow : bed->lamp;
    co_await move(this, place->position() + Vec2{0, 0.6f}, 0.4f);
    play(AudioClip("puff-down"));
    auto puff = copyAt(objectTemplate("core/effects/puff"), place->position());
    puff->setLocalScale(0.6f);
    moveToLayer(puff, Layer("layerondrag"));
    place->show();
    Vec2 size = place->localScale();
    place->setLocalScale(size * Vec2{0.5f, 0.7f});
    scaleTo(place, size, 0.4f).ease(Ease::backOut);
    room().placed(this);
    destroy();
}

Routine ThingToPlace::goToBed(Ref<BedOrBox> bed) {
    object().setParent(bed->sleeper);
    scaleTo(this, 1, 0.5f);
    co_await jump(this, bed->sleeper->position(), 1.2f, 1, 0.5f);
    object().setLocalPosition({});
    object().child("Figure")->get<Animator>()->play("cosy");
    for (auto& part : object().allBelow<Visual>()) part->order = inside;
    play(AudioClip("spring-bed"));
    room().placed(this);
}

// ---- Dust

void Duster::work() {
    bool wipes = false;
    for (auto& bed : {room().bed1, room().bed2}) {
        bool isMine = bed->hasColour(head->colour) && !bed->isSwept && bed->get<Collider>()->holds(position());
        bed->dirt->rubWith(isMine ? Ref<Object>(this) : nullptr);
        wipes |= isMine;
    }
    constexpr float stroke = 0.05f, dustSettles = 0.5f;
    if (!wipes || distance(position(), rubbedAt) < stroke) return;
    rubbedAt = position();
    dust->show();
    play(room().rubSound, {.loops = true});
    stopCalls();
    after(dustSettles, &Duster::pause);
}

void Duster::pause() {
    dust->hide();
    hush(room().rubSound);
}

void Duster::rest() {
    pause();
    room().checkBeds();
}

void Sneezer::started() { every(randomFloat(2, 12), randomFloat(8, 14), &Sneezer::sneeze); }

void Sneezer::sneeze() {
    get<Animator>()->play("sneeze");
    play(achoo, {.overlaps = true, .delay = 0.5f});
}

// ---- Light

void BedsideLamp::released() {
    if (isTouchLost() || light->isShown()) return;
    get<Collider>()->setOn(false);
    copyAt(objectTemplate("core/effects/success"), position() + Vec2{0, 1});
    light->show();
    play(AudioClip("click"));
    room().lampLit();
}

// ---- The evening

void MakeTheBedGame::started() {
    beginGame();
    shuffle(colours);
    bed1->paint(colours.at(0));
    bed2->paint(colours.at(1));
    int kinds = static_cast<int>(clutter.size()) / 2, half = static_cast<int>(clutterPlaces.size()) / 2;
    for (int i = 0; i < 2 * half; i++) {
        auto kind = clutter.at(i < half ? randomInt(0, kinds) : randomInt(kinds, 2 * kinds));
        auto thing = copy(kind, floorThings);
        thing->setLocalPosition(clutterPlaces[i]);
        thing->get<ThingToPlace>()->homePlace = thing->position();
        things.push_back(thing);
    }
    run(bringBoxes());
}

Routine MakeTheBedGame::bringBoxes() {
    for (auto& box : {toyBox, fluffBin}) {
        co_await seconds(0.5f);
        box->show();
        Vec2 place = box->position();
        box->setPosition(place - Vec2{0, 3});
        move(box, place, 0.4f).ease(Ease::backOut);
        play(AudioClip("pop"), {.overlaps = true});
    }
}

void MakeTheBedGame::placed(Ref<Object> thing) {
    std::erase(things, thing);
    if (!things.empty() || stage == lamps) return;
    if (stage == floor)
        run(goOnWithout({toyBox, fluffBin}));
    else
        goOn();
}

/// First they make room, one to each side.
Routine MakeTheBedGame::goOnWithout(std::vector<Ref<Object>> pair) {
    play(AudioClip("slide-out"));
    Tween sliding;
    for (auto& one : pair)
        sliding = move(one, {std::copysign(15.f, one->position().x), one->position().y}, 0.7f).ease(Ease::quadIn);
    co_await sliding;
    for (auto& one : pair) one->destroy();
    goOn();
}

/// With each stage it gets later.
void MakeTheBedGame::goOn() {
    constexpr float darkest = 0.66f;
    stage = static_cast<Stage>(stage + 1);
    float late = static_cast<float>(stage) / static_cast<float>(sleeping);
    fade(night, late, 2);
    fade(darkness, late * darkest, 2);
    std::swap(colours.at(0), colours.at(randomInt(0, 2)));  // either may come on the left
    if (stage == guests)
        run(bringGuests());
    else if (stage == sleeping)
        run(sleep());
    else
        run(bring(stage == dusting ? duster : stage == sheets ? bedsheet : stage == pillows ? pillow : lamp));
}

Routine MakeTheBedGame::bring(Ref<Object> kind) {
    for (int i = 0; i < 2; i++) {
        co_await seconds(0.5f);
        auto thing = copyAt(kind, (i ? right : left)->position());
        if (auto carried = thing->get<ThingToPlace>())
            carried->paint(colours.at(i));
        else
            thing->get<Duster>()->head->colour = colours.at(i);
        things.push_back(thing);
        play(AudioClip(i && stage != dusting ? "boing" : "pop"), {.overlaps = true});
        Vec2 size = thing->localScale() * left->localScale().x;
        thing->setLocalScale(size * 0.3f);
        scaleTo(thing, size, 0.3f).ease(Ease::backOut);
    }
    help->hurry();
}

Routine MakeTheBedGame::bringGuests() {
    constexpr float halfAGuest = 1.6f, pace = 4.7f;
    auto kind = randomOf(animals);
    co_await seconds(0.5f);
    float unseen = mainCamera()->view().max.x + halfAGuest;
    for (int i = 0; i < 2; i++) {
        Vec2 place = (i ? right : left)->position() - Vec2{0, 0.6f};
        auto guest = copyAt(kind, {i ? unseen : -unseen, place.y})->get<ThingToPlace>();
        guest->paint(colours.at(i));
        guest->object().setLocalScale(left->localScale());
        guest->setCollider(false);
        auto figure = guest->object().child("Figure");
        if (i) figure->setLocalScale(figure->localScale() * Vec2{-1, 1});
        figure->get<Animator>()->play("walk");
        move(guest, place, (unseen - std::abs(place.x)) / pace).ease(Ease::linear).then([this, guest, figure] {
            figure->get<Animator>()->play("yawn");
            play(AudioClip("little-yawn"));
            guest->waitHere();
            things.push_back(guest);
            help->hurry();
        });
    }
}

/// Looked at when a duster is let go. Each bed counts once.
void MakeTheBedGame::checkBeds() {
    for (auto& bed : {bed1, bed2}) {
        bed->dirt->rubWith(nullptr);
        if (bed->isSwept || !bed->dirt->isClean()) continue;
        bed->isSwept = true;
        copyAt(objectTemplate("core/effects/success"), bed->position() + Vec2{0, 1.6f});
        play(chimesSound);
        fade(bed->dirt->get<Visual>(), 0, 2);
    }
    if (stage == dusting && !things.empty() && bed1->isSwept && bed2->isSwept) run(putDustersAway());
}

Routine MakeTheBedGame::putDustersAway() {
    auto dusters = std::exchange(things, {});
    for (auto& one : dusters) {
        auto duster = one->get<Duster>();
        duster->letTakeNoMore();  // nor does it glide home by itself
        move(duster, duster->homePlace, 0.3f);
    }
    co_await seconds(2);
    run(goOnWithout(dusters));
}

void MakeTheBedGame::lampLit() {
    for (auto& bed : {bed1, bed2})
        if (!bed->lamp->get<BedsideLamp>()->light->isShown()) return;
    goOn();
}

Routine MakeTheBedGame::sleep() {
    co_await seconds(0.6f);
    for (auto& bed : {bed1, bed2}) {
        bed->sleeper->getBelow<Figure>()->get<Animator>()->play("sleep");
        bed->bedsheet->get<Animator>()->play("breathing");
        bed->sleeper->child("Dreams")->show();
    }
    play(sleepBreathSound, {.loops = true});
    co_await seconds(3);
    for (auto& bed : {bed1, bed2}) bed->lamp->get<BedsideLamp>()->light->hide();
    fade(lightsOut, 0.12f, 0.5f);
    play(AudioClip("click"));
    gameOver(run(snoreInTheDark()));
}

Routine MakeTheBedGame::snoreInTheDark() {
    co_await seconds(2);
    hush(sleepBreathSound);
}

// ---- What the child can do next

HelpingHand::Move MakeTheBedGame::nextMove() {
    for (auto& thing : things) {
        if (!thing->get<Collider>()->isOn()) continue;
        if (stage == floor) {
            auto box = thing->get<ThingToPlace>()->kind == "toy" ? toyBox : fluffBin;
            if (box->object().isShown() && !motion::isAnyRunning(box)) return {thing, box};
        } else if (stage == dusting) {
            auto bed = bedOf(thing->get<Duster>()->head->colour);
            if (bed->isSwept) continue;
            auto spot = bed->dustiest.at(bed->dirt->barestPlace());
            spot->setParent(bed);
            return {thing, spot};
        } else {
            return {thing, bedOf(thing->get<ThingToPlace>()->colour())};
        }
    }
    if (stage == lamps && things.empty())
        for (auto& bed : {bed1, bed2})
            if (bed->lamp->isShown() && bed->lamp->get<Collider>()->isOn()) return {bed->lamp};
    return {};
}

std::string MakeTheBedGame::mistakeInScene() const {
    if (colours.size() < 2) return "two beds need two colours";
    if (clutter.size() < 2 || clutter.size() % 2) return "as many kinds of fluff as of toys";
    return "";
}

}  // namespace make_the_bed
