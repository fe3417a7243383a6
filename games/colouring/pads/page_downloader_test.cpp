#include "games/colouring/pads/page_downloader.h"

#include <gtest/gtest.h>

#include <atomic>

#include "core/test_app.h"
#include "engine/log.h"
#include "engine/settings.h"
#include "engine/test_server.h"
#include "engine/texture.h"

namespace {

class PageDownloads : public testing::Test {
protected:
    PageDownloads() {
        settings.set("CONTENTSERVER", server / "");
        server.on(pages + "0.txt", [this](auto&) { return looks++, TestServer::Answer{.body = count}; });
        for (int page : {21, 22, 24, 25, 26})
            server.on(pages + std::to_string(page) + ".png", [this, page](auto&) {
                asked |= 1u << page;
                return TestServer::Answer{.body = page == 24   ? "damaged"
                                                  : page == 26 ? Texture(4200, 4200).png()  // too large for a small tablet
                                                               : Texture(page, 1).png()};
            });
        downloader = createObject("Downloader")->add<PageDownloader>();
        downloader->downloadedImageFolder = "Pages";
        downloader->onDownload.listen(downloader.get(), [this](std::string file) { arrived.push_back(file); });
    }
    static void waitFor(const std::function<bool()>& isTrue) {
        ASSERT_TRUE(waitForWeb([&] {
            game::step();
            return isTrue();
        }));
    }
    /// What was asked for before this has been answered then.
    void letAnswersArrive() {
        auto last = web.get(server / (pages.substr(1) + "0.txt"));
        waitFor([&] { return last.isDone(); });
    }

    const std::string pages = "/wp-content/uploads/NibbletonGames/ColoringPad/";
    std::string count = "26\n";
    std::atomic<uint32_t> asked = 0;  ///< a bit for each page
    std::atomic<int> looks = 0;
    std::vector<std::filesystem::path> arrived;
    TestApp app;
    TestFolder folder;
    TestServer server{folder / "server"};
    Ref<PageDownloader> downloader;
};

TEST_F(PageDownloads, FetchWhatTheDeviceLacks) {
    Texture(3, 1).writePng(dataFolder() / "Pages/21.png");
    downloader->lookForNew(20);
    constexpr uint32_t missing = 1 << 22 | 1 << 24 | 1 << 25 | 1 << 26;  // 23 is missing on the server, too
    size_t failed = 0;
    setLogListener([&](auto line) { failed += line == "download error"; });
    waitFor([&] { return arrived.size() + failed == 5 && asked == missing; });
    std::vector<std::string> names;
    for (auto& page : downloader->downloadedPages()) names.push_back(page.filename());
    EXPECT_EQ(names, (std::vector<std::string>{"21.png", "22.png", "25.png"}));
    EXPECT_EQ(Texture::read(arrived.at(0)).width(), std::stoi(arrived.at(0).stem()));
}

TEST_F(PageDownloads, ComeFourAtATime) {
    std::atomic<int> begun = 0;
    count = "40";
    for (int page = 21; page <= 40; page++)
        server.on(pages + std::to_string(page) + ".png", [&begun](auto&) {
            begun++;
            return TestServer::Answer{.body = Texture(1, 1).png(), .holdAt = 1};
        });
    downloader->lookForNew(20);
    waitFor([&] { return begun == 4; });
    TestApp::wait(2);
    letAnswersArrive();
    EXPECT_EQ(begun, 4);
    server.release();
    waitFor([&] { return arrived.size() == 20; });
}

TEST_F(PageDownloads, AreNotTriedWithoutReason) {
    server.network.isThere = false;
    downloader->lookForNew(20);
    letAnswersArrive();
    EXPECT_EQ(looks, 1) << "only by the test itself";
    server.network.isThere = true;
    for (auto nothingNew : {"20", "", "many", "2 6", "<html>25</html>", "2000000000"}) {
        count = nothingNew;
        int before = looks;
        downloader->lookForNew(20);
        waitFor([&] { return looks > before; });
        letAnswersArrive();
        TestApp::wait(1);
        letAnswersArrive();
    }
    EXPECT_EQ(asked, 0u);
}

}  // namespace
