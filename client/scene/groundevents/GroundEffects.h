// Effects and sounds of footsteps. The map defines the type of ground for each cell; a creature may replace the effects
// with its own.
#pragma once

#include "client/Common.h"
#include "engine/core/Asset.h"

namespace client {

// Implemented by models that replace the effects and sounds of their footsteps.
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
    // Shows the effect of a footstep. `forward` and `right` are offsets from the creature.
    virtual void ShowFootEffect(float forward, float right, const IGroundEffectTranslator& translator, int effectType) {
    }

protected:
    ~MapEventGroundEffectControllerBase() = default;
};

// The effects and sounds of footsteps on one type of ground.
class GroundEffectAsset : public Asset {
public:
    uint8_t groundType = 0;
    std::vector<int> runEffects, runSounds;  // ids of effects and sounds; animation clips choose one by its index

    // Returns the first effect if the index is out of range, and 0 if there are no effects.
    static int GetEffect(int index, const std::vector<int>& effects);

    BOOST_DESCRIBE_CLASS(GroundEffectAsset, (Asset), (groundType, runEffects, runSounds), (), ())
};

class SceneGroundEffectAsset : public Asset {
public:
    // each cell's type of ground, by GridMap::GetGridIndex: 1 is the first of `groundEffects`, 0 means no type
    std::vector<uint8_t> groundTypeIndexs;
    std::vector<Strong<GroundEffectAsset>> groundEffects;

    uint8_t GetGroundTypeIndex(int index) const;
    // Returns the type of ground of a cell, or null if it has none.
    const GroundEffectAsset* GetGroundEffect(int gridIndex) const;
    // Gets the effect and the sound of a footstep on a cell. Returns false and sets both to 0 if the cell has no type
    // of ground.
    bool GetFootMarkEffect(int gridIndex, int index, int& runEffectId, int& runEffectSoundId) const;

    BOOST_DESCRIBE_CLASS(SceneGroundEffectAsset, (Asset), (groundTypeIndexs, groundEffects), (), ())
};

struct GroundEffectData {
    int sourceID = 0, targetID = 0;
    BOOST_DESCRIBE_CLASS(GroundEffectData, (), (sourceID, targetID), (), ())
};

// Gives a model its own footsteps: replaces the ids of the ground's effects and sounds by others.
class GroundEffectTranslatorAsset : public Asset, public IGroundEffectTranslator {
public:
    std::vector<GroundEffectData> m_EffectID, m_SoundID;
    // If set, the fallback below replaces all effects or sounds whose ids aren't in the lists.
    bool m_SupportFallbackEffectID = false, m_SupportFallbackSoundID = false;
    int m_FallbackEffectID = 0, m_FallbackSoundID = 0;

    void Translate(int& effectID, int& soundID) const override;

    BOOST_DESCRIBE_CLASS(GroundEffectTranslatorAsset, (Asset),
                         (m_EffectID, m_SoundID, m_SupportFallbackEffectID, m_SupportFallbackSoundID,
                          m_FallbackEffectID, m_FallbackSoundID),
                         (), ())
};

// These two asset types are only used by the map's authors; the game reads neither.
class GroundEffectGroupAsset : public Asset {
    BOOST_DESCRIBE_CLASS(GroundEffectGroupAsset, (Asset), (), (), ())
};
class GroundTypeFeatureAsset : public Asset {
    BOOST_DESCRIBE_CLASS(GroundTypeFeatureAsset, (Asset), (), (), ())
};

}  // namespace client
