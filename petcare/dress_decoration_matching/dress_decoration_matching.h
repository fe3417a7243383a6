#pragma once
#include "petcare/dress/dress_maker.h"

namespace dress_decoration_matching {

/// A place on the dress where one decoration belongs. It is seen when that has come.
class OrnamentPlace : public Component {
public:
    COMPONENT(OrnamentPlace, Component)
    DressData::Item item;
    bool isTaken = false;
    void frame() override;

private:
    void take(Ref<DressOrnament> decoration);
};

/// The doll in the shop window wears what the child copies, step by step. It shakes its head, or is glad.
class DressMatchingGame : public DressMaker {
public:
    MANAGER(DressMatchingGame, DressMaker, shopWindow, doll, dollDress, face, happyFace, dressHolder, coinPage)
    Ref<Object> shopWindow;
    Ref<Object> doll;  ///< in it
    Ref<Dress> dollDress;
    Ref<Object> face, happyFace;
    Ref<Object> dressHolder;  ///< the child's dress
    Ref<Object> coinPage;

    void dressSelect(int index) override;
    void colourSelect(int index) override;
    void patternSelect(int index) override;
    void took(Ref<DressOrnament> decoration) override;
    /// A decoration has found its place.
    void decorated();
    void started() override;

protected:
    void cutOut() override;

private:
    void goTo(DressStep next);
    void goOnFrom(DressStep done);
    void reveal();
    void right();
    void wrong();
    Routine finish();
    HelpingHand::Move nextMove() const;
    DressData level;
    float dollSize = 1;
    Call gladness;  ///< of the doll, until it ends
    std::vector<Ref<OrnamentPlace>> slots;
    std::vector<Ref<DressOrnament>> ornaments;  ///< in this step
};

}  // namespace dress_decoration_matching
