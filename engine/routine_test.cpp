#include "engine/routine.h"

#include <gtest/gtest.h>

#include "engine/game.h"
#include "engine/log.h"
#include "engine/while.h"

namespace waiting {

class Patient : public Component {
public:
    COMPONENT(Patient, Component)
    bool isWaiting = false, hasGoneOn = false;
    void waitFor(std::function<bool()> condition) { run(waitingFor(std::move(condition))); }

private:
    Routine waitingFor(std::function<bool()> condition) {
        While waiting(isWaiting);
        co_await until([&condition] { return condition(); });
        hasGoneOn = true;
    }
};

TEST(Routine, EndsWithAConditionThatFailsOrStopsIt) {
    std::vector<std::string> mistakes;
    setLogListener([&](auto line) { mistakes.emplace_back(line); });
    auto patient = createObject("Patient")->add<Patient>();
    auto friendOfHis = createObject("Friend");
    auto endsWith = [&](std::function<bool()> condition) {
        patient->waitFor(std::move(condition));
        for (int i = 0; i < 3; i++) game::step();
        return !patient->isWaiting && !patient->hasGoneOn;
    };
    friendOfHis->destroy();
    game::step();
    EXPECT_TRUE(endsWith([&] { return friendOfHis->isShown(); }));
    EXPECT_EQ(mistakes.size(), 1u) << "told once, not in every frame";
    EXPECT_TRUE(endsWith([&] {
        patient->hide();
        return true;
    }));
    setLogListener({});
    game::reset();
}

}  // namespace waiting
