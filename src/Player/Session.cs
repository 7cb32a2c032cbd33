using System.Runtime.InteropServices;
using Player.Device;
using Scripting;

namespace Player;

/// <summary>One run of a game, from the opening of its files to the closed window.</summary>
internal sealed class Session(Options options) : IDisposable
{
    private const int MinimisedFrame = 30; // milliseconds
    private const int TimeToEnd = 5000; // milliseconds
    private const PosixSignal UserSignal = (PosixSignal)10; // SIGUSR1

    private static readonly ManualResetEventSlim HasEnded = new();
    private static int interrupts; // the first may follow another signal, and the game still saves

    private readonly SetupCheck setupCheck = new();
    private PackageWatch? packageWatch;
    private SessionLog? log;
    private StandstillWatch? standstillWatch;
    private StartNotice? startNotice;

    private readonly PosixSignalRegistration[] signals =
    [
        // A phone tells its programs when memory runs low; here "kill -USR1" does.
        PosixSignalRegistration.Create(UserSignal, static signal =>
        {
            signal.Cancel = true;
            Application.ReportLowMemory();
        }),
        PosixSignalRegistration.Create(PosixSignal.SIGHUP, End),
        PosixSignalRegistration.Create(PosixSignal.SIGINT, End),
        PosixSignalRegistration.Create(PosixSignal.SIGTERM, End),
    ];

    /// <summary>The levels take turns while shader variants are recorded, as each has its own. Without a display nobody sees it flicker.</summary>
    private int FramesPerQualityLevel => options.IsOffscreen ? 1 : 60;

    /// <summary>Plays until the game quits, and returns the exit code. <see cref="Dispose"/> also ends a start that has failed half-way.</summary>
    public int Run()
    {
        try
        {
            Start();
        }
        catch (Exception e) when (!IsExplained(e))
        {
            Console.Error.WriteLine(e);
            throw new GameException($"The game can't start: {e.GetBaseException().Message}");
        }
        if (Application.IsQuitting)
            return 0;
        // The scheduler outlives every scene, so no scene creates it.
        _ = Brennik.Scheduler.Instance;
        var firstScene = Scenes.Load(0);
        firstScene.Completed += static _ => SrpEngine.SRPEngine.OnRuntimeInitializeOnLoadMethod();
        firstScene.Completed += _ =>
        {
            if (firstScene.Error is null)
                SetupCheck.CheckFirstScene();
        };
        var frame = 0;
        for (; frame < options.Frames && !Application.IsQuitting; frame++)
        {
            RunScripts(frame);
            if (options.Shaders is not null && frame % FramesPerQualityLevel == 0)
                Brennik.QualityConfig.Instance.OrNull()?.CycleLevel();
            Frame.Run();
            if (firstScene.Error is { } error)
                throw new GameException($"The first scene can't be loaded: {error}");
            setupCheck.CheckCamera();
            packageWatch?.Update();
            startNotice?.Update();
            log?.Write();
            standstillWatch!.EndFrame();
            // A minimised window isn't throttled by vsync.
            if (Application.IsPaused)
                Thread.Sleep(MinimisedFrame);
        }
        ReportSkippedScripts(frame);
        if (options.Screenshot is { } file)
        {
            Log.Info($"Saving the last frame as {file}");
            AtomicFile.Write(file, ImageFile.EncodePng(ScreenCapture.Capture()));
        }
        Application.PauseBeforeEnd();
        if (Application.IsQuitting)
            DeviceLayer.End();
        if (options.Shaders is { } list)
            ShaderPrecompiler.Save(list);
        // The game runs on after its start script has failed, since a hot fix may still mend it.
        if (!Brennik.GameRoot.HasStartFailed)
            return 0;
        Console.Error.WriteLine("The game's start script has failed.");
        return 1;
    }

    /// <summary>Whether the message alone says what is wrong.</summary>
    public static bool IsExplained(Exception e) => e is ArgumentException or DisplayException or GameException or IOException or UnauthorizedAccessException;

    public void Dispose()
    {
        standstillWatch?.Dispose();
        startNotice?.Dispose();
        Application.End();
        Audio.Close();
        GraphicsSettings.PipelineAsset = null;
        ProgramAssets.Close();
        Display.Close();
        log?.Dispose();
        Array.ForEach(signals, static signal => signal.Dispose());
        HasEnded.Set();
    }

    /// <summary>A logout, "kill" and Ctrl+C end the game as a closed window does, if it can do so within the time. A second Ctrl+C doesn't wait.</summary>
    private static void End(PosixSignalContext signal)
    {
        if (signal.Signal == PosixSignal.SIGINT && Interlocked.Increment(ref interrupts) > 1)
            return;
        // The program waits for this thread, which then ends it by the signal: a shell goes on with its loop after any other end.
        Thread.CurrentThread.IsBackground = false;
        Application.Quit();
        HasEnded.Wait(TimeToEnd);
    }

