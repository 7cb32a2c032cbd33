namespace EmojiTextSpace;

/// <summary>A drop shadow under the characters and lines of an <see cref="EmojiText"/>, but not under its emoji.</summary>
public sealed class EmojiTextShadow : Shadow
{
    public override void ModifyMesh(UiMeshBuilder mesh)
    {
        if (Graphic is EmojiText)
            base.ModifyMesh(mesh);
    }

    // Quad indices can't tell: lines add quads to the mesh, and long emoji merge theirs.
    protected override bool CastsShadow(in UiVertex vertex) => vertex.Uv1.X <= 0f;
}
