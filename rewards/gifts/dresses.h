#pragma once
#include "core/character/hanger.h"
#include "engine/event.h"
#include "rewards/gifts/gift_list.h"

/// Something for Tuvo to wear, as it hangs on the rack and as the child wins it.
class DressGift : public Gift {
public:
    COMPONENT(DressGift, Gift, garments, hanger)
    std::vector<Garment> garments;  ///< one, or those of a costume in the order of Tuvo's parts
    Ref<Hanger> hanger;
    int kind = 0;  ///< hats, shirts and so on; `id` is its place among those
    static inline Event<int, int> onChosen;

    void created() override;

protected:
    void chosen() override { onChosen(kind, id); }
};

/// In the device's settings: the kind of the dress that was won last.
constexpr const char* newestDressKey = "newestdresskind";

/// Dresses Tuvo in what the child has chosen last. It goes beside a copy of `core/character/clothes` below him.
class TuvoDressManager : public Component {
public:
    COMPONENT(TuvoDressManager, Component)
    void started() override;
    void changeDress();
    void undress();

private:
    Ref<DressedPart> part(size_t index) const;
    void bare();
};
