#include "client/hud/floating/CSGUIHUDTextCanvasAuditingMode.h"

#include "client/hud/floating/CSGUIHUDController.h"
#include "engine/core/Instantiate.h"
#include "engine/text/Number.h"
#include "engine/text/Text.h"
#include "engine/ui/text/AnyText.h"

namespace client {

void CSGUIHUDTextCanvasAuditingMode::Awake() {
    SharedSingletonBehaviour::Awake();
    for (const Ref<SceneObject>& each : m_AuditingModeTextPrefab) {
        const std::optional<int> kind = ParseNumber<int>(each->name());
        if (!kind)
            throw FormatError(fmt::format(
                "a template of m_AuditingModeTextPrefab has to be named by the number of its text kind, not \"{}\"",
                each->name()));
        m_AuditingModeTextPrefabLookup[*kind] = each;
    }
}

void CSGUIHUDTextCanvasAuditingMode::SpawnAuditionMode(CSGUIHUDController& item, int which, const std::string& number) {
    item.HideOwnLook();
    auto found = m_AuditingModeTextPrefabLookup.find(which);
    if (found == m_AuditingModeTextPrefabLookup.end()) found = m_AuditingModeTextPrefabLookup.find(0);
    if (found == m_AuditingModeTextPrefabLookup.end()) return;
    // Text kinds may share a template, so this copy may still carry the replacement of another kind.
    if (item.auditingNode && item.auditingKind != found->first) DestroyImmediate(*item.auditingNode);
    if (!item.auditingNode) item.auditingNode = &Instantiate(*found->second, {.parent = &item.transform()});
    item.auditingKind = found->first;
    item.auditingNode->SetActive(true);
    const auto* words = item.auditingNode->GetComponent<CSGUIHUDControllerAuditing>();
    auto* text = item.auditingNode->GetComponent<AnyText>();
    if (words && words->shouldSetText && text) text->SetText(words->Replace(number));
}

std::string CSGUIHUDControllerAuditing::Replace(const std::string& input) const {
    if (stringReplacePatten.empty() || stringReplaceTarget.empty()) return input;
    return ReplaceAll(input, stringReplacePatten, stringReplaceTarget);
}

}  // namespace client
