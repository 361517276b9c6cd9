-- Maps on the screen: a small one in the corner, and a large one, which the key M opens. It shows the other scenes, too.
-- A tap on either sends the hero there.
--
--     maps.Enter(1, function(scene, x, z) ... end)       -- on every arrival; how he travels
--     maps.onPlace = function(event) ... end
local places, texts, glass = require "lua.places", require "base.texts", require "lua.glass"
local maps = {}

local mini, area  -- windows
local here, travel
local shown  -- the large one's scene, also while it loads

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
    mini = nil
    Lua.UIManager.CancelShowWindow("minimap")  -- two maps may come before it has loaded
    Open("minimap", "MiniMap", -1, function(window)
        mini = window
        window:transform():SetSiblingIndex(0)  -- below windows that were opened before it came
        glass.Fit(window, glass.right)
        local map = window:GetChildGameObject(0):GetComponent("UIMiniMapContainer")
        Fit(map, here, 230)
        map:SetMapData {mapId = here, mapName = places[here].name, map_image_name = "map_" .. places[here].map}
        window:SetChildText(1, places[here].name)
        for _, sign in ipairs(places[here].signs) do
            if not sign.walks then map:SetSignData {icon_type = sign.kind, icon_pos = Vector2(sign.x, sign.z)} end
        end
    end)
end

-- ---- the large one

local gateSign = "map_gate"

-- Villagers go about their day: their signs go with them, and a tap on their names leads to where they are.
local layout, text, name, everybody = 4, 14, -2, 0x7fffffff
Lua.EntityInterface.SetEntityResultAttr(layout, {text, name})
local walkers = {}  -- their signs and entries on the large map
local function Follow()
    for _, each in ipairs(Lua.EntityInterface.CollideEntity(layout, everybody, true, true, true, 0, 0)) do
        local walker = walkers[each[name]]
        if walker then
            walker.sign.x, walker.sign.z = each.pos.x, each.pos.z
            walker.item:SetItemData {pos = Vector2(each.pos.x, each.pos.z)}
        end
    end
end

local function Entry(window, name, onTap)
    local entry = window:CreateFromTransformPrefab(0, 2):sceneObject()
    entry:SetName(name)
    local item = entry:GetComponent("UIAreaMapItem")
    item:SetBtnClickEvent(onTap)
    entry:SetActive(true)
    return item, entry
end

local function ListPlaces(window, map, scene)
    for number, sign in ipairs(places[scene].signs) do
        local item, entry = Entry(window, "Place" .. number, function() travel(scene, sign.x, sign.z) end)
        -- Villagers stand too close for names on the picture.
        item:SetItemData {pos = Vector2(sign.x, sign.z), _name = sign.name, _item_type = sign.kind, name_show = sign.kind ~= 1}
        map:AddMapItem(entry)
        if sign.walks and scene == here then walkers[sign.name] = {sign = sign, item = item} end
    end
    map.Test = next(walkers) ~= nil  -- it looks again where they are
end

local Look
local function ListOtherMaps(window, scene)
    for other, place in ipairs(places) do
        if other ~= scene then
            local item = Entry(window, "Map" .. other, function() Look(other) end)
            item:SetName(texts.map .. place.name)
            item:SetIcon(gateSign)
        end
    end
end

-- He isn't there: his arrow, his place and his way would tell lies.
local function HideHero(map)
    map.myPlayerSign:sceneObject():SetActive(false)
    map.player_pos_Txt:sceneObject():SetActive(false)
    map.myPlayerSign, map.roadPointParent = nil, nil
end

function maps.Close()
    Lua.UIManager.CancelShowWindow("areamap")  -- it may still load
    if area then area:DestroySelf() end
    area, shown, walkers = nil, nil, {}
end
-- Every frame.
function maps.Watch()
    if next(walkers) then Follow() end
end

function Look(scene)
    maps.Close()
    shown = scene
    Open("areamap", "AreaMap", -1, function(window)
        area = window
        window:SetChildButtonClick(1, ToggleMap, true)
        local map = window:GetChildGameObject(0):GetComponent("UIAreaMapContainer")
        Fit(map, scene, 480)  -- the picture's own size
        map:InitMapView(scene, places[scene].name, "map_" .. places[scene].map, false)
        if scene ~= here then HideHero(map) end
        ListPlaces(window, map, scene)
        ListOtherMaps(window, scene)
    end)
end

function ToggleMap()
    if shown or not here then return maps.Close() end
    Look(here)
end

-- ---- taps

-- The large map raises its event first, the small one has none.
local tapped
local function OnLargeMap() tapped = shown end

MapInput = {}
function MapInput.onClickAreaMap(place)
    travel(tapped or here, place.x, place.y)
    tapped = nil
end
local walks, nothing = 0, -1  -- what follows
function MapInput.onTouchDownDelegate() return sample.Glass.isSwiped() and nothing or walks end
-- A finger is lifted from somebody, who has a handle, or from the ground.
function MapInput.onTouchUpDelegate(_, _, handle)
    if sample.Glass.isSwiped() then return nothing end
    if handle then maps.onTap(handle) end
    return walks
end
-- The hero comes to a place that the map's builder marked.
function MapInput.onAreaEvent(type, event)
    local enters = 1
    if type == enters then maps.onPlace(event) end
end

function maps.Enter(scene, travelTo)
    if not here then
        Framework.PlayerInput.SetTable("MapInput")
        Lua.MessageInterface.AddEventListener(GlobalEventType.EVT_ON_CLICK_AREAMAP, OnLargeMap)
    end
    here, travel = scene, travelTo
    maps.Close()
    ShowMini()
end

return maps
