namespace Brennik;

/// <summary>
/// Keeps an update of the scripts from locking players out. Who installs new scripts leaves the list of those that ran before beside the
/// new list, and deletes it once the game has opened. A start that fails or is cut off before that leads back to them.
/// </summary>
internal static class ScriptUpdate
{
    /// <summary>
    /// The scripts' cached data under this key: true while they try new ones, false if this run is to go on with the scripts that it has.
    /// </summary>
    private const string State = "ScriptUpdate";

    /// <summary>The list that was deleted last in this run, since its scripts couldn't start.</summary>
    [OutlivesRestart] private static byte[] deletedList = [];

    /// <summary>The list that was in use before; an empty file stands for the packaged one.</summary>
    private static string Previous => LuaBundleFiles.Cached("LuaAssetBundle/previous.lua");

    /// <summary>The list that was given up last.</summary>
    private static string Failed => LuaBundleFiles.Cached("LuaAssetBundle/failed.lua");

    /// <summary>Goes back if the new scripts have failed, or were cut off in an earlier run. That may be chance, so they can be tried once more.</summary>
    public static void Settle()
    {
        var state = UtilHost.GetCacheData(State);
        if (state is true || !File.Exists(Previous))
            return;
        var mayTryAgain = state is null && !(File.Exists(Failed) && File.Exists(LuaBundleFiles.CachedManifest)
            && File.ReadAllBytes(Failed).SequenceEqual(File.ReadAllBytes(LuaBundleFiles.CachedManifest)));
        GoBack();
        if (mayTryAgain)
            UtilHost.DelCacheData(State);
    }

    /// <summary>
    /// Gives up downloaded scripts whose start has failed, since they would never fetch better ones. Those that have begun to play before
    /// they failed may fetch themselves again and restart the game, so the same ones are deleted only once.
    /// </summary>
    /// <returns>Whether the game can start again with the scripts that it had before.</returns>
    public static bool GiveUp()
    {
        if (GoBack())
            return true;
        if (File.Exists(LuaBundleFiles.CachedManifest))
        {
            var list = File.ReadAllBytes(LuaBundleFiles.CachedManifest);
            if (!list.SequenceEqual(deletedList))
                File.Delete(LuaBundleFiles.CachedManifest);
            deletedList = list;
        }
        return false;
    }

    /// <summary>Puts the list that was in use before in the place of the present one, and stays with it for this run.</summary>
    /// <returns>False if the present scripts are no new ones.</returns>
    private static bool GoBack()
    {
        if (!File.Exists(Previous))
            return false;
        Log.Warning("The game goes back to the scripts that it had before the update.");
        KeepScripts();
        if (File.Exists(LuaBundleFiles.CachedManifest))
            File.Move(LuaBundleFiles.CachedManifest, Failed, overwrite: true);
        if (new FileInfo(Previous).Length > 0)
            File.Move(Previous, LuaBundleFiles.CachedManifest);
        else
            File.Delete(Previous);
        return true;
    }

    /// <summary>The scripts install no others in this run.</summary>
    public static void KeepScripts() => UtilHost.CacheData(State, false);

    /// <summary>Nothing leads back behind the present list.</summary>
    public static void Forget()
    {
        if (File.Exists(Previous))
            File.Delete(Previous);
    }

    /// <summary>The downloaded list of scripts; null if the packaged ones are to run.</summary>
    public static byte[]? ReadList()
    {
        while (File.Exists(LuaBundleFiles.CachedManifest))
        {
            var list = File.ReadAllBytes(LuaBundleFiles.CachedManifest);
            if (IsTrusted(list))
                return list;
            Log.Error("The downloaded scripts aren't signed by the operators of this game; they don't run.");
            if (!GoBack())
                break;
        }
        return null;
    }

    /// <summary>
    /// Whether a list may run. A game that has a key for its hot fixes, but never had signed scripts, goes on without.
    /// </summary>
    private static bool IsTrusted(byte[] list) => !OperatorSignature.IsRequired || OperatorSignature.IsValidList(list)
        || !OperatorSignature.HasSignature(list) && !OperatorSignature.HasSignature(LuaBundleFiles.ReadPackagedManifest())
            && !(File.Exists(Previous) && OperatorSignature.HasSignature(File.ReadAllBytes(Previous)));

    /// <summary>Gives up a list that can't be used.</summary>
    public static void DropList()
    {
        if (!GoBack())
            File.Delete(LuaBundleFiles.CachedManifest);
    }
}
