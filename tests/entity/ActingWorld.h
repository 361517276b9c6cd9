// A world with a creature, `hero`, that runs action graphs and behaviours and records in `done` what it does.
//
//     ActingWorld world;
//     world.AddBehaviour(10, R"({"Wait": {"waitTime": 1}})");
//     world.hero.CommandAny(10, 0);
//     world.Frames(3);
#pragma once

#include "client/action/BehaviorActionConfig.h"
#include "tests/action/GraphWorld.h"
#include "tests/entity/EntityTestWorld.h"

namespace client {

class TestHero : public Creature {
public:
    std::vector<std::string> done;
    int animation = 0;
    bool isBodyLoaded = true, canTeleport = false, isDead = false;
    std::vector<std::string> TakeDone() { return std::exchange(done, {}); }
    template <class... A>
    void Write(fmt::format_string<A...> text, A&&... arguments) {
        done.push_back(fmt::format(text, std::forward<A>(arguments)...));
    }

    std::optional<monsterconfig> config;
    const monsterconfig* monsterConfig() const override { return config ? &*config : nullptr; }
    int CurrentAnimationID() const override { return animation; }
    void RunAnimator(int id, bool, float speed) override {
        animation = id;
        Write("animation {} x{:.2f}", id, speed);
    }
    void SetAnimatorSpeed(float speed) override { Write("x{:.2f}", speed); }
    bool IsBodyLoaded() const override { return isBodyLoaded; }
    bool IsDead() const override { return isDead; }
    bool CheckIfArrivedTeleport() override { return canTeleport; }
    void SendMoveToServer(const Vec3& from, const Vec3& to, bool stop) override {
        Write("server {:.0f},{:.0f} to {:.0f},{:.0f}{}", from.x, from.z, to.x, to.z, stop ? " stop" : "");
    }
    void OnMoveCommandStart(int type, const Vec3& target, float) override { Write("move {} starts", type); }
    void OnMoveCommandStop(int type, int next) override { Write("move {} stops for {}", type, next); }
    void OnMoveCommandEnd(int type, int mode) override { Write("move {} ends in mode {}", type, mode); }

    BOOST_DESCRIBE_CLASS(TestHero, (Creature), (), (), ())
};

struct ActingWorld : WithGraphs<EntityTestWorld> {
    TestHero& hero;

    ActingWorld() : hero(MakeHero()) {}
    ~ActingWorld() { BehaviorActionConfig::Release(); }

    // Adds a common behaviour, and a skill's behaviour with the same number.
    void AddBehaviour(int id, std::string_view graph) {
        const std::string name = fmt::format("behaviour {}", id);
        Add(name, graph);
        common_behavior_config common;
        common.id = id;
        common.behavior = name;
        BehaviorActionConfig::Instance().commonBehaviorConfig->Add(common);
        skill_behavior_config skill;
        skill.id = id;
        skill.behavior = name;
        BehaviorActionConfig::Instance().skillBehaviorConfig->Add(skill);
    }

private:
    TestHero& MakeHero() {
        Register<TestHero>("TestHero");
        BehaviorActionConfig::Instance().commonBehaviorConfig->CreateData(0);
        BehaviorActionConfig::Instance().skillBehaviorConfig->CreateData(0);
        return Create<TestHero>(TYPE_MONSTER);
    }
};

}  // namespace client
