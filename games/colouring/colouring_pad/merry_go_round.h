#pragma once
#include "core/carousel/carousel.h"
#include "games/colouring/pads/page_show.h"

namespace colouring_pad {

/// The page grows over the whole view and a carousel comes up in it, still empty. Whom the child touches of those that it has
/// coloured hops on to a pole, and it turns faster with each of them, into the night; when all are on it, it is lit.
class MerryGoRound : public PageShow {
public:
    COMPONENT(MerryGoRound, PageShow, carousel, mount, lights)
    Ref<Object> carousel, mount;  ///< templates; the second one is a seat
    Ref<Object> lights;           ///< shown when all are on it

    void frame() override;

protected:
    Routine play() override;
    Routine leave() override;

private:
    std::vector<Ref<Object>> chooseRiders() const;
    void buildFor(size_t riders);
    Routine queueUp(std::vector<Ref<Object>> riders);
    void getOn(Ref<Object> rider);
    void getDarker(float share);
    Routine lightUp();

    Ref<Carousel> ride;
    size_t onBoard = 0;
    bool isLit = false;
};

}  // namespace colouring_pad
