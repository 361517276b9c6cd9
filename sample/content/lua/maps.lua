-- Maps on the screen: a small one in the corner, and the large one of the scene, which the key M opens. A tap on either
-- sends the hero there.
--
--     maps.Enter(1, function(scene, x, z) ... end)       -- on every arrival; how he travels
--     maps.onPlace = function(event) ... end
local places = require "lua.places"
local maps = {}

local mini, area  -- {window, map}
local here, travel

-- The world's middle is the picture's.
local function Fit(map, scene, units)
    local side = places[scene].side
    map.rate, map.offset = Vector2(units / side, units / side), Vector2(-units / 2, -units / 2)
end

local function Open(name, asset, layer, filled)
    Lua.UIManager.ShowWindow(name, "ui/maps.ab", asset, layer, true, function(_, window)
        if window then filled(window) end
    end)
end

-- ---- the small one

local person, monster, gateway = 1, 2, 3

local function ShowMini()
    if mini then mini:DestroySelf() end
    Open("minimap", "MiniMap", -1, function(window)
        mini = window
        local map = window:GetChildGameObject(0):GetComponent("UIMiniMapContainer")
        Fit(map, here, 230)
        map:SetMapData {mapId = here, mapName = places[here].name, map_image_name = "map_" .. places[here].map}
        window:SetChildText(1, places[here].name)
        for _, sign in ipairs(places[here].signs) do
            map:SetSignData {icon_type = sign.kind, icon_pos = Vector2(sign.x, sign.z)}
        end
    end)
end

-- ---- the large one

local function List(window, map, sign, number)
    local entry = window:CreateFromTransformPrefab(0, 2):sceneObject()
    entry:SetName("Place" .. number)
    local item = entry:GetComponent("UIAreaMapItem")
    item:SetItemData {pos = Vector2(sign.x, sign.z), _name = sign.name, _item_type = sign.kind, name_show = true}
    item:SetBtnClickEvent(function() travel(here, sign.x, sign.z) end)
    map:AddMapItem(entry)
    entry:SetActive(true)
end

function maps.Close()
    if area then area:DestroySelf() end
    area = nil
end

function ToggleMap()
    if area or not here then return maps.Close() end
    Open("areamap", "AreaMap", -1, function(window)
        area = window
        window:SetChildButtonClick(1, ToggleMap, true)
        local map = window:GetChildGameObject(0):GetComponent("UIAreaMapContainer")
        Fit(map, here, 512)  -- the picture's own size
        map:InitMapView(here, places[here].name, "map_" .. places[here].map, false)
        for number, sign in ipairs(places[here].signs) do List(window, map, sign, number) end
    end)
end

-- ---- taps

MapInput = {}
function MapInput.onClickAreaMap(place) travel(here, place.x, place.y) end
-- The hero comes to a place that the map's builder marked.
function MapInput.onAreaEvent(type, event)
    local enters = 1
    if type == enters then maps.onPlace(event) end
end

function maps.Enter(scene, travelTo)
    if not here then Framework.PlayerInput.SetTable("MapInput") end
    here, travel = scene, travelTo
    maps.Close()
    ShowMini()
end

return maps
