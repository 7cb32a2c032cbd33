using System.Numerics;

namespace Engine;

/// <summary>A drop shadow: draws an offset, recoloured duplicate behind the graphic.</summary>
[ScriptType("Engine.UI.Shadow")]
public class Shadow : MeshEffect
{
    private const float MaxDistance = 600f;

    private static readonly List<UiVertex> Stream = [];

    [Saved("effectColor"), ScriptMember]
    public Color EffectColor { get; set => SetAndRebuild(ref field, value); } = new(0f, 0f, 0f, 0.5f);

    [Saved("effectDistance"), ScriptMember]
    public Vector2 EffectDistance
    {
        get;
        set => SetAndRebuild(ref field, Vector2.Clamp(value, new Vector2(-MaxDistance), new Vector2(MaxDistance)));
    } = new(1f, -1f);

    /// <summary>Makes the shadow as transparent as the graphic is.</summary>
    [Saved("useGraphicAlpha"), ScriptMember]
    public bool UseGraphicAlpha { get; set => SetAndRebuild(ref field, value); } = true;

    public override void ModifyMesh(UiMeshBuilder mesh)
    {
        if (!IsActiveAndEnabled || mesh.VertexCount == 0)
            return;
        mesh.GetTriangleStream(Stream);
        var count = Stream.Count;
        Stream.EnsureCapacity(count * 2);
        var color = Color32.From(EffectColor);
        for (var i = 0; i < count; i++)
        {
            var vertex = Stream[i];
            if (!CastsShadow(vertex))
                continue;
            Stream.Add(vertex);
            vertex.Position += new Vector3(EffectDistance, 0f);
            vertex.Color = UseGraphicAlpha ? color with { A = (byte)(color.A * vertex.Color.A / 255) } : color;
            Stream[i] = vertex;
        }
        mesh.SetTriangleStream(Stream);
    }

    /// <summary>Lets a subclass leave triangles out; it must answer alike for all three vertices.</summary>
    protected virtual bool CastsShadow(in UiVertex vertex) => true;
}
