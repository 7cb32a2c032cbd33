namespace Engine;

/// <summary>A part of a mesh with the material that it is drawn with.</summary>
internal readonly record struct DrawPart(Mesh Mesh, int SubMesh, Material Material);
