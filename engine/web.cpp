#include "engine/web.h"

#include <arpa/inet.h>
#include <curl/curl.h>
#include <ifaddrs.h>
#include <net/if.h>
#include <pthread.h>
#include <sys/socket.h>

#include <algorithm>
#include <atomic>
#include <chrono>
#include <csignal>
#include <cstdlib>
#include <map>
#include <mutex>
#include <thread>

#include "engine/files.h"
#include "engine/game.h"
#include "engine/log.h"
#include "engine/tree.h"
#include "engine/until_closed.h"

using Clock = std::chrono::steady_clock;

Web web;

struct WebRequest::State {
    std::string address, form;
    bool isPost = false;
    std::filesystem::path file, certificates;
    std::function<void(const std::filesystem::path&)> check;
    Web::Done done;
    Web::Piece take;
    size_t longest = 0;
    std::chrono::duration<float> patience{};

    // On the other thread.
    CURL* transfer = nullptr;
    WebAnswer coming;
    std::unique_ptr<NewFile> newFile;
    size_t length = 0;
    bool isKeptInside = false;  ///< asked for plain http on another machine
    curl_off_t moved = 0;
    Clock::time_point lastMoved;

    // Between both.
    std::atomic<float> progress = 0;
    std::atomic<bool> isCancelled = false;

    // On the main thread.
    bool isDone = false;
    WebAnswer answer;
};

namespace {

const bool isInFrame = (game::at(game::Phase::input, [] { web.update(); }), true);

using State = WebRequest::State;

size_t take(char* bytes, size_t, size_t count, void* to) {
    auto& state = *static_cast<State*>(to);
    state.length += count;
    if (state.length > state.longest) return 0;
    if (state.newFile) return state.newFile->write({bytes, count}) ? count : 0;
    if (state.take) {
        long status = 0;
        curl_easy_getinfo(state.transfer, CURLINFO_RESPONSE_CODE, &status);
        if (WebAnswer{.status = static_cast<int>(status)}.isGood()) state.take({bytes, count});
        return count;
    }
    state.coming.body.append(bytes, count);
    return count;
}

int watch(void* of, curl_off_t length, curl_off_t received, curl_off_t, curl_off_t sent) {
    auto& state = *static_cast<State*>(of);
    if (length > 0) state.progress = static_cast<float>(received) / static_cast<float>(length);
    constexpr curl_off_t little = 1000;  // a server that dribbles is as good as a silent one
    if (std::abs(received + sent - state.moved) >= little) {
        state.moved = received + sent;
        state.lastMoved = Clock::now();
    }
    return state.isCancelled;
}

/// Plain http stays within this machine, whatever a name or a redirection says.
curl_socket_t openLocal(void* of, curlsocktype, curl_sockaddr* to) {
    auto* four = reinterpret_cast<sockaddr_in*>(&to->addr);
    auto* six = reinterpret_cast<sockaddr_in6*>(&to->addr);
    bool isLocal = to->family == AF_INET    ? ntohl(four->sin_addr.s_addr) >> 24 == 127
                   : to->family == AF_INET6 ? IN6_IS_ADDR_LOOPBACK(&six->sin6_addr)
                                            : false;
    static_cast<State*>(of)->isKeptInside = !isLocal;
    return isLocal ? socket(to->family, to->socktype, to->protocol) : CURL_SOCKET_BAD;
}

CURL* prepare(State& state) {
    CURL* one = state.transfer = curl_easy_init();
    bool isPlain = state.address.starts_with("http:");
    const char* protocol = isPlain ? "http" : "https";
    curl_easy_setopt(one, CURLOPT_URL, state.address.c_str());
    curl_easy_setopt(one, CURLOPT_PROTOCOLS_STR, protocol);
    curl_easy_setopt(one, CURLOPT_REDIR_PROTOCOLS_STR, protocol);
    if (isPlain) {
        curl_easy_setopt(one, CURLOPT_PROXY, "");
        curl_easy_setopt(one, CURLOPT_OPENSOCKETFUNCTION, openLocal);
        curl_easy_setopt(one, CURLOPT_OPENSOCKETDATA, &state);
    }
    if (!state.certificates.empty()) curl_easy_setopt(one, CURLOPT_CAINFO, state.certificates.c_str());
    if (state.isPost) {
        curl_easy_setopt(one, CURLOPT_POSTFIELDSIZE_LARGE, static_cast<curl_off_t>(state.form.size()));
        curl_easy_setopt(one, CURLOPT_POSTFIELDS, state.form.data());
    }
    curl_easy_setopt(one, CURLOPT_FOLLOWLOCATION, 1L);
    curl_easy_setopt(one, CURLOPT_MAXREDIRS, 5L);
    curl_easy_setopt(one, CURLOPT_NOSIGNAL, 1L);
    curl_easy_setopt(one, CURLOPT_QUICK_EXIT, 1L);
    curl_easy_setopt(one, CURLOPT_WRITEFUNCTION, take);
    curl_easy_setopt(one, CURLOPT_WRITEDATA, &state);
    curl_easy_setopt(one, CURLOPT_NOPROGRESS, 0L);
    curl_easy_setopt(one, CURLOPT_XFERINFOFUNCTION, watch);
    curl_easy_setopt(one, CURLOPT_XFERINFODATA, &state);
    return one;
}

/// In pieces: the library escapes no more than some megabytes at once, and a photo can be larger.
void addEscaped(std::string_view text, std::string& to) {
    constexpr size_t piece = 1 << 20;
    for (; !text.empty(); text.remove_prefix(std::min(piece, text.size()))) {
        char* escaped = curl_easy_escape(nullptr, text.data(), static_cast<int>(std::min(piece, text.size())));
        if (!escaped) throw std::bad_alloc();
        to += escaped;
        curl_free(escaped);
    }
}

/// The address without the server and without what may tell about a family.
std::string pathOf(const std::string& address) {
    size_t server = address.find("://");
    size_t path = address.find('/', server == address.npos ? 0 : server + 3);
    return path == address.npos ? "/" : address.substr(path, address.find_first_of("?#", path) - path);
}

}  // namespace

