using System.Collections.Concurrent;
using System.Diagnostics.CodeAnalysis;
using System.Text;
using System.Text.Encodings.Web;
using System.Text.Json;
using System.Text.Json.Serialization;
using System.Text.Unicode;

namespace Engine;

/// <summary>
/// A persistent key-value store for small settings. A change reaches the disk within a second, or once a full disk has room
/// again; the file is replaced atomically, so it is never half written. Clients that share it keep what the others have saved.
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

    /// <summary>What isn't saved yet, by its key: how to write it, or null to delete it.</summary>
    private static readonly ConcurrentDictionary<string, Action<Content>?> Changes = new();

    private static Content stored = new();
    private static string? file;
    private static bool hasFailed;

    public static int GetInt(string key, int defaultValue = 0) => (int)GetLong(key, defaultValue);

    [ScriptMember("GetInt")]
    public static long GetLong(string key, long defaultValue = 0) => Get(stored.Ints, key, defaultValue);

    public static float GetFloat(string key, float defaultValue = 0f) => (float)GetDouble(key, defaultValue);

    [ScriptMember("GetFloat")]
    public static double GetDouble(string key, double defaultValue = 0.0) => Get(stored.Floats, key, defaultValue);

    public static string GetString(string key, string defaultValue = "") => Get(stored.Texts, key, defaultValue);

    /// <summary>A script's string as it was set, also if it isn't UTF-8.</summary>
    [ScriptMember("GetString")]
    public static byte[] GetBytes(string key, byte[]? defaultValue = null) =>
        Get(stored.Bytes, key, null) ?? (Get(stored.Texts, key, null) is { } text ? Encoding.UTF8.GetBytes(text) : defaultValue ?? []);

    [ScriptMember]
    public static void SetInt(string key, long value) => Set(static content => content.Ints, key, value);

    [ScriptMember]
    public static void SetFloat(string key, double value) => Set(static content => content.Floats, key, value);

    public static void SetString(string key, string? value) => Set(static content => content.Texts, key, value ?? "");

    [ScriptMember("SetString")]
    public static void SetBytes(string key, byte[]? value)
    {
        if (Utf8.IsValid(value))
            SetString(key, Encoding.UTF8.GetString(value ?? []));
        else
            Set(static content => content.Bytes, key, value!);
    }

    [ScriptMember]
    public static void DeleteKey(string key)
    {
        lock (ValuesLock)
        {
            if (stored.Remove(key))
                Change(key, null);
        }
    }

    [ScriptMember]
    public static void DeleteAll()
    {
        lock (ValuesLock)
        {
            foreach (var key in stored.Keys)
                DeleteKey(key);
        }
    }

    /// <summary>Writes what has changed now instead of a little later.</summary>
    [ScriptMember]
    public static void Save()
    {
        lock (FileLock)
        {
            if (file is null || Changes.IsEmpty)
                return;
            var content = Read(file);
            KeyValuePair<string, Action<Content>?>[] changes;
            byte[] bytes;
            lock (ValuesLock)
            {
                // Without a file that can be read, all values are written again.
                content ??= stored;
                changes = Changes.ToArray();
                foreach (var (key, write) in changes)
                {
                    content.Remove(key);
                    write.Raise(content);
                }
                bytes = JsonSerializer.SerializeToUtf8Bytes(content, Format);
            }
            try
            {
                using var target = new AtomicFile(file);
                target.Write(bytes);
                target.FlushToDisk();
                target.Commit();
                hasFailed = false;
            }
            catch (Exception e) when (e is IOException or UnauthorizedAccessException)
            {
                if (!hasFailed)
                    Log.Error($"The preferences can't be written to '{file}' for now: {e.Message}");
                hasFailed = true;
            }
            lock (ValuesLock)
            {
                foreach (var change in hasFailed ? [] : changes)
                    Changes.TryRemove(change);
                if (!Changes.IsEmpty)
                    SaveTimer.Change(hasFailed ? RetryDelay : SaveDelay, Timeout.Infinite);
            }
        }
    }

    /// <summary>Replaces the current values with those of this file.</summary>
    internal static void Open(string path)
    {
        Save();
        lock (FileLock)
        {
            var content = Read(path) ?? new Content();
            lock (ValuesLock)
            {
                stored = content;
                file = path;
                Changes.Clear();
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

    /// <returns>Null if there is no file, or a broken one, which is set aside.</returns>
    private static Content? Read(string path)
    {
        if (!File.Exists(path))
            return null;
        try
        {
            return JsonSerializer.Deserialize<Content>(File.ReadAllBytes(path), Format) ?? throw new JsonException("It is empty.");
        }
        catch (Exception e) when (e is JsonException or IOException or UnauthorizedAccessException)
        {
            Log.Warning($"The preferences can't be read: {e.Message}");
            SetAside(path);
            return null;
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

    private static void Set<T>(Func<Content, Dictionary<string, T>> values, string key, T value)
    {
        lock (ValuesLock)
        {
            if (!values(stored).TryGetValue(key, out var old) || !EqualityComparer<T>.Default.Equals(old, value))
                Change(key, Write(values, key, value));
        }
    }

    // Apart, since the closure would be allocated also where nothing changes.
    private static Action<Content> Write<T>(Func<Content, Dictionary<string, T>> values, string key, T value) => content => values(content)[key] = value;

    private static void Change(string key, Action<Content>? write)
    {
        stored.Remove(key);
        write.Raise(stored);
        if (Changes.IsEmpty)
            SaveTimer.Change(SaveDelay, Timeout.Infinite);
        Changes[key] = write;
    }

    private sealed class Content
    {
        public Dictionary<string, long> Ints { get; init; } = [];

        public Dictionary<string, double> Floats { get; init; } = [];

        public Dictionary<string, string> Texts { get; init; } = [];

        /// <summary>Strings that aren't UTF-8.</summary>
        public Dictionary<string, byte[]> Bytes { get; init; } = [];

        [JsonIgnore] public string[] Keys => [.. Ints.Keys, .. Floats.Keys, .. Texts.Keys, .. Bytes.Keys];

        /// <summary>A key has one value, whatever its type.</summary>
        public bool Remove(string key) => Ints.Remove(key) | Floats.Remove(key) | Texts.Remove(key) | Bytes.Remove(key);
    }
}
