#include "home/accounts/progress_backup.h"

#include <nlohmann/json.hpp>

#include "core/people/made_people.h"
#include "engine/base64.h"
#include "engine/test_disk.h"
#include "home/accounts/account.h"
#include "home/settings/grown_up_test.h"

namespace {

using OrderedJson = nlohmann::ordered_json;

const std::string record = "/gamejson", room = "/csvjson", people = "/character", picture = "/imgaud";
const std::string nested = std::string(100'000, '[') + std::string(100'000, ']');

std::string copyOf(const OrderedJson& data) { return OrderedJson{{"code", 200}, {"data", data}}.dump(); }
std::string person(int hair, float turn = 0) {
    PersonRecord one;
    one.hairId = hair;
    one.imageangle = turn;
    return one.toJson();
}
std::string list(const std::vector<std::string>& persons) { return OrderedJson{{"data", persons}}.dump(); }

/// A family that has just signed in, with a service that says what the test wants.
struct Backup : testing::Test {
    TestServer service;
    GrownUp family{nullptr, [this] { settings.set("BASEURL", service / ""); }};

    Backup() {
        for (auto& part : {record, room, people, picture}) {
            service.on(part + "store", [](auto&) { return TestServer::Answer{.body = R"({"code":200})"}; });
            answer(part, {.body = R"({"code":500})"});
        }
        Account::remember("anna.lange@example.org", Session{"1", R"({"userId":"1"})"});
        Account::setParent();
        writeFile(dataFolder() / "RewardedGame1.csv", "the room");
        writeFile(dataFolder() / "ProfilePic.png", "the picture");
        writeFile(dataFolder() / "MotherNote.wav", "the recording");
    }

    void answer(const std::string& part, const TestServer::Answer& answer) {
        service.on(part + "get", [answer](auto&) { return answer; });
    }
    /// The app is opened, played with and put away. Tells how often each part was stored.
    std::map<std::string, int> play() {
        size_t before = service.requests().size();
        ProgressBackup::getAllData();
        web.finishPosting(10);
        game::pause(true);
        web.finishPosting(10);
        game::pause(false);
        std::map<std::string, int> stored;
        auto requests = service.requests();
        for (size_t i = before; i < requests.size(); i++)
            if (size_t end = requests[i].path.find("store"); end != std::string::npos) stored[requests[i].path.substr(0, end)]++;
        return stored;
    }
    std::string lastStored(const std::string& part, const std::string& field) {
        std::string last;
        for (auto& request : service.requests())
            if (request.path == part + "store") last = request.form.at(field);
        return last;
    }
    static std::vector<int> hair() {
        std::vector<int> all;
        for (auto& one : MadePeople::loadAllData()) all.push_back(one.hairId);
        return all;
    }
    void make(int hair) { MadePeople::save(person(hair), MadePeople::nextId()); }
};

}  // namespace

TEST_F(Backup, NoBadAnswerChangesAnythingOnEitherSide) {
    web.patience = 0.2f;
    GameData before = GameManager::instance->gameData;
    std::string values = "[0";
    for (int i = 0; i < 300'000; i++) values += ",0";
    std::string good = copyOf({{"json", {"{\"TotalSmiley\":5}"}}}), members;
    for (int i = 0; i < 50'000; i++) members += "\"" + std::to_string(i) + "\":0,";
    const std::vector<std::pair<std::string, TestServer::Answer>> bad{
        {record, {.body = good.substr(0, 30)}},
        {record, {.body = good, .cutAt = 30}},
        {record, {.body = good, .holdAt = 30}},
        {record, {.body = good, .dribbles = true}},
        {record, {.status = 404, .body = good}},
        {record, {.body = R"({"code":503})"}},
        {record, {.body = R"({"code":"200"})"}},
        {record, {.body = R"({"code":200})"}},
        {record, {.body = "[]"}},
        {record, {.body = "{}"}},
        {record, {.body = R"({"error":"busy"})"}},
        {room, {.body = R"({"error":"busy"})"}},
        {people, {.body = R"({"error":"busy"})"}},
        {record, {.body = R"({"code":200,"data":{"json":)" + nested + "}}"}},
        {record, {.body = R"({"code":200,"data":{"more":)" + values + "]}}"}},
        {record, {.body = "{" + members + good.substr(1)}},
        {record, {.body = copyOf({{"json", "{}"}})}},
        {record, {.body = copyOf({{"json", {"{}"}}})}},
        {record, {.body = copyOf({{"json", {R"({"error":"busy"})"}}})}},
        {record, {.body = copyOf({{"json", OrderedJson::array()}})}},
        {record, {.body = copyOf({{"json", {nested}}})}},
        {record, {.body = copyOf({{"json", {R"({"shopData":)" + nested + "}"}}})}},
        {room, {.body = copyOf({{"csvjson", 5}})}},
        {room, {.body = copyOf({{"csvjson", std::string(1'000'000, '\n')}})}},
        {people, {.body = copyOf({{"json_list", "[]"}})}},
        {people, {.body = copyOf({{"json_list", ""}})}},
        {people, {.body = copyOf({{"json_list", nested}})}},
        {people, {.body = copyOf({{"json_list", R"({"data":[{}]})"}})}},
        {people, {.body = copyOf({{"json_list", list({person(1), R"({"a":)" + nested + "}"})}})}},
        {people, {.body = copyOf({{"json_list", list({person(1), R"({"hairId":"long"})"})}})}},
        {people, {.body = copyOf({{"json_list", list(std::vector<std::string>(1001, "{}"))}})}},
        {picture, {.body = copyOf({{"img_obj", "?"}})}},
        {picture, {.body = copyOf({{"img_obj", toBase64("no picture")}})}},
        {picture, {.body = copyOf({{"img_obj", toBase64(Texture(4200, 4200).png())}})}},
        {picture, {.body = copyOf({{"img_obj", toBase64(Texture(2, 2).png())}, {"audio_obj", toBase64("no recording")}})}},
        {picture, {.body = copyOf({{"img_obj", ""}, {"audio_obj", toBase64("RIFF" + std::string(20'000'000, '.'))}})}},
    };
    for (auto& [part, reply] : bad) {
        answer(part, reply);
        EXPECT_EQ(play(), (std::map<std::string, int>())) << part << " " << reply.body.substr(0, 80);
        EXPECT_EQ(GameManager::instance->gameData, before) << reply.body.substr(0, 80);
        EXPECT_FALSE(exists(MadePeople::saveFolder())) << reply.body.substr(0, 80);
        answer(part, {.body = R"({"code":500})"});
    }
    EXPECT_EQ(readFile(dataFolder() / "RewardedGame1.csv"), "the room");
    EXPECT_EQ(readFile(dataFolder() / "ProfilePic.png"), "the picture");
    EXPECT_EQ(readFile(dataFolder() / "MotherNote.wav"), "the recording");
}

TEST_F(Backup, WhateverElseTheServiceSaysItHasNoCopy) {
    for (auto body : {R"({"code":404})", R"({"code":201})", R"({"code":400})", R"({"message":"?"})"}) {
        for (auto& part : {record, room, people, picture}) answer(part, {.body = body});
        make(1);
        EXPECT_EQ(play(), (std::map<std::string, int>{{record, 1}, {room, 1}, {people, 1}, {picture, 1}})) << body;
    }
}

TEST_F(Backup, AFullDeviceKeepsWhatItHad) {
    answer(people, {.body = copyOf({{"json_list", list({person(1), person(2, 12.25f)})}})});
    answer(
        picture,
        {.body = copyOf({{"img_obj", toBase64(Texture(2, 2).png())}, {"audio_obj", toBase64("RIFF" + std::string(5000, '.'))}})});
    {
        FullDisk full(person(1).size());  // a place for the first one
        ProgressBackup::getAllData();
        web.finishPosting(10);
    }
    EXPECT_EQ(hair(), (std::vector{1})) << "who finds room comes";
    EXPECT_EQ(readFile(dataFolder() / "MotherNote.wav"), "the recording");
    play();
    EXPECT_EQ(hair(), (std::vector{1, 2})) << "as soon as there is room";
    EXPECT_EQ(readFile(dataFolder() / "ProfilePic.png"), Texture(2, 2).png());
    EXPECT_EQ(readFile(dataFolder() / "MotherNote.wav")->size(), 5004);
}

TEST_F(Backup, WhatTheServiceRefusesForGoodStaysHereAndHoldsUpNoSignOut) {
    for (auto& part : {record, room, people, picture}) answer(part, {.body = R"({"code":404})"});
    for (int status : {408, 429, 413}) {
        service.on(picture + "store", [status](auto&) { return TestServer::Answer{.status = status}; });
        Account::signOut();
        web.finishPosting(10);
        EXPECT_EQ(Account::isSignedIn(), status != 413) << "the first two only say: later";
    }
    EXPECT_EQ(readFile(dataFolder() / "MotherNote.wav"), "the recording");
    EXPECT_EQ(lastStored(room, "csvjson"), "the room");
}

TEST_F(Backup, AnAnswerForAFamilyThatHasLeftChangesNothing) {
    answer(room, {.body = copyOf({{"csvjson", "Name\nlamp,1"}})});
    ProgressBackup::getAllData();
    Account::remember("bob.lange@example.org", Session{"2", R"({"userId":"2"})"});
    web.finishPosting(10);
    EXPECT_EQ(readFile(dataFolder() / "RewardedGame1.csv"), "the room");
}

TEST_F(Backup, APhotoThatWasRemovedDoesNotComeBack) {
    auto file = dataFolder() / "ProfilePic.png";
    answer(picture, {.body = copyOf({{"img_obj", toBase64(Texture(2, 2).png())}, {"audio_obj", ""}})});
    play();
    EXPECT_EQ(readFile(file), Texture(2, 2).png());
    std::filesystem::remove(file);
    play();
    EXPECT_FALSE(exists(file));
}

TEST_F(Backup, PeopleOfAllDevicesComeTogether) {
    auto onBoth = [&] {
        play();
        EXPECT_EQ(OrderedJson::parse(lastStored(people, "json_list"))["data"].size(), hair().size());
        return hair();
    };
    make(1);
    answer(people, {.body = copyOf({{"json_list", list({person(7), person(8), person(8)})}})});
    EXPECT_EQ(onBoth(), (std::vector{1, 7, 8, 8})) << "with the twins";

    for (int gone : {1, 2}) MadePeople::deleteFile(MadePeople::loadAllData()[gone].characterId);
    EXPECT_EQ(onBoth(), (std::vector{1, 8})) << "the account's copy is an older one";

    answer(people, {.body = copyOf({{"json_list", list({person(7), person(9)})}})});
    EXPECT_EQ(onBoth(), (std::vector{1, 8, 9}));
}
