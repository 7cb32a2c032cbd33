namespace Scripting.Reference;

/// <summary>What a script writes to get a class.</summary>
internal sealed class ScriptNames
{
    private readonly Dictionary<string, string> byClass = [];
    private readonly HashSet<string> taken = [];

    public ScriptNames(ScriptSurface surface)
    {
        // Where two classes have one name, scripts get the second.
        foreach (var type in surface.Types().Reverse())
        {
            var fullName = type.Symbol.AtRunTime();
            byClass[fullName] = type.Path is null || !taken.Add(type.Path) ? $"reflect(\"{fullName}\")"
                : type.IsOnDemand ? $"require(\"{type.Path}\")"
                : type.Path;
        }
    }

    /// <summary>The name of a class, or else that of the nearest base class that has one; null if scripts can't have it.</summary>
    public string? Of(Type type) => byClass.GetValueOrDefault(type.ToString()) ?? (type.BaseType is { } parent && !IsGeneral(parent) ? Of(parent) : null);

    /// <summary>Whether scripts can do nothing with a class but switch and destroy its objects.</summary>
    private static bool IsGeneral(Type type) =>
        type == typeof(object) || type == typeof(Engine.EngineObject) || type == typeof(Engine.Component) || type == typeof(Engine.Behaviour);
}
