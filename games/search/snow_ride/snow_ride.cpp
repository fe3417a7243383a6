#include "games/search/snow_ride/snow_ride.h"

#include "core/helpers/draw.h"
#include "core/sound_manager/sound_manager.h"
#include "engine/palette.h"

namespace snow_ride {

namespace {
constexpr int toysInBall = 3;

/// It has come with its panel: now it can be carried, and returns to here.
void settle(const Ref<Object>& thing) {
    auto drag = thing->get<Drag>();
    drag->homePlace = drag->position();
    thing->get<Collider>()->setOn(true);
}
}  // namespace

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

void Toy::released() {
    if (isLetGo()) {
        Picture picture = get<Sprite>()->picture;
        auto fits = [&](auto& one) { return !one.isFilled && one.toyPicture == picture; };
        if (auto hollow = firstUnder<Hollow>(fits, {1, 1})) {
            accept();
            hollow->afterMatched();
            hide();
        }
    }
    Drag::released();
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
    after(0.5f, &WarmGarment::spriteChange);
}

void WarmGarment::spriteChange() {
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
    spawnObjects();
    run(sceneTransition());
    Patch::onFixed.listen(this, [this](Ref<Object> patch) { patched(patch); });
    hammer->onDone.listen(this, [this] { nailed(); });
    brush->onTaken.listen(this, [this] { help->hurry(); });
    brush->onRest.listen(this, [this] {
        if (colourSprite->covered > 0 && std::ranges::find(used, brush->colour) == used.end()) used.push_back(brush->colour);
        if (step != painting || arrow->isShown() || colourSprite->covered < enoughPaint) return;
        slider->animator->play("drive_happy");
        arrow->show();
    });
    Drag::onHeld.listen(this, [this](Ref<Object>) { play(tap); });
    Drag::onRefused.listen(this, [this](Ref<Object>) {
        play(wrong);
        slider->animator->play("drive_no");
    });
}

/// Each snowball waits for three toys.
void SnowRideGame::spawnObjects() {
    auto kinds = draw(static_cast<int>(toyPrefab.size()), static_cast<int>(snowBall.size()) * toysInBall);
    for (size_t i = 0; i < kinds.size(); i++)
        snowBall[i / toysInBall]->hollows.at(i % toysInBall)->await(toyPrefab.at(kinds[i]), shadowTemplates.at(kinds[i]));
    shuffle(patchPictures);
    for (size_t i = 0; i < dropObj.size(); i++)  // the holes are what stops the sledge
        dragObj.at(i)->get<Sprite>()->picture = dropObj[i]->get<Sprite>()->picture = patchPictures.at(i);
    shuffle(garments);
    for (size_t i = 0; i < garments.size(); i++) garments[i]->setPosition(snowBall.at(i)->position() - Vec2{0, 0.8f});
}

void SpeedButton::pressed() {
    Button::pressed();
    play(AudioClip("slide-in"), {.overlaps = true});
    slider->sliderMove(true);
}

/// The sledge comes down the hill and finds a broken slide.
Routine SnowRideGame::sceneTransition() {
    float from = slider->position().x, to = startPlace->position().x;
    slider->place(from);
    play(sceneSound, {.delay = 0.35f});
    co_await seconds(0.2f);
    slider->animator->play("drive_happy");
    co_await number(from, to, 1.5f, [this](float x) { slider->place(x); }).ease(Ease::sineInOut);
    slider->animator->play("drive_scared");
    play(bumpSound);
    co_await seconds(0.6f);
    story->show();
    slider->animator->play("drive_sad");
    co_await seconds(1.1f);
    co_await cam->zoomIn();
    story->hide();
    placeAssigning();
}

void SnowRideGame::placeAssigning() {
    swapPlaces(dragObj, static_cast<int>(dragObj.size()));
    for (auto& patch : dragObj) patch->get<Collider>()->setOn(false);
    slideIn(box).then([this] {
        for (auto& patch : dragObj) settle(patch);
        step = patching;
    });
}

void SnowRideGame::patched(Ref<Object> patch) {
    patch->setParent(patchParent);
    if (++droppedPatchCount < static_cast<int>(dragObj.size())) return;
    slider->animator->play("drive_reaction_2");
    hammerActivated();
}

void SnowRideGame::hammerActivated() {
    step = nailing;
    play(happy);
    fillProgressBar();
    slideIn(box, false);
    hammer->begin(dragObj);
    help->hurry();
}

void SnowRideGame::nailed() {
    step = painting;
    slider->animator->play("drive_reaction_2");
    play(wow);
    fillProgressBar();
    fillProgressBar();
    slideIn(colourButtonParent);
    help->hurry();
}

/// Its paint runs ahead along the whole course.
void SnowRideGame::nextButtonFunction() {
    if (step != painting) return;
    step = riding;
    play(arrowTap);
    play(wow);
    slider->animator->play("drive_reaction_2");
    arrow->hide();
    brush->hide();
    colourButtonParent->child(0)->get<ColourTab>()->tick->hide();
    fillProgressBar();
    auto course = slider->course;
    course->paints = used;
    number(course->trackFrom, puzzlePoint.back()->position().x + 30, 5, [course](float x) {
        course->painted = x;
    }).ease(Ease::quadIn);
    slideIn(colourButtonParent, false);
    run(setOff());
}

Routine SnowRideGame::setOff() {
    co_await seconds(0.5f);
    co_await cam->zoomOut();
    rideOn();
}

// ---- The ride

Tween SnowRideGame::slideIn(Ref<Object> panel, bool isIn) {
    play(swipeIn);
    panel->show();
    return moveLocal(panel, {0, isIn ? 0.f : -5.f}, 0.5f);
}

void SnowRideGame::fillProgressBar() {
    fillAmount += 1 / 6.f;
    auto bar = fillBar;
    number(bar->fill, std::min(1.f, fillAmount), 0.5f, [bar](float to) { bar->fill = to; });
}

void SnowRideGame::rideOn() {
    step = riding;
    isArrow = true;
    slideIn(speedButton);
    help->hurry();
}

void SnowRideGame::frame() {
    float first = puzzlePoint.front()->position().x, last = puzzlePoint.back()->position().x;
    night->colour.a = std::clamp((slider->position().x - first) / (last - first), 0.f, 1.f);
    for (auto& one : dusk) one->colour = mix(Colour{}, ::colour("lilac-mid"), night->colour.a * 0.75f);
}

void SnowRideGame::spawnToyObject() {
    step = playing;
    slideIn(speedButton, false);
    cam->showStop(3.8f, 1);
    play(bumpSound);
    punchScale(snowBall.at(stopPoint), {-0.1f, 0.1f}, 0.5f);
    toys.clear();
    shuffle(toySpawnPlaces);
    for (int i = 0; i < toysInBall; i++) {
        auto toy = copy(toyTemplate, toySpawnPlaces.at(i));
        toy->get<Sprite>()->picture = snowBall[stopPoint]->hollows[i]->toyPicture;
        toy->get<Collider>()->setOn(false);
        toys.push_back(toy->get<Toy>());
    }
    slideIn(lowerBar);
    after(0.6f, [this] {  // when the view rests, too
        for (auto& toy : toys) settle(toy);
    });
    help->hurry();
}

void SnowRideGame::toyPlaced() {
    if (++toyDroppedCount % toysInBall) return;
    play(happy);
    slider->animator->play("drive_happy");
    run(barGoDown());
}

Routine SnowRideGame::barGoDown() {
    step = riding;
    play(snowDrop);
    slideIn(lowerBar, false);
    auto ball = snowBall.at(stopPoint);
    auto cloth = garments.at(stopPoint);
    cloth->show();
    co_await ball->rollAway(slider->course);
    ball->joinSnowman(snowman.at(stopPoint++));
    fillProgressBar();
}

void SnowRideGame::onEndStop() {
    step = done;
    play(endPoint);
    slideIn(speedButton, false);
    run(end());
}

Routine SnowRideGame::end() {
    cam->showStop(5, 2.6f);
    co_await seconds(2);
    play(yaaa);
    copyAt(objectTemplate("core/effects/confetti"), cam->position() + Vec2{0, 5.4f});
    slider->animator->play("drive_dance");
    co_await seconds(4);
    endCircle->setPosition(slider->position() + Vec2{0, 1.2f});
    gameOver();
}

HelpingHand::Move SnowRideGame::nextMove() {
    switch (step) {
        case patching:
            for (size_t i = 0; i < dragObj.size(); i++)
                if (dropObj[i]) return {dragObj[i], dropObj[i]};
            return {};
        case nailing:
            return {hammer};
        case painting:
            if (arrow->isShown()) return {arrow};
            if (brush->object().isShown()) return {brush, bare.at(colourSprite->barestPlace())};
            return {colourButtonParent->child(0)};
        case riding:
            if (isArrow && !slider->isMove) return {speedButton->child(0)};
            return {};
        case playing:
            for (auto& toy : toys)
                for (auto& hollow : snowBall.at(stopPoint)->hollows)
                    if (!toy->isDropped && hollow->toyPicture == toy->get<Sprite>()->picture) return {toy, hollow};
            return {};
        default:
            return {};
    }
}

}  // namespace snow_ride
