#include "core/smileys/price_tag.h"

void PriceTag::showPrice(int price) {
    for (int i = static_cast<int>(object().children().size()); i < price; i++) copy(object().child(0), this);
    for (int i = 0; i < static_cast<int>(object().children().size()); i++) object().child(i)->setShown(i < price);
}
