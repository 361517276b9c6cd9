// Stands in for a creature: the test sets its values, and the calls that it gets are recorded.
#pragma once

#include "client/entity/creature/ICreature.h"
#include "client/net/EntityAttribute.h"
#include "client/tables/EntityTables.h"
#include "engine/core/SceneObject.h"

namespace client {

struct StandInCreature : Component, ICreature {
    int kind = 1, camp = 0;
    int64_t number = 0;
    CountedPtr<EntityAttribute> record;
    std::optional<monsterconfig> config;
    PET_KIND pet = PET_KIND::None;
    std::vector<std::string> done;
    std::vector<std::string> TakeDone() { return std::exchange(done, {}); }

    static StandInCreature& Create(const std::string& name) {
        Register<StandInCreature>("StandInCreature");
        return SceneObject::Create(name).AddComponent<StandInCreature>();
    }
    void Awake() override { sLookup().OnAwake(*this); }
    void OnDestroy() override { sLookup().OnDestroy(*this); }

    int entityType() const override { return kind; }
    int64_t handle() const override { return number; }
    const EntityAttribute* EntityAttr() const override { return record ? &*record : nullptr; }
    const monsterconfig* monsterConfig() const override { return config ? &*config : nullptr; }
    PET_KIND petKind() const override { return pet; }
    int campValue() const override { return camp; }
    bool hasActor() const override { return true; }
    Transform* thisTransform() const override { return &transform(); }
    Vec3 FloatingTextPosition() const override { return transform().position() + Vec3::up * 2.0f; }
    bool IsInHitMassRadius(const Vec3& pos) const override { return Distance(pos, transform().position()) < 1; }

    void Write(std::string what) { done.push_back(std::move(what)); }
    int CommandAny(int id, int) override { return Write(fmt::format("action {}", id)), 1; }
    void RunAnimatorIdle() override { Write("idle"); }
    void SetRendererLayerVisible(bool value, bool) override { Write(value ? "shown" : "hidden"); }
    void SetDontCullFlag(DontCullFlag reason, bool value) override {
        Write(fmt::format("don't cull {} {}", int(reason), value));
    }
    void OnHook(TransformHook&, ICreature& owner) override {
        Write(fmt::format("carried by {}", owner.objectLookupID));
    }
    void OnUnHook(ICreature& owner) override { Write(fmt::format("let go by {}", owner.objectLookupID)); }

    BOOST_DESCRIBE_CLASS(StandInCreature, (Component), (), (), ())
};

}  // namespace client
