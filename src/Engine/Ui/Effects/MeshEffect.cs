namespace Engine;

/// <summary>
/// Modifies the mesh of the graphic on the same object, which is rebuilt when an effect is enabled or disabled. Effects run in component
/// order.
/// </summary>
[ScriptType("Engine.UI.MeshEffect")]
public abstract class MeshEffect : UiBehaviour
{
    /// <summary>The graphic that the effect works on.</summary>
    protected Graphic? Graphic => field != null ? field : field = GetComponent<Graphic>();

    /// <summary>Called while the component is disabled too.</summary>
    [ScriptMember]
    public abstract void ModifyMesh(UiMeshBuilder mesh);

    /// <summary>Applies the effect to an ordinary mesh.</summary>
    [ScriptMember]
    public void ModifyMesh(Mesh mesh)
    {
        var builder = new UiMeshBuilder();
        builder.ReadFrom(mesh);
        ModifyMesh(builder);
        builder.WriteTo(mesh);
    }

    protected override void OnEnable() => MarkVerticesDirty();

    protected override void OnDisable() => MarkVerticesDirty();

    /// <summary>Stores a property's value, and rebuilds the mesh if it is a new one.</summary>
    protected void SetAndRebuild<T>(ref T field, T value)
    {
        if (Change(ref field, value))
            MarkVerticesDirty();
    }

    protected void MarkVerticesDirty() => Graphic.OrNull()?.MarkVerticesDirty();
}
