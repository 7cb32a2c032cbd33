namespace Brennik;

/// <summary>Will give instanced meshes their sorting orders; the root already tells it when the game ends.</summary>
public static class GPUInstancingOrderGroup
{
    public static void OnGameStop()
    {
    }
}
