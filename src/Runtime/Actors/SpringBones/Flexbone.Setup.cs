using System.Numerics;

// Finds the chains by the names of their roots and builds their particles.
public sealed partial class Flexbone
{
    public List<string> manBoneRoots = ["Bone107", "Bone091", "Bone095", "Bone099", "Bone071", "Bone078", "Bone082", "Bone086", "Bone075", "Bone110"];
    public List<string> womanBoneRoots = ["Bone109", "Bone076", "Bone071", "Bone085", "Bone096", "Bone081", "Bone090"];
    public List<string> manCJBoneRoots = ["Bone107", "Bone091", "Bone095", "Bone099", "Bone071", "Bone078", "Bone082", "Bone086", "Bone074", "Bone110"];
    public List<string> womanCJBoneRoots = ["Bone109", "Bone076", "Bone071", "Bone087", "Bone097", "Bone082", "Bone092"];

    private const string SkeletonRoot = "Bip001";
    private const string LeftThighPath = "Bip001/Bip001 Pelvis/Bip001 Spine/Bip001 L Thigh";
    private const string RightThighPath = "Bip001/Bip001 Pelvis/Bip001 Spine/Bip001 R Thigh";
    private const float ManThighRadius = 0.18f;
    private const float WomanThighRadius = 0.15f;
    private const float ThighLength = 0.88f;

    private static readonly Vector3 ThighCenter = new(-0.42f, -0.03f, 0.05f);

    private FlexboneCollider? LThighFlexboneCollider;
    private FlexboneCollider? RThighFlexboneCollider;

    /// <summary>The length of the longest chain.</summary>
    private float m_BoneTotalLength;

    /// <summary>Sets the tuning values, finds the role's chains, adds the thigh colliders and starts simulating.</summary>
    [ScriptMember]
    public void InitFlexbone(
        RoleType roleType, float updateRate, float damping, float elasticity, float stiffness, float inert, float radius,
        float gravityX, float gravityY, float gravityZ, float forceX, float forceY, float forceZ)
    {
        // Otherwise a second call would take the swung pose for the rest pose.
        InitTransforms();
        CurRole = roleType;
        m_UpdateRate = updateRate;
        m_Damping = damping;
        m_Elasticity = elasticity;
        m_Stiffness = stiffness;
        m_Inert = inert;
        m_Radius = radius;
        Gravity = new Vector3(gravityX, gravityY, gravityZ);
        Force = new Vector3(forceX, forceY, forceZ);
        m_BoneRoots.Clear();
        if (roleType == RoleType.Man)
            InitBoneRoots(isChuangJue ? manCJBoneRoots : manBoneRoots);
        else
            InitBoneRoots(isChuangJue ? womanCJBoneRoots : womanBoneRoots);
        InitBoneCollider();
        SetupParticles();
    }

    public void InitBoneRoots(List<string> rootNames)
    {
        var skeleton = Transform.Find(SkeletonRoot);
        if (skeleton == null)
            return;
        foreach (var bone in skeleton.GetComponentsInChildren<Transform>())
        {
            if (rootNames.Contains(bone.Name) && !m_BoneRoots.Contains(bone))
                m_BoneRoots.Add(bone);
            if (m_BoneRoots.Count >= rootNames.Count)
                break;
        }
    }

    public void InitBoneCollider()
    {
        LThighFlexboneCollider = AddThighCollider(LeftThighPath);
        RThighFlexboneCollider = AddThighCollider(RightThighPath);
    }

