// Marks and sounds of feet on the ground of the map. Models tell of each step; the controller on the creature shows it.
#pragma once

#include "client/Common.h"

namespace client {

// A model's say in what its steps look and sound like.
class IGroundEffectTranslator {
public:
    virtual void Translate(int& effectID, int& soundID) const {}

protected:
    ~IGroundEffectTranslator() = default;
};

class EmptyGroundEffectTranslator final : public IGroundEffectTranslator {
public:
    static const EmptyGroundEffectTranslator empty;
};
inline const EmptyGroundEffectTranslator EmptyGroundEffectTranslator::empty;

class MapEventGroundEffectControllerBase {
public:
    virtual void ShowFootEffect(int effectType, const IGroundEffectTranslator& translator) {}
    // Before and beside the creature.
    virtual void ShowFootEffect(float forward, float right, const IGroundEffectTranslator& translator, int effectType) {
    }

protected:
    ~MapEventGroundEffectControllerBase() = default;
};

}  // namespace client
