#pragma once
#include <gtest/gtest.h>

#include "engine/camera.h"
#include "engine/collider.h"
#include "engine/interface/button.h"
#include "engine/play.h"

/// Carries something that stays where it is let go behind each button of the interface in view. Nothing gets lost there, and no
/// hand that points at it leads a child onto the button.
void expectNothingStaysBehindButtons(Play& game, const Ref<Collider>& thing, float untilRest = 1);
