// Finds table rows that show nothing, although everything that they refer to exists.
#include "client/effects/play/GameEffectMgr.h"
#include "engine/core/Errors.h"
#include "engine/core/Log.h"
#include "tools/packing/check/CheckContent.h"
#include "tools/packing/check/Tables.h"
#include "tools/packing/fields/SourceTree.h"

namespace packing {

using namespace engine;
using namespace client;

namespace {

[[noreturn]] void RefuseRow(const std::string& table, int row, const std::string& why) {
    throw FormatError(fmt::format("{}: the row {} {}", table, row, why));
}

void CheckBuffs(const Tables& tables) {
    tables.ForEach<buffconfig>([](const std::string& table, buffconfig& buff) {
        if (buff.transform && buff.transform.size() != 4)
            RefuseRow(table, buff.id,
                      "needs four numbers as \"transform\": model, animation, behaviour and its delay in milliseconds");
        buff.DoneRead(table);
        if (!buff.hasStateEffect && (buff.animatorSpeed >= 0 || buff.changeDir))
            RefuseRow(
                table, buff.id,
                "does nothing: \"animatorSpeed\" and \"changeDir\" only work together with a visible effect, such "
                "as \"footeff\"");
    });
}

// Checks that a warning on the ground has a shape that can be drawn, an image for it, and a time at which it is shown.
void CheckWarnings(const Tables& tables) {
    std::set<int> pictures;
    tables.ForEach<alarmconfig>([&](const std::string&, const alarmconfig& row) { pictures.insert(row.id); });
    const auto check = [&](const std::string& table, int row, const SharedList<int>& region, int colour) {
        if (region.size() < 3) return;
        const int shape = region[2];
        if (shape != skillaction::rectangle && shape != skillaction::fan && shape != skillaction::circle)
            RefuseRow(table, row, fmt::format("has an \"alarmRegion\" of the shape {}, which can't be drawn", shape));
        const int angle = shape == skillaction::fan && region.size() > 4 ? region[4] : 0;
        const int picture = shape * GameEffectMgr::ALARMKEY + angle * 10 + colour;
        if (!pictures.contains(picture))
            RefuseRow(table, row,
                      fmt::format("has an \"alarmRegion\" that needs the row {} in {}", picture, alarmconfig::URL));
    };
    tables.ForEach<skillconfig>(
        [&](const std::string& table, const skillconfig& skill) { check(table, skill.id, skill.alarmRegion, 1); });
    tables.ForEach<skillaction>([&](const std::string& table, const skillaction& action) {
        if (action.alarmRegion && !action.awareArea && action.delayType != 1)
            RefuseRow(table, action.id, "shows its \"alarmRegion\" only with \"awareArea\" or the \"delayType\" 1");
        check(table, action.id, action.alarmRegion, 2);
    });
}

// Returns whether the component is invisible only because it has no material. One that emits nothing may serve to control
// those below it.
bool LacksMaterial(const SourceComponent& each) {
    if (!each.Is("ParticleSystem") && !each.Is("RibbonRenderer")) return false;
    const boost::json::value* materials = each.Find("materials");
    if (materials && !(materials->is_array() && materials->get_array().empty())) return false;
    const bool emits = each.Get("emission", true) && (each.Get("rateOverTime", 1.0f) > 0 || each.Find("bursts"));
    return each.Get("enabled", true) && emits;
}

// Refuses effects without a ParticleSystemController at their root: they would end as soon as they begin. Warns about
// particles without a material.
void CheckEffects(const Tables& tables, const std::vector<BundleSource>& bundles) {
    ContentIndex index(bundles);
    tables.ForEach<effectconfig>([&](const std::string& table, const effectconfig& row) {
        const auto bundle = std::ranges::find(bundles, row.assetbundleName, &BundleSource::name);
        if (bundle == bundles.end() || bundle->assets.empty()) return;
        const ContentIndex::Found shown =
            index.Find(*bundle, row.assetName.empty() ? bundle->assets[0].name : row.assetName, "template");
        if (!shown) return;
        bool isEffect = false;
        SourceTree(index, *bundle, *shown.asset).ForEach([&](SourceObject& object) {
            for (const SourceComponent& each : object.components)
                isEffect |= !object.parent && (each.Is("ParticleSystemController") || !Type::Find(each.type));
            if (object.isKnown() && std::ranges::any_of(object.components, LacksMaterial))
                LogWarning("{}: the row {} shows \"{}\" of {}, which is invisible without \"materials\"", table, row.id,
                           object.name, row.assetbundleName);
        });
        if (!isEffect)
            RefuseRow(
                table, row.id,
                fmt::format("shows nothing: the root of {} needs a ParticleSystemController", row.assetbundleName));
    });
}

}  // namespace

void CheckShown(const std::vector<BundleSource>& bundles) {
    for (const BundleSource& bundle : bundles) {
        if (bundle.name != "config.ab") continue;
        const Tables tables(bundle);
        CheckBuffs(tables);
        CheckWarnings(tables);
        CheckEffects(tables, bundles);
    }
}

}  // namespace packing
