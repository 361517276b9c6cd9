// Settings of the chat that scripts provide at the start of the game: types of notices, channels of the bottom panel,
// voice changers and badges.
#pragma once

#include "client/Common.h"

namespace client {

// A type of system notice.
struct NoticeType {
    static constexpr int16_t inDialog = 0x10, inChat = 0x20;  // bits of Pos: where the notice is shown
    static constexpr int tip = 2;                             // notices with this Title are hints

    int Type = 0, Title = 0;
    int16_t Pos = 0;
    bool isShowInSimpleChat = false;
    int simpleChatCD = 0;  // after a notice of this type, seconds until the bottom panel shows the next one

    BOOST_DESCRIBE_CLASS(NoticeType, (), (Type, Title, Pos, isShowInSimpleChat, simpleChatCD), (), ())
};

// Whether the bottom panel shows a channel.
struct ButtomChatPannelSetting {
    int ChannelIndex = 0;
    bool IsShow = false;
    BOOST_DESCRIBE_CLASS(ButtomChatPannelSetting, (), (ChannelIndex, IsShow), (), ())
};

// How a recorded voice is changed before it is sent. With index 0 or 1, it stays unchanged.
struct Ponticello {
    int Index = 0;
    float Tmpo = 0, Pitch = 0;  // tempo as a factor, pitch in semitones
    BOOST_DESCRIBE_CLASS(Ponticello, (), (Index, Tmpo, Pitch), (), ())
};

// The badge of players who have reached a given level.
struct ZongShiImageModel {
    int Level = 0, SpriteID = 0, SubNum = 0;
    BOOST_DESCRIBE_CLASS(ZongShiImageModel, (), (Level, SpriteID, SubNum), (), ())
};

}  // namespace client
