using System.Diagnostics.CodeAnalysis;
using System.Text;
using System.Text.Encodings.Web;
using System.Text.Json;
using System.Text.Json.Serialization;
using System.Text.Unicode;

namespace Engine;

/// <summary>
/// A persistent key-value store for small settings. A change reaches the disk within a second, or once a full disk has room
/// again; the file is replaced atomically, so it is never half written.
/// </summary>
[ScriptType("Engine.Preferences")]
public static class Preferences
{
    private const int SaveDelay = 1000; // milliseconds: a batch of changes makes one write
    private const int RetryDelay = 10_000; // milliseconds

    private static readonly JsonSerializerOptions Format = new()
    {
        WriteIndented = true,
        RespectNullableAnnotations = true,
        Encoder = JavaScriptEncoder.UnsafeRelaxedJsonEscaping,
        NumberHandling = JsonNumberHandling.AllowNamedFloatingPointLiterals,
    };

    private static readonly Lock ValuesLock = new();
    private static readonly Lock FileLock = new();
    private static readonly Timer SaveTimer = new(static _ => Save());

    private static Content stored = new();
    private static string? file;
    private static bool isChanged;
    private static bool hasFailed;

    [ScriptMember]
    public static int GetInt(string key, int defaultValue = 0) => Get(stored.Ints, key, defaultValue);

    [ScriptMember]
    public static float GetFloat(string key, float defaultValue = 0f) => Get(stored.Floats, key, defaultValue);

    public static string GetString(string key, string defaultValue = "") => Get(stored.Texts, key, defaultValue);

    /// <summary>A script's string as it was set, also if it isn't UTF-8.</summary>
    [ScriptMember("GetString")]
    public static byte[] GetBytes(string key, byte[]? defaultValue = null) =>
        Get(stored.Bytes, key, null) ?? (Get(stored.Texts, key, null) is { } text ? Encoding.UTF8.GetBytes(text) : defaultValue ?? []);

    [ScriptMember]
    public static void SetInt(string key, int value) => Set(stored.Ints, key, value);

    [ScriptMember]
    public static void SetFloat(string key, float value) => Set(stored.Floats, key, value);

    public static void SetString(string key, string? value) => Set(stored.Texts, key, value ?? "");

    [ScriptMember("SetString")]
    public static void SetBytes(string key, byte[]? value)
    {
        if (Utf8.IsValid(value))
            SetString(key, Encoding.UTF8.GetString(value ?? []));
        else
            Set(stored.Bytes, key, value!);
    }

    [ScriptMember]
    public static void DeleteKey(string key)
    {
        lock (ValuesLock)
        {
            if (stored.Remove(key))
                ScheduleSave();
        }
    }

    [ScriptMember]
    public static void DeleteAll()
    {
        lock (ValuesLock)
        {
            stored = new Content();
            ScheduleSave();
        }
    }

    /// <summary>Writes what has changed now instead of a little later.</summary>
    [ScriptMember]
    public static void Save()
    {
        lock (FileLock)
        {
            byte[] content;
            lock (ValuesLock)
            {
                if (!isChanged || file is null)
                    return;
                isChanged = false;
                content = JsonSerializer.SerializeToUtf8Bytes(stored, Format);
            }
            try
            {
                using var target = new AtomicFile(file);
                target.Write(content);
                target.FlushToDisk();
                target.Commit();
                hasFailed = false;
            }
            catch (Exception e) when (e is IOException or UnauthorizedAccessException)
            {
                if (!hasFailed)
                    Log.Error($"The preferences can't be written to '{file}' for now: {e.Message}");
                hasFailed = true;
                lock (ValuesLock)
                    ScheduleSave(RetryDelay);
            }
        }
    }

    /// <summary>Replaces the current values with those of this file.</summary>
    internal static void Open(string path)
    {
        Save();
        lock (FileLock)
        {
            var content = Read(path);
            lock (ValuesLock)
            {
                stored = content;
                file = path;
                isChanged = false;
            }
        }
    }

    /// <summary>Writes what has changed and closes the file; values set afterwards are not persisted.</summary>
    internal static void Close()
    {
        Save();
        lock (ValuesLock)
        {
            stored = new Content();
            file = null;
        }
    }

    private static Content Read(string path)
    {
        if (!File.Exists(path))
            return new Content();
        try
        {
            return JsonSerializer.Deserialize<Content>(File.ReadAllBytes(path), Format) ?? throw new JsonException("It is empty.");
        }
        catch (Exception e) when (e is JsonException or IOException or UnauthorizedAccessException)
        {
            Log.Warning($"The preferences can't be read and were reset: {e.Message}");
            SetAside(path);
            return new Content();
        }
    }

    private static void SetAside(string path)
    {
        try
        {
            var backup = $"{path}.broken-{DateTime.Now:yyyyMMdd-HHmmss}";
            File.Move(path, backup, overwrite: true);
            Log.Info($"The old preferences are now in '{backup}'.");
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            Log.Warning($"The old preferences stay in '{path}': {e.Message}");
        }
    }

    [return: NotNullIfNotNull(nameof(defaultValue))]
    private static T? Get<T>(Dictionary<string, T> values, string key, T? defaultValue)
    {
        lock (ValuesLock)
            return values.TryGetValue(key, out var value) ? value : defaultValue;
    }

    private static void Set<T>(Dictionary<string, T> values, string key, T value)
    {
        lock (ValuesLock)
        {
            if (values.TryGetValue(key, out var old) && EqualityComparer<T>.Default.Equals(old, value))
                return;
            stored.Remove(key);
            values[key] = value;
            ScheduleSave();
        }
    }

    private static void ScheduleSave(int delay = SaveDelay)
    {
        if (isChanged)
            return;
        isChanged = true;
        SaveTimer.Change(delay, Timeout.Infinite);
    }

    private sealed class Content
    {
        public Dictionary<string, int> Ints { get; init; } = [];

        public Dictionary<string, float> Floats { get; init; } = [];

        public Dictionary<string, string> Texts { get; init; } = [];

        /// <summary>Strings that aren't UTF-8.</summary>
        public Dictionary<string, byte[]> Bytes { get; init; } = [];

        /// <summary>A key has one value, whatever its type.</summary>
        public bool Remove(string key) => Ints.Remove(key) | Floats.Remove(key) | Texts.Remove(key) | Bytes.Remove(key);
    }
}
