#pragma once
#include "petcare/dress/dress_maker.h"

namespace dress_decoration_matching {

/// A place on the dress where one decoration belongs. It is seen when that has come.
class DressPropsForMatching : public Component {
public:
    COMPONENT(DressPropsForMatching, Component)
    DressData::Item item;
    bool isTaken = false;
    void frame() override;

private:
    void take(Ref<DressProps> decoration);
};

/// The doll in the shop window wears what the child copies, step by step. It shakes its head, or is glad.
class SceneManagerDressMatching : public DressMaker {
public:
    MANAGER(SceneManagerDressMatching, DressMaker, topRefPanel, dressOnTopRefPannel, dressOnPop, face, happyFace, dressHolder,
            catwalk, glow, buttonPanel, coinCanvas)
    Ref<Object> topRefPanel;          ///< the shop window
    Ref<Object> dressOnTopRefPannel;  ///< the doll
    Ref<Dress> dressOnPop;            ///< what it wears
    Ref<Object> face, happyFace;
    Ref<Object> dressHolder;  ///< the child's dress
    Ref<Object> catwalk, glow, buttonPanel, coinCanvas;

    void DressSelect(int index) override;
    void ColorSelect(int index) override;
    void PatternSelect(int index) override;
    void took(Ref<DressProps> decoration) override;
    /// A decoration has found its place.
    void CheckStepComplete();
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
    std::vector<Ref<DressPropsForMatching>> allSlots;
    std::vector<Ref<DressProps>> allDragItemCreated;  ///< in this step
};

}  // namespace dress_decoration_matching
