-- Shows a newcomer one thing, and says what it is: all else gets dark for a while.
--
--     guide.PointAt(window:GetChildTransform(1), "your bag")
--     guide.Done()                -- he has found it
local guide = {}

local air = 10  -- pixels around it
local patience = 3  -- seconds

local function Parts()
    local object = SceneObject.Find("GUI_ROOT"):transform():Find(
        "UICamera/ModelTipOnUITopContain/Canvas_ModelTipOnUITopLayer/Guide"):sceneObject()
    return object, object:GetComponent("NewBieGuideMask"), object:GetComponent("CSGUI.CSGUIWidgetBase")
end

function guide.PointAt(target, words)
    local object, mask, widget = Parts()
    object:SetActive(true)
    object:transform():Find("Words"):sceneObject():SetText(words)
    mask:MaskDotweenStartFromTarget(target:sceneObject():GetComponent("RectTransform"), -air, -air, air, air)
    widget:StopAllTimers()
    widget:StartTimer(patience, 1, guide.Done)
end

function guide.Done()
    Parts():SetActive(false)
end

return guide
