// The living entity: player, monster, NPC, pet, drop, trap. What it can do lies in layers, each in a file of its own:
//
//     SceneObject > MovableSceneObject > CreatureModules > CreatureCore > CreatureState > CreatureAppearance
//     > CreatureAnimation > CreatureCommands > Creature
//
// A layer reaches what lies above it through self(). Kinds (kinds/) override what they do differently. Rooms below know
// creatures as ICreature, and whoever remembers one holds its CreaturePtr.
//
// What can stand beside the creature is no layer but a part of it (README.md says how to make one):
//
//     creature.sign().SetChat("Wolves!");
//     creature.skills().RunUsableSkill(-1, -1);
//     creature.buffs().AddClientBuff(1203);
//     creature.mount().UnMount(true);
//
// Creatures are reused. What a life may leave behind stands in plain structs named ...Life, which begin anew with each.
#pragma once

#include "client/actor/hits/ActorEasyCollider2D.h"
#include "client/entity/creature/CreatureCommands.h"

namespace client {

class Creature : public CreatureCommands, public IBuffTriggerOnAnimator {
public:
    // How it looks for others around it.
    ActorEasyCollider2D& actorEasyCollider2D() {
        if (!m_ActorEasyCollider2D) m_ActorEasyCollider2D = std::make_unique<ActorEasyCollider2D>(*this);
        return *m_ActorEasyCollider2D;
    }

    // ---- what scripts and animations reach here of its parts. 0: a buff that has to wait for the body.
    void SetSkillUsageCD(int skillId, float cd);
    void RemoveEffect(const std::vector<int>& stateEffectSlots);
    int64_t AddBuffOnStateEnter(int buffID, bool waitMainBodyReady) override;
    void RemoveBuffOnStateExit(int64_t handle) override;

    // ---- at named points of its body it carries others, and is carried (CreatureHookModule)
    bool Hook(int srcActionID, ICreature& dst, int dstActionID, const std::string& HP) override;
    void OnHook(TransformHook& hook, ICreature& carrier) override;
    void OnUnHook(ICreature& carrier) override;

    BOOST_DESCRIBE_CLASS(Creature, (CreatureCommands),
                         (SetSkillUsageCD, RemoveEffect, AddBuffOnStateEnter, RemoveBuffOnStateExit), (), ())

private:
    std::unique_ptr<ActorEasyCollider2D> m_ActorEasyCollider2D;
};

}  // namespace client
