#pragma once
#include "games/colouring/pads/page_show.h"

namespace colouring_pad {

/// The child steps into its picture: the page grows over the whole view, its land takes on colour, and all who are drawn there
/// hop off the paper and dance.
class PictureDance : public PageShow {
public:
    COMPONENT(PictureDance, PageShow)

protected:
    Routine play() override;
    Routine leave() override;

private:
    void stepIn();
    Routine wave();
    /// From day to evening, to night, and on to the next day.
    void passTime();
    size_t hour = 0;
};

}  // namespace colouring_pad
