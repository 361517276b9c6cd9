#include "client/actor/model/ActorModelConfig.h"

#include "client/script/PlinthConfigLookup.h"
#include "client/tables/CommonTables.h"
#include "client/tables/SharedTable.h"
#include "engine/core/Log.h"

namespace client {

using WritableDataType = PlinthConfigLookup::WritableDataType;

namespace {

// Creates an object that is never freed, since slots and scripts keep pointers to tables and their rows.
template <class T, class... A>
T& MakeForever(A&&... arguments) {
    static auto& kept = *new std::deque<T>;
    return kept.emplace_back(std::forward<A>(arguments)...);
}

template <class Row>
void Offer(RawDataIntDictionary<Row>& table, WritableDataType kind, const std::string& part) {
    PlinthConfigLookup::OfferTable(kind, MakeForever<WritableTable<Row>>(table), part);
}
template <class Row>
RawDataIntDictionary<Row>& Make(const std::string& path, WritableDataType kind, const std::string& part = {}) {
    auto& table = MakeForever<RawDataIntDictionary<Row>>(path, Row::MAXKEY, Row::SPLITTER, Row::CRC);
    Offer(table, kind, part);
    return table;
}

const std::array<std::string, size_t(eBodyParts::MAX)>& PartNames() {
    static const auto names = [] {
        std::array<std::string, size_t(eBodyParts::MAX)> all;
        boost::mp11::mp_for_each<boost::describe::describe_enumerators<eBodyParts>>([&](auto part) {
            if (part.value != eBodyParts::MAX) all[size_t(part.value)] = part.name;
        });
        return all;
    }();
    return names;
}

template <class Row>
const Row* FindRowOf(RawDataIntDictionary<Row>* table, int id) {
    return table ? ReadOnce(*table, table->filename().c_str()).Get(id) : nullptr;
}

bool IsPart(int number) {
    return number >= 0 && number < int(eBodyParts::UNKNOWN);
}

}  // namespace

void ActorModelConfig::Reset() {
    s_bodyConfig = nullptr;
    s_commonAttachmentInfo = nullptr;
    s_attachmentConfig.clear();
}

void ActorModelConfig::LoadConfig(const EntityBodyPartLoadConfig& config) {
    Reset();
    if (!config.bodyConfig.empty())
        s_bodyConfig = &Make<charModelInfo>(config.bodyConfig, WritableDataType::bodyConfig);
    for (const EntityBodyPartLoadConfigFile& file : config.loadConfig) LoadPartTable(file);
    for (const EntityBodyPartLoadConfigRedirect& each : config.redirect) RedirectConfig(each);
}

void ActorModelConfig::LoadPartTable(const EntityBodyPartLoadConfigFile& file) {
    if (!IsPart(file.bodyPart)) return LogError("{}: there is no body part {}", file.bodyFile, file.bodyPart);
    if (eBodyParts(file.bodyPart) == eBodyParts::COMMON) {
        s_commonAttachmentInfo = &Make<attachmentInfo>(file.bodyFile, WritableDataType::commonConfig);
        return;
    }
    const std::string& part = GetPartName(eBodyParts(file.bodyPart));
    Attachments& table = Make<attachmentInfo>(file.bodyFile, WritableDataType::bodyPartConfig, part);
    ReadOnce(table, file.bodyFile.c_str());
    s_attachmentConfig[part] = &table;
}

void ActorModelConfig::RedirectConfig(const EntityBodyPartLoadConfigRedirect& redirect) {
    const auto [from, to] = redirect;
    if (!IsPart(from) || !IsPart(to) || !s_attachmentConfig.contains(GetPartName(eBodyParts(from))) ||
        s_attachmentConfig.contains(GetPartName(eBodyParts(to))))
        return LogError(
            "body part {} can't use the table of body part {}: it has its own, the other has none, or one is unknown",
            to, from);
    Attachments* table = s_attachmentConfig[GetPartName(eBodyParts(from))];
    s_attachmentConfig[GetPartName(eBodyParts(to))] = table;
    Offer(*table, WritableDataType::bodyPartConfig, GetPartName(eBodyParts(to)));
}

const charModelInfo* ActorModelConfig::GetBodyConfig(int modelID) {
    return FindRowOf(s_bodyConfig, modelID);
}
const attachmentInfo* ActorModelConfig::GetCommonConfig(int modelID) {
    return FindRowOf(s_commonAttachmentInfo, modelID);
}

const attachmentInfo* ActorModelConfig::GetAttachmentConfig(const std::string& part, int modelID) {
    auto table = s_attachmentConfig.find(part);
    if (table != s_attachmentConfig.end()) return FindRowOf(table->second, modelID);
    LogError("GetAttachmentConfig 获取配置失败，角色模型和配件模型表没有配置,类型为:{},id为:{}的数据", part, modelID);
    return nullptr;
}

const charModelInfo* ActorModelConfig::FindBody(int id) {
    if (const charModelInfo* found = GetBodyConfig(id)) return found;
    if (id != 0) LogError("LoadMainAsset No Config Defined :{}", id);
    return GetBodyConfig(1);
}

const std::string& ActorModelConfig::GetPartName(eBodyParts part) {
    if (size_t(part) >= PartNames().size()) throw OutOfRange(fmt::format("there is no body part {}", int(part)));
    return PartNames()[size_t(part)];
}
eBodyParts ActorModelConfig::GetPartEnum(std::string_view name) {
    static const auto parts = [] {
        std::unordered_map<std::string_view, eBodyParts> all;
        for (size_t i = 0; i < PartNames().size(); ++i) all[PartNames()[i]] = eBodyParts(i);
        return all;
    }();
    auto found = parts.find(name);
    return found == parts.end() ? eBodyParts::UNKNOWN : found->second;
}

bool ActorModelConfig::IsTagRenderBody(const std::string& part) {
    const commonconfig* common = FindRow<commonconfig>(0);
    return common && std::find(common->TagRenderBody_Parts.begin(), common->TagRenderBody_Parts.end(), part) !=
                         common->TagRenderBody_Parts.end();
}

}  // namespace client
