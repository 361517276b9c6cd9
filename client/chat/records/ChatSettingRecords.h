// Small records that scripts fill in at the start of the game.
#pragma once

#include "client/Common.h"

namespace client {

// A type of system notice.
struct NoticeType {
    static constexpr int16_t inDialog = 0x10, inChat = 0x20;  // bits of Pos
    static constexpr int tip = 2;                             // notices with this Title are hints

    int Type = 0, Title = 0;
    int16_t Pos = 0;
    bool isShowInSimpleChat = false;
    int simpleChatCD = 0;  // seconds for which the bottom panel shows no other notice of this type

    BOOST_DESCRIBE_CLASS(NoticeType, (), (Type, Title, Pos, isShowInSimpleChat, simpleChatCD), (), ())
};

// Whether the bottom panel shows a channel.
struct ButtomChatPannelSetting {
    int ChannelIndex = 0;
    bool IsShow = false;
    BOOST_DESCRIBE_CLASS(ButtomChatPannelSetting, (), (ChannelIndex, IsShow), (), ())
};

// How a recorded voice is changed before it is sent. Index 1 and the default 0 change nothing.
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
