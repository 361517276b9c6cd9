-- The hero's own window, which the key C opens: he stands on a stage of his own, to be turned by a finger. A tap lets him
-- show what he can do; beside him stands what strengthens him.
--
--     hero.Strengthen(entities.hero.id)          -- once he is there
local entities, memory = require "lua.entities", require "lua.memory"
local hero = {}

local bodyOf = 5  -- in his record
local figure, close, name, buffs = 0, 1, 2, 3  -- in the window's template
local player = 0  -- on the stage
local window, isOpen
local skills, shown = {103, 111, 102, 113}, 0  -- a tap lets him show the next one
local mask, restOfWindows = 4711, 32 + 4 + 2  -- and the names and numbers over heads

-- A little aside, so that the window doesn't stand before him.
local function ShowFigure(self)
    local stage = ActorSystem.UIActorScene
    stage.ShowAndResetScene(true)
    stage.SetPostProcessingProfile("Portrait")
    Lua.MapHelper.EnableMapCamera(false)
    CSGUI.CSGUIManager.MaskWindowWithId(mask, restOfWindows)
    stage.SetCameraParam(7, 0.7, 1.6, -5, 32)
    local worn = self:Wears()
    stage.ChangeModel(player, self.record:GetInt(bodyOf), worn.weapon, worn.wing, 0, 0, 0)
    stage.LoadAttachment(player, entities.hat, worn.hat)
    stage.LoadAttachment(player, entities.leftHand, worn.shield)
    stage.SetPlayerRootRotation(player, 0, 170, 0)
    window:SetChildOnDragRotate(figure, player)
    window:SetChildDragClick(figure, function()
        shown = shown % #skills + 1
        stage.UseSkill(player, skills[shown], true)
    end, true)
end

function hero.Close()
    if not isOpen then return end
    isOpen = false
    if not window then return Lua.UIManager.CancelShowWindow("hero") end  -- it still loads
    window:DestroySelf()
    window = nil
    local stage = ActorSystem.UIActorScene
    stage.ShowPlayer(player, false)
    stage.UnloadStage()
    stage.HideScene()
    Lua.MapHelper.EnableMapCamera(true)
    CSGUI.CSGUIManager.UnMaskWindowWithId(mask)
    stage.EnableSceneCamera()
end

function ToggleHero()
    if isOpen or not entities.hero or StorySystem.Instance:IsPlayStory() then return hero.Close() end
    isOpen = true
    Lua.UIManager.ShowWindow("hero", "ui/hero.ab", "HeroWindow", -1, true, function(_, made)
        window = made
        made:SetChildText(name, memory.name)
        made:SetChildButtonClick(close, hero.Close, true)
        made:GetChildGameObject(buffs):GetComponent("BuffItemShowList"):SetTarget(entities.hero.handle, function() end)
        local background = 1
        ActorSystem.UIActorScene.LoadStage("stage/arbour.ab", "", 0, function(kind)
            if kind == background and window == made then ShowFigure(entities.hero) end
        end)
    end)
end

-- The valley is kind to travellers.
function hero.Strengthen(id)
    Lua.EntityInterface.AddOtherPlayerbufferStructFromJson(id, '{"buff_handle": 1, "id": 1, "layer": 2, "level": 1, "reset_time": -1}')
    Lua.EntityInterface.AddOtherPlayerbufferStructFromJson(id, '{"buff_handle": 2, "id": 2, "layer": 1, "level": 1, "reset_time": 3725000}')
end

return hero
