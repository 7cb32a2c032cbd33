using System.Collections.Concurrent;
using Packer;

namespace Runtime.Tests.Host;

public sealed class ScriptToolsTests : HostTest
{
    [Fact]
    public void Log_functions_render_every_kind_of_value()
    {
        Play("");
        var lines = new List<string>();
        void Note(string message, string trace, LogKind kind) => lines.Add($"{kind} {message}");
        Log.Filter = LogKind.Info;
        Log.Written += Note;
        Lua("""
            print_log(1, "a", nil, true)
            print_warning({ a = 1 }, {}, { { { { {} } } } })
            print_log(print)
            print_log({ 30, 20, 10, last = 1, first = 2, middle = 3, ["2nd"] = 4 })
            """);
        Log.Written -= Note;
        Assert.Equal("Info 1    a    nil    true", lines[0]);
        Assert.Equal("Warning {a = 1}    {}    {1 = {1 = {1 = {1 = {...}}}}}", lines[1]);
        Assert.Matches("^Info function:0x[0-9A-F]+$", lines[2]);
        Assert.Equal("Info {1 = 30, 2 = 20, 3 = 10, 2nd = 4, first = 2, last = 1, middle = 3}", lines[3]);
    }

    [Fact]
    public void Requests_answer_with_success_or_the_error()
    {
        Play("function note(name) return function(ok, text) _G[name] = tostring(ok) .. ' ' .. text end end");
        Directory.CreateDirectory(User + "/site");
        File.WriteAllText(User + "/site/hello.txt", "hello");
        using var server = new ContentServer(User + "/site");
        State["url"] = server.Url;
        State["site"] = User + "/site";
        State["target"] = User + "/new/folder/copy.txt";
        Lua("""
            UtilHost.RequestGet(url .. "/hello.txt", note("found"))
            UtilHost.RequestGet(url .. "/other.txt", note("missing"))
            UtilHost.Download(url .. "/hello.txt", target, note("saved"))
            UtilHost.Upload(url .. "/other.txt", target .. ".none", note("never"))
            UtilHost.Upload(url .. "/other.txt", site .. "/hello.txt", note("refused by the server"))
            UtilHost.RequestGet("http://127.0.0.1:1/", note("refused"))
            """);
        TakeErrors();
        RunUntil(() => State["found"] is not null && State["missing"] is not null && State["saved"] is not null && State["refused"] is not null
            && State["refused by the server"] is not null);
        Assert.Equal("true hello", State["found"]);
        Assert.StartsWith("false ", (string)State["missing"]!);
        Assert.StartsWith("false ", (string)State["refused"]!);
        Assert.StartsWith("true ", (string)State["refused by the server"]!);
        Assert.Equal("true ", State["saved"]);
        Assert.Equal("hello", File.ReadAllText(User + "/new/folder/copy.txt"));
        Assert.Null(State["never"]);
    }

    [Fact]
    public void Translations_carry_their_headers_and_failures_arrive_as_text()
    {
        Play("");
        var requests = new ConcurrentQueue<string>();
        using var server = new LoopbackServer(async (request, stream) =>
        {
            requests.Enqueue(request);
            await stream.WriteAsync(request.StartsWith("POST /denied") ? LoopbackServer.Full(401, "no entry") : LoopbackServer.Full(200, "你好"));
        });
        State["url"] = server.Address;
        Lua("""
            local service = Engine.GameObject.New("service"):AddComponent(AzureTranslate)
            service:AzureTranslateWithCallback(url, "key", "east", "[1]", function(text) answer = text end)
            service:AzureGetLanguageWithCallback(url .. "/denied", "key", "east", "[2]", function(text) denied = text end)
            """);
        RunUntil(() => State["answer"] is not null && State["denied"] is not null);
        Assert.Equal("你好", State["answer"]);
        Assert.StartsWith("401", (string)State["denied"]!);
        Assert.Equal([$"Error: {State["denied"]}"], TakeErrors());
        var translation = requests.Single(static request => request.EndsWith("[1]"));
        foreach (var header in (string[])["Ocp-Apim-Subscription-Key: key", "Ocp-Apim-Subscription-Region: east", "Content-Type: application/json; charset=UTF-8"])
            Assert.Contains($"\r\n{header}\r\n", translation);
        Assert.Contains("\r\nContent-Type: application/json\r\n", requests.Single(static request => request.EndsWith("[2]")));
    }

