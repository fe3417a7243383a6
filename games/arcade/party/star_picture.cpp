#include "games/arcade/party/star_picture.h"

#include "core/sound_manager/sound_manager.h"
#include "core/sound_manager/sparing.h"
#include "engine/animator.h"

namespace {
constexpr float bright = 0.75f;
}

void StarPicture::show(const Picture& picture) {
    look->picture = picture;
    look->colour.a = faint;
}

void StarPicture::add(Vec2 from) {
    if (isWhole()) return;
    auto one = copyAt(star, from, this);
    moveLocal(one, places[stars.size()], 0.5f).ease(Ease::sineInOut);
    stars.push_back(one);
    playApart(AudioClip("star"), 0.3f);
    fade(look, faint + std::max(0.f, bright - faint) * static_cast<float>(stars.size()) / static_cast<float>(places.size()),
         0.7f);
    if (isWhole()) after(0.5f, &StarPicture::wake);
}

void StarPicture::wake() {
    play(AudioClip("wand"), {.overlaps = true});
    fade(look, 1, 0.3f);
    get<Animator>()->play("hop");
}

void StarPicture::clear() {
    for (auto& one : std::exchange(stars, {})) one->destroy();
    look->colour.a = 0;
}
