namespace Brennik;

/// <summary>The variables of a UI prefab, on its root. It connects the binds below it, also those on objects that are still inactive.</summary>
[ScriptType]
public sealed class UIVariableTable : Behaviour
{
    /// <summary>The declared variables. Replacing them after the first lookup doesn't affect lookups.</summary>
    [ScriptMember] public UIVariable[]? variables;

    private Dictionary<string, UIVariable>? lookup;

    /// <returns>The variable of that name, or null.</returns>
    /// <exception cref="InvalidOperationException">The first lookup found a variable with a missing or repeated name.</exception>
    [ScriptMember]
    public UIVariable? FindVariable(string name)
    {
        if (lookup is null)
        {
            lookup = new Dictionary<string, UIVariable>(StringComparer.Ordinal);
            foreach (var variable in variables ?? [])
            {
                if (variable?.Name is not { } key || !lookup.TryAdd(key, variable))
                    throw new InvalidOperationException($"The variable table of '{Name}' has a missing or repeated name: '{variable?.Name}'.");
            }
        }
        return lookup.GetValueOrDefault(name);
    }

    protected override void OnCreate() => InitializeBinds(Transform);

    /// <summary>A handler may hold its variable, which would keep both alive.</summary>
    protected override void OnDestroy()
    {
        foreach (var variable in variables ?? [])
            variable?.ClearHandlers();
    }

    private static void InitializeBinds(Transform transform)
    {
        var binds = ListPool<UIVariableBind>.Get();
        transform.GameObject.GetComponents(binds);
        foreach (var bind in binds)
        {
            try
            {
                bind.Initialize();
            }
            catch (Exception e)
            {
                Log.Exception(e, bind);
            }
        }
        ListPool<UIVariableBind>.Release(binds);

        for (var i = 0; i < transform.ChildCount; i++)
        {
            var child = transform.GetChild(i);
            if (!child.HasComponent<UIVariableTable>())
                InitializeBinds(child);
        }
    }
}
