// Loads much for one player, one kind after the other, and tells of each piece and of the end.
//
//     loader.RequestBody(1001);
//     loader.RequestAttachment(int(eBodyParts::HP_WING), 3);         // false: he wears it already
//     loader.LoadRequests([](int code, int part, int id) { ... });   // LoadType codes; `max` ends it
//
// Until that end the player's callbacks belong to the loader, and afterwards he has none. What can't be loaded is
// waited for no longer than it takes to fail.
#pragma once

#include "client/figures/stage/players/UIActorPlayer.h"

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

    // False when nothing would change. Of table, parent and body the last request counts.
    bool RequestTableNode(const std::string& tableBundleName);
    bool RequestParentNode(int parentID, const std::string& childNode);
    bool RequestBody(int bodyID);
    bool RequestAttachment(int partID, int attachmentID);
    bool RequestEffect(const std::string& HPNode, int effectID, const Vec3& offset);
    // At once.
    void AddBuff(int buffID) { m_Player->AddBuff(buffID); }
    void SetIdleID(float id) { m_Player->SetIdleID(id, -1); }

    // How many pieces there are; -1 while others load.
    int LoadRequests(FinishAction finishAction);
    // Forgets what wasn't begun, too.
    void Cancel() override;

private:
    using LoadType = UIActorPlayer::LoadType;
    struct Requests {
        std::function<void()> table, parentNode, body;
        std::vector<std::function<void()>> attachments;
        std::vector<std::function<int()>> effects;  // they answer their handles
        int count() const;
    };
    static Sequence Load(std::shared_ptr<UIActorPlayerLoader> self, Requests requests);
    void Listen();
    void Cleanup();
    bool WaitsForParts() const;

    const Ref<UIActorPlayer> m_Player;
    Requests m_Requests;
    FinishAction m_FinishAction;
    SequenceHandle m_LoadCorutine;
    int m_AttachmentRequestCount = 0;  // on their way
};

}  // namespace client
