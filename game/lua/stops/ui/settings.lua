-- Settings in an accordion. An event changes the game, and the variables then show what the game says.

local Quality = require("lib.quality")
local Texts = require("lib.texts")
local View = require("stops.ui.view")
local UI = Engine.UI

local English, Chinese = 0, 1

-- The switches by their events, with the player's fields that they set.
local Switches = { Plates = "ShowsPlates", Joystick = "ShowsJoystick", Run = "AlwaysRuns" }

local Settings = { Title = "Settings", Icon = "gear" }

local function language()
  return I18N.Language == Engine.SystemLanguage.English and English or Chinese
end

local function translateQualities(dropdown)
  for i, name in ipairs(Quality.Names) do
    dropdown.Options[i - 1].text = I18N.GetString(name)
  end
  dropdown:RefreshShownValue()
end

function Settings.Fill(visit, sheet)
  local view, player, camera = View.New(visit, sheet), visit.Player, Engine.Camera.Main
  local function show()
    translateQualities(view:Find("Quality", UI.Dropdown))
    view:Set({
      name = player:Name(), level = player.Level, language = language(), quality = Quality.Level(), fieldOfView = camera.FieldOfView,
      showsPlates = player.ShowsPlates, showsJoystick = player.ShowsJoystick, alwaysRuns = player.AlwaysRuns,
    })
  end
  player:Follow(show)
  visit:FollowQuality(show)

  view:On("Rename", function()
    -- The event carries the text from before it was trimmed to its limit.
    local name = view:Find("Name", UI.InputField).text:match("^%s*(.-)%s*$")
    player.ChosenName = name ~= "" and name or nil
    player:Changed()
  end)
  view:On("Language", function(chosen)
    if chosen ~= language() then
      Texts.Switch()
    end
  end)
  view:On("Quality", function(level)
    if level ~= Quality.Level() then
      Quality.Choose(level)
    end
  end)
  view:On("FieldOfView", function(degrees)
    camera.FieldOfView = degrees
    show()
  end)
  for event, field in pairs(Switches) do
    view:On(event, function(isOn)
      player[field] = isOn
      player:Changed()
    end)
  end
end

function Settings.Play(visit, sheet)
  local view, player = View.New(visit, sheet), visit.Player
  local name = view:Find("Name", UI.InputField)
  name.text = "Autumn Drizzle"
  assert(name.text == "Autumn Dri", "The field shows more than it keeps.")
  name.EndEdit:Invoke(name.text)
  assert(player:Name() == "Autumn Dri")
  view:Find("FieldOfView", UI.Slider).Value = 45
  assert(Engine.Camera.Main.FieldOfView == 45)

  view:Find("Controls", UI.Toggle).IsOn = true
  Wait.Seconds(0.3)
  for event, field in pairs(Switches) do
    local before = player[field]
    view:Find(event, UI.Toggle).IsOn = not before
    assert(player[field] ~= before)
  end

  local languages = view:Find("Language", UI.Dropdown)
  for _ = 1, 2 do
    languages:Show()
    Wait.Frame()
    languages.Value = Chinese - languages.Value
    languages:Hide()
    Wait.Seconds(0.2)
    assert(languages.Value == language())
  end
end

return Settings
