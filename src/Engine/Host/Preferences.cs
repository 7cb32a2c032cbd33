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
    private const int MaxWait = 1000; // milliseconds, for another client that saves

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

    /// <summary>What isn't saved yet, by its key.</summary>
    private static Dictionary<string, Action<Content>> changes = [];

    private static string? file;
    private static bool hasFailed;

    [ScriptMember]
    public static double GetInt(string key, double defaultValue = 0.0) => Get(stored.Ints, key, Whole(defaultValue));

    [ScriptMember]
    public static double GetFloat(string key, double defaultValue = 0.0) => Get(stored.Floats, key, defaultValue);

    public static string GetString(string key, string defaultValue = "") => Get(stored.Texts, key, defaultValue);

    /// <summary>A script's string as it was set, also if it isn't UTF-8.</summary>
    [ScriptMember("GetString")]
    public static byte[] GetBytes(string key, byte[]? defaultValue = null) =>
        Get(stored.Bytes, key, null) ?? (Get(stored.Texts, key, null) is { } text ? Encoding.UTF8.GetBytes(text) : defaultValue ?? []);

    /// <summary>Cuts off a fraction. All whole numbers that a script's number can hold are kept.</summary>
    [ScriptMember]
    public static void SetInt(string key, double value) => Set(static content => content.Ints, key, Whole(value));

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
                Change(key, content => content.Remove(key));
        }
    }

    [ScriptMember]
    public static void DeleteAll()
    {
        lock (ValuesLock)
            Array.ForEach([.. stored.Keys], DeleteKey);
    }

    /// <summary>Writes what has changed now instead of a little later.</summary>
    [ScriptMember]
    public static void Save()
    {
        lock (FileLock)
        {
            if (file is null || changes.Count == 0)
                return;
            var saving = changes;
            try
            {
                using var turn = ProcessLock.Take(file + ".lock", MaxWait);
                // Without a file that can be read, all values are written again.
                var content = Read(file) ?? stored;
                byte[] text;
                lock (ValuesLock)
                {
                    (saving, changes) = (changes, []);
                    foreach (var change in saving.Values)
                        change(content);
                    text = JsonSerializer.SerializeToUtf8Bytes(content, Format);
                }
                AtomicFile.Write(file, text, isDurable: true);
                hasFailed = false;
            }
            catch (Exception e) when (e is IOException or UnauthorizedAccessException)
            {
                if (!hasFailed)
                    Log.Error($"The preferences can't be written to '{file}' for now: {e.Message}");
                hasFailed = true;
                lock (ValuesLock)
                {
                    foreach (var (key, change) in saving)
                        changes.TryAdd(key, change);
                    SaveTimer.Change(RetryDelay, Timeout.Infinite);
                }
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
                (stored, changes, file) = (content, [], path);
        }
    }

    /// <summary>Writes what has changed and closes the file; values set afterwards are not persisted.</summary>
    internal static void Close()
    {
        Save();
        lock (ValuesLock)
            (stored, file) = (new Content(), null);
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

    private static void Set<T>(Func<Content, Dictionary<string, T>> section, string key, T value)
    {
        lock (ValuesLock)
        {
            if (!section(stored).TryGetValue(key, out var old) || !EqualityComparer<T>.Default.Equals(old, value))
                Replace(section, key, value);
        }
    }

    // Apart from Set, which would allocate the closure also for a value that is the same in each frame.
    private static void Replace<T>(Func<Content, Dictionary<string, T>> section, string key, T value) => Change(key, content =>
    {
        content.Remove(key);
        section(content)[key] = value;
    });

    // NaN would stay for good, and without the addition -0.5 would give -0.
    private static double Whole(double number) => double.IsNaN(number) ? 0.0 : Math.Truncate(number) + 0.0;

    private static void Change(string key, Action<Content> change)
    {
        if (changes.Count == 0)
            SaveTimer.Change(SaveDelay, Timeout.Infinite);
        changes[key] = change;
        change(stored);
    }

    private sealed class Content
    {
        public Dictionary<string, double> Ints { get; init; } = [];

        public Dictionary<string, double> Floats { get; init; } = [];

        public Dictionary<string, string> Texts { get; init; } = [];

        /// <summary>Strings that aren't UTF-8.</summary>
        public Dictionary<string, byte[]> Bytes { get; init; } = [];

        [JsonIgnore]
        public IEnumerable<string> Keys => [.. Ints.Keys, .. Floats.Keys, .. Texts.Keys, .. Bytes.Keys];

        /// <summary>A key has one value, whatever its type.</summary>
        public bool Remove(string key) => Ints.Remove(key) | Floats.Remove(key) | Texts.Remove(key) | Bytes.Remove(key);
    }
}
