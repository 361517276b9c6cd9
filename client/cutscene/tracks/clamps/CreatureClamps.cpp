// Tracks that show or hide creatures, or enable any component, while one of their clips is active; see MixerClamp.h.
#include "client/cutscene/tracks/clamps/ComponentTrack.h"
#include "client/cutscene/tracks/clamps/MixerClamp.h"
#include "client/entity/culling/EntityBlocks.h"
#include "client/entity/culling/VisiblityModule.h"
#include "client/entity/looks/FlowObjectModule.h"
#include "client/entity/world/EntityManager.h"
#include "engine/core/ClaimsByObject.h"

namespace client {
namespace {

// Returns the creature's CreaturePtr, which is cleared when the creature returns to its pool.
std::shared_ptr<CreaturePtr> LifeOf(Object* bound) {
    // Anything that is not a creature, null included, gives the shared empty pointer, so callers
    // may dereference the result without a check.
    auto* creature = dynamic_cast<Creature*>(bound);
    return creature ? creature->creaturePtr() : CreaturePtr::emptyptr();
}
Creature* CreatureOf(const CreaturePtr& life) {
    return dynamic_cast<Creature*>(life.rawObject());
}

// Two ways to hide a creature: through its model, or through the layer of its renderers. Tracks claim the visibility,
// because several cut-scenes may hide the same creature at once.
struct WithModel {
    static constexpr auto show = EntityDefines::SetCreatureModelVisible;
    static bool IsShown(Creature& creature) { return !creature.IsModelHiddenBy(HideEntityReasonFlag::Story); }
};
struct WithLayer {
    static constexpr auto show = EntityDefines::SetCreatureRendererVisible;
    static bool IsShown(Creature& creature) {
        return !creature.visiblityModule()->IsRendererLayerHiddenBy(HideEntityReasonFlag::Story);
    }
};
// `How` does the hiding, while `OtherWay` is only asked whether it still hides the creature. If
// both hide it and the model track ends first, the model is shown again but the name and shadow
// stay hidden; they return when the layer track ends too.
template <class How, class OtherWay>
struct CreatureVisibilityClamp {
    bool visible = false;
    LevelState levelState = LevelState::Revert;

    void Enter(Object* bound) {
        m_TrackCreature = LifeOf(bound);
        Creature* creature = CreatureOf(*m_TrackCreature);
        if (!creature) return;
        // The callback holds the creature's shared pointer, not the creature, so it can still run
        // after the creature has returned to its pool and then does nothing.
        claims().Set(claim_, m_TrackCreature, visible, How::IsShown(*creature), {[life = m_TrackCreature](bool show) {
                         Creature* shown = CreatureOf(*life);
                         if (!shown) return;
                         const bool hasName = show && OtherWay::IsShown(*shown);  // the same goes for its shadow
                         How::show(*shown, show, hasName, hasName, false, HideEntityReasonFlag::Story);
                     }});
    }
    void End() {
        // SwitchAfter gives a value only if the track is to leave a state of its own behind.
        // Without one, ending the claim is all that happens.
        if (const auto left = SwitchAfter(visible, levelState)) claims().Assign(m_TrackCreature, *left);
        claim_.End();
    }
    BOOST_DESCRIBE_CLASS(CreatureVisibilityClamp, (), (visible, levelState), (), ())

private:
    static auto& claims() {
        // Each instantiation has its own registry, so model and layer claims never mix. It is
        // never deleted, so claims that end while the program exits still find it.
        static auto* all = new ClaimsByObject<std::shared_ptr<CreaturePtr>, bool>;
        return *all;
    }
    std::shared_ptr<CreaturePtr> m_TrackCreature;
    Claim<bool> claim_;
};

// Shows or hides the objects that follow the creature, such as lamps and spirits.
struct VisibleFlow {
    bool visible = false;
    LevelState levelState = LevelState::Revert;

