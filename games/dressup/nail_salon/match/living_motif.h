#pragma once
#include "engine/animator.h"
#include "engine/audio.h"
#include "engine/figure.h"
#include "engine/particles.h"
#include "engine/sprite.h"
#include "games/dressup/nail_salon/nail.h"

namespace nail_salon {

/// What such a thing does once it is large.
enum class Deed { adorns, feeds, waters, shines, slides, flies };
Deed deedOf(const Picture& thing);

/// What lay on a finished nail, large and alive. The child carries it to whoever lives in this place, and there it does its
/// part: a drop waters a flower, a lolly is eaten, a star brings the night. Let go, it does the rest by itself.
class LivingMotif : public Component {
public:
    COMPONENT(LivingMotif, Component, look, carpet, goal, pot, flower, flowers, rain, night, arch, worn, bite, arrival, growing,
              nightfall, sliding, flying)
    Ref<Sprite> look;
    Ref<Sprite> carpet;  ///< a pattern flies on the paint that it lay on
    Ref<Object> goal;    ///< where it does its part
    Ref<Object> pot;
    Ref<Sprite> flower;
    std::vector<Picture> flowers;  ///< for each place another one
    Ref<Particles> rain;
    std::vector<Ref<Sprite>> night;  ///< all that is seen of it
    Picture arch;                    ///< the whole rainbow
    Ref<Sprite> worn;                ///< copied onto whoever puts it on
    AudioClip bite, arrival, growing, nightfall, sliding, flying;

    /// Until it has done its part for the guest of a place, and for whose nail it was.
    Routine playWith(Ref<Decoration> thing, Ref<Figure> guest, Ref<Figure> owner, int place);
    bool isWaiting() const { return waits; }

    void pressed() override;
    void dragged() override;
    void released() override { isHeld = false; }

private:
    void takeLookOf(const Decoration& thing);
    void prepare(int place);
    Vec2 whereTo() const;
    bool isThere() const;
    void goOn(float time);
    Routine finish();
    void putOn(const Ref<Figure>& who) const;
    Routine slide();

    Ref<Figure> guest, owner;
    Deed deed{};
    Vec2 offset;  ///< to the finger
    float done = 0;
    int bites = 0;
    bool waits = false, isHeld = false, wasHeld = false, isRidden = false;
};

}  // namespace nail_salon
