namespace Brennik;

/// <summary>Keeps one spare vertex list, so that rebuilding a mesh doesn't allocate. Lists are not cleared.</summary>
[OutlivesRestart]
public static class UIVertexListPool
{
    private static List<UiVertex>? list;

    public static List<UiVertex> Get()
    {
        var taken = list ?? [];
        list = null;
        return taken;
    }

    public static void Release(List<UiVertex> released) => list ??= released;
}
