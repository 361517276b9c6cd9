// A world with real bundles, pools and model tables, and somebody who wears the models.
//
//     ActorWorld world;
//     world.Body(1, "wolf.ab", "HP_RH HP_WING");
//     world.Part("HP_WING", 3, "wing.ab");
//     world.Start();
//     Actor& actor = world.NewActor();
//     actor.LoadMainAsset(1);
//     ASSERT_TRUE(world.RunUntil([&] { return actor.IsBodyReady(); }));
#pragma once

#include "client/actor/ActorTypes.h"
#include "client/actor/animation/ActorAnimControl.h"
#include "client/actor/model/Actor.h"
#include "client/actor/model/ActorModelBuilder.h"
#include "client/assets/pools/PoolManager.h"
#include "client/common/CommonTypes.h"
#include "client/entity/settings/CommandDefaults.h"
#include "client/files/DataLoader.h"
#include "client/files/RawFileWritter.h"
#include "client/scene/SceneDefault.h"
#include "client/tables/CommonTables.h"
#include "client/tables/SharedTable.h"
#include "engine/physics/Physics.h"
#include "engine/render/RenderKinds.h"
#include "engine/render/RenderTypes.h"
#include "engine/text/Text.h"
#include "tests/assets/BundleWorld.h"

namespace client {

struct Wearer : Component, IActorOwner {
    bool moves = false, visible = true, loadsMounts = false;
    PoseHeightOffset offset;
    std::vector<std::string> news;  // "body 1", "part HP_WING 3", "mounted", "got off"
    bool StateIsMoving() const override { return moves; }
    bool IsVisible() const override { return visible; }
    bool OnMountActorLoadMount(int, int) override { return loadsMounts; }
    void SetPosHeightOffset(const PoseHeightOffset& heightOffset) override { offset = heightOffset; }
    BOOST_DESCRIBE_CLASS(Wearer, (Component), (), (), ())
};

class ActorWorld : public BundleWorld {
public:
    ActorWorld() {
        Animator::Install(*this);
        Physics::Install(*this);
        RegisterRenderTypes();
        AddRenderKinds();
        RegisterCommonTypes();
        RegisterActorTypes();
        Register<Wearer>("Wearer");
        DataLoader::loadFromBundle = false;
        RawDataConfig::rootPath = (folder / "tables").string();
        commonconfig common;
        common.HP_MOUNT = "HP_MOUNT";
        common.TagRenderBody_Parts = {"HP_HAIR"};
        TableOf<commonconfig>().CreateData(1);
        TableOf<commonconfig>().Add(common);
        PoolSystemLocator::Provide(std::make_shared<SpawnPoolCreatorMMORPG>());
        pool = &PoolManager::Create(PreDefinedSpawnPools::Attachments, nullptr,
                                    [](SpawnPool& made) { made.pooledAssetType = PooledAssetType::Attachment; });
    }
    ~ActorWorld() {
        PoolManager::DestroyAll();
        ActorModelConfig::Reset();
        DataLoader::loadFromBundle = true;
    }

    SpawnPool* pool;
    static constexpr const char* moves = R"({"engine.AnimatorController": {
        "parameters": [{"name": "nStateID", "type": 3}, {"name": "nPoseID", "type": 3}, {"name": "nFlagID", "type": 3},
            {"name": "tBreak", "type": 9}, {"name": "tMountUp", "type": 9}, {"name": "bLeave", "type": 4}, {"name": "nIdleID"}],
        "layers": [{"machine": {"initial": "stand", "states": [{"name": "stand"}, {"name": "walk"}],
            "any": [{"to": "walk", "conditions": [{"parameter": "tBreak"}, {"parameter": "nStateID", "mode": 6, "threshold": 1}]},
                    {"to": "stand", "conditions": [{"parameter": "tBreak"}, {"parameter": "nStateID", "mode": 6, "threshold": 0}]}]}}]}})";

    // A model with one renderer and these nodes; `more` are further fields of its AttachmentBehavior.
    void Model(const std::string& bundle, const std::string& nodes, const std::string& more = "") {
        std::string children;
        for (const std::string& node : Split(nodes, ' '))
            if (!node.empty()) children += fmt::format(R"(, {{"name": "{}"}})", node);
        Add(bundle, {{"model", "template",
                      fmt::format(R"({{"components": {{"Animator": {{"controller": "moves"}}, "ActorAnimControl": {{}},
                          "AttachmentBehavior": {{"hasActorAnimControl": true, "RendererArray": ["Skin"]{}}}}},
                          "children": [{{"name": "Skin", "components": {{"MeshRenderer": {{}}}}}}{}]}})",
                                  more, children)},
                     {"moves", "data", moves, "engine.AnimatorController"}});
    }
    charModelInfo& Body(int id, const std::string& bundle, const std::string& nodes, const std::string& more = "") {
        if (!nodes.empty()) Model(bundle, nodes, more);
        charModelInfo& row = bodies.emplace_back();
        row.id = id;
        row.AssetbundleName = bundle;
        return row;
    }
    // Hangs on the node that its part is named after.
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
        StartBundles();
    }

    Actor& NewActor() {
        Wearer& owner = SceneObject::Create("Hero").AddComponent<Wearer>();
        Actor& actor = owner.sceneObject().AddComponent<Actor>();
        actor.SetOwner(owner);
        actor.SetBodyLoadCallback(
            [&owner](AttachmentSlot& slot, bool) { owner.news.push_back(fmt::format("body {}", slot.GetConfigID())); },
            [&owner](AttachmentSlot& slot, bool) {
                owner.news.push_back(fmt::format("part {} {}", slot.bodyPartName, slot.GetConfigID()));
            });
        return actor;
    }
    static Wearer& OwnerOf(Actor& actor) { return *actor.GetComponent<Wearer>(); }

    // Runs until nothing of it loads any more.
    bool Settle(const Actor& actor) {
        return RunUntil([&] {
            bool loads = !actor.IsBodyReady();
            actor.actorModelBuilder()->ForeachAttachment([&](AttachmentSlot& slot) { loads |= slot.isLoading(); });
            return !loads;
        });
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
        WriteAtomically(folder / "tables" / (name + ".data"), file.written());
    }
};

}  // namespace client
