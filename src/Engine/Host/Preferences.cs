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

    /// <summary>A key has one value, whatever its type.</summary>
    private static Dictionary<string, object> stored = [];

    /// <summary>What isn't saved yet; null deletes.</summary>
    private static Dictionary<string, object?> changes = [];

    private static string? file;
    private static bool hasFailed;

    [ScriptMember]
    public static long GetInt(string key, long defaultValue = 0) => Get(key, defaultValue);

    [ScriptMember]
    public static double GetFloat(string key, double defaultValue = 0.0) => Get(key, defaultValue);

    public static string GetString(string key, string defaultValue = "") => Get(key, defaultValue);

    /// <summary>A script's string as it was set, also if it isn't UTF-8.</summary>
    [ScriptMember("GetString")]
    public static byte[] GetBytes(string key, byte[]? defaultValue = null) =>
        Get<byte[]?>(key, null) ?? (Get<string?>(key, null) is { } text ? Encoding.UTF8.GetBytes(text) : defaultValue ?? []);

    [ScriptMember]
    public static void SetInt(string key, long value) => Set(key, value);

    [ScriptMember]
    public static void SetFloat(string key, double value) => Set(key, value);

    public static void SetString(string key, string? value) => Set(key, value ?? "");

    [ScriptMember("SetString")]
    public static void SetBytes(string key, byte[]? value)
    {
        if (Utf8.IsValid(value))
            SetString(key, Encoding.UTF8.GetString(value ?? []));
        else
            Set(key, value!);
    }

    [ScriptMember]
    public static void DeleteKey(string key)
    {
        lock (ValuesLock)
        {
            if (stored.Remove(key))
                NoteChange(key, null);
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
            if (file is null || changes.Count == 0)
                return;
            var saving = changes;
            try
            {
                Directory.CreateDirectory(Path.GetDirectoryName(file)!);
                IDisposable? turn = null;
                SpinWait.SpinUntil(() => (turn = ProcessLock.TryTake(file + ".lock")) is not null, MaxWait);
                using (turn)
                using (var target = new AtomicFile(file))
                {
                    var others = Read(file);
                    lock (ValuesLock)
                    {
                        (saving, changes) = (changes, []);
                        // Without a file that can be read, all values are written again.
                        others ??= new(stored);
                    }
                    foreach (var (key, value) in saving)
                    {
                        others.Remove(key);
                        if (value is not null)
                            others.Add(key, value);
                    }
                    target.Write(JsonSerializer.SerializeToUtf8Bytes(Content.Of(others), Format));
                    target.FlushToDisk();
                    target.Commit();
                    hasFailed = false;
                }
            }
            catch (Exception e) when (e is IOException or UnauthorizedAccessException)
            {
                if (!hasFailed)
                    Log.Error($"The preferences can't be written to '{file}' for now: {e.Message}");
                hasFailed = true;
                lock (ValuesLock)
                {
                    foreach (var (key, value) in saving)
                        changes.TryAdd(key, value);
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
            var content = Read(path) ?? [];
            lock (ValuesLock)
                (stored, changes, file) = (content, [], path);
        }
    }

    /// <summary>Writes what has changed and closes the file; values set afterwards are not persisted.</summary>
    internal static void Close()
    {
        Save();
        lock (ValuesLock)
            (stored, file) = ([], null);
    }

    /// <returns>Null if there is no file, or a broken one, which is set aside.</returns>
    private static Dictionary<string, object>? Read(string path)
    {
        if (!File.Exists(path))
            return null;
        try
        {
            return JsonSerializer.Deserialize<Content>(File.ReadAllBytes(path), Format)?.ToValues() ?? throw new JsonException("It is empty.");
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

    private static T Get<T>(string key, T defaultValue)
    {
        lock (ValuesLock)
            return stored.TryGetValue(key, out var value) && value is T known ? known : defaultValue;
    }

    private static void Set<T>(string key, T value)
        where T : notnull
    {
        lock (ValuesLock)
        {
            if (stored.TryGetValue(key, out var old) && old is T known && EqualityComparer<T>.Default.Equals(known, value))
                return;
            stored[key] = value;
            NoteChange(key, value);
        }
    }

    private static void NoteChange(string key, object? value)
    {
        if (changes.Count == 0)
            SaveTimer.Change(SaveDelay, Timeout.Infinite);
        changes[key] = value;
    }

    /// <summary>The file, which has a section for each type.</summary>
    private sealed class Content
    {
        public Dictionary<string, long> Ints { get; init; } = [];

        public Dictionary<string, double> Floats { get; init; } = [];

        public Dictionary<string, string> Texts { get; init; } = [];

        /// <summary>Strings that aren't UTF-8.</summary>
        public Dictionary<string, byte[]> Bytes { get; init; } = [];

        public static Content Of(Dictionary<string, object> values)
        {
            return new Content { Ints = Only<long>(), Floats = Only<double>(), Texts = Only<string>(), Bytes = Only<byte[]>() };

            Dictionary<string, T> Only<T>() => values.Where(static pair => pair.Value is T).ToDictionary(static pair => pair.Key, static pair => (T)pair.Value);
        }

        public Dictionary<string, object> ToValues()
        {
            IEnumerable<KeyValuePair<string, object>> Section<T>(Dictionary<string, T> values) => values.Select(static pair => KeyValuePair.Create(pair.Key, (object)pair.Value!));
            return new(Section(Ints).Concat(Section(Floats)).Concat(Section(Texts)).Concat(Section(Bytes)).DistinctBy(static pair => pair.Key));
        }
    }
}
