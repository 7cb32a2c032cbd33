-- Mesh effects; each text names its own.

local Texts = require("lib.texts")
local Widgets = require("ui.widgets")

local Effects = { "Gradient", "Skew", "Curve", "Depth", "Bevel", "Outline", "Spacing", "Flip" }

local Lettering = { Title = "Lettering", Icon = "brush" }

function Lettering.Fill(visit, sheet)
  Texts.Show(Widgets.Part(sheet, "Title", Engine.UI.Text), "Mesh effects and shapes")
  for _, name in ipairs(Effects) do
    Texts.Show(Widgets.Part(sheet, name, Engine.UI.Text), name)
  end
  visit.Panel:Note("Each word is a plain text with one effect beside it.")
end

return Lettering
