namespace Brennik;

/// <summary>The way to the shop and account services that this build of the game came through.</summary>
public static class ChannelAgent
{
    /// <summary>The key of protected asset files, as numbers with commas between; empty if the build has none.</summary>
    public static string GetEncryptKey() => "";
}
