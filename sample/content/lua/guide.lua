-- Shows a new player one part of the interface and explains it: for a few seconds, everything else is darkened.
--
--     guide.PointAt(window:GetChildTransform(1), "your bag")
--     guide.Done()                -- ends it early, once the player has found the part
local guide = {}

local air = 10  -- pixels around the explained part of the interface that stay bright, too
local patience = 3  -- seconds until the screen is bright again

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
