namespace Engine;

/// <summary>
/// The player's built-in assets: its first scenes, and settings that have to be there before any bundle is opened.
/// Closing all bundles leaves them alone.
/// </summary>
public static class ProgramAssets
{
    internal static Bundle? Bundle { get; private set; }

    /// <returns>False if the file is missing or not a bundle.</returns>
    public static bool Open(string path)
    {
        SavedType.ExamineAhead();
        Bundle = Engine.Bundle.Open(path, isListed: false);
        return Bundle != null;
    }

    /// <summary>The asset of this name and type, found as in a bundle; null if there is none.</summary>
    public static T? Load<T>(string name) where T : EngineObject => Bundle.OrNull()?.Load<T>(name);

    /// <summary>Takes back what a game has changed in the settings and materials that came with the program.</summary>
    public static void Restore()
    {
        foreach (var stored in Bundle.OrNull()?.Objects ?? [])
            stored.Restore();
    }

    public static void Close()
    {
        Bundle.OrNull()?.Close(destroyObjects: true);
        Bundle = null;
    }
}
