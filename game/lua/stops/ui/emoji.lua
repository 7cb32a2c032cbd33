-- The emoji of stops/ui/emoji.png, in rows from its upper left.

local Emoji = { Keys = { "smile", "laugh", "wink", "cool", "wow", "sad", "angry", "heart", "lantern", "tea", "peach", "sword" } }

local Columns, Rows = 4, 3
local NormalFlag = 1

-- The cell of the emoji with this number, in UV space.
function Emoji.Cell(number)
  local column, row = (number - 1) % Columns, math.floor((number - 1) / Columns)
  return Engine.Rect.New(column / Columns, 1 - (row + 1) / Rows, 1 / Columns, 1 / Rows)
end

-- Makes every emoji text show [smile] and the others as images.
function Emoji.Register()
  local lines = { "label\tkey\tcells\tx\ty\twidth\theight\tflags" }
  for number, key in ipairs(Emoji.Keys) do
    local cell = Emoji.Cell(number)
    lines[number + 1] = table.concat({ number, key, 1, cell.X, cell.Y, cell.Width, cell.Height, NormalFlag }, "\t")
  end
  EmojiTextSpace.EmojiText.BuildEmojiLookUp(table.concat(lines, "\n"))
end

return Emoji
