#include "client/figures/stage/players/UIActorPlayerLoader.h"

#include "client/actor/slots/AttachmentSlot.h"
#include "client/effects/play/EffectObjectBase.h"
#include "client/effects/play/EffectSystemLocator.h"

namespace client {

int UIActorPlayerLoader::Requests::count() const {
    return bool(table) + bool(parentNode) + bool(body) + int(attachments.size() + effects.size());
}

// ---- requests. Each replaces an earlier one for the same place, even if it asks for what is already there.

bool UIActorPlayerLoader::RequestTableNode(const std::string& tableBundleName) {
    m_Requests.table = nullptr;
    const bool isThere = m_Player->tableObject() || m_Player->IsLoading(LoadType::tableNode);
    if (tableBundleName.empty() || (isThere && tableBundleName == m_Player->tableBundleName())) return false;
    m_Requests.table = [=, this] { m_Player->LoadTable(tableBundleName); };
    return true;
}
bool UIActorPlayerLoader::RequestParentNode(int parentID, const std::string& childNode) {
    m_Requests.parentNode = nullptr;
    if (parentID == 0 || parentID == m_Player->parentObjectID()) return false;
    m_Requests.parentNode = [=, this] { m_Player->LoadParentNode(parentID, childNode); };
    return true;
}

static bool Shows(const AttachmentSlot* slot, int id) {
    return slot && slot->GetConfigID() == id && slot->isRenderBodyReady();
}
bool UIActorPlayerLoader::RequestBody(int bodyID) {
    m_Requests.body = nullptr;
    if (Shows(m_Player->bodySlot(), bodyID)) return false;
    m_Requests.body = [=, this] { m_Player->ChangeBody(bodyID); };
    return true;
}
bool UIActorPlayerLoader::RequestAttachment(int partID, int attachmentID) {
    m_Requests.attachments.Remove(partID);
    if (Shows(m_Player->GetAttachmentSlot(partID), attachmentID)) return false;
    m_Requests.attachments.Add(partID, [=, this] { m_Player->LoadAttachment(partID, attachmentID); });
    return true;
}
bool UIActorPlayerLoader::RequestEffect(const std::string& HPNode, int effectID, const Vec3& offset) {
    m_Requests.effects.emplace_back([=, this] { return m_Player->PlayEffectImmediate(HPNode, effectID, offset); });
    return true;
}

// ---- loading

int UIActorPlayerLoader::LoadRequests(FinishAction finishAction) {
    if (!m_LoadCorutine.isDone()) {
        LogError("UIActorPlayerLoader Is Loading");
        return -1;
    }
    const int count = m_Requests.count();
    m_FinishAction = std::move(finishAction);
    Listen();
    const SequenceHandle load = RunSequence(Load(shared_from_this()));
    // If the load has already ended, its callback may have started another one.
    if (!load.isDone()) m_LoadCorutine = load;
    return count;
}

// Loads the requested parts of the character preview in their fixed order, and then reports the end. Each single part
// is reported by the preview's own callbacks, which may request more: whatever comes too late waits for the next call.
Sequence UIActorPlayerLoader::Load(std::shared_ptr<UIActorPlayerLoader> self) {
    const Ref<UIActorPlayer> player = self->m_Player;
    Requests& requests = self->m_Requests;
    const auto arrived = [&](LoadType node) { return !player || !player->IsLoading(node); };
    if (const auto load = std::exchange(requests.table, nullptr)) {
        load();
        co_await Until([&] { return arrived(LoadType::tableNode); });
    }
    if (const auto load = std::exchange(requests.parentNode, nullptr)) {
        load();
        co_await Until([&] { return arrived(LoadType::parentNode); });
    }
    if (const auto load = std::exchange(requests.body, nullptr)) {
        load();
        co_await Until([&] { return !player || !player->IsLoadingBody(); });
    }
    const auto attachments = std::exchange(requests.attachments, {});
    self->m_AttachmentRequestCount = int(attachments.size());
    for (const auto& [part, load] : attachments) load();
    co_await Until([&] { return !player || !self->WaitsForParts(); });
    std::vector<int> effects;
    for (const auto& play : std::exchange(requests.effects, {})) effects.push_back(play());
    co_await Until([&] {
        return std::ranges::all_of(effects, [](int handle) {
            const EffectObjectBase* effect = EffectSystemLocator::effectManager->FindEffect(handle);
            return !effect || effect->hasRenderObject();
        });
    });
    const FinishAction finish = self->m_FinishAction;
    self->Cleanup();
    if (finish) finish(int(LoadType::max), 0, 0);
}

// Parts only load once there is a body.
bool UIActorPlayerLoader::WaitsForParts() const {
    return m_AttachmentRequestCount > 0 &&
           (m_Player->IsLoadingBody() || !m_Player->actor()->CheckAllAttachmentsIsLoadFinish());
}

void UIActorPlayerLoader::Listen() {
    const std::weak_ptr<UIActorPlayerLoader> weak = weak_from_this();
    const auto tell = [weak](LoadType code, int part, int id) {
        const auto self = weak.lock();
        if (!self) return;
        if (part > 0) --self->m_AttachmentRequestCount;
        if (const FinishAction listener = self->m_FinishAction) listener(int(code), part, id);
    };
    m_Player->onNodeLoad = [tell](LoadType placed) {
        if (placed != LoadType::fbgNode) tell(placed, 0, 0);
    };
    m_Player->onBodyModelChanged = [tell](int, int id) { tell(LoadType::model, 0, id); };
    m_Player->onAttachmentChanged = [tell](int, int part, int id) { tell(LoadType::model, part, id); };
    m_Player->onEffectLoad = [tell](SceneObject&) { tell(LoadType::effect, 0, 0); };
}

void UIActorPlayerLoader::Cancel() {
    m_LoadCorutine.Stop();
    m_Requests = {};
    Cleanup();
}
void UIActorPlayerLoader::Cleanup() {
    m_LoadCorutine = {};
    m_FinishAction = nullptr;
    m_AttachmentRequestCount = 0;
    if (!m_Player) return;
    m_Player->onNodeLoad = nullptr;
    m_Player->onBodyModelChanged = nullptr;
    m_Player->onAttachmentChanged = nullptr;
    m_Player->onEffectLoad = nullptr;
}

}  // namespace client
