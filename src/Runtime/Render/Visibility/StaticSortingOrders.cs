namespace SrpEngine.Modules;

/// <summary>Gives renderers sorting orders by material, so that draws can be batched.</summary>
public sealed class StaticSortingOrders : Singleton<StaticSortingOrders>, IRenderModule
{
    public void Initialize()
    {
    }

    public void Dispose()
    {
    }
}
