using System.Numerics;

public sealed partial class Flexbone
{
    /// <summary>The point mass of one bone, or of a virtual end behind a leaf bone.</summary>
    public sealed class Particle
    {
        /// <summary>Null for a virtual end.</summary>
        internal Transform? m_Transform;

        internal float m_Damping;
        internal float m_Elasticity;
        internal float m_Stiffness;
        internal float m_Inert;
        internal float m_Radius;

        /// <summary>The distance from the root along the chain.</summary>
        internal float m_BoneLength;

        internal Vector3 m_Position;
        internal Vector3 m_PrevPosition;

        /// <summary>The position of a virtual end in the space of its parent bone.</summary>
        internal Vector3 m_EndOffset;

        internal Vector3 m_InitLocalPosition;
        internal Quaternion m_InitLocalRotation = Quaternion.Identity;

        /// <summary>Null for the root of a chain.</summary>
        internal Particle? Parent { get; init; }

        internal Transform ParentBone => Parent!.m_Transform!;

        /// <summary>Where the animated pose has the particle, in the space of its parent bone.</summary>
        internal Vector3 LocalOffset => ReferenceEquals(m_Transform, null) ? m_EndOffset : m_Transform.LocalPosition;

        internal Vector3 BonePosition => ReferenceEquals(m_Transform, null) ? ParentBone.PointToWorld(m_EndOffset) : m_Transform.Position;

        internal void FollowBone()
        {
            m_PrevPosition = m_Position;
            m_Position = BonePosition;
        }

        /// <summary>Pulls the particle to within a distance of a point.</summary>
        internal void LimitDistance(Vector3 point, float limit)
        {
            var offset = point - m_Position;
            var distance = offset.Length();
            if (distance > limit)
                m_Position += offset * ((distance - limit) / distance);
        }

        internal void KeepLength(float length)
        {
            var offset = Parent!.m_Position - m_Position;
            var distance = offset.Length();
            if (distance > 0f)
                m_Position += offset * ((distance - length) / distance);
        }
    }
}
