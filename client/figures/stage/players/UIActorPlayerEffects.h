// Effects on a character preview: one for each attachment point, effects at the feet, and one buff. Requests that
// arrive before the body has loaded are carried out afterwards.
#pragma once

#include "client/figures/stage/players/UIActorPlayerModel.h"
#include "engine/core/OrderedMap.h"

namespace client {

class EffectObjectBase;

class UIActorPlayerEffects : public UIActorPlayerModel {
public:
    std::function<void(SceneObject& rendered)> onEffectLoad;  // called when an effect of PlayEffectImmediate has loaded

    void PlayEffect(const std::string& hangPoint, int effectID, const Vec3& offset);
    // Returns the effect's handle, or -1 if it can't be played.
    int PlayEffectImmediate(const std::string& hangPoint, int effectID, const Vec3& offset);
    void StopEffect(const std::string& hangPoint);
    void StopEffet(const std::string& hangPoint) { StopEffect(hangPoint); }
    EffectObjectBase* GetEffect(const std::string& hangPoint) const;
    void RemoveAllEffect();

    void PlayRootEffect(const std::vector<int>& effectIDs);
    void RemoveRootEffect();
    // Despite its name, it removes the effects on attachment points and keeps those at the feet.
    void ClearRootEffect() { RemoveAllEffect(); }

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
    // by attachment point: the effect that was requested before the body had loaded
    OrderedMap<std::string, EffectOffset> m_EffectInfos;
    OrderedMap<std::string, int> m_Effecthandles;
    std::vector<int> m_RootEffectHandles;
    int m_BuffID = -1;
    int m_BuffHandle = 0;  // handle of the preview's buff, a negative number; 0: no buff
};

}  // namespace client
