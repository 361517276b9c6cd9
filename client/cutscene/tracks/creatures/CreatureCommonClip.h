// Base classes of clips for the creature that is bound to their track. If the binding is removed or the creature
// returns to its pool, these clips do nothing.
//
//     {"CreatureCommonTrack": {"name": "Boss", "bindingVariable": "boss", "clips": [
//         {"duration": 9, "asset": {"VisibleAttchmentClip": {"template": {"visibleBodyParts": ["HP_RH"]}}}}]}}
#pragma once

#include "client/actor/model/Actor.h"
#include "client/entity/creature/Creature.h"
#include "engine/sequencer/CutSceneGraph.h"
#include "engine/sequencer/Director.h"

namespace client {

class CreatureCommonBehaviour : public ClipBehaviour {
public:
    // Returns the bound creature, or null if it has returned to its pool.
    Creature* creature() const { return dynamic_cast<Creature*>(m_Creature->rawObject()); }
    bool hadCreature() const { return m_Creature != CreaturePtr::emptyptr(); }
    void SetCreature(const Object* bound) {
        auto* creature = dynamic_cast<const Creature*>(bound);
        m_Creature = creature ? creature->creaturePtr() : CreaturePtr::emptyptr();
    }
    BOOST_DESCRIBE_CLASS(CreatureCommonBehaviour, (ClipBehaviour), (), (), ())

private:
    std::shared_ptr<CreaturePtr> m_Creature = CreaturePtr::emptyptr();
};

class CreatureCommonClip : public ClipAsset {
public:
    // the creature that the track passes to the clip; only valid while the cut-scene is built
    Ref<Creature> trackBinding;
    BOOST_DESCRIBE_CLASS(CreatureCommonClip, (ClipAsset), (), (), ())
};

template <class Behaviour>
class CreatureClip : public CreatureCommonClip {
public:
    Behaviour template_;
    std::shared_ptr<ClipBehaviour> CreateBehaviour(CutSceneGraph&) override {
        auto behaviour = std::make_shared<Behaviour>(template_);
        behaviour->SetCreature(trackBinding.get());
        return behaviour;
    }
    BOOST_DESCRIBE_CLASS(CreatureClip, (CreatureCommonClip), (template_), (), ())
};

class CreatureCommonTrack : public CutSceneTrack {
public:
    bool getBindingValueOnCreate = false;  // passes the bound creature to the clips when the cut-scene is built

    std::shared_ptr<ClipBehaviour> CreateTrackMixer(CutSceneGraph& graph, SceneObject&, int) override {
        auto* creature =
            getBindingValueOnCreate ? dynamic_cast<Creature*>(graph.director()->GetBinding(*this)) : nullptr;
        for (const CutSceneClip& each : clips)
            if (auto* clip = dynamic_cast<CreatureCommonClip*>(each.asset.get())) clip->trackBinding = creature;
        return nullptr;
    }
    BOOST_DESCRIBE_CLASS(CreatureCommonTrack, (CutSceneTrack), (getBindingValueOnCreate), (), ())
};

void RegisterCreatureClips();

}  // namespace client
