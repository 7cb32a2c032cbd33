using System.Numerics;
using System.Runtime.InteropServices;
using Brennik;

/// <summary>An outline that a shader draws into enlarged quads, so that it adds no vertices. Each outline has a material of its own.</summary>
[ScriptType]
public sealed class OutlineEX : TriangleStreamEffect
{
    private static readonly int ColorId = Shader.Id("_OutlineColor");
    private static readonly int WidthId = Shader.Id("_OutlineWidth");
    private static readonly Color Grey = new(0.5f, 0.5f, 0.5f);

    /// <summary>Like the width, it takes effect with <see cref="RefreshOutLine"/>.</summary>
    [ScriptMember] public Color OutlineColor = Color.White;

    [ScriptMember] public int OutlineWidth;

    /// <summary>A flag for the game's scripts.</summary>
    [ScriptMember] public bool is_instance;

    private Material? ownMaterial;

    [ScriptMember] public Material outlineMaterial => ownMaterial = ownMaterial.OrNull() ?? new Material(Shader.Find("UI/OutlineEx"));

    [ScriptMember]
    public void RefreshOutLine()
    {
        if (Graphic == null || Graphic.Material == null)
        {
            Log.Error(Graphic == null ? "No Graphic Component !" : "No Material !", this);
            return;
        }
        if (Graphic.Canvas is { } canvas)
            canvas.AdditionalShaderChannels |= ShaderChannels.Uv1 | ShaderChannels.Uv2;
        SetParameters(OutlineColor);
        MarkVerticesDirty();
    }

    [ScriptMember] public void SetGreyColor(bool is_grey) => SetParameters(is_grey ? Grey : OutlineColor);

    protected override void OnCreate() => RefreshOutLine();

    protected override void OnEnable()
    {
        base.OnEnable();
        Graphic.OrNull()?.Material = outlineMaterial;
        SetParameters(OutlineColor);
    }

    protected override void OnDisable()
    {
        base.OnDisable();
        Graphic.OrNull()?.Material = null;
    }

    protected override void OnDestroy() => Destroy(ownMaterial);

    protected override List<UiVertex>? Modify(List<UiVertex> verts)
    {
        // Other shaders would fill the enlarged quads with pieces of the neighbouring glyphs.
        if (Graphic.OrNull()?.MaterialForRendering.OrNull()?.Shader.HasProperty(WidthId) != true)
            return null;
        var stream = CollectionsMarshal.AsSpan(verts);
        for (var first = 0; first + 3 <= stream.Length; first += 3)
            Enlarge(stream.Slice(first, 3));
        return verts;
    }

    private void SetParameters(Color color)
    {
        var material = Graphic.OrNull()?.Material;
        // The default material is shared by all other graphics.
        if (material == null || material == Graphic.DefaultMaterial)
            return;
        material.SetColor(ColorId, color);
        material.SetFloat(WidthId, OutlineWidth);
    }

    /// <summary>Grows half a quad by the width. The shader gets the original UV bounds in sets 1 and 2, and the UV size of a unit in set 3.</summary>
    private void Enlarge(Span<UiVertex> triangle)
    {
        var (a, b, c) = (triangle[0], triangle[1], triangle[2]);
        var (first, second) = ((b.Position - a.Position).AsVector2(), (c.Position - b.Position).AsVector2());
        if (first.IsNear(Vector2.Zero) || second.IsNear(Vector2.Zero))
            return;
        var (firstUv, secondUv) = ((b.Uv0 - a.Uv0).AsVector2() / first.Length(), (c.Uv0 - b.Uv0).AsVector2() / second.Length());
        if (MathF.Abs(first.Normalized().X) <= MathF.Abs(second.Normalized().X))
            (first, second, firstUv, secondUv) = (second, first, secondUv, firstUv);
        var uvPerX = first.X > 0f ? firstUv : -firstUv;
        var uvPerY = second.Y > 0f ? secondUv : -secondUv;

        var center = UiVertex.BoundsOf(triangle).Center;
        var uvMin = Vector4.Min(a.Uv0, Vector4.Min(b.Uv0, c.Uv0)).AsVector2();
        var uvMax = Vector4.Max(a.Uv0, Vector4.Max(b.Uv0, c.Uv0)).AsVector2();
        foreach (ref var vertex in triangle)
        {
            var growth = new Vector2(vertex.Position.X > center.X ? 1f : -1f, vertex.Position.Y > center.Y ? 1f : -1f) * OutlineWidth;
            vertex.Position += new Vector3(growth, 0f);
            vertex.Uv0 = new Vector4(vertex.Uv0.AsVector2() + uvPerX * growth.X + uvPerY * growth.Y, 0f, 0f);
            vertex.Uv1 = new Vector4(uvMin, 0f, 0f);
            vertex.Uv2 = new Vector4(uvMax, 0f, 0f);
            vertex.Uv3 = new Vector4(Vector2.Abs(uvPerX + uvPerY), 0f, 0f);
        }
    }
}
