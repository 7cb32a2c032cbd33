namespace Engine;

internal sealed class MeshAssetKind() : AssetKind<Mesh, Mesh>("mesh")
{
    protected override Mesh Read(byte[] content, AssetSource source) => SavedData.Read<StoredMesh>(content).ToMesh();

    protected override Mesh Make(Mesh decoded, AssetSource source)
    {
        // Uploading now spares the first frame that draws the mesh a hitch.
        if (GraphicsDevice.IsRunning)
            decoded.Upload();
        return decoded;
    }
}
