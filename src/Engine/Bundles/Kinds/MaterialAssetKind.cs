/*
 * Leaves the work to the creation step, where a MaterialReader builds the material, which then
 * gets the object's name.
 */
namespace Engine;

internal sealed class MaterialAssetKind() : AssetKind<byte[], Material>("material")
{
    protected override byte[] Read(byte[] content, AssetSource source) => content;

    protected override Material Make(byte[] decoded, AssetSource source)
    {
        var material = new MaterialReader(decoded, source).Read();
        material.Name = source.ObjectName;
        return material;
    }
}
