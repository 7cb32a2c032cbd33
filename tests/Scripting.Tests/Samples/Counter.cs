/*
 * Gives the script tests a class to work on, with constants, fields, events, properties,
 * overloads, out parameters and callbacks. State belongs to the instance, except for Made and
 * AnyChanged, which are static and so carry over from one test to the next. Setting Value stores
 * the number and then raises both change events, while the constructor writes the field directly
 * and raises neither. Many methods only return a word or echo an argument, which shows the caller
 * what overload ran and what it received.
 */
using System.Diagnostics.CodeAnalysis;
using System.Numerics;

namespace Scripting.Tests;

/// <summary>A class with every kind of member that scripts can use.</summary>
[ScriptType("Samples.Counter")]
public class Counter
{
    [ScriptMember] public const int Limit = 100;

    [ScriptMember] public static int Made;

    [ScriptMember] public static event Action<int>? AnyChanged;

    private int value;
    private Vector3[] path = [Vector3.Zero, Vector3.One];

    [ScriptMember]
    public Counter(int value = 0)
    {
        this.value = value;
        Made++;
    }

    [ScriptMember] public event Action<int>? Changed;

    /// <summary>Calls back, as the setters of controls do.</summary>
    [ScriptMember]
    public int Value
    {
        get => value;
        set
        {
            // Stored before the events are raised, so that a listener reading Value sees the new
            // number. Assigning the same number again still raises both.
            this.value = value;
            Changed?.Invoke(value);
            AnyChanged?.Invoke(value);
        }
    }

    [ScriptMember, Finite] public Vector3 Position { get; set; }

    [ScriptMember] public Vector3 Start { get; }

    /// <summary>Both accessors copy, as those of meshes do.</summary>
    [ScriptMember]
    public Vector3[] Path
    {
        // A change to an element of the returned array stays in that copy until the whole array is
        // assigned back.
        get => [.. path];
        set => path = [.. value];
    }

    [ScriptMember] public Color Tint { get; set; } = Color.White;

    [ScriptMember] public long Long { get; set; }

    [ScriptMember] public ulong Unsigned { get; set; }

    [ScriptMember] public Shade Shade { get; set; }

    [ScriptMember] public Layers Layers { get; set; }

    [ScriptMember] public string? Text { get; set; }

    [ScriptMember] public object? Anything { get; set; }

    [ScriptMember] public byte[]? Bytes { get; set; }

    [ScriptMember] public Span Span { get; set; } = new(1, 2);

    [ScriptMember] public List<string> Names { get; } = ["a", "b"];

    [ScriptMember] public Dictionary<string, int> Ages { get; } = new() { ["ann"] = 7 };

    [ScriptMember] public LinkedList<int> Chain { get; } = new([4, 5]);

    [ScriptMember] public Func<int, int>? Rule { get; set; }

    [ScriptMember] public int? Perhaps { get; set; }

    [ScriptMember] public string ReadOnly { get; private set; } = "fixed";

    public string Secret => "not for scripts";

    [ScriptMember] public static int Twice(int number) => number * 2;

    [ScriptMember] public string Kind(bool value) => "bool";

    [ScriptMember] public string Kind(float value) => "float";

    [ScriptMember] public string Kind(long value) => "long";

    [ScriptMember] public string Kind(Vector3 value) => "vector";

    [ScriptMember] public string Kind(Action value) => "function";

    [ScriptMember] public string Kind(object value) => $"other {value}";

    [ScriptMember] public string Pick(string name, int number = 0) => name;

    [ScriptMember] public string Pick(bool any) => "any";

    /// <summary>
    /// Shows whether a callback arrived, without calling it: 90 degrees give 91 with one and 90
    /// without.
    /// </summary>
    [ScriptMember] public float Turn([Finite] float degrees, float seconds, Action? completed) => degrees + (completed is null ? 0f : 1f);

    [ScriptMember] public string TitleOf([AllowNull] string name) => name ?? "none";

    /// <summary>
    /// The second argument is the separator: "a", "+", "b", "c" give "a+b+c", and "a" alone gives
    /// "a".
    /// </summary>
    [ScriptMember] public string Join(string first, string second = "-", params object[] rest) => string.Join(second, rest.Prepend(first));

    [ScriptMember]
    public bool Split(int number, out int half, out Vector3 rest)
    {
        // 7 gives a half of 3, a rest of (1, 0, 0) and true; 1 gives 0, the same rest and false.
        half = number / 2;
        rest = new Vector3(number % 2, 0f, 0f);
        return number > 1;
    }

    [ScriptMember] public Vector3 GetPosition() => Position;

    [ScriptMember] public int Sum(int[] numbers) => numbers.Sum();

    [ScriptMember]
    public void KeepEven([Filled] List<int> numbers)
    {
        // Changes the caller's list in place, then appends how many numbers were kept: 1, 2, 3, 4
        // become 2, 4, 2.
        numbers.RemoveAll(static number => number % 2 != 0);
        numbers.Add(numbers.Count);
    }

    [ScriptMember] public string NameOf(Type type) => type.Name;

    [ScriptMember] public char Next(char character) => (char)(character + 1);

    [ScriptMember] public int Ask(Func<int, string, int> question) => question(3, "x");

    [ScriptMember]
    public void Blend(int times, Func<Shade, Shade> next)
    {
        // Each result is stored and becomes the input of the next call, so Shade keeps the last
        // one if a call throws.
        for (var i = 0; i < times; i++)
            Shade = next(Shade);
    }

    [ScriptMember] public void Throw(string message) => throw new InvalidOperationException(message);

    [ScriptMember] public Action Greeter(string name) => () => Text = $"hello {name}";
}
