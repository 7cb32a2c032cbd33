namespace Engine;

/// <summary>A range of a mesh's indices that is drawn with its own material.</summary>
public readonly record struct SubMesh(int IndexStart, int IndexCount, int BaseVertex = 0, MeshTopology Topology = MeshTopology.Triangles);
