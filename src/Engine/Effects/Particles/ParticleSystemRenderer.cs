using System.Numerics;

namespace Engine;

/// <summary>Draws the particles of the <see cref="ParticleSystem"/> beside it as quads, with any material.</summary>
[ScriptType("Engine.ParticleSystemRenderer")]
public sealed class ParticleSystemRenderer : EffectRenderer
{
    /// <summary>The distance from the centre of a unit quad to its corners.</summary>
    private const float HalfDiagonal = 0.7072f;

    private ParticleSystem? system;

    [Saved, ScriptMember] public ParticleRenderMode RenderMode { get; set; }

    /// <summary>The length of a stretched particle as a multiple of its size.</summary>
    [Saved, ScriptMember] public float LengthScale { get; set; } = 1f;

    /// <summary>The length that a stretched particle gains for each unit of speed.</summary>
    [Saved, ScriptMember] public float VelocityScale { get; set; } = 0.1f;

    internal override Material FallbackMaterial => EffectMaterials.Particle;

    /// <summary>Particle sizes follow the largest axis of the object's scale.</summary>
    private float SizeScale
    {
        get
        {
            var scale = Vector3.Abs(Transform.LossyScale);
            return MathF.Max(scale.X, MathF.Max(scale.Y, scale.Z));
        }
    }

    internal void Attach(ParticleSystem source)
    {
        system = source;
        source.Renderer = this;
        OnParticlesChanged();
    }

    internal void OnParticlesChanged() => SetQuadCount(system!.ParticleCount);

    internal override unsafe void WriteQuads(Span<EffectVertex> vertices, in Matrix4 cameraToWorld)
    {
        var toWorld = system!.SimulationSpace == ParticleSpace.Local ? Transform.LocalToWorld : Matrix4.Identity;
        fixed (EffectVertex* target = vertices)
        {
            var job = new ParticleQuadJob(system, this, toWorld, SizeScale, cameraToWorld, target);
            var chunks = system.Particles.ChunkCount;
            if (chunks == 1)
                job.Execute(0);
            else
                Jobs.Schedule(job, chunks, batchSize: 1).Complete();
        }
    }

    protected override void OnEnable()
    {
        base.OnEnable();
        if (GetComponent<ParticleSystem>() is { } source)
            Attach(source);
    }

    protected override void OnDisable()
    {
        system.OrNull()?.Renderer = null;
        base.OnDisable();
    }

    // The emitter is always inside, so that a system that is paused off screen wakes up when its emitter comes into view.
    private protected override Bounds WorldBounds()
    {
        if (system == null)
            return new Bounds(Transform.Position, Vector3.Zero);
        var bounds = Transform.LocalToWorld.TransformBounds(system.Shape.Bounds);
        var particles = system.Particles;
        if (particles.Count == 0)
            return bounds;
        var centres = system.SimulationSpace == ParticleSpace.Local ? Transform.LocalToWorld.TransformBounds(particles.Bounds) : particles.Bounds;
        centres.Extents += new Vector3(LargestQuad(system) * HalfDiagonal);
        bounds.Encapsulate(centres);
        return bounds;
    }

    private float LargestQuad(ParticleSystem source)
    {
        var scale = SizeScale;
        var size = source.Particles.MaxStartSize * (source.SizeOverLifetime?.Magnitude ?? 1f) * scale;
        if (RenderMode != ParticleRenderMode.Stretch)
            return size;
        var added = source.VelocityOverLifetime;
        var speed = MathF.Sqrt(source.Particles.MaxSpeedSquared)
            + new Vector3(added.X?.Magnitude ?? 0f, added.Y?.Magnitude ?? 0f, added.Z?.Magnitude ?? 0f).Length();
        if (source.SimulationSpace == ParticleSpace.Local)
            speed *= scale;
        return size * MathF.Max(MathF.Abs(LengthScale), 1f) + speed * MathF.Abs(VelocityScale);
    }
}
