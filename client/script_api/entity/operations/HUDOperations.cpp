// The sign over its head.
#include "client/entity/looks/HUDModule.h"
#include "client/gui/display/CSGUIImage.h"
#include "client/gui/effects/SpriteAnimationPlayer.h"
#include "client/gui/widgets/CSGUIProgressbar.h"
#include "client/script_api/entity/CreatureOperations.h"
#include "client/script_api/entity/operations/Operations.h"
#include "engine/ui/text/Text.h"

namespace client {
namespace {

struct HUDOperations : Creature {
    static void SetDebug(Creature&, const std::string& str) {}  // signs have no place for it

    BOOST_DESCRIBE_CLASS(HUDOperations, (),
                         (SetupHUDDisplay, SetHUDPrefabIndex, SetHUDName, SetTaskIcon, SetGuildName, SetHUDActive,
                          SetHUDPrefix, SetHUDPrefixTMP, SetTouXian, SetTitle, SetHUDAfterNamePrefix, SetHUDNameIconVal,
                          SetDebug, SetChat, SetChatDialogue, SetChatDialogueCoolTime, IsChatDialogue, SetHUDVisible,
                          SetNameVisible, ShowHPBar, HideHPBar, SetMonDelayTime),
                         (), ())
};

IHUDComponent* Sign(Creature& creature) {
    return creature.moduleHUD()->display();
}

struct HUDComponentOperations : Creature {
    static void SetComponentBtnListner(Creature& creature, const std::string& key, std::function<void()> callBack) {
        if (IHUDComponent* sign = creature.moduleHUD()->CreateHUD())
            sign->SetComponentBtnListner(key, std::move(callBack));
    }
    // None without a sign, and for other entries.
    static Text* GetComponentText(Creature& creature, const std::string& key) {
        return Sign(creature) ? Sign(creature)->GetComponentText(key) : nullptr;
    }
    static CSGUIImage* GetComponentImage(Creature& creature, const std::string& key) {
        return Sign(creature) ? Sign(creature)->GetComponentImage(key) : nullptr;
    }
    static CSGUIProgressbar* GetComponentProgressbar(Creature& creature, const std::string& key) {
        return Sign(creature) ? Sign(creature)->GetComponentProgressbar(key) : nullptr;
    }
    static SpriteAnimationPlayer* GetComponenSpriteAnimationPlayer(Creature& creature, const std::string& key) {
        return Sign(creature) ? Sign(creature)->GetComponenSpriteAnimationPlayer(key) : nullptr;
    }

    BOOST_DESCRIBE_CLASS(HUDComponentOperations, (),
                         (SetComponentText, SetComponentImageIcon, SetComponentSpriteAnimation,
                          StopComponentChildSpriteAnimation, SetComponentProgress, SetComponentProgressValue,
                          SetComponentProgressAnimate, SetComponentVisible, SetComponentColor, SetProgressBarStyle,
                          PlayEffectOnHUD, RemoveHUDEffect, SetComponentBtnListner, GetComponentText, GetComponentImage,
                          GetComponentProgressbar, GetComponenSpriteAnimationPlayer, GetHUDComponentsTransform,
                          GetHUDTransform),
                         (), ())
};

}  // namespace

void AddHUDOperations(script::ClassBinding& binding) {
    AddCreatureOperations<HUDOperations>(binding);
    AddCreatureOperations<HUDComponentOperations>(binding);
}

}  // namespace client
