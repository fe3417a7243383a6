#pragma once
#include <functional>
#include <optional>
#include <string>

#include "engine/event.h"
#include "home/accounts/account_server.h"

/// Whose account this device uses. The address and the session are the keys to a child's progress: they lie in the
/// protected settings, and nothing of them is logged.
struct Account {
    enum class Teacher { none, underReview, verified };

    static bool isParent();
    static Teacher teacher();
    static bool isSignedIn() { return isParent() || teacher() == Teacher::verified; }
    static std::string mail();
    static std::string session();

    /// What the next requests need, once the service has accepted a password.
    static void remember(const std::string& mail, const std::optional<Session>& session);
    static void setParent();
    static void setTeacher(Teacher to);
    static void setAdministrator();
    static void forget();
    /// Keeps a last backup, forgets the account, and tells the service. While the service is away it stays signed in, and that is
    /// called back.
    static void signOut(const std::function<void()>& ifNotKept = [] {});
    /// A session that nobody wants any more: the account can be opened elsewhere.
    static void giveBack(const Session& unwanted);
    /// When the app starts, too: until the service has heard of the sign-out, no other device can use the account.
    static void finishSigningOut();

    static inline Event<> onChanged;
};
