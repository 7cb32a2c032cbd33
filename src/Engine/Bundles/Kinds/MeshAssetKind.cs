namespace Engine;

internal sealed class MeshAssetKind() : AssetKind<Mesh, Mesh>("mesh")
{
    protected override Mesh Read(byte[] content, AssetSource source) => SavedData.Read<StoredMesh>(content).ToMesh();

    protected override Mesh Make(Mesh decoded, AssetSource source)
    {
        // Now, so that the first frame that shows it needn't.
        if (GraphicsDevice.IsRunning)
            decoded.Upload();
        return decoded;
    }
}
