/*
 * Runs a small HTTP server inside the test process, with helpers that drive the web client until a
 * request is done. One thread accepts connections, and each connection gets a thread of its own
 * that reads one request, answers it and hangs up. The test's thread and these share the answers,
 * the recorded requests, the connections and two flags, all under one mutex; a condition variable
 * wakes answers that are held back. The destructor wakes and joins every thread before the members
 * go.
 */
#pragma once
#include <arpa/inet.h>
#include <curl/curl.h>
#include <openssl/ssl.h>
#include <poll.h>
#include <sys/socket.h>
#include <unistd.h>

#include <condition_variable>
#include <csignal>
#include <functional>
#include <list>
#include <map>
#include <mutex>
#include <string>
#include <thread>
#include <vector>

#include "engine/files.h"
#include "engine/web.h"

/// What the device says about its network, as long as this lives.
class TestNetwork {
public:
    explicit TestNetwork(bool isThere) : isThere(isThere) {
        isNetworkReachable = [this] { return this->isThere; };
    }
    ~TestNetwork() { isNetworkReachable = before; }
    TestNetwork(const TestNetwork&) = delete;

    // Read anew at each question, so a test may change it midway.
    bool isThere;

private:
    // Copied before the constructor's body puts its own function in place. Where several live at
    // once, they have to go in reverse order, or an older function comes back too early.
    std::function<bool()> before = isNetworkReachable;
};

/// A server on this machine for one test. It serves a folder laid out with the real server's paths, and what the test
/// answers itself: `server.on("/otp", [](auto& request) { return TestServer::Answer{.body = ...}; })`.
class TestServer {
public:
    // The path comes without its query, and `form` holds the unescaped fields of the body.
    struct Request {
        std::string method, path;
        std::map<std::string, std::string> form;
    };
    struct Answer {
        int status = 200;
        std::string body;
        std::string location;               ///< where a status of 3xx leads
        size_t holdAt = std::string::npos;  ///< after so many bytes of the body it waits for `release`
        size_t cutAt = std::string::npos;   ///< after so many bytes of the body it hangs up
        bool dribbles = false;              ///< a byte now and then
    };

    /// With certificates it speaks https.
    explicit TestServer(std::filesystem::path folder = {}, SSL_CTX* certificates = nullptr)
        : folder(std::move(folder)), certificates(certificates), listening(socket(AF_INET, SOCK_STREAM | SOCK_CLOEXEC, 0)) {
        // The port stays 0, so the system picks a free one; getsockname then tells which.
        sockaddr_in own{.sin_family = AF_INET, .sin_addr = {htonl(INADDR_LOOPBACK)}};
        socklen_t size = sizeof own;
        if (bind(listening, reinterpret_cast<sockaddr*>(&own), size) != 0 || listen(listening, 16) != 0 ||
            getsockname(listening, reinterpret_cast<sockaddr*>(&own), &size) != 0)
            throw std::runtime_error("no test server");
        port = ntohs(own.sin_port);
        // Started last, when the members that the thread uses are ready.
        accepting = std::thread([this] { accept(); });
    }
    ~TestServer() {
        {
            std::lock_guard guard(mutex);
            isEnding = true;
            shutdown(listening, SHUT_RDWR);
            // Ends reads and writes that threads are blocked in. The handles stay open until their
            // threads are joined, so that no number is given to another connection meanwhile.
            for (auto& one : talks) shutdown(one.handle, SHUT_RDWR);
        }
        changed.notify_all();
        // Joined first, since this thread adds to `talks`; after that the list can be walked
        // without the mutex. The mutex must be free here, because threads that are still ending
        // take it.
        accepting.join();
        for (auto& one : talks) {
            one.thread.join();
            close(one.handle);
        }
        close(listening);
    }

    std::string operator/(const std::string& path) const {
        // Adds the slash itself: `server / "otp"` asks for what `on("/otp", ...)` answers.
        return (certificates ? "https://127.0.0.1:" : "http://127.0.0.1:") + std::to_string(port) + "/" + path;
    }

