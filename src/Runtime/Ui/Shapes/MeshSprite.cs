using System.Numerics;

/// <summary>Shows a sprite in the world through the mesh renderer on its object. All instances share one material.</summary>
[ScriptType]
[Requires(typeof(MeshFilter))]
[Requires(typeof(MeshRenderer))]
public sealed class MeshSprite : Behaviour
{
    [Saved] private Sprite? m_sprite;

    private Mesh? generated;

    [ScriptMember]
    public Sprite? sprite
    {
        get => m_sprite;
        set
        {
            m_sprite = value;
            SetMainTexture();
            GenerateFilter();
        }
    }

    [OutlivesRestart]
    private static Material SharedMaterial =>
        field = field.OrNull() ?? new Material(Shader.Find("UI/SpriteMesh")) { HideFlags = HideFlags.DontUnload };

    /// <summary>Gives the mesh filter a new mesh of the sprite's outline; without a sprite it keeps its mesh.</summary>
    [ScriptMember]
    public void GenerateFilter()
    {
        if (m_sprite == null)
            return;
        Destroy(generated);
        generated = new Mesh
        {
            Name = m_sprite.Name,
            Vertices = Array.ConvertAll(m_sprite.Vertices, static point => new Vector3(point, 0f)),
            Uv = m_sprite.Uv,
            Triangles = m_sprite.Triangles,
        };
        generated.RecalculateBounds();
        GameObject.GetOrAddComponent<MeshFilter>().SharedMesh = generated;
    }

    protected override void OnCreate()
    {
        GameObject.GetOrAddComponent<MeshRenderer>().SharedMaterial = SharedMaterial;
        if (m_sprite != null)
            sprite = m_sprite;
    }

    protected override void OnDestroy() => Destroy(generated);

    private void SetMainTexture()
    {
        var block = new PropertyBlock();
        if (m_sprite != null)
            block.SetTexture("_MainTex", m_sprite.Texture);
        GameObject.GetOrAddComponent<MeshRenderer>().SetPropertyBlock(block);
    }
}
