// Lists the effects of a model and their nodes, for the designers' tools. The game itself only plays the effects listed
// in its tables.
#pragma once

#include "client/Common.h"
#include "engine/content/Template.h"

namespace client {

class CommonAttachmentBehaviorEffectGroup : public Asset {
public:
    struct CommonEffectData {
        std::string desc, HPName;
        Strong<Template> effectPrefab;
        void FindHPName();  // derives the node from the template's name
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
        int LODFlag = 15;  // one bit per level of detail in which the effect is visible
        // Returns the name of the model's node that an effect's name contains: "HP RH" for "wolf_effc_HP_RH_out". Empty
        // for other names and for "..._effc_env".
        static std::string FindHPName(const std::string& inputName);
        void FindHPName();
        bool IsEffectPrefabMissing() const { return !effectAssetPath.empty() && !effectPrefab; }
        BOOST_DESCRIBE_CLASS(EffectData, (), (effectPrefab, effectAssetPath, HPName, LODFlag), (), ())
    };
    std::vector<EffectData> m_EffectPrefabs, m_BackgroundPrefabs;

    // The effects that all models share. The function below returns them; it logs a warning and returns null if they
    // aren't set.
    static inline Strong<CommonAttachmentBehaviorEffectGroup> s_CommonAttachmentBehaviorEffectGroup;
    static CommonAttachmentBehaviorEffectGroup* commonAttachmentBehaviorEffectGroup();

    std::string id() const { return name().substr(0, name().find('#')); }
    BOOST_DESCRIBE_CLASS(AttachmentBehaviorEffectGroup, (Asset), (m_EffectPrefabs, m_BackgroundPrefabs), (), ())
};

// Receives the event "AnimationEvent" of attachments' animation clips, which the game ignores.
class AttachmentBehaviorAnimationEvent : public Component {
public:
    void AnimationEvent(const std::string&) {}
    BOOST_DESCRIBE_CLASS(AttachmentBehaviorAnimationEvent, (Component), (AnimationEvent), (), ())
};

}  // namespace client
