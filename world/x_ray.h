#pragma once
#include "engine/picture.h"
#include "world/movable.h"

/// Shows the insides of things: of people their bones, of bags what they hide. Derive from it to say what it looks at.
class XRay : public Component {
public:
    COMPONENT(XRay, Component, bones, hum, pupils)
    Ref<Object> bones;  ///< of everybody
    AudioClip hum = "sparkle";
    std::vector<Ref<Object>> pupils;  ///< follow what it sees
    void started() override;

protected:
    /// What it sees of the thing, below itself and where the thing is. An object `Inside` in it is shown.
    Ref<Object> lookThrough(Movable& thing);
    void lookTowards(Vec2 way);

private:
    struct Seen {
        Picture picture, through;
    };
    Picture through(const Picture& picture);
    std::vector<Seen> known;
    std::vector<Vec2> pupilsAtRest;
};
