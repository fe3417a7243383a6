#pragma once
#include <functional>
#include <map>
#include <optional>
#include <string>
#include <vector>

#include "engine/web.h"

/// Whose account was opened, and the session in the words that the service wants to hear again.
struct Session {
    std::string userId;
    std::string text;
};

/// What the account service says about sign-ins, passwords and documents. What an answer leaves out is 0 or none.
struct AccountAnswer {
    int code = 0;
    std::optional<Session> session;

    /// None if the text is no such answer.
    static std::optional<AccountAnswer> from(const std::string& text);
};

/// What it says about backups.
struct BackupAnswer {
    using Copy = std::map<std::string, std::string>;  ///< by the names of the form's fields
    int code = 0;
    std::optional<Copy> data;

    /// None if the text has nothing that such an answer has.
    static std::optional<BackupAnswer> from(const std::string& text);
};

/// Asks the account service. Requests outlive the scene that sent them.
struct AccountServer {
    /// There is a network, and the device knows an account service.
    static bool isReachable();
    /// The same, and tells the grown-up if not.
    static bool checkOnline();

    /// The way there. A test can put another one in its place.
    static inline std::function<void(const std::string& url, const Web::Form&, const Web::Done&)> post =
        [](auto& url, auto& form, auto& done) { web.post(url, form, done); };

    /// `onError` is called instead when the service cannot be reached, stays silent or talks nonsense.
    template <class Answer>
    static void postAPICall(const std::string& url, const Web::Form& form, std::function<void()> onError,
                            std::function<void(const Answer&)> onComplete) {
        post(url, form, [onError, onComplete](const WebAnswer& reply) {
            auto answer = reply.isGood() ? Answer::from(reply.body) : std::nullopt;
            answer ? onComplete(*answer) : onError();
        });
    }
};
