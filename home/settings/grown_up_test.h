#pragma once
#include <gtest/gtest.h>

#include "core/game_manager/game_manager.h"
#include "core/grown_ups/grown_up_popup.h"
#include "core/player/saved_game.h"
#include "core/sound_manager/sound_manager.h"
#include "engine/content.h"
#include "engine/keyboard.h"
#include "engine/play.h"
#include "engine/settings.h"
#include "engine/test_server.h"
#include "tools/workshop/accounts/account_service.h"

inline void answerGate() {
    auto& gate = *GrownUpPopup::instance;
    EXPECT_TRUE(gate.panel->isShown());
    const std::string& question = gate.viewEquation->text;
    for (char digit : std::to_string(question[0] - '0' + question[4] - '0')) gate.typeDigit(digit - '0');
}

/// A scene with nothing but the settings in it.
class SettingsAlone : public ContentSource {
public:
    static constexpr const char* file = "scenes/home/SettingsAlone.xml";
    std::vector<std::string> names() const override { return {file}; }
    bool has(std::string_view name) const override { return name == file; }
    std::string read(std::string_view) const override {
        return R"(<scene><object name="Camera"><Camera/></object><object><GameBackKey/></object><object from="home/settings/settings" shown="yes"/></scene>)";
    }
};

/// A new device in the hands of a grown-up who has opened the settings. Answers of the account service take their real time.
class GrownUp : public Play {
public:
    explicit GrownUp(AccountService* service = nullptr, const std::function<void()>& before = {})
        : Play("SettingsAlone", [&] {
              static const auto alone = std::make_shared<SettingsAlone>();
              addContent(alone);
              settings.set("analytics", 1);
              if (service) settings.set("BASEURL", service->address());
              if (before) before();
          }) {
        SoundManager::instance->playMusic("home", true);  // as the home screen does
        wait(0.1f);                                       // until the tabs have closed their gaps
    }
    ~GrownUp() { web.patience = Web().patience; }

    void tapOn(const std::string& name) { tap(findObject(name)); }
    void type(const std::string& field, const std::string& text) {
        tapOn(field);
        keyboard::onTyped(text);
    }
    static void waitForAnswer(const std::function<bool()>& isTrue, Here here = Here::current()) {
        bool hasCome = waitForWeb([&] {
            game::step();
            return isTrue();
        });
        EXPECT_TRUE(hasCome) << "waited in vain in line " << here.line;
    }
    static bool isShown(const std::string& name) { return bool(findObject(name)); }
};
