// Shows an effect at each step of a walking creature: the footmark that the map defines for the ground, or the
// creature's own.
#pragma once

#include "client/entity/groundevents/GroundController.h"
#include "client/scene/groundevents/GroundEffects.h"

namespace client {

// Footmarks of the local player, with the sound of each step.
class MapEventFootMarkEffectController : public GroundController, public MapEventGroundEffectControllerBase {
public:
    void ShowFootEffect(int index, const IGroundEffectTranslator& translator) override;
    void ShowFootEffect(float forward, float right, const IGroundEffectTranslator& translator, int index) override;

    BOOST_DESCRIBE_CLASS(MapEventFootMarkEffectController, (GroundController), (), (), ())

private:
    // Finds the effect and the sound of a step at the creature's position. Returns false if the creature leaves no
    // marks.
    bool FindMark(int index, const IGroundEffectTranslator& translator, int& effectID, int& soundID) const;
};

// Footmarks of other creatures: only those that belong to the creature, not those of the ground, and without sound.
class MapEventOtherFootMarkEffectController : public GroundController, public MapEventGroundEffectControllerBase {
public:
    void ShowFootEffect(int index, const IGroundEffectTranslator& translator) override;

    BOOST_DESCRIBE_CLASS(MapEventOtherFootMarkEffectController, (GroundController), (), (), ())
};

}  // namespace client
