#pragma once
#include "core/game_manager/game_manager.h"
#include "core/localization/localization_manager.h"
#include "core/sound_manager/sound_manager.h"
#include "engine/content.h"
#include "engine/game.h"
#include "engine/log.h"
#include "engine/test_folder.h"

/// The app as a new child finds it: its managers, an empty data folder, and scenes that the test writes itself.
class TestApp {
public:
    TestApp() {
        game::reset();
        setContentFolder(folder / "content");
        openManagers();
    }
    ~TestApp() {
        setLogListener({});
        game::reset();
        setContentFolder({});
    }
    /// As if the app were closed and opened again.
    void restart() {
        game::reset();
        openManagers();
    }
    void writeScene(const std::string& name, const std::string& objects) const {
        writeFile(folder / "content/scenes" / (name + ".xml"), "<scene>" + objects + "</scene>");
        setContentFolder(folder / "content");
    }
    /// Any other file of the content.
    void writeText(const std::string& name, const std::string& text) const { writeFile(folder / "content" / name, text); }
    static void wait(float seconds) {
        for (int i = 0; i < std::lround(seconds * 60); i++) game::step();
    }

    TestFolder folder;
    Ref<Object> managers;

private:
    void openManagers() {
        managers = createObject("Managers");
        managers->add<GameManager>();
        managers->add<SoundManager>();
        managers->add<LocalizationManager>()->fonts.resize(2);
    }
};
