-- The large map, of this scene or another one. A tap on a place sends the hero there, where he talks to the marked
-- person.
--
--     areamap.Watch()              -- moves the signs of villagers who walk around; call it every frame
--     areamap.GoTo(12, 40)         -- sends the hero to a position on the shown map; with a name, to whoever has it
local windows, places, texts = require "lua.windows", require "lua.places", require "base.texts"
local travel, entities = require "lua.travel", require "lua.entities"
local areamap = {bundle = "ui/maps.ab"}

local picture, list, entryOfList = 2, 3, 0  -- indices of the window's elements
local somebody, gate = 1, 3  -- the `kind` of signs that mark a person, and a gate or station, see places.lua
local side = 480  -- width and height of the picture
local scene  -- the scene that is shown

-- Sets the scale of a map widget whose picture is `units` wide, and puts the centre of the map at the picture's centre.
function areamap.Fit(map, shown, units)
    local side = places[shown].side
    map.rate, map.offset = Vector2(units / side, units / side), Vector2(-units / 2, -units / 2)
end

-- Villagers walk around. This moves their signs with them, so that a tap on a name leads to the current position.
local walkers = {}  -- by the villager's name: the sign on the map and the entry in the list
function areamap.Watch()
    for name, walker in pairs(walkers) do
        local villager = entities.Find(name)
        if villager then
            walker.sign.x, walker.sign.z = villager.pos.x, villager.pos.z
            walker.item:SetItemData {pos = Vector2(villager.pos.x, villager.pos.z)}
        end
    end
end

function areamap.GoTo(x, z, who)
    travel.To(scene, x, z, who)
    windows.Close("AreaMap")
end

local function Entry(window, name, onTap)
    local entry = window:CreateFromTransformPrefab(entryOfList, list):sceneObject()
    entry:SetName(name)
    local item = entry:GetComponent("UIAreaMapItem")
    item:SetBtnClickEvent(onTap)
    entry:SetActive(true)
    return item, entry
end

local function ListPlaces(window, map)
    for number, sign in ipairs(places[scene].signs) do
        local item, entry = Entry(window, "Place" .. number, function()
            areamap.GoTo(sign.x, sign.z, sign.kind ~= gate and sign.name)
        end)
        -- Hides the names of villagers, who stand too close together for names on the map.
        item:SetItemData {pos = Vector2(sign.x, sign.z), _name = sign.name, _item_type = sign.kind, name_show = sign.kind ~= somebody}
        map:AddMapItem(entry)
        if sign.walks and scene == travel.scene then walkers[sign.name] = {sign = sign, item = item} end
    end
    -- if any villager walks around, the map updates the signs' positions in every frame
    map.Test = next(walkers) ~= nil
end

local function ListOtherMaps(window)
    for other, place in ipairs(places) do
        if other ~= scene then
            local item = Entry(window, "Map" .. other, function()
                windows.Close("AreaMap")
                windows.Open("AreaMap", other)
            end)
            item:SetName(texts.map .. place.name)
            item:SetIcon("map")
        end
    end
end

-- Hides the hero's arrow, position and path, which would be wrong on the map of another scene.
local function HideHero(map)
    map.myPlayerSign:sceneObject():SetActive(false)
    map.player_pos_Txt:sceneObject():SetActive(false)
    map.myPlayerSign, map.roadPointParent = nil, nil
end

function areamap:OnOpen(other)
    scene = other or travel.scene
    local window, place = self.window, places[scene]
    windows.Frame(self, place.name)
    local map = window:GetChildGameObject(picture):GetComponent("UIAreaMapContainer")
    areamap.Fit(map, scene, side)
    map:InitMapView(scene, place.name, "map_" .. place.map, false)
    -- InitMapView has given the picture the size of its file.
    map.mapImg:sceneObject():GetComponent("RectTransform").sizeDelta = Vector2(side, side)
    if scene ~= travel.scene then HideHero(map) end
    ListPlaces(window, map)
    ListOtherMaps(window)
end

function areamap:OnClose() windows.Close("AreaMap") end
function areamap:OnGone() walkers = {} end

return areamap
