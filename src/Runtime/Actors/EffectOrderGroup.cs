namespace Brennik;

/// <summary>Will give effects their sorting orders; the root already tells it when the game ends.</summary>
public static class EffectOrderGroup
{
    public static void OnGameStop()
    {
    }
}
