using System.Diagnostics.CodeAnalysis;

namespace Brennik;

/// <summary>
/// A named, typed value that scripts write and binds show. The Init and Set methods differ only in the event they raise, so that
/// a bind can snap to a first value and animate later ones.
/// </summary>
[Saved]
[ScriptType]
public sealed partial class UIVariable
{
    [Saved] private string? name;
    [Saved] private UIVariableType type;
    [Saved] private bool booleanValue;
    [Saved] private long integerValue;
    [Saved] private float floatValue;
    [Saved] private string? stringValue;
    [Saved] private AssetID assetValue = AssetID.Empty;

    [ScriptMember]
    public UIVariable()
    {
    }

    public UIVariable(string name, UIVariableType type)
    {
        this.name = name;
        this.type = type;
    }

    /// <summary>Raised after a Set method has really changed the value.</summary>
    [ScriptMember] public event Action? OnValueChanged;

    /// <summary>Raised after an Init method has really changed the value.</summary>
    [ScriptMember] public event Action? OnValueInitialized;

    internal void ClearHandlers() => OnValueChanged = OnValueInitialized = null;

    [ScriptMember] public string? Name => name;

    [ScriptMember] public UIVariableType Type => type;

    /// <summary>The boxed value of the slot that <see cref="Type"/> selects.</summary>
    public object? ValueObject => type switch
    {
        UIVariableType.Boolean => booleanValue,
        UIVariableType.Integer => integerValue,
        UIVariableType.Float => floatValue,
        UIVariableType.String => stringValue,
        UIVariableType.Asset => assetValue,
        _ => null,
    };

    /// <summary>The integer slot at its full width.</summary>
    public long Int64Value => integerValue;

    [ScriptMember] public bool GetBoolean() => booleanValue;

    /// <summary>The low 32 bits of the integer slot.</summary>
    [ScriptMember] public int GetInteger() => unchecked((int)integerValue);

    [ScriptMember] public float GetFloat() => floatValue;

    [ScriptMember] public string? GetString() => stringValue;

    [ScriptMember] public AssetID GetAsset() => assetValue;

    [ScriptMember] public void InitBoolean(bool value) => Store(ref booleanValue, value, OnValueInitialized);

    [ScriptMember] public void InitInteger(long value) => Store(ref integerValue, value, OnValueInitialized);

    [ScriptMember] public void InitFloat(float value) => StoreFloat(value, OnValueInitialized);

    [ScriptMember] public void InitString(string? value) => Store(ref stringValue, value, OnValueInitialized);

    [ScriptMember] public void SetBoolean(bool value) => Store(ref booleanValue, value, OnValueChanged);

    [ScriptMember] public void SetInteger(long value) => Store(ref integerValue, value, OnValueChanged);

    [ScriptMember] public void SetFloat(float value) => StoreFloat(value, OnValueChanged);

    [ScriptMember] public void SetString(string? value) => Store(ref stringValue, value, OnValueChanged);

    [ScriptMember] public void SetAsset([AllowNull] string bundleName, [AllowNull] string assetName) => SetAsset(new AssetID(bundleName, assetName));

    [ScriptMember] public void SetAsset(AssetID value) => Store(ref assetValue, value, OnValueChanged);

    [ScriptMember] public void ResetAsset() => SetAsset(AssetID.Empty);

    private static void Store<T>(ref T slot, T value, Action? changed)
    {
        if (EqualityComparer<T>.Default.Equals(slot, value))
            return;
        slot = value;
        changed.Raise();
    }

    // Unlike the default comparer, the operator treats every NaN as a change.
    private void StoreFloat(float value, Action? changed)
    {
        if (floatValue == value)
            return;
        floatValue = value;
        changed.Raise();
    }
}
