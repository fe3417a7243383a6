#pragma once

/// Something has opened over the scene or closed there: for half a second, and a little longer under a finger that goes on
/// tapping, a quick tap goes nowhere, since it was meant for what lay there before. A finger that stays is felt after that, so
/// whatever is carried or painted is not lost.
void passOverQuickTaps();
bool areQuickTapsPassedOver();
