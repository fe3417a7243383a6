#pragma once
#include "engine/object.h"

/// The template that a thing is a copy of, also by way of other copies; none for what a scene has written itself.
Ref<Object> originalOf(const Object& copy);
/// Its name, which means the same whenever the app runs: `town/food/apple` for the template of a file, `town/fair/fair:Ticket`
/// for another one in that file. Empty if there is none, or if a twin has the same name.
std::string originalName(const Object& copy);
/// The same for the template itself.
std::string templateName(const Object& original);
/// The template of such a name, or none.
Ref<Object> originalNamed(const std::string& name);

// For those who copy.
void noteOriginal(Object& copy, const Object& original);
void forgetOriginal(const Object& copy);
