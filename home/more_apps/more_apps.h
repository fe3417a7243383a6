#pragma once
#include "engine/event.h"
#include "engine/interface/rows.h"
#include "engine/interface/scroll_view.h"
#include "engine/sprite.h"

/// The maker's other apps. A data asset: a template that carries this component.
class AppList : public Component {
public:
    struct GameAppData {
        Picture icon;
        std::string androidURL;  ///< its page in the store
        Picture tile;            ///< a larger icon; only some have one
        RECORD(GameAppData, icon, androidURL, tile)
    };
    COMPONENT(AppList, Component, gameAppData)
    std::vector<GameAppData> gameAppData;
    /// Empty if this device cannot open it.
    std::string page(int app) const;
};

/// Whether this device can open any of the maker's other apps.
bool hasOtherApps();

/// Is not there where it cannot.
class NeedsApps : public Component {
public:
    COMPONENT(NeedsApps, Component)
    void created() override;
};

/// Their icons, each leading to its page in the store, right below its object.
class MoreApps : public Component {
public:
    COMPONENT(MoreApps, Component, gameAppList, buttonTemplate, asksGrownUp, hasTiles)
    Ref<AppList> gameAppList;
    Ref<Object> buttonTemplate;
    bool asksGrownUp = true;  ///< a child could touch it
    bool hasTiles = false;    ///< shows only the apps with a larger icon

    void open(int index);
    void created() override { fill(this); }

protected:
    void fill(Ref<Object> place);
};

/// The same as a small endless row. It goes on slowly by itself, and the finger can push it.
/// Its icons grow at one end and shrink away at the other, so that none is ever cut.
class MoreAppsRow : public MoreApps {
public:
    COMPONENT(MoreAppsRow, MoreApps, scrollRect, row)
    Ref<ScrollView> scrollRect;
    Ref<EndlessRow> row;

    void created() override;
    void frame() override;
    void lateFrame() override;
};

/// The icon of an app.
class MoreAppButton : public Component {
public:
    COMPONENT(MoreAppButton, Component, icon, index)
    OPERATIONS(MoreAppButton, open)
    Ref<Sprite> icon;
    int index = 0;  ///< its number in the list
    void open();
};

/// For buttons that lead out of the app, once a grown-up has answered.
class MakerLinks : public Component {
public:
    COMPONENT(MakerLinks, Component)
    OPERATIONS(MakerLinks, showApps, showVideos)
    void showApps();
    void showVideos();
};
