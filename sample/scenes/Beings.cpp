/*
 * Builds creatures, buffs and effects for the sample scenes from rows and objects made in code.
 * Prepare registers the types and creates the tables that Make and AddBuff rely on, so it comes
 * first. PrepareEffects does the same for AddTemplate and AddEffect, which need its pools, its
 * manager and the inactive parent object. The tables, the list of template names and that parent
 * are shared by all calls.
 */
#include "sample/scenes/Beings.h"

#include "client/actor/ActorTypes.h"
#include "client/app/GamePools.h"
#include "client/assets/AssetTypes.h"
#include "client/assets/bundles/AssetBundleNameLOD.h"
#include "client/assets/loaders/AssetPoolLoader.h"
#include "client/assets/pools/PoolManager.h"
#include "client/common/CommonTypes.h"
#include "client/effects/EffectTypes.h"
#include "client/effects/play/EffectSystemLocator.h"
#include "client/effects/play/GameEffectMgr.h"
#include "client/entity/EntityTypes.h"
#include "client/entity/creature/Creature.h"
#include "client/entity/settings/SettingsTypes.h"
#include "client/tables/ActionTables.h"
#include "client/tables/ActorTables.h"
#include "client/tables/BuffEffectTables.h"
#include "client/tables/CommonTables.h"
#include "client/tables/EntityTables.h"
#include "sample/scenes/Kit.h"

namespace sample {

using namespace engine;
using namespace client;

// A creature with a fixed body id, to which it returns after a buff has changed its model.
class Being : public Creature {
public:
    int body = 0;
    int BodyID() const override { return body; }
    BOOST_DESCRIBE_CLASS(Being, (Creature), (body), (), ())
};

// Puts begin off until the frame callback first runs. The flag lives in the callback itself and is
// set before begin is called, so begin isn't repeated, even if it throws.
void Beings::WhenReady(std::function<void()> begin) {
    EachFrame(SceneObject::Create("Beginning"), [begin = std::move(begin), hasBegun = false](float) mutable {
        if (!std::exchange(hasBegun, true)) begin();
    });
}

void Beings::Prepare() {
    RegisterCommonTypes();
    RegisterEntitySettingsTypes();
    RegisterEntityTypes();
    RegisterActorTypes();
    Register<Being>("sample.Being");
    TableOf<entity_hud_option>().CreateData(0);
    TableOf<commonconfig>().CreateData(0);
    TableOf<petaiconfig>().CreateData(0);
    TableOf<buff_effect_extra_prop>().CreateData(0);
    TableOf<buffconfig>().CreateData(0);
    TableOf<entityscriptoptions>().CreateData(0);
    // The one row that Prepare adds, for the type that Make gives its creatures: all 24 events on,
    // all 6 spawn steps off.
    entityscriptoptions options;
    options.id = TYPE_MONSTER;
    options.events = std::vector<bool>(24, true);
    options.spawnSteps = std::vector<bool>(6, false);
    TableOf<entityscriptoptions>().Add(std::move(options));
}

Creature& Beings::Make(int64_t handle, int body) {
    auto record = EntityAttribute::Get<monster_attr>();
    record->set_type(TYPE_MONSTER);
    record->set_handle(handle);
    Being& made = SceneObject::Create("Creature").AddComponent<Being>();
    // Set before OnCreate and InitWithAttr, so that BodyID already answers with the right body if
    // they ask for it.
    made.body = body;
    made.OnCreate(handle, TYPE_MONSTER, true);
    made.InitWithAttr(record);
    return made;
}

// Ids count up from 101 and go on through the whole run, so buffs of different scenes don't
// collide. The defaults are set before fill, which may therefore override them, even the id; hence
// the id returned is read from the stored row.
int Beings::AddBuff(const std::function<void(buffconfig&)>& fill) {
    static int last = 100;
    buffconfig row;
    row.id = ++last;
    row.hasStateEffect = true;
    row.animatorSpeed = -1;
    fill(row);
    return TableOf<buffconfig>().Add(std::move(row))->id;
}

// ---- effects without bundles

static std::vector<std::string> templates;
static Ref<SceneObject> backstage;  // inactive parent of the templates; their copies are active

GameEffectMgr& Beings::PrepareEffects() {
    RegisterAssetTypes();
    RegisterCommonTypes();
    RegisterEntityTypes();
    RegisterEffectTypes();
    // Names from an earlier scene must go, because AddTemplate hands over the whole list each
    // time.
    templates.clear();
    backstage = &SceneObject::Create("Templates");
    backstage->SetActive(false);
    // The pool creator is provided and the old pools are destroyed before CreateGamePools makes
    // new ones.
    PoolSystemLocator::Provide(std::make_shared<SpawnPoolCreatorMMORPG>());
    PoolManager::DestroyAll();
    CreateGamePools();
    SceneObject::Create("Loaders").AddComponent<AssetLoader>();
    GameEffectMgr& effects = GameEffectMgr::Create();
    effects.EffectInfoDict().CreateData(8);
    effects.StartupApplication();
    return effects;
}

// Moves the object under the inactive parent, so the template itself isn't seen in the scene. The
// name is added to the list before Initialize, which gets all names so far and not just the new
// one.
void Beings::AddTemplate(const char* pool, const std::string& name, SceneObject& made) {
    made.transform().SetParent(&backstage->transform(), Placement::Local);
    AssetPoolLoader::CreatePrefabPool(PoolManager::GetSpawnPool(pool), name, made.transform(), nullptr);
    templates.push_back(name);
    AssetBundleNameLOD::Instance().Initialize(templates);
}

// fill works on the object while it is still outside the inactive parent. The same name goes to
// the pool and into assetbundleName, and this ties the effect's id to its template.
void Beings::AddEffect(int id, const std::string& name, const std::function<void(SceneObject&)>& fill) {
    SceneObject& made = SceneObject::Create(name);
    fill(made);
    AddTemplate(PreDefinedSpawnPools::Effects, name, made);
    EffectInfo info;
    info.id = id;
    info.assetbundleName = name;
    info.playWhenDownloaded = true;
    GameEffectMgr::Instance()->EffectInfoDict().Add(std::move(info));
}

}  // namespace sample
