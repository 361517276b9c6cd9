// What steps look and sound like, by the kind of ground: the map knows the ground of each cell, and a creature may have
// marks of its own.
#pragma once

#include "client/Common.h"
#include "engine/core/Asset.h"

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

// One kind of ground.
class GroundEffectAsset : public Asset {
public:
    uint8_t groundType = 0;
    std::vector<int> runEffects, runSounds;  // by step

    // The first where there are fewer; 0 without any.
    static int GetEffect(int index, const std::vector<int>& effects);

    BOOST_DESCRIBE_CLASS(GroundEffectAsset, (Asset), (groundType, runEffects, runSounds), (), ())
};

class SceneGroundEffectAsset : public Asset {
public:
    std::vector<uint8_t> groundTypeIndexs;  // by GridMap::GetGridIndex; kinds count from 1, 0 is none
    std::vector<Strong<GroundEffectAsset>> groundEffects;

    uint8_t GetGroundTypeIndex(int index) const;
    // None where the map says nothing of the ground.
    const GroundEffectAsset* GetGroundEffect(int gridIndex) const;
    // False, and both 0, without one.
    bool GetFootMarkEffect(int gridIndex, int index, int& runEffectId, int& runEffectSoundId) const;

    BOOST_DESCRIBE_CLASS(SceneGroundEffectAsset, (Asset), (groundTypeIndexs, groundEffects), (), ())
};

struct GroundEffectData {
    int sourceID = 0, targetID = 0;
    BOOST_DESCRIBE_CLASS(GroundEffectData, (), (sourceID, targetID), (), ())
};

// A creature's own marks in place of those of the ground.
class GroundEffectTranslatorAsset : public Asset, public IGroundEffectTranslator {
public:
    std::vector<GroundEffectData> m_EffectID, m_SoundID;
    // For all that the lists don't know.
    bool m_SupportFallbackEffectID = false, m_SupportFallbackSoundID = false;
    int m_FallbackEffectID = 0, m_FallbackSoundID = 0;

    void Translate(int& effectID, int& soundID) const override;

    BOOST_DESCRIBE_CLASS(GroundEffectTranslatorAsset, (Asset),
                         (m_EffectID, m_SoundID, m_SupportFallbackEffectID, m_SupportFallbackSoundID,
                          m_FallbackEffectID, m_FallbackSoundID),
                         (), ())
};

// For who makes maps; the game reads neither.
class GroundEffectGroupAsset : public Asset {
    BOOST_DESCRIBE_CLASS(GroundEffectGroupAsset, (Asset), (), (), ())
};
class GroundTypeFeatureAsset : public Asset {
    BOOST_DESCRIBE_CLASS(GroundTypeFeatureAsset, (Asset), (), (), ())
};

}  // namespace client
