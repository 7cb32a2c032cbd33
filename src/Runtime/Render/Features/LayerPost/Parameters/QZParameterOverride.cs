using QZPostProcessing;

[assembly: ScriptForeignType(typeof(QZParameterOverride<float>), "QZPostProcessing.QZParameterOverride_float")]

namespace QZPostProcessing;

/// <summary>A setting of an effect, which takes part in blending only while it is overridden.</summary>
[ScriptType("QZPostProcessing.QZParameterOverride")]
public abstract class QZParameterOverride
{
    [ScriptMember] public bool overrideState;

    [ScriptMember] public abstract int GetHash();

    public T GetValue<T>() => ((QZParameterOverride<T>)this).value;

    /// <summary>Sets the value to a blend of two parameters of the same class.</summary>
    internal abstract void Interp(QZParameterOverride from, QZParameterOverride to, float t);

    /// <summary>Takes the value, but not the override flag, of a parameter of the same class.</summary>
    internal abstract void SetValue(QZParameterOverride parameter);

    /// <summary>The owning settings have been loaded, created or copied.</summary>
    internal virtual void OnEnable()
    {
    }
}

/// <summary>A parameter of any type. Unless a derived class says otherwise, it switches instead of blending.</summary>
public class QZParameterOverride<T> : QZParameterOverride
{
    [ScriptMember] public T value;

    [ScriptMember]
    public QZParameterOverride() => value = default!;

    [ScriptMember]
    public QZParameterOverride(T value) => this.value = value;

    [ScriptMember]
    public QZParameterOverride(T value, bool overrideState) => (this.value, this.overrideState) = (value, overrideState);

    public static implicit operator T(QZParameterOverride<T> parameter) => parameter.value;

    [ScriptMember] public virtual void Interp(T from, T to, float t) => value = t > 0f ? to : from;

    /// <summary>Sets the value and the override flag.</summary>
    [ScriptMember] public void Override(T x) => (value, overrideState) = (x, true);

    public override int GetHash() => unchecked(8993 + 23 * (overrideState ? 1 : 0) + (value?.GetHashCode() ?? 0));

    internal sealed override void Interp(QZParameterOverride from, QZParameterOverride to, float t) => Interp(from.GetValue<T>(), to.GetValue<T>(), t);

    internal override void SetValue(QZParameterOverride parameter) => value = parameter.GetValue<T>();
}
