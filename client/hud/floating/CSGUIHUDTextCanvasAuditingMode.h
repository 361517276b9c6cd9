// The auditing mode, for regions where the usual floating texts aren't allowed: replaces them with plain words.
#pragma once

#include "client/frame/base/Singleton.h"

namespace client {

class CSGUIHUDController;

class CSGUIHUDTextCanvasAuditingMode : public SharedSingletonBehaviour<CSGUIHUDTextCanvasAuditingMode> {
public:
    static inline bool auditingMode = false;

    // replacement texts, each named after the kind of text that it replaces; "0" replaces all other kinds
    std::vector<Ref<SceneObject>> m_AuditingModeTextPrefab;

    void SpawnAuditionMode(CSGUIHUDController& item, int which, const std::string& number);

    void Awake() override;

    BOOST_DESCRIBE_CLASS(CSGUIHUDTextCanvasAuditingMode, (Component), (m_AuditingModeTextPrefab), (), ())

private:
    std::map<int, Ref<SceneObject>> m_AuditingModeTextPrefabLookup;
};

// A component of a replacement text. If `shouldSetText` is set, the replacement shows the original text, in which each
// `stringReplacePatten` is replaced by `stringReplaceTarget`.
class CSGUIHUDControllerAuditing : public Component {
public:
    std::string stringReplacePatten, stringReplaceTarget;
    bool shouldSetText = false;

    std::string Replace(const std::string& input) const;

    BOOST_DESCRIBE_CLASS(CSGUIHUDControllerAuditing, (Component),
                         (stringReplacePatten, stringReplaceTarget, shouldSetText), (), ())
};

}  // namespace client
