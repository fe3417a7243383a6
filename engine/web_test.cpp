#include "engine/web.h"

#include <gtest/gtest.h>
#include <openssl/evp.h>
#include <openssl/pem.h>
#include <openssl/x509v3.h>

#include "engine/log.h"
#include "engine/test_disk.h"
#include "engine/test_folder.h"
#include "engine/test_server.h"

namespace {

using Answer = TestServer::Answer;

struct WebTest : testing::Test {
    WebTest() {
        setLogListener([this](auto line) { logged += std::string(line) + "\n"; });
        writeFile(folder / "list.txt", "5;some.app");
    }
    ~WebTest() override { setLogListener({}); }

    std::string logged;
    TestFolder folder;
    TestServer server{folder.path};
};

/// One that the server gave to itself, for this machine's address.
struct OwnCertificate {
    explicit OwnCertificate(const std::filesystem::path& file) {
        EVP_PKEY* key = EVP_EC_gen("P-256");
        X509* paper = X509_new();
        X509_set_version(paper, 2);
        X509_gmtime_adj(X509_getm_notBefore(paper), -3600);
        X509_gmtime_adj(X509_getm_notAfter(paper), 3600);
        X509_set_pubkey(paper, key);
        X509_NAME* name = X509_get_subject_name(paper);
        X509_NAME_add_entry_by_txt(name, "CN", MBSTRING_ASC, reinterpret_cast<const uint8_t*>("test"), -1, -1, 0);
        X509_set_issuer_name(paper, name);
        X509_EXTENSION* address = X509V3_EXT_conf_nid(nullptr, nullptr, NID_subject_alt_name, "IP:127.0.0.1");
        X509_add_ext(paper, address, -1);
        X509_sign(paper, key, EVP_sha256());
        SSL_CTX_use_certificate(context, paper);
        SSL_CTX_use_PrivateKey(context, key);
        FILE* to = fopen(file.c_str(), "w");
        PEM_write_X509(to, paper);
        fclose(to);
        X509_EXTENSION_free(address);
        X509_free(paper);
        EVP_PKEY_free(key);
    }
    ~OwnCertificate() { SSL_CTX_free(context); }
    SSL_CTX* context = SSL_CTX_new(TLS_server_method());
};

}  // namespace

TEST_F(WebTest, AnswersArriveWithTheFrame) {
    int called = 0;
    WebRequest request = web.get(server / "list.txt?who=kim", [&](const WebAnswer& answer) {
        called++;
        EXPECT_EQ(answer.body, "5;some.app");
    });
    while (server.requests().empty()) poll(nullptr, 0, 1);
    EXPECT_FALSE(request.isDone());
    EXPECT_TRUE(waitFor(request).isGood());
    web.update();
    EXPECT_EQ(called, 1);
}

TEST_F(WebTest, FormsArriveAsTheyWere) {
    std::string picture(10'000'000, '+');  // three times as long on its way
    server.on("/otp", [](auto& request) { return Answer{.body = request.form.at("email") + request.form.at("empty")}; });
    WebRequest request = web.post(server / "otp", {{"email", "kim+1@ex.org&x=ü"}, {"empty", ""}, {"img_obj", picture}});
    EXPECT_EQ(waitFor(request).body, "kim+1@ex.org&x=ü");
    EXPECT_EQ(server.requests()[0].form["img_obj"], picture);
    EXPECT_EQ(server.requests()[0].method, "POST");
}

TEST_F(WebTest, ARefusalIsToldFromAMissingAnswer) {
    std::string body(1000, 'x'), elsewhere = server / "list.txt";
    elsewhere.replace(elsewhere.find("127.0.0.1"), 9, "0.0.0.0");  // leads here too, but does not say so
    std::string nobody = TestServer() / "list.txt";
    server.on("/broken", [&](auto&) { return Answer{.status = 500, .body = "sorry"}; });
    server.on("/moved", [&](auto&) { return Answer{.status = 302, .location = "/list.txt"}; });
    server.on("/circle", [&](auto&) { return Answer{.status = 302, .location = "/circle"}; });
    server.on("/outside", [&](auto&) { return Answer{.status = 302, .location = elsewhere}; });
    server.on("/inside", [&](auto&) { return Answer{.status = 302, .location = "file:///etc/hostname"}; });
    server.on("/cut", [&](auto&) { return Answer{.body = body, .cutAt = 10}; });
    server.on("/silent", [&](auto&) { return Answer{.body = body, .holdAt = 10}; });
    server.on("/slow", [&](auto&) { return Answer{.body = body, .dribbles = true}; });
    server.on("/long", [&](auto&) { return Answer{.body = body + body}; });
    web.patience = 0.3f;
    web.longestAnswer = 1500;
    struct {
        std::string address;
        int status;
        std::string body;
    } cases[] = {
        {server / "list.txt", 200, "5;some.app"},
        {server / "missing?mail=kim@example.org", 404, ""},
        {server / "broken", 500, "sorry"},
        {server / "moved", 200, "5;some.app"},
        {server / "circle", 0, ""},
        {server / "outside", 0, ""},
        {server / "inside", 0, ""},
        {server / "cut", 0, ""},
        {server / "silent", 0, ""},
        {server / "slow", 0, ""},
        {server / "long", 0, ""},
        {nobody, 0, ""},
        {elsewhere, 0, ""},
        {"file:///etc/hostname", 0, ""},
        {"", 0, ""},
    };
    std::vector<WebRequest> requests;  // side by side
    for (auto& one : cases) requests.push_back(web.get(one.address));
    for (size_t i = 0; i < std::size(cases); i++) {
        const WebAnswer& answer = waitFor(requests[i]);
        EXPECT_EQ(answer.status, cases[i].status) << cases[i].address << ": " << answer.error;
        EXPECT_EQ(answer.body, cases[i].body) << cases[i].address;
        EXPECT_EQ(answer.error.empty(), answer.status != 0) << cases[i].address;
    }
    web.patience = Web().patience;
    web.longestAnswer = Web().longestAnswer;
    EXPECT_NE(logged.find("/missing 404\n"), logged.npos) << logged;
    EXPECT_EQ(logged.find("kim"), logged.npos) << logged;
}

