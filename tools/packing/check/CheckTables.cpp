// Checks what the columns of tables refer to: rows of other tables, bundles and assets (client/tables/TableLeads.cpp).
#include "client/action/ActionDefine.h"
#include "engine/audio/AudioClip.h"
#include "engine/content/Template.h"
#include "engine/core/Errors.h"
#include "engine/core/Leads.h"
#include "engine/core/Log.h"
#include "engine/json/Records.h"
#include "engine/text/Text.h"
#include "tools/packing/check/CheckContent.h"
#include "tools/packing/check/KnownThings.h"
#include "tools/packing/check/Tables.h"
#include "tools/packing/fields/ContentIndex.h"

namespace packing {

using namespace engine;
using namespace client;

namespace {

// ---- collecting the names and ids in a column

void AddNames(int number, Lead::Part, std::vector<std::string>& names) {
    if (number > 0) names.push_back(std::to_string(number));
}
void AddNames(const std::string& name, Lead::Part, std::vector<std::string>& names) {
    if (!name.empty()) names.push_back(name);
}
// `effect` contains an attachment point and the id of an effect; only the id is used
void AddNames(const strIntData& effect, Lead::Part part, std::vector<std::string>& names) {
    AddNames(effect.ival, part, names);
}
template <class T>
void AddNames(const T&, Lead::Part, std::vector<std::string>&) {}
template <class T>
void AddNames(const SharedList<T>& list, Lead::Part part, std::vector<std::string>& names) {
    const size_t first = part == Lead::BehindFirst && list.size() > 1 ? 1 : 0;
    const size_t end = part == Lead::First ? std::min<size_t>(list.size(), 1) : list.size();
    for (size_t i = first; i < end; ++i) AddNames(list[i], part, names);
}
template <class T>
void AddNames(const SharedList<SharedList<T>>& lists, Lead::Part part, std::vector<std::string>& names) {
    for (const SharedList<T>& list : lists) AddNames(list, part, names);
}

// ---- checking the rows

class RowsCheck {
public:
    RowsCheck(const Tables& tables, const KnownThings& known) : tables_(tables), known_(known) {}

    template <class... Rows>
    void Follow(boost::mp11::mp_list<Rows...>) const {
        (FollowColumns<Rows>(), ...);
    }

    // Checks the values that a row passes to its action graph: {"key": "#EFF0", "value": 53}.
    void FollowSlots() const {
        tables_.ForEach<skill_behavior_config>([&](const std::string& table, const skill_behavior_config& row) {
            const auto need = [&](std::string_view slot, const char* kind, int value) {
                if (value > 0) Need(table, row.id, slot, kind, std::to_string(value));
            };
            for (const auto& [slot, value] : row.nParam) {
                CheckSlot(table, row.id, slot, Slot::eTypeInt32);
                if (std::string_view(slot).starts_with("#EFF")) need(slot, "effect", value);
                if (std::string_view(slot).starts_with("#ANIM")) need(slot, "animation", value);
            }
            for (const auto& parameter : row.fParam) CheckSlot(table, row.id, parameter.key, Slot::eTypeFloat);
        });
    }

