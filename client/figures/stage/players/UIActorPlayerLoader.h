// Loads several parts of a character preview in a fixed order, and reports each part and the end.
//
//     loader.RequestBody(1001);
//     loader.RequestAttachment(int(eBodyParts::HP_WING), 3);         // false: already attached
//     loader.LoadRequests([](int code, int part, int id) { ... });   // `code` is a LoadType; `max` is the end
//
// While loading, it replaces the player's callbacks; afterwards they are empty. Parts that can't be loaded don't block
// the rest.
#pragma once

#include "client/figures/stage/players/UIActorPlayer.h"
#include "engine/core/OrderedMap.h"

namespace client {

class UIActorPlayerProxyBase {
public:
    virtual ~UIActorPlayerProxyBase() = default;
    virtual void Cancel() = 0;
};

class UIActorPlayerLoader : public UIActorPlayerProxyBase, public std::enable_shared_from_this<UIActorPlayerLoader> {
public:
    using FinishAction = std::function<void(int code, int part, int id)>;

    explicit UIActorPlayerLoader(UIActorPlayer& player) : m_Player(&player) {}

    // Add a part to the next LoadRequests call. Return false if the part wouldn't change anything. Only the last
    // request counts for the table (a piece of the stage's scenery), for the parent (another model that carries this
    // one), for the body and for each attachment.
    bool RequestTableNode(const std::string& tableBundleName);
    bool RequestParentNode(int parentID, const std::string& childNode);
    bool RequestBody(int bodyID);
    bool RequestAttachment(int partID, int attachmentID);
    bool RequestEffect(const std::string& HPNode, int effectID, const Vec3& offset);
    // These take effect immediately, without LoadRequests.
    void AddBuff(int buffID) { m_Player->AddBuff(buffID); }
    void SetIdleID(float id) { m_Player->SetIdleID(id, -1); }

    // Returns the number of requested parts, or -1 if it is already loading.
    int LoadRequests(FinishAction finishAction);
    // Stops loading, and discards all requests.
    void Cancel() override;

private:
    using LoadType = UIActorPlayer::LoadType;
    struct Requests {
        std::function<void()> table, parentNode, body;
        OrderedMap<int, std::function<void()>> attachments;  // by body part
        // functions that play the requested effects and return their handles
        std::vector<std::function<int()>> effects;
        int count() const;
    };
    static Sequence Load(std::shared_ptr<UIActorPlayerLoader> self);
    void Listen();
    void Cleanup();
    bool WaitsForParts() const;

    const Ref<UIActorPlayer> m_Player;
    Requests m_Requests;
    FinishAction m_FinishAction;
    SequenceHandle m_LoadCorutine;
    int m_AttachmentRequestCount = 0;  // attachments that haven't loaded yet
};

}  // namespace client