TEST_F(WebTest, ADownloadTakesItsPlaceWhenItIsWhole) {
    std::string content(200'000, 'x');
    auto file = folder / "videos" / "one";
    auto isAlone = [&] { return std::distance(std::filesystem::directory_iterator(file.parent_path()), {}) == 1; };
    writeFile(file, "old");
    server.on("/held", [&](auto&) { return Answer{.body = content, .holdAt = content.size() / 2}; });
    server.on("/cut", [&](auto&) { return Answer{.body = content, .cutAt = content.size() / 2}; });

    WebRequest given = web.download(server / "held", file, [](auto&) { FAIL() << "was given up"; });
    EXPECT_TRUE(waitForWeb([&] { return given.progress() > 0.4f; }));
    given.cancel();
    EXPECT_TRUE(waitForWeb([&] { return given.isDone(); }));
    EXPECT_EQ(waitFor(web.download(server / "cut", file)).status, 0);
    EXPECT_FALSE(waitFor(web.download(server / "cut", file)).isDeviceFull);
    {
        FullDisk disk(content.size() / 4);
        EXPECT_TRUE(waitFor(web.download(server / "held", file)).isDeviceFull);
    }
    EXPECT_EQ(waitFor(web.download(server / "missing", file)).status, 404);
    auto refuse = [](auto&) { throw std::runtime_error("not what was asked for"); };
    EXPECT_EQ(waitFor(web.download(server / "list.txt", file, {}, refuse)).error, "not what was asked for");
    EXPECT_EQ(readFile(file), "old");
    EXPECT_TRUE(isAlone());

    WebRequest whole = web.download(server / "held", file);
    EXPECT_TRUE(waitForWeb([&] { return whole.progress() > 0.4f; }));
    EXPECT_LT(whole.progress(), 0.6f);
    EXPECT_EQ(readFile(file), "old");
    server.release();
    EXPECT_TRUE(waitFor(whole).isGood());
    EXPECT_EQ(readFile(file), content);
    EXPECT_TRUE(isAlone());
}

/// A film is kept from two of its cards, or fetched anew right after it was given up.
TEST_F(WebTest, DownloadsOfTheSameFileDoNotDisturbEachOther) {
    std::string content(200'000, 'x');
    auto file = folder / "film";
    server.on("/held", [&](auto&) { return Answer{.body = content, .holdAt = content.size() / 2}; });
    for (bool isGivenUp : {true, false}) {
        WebRequest first = web.download(server / "held", file);
        EXPECT_TRUE(waitForWeb([&] { return first.progress() > 0.4f; }));
        if (isGivenUp) first.cancel();
        WebRequest second = web.download(server / "list.txt", file);
        if (!isGivenUp) server.release();
        EXPECT_TRUE(waitFor(second).isGood()) << second.answer().problem();
        EXPECT_EQ(readFile(file), "5;some.app");
        EXPECT_EQ(waitFor(first).isGood(), !isGivenUp) << first.answer().problem();
    }
}

/// Also while the app ends, which has yet to store what was played.
TEST_F(WebTest, OneThatFailsOverItsAnswerKeepsNobodyElseFromHisOwn) {
    int heard = 0;
    for (int i = 0; i < 2; i++)
        web.post(server / "list.txt", {}, [&](auto&) {
            heard++;
            throw std::runtime_error("a page that has closed");
        });
    EXPECT_NO_THROW(web.finishPosting(5));
    EXPECT_EQ(heard, 2);
    EXPECT_NE(logged.find("a page that has closed"), logged.npos);
}

TEST_F(WebTest, AServerMustProveWhoItIs) {
    OwnCertificate certificate(folder / "certificate.pem");
    TestServer secure(folder.path, certificate.context);
    secure.on("/plain", [&](auto&) { return Answer{.status = 302, .location = server / "list.txt"}; });
    EXPECT_EQ(waitFor(web.get(secure / "list.txt")).status, 0);
    EXPECT_TRUE(secure.requests().empty());

    web.certificates = folder / "certificate.pem";
    EXPECT_EQ(waitFor(web.get(secure / "list.txt")).body, "5;some.app") << logged;
    EXPECT_EQ(waitFor(web.get(secure / "plain")).status, 0) << "from https only to https";
    web.certificates.clear();

    waitFor(web.get("http://192.0.2.1/list.txt"));
    EXPECT_NE(logged.find("other servers need https"), logged.npos) << logged;
}
