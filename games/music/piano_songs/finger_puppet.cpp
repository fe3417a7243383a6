#include "games/music/piano_songs/finger_puppet.h"

#include "engine/sprite.h"

namespace piano_songs {

void KeyPuppet::put(const char* part, const Picture& picture) { object().child(part)->get<Sprite>()->picture = picture; }

void KeyPuppet::dress(const PuppetCostume& costume, int key) {
    put("Body", costume.body);
    put("Hem", costume.hem);
    for (auto part : {"LeftEar", "RightEar"}) put(part, costume.ear);
    for (auto part : {"LeftHorn", "RightHorn"}) put(part, costume.horn);
    for (auto part : {"LeftEye", "RightEye"}) put(part, costume.eye);
    put("Comb", costume.comb);
    put("Bow", costume.bows.at(key));
    put("HeadBow", costume.headBows.at(key));
    put("Face/Mouth", costume.mouth);
    put("Face/Song", costume.singing.at(key % costume.singing.size()));
    object().child("LeftEar")->setLocalPosition(costume.earPlace);
    object().child("RightEar")->setLocalPosition({-costume.earPlace.x, costume.earPlace.y});
    bool hasEyesOnTop = static_cast<bool>(costume.eye);
    object().child("Face/Eyes")->setLocalPosition({0, hasEyesOnTop ? 0.8f : 0.1f});
    object().child("HeadBow")->setLocalPosition({0.63f, hasEyesOnTop ? 2.048f : 2.301f});
}

void KeyPuppet::rest() { get<Animator>()->play("idle"); }

Routine KeyPuppet::song() {
    get<Animator>()->playAnew("sing");
    setSinging(true);
    co_await seconds(0.5f);
    setSinging(false);
}

void KeyPuppet::setSinging(bool sings) {
    object().child("Face/Mouth")->setShown(!sings);
    object().child("Face/Song")->setShown(sings);
}

}  // namespace piano_songs
