#pragma once
#include <filesystem>
#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

/// What came of a request.
struct WebAnswer {
    int status = 0;  ///< the server's code; 0 if no whole answer came: no connection, silence, cut off, too long
    std::string body;
    std::string error;          ///< why there is no whole answer
    bool isDeviceFull = false;  ///< it came, but could not be kept

    bool isGood() const { return status >= 200 && status < 300; }
    /// Why it is not good.
    std::string problem() const { return error.empty() ? std::to_string(status) : error; }
};

/// A request on its way; without one there is nothing to wait for. It goes on when this is let go.
class WebRequest {
public:
    struct State;
    WebRequest() = default;
    explicit WebRequest(std::shared_ptr<State> state) : state(std::move(state)) {}
    bool isDone() const;
    /// How much of the answer is there, from 0 to 1.
    float progress() const;
    /// Empty until it is done.
    const WebAnswer& answer() const;
    /// Gives it up; nothing is called back.
    void cancel();

private:
    std::shared_ptr<State> state;
};

/// Talks to servers on a thread of its own; answers arrive on the main thread, once a frame. Only https, with the
/// server's certificate checked, or plain http within this machine.
class Web {
public:
    using Done = std::function<void(const WebAnswer&)>;
    /// Gets a piece of an answer, on the other thread.
    using Piece = std::function<void(std::string_view)>;
    using Form = std::vector<std::pair<std::string, std::string>>;

    Web();
    ~Web();

    WebRequest get(const std::string& address, Done done = {});
    /// For what can be used while it arrives; `body` stays empty. A server's page about a failure is no piece of it.
    WebRequest read(const std::string& address, Piece take, Done done = {});
    WebRequest post(const std::string& address, const Form& form, Done done = {});
    /// The file takes its place when it is whole, flushed, and `check` (on the other thread) has not thrown.
    WebRequest download(const std::string& address, const std::filesystem::path& file, Done done = {},
                        std::function<void(const std::filesystem::path&)> check = {});

    /// Hands over what has arrived. The frame does so.
    void update();
    /// Gives forms that are being sent so many seconds to arrive. Called before the app ends.
    void finishPosting(float seconds);

    float patience = 20;                 ///< seconds in which next to nothing comes until a request is given up
    size_t longestAnswer = 32 << 20;     ///< bytes
    size_t longestDownload = 500 << 20;  ///< bytes
    std::filesystem::path certificates;  ///< of those to trust, for a device whose system does not hand them out

private:
    WebRequest start(std::shared_ptr<WebRequest::State> state);

    class Worker;
    std::unique_ptr<Worker> worker;
    int posting = 0;
};

extern Web web;

/// Whether the device has any network. Devices and tests put their own answer here.
extern std::function<bool()> isNetworkReachable;
