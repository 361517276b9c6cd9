-- The hero's skills as buttons in the lower right corner of the screen, which do the same as the keys. Each shows its
-- cooldown.
--
--     skillbar.Open({111, 112, 113, 114})
--     skillbar.ShowAlone(true)          -- marks automatic play as on
--     skillbar.CoolDown(112)            -- the hero has cast this skill
--     skillbar.IsCooling(112)           -- whether this skill can't be used yet
--     skillbar.RestOf(112)              -- milliseconds until it can be used again
--     skillbar.Warn("Not ready yet")    -- shows this beside the buttons
--     skillbar.Forget()                 -- ends all cooldowns, since another player may come
local texts, glass = require "base.texts", require "lua.glass"
local skillbar = {}

-- Indices of the window's elements: first the buttons of the slots, then their icons, their keys, and the other
-- elements.
local slots, attack, alone, aloneText, aloneIcon = 4, 12, 13, 14, 15
local seconds = {[111] = 7, [112] = 9, [113] = 5, [114] = 12, [116] = 8, [117] = 11}
local coolDowns = {}  -- by skill: the widget that shows its cooldown
local bar

local Window = {}
for i = 1, slots do
    Window["Use" .. i] = function() UseSkill(i) end
end
function Window.OnAlone() ToggleAutoPlay() end

local shown = {}  -- the skills of the slots
local function Fill(window, skills)
    coolDowns = {}
    for i = 1, slots do
        local skill, coolDown = skills[i], window:GetChildGameObject(i - 1):GetComponent("CSGUICoolDown")
        window:SetChildActive(i - 1, skill ~= nil)
        if skill then
            coolDowns[skill] = coolDown
            window:SetChildIcon(slots + i - 1, "skill_" .. skill, false, true)
        end
        if skill ~= shown[i] then coolDown:Reset() end
        shown[i] = skill
    end
end

local function SetUp(window)
    for i = 1, slots do
        window:SetChildText(2 * slots + i - 1, glass.IsTouched() and "" or tostring(i))
        window:SetChildClick(i - 1, "Use" .. i, true)
    end
    local sword = window:GetChildGameObject(attack):GetComponent("CSGUI.CSGUIClickHandler")
    sword.OnDownEvent:AddListener(function() HoldAttack(true) end)
    sword.OnUpEvent:AddListener(function() HoldAttack(false) end)
    window:SetChildText(aloneText, texts.alone)
    window:SetChildIcon(aloneIcon, "alone", false, true)
    window:SetChildClick(alone, "OnAlone", true)
end

function skillbar.CoolDown(skill)
    if coolDowns[skill] then coolDowns[skill]:SetCoolDown(seconds[skill] or 1) end
end
function skillbar.IsCooling(skill) return coolDowns[skill] ~= nil and coolDowns[skill]:IsCoolingDown() end
function skillbar.RestOf(skill)
    if not skillbar.IsCooling(skill) then return 0 end
    local coolDown = coolDowns[skill]
    return math.floor(1000 * coolDown.coolDownDuration * coolDown.coolDownImage.fillAmount)
end
-- Shows one warning at a time. Others would wait for its end, and say that a skill isn't ready when it is again.
local isWarned = false
function skillbar.Warn(text)
    if isWarned then return end
    isWarned = true
    Lua.GameInterface.SendPlayerWarnNotifyXY(text, Vector3.New(246, -7, 0))
    StartCoroutine(function()
        WaitForSeconds(2.25)  -- the panel needs as long for one
        isWarned = false
    end)
end
function skillbar.Forget()
    for _, coolDown in pairs(coolDowns) do coolDown:Reset() end
end

local lit, dim = Color.New(1, 0.76, 0.32, 1), Color.New(0.96, 0.92, 0.82, 1)
function skillbar.ShowAlone(isAlone)
    if not bar then return end
    bar:SetChildTextColor(aloneText, isAlone and lit or dim)
    bar:SetChildIconColor(aloneIcon, isAlone and lit or dim)
end

-- Opens the window once. Later calls show the skills of the present hero, since the next player may have another one.
local known
function skillbar.Open(skills)
    known = skills
    if bar then Fill(bar, known) end
    if skillbar.isOpen then return end
    skillbar.isOpen = true
    Lua.UIManager.ShowWindow("skillbar", "ui/skillbar.ab", "", -1, true, function(_, window)
        if not window then return end
        CS.BindWindow(window, Window)
        SetUp(window)
        Fill(window, known)
        glass.Fit(window, glass.right)
        window:Show()
        bar = window
        skillbar.ShowAlone(false)
    end)
end

return skillbar
