// Base class of views to which the chat service passes new messages. A view receives them from its creation or enabling
// until it is disabled.
#pragma once

#include "client/chat/records/ChatMessageBase.h"
#include "engine/core/SceneObject.h"

namespace client {

class ChatHandlerBase : public Component {
public:
    int mCurrentChannel = 1;  // the channel that the view shows

    virtual int CurrentChannel() const { return mCurrentChannel; }
    virtual void SetCurrentChannel(int index) { mCurrentChannel = index; }

    void Awake() override { regEvent(); }
    void OnEnable() override { regEvent(); }
    void OnDisable() override { unregEvent(); }
    void OnDestroy() override { unregEvent(); }
    virtual void regEvent() = 0;
    virtual void unregEvent() = 0;

    // Called for each new message. `handlerName` is the name of the view's object, or empty while its list is being
    // rebuilt.
    virtual void OnRecvSystemMessage(SystemMessage& o, const std::string& handlerName, bool isServerOfflineMsg) = 0;
    virtual void OnRecvChatMessage(ChatStruct& o, const std::string& handlerName, bool isServerOfflineMsg) = 0;

    bool isBottomPanel() const { return sceneObject().name().find("BottomPanel") != std::string::npos; }
    virtual void RecycleLinesOf(int64_t actorId) {}

    BOOST_DESCRIBE_CLASS(ChatHandlerBase, (Component), (mCurrentChannel), (), ())

protected:
    bool registerEvent = false;
};

}  // namespace client
