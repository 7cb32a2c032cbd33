namespace Brennik;

/// <summary>The base of components that show variables of the nearest <see cref="UIVariableTable"/> on a widget.</summary>
/// <remarks>
/// The table binds objects that were never active. Those get no destruction callback, so a handler may outlive its bind and has to
/// check that its widget still exists; <see cref="Widget{T}"/> does that.
/// </remarks>
[ScriptType("Brennik.UIVariableBind")]
public abstract class UIVariableBind : Behaviour
{
    /// <summary>Whether <see cref="Initialize"/> has run.</summary>
    [NotSaved, ScriptMember] public bool binded;

    /// <summary>The table that the prefab names, if the nearest one above isn't meant.</summary>
    [Saved] internal UIVariableTable? variableTable;

    /// <summary>Whether the object has been freed since it was bound, and may be shown in another screen next.</summary>
    private bool isReused;

    [ScriptMember] public UIVariableTable? VariableTable { get; private set; }

    /// <summary>The module under which missing variables are reported.</summary>
    private protected virtual string LoggerName => GetType().Name;

    /// <summary>
    /// Finds the table and binds, once in each use of the object: what a script moves between screens stays bound to the first. While it is idle it
    /// stays so, too, and nothing has to change if it comes back to the same screen.
    /// </summary>
    public void Initialize()
    {
        if (!binded)
        {
            (binded, isReused) = (true, false);
            RefreshVariableTable();
            BindVariables();
        }
        else if ((isReused || VariableTable == null) && FindTable() is { } table)
        {
            isReused = false;
            if (table == VariableTable)
                return;
            UnbindVariables();
            VariableTable = table;
            BindVariables();
        }
    }

    /// <summary>Searches this object and its ancestors for a table, unless one is known.</summary>
    [ScriptMember]
    public void RefreshVariableTable() => VariableTable = VariableTable.OrNull() ?? FindTable();

    [ScriptMember]
    public UIVariable? FindVariable(string? name) =>
        string.IsNullOrEmpty(name) ? null : VariableTable.OrNull()?.FindVariable(name);

    [ScriptMember] public abstract void BindVariables();

    [ScriptMember] public abstract void UnbindVariables();

    protected override void OnCreate() => Initialize();

    protected override void OnParentChanged()
    {
        if (binded)
            Initialize();
    }

    protected override void OnFreed() => isReused = true;

    protected override void OnDestroy()
    {
        UnbindVariables();
        binded = false;
    }

    /// <summary>Looks a variable up, stores it in the slot and subscribes to both of its events.</summary>
    /// <param name="slot">Where the variable is kept; it must be empty.</param>
    /// <param name="name">The variable's name; an empty one binds nothing.</param>
    /// <param name="changed">The handler of changes.</param>
    /// <param name="initialized">The handler of initial values, if it is a different one.</param>
    /// <returns>Whether a variable was bound.</returns>
    protected bool Subscribe(ref UIVariable? slot, string? name, Action changed, Action? initialized = null)
    {
        Log.Assert(slot is null, "A variable is bound again without having been unbound.");
        Unsubscribe(ref slot, changed, initialized);
        if (string.IsNullOrEmpty(name))
            return false;
        slot = FindVariable(name);
        if (slot is null)
        {
            LogSystem.GetLogger(LoggerName).LogWarning("{0} can not find a variable {1}", Name, name);
            return false;
        }
        slot.OnValueInitialized += initialized ?? changed;
        slot.OnValueChanged += changed;
        return true;
    }

    protected static void Unsubscribe(ref UIVariable? slot, Action changed, Action? initialized = null)
    {
        if (slot is null)
            return;
        slot.OnValueInitialized -= initialized ?? changed;
        slot.OnValueChanged -= changed;
        slot = null;
    }

    private UIVariableTable? FindTable() => variableTable.OrNull() ?? this.GetComponentInParentHard<UIVariableTable>();

    /// <summary>The widget in the field, or else the one on this object, which is then cached; null once the bind is destroyed.</summary>
    protected T? Widget<T>(ref T? field) where T : Component => this == null ? null : field = field.OrNull() ?? GetComponent<T>();
}
