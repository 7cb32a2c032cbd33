using System.Numerics;

// Verlet integration at a fixed rate, the constraints, and the way back from particles to bones.
public sealed partial class Flexbone
{
    /// <summary>Time beyond this many steps in a frame is dropped: at 60 steps a second, what a frame takes longer than 0.1 s.</summary>
    private const int MaxStepsPerFrame = 6;

    /// <summary>A model that moves this many metres in a frame, and ends as far from where it was heading, was put elsewhere: mounted or teleported.</summary>
    private const float MinJump = 0.5f;

    /// <summary>A model that grows by more than this factor in a frame has just appeared.</summary>
    private const float MinGrowth = 2f;

    private readonly List<FlexboneCollider.Shape> colliderShapes = [];

    /// <summary>Gravity in the space of the first root, in the rest pose.</summary>
    private Vector3 m_LocalGravity;

    /// <summary>The model's way in this frame, and during the steps in each of them.</summary>
    private Vector3 m_ObjectMove;
    private Vector3 m_ObjectPrevPosition;

    /// <summary>The model's way that no step has seen yet.</summary>
    private Vector3 unseenMove;

    /// <summary>What the next step takes the particles along by.</summary>
    private Vector3 carriedMove;

    /// <summary>Metres per second.</summary>
    private Vector3 objectVelocity;
    private float m_ObjectScale = 1f;

    /// <summary>Seconds that haven't been simulated yet.</summary>
    private float m_Time;

    private Transform? FirstRoot => m_BoneRoots.Find(static root => root != null);

    public static Vector3 MirrorVector(Vector3 v, Vector3 axis) => v - axis * (2f * Vector3.Dot(v, axis));

    public void UpdateFlexbones(float t)
    {
        if (m_BoneRoots.Count == 0)
            return;
        DropBrokenChains();
        var scaleBefore = m_ObjectScale;
        m_ObjectScale = MathF.Abs(Transform.LossyScale.X);
        m_ObjectMove = Transform.Position - m_ObjectPrevPosition;
        m_ObjectPrevPosition = Transform.Position;
        if (HasJumped(t) || m_ObjectScale > MinGrowth * scaleBefore)
        {
            ResetParticlesPosition();
            m_ObjectMove = Vector3.Zero;
        }
        SimulateSteps(t);
        ApplyParticlesToTransforms();
    }

    /// <summary>
    /// Steps and frames rarely match, so the model's way is spread evenly over the time: the bones have all of it behind them already, the
    /// particles are taken along, and each step has them fall back by its own part.
    /// </summary>
    private void SimulateSteps(float seconds)
    {
        // Actors walk on in real time while the game is slow or paused.
        unseenMove += m_ObjectMove * Time.Scale;
        var unseenSteps = (m_Time + seconds) * m_UpdateRate;
        var steps = TakeSteps(seconds);
        if (steps == 0)
        {
            SkipUpdateParticles();
            return;
        }
        var stepMove = unseenSteps > 0f ? unseenMove / unseenSteps : unseenMove;
        (carriedMove, m_ObjectMove) = (m_ObjectMove - stepMove, stepMove);
        for (var step = 0; step < steps; step++)
        {
            UpdateParticles1();
            UpdateParticles2();
            carriedMove = -stepMove;
        }
        carriedMove = Vector3.Zero;
        unseenMove = m_Time > 0f ? unseenMove - stepMove * steps : Vector3.Zero;
    }

    /// <summary>The integration of one step.</summary>
    public void UpdateParticles1()
    {
        var down = Gravity.Normalized();
        var restGravity = FirstRoot is { } root ? root.DirectionToWorld(m_LocalGravity) : Vector3.Zero;
        var force = (Gravity - down * MathF.Max(Vector3.Dot(restGravity, down), 0f) + Force) * m_ObjectScale;
        foreach (var chain in m_ParticleDir.Values)
        {
            chain[0].FollowBone();
            for (var i = 1; i < chain.Count; i++)
            {
                var particle = chain[i];
                var velocity = particle.m_Position - particle.m_PrevPosition;
                particle.m_PrevPosition = particle.m_Position + carriedMove + m_ObjectMove * particle.m_Inert;
                particle.m_Position = particle.m_PrevPosition + velocity * (1f - particle.m_Damping) + force;
            }
        }
    }

