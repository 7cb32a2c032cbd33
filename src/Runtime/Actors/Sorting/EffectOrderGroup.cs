namespace Brennik;

/// <summary>Gives all instances of an effect prefab, known by its name, one band of sorting orders.</summary>
[ScriptType]
public static class EffectOrderGroup
{
    private static readonly PerGame<SortingOrderBands> Bands = new(static () => new SortingOrderBands(bandWidth: 10));

    /// <summary>The names of objects that had no renderers. They aren't searched again, not even after a restart.</summary>
    [OutlivesRestart] private static readonly HashSet<string> invalidDic = [];

    /// <summary>Call this once for each instance: every call adds the offset.</summary>
    [ScriptMember]
    public static void RefreshRenderOrder(GameObject? effectObj)
    {
        if (effectObj == null)
            return;
        var name = ObjectNameMgr.Instance.GetObjectName(effectObj);
        if (invalidDic.Contains(name))
            return;
        var renderers = effectObj.GetComponentsInChildren<Renderer>(includeInactive: true);
        if (renderers.Length == 0)
            invalidDic.Add(name);
        else
            Bands.Value.Offset(name, renderers);
    }

    /// <summary>Forgets the bands of all names; a restart does so by itself.</summary>
    [ScriptMember]
    public static void OnGameStop() => Bands.Value.Clear();
}
