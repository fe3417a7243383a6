/*
 * Turns a wheel of garages until the child has settled on a car, then hands this car on and makes
 * its engine sounds. A garage gets its place on the wheel only when turnTo() brings it up, so
 * their number is not bound to the angle between them. `isReady` is the lock against a second
 * turn: it is off while the wheel moves, and play() and skip() turn it off as well.
 */
#include "games/vehicles/garages.h"

#include "core/sound_manager/sound_manager.h"

void Garages::started() {
    markPlace(0);
    engine = randomOf(engineSounds);
    // A draw of 0 means the garage that is selected already, for which openGarage() would do
    // nothing. This case therefore goes on to the branch below, which opens the row if needed.
    if (int first = opensAnywhere ? randomInt(0, static_cast<int>(garages.size())) : 0)
        openGarage(first);
    else if (opensInMiddle)
        garages.at(0)->open();
}

void Garages::openGarage(int garageId) {
    if (!isReady || garageId == selectedGarageId) return;
    isReady = false;
    markPlace(garageId);
    run(turnTo(garageId));
}

void Garages::markPlace(int garageId) {
    auto& places = garageButtons->children();
    for (int i = 0; i < static_cast<int>(places.size()); i++) scaleTo(places[i], i == garageId ? 1.1f : 0.85f, 0.3f);
}

/// The next garage comes up from the right while the last one goes down.
Routine Garages::turnTo(int garageId) {
    constexpr float apart = 42, swing = 4;
    auto former = garages.at(selectedGarageId), next = garages.at(garageId);
    former->isResting = next->isResting = false;
    // The wheel's own turn is taken off, so that the garage starts 42 to the right of the top:
    // with the wheel at 42 its local angle is -84. The swing of 4 back and 46 forth adds up to 42
    // and brings it upright.
    float angle = -apart - object().turn(), radius = -position().y;
    next->object().setLocalPosition(turned({0, radius}, angle));
    next->object().setLocalTurn(angle);
    next->show();
    auto view = environment.at(garageId), formerView = environment.at(selectedGarageId);
    view->show();
    view->colour.a = 0;
    fade(view, 1, 1);
    // Gone after 1.2 seconds, just when the two turns below are over and it is hidden.
    fade(formerView, 0, 1).after(0.2f);
    co_await turnBy(this, -swing, 0.2f);
    co_await turnBy(this, apart + swing, 1).ease(Ease::sineInOut);
    former->hide();
    formerView->hide();
    selectedGarageId = garageId;
    former->isResting = next->isResting = true;
    if (opensInMiddle) next->open();
    isReady = true;
}

void Garages::play() {
    isReady = false;
    selectedCar = garages.at(selectedGarageId)->chosen()->get<DecoratedCar>();
    garageButtons->hide();
    onPlay();
}

void Garages::startEngine() {
    ::play(randomOf(startSounds));
    after(1, [this] { ::play(engine, {.loops = true}); });
    after(2, &Garages::honk);
}

void Garages::honk() { ::play(randomOf(hornSounds), {.overlaps = true}); }

void Garages::skip(int carId, int garageId) {
    isReady = false;
    selectedGarageId = garageId;
    for (int i = 0; i < static_cast<int>(environment.size()); i++) {
        // A fade that started() has set off through openGarage() may still run, and would go on
        // changing the alpha set here.
        motion::stopAll(environment[i]);
        environment[i]->colour.a = 1;
        environment[i]->object().setShown(i == garageId);
    }
    for (auto& car : allCars())
        if (car->get<DecoratedCar>()->carId == carId) selectedCar = car->get<DecoratedCar>();
    // Taken out first, or hide() would make the car vanish together with the garages.
    selectedCar->object().setParent(nullptr);
    garageButtons->hide();
    hide();
}

std::vector<Ref<Object>> Garages::allCars() const {
    std::vector<Ref<Object>> all;
    for (auto& garage : garages) all.insert(all.end(), garage->cars.begin(), garage->cars.end());
    return all;
}

void Garages::letOthersGo() const {
    for (auto& garage : garages) garage->tables->destroy();
}

std::string Garages::mistakeInScene() const {
    return !environment.empty() && garages.size() != environment.size() ? "each garage needs an environment" : "";
}
