#include "games/dressup/nail_salon/choices.h"

namespace nail_salon {

void Choices::offer(const std::vector<Picture>& pictures, const std::function<void(int)>& choose) {
    for (int i = 0; i < static_cast<int>(pictures.size()); i++) {
        auto one = copy(button, this);
        one->child("View/Thing")->get<Sprite>()->picture = pictures[i];
        one->get<Button>()->onTap.add(this, [choose, i] { choose(i); });
    }
}

void Choices::mark(int index) {
    auto& buttons = object().children();
    for (int i = 0; i < static_cast<int>(buttons.size()); i++) buttons[i]->child("Chosen")->setShown(i == index);
}

}  // namespace nail_salon
