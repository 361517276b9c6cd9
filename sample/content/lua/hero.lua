-- The hero's own window, which the key C opens: his figure, to be turned by a finger, and what strengthens him.
--
--     hero.Strengthen(entities.hero.id)          -- once he is there
local texts, entities = require "base.texts", require "lua.entities"
local hero = {}

local body, weapon = 1, 1
local anyLayer = -1
local window

function hero.Close()
    if window then window:DestroySelf() end
    window = nil
end

function ToggleHero()
    local self = entities.hero
    if window or not self then return hero.Close() end
    Lua.UIManager.ShowWindow("hero", "ui/hero.ab", "HeroWindow", -1, true, function(_, made)
        if not made then return end
        window = made
        made:SetChildText(2, texts.traveller)
        made:SetChildButtonClick(1, hero.Close, true)
        made:SetChildRawImageExModel(0, body, weapon, 0, 1.05, 0, 0, anyLayer)
        made:GetChildGameObject(3):GetComponent("BuffItemShowList"):SetTarget(self.handle, function() end)
    end)
end

-- The valley is kind to travellers.
function hero.Strengthen(id)
    Lua.EntityInterface.AddOtherPlayerbufferStructFromJson(id, '{"buff_handle": 1, "id": 1, "layer": 2, "level": 1, "reset_time": 600000}')
    Lua.EntityInterface.AddOtherPlayerbufferStructFromJson(id, '{"buff_handle": 2, "id": 2, "layer": 1, "level": 1, "reset_time": 3725000}')
end

return hero