    void on(const std::string& path, std::function<Answer(const Request&)> answer) {
        // May be called while the server runs. A second answer for a path replaces the first, and
        // either goes before a file in the folder.
        std::lock_guard guard(mutex);
        answers[path] = std::move(answer);
    }
    /// What the folder gives for a path, for a test that changes only something about it.
    Answer file(const std::string& path) const {
        // The leading slash goes, so that the path is looked up relative to the folder. No path
        // and no content both end as 404.
        auto file = pathInside(folder, std::string_view(path).substr(1));
        auto content = file ? readFile(*file) : std::nullopt;
        return content ? Answer{.body = *content} : Answer{.status = 404};
    }
    /// All held answers go on, and none is held any more.
    void release() {
        std::lock_guard guard(mutex);
        isReleased = true;
        changed.notify_all();
    }
    /// All that was asked so far.
    std::vector<Request> requests() {
        std::lock_guard guard(mutex);
        return asked;
    }

    TestNetwork network{true};

private:
    struct Talk {
        int handle;
        std::thread thread;
    };

    void accept() {
        sigset_t hungUp;  // a client that hangs up must not end the test
        sigemptyset(&hungUp);
        sigaddset(&hungUp, SIGPIPE);
        // Threads inherit this mask, so it covers the connections started below. Plain sends pass
        // MSG_NOSIGNAL, but OpenSSL writes to the socket without it.
        pthread_sigmask(SIG_BLOCK, &hungUp, nullptr);
        for (int handle; (handle = accept4(listening, nullptr, nullptr, SOCK_CLOEXEC)) >= 0;) {
            std::lock_guard guard(mutex);
            // The destructor may have gone through `talks` before this connection was added;
            // without this its thread could wait for a request for ever.
            if (isEnding) shutdown(handle, SHUT_RDWR);
            auto& talk = talks.emplace_back(Talk{handle, {}});
            talk.thread = std::thread([this, handle] { this->talk(handle); });
        }
    }

    void talk(int handle) {
        SSL* secure = certificates ? SSL_new(certificates) : nullptr;
        if (secure) SSL_set_fd(secure, handle);
        if (!secure || SSL_accept(secure) == 1) {
            if (auto request = read(handle, secure)) write(handle, secure, answer(*request));
            if (secure) SSL_shutdown(secure);
        }
        SSL_free(secure);
        // Tells the client that the answer is over; closing the handle is left to the destructor.
        shutdown(handle, SHUT_RDWR);
    }