    private void Start()
    {
        ScriptModule.CheckAll();
        // The game's textures, meshes and shaders need a graphics context to load.
        OpenDisplay(options);
        Font.LoadAhead();
        var game = OpenGame(options.Package);
        if (game.Shaders != null)
            ShaderPrecompiler.Start(game.Shaders);
        SetupCheck.CheckProgram(game);
        UnpackLimit.Megabytes = Brennik.HostSettings.Current.MaxUnpackedMegabytes;
        Display.SetTitle(game.Title);
        if (options.IsOffscreen)
            Time.Clock = new FixedStepClock(1.0 / 30.0);
        if (options.Seed is { } seed)
        {
            RandomNumbers.Seed(seed);
            LoadBudget.IsUnlimited = options.IsOffscreen;
        }
        StartApplication(new ApplicationInfo
        {
            ProductName = game.Title,
            CompanyName = game.Company,
            Version = game.Version,
            IsDevelopmentBuild = game.Development,
            StreamingAssetsFolder = options.Package,
            PersistentDataFolder = options.Data ?? DefaultDataFolder(game),
        });
        if (game.LogFile)
            log = SessionLog.Open();
        standstillWatch = new StandstillWatch(TimeSpan.FromSeconds(10), log);
        if (options.HasPlayer)
            startNotice = new StartNotice();
        if (options.IsWatching)
            packageWatch = new PackageWatch(options.Package);
        if (options.Server is { } server)
            Brennik.HostSettings.Current.DevelopmentInitUrl = server.Contains('?') || server.EndsWith(".php", StringComparison.Ordinal) ? server : server + "/init-query.php";
        Brennik.WorkingCopy.ConfiguredFolder = options.Sources;
        if (options.IsDeveloper)
            Brennik.RuntimeGUIMgr.Instance.ForceOpenGUI();
        DeviceLayer.Start();
        if (!options.IsOffscreen)
            Audio.Open();
        GraphicsSettings.PipelineAsset = game.Pipeline;
        foreach (var scene in game.Scenes)
            Scenes.Register(scene);
    }

    private void RunScripts(int frame)
    {
        foreach (var (when, script) in options.Scripts)
        {
            if (when != frame)
                continue;
            try
            {
                if (Brennik.GameRoot.Instance.OrNull()?.LuaState is { } state)
                    state.Run(script, "=--run");
                else
                    Log.Error($"No scripts run in frame {frame}, so \"{script}\" can't.");
            }
            catch (ScriptException e)
            {
                Log.Exception(e);
            }
        }
    }

    /// <summary>A check that hasn't run mustn't pass. A game that quits may mean to, such as one that is offered a script several times.</summary>
    private void ReportSkippedScripts(int frames)
    {
        foreach (var (when, script) in options.Scripts)
        {
            if (when >= options.Frames)
                Log.Error($"The last frame was {options.Frames - 1}, so \"{script}\" hasn't run in frame {when}.");
            else if (when >= frames)
                Log.Warning($"The game has quit before the script of frame {when}.");
        }
    }

    private static void OpenDisplay(Options options)
    {
        try
        {
            Display.Open("Brennik", options.Width, options.Height, options.IsOffscreen, reportsErrors: options.IsDeveloper);
        }
        catch (DisplayException e) when (!options.IsOffscreen)
        {
            throw new DisplayException($"{e.Message}; --offscreen draws without one");
        }
    }

    private static void StartApplication(ApplicationInfo info)
    {
        try
        {
            Application.Start(info);
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            throw new GameException($"{e.Message} The game needs a folder for its files; --data names another one.");
        }
    }

    private static GameProgram OpenGame(string package)
    {
        var file = Path.Join(package, "program");
        if (!ProgramAssets.Open(file))
            throw new GameException(File.Exists(file) ? $"The game's files are damaged: {file} can't be read." : $"There is no packed game in {package}: ./play packs one.");
        return ProgramAssets.Load<GameProgram>("game").OrNull()
            ?? throw new GameException($"{file} doesn't say what to play: it has no asset \"game\".");
    }

    /// <summary>Each game has its own, or one would start with the scripts and the manifest that another has downloaded.</summary>
    private static string DefaultDataFolder(GameProgram game) =>
        SafePath.TryJoin(Options.DefaultDataRoot, game.Title, out var folder)
            ? folder
            : throw new GameException($"The title \"{game.Title}\" in game.asset can't name the game's data folder; change it, or give --data.");
}
