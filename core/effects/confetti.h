#pragma once

/// Lets the confetti over the view fade, so that it does not cover what comes next.
void endConfetti();
