#pragma once
#include <map>
#include <mutex>
#include <string>
#include <vector>

#include "engine/test_server.h"

/// An account service on this machine: it knows whom it has sent a password, who is signed in where, whose documents are
/// being looked at, and keeps backups as long as it runs. An account is open on one device at a time.
class AccountService {
public:
    enum class Mood { good, failing, silent, nonsense };

    /// `mail` delivers the one-time passwords.
    explicit AccountService(std::function<void(const std::string& email, const std::string& password)> mail);

    std::string address() const { return server / ""; }
    void setMood(Mood to);
    /// What came of a teacher's document.
    void judge(const std::string& email, bool isAccepted);
    void makeAdministrator(const std::string& email);

    /// The fields of the forms in which an account's progress came.
    using Backup = std::map<std::string, std::string>;
    Backup backupOf(const std::string& email);
    void setBackup(const std::string& email, const Backup& backup);
    std::vector<TestServer::Request> requests() { return server.requests(); }
    /// What it says to a form, for a test that does without a network.
    std::string replyTo(const std::string& path, const std::map<std::string, std::string>& form);

private:
    using Request = TestServer::Request;
    enum class Document { missing, underReview, accepted, refused };
    struct Account {
        std::string password;  ///< the one that is on its way
        std::string device;    ///< where it is open
        std::string userId;    ///< of the running session
        Document document = Document::missing;
        bool isAdministrator = false;
        Backup backup;
    };

    void serve(const std::string& path, std::function<std::string(const Request&)> answer);
    void serveBackup(const std::string& path, const std::vector<std::string>& fields);
    std::string signIn(const Request& request);
    std::string openParent(const Request& request);
    std::string openTeacher(const Request& request);
    std::string takeDocument(const Request& request);
    std::string tellStatus(const Request& request);
    std::string signOut(const Request& request);

    static std::string open(Account& account, const Request& request, int code);
    /// None unless the form has the account's address and its session.
    Account* sessionOf(const Request& request);

    std::function<void(const std::string&, const std::string&)> mail;
    std::mutex mutex;
    Mood mood = Mood::good;
    std::map<std::string, Account> accounts;
    std::map<std::string, std::function<std::string(const Request&)>> answers;
    TestServer server;  ///< the last one: it ends before what it uses
};
