// Who is seen: creatures, and any component.
#include "client/cutscene/tracks/clamps/ComponentTrack.h"
#include "client/cutscene/tracks/clamps/MixerClamp.h"
#include "client/entity/world/EntityManager.h"

namespace client {
namespace {

// Shown or hidden at the end by the level state, only where that changes anything. Revert: the opposite.
void EndVisibility(bool visible, LevelState state, const std::function<void(bool)>& show) {
    if (state == LevelState::Revert || (state == LevelState::Active && !visible) ||
        (state == LevelState::Inactive && visible))
        show(!visible);
}

// One life of the bound creature.
class HeldCreature {
public:
    void Take(Object* bound) {
        auto* creature = dynamic_cast<Creature*>(bound);
        creature_ = creature ? creature->creaturePtr() : CreaturePtr::emptyptr();
    }
    Creature* get() const { return dynamic_cast<Creature*>(creature_->rawObject()); }

private:
    std::shared_ptr<CreaturePtr> creature_ = CreaturePtr::emptyptr();
};

using ShowCreature = void (*)(Creature&, bool, bool, bool, bool, int);
template <ShowCreature how>
struct CreatureVisibilityClamp {
    bool visible = false;
    LevelState levelState = LevelState::Revert;

    void Enter(Object* bound) {
        m_TrackCreature.Take(bound);
        Show(visible);
    }
    void End() {
        EndVisibility(visible, levelState, [this](bool show) { Show(show); });
    }
    BOOST_DESCRIBE_CLASS(CreatureVisibilityClamp, (), (visible, levelState), (), ())

private:
    void Show(bool show) {
        if (Creature* creature = m_TrackCreature.get())
            how(*creature, show, show, show, false, HideEntityReasonFlag::Story);
    }
    HeldCreature m_TrackCreature;
};

// What follows it: lamps, spirits.
struct VisibleFlow {
    bool visible = false;
    LevelState levelState = LevelState::Revert;

    void Enter(Object* bound) {
        m_Creature.Take(bound);
        if (m_Creature.get()) m_Creature.get()->SetFlowEnabled(visible);
    }
    void End() {
        if (!m_Creature.get() || levelState > LevelState::Revert) return;
        m_Creature.get()->SetFlowEnabled(levelState == LevelState::Revert ? !visible
                                                                          : levelState == LevelState::Active);
    }
    BOOST_DESCRIBE_CLASS(VisibleFlow, (), (visible, levelState), (), ())

private:
    HeldCreature m_Creature;
};

EntityCullManager* Culling() {
    EntityManager* world = EntityManager::Instance();
    return world ? &world->cullManager() : nullptr;
}

struct VisibleMainPlayer {
    bool visible = false;
    LevelState levelState = LevelState::Revert;

    void Enter(Object*) { Show(visible); }
    void End() { EndVisibility(visible, levelState, Show); }
    BOOST_DESCRIBE_CLASS(VisibleMainPlayer, (), (visible, levelState), (), ())

private:
    static void Show(bool show) {
        if (EntityCullManager* culling = Culling()) culling->SetMainPlayerRelatedEntityVisible(show);
    }
};

// At its end it is the other way round: who showed all hides all.
struct VisibleAllEntity {
    bool visible = false, exceptPlayer = false, isRevertOnEnd = true, isExecuteOnEveryFrame = false;

    void Enter(Object*) { Show(visible); }
    void End() {
        if (isRevertOnEnd) Show(!visible);
    }
    BOOST_DESCRIBE_CLASS(VisibleAllEntity, (), (visible, exceptPlayer, isRevertOnEnd, isExecuteOnEveryFrame), (), ())

private:
    void Show(bool show) const {
        if (EntityCullManager* culling = Culling()) culling->SetBlockAllEntity(!show, exceptPlayer, true);
    }
};

struct SetComponentEnable {
    bool enable = false;
    LevelState levelState = LevelState::Revert;

    void Enter(Object* bound) {
        component = dynamic_cast<Component*>(bound);
        if (!component) return;
        m_OrgEnabled = component->enabled();
        component->SetEnabled(enable);
    }
    void End() {
        if (!component || levelState > LevelState::Revert) return;
        component->SetEnabled(levelState == LevelState::Revert ? m_OrgEnabled : levelState == LevelState::Active);
    }
    BOOST_DESCRIBE_CLASS(SetComponentEnable, (), (enable, levelState), (), ())

private:
    Ref<Component> component;
    bool m_OrgEnabled = false;
};

}  // namespace

void RegisterCreatureClamps() {
    RegisterClamp<CreatureVisibilityClamp<EntityDefines::SetCreatureModelVisible>>("VisibleEntity");
    RegisterClamp<CreatureVisibilityClamp<EntityDefines::SetCreatureRendererVisible>>("VisibleEntityWithLayer");
    RegisterClamp<VisibleFlow>("VisibleFlow");
    RegisterClamp<VisibleMainPlayer>("VisibleMainPlayer");
    RegisterClamp<VisibleAllEntity>("VisibleAllEntity");
    RegisterClamp<SetComponentEnable>("SetComponentEnable");
    Register<ComponentTrack>("ComponentTrack");
    Register<ComponentCommonClip>("ComponentCommonClip");
}

}  // namespace client
