// Packets exchanged between the console and a developer's debug server: texts, bytes, and files with their names.
//
//     writer.Write("player.attr");            // writer.buffer() then returns the encoded packet
//     reader.Read(received, [](PacketHolder packet) { ... });
//
// Wire format: "#dbg", length of the payload, type, packet number, payload. Numbers are little-endian.
#pragma once

#include "client/Common.h"
#include "engine/files/Bytes.h"

namespace client::DebugUtils {

enum class PacketType : uint8_t { None = 0, String = 1, Binary = 2, File = 3 };

class Packet {
public:
    // Called with the path of each file before it is written.
    static inline std::function<void(const std::string& path)> onBeforeWriteFileCallback;

    PacketType type = PacketType::None;
    int id = 0;

    size_t byteDataLength() const { return m_ByteData.size(); }
    ByteView byteData() const { return m_ByteData; }
    const std::string& stringData() const { return m_StringData; }

    void SetData(std::string_view text) { m_StringData = text; }
    void SetData(ByteView bytes) { m_ByteData.assign(bytes.begin(), bytes.end()); }
    // Clears the packet for reuse, but keeps its memory.
    void Reset();

    // Extracts the file from a File packet, stores it below `rootPath` and returns its path. Throws if the file's name
    // leads out of that folder.
    std::string WriteFile(const std::string& rootPath, const std::string& postfix = {}) const;

private:
    Bytes m_ByteData;
    std::string m_StringData;
};
using PacketHolder = std::unique_ptr<Packet>;

// Pool of unused packets. Thread-safe.
class PacketPool {
public:
    static PacketHolder Create(int id);
    static void Release(PacketHolder packet);

private:
    static inline std::mutex lock_;
    static inline std::vector<PacketHolder> s_Pool;
};

class PacketIO {
public:
    static constexpr int headerSize = 13;
    static constexpr std::string_view tag = "#dbg";

    ByteView buffer() const { return m_Buffer; }
    size_t dataSize() const { return m_Buffer.size(); }

protected:
    void Append(ByteView bytes) { m_Buffer.insert(m_Buffer.end(), bytes.begin(), bytes.end()); }
    template <class T>
    void AppendNumber(std::type_identity_t<T> value) {
        Append({reinterpret_cast<const uint8_t*>(&value), sizeof value});
    }

    Bytes m_Buffer;  // cleared without freeing its memory
};

// Encodes packets. After each call of Write, buffer() returns the encoded packet. For the main thread only.
class PacketWritter : public PacketIO {
public:
    // Number of the last packet; shared with a server in the same process.
    static inline std::atomic<int> s_PacketGUID = 0;

    void Write(std::string_view stringData) { Write(AsBytes(stringData), PacketType::String); }
    void Write(ByteView byteData, PacketType type);
    void WriteFile(const std::string& fileName);

private:
    void WriteHeader(size_t byteData_Length, PacketType type);
};

// Splits received data into packets. Invalid data discards everything in the buffer.
class PacketReader : public PacketIO {
public:
    static constexpr int largestPayload = 64 * 1024 * 1024;

    std::function<void(const std::string& line)> logCallback, errorLogCallback;
    std::atomic<int> maxPayload = largestPayload;  // longer packets are invalid

    void Read(ByteView recv, const std::function<void(PacketHolder packet)>& recvPacketCallback);
    void Clear() { m_Buffer.clear(); }

private:
    void Drop();
};

}  // namespace client::DebugUtils
