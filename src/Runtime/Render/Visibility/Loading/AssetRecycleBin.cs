namespace SrpEngine.Modules;

/// <summary>Keeps released assets for a while, in case they are wanted again.</summary>
public sealed class AssetRecycleBin : Singleton<AssetRecycleBin>, IRenderModule
{
    public void Initialize()
    {
    }

    public void Dispose()
    {
    }
}
