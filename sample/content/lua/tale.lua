-- The elder's tale: a battle of long ago, shown on a stage high above the village.
--
--     tale.Tell(Later)          -- starts the tale, unless it is already being told; Later(seconds, action) must delay an action
--     tale.Leave()              -- ends the tale, for example when the hero leaves the map
local texts, windows = require "base.texts", require "lua.windows"
local tale = {}
local scene

local skill, animation = 1, 0
local dies = 1080
local normal, critical = 0, 1

-- Returns the record by which the stage plays a hit: attacker, target, kind of action, skill, three animation
-- parameters, and the number shown above the target (kind, value).
local function Blow(who, whom, which, value, kind)
    return {who, whom, skill, which, 0, 1, 0, {kind or normal, value}}
end
-- The stage gives the records of the list to its two sides in turn, and plays each pair of records at once. An empty
-- record keeps a side idle while it is hit; it lasts as long as the other side's attack.
local function Pause(blow) return {"", "", skill, blow[4], 0, 1, 0} end
local battle = {}
for turn, blow in ipairs {
    Blow("wanderer", "golem", 101, 34), Blow("golem", "wanderer", 203, 61),
    Blow("wanderer", "golem", 102, 38), Blow("golem", "wanderer", 203, 55),
    Blow("wanderer", "golem", 103, 92, critical), Blow("golem", "wanderer", 203, 48),
    Blow("wanderer", "golem", 111, 70), Blow("golem", "wanderer", 203, 52),
    Blow("wanderer", "golem", 113, 240, critical),
} do
    local isWanderers = turn % 2 == 1
    battle[#battle + 1] = isWanderers and blow or Pause(blow)
    battle[#battle + 1] = isWanderers and Pause(blow) or blow
end
battle[#battle + 1] = {"golem", "", animation, dies, 0, 1, 0}

local function Say(text) SceneObject.Find("Duel(Clone)"):transform():Find("Screen/Words"):sceneObject():SetText(text) end

local mask, layers = 1, 32  -- an id of our own for hiding layers of the interface; the layer of the windows

local function End()
    if not scene then return end
    local told = scene
    scene = nil
    CSGUI.CSGUIManager.UnMaskWindowWithId(mask)
    windows.EndStory(tale)
    told:KillSelf()
end

-- Returns a function like `Later`, whose actions are dropped if the tale has ended in the meantime.
local function While(Later)
    local this = scene
    return function(seconds, action)
        Later(seconds, function() if scene == this then action() end end)
    end
end

local function Begin(Later)
    Later = While(Later)
    local stage = scene:GetMovieAnimationStage()
    windows.BeginStory(tale)
    scene:Show()
    CSGUI.CSGUIManager.MaskWindowWithId(mask, layers)
    CSGUI.CSGUIManager.SetCanvasRenderModeToCamera(0, stage.mCanvas)
    stage:CreateModel(0, "wanderer", 90, 5, 1, 0, {})
    stage:CreateModel(1, "golem", 270, 103, 0, 0, {})
    stage:ScheduleInput(battle, 2, 1)
    stage:BindBattleComplete(function()
        Say(texts.tale_end)
        Later(4, End)
    end)
    Say(texts.tale)
    SceneObject.Find("Duel(Clone)"):transform():Find("Screen/Skip/Text"):sceneObject():SetText(texts.skip)
    Later(3, function() stage:RunBattleAnimation() end)
end

function tale.Tell(Later)
    if scene then return end
    scene = MovieStageScene.Create(Vector3.New(0, 300, 0), Vector3.New(0, 0, 0))
    scene:Load("stage/glade.ab", "stage/duel.ab", function(isThere)
        if isThere then Begin(Later) else End() end
    end)
end

tale.Leave = End
tale.OnPutAway = End
function tale:OnClose() scene:GetMovieAnimationStage():JumpMovie() end

-- Returning to the login destroys all stages. When this event arrives, the tale's stage still exists.
Lua.MessageInterface.AddEventListener(GlobalEventType.GSTATE_LEAVE_MODE, function(next) if not next then End() end end)

return tale
