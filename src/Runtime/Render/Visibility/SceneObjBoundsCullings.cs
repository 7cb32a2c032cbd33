namespace SrpEngine.Modules;

/// <summary>Tells movable scene objects whether the main camera sees them.</summary>
public sealed class SceneObjBoundsCullings : Singleton<SceneObjBoundsCullings>, IRenderModule
{
    public void Initialize()
    {
    }

    public void Dispose()
    {
    }
}
