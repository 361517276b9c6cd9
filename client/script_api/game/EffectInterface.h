// Plays effects for scripts, which control them by their handles.
//
//     local spark = Lua.EffectInterface.PlayEffect_World(12, place, Vector3(0, 90, 0), 3, 0)
//     Lua.EffectInterface.PlayEffect_UIByMark("shop", 30, window, 1, 0, false)
//     Lua.EffectInterface.StopEffectByMark("shop")
//
// If an effect can't be played, functions for creatures return -1, those for the world and the user interface return 0.
// Rotations are Euler angles in degrees. Levels of detail run from 0 (lowest) to 3 (best).
#pragma once

#include "client/effects/play/EffectObject.h"
#include "client/entity/kinds/PlayerAvatar.h"

namespace client {

class EffectInterface {
public:
    // ---- playing effects on creatures
    static int PlayEffect_Creature_Position(Creature& who, int id, int lodlevel, bool pooled);
    static int PlayEffect_Creature_Transform(Creature& who, int id, int lodlevel, bool pooled,
                                             const std::string& HPName, bool positionOnly);
    static int EntityPlayEffect(int64_t handle, const std::string& hangpoint, int effectID);
    // Plays the effect at the origin of the world. The creature is ignored.
    static int PlayEffect_Creature_Follow(Creature* who, int id, int lodlevel, bool pooled);
    static int PlayEffect_Player_Position(PlayerAvatar& who, int id, int lodlevel, bool pooled) {
        return PlayEffect_Creature_Position(who, id, lodlevel, pooled);
    }
    static int PlayEffect_Player_Transform(PlayerAvatar& who, int id, int lodlevel, bool pooled,
                                           const std::string& HPName, bool posonly) {
        return PlayEffect_Creature_Transform(who, id, lodlevel, pooled, HPName, posonly);
    }
    static int PlayEffect_Player_Follow(PlayerAvatar* who, int id, int lodlevel, bool pooled) {
        return PlayEffect_Creature_Follow(who, id, lodlevel, pooled);
    }

    // ---- playing effects in the world
    static int PlayEffect_World(int id, const Vec3& p, const Vec3& r, int lod, int layer);
    // plays the effect on the ground at (x, z)
    static int PlayEffect_WorldXZ(int id, float x, float z, const Vec3& r, int lod);
    static int PlayEffect(int id, Transform* paren, float scale, uint8_t lod);
    // Plays an effect that moves. `handles`: the source and the target; `args`: index within a volley, size of the
    // volley, centimetres per second.
    static int PlayEffectMove(int id, uint8_t lod, const std::string& effectMovement, const Vec3& start,
                              const Vec3& end, const std::optional<std::vector<int64_t>>& handles,
                              const std::optional<std::vector<int>>& args, int hitEffectID,
                              const std::function<void(int)>& onComplete);

    // ---- playing effects in windows
    static int PlayEffect_UI(int id, Transform& paren, float scale, int renderLayer, bool isWorldPos, int eventType);
    static int PlayEffect_UIEX(int id, Transform& paren, const std::string& sortLayerID, int sortOrder, int renderLayer,
                               float scale, int rotZero);
    static int PlayEffect_UIByMark(const std::string& mark, int id, Transform& paren, float Scale, int lod,
                                   bool isWorldPos);
    static int PlayEffect_UIEXByMark(const std::string& mark, int id, Transform& paren, const std::string& sortLayerID,
                                     int sortOrder, int layer);

    // ---- effects that are playing
    static void SleepEffect(int id, bool DetachOnRemove);  // fades the effect out
    static void StopEffect(int id);
    static void StopAllEffect();
    static void StopEffectByMark(const std::string& mark);
    static void StopEffectByMarkList(const std::vector<std::string>& maskArray);
    static EffectObjectBase* GetEffect(int handle);
    static Transform* GetEffectTransform(int handle);  // throws if the effect has ended
    static void SetEffect(int handle, Transform* parent, const Vec3& pos, const Vec3& rot, const Vec3& scale);
    static void SetEffect(int handle, const Vec3& pos, const Vec3& rot, const Vec3& scale);
    static void SetEffectLocal(int handle, Transform* parent, const Vec3& pos, const Vec3& rot, const Vec3& scale);
    static void SetEffectLocal(int handle, const Vec3& pos, const Vec3& rot, const Vec3& scale);
    static void CollectEffect(bool collect);

    // ---- effects that are assigned to layers and models
    static void SetDowloadEffectOfLayer(int layer, int effectID) { s_downloadEffectOfLayer[layer] = effectID; }
    static int GetDowloadEffectOfLayer(int layer);  // returns 0 if no effect is assigned to the layer
    // Returns the ids of a body model's background effects or, if `bodyPart` is given, those of the model for that
    // part. Returns nil if there are none.
    static std::optional<std::vector<int>> GetModelBackgroundEffectIDs(int modelID, const std::string& bodyPart);

    // Gives the scripts' widgets operations that play effects on their children.
    static void OfferWidgetOperations();

    BOOST_DESCRIBE_CLASS(EffectInterface, (),
                         (PlayEffect_Creature_Position, PlayEffect_Creature_Transform, EntityPlayEffect,
                          PlayEffect_Creature_Follow, PlayEffect_Player_Position, PlayEffect_Player_Transform,
                          PlayEffect_Player_Follow, PlayEffect_World, PlayEffect_WorldXZ, PlayEffect, PlayEffectMove,
                          PlayEffect_UI, PlayEffect_UIEX, PlayEffect_UIByMark, PlayEffect_UIEXByMark, SleepEffect,
                          StopEffect, StopEffectByMark, StopEffectByMarkList, GetEffect, GetEffectTransform,
                          (void(int, Transform*, const Vec3&, const Vec3&, const Vec3&))SetEffect,
                          (void(int, const Vec3&, const Vec3&, const Vec3&))SetEffect,
                          (void(int, Transform*, const Vec3&, const Vec3&, const Vec3&))SetEffectLocal,
                          (void(int, const Vec3&, const Vec3&, const Vec3&))SetEffectLocal, CollectEffect,
                          SetDowloadEffectOfLayer, GetModelBackgroundEffectIDs),
                         (), ())

private:
    static inline std::unordered_map<int, int> s_downloadEffectOfLayer;
};

}  // namespace client
