/*
 * Types that the data and prefab tests save and load. Everything collects the supported kinds of
 * fields, with initial values that let a test tell a kept default from a loaded value. Unsavable
 * holds members that are marked as saved but are refused, and Settings records its callbacks.
 */
using System.Numerics;

namespace Engine.Tests;

/// <summary>A component with one field of every kind.</summary>
public class Everything : WithWords, ISavedCallbacks
{
    public bool flag;
    public byte small;
    public uint bits;
    public long large;
    public ulong largest;
    public float speed = 1.5f;
    public double exact;
    /// <summary>
    /// The lantern prefab stores null here, which must replace this default and not count as
    /// absent.
    /// </summary>
    public string? text = "default";
    public HideFlags options;
    public Vector2 flat;
    public Vector3 place;
    public Quaternion turn;
    public Matrix4 matrix;
    public Color color;
    public Color32 tint;
    public Rect frame;
    public AnimationCurve curve = new();
    public Gradient gradient = new();
    public int[]? numbers;
    public float[]? heights;
    public List<Vector3>? points;
    public List<string?> names = [];
    public HideFlags[] kinds = [];
    public Entry entry;
    public Nested nested = new() { depth = 7 };
    public Nested[] list = [];
    public GameObject? target;
    public Component? part;
    public List<Transform?> bones = [];
    public Settings? settings;
    [NotSaved] public int ignored;
    /// <summary>
    /// The lantern prefab has this value under "oldName", and it is loaded from there in spite of
    /// the other name in the attribute.
    /// </summary>
    [Saved("renamed")] public int oldName;
    public Action? handler;

    /// <summary>
    /// Has no setter, but unlike Unsavable.Twice it has a backing field that a loaded value can go
    /// into.
    /// </summary>
    [Saved] public int[] Sizes { get; } = [];

    [Saved] public string Title { get; init; } = "";

    public bool WasSaved { get; private set; }

    public string AfterLoad { get; private set; } = "";

    public void OnBeforeSave() => WasSaved = true;

    /// <summary>
    /// Keeps what the fields hold at this moment, so a test can see whether they were filled before
    /// the call.
    /// </summary>
    public void OnAfterLoad() => AfterLoad = $"{text} {nested.depth}";
}

public abstract class WithWords : Behaviour
{
    /// <summary>
    /// Private, read-only and declared in a base class: the attribute alone makes it saved.
    /// </summary>
    [Saved] private readonly List<string> words = [];

    public IReadOnlyList<string> Words => words;
}

[Saved]
public sealed class Unsavable
{
    [Saved] public static int shared;
    [Saved] public Action? action;
    public Action? handler;
    public int kept;

    /// <summary>
    /// Computed from another field, so there is nowhere to store a loaded value.
    /// </summary>
    [Saved] public int Twice => kept * 2;
}

[Saved]
public struct Entry
{
    public string bundle;
    public string asset;
}

[Saved]
public class Nested
{
    public int depth;
    public string? label;
    public List<Nested> below = [];
    public Transform? where;
}

[OutlivesRestart]
public sealed class Address : DataAsset
{
    public string server = "";
}

public sealed class Settings : DataAsset
{
    /// <summary>
    /// Static, so it gathers the calls of all Settings objects in the process, in order.
    /// </summary>
    public static readonly List<string> Calls = [];

    public int level;
    public Nested nested = new();
    public Settings? next;

    /// <summary>
    /// Kept from the first read of Summary on; a later change of level does not show in it.
    /// </summary>
    private string? summary;

    /// <summary>Made from the fields once.</summary>
    public string Summary => summary ??= $"{level} {nested.label}";

    protected override void OnEnable() => Calls.Add($"enable {level}");

    protected override void OnDisable() => Calls.Add($"disable {level}");
}
