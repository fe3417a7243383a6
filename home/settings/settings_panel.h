#pragma once
#include "engine/event.h"
#include "engine/group.h"
#include "engine/interface/drop_down.h"
#include "engine/sprite.h"
#include "engine/text.h"

/// The grown-ups' part of the home screen: pages that are opened by their tabs, the language, and three switches.
class SettingsPanel : public Component {
public:
    COMPONENT(SettingsPanel, Component, pages, tabs, captionColours, languages, soundSwitch, musicSwitch, holdSwitch,
              switchPictures, toast, toastText, beginning)
    OPERATIONS(SettingsPanel, changePage, changeLanguage, toggleSound, toggleMusic, toggleHold, rate, share, close)
    std::vector<Ref<Object>> pages;
    std::vector<Ref<Object>> tabs;       ///< one for each page, with a highlight and a caption
    std::vector<Colour> captionColours;  ///< of the captions: closed, open
    Ref<DropDown> languages;             ///< all languages
    Ref<Sprite> soundSwitch, musicSwitch, holdSwitch;
    std::vector<Picture> switchPictures;  ///< on, off
    Ref<Group> toast;                     ///< says for a moment what was switched
    Ref<Text> toastText;
    Ref<Object> beginning;  ///< the large button that lets the child play, when the app is opened for the first time

    static inline Event<> onClosed;  ///< the home screen goes on
    static inline Event<> onRate;    ///< a grown-up wants to rate the app
    static bool isLocked();          ///< no button does anything

    void changePage(int id);
    void changeLanguage();
    void toggleSound();
    void toggleMusic();
    void toggleHold();
    void rate();
    void share();
    /// Unless a grown-up is to decide first what becomes of a message.
    void close();
    /// Asks for the child's profile, and leads from there into the game.
    void begin();
    /// By its key.
    void confirm(const std::string& key);

    void enabled() override;
    void disabled() override;

private:
    bool isBeginning = false;  ///< the app is opened for the first time
    void refresh();
    void open(int id);
    void showSwitch(const Ref<Sprite>& face, bool isOn);
    RoutineHandle confirming;
    Routine showConfirmation();
};
