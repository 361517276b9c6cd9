// Calculations for scripts, whose numbers are doubles and have no bit operations. Called by name through
// `ReflectionInterface`.
#pragma once

#include "engine/core/SceneObject.h"

namespace client {
using namespace engine;

// The server's time in seconds. This default is replaced by the code that synchronises the clock.
struct ServerClock {
    virtual ~ServerClock() = default;
    virtual double Now(bool wallClock) { return 0; }
    virtual double ToLocal(uint32_t serverTime, bool wallClock) { return 0; }
    virtual double SinceMessage(bool wallClock) { return 0; }
};

class LuaHelper {
public:
    static inline std::shared_ptr<ServerClock> serverClock = std::make_shared<ServerClock>();

    static uint32_t Low8Word(uint32_t number) { return number & 0xFF; }
    static uint32_t High8Word(uint32_t number) { return number >> 8; }
    // 16 bits despite its name; the scripts rely on it
    static uint32_t LowByte(uint32_t number) { return number & 0xFFFF; }
    static uint32_t Low16(uint32_t number) { return number & 0xFFFF; }
    static uint32_t High16(uint32_t number) { return number >> 16; }
    static int RShift(int number, int pos) { return ShiftRight(number, pos); }
    static int LShift(int number, int pos) { return ShiftLeft(number, pos); }
    static uint32_t Band(uint32_t a, uint32_t b) { return a & b; }
    static uint32_t UBor(uint32_t a, uint32_t b) { return a | b; }
    static uint32_t UXor(uint32_t a, uint32_t b) { return a ^ b; }
    static int Bor(int a, int b) { return a | b; }
    static int Xor(int a, int b) { return a ^ b; }
    // Returns whether a system of the game is enabled. A set bit disables it.
    static bool IsSysEnabled(uint32_t sysOpenState, int sys) { return !(sysOpenState >> (sys & 31) & 1); }

    // Reads a bit field from a hexadecimal number: field `index`, counted from 1 at the low end, with `stept` bits per
    // field.
    static uint32_t DataOfUInt64String(const std::string& szValue, int index, int stept);
    static int DataOfInt64String(const std::string& szValue, int index, int stept);
    static std::string GenerateShortGuidString();
    static std::string Int64ToString(int64_t v) { return std::to_string(v); }
    static std::string UInt64ToString(uint64_t v) { return std::to_string(v); }
    static std::string GetMD5UTF8(const std::string& inputString);
    static std::string StringToHex(const std::string& inputString);
    // Shortens a large number: 25000 becomes "2" followed by the text "exp_unit".
    static std::string ConvertUnit(uint32_t value);

    static void LogError(const std::string& msg);
    static void LogWarning(const std::string& msg);
    static std::string GetKilnType(const Object& go) { return Type::Of(go).fullName; }

    // ---- transforms. Rotations are Euler angles in degrees.
    static void Transform_SetPosition(Transform& transform, float x, float y, float z) {
        transform.SetPosition({x, y, z});
    }
    static void Transform_SetRotation(Transform& transform, float x, float y, float z) {
        transform.SetEulerAngles({x, y, z});
    }
    static void Transform_SetLocalPosition(Transform& transform, float x, float y, float z) {
        transform.SetLocalPosition({x, y, z});
    }
    static void Transform_SetLocalRotation(Transform& transform, float x, float y, float z) {
        transform.SetLocalEulerAngles({x, y, z});
    }
    static void Transform_SetLocalScale(Transform& transform, float x, float y, float z) {
        transform.SetLocalScale({x, y, z});
    }
    static void GameObject_SetPosition(SceneObject& go, float x, float y, float z) {
        Transform_SetPosition(go.transform(), x, y, z);
    }
    static void GameObject_SetRotation(SceneObject& go, float x, float y, float z) {
        Transform_SetRotation(go.transform(), x, y, z);
    }
    static void GameObject_SetLocalPosition(SceneObject& go, float x, float y, float z) {
        Transform_SetLocalPosition(go.transform(), x, y, z);
    }
    static void GameObject_SetLocalRotation(SceneObject& go, float x, float y, float z) {
        Transform_SetLocalRotation(go.transform(), x, y, z);
    }
    static void GameObject_SetLocalScale(SceneObject& go, float x, float y, float z) {
        Transform_SetLocalScale(go.transform(), x, y, z);
    }
    // Throw if the transform isn't a RectTransform.
    static void RectTransform_SetAnchoredPosition(Transform& rect, float x, float y);
    static void RectTransform_SetSizeDelta(Transform& rect, float x, float y);
    static void GameObject_SetAnchoredPosition(SceneObject& go, float x, float y) {
        RectTransform_SetAnchoredPosition(go.transform(), x, y);
    }
    static void GameObject_SetSizeDelta(SceneObject& go, float x, float y) {
        RectTransform_SetSizeDelta(go.transform(), x, y);
    }

    static uint32_t GetServerTimeInSecond() { return uint32_t(serverClock->Now(false)); }
    static uint32_t GetServerDateTimeInSecond() { return uint32_t(serverClock->Now(true)); }
    static double GetServerDiffTime(uint32_t server_time) { return serverClock->ToLocal(server_time, false); }
    static double GetServerDiffDateTime(uint32_t server_time) { return serverClock->ToLocal(server_time, true); }
    static double GetPassDateTime() { return serverClock->SinceMessage(true); }
    static double GetPassTime() { return serverClock->SinceMessage(false); }

    BOOST_DESCRIBE_CLASS(LuaHelper, (),
                         (Low8Word, High8Word, LowByte, Low16, High16, RShift, LShift, Band, UBor, UXor, Bor, Xor,
                          IsSysEnabled, DataOfUInt64String, DataOfInt64String, GenerateShortGuidString, Int64ToString,
                          UInt64ToString, GetMD5UTF8, StringToHex, ConvertUnit, LogError, LogWarning, GetKilnType,
                          GameObject_SetPosition, GameObject_SetRotation, GameObject_SetLocalPosition,
                          GameObject_SetLocalRotation, GameObject_SetLocalScale, Transform_SetPosition,
                          Transform_SetRotation, Transform_SetLocalPosition, Transform_SetLocalRotation,
                          Transform_SetLocalScale, GameObject_SetAnchoredPosition, GameObject_SetSizeDelta,
                          RectTransform_SetAnchoredPosition, RectTransform_SetSizeDelta, GetServerTimeInSecond,
                          GetServerDateTimeInSecond, GetServerDiffTime, GetServerDiffDateTime, GetPassDateTime,
                          GetPassTime),
                         (), ())
};

}  // namespace client
