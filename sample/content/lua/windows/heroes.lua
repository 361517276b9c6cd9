-- Three heroes, to be turned by a finger; one of them enters the valley.
--
--     heroes.onChosen = function(number) ... end          -- from 1
local memory, windows, texts = require "lua.memory", require "lua.windows", require("base.texts").heroes
local heroes = {}

-- As sample/content/people.json has them.
local looks = {{body = 11, weapon = 1}, {body = 12, weapon = 4}, {body = 13, weapon = 3}}
local size, anyLayer, noWing = 1.05, -1, 0
local title, enter, enterText, cards = 0, 1, 2, 3  -- from there on four for each hero: his card, figure, name, story
local chosen, plain = Color.New(0.98, 0.78, 0.4, 1), Color.New(0.5, 0.48, 0.6, 1)

function heroes:OnOpen()
    local window = self.window
    window:SetChildText(title, texts.title)
    window:SetChildText(enterText, texts.enter)
    window:SetChildClick(enter, "OnEnter", true)
    for i, look in ipairs(looks) do
        local card = cards + 4 * (i - 1)
        window:SetChildButtonClick(card, function() self:Choose(i) end, true)
        window:SetChildRawImageExModel(card + 1, look.body, look.weapon, noWing, size, 0, 0, anyLayer)
        window:SetChildText(card + 2, texts[i].name)
        window:SetChildText(card + 3, texts[i].story)
    end
    self:Choose(memory.hero or 1)
    windows.Close("Login")
end

function heroes:Choose(number)
    memory.hero = number
    for i = 1, #looks do self.window:SetChildIconColor(cards + 4 * (i - 1), i == number and chosen or plain) end
end

function heroes:OnEnter()
    memory.Save()
    heroes.onChosen(memory.hero)
end

return heroes
