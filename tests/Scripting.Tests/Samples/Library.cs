using System.Text;

[assembly: ScriptForeignType(typeof(StringBuilder), "Samples.Text.Builder", "New", "Length", "Append")]
[assembly: ScriptForeignType(typeof(List<int>), "Samples.List_int", "New", "Add")]
[assembly: ScriptForeignType(typeof(Action<string>), "Samples.Action_string")]
[assembly: ScriptForeignType(typeof(Scripting.Tests.Shelf<Scripting.Tests.Book>), "Samples.Shelf_Book")]

namespace Scripting.Tests;

/// <summary>Reached by the name of its type, with all its public members.</summary>
[ScriptOpen]
public sealed class Library
{
    public static Library Main { get; } = new();

    public int Visits { get; set; }

    public Book Lend(string title) => new(title);

    internal string Secret => "";

    public Type Kind => GetType();

    public T Convert<T>(T value) => value;
}

/// <summary>Only its instances are marshalled; no member is exposed.</summary>
public sealed record Book(string Title);

/// <summary>A generic type gets a class for each of its arguments that is named.</summary>
public sealed class Shelf<T>
{
    [ScriptMember] public static Shelf<T> Instance { get; } = new();

    [ScriptMember] public string KindOfBooks => typeof(T).Name;
}

[ScriptType("Samples.Twin")]
public sealed class FirstTwin
{
    [ScriptMember] public string Name => "first";
}

[ScriptType("Samples.Twin", HasNew = true)]
public sealed class SecondTwin
{
    [ScriptMember] public string Name => "second";

    [ScriptMember] public static FirstTwin Brother => new();
}

[ScriptType("Samples.Rare", OnDemand = true, HasNew = true)]
public sealed class Rare
{
    [ScriptMember] public int Value => 1;
}
