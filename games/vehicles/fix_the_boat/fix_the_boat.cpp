/*
 * Leads a child through repairing a boat and catching fish with it, where `step` says which tool
 * or gesture counts. The tools act while they are dragged and report when they are let go; the
 * game then moves `step` on and brings the next tool. As reports can come twice, scrubbed(),
 * rinsed() and setSail() check `step` first. From the sailing on, routines lead: catchFish()
 * brings a shoal, waits until deliver() has taken a fish, and starts over until enough are caught.
 * nextMove() reads the same state to choose a hint.
 */
#include "games/vehicles/fix_the_boat/fix_the_boat.h"

#include "core/helpers/draw.h"
#include "core/sound_manager/sound_manager.h"
#include "engine/figure.h"

namespace fix_the_boat {

namespace {
FixTheBoatGame& game() { return *FixTheBoatGame::instance; }
constexpr int enoughBubbles = 70, enoughPaint = 5000;
constexpr float depth = 4;  ///< to where no fish is seen
}  // namespace

/// Bubbles near the edge of the boat are small, so that the foam has its shape.
static float roomOn(const Collider& hull, Vec2 place) {
    // The shrinking stops at the first size that is not above this, so a bubble can end a little
    // below it: 0.42, 0.37, 0.32, 0.27.
    constexpr float smallest = 0.3f;
    float size = randomFloat(0.42f, 0.7f);
    auto hangsOver = [&](Vec2 side) { return !hull.holds(place + side * size); };
    while (size > smallest && (hangsOver({0.8f, 0}) || hangsOver({-0.8f, 0}) || hangsOver({0, -0.9f}))) size -= 0.05f;
    return size;
}

void Scrubber::work() {
    Vec2 place = position();
    if (!hull->holds(place)) return hush(game().scrubbingSound);
    play(game().scrubbingSound, {.loops = true});
    game().face->picture = game().ticklish;
    // A bubble needs more than 0.4 of way along one axis since the last one laid, and no other
    // within 0.25. `startPlace` changes only when a bubble is laid, so after a refusal the next
    // place is tried at once.
    if (std::abs(place.x - startPlace.x) <= 0.4f && std::abs(place.y - startPlace.y) <= 0.4f) return;
    for (auto* bubble : foam->children())
        if (distance(bubble->position(), place) < 0.25f) return;
    startPlace = place;
    auto bubble = copyAt(soapBubble, place, foam);
    bubble->setLocalTurn(randomFloat(-30, 30));
    bubble->setLocalScale(roomOn(*hull, place));
    laid++;
}

void Scrubber::rest() {
    hush(game().scrubbingSound);
    game().face->picture = game().seasick;
    // Counted on letting go, so the scrubber does not vanish while it is in use. The 71st bubble
    // is the first that is enough.
    if (laid > enoughBubbles) game().scrubbed();
}

void Bucket::work() {
    setPosition({position().x, homePlace.y});
    if (!water->isShown()) pour(true);
    play(game().showerSound, {.loops = true});
    game().wash();
    game().showerAt(position().x);
    // Goes over a copy, as setParent() below takes bubbles out of the list.
    for (Ref<Object> bubble : std::vector(foam->children())) {
        if (std::abs(bubble->position().x - position().x) > 0.7f) continue;
        bubble->setParent(foam->parent());  // it is no foam any more
        moveBy(bubble, {0, -1}, 2);
        fade(bubble->get<Sprite>(), 0, 2).then([bubble] { bubble->destroy(); });
    }
}

void Bucket::pour(bool isPouring) {
    water->setShown(isPouring);
    turnTo(pail, isPouring ? 110 : 0, 0.15f);
}

void Bucket::rest() {
    pour(false);
    hush(game().showerSound);
    // Bubbles that still fade have left the foam already, so the rinsing can end before they are
    // gone.
    if (foam->children().empty()) game().rinsed();
}

void Fish::released() {
    bool isAtBoat = boundsOf(game().boat->object()).meets(Rect::around(position(), {1, 1}));
    // The order of the tests matters: deliver() makes the monkey answer, so it is asked only about
    // a fish that was let go at the boat. A drop elsewhere is no wrong answer.
    if (isLetGo() && isAtBoat && game().deliver(this)) accept();
    Drag::released();
}

void FixTheBoatGame::started() {
    beginGame();
    bringPatches();
    Patch::onFixed.listen(this, &FixTheBoatGame::fixed);
    hammer->onDone.listen(this, [this] { next(scrubbing, scrubber); });
    brush->onRest.listen(this, [this] {
        face->picture = proud;
        arrow->setShown(arrow->isShown() || surface->covered > enoughPaint);
    });
    brush->onTaken.listen(this, [this] {
        face->picture = ticklish;
        if (!surface->covered) help->hurry();
    });
}

/// One for each hole, in any order.
void FixTheBoatGame::bringPatches() {
    // Hole i and patch i get the same shape, and nextMove() relies on that index. The places are
    // swapped afterwards, so that the row does not give away which patch belongs where.
    shuffle(patchPictures);
    for (size_t i = 0; i < holes.size(); i++) {
        patches.push_back(patchRow->child(i));
        patches[i]->get<Sprite>()->picture = holes[i]->get<Sprite>()->picture = patchPictures[i];
    }
    swapPlaces(patches, static_cast<int>(patches.size()));
    // Homes are noted while the row is at its final place; after the shift by 20 they would lie
    // far off to the right.
    for (auto& one : patches) one->get<Drag>()->homePlace = one->position();
    Vec2 home = patchRow->localPosition();
    patchRow->setLocalPosition(home + Vec2{20, 0});
    play(slideSound);
    moveLocal(patchRow, home, 1).then([this] {
        for (auto& one : patches)  // also one that the child has tried out on its way
            if (auto patch = one->get<Drag>(); !patch->isDragged) patch->glideHome();
    });
}

void FixTheBoatGame::fixed(Ref<Object> which) {
    which->setParent(boat);
    boat->play("tap");
    if (++patched < static_cast<int>(patches.size())) return;
    after(1, [this] {
        step = nailing;
        play(sparkleSound);
        hammer->begin(patches);
    });
}

void FixTheBoatGame::next(Step to, Ref<Object> tool) {
    step = to;
    play(sparkleSound);
    tool->show();
    help->hurry();
}

void FixTheBoatGame::scrubbed() {
    if (step != scrubbing) return;
    scrubber->hide();
    next(rinsing, bucket);
}

void FixTheBoatGame::wash() {
    // The bucket calls this again and again while it pours. The exchange leaves an empty list
    // behind, so the fading starts just once.
    for (auto& one : std::exchange(dirt, {})) fade(one, 0, 3);
}

/// The monkey gets its share of the water.
void FixTheBoatGame::showerAt(float x) {
    // Asked all the while the bucket pours, so only an idle monkey may start; otherwise the giggle
    // would begin anew each time.
    if (std::abs(x - monkey->position().x) < 0.7f && monkey->state() == "idle") monkey->play("giggle");
}

void FixTheBoatGame::rinsed() {
    if (step != rinsing) return;
    face->picture = proud;
    bucket->hide();
    step = painting;
    run(bringColours());
}

Routine FixTheBoatGame::bringColours() {
    boat->play("hop");
    co_await seconds(1);
    colourTabs->show();
    for (auto* button : colourTabs->children()) {
        button->show();
        playClick();
        co_await seconds(0.3f);
    }
}

void FixTheBoatGame::setSail() {
    if (step != painting) return;
    // nextMove() has no hint for this step, so the helping hand gets nothing to show until the
    // fishing begins.
    step = sailing;
    brush->hide();
    surface->get<Collider>()->setOn(false);
    play(popSound);
    copyAt(objectTemplate("core/effects/pop"), arrow->position());
    arrow->hide();
    colourTabs->child(0)->get<ColourTab>()->tick->hide();
    colourTabs->hide();
    run(sail());
}

Routine FixTheBoatGame::sail() {
    play(yaySound);
    monkey->play("happy");
    moveBy(beach, {0, -1}, 1.5f);
    for (auto& friendly : beach->allBelow<Figure>())  // up the beach, away from the water
        moveLocal(friendly, friendly->object().localPosition() + Vec2{0, 1.3f}, 0.7f);
    co_await moveBy(swell, {0, 4.3f}, 1.5f);
    stripes->colour = brush->colour;
    mast->show();
    play(slideSound);
    mast->setLocalScale({1, 0.1f});
    scaleTo(mast, 1, 0.7f).ease(Ease::backOut);
    boat->play("float");
    moveBy(swell, {0.8f, 0}, 1.6f).ease(Ease::sineInOut).loops(0, Loop::backAndForth);
    monkey->play("wave");
    play(splashSound);
    for (auto& friendly : beach->allBelow<Figure>()) friendly->get<Animator>()->play("happy");
    co_await moveBy(beach, {-28, 0}, 3.5f).ease(Ease::quadIn);
    beach->hide();
    moveBy(swimmers, {0, 3}, 1).ease(Ease::backOut);
    play(helloSound);
    step = fishing;
    run(catchFish());
}

Routine FixTheBoatGame::catchFish() {
    // With `fishToCome` at 4 there are four rounds of four fish each. deliver() raises `caught` in
    // the same call that hides the thought bubble, so the count is up to date when the waiting
    // ends.
    while (caught < fishToCome) {
        co_await bringFish();
        co_await until([this] { return !thoughtBubble->isShown(); });
        if (caught == fishToCome) {
            play(cheerSound);
            gameOver();
        }
        co_await sendFishAway();
    }
}

Routine FixTheBoatGame::bringFish() {
    std::vector<int> kinds = draw(static_cast<int>(fishes.size()), fishToCome);
    shoal.clear();
    for (int i = 0; i < fishToCome; i++) {
        Vec2 place = fishPlaces.at(i)->position();
        auto fish = copyAt(fishTemplate, place - Vec2{0, depth}, fishPlaces[i]);
        fish->get<Sprite>()->picture = fishes.at(kinds[i]);
        move(fish, place, 2).ease(Ease::backOut);
        shoal.push_back(fish->get<Fish>());
    }
    play(splashSound);
    // As long as the fish take to come up, so that they start waiting at their places and not on
    // the way.
    co_await seconds(2);
    for (auto& fish : shoal) fish->waitHere();
    // Chosen among the fish that came, so the wish can be fulfilled. The bubble is shown last, as
    // it opens the round for nextMove() and for the waiting in catchFish().
    wishedFish = randomOf(shoal);
    wished->picture = wishedFish->get<Sprite>()->picture;
    thoughtBubble->show();
}

bool FixTheBoatGame::deliver(Ref<Fish> fish) {
    if (fish != wishedFish) {
        monkey->play("no");
        play(noSound);
        return false;
    }
    monkey->play("happy");
    play(yaySound);
    thoughtBubble->hide();
    // It must leave the shoal, or sendFishAway() would sink and destroy it with the others.
    std::erase(shoal, fish);
    for (auto& other : shoal) other->letTakeNoMore();
    run(climbIn(fish, rim.at(caught++)));
    return true;
}

/// It leaps behind the boat's rim and looks out from there.
Routine FixTheBoatGame::climbIn(Ref<Object> fish, Ref<Object> seat) {
    co_await moveBy(fish, Vec2{0, 2}, 0.3f);
    fish->setParent(seat);
    // Without its Fish part it cannot be dragged out of the boat again.
    fish->get<Fish>()->remove();
    auto picture = fish->get<Sprite>();
    picture->order = 9;
    scaleTo(fish, 0.75f, 0.4f);
    co_await jump(fish, seat->position() + Vec2{0, 0.85f}, 1.5f, 1, 0.5f);
    play(splashSound);
    punchScale(fish, {0.2f, -0.2f}, 0.4f);
}

Routine FixTheBoatGame::sendFishAway() {
    for (auto& fish : shoal) move(fish, fish->homePlace - Vec2{0, depth}, 2).ease(Ease::quadIn);
    // Matches the two seconds of the sinking; destroyed earlier, the fish would vanish in plain
    // sight.
    co_await seconds(2);
    for (auto& fish : shoal) fish->object().destroy();
}

/// The one farthest from where the bucket hangs: on its way it washes away the others.
Ref<Object> FixTheBoatGame::lastFoam() const {
    // The boat is the answer when no bubble is left, or none lies to the side of the bucket's
    // home. With bubbles 1, 3 and 2 away, the one at 3 is taken.
    Ref<Object> last = boat;
    float farthest = 0;
    for (auto* bubble : bucket->foam->children()) {
        float away = std::abs(bubble->position().x - bucket->homePlace.x);
        if (away <= farthest) continue;
        farthest = away;
        last = bubble;
    }
    return last;
}

HelpingHand::Move FixTheBoatGame::nextMove() {
    // A hole whose reference is empty is passed over, so the hint goes to the first one still
    // open.
    if (step == patching)
        for (size_t i = 0; i < patches.size(); i++)
            if (holes[i]) return {patches[i], holes[i]};
    if (step == nailing) return {hammer};
    if (step == scrubbing) return {scrubber, bare.on(*scrubber->hull, scrubber->foam->children())};
    if (step == rinsing) return {bucket, lastFoam()};
    // The arrow is asked about before the brush, as both can be shown at once. The tabs get a hint
    // only when the last of them has appeared.
    if (step == painting && arrow->isShown()) return {arrow};
    if (step == painting && brush->object().isShown()) return {brush, bare.at(surface->barestPlace())};
    if (step == painting && !colourTabs->children().empty() && colourTabs->children().back()->isActive())
        return {colourTabs->child(0)};
    if (step == fishing && wishedFish && thoughtBubble->isShown()) return {wishedFish, boat};
    return {};
}

std::string FixTheBoatGame::mistakeInScene() const {
    // These counts keep the indexed access in bringPatches(), bringFish() and deliver() in range:
    // `rim`, for example, is read up to `fishToCome` - 1.
    if (!patchRow || patchRow->children().size() != holes.size() || patchPictures.size() < holes.size())
        return "each hole needs a patch and a shape of its own";
    auto catches = static_cast<size_t>(fishToCome);
    return fishes.size() < catches || fishPlaces.size() < catches || rim.size() < catches
               ? "there are too few fish, or places for them"
               : "";
}

}  // namespace fix_the_boat
