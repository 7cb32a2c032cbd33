using System.Collections;

namespace Brennik;

// Loading the manifest, assets and scenes. The callback overloads run as coroutines and log errors.
public static partial class AssetManager
{
    /// <summary>Loads the manifest from disk and starts the bundle system.</summary>
    /// <returns>Null if there is no such bundle.</returns>
    public static WaitLoadManifest? LoadLocalManifest(string manifestAssetBundleName)
    {
        Current.Start();
        if (Current.Loader.LoadLocal(manifestAssetBundleName, default, sync: true) is { } bundle)
            return Current.Watch(new WaitLoadManifest(Current.Loader, Current.Versions, bundle));
        Logger.LogError("Can not load local manifest: {0}", manifestAssetBundleName);
        return null;
    }

    /// <summary>Downloads the server's manifest, which replaces the current one, for later runs too.</summary>
    public static WaitLoadManifest LoadRemoteManifest(string manifestAssetBundleName) =>
        Current.Watch(new WaitLoadManifest(Current.Loader, Current.Versions, Current.Loader.LoadRemote(manifestAssetBundleName)));

    /// <param name="manifestAssetBundleName">The manifest's bundle.</param>
    /// <param name="complete">Gets the error, or null.</param>
    public static void LoadRemoteManifest(string manifestAssetBundleName, Action<string?> complete)
    {
        Scheduler.RunCoroutine(Run());

        IEnumerator Run()
        {
            var waiting = LoadRemoteManifest(manifestAssetBundleName);
            yield return waiting;
            complete(waiting.Error);
        }
    }

    public static WaitLoadObject LoadObject(AssetID assetID, Type type) => LoadObject(assetID.BundleName, assetID.AssetName, type);

    /// <summary>Loads a bundle with its dependencies, then an asset from it.</summary>
    public static WaitLoadObject LoadObject(string bundle, string asset, Type type) => LoadObject(bundle, asset, type, sync: false);

    public static WaitLoadObject LoadObjectSync(AssetID assetID, Type type) => LoadObjectSync(assetID.BundleName, assetID.AssetName, type);

    /// <summary>Like <see cref="LoadObject(string, string, Type)"/>, but takes no longer than a frame if the files are on disk.</summary>
    public static WaitLoadObject LoadObjectSync(string bundle, string asset, Type type) => LoadObject(bundle, asset, type, sync: true);

    public static void LoadObject(AssetID assetID, Type type, Action<EngineObject?> complete) =>
        LoadObject(assetID.BundleName, assetID.AssetName, type, complete);

    public static void LoadObject(string bundle, string asset, Type type, Action<EngineObject?> complete) =>
        Scheduler.RunCoroutine(Complete(LoadObject(bundle, asset, type), complete));

    public static void LoadObjectSync(AssetID assetID, Type type, Action<EngineObject?> complete) =>
        LoadObjectSync(assetID.BundleName, assetID.AssetName, type, complete);

    public static void LoadObjectSync(string bundle, string asset, Type type, Action<EngineObject?> complete) =>
        Scheduler.RunCoroutine(Complete(LoadObjectSync(bundle, asset, type), complete));

    /// <summary>
    /// Loads a bundle with its dependencies, then a scene from it. A callback is also called after a failure; whoever waits for the load finds
    /// the reason in its Error.
    /// </summary>
    public static WaitLoadLevel LoadLevel(AssetID assetID, SceneLoadMode mode) => LoadLevel(assetID.BundleName, assetID.AssetName, mode);

    public static WaitLoadLevel LoadLevel(string bundle, string sceneName, SceneLoadMode mode) => LoadLevel(bundle, sceneName, mode, sync: false);

    /// <summary>Like <see cref="LoadLevel(AssetID, SceneLoadMode)"/>, but takes no longer than a frame if the files are on disk.</summary>
    public static WaitLoadLevel LoadLevelSync(AssetID assetID, SceneLoadMode mode) => LoadLevelSync(assetID.BundleName, assetID.AssetName, mode);

    public static WaitLoadLevel LoadLevelSync(string bundle, string sceneName, SceneLoadMode mode) => LoadLevel(bundle, sceneName, mode, sync: true);

    public static void LoadLevel(AssetID assetID, SceneLoadMode mode, Action complete) =>
        LoadLevel(assetID.BundleName, assetID.AssetName, mode, complete);

