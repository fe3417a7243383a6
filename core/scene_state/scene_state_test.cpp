#include <gtest/gtest.h>

#include <fstream>

#include "core/scene_state/cipher.h"
#include "core/scene_state/json_data_service.h"
#include "core/test_app.h"
#include "core/unused/save_load_manager.h"
#include "core/unused/saveable_object.h"
#include "engine/protected_settings.h"
#include "engine/sprite.h"
#include "engine/test_mutations.h"

namespace scene_state_test {

class Counter : public Component, public Saveable {
public:
    COMPONENT(Counter, Component)
    int count = 0;
    std::string stateName() const override { return "Test.Counter"; }
    Json captureState() const override { return {{"count", count}}; }
    void restoreState(const Json& state) override { count = state.at("count"); }
};

struct SceneStates : testing::Test {
    TestApp app;
    std::string logged;
    Ref<Object> shelf, ball;
    Ref<SaveLoadManager> manager;

    void SetUp() override {
        setLogListener([this](auto line) { logged += std::string(line) + "\n"; });
        visit();
    }
    /// The scene as it always begins.
    void visit() {
        app.restart();
        shelf = createObject("Shelf");
        ball = createObject("Ball");
        ball->add<SaveableEntity>()->id = "ball";
        ball->add<SaveableObject>();
        ball->add<Counter>();
        manager = createObject("State")->add<SaveLoadManager>();
        manager->persistentSaveFilePath = "room/state.json";
        manager->defaultSaveFilePath = "Assets/first_room.json";
        manager->initialize();
    }
};

TEST_F(SceneStates, ThingsAreWhereTheChildLeftThem) {
    shelf->setPosition({1, 1});
    ball->setParent(shelf);
    ball->setPosition({2, 3});
    ball->setLocalTurn(30);
    ball->get<Counter>()->count = 5;
    manager->save();
    visit();
    int loaded = 0;
    SaveLoadManager::onLoadCompleted.listen(manager.get(), [&] { loaded++; });
    manager->load();
    EXPECT_EQ(loaded, 1);
    EXPECT_TRUE(ball->parent() == shelf);
    EXPECT_NEAR(distance(ball->position(), {2, 3}), 0, 1e-5f);
    EXPECT_EQ(ball->localTurn(), 30);
    EXPECT_EQ(ball->get<Counter>()->count, 5);
}

TEST_F(SceneStates, WhatIsNotInTheSceneKeepsItsState) {
    ball->get<Counter>()->count = 5;
    manager->save();
    visit();
    ball->get<SaveableEntity>()->id = "another";
    manager->load();
    EXPECT_EQ(ball->get<Counter>()->count, 0);
    manager->save();
    visit();
    manager->load();
    EXPECT_EQ(ball->get<Counter>()->count, 5);
}

/// What looks different can come and go before it.
TEST_F(SceneStates, AnIdOutlivesLaterVersions) {
    auto idOfCow = [&](std::vector<const char*> animals) {
        app.restart();
        Ref<Object> cow;
        for (std::string picture : animals) {
            auto animal = createObject("Animal");
            animal->add<Sprite>()->picture = Picture(picture);
            if (picture.starts_with("cow")) cow = animal;
        }
        auto& ids = ObjectFinder::instance();
        ids.numberAllOf(cow->scene());
        int id = ids.idOf(cow);
        cow->setParent(createObject("Stable"));
        ids.numberAllOf(cow->scene());
        EXPECT_EQ(ids.idOf(cow), id) << "and wherever it is taken";
        return id;
    };
    int id = idOfCow({"pig 1", "cow 2"});
    EXPECT_EQ(idOfCow({"goat 1", "pig 1", "cow 2.5"}), id);
    EXPECT_NE(id, 0);
    EXPECT_TRUE(ObjectFinder::instance().objectWith(1086150491)) << "older files count twins by their order alone";
}

TEST_F(SceneStates, ANewChildFindsTheStateOfTheContent) {
    writeFile(app.folder / "content/json/first_room.json", R"({"ball":{"Test.Counter":{"count":3}}})");
    manager->load();
    EXPECT_EQ(ball->get<Counter>()->count, 3);
}

TEST_F(SceneStates, OnlyWhatIsWrittenCountsAsSaved) {
    int saved = 0;
    SaveLoadManager::onSaveCompleted.listen(manager.get(), [&] { saved++; });
    std::ofstream(app.folder / "room") << "in the way of the folder";
    manager->save();
    EXPECT_EQ(saved, 0);
    std::filesystem::remove(app.folder / "room");
    manager->save();
    EXPECT_EQ(saved, 1);
}

TEST_F(SceneStates, TheFileStaysInTheDataFolder) {
    for (auto path : {"../state.json", "/tmp/state.json", "a/../../state.json", ""}) {
        manager->persistentSaveFilePath = path;
        EXPECT_ANY_THROW(manager->initialize()) << path;
    }
}

TEST_F(SceneStates, DamagedFilesNeverStopAVisit) {
    manager->save();
    auto file = app.folder / "room/state.json";
    std::string good = readFile(file).value();
    forMutations(good, 3000, [&](const std::string& bad) {
        std::ofstream(file, std::ios::binary) << bad;
        manager->load();
        for (auto& left : std::filesystem::directory_iterator(app.folder / "room")) std::filesystem::remove(left);
    });
    std::ofstream(file) << "rubbish";
    manager->save();
    EXPECT_EQ(readFile(file), good);
}

TEST(StateFiles, BeginWithTheLengthOfTheirText) {
    TestFolder folder;
    struct Case {
        size_t length;
        std::string start;
    };
    for (auto& [length, start] : {Case{127, "\x7f{"}, Case{128, "\x80\x01{"}, Case{300, "\xac\x02{"}}) {
        Json data{{"a", std::string(length - std::string("{\n  \"a\": \"\"\n}").size(), 'x')}};
        ASSERT_TRUE(JSONDataService::saveData(folder / "state", data, false));
        EXPECT_EQ(readFile(folder / "state")->substr(0, start.size()), start);
        EXPECT_EQ(JSONDataService::loadData(folder / "state", false), data);
    }
}

TEST(StateFiles, AreEncryptedOnlyWithAKey) {
    TestFolder folder;
    setLogListener([](auto) {});
    Json data{{"name", "Zoë"}};
    EXPECT_FALSE(JSONDataService::saveData(folder / "state", data, true));
    protectedSettings->set("saveKey", "AAECAwQFBgcICQoLDA0ODw==");
    protectedSettings->set("saveVector", "AAAAAAAAAAAAAAAAAAAAAA==");
    ASSERT_TRUE(JSONDataService::saveData(folder / "state", data, true));
    EXPECT_EQ(readFile(folder / "state")->find("Zo"), std::string::npos);
    EXPECT_EQ(JSONDataService::loadData(folder / "state", true), data);
    protectedSettings->remove("saveKey");
    EXPECT_ANY_THROW(JSONDataService::loadData(folder / "state", true));
    EXPECT_TRUE(readFile(folder / "state")) << "the file is not to blame";
    setLogListener({});
}

TEST(StateFiles, TheCipherIsTheUsualOne) {
    TestFolder folder;
    protectedSettings->set("saveKey", "K34VFiiu0qar9xWICc9PPA==");
    protectedSettings->set("saveVector", "AAECAwQFBgcICQoLDA0ODw==");
    std::string first = Cipher().encrypt("\x6b\xc1\xbe\xe2\x2e\x40\x9f\x96\xe9\x3d\x7e\x11\x73\x93\x17\x2a").substr(0, 16);
    EXPECT_EQ(first, "\x76\x49\xab\xac\x81\x19\xb2\x46\xce\xe9\x8e\x9b\x12\xe9\x19\x7d");
}

}  // namespace scene_state_test
