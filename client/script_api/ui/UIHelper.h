// Small tools for the user interface, for scripts. They are grouped in several classes.
//
//     Lua.UIHelper.FindText(window, "Head/Name").text = "Anna"
//     Lua.UIHelper.SubmitViewTable(window, {{"Head/Name", 8, "Anna"}, {"Head/New", 2, false}})
#pragma once

#include "client/gui/images/CSGUIRawImageLoader.h"
#include "client/gui/screen/SafeAreaAdapter.h"
#include "client/ui/controls/CircleRoulette2023.h"
#include "engine/core/SceneObject.h"
#include "engine/lua/ScriptClass.h"
#include "engine/math/Color.h"

namespace engine {
class InputField;
class RectTransform;
}  // namespace engine

namespace client {

class CSGUIWindowBase;
class CSGUIWindowLua;

class UIHelper {
public:
    static void Bind();

    // ---- windows, children, text input and selection
    // searchMode -1: the window on the parent; 1: the first window on the object or below it; else the one on the
    // object.
    static CSGUIWindowLua* GetWindowLua(const SceneObject& root, int searchMode);
    static CSGUIWindowBase* GetWindowBase(const SceneObject& root);
    static void DestoryAllChildren(SceneObject& root);
    static std::vector<Ref<Transform>> GetAllChildren(const Transform& parent);
    static void SetInputFieldSelected(InputField* field);
    static void SetInputFieldCharacterLimit(InputField* field, int num);
    static void SetInputFieldFocus(const SceneObject& root);
    static void SetFocusOn(SceneObject* object);
    static SceneObject* GetFocusOn();
    static std::string GetEventSystemInfo();
    static void SetUITransitionEnable(const SceneObject& root, bool enable, int action);
    static bool CallDragClick(const SceneObject& root);
    static bool CallEnhancedScrollerCellViewLuaCellFunc(const SceneObject& root, const std::string& funcName);

    // ---- animations
    static void FindAnimatorAndActive(const SceneObject& root, const std::string& state);
    static void FindAnimationAndActive(const SceneObject& root, const std::string& clip);
    static void FindAnimationAndStop(const SceneObject& root);
    static void SetAnimatorInteger(const SceneObject& root, const std::string& name, int value);
    static void PlayDoTweenAnimation(const SceneObject& root);

    BOOST_DESCRIBE_CLASS(UIHelper, (),
                         (GetWindowLua, GetWindowBase, DestoryAllChildren, GetAllChildren, SetInputFieldSelected,
                          SetInputFieldCharacterLimit, SetInputFieldFocus, SetFocusOn, GetFocusOn, GetEventSystemInfo,
                          SetUITransitionEnable, CallDragClick, CallEnhancedScrollerCellViewLuaCellFunc,
                          FindAnimatorAndActive, FindAnimationAndActive, FindAnimationAndStop, SetAnimatorInteger,
                          PlayDoTweenAnimation),
                         (), ())
};

// Adds, removes and changes components.
class UIHelperComponents {
public:
    // Adds a component of this type. Returns the existing one if the object already has one.
    static Component* AddComponent(SceneObject& root, const std::string& type);
    static void DestoryCompoment(SceneObject& root, const std::string& type);
    static void RemoveImage(SceneObject& root);
    static void RemoveCSGUIImage(SceneObject& root);
    static CSGUIUISkinLoader* AddCSGUIUISkinLoaderCompoment(SceneObject& root);
    static CircleRoulette2023* AddCircleRoulette2023(SceneObject& root);
    static SafeAreaAdapter* AddSafeAreaAdapterCompoment(SceneObject& root);
    static void RemoveSafeAreaAdapterCompoment(SceneObject& root);
    // Adapts the area of the character previews to the screen's safe area.
    static void AddActorSceneScreenSnapContainSafeAreaCompoment();
    static void SetGraphicMaterialKeyword(SceneObject& root, const std::string& keyword, bool enable);
    static void ChatActorItem_Initialize(const Transform& transform, const std::string& name, const std::string& level,
                                         const std::string& icon, const std::string& state, int whichBG);
    static void ChatActorItem_RefreshState(const Transform& transform, const std::string& state, int whichBG);
    static void ChatActorItem_SetMarker(const Transform& transform, bool flag);

