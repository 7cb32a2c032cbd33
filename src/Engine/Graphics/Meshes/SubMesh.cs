namespace Engine;

/// <summary>A part of a mesh that is drawn with a material of its own.</summary>
public readonly record struct SubMesh(int IndexStart, int IndexCount, int BaseVertex = 0, MeshTopology Topology = MeshTopology.Triangles);
