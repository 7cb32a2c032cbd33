namespace SrpEngine.LOD;

/// <summary>Chooses the level of detail of the scene's meshes.</summary>
public sealed class LODs : Singleton<LODs>, IRenderModule
{
    public void Initialize()
    {
    }

    public void Dispose()
    {
    }
}
