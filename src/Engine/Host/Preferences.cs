using System.Text.Encodings.Web;
using System.Text.Json;
using System.Text.Json.Serialization;

namespace Engine;

/// <summary>
/// Small values that the program finds again in its next run. A change reaches the disk within a second; the file is
/// replaced in one step, so it is never half written.
/// </summary>
[ScriptType("Engine.Preferences")]
public static class Preferences
{
    private const int SaveDelay = 1000; // milliseconds: a batch of changes makes one write

    private static readonly JsonSerializerOptions Format = new()
    {
        WriteIndented = true,
        RespectNullableAnnotations = true,
        Encoder = JavaScriptEncoder.UnsafeRelaxedJsonEscaping,
        NumberHandling = JsonNumberHandling.AllowNamedFloatingPointLiterals,
    };

    private static readonly Lock Gate = new();
    private static readonly Lock FileGate = new();
    private static readonly Timer SaveTimer = new(static _ => Save());

    private static Content stored = new();
    private static string? file;
    private static bool isChanged;

    [ScriptMember]
    public static int GetInt(string key, int defaultValue = 0) => Get(stored.Ints, key, defaultValue);

    [ScriptMember]
    public static float GetFloat(string key, float defaultValue = 0f) => Get(stored.Floats, key, defaultValue);

    [ScriptMember]
    public static string GetString(string key, string defaultValue = "") => Get(stored.Texts, key, defaultValue);

    [ScriptMember]
    public static void SetInt(string key, int value) => Set(stored.Ints, key, value);

    [ScriptMember]
    public static void SetFloat(string key, float value) => Set(stored.Floats, key, value);

    [ScriptMember]
    public static void SetString(string key, string value) => Set(stored.Texts, key, value ?? "");

    [ScriptMember]
    public static void DeleteKey(string key)
    {
        lock (Gate)
        {
            if (stored.Remove(key))
                NoteChange();
        }
    }

    /// <summary>Writes what has changed now instead of a little later.</summary>
    [ScriptMember]
    public static void Save()
    {
        lock (FileGate)
        {
            byte[] content;
            lock (Gate)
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
            }
            catch (Exception e) when (e is IOException or UnauthorizedAccessException)
            {
                Log.Error($"The preferences could not be written to '{file}': {e.Message}");
            }
        }
    }

    /// <summary>Takes the values of this file in place of the present ones.</summary>
    internal static void Open(string path)
    {
        Save();
        lock (FileGate)
        {
            var content = Read(path);
            lock (Gate)
            {
                stored = content;
                file = path;
                isChanged = false;
            }
        }
    }

    /// <summary>Writes what has changed and forgets the file: what is set from now on ends with the process.</summary>
    internal static void Close()
    {
        Save();
        lock (Gate)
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
            var aside = $"{path}.broken-{DateTime.Now:yyyyMMdd-HHmmss}";
            File.Move(path, aside, overwrite: true);
            Log.Warning($"The preferences can't be read and start anew; the old file is now '{aside}': {e.Message}");
            return new Content();
        }
    }

    private static T Get<T>(Dictionary<string, T> values, string key, T defaultValue)
    {
        lock (Gate)
            return values.GetValueOrDefault(key, defaultValue);
    }

    private static void Set<T>(Dictionary<string, T> values, string key, T value)
    {
        lock (Gate)
        {
            if (values.TryGetValue(key, out var old) && EqualityComparer<T>.Default.Equals(old, value))
                return;
            stored.Remove(key);
            values[key] = value;
            NoteChange();
        }
    }

    private static void NoteChange()
    {
        if (isChanged)
            return;
        isChanged = true;
        SaveTimer.Change(SaveDelay, Timeout.Infinite);
    }

    private sealed class Content
    {
        public Dictionary<string, int> Ints { get; init; } = [];

        public Dictionary<string, float> Floats { get; init; } = [];

        public Dictionary<string, string> Texts { get; init; } = [];

        /// <summary>A key has one value, whatever its kind.</summary>
        public bool Remove(string key) => Ints.Remove(key) | Floats.Remove(key) | Texts.Remove(key);
    }
}
