-- What the game can ask of the device that it runs on.

local Texts = require("lib.texts")
local Widgets = require("ui.widgets")
local Window = require("ui.window")
local UI = Engine.UI

local Verse = "床前明月光，疑是地上霜。"
local Patience = 3 -- seconds until the notification
local Width = 304 -- of the chosen picture in the window

local function newImage(parent)
  local object = Engine.GameObject.New("Picture", Engine.RectTransform)
  object.Transform:SetParent(parent, false)
  object:AddComponent(UI.LayoutElement)
  local image = object:AddComponent(UI.RawImage)
  image.Texture = Engine.Texture2D.New(1, 1)
  return image
end

return Window.New("Device", function(window)
  local answer = Widgets.Note(window)
  local function say(...)
    Texts.Show(answer, ...)
  end
  say("Device {0}, version {1}", DeviceTool.GetDeviceID():sub(1, 8), DeviceTool.GetVersion())

  Widgets.Button(window, "Ask me something", function()
    DialogManager.ShowConfirm(
      I18N.GetString("Lantern Court"), I18N.GetString("What would you like to drink?"),
      I18N.GetString("Tea"), function() say("Tea it is.") end,
      I18N.GetString("Plum wine"), function() say("Plum wine it is.") end)
  end)
  local row = Widgets.New("row", window)
  Widgets.Button(row, "Copy a verse", function()
    ClipboardTool.CopyTextToClipboard(Verse)
    say("Copied. Paste it anywhere.")
  end)
  Widgets.Button(row, "Read it back", function()
    say("Clipboard: {0}", ClipboardTool.GetTextClipboard())
  end)
  Widgets.Button(window, "Notify me in a moment", function()
    LocalNotification.SendNotification(1, (os.time() + Patience) * 1000, I18N.GetString("Lantern Court"), I18N.GetString("The lanterns are lit."))
    say("In {0} seconds …", Patience)
  end)
  local image
  Widgets.Button(window, "Choose a picture", function()
    ImagePicker.PickFromPhoto(1024, Width, function(path, small)
      if not path then
        say("No picture was chosen.")
        return
      end
      image = image or newImage(window)
      image.Texture:LoadImage(Std.IO.File.ReadAllBytes(small))
      image:GetComponent(UI.LayoutElement).PreferredHeight = Width * image.Texture.Height / image.Texture.Width
      say("This is your picture.")
    end)
  end)
  Widgets.Note(window, "F10 gives the screen a notch, and takes it off again.")
end)
