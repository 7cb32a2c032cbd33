-- A bag of 200 cells, of which only the visible ones exist.

local Texts = require("lib.texts")
local Widgets = require("ui.widgets")
local part = Widgets.Part

local CellCount = 200
local Tints = { Color.New(1, 0.9, 0.77), Color.New(0.42, 1, 0.7), Color.New(1, 0.42, 0.4), Color.New(0.78, 0.6, 1), Color.New(1, 0.75, 0.3) }

local Bag = { Title = "Bag", Icon = "pouch" }

function Bag.Fill(visit, sheet)
  Texts.Show(part(sheet, "Title", Engine.UI.Text), "A bag of 200 lanterns")
  local source, grid = part(sheet, "Grid", PageViewSimpleDelegate), part(sheet, "Grid", Brennik.ListView)
  source.NumberOfCellsDel = function() return CellCount end
  source.CellRefreshDel = function(index, cell)
    part(cell.Transform, "Icon", Engine.UI.Image).Color = Tints[index % #Tints + 1]
    part(cell.Transform, "Count", Engine.UI.Text).text = tostring(index + 1)
  end
  grid:Reload(function() grid:JumpToIndex(0) end)

  visit.Panel:Buttons({ "Last cell", function() grid:JumpToIndex(CellCount - 1) end }, { "First cell", function() grid:JumpToIndex(0) end })
end

return Bag
