-- Three heroes by the water, to be turned by a finger; one of them enters the valley.
--
--     heroes.onChosen = function(number) ... end          -- from 1
local memory, windows, texts = require "lua.memory", require "lua.windows", require("base.texts").heroes
local glass = require "lua.glass"
local heroes = {}

-- As sample/content/people.json has them, and what each shows when he is chosen.
local looks = {{body = 11, weapon = 1, skill = 111}, {body = 12, weapon = 4, skill = 102}, {body = 13, weapon = 3, skill = 113}}
local noWing, apart = 0, 1.75
local dusk, title, enter, enterText, cards = 0, 1, 2, 3, 4  -- from there on four for each hero: his card, its back, name, story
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
    ActorSystem.UIActorScene.LoadStage("stage/shore.ab", "", 0, function(kind)
        local background = 1
        if kind == background and heroes.isOpen then heroes:ShowFigures() end
    end)
end

function heroes:ShowFigures()
    local stage, window = ActorSystem.UIActorScene, self.window
    stage.ShowAndResetScene(true)
    stage.SetCameraParam(6, 0, 1.75, -6.8, glass.Widen(34))  -- each above his card
    for i, look in ipairs(looks) do
        local figure, card = i - 1, cards + 4 * (i - 1)
        stage.ChangeModel(figure, look.body, look.weapon, noWing, 0, 0, 0)
        stage.DefineUIActorPlayerPosition(figure, Vector3.New((i - 2) * apart, 0.07, 0))
        stage.SetPlayerRootRotation(figure, 0, 180 - (i - 2) * 12, 0)
        window:SetChildOnDragRotate(card, figure)
        window:SetChildDragClick(card, function() heroes:Choose(i) end, true)
    end
    StartCoroutine(function()
        WaitForSeconds(0.1)  -- by then the water has its first picture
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

-- Why it takes a while; nothing, once it goes on.
function heroes.Say(text)
    if heroes.window then heroes.window:SetChildText(title, text or texts.title) end
end

function heroes:OnEnter() heroes.onChosen(memory.hero) end

-- The stage is the next window's.
function heroes:OnGone()
    local stage = ActorSystem.UIActorScene
    stage.DestoryPlayers {0, 1, 2}
    stage.UnloadStage()
    stage.HideScene()
    stage.EnableSceneCamera()
end

return heroes
