// A view that shows messages, as the chat service knows it. It hears them from its creation or enabling on until it is
// disabled.
#pragma once

#include "client/chat/records/ChatMessageBase.h"
#include "engine/core/SceneObject.h"

namespace client {

class ChatHandlerBase : public Component {
public:
    int mCurrentChannel = 1;  // whose messages it shows

    virtual int CurrentChannel() const { return mCurrentChannel; }
    virtual void SetCurrentChannel(int index) { mCurrentChannel = index; }

    void Awake() override { regEvent(); }
    void OnEnable() override { regEvent(); }
    void OnDisable() override { unregEvent(); }
    void OnDestroy() override { unregEvent(); }
    virtual void regEvent() = 0;
    virtual void unregEvent() = 0;

    // `handlerName` is the object's; none while a list is built again.
    virtual void OnRecvSystemMessage(SystemMessage& o, const std::string& handlerName, bool isServerOfflineMsg) = 0;
    virtual void OnRecvChatMessage(ChatStruct& o, const std::string& handlerName, bool isServerOfflineMsg) = 0;

    bool isBottomPanel() const { return sceneObject().name().find("BottomPanel") != std::string::npos; }
    virtual void RecycleLinesOf(int64_t actorId) {}

    BOOST_DESCRIBE_CLASS(ChatHandlerBase, (Component), (mCurrentChannel), (), ())

protected:
    bool registerEvent = false;
};

}  // namespace client
