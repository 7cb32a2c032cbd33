-- The lantern festival, which doesn't come with the game: it is fetched from the server first.

local Assets = require("lib.assets")
local Servers = require("lib.servers")
local Texts = require("lib.texts")
local Festival = require("stops.court.festival")
local Widgets = require("ui.widgets")
local Window = require("ui.window")
local AssetManager = reflect("Brennik.AssetManager")

local Bundle = "festival"
local Megabyte = 1024 * 1024

-- A file of the server that is only fetched to see how fast that goes, and the bytes that may wait for the disk.
local TestFile, TestBuffer = "textures", 256 * 1024

-- Sends the test's file through the download buffers, whose figures the developer tools show. Returns the megabytes a second, or nil if
-- the file didn't arrive.
local function testConnection(server, sizes)
  DownloadBufferMgr.DestoryBuffer(TestBuffer)
  DownloadBufferMgr.CreateBuffer(TestBuffer)
  local path, size, hasArrived = Engine.Application.PersistentDataFolder .. "/speed-test", sizes:GetSize(TestFile), false
  local handler = DownloadHandlerBundle.New(path, size, function(succeeded) hasArrived = succeeded end, 0)
  handler:SetPriority(0) -- by default a file reaches the disk bit by bit, long after its download
  local start = Engine.Time.RealNow
  local request = Engine.Networking.HttpRequest.New(server.asset_url .. "/" .. TestFile, "GET", nil, handler):Send()
  Wait.For(request)
  local seconds = Engine.Time.RealNow - start
  handler:OnDestroy()
  request:Dispose()
  UtilHost.DeleteFile(path)
  return hasArrived and size / Megabyte / seconds or nil
end

return Window.New("Lantern festival", function(window)
  local note = Widgets.Note(window, "Looking for the server …")
  local setProgress, bar = Widgets.Progress(window)
  local button = Widgets.Button(window, "Fetch the festival")
  local test = Widgets.Button(window, "Test the connection")
  local verdict
  bar:SetActive(false)
  button.GameObject:SetActive(false)
  test.GameObject:SetActive(false)

  local function offer(text, click)
    Texts.Show(Widgets.Part(button.Transform, "Label", Engine.UI.Text), text)
    button:AddClickListener(click)
    button.GameObject:SetActive(true)
  end

  local function celebrate(isOn)
    if isOn then
      Texts.Show(note, "Paper lanterns rise into the evening, to music.")
      Festival.Begin()
      offer("End the festival", function() celebrate(false) end)
    else
      Texts.Show(note, "Paper lanterns and music are ready.")
      Festival.End()
      offer("Begin the festival", function() celebrate(true) end)
    end
  end

  local function fetch()
    button.GameObject:SetActive(false)
    bar:SetActive(true)
    local error = Assets.Download(Bundle, function(fraction, speed)
      setProgress(fraction)
      Texts.Show(note, "{0} % · {1} MB a second", math.floor(fraction * 100), ("%.2f"):format(speed / Megabyte))
    end)
    bar:SetActive(false)
    if error then
      print_warning(error)
      Texts.Show(note, "The festival didn't arrive. Try again?")
      button.GameObject:SetActive(true)
    else
      celebrate(true)
    end
  end

  local isHere = Assets.IsHere(Bundle)
  if isHere then
    celebrate(Festival.isOn)
  end
  Servers.Find(function(server)
    if not server then
      if not isHere then
        Texts.Show(note, "The server can't be reached. The court is open all the same.")
      end
      return
    end
    AssetManager.DownloadingURL = server.asset_url
    Wait.Run(function()
      local sizes = Wait.For(AssetManager.LoadFileInfo()).FileInfo
      if not isHere then
        Texts.Show(note, "It waits on the server: {0} MB.", ("%.1f"):format(sizes:GetSize(Bundle) / Megabyte))
        offer("Fetch the festival", function() Wait.Run(fetch) end)
      end
      test.GameObject:SetActive(true)
      test:AddClickListener(function()
        Widgets.SetEnabled(test, false)
        verdict = verdict or Widgets.Note(window)
        Texts.Show(verdict, "Testing …")
        Wait.Run(function()
          local speed = testConnection(server, sizes)
          if speed then
            Texts.Show(verdict, "{0} MB a second: the festival comes in {1} seconds.",
              ("%.1f"):format(speed), ("%.1f"):format(sizes:GetSize(Bundle) / Megabyte / speed))
          else
            Texts.Show(verdict, "The connection broke off. Try again?")
          end
          Widgets.SetEnabled(test, true)
        end)
      end)
    end)
  end)
end)
