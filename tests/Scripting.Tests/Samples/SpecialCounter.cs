namespace Scripting.Tests;

/// <summary>Inherits members, adds an overload to one and has extension members.</summary>
[ScriptType("Samples.SpecialCounter", HasNew = true)]
public class SpecialCounter : Counter
{
    [ScriptMember] public string Kind(string value) => "text";
}

/// <summary>No class of its own: scripts see the nearest base type.</summary>
public sealed class HiddenCounter : SpecialCounter;

public static class CounterExtensions
{
    [ScriptMember] public static int Add(this Counter counter, int number) => counter.Value += number;

    [ScriptVariable("label")] public static string GetLabel(this Counter counter) => counter.Text ?? "none";

    [ScriptVariable("label")] public static void SetLabel(this Counter counter, string label) => counter.Text = label.ToUpperInvariant();
}
