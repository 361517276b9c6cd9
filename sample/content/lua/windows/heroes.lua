-- The choice of a hero: three character previews by the water, which the player can turn.
--
--     heroes.onChosen = function(number) ... end          -- from 1
local memory, windows, texts = require "lua.memory", require "lua.windows", require("base.texts").heroes
local glass = require "lua.glass"
local heroes = {}

-- Models and weapons as in sample/content/people.json, and the skill that each hero shows when he is selected.
local looks = {{body = 11, weapon = 1, skill = 111}, {body = 12, weapon = 4, skill = 102}, {body = 13, weapon = 3, skill = 113}}
local noWing, apart, middle = 0, 1.75, (#looks + 1) / 2
-- Indices of the window's elements. From `cards` on, there are four for each hero: card, background, name, story.
local dusk, title, enter, enterText, cards = 0, 1, 2, 3, 4
local chosen, plain = Color.New(0.62, 0.42, 0.2, 0.95), Color.New(0.13, 0.12, 0.19, 0.8)

function heroes:OnOpen()
    local window = self.window
    window:SetChildText(title, texts.title)
    window:SetChildText(enterText, texts.enter)
    window:SetChildClick(enter, "OnEnter", true)
    for i = 1, #looks do
        local card = cards + 4 * (i - 1)
        window:SetChildText(card + 2, texts[i].name)
        window:SetChildText(card + 3, texts[i].story)
    end
    self:Mark(memory.hero or 1)
    windows.Close("Login")
    windows.IgnoreTaps(1)  -- see OnReturn
    windows.FillScreen(true)  -- another player may have left the game's buttons there
    ActorSystem.UIActorScene.LoadStage("stage/shore.ab", "", 0, function(kind)
        local background = 1
        if kind == background and heroes.isOpen then heroes:ShowFigures() end
    end)
end

function heroes:ShowFigures()
    local stage, window = ActorSystem.UIActorScene, self.window
    stage.ClearPlayers()  -- the portrait keeps its figure, which may wear a crown
    stage.ShowAndResetScene(true)
    stage.SetCameraParam(6, 0, 1.75, -6.8, glass.Widen(34))  -- each hero stands above his card
    for i, look in ipairs(looks) do
        local figure, card = i - 1, cards + 4 * (i - 1)
        stage.ChangeModel(figure, look.body, look.weapon, noWing, 0, 0, 0)
        stage.DefineUIActorPlayerPosition(figure, Vector3.New((i - middle) * apart, 0.07, 0))
        stage.SetPlayerRootRotation(figure, 0, 180 + (i - middle) * 12, 0)  -- faces the camera
        window:SetChildOnDragRotate(card, figure)
        window:SetChildDragClick(card, function()
            -- the second tap of a double tap on the login window's button isn't meant for a hero
            if not sample.Glass.isTappedAgain() then heroes:Choose(i) end
        end, true)
    end
    StartCoroutine(function()
        WaitForSeconds(0.1)  -- until the water has been rendered once
        if heroes.window == window then window:SetChildActive(dusk, false) end
    end)
end

function heroes:Mark(number)
    memory.hero = number
    for i = 1, #looks do self.window:SetChildIconColor(cards + 4 * (i - 1) + 1, i == number and chosen or plain) end
end

function heroes:Choose(number)
    self:Mark(number)
    memory.Save()
    ActorSystem.UIActorScene.UseSkill(number - 1, looks[number].skill, true)
end

-- Shows why entering the game takes a while. Without a text, shows the title again.
function heroes.Say(text)
    if heroes.window then heroes.window:SetChildText(title, text or texts.title) end
end

function heroes:OnEnter() heroes.onChosen(memory.hero) end
-- Called by the Return key. Players who press it twice after their name haven't chosen a hero yet.
function heroes:OnReturn()
    if not windows.IgnoresTaps() then self:OnEnter() end
end

-- Removes the heroes from the stage, so that the next window can use it.
function heroes:OnGone()
    local stage = ActorSystem.UIActorScene
    for i = 1, #looks do stage.DestoryPlayers {i - 1} end
    stage.UnloadStage()
    stage.HideScene()
    windows.FillScreen(false)
    stage.EnableSceneCamera()
end

return heroes