    // Checks the columns of buffs whose meaning depends on their form or on other columns.
    void FollowBuffs() const {
        std::vector<std::string> thrown;  // names by which skills find the effects of buffs
        tables_.ForEach<buffconfig>([&](const std::string& table, const buffconfig& row) {
            const auto need = [&](const char* column, const char* kind, const SharedList<int>& list, size_t at) {
                if (at < list.size() && list[at] > 0) Need(table, row.id, column, kind, std::to_string(list[at]));
            };
            need("transform", "animation", row.transform, 1);
            need("transform", "behaviour", row.transform, 2);
            need("runanim", "animation", row.runanim, 0);
            need("runanim", "animation", row.runanim, 2);
            const bool isMaterial = row.shader.starts_with('@');
            Need(table, row.id, "shader", isMaterial ? "material in a MaterialConfigLoader" : "shaderconfig row",
                 row.shader);
            // A buff with layers has a place for each: "HP_BALL_0", "HP_BALL_1" and so on. Effects with a flight need none.
            const bool isPlace = !row.anyeff_changeBodyMaterial && row.effect_ballistics.empty();
            if (isPlace && known_.Lacks("attachment point", row.anyeff_HP + "_0"))
                Need(table, row.id, "anyeff_HP", "attachment point", row.anyeff_HP);
            if (!row.set_effect_guid.empty()) thrown.push_back(row.set_effect_guid + "_");
            FollowHook(table, row);
        });
        tables_.ForEach<skillaction>([&](const std::string& table, const skillaction& row) {
            // A part of the name is enough. The effects of a buff "ball" are called "ball_0", "ball_1" and so on.
            const std::string& wanted = row.get_effect_guid;
            const std::string part = wanted.substr(0, wanted.find_last_not_of("0123456789") + 1);
            if (!wanted.empty() &&
                std::ranges::none_of(thrown, [&](auto& each) { return each.find(part) != each.npos; }))
                Refuse(table, row.id, "get_effect_guid", wanted, "but no buff has it in its \"set_effect_guid\"");
        });
    }

    // Checks that a row's bundle contains what the game loads from it: the asset that the row names, otherwise the
    // first one of type `Wanted`.
    template <class Wanted, class Row>
    void FollowAssets(const std::vector<BundleSource>& bundles, const char* column, std::string Row::* bundleName,
                      const char* kind) const {
        const ContentIndex index(bundles);
        tables_.ForEach<Row>([&](const std::string& table, const Row& row) {
            const auto bundle = std::ranges::find(bundles, row.*bundleName, &BundleSource::name);
            if (bundle == bundles.end()) return;
            if constexpr (requires { row.assetName; })
                if (!row.assetName.empty()) {
                    if (index.FindFor(typeid(Wanted), *bundle, row.assetName)) return;
                    Refuse(table, row.id, "assetName", row.assetName, "but its bundle has no such asset");
                }
            const auto isWanted = [&](const PackedAsset& asset) {
                return index.FindFor(typeid(Wanted), *bundle, asset.name).asset == &asset;
            };
            const auto count = std::ranges::count_if(bundle->assets, isWanted);
            if (count == 0)
                Refuse(table, row.id, column, bundle->name, fmt::format("which has no {}{}", kind, TextsIn(*bundle)));
            const bool isChosen = bundle->hasChosenMain && isWanted(bundle->assets[0]);
            if (count > 1 && !isChosen && typeid(Wanted) == typeid(AudioClip))
                LogWarning(
                    "{}: the row {} doesn't say which of the {} sounds in {} to play, so the first one is played",
                    table, row.id, count, bundle->name);
        });
    }

private:
    // Returns the end of the error message for a missing asset: the bundle's text assets. One of them may be the wanted
    // file under a wrong name, such as "Boar.json" instead of "Boar.template.json".
    static std::string TextsIn(const BundleSource& bundle) {
        std::string texts;
        for (const PackedAsset& asset : bundle.assets)
            if (asset.kind == "text")
                texts += fmt::format("{}{}", texts.empty() ? "; packed as text: " : ", ", asset.place);
        return texts;
    }

    // Checks a buff whose caster carries the creature. If one of these names is wrong, the game doesn't say so.
    void FollowHook(const std::string& table, const buffconfig& row) const {
        if (row.jsonData.find("hookHP") == std::string::npos) return;
        const auto hook = ReadJson<BuffJsonData>(row.jsonData, fmt::format("{}: the row {}", table, row.id));
        Need(table, row.id, "hookHP", "attachment point", hook.hookHP.value_or(""));
        for (const auto& [name, behaviour] : {std::pair("hookSrcActionID", hook.hookSrcActionID),
                                              {"hookDstActionID", hook.hookDstActionID},
                                              {"unHookSrcActionID", hook.unHookSrcActionID},
                                              {"unHookDstActionID", hook.unHookDstActionID}})
            if (behaviour > 0) Need(table, row.id, name, "behaviour", std::to_string(behaviour));
    }

