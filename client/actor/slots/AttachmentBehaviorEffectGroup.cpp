#include "client/actor/slots/AttachmentBehaviorEffectGroup.h"

#include "engine/core/Log.h"
#include "engine/text/Text.h"

namespace client {

using EffectData = AttachmentBehaviorEffectGroup::EffectData;

std::string EffectData::FindHPName(const std::string& inputName) {
    constexpr std::string_view mark = "effc_";
    const size_t at = ToLower(inputName).find(mark);
    if (at == std::string::npos) return "";
    const std::string place = ReplaceAll(ReplaceAll(inputName.substr(at + mark.size()), "_out", ""), "_", " ");
    return ToLower(place) == "env" ? "" : place;
}
void EffectData::FindHPName() {
    HPName = effectPrefab ? FindHPName(effectPrefab->name()) : "";
}
void CommonAttachmentBehaviorEffectGroup::CommonEffectData::FindHPName() {
    HPName = effectPrefab ? EffectData::FindHPName(effectPrefab->name()) : "";
}

CommonAttachmentBehaviorEffectGroup* AttachmentBehaviorEffectGroup::commonAttachmentBehaviorEffectGroup() {
    if (!s_CommonAttachmentBehaviorEffectGroup)
        LogWarning("Assets/Prefabs/Effect/CommonAttachmentBehaviorEffectGroup.asset");
    return s_CommonAttachmentBehaviorEffectGroup.get();
}

}  // namespace client
