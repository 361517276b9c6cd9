// What glows on the figure of a player: effects on its hang points, one each, effects around its feet, and one buff.
// What is asked for before the body stands comes with it.
#pragma once

#include "client/figures/stage/players/UIActorPlayerModel.h"
#include "engine/core/OrderedMap.h"

namespace client {

class EffectObjectBase;

class UIActorPlayerEffects : public UIActorPlayerModel {
public:
    std::function<void(SceneObject& rendered)> onEffectLoad;  // of one that was played at once

    void PlayEffect(const std::string& hangPoint, int effectID, const Vec3& offset);
    // -1 when it can't be played.
    int PlayEffectImmediate(const std::string& hangPoint, int effectID, const Vec3& offset);
    void StopEffect(const std::string& hangPoint);
    void StopEffet(const std::string& hangPoint) { StopEffect(hangPoint); }
    EffectObjectBase* GetEffect(const std::string& hangPoint) const;
    void RemoveAllEffect();

    void PlayRootEffect(const std::vector<int>& effectIDs);
    void RemoveRootEffect();
    void ClearRootEffect() { RemoveAllEffect(); }  // those around its feet stay

    void AddBuff(int buffID);
    void RemoveBuff();

    void Awake() override;

    BOOST_DESCRIBE_CLASS(UIActorPlayerEffects, (UIActorPlayerModel), (), (), ())

protected:
    void DressBody() override;
    void DressPart() override;

private:
    struct EffectOffset {
        int mEffectID;
        Vec3 mOffset;
    };
    int Play(const std::string& hangPoint, const EffectOffset& effect, std::function<void(SceneObject&)> loaded);

    Ref<Transform> m_EffectRoot;
    OrderedMap<std::string, EffectOffset> m_EffectInfos;  // they wait for the body
    OrderedMap<std::string, int> m_Effecthandles;
    std::vector<int> m_RootEffectHandles;
    int m_BuffID = -1;
    int m_BuffHandle = 0;  // below 0 while it has the buff
};

}  // namespace client
