#pragma once
#include <functional>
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
struct ReceivedData {
    int code = 0;
    std::optional<Session> session;

    /// None if the text is no such answer.
    static std::optional<ReceivedData> from(const std::string& text);
};

/// What it says about backups.
struct GetJsondata {
    struct Data {
        std::vector<std::string> json;  ///< players' records, of which the first counts
        std::string csvjson, json_list, img_obj, audio_obj;
    };
    int code = 0;
    Data data;

    static std::optional<GetJsondata> from(const std::string& text);
};

/// Asks the account service. Requests outlive the scene that sent them.
struct APIManager {
    /// There is a network, and the device knows an account service.
    static bool isReachable();
    /// The same, and tells the grown-up if not.
    static bool isOnline();

    /// `OnError` is called instead when the service cannot be reached, stays silent or talks nonsense.
    template <class Answer>
    static void PostAPIcall(const std::string& url, const Web::Form& form, std::function<void()> OnError,
                            std::function<void(const Answer&)> OnComplete) {
        web.post(url, form, [OnError, OnComplete](const WebAnswer& reply) {
            auto answer = reply.isGood() ? Answer::from(reply.body) : std::nullopt;
            answer ? OnComplete(*answer) : OnError();
        });
    }
};
