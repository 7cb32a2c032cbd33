namespace SrpEngine.Modules;

/// <summary>Gives renderers sorting orders by distance.</summary>
public sealed class DynamicSortingOrders : Singleton<DynamicSortingOrders>, IRenderModule
{
    public void Initialize()
    {
    }

    public void Dispose()
    {
    }
}
