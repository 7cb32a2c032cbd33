namespace SrpEngine.Terrain;

/// <summary>The visible patches within one range of distances.</summary>
internal sealed class TerrainCPULodPatchs
{
    private const int InitialCapacity = 128;

    public int patchCount;
    public Matrix4[] matrixArray = new Matrix4[InitialCapacity];

    public void Add(in Matrix4 matrix)
    {
        if (patchCount == matrixArray.Length)
            Array.Resize(ref matrixArray, patchCount * 2);
        matrixArray[patchCount++] = matrix;
    }
}
