#pragma once
#include "world/grower.h"

namespace fire_station {

/// A letter, which the mailbox takes.
class Letter : public Spare {
public:
    COMPONENT(Letter, Spare)
};

/// Swallows letters, and throws one out when it is tapped.
class MailBox : public Gulp {
public:
    COMPONENT(MailBox, Gulp, letterList, letterImage)
    std::vector<Ref<Object>> letterList;
    Ref<Sprite> letterImage;  ///< the one that peeps out of the slot before it flies
    MailBox() { takes = "Letter"; }
    bool wants(const Movable& thing) const override;
    void released() override;

protected:
    void swallowed(Movable& thing) override;

private:
    double swallowsUntil = 0, throwsUntil = 0;
    Litter letters{6};
};

}  // namespace fire_station
