namespace Engine;

/// <summary>What the indices of a mesh connect.</summary>
public enum MeshTopology { Triangles, Lines, Points }
