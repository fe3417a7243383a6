#include "tools/workshop/command.h"

#include <signal.h>

#include <iostream>
#include <sstream>
#include <thread>

#include "engine/data_folder_claim.h"
#include "engine/settings.h"
#include "tools/workshop/accounts/account_service.h"

namespace {

constexpr const char* help =
    "  good | failing | silent | nonsense    how it answers from now on\n"
    "  accept ADDRESS | refuse ADDRESS       a teacher's document\n"
    "  administrator ADDRESS\n"
    "  end\n";

/// False at the end.
bool obey(AccountService& service, const std::string& line) {
    using Mood = AccountService::Mood;
    static const std::map<std::string, Mood> moods{
        {"good", Mood::good}, {"failing", Mood::failing}, {"silent", Mood::silent}, {"nonsense", Mood::nonsense}};
    std::istringstream words(line);
    std::string word, address;
    words >> word >> address;
    if (word == "end") return false;
    if (auto mood = moods.find(word); mood != moods.end())
        service.setMood(mood->second);
    else if (word == "accept" || word == "refuse")
        service.judge(address, word == "accept");
    else if (word == "administrator")
        service.makeAdministrator(address);
    else
        std::cout << help;
    return true;
}

/// Without one the address that the app ships with counts. The app writes this file, too, so it is read anew each time. Gives
/// back what stood there.
std::optional<std::string> tellApp(const std::optional<std::string>& address) {
    Settings settings("settings.json", {.lastCopy = true});
    auto before = settings.has("BASEURL") ? std::optional(settings.get("BASEURL", "")) : std::nullopt;
    address ? settings.set("BASEURL", *address) : settings.remove("BASEURL");
    settings.save();
    finishWriting();
    return before;
}

/// Ctrl+C, or the end of the terminal, only ends the wait for a line: the app's settings are put back first. A second one ends
/// all at once.
void endGently() {
    struct sigaction gently {};
    gently.sa_handler = [](int) {};
    gently.sa_flags = SA_RESETHAND;
    for (int signal : {SIGINT, SIGTERM, SIGHUP}) sigaction(signal, &gently, nullptr);
}

const Command accountServiceCommand(
    "account-service", "", "plays the account service for the app on this machine, until it is told to end", [](const Words&) {
        AccountService service([](auto& address, auto& password) {
            std::cout << "The one-time password for " << address << " is " << password << std::endl;
        });
        endGently();
        auto before = tellApp(service.address());
        std::cout << "Start the app now: it finds this account service by itself. Here you can say:\n" << help;
        std::string line;
        while (std::getline(std::cin, line) && obey(service, line)) {
        }
        for (bool isTold = false; !claimDataFolder(); isTold = true) {  // the app would write it back
            if (!isTold) std::cout << "It ends as soon as you have closed the app." << std::endl;
            std::this_thread::sleep_for(std::chrono::seconds(1));
        }
        tellApp(before);
    });

}  // namespace
