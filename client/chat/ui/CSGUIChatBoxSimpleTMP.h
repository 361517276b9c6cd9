// A message on one line: the sender, then the text. Also used for system notices, which have no sender.
#pragma once

#include "client/chat/service/ChatConfiguration.h"
#include "client/chat/ui/ChatMessageBox.h"
#include "client/chat/ui/Labels.h"

namespace client {

class CSGUIChatBoxSimpleTMP : public ChatMessageBox, public ILinkImageTextChannelInfo {
public:
    float Margin = 0;
    // true for lines of the chat window, which are farther apart than those of the bottom panel
    bool ischatwin = false;
    bool bestFit = false;  // the line is only as wide as its text
    std::string NameColor = "#0099CCFF";
    PrefabTypeEnum prefabType = PrefabTypeEnum::ChatQuick;
    Ref<SceneObject> ChannelIconSys, ChannelIconTiShi;  // icons of system notices and of hints

    int channelID() const override { return ChannelID; }
    PrefabTypeEnum PrefabType() const override { return prefabType; }
    void SetMessageData(ChatStruct* message) override;
    void DOLayout() override;
    void Cleanup() override {
        ChatMessageBox::Cleanup();
        ChannelID = 0;
    }
    static const std::string& TranslateChannelName(uint8_t channel) { return ChatConfiguration::ChannelName(channel); }
    void SetChannelSys() { ShowChannel(true); }
    void SetChannelTiShi() { ShowChannel(false); }

    BOOST_DESCRIBE_CLASS(CSGUIChatBoxSimpleTMP, (ChatMessageBox),
                         (Margin, ischatwin, bestFit, NameColor, prefabType, ChannelIconSys, ChannelIconTiShi), (), ())

private:
    void ShowChannel(bool isNotice) {
        ShowObject(ChannelIconSys.get(), isNotice);
        ShowObject(ChannelIconTiShi.get(), !isNotice);
    }
    int ChannelID = 0;
};

}  // namespace client
