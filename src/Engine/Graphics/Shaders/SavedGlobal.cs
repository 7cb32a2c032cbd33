namespace Engine;

/// <summary>A snapshot of one global shader value, taken by <see cref="Shader.SaveGlobal"/>.</summary>
public readonly struct SavedGlobal
{
    private readonly int id;
    private readonly PropertyValue value;

    internal SavedGlobal(int id, in PropertyValue value)
    {
        this.id = id;
        this.value = value;
    }

    /// <summary>Writes the value back; one that wasn't set is unset again.</summary>
    public void Restore() => ShaderValues.Global.Set(id, value);
}
