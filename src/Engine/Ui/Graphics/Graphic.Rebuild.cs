namespace Engine;

// Dirty flags and the rebuild that clears them.
public abstract partial class Graphic
{
    private static readonly UiMeshBuilder Builder = new();

    private bool verticesDirty;
    private bool materialDirty;

    [ScriptMember]
    public virtual void MarkVerticesDirty()
    {
        if (!IsRunning || verticesDirty)
            return;
        verticesDirty = true;
        if (!materialDirty)
            CanvasPass.Add(this);
    }

    [ScriptMember]
    public virtual void MarkMaterialDirty()
    {
        if (!IsRunning || materialDirty)
            return;
        materialDirty = true;
        if (!verticesDirty)
            CanvasPass.Add(this);
    }

    /// <summary>Requests a layout rebuild, because the graphic's preferred size may have changed.</summary>
    [ScriptMember]
    public virtual void MarkLayoutDirty()
    {
        if (IsRunning)
            LayoutPass.Mark(RectTransform);
    }

    [ScriptMember]
    public void MarkAllDirty()
    {
        MarkLayoutDirty();
        MarkVerticesDirty();
        MarkMaterialDirty();
    }

    /// <summary>Stores a property's value, and rebuilds the mesh if it is a new one.</summary>
    protected void SetAndRebuild<T>(ref T field, T value)
    {
        if (Change(ref field, value))
            MarkVerticesDirty();
    }

    /// <summary>Brings mesh and material up to date.</summary>
    internal void Rebuild()
    {
        var rebuildMesh = verticesDirty;
        var rebuildMaterial = materialDirty;
        verticesDirty = materialDirty = false;
        if (!IsRunning)
            return;
        if (rebuildMaterial)
        {
            var material = MaterialForRendering;
            // Some mesh effects prepare the mesh for one shader.
            rebuildMesh |= !ReferenceEquals(material.OrNull()?.Shader, CanvasItem.Material.OrNull()?.Shader);
            CanvasItem.Material = material;
        }
        if (rebuildMesh)
            BuildMesh();
        // Without a display there are no textures, but everything else works.
        if (rebuildMaterial && Display.IsOpen)
            CanvasItem.Texture = MainTexture;
        GraphicUpdateComplete();
    }

    private void BuildMesh()
    {
        Builder.Clear();
        PopulateMesh(Builder);
        var components = GameObject.Components;
        for (var i = 0; i < components.Count; i++)
        {
            if (components[i] is MeshEffect effect && !components[i].IsDying)
                effect.ModifyMesh(Builder);
        }
        CanvasItem.SetMesh(Builder);
    }
}
