// Lists the state of a client, a line for each detail: creatures as all players see them, and the objects that this
// client has created. Two idle clients in the same world must give the same list.
//
//     const std::vector<std::string> lines = Holdings::Now();
//
// A client creates more objects for its own hero and pet than for those of other players. So the list contains each
// hero twice: by his handle, with what every client shows of him, and by his kind ("kind 20"), with what this client
// created for him.
#pragma once

#include "client/action/ActionManager.h"
#include "client/actor/model/Actor.h"
#include "client/actor/model/ActorModelBuilder.h"
#include "client/assets/pools/PoolsInUse.h"
#include "client/entity/commands/CommandPool.h"
#include "client/entity/creature/Creature.h"
#include "client/entity/creature/EntityRecord.h"
#include "client/entity/kinds/Avatar.h"
#include "client/entity/modules/ActionModule.h"
#include "client/entity/world/EntityManager.h"
#include "client/frame/time/TimerManager.h"
#include "client/scene/objects/SERuntimeLoadObject.h"
#include "engine/audio/AudioMixer.h"
#include "engine/core/Scene.h"
#include "engine/lua/ScriptState.h"

namespace client {

class Holdings {
public:
    // Removes differences that are allowed. A client loads models only when they come into view, and draws only some
    // creatures of a crowd. So the appearance of a creature isn't compared if the other client doesn't draw it.
    static std::vector<std::string> Without(std::vector<std::string> lines, const std::vector<std::string>& others) {
        for (const std::string& other : others)
            if (other.starts_with(unseen))
                std::erase_if(lines, [look = looks + other.substr(unseen.size()) + ":"](const std::string& line) {
                    return line.starts_with(look);
                });
        std::erase_if(lines, [&](const std::string& line) { return line.starts_with(unseen) || IsNear(line, others); });
        return lines;
    }

    static std::vector<std::string> Now() {
        // Scripts keep records until their garbage is collected.
        ScriptState::current().Run("collectgarbage() collectgarbage()");
        Holdings all;
        std::set<const SceneObject*> creatures;
        for (const auto& [handle, each] : EntityManager::Instance()->entities()) {
            if (!each) continue;
            creatures.insert(&each->sceneObject());
            all.Seen(*each);
            all.Made(*each);
        }
        for (const auto& scene : Scenes::all())
            for (const SceneObject* root : scene->roots()) all.Objects(*root, "", creatures);
        all.Counts();
        std::sort(all.lines_.begin(), all.lines_.end());
        return std::move(all.lines_);
    }

private:
    static inline const std::string unseen = "unseen: ", looks = "looks of ", stands = ": stands at ";

    // Returns whether the other client shows the same creature nearby. Each client moves creatures by itself, so that
    // their places differ a little.
    static bool IsNear(const std::string& line, const std::vector<std::string>& others) {
        constexpr float apart = 0.5f;  // metres by which the creature's positions in the two clients may differ
        const size_t end = line.find(stands);
        if (end == std::string::npos) return false;
        const std::string who = line.substr(0, end + stands.size());
        const auto placeIn = [&](const std::string& told) {
            Vec2 place;
            std::istringstream(told.substr(who.size())) >> place.x >> place.y;
            return place;
        };
        return std::any_of(others.begin(), others.end(), [&](const std::string& other) {
            return other.starts_with(who) && (placeIn(other) - placeIn(line)).length() < apart;
        });
    }

    template <class... T>
    void Add(fmt::format_string<T...> text, T&&... values) {
        lines_.push_back(fmt::format(text, std::forward<T>(values)...));
    }

    static std::string NameOf(const Creature& each) { return fmt::format("{} #{}", each.entityName(), each.handle()); }

    // Returns whether this client draws the creature. Of a crowd, each client draws only some.
    static bool IsSeen(const Creature& each) {
        return each.hasActor() && each.actor()->mainAsset() && each.actor()->mainAsset()->activeInHierarchy();
    }

    // Adds lines about the creature's state that must be the same in all clients near it: position, conditions,
    // attributes, animation, outfit.
    void Seen(const Creature& each) {
        const std::string who = NameOf(each);
        const Vec3 place = each.GetPosition3D();
        Add("{}{}{:.1f} {:.1f}", who, stands, place.x, place.z);
        Add("{}: conditions {}", who, eAbnormalConditions::Names(each.CheckAbnormalCondition(~0u)));
        Add("{}: does {}, walks {}", who, each.RunningMainCommandType(), each.IsWalking());
        // attributes for the place and heading that the creature had when it appeared
        const std::set<int32_t> whenHeCame{2, 3, 7};
        for (const auto& [id, value] : RecordOf(each).GetData())
            if (id >= 0 && !whenHeCame.contains(id))  // Attributes with negative ids belong to each client alone.
                std::visit([&, id = id](const auto& known) { Add("{}: value {} is {}", who, id, known); }, value);
        if (!each.hasActor()) return;
        const Actor& actor = *each.actor();
        Add("{}: animation {}", who, actor.CurrentAnimationID());
        if (!IsSeen(each)) return Add("{}{}", unseen, who);
        Add("{}{}: rides {}, body {}", looks, who, actor.hasActiveMountActor(), actor.actorModelBuilder()->bodyID());
        actor.actorModelBuilder()->ForeachAttachment([&](AttachmentSlot& slot) {
            if (slot.GetConfigID() > 0)
                Add("{}{}: {} {}, shown {}", looks, who, slot.bodyPartName, slot.GetConfigID(), slot.isShown());
        });
    }

