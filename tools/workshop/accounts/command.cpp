#include "tools/workshop/command.h"

#include <iostream>
#include <sstream>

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

const Command command("account-service", "", "plays the account service for the app on this machine, until it is told to end",
                      [](const Words&) {
                          AccountService service([](auto& address, auto& password) {
                              std::cout << "The one-time password for " << address << " is " << password << std::endl;
                          });
                          bool hadOwn = settings.has("BASEURL");  // else the address that the app ships with counts again
                          std::string before = settings.get("BASEURL", "");
                          settings.set("BASEURL", service.address());
                          settings.save();
                          std::cout << "Start the app now: it finds this account service by itself. Here you can say:\n" << help;
                          std::string line;
                          while (std::getline(std::cin, line) && obey(service, line)) {
                          }
                          if (hadOwn)
                              settings.set("BASEURL", before);
                          else
                              settings.remove("BASEURL");
                          settings.save();
                          finishWriting();
                      });

}  // namespace
