namespace Scripting;

/// <summary>A type that scripts can use, or whose objects they can hold. Its members are only described once it is used.</summary>
internal sealed unsafe class ScriptClass(int number, string typeName, string? path)
{
    private readonly List<nint> describers = [];

    public int Number { get; } = number;

    /// <summary>The C# type's name as the runtime writes it.</summary>
    public string TypeName { get; } = typeName;

    /// <summary>The dotted name in the scripts' global table, if it has one.</summary>
    public string? Path { get; } = path;

    /// <summary>True for a class that is only there once a script requires it by its path.</summary>
    public bool IsOnDemand { get; init; }

    /// <summary>True if scripts may ask for the class by the name of its type.</summary>
    public bool IsOpen { get; init; }

    /// <summary>The values of an enum, as in "Off=0 On=1".</summary>
    public string? EnumValues { get; init; }

    /// <summary>Known once the class was described.</summary>
    public Type? Type { get; set; }

    /// <summary>For delegate types: creates a callback from a Lua function.</summary>
    public Func<CallbackSource, ScriptCallback>? CallbackFactory { get; set; }

    public void Add(delegate*<ScriptClassBuilder, void> describer) => describers.Add((nint)describer);

    public void Describe(ScriptClassBuilder builder)
    {
        foreach (var describer in describers)
            ((delegate*<ScriptClassBuilder, void>)describer)(builder);
    }
}
