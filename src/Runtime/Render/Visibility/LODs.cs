using SrpEngine.Modules;

namespace SrpEngine.LOD;

/// <summary>Chooses the level of detail of the scene's meshes.</summary>
public sealed class LODs : Singleton<LODs>, IRenderModule
{
    /// <summary>The loader of the LOD meshes.</summary>
    public IAssetLoader? AssetLoader { get; private set; }

    /// <summary>Takes the loader in force; a bundle loader gets the pipeline's load settings.</summary>
    public void SetAssetLoader(IAssetLoader? loader)
    {
        AssetLoader = loader;
        if (loader is not AssetABDelegateLoader bundleLoader)
            return;
        var setting = SRPEngine.GetPipelineAsset().OrNull()?.lodSetting.loadSetting ?? new LodSetting.LoadSetting();
        bundleLoader.loadSetting = new AssetABDelegateLoader.LoadSetting
        {
            loadAssetPerFrame = setting.loadMeshPerFrame,
            asyncLoadThreadCount = setting.asyncLoadThreadCount,
            cacheTime = setting.cacheTime,
        };
    }

    public void Initialize()
    {
    }

    public void Dispose()
    {
    }
}
