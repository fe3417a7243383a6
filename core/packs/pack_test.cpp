#include "core/packs/pack.h"

#include <gtest/gtest.h>
#include <openssl/sha.h>

#include <fstream>

#include "core/packs/pack_store.h"
#include "engine/content.h"
#include "engine/log.h"
#include "engine/settings.h"
#include "engine/test_folder.h"
#include "engine/test_kill.h"
#include "engine/test_mutations.h"
#include "engine/test_server.h"

namespace {

struct Packs : testing::Test {
    ~Packs() override { setLogListener({}); }

    /// A pack whose contents tell its version.
    std::string make(const PackVersion& bundle, const std::string& as) {
        writeFile(folder / "made/scene", "scene of " + std::to_string(bundle.version));
        writeFile(folder / "made/picture", std::string(pictureSize, static_cast<char>(bundle.version)));
        writeFile(folder / "made/empty", "");
        writePack(folder / as, bundle,
                  {{"scenes/Bats.xml", folder / "made/scene"},
                   {"../../savedGame.dat", folder / "made/picture"},
                   {"empty", folder / "made/empty"}});
        return *readFile(folder / as);
    }

    TestFolder folder;
    size_t pictureSize = 20'000;
};

}  // namespace

TEST_F(Packs, GiveBackWhatWasPutIn) {
    make({"halloween", 3}, "pack");
    Pack pack(folder / "pack");
    pack.check();
    EXPECT_EQ(pack.bundle(), (PackVersion{"halloween", 3}));
    EXPECT_EQ(pack.names(), (std::vector<std::string>{"../../savedGame.dat", "empty", "scenes/Bats.xml"}));
    EXPECT_EQ(pack.read("scenes/Bats.xml"), "scene of 3");
    EXPECT_EQ(pack.read("../../savedGame.dat"), std::string(20'000, 3)) << "only a name";
    EXPECT_EQ(pack.read("empty"), "");
    EXPECT_FALSE(pack.has("scenes/Cats.xml"));
    EXPECT_THROW(pack.read("scenes/Cats.xml"), std::runtime_error);
}

TEST_F(Packs, NoIndexFillsTheMemory) {
    make({std::string(11 << 20, 'a'), 1}, "pack");
    EXPECT_THROW(Pack(folder / "pack"), std::runtime_error);
}

TEST_F(Packs, DamageIsFoundAndNeverFatal) {
    pictureSize = 20;  // so that most damage hits the form
    std::string good = make({"halloween", 3}, "pack");
    std::string body = good.substr(0, good.size() - SHA256_DIGEST_LENGTH);
    auto checked = [&](const std::string& bytes) {
        std::filesystem::remove(folder / "pack");  // writing over it would wait for the disk
        std::ofstream(folder / "pack", std::ios::binary) << bytes;
        try {
            Pack pack(folder / "pack");
            for (auto& name : pack.names()) pack.read(name);
            pack.check();
            return true;
        } catch (const std::exception&) {
            return false;
        }
    };
    forMutations(good, 2000, [&](const std::string& bad) { EXPECT_FALSE(checked(bad)); });
    // What someone made on purpose has the right sum.
    int opened = 0;
    forMutations(body, 2000, [&](std::string bad) {
        unsigned char hash[SHA256_DIGEST_LENGTH];
        SHA256(reinterpret_cast<const unsigned char*>(bad.data()), bad.size(), hash);
        opened += checked(bad.append(reinterpret_cast<char*>(hash), sizeof hash));
    });
    EXPECT_GT(opened, 0);
}

TEST_F(Packs, OnlyTheWholePackThatWasAskedForTakesItsPlace) {
    setLogListener([](auto) {});
    TestServer server(folder / "server");
    std::string second = make({"halloween", 2}, "server/second");
    make({"halloween", 1}, "server/first");
    make({"music", 2}, "server/other");
    auto fetch = [&](const std::string& path, const PackVersion& bundle) {
        PackFetch one(server / path, bundle);
        waitForWeb([&] { return one.isDone(); });
        return one.pack();
    };
    ASSERT_TRUE(fetch("first", {"halloween", 1}));

    server.on("/cut", [&](auto&) { return TestServer::Answer{.body = second, .cutAt = 500}; });
    server.on("/short", [&](auto&) { return TestServer::Answer{.body = second.substr(0, 500)}; });
    server.on("/damaged", [&](auto&) { return second[100]++, TestServer::Answer{.body = second}; });
    for (auto path : {"cut", "short", "damaged", "first", "other", "missing"}) {
        EXPECT_FALSE(fetch(path, {"halloween", 2})) << path;
        EXPECT_TRUE(findPack({"halloween", 1})) << path;
    }
    EXPECT_FALSE(fetch("second", {"../halloween", 2}));

    auto old = findPack({"halloween", 1});
    auto fresh = fetch("second", {"halloween", 2});
    ASSERT_TRUE(fresh);
    EXPECT_EQ(fresh->read("scenes/Bats.xml"), "scene of 2");
    EXPECT_EQ(old->read("scenes/Bats.xml"), "scene of 1") << "still open";
    size_t asked = server.requests().size();
    EXPECT_TRUE(PackFetch(server / "second", {"halloween", 2}).pack()) << "from the device";
    EXPECT_EQ(server.requests().size(), asked);
}

TEST_F(Packs, ThatBelongToTheAppNeedNoServer) {
    auto before = contentFolder();
    setContentFolder(folder / "content");
    make({"halloween", 2}, "content/packs/halloween.pack");
    auto open = findPack({"halloween", 2});
    ASSERT_TRUE(open);
    EXPECT_EQ(findPack({"halloween", 2}), open) << "its index takes memory once";
    EXPECT_FALSE(findPack({"halloween", 3}));
    make({"halloween", 3}, "content/packs/halloween.pack");
    EXPECT_TRUE(findPack({"halloween", 3})) << "an update";
    setContentFolder(before);
}

TEST_F(Packs, AreListedInTheStoredSetting) {
    EXPECT_TRUE(downloadedPacks().empty());
    noteDownloadedPack({"halloween", 2});
    noteDownloadedPack({"music", 1});
    noteDownloadedPack({"halloween", 3});
    noteDownloadedPack({"halloween", 1});
    EXPECT_EQ(settings.get("ASSET_BUNDLE", ""), R"({"list":[{"name":"halloween","version":3},{"name":"music","version":1}]})");
    setLogListener([](auto) {});
    for (auto damaged : {"", "[]", "{\"list\":5}", "{\"list\":[{}]}", "{\"list\":[{\"name\":1,\"version\":\"\"}]}"}) {
        settings.set("ASSET_BUNDLE", damaged);
        EXPECT_TRUE(downloadedPacks().empty()) << damaged;
    }
}

TEST_F(Packs, AKilledDownloadLeavesTheOldOrTheNewPack) {
    TestServer server;
    constexpr uint32_t newest = 6;
    for (uint32_t version = 1; version <= newest; version++)
        server.on("/" + std::to_string(version),
                  [body = make({"halloween", version}, "made/pack")](auto&) { return TestServer::Answer{.body = body}; });
    for (int kill = 0; kill < 100; kill++) {
        TestFolder device;
        auto last = static_cast<uint32_t>(killAtRandomMoment([&](auto& report) {
            new (&web) Web;  // the thread of the old one has not come along
            for (uint32_t version = 1; version <= newest; version++) {
                PackFetch fetch(server / std::to_string(version), {"halloween", version});
                waitForWeb([&] { return fetch.isDone(); });
                if (!fetch.pack()) return;
                noteDownloadedPack({"halloween", version});
                settings.save();
                finishWriting();
                report(static_cast<int>(version));
            }
        }));
        ASSERT_EQ(downloadedPacks().size(), 1u);
        uint32_t noted = downloadedPacks()[0].version;
        Pack pack(device / "packs/halloween.pack");
        pack.check();
        EXPECT_TRUE(noted == last || noted == last + 1) << noted << " after " << last;
        EXPECT_TRUE(pack.bundle().version == noted || pack.bundle().version == noted + 1);
    }
}
