#pragma once
#include "core/scene_components/taps.h"

/// Something that the child can win, in a list of all there is. Say in `chosen` what that does. One that is still to be won is
/// a shadow, and a tap leads back to those that the child has.
class Gift : public Offered {
public:
    COMPONENT(Gift, Offered, image, id)
    Ref<Object> image;  ///< what turns into a shadow, with all below it; by default everything
    int id = 0;         ///< its place among all of its kind
    bool isWon = true;

    void setWon(bool to);

protected:
    void colour();
    void tapped() override;
    virtual void chosen() {}
};

/// All there is to win of one kind, in the order in which it is given away. The first ones are the child's.
class GiftList : public Component {
public:
    COMPONENT(GiftList, Component, item, columns, length, newestFirst)
    Ref<Object> item;                  ///< a template with a `Gift`, whose `image` has a sprite
    std::vector<Ref<Object>> columns;  ///< get them in turn; by default all of them go below this object
    float length = 1.2f;               ///< of the longer side of each picture
    bool newestFirst = false;          ///< what the child has won last stands before all others
    std::vector<Ref<Gift>> gifts;

    void fill(const std::vector<Picture>& pictures, int won);
    /// Of templates that carry a `Gift` each.
    void fill(const std::vector<Ref<Object>>& things, int won);
    int wonCount() const;
    /// Brings what was won last into view, where it hops until it is tapped.
    void showNewest();
    /// What was won last.
    Ref<Gift> newest() const;
    /// Where the list begins.
    Ref<Gift> first() const;

    /// In a `ScrollView` it runs to its end and back, so that the child sees how much there is. With a newest thing it comes to
    /// rest there, and that one hops until it is tapped.
    Routine present(bool hasNewest);

private:
    Ref<Gift> last() const;
    Ref<Gift> add(Ref<Object> thing);
    void takePlaces();
};
