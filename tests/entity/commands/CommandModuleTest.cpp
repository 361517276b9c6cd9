// A creature runs one command per layer: how commands follow, replace and outlive each other.
#include "client/entity/commands/CommandModule.h"

#include "client/entity/commands/AnyCommand.h"
#include "client/entity/commands/ParentCommand.h"
#include "client/entity/player/TailCommand.h"
#include "tests/entity/ActingWorld.h"

namespace client {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;

std::vector<std::string> done;
std::vector<std::string> TakeDone() {
    return std::exchange(done, {});
}

// Records the calls of its hooks.
struct Deed : ParentCommand {
    static constexpr eCommandType Type = eCommandType::eAnyCommandEXT;
    std::string name;
    eCommandState answer = eCommandState::eRunning;
    std::function<void()> update, stop;
    Deed() : ParentCommand(Type) {}

    static CommandHolder<Deed> Create(Creature& creature, const std::string& name, int priority = 0) {
        auto deed = CommandPool::Spawn<Deed>();
        deed->Begin(creature, priority);
        deed->name = name;
        deed->answer = eCommandState::eRunning;
        deed->update = deed->stop = nullptr;
        return deed;
    }
    void Add(CommandPtr child) { AddChildCommnad(std::move(child)); }
    void OnAwake() override { done.push_back(name + " awakes"); }
    void OnStart() override { done.push_back(name + " starts"); }
    eCommandState OnUpdate() override {
        done.push_back(name + " updates");
        if (update) update();
        return hasChildren() ? OnChildCommandUpdate() : answer;
    }
    void OnStop(Command* next) override {
        ParentCommand::OnStop(next);
        done.push_back(name + " stops for " + (next ? static_cast<Deed*>(next)->name : "nobody"));
        if (stop) stop();
    }
    void OnEnd() override { done.push_back(name + " ends"); }
    void OnComplete() override { done.push_back(name + " completes"); }
    void MakeReady() { m_IsReadyForNextCommand = true; }
};

struct CommandModuleTest : testing::Test {
    ActingWorld world;
    TestHero& hero = world.hero;

    CommandModuleTest() { done.clear(); }
    Deed& Run(const std::string& name, int priority = 0) {
        auto deed = Deed::Create(hero, name, priority);
        Deed& running = *deed;
        hero.RunCommand(std::move(deed));
        return running;
    }
};

TEST_F(CommandModuleTest, NewCommandReplacesTheRunningOne) {
    const int first = Run("a").guid;
    world.Frame(0.02f);
    EXPECT_THAT(TakeDone(), ElementsAre("a awakes", "a starts", "a updates"));
    Deed& b = Run("b");
    EXPECT_THAT(TakeDone(), ElementsAre("a stops for b", "a completes", "b awakes"));
    EXPECT_EQ(b.guid, first + 1);
    b.answer = eCommandState::eInterrupt;
    world.Frame(0.02f);
    b.answer = eCommandState::eSuccess;
    TakeDone();
    world.Frame(0.02f);
    EXPECT_THAT(TakeDone(), ElementsAre("b updates", "b ends", "b completes"));
    EXPECT_TRUE(hero.IsIdle());
    EXPECT_EQ(CommandPool::countActive(), 0);
}

TEST_F(CommandModuleTest, CommandCanBeReplacedDuringItsOwnUpdate) {
    Deed& a = Run("a");
    a.answer = eCommandState::eSuccess;  // The success of "a" must not end the command that replaces it.
    a.update = [&] { Run("b"); };
    world.Frame(0.02f);
    EXPECT_THAT(TakeDone(),
                ElementsAre("a awakes", "a starts", "a updates", "a stops for b", "a completes", "b awakes"));
    ASSERT_TRUE(hero.IsRunningMainCommand());
    Deed& b = static_cast<Deed&>(*hero.CurrentMainCommand());
    EXPECT_NE(&a, &b) << "a running command must not be reused from the pool";
    b.update = [&] { hero.DespawnSelf(); };
    world.Frame(0.02f);
    EXPECT_EQ(CommandPool::countActive(), 0);
}

TEST_F(CommandModuleTest, StopCallbackCanStartAnotherCommand) {
    Run("a").stop = [&] { Run("c"); };
    Run("b");
    EXPECT_THAT(TakeDone(), ElementsAre("a awakes", "a stops for b", "c awakes", "a completes", "c stops for b",
                                        "c completes", "b awakes"));
    EXPECT_EQ(CommandPool::countActive(), 1);
}

TEST_F(CommandModuleTest, ChildCommandsEndWithTheirParent) {
    Deed& parent = Run("parent");
    for (const char* name : {"x", "y", "z"}) parent.Add(Deed::Create(hero, name));
    world.Frame(0.02f);
    TakeDone();
    Deed& next = Run("next");
    EXPECT_THAT(TakeDone(),
                ElementsAre("x stops for next", "x completes", "y stops for next", "y completes", "z stops for next",
                            "z completes", "parent stops for next", "parent completes", "next awakes"));
    for (const char* name : {"x", "y", "z"}) {
        auto child = Deed::Create(hero, name);
        if (child->name == "x") child->update = [&] { hero.StopMainCommand(); };
        next.Add(std::move(child));
    }
    TakeDone();
    world.Frame(0.02f);
    EXPECT_THAT(TakeDone(), ElementsAre("next starts", "next updates", "x starts", "x updates", "x stops for nobody",
                                        "x completes", "y stops for nobody", "y completes", "z stops for nobody",
                                        "z completes", "next stops for nobody", "next completes"));
    EXPECT_EQ(CommandPool::countActive(), 0);
}

TEST_F(CommandModuleTest, OnlyEqualOrHigherPriorityReplacesARunningCommand) {
    EXPECT_TRUE(hero.CanOverrideCommand(0));
    Deed& cast = Run("cast", 300);
    EXPECT_FALSE(hero.CanOverrideCommand(299));
    EXPECT_TRUE(hero.CanOverrideCommand(300));
    EXPECT_EQ(hero.CommandWalk({5, 0, 5}, true, 1), eWalkCommandResult::eError);
    cast.MakeReady();
    EXPECT_TRUE(hero.CanOverrideCommand(0));
    EXPECT_EQ(hero.CommandWalk({5, 0, 5}, true, 1), eWalkCommandResult::eOK);
    EXPECT_EQ(hero.RunningMainCommandType(), -1);
}

TEST_F(CommandModuleTest, ErrorEndsOnlyItsOwnCommand) {
    Run("a").update = [] { throw InvalidOperation("stumbled"); };
    world.Frame(0.02f);
    EXPECT_THAT(TakeDone(), ElementsAre("a awakes", "a starts", "a updates", "a ends", "a completes"));
    EXPECT_THAT(world.TakeComplaints(), ElementsAre(testing::HasSubstr("stumbled")));
}

TEST_F(CommandModuleTest, QueuedWalkStartsSoonOrNotAtAll) {
    const TailCommand soon(eCommandType::eWalkCommand, {0, 0, 0}), other(eCommandType::eMoveCommand, {0, 0, 0});
    world.Frame(0.45f);
    EXPECT_TRUE(soon.Apply(hero));  // A walk to the creature's own position succeeds, too.
    EXPECT_FALSE(other.Apply(hero));
    world.Frame(0.1f);
    EXPECT_FALSE(soon.Apply(hero));
}

}  // namespace
}  // namespace client
