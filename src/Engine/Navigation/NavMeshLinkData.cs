using System.Numerics;

namespace Engine;

/// <summary>An off-mesh link: a straight connection that paths may take between two points of the navigation mesh.</summary>
[ScriptType("Engine.Navigation.NavMeshLinkData", HasNew = true)]
public sealed record NavMeshLinkData
{
    [ScriptMember] public Vector3 StartPosition { get; set; }

    [ScriptMember] public Vector3 EndPosition { get; set; }

    /// <summary>Metres. Each end attaches to the nearest point of the mesh within half the width plus half a metre.</summary>
    [ScriptMember] public float Width { get; set; }

    /// <summary>Whether paths may also take it from the end to the start.</summary>
    [ScriptMember] public bool Bidirectional { get; set; }

    /// <summary>The index in <see cref="NavAreas"/> that a path's mask must include.</summary>
    [ScriptMember] public int Area { get; set; }
}
