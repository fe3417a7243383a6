#pragma once
#include "engine/animator.h"
#include "engine/audio.h"
#include "games/colouring/pads/living_page.h"

/// What becomes of a page that the child has coloured. Each pad has a way of its own. It lies over the pad until the child goes
/// on with painting.
class PageShow : public Component {
public:
    COMPONENT(PageShow, Component, stage, music)
    Ref<Object> stage;  ///< holds what is made for one show
    AudioClip music;

    void begin();
    /// Whether it does end now.
    bool end();
    bool isOn() const { return object().isShown(); }

protected:
    /// From the page as it lies in the pad.
    virtual Routine play() = 0;
    /// Until the pad is seen again.
    virtual Routine leave() = 0;
    /// The page with all that is on it, once its colours are ready. Nothing is seen before.
    Ref<LivingPage> page;
    Routine makePage(Ref<Object> sheet);
    /// Where they are on the page, which the sheet is as large as.
    std::vector<Ref<Object>> copyStickers(Ref<Object> sheet) const;

    static constexpr Vec2 pagePlace{0, 0.95f};
    static constexpr float fullView = 1.3f;  ///< at this size the page fills the view

private:
    Routine finish();
    RoutineHandle playing;
    bool isLeaving = false;
    double began = 0;
};
