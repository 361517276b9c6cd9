// Shows plain words in place of the floating texts, where those may not be shown as they are.
#pragma once

#include "client/frame/base/Singleton.h"

namespace client {

class CSGUIHUDController;

class CSGUIHUDTextCanvasAuditingMode : public SharedSingletonBehaviour<CSGUIHUDTextCanvasAuditingMode> {
public:
    static inline bool auditingMode = false;

    std::vector<Ref<SceneObject>> m_AuditingModeTextPrefab;  // named by their kinds; "0" for all others

    void SpawnAuditionMode(CSGUIHUDController& item, int which, const std::string& number);

    void Awake() override;

    BOOST_DESCRIBE_CLASS(CSGUIHUDTextCanvasAuditingMode, (Component), (m_AuditingModeTextPrefab), (), ())

private:
    std::map<int, Ref<SceneObject>> m_AuditingModeTextPrefabLookup;
};

// On each of those words: how the text becomes part of them.
class CSGUIHUDControllerAuditing : public Component {
public:
    std::string stringReplacePatten, stringReplaceTarget;
    bool shouldSetText = false;

    std::string Replace(const std::string& input) const;

    BOOST_DESCRIBE_CLASS(CSGUIHUDControllerAuditing, (Component),
                         (stringReplacePatten, stringReplaceTarget, shouldSetText), (), ())
};

}  // namespace client