    BOOST_DESCRIBE_CLASS(UIHelperComponents, (),
                         (AddComponent, DestoryCompoment, RemoveImage, RemoveCSGUIImage, AddCSGUIUISkinLoaderCompoment,
                          AddCircleRoulette2023, AddSafeAreaAdapterCompoment, RemoveSafeAreaAdapterCompoment,
                          AddActorSceneScreenSnapContainSafeAreaCompoment, SetGraphicMaterialKeyword,
                          ChatActorItem_Initialize, ChatActorItem_RefreshState, ChatActorItem_SetMarker),
                         (), ())
};

// Texts and their colours. A colour code is "#rrggbb" or, with alpha, "#rrggbbaa". Its first character is ignored.
class UIHelperTexts {
public:
    static Color HTMLRGBTOColor(const std::string& code);
    static Color HTMLRGBAToColor(const std::string& code);
    static void ChangeTextColor(const SceneObject& root, const std::string& code);
    static void ChangeOutLineColor(const SceneObject& root, const std::string& code);
    static void TransformSetText(const Transform& transform, const std::string& child, const std::string& text);
    static void FindSetTextArea(const SceneObject& root, const std::string& name, const std::string& text);
    static std::string FormatToThousands(double value);
    static std::string FormatToThousands(int64_t value);  // for 64-bit integers, such as amounts of money
    // These count in UTF-16 units, as scripts do.
    static std::string GetStrIndex(const std::string& text, int index);
    static int GetStrLen(const std::string& text);
    static int GetStringLength(const std::string& text) { return GetStrLen(text); }
    static std::string SubString(const std::string& text, int startIndex, int length);
    static bool RegexIsMatch(const std::string& input, const std::string& pattern);
    static std::map<int, std::string> RegexMatch(const std::string& input, const std::string& pattern);
    // Sorts [{"key": "b", "value": "1"}, ...] by key, and returns it as [{"Key": ..., "Value": ...}, ...].
    static std::string SortByKey(const std::string& text);

    BOOST_DESCRIBE_CLASS(UIHelperTexts, (),
                         (HTMLRGBTOColor, HTMLRGBAToColor, ChangeTextColor, ChangeOutLineColor, TransformSetText,
                          FindSetTextArea, (std::string(double))FormatToThousands,
                          (std::string(int64_t))FormatToThousands, GetStrIndex, GetStrLen, GetStringLength, SubString,
                          RegexIsMatch, RegexMatch, SortByKey),
                         (), ())
};

// Converts positions between cameras and canvases. Cameras of the user interface are given by their index.
class UIHelperScreen {
public:
    // The application's configuration can override the results of these two functions: by "safearea" and "screeninfo",
    // with four numbers each.
    static std::vector<float> GetScreenSafeArea();  // the area's left, right, bottom and top edge, in pixels
    static std::vector<float> GetScreenInfo();      // width and height of the safe area, then of the screen
    static Vec3 WorldToScreenPoint(const std::string& camTag, const SceneObject& object);
    static Vec3 ScreenToWorldPoint(const std::string& camTag, const Vec3& point);
    static Vec3 TransferWorldPosition(int sourceIndex, int targetIndex, const Vec3& point);
    static Vec2 WorldToAnchoredPoint(int sourceCamIndex, const Vec3& point, int targetCamIndex, RectTransform& target);
    static Vec2 TargetToLocalPoint(const Transform& transform, const SceneObject& target);
    static Vec2 GetGuideItemLocalPoint(const Transform& transform, const SceneObject& target);

    BOOST_DESCRIBE_CLASS(UIHelperScreen, (),
                         (GetScreenSafeArea, GetScreenInfo, WorldToScreenPoint, ScreenToWorldPoint,
                          TransferWorldPosition, WorldToAnchoredPoint, TargetToLocalPoint, GetGuideItemLocalPoint),
                         (), ())
};

// Lets scripts use the device, its files and the application, and show texts and effects that fly over the scene.
class UIHelperServices {
public:
    static void SpawnSpriteText(int which, const std::string& text, int parentIndex, float x, float y, float z,
                                float dirX, float dirY, float dirZ);
    // Chooses the user interface's camera by which the positions of flying texts are calculated.
    static void ChangeFlowCalculateCamera(int cameraIndex, bool activeState, float depth);
    static void ClearFlow();
    static void PlayExpGetEffect(float x, float y, float z, bool force);
    static void DoLuaStr(const std::string& code);
    static bool CheckDirectionExists(const std::string& path);
    static void CreateDirectory(const std::string& path);
    // Deletes a folder. Throws if it lies outside the client's own writable folder or is a link.
    static void DeleteDirectory(const std::string& path, bool recursive);
    static void DeleteLocalFile();
    static std::string GetPlatform();
    static float GetBatteryLevel();
    static void SaveModeChange(int changeValue, float resolutionScale);
    static void Reboot();
    static void Exit();
    static void OpenGameWebForWinPC(SceneObject* object, const std::string& url);

    BOOST_DESCRIBE_CLASS(UIHelperServices, (),
                         (SpawnSpriteText, ChangeFlowCalculateCamera, ClearFlow, PlayExpGetEffect, DoLuaStr,
                          CheckDirectionExists, CreateDirectory, DeleteDirectory, DeleteLocalFile, GetPlatform,
                          GetBatteryLevel, SaveModeChange, Reboot, Exit, OpenGameWebForWinPC),
                         (), ())
};

}  // namespace client
