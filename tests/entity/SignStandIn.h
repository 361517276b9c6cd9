// An overhead display that records its calls:
//
//     std::vector<Ref<Sign>> signs;
//     Sign::Provide(signs);
//     wolf.SetHUDName("Wolf", false);
//     EXPECT_THAT(signs[0]->Take(), ElementsAre("name Wolf false"));
#pragma once

#include "client/hud/HUDDisplays.h"
#include "engine/core/SceneObject.h"
#include "engine/ui/Sprite.h"

namespace client {

struct Sign : Component, IHUDComponent {
    IHUDComponentTarget* target = nullptr;
    HUDTypeID kind = HUDTypeID::Type2D;
    int prefab = 0;
    bool speaks = false;
    std::vector<std::string> told;

    void Hear(const std::string& what) { told.push_back(what); }
    template <class... Values>
    void Hear(const char* what, const Values&... values) {
        std::string all = what;
        ((all += fmt::format(" {}", values)), ...);
        told.push_back(all);
    }
    std::vector<std::string> Take() { return std::exchange(told, {}); }

    HUDTypeID typeID() const override { return kind; }
    void SetTarget(IHUDComponentTarget* Target) override { target = Target; }
    void UnlinkActor() override { target = nullptr; }
    using Component::SetName;
    void SetName(const std::string& txt, bool fadeout) override { Hear("name", txt, fadeout); }
    void SetNameColor(const Color& color) override { Hear("color", color.r); }
    void SetNameVisible(bool value) override { Hear("name visible", value); }
    void SetNameIconVal(const std::string& val) override { Hear("name icon", val); }
    void SetHUDAfterNamePrefix(const std::string& str, bool isShow) override { Hear("after name", str, isShow); }
    void SetOfflineText(bool visible) override { Hear("offline", visible); }
    void SetTaskState(int _state) override { Hear("task", _state); }
    void SetGuildText(const std::string& name, const std::string& rank) override { Hear("guild", name, rank); }
    void SetPrefix(bool isShow, const std::string& str) override { Hear("prefix", isShow, str); }
    void SetPrefixTMP(const std::string& str, int type, const std::string& key) override {
        Hear("tmp", str, type, key);
    }
    void SetTouXian(bool isShow, const std::string& a, const std::string& b, const std::string& c) override {
        Hear("rank", isShow, a, b, c);
    }
    void SetTitle(bool isShow, const std::string& titlestr) override { Hear("title", isShow, titlestr); }
    void SetDelayTime(int sec) override { Hear("countdown", sec); }
    void SetChat(const std::string& str) override { Hear("chat", str); }
    void SetChatDialogue(const std::string& str, float time) override { Hear("says", str, time); }
    bool IsChatDialogue() const override { return speaks; }
    void ShowHPBar(float f, bool fadeout) override { Hear("hp", f, fadeout); }
    void UpdateHPBar(float f) override { Hear("hp now", f); }
    void HideHP(bool fadeout) override { Hear("no hp", fadeout); }
    void SetHPBarSprite(Sprite* sp) override { Hear("hp sprite", sp ? sp->name() : "none"); }
    void SetProgressBarStyle(const std::string& key, int sp) override { Hear("style", key, sp); }
    bool HasMP() const override { return true; }
    void ShowMPBar(float f, bool fadeout) override { Hear("mp", f, fadeout); }
    void UpdateMPBar(float f) override { Hear("mp now", f); }
    void SetHUDActive(int state) override { Hear("active", state); }
    void SetVisible(bool visible) override { Hear("visible", visible); }
    void SetCull(bool value) override { Hear("culled", value); }
    void SetHUDOccluded(bool flag) override { Hear("occluded", flag); }
    void SetComponentText(const std::string& key, const std::string& val) override { Hear("text", key, val); }
    void SetComponentColor(const std::string& key, const Color& color) override { Hear("tint", key, color.a); }
    void SetComponentBtnListner(const std::string& key, std::function<void()> callBack) override {
        Hear("button", key);
        callBack();
    }
    void SetComponentImageIcon(const std::string& key, const std::string& val) override { Hear("icon", key, val); }
    void SetComponentSpriteAnimation(const std::string& key, const std::string& name, bool loop) override {
        Hear("plays", key, name, loop);
    }
    void StopComponentChildSpriteAnimation(const std::string& key) override { Hear("stops", key); }
    void SetComponentProgress(const std::string& key, float f, bool fadeout) override {
        Hear("share", key, f, fadeout);
    }
    void SetComponentProgressValue(const std::string& key, int val) override { Hear("value", key, val); }
    void SetComponentProgressAnimate(const std::string& key, int val) override { Hear("glides", key, val); }
    void SetComponentVisible(const std::string& key, bool visible) override { Hear("shows", key, visible); }
    int PlayEffectOnComponent(const std::string& key, int effectID, float, const std::string&, int) override {
        Hear("effect", key, effectID);
        return 5;
    }
    void RemoveEffect(int handle) override { Hear("no effect", handle); }
    Transform* GetComponentsTransform(const std::string&) override { return &transform(); }
    Transform* GetSelfTransform() override { return &transform(); }
    Text* GetComponentText(const std::string&) override { return nullptr; }
    CSGUIImage* GetComponentImage(const std::string&) override { return nullptr; }
    CSGUIProgressbar* GetComponentProgressbar(const std::string&) override { return nullptr; }
    SpriteAnimationPlayer* GetComponenSpriteAnimationPlayer(const std::string&) override { return nullptr; }

    // From now on, each creature gets a Sign as its overhead display. Every new Sign is appended to `signs`.
    static void Provide(std::vector<Ref<Sign>>& signs) {
        Register<Sign>("Sign");
        for (HUDTypeID kind : {HUDTypeID::Type2D, HUDTypeID::Type3D})
            HUDDisplays::Provide(kind, [&signs, kind](IHUDComponentTarget& target, int prefab) {
                Sign& made = engine::SceneObject::Create("sign").AddComponent<Sign>();
                made.kind = kind;
                made.prefab = prefab;
                made.SetTarget(&target);
                signs.push_back(&made);
                return &made;
            });
    }
    static void ProvideNone() {
        for (HUDTypeID kind : {HUDTypeID::Type2D, HUDTypeID::Type3D}) HUDDisplays::Provide(kind, nullptr);
    }

    BOOST_DESCRIBE_CLASS(Sign, (Component), (), (), ())
};

}  // namespace client
