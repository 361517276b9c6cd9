#include "client/script_api/game/GameNotices.h"

#include "client/entity/world/EntityEvalFunction.h"
#include "client/frame/contracts/IGameStateHub.h"
#include "client/hud/HUDConditionSwitches.h"
#include "client/hud/MessageTips.h"
#include "client/hud/notices/BottomMsgTip.h"
#include "client/script_api/entity/EntityCamps.h"
#include "engine/text/Text.h"

namespace client {

// ---- notices

static SystemTips& Tips() {
    return SystemTips::Instance();
}

void GameNotices::SendHorseLampMessage(const std::string& message) {
    Tips().PushMsgToLamp(message);
}
void GameNotices::SendSystemNotify(const std::string& message) {
    Tips().AddSystemNotify(message, false);
}
void GameNotices::SendSystemNotifyMergeMsg(const std::string& message) {
    Tips().AddSystemNotify(message, true);
}
void GameNotices::SendPlayerNotify(const std::string& message) {
    if (!message.empty()) Tips().AddPlayerNotify(message, false);
}
void GameNotices::SendPlayerWarning(const std::string& message) {
    Tips().AddPlayerWarnNotify(message);
}
void GameNotices::SendPlayerWarnNotifyXY(const std::string& message, const Vec3& position) {
    Tips().AddPlayerWarnNotifyXY(message, position);
}
void GameNotices::SendAttrChangeNotify(const std::string& message) {
    if (BottomMsgTip* tip = BottomMsgTip::Instance())
        tip->AddAttrChangeNotify(message);
    else
        LogInfo("no part of the interface shows the notice: {}", message);
}
void GameNotices::SendSealTip(const std::string& message) {
    Tips().AddSealTip(message);
}
void GameNotices::SendFightTip(int64_t newvalue, int64_t oldvalue) {
    Tips().AddFightTip(newvalue, oldvalue);
}
void GameNotices::ResetFightTipValue() {
    Tips().ResetFightTipValue();
}
void GameNotices::SendPetFightTip(const std::string& newvalue, const std::string& oldvalue) {
    const auto number = [](const std::string& text) -> int64_t {
        if (text.empty()) return 0;
        if (const std::optional<int64_t> read = ParseNumber<int64_t>(text)) return *read;
        throw BadArgument(fmt::format("\"{}\" is no number", text));
    };
    Tips().AddPetFightTip(number(newvalue), number(oldvalue));
}
void GameNotices::ResetPetFightTipValue() {
    Tips().ResetPetFightTipValue();
}
void GameNotices::SendAdvanceTipXY(const std::string& message, const Vec3& position, int index) {
    Tips().AddAdvanceTipXY(message, position, index);
}
void GameNotices::ClearAdvanceTipXY() {
    Tips().ClearAdvanceTipXY();
}
void GameNotices::ClearBottomMsgTip() {
    if (BottomMsgTip* tip = BottomMsgTip::Instance()) tip->ClearAllMsg();
}
void GameNotices::ClearAllMsg() {
    Tips().ClearAllMsg();
    ClearBottomMsgTip();
}

// ---- overhead displays

// Converts a pair that a script passes: a display condition, and whether it applies. Both may be numbers or texts.
static HUDCondtionSwitch Converted(const Variant& type, const Variant& enable) {
    const std::optional<double> id = ParseNumber<double>(type.ToText()), number = ParseNumber<double>(enable.ToText());
    const std::optional<bool> word = ParseBool(enable.ToText());
    if (!id || (!number && !word))
        throw BadArgument(fmt::format("\"{}\", \"{}\" has to be the number of a display condition and whether it is on",
                                      type.ToText(), enable.ToText()));
    return {int(*id), word ? *word : *number != 0};
}
static std::optional<HUDConditionSwitches::Switches> ReadSwitches(const char* operation,
                                                                  const std::optional<Variant::List>& switchs,
                                                                  bool converts) {
    const char* fault = !switchs              ? " == null"
                        : switchs->empty()    ? ".Length == 0"
                        : switchs->size() % 2 ? ".Length is wrong"
                                              : nullptr;
    if (fault) return LogWarning("{} switchs{}", operation, fault), std::nullopt;
    HUDConditionSwitches::Switches read;
    for (size_t i = 0; i < switchs->size(); i += 2) {
        const Variant &type = (*switchs)[i], &enable = (*switchs)[i + 1];
        read.push_back(converts ? Converted(type, enable) : HUDCondtionSwitch{type.As<int>(), enable.As<bool>()});
    }
    return read;
}
void GameNotices::EnableHUDNameCondition(int entityType, const std::optional<Variant::List>& switchs) {
    if (auto read = ReadSwitches("EnableHUDNameCondition", switchs, true))
        HUDConditionSwitches::EnableHUDNameCondition(entityType, *read);
}
void GameNotices::EnableHUDHpbarCondition(int entityType, const std::optional<Variant::List>& switchs) {
    if (auto read = ReadSwitches("EnableHUDHpbarCondition", switchs, false))
        HUDConditionSwitches::EnableHUDHpbarCondition(entityType, *read);
}
void GameNotices::ResetHUDCondition() {
    HUDConditionSwitches::ResetHUDCondition();
}
void GameNotices::RefreshAllEntityHUDCondition() {
    EntityCamps::RefreshHUDCondition();
}

// ---- integer functions that scripts define

// Defines a rule: a script function that computes an integer from integers, and that the client calls by name. Missing
// arguments count as 0. If the function throws, the rule returns 0; only the first error is logged.
template <class... Int>
static int Define(const std::string& name, int ver, const std::function<int(Int...)>& callback) {
    auto hasFailed = std::make_shared<bool>(false);
    return GenericIntEvalFunction::Instance().DefineFunction<int>(name, ver, [=](const std::vector<int>& numbers) {
        try {
            return [&]<size_t... i>(std::index_sequence<i...>) {
                return callback((i < numbers.size() ? numbers[i] : 0)...);
            }(std::index_sequence_for<Int...>());
        } catch (const std::exception& e) {
            if (!std::exchange(*hasFailed, true)) LogException(e, name);
            return 0;
        }
    });
}
int GameNotices::Define_GenericEvalIntFunction_1Int(const std::string& name, int ver,
                                                    const std::function<int(int)>& f) {
    return Define(name, ver, f);
}
int GameNotices::Define_GenericEvalIntFunction_2Int(const std::string& name, int ver,
                                                    const std::function<int(int, int)>& f) {
    return Define(name, ver, f);
}
int GameNotices::Define_GenericEvalIntFunction_3Int(const std::string& name, int ver,
                                                    const std::function<int(int, int, int)>& f) {
    return Define(name, ver, f);
}

std::optional<std::string> GameNotices::CallScriptGameState(const std::string& name, const std::string& method,
                                                            const std::string& extra) {
    return IGameStateHub::Instance().CallScriptGameState(name, method, extra);
}

}  // namespace client
