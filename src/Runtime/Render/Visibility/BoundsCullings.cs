namespace SrpEngine.Modules;

/// <summary>Tells effects and actors whether the main camera sees them.</summary>
public sealed class BoundsCullings : Singleton<BoundsCullings>, IRenderModule
{
    public void Initialize()
    {
    }

    public void Dispose()
    {
    }
}
