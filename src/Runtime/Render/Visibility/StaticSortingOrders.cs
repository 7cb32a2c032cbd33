namespace SrpEngine.Modules;

/// <summary>Gives renderers sorting orders by material, so that like draws come together.</summary>
public sealed class StaticSortingOrders : Singleton<StaticSortingOrders>, IRenderModule
{
    public void Initialize()
    {
    }

    public void Dispose()
    {
    }
}
