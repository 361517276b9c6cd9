#include "client/tables/BuffEffectTables.h"

#include "client/assets/bundles/AssetBundleNameLOD.h"
#include "client/files/DataLoader.h"
#include "client/frame/config/CSTRING.h"
#include "client/frame/config/GamePath.h"
#include "engine/core/Attempt.h"
#include "engine/json/Records.h"
#include "engine/text/Format.h"

namespace client {

// ---- buffs

// Returns whether the buff shows anything on the body. A new column that shows something has to be added here.
bool buffconfig::ShowsStateEffect() const {
    for (int value : {scale, behavior, headeff, groundeff, footeff, anyeff_id, starteff, haloeff, runeeff, effectId})
        if (value > 0) return true;
    return transform.size() == 4 || !shader.empty() || !material.empty() || replaceanim || changeMat || runanim;
}

void buffconfig::DoneRead(const std::string&) {
    if (ShowsStateEffect()) {
        hasStateEffect = true;
        if (transform) remainWhenStealth = remainWhenChangeBody = true;
        // Effects attached to nodes of the body are lost when the body changes, so this buff can't keep them.
        if (remainWhenChangeBody && (!anyeff_HP.empty() || footeff > 0 || headeff > 0)) {
            LogError("Buff配置错误，{}{}", id, CSTRING::GET_CN(BuiltInText::LostWithBody));
            remainWhenChangeBody = false;
        }
    }
    if (runanim && behavior != 0) LogError("{}", FormatText(CSTRING::GET_CN(BuiltInText::AnimationOrBehaviour), id));
    if (jsonData.empty()) return;
    Attempt("further settings of a row", [&] {
        buffJsonData = ReadJson<BuffJsonData>(jsonData, fmt::format("buff {}", id));
        buffFlowName = buffJsonData->buffFlowName;
    });
}

// ---- effects

void effectconfig::DoneRead(const std::string&) {
    lifetime = effectLifetime::GetEffectLifetime(id, assetbundleName + assetName);
}

const std::string& effectconfig::GetAssetBundleNameLOD(int qualityLevel) const {
    return AssetBundleNameLOD::Instance().GetEffectAssetBundleNameLOD(assetbundleName, qualityLevel);
}

int effectLifetime::GetEffectLifetime(int, const std::string& key) {
    ReadLifeTime();
    auto found = s_LifeTime->find(key);
    return found == s_LifeTime->end() ? 1000 : found->second;
}

void effectLifetime::ReadLifeTime() {
    if (s_LifeTime) return;
    Bytes bytes = DataLoader::ReadData(GamePath::writablePath, configPath);
    BinaryReader in(bytes, configPath);
    std::unordered_map<std::string, int> lifetimes;
    auto add = [&](std::string_view key, int lifetime) {
        if (!lifetimes.emplace(key, lifetime).second)
            throw DuplicateKey(fmt::format("{}: \"{}\" twice", configPath, key));
    };
    uint16_t infinite = in.Read<uint16_t>(), timed = in.Read<uint16_t>();
    for (int i = 0; i < infinite; ++i) add(in.ReadText(), 0);
    for (int i = 0; i < timed; ++i) {
        std::string_view key = in.ReadText();
        add(key, in.Read<uint16_t>());
    }
    s_LifeTime = std::move(lifetimes);
}

Bytes effectLifetime::Write(const std::map<std::string, int>& lifetimes) {
    std::vector<std::pair<std::string, int>> infinite, timed;
    for (auto& [key, lifetime] : lifetimes) {
        if (lifetime < 0 || lifetime > 65535)
            throw OutOfRange(fmt::format("the effect \"{}\" can't have a lifetime of {} ms", key, lifetime));
        (lifetime == 0 ? infinite : timed).emplace_back(key, lifetime);
    }
    if (std::max(infinite.size(), timed.size()) > 65535) throw OutOfRange("more than 65,535 lifetimes of effects");
    BinaryWriter out;
    out.Write<uint16_t>(uint16_t(infinite.size()));
    out.Write<uint16_t>(uint16_t(timed.size()));
    for (auto& [key, lifetime] : infinite) out.WriteText(key);
    for (auto& [key, lifetime] : timed) {
        out.WriteText(key);
        out.Write<uint16_t>(uint16_t(lifetime));
    }
    return out.Take();
}

}  // namespace client
