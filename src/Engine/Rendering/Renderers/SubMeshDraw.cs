namespace Engine;

/// <summary>A sub-mesh and the material that it is drawn with.</summary>
internal readonly record struct SubMeshDraw(Mesh Mesh, int SubMesh, Material Material);
