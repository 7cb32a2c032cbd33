using System.Globalization;

namespace Brennik;

/// <summary>Writes unhandled exceptions into the folder "CrashReports" of the user's data, with the player and scene it concerns.</summary>
[OutlivesRestart]
public static class CrashReport
{
    private static string channel = "", version = "", user = "", application = "";
    private static int scene;
    private static bool isListening;

    /// <summary>The folder, which exists then.</summary>
    public static string Folder => Directory.CreateDirectory(Application.PersistentDataFolder + "/CrashReports").FullName;

    public static string NameFor(DateTime time) => time.ToString("yyyy-MM-dd HH-mm-ss-fff", CultureInfo.InvariantCulture) + ".txt";

    /// <param name="channelID">The distribution channel.</param>
    /// <param name="applicationVersion">Its version.</param>
    /// <param name="user">The player, if known already.</param>
    /// <param name="delay">Milliseconds before the first report may be sent; reports are written here at once.</param>
    public static void Configure(string channelID, string applicationVersion, string user, long delay) =>
        (channel, version, CrashReport.user) = (channelID, applicationVersion, user);

    public static void Initialize(string applicationID) => application = applicationID;

    public static void EnableExceptionHandler()
    {
        if (isListening)
            return;
        isListening = true;
        AppDomain.CurrentDomain.UnhandledException += static (_, e) => Write(e.ExceptionObject);
    }

    public static void SetUser(string userID) => user = userID;

    public static void SetScene(int sceneID) => scene = sceneID;

    private static void Write(object exception)
    {
        try
        {
            File.WriteAllText(Path.Join(Folder, NameFor(DateTime.Now)), string.Create(CultureInfo.InvariantCulture,
                $"application {application}\nversion {version}\nchannel {channel}\nuser {user}\nscene {scene}\n\n{exception}\n"));
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            Console.Error.WriteLine($"No crash report could be written: {e.Message}");
        }
    }
}
