using System.Text.Json;
using System.Text.Json.Nodes;

namespace Player.Device;

/// <summary>
/// The properties of the emulated phone. They are stored in "platform-agent.json" among the game's saved files, which is written at the
/// first start and can be edited.
/// </summary>
internal sealed class DeviceSettings
{
    private static readonly JsonSerializerOptions JsonOptions = new()
    {
        PropertyNamingPolicy = JsonNamingPolicy.CamelCase,
        ReadCommentHandling = JsonCommentHandling.Skip,
        AllowTrailingCommas = true,
        WriteIndented = true,
    };

    public static DeviceSettings Current { get; set; } = new();

    public string ChannelId { get; set; } = "desktop";

    public string AgentId { get; set; } = "desktop";

    public string AliasPathMap { get; set; } = "";

    /// <summary>Comma-separated numbers, such as "12,34,56"; empty leaves asset files plain.</summary>
    public string EncryptKey { get; set; } = "";

    /// <summary>Comma-separated URLs.</summary>
    public string InitUrl { get; set; } = "";

    public string InitData { get; set; } = "";

    /// <summary>The response to a login.</summary>
    public JsonNode Account { get; set; } = new JsonObject { ["uid"] = "player", ["name"] = "Player" };

    /// <summary>Generated at the first start.</summary>
    public string DeviceId { get; set; } = Guid.NewGuid().ToString("N");

    /// <summary>"x_y_width_height_screenWidth_screenHeight" of the part that no notch covers, in pixels; empty for a whole screen.</summary>
    public string NotchScreenInfo { get; set; } = "";

    /// <summary>Pixels.</summary>
    public float NotchScreenHeight { get; set; }

    /// <summary>From 0 to 1.</summary>
    public float ScreenBrightness { get; set; } = 1f;

    /// <summary>What the user answers when the game asks for the photo library.</summary>
    public bool AllowsPhotos { get; set; } = true;

    /// <summary>Where the camera finds its images; below the game's saved files unless it is an absolute path.</summary>
    public string CameraFolder { get; set; } = "camera";

    /// <summary>The photo library.</summary>
    public string PhotoFolder { get; set; } = "photos";

    /// <summary>Some devices answer with file objects instead of strings.</summary>
    public bool PicksAreObjects { get; set; }

    /// <summary>Reads the file; one that can't be read is left alone, and the built-in values hold.</summary>
    public static void Load()
    {
        Current = new DeviceSettings();
        var path = FullPath("platform-agent.json");
        try
        {
            if (File.Exists(path))
                Current = JsonSerializer.Deserialize<DeviceSettings>(File.ReadAllText(path), JsonOptions) ?? Current;
            else
                File.WriteAllText(path, JsonSerializer.Serialize(Current, JsonOptions));
        }
        catch (Exception e) when (e is IOException or JsonException or UnauthorizedAccessException)
        {
            Log.Warning($"The device's settings in {path} can't be used: {e.Message}");
        }
    }

    /// <summary>A path in the persistent data folder, unless the path is absolute.</summary>
    public static string FullPath(string path) => Path.Combine(Application.PersistentDataFolder, path);
}
