/*
 * Turns an expression into an animator state and a sound, and falls back to idle when it has been
 * shown often enough. playExpression looks both up in the table and enter() starts them; frame()
 * then watches the animator and decides whether to enter again.
 */
#include "games/vehicles/car_dash/expressions.h"

#include <array>

#include "core/sound_manager/sound_manager.h"

namespace car_dash {

namespace {

struct Look {
    std::vector<std::string> states;  ///< one of them is shown
    std::string sound;                ///< one that begins with a dash comes in the driver's own voice
};
/// In the order of the expressions.
const std::array<Look, 14> looks{{
    {{"drive_wave", "drive_clap"}, "-hello"},
    {{"drive"}, ""},
    {{"drive_yawn"}, "-yawn"},
    {{"drive_whistle"}, "driver-whistles"},
    {{"drive_look_back"}, "-surprised"},
    {{"drive_giggle", "drive_happy", "drive_clap"}, "-laugh"},
    {{"drive_hit", "drive_no"}, "boing"},
    {{"drive_peer_down", "drive_scared"}, "-scared"},
    {{"drive_scared", "drive_shiver"}, "-scared"},
    {{"drive_rattled", "drive_shiver"}, "driver-rattles"},
    {{"drive_wipe"}, "-yum"},
    {{"drive_thrilled", "drive_happy"}, "-happy"},
    {{"drive_sneeze"}, "sneeze"},
    {{"drive_brake"}, "car-brake"},
}};
const Look& lookOf(Expression expression) { return looks.at(static_cast<size_t>(expression)); }

}  // namespace

void DriverMood::playExpression(Expression expression, int loops) {
    if (expression == currentExpression) return;
    // Must come before the expression changes, because sound() goes by the current one and would
    // otherwise halt the wrong clip.
    hush();
    animator->speed = 1;
    currentExpression = expression;
    totalLoops = loops;
    currentLoop = 0;
    state = randomOf(lookOf(expression).states);
    enter();
}

void DriverMood::enter() {
    currentLoop++;
    animator->play(state);
    if (auto said = sound(); !said.empty()) play(AudioClip(said), {.overlaps = true});
}

void DriverMood::frame() {
    if (currentExpression == Expression::idle) return;
    if (animator->state() == state && animator->progress() < 1) return;
    // enter() has already counted the round now ending. With two loops, 1 < 2 enters once more,
    // and 2 < 2 leads to idle.
    if (currentLoop < totalLoops)
        enter();
    else
        playExpression(Expression::idle);
}

void DriverMood::hush() const {
    if (auto said = sound(); !said.empty()) ::hush(AudioClip(said));
}

std::string DriverMood::sound() const {
    auto& name = lookOf(currentExpression).sound;
    return name.starts_with('-') ? voice + name : name;
}

}  // namespace car_dash
