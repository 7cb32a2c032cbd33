namespace Engine;

/// <summary>Changes the mesh of the graphic on the same object, after it and the effects before this one have built it.</summary>
public interface IMeshEffect
{
    /// <summary>Called while the component is disabled too.</summary>
    void ModifyMesh(UiMeshBuilder mesh);
}

/// <summary>The base of mesh effects. It has the mesh built anew when it is switched on or off.</summary>
[ScriptType("Engine.UI.MeshEffect")]
public abstract class MeshEffect : UiBehaviour, IMeshEffect
{
    /// <summary>The graphic that the effect works on.</summary>
    protected Graphic? Graphic => field != null ? field : field = GetComponent<Graphic>();

    [ScriptMember]
    public abstract void ModifyMesh(UiMeshBuilder mesh);

    /// <summary>Does the same to a finished mesh.</summary>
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

    protected void MarkVerticesDirty()
    {
        var graphic = Graphic;
        if (graphic != null)
            graphic.MarkVerticesDirty();
    }
}