    std::optional<Request> read(int handle, SSL* secure) {
        std::string all;
        size_t head = all.npos, length = 0;
        // Reads until the blank line after the headers has come, then until the body is as long as
        // they say. A client that leaves earlier gives no request.
        while (head == all.npos || all.size() < head + length) {
            char part[16'384];
            ssize_t count = secure ? SSL_read(secure, part, sizeof part) : recv(handle, part, sizeof part, 0);
            if (count <= 0) return {};
            all.append(part, static_cast<size_t>(count));
            if (head != all.npos) continue;
            head = all.find("\r\n\r\n");
            if (head == all.npos) continue;
            head += 4;
            // A header that is not there is found at npos, which is not below `head`; one that
            // merely appears in the body does not count either.
            if (size_t at = all.find("Content-Length: "); at < head) length = std::stoul(all.substr(at + 16));
            // A client that sends this header waits with its body until it is told to go on.
            if (all.find("Expect: 100-continue") < head) send(handle, secure, "HTTP/1.1 100 Continue\r\n\r\n");
        }
        size_t space = all.find(' ');
        // From "GET /a?b=1 HTTP/1.1" this takes "GET" and "/a".
        Request request{all.substr(0, space), all.substr(space + 1, all.find_first_of(" ?", space + 1) - space - 1), {}};
        // In "a=1&b" the first round gives a the value 1. The second finds no equals sign, so both
        // positions are held at `end` and b gets an empty value.
        for (size_t at = head, end; at < all.size(); at = end + 1) {
            end = std::min(all.find('&', at), all.size());
            size_t equals = std::min(all.find('=', at), end), value = std::min(equals + 1, end);
            request.form[plain(all.substr(at, equals - at))] = plain(all.substr(value, end - value));
        }
        return request;
    }
    static std::string plain(const std::string& escaped) {
        int length = 0;
        // The length comes back separately, so an escaped zero byte does not end the text. A plus
        // stays a plus.
        char* text = curl_easy_unescape(nullptr, escaped.data(), static_cast<int>(escaped.size()), &length);
        std::string all(text, static_cast<size_t>(length));
        curl_free(text);
        return all;
    }

    Answer answer(const Request& request) {
        // The test's function runs under the mutex: calls do not overlap, and it must not call
        // `on`, `release` or `requests` itself.
        std::lock_guard guard(mutex);
        asked.push_back(request);
        auto own = answers.find(request.path);
        return own == answers.end() ? file(request.path) : own->second(request);
    }

    void write(int handle, SSL* secure, const Answer& answer) {
        std::string location = answer.location.empty() ? "" : "Location: " + answer.location + "\r\n";
        send(handle, secure,
             "HTTP/1.1 " + std::to_string(answer.status) + " \r\nConnection: close\r\n" + location +
                 "Content-Length: " + std::to_string(answer.body.size()) + "\r\n\r\n");
        // The header above still promises the whole body, so that the client can notice the cut:
        // of 10 bytes with `cutAt` 4, it announces 10 and gets 4.
        std::string body = answer.body.substr(0, answer.cutAt);
        // Without a hold this is the whole body, and the last send has nothing left. A dribbling
        // answer that is also held waits before its first byte.
        size_t first = answer.dribbles ? 0 : std::min(answer.holdAt, body.size());
        send(handle, secure, body.substr(0, first));
        if (answer.holdAt != answer.body.npos) {
            std::unique_lock lock(mutex);
            changed.wait(lock, [&] { return isReleased || isEnding; });
        }
        for (; answer.dribbles && first < body.size(); first++) {
            send(handle, secure, body.substr(first, 1));
            std::unique_lock lock(mutex);
            // Twenty bytes take about a second. Only the server's end breaks this off; `release`
            // does not hurry it.
            if (changed.wait_for(lock, std::chrono::milliseconds(50), [&] { return isEnding; })) return;
        }
        send(handle, secure, body.substr(first));
    }
    static void send(int handle, SSL* secure, std::string_view bytes) {
        while (!bytes.empty()) {
            ssize_t count = secure ? SSL_write(secure, bytes.data(), static_cast<int>(bytes.size()))
                                   : ::send(handle, bytes.data(), bytes.size(), MSG_NOSIGNAL);
            // The client is gone, or the connection failed: the rest is dropped.
            if (count <= 0) return;
            bytes.remove_prefix(static_cast<size_t>(count));
        }
    }

    std::filesystem::path folder;
    SSL_CTX* certificates;
    int listening;
    uint16_t port = 0;
    std::mutex mutex;
    std::condition_variable changed;
    bool isEnding = false, isReleased = false;
    std::map<std::string, std::function<Answer(const Request&)>> answers;
    std::vector<Request> asked;
    std::list<Talk> talks;
    std::thread accepting;
};

/// Lets the network go on until something has come true, or for a minute.
inline bool waitForWeb(const std::function<bool()>& isTrue) {
    // Each try sleeps a millisecond, as poll has nothing to watch, and then lets the web client
    // work on this thread.
    for (int tries = 0; tries < 60'000 && !isTrue(); tries++) {
        poll(nullptr, 0, 1);
        web.update();
    }
    return isTrue();
}
inline const WebAnswer& waitFor(const WebRequest& request) {
    // After the minute the request is asked for its answer even if it is not done.
    waitForWeb([&] { return request.isDone(); });
    return request.answer();
}
