namespace SrpEngine.LOD;

/// <summary>A renderer that baked LOD data refers to, with the mesh and the material that the data was made for.</summary>
internal sealed record LodSource(int SceneIndex, int LodIndex, MeshFilter Filter, MeshRenderer Renderer, Mesh? Mesh, Material Material);
