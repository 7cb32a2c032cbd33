using System.Numerics;

/// <summary>
/// Spring bones: simulates chains of hair and cloth bones by Verlet integration, on top of the animated pose. It does nothing until
/// <see cref="InitFlexbone"/> is called.
/// </summary>
[ScriptType]
public sealed partial class Flexbone : Behaviour
{
    [ScriptMember] public RoleType CurRole;
    [ScriptMember] public List<Transform?> m_BoneRoots = [];

    /// <summary>Steps per second; 0 or less is one step per frame.</summary>
    [ScriptMember] public float m_UpdateRate = 60f;

    [ScriptMember] public float m_Damping;
    [ScriptMember] public float m_Elasticity;
    [ScriptMember] public float m_Stiffness;

    /// <summary>The fraction of the model's own movement that the particles follow rigidly.</summary>
    [ScriptMember] public float m_Inert;

    [ScriptMember] public float m_Radius;

    /// <summary>A displacement per step. The part of it that already acts in the rest pose is left out.</summary>
    [ScriptMember] public Vector3 Gravity;

    /// <summary>A displacement per step, in world space.</summary>
    [ScriptMember] public Vector3 Force;

    /// <summary>Adds a virtual particle behind each leaf bone, at this multiple of the bone's length.</summary>
    [ScriptMember] public float m_EndLength;

    /// <summary>Adds a virtual particle at this offset from each leaf bone, in the model's space.</summary>
    [ScriptMember] public Vector3 m_EndOffset;

    [ScriptMember] public List<FlexboneCollider?> Colliders = [];

    /// <summary>Bones that are left out of the chains, with their descendants.</summary>
    [ScriptMember] public List<Transform?> Exclusions = [];

    [ScriptMember] public FreezeAxis m_FreezeAxis;

    /// <summary>Selects the bone names of the character creation models.</summary>
    [ScriptMember] public bool isChuangJue;

    /// <summary>Suspends the simulation beyond <see cref="m_DistanceToObject"/> from the reference, or from the main camera.</summary>
    public bool m_DistantDisable;

    public Transform? m_ReferenceObject;
    public float m_DistanceToObject = 20f;

    /// <summary>The chains by the name of their root, each in depth-first order.</summary>
    private readonly Dictionary<string, List<Particle>> m_ParticleDir = [];

    private float m_Weight = 1f;
    private bool m_DistantDisabled;

    /// <summary>The local axis of its parent bone along which a particle can't move.</summary>
    public enum FreezeAxis { None = 0, X = 1, Y = 2, Z = 3 }

    // A change of these takes effect in the next SetupParticles. The curves scale their values along the longest chain.
    [ScriptMember] public float Damping { get => m_Damping; set => m_Damping = value; }

    [ScriptMember] public float Elasticity { get => m_Elasticity; set => m_Elasticity = value; }

    [ScriptMember] public float Stiffness { get => m_Stiffness; set => m_Stiffness = value; }

    [ScriptMember] public float Inert { get => m_Inert; set => m_Inert = value; }

    [ScriptMember] public float Radius { get => m_Radius; set => m_Radius = value; }

    [Saved("m_DampingDistrib"), ScriptMember] public AnimationCurve? DampingDistrib { get; set; } = new();

    [Saved("m_ElasticityDistrib"), ScriptMember] public AnimationCurve? ElasticityDistrib { get; set; } = new();

    [Saved("m_StiffnessDistrib"), ScriptMember] public AnimationCurve? StiffnessDistrib { get; set; } = new();

    [Saved("m_InertDistrib"), ScriptMember] public AnimationCurve? InertDistrib { get; set; } = new();

    [Saved("m_RadiusDistrib"), ScriptMember] public AnimationCurve? RadiusDistrib { get; set; } = new();

    private bool IsSimulating => m_Weight > 0f && !(m_DistantDisable && m_DistantDisabled);

    /// <summary>Fades the simulation: lower weights stiffen the chains, and 0 stops them in their rest pose.</summary>
    [ScriptMember]
    public void SetWeight(float w)
    {
        if (w == m_Weight)
            return;
        if (w == 0f)
            InitTransforms();
        else if (m_Weight == 0f)
            ResetParticlesPosition();
        m_Weight = w;
    }

    [ScriptMember] public float GetWeight() => m_Weight;

    /// <summary>Returns the bones to their rest pose.</summary>
    public void InitTransforms()
    {
        foreach (var chain in m_ParticleDir.Values)
        {
            foreach (var particle in chain)
            {
                if (particle.m_Transform == null)
                    continue;
                particle.m_Transform.LocalPosition = particle.m_InitLocalPosition;
                particle.m_Transform.LocalRotation = particle.m_InitLocalRotation;
            }
        }
    }

    /// <summary>Puts the particles on their bones, at rest.</summary>
    public void ResetParticlesPosition()
    {
        DropBrokenChains();
        foreach (var chain in m_ParticleDir.Values)
        {
            foreach (var particle in chain)
                particle.m_Position = particle.m_PrevPosition = particle.BonePosition;
        }
        m_ObjectPrevPosition = Transform.Position;
        unseenMove = Vector3.Zero;
    }

    public void CheckDistance()
    {
        var reference = m_ReferenceObject != null ? m_ReferenceObject : Camera.Main.OrNull()?.Transform;
        if (reference == null)
            return;
        var isDistant = Vector3.DistanceSquared(reference.Position, Transform.Position) > m_DistanceToObject * m_DistanceToObject;
        if (m_DistantDisabled && !isDistant)
            ResetParticlesPosition();
        m_DistantDisabled = isDistant;
    }

    /// <summary>Draws the chains and the spheres with which their particles collide.</summary>
    public void DrawGizmos(Gizmos gizmos)
    {
        gizmos.Color = Color.White;
        foreach (var particle in m_ParticleDir.Values.SelectMany(static chain => chain))
        {
            if (particle.Parent is not null)
                gizmos.DrawLine(particle.m_Position, particle.Parent.m_Position);
            if (particle.m_Radius > 0f)
                gizmos.DrawWireSphere(particle.m_Position, particle.m_Radius * m_ObjectScale);
        }
    }

    protected override void OnEnable() => ResetParticlesPosition();

    protected override void OnDisable() => InitTransforms();

    // The rest pose is restored before animation, which may overwrite it, and the simulation runs after.
    protected override void OnFrame()
    {
        if (IsSimulating)
            InitTransforms();
    }

    protected override void OnLateFrame()
    {
        if (m_DistantDisable)
            CheckDistance();
        if (IsSimulating)
            UpdateFlexbones(Time.DeltaTime);
    }

    protected override void OnDestroy()
    {
        Destroy(LThighFlexboneCollider);
        Destroy(RThighFlexboneCollider);
        Colliders.Clear();
    }

    /// <summary>A part swap may destroy bones; their chains end and the others go on.</summary>
    private void DropBrokenChains()
    {
        foreach (var (name, chain) in m_ParticleDir)
        {
            if (chain.Exists(static particle => particle.m_Transform is { IsDestroyed: true }))
                m_ParticleDir.Remove(name);
        }
    }
}