class Web::Worker {
public:
    Worker() : thread([this] { work(); }) {}
    ~Worker() {
        isEnding = true;
        wake();
        thread.join();
        curl_multi_cleanup(multi);
    }

    void add(std::shared_ptr<State> state) {
        std::lock_guard guard(mutex);
        added.push_back(std::move(state));
        wake();
    }
    void wake() { curl_multi_wakeup(multi); }

    std::shared_ptr<State> nextFinished() {
        std::lock_guard guard(mutex);
        if (finished.empty()) return {};
        auto next = std::move(finished.front());
        finished.erase(finished.begin());
        return next;
    }

private:
    void work() {
        // A server that hangs up must not end the app.
        sigset_t hungUp;
        sigemptyset(&hungUp);
        sigaddset(&hungUp, SIGPIPE);
        pthread_sigmask(SIG_BLOCK, &hungUp, nullptr);

        while (!isEnding) {
            begin();
            int running = 0, left = 0;
            curl_multi_perform(multi, &running);
            while (CURLMsg* message = curl_multi_info_read(multi, &left))
                if (message->msg == CURLMSG_DONE) end(message->easy_handle, message->data.result);
            giveUp();
            curl_multi_poll(multi, nullptr, 0, underWay.empty() && waiting.empty() ? 60'000 : 100, nullptr);
        }
        while (!underWay.empty()) end(underWay.begin()->first, CURLE_ABORTED_BY_CALLBACK);
    }

    void begin() {
        {
            std::lock_guard guard(mutex);
            std::ranges::move(added, std::back_inserter(waiting));
            added.clear();
        }
        for (auto& state : std::exchange(waiting, {})) {
            if (isBeingWritten(state->file)) {
                waiting.push_back(std::move(state));
                continue;
            }
            state->lastMoved = Clock::now();
            if (!state->file.empty()) state->newFile = std::make_unique<NewFile>(state->file);
            CURL* one = prepare(*state);
            underWay[one] = std::move(state);
            curl_multi_add_handle(multi, one);
        }
    }

    /// Downloads of the same file take turns.
    bool isBeingWritten(const std::filesystem::path& file) const {
        return !file.empty() && std::ranges::any_of(underWay, [&](auto& one) { return one.second->file == file; });
    }

    void giveUp() {
        for (auto it = underWay.begin(); it != underWay.end();) {
            auto& [one, state] = *it++;
            if (state->isCancelled)
                end(one, CURLE_ABORTED_BY_CALLBACK);
            else if (Clock::now() - state->lastMoved > state->patience)
                end(one, CURLE_OPERATION_TIMEDOUT);
        }
    }

    void end(CURL* one, CURLcode result) {
        auto state = std::move(underWay.extract(one).mapped());
        long status = 0;
        curl_easy_getinfo(one, CURLINFO_RESPONSE_CODE, &status);
        if (result == CURLE_OK)
            state->coming.status = static_cast<int>(status);
        else
            state->coming = {.error = state->length > state->longest ? "too long"
                                      : state->isKeptInside ? "plain http stays within this machine; other servers need https"
                                                            : curl_easy_strerror(result),
                             .isDeviceFull = state->newFile && result == CURLE_WRITE_ERROR && state->length <= state->longest};
        if (state->newFile) takeFile(*state);
        curl_multi_remove_handle(multi, one);
        curl_easy_cleanup(one);
        std::lock_guard guard(mutex);
        finished.push_back(std::move(state));
    }

    void takeFile(State& state) {
        if (state.coming.isGood()) try {
                if (state.check) state.check(state.newFile->side());
                if (!state.newFile->finish()) state.coming = {.error = "cannot be kept", .isDeviceFull = true};
            } catch (const std::exception& failure) {
                state.coming = {.error = failure.what()};
            }
        state.newFile.reset();
    }

    CURLM* multi = curl_multi_init();
    std::map<CURL*, std::shared_ptr<State>> underWay;
    std::vector<std::shared_ptr<State>> waiting;  ///< for the file that another one writes
    std::mutex mutex;
    std::vector<std::shared_ptr<State>> added, finished;
    std::atomic<bool> isEnding = false;
    std::thread thread;
};

bool WebRequest::isDone() const { return !state || state->isDone; }
float WebRequest::progress() const { return state ? state->progress.load() : 0; }
const WebAnswer& WebRequest::answer() const {
    static const WebAnswer none;
    return state ? state->answer : none;
}
void WebRequest::cancel() {
    if (state) state->isCancelled = true;
}

Web::Web() = default;
Web::~Web() = default;

WebRequest Web::get(const std::string& address, Done done) {
    auto state = std::make_shared<State>();
    state->address = address;
    state->done = std::move(done);
    state->longest = longestAnswer;
    return start(std::move(state));
}

WebRequest Web::read(const std::string& address, Piece take, Done done) {
    auto state = std::make_shared<State>();
    state->address = address;
    state->take = std::move(take);
    state->done = std::move(done);
    state->longest = longestDownload;
    return start(std::move(state));
}

WebRequest Web::post(const std::string& address, const Form& form, Done done) {
    auto state = std::make_shared<State>();
    state->address = address;
    state->done = std::move(done);
    state->longest = longestAnswer;
    state->isPost = true;
    for (auto& [name, value] : form) {
        if (!state->form.empty()) state->form += '&';
        addEscaped(name, state->form);
        state->form += '=';
        addEscaped(value, state->form);
    }
    return start(std::move(state));
}

WebRequest Web::download(const std::string& address, const std::filesystem::path& file, Done done,
                         std::function<void(const std::filesystem::path&)> check) {
    auto state = std::make_shared<State>();
    state->address = address;
    state->done = std::move(done);
    state->longest = longestDownload;
    state->file = file;
    state->check = std::move(check);
    return start(std::move(state));
}

WebRequest Web::start(std::shared_ptr<State> state) {
    // The libraries tidy up when the program ends. What is made after them goes before them, so the thread has ended then.
    static struct Libraries {
        Libraries() {
            curl_global_init(CURL_GLOBAL_DEFAULT);
            until_closed::add(giveUp);  // requests belong to the visit that has begun them
        }
        ~Libraries() { giveUp(); }
        static void giveUp() {
            web.worker.reset();
            web.posting = 0;
        }
    } libraries;
    state->patience = std::chrono::duration<float>(patience);
    state->certificates = certificates;
    if (!worker) worker = std::make_unique<Worker>();
    posting += state->isPost;
    worker->add(state);
    return WebRequest(std::move(state));
}

void Web::update() {
    if (!worker) return;
    while (auto state = worker->nextFinished()) {
        state->isDone = true;
        posting -= state->isPost;
        auto done = std::exchange(state->done, {});
        if (state->isCancelled) continue;
        state->answer = std::move(state->coming);
        const WebAnswer& answer = state->answer;
        if (!answer.isGood()) log("web: " + pathOf(state->address) + " " + answer.problem());
        if (done) guarded(nullptr, [&] { done(answer); });
    }
}

void Web::finishPosting(float seconds) {
    auto end = Clock::now() + std::chrono::duration<float>(seconds);
    while (posting > 0 && Clock::now() < end) {
        std::this_thread::sleep_for(std::chrono::milliseconds(5));
        update();
    }
}

std::function<bool()> isNetworkReachable = [] {
    ifaddrs* all = nullptr;
    if (getifaddrs(&all) != 0) return true;  // then a request will tell
    bool isReachable = false;
    for (ifaddrs* one = all; one; one = one->ifa_next) {
        bool hasAddress = one->ifa_addr && (one->ifa_addr->sa_family == AF_INET || one->ifa_addr->sa_family == AF_INET6);
        isReachable |= hasAddress && one->ifa_flags & IFF_UP && !(one->ifa_flags & IFF_LOOPBACK);
    }
    freeifaddrs(all);
    return isReachable;
};