    /// <summary>The constraints of one step: shape, colliders, frozen axis and bone length.</summary>
    public void UpdateParticles2()
    {
        colliderShapes.Clear();
        foreach (var collider in Colliders)
        {
            if (collider != null && collider.Enabled)
                colliderShapes.Add(collider.GetWorldShape());
        }
        foreach (var chain in m_ParticleDir.Values)
        {
            for (var i = 1; i < chain.Count; i++)
            {
                var particle = chain[i];
                var length = KeepShape(particle, particle.m_Elasticity);
                foreach (var shape in colliderShapes)
                    shape.Collide(ref particle.m_Position, particle.m_Radius * m_ObjectScale);
                if (m_FreezeAxis is >= FreezeAxis.X and <= FreezeAxis.Z)
                {
                    var normal = AxisOf(particle.ParentBone, (int)m_FreezeAxis - 1);
                    particle.m_Position -= normal * Vector3.Dot(particle.m_Position - particle.Parent!.m_Position, normal);
                }
                particle.KeepLength(length);
            }
        }
    }

    /// <summary>Carries the particles along in a frame in which no step is due.</summary>
    public void SkipUpdateParticles()
    {
        foreach (var chain in m_ParticleDir.Values)
        {
            chain[0].FollowBone();
            for (var i = 1; i < chain.Count; i++)
            {
                var particle = chain[i];
                particle.m_PrevPosition += m_ObjectMove;
                particle.m_Position += m_ObjectMove;
                particle.KeepLength(KeepShape(particle, elasticity: 0f));
            }
        }
    }

    /// <summary>Turns each bone with a single child towards that child's particle, and moves the bones onto their particles.</summary>
    public void ApplyParticlesToTransforms()
    {
        Span<Vector3> mirrorAxes = stackalloc Vector3[3];
        mirrorAxes = mirrorAxes[..FindMirrorAxes(mirrorAxes)];
        foreach (var chain in m_ParticleDir.Values)
        {
            for (var i = 1; i < chain.Count; i++)
            {
                var particle = chain[i];
                var parentBone = particle.ParentBone;
                if (parentBone.ChildCount <= 1)
                {
                    var wanted = particle.m_Position - particle.Parent!.m_Position;
                    foreach (var axis in mirrorAxes)
                        wanted = MirrorVector(wanted, axis);
                    parentBone.Rotation = Rotations.FromTo(parentBone.DirectionToWorld(particle.LocalOffset), wanted) * parentBone.Rotation;
                }
                if (particle.m_Transform != null)
                    particle.m_Transform.Position = particle.m_Position;
            }
        }
    }

    private static Vector3 AxisOf(Transform transform, int axis) => axis switch
    {
        0 => transform.Right,
        1 => transform.Up,
        _ => transform.Forward,
    };

    private bool HasJumped(float seconds)
    {
        var expected = objectVelocity * seconds;
        if (seconds > 0f)
            objectVelocity = m_ObjectMove / seconds;
        return m_ObjectMove.LengthSquared() > MinJump * MinJump && Vector3.DistanceSquared(expected, m_ObjectMove) > MinJump * MinJump;
    }

    private int TakeSteps(float seconds)
    {
        if (m_UpdateRate <= 0f)
            return 1;
        var stepSeconds = 1f / m_UpdateRate;
        var steps = 0;
        for (m_Time += seconds; m_Time >= stepSeconds && steps < MaxStepsPerFrame; m_Time -= stepSeconds)
            steps++;
        if (steps == MaxStepsPerFrame)
            m_Time = 0f;
        return steps;
    }

    /// <summary>Pulls a particle towards its animated position relative to its parent particle.</summary>
    /// <returns>The length of its bone.</returns>
    private float KeepShape(Particle particle, float elasticity)
    {
        var restOffset = particle.ParentBone.VectorToWorld(particle.LocalOffset);
        var rest = particle.Parent!.m_Position + restOffset;
        var length = restOffset.Length();
        var stiffness = 1f + (particle.m_Stiffness - 1f) * Maths.Clamp01(m_Weight);
        particle.m_Position += (rest - particle.m_Position) * elasticity;
        if (stiffness > 0f)
            particle.LimitDistance(rest, length * (1f - stiffness) * 2f);
        return length;
    }

    /// <summary>The world axes along which the model or its parent has a negative scale.</summary>
    private int FindMirrorAxes(Span<Vector3> axes)
    {
        var count = 0;
        for (var axis = 0; axis < axes.Length; axis++)
        {
            if (Transform.LocalScale[axis] < 0f)
                axes[count++] = AxisOf(Transform, axis);
            else if (Transform.Parent != null && Transform.Parent.LocalScale[axis] < 0f)
                axes[count++] = AxisOf(Transform.Parent, axis);
        }
        return count;
    }
}