    // Checks all columns of a table in one pass. Each table is a class of its own, so this function is compiled more than
    // 60 times: what doesn't depend on the class belongs into FollowColumn.
    template <class Row>
    void FollowColumns() const {
        using Columns =
            boost::describe::describe_members<Row, boost::describe::mod_public | boost::describe::mod_inherited>;
        RowsWithout rowsWithout;
        tables_.ForEach<Row>([&](const std::string& table, const Row& row) {
            const std::string id = fmt::to_string(row.id);
            boost::mp11::mp_for_each<Columns>([&](auto column) {
                const Lead* lead = Lead::Of(typeid(Row), column.name);
                if (!lead) return;
                std::vector<std::string> names;
                AddNames(row.*column.pointer, lead->part, names);
                FollowColumn(table, id, column.name, *lead, names, rowsWithout);
            });
        });
        TellRowsWithoutMeaning(rowsWithout);
    }

    // The rows that lack a value which they need, by table and column.
    using RowsWithout = std::map<std::pair<std::string, std::string>, std::vector<std::string>>;

    void FollowColumn(const std::string& table, const std::string& id, const char* column, const Lead& lead,
                      const std::vector<std::string>& names, RowsWithout& rowsWithout) const {
        if (lead.need == Lead::Needed && names.empty()) rowsWithout[{table, column}].push_back(id);
        for (const std::string& name : names) Need(table, id, column, lead.kind, name);
    }
    static void TellRowsWithoutMeaning(const RowsWithout& rowsWithout) {
        for (const auto& [place, rows] : rowsWithout)
            LogWarning("{}: without \"{}\" these rows do nothing: {}", place.first, place.second,
                       fmt::join(rows, ", "));
    }

    void Need(const std::string& table, const auto& row, std::string_view column, const char* kind,
              const std::string& name) const {
        known_.Need(kind, name, [&](const std::string& what) { Refuse(table, row, column, name, "but " + what); });
    }
    [[noreturn]] static void Refuse(const std::string& table, const auto& row, std::string_view column,
                                    const std::string& name, const std::string& why) {
        const bool isNumber = ParseNumber<int64_t>(name).has_value();
        throw FormatError(fmt::format("{}: the row {} has {} as \"{}\", {}", table, row,
                                      isNumber ? name : QuoteJson(name), column, why));
    }
    using Slot = ActionDefine::TypeIndex;
    static void CheckSlot(const std::string& table, int row, std::string_view slot, Slot type) try {
        if (slot.starts_with('#') &&
            ActionDefine::GetSharedVariablesType(ActionDefine::GetSharedVariablesIndex(slot)) != type)
            throw FormatError(fmt::format(
                "{}: the row {} has the slot \"{}\" in the wrong column: \"nParam\" only sets slots of type int, "
                "\"fParam\" those of type float",
                table, row, slot));
    } catch (const KeyNotFound& error) {
        throw FormatError(fmt::format("{}: the row {}: {}", table, row, error.what()));
    }

    const Tables& tables_;
    const KnownThings& known_;
};

}  // namespace

void CheckTables(const std::vector<BundleSource>& bundles, const KnownThings& known) {
    for (const BundleSource& bundle : bundles) {
        if (bundle.name != "config.ab") continue;
        const Tables tables(bundle);
        const RowsCheck check(tables, known);
        check.Follow(AllTables());
        check.FollowSlots();
        check.FollowBuffs();
        check.FollowAssets<Template>(bundles, "AssetbundleName", &charactermodelconfig::AssetbundleName, "template");
        check.FollowAssets<Template>(bundles, "AssetbundleName", &attachmentConfig::AssetbundleName, "template");
        check.FollowAssets<Template>(bundles, "assetbundleName", &effectconfig::assetbundleName, "template");
        check.FollowAssets<Template>(bundles, "assetbundleName", &alarmconfig::assetbundleName, "template");
        check.FollowAssets<AudioClip>(bundles, "bundleName", &soundconfig::bundleName, "sound");
    }
}

}  // namespace packing
