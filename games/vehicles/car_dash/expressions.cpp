#include "games/vehicles/car_dash/expressions.h"

#include <array>

#include "core/sound_manager/sound_manager.h"

namespace car_dash {

namespace {

struct Look {
    const char* state;
    const char* sound;  ///< one that begins with a dash comes in the driver's own voice
};
/// In the order of the expressions.
constexpr std::array<Look, 14> looks{{
    {"drive_wave", "-hello"},
    {"drive", ""},
    {"drive_yawn", "-yawn"},
    {"drive_whistle", "driver-whistles"},
    {"drive_look_back", "-surprised"},
    {"drive_giggle", "-laugh"},
    {"drive_hit", "boing"},
    {"drive_peer_down", "-scared"},
    {"drive_scared", "-scared"},
    {"drive_rattled", "driver-rattles"},
    {"drive_wipe", "-yum"},
    {"drive_thrilled", "-happy"},
    {"drive_sneeze", "sneeze"},
    {"drive_brake", "car-brake"},
}};
const Look& lookOf(EExpressions expression) { return looks.at(static_cast<size_t>(expression)); }

}  // namespace

void ExpressionHandler::PlayExpression(EExpressions expression, int loops) {
    if (expression == CurrentExpression) return;
    hush();
    animator->speed = 1;
    CurrentExpression = expression;
    totalLoops = loops;
    currLoop = 0;
    enter();
}

void ExpressionHandler::enter() {
    currLoop++;
    animator->play(lookOf(CurrentExpression).state);
    if (auto said = sound(); !said.empty()) play(AudioClip(said), {.overlaps = true});
}

void ExpressionHandler::frame() {
    if (CurrentExpression == EExpressions::IDLE) return;
    if (animator->state() == lookOf(CurrentExpression).state && animator->progress() < 1) return;
    if (currLoop < totalLoops)
        enter();
    else
        PlayExpression(EExpressions::IDLE);
}

void ExpressionHandler::hush() const {
    if (auto said = sound(); !said.empty()) ::hush(AudioClip(said));
}

std::string ExpressionHandler::sound() const {
    std::string name = lookOf(CurrentExpression).sound;
    return name.starts_with('-') ? voice + name : name;
}

}  // namespace car_dash
