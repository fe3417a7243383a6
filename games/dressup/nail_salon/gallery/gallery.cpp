#include "games/dressup/nail_salon/gallery/gallery.h"

#include "core/game_manager/game_manager.h"
#include "core/pictures/gallery.h"
#include "core/sound_manager/sound_manager.h"

namespace nail_salon {

void Gallery::started() {
    beginGame();
    PictureGallery::instance->show();
}

void Gallery::leave() {
    playClick();
    GameManager::instance->goToScene("ZadEvezUraveMatchMenu");
}

}  // namespace nail_salon