    [Fact]
    public void Screenshots_reach_scripts_and_files()
    {
        TestDisplay.Resize(1024, 768);
        Play("function note(ok, name) shot = tostring(ok) .. ' ' .. name end");
        State["folder"] = User;
        // Game time runs much faster than the thread that encodes the file.
        Time.Scale = 100f;
        File.WriteAllText(User + "/file", "");
        Lua("""
            UtilHost.Screenshot(folder .. "/file/shot.png", function(ok) failed = not ok end)
            UtilHost.Screenshot(folder .. "/new/shot.png", note)
            UtilHost.ScreenshotByJpg(function(texture)
                saved = UtilHost.SaveScreenshot(texture, folder .. "/album/shot.jpg")
            end)
            """);
        RunUntil(() => State["shot"] is not null && State["saved"] is not null && State["failed"] is not null);
        Assert.Equal("true new/shot.png", State["shot"]);
        Assert.Equal(true, State["failed"]);
        Assert.Contains("/file/shot.png could not be written", Assert.Single(TakeErrors()));
        var shot = ImageFile.Decode(File.ReadAllBytes(User + "/new/shot.png"))!;
        Assert.Equal((Display.Screen.Width, byte.MaxValue), (shot.Width, shot.Rgba[3]));
        Assert.Equal(Display.Screen.Width, ImageFile.Decode(File.ReadAllBytes(User + "/album/shot.jpg"))!.Width);
    }

    [Fact]
    public void Archives_keep_folders_need_their_password_and_stay_inside_the_target()
    {
        Play("");
        Directory.CreateDirectory(User + "/source/img");
        Directory.CreateDirectory(User + "/target");
        File.WriteAllText(User + "/source/a.txt", "文本");
        File.WriteAllText(User + "/source/img/图.txt", "b");
        State["user"] = User;
        Lua("""
            ZipUtils.ZipDirectory(user .. "/source", user, "packed", nil, true)
            wrong = pcall(ZipUtils.UnZip, user .. "/packed.zip", user .. "/target", nil, "xx")
            ZipUtils.UnZip(user .. "/packed.zip", user .. "/target", function() done = true end, "bk")
            """);
        Assert.Equal(false, State["wrong"]);
        Assert.Equal(true, State["done"]);
        Assert.Equal("文本", File.ReadAllText(User + "/target/a.txt"));
        Assert.Equal("b", File.ReadAllText(User + "/target/img/图.txt"));

        File.WriteAllText(User + "/source/img/图.txt", "c");
        Lua("ZipUtils.ZipDirectory(user, user, 'packed') ZipUtils.UnZip(user .. '/packed.zip', user .. '/target')");
        Assert.Equal("c", File.ReadAllText(User + "/target/source/img/图.txt"));
        Assert.False(File.Exists(User + "/target/packed.zip"));

        Assert.Equal(false, Lua("return (pcall(ZipUtils.ZipFile, user .. '/packed.zip', user))"));
        Assert.NotEqual(0, new FileInfo(User + "/packed.zip").Length);

        using (var archive = System.IO.Compression.ZipFile.Open(User + "/evil.zip", System.IO.Compression.ZipArchiveMode.Create))
            archive.CreateEntry("../outside.txt").Open().Dispose();
        Lua("ZipUtils.UnZip(user .. '/evil.zip', user .. '/target')");
        Assert.False(File.Exists(User + "/outside.txt"));
    }

    [Fact]
    public void An_archive_that_would_not_fit_on_the_disk_is_refused_before_anything_is_written()
    {
        const uint declared = 0xfffffffe; // bytes
        Directory.CreateDirectory(User + "/target");
        var count = new DriveInfo(User).AvailableFreeSpace / declared + 2;
        using (var archive = System.IO.Compression.ZipFile.Open(User + "/bomb.zip", System.IO.Compression.ZipArchiveMode.Create))
        {
            for (var n = 0L; n < count; n++)
                archive.CreateEntry($"{n}.txt").Open().Dispose();
        }
        var bytes = File.ReadAllBytes(User + "/bomb.zip");
        ReadOnlySpan<byte> directoryEntry = [0x50, 0x4b, 1, 2];
        const int sizeOffset = 24;
        for (int at = 0, next; (next = bytes.AsSpan(at).IndexOf(directoryEntry)) >= 0; at += next + 1)
            BitConverter.TryWriteBytes(bytes.AsSpan(at + next + sizeOffset), declared);
        File.WriteAllBytes(User + "/bomb.zip", bytes);
        Assert.Contains("the disk has room for", Assert.Throws<IOException>(() => ZipUtils.UnZip(User + "/bomb.zip", User + "/target")).Message);
        Assert.Empty(Directory.GetFiles(User + "/target"));
    }

    [Fact]
    public void Large_integers_survive_as_bytes()
    {
        Play("");
        Assert.Equal("4294967296", Lua("return LuaUInt64.ToString(LuaUInt64.Make(1, 0))"));
        Assert.Equal("18446744073709551615", Lua("return LuaUInt64.ToString(LuaUInt64.FromString('18446744073709551615'))"));
        Assert.Equal("0", Lua("return LuaUInt64.ToString(LuaUInt64.FromString('no number'))"));
        Assert.Equal(-4.0, Lua("return LuaUInt64.RShift(-8, 1)"));
    }
}
