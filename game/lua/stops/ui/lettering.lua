-- A tile for each mesh and material effect. The tiles with a text show the variable "word", which the player can change.

local View = require("stops.ui.view")
local Widgets = require("ui.widgets")

local DefaultWord, FullGrey = "Radiant", 255

local Lettering = { Title = "Styles", Icon = "brush" }

function Lettering.Fill(visit, sheet)
  local view = View.New(visit, sheet)
  local field = view:Find("Field", Engine.UI.InputField)
  local function showWord()
    view:Set({ word = field.text ~= "" and field.text or I18N.GetString(DefaultWord) })
  end
  visit.Player:Follow(showWord)  -- also after a change of language
  view:On("Typed", showWord)

  local controls, gradient = view:Find("Controls"), view:Find("Gradient", UIGradient)
  Widgets.Switch(controls, "Sideways gradient", false, function(on)
    gradient.GradientDirection = on and UIGradient.GradientDirectionEnum.Horizontal or UIGradient.GradientDirectionEnum.Vertical
  end)
  Widgets.Slider(controls, "Grey", 0, FullGrey, FullGrey, function(level) view:Find("Grey", UIGrayscale).GrayScale = math.floor(level) end)
end

function Lettering.Play(visit, sheet)
  local view = View.New(visit, sheet)
  for _, word in ipairs({ "灯 a", " ", "" }) do
    view:Find("Field", Engine.UI.InputField).text = word
    Wait.Frame()
    assert(view:Find("Gradient", Engine.UI.Text).text == (word ~= "" and word or I18N.GetString(DefaultWord)))
  end
  sheet:GetComponentInChildren(Engine.UI.Toggle).IsOn = true
  sheet:GetComponentInChildren(Engine.UI.Slider).Value = FullGrey / 2
  Wait.Frame()
end

return Lettering
