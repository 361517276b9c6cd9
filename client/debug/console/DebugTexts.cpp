#include "client/debug/console/DebugTexts.h"

#include "client/debug/console/BriskDebugTCP.h"
#include "client/entity/creature/Creature.h"
#include "client/frame/device/PhoneNativeHelper.h"
#include "engine/core/Transform.h"

namespace client {

std::vector<std::string> MemoryLinesOf(IPhoneNative& phone) {
    return {fmt::format("GetRAMFreeSpace:{}", phone.GetRAMFreeSpace()),
            fmt::format("GetRAMTotalSpace:{}", phone.GetRAMTotalSpace()),
            fmt::format("GetROMFreeSpace:{}", phone.GetROMFreeSpace()),
            fmt::format("GetROMTotalSpace:{}", phone.GetROMTotalSpace())};
}

std::vector<std::string> BuffLinesOf(const Creature& creature) {
    std::vector<std::string> lines;
    if (const auto* buffs = creature.NetBufferInfo())
        for (const auto& buff : *buffs)
            lines.push_back(fmt::format("buff_handle = {} id = {} count = {} reset_time = {} layer = {}",
                                        buff->buff_handle, buff->id, buff->effectCount(), buff->reset_time,
                                        buff->layer));
    return lines;
}

std::vector<std::pair<int32_t, std::string>> ValuesOf(const NetAttributeBase& attributes) {
    std::vector<std::pair<int32_t, std::string>> texts;
    const auto values = attributes.GetData();
    for (int32_t id : attributes.keys())
        texts.emplace_back(id, std::visit([](const auto& value) { return fmt::format("{}", value); }, values.at(id)));
    return texts;
}

}  // namespace client
