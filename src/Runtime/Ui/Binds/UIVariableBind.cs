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

    /// <summary>Whether the object comes from a pool, and may be shown in another screen than before.</summary>
    private bool isReused;

    [ScriptMember] public UIVariableTable? VariableTable { get; private set; }

    /// <summary>The module under which missing variables are reported.</summary>
    private protected virtual string LoggerName => GetType().Name;

    /// <summary>Finds the table and binds, unless that has been done.</summary>
    public void Initialize()
    {
        if (binded)
            return;
        binded = true;
        RefreshVariableTable();
        BindVariables();
    }

    /// <summary>Searches this object and its ancestors for a table, unless one is known.</summary>
    [ScriptMember]
    public void RefreshVariableTable() =>
        VariableTable = VariableTable.OrNull() ?? variableTable.OrNull() ?? this.GetComponentInParentHard<UIVariableTable>();

    [ScriptMember]
    public UIVariable? FindVariable(string? name) =>
        string.IsNullOrEmpty(name) ? null : VariableTable.OrNull()?.FindVariable(name);

    [ScriptMember] public abstract void BindVariables();

    [ScriptMember] public abstract void UnbindVariables();

    protected override void OnCreate()
    {
        Initialize();
        // An object that was never active isn't told of its new parents.
        OnParentChanged();
    }

    protected override void OnFreed() => isReused = true;

    /// <summary>What was outside all screens, or comes from a pool, joins the one that it is put under. What a script moves between screens stays bound.</summary>
    protected override void OnParentChanged()
    {
        if (!binded || variableTable != null || (VariableTable != null && !isReused) || this.GetComponentInParentHard<UIVariableTable>() is not { } nearest)
            return;
        isReused = false;
        if (nearest == VariableTable)
            return;
        UnbindVariables();
        VariableTable = nearest;
        BindVariables();
    }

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

    /// <summary>The widget in the field, or else the one on this object, which is then cached; null once the bind is destroyed.</summary>
    protected T? Widget<T>(ref T? field) where T : Component => this == null ? null : field = field.OrNull() ?? GetComponent<T>();
}
