-- The settings for graphics and sound on this device.
--
--     settings.Apply()          -- applies the saved settings
local windows, memory, texts = require "lua.windows", require "lua.memory", require("base.texts").settings
local chat = require "lua.chat"
local settings = {}

local label, soundLabel, sound, soundText, leave, leaveText = 2, 3, 4, 5, 6, 7
-- The number of quality tiers, the best first. From the index `first` on, each has two elements: its button and text.
local tiers, first = 3, 8
local more, moreText, moreLabel = 14, 15, 16
local levels = {3, 1, 0}  -- by tier: the client's quality level, from 0 to 3
local chosen, plain = Color.New(1, 1, 1, 1), Color.New(0.55, 0.52, 0.6, 1)
local onChosen, onPlain = Color.New(0.2, 0.12, 0.08, 1), Color.New(0.96, 0.92, 0.82, 1)  -- their texts

-- The quality tier until the player chooses one. It falls while the game runs slowly. It isn't saved, since a single slow
-- moment would then lower it for ever. Devices with less than 5 GB of memory have slow graphics, too. Some don't tell their
-- memory, which is 0 then.
local megabytes = Lua.GameInterface.GetSystemMemorySize()
local usual = megabytes > 0 and megabytes < 5000 and 2 or 1
local function Tier() return memory.quality or usual end

-- By tier: how many other heroes are rendered, the nearest first, and how many monsters. While the game runs slowly,
-- the number of the last tier applies. It is large enough for all monsters of a map, so that no attacker is invisible.
local bodies = {16, 12, 10}
local finery = {{}, {}, {3, 6}}  -- by tier: body parts that other heroes don't show; 3 are hats, 6 wings
local isSlow = false

local function Crowd()
    local tier = isSlow and tiers or Tier()
    Lua.EntityInterface.EntityCullManager_SetOtherPlayerCullRule("cull_player", true, 0, bodies[tier], false)
    Lua.EntityInterface.EntityCullManager_SetMonsterCullRule("cull_monster", true, 0, bodies[tier], "")
    Lua.OptionInterface.OtherCullRules_ApplyOutfitRule(finery[tier], true)
end

-- The client calls onPerformanceLevelChange when the frame rate falls below 15 or rises above 40 frames per second.
AppEvents = {}
local slow = 20  -- below this frame rate, the game needs help
function AppEvents.onPerformanceLevelChange(frames)
    -- Starts a new measurement. The client averages over up to a thousand frames, so after a fast start, it would
    -- notice only after minutes that the game has become slow.
    Lua.OptionInterface.PerformanceInterface_ResetFPSCounter()
    local needsHelp = frames < slow
    if needsHelp and not memory.quality and usual < tiers then
        usual = usual + 1
        settings.Apply()
        if settings.window then settings:Refresh() end
        return
    end
    if needsHelp == isSlow then return end
    isSlow = needsHelp
    Crowd()
end
Lua.ApplicationInterface.SetEventHandleTable("AppEvents")
local enough = 60  -- the number of frames after which their average tells whether the game is slow
Lua.OptionInterface.PerformanceInterface_Enable(true, enough, 0)

-- While the game saves power, it never reaches 40 frames per second, so the client doesn't report the end of a slow moment.
-- This also begins a new measurement every few seconds, so that the next slow moment is noticed soon.
StartCoroutine(function()
    while true do
        WaitForSeconds(5)
        local count, frames = Lua.OptionInterface.PerformanceInterface_GetFrameTimeCounter()
        local fast = isSlow and 0.9 * Lua.OptionInterface.GetTargetFrameRate() or slow
        if count >= enough and frames > fast then AppEvents.onPerformanceLevelChange(frames) end
    end
end)

-- Monsters outside the picture attack, too, and the warnings on the ground have to show where.
Lua.EntityInterface.EntityCullManager_IsCullSkill(false)

function settings.Apply()
    local tier = Tier()
    Lua.OptionInterface.SetGraphicsQuality(tier - 1)
    Crowd()
    Lua.OptionInterface.SetQualitySettingLevel(levels[tier], true)
    Lua.GameInterface.SoundManager_SetSoundEffectMute(memory.isSilent or false)
    Lua.GameInterface.SoundManager_SetBgMusicMute(memory.isSilent or false)
    TimelineManager.SetAudioSoundVolume(memory.isSilent and 0 or 1)
end

function settings:Refresh()
    local window = self.window
    for tier = 1, tiers do
        window:SetChildIconColor(first + 2 * tier - 2, tier == Tier() and chosen or plain)
        window:SetChildTextColor(first + 2 * tier - 1, tier == Tier() and onChosen or onPlain)
    end
    window:SetChildText(soundText, memory.isSilent and texts.off or texts.on)
end

function settings:OnOpen()
    local window = self.window
    windows.Frame(self, texts.title)
    window:SetChildText(label, texts.quality)
    window:SetChildText(soundLabel, texts.sound)
    window:SetChildText(leaveText, texts.leave)
    window:SetChildClick(sound, "OnSound", true)
    window:SetChildClick(leave, "OnLeave", true)
    window:SetChildText(moreLabel, texts.save_power)
    window:SetChildText(moreText, texts.more)
    window:SetChildClick(more, "OnMore", true)
    for tier = 1, tiers do
        window:SetChildText(first + 2 * tier - 1, texts.tiers[tier])
        window:SetChildClick(first + 2 * tier - 2, "OnTier" .. tier, true)
    end
    self:Refresh()
end

function settings:Choose(what, value)
    memory[what] = value
    memory.Save()
    settings.Apply()
    self:Refresh()
end

for tier = 1, tiers do
    settings["OnTier" .. tier] = function(self) self:Choose("quality", tier) end
end
function settings:OnSound()
    self:Choose("isSilent", not memory.isSilent)
    chat.TuneVoices()
end
function settings:OnMore() windows.Open("Heat") end
function settings:OnClose() windows.Close("Settings") end
function settings:OnGone() windows.Close("Heat") end
function settings:OnLeave()
    windows.Close("Settings")
    windows.Open("Goodbye")
end

return settings
