/*
 * Turns live particles into four vertices each, in world space. Execute handles one chunk: it
 * derives the quad's axes from the camera or the ground plane, then sizes, turns, colours and
 * writes each particle. Stretch replaces those axes for particles drawn along their velocity.
 * Chunks write to separate ranges of the shared target, which needs room for four vertices per
 * particle, and the particle count must not change meanwhile.
 */
using System.Numerics;

namespace Engine;

/// <summary>Expands one chunk of particles into world-space quads for one view.</summary>
internal readonly unsafe struct ParticleQuadJob(
    ParticleSystem system, ParticleSystemRenderer renderer, Matrix4 toWorld, float sizeScale, Matrix4 cameraToWorld, EffectVertex* target)
    : IParallelJob
{
    private const float MinStretchSquared = 1e-10f;

    public void Execute(int index)
    {
        var first = index * ParticleBuffer.ChunkSize;
        // The last chunk may be shorter, so its length is cut to the particles that remain.
        var particles = system.Particles.Items.AsSpan(first, Math.Min(ParticleBuffer.ChunkSize, system.ParticleCount - first));
        var vertex = target + first * 4;
        var mode = renderer.RenderMode;
        var isFlat = mode == ParticleRenderMode.Horizontal;
        var viewRight = isFlat ? Vector3.UnitX : cameraToWorld.Column(0).Xyz().Normalized();
        var viewUp = isFlat ? Vector3.UnitZ : cameraToWorld.Column(1).Xyz().Normalized();
        var facing = isFlat ? Vector3.UnitY : cameraToWorld.Column(2).Xyz().Normalized();
        // The axes of a mirrored view would turn the quads over. What the mirror has flipped is what has to show upside down in it.
        if (!isFlat && Vector3.Dot(Vector3.Cross(viewRight, viewUp), facing) > 0f)
            (viewRight, viewUp) = viewUp.Y < 0f ? (viewRight, -viewUp) : (-viewRight, viewUp);
        var normal = EffectVertex.PackNormal(facing);
        var (axisX, axisY, axisZ, origin) = (toWorld.Column(0).Xyz(), toWorld.Column(1).Xyz(), toWorld.Column(2).Xyz(), toWorld.Position);
        // Corners lie at the centre plus or minus each axis, hence the half: size 2 at scale 1
        // gives offsets of 1.
        var (sizes, colors, halfScale) = (system.SizeOverLifetime, system.ColorOverLifetime, sizeScale / 2f);
        var sheet = system.Sheet.Enabled ? system.Sheet : null;
        var uvLow = EffectVertex.PackUv(0f, 0f);
        var uvHigh = EffectVertex.PackUv(1f, 1f);
        foreach (ref readonly var particle in particles)
        {
            var centre = origin + axisX * particle.Position.X + axisY * particle.Position.Y + axisZ * particle.Position.Z;
            var halfSize = particle.CurrentSize(sizes) * halfScale;
            var right = viewRight * halfSize;
            var up = viewUp * halfSize;
            if (mode == ParticleRenderMode.Stretch)
            {
                Stretch(particle, facing, halfSize, ref right, ref up);
            }
            else if (particle.Rotation != 0f)
            {
                // Positive angles turn clockwise as seen: at 90 degrees up becomes the old right,
                // and right becomes the old -up.
                var (sin, cos) = MathF.SinCos(particle.Rotation * Maths.DegreesToRadians);
                (right, up) = (right * cos - up * sin, up * cos + right * sin);
            }
            if (sheet is not null)
            {
                var frame = sheet.FrameUv(particle.Age, particle.Seed);
                (uvLow, uvHigh) = (EffectVertex.PackUv(frame.X, frame.Y), EffectVertex.PackUv(frame.Z, frame.W));
            }
            var color = EffectVertex.PackColor(particle.CurrentColor(colors));
            // The corners run lower left, upper left, upper right, lower right.
            vertex[0].Set(centre - right - up, normal, color, uvLow);
            vertex[1].Set(centre - right + up, normal, color, EffectVertex.CombineUv(uvLow, uvHigh));
            vertex[2].Set(centre + right + up, normal, color, uvHigh);
            vertex[3].Set(centre + right - up, normal, color, EffectVertex.CombineUv(uvHigh, uvLow));
            vertex += 4;
        }
    }

    /// <summary>Aligns a quad with the particle's velocity as projected onto the screen; one without any stays a billboard.</summary>
    private void Stretch(in ParticleState particle, Vector3 facing, float halfSize, ref Vector3 right, ref Vector3 up)
    {
        // The velocity over lifetime is added here because ParticleMotion.Move applies it to the
        // position without storing it in the particle.
        var velocity = toWorld.TransformVector(particle.Velocity + system.VelocityOverLifetime.Evaluate(particle.Age, particle.Seed));
        velocity -= facing * Vector3.Dot(velocity, facing);
        var speedSquared = velocity.LengthSquared();
        // Leaves the caller's billboard axes in place and keeps the division below away from zero.
        if (speedSquared < MinStretchSquared)
            return;
        var speed = MathF.Sqrt(speedSquared);
        var along = velocity / speed;
        // Facing cross along, in this order, keeps the same winding as the billboard axes.
        right = Vector3.Cross(facing, along) * halfSize;
        // Half the length: half size 0.5, length scale 2, speed 3 and velocity scale 0.1 give 1 +
        // 0.15, a quad 2.3 long.
        up = along * (halfSize * renderer.LengthScale + speed * renderer.VelocityScale / 2f);
    }
}
