#include "sample/server/GameServer.h"

#include "client/net/NetPacket.h"
#include "engine/files/BinaryReader.h"

namespace sample {

using client::NetPacket;
using client::Utils;
using engine::AsBytes;

namespace {

std::span<uint8_t> Writable(std::string& bytes) {
    return {reinterpret_cast<uint8_t*>(bytes.data()), bytes.size()};
}

template <class T>
T ValueAt(std::string_view bytes, size_t place) {
    return engine::BinaryReader(AsBytes(bytes.substr(place))).Read<T>();
}

template <class T>
void SetValue(std::string& bytes, size_t place, T value) {
    std::memcpy(bytes.data() + place, &value, sizeof value);
}

}  // namespace

GameServer::GameServer(Events events, uint16_t port)
    : events_(std::move(events)), listener_(port, [this](Connection& connection) { Serve(connection); }) {}

void GameServer::SetFaults(Faults faults) {
    std::scoped_lock guard(lock_);
    faults_ = std::move(faults);
}

void GameServer::Serve(Connection& connection) {
    Faults faults;
    {
        std::scoped_lock guard(lock_);
        faults = faults_;
    }
    connection.SetPace(faults.pace);
    Player player(connection);
    player.ReadAtLeast(4);
    if (faults.silent) player.ReadAtLeast(~size_t());
    player.Greet(faults.first);
    struct Leaving {
        const GameServer& server;
        Player& player;
        ~Leaving() {
            if (server.events_.left) server.events_.left(player);
        }
    } leaving{*this, player};
    if (events_.joined) events_.joined(player);
    for (;;) {
        Message message = player.ReadMessage();
        if (events_.received) events_.received(player, message);
    }
}

void GameServer::Player::ReadAtLeast(size_t count) {
    while (received_.size() < count) received_ += connection_.Read();
}

// Completes the handshake: sends the server's salt, and checks the key that the client derived from both salts.
void GameServer::Player::Greet(const std::string& first) {
    auto clientSalt = ValueAt<int32_t>(received_, 0);
    int32_t ownSalt = Utils::Wrand(0) | 1;
    key_.SetSelfSalt(ownSalt);
    key_.SetTargetSalt(clientSalt);
    std::string answer(4, '\0');
    SetValue(answer, 0, ownSalt);
    SendBytes(answer + first);
    ReadAtLeast(8);
    if (ValueAt<uint32_t>(received_, 4) != key_.GetKeyCRC())
        throw std::runtime_error("the client's key differs from the server's");
    received_.erase(0, 8);
}

GameServer::Message GameServer::Player::ReadMessage() {
    ReadAtLeast(NetPacket::HEADER_LENGTH);
    if (ValueAt<uint32_t>(received_, 0) != NetPacket::TAG_VALUE)
        throw std::runtime_error("received a frame that doesn't begin with its tag");
    auto length = ValueAt<uint32_t>(received_, NetPacket::DATALEN_OFFSET);
    if (length < 6 || length > NetPacket::MAX_PACKET_LENGTH)
        throw std::runtime_error("received a frame of invalid length");
    ReadAtLeast(NetPacket::HEADER_LENGTH + length);
    std::string frame = received_.substr(0, NetPacket::HEADER_LENGTH + length);
    received_.erase(0, frame.size());

    key_.EncodeRange(Writable(frame), NetPacket::DATASUM_OFFSET, NetPacket::ENCODE_PART_SIZE);
    auto headerSum = ValueAt<uint16_t>(frame, NetPacket::HDRSUM_OFFSET);
    SetValue(frame, NetPacket::HDRSUM_OFFSET, NetPacket::HEAD_SUM);
    std::string payload = frame.substr(NetPacket::HEADER_LENGTH);
    if (headerSum != Utils::CRC16Calc(AsBytes(frame).first(NetPacket::HEADER_LENGTH)) ||
        ValueAt<uint16_t>(frame, NetPacket::DATASUM_OFFSET) != Utils::CRC16Calc(AsBytes(payload)))
        throw std::runtime_error("received a frame with a wrong checksum");
    return {ValueAt<int32_t>(payload, 0), uint8_t(payload[4]), uint8_t(payload[5]), payload.substr(6)};
}

std::string GameServer::Player::Frame(uint8_t sysId, uint8_t msgId, std::string_view fields) const {
    std::string frame(NetPacket::HEADER_LENGTH, '\0');
    frame += char(sysId);
    frame += char(msgId);
    frame += fields;
    SetValue<uint32_t>(frame, NetPacket::TAG_OFFSET, NetPacket::TAG_VALUE);
    SetValue(frame, NetPacket::DATALEN_OFFSET, uint32_t(fields.size() + 2));
    SetValue(frame, NetPacket::DATASUM_OFFSET, Utils::CRC16Calc(AsBytes(frame).subspan(NetPacket::HEADER_LENGTH)));
    SetValue(frame, NetPacket::HDRSUM_OFFSET, NetPacket::HEAD_SUM);
    SetValue(frame, NetPacket::HDRSUM_OFFSET, Utils::CRC16Calc(AsBytes(frame).first(NetPacket::HEADER_LENGTH)));
    key_.EncodeRange(Writable(frame), NetPacket::DATASUM_OFFSET, NetPacket::ENCODE_PART_SIZE);
    return frame;
}

void GameServer::Player::Send(uint8_t sysId, uint8_t msgId, std::string_view fields) {
    SendBytes(Frame(sysId, msgId, fields));
}

void GameServer::Player::SendBytes(std::string_view bytes) {
    std::scoped_lock guard(writing_);
    connection_.Write(bytes);
}

}  // namespace sample
