-- The hero alone on a stage, as a character preview that the player can turn. A tap lets him show a skill; his buffs
-- are listed beside him.
--
--     portrait.Feed(entities.hero.id)          -- gives the hero his lasting buff; call it whenever he has appeared
local windows, entities, memory = require "lua.windows", require "lua.entities", require "lua.memory"
local portrait = {bundle = "ui/hero.ab"}

local bodyOf = 5  -- number of the attribute that contains the hero's body model
local figure, buffs = 2, 3  -- indices of the window's elements
local player = 0  -- number of the character on the stage
local skills, shown = {103, 111, 102, 113}, 0  -- each tap shows the next skill

-- Places the hero to the side, so that the window doesn't cover him.
function portrait:ShowFigure(hero)
    local stage = ActorSystem.UIActorScene
    stage.ShowAndResetScene(true)
    stage.SetPostProcessingProfile("Portrait")
    Lua.MapHelper.EnableMapCamera(false)
    windows.FillScreen(true)
    stage.SetCameraParam(7, 0.7, 1.6, -5, 32)
    local worn = hero:Wears()
    stage.ChangeModel(player, hero.record:GetInt(bodyOf), worn.weapon, worn.wing, 0, 0, 0)
    stage.LoadAttachment(player, entities.hat, worn.hat)
    stage.LoadAttachment(player, entities.leftHand, worn.shield)
    stage.SetPlayerRootRotation(player, 0, 170, 0)
    self.window:SetChildOnDragRotate(figure, player)
    self.window:SetChildDragClick(figure, function()
        shown = shown % #skills + 1
        stage.UseSkill(player, skills[shown], true)
    end, true)
end

function portrait:OnOpen()
    local window, hero = self.window, entities.hero
    if not hero then return self:OnClose() end  -- the connection was lost
    windows.Frame(self, memory.name)
    window:GetChildGameObject(buffs):GetComponent("BuffItemShowList"):SetTarget(hero.handle, function() end)
    local background = 1
    -- The stage keeps this function after the window's end, so it mustn't hold the hero, who is another one by then.
    ActorSystem.UIActorScene.LoadStage("stage/arbour.ab", "", 0, function(kind)
        if kind == background and self.window == window then self:ShowFigure(entities.hero) end
    end)
end

function portrait:OnClose() windows.Close("Portrait") end
function portrait:OnGone()
    local stage = ActorSystem.UIActorScene
    stage.ShowPlayer(player, false)
    stage.SetPostProcessingProfile("")
    stage.UnloadStage()
    stage.HideScene()
    Lua.MapHelper.EnableMapCamera(true)
    windows.FillScreen(false)
    stage.EnableSceneCamera()
end

-- Shows the hero's buff "Fresh bread", which never ends. The server lets every hero recover as it says.
function portrait.Feed(id)
    Lua.EntityInterface.AddOtherPlayerbufferStructFromJson(id, '{"buff_handle": 2, "id": 2, "layer": 1, "level": 1, "reset_time": -1}')
end

return portrait
