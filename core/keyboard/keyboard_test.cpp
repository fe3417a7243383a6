#include <gtest/gtest.h>

#include "core/keyboard/multi_touch_keyboard.h"
#include "core/test_app.h"
#include "engine/camera.h"
#include "engine/sprite.h"

namespace {

std::string played;

class Letters : public MultiTouchKeyboard {
public:
    COMPONENT(Letters, MultiTouchKeyboard)

protected:
    void playKey(Key key) override {
        played += key->name();
        key->get<Sprite>()->colour = {1, 0, 0};
    }
};

/// Four keys beside each other, from -3 to 5, and a button that lies over the last one.
struct Keyboard : testing::Test {
    TestApp app;

    void SetUp() override {
        createObject("Camera")->add<Camera>();
        auto keyboard = createObject("Keyboard");
        for (int i = 0; i < 4; i++)
            addBox(std::string(1, static_cast<char>('A' + i)), -2.f + 2.f * static_cast<float>(i), keyboard);
        addBox("Button", 4, nullptr);
        keyboard->add<Letters>();
        game::step();
        played.clear();
    }
    void TearDown() override { input::allLost(); }
    static void addBox(const std::string& name, float x, Ref<Object> parent) {
        auto box = createObject(name, parent);
        box->setPosition({x, 0});
        box->add<Box>()->size = Vec2{2, 2};
        box->add<Sprite>()->picture = Picture::from(Texture(4, 4));
    }
    static Vec2 on(char key) { return mainCamera()->toScreen({-2.f + 2.f * static_cast<float>(key - 'A'), 0}); }

    /// `1A` puts finger 1 on A, or glides there when it is down; `1-` lifts it. Each word is a frame.
    static std::string play(const std::string& story) {
        static std::set<int> down;
        played.clear();
        std::istringstream words(story);
        for (std::string word; words >> word; game::step()) {
            int finger = word[0] - '0';
            if (word[1] == '-') {
                input::fingerUp(finger);
                down.erase(finger);
            } else if (down.insert(finger).second)
                input::fingerDown(finger, on(word[1]));
            else
                input::fingerMoved(finger, on(word[1]));
        }
        return played;
    }
    /// The keys that look pressed.
    static std::string pressed() {
        std::string keys;
        for (auto name : {"A", "B", "C", "D"})
            if (findObject(name)->get<Sprite>()->colour.g == 0) keys += name;
        return keys;
    }
};

}  // namespace

TEST_F(Keyboard, FingersPlayByThemselves) {
    const std::tuple<const char*, const char*, const char*> cases[] = {
        {"1A", "A", "A"},
        {"1A 1B 1C 1B", "ABCB", "B"},
        {"1A 2C 1B 2B", "ACB", "B"},      // nobody glides onto a key that is held
        {"1A 2A", "AA", "A"},             // but both can land on one
        {"1A 2A 1-", "AA", "A"},          // which stays down as long as one is there
        {"1A 2C 1- 2B 2A", "ACBA", "A"},  // the one that stays plays on
        {"1@ 1A 1B", "", ""},             // whoever landed beside the keys does not play
        {"1A 1@ 1A", "A", ""},            // nor who left them, before the next key
        {"1A 1@ 1B", "AB", "B"},
        {"1A 2B 1@ 1- 2A", "ABA", "A"},  // a key is free again wherever its finger was lifted
        {"1A 1@ 2A 2-", "AA", ""},       // it rises though the one that slid off is still beside it
        {"1D", "", ""},                  // what lies over a key takes the touch
    };
    for (auto& [story, notes, down] : cases) {
        EXPECT_EQ(play(story), notes) << story;
        EXPECT_EQ(pressed(), down) << story;
        play("1- 2- 3-");
        game::step();
        EXPECT_EQ(pressed(), "") << story;
    }
}

TEST_F(Keyboard, IsSilentWhileTheScreenIsLocked) {
    input::fingerDown(9, {10, 500});  // a thumb that holds the device all the time
    play("1A");
    {
        InputLock::Hold still(GameManager::instance->worldLock);
        EXPECT_EQ(play("1B 2C 1- 2-"), "");
        EXPECT_EQ(pressed(), "A");
    }
    game::step();
    EXPECT_EQ(pressed(), "") << "though nobody saw the finger lift";
    EXPECT_EQ(play("1B"), "B");
    play("1-");
}
