using System.Numerics;

namespace Fennix;

/// <summary>Draws a particle system as quads of a UI mesh, which is batched, masked and ordered like any other graphic.</summary>
[ScriptType("Fennix")]
[Requires(typeof(ParticleSystem))]
public sealed class Fennix : MaskableGraphic
{
    /// <summary>Keeps the mesh within 65,000 vertices.</summary>
    private const int MaxQuads = 16250;

    private readonly KeywordVariant clipVariant = new("ENABLE_CLIP_RECT_OLD_FENNIX");

    [Saved] private float m_StretchedSpeedScale = 1f;
    [Saved] private float m_StretchedLenghScale = 1f;

    /// <summary>Whether stencil masks apply.</summary>
    [Saved] internal bool m_SupportClip;

    [Saved] internal bool m_IgnoreTimescale;

    private ParticleSystemRenderer? m_ParticleSystemRenderer;
    private int shownCount;

    /// <summary>The class itself, which scripts may also call <c>Fennix.Fennix</c>.</summary>
    [ScriptMember("Fennix")] public static Type Class => typeof(Fennix);

    [Saved("m_ParticleSystem"), ScriptMember]
    public ParticleSystem? ParticleSystem
    {
        get;
        set
        {
            if (Brennik.EffectProperty.Set(ref field, value))
                MarkAllDirty();
        }
    }

    [Saved("m_RenderMode"), ScriptMember]
    public FennixRenderMode RenderMode
    {
        get;
        set
        {
            if (Brennik.EffectProperty.Set(ref field, value))
                MarkAllDirty();
        }
    }

    public override Texture? MainTexture => Material.OrNull()?.MainTexture.OrNull() ?? base.MainTexture;

    public override void MarkMaterialDirty()
    {
        base.MarkMaterialDirty();
        m_ParticleSystemRenderer.OrNull()?.SharedMaterial = Material;
    }

    public override Material? ModifyMaterial(Material? material) => m_SupportClip ? clipVariant.Of(base.ModifyMaterial(material)) : material;

    protected override void OnCreate()
    {
        var renderer = GetComponent<ParticleSystemRenderer>();
        if (renderer != null && Material == DefaultMaterial)
            Material = renderer.SharedMaterial;
        if (renderer is { RenderMode: ParticleRenderMode.Stretch })
            RenderMode = FennixRenderMode.StreachedBillboard;
        base.OnCreate();
        ParticleSystem = GetComponent<ParticleSystem>();
        m_ParticleSystemRenderer = renderer;
    }

    protected override void OnDestroy()
    {
        base.OnDestroy();
        clipVariant.Release();
    }

    protected override void OnFrame()
    {
        m_ParticleSystemRenderer.OrNull()?.Enabled = false;
        if (ParticleSystem == null)
            return;
        if (m_IgnoreTimescale)
            ParticleSystem.SetIgnoresTimeScale(GameObject, true);
        // A system that was cleared, or has just ended, no longer plays, but its last particles must go.
        if (ParticleSystem.IsPlaying || ParticleSystem.ParticleCount != shownCount)
            MarkVerticesDirty();
    }

    protected override void PopulateMesh(UiMeshBuilder mesh)
    {
        if (ParticleSystem is not { IsDestroyed: false } system)
        {
            base.PopulateMesh(mesh);
            return;
        }
        shownCount = system.ParticleCount;
        var wanted = Math.Min(shownCount, MaxQuads);
        var buffer = System.Buffers.ArrayPool<Particle>.Shared.Rent(wanted);
        var count = system.GetParticles(buffer.AsSpan(0, wanted));
        var toLocal = system.SimulationSpace == ParticleSpace.World ? Transform.WorldToLocal : Matrix4.Identity;
        // Shaders for the UI decode the colours of vertices, those for the world don't.
        var isForUi = Material!.HasProperty("_UiDepthTest");
        foreach (ref readonly var particle in buffer.AsSpan(0, count))
        {
            var color = isForUi ? particle.Color : Color32.From(particle.Color.ToColor().ToLinear());
            AddParticle(mesh, system, particle with { Color = color }, toLocal.TransformPoint(particle.Position));
        }
        System.Buffers.ArrayPool<Particle>.Shared.Return(buffer);
    }

    private void AddParticle(UiMeshBuilder mesh, ParticleSystem system, in Particle particle, Vector3 center)
    {
        var age = 1f - particle.RemainingLifetime / particle.StartLifetime;
        var size = particle.Size;
        var angles = particle.Rotation;
        if (RenderMode == FennixRenderMode.StreachedBillboard)
        {
            var velocity = particle.Velocity + system.VelocityOverLifetime.Evaluate(age, particle.RandomSeed);
            var speed = velocity.Length();
            var angle = speed > 0f ? float.RadiansToDegrees(MathF.Acos(Math.Clamp(velocity.Y / speed, -1f, 1f))) : 0f;
            angles = new Vector3(0f, 0f, velocity.X < 0f ? angle : -angle);
            size.Y = size.Y * m_StretchedLenghScale + speed * m_StretchedSpeedScale;
        }

        var rotation = Rotations.Euler(angles);
        var right = Vector3.Transform(new Vector3(size.X / 2f, 0f, 0f), rotation);
        var up = Vector3.Transform(new Vector3(0f, size.Y / 2f, 0f), rotation);
        var uv = system.Sheet.FrameUv(age, particle.RandomSeed);
        var first = mesh.VertexCount;
        mesh.AddVertex(center - right - up, particle.Color, new Vector2(uv.X, uv.Y));
        mesh.AddVertex(center - right + up, particle.Color, new Vector2(uv.X, uv.W));
        mesh.AddVertex(center + right + up, particle.Color, new Vector2(uv.Z, uv.W));
        mesh.AddVertex(center + right - up, particle.Color, new Vector2(uv.Z, uv.Y));
        mesh.AddTriangle(first, first + 1, first + 2);
        mesh.AddTriangle(first + 2, first + 3, first);
    }
}
