// Which effects a model brings and where they hang, as designers' tools note them beside the model. The game itself
// plays those of its tables.
#pragma once

#include "client/Common.h"
#include "engine/content/Template.h"

namespace client {

class CommonAttachmentBehaviorEffectGroup : public Asset {
public:
    struct CommonEffectData {
        std::string desc, HPName;
        Strong<Template> effectPrefab;
        void FindHPName();  // from its template's name
        BOOST_DESCRIBE_CLASS(CommonEffectData, (), (desc, effectPrefab, HPName), (), ())
    };
    std::vector<CommonEffectData> m_EffectData;
    BOOST_DESCRIBE_CLASS(CommonAttachmentBehaviorEffectGroup, (Asset), (m_EffectData), (), ())
};

class AttachmentBehaviorEffectGroup : public Asset {
public:
    struct EffectData {
        Strong<Template> effectPrefab;
        std::string effectAssetPath, HPName;
        int LODFlag = 15;  // a bit for each level of detail that shows it
        // "wolf_effc_HP_RH_out" hangs on "HP RH"; empty for other names, and for "..._effc_env".
        static std::string FindHPName(const std::string& inputName);
        void FindHPName();
        bool IsEffectPrefabMissing() const { return !effectAssetPath.empty() && !effectPrefab; }
        BOOST_DESCRIBE_CLASS(EffectData, (), (effectPrefab, effectAssetPath, HPName, LODFlag), (), ())
    };
    std::vector<EffectData> m_EffectPrefabs, m_BackgroundPrefabs;

    // For all models; none, with a warning, until somebody has set it.
    static inline Strong<CommonAttachmentBehaviorEffectGroup> s_CommonAttachmentBehaviorEffectGroup;
    static CommonAttachmentBehaviorEffectGroup* commonAttachmentBehaviorEffectGroup();

    std::string id() const { return name().substr(0, name().find('#')); }
    BOOST_DESCRIBE_CLASS(AttachmentBehaviorEffectGroup, (Asset), (m_EffectPrefabs, m_BackgroundPrefabs), (), ())
};

// Clips of attachments send "AnimationEvent", which means nothing to the game.
class AttachmentBehaviorAnimationEvent : public Component {
public:
    void AnimationEvent(const std::string&) {}
    BOOST_DESCRIBE_CLASS(AttachmentBehaviorAnimationEvent, (Component), (AnimationEvent), (), ())
};

}  // namespace client
