using System.Diagnostics;
using System.Diagnostics.CodeAnalysis;
using System.Globalization;
using System.Numerics;
using Scripting;

namespace Brennik;

/// <summary>The scripts' toolbox: requests, a cache of values, screenshots, files, layers and tweens.</summary>
[ScriptType(MessageName = "UtilHost")]
public static partial class UtilHost
{
    [OutlivesRestart] private static readonly Dictionary<string, object?> CacheDataDic = new(StringComparer.Ordinal);

    /// <summary>Keeps a value for as long as the process runs. A restart ends functions, and tables that hold functions, objects or instances of the scripts' classes.</summary>
    [ScriptMember] public static void CacheData(string key, object? value) => CacheDataDic[key] = value;

    [ScriptMember] public static void DelCacheData(string key, object? value = null) => CacheDataDic[key] = null;

    /// <summary>Null for an unknown key, and for what a restart has ended.</summary>
    [ScriptMember]
    public static object? GetCacheData(string key)
    {
        var value = CacheDataDic.GetValueOrDefault(key);
        return value is ScriptReference { IsAlive: false } ? null : value;
    }

    /// <summary>Takes the cached tables out of scripts that are about to end.</summary>
    internal static void StoreTables()
    {
        foreach (var (key, value) in CacheDataDic)
        {
            try
            {
                if (value is ScriptTable { IsAlive: true } table)
                    CacheDataDic[key] = new StoredTable(new ScriptBytes(table.State.Encode!.Get<byte[]>(table)));
            }
            catch (ScriptException e)
            {
                Log.Warning($"The cached table '{key}' ends with its scripts: {e.Message}");
            }
        }
    }

    /// <summary>Gives the cached tables to scripts that are about to start.</summary>
    internal static void RestoreTables(ScriptState scripts)
    {
        foreach (var (key, value) in CacheDataDic)
        {
            if (value is StoredTable table)
                CacheDataDic[key] = scripts.Decode!.Get<object?>(table.Content);
        }
    }

    [ScriptMember]
    public static void DeleteFile([AllowNull] string path)
    {
        if (File.Exists(path))
            File.Delete(path);
    }

    /// <returns>0 if the file has at most this many bytes, 1 if there is none, 2 if it is longer.</returns>
    [ScriptMember]
    public static int IsFileInfoLimit(string path, long length)
    {
        var file = new FileInfo(path);
        return !file.Exists ? 1 : file.Length > length ? 2 : 0;
    }

    /// <returns>The file's length in kilobytes, rounded down; −1 if there is none.</returns>
    [ScriptMember]
    public static int GetFileInfoLength(string path)
    {
        var file = new FileInfo(path);
        return file.Exists ? (int)(file.Length / 1024) : -1;
    }

    [ScriptMember]
    public static string GetGameObjectFullPath(GameObject? obj) => obj == null ? "" : obj.Transform.GetHierarchyName();

    /// <summary>Moves all active objects from this one down that carry a renderer to a layer.</summary>
    [ScriptMember]
    public static void SetRendererLayer(GameObject obj, int layer)
    {
        foreach (var renderer in obj.GetComponentsInChildren<Renderer>())
            renderer.GameObject.Layer = layer;
    }

    /// <summary>Moves this object and all active ones below it to a layer.</summary>
    [ScriptMember]
    public static void SetLayer(GameObject obj, int layer)
    {
        obj.Layer = layer;
        foreach (var part in obj.GetComponentsInChildren<Transform>())
            part.GameObject.Layer = layer;
    }

    /// <summary>Has no effect; scripts copy with <see cref="ClipboardTool"/>.</summary>
    [ScriptMember]
    public static void CopyToClipboard([AllowNull] string text)
    {
    }

    /// <summary>Lets the follow camera take its own field of view again.</summary>
    [ScriptMember]
    public static void ForceReSetCamera()
    {
        if (Camera.Main is { IsActiveAndEnabled: true } camera && camera.GetComponentInParent<CameraFollow>() is { } follow)
            follow.FieldOfView = 0f;
    }

    [ScriptMember] public static void SetFilterLogType(LogKind logType) => Log.Filter = logType;

    /// <returns>Milliseconds that the action took.</returns>
    [ScriptMember]
    public static double WatchFunRunTime(Action action, double log_time = 0, string format = "")
    {
        var watch = Stopwatch.StartNew();
        action();
        var elapsed = watch.ElapsedMilliseconds;
        if (elapsed >= log_time)
            Log.Info(string.Create(CultureInfo.InvariantCulture, $"{format} WatchFunRunTime :  {elapsed}"));
        return elapsed;
    }

    [ScriptMember]
    public static Tween TweenTo(Action<float> setter, float start, float end, float duration) => Tweens.Run(setter, start, end, duration, Lifetime.Game);

    /// <summary>The point of the world above a point in the XZ plane.</summary>
    public static Vector3 AddY(Vector2 point, float y = 0f) => new(point.X, y, point.Y);

    /// <summary>A table between the end of its scripts and the start of the next.</summary>
    private sealed record StoredTable(ScriptBytes Content);
}
