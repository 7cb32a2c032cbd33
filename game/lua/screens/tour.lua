-- The menu of the tour's stops.

local Tour = require("tour")
local Widgets = require("ui.widgets")
local Window = require("ui.window")

local window
window = Window.New("Tour", function(parent)
  local buttons = {}
  local function highlight(visit)
    for name, button in pairs(buttons) do
      Widgets.Highlight(button, visit ~= nil and visit.Name == name)
    end
  end

  for _, name in ipairs(Tour.Names) do
    buttons[name] = Widgets.Button(parent, Tour.Stop(name).Title, function()
      window:Close()
      local visit = Tour.Current()
      if visit and visit.Name == name and not visit.HasLeft then
        visit.Panel:Show()
      else
        Tour.Visit(name)
      end
    end)
  end
  highlight(Tour.Current())
  Tour.OnArrival(highlight)
end)
return window
