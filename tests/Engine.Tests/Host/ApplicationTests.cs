/*
 * Checks the life cycle that Application steers, from Start through focus, pause and quit requests
 * to End, as well as low memory reports, logging and locale names. Application is static, so its
 * state can outlive a test; Dispose calls End before it removes the temporary folder that Start
 * was given. Listener notes its callbacks as text, which lets a test compare their order in one
 * list.
 */
namespace Engine.Tests;

public sealed class ApplicationTests : EngineTest
{
    private readonly string folder = Directory.CreateTempSubdirectory("brennik-application-").FullName;

    [Fact]
    public void Folders_are_absolute_and_the_info_is_fixed_while_it_plays()
    {
        // Start drops the trailing slashes, joins the relative folder to the current directory and
        // creates the persistent folder, which doesn't exist before.
        Application.Start(new ApplicationInfo { ProductName = "Court", DataFolder = "build/", PersistentDataFolder = folder + "/saved/" });
        Assert.Equal(Environment.CurrentDirectory + "/build", Application.DataFolder);
        Assert.Equal(Environment.CurrentDirectory + "/build/StreamingAssets", Application.StreamingAssetsFolder);
        Assert.Equal(folder + "/saved", Application.PersistentDataFolder);
        Assert.True(Directory.Exists(Application.PersistentDataFolder));
        Assert.Throws<InvalidOperationException>(() => Application.Start(new ApplicationInfo()));
    }

    [Fact]
    public void Components_get_each_focus_and_pause_change_once_and_quit_before_destruction()
    {
        Application.Start(new ApplicationInfo { PersistentDataFolder = folder });
        var listener = new GameObject("listener").AddComponent<Listener>();
        // Focus is held from the start, so this is no change and goes unheard, like the second
        // SetPaused(true) below.
        Application.SetFocus(true);
        Application.SetFocus(false);
        Application.SetPaused(true);
        Application.SetPaused(true);
        Application.SetPaused(false);
        Application.SetPaused(true);
        // What has happened in the minimised window is saved too.
        Application.PauseBeforeEnd();
        // The first PauseBeforeEnd is heard as "paused" although the game is paused already; this
        // repetition and the second End add nothing.
        Application.PauseBeforeEnd();
        Application.End();
        Application.End();
        Assert.Equal(["unfocused", "paused", "resumed", "paused", "paused", "quit while playing: False"], listener.Heard);
        // End has destroyed the component, so it compares equal to null although its list could
        // still be read above.
        Assert.True(listener == null);
    }

    [Fact]
    public void Who_quits_while_the_program_starts_is_heard()
    {
        // The request has to survive Start; End then clears it for the next game.
        Application.Quit();
        Application.Start(new ApplicationInfo { PersistentDataFolder = folder });
        Assert.True(Application.IsQuitting);
        Application.End();
        Assert.False(Application.IsQuitting);
    }

    /// <summary>A game may also fail before it has started.</summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void The_next_game_has_the_focus_and_is_drawn_after_one_that_ended_minimised(bool hasStarted)
    {
        if (hasStarted)
            Application.Start(new ApplicationInfo { PersistentDataFolder = folder });
        // End has to reset this static state even if Start was never called.
        Application.SetFocus(false);
        Application.PauseBeforeEnd();
        Application.End();
        Assert.Equal((true, false, false), (Application.HasFocus, Application.IsPaused, Application.IsEnding));
    }

    [Fact]
    public void Low_memory_is_raised_on_the_main_thread()
    {
        var calls = 0;
        void Count()
        {
            Assert.True(MainThread.IsCurrent);
            calls++;
        }
        Application.LowMemory += Count;
        var other = new Thread(Application.ReportLowMemory);
        other.Start();
        // After Join the report is complete, so zero calls prove that it waits for a frame instead
        // of running on the reporting thread.
        other.Join();
        Assert.Equal(0, calls);
        Frame.Run();
        Application.LowMemory -= Count;
        Assert.Equal(1, calls);
    }

    [Fact]
    public void Output_that_a_full_disk_refuses_keeps_nobody_from_logging()
    {
        // WriteLine throws here, yet the error must be recorded for TakeErrors and no exception
        // may reach the caller.
        Log.Output = new FullDisk();
        Log.Error("heard");
        Assert.Equal(["heard"], TakeErrors());
    }

    /// <summary>
    /// An encoding or modifier after the region doesn't matter. Chinese is told apart by region or
    /// script, and zh alone counts as simplified.
    /// </summary>
    [Theory]
    [InlineData("de_AT.UTF-8@euro", SystemLanguage.German)]
    [InlineData("zh_CN.UTF-8", SystemLanguage.ChineseSimplified)]
    [InlineData("zh-Hant-HK", SystemLanguage.ChineseTraditional)]
    [InlineData("zh", SystemLanguage.ChineseSimplified)]
    [InlineData("nb_NO", SystemLanguage.Norwegian)]
    [InlineData("C.UTF-8", SystemLanguage.Unknown)]
    [InlineData("", SystemLanguage.Unknown)]
    public void A_locale_names_a_language(string locale, SystemLanguage expected) =>
        Assert.Equal(expected, SystemLanguages.FromLocale(locale));

    public override void Dispose()
    {
        Application.End();
        Directory.Delete(folder, recursive: true);
        base.Dispose();
    }

    private sealed class FullDisk : StringWriter
    {
        public override void WriteLine(string? value) => throw new IOException("No space left on device");
    }

    private sealed class Listener : Behaviour
    {
        public List<string> Heard { get; } = [];

        protected override void OnFocusChanged(bool focused) => Heard.Add(focused ? "focused" : "unfocused");

        protected override void OnPauseChanged(bool paused) => Heard.Add(paused ? "paused" : "resumed");

        protected override void OnQuit() => Heard.Add($"quit while playing: {Application.IsPlaying}");
    }
}