    void Enter(Object* bound) {
        m_Creature = LifeOf(bound);
        // With a claim the setting lasts as long as the claim does; the call in End passes none,
        // because that value has to outlast the clip.
        if (FlowObjectModule* flow = Flow()) flow->SetFlowEnabled(visible, claim_);
    }
    void End() {
        const auto left = SwitchAfter(visible, levelState);
        if (FlowObjectModule* flow = Flow(); flow && left) flow->SetFlowEnabled(*left);
        claim_.End();
    }
    BOOST_DESCRIBE_CLASS(VisibleFlow, (), (visible, levelState), (), ())

private:
    // The module is looked up on every call, because the creature may return to its pool between
    // Enter and End. End then merely drops the claim.
    FlowObjectModule* Flow() const {
        Creature* creature = CreatureOf(*m_Creature);
        return creature ? creature->FindModule<FlowObjectModule>() : nullptr;
    }
    std::shared_ptr<CreaturePtr> m_Creature;
    Claim<bool> claim_;
};

// Null while there is no entity manager; the settings below then skip their call.
EntityCullManager* Culling() {
    EntityManager* world = EntityManager::Instance();
    return world ? &world->cullManager() : nullptr;
}

struct VisibleMainPlayer {
    bool visible = false;
    LevelState levelState = LevelState::Revert;

    void Enter(Object*) {
        if (EntityCullManager* culling = Culling()) ClaimRelatedVisible(claim_, *culling, visible);
    }
    void End() {
        // The claim ends before the lasting value is set, so that value is the last one written.
        // Keep this order.
        claim_.End();
        const auto left = SwitchAfter(visible, levelState);
        if (EntityCullManager* culling = Culling(); culling && left) culling->SetMainPlayerRelatedEntityVisible(*left);
    }
    BOOST_DESCRIBE_CLASS(VisibleMainPlayer, (), (visible, levelState), (), ())

private:
    Claim<std::optional<bool>> claim_;
};

struct VisibleAllEntity {
    // ClampMixer finds `isExecuteOnEveryFrame` by its name at compile time. If it is true, Enter
    // runs on each active frame and claims again with the same `claim_`; renaming the field would
    // silently turn this off.
    bool visible = false, exceptPlayer = false, isRevertOnEnd = true, isExecuteOnEveryFrame = false;

    void Enter(Object*) {
        // The exception for the player only counts while entities are blocked: hidden with
        // `exceptPlayer` gives {true, true}, but visible with `exceptPlayer` gives {false, false}.
        if (EntityCullManager* culling = Culling()) ClaimBlock(claim_, *culling, {!visible, !visible && exceptPlayer});
    }
    void End() {
        EntityCullManager* culling = Culling();
        // Only a block that is to stay is set directly on the manager; otherwise ending the claim
        // is the whole undo.
        if (!isRevertOnEnd && culling) culling->SetBlockAllEntity(!visible, exceptPlayer, true);
        claim_.End();
    }
    BOOST_DESCRIBE_CLASS(VisibleAllEntity, (), (visible, exceptPlayer, isRevertOnEnd, isExecuteOnEveryFrame), (), ())

private:
    Claim<EntityBlock> claim_;
};

struct SetComponentEnable {
    bool enable = false;
    LevelState levelState = LevelState::Revert;

    void Enter(Object* bound) {
        // A bound object that is no component leaves this null, and End then has nothing to set.
        // End tests it again because the component may be destroyed while the clip is active.
        component = dynamic_cast<Component*>(bound);
        if (component) ClaimSwitch(claim_, *component, enable);
    }
    void End() {
        if (const auto left = SwitchAfter(enable, levelState); left && component) component->SetEnabled(*left);
        claim_.End();
    }
    BOOST_DESCRIBE_CLASS(SetComponentEnable, (), (enable, levelState), (), ())

private:
    Ref<Component> component;
    Claim<bool> claim_;
};

}  // namespace

// RegisterClamp appends the suffixes, so "VisibleEntity" becomes VisibleEntityTrack and
// VisibleEntityClip. Cut-scene data refers to these names, so they must not change. The last two
// types are no clamp settings and are registered under their full names.
void RegisterCreatureClamps() {
    RegisterClamp<CreatureVisibilityClamp<WithModel, WithLayer>>("VisibleEntity");
    RegisterClamp<CreatureVisibilityClamp<WithLayer, WithModel>>("VisibleEntityWithLayer");
    RegisterClamp<VisibleFlow>("VisibleFlow");
    RegisterClamp<VisibleMainPlayer>("VisibleMainPlayer");
    RegisterClamp<VisibleAllEntity>("VisibleAllEntity");
    RegisterClamp<SetComponentEnable>("SetComponentEnable");
    Register<ComponentTrack>("ComponentTrack");
    Register<ComponentCommonClip>("ComponentCommonClip").Ignored("trackBinding");
}

}  // namespace client
