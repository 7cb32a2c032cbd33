/// <summary>What the mesh-terrain painter stores on a painted object.</summary>
public sealed class QZVeltObjSC : Behaviour
{
    public string ConvertType = "";
    public Material? VeltMaterial;
    public MeshFilter? VeltMesh;
}
