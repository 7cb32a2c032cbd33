namespace SrpEngine.Modules;

/// <summary>Chooses the level of detail of characters.</summary>
public sealed class Actors : Singleton<Actors>, IRenderModule
{
    public void Initialize()
    {
    }

    public void Dispose()
    {
    }
}
