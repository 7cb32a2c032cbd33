-- A bag of 200 cells, of which only the visible ones exist.

local Items = require("stops.ui.items")
local View = require("stops.ui.view")
local UI = Engine.UI

local Bag = { Title = "Bag", Icon = "pouch", Sprites = {} }

for i, item in ipairs(Items) do
  Bag.Sprites[i] = "icons/" .. item.icon
end

-- The dearest items first, and the empty cells last.
local function comesBefore(a, b)
  local priceA, priceB = a.count > 0 and a.item.price or 0, b.count > 0 and b.item.price or 0
  return priceA > priceB or (priceA == priceB and a.count > b.count)
end

local function countFilled(cells)
  local filled = 0
  for _, cell in ipairs(cells) do
    filled = filled + (cell.count > 0 and 1 or 0)
  end
  return filled
end

function Bag.Fill(visit, sheet)
  local view, player = View.New(visit, sheet), visit.Player
  local grid, source = view:Find("Grid", Brennik.ListView), view:Find("Grid", PageViewSimpleDelegate)
  local chosen = player.Cells[1]

  local function show()
    local item = chosen.item
    view:SetSprite("icon", "icons/" .. item.icon)
    view:Set({
      name = I18N.GetString(item.name), about = I18N.GetString(item.about), count = chosen.count, price = item.price,
      canUse = item.heals ~= nil and player.Health < player.MaxHealth, filled = countFilled(player.Cells), cells = #player.Cells,
    })
    view:Find("Glow", UI.Image).Color = item.color
    grid:Reload()
  end

  source.NumberOfCellsDel = function() return #player.Cells end
  source.CellRefreshDel = function(index, object)
    local cell, cellView = player.Cells[index + 1], View.New(visit, object)
    cellView:SetSprite("icon", "icons/" .. cell.item.icon)
    cellView:Set({ count = cell.count, isChosen = cell == chosen })
    cellView:Find("Rarity", UI.Image).Color = cell.item.color
    cellView:On("Choose", function()
      chosen = cell
      show()
    end)
  end
  -- The pool outlives the visit, and must not keep its functions.
  source.CellRecycleDel = function(_, object) object:GetComponent(UIEventTable):ClearAllEvents() end
  player:Follow(show)
  grid:JumpToIndex(0)

  view:On("Sort", function()
    table.sort(player.Cells, comesBefore)
    grid:JumpToIndex(0, 0, 4)
    show()
  end)
  view:On("Use", function()
    chosen.count = chosen.count - 1
    player:AddHealth(chosen.item.heals)
  end)
  view:Find("Till", UIDrag):ListenDropCallback(function()
    chosen.count = chosen.count - 1
    player:AddCoins(chosen.item.price)
  end)
end

function Bag.Play(visit, sheet)
  local view, player = View.New(visit, sheet), visit.Player
  local health, coins = player.Health, player.Coins
  view:Click("Use")
  local drag = Engine.EventSystems.PointerEventData.New()
  drag.DraggedObject = view:Find("Icon").GameObject
  view:Find("Till", UIDrag):OnDrop(drag)
  assert(player.Health > health and player.Coins > coins)

  view:Find("Grid", Brennik.ListView):JumpToIndex(#player.Cells - 1, 0, 4)
  Wait.Seconds(0.4)
  assert(view:Find("Grid", UI.ScrollRect).Content.ChildCount < 50)
  view:Click("Sort")
  Wait.Seconds(0.4)
end

return Bag
