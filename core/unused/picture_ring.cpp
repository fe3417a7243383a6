/*
 * Makes a copy of the template for each picture, numbers it from 0 and turns it to its share of
 * the circle.
 */
#include "core/unused/picture_ring.h"

#include "engine/game.h"
#include "engine/text.h"

void PictureRing::started() {
    int count = static_cast<int>(pictures.size());
    for (int i = 0; i < count; i++) {
        auto item = copy(imageTemplate, this);
        Object* image = item->children().at(0);
        image->get<Sprite>()->picture = pictures[i];
        image->children().at(0)->get<Text>()->text = std::to_string(i);
        // Eight pictures stand 45 degrees apart, from -360 to -45.
        item->setLocalTurn(static_cast<float>(-360 + i * (360 / count)));
        item->show();
    }
}
