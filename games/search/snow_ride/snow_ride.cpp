#include "games/search/snow_ride/snow_ride.h"

#include "core/helpers/draw.h"
#include "core/helpers/small_hands.h"
#include "core/sound_manager/sound_manager.h"
#include "engine/figure.h"
#include "engine/palette.h"

namespace snow_ride {

constexpr int toysInBall = 3;

// ---- Snowballs and toys

void Hollow::await(const Picture& toy, const Picture& shadow) {
    toyPicture = toy;
    get<Sprite>()->picture = shadow;
}

void Hollow::afterMatched() {
    isFilled = true;
    get<Sprite>()->picture = toyPicture;
    dropComplete();
    game().toyPlaced();
}

bool Toy::fits(const Hollow& hollow) const { return !hollow.isFilled && hollow.toyPicture == get<Sprite>()->picture; }

void Toy::placed(Ref<Hollow> hollow) {
    hollow->afterMatched();
    hide();
}

void SnowBall::answer() {
    play(laugh);
    punchScale(this, {0.08f, -0.08f}, 0.4f);
}

Routine SnowBall::rollAway(Ref<Course> course) {
    face->picture = awake;
    play(laugh, {.overlaps = true});
    co_await jump(this, position(), 0.8f, 2, 0.7f);
    play(rollSound);
    get<Collider>()->setOn(false);
    float from = position().x, above = position().y - course->height(from);
    constexpr float far = 16;
    auto roll = [this, course, from, above](float way) {
        float x = from + way;
        object().setPosition({x, course->height(x) + above});
        object().setTurn(-way / above * 57.29578f);
    };
    co_await number(0, far, 1.7f, roll).ease(Ease::quadIn);
}

void SnowBall::joinSnowman(Ref<Object> place) {
    object().setPosition(place->position());
    object().setTurn(0);
    object().setLocalScale(place->localScale());
    get<Collider>()->setOn(true);
}

// ---- Warm clothes

void WarmGarment::started() {
    get<Sprite>()->picture = randomOf(pictures);
    after(0.5f, &WarmGarment::putOn);
}

void WarmGarment::putOn() {
    play(game().jumpSound);
    auto worn = wornThere;
    get<Sprite>()->order = 500;
    scaleTo(this, worn->object().scale(), 1.2f);
    jump(this, worn->position(), 2.5f, 1, 1.2f).then([this, worn] {
        worn->picture = get<Sprite>()->picture;
        worn->show();
        hide();
        game().rideOn();
    });
}

// ---- The repair

void SnowRideGame::started() {
    beginGame();
    deal();
    run(comeDownhill());
    Patch::onFixed.listen(this, [this](Ref<Object> patch) { patched(patch); });
    hammer->onDone.listen(this, [this] { nailed(); });
    brush->onTaken.listen(this, [this] {
        help->hurry();
        if (step != painting) brush->hide();  // the colours are on their way out
    });
    brush->onRest.listen(this, [this] {
        if (surface->covered > 0 && std::ranges::find(used, brush->colour) == used.end()) used.push_back(brush->colour);
        if (step != painting || arrow->isShown() || surface->covered < enoughPaint) return;
        sledge->animator->play("drive_happy");
        arrow->show();
    });
    Drag::onHeld.listen(this, [this](Ref<Object>) { play(takeSound); });
    Drag::onRefused.listen(this, [this](Ref<Object>) { sledge->animator->play("drive_no"); });
}

/// Each snowball waits for three toys.
void SnowRideGame::deal() {
    auto kinds = draw(static_cast<int>(toyPictures.size()), static_cast<int>(snowBalls.size()) * toysInBall);
    for (size_t i = 0; i < kinds.size(); i++)
        snowBalls[i / toysInBall]->hollows.at(i % toysInBall)->await(toyPictures.at(kinds[i]), hollowPictures.at(kinds[i]));
    shuffle(patchPictures);
    for (size_t i = 0; i < holes.size(); i++)  // the holes are what stops the sledge
        patches.at(i)->get<Sprite>()->picture = holes[i]->get<Sprite>()->picture = patchPictures.at(i);
    shuffle(garments);
    for (size_t i = 0; i < garments.size(); i++) garments[i]->setPosition(snowBalls.at(i)->position() - Vec2{0, 0.8f});
}

void SpeedButton::pressed() {
    Button::pressed();
    play(AudioClip("slide-in"), {.overlaps = true});
    isHeld = true;
}

void SpeedButton::frame() { sledge->isPushed = isHeld || isFingerOn(*get<Collider>()); }

/// The sledge comes down the hill and finds a broken slide.
Routine SnowRideGame::comeDownhill() {
    float from = sledge->position().x, to = startPlace->position().x;
    sledge->place(from);
    play(downhillSound, {.delay = 0.35f});
    co_await seconds(0.2f);
    sledge->animator->play("drive_happy");
    co_await number(from, to, 1.5f, [this](float x) { sledge->place(x); }).ease(Ease::sineInOut);
    sledge->animator->play("drive_scared");
    play(bumpSound);
    co_await seconds(0.6f);
    story->show();
    sledge->animator->play("drive_sad");
    co_await seconds(1.1f);
    co_await camera->zoomIn();
    story->hide();
    offerPatches();
}

void SnowRideGame::offerPatches() {
    swapPlaces(patches, static_cast<int>(patches.size()));
    for (auto& patch : patches) patch->get<Collider>()->setOn(false);
    slideIn(patchBox).then([this] {
        for (auto& patch : patches) patch->get<Drag>()->waitHere();
        step = patching;
    });
}

void SnowRideGame::patched(Ref<Object> patch) {
    patch->setParent(slide);
    if (++patchedHoles < static_cast<int>(patches.size())) return;
    sledge->animator->play("drive_clap");
    offerHammer();
}

void SnowRideGame::offerHammer() {
    step = nailing;
    play(happySound);
    addProgress();
    slideIn(patchBox, false);
    hammer->begin(patches);
    help->hurry();
}

void SnowRideGame::nailed() {
    step = painting;
    sledge->animator->play("drive_clap");
    play(wowSound);
    addProgress();
    addProgress();
    slideIn(colourTabs);
    help->hurry();
}

/// Its paint runs ahead along the whole course.
void SnowRideGame::paintTrack() {
    if (step != painting) return;
    step = riding;
    play(arrowSound);
    play(wowSound);
    sledge->animator->play("drive_clap");
    arrow->hide();
    brush->hide();
    colourTabs->child(0)->get<ColourTab>()->tick->hide();
    addProgress();
    auto course = sledge->course;
    course->paints = used;
    number(course->trackFrom, stops.back()->position().x + 30, 5, [course](float x) { course->painted = x; }).ease(Ease::quadIn);
    slideIn(colourTabs, false);
    run(setOff());
}

Routine SnowRideGame::setOff() {
    co_await seconds(0.5f);
    co_await camera->zoomOut();
    rideOn();
}

// ---- The ride

Tween SnowRideGame::slideIn(Ref<Object> panel, bool isIn) {
    play(panelSound);
    panel->show();
    return moveLocal(panel, {0, isIn ? 0.f : -5.f}, 0.5f);
}

void SnowRideGame::addProgress() {
    progressShare += 1 / 6.f;
    auto bar = progress;
    number(bar->fill, std::min(1.f, progressShare), 0.5f, [bar](float to) { bar->fill = to; });
}

void SnowRideGame::rideOn() {
    step = riding;
    canRide = true;
    slideIn(speedButton);
    help->hurry();
}

void SnowRideGame::frame() {
    float first = stops.front()->position().x, last = stops.back()->position().x;
    night->colour.a = std::clamp((sledge->position().x - first) / (last - first), 0.f, 1.f);
    for (auto& one : dusk) one->colour = mix(Colour{}, ::colour("lilac-mid"), night->colour.a * 0.75f);
}

void SnowRideGame::stopAt(const Object& place) {
    canRide = false;
    slideIn(speedButton, false).then([this] { speedButton->hide(); });  // a thumb that stays there pushes no more
    if (stops.back() == &place)
        run(end());
    else
        after(0.2f, &SnowRideGame::playWithBall);
}

void SnowRideGame::playWithBall() {
    step = playing;
    camera->showStop(3.8f, 1);
    play(bumpSound);
    punchScale(snowBalls.at(ballsPassed), {-0.1f, 0.1f}, 0.5f);
    toys.clear();
    shuffle(toyPlaces);
    for (int i = 0; i < toysInBall; i++) {
        auto toy = copy(toyTemplate, toyPlaces.at(i));
        toy->get<Sprite>()->picture = snowBalls[ballsPassed]->hollows[i]->toyPicture;
        toy->get<Collider>()->setOn(false);
        toys.push_back(toy->get<Toy>());
    }
    slideIn(toyBar);
    after(0.6f, [this] {  // when the view rests, too
        for (auto& toy : toys) toy->waitHere();
    });
    help->hurry();
}

void SnowRideGame::toyPlaced() {
    if (++toysPlaced % toysInBall) return;
    play(happySound);
    sledge->animator->play("drive_happy");
    run(rollOn());
}

Routine SnowRideGame::rollOn() {
    step = riding;
    play(rollSound);
    slideIn(toyBar, false);
    auto ball = snowBalls.at(ballsPassed);
    auto cloth = garments.at(ballsPassed);
    cloth->show();
    copyAt(objectTemplate("core/effects/success"), cloth->position());
    co_await ball->rollAway(sledge->course);
    ball->joinSnowman(snowman.at(ballsPassed++));
    addProgress();
}

Routine SnowRideGame::end() {
    step = done;
    play(endSound);
    camera->showStop(5, 2.6f);
    co_await seconds(2);
    play(cheerSound);
    sledge->animator->play("drive_dance");
    endCircle->setPosition(sledge->animator->get<Figure>()->point("mouth"));
    gameOver(seconds(4));
    for (auto& fan : findAll<Spectator>()) fan->get<Animator>()->play("dance");
}

HelpingHand::Move SnowRideGame::nextMove() {
    switch (step) {
        case patching:
            for (size_t i = 0; i < patches.size(); i++)
                if (holes[i]) return {patches[i], holes[i]};
            return {};
        case nailing:
            return {hammer};
        case painting:
            if (arrow->isShown()) return {arrow};
            if (brush->object().isShown()) return {brush, bare.at(surface->barestPlace())};
            return {colourTabs->child(0)};
        case riding:
            if (canRide && !sledge->isPushed) return {speedButton->child(0)};
            return {};
        case playing:
            for (auto& toy : toys)
                if (!toy->isDropped) return {toy, toy->ownPlace()};
            return {};
        default:
            return {};
    }
}

}  // namespace snow_ride
