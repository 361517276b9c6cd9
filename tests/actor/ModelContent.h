// Creates models for a world with bundles: bodies and parts, each with its table row and its nodes:
//
//     BundleWorld world;
//     ModelContent models(world);
//     models.Body(1, "wolf.ab", "HP_RH HP_WING");
//     models.Part("HP_WING", 3, "wing.ab");
//     models.Start();
#pragma once

#include "client/actor/ActorTypes.h"
#include "client/actor/animation/ActorAnimControl.h"
#include "client/actor/model/ActorModelConfig.h"
#include "client/common/CommonTypes.h"
#include "client/files/DataLoader.h"
#include "client/files/RawFileWritter.h"
#include "client/tables/ActorTables.h"
#include "client/tables/CommonTables.h"
#include "client/tables/SharedTable.h"
#include "engine/render/RenderKinds.h"
#include "engine/render/RenderTypes.h"
#include "engine/text/Text.h"
#include "tests/assets/BundleWorld.h"

namespace client {

class ModelContent {
    BundleWorld& world_;

public:
    explicit ModelContent(BundleWorld& world) : world_(world) {
        Animator::Install(world);
        RegisterRenderTypes();
        AddRenderKinds();
        RegisterCommonTypes();
        RegisterActorTypes();
        DataLoader::loadFromBundle = false;
        RawDataConfig::rootPath = (world.folder / "tables").string();
        commonconfig common;
        common.HP_MOUNT = "HP_MOUNT";
        common.TagRenderBody_Parts = {"HP_HAIR"};
        TableOf<commonconfig>().CreateData(1);
        TableOf<commonconfig>().Add(common);
    }
    ~ModelContent() {
        ActorModelConfig::Reset();
        DataLoader::loadFromBundle = true;
    }

    static constexpr const char* moves = R"({"engine.AnimatorController": {
        "parameters": [{"name": "nStateID", "type": 3}, {"name": "nPoseID", "type": 3}, {"name": "nFlagID", "type": 3},
            {"name": "tBreak", "type": 9}, {"name": "tMountUp", "type": 9}, {"name": "bLeave", "type": 4}, {"name": "nIdleID"}],
        "layers": [{"machine": {"initial": "stand", "states": [{"name": "stand"}, {"name": "walk"}],
            "any": [{"to": "walk", "conditions": [{"parameter": "tBreak"}, {"parameter": "nStateID", "mode": 6, "threshold": 1}]},
                    {"to": "stand", "conditions": [{"parameter": "tBreak"}, {"parameter": "nStateID", "mode": 6, "threshold": 0}]}]}}]}})";

    std::string controller = moves;  // of the models that are added next

    // Adds a model with one renderer and the given nodes; `more` holds further fields of its AttachmentBehavior.
    void Model(const std::string& bundle, const std::string& nodes, const std::string& more = "") {
        std::string children;
        for (const std::string& node : Split(nodes, ' '))
            if (!node.empty()) children += fmt::format(R"(, {{"name": "{}"}})", node);
        world_.Add(bundle,
                   {{"model", "template",
                     fmt::format(R"({{"components": {{"Animator": {{"controller": "moves"}}, "ActorAnimControl": {{}},
                          "AttachmentBehavior": {{"hasActorAnimControl": true, "RendererArray": ["Skin"]{}}}}},
                          "children": [{{"name": "Skin", "components": {{"MeshRenderer": {{}}}}}}{}]}})",
                                 more, children)},
                    {"moves", "data", controller, "engine.AnimatorController"}});
    }
    charModelInfo& Body(int id, const std::string& bundle, const std::string& nodes, const std::string& more = "") {
        if (!nodes.empty()) Model(bundle, nodes, more);
        charModelInfo& row = bodies.emplace_back();
        row.id = id;
        row.AssetbundleName = bundle;
        return row;
    }
    // Adds a part that attaches to the node with the same name as `part`.
    attachmentInfo& Part(const std::string& part, int id, const std::string& bundle, const std::string& more = "") {
        Model(bundle, "Tip", more);
        attachmentInfo& row = parts[part].emplace_back();
        row.id = id;
        row.AssetbundleName = bundle;
        row.HPName = part;
        return row;
    }

    void Start() {
        EntityBodyPartLoadConfig config{.bodyConfig = "bodies"};
        WriteTable("bodies", bodies);
        for (auto& [part, rows] : parts) {
            WriteTable(part, rows);
            config.loadConfig.push_back({part, int(ActorModelConfig::GetPartEnum(part))});
        }
        ActorModelConfig::LoadConfig(config);
        world_.StartBundles();
    }

    std::deque<charModelInfo> bodies;
    std::map<std::string, std::deque<attachmentInfo>> parts;

private:
    template <class Row>
    void WriteTable(const std::string& name, const std::deque<Row>& rows) {
        RawFile file;
        file.StartWrite(1 << 16);
        file.MaxKeys = Row::MAXKEY;
        file.CRC = Row::CRC;
        file.EntryCount = int(rows.size());
        file.WriteHeader();
        for (const Row& row : rows) RawFileWritter::Write(file, row);
        WriteAtomically(world_.folder / "tables" / (name + ".data"), file.written());
    }
};

}  // namespace client