    /// <param name="bundle">The scene's bundle.</param>
    /// <param name="levelName">The scene's name in the bundle.</param>
    /// <param name="mode">Whether the scene replaces the others.</param>
    /// <param name="complete">Called at the end, also after a failure.</param>
    /// <param name="progress">Called in every frame until then, with a number from 0 to 1.</param>
    public static void LoadLevel(string bundle, string levelName, SceneLoadMode mode, Action complete, Action<float>? progress = null) =>
        Scheduler.RunCoroutine(Complete(LoadLevel(bundle, levelName, mode), complete, progress));

    public static void LoadLevelSync(AssetID assetID, SceneLoadMode mode, Action complete) =>
        LoadLevelSync(assetID.BundleName, assetID.AssetName, mode, complete);

    public static void LoadLevelSync(string bundle, string levelName, SceneLoadMode mode, Action complete) =>
        Scheduler.RunCoroutine(Complete(LoadLevelSync(bundle, levelName, mode), complete, null));

    /// <summary>Adds a scene to another one, with which it is replaced.</summary>
    internal static WaitLoadLevel AddLevel(AssetID assetID, Scene? owner) =>
        LoadLevel(assetID.BundleName, assetID.AssetName, SceneLoadMode.Additive, sync: false, Scenes.TurnWith(owner));

    /// <summary>Opens a bundle synchronously if its files are on disk, and takes a reference on it.</summary>
    public static Bundle? LoadBundleLocal(string bundle) => Current.Bundles.LoadAssetBundleSync(bundle)?.AssetBundle;

    public static EngineObject? LoadObjectLocal(AssetID assetID, Type type) => LoadObjectLocal(assetID.BundleName, assetID.AssetName, type);

    /// <summary>Loads an asset synchronously if its bundle is on disk, and takes a reference on the bundle.</summary>
    public static EngineObject? LoadObjectLocal(string bundle, string asset, Type type)
    {
        if (LoadBundleLocal(bundle) is not { } source)
            return null;
        var loaded = source.Load(asset, type);
        if (loaded == null)
            WarnIfOutdated(source, asset);
        return loaded;
    }

    /// <summary>The names of all assets in a bundle, which is opened for it and keeps a reference.</summary>
    /// <param name="bundle">The bundle's name.</param>
    /// <param name="isFullName">Whether the names include their folders.</param>
    public static string[] GetAssetsNamesInBundle(string bundle, bool isFullName)
    {
        var names = LoadBundleLocal(bundle).OrNull()?.AssetNames ?? [];
        return [.. isFullName ? names : names.Select(static name => name[(name.LastIndexOf('/') + 1)..])];
    }

    /// <summary>Says so if an asset is missing perhaps only because another version of its bundle is open than the manifest's.</summary>
    internal static void WarnIfOutdated(Bundle source, string asset)
    {
        if (Manifest is { } manifest && manifest.GetHash(source.Name) is { IsValid: true } hash && !source.Path.EndsWith(hash.ToString(), StringComparison.Ordinal))
            Log.Warning($"'{asset}' is not in the bundle {source.Name}, which is open in another version than the manifest's; release it to get that one.");
    }

    private static WaitLoadObject LoadObject(string bundle, string asset, Type type, bool sync) =>
        Current.Bundles.LoadAssetBundle(bundle, sync) is { } item
            ? Current.Watch(new WaitLoadObjectFull(item, asset, type, sync), item)
            : new WaitLoadObjectFull($"Load asset bundle {bundle}:{asset} failed.");

    private static WaitLoadLevel LoadLevel(string bundle, string sceneName, SceneLoadMode mode, bool sync, int? turn = null) =>
        Current.Bundles.LoadAssetBundle(bundle, sync, needsAll: true) is { } item
            ? Current.Watch(new WaitLoadLevelFull(item, sceneName, mode, sync, turn ?? Scenes.TakeTurn()), item)
            : new WaitLoadLevelFull($"Load Level {bundle}:{sceneName} failed.");

    private static IEnumerator Complete(WaitLoadObject waiting, Action<EngineObject?> complete)
    {
        yield return waiting;
        Report(waiting.Error);
        complete(waiting.GetObject());
    }

    private static IEnumerator Complete(WaitLoadLevel waiting, Action complete, Action<float>? progress)
    {
        var listener = progress is null ? null : Scheduler.AddFrameListener(() => progress(waiting.Progress), Lifetime.Game);
        try
        {
            yield return waiting;
        }
        finally
        {
            Scheduler.RemoveFrameListener(listener);
        }
        Report(waiting.Error);
        complete();
    }

    private static void Report(string? error)
    {
        if (error is not null)
            Logger.LogError(error);
    }
}
