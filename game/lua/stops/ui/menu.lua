-- The row of page buttons, and the window that shows one page at a time. A page is made when it is first opened.

local Assets = require("lib.assets")
local Pages = require("stops.ui.pages")
local Quality = require("lib.quality")
local Texts = require("lib.texts")
local View = require("stops.ui.view")
local Widgets = require("ui.widgets")
local Window = require("ui.window")
local UI = Engine.UI
local part = Widgets.Part

-- Behind an open page the world is only a backdrop, so a software renderer draws a quarter of its pixels.
local BackdropResolution = Engine.Rendering.GraphicsCapabilities.IsSoftwareRenderer and 50 or nil

-- How long the stop's opening waits for the icons, which load in the background.
local MostIconFrames = 60

local Menu = {}
Menu.__index = Menu

local function showAllIcons(tabs)
  for _, tab in pairs(tabs) do
    if not part(tab.Transform, "Icon", UI.Image).Enabled then
      return false
    end
  end
  return true
end

function Menu.New(visit, screen)
  local menu = setmetatable({ visit = visit, window = screen:Find("Window"), tabs = {}, sheets = {} }, Menu)
  Widgets.MoveWhenUpright(screen:Find("Tabs"), 0, -110)
  local tabPrefab = Assets.Load("stops/ui", "tab.prefab", Engine.GameObject)
  for _, name in ipairs(Pages) do
    local page, tab = require("stops.ui." .. name), tabPrefab:Instantiate(screen:Find("Tabs")).Transform
    Texts.Show(part(tab, "Label", UI.Text), page.Title)
    View.New(visit, tab):SetSprite("icon", "icons/" .. page.Icon)
    menu.tabs[name] = tab:GetComponent(UI.Toggle)
    menu.tabs[name]:AddValueChangedListener(function(isOn)
      visit:Run(menu.Open, menu, isOn and name or nil)
    end)
  end
  for _ = 1, MostIconFrames do
    if showAllIcons(menu.tabs) then
      break
    end
    Wait.Frame()
  end
  -- In the background, so that a page opens without a hitch and with all its icons.
  visit:Run(function()
    local keeper = Assets.Load("stops/ui", "sprite.prefab", Engine.GameObject)
    for _, name in ipairs(Pages) do
      Assets.Load("stops/ui", name .. ".prefab", Engine.GameObject)
      for _, sprite in ipairs(require("stops.ui." .. name).Sprites or {}) do
        View.New(visit, keeper:Instantiate(screen)):SetSprite("sprite", sprite)
      end
    end
  end)
  View.New(visit, screen):On("Close", function() menu:Open(nil) end)
  visit:Set(Window, "OnOpen", function() menu:Open(nil) end)
  visit:OnLeave(function() Quality.LimitResolution(nil) end)
  return menu
end

-- Shows a page, or with nil the main screen alone. Waits until the page is filled, and returns its sheet.
function Menu:Open(name)
  if name then
    Window.CloseAny()
  end
  self.visit.Player.IsPageOpen = name ~= nil
  self.visit.Player:Changed()
  Quality.LimitResolution(name and BackdropResolution)
  for other, tab in pairs(self.tabs) do
    tab:SetIsOnWithoutNotify(other == name)
  end
  self.window.GameObject:SetActive(name ~= nil)
  for other, sheet in pairs(self.sheets) do
    sheet.GameObject:SetActive(other == name)
  end
  if not name then
    return nil
  end

  local page = require("stops.ui." .. name)
  Texts.Show(part(self.window, "Title", UI.Text), page.Title)
  if not self.sheets[name] then
    self.sheets[name] = Assets.Now("stops/ui", name .. ".prefab"):Instantiate(self.window:Find("Sheets")).Transform
    page.Fill(self.visit, self.sheets[name])
  end
  return self.sheets[name]
end

return Menu
