-- The state that all screens show. Whoever changes it calls Changed, and each screen then writes its variables again.

local Maths = require("lib.maths")
local Items = require("stops.ui.items")

local Player = { MaxHealth = 1200, Level = 27, CellCount = 200 }
Player.__index = Player

local FilledCells = 176

-- A mixed bag, the same at every visit.
local function packBag()
  local cells, seed = {}, 7
  for i = 1, Player.CellCount do
    seed = seed * 16807 % 2147483647
    local item = Items[seed % #Items + 1]
    cells[i] = { item = item, count = i <= FilledCells and seed % 997 % item.stack + 1 or 0 }
  end
  return cells
end

function Player.New(visit)
  local player = setmetatable({
    Health = 900, Coins = 2480, Cells = packBag(),
    ShowsPlates = true, ShowsJoystick = true, AlwaysRuns = false, IsPageOpen = false,
    followers = {},
  }, Player)
  -- Translated strings are variables like any other.
  local listener = I18N.ListenLanguageChanged(function() player:Changed() end)
  visit:OnLeave(function() I18N.UnlistenLanguageChanged(listener) end)
  return player
end

-- Calls a function now and after each change.
function Player:Follow(f)
  self.followers[#self.followers + 1] = f
  f()
end

function Player:Changed()
  for _, follower in ipairs(self.followers) do
    follower()
  end
end

function Player:Name()
  return self.ChosenName or I18N.GetString("Ling Yu")
end

function Player:AddHealth(points)
  self.Health = Maths.Clamp(self.Health + points, 0, Player.MaxHealth)
  self:Changed()
end

function Player:AddCoins(coins)
  self.Coins = self.Coins + coins
  self:Changed()
end

-- The first cell with room for an item, or nil if the bag is full.
function Player:CellFor(item)
  for _, cell in ipairs(self.Cells) do
    if cell.count == 0 or (cell.item == item and cell.count < item.stack) then
      return cell
    end
  end
end

-- Puts an item into the bag, or its price into the purse if the bag is full.
function Player:Receive(item)
  local cell = self:CellFor(item)
  if not cell then
    return self:AddCoins(item.price)
  end
  cell.item, cell.count = item, cell.count + 1
  self:Changed()
end

return Player