    // Adds lines about what this client created for the creature, such as buffs and scene objects.
    void Made(const Creature& each) {
        static const std::set<int> differByOwner{TYPE_MAIN_PLAYER, TYPE_PLAYER_PET, TYPE_PET};
        const int kind = each.entityType();
        const bool isGuest = differByOwner.contains(kind) || each.entityName().starts_with("Traveller");
        const std::string who = isGuest ? fmt::format("kind {}", kind) : NameOf(each);
        for (const auto& buff : RecordOf(each).buffs) Add("{}: buff {} x {}", who, buff->id, buff->layer);
        if (!IsSeen(each)) return Add("{}{}", unseen, who);
        // Leaves out the outfits of players' heroes and pets, because Seen() has listed them.
        std::vector<const Transform*> worn;
        if (isGuest && each.hasActor())
            for (const auto& [part, slot] : each.actor()->actorModelBuilder()->attachmentPartSlots())
                if (slot->transform()) worn.push_back(slot->transform());
        const auto isWorn = [&](const SceneObject& object) {
            return std::any_of(worn.begin(), worn.end(),
                               [&](const Transform* part) { return object.transform().IsChildOf(*part); });
        };
        for (const SceneObject* child : each.sceneObject().Tree())
            if (child->activeInHierarchy() && child != &each.sceneObject() && !isWorn(*child))
                Add("{}{}: object {}", looks, who, child->name());
    }

    void Objects(const SceneObject& object, const std::string& above, const std::set<const SceneObject*>& creatures) {
        const bool isKept = object.name() == "thunder";  // The thunder's sound object stays for the next storm.
        // The map's scenery is only loaded where the camera looks.
        const bool isScenery = object.GetComponent<SERuntimeLoadObject>();
        if (!object.activeInHierarchy() || creatures.contains(&object) || isKept || isScenery) return;
        const std::string path = above + "/" + object.name();
        Add("{}", path);
        for (int i = 0; i < object.transform().childCount(); ++i)
            Objects(object.transform().Child(i).sceneObject(), path, creatures);
    }

    // Returns all components of this type, also those in pools and closed windows.
    template <class T>
    static std::vector<const T*> Everywhere() {
        std::vector<const T*> found;
        const auto look = [&](const Scene& scene) {
            for (const SceneObject* root : scene.roots())
                for (const SceneObject* object : root->Tree())
                    if (const auto* each = object->GetComponent<T>()) found.push_back(each);
        };
        look(Scenes::persistent());
        for (const auto& scene : Scenes::all()) look(*scene);
        return found;
    }
    // Returns how many attribute records belong to the characters that windows and cut-scenes keep for later use.
    static int RecordsOfFigures() {
        const auto figures = Everywhere<ActAvatar>();
        return int(std::count_if(figures.begin(), figures.end(), [](auto* each) { return each->EntityAttr(); }));
    }
    // Returns how many action runners are kept for later actions, by creatures and by characters in windows.
    static int KeptRunners() {
        int kept = 0;
        for (const Creature* each : Everywhere<Creature>())
            if (const ActionModule* actions = each->FindModule<ActionModule>()) kept += actions->countRunners();
        for (const ActionManager* each : Everywhere<ActionManager>()) kept += each->hasRunner();
        return kept;
    }

    void Counts() {
        Add("sequences: {}", SequenceRunner::running());
        Add("timers: {}", TimerManager::Instance().count());
        Add("commands: {}", CommandPool::countActive());
        for (const AudioSource* source : SceneObject::FindComponents<AudioSource>())
            if (source->isPlaying()) Add("sound: {}", source->clip() ? source->clip()->name() : "of several");
        // Two clients may have different numbers of these objects: chat messages, bundles that stay loaded for a while,
        // and the graphs of action runners that are kept.
        const std::set<std::string> past{"client::ChatActorInfo", "client::ChatStruct", "client::SystemMessage",
                                         "AssetBundleRef", "ActionGroupPool"};
        std::map<std::string, int> inUse = PooledObjectsInUse();
        inUse["EntityAttribute@4"] -= RecordsOfFigures();
        inUse["client::ActionRunner"] -= KeptRunners();
        for (const auto& [pool, count] : inUse)
            if (count > 0 && !past.contains(pool)) Add("in use of {}: {}", pool, count);
    }

    std::vector<std::string> lines_;
};

}  // namespace client
