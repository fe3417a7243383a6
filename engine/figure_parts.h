#pragma once
#include "engine/skeleton.h"

/// What a joint belongs to for who paints a figure part by part: `head`, `body`, `arms`, `legs` or `tail`; nothing for eyes,
/// mouth and what is held, which keep their own colours.
std::string_view partOf(const Skeleton& skeleton, std::string_view joint);