    /// <summary>Builds the particles from the current pose. Of several roots with the same name, the first is simulated.</summary>
    public void SetupParticles()
    {
        m_ParticleDir.Clear();
        if (m_BoneRoots.Count == 0)
            return;
        m_LocalGravity = FirstRoot != null ? FirstRoot.DirectionToLocal(Gravity) : Vector3.Zero;
        m_ObjectScale = MathF.Abs(Transform.LossyScale.X);
        m_ObjectPrevPosition = Transform.Position;
        m_ObjectMove = unseenMove = Vector3.Zero;
        m_BoneTotalLength = 0f;
        foreach (var root in m_BoneRoots)
        {
            if (root != null && !m_ParticleDir.ContainsKey(root.Name))
                m_ParticleDir.Add(root.Name, AppendParticleList(root, -1, 0f));
        }
        foreach (var particle in m_ParticleDir.Values.SelectMany(static chain => chain))
        {
            particle.m_Damping = Maths.Clamp01(m_Damping * Distribution(DampingDistrib, particle));
            particle.m_Elasticity = Maths.Clamp01(m_Elasticity * Distribution(ElasticityDistrib, particle));
            particle.m_Stiffness = Maths.Clamp01(m_Stiffness * Distribution(StiffnessDistrib, particle));
            particle.m_Inert = Maths.Clamp01(m_Inert * Distribution(InertDistrib, particle));
            particle.m_Radius = MathF.Max(m_Radius * Distribution(RadiusDistrib, particle), 0f);
        }
    }

    public List<Particle> AppendParticleList(Transform bone, int parentIndex, float boneLength)
    {
        var chain = m_ParticleDir.GetValueOrDefault(bone.Name) ?? [];
        AppendParticles(bone, parentIndex, boneLength, chain);
        return chain;
    }

    /// <summary>Appends the particles of a bone and its descendants; without a bone, a virtual end.</summary>
    public void AppendParticles(Transform? bone, int parentIndex, float boneLength, List<Particle> chain)
    {
        var particle = new Particle { m_Transform = bone, Parent = parentIndex >= 0 ? chain[parentIndex] : null };
        if (bone != null)
            (particle.m_InitLocalPosition, particle.m_InitLocalRotation) = (bone.LocalPosition, bone.LocalRotation);
        else
            particle.m_EndOffset = EndOffsetOf(particle.ParentBone);
        particle.m_Position = particle.m_PrevPosition = particle.BonePosition;
        if (particle.Parent is not null)
        {
            boneLength += Vector3.Distance(particle.ParentBone.Position, particle.m_Position);
            particle.m_BoneLength = boneLength;
            m_BoneTotalLength = MathF.Max(m_BoneTotalLength, boneLength);
        }
        var index = chain.Count;
        chain.Add(particle);
        if (bone == null)
            return;
        for (var i = 0; i < bone.ChildCount; i++)
        {
            if (!Exclusions.Contains(bone.GetChild(i)))
                AppendParticles(bone.GetChild(i), index, boneLength, chain);
        }
        if (bone.ChildCount == 0 && (m_EndLength > 0f || !m_EndOffset.IsNear(Vector3.Zero)))
            AppendParticles(null, index, boneLength, chain);
    }

    /// <summary>Brings edited values back into their ranges and rebuilds the particles with them.</summary>
    public void OnValidate()
    {
        m_UpdateRate = MathF.Max(m_UpdateRate, 0f);
        m_Radius = MathF.Max(m_Radius, 0f);
        m_Damping = Maths.Clamp01(m_Damping);
        m_Elasticity = Maths.Clamp01(m_Elasticity);
        m_Stiffness = Maths.Clamp01(m_Stiffness);
        m_Inert = Maths.Clamp01(m_Inert);
        InitTransforms();
        SetupParticles();
    }

    private FlexboneCollider? AddThighCollider(string path)
    {
        var thigh = Transform.Find(path);
        if (thigh == null)
            return null;
        var collider = thigh.GameObject.GetOrAddComponent<FlexboneCollider>();
        collider.m_Center = ThighCenter;
        collider.m_Radius = CurRole == RoleType.Man ? ManThighRadius : WomanThighRadius;
        collider.m_Height = ThighLength;
        if (!Colliders.Contains(collider))
            Colliders.Add(collider);
        return collider;
    }

    private Vector3 EndOffsetOf(Transform leaf)
    {
        if (m_EndLength <= 0f)
            return leaf.PointToLocal(leaf.Position + Transform.DirectionToWorld(m_EndOffset));
        return (leaf.Parent != null ? leaf.PointToLocal(2f * leaf.Position - leaf.Parent.Position) : Vector3.UnitX) * m_EndLength;
    }

    private float Distribution(AnimationCurve? curve, Particle particle) =>
        m_BoneTotalLength > 0f && curve is { Length: > 0 } ? curve.Evaluate(particle.m_BoneLength / m_BoneTotalLength) : 1f;
}
