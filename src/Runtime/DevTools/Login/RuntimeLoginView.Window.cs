using System.Globalization;

namespace Brennik;

// The launcher's controls.
public sealed partial class RuntimeLoginView
{
    private const float GroupGap = 15f;
    private const int MinWindowSide = 200;
    private const int MaxWindowSide = 8192;

    private string screen_width = "1334";
    private string screen_height = "768";

    private (int Width, int Height) ModeResolution => view_model_index == MobileMode ? (1334, 768) : (1920, 1080);

    public override Rect GetWindowRect() => base.GetWindowRect() with { Height = isOpenDeveloperSwitch ? 500f : 360f };

    protected override void OnReapintWindow(int windowid)
    {
        DrawStatus();
        GuiLayout.Space(GroupGap);
        DrawViewMode();
        GuiLayout.Space(GroupGap);
        DrawButtons();
        GuiLayout.Space(GroupGap);
        DrawResolution();
        GuiLayout.Space(GroupGap);
        DrawDeveloperOptions();
        GuiLayout.Space(GroupGap);
        DrawSpeed();
    }

    private void DrawStatus()
    {
        GuiLayout.BeginHorizontal();
        user_name = GuiLayout.TextField(user_name);
        server_id = GuiLayout.TextField(server_id);
        GuiLayout.EndHorizontal();
        GuiLayout.Label($"{queryUrl}?plat={agentId}&version={version}");
        GuiLayout.BeginHorizontal(new GuiOptions(Height: 26f));
        GuiLayout.Label(stamps.BuildTime);
        if (State != DownloadState.FINISH)
        {
            // Without this a slow server would keep the developer from logging in.
            GuiLayout.Label("(正在更新Lua...)");
            if (GuiLayout.Button("跳过更新", new GuiOptions(Width: 100f)))
                Clear();
        }
        GuiLayout.EndHorizontal();
    }

    private void DrawViewMode()
    {
        var previous = view_model_index;
        GuiLayout.BeginHorizontal();
        if (GuiLayout.Toggle(view_model_index == MobileMode, "【手机端】界面模式"))
            view_model_index = MobileMode;
        if (GuiLayout.Toggle(view_model_index == PcMode, "【PC端】界面模式"))
            view_model_index = PcMode;
        GuiLayout.EndHorizontal();
        if (view_model_index == previous)
            return;
        ShowModeResolution();
        Screen.SetResolution(ModeResolution.Width, ModeResolution.Height, false);
    }

    private void ShowModeResolution() => (screen_width, screen_height) = ($"{ModeResolution.Width}", $"{ModeResolution.Height}");

    private void DrawButtons()
    {
        var button = new GuiOptions(Height: 40f);
        GuiLayout.BeginHorizontal();
        if (GuiLayout.Button("清理缓存", button))
            ClearCache();
        Gui.Color = State == DownloadState.FINISH ? Color.White : new Color(0.6f, 0.6f, 0.6f);
        if (GuiLayout.Button("正常登陆", button))
            Login(isQuick: false);
        if (GuiLayout.Button("快速登陆", button))
            Login(isQuick: true);
        Gui.Color = Color.White;
        GuiLayout.EndHorizontal();
    }

    private void ClearCache()
    {
        // A running update would otherwise commit a manifest whose bundles were just deleted.
        Clear();
        if (Directory.Exists(LuaBundleFiles.CacheFolder))
            Directory.Delete(LuaBundleFiles.CacheFolder, recursive: true);
        Preferences.DeleteAll();
    }

    private void DrawResolution()
    {
        GuiLayout.BeginHorizontal();
        screen_width = GuiLayout.TextField(screen_width);
        screen_height = GuiLayout.TextField(screen_height);
        if (GuiLayout.Button("设置分辨率"))
        {
            if (ParseSide(screen_width) is { } width && ParseSide(screen_height) is { } height)
                Screen.SetResolution(width, height, false);
            else
                Log.Warning($"The window's width and height must be between {MinWindowSide} and {MaxWindowSide}.");
        }
        GuiLayout.EndHorizontal();

        static int? ParseSide(string text) =>
            int.TryParse(text, CultureInfo.InvariantCulture, out var side) && side is >= MinWindowSide and <= MaxWindowSide ? side : null;
    }

    private void DrawDeveloperOptions()
    {
        isOpenDeveloperSwitch = GuiLayout.Toggle(isOpenDeveloperSwitch, "开发者模式(研发人员专用)");
        if (!isOpenDeveloperSwitch)
        {
            isLuaProfiler = isUseLocalLuaFile = isSwitchQueryUrl = isOpenCheck = isDebugLuaAB = false;
            return;
        }
        isUseLocalLuaFile = GuiLayout.Toggle(isUseLocalLuaFile, "使用本地Lua(研发人员专用)");
        isOpenCheck = GuiLayout.Toggle(isOpenCheck, "开启检查");
        isLuaProfiler = GuiLayout.Toggle(isLuaProfiler, "开启LuaProfiler(性能调试专用)");
        isSwitchQueryUrl = GuiLayout.Toggle(isSwitchQueryUrl, "设置QueryUrl");
        if (isSwitchQueryUrl)
        {
            GuiLayout.BeginHorizontal();
            queryUrl = GuiLayout.TextField(queryUrl);
            agentId = GuiLayout.TextField(agentId, new GuiOptions(Width: 120f));
            if (GuiLayout.Button("应用", new GuiOptions(Width: 80f)) && State == DownloadState.FINISH)
                RequestQueryUrl();
            GuiLayout.EndHorizontal();
        }
        GuiLayout.BeginHorizontal();
        isDebugLuaAB = GuiLayout.Toggle(isDebugLuaAB, "开启外网Lua调试(外网查Bug专用)");
        if (isDebugLuaAB)
            GuiLayout.Label(Directory.Exists(WorkingCopy.ExtractedLuaFolder) ? WorkingCopy.ExtractedLuaFolder : "找不到调试代码");
        GuiLayout.EndHorizontal();
    }

    private void DrawSpeed()
    {
        GuiLayout.BeginHorizontal();
        GuiLayout.Label("游戏速度:", new GuiOptions(Width: 64f));
        SpeedToggle(GameSpeed.HIGH, "高速");
        SpeedToggle(GameSpeed.MIN, "中速");
        SpeedToggle(GameSpeed.LOW, "低速");
        GuiLayout.EndHorizontal();
    }

    private void SpeedToggle(GameSpeed speed, string caption)
    {
        if (GuiLayout.Toggle(gamSpeed == speed, caption, new GuiOptions(Width: 50f)))
            gamSpeed = speed;
    }
}
