namespace Brennik;

/// <summary>
/// What the team that ships a game sets for its own servers and archives: the asset "host" among the built-in ones that the program has
/// from its start on. A game without one has the values here.
/// </summary>
[OutlivesRestart]
public sealed class HostSettings : DataAsset
{
    /// <summary>Asked for a hot fix in development builds and when the channel names no address.</summary>
    public string DevelopmentInitUrl = "http://127.0.0.1:5001/init-query.php";

    /// <summary>
    /// The key that hot fixes and lists of scripts are signed with: an ECDSA P-256 public key as base 64 of its DER form. Without one no fix
    /// runs, and any scripts that the game fetches.
    /// </summary>
    public string HotFixPublicKey = "";

    /// <summary>The password of the archives that scripts pack with encryption.</summary>
    public string ArchivePassword = "bk";

    /// <summary>The number of this game in crash reports.</summary>
    public string CrashReportId = "3b9ad2e0f7";

    /// <summary>The key that script files below "lib/" are obfuscated with: ASCII characters.</summary>
    public string ScriptKey = Encrypter.DefaultKey;

    /// <summary>Seconds without any data after which an attempt to download a bundle fails; 0 waits forever.</summary>
    public float DownloadStallSeconds = 30f;

    /// <summary>The most that one asset may unpack to and one download may take; a larger one is refused.</summary>
    public int MaxUnpackedMegabytes = UnpackLimit.DefaultMegabytes;

    public static HostSettings Current => field != null ? field : field = ProgramAssets.Load<HostSettings>("host").OrNull() ?? new HostSettings();
}
