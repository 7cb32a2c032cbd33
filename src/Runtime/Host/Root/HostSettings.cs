namespace Brennik;

/// <summary>What the team that ships a game sets for its own servers and archives, before the first scene loads.</summary>
public static class HostSettings
{
    /// <summary>Asked for a hot fix in development builds and when the channel names no address.</summary>
    public static string DevelopmentInitUrl { get; set; } = "http://127.0.0.1:5001/init-query.php";

    /// <summary>The key that hot fixes are signed with: an ECDSA P-256 public key as base 64 of its DER form. Without one no fix runs.</summary>
    public static string HotFixPublicKey { get; set; } = "";

    /// <summary>The password of the archives that scripts pack with encryption.</summary>
    public static string ArchivePassword { get; set; } = "bk";
}
