/*
 * Turns the first child into another figure and fits it into the scaled room.
 */
#include "games/matching/fish_or_alien.h"

#include "core/helpers/centred.h"

void FishOrAlien::become(const FigureName& who) {
    Ref<Object> look = object().child(0);
    look->get<Figure>()->become(who.puppet->name());
    fitInto(room * object().scale(), look, position());
}
