using System.Globalization;

namespace Brennik;

// What other parts of the client ask of the scripts. A function that the scripts don't have yields a default value.
public sealed partial class GameRoot
{
    public void ExecuteGm(string gm) => executeGm?.Call(gm);

    public double Collectgarbage(string param) => collectgarbage?.Get<double>(param) ?? 0.0;

    public void LuaConsoleGm(string line) => sendInfoToLuaConsole?.Call(line);

    public int GetMainRoleLevel() => getMainRoleLevel?.Get<int>() ?? 0;

    public int[] GetAllResources() => getAllResources?.Get<int[]>() ?? [];

    public int[] GetAllGameObject() => getAllGameObject?.Get<int[]>() ?? [];

    public string GetResTraceBack(int instanceID) => getResLoaderTraceBack?.Get<string>(instanceID) ?? "";

    public string[]? GetAssetBundleLeak() => getAssetBundleLeak?.Get<string[]>();

    /// <summary>Lets the scripts clear their caches and restart.</summary>
    /// <returns>False if they can't.</returns>
    public bool LuaClearCache()
    {
        // The restart inside this call releases all function references.
        if (gameClearCacheRestart is not { } clear)
            return false;
        clear.Call();
        return true;
    }

    public void LuaPlayAudio(string bundleName, string assetName)
    {
        if (playAudio is not null)
            playAudio.Call(bundleName, assetName);
        else if (!isSilenceReported)
        {
            isSilenceReported = true;
            Log.Warning($"The click sound '{assetName}' isn't heard, because the scripts don't define the function PlayAudio(bundle, asset).");
        }
    }

    /// <summary>The time since the start of the program and what the scripts say of their state.</summary>
    [ScriptMember]
    public string GetDebugTrackback() => getDebugTrackback is null
        ? ""
        : string.Create(CultureInfo.InvariantCulture, $"{Time.RealNow}   {getDebugTrackback.Get<string>()}");
}
