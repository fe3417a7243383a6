#pragma once
#include "colouring_studio/host/painting.h"
#include "engine/interface/scroll_view.h"
#include "engine/until_closed.h"

namespace colouring_studio {

/// Somebody on a page of the menu. In the middle of the view it holds out its arms for colour, or dances in those that it has.
class PageCharacter : public Tappable {
public:
    COMPONENT(PageCharacter, Tappable, tap)
    AudioClip tap;

    Ref<CharacterModel> model() const { return object().getBelow<CharacterModel>(true); }
    void frame() override;

protected:
    void tapped() override;

private:
    bool isInMiddle = false;
};

/// The figures of a page, in a row that is wider than the view. The finger pushes them along, and the layers behind them go with
/// them, each at its own pace.
class PageRow : public ScrollView {
public:
    COMPONENT(PageRow, ScrollView, largest)
    float largest = 1.45f;  ///< how many times as large they can be on a long screen

    void goToStart();
    void created() override;
    void frame() override;

private:
    /// As far apart as the screen has room.
    void layOut();
    void moveLayers();
    float seenPlace = 0;
};

/// One page for each kind of characters, in a place of its own.
struct CharacterPage {
    RECORD(CharacterPage, category, page, greeting)
    GameCategory category = GameCategory::animal;
    Ref<Object> page;
    AudioClip greeting;  ///< when it has come
};

/// A wheel with a picture for each page. A tap or a swipe turns it by one.
class WheelButton : public Component {
public:
    COMPONENT(WheelButton, Component)
    static constexpr float pageAngle = 72, turnSeconds = 0.5f;
    bool isLocked = false;
    int page = 0;
    Event<int> onWheelMoveStarted;  ///< to this page

    /// To the next page, or with -1 to the one before.
    void turn(int by);
    void released() override;
};

/// Where the child chooses whom to colour.
class StudioMenu : public Manager {
public:
    MANAGER(StudioMenu, Manager, pages, wheel, turning, question, drawingModel, playingModel)
    OPERATIONS(StudioMenu, requestDrawMode, requestGameMode, close, nextPage, previousPage)
    std::vector<CharacterPage> pages;
    Ref<WheelButton> wheel;
    AudioClip turning;
    Ref<Object> question;  ///< colour it again, or play with it?
    Ref<Object> drawingModel, playingModel;

    void choose(Ref<StudioCharacter> character);
    void requestDrawMode();
    void requestGameMode();
    void close() { question->hide(); }
    void nextPage() { wheel->turn(1); }
    void previousPage() { wheel->turn(-1); }

    void created() override;
    void started() override;

private:
    Routine changePage(int to);
    Ref<StudioCharacter> chosen;
    static inline UntilClosed<int> shown;  ///< the page that the child has left last
};

}  // namespace colouring_studio
