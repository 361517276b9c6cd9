#include "client/debug/remote/Packet.h"

#include "engine/files/BinaryReader.h"
#include "engine/files/Files.h"

namespace client::DebugUtils {

void Packet::Reset() {
    type = PacketType::None;
    id = 0;
    m_ByteData.clear();
    m_StringData.clear();
}

std::string Packet::WriteFile(const std::string& rootPath, const std::string& postfix) const {
    BinaryReader in(m_ByteData, "file from the debug server");
    const size_t nameSize = in.Read<uint16_t>();
    const std::string name(AsText(in.ReadBytes(nameSize)));
    const std::string path = JoinInside(rootPath, name).string() + postfix;
    if (onBeforeWriteFileCallback) onBeforeWriteFileCallback(path);
    WriteAtomically(path, in.ReadBytes(in.left()));
    return path;
}

PacketHolder PacketPool::Create(int id) {
    PacketHolder packet;
    {
        std::scoped_lock guard(lock_);
        if (!s_Pool.empty()) {
            packet = std::move(s_Pool.back());
            s_Pool.pop_back();
        }
    }
    if (!packet) packet = std::make_unique<Packet>();
    packet->id = id;
    return packet;
}

void PacketPool::Release(PacketHolder packet) {
    packet->Reset();
    std::scoped_lock guard(lock_);
    s_Pool.push_back(std::move(packet));
}

void PacketWritter::WriteHeader(size_t byteData_Length, PacketType type) {
    if (byteData_Length > size_t(PacketReader::largestPayload))
        throw BadArgument(fmt::format("{} bytes are too many for one packet", byteData_Length));
    m_Buffer.clear();
    m_Buffer.reserve(headerSize + byteData_Length);
    Append(AsBytes(tag));
    AppendNumber<int32_t>(int32_t(byteData_Length));
    AppendNumber<uint8_t>(uint8_t(type));
    AppendNumber<int32_t>(++s_PacketGUID);
}

void PacketWritter::Write(ByteView byteData, PacketType type) {
    WriteHeader(byteData.size(), type);
    Append(byteData);
}

void PacketWritter::WriteFile(const std::string& fileName) {
    const Bytes content = ReadFile(fileName);
    if (fileName.size() > UINT16_MAX) throw BadArgument("the name of a file is too long for a packet");
    WriteHeader(sizeof(uint16_t) + fileName.size() + content.size(), PacketType::File);
    AppendNumber<uint16_t>(uint16_t(fileName.size()));
    Append(AsBytes(fileName));
    Append(content);
}

void PacketReader::Drop() {
    m_Buffer.clear();
    if (errorLogCallback) errorLogCallback("panic drop buffer");
}

void PacketReader::Read(ByteView recv, const std::function<void(PacketHolder packet)>& recvPacketCallback) {
    if (logCallback) logCallback(fmt::format("recv {} buffer {} begin", recv.size(), dataSize()));
    Append(recv);
    size_t read = 0;
    while (dataSize() - read >= headerSize) {
        BinaryReader header(buffer().subspan(read, headerSize));
        const bool isPacket = AsText(header.ReadBytes(tag.size())) == tag;
        const int length = header.Read<int32_t>();
        if (!isPacket || length < 0 || length > maxPayload) {
            Drop();
            read = 0;
            break;
        }
        if (dataSize() - read - headerSize < size_t(length)) break;
        const auto type = PacketType(header.Read<uint8_t>());
        PacketHolder packet = PacketPool::Create(header.Read<int32_t>());
        packet->type = type;
        const ByteView payload = buffer().subspan(read + headerSize, size_t(length));
        if (type == PacketType::String)
            packet->SetData(AsText(payload));
        else
            packet->SetData(payload);
        read += headerSize + size_t(length);
        recvPacketCallback(std::move(packet));
    }
    m_Buffer.erase(m_Buffer.begin(), m_Buffer.begin() + ptrdiff_t(read));
    if (logCallback) logCallback(fmt::format("recv {} buffer {} end", recv.size(), dataSize()));
}

}  // namespace client::DebugUtils
