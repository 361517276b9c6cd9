// Small records that the scripts fill when the game begins.
#pragma once

#include "client/Common.h"

namespace client {

// A kind of system notice.
struct NoticeType {
    static constexpr int16_t inDialog = 0x10, inChat = 0x20;  // bits of Pos
    static constexpr int tip = 2;                             // as Title; all others are notices

    int Type = 0, Title = 0;
    int16_t Pos = 0;
    bool isShowInSimpleChat = false;
    int simpleChatCD = 0;  // the bottom panel shows no second one for so many seconds

    BOOST_DESCRIBE_CLASS(NoticeType, (), (Type, Title, Pos, isShowInSimpleChat, simpleChatCD), (), ())
};

// Whether the bottom panel shows a channel.
struct ButtomChatPannelSetting {
    int ChannelIndex = 0;
    bool IsShow = false;
    BOOST_DESCRIBE_CLASS(ButtomChatPannelSetting, (), (ChannelIndex, IsShow), (), ())
};

// How a voice is changed before it is sent. 1 as Index, and the 0 that nobody has set, change nothing.
struct Ponticello {
    int Index = 0;
    float Tmpo = 0, Pitch = 0;  // as factor; in semitones
    BOOST_DESCRIBE_CLASS(Ponticello, (), (Index, Tmpo, Pitch), (), ())
};

// The badge that players wear from a level on.
struct ZongShiImageModel {
    int Level = 0, SpriteID = 0, SubNum = 0;
    BOOST_DESCRIBE_CLASS(ZongShiImageModel, (), (Level, SpriteID, SubNum), (), ())
};

}  // namespace client
