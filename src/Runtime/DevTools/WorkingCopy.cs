namespace Brennik;

/// <summary>Where the game's sources lie on a developer's machine.</summary>
[OutlivesRestart]
public static class WorkingCopy
{
    /// <summary>The folder given on the command line; null if there was none.</summary>
    public static string? ConfiguredFolder { get; set; }

    /// <summary>The asset folder; by default where it lies relative to a developer build inside the project.</summary>
    public static string Folder => ConfiguredFolder ?? $"{Application.StreamingAssetsFolder}/../../../../Assets";

    /// <summary>The Lua sources: "Game/Lua", or "lua" in a folder laid out for the packer.</summary>
    public static string LuaFolder => Directory.Exists($"{Folder}/lua") ? $"{Folder}/lua" : $"{Folder}/Game/Lua";

    /// <summary>The plain files that the GM view extracts from the cached script bundles.</summary>
    public static string ExtractedLuaFolder => $"{Application.PersistentDataFolder}/Lua";
}
