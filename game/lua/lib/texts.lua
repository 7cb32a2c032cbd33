-- What the game says, in the player's language. The originals are English; their translations lie in game/texts.

local Assets = require("lib.assets")
local Client = require("lib.client")
local Language = Engine.SystemLanguage
local Preferences = Engine.Preferences

local Chosen = "language"

local Texts = {}

-- Text components and what they show with its values, to say it again in another language.
local shown = {}

local function refresh()
  for component, text in pairs(shown) do
    if is_null(component) then
      shown[component] = nil
    else
      component.text = I18N.GetString(unpack(text))
    end
  end
end

-- Takes the language that was chosen last, else that of the device.
function Texts.Start()
  I18N.Catalog = Assets.Load("texts", "texts/languages.asset", Engine.EngineObject)
  local isKnown = false
  local handle = I18N.ListenLanguageChanged(function()
    isKnown = true
    refresh()
  end)
  Client.OnStop(function() I18N.UnlistenLanguageChanged(handle) end)
  local device = Engine.Application.SystemLanguage
  local isChinese = device == Language.Chinese or device == Language.ChineseSimplified or device == Language.ChineseTraditional
  I18N.Language = Preferences.GetInt(Chosen, isChinese and Language.ChineseSimplified or Language.English)
  while not isKnown do
    Wait.Frame()
  end
end

function Texts.Switch()
  I18N.Language = I18N.Language == Language.English and Language.ChineseSimplified or Language.English
  Preferences.SetInt(Chosen, I18N.Language)
end

-- Shows a text on a component, and its translation whenever the language changes. Values replace {0}, {1} and so on.
function Texts.Show(component, text, ...)
  shown[component] = { text, ... }
  component.text = I18N.GetString(text, ...)
end

return Texts
