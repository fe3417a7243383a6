/*
 * Puts a copy of the template named after a postcard's picture under the same parent, and lets its
 * figures play "happy".
 */
#include "core/pictures/living_postcard.h"

#include "engine/animator.h"
#include "engine/figure.h"

Ref<Object> bringToLife(const Ref<Sprite>& postcard) {
    std::string name = postcard->picture.name();
    // "postcard:beach" leads to "postcards/beach"; without a colon, `npos + 1` is 0 and the whole
    // name is used.
    auto living = copy(objectTemplate("postcards/" + name.substr(name.find(':') + 1)), postcard->object().parent());
    for (auto& figure : living->allBelow<Figure>()) figure->get<Animator>()->play("happy");
    return living;
}
