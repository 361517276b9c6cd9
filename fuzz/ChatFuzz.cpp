// Data from other players and damaged files that reaches the chat. The first byte selects the input: a message of group
// 9, a private conversation, read times, settings, a contact, or a text to be displayed.
#include "client/chat/records/ChatPlayerInfoStruct.h"
#include "client/chat/records/ChatSettings.h"
#include "client/chat/records/VoiceTag.h"
#include "client/chat/service/ChatContacts.h"
#include "client/chat/service/ChatReadTimes.h"
#include "client/chat/service/ChatText.h"
#include "client/chat/service/PrivateChatFile.h"
#include "client/ui/text/PlayerMarkup.h"
#include "engine/core/Errors.h"

using namespace client;

// Puts an empty header and two more bytes in front of the data, where a message's two numbers
// stand, so that the cursor has a complete packet to read.
static void ReadSender(engine::ByteView data) {
    NetPacket packet;
    engine::Bytes frame(NetPacket::HEADER_LENGTH + 2);
    frame.insert(frame.end(), data.begin(), data.end());
    packet.UnPacket(frame);
    PacketCursor in(packet);
    CountedPtr<ChatActorInfo> sender = ChatPlayerInfoStruct::CreateChatPlayInfoStruct(in).ToActorInfo();
    sender->safeJsonData().SetExpirationTime();
    // Comes from the same cursor, so this text begins where the sender's data ended.
    ChatText::DecodeEmot(std::string(in.ReadText()));
}

extern "C" int LLVMFuzzerTestOneInput(const uint8_t* data, size_t size) {
    // Without a first byte there is nothing to select the input by, and `size - 1` below would
    // wrap around.
    if (size == 0) return 0;
    const engine::ByteView rest(data + 1, size - 1);
    const std::string_view text = engine::AsText(rest);
    engine::BinaryReader in(rest);
    ChatReadTimes::Times times;
    try {
        // The remainder lets every byte select something: 8 % 6 = 2 reads the read times, and 5 or
        // 11 reaches the default.
        switch (data[0] % 6) {
            case 0:
                ReadSender(rest);
                break;
            case 1:
                PrivateChatDeSerializer::GetObject(rest);
                break;
            case 2:
                ChatReadTimes::FromBytes(rest, times);
                break;
            case 3:
                ChatSettings().Read(in);
                break;
            case 4:
                LianXiRenItem::Parse(text);
                break;
            default:
                VoiceTag::Find(text);
                // Whatever the text contains, the tamed version may hold no line break and no
                // start of a size or colour tag in this spelling.
                for (const char* wild : {"\n", "<size", "<color"})
                    if (PlayerMarkup::Tame(text).find(wild) != std::string::npos) __builtin_trap();
                ChatText::ReplaceBiaoqing(std::string(text));
        }
    } catch (const engine::Failure&) {
    }
    return 0;
}
