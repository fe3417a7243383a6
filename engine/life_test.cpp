/*
 * Tests in which order scenes and components are created, enabled, started and destroyed, how
 * scene texts and templates are read, which mistakes are told, and what hidden, switched off,
 * copied or destroyed things still do. Small components tell of their callbacks in one shared
 * string, the story, which tests compare word by word. The fixture writes its scenes into a folder
 * of its own and empties the story before each test. A scene that is opened comes with the next
 * step, so tests open, step and then look.
 */
#include <gtest/gtest.h>

#include <fstream>

#include "engine/camera.h"
#include "engine/collider.h"
#include "engine/content.h"
#include "engine/log.h"
#include "engine/test_folder.h"
#include "engine/touch.h"

// How scenes and the things in them come, live and go.
namespace shadows {

std::string story;
void tell(const std::string& what) { story += (story.empty() ? "" : " ") + what; }

class Silhouette : public Component {
public:
    COMPONENT(Silhouette, Component)
    void created() override { tell(name() + "-created"); }
    void enabled() override { tell(name() + "-enabled"); }
    // Tells first and hides then. Because it is hidden, a later show() enables it a second time,
    // which the story shows.
    void started() override {
        tell(name() + "-started");
        hide();
    }
    void destroyed() override { tell(name() + "-destroyed"); }
};
class Stage : public Manager {
public:
    MANAGER(Stage, Manager)
    void created() override { tell("stage-created"); }
    // The silhouettes have hidden themselves by now, so the search must include hidden ones, and
    // it finds them in that state because the manager starts last.
    void started() override {
        for (auto& one : findAll<Silhouette>(true)) one->show();
        tell("stage-opens");
    }
    void destroyed() override { tell("stage-destroyed"); }
};
class Room : public Manager {
public:
    MANAGER(Room, Manager)
};
class Curtain : public Component {
public:
    COMPONENT(Curtain, Component, ropes, speed)
    std::vector<Ref<Object>> ropes;
    float speed = 1;
    // An empty text means that nothing is wrong; any other is logged with the file and line of the
    // component.
    std::string mistakeInScene() const override { return ropes.size() == 2 ? "" : "a curtain hangs on two ropes"; }
};
class VelvetCurtain : public Curtain {
public:
    COMPONENT(VelvetCurtain, Curtain, length)
    float length = 0;
    // Changes the default of an inherited field; a scene or template that names the field still
    // has the last word.
    VelvetCurtain() { speed = 2; }
};
class CurtainCord : public Component {
public:
    COMPONENT(CurtainCord, Component, draws)
    Ref<Curtain> draws;
};
class Puppet : public Component {
public:
    // The manager's instance shows whether the scene was still whole when the finger's hold ended.
    COMPONENT(Puppet, Component)
    void released() override { tell(Stage::instance ? "puppet-let-go" : "puppet-lost"); }
};
class Marker : public Component {
public:
    COMPONENT(Marker, Component)
    void started() override { destroy(); }
};

class Steeple : public Component {
public:
    // Makes the method known by name, so that a scene text can call it, as pull="Steeple.ring"
    // does.
    COMPONENT(Steeple, Component)
    OPERATIONS(Steeple, ring)
    void ring() { tell(name() + "-rings"); }
};
class BellRope : public Component {
public:
    COMPONENT(BellRope, Component, pull)
    Action pull;
};

struct Life : testing::Test {
    void SetUp() override {
        std::filesystem::create_directories(content / "scenes/shadows");
        write("Shadows", R"(<object name="cat"><Silhouette/></object><object name="dog"><Silhouette/></object>
                            <object name="Stage"><Stage/></object><object name="Eye"><Camera size="3"/></object>)");
        write("Sky", R"(<object name="bird"><Silhouette/></object><object name="Eye"><Camera size="7"/></object>)");
        setContentFolder(content.path);
        // Things destroyed at the end of an earlier test may have told of it.
        story.clear();
    }
    void TearDown() override {
        game::reset();
        setContentFolder({});
        setLogListener({});
    }
    void write(const std::string& name, const std::string& objects) {
        // The scene's tag stands on the same line as the first object, so line numbers in mistakes
        // count from the start of the text given here.
        std::ofstream(content / ("scenes/shadows/" + name + ".xml")) << "<scene>" << objects << "</scene>";
    }
    static void steps(int count) {
        for (int i = 0; i < count; i++) game::step();
    }
    TestFolder content;
};

TEST_F(Life, AllIsReadyWhenTheManagerOpensTheScene) {
    openScene("Shadows");
    steps(1);
    // All are created before the first is enabled, and all enabled before the first is started.
    // The manager is created first, though it stands behind cat and dog in the text, and started
    // last. The second pair of enabled words comes from its show().
    EXPECT_EQ(story,
              "stage-created cat-created dog-created cat-enabled dog-enabled cat-started dog-started "
              "cat-enabled dog-enabled stage-opens");
    EXPECT_TRUE(findObject("cat")) << "it hid itself at its start, then the stage showed it";
}

TEST_F(Life, AComponentSaysWhatItMissesInItsScene) {
    std::string mistakes;
    setLogListener([&](std::string_view line) { mistakes += line; });
    write("Theatre", R"(<object name="a"/><object name="b"/>
                        <object name="good"><Curtain ropes="a, b"/></object>
                        <object name="bad"><Curtain ropes="a"/></object>)");
    checkScene("Theatre");
    EXPECT_NE(mistakes.find("Theatre.xml:3: a curtain hangs on two ropes"), std::string::npos) << mistakes;
    EXPECT_EQ(mistakes.find("Theatre.xml:2"), std::string::npos);
}

TEST_F(Life, AMistakeInASceneIsToldWhereItStands) {
    struct {
        const char *objects, *mistake;
    } cases[] = {
        {"<object name=\"a\">\n<object name=\"b\">\n<object/></object>\n", "Attic.xml:1: <object> does not end"},
        {"<object order=\"3\"/>", "Attic.xml:1: an object without a picture has no order"},
        {"<template name=\"A\"><Curtain ropes=\"Rope, Rope\"/></template>\n<template name=\"B\"><object "
         "name=\"Rope\"/></template>",
         "Attic.xml:1: Rope is found only in another template, B"},
        {"\n<object><Curtain ropes=\"Ropes/*\"/></object>", "Attic.xml:2: there is no object called Ropes"},
    };
    for (auto& [objects, mistake] : cases) {
        std::string mistakes;
        setLogListener([&](std::string_view line) { mistakes += line; });
        write("Attic", objects);
        checkScene("Attic");
        EXPECT_NE(mistakes.find(mistake), std::string::npos) << mistake << "\nin\n" << mistakes;
    }
}

TEST_F(Life, NoSceneIsTooDeepForTheStack) {
    // Returns all that was logged, joined without anything between, so two mistakes stand directly
    // behind each other in the expected text. The object called last shows that a mistake does not
    // end the building of the scene.
    auto mistakesIn = [this](const std::string& objects) {
        std::string mistakes;
        setLogListener([&](std::string_view line) { mistakes += line; });
        write("Attic", objects + "<object name=\"last\"/>");
        setContentFolder(content.path);
        openScene("Attic");
        steps(1);
        EXPECT_TRUE(findObject("last")) << "the rest is built all the same";
        return mistakes;
    };
    auto addTemplate = [this](const std::string& name, const std::string& objects) {
        std::ofstream(content.path / "scenes/shadows" / (name + ".template.xml")) << "<template>" << objects << "</template>";
    };
    // Ten thousand objects, each in the one before. The whole log is compared, so the mistake must
    // be told once and not for each object that is too deep.
    std::string many, end;
    for (int i = 0; i < 10'000; i++) many += "<object>", end += "</object>";
    EXPECT_EQ(mistakesIn(many + end), "shadows/Attic.xml:1: too many objects lie in one another");

    EXPECT_EQ(mistakesIn("<template name=\"chick\">\n<object><object from=\"chick\"/></object></template>"),
              "shadows/Attic.xml:2: the template chick contains itself");
    addTemplate("egg", "<object from=\"shadows/hen\"/>");
    addTemplate("hen", "\n<object from=\"shadows/egg\"/><object from=\"shadows/hen\"/>");
    EXPECT_EQ(mistakesIn("<object from=\"shadows/egg\"/>"),
              "shadows/hen.template.xml:2: the template shadows/egg contains itself"
              "shadows/hen.template.xml:2: the template shadows/hen contains itself");

    // Here no template contains itself: each box asks for the next, so it is the depth that has to
    // end the building.
    for (int i = 0; i < 3000; i++)
        addTemplate("box" + std::to_string(i), "<object from=\"shadows/box" + std::to_string(i + 1) + "\"/>");
    EXPECT_NE(mistakesIn("<object from=\"shadows/box0\"/>").find("too many objects lie in one another"), std::string::npos);
}

TEST_F(Life, MistakesInSceneryAreFoundOnTheirLineAndASceneNeedsACamera) {
    std::string mistakes;
    setLogListener([&](std::string_view line) { mistakes += line; });
    write("Garden", R"(<object name="a"/>
      <scenery>
        layer meadow
        tree 1 -2
        tree 1
      </scenery>)");
    checkScene("Garden");
    setLogListener({});  // pictures are still being read beside the test
    EXPECT_NE(mistakes.find("Garden.xml:5: tree has no place"), std::string::npos) << mistakes;
    EXPECT_EQ(mistakes.find("Garden.xml:4"), std::string::npos) << mistakes;
    EXPECT_NE(mistakes.find("Garden.xml:1: nobody can see or touch the scene"), std::string::npos) << mistakes;
}

TEST_F(Life, AHiddenTemplateThatASceneShowsWakesWithTheScene) {
    write("Attic", R"(<template name="ghost" shown="no"><Silhouette/></template>
                      <object name="cat"><Silhouette/></object><object from="ghost" shown="yes"/>)");
    setContentFolder(content.path);
    openScene("Attic");
    steps(1);
    // The ghost's words alternate with the cat's: shown="yes" on the object outweighs the
    // template's "no" before anything wakes, so the ghost is not enabled afterwards.
    EXPECT_EQ(story, "cat-created ghost-created cat-enabled ghost-enabled cat-started ghost-started");
}

TEST_F(Life, ACopyHasTheFieldsOfATemplateInItsOwnText) {
    // The corner's copy names just the offset, so the size of 2 by 3 comes from the trunk and the
    // offset of 4 by 4 from the corner.
    write("Attic", R"(<template name="trunk"><Box size="2 3" offset="1 1"/></template>
                      <template name="corner"><object from="trunk"><Box offset="4 4"/></object></template>
                      <object from="corner"/>)");
    setContentFolder(content.path);
    openScene("Attic");
    steps(1);
    auto box = findFirst<Box>();
    EXPECT_EQ(*box->size, (Vec2{2, 3}));
    EXPECT_EQ(*box->offset, (Vec2{4, 4}));
}

TEST_F(Life, AKindOfOnesOwnTakesThePlaceOfTheTemplatesComponent) {
    write("Stage", R"(<template name="plain"><Curtain ropes="a, b"/><object name="a"/>
                        <object name="b"><CurtainCord draws="plain"/></object></template>
                      <template name="red" from="plain"><VelvetCurtain length="3"/></template>
                      <object from="red"/>)");
    setContentFolder(content.path);
    openScene("Stage");
    steps(1);
    auto curtain = findFirst<VelvetCurtain>();
    // A velvet curtain is a curtain too, so two would be found here if it had been added beside
    // the template's own.
    EXPECT_EQ(findAll<Curtain>().size(), 1u);
    EXPECT_EQ(curtain->ropes.size(), 2u) << "with the fields that the template names";
    EXPECT_EQ(curtain->speed, 2) << "and defaults of its own for the others";
    // The cord names the template's curtain by the name "plain", and in the copy this must lead to
    // the velvet one that took its place.
    EXPECT_EQ(findFirst<CurtainCord>()->draws, curtain);
}

TEST_F(Life, ATemplateCallsWhoIsInItsSceneWhateverWasLoadedBefore) {
    std::ofstream(content.path / "scenes/shadows/tower.template.xml") << R"(<template name="tower"><Steeple/></template>)";
    std::ofstream(content.path / "scenes/shadows/cord.template.xml")
        << R"(<template name="cord"><BellRope pull="Steeple.ring"/></template>)";
    write("Church", R"(<object from="shadows/tower"/>)");
    write("School", R"(<object name="porch"><Steeple/><object from="shadows/cord"/></object>)");
    setContentFolder(content.path);
    // Church comes first so that the tower, which has a steeple too, is loaded before the cord
    // looks for one. In School the cord must find the porch.
    for (auto scene : {"Church", "School"}) {
        openScene(scene);
        steps(1);
    }
    findFirst<BellRope>()->pull();
    EXPECT_EQ(story, "porch-rings");
}

TEST_F(Life, ANewSceneComesWhenTheOldOneIsGone) {
    openScene("Shadows");
    steps(1);
    auto suitcase = createObject("suitcase");
    createObject("teddy", suitcase);
    // The teddy is not made lasting itself; it stays because it lies in the suitcase.
    suitcase->makeLasting();
    stopTime();
    story.clear();
    openScene("Sky");
    // Opening is only an order until the next step, so the old scene is still there.
    EXPECT_TRUE(isOpen("Shadows"));
    steps(1);
    // The whole old scene is destroyed, its manager last, before anything of the new one is
    // created.
    EXPECT_EQ(story, "cat-destroyed dog-destroyed stage-destroyed bird-created bird-enabled bird-started");
    EXPECT_TRUE(findObject("teddy"));
    EXPECT_FALSE(isTimeStopped()) << "a new scene starts the time again";

    std::string logged;
    setLogListener([&](std::string_view line) { logged = line; });
    EXPECT_TRUE(openScene("Nowhere").hasFailed());
    steps(1);
    EXPECT_EQ(logged, "there is no scene called Nowhere");
    // A scene that cannot be opened leaves the present one in place.
    EXPECT_TRUE(isOpen("Sky"));
}

TEST_F(Life, ASceneOnTopGivesTheCameraAndTakesInNewObjects) {
    openScene("Shadows");
    steps(1);
    addScene("Sky");
    steps(1);
    EXPECT_TRUE(isOpen("Shadows") && isOpen("Sky"));
    // The sizes tell the cameras apart: 7 is the one from Sky, 3 the one from Shadows.
    EXPECT_EQ(mainCamera()->size, 7);
    EXPECT_EQ(createObject("cloud")->scene().name, "Sky");
    bool isClosed = false;
    closeScene("Sky", [&] { isClosed = true; });
    steps(1);
    EXPECT_TRUE(isClosed);
    EXPECT_EQ(mainCamera()->size, 3);
    // The cloud was made while Sky lay on top, so it belonged to Sky and went with it.
    EXPECT_FALSE(findObject("cloud"));
    EXPECT_EQ(createObject("mouse")->scene().name, "Shadows");
}

TEST_F(Life, WhatIsHeldIsLetGoBeforeItsSceneEnds) {
    openScene("Shadows");
    steps(1);
    auto puppet = createObject("puppet");
    puppet->add<Box>()->size = {9, 9};
    puppet->add<Puppet>();
    input::fingerDown(0, {screenWidth() / 2, screenHeight / 2});
    steps(1);
    story.clear();
    openScene("Sky");
    steps(1);
    // Only the first word counts here, as the destroyed silhouettes and stage tell theirs after
    // it. Had the stage gone first, the word would be puppet-lost.
    EXPECT_EQ(story.substr(0, story.find(' ')), "puppet-let-go");
    input::fingerUp(0);
}

TEST_F(Life, WhatLeavesIsNotFound) {
    createObject("marker")->add<Marker>();
    EXPECT_TRUE(findFirst<Marker>());
    int found = -1;
    game::step();
    found = static_cast<int>(findAll<Marker>(true).size());
    EXPECT_EQ(found, 0) << "it left at its start";

    auto old = createObject("room")->add<Room>();
    old->destroy();
    // No step lies between the two, so the new room must take over the instance at once, and the
    // old one must not clear it later.
    auto next = createObject("room")->add<Room>();
    EXPECT_TRUE(Room::instance.get() == next.get()) << "in the call that destroyed the old one";
    EXPECT_EQ(findAll<Room>().size(), 1u);
    auto late = createObject("late");
    late->add<Silhouette>();
    late->destroy();
    steps(1);
    // It was destroyed before the step in which it would have started; words from its creation may
    // well be in the story.
    EXPECT_EQ(story.find("late-started"), std::string::npos) << "what leaves is not started any more";
}

class Lodger : public Component {
public:
    COMPONENT(Lodger, Component, mark)
    std::string mark;
    int frames = 0, ticks = 0, heard = 0;
    Event<int> rings;
    void frame() override { frames++; }
    void tick() { ticks++; }
    void hear(int) { heard++; }
    void wake() { run(waking()); }
    // Ticks once in each frame for as long as it is allowed to run; it has no end of its own.
    Routine waking() {
        for (;;) {
            tick();
            co_await nextFrame();
        }
    }
};

TEST_F(Life, HidingSwitchingOffAndPuttingAside) {
    auto lodger = createObject("lodger")->add<Lodger>();
    Event<int> bell;
    bell.listen(lodger.get(), &Lodger::hear);
    auto& one = *lodger;
    // Brings the lodger back to the same beginning, applies the change and counts over three
    // steps. These last 0.05 seconds, as long as the tween, so x has come to about 1. The call is
    // due every 0.01 seconds but comes once a step, so 3 times and not 5. The counters are cleared
    // after the change, so what it ticks itself is left out.
    auto count = [&](auto change) {
        one.stopCalls();
        one.stopRoutines();
        one.setPosition({});
        change();
        one.every(0.01f, 0.01f, &Lodger::tick);
        one.move(&one, {1, 0}, 0.05f);
        one.frames = one.ticks = one.heard = 0;
        steps(3);
        bell(1);
        return std::vector<int>{one.frames, one.ticks, one.heard, one.position().x > 0.9f};
    };
    using All = std::vector<int>;
    steps(1);
    EXPECT_EQ(count([] {}), (All{3, 3, 1, 1}));
    EXPECT_EQ(count([&] { one.setOn(false); }), (All{0, 3, 1, 1})) << "off: no frames, but calls and events";
    one.setOn(true);
    // Were the routine still running, it would add a tick in each step and make 6 of the 3.
    EXPECT_EQ(count([&] {
                  one.wake();
                  one.hide();
              }),
              (All{0, 3, 1, 1}))
        << "hidden: its routines end, calls and tweens go on";
    one.show();
    // The call and the tween are begun while the lodger is aside, and they wait; the bell passes
    // it over too.
    EXPECT_EQ(count([] { putAside(""); }), (All{0, 0, 0, 0})) << "aside: its time stands still";
    // The tween is left alone, so after the return its three steps bring x to 1.
    one.stopCalls();
    one.frames = 0;
    takeBack("");
    steps(3);
    EXPECT_EQ(one.frames, 3);
    EXPECT_EQ(one.position().x, 1) << "it goes on where it stood";

    bool isCalled = false;
    one.after(0.01f, [&] { isCalled = true; });
    one.move(&one, {}, 0.01f).then([&] { isCalled = true; });
    one.wake();
    one.destroy();
    steps(3);
    EXPECT_FALSE(isCalled) << "destroying ends all three without a call";
    bell(1);
    EXPECT_EQ(bell.count(), 0u);
}

TEST_F(Life, EventsPassOverThoseThatHaveLeftAndThoseThatFail) {
    Event<> bell;
    std::string heard;
    // The listener outlives this function, so it holds copies of the name and the call; the text
    // it writes to belongs to the test and is shared.
    auto guest = [&](const std::string& name, std::function<void()> call) {
        auto made = createObject(name)->add<Lodger>();
        bell.listen(made.get(), [=, &heard] {
            heard += name;
            call();
        });
        return made;
    };
    // Declared before the guests because the first one's call refers to it; it is filled by the
    // time the bell rings.
    Ref<Lodger> third;
    setLogListener([](std::string_view) {});
    guest("a", [&] { third->destroy(); });
    guest("b", [] { throw std::runtime_error("hiccup"); });
    third = guest("c", [] {});
    guest("d", [&] { guest("e", [] {}); });
    bell();
    // The first guest destroys c before its turn, the second one throws and d is called all the
    // same, and e is added too late for this ring.
    EXPECT_EQ(heard, "abd") << "who comes during the call is called from the next one on";
}

TEST_F(Life, WhatIsMadeDuringAFrameStartsBeforeItIsSeen) {
    auto door = createObject("door")->add<Steeple>();
    auto make = [&] { createObject("s")->add<Silhouette>(); };
    // The call is a parameter by value, so the routine keeps its own copy while it waits; a
    // capture would end with the lambda.
    auto later = [](std::function<void()> call) -> Routine {
        co_await endOfFrame();
        call();
    };
    std::pair<const char*, std::function<void()>> cases[] = {
        {"a delayed call", [&] { door->after(0, make); }},
        {"a tween",
         [&] {
             door->move(door, {1, 0}, 0).then(make);
         }},
        {"a routine at the frame's end", [&] { door->run(later(make)); }},
    };
    for (auto& [who, begin] : cases) {
        steps(1);
        begin();
        // Steps go one at a time and stop at the first word told, so a start that waited for the
        // next step would be missing from the story.
        story.clear();
        while (story.empty()) steps(1);
        EXPECT_EQ(story, "s-created s-enabled s-started") << who;
    }
}

TEST_F(Life, CopiesStartLaterSoThatTheyCanBeSetUp) {
    auto original = createObject("lodger")->add<Lodger>();
    original->mark = "old";
    auto hat = createObject("hat", original);
    hat->hide();
    auto twin = copy(original);
    twin->mark = "new";
    // The copy has a text of its own, and a child that was hidden is hidden in the copy too.
    EXPECT_EQ(original->mark, "old");
    EXPECT_FALSE(twin->object().child("hat")->isShown());
    EXPECT_EQ(twin->frames, 0);
    steps(1);
    EXPECT_EQ(twin->frames, 1);
    auto silhouette = createObject("s")->add<Silhouette>();
    story.clear();
    copy(silhouette);
    // The copy is created and enabled within the call; its start is still to come, which leaves
    // time to set its fields.
    EXPECT_EQ(story, "s-created s-enabled");
}

}  // namespace shadows
