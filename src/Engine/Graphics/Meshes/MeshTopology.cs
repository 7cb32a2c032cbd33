namespace Engine;

/// <summary>The primitive type of a sub-mesh.</summary>
public enum MeshTopology { Triangles, Lines, Points }
