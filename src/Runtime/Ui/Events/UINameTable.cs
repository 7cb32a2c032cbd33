namespace Brennik;

/// <summary>The named widgets of a UI prefab, so that scripts find them by name instead of by path.</summary>
[ScriptType]
public sealed class UINameTable : Behaviour
{
    /// <summary>The authored names; the first lookup consumes them and leaves null.</summary>
    [ScriptMember] public List<BindPair>? binds = [];

    private Dictionary<string, GameObject?>? lookup;

    /// <summary>The widgets by name, built on first use.</summary>
    /// <exception cref="InvalidOperationException">The first lookup found a missing or repeated name.</exception>
    [ScriptMember]
    public Dictionary<string, GameObject?> Lookup
    {
        get
        {
            if (lookup is not null)
                return lookup;
            lookup = new Dictionary<string, GameObject?>(StringComparer.Ordinal);
            foreach (var pair in binds ?? [])
            {
                if (pair.Name is null || !lookup.TryAdd(pair.Name, pair.Widget))
                    throw new InvalidOperationException($"The name table of '{Name}' has a missing or repeated name: '{pair.Name}'.");
            }
            binds = null;
            return lookup;
        }
    }

    [ScriptMember] public GameObject? Find(string name) => Lookup.GetValueOrDefault(name);

    /// <returns>False if the name is taken, in which case the first widget stays.</returns>
    [ScriptMember] public bool Add(string name, GameObject? widget) => Lookup.TryAdd(name, widget);

    /// <summary>A widget and its name.</summary>
    [Saved, ScriptOpen]
    public struct BindPair
    {
        public string? Name;
        public GameObject? Widget;
    }
}
