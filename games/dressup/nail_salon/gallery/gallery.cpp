#include "games/dressup/nail_salon/gallery/gallery.h"

#include "core/game_manager/game_manager.h"
#include "core/pictures/gallery.h"
#include "core/sound_manager/sound_manager.h"

namespace nail_salon {

void Gallery::started() {
    beginGame();
    GalleryNormal::instance->Show();
}

void Gallery::BackButtonClick() {
    SoundManager::instance->PlayButtonSound(0);
    GameManager::instance->LoadScene("ZadEvezUraveMatchMenu", false);
}

}  // namespace nail_salon
