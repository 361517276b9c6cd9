-- The hero's skills around the lower right corner of the screen. A finger uses them as their keys do, and each shows how long it
-- rests.
--
--     skillbar.Open({111, 112, 113, 114})
local skillbar = {}

local windows = 0  -- the layer
local slots = 4  -- in the window's list: the slots, their icons, their keys
local seconds = {[111] = 7, [112] = 9, [113] = 5, [114] = 12}
local coolDowns = {}  -- by skill

local Window = {}
for i = 1, slots do
    Window["Use" .. i] = function() UseSkill(i) end
end

local function Fill(window, skills)
    for i, skill in ipairs(skills) do
        if i > slots then break end
        window:SetChildIcon(slots + i - 1, "skill_" .. skill, false, true)
        window:SetChildText(2 * slots + i - 1, tostring(i))
        window:SetChildClick(i - 1, "Use" .. i, true)
        coolDowns[skill] = window:GetChildGameObject(i - 1):GetComponent("CSGUICoolDown")
    end
end

-- Once; later calls change nothing.
function skillbar.Open(skills)
    if skillbar.isOpen then return end
    skillbar.isOpen = true
    Lua.UIManager.ShowWindow("skillbar", "ui/skillbar.ab", "", windows, true, function(_, window)
        if not window then return end
        CS.BindWindow(window, Window)
        Fill(window, skills)
        window:Show()
    end)
    Lua.SkillInterface.SetPlayerUserSkillRequest(function(skill)
        if coolDowns[skill] then coolDowns[skill]:SetCoolDown(seconds[skill] or 1) end
    end)
end

return skillbar
