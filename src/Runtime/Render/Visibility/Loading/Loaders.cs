namespace SrpEngine.Modules;

/// <summary>Holds the loaders through which the render modules get their assets.</summary>
public sealed class Loaders : Singleton<Loaders>, IRenderModule
{
    public void Initialize()
    {
    }

    public void Dispose()
    {
    }
}
