#include "engine/core/Sequence.h"

#include "TestWorld.h"
#include "engine/core/Errors.h"

namespace engine {
namespace {

using testing::ElementsAre;

std::vector<std::string> log_;

struct Guard {
    std::string name;
    explicit Guard(std::string name) : name(std::move(name)) {}
    ~Guard() { log_.push_back("~" + name); }
};

struct Request {
    bool done = false;
    bool isDone() const { return done; }
};

struct Worker : Component {
    std::shared_ptr<Request> request = std::make_shared<Request>();
    bool flag = false;

    Sequence Step(std::string name, int frames) {
        Guard guard(name);
        for (int i = 0; i < frames; ++i) {
            log_.push_back(fmt::format("{}{}", name, i));
            co_await NextFrame();
        }
        log_.push_back(name + " end");
    }
    Sequence Fail(bool later) {
        if (later) co_await NextFrame();
        throw FormatError("broken");
    }
    Sequence Outer(bool later) {
        Guard guard("outer");
        try {
            co_await Fail(later);
        } catch (const FormatError& e) {
            log_.push_back(std::string("caught ") + e.what());
        }
    }
    Sequence WaitFor(SequenceHandle other) { co_await other; }
    Sequence Nest() {
        Guard guard("nest");
        co_await Step("in", 5);
    }
    Sequence Waits() {
        co_await Until([this] { return flag; });
        log_.push_back("flag");
        co_await request;
        log_.push_back("request");
        co_await Seconds(0.1f);
        log_.push_back("time");
        co_await EndOfFrame();
        log_.push_back("end");
        co_await FixedStep();
        log_.push_back("fixed");
    }
    Sequence StopsItself() {
        co_await NextFrame();
        StopAllSequences();
        log_.push_back("still here");
        co_await NextFrame();
        log_.push_back("never");
    }
    Sequence Ask(std::function<bool()> condition) {
        co_await Until(std::move(condition));
        log_.push_back("went on");
    }
    Sequence Hold(std::shared_ptr<void> held) { co_await Seconds(100); }
    Sequence StopsAll() {
        co_await NextFrame();
        Guard guard("in");
        StopAllSequences();
        log_.push_back("still here");
        co_await NextFrame();
    }
    Sequence HoldsWhatStops() {
        Guard guard("out");
        co_await StopsAll();
    }
    BOOST_DESCRIBE_CLASS(Worker, (Component), (), (), ())
};

struct SequenceTest : testing::Test {
    TestWorld world;
    Worker& worker;
    SequenceTest() : worker((void(Register<Worker>("Test.Worker")), SceneObject::Create("W").AddComponent<Worker>())) {
        log_.clear();
    }
};

TEST_F(SequenceTest, FirstStepRunsInsideTheStartCall) {
    SequenceHandle handle = worker.StartSequence(worker.Step("a", 1));
    EXPECT_THAT(log_, ElementsAre("a0"));
    EXPECT_FALSE(handle.isDone());
    world.Frame(0.01f);
    EXPECT_TRUE(handle.isDone());
    EXPECT_THAT(log_, ElementsAre("a0", "a end", "~a"));
}

TEST_F(SequenceTest, ErrorsReachTheAwaitingSequence) {
    worker.StartSequence(worker.Outer(false));
    EXPECT_THAT(log_, ElementsAre("caught broken", "~outer"));
    worker.StartSequence(worker.Outer(true));
    world.Frames(3);
    EXPECT_EQ(log_.size(), 4u);
    worker.StartSequence(worker.Fail(true));
    world.Frame(0.01f);
    EXPECT_THAT(world.TakeComplaints(), ElementsAre("sequence of Worker on \"W\": broken"));
}

TEST_F(SequenceTest, AnErrorIsLoggedWhenItsWaiterWasStopped) {
    SequenceHandle failing = worker.StartSequence(worker.Fail(true));
    SequenceHandle waiter = worker.StartSequence(worker.WaitFor(failing));
    waiter.Stop();
    world.Frame(0.01f);
    EXPECT_THAT(world.TakeComplaints(), ElementsAre("sequence of Worker on \"W\": broken"));
}

TEST_F(SequenceTest, StoppingDestroysLocalsInnermostFirst) {
    SequenceHandle handle = worker.StartSequence(worker.Nest());
    world.Frame(0.01f);
    log_.clear();
    handle.Stop();
    handle.Stop();
    EXPECT_THAT(log_, ElementsAre("~in", "~nest"));
    EXPECT_TRUE(handle.wasStopped());
}

TEST_F(SequenceTest, SequenceEndsWhenItsObjectIsDeactivatedOrDestroyed) {
    struct Case {
        const char* what;
        std::function<void()> act;
        bool ends;
    };
    for (const Case& each :
         std::vector<Case>{{"disabled component", [&] { worker.SetEnabled(false); }, false},
                           {"inactive object", [&] { worker.sceneObject().SetActive(false); }, true}}) {
        SequenceHandle handle = worker.StartSequence(worker.Step("a", 100));
        each.act();
        EXPECT_EQ(handle.isDone(), each.ends) << each.what;
    }
    EXPECT_TRUE(worker.StartSequence(worker.Step("refused", 1)).isDone());
    EXPECT_EQ(world.TakeComplaints().size(), 1u);
    SequenceHandle shared = RunSequence(worker.Step("shared", 100));
    world.Frame(0.01f);
    EXPECT_FALSE(shared.isDone());
    DestroyImmediate(worker);
    EXPECT_TRUE(shared.isDone());
}

TEST_F(SequenceTest, SequenceThatStopsItselfFinishesItsStep) {
    worker.StartSequence(worker.StopsItself());
    world.Frames(3);
    EXPECT_THAT(log_, ElementsAre("still here"));
}

TEST_F(SequenceTest, StopAllInAnInnerSequenceDestroysLocalsOnlyAfterItsStep) {
    SequenceHandle outer = worker.StartSequence(worker.HoldsWhatStops());
    world.Frame(0.01f);
    EXPECT_TRUE(outer.wasStopped());
    EXPECT_THAT(log_, ElementsAre("still here", "~in", "~out"));
}

TEST_F(SequenceTest, WaitConditionMayThrowOrStopItsOwnSequence) {
    Ref<Worker> gone;
    worker.StartSequence(worker.Ask([&] { return gone->flag; }));
    EXPECT_EQ(world.TakeComplaints().size(), 1u);
    bool asked = false;
    worker.StartSequence(worker.Ask([&] { return std::exchange(asked, true) && gone->flag; }));
    worker.StartSequence(worker.Step("next", 1));
    world.Frame(0.01f);
    EXPECT_EQ(world.TakeComplaints().size(), 1u);
    EXPECT_THAT(log_, ElementsAre("next0", "next end", "~next"));
    int times = 0;
    SequenceHandle handle = worker.StartSequence(worker.Ask([this, &times, held = std::make_shared<int>(7)] {
        if (++times == 2) worker.StopAllSequences();
        return times >= 2 && *held == 7;
    }));
    world.Frames(2);
    EXPECT_TRUE(handle.wasStopped());
    EXPECT_EQ(times, 2);
    EXPECT_EQ(log_.size(), 3u);
}

TEST_F(SequenceTest, StopAllReachesEverySequenceIfADestructorStopsOthers) {
    Worker& other = SceneObject::Create("other").AddComponent<Worker>();
    worker.StartSequence(worker.Hold(std::shared_ptr<void>(nullptr, [&](void*) { other.StopAllSequences(); })));
    other.StartSequence(other.Step("other", 100));
    SequenceHandle last = worker.StartSequence(worker.Step("last", 100));
    worker.StopAllSequences();
    EXPECT_TRUE(last.isDone());
}

TEST_F(SequenceTest, WaitsEndWithTheirConditionTimeOrFrame) {
    worker.StartSequence(worker.Waits());
    worker.flag = worker.request->done = true;
    world.Frame(0.01f);
    EXPECT_THAT(log_, ElementsAre("flag", "request"));
    world.Frame(0.05f);
    EXPECT_EQ(log_.size(), 2u);
    world.Frame(0.05f);  // EndOfFrame comes after the sequences that are due
    EXPECT_THAT(log_, ElementsAre("flag", "request", "time", "end"));
    world.Frame(0.05f);
    EXPECT_EQ(log_.back(), "fixed");
}

}  // namespace
}  // namespace engine
