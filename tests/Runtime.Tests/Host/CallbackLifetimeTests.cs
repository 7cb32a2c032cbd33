namespace Runtime.Tests.Host;

/// <summary>
/// A callback that names its own handle goes once the handle's listener, tween, routine or object has ended. Neither the Lua nor the
/// managed collector can free such a pair alone.
/// </summary>
public sealed class CallbackLifetimeTests : HostTest
{
    [Theory]
    [InlineData("local h h = Scheduler.AddFrameListener(keep(function() Scheduler.RemoveFrameListener(h) end))")]
    [InlineData("local h h = Scheduler.AddFrameListener(keep(function() return h end)) Scheduler.RemoveFrameListener(h)")]
    [InlineData("local t t = UtilHost.TweenTo(keep(function() return t end), 0, 1, 0.05) t:OnComplete(keep(function() return t end))")]
    [InlineData("local t t = UtilHost.TweenTo(keep(function() return t end), 0, 1, 99) t:OnUpdate(keep(function() return t end)) t:Stop()")]
    [InlineData("local r r = Scheduler.RunCoroutine(keep(function() return r end)) Scheduler.StopShcCoroutine(r)")]
    [InlineData("local h h = I18N.ListenLanguageChanged(keep(function() return h end)) I18N.UnlistenLanguageChanged(h)")]
    [InlineData("local h h = RuntimeAssetHelper.TryWriteWebRequestDataByStream('x', nil, keep(function() return h end))")]
    [InlineData("local co co = Wait.Run(keep(function() Wait.Seconds(99) return co end)) Wait.Stop(co)")]
    [InlineData("""
        local o, v = Engine.GameObject.New("o"), UIVariable.New()
        o:AddComponent(UIVariableTable).variables = { v }
        v.OnValueChanged = v.OnValueChanged + keep(function() return v end)
        Engine.EngineObject.Destroy(o)
        """)]
    public void A_callback_that_names_its_own_handle_is_freed(string code)
    {
        Play("kept = setmetatable({}, { __mode = 'k' }) function keep(f) kept[f] = true return f end");
        Lua($"for i = 1, 20 do {code} end");
        RunFrames(10);
        for (var i = 0; i < 6; i++)
        {
            GC.Collect();
            GC.WaitForPendingFinalizers();
            RunFrames(2);
            Lua("collectgarbage() collectgarbage()");
        }
        Assert.Equal(true, Lua("return next(kept) == nil"));
    }

    [Fact]
    public void Scripts_clear_only_what_they_have_added_to_the_scheduler()
    {
        Play("count = 0 function add() count = count + 1 end");
        var own = 0;
        var listener = Scheduler.AddFrameListener(() => own++);
        Lua("""
            Scheduler.AddFrameListener(add)
            Scheduler.Delay(add)
            Scheduler.Delay(add, 0)
            Scheduler.Delay(add, 0.1)
            Scheduler.PostTask(add)
            Scheduler.Clear()
            Scheduler.Delay(function() Scheduler.Clear() end)
            Scheduler.Delay(add)
            """);
        Scheduler.Delay(() => own++);
        RunFrames(2);
        Scheduler.RemoveFrameListener(listener);
        RunSeconds(0.2f);
        Assert.Equal((0.0, 3), (State["count"], own));
    }

    [Theory]
    [InlineData("MD52.GetMD5('\\255\\254')", "f3b25701fe362ec84616a93a45ce9998")]
    [InlineData("Engine.Preferences.SetString('k', '\\255\\254') or Engine.Preferences.GetString('k')", "\\255\\254")]
    [InlineData("Std.IO.File.WriteAllText(file, '\\255\\254') or Std.IO.File.ReadAllBytes(file)", "\\255\\254")]
    [InlineData("UtilHost.CacheData('k', '\\255\\254') or UtilHost.GetCacheData('k')", "\\255\\254")]
    [InlineData("I18N.GetString('{0}', '\\255')", "\ufffd")]
    public void Strings_that_are_kept_or_digested_keep_their_bytes_and_shown_ones_are_text(string code, string expected)
    {
        State["file"] = User + "/bytes";
        Assert.Equal(true, Lua($"return ({code}) == '{expected}'"));
    }
}
