namespace Engine;

/// <summary>
/// The lightmaps of a scene or prefab. While it is enabled they are in the <see cref="LightmapTable"/>, and the lightmap indices of the
/// renderers below its object are shifted from this list to that table.
/// </summary>
public sealed class SceneLightmaps : Behaviour
{
    private readonly List<(Renderer Renderer, int LocalIndex)> shifted = [];
    private Lightmap[] registered = [];

    public Lightmap[] Lightmaps = [];

    /// <summary>The table index of the first lightmap, while the component is enabled.</summary>
    public int FirstIndex { get; private set; }

    /// <summary>Where the lightmaps of the scene or prefab that holds a component start in the table; 0 if it has none there.</summary>
    public static int FirstIndexFor(Component component) =>
        component.GetComponentInParent<SceneLightmaps>(includeInactive: true) is { IsActiveAndEnabled: true } lightmaps ? lightmaps.FirstIndex : 0;

    protected override void OnEnable()
    {
        registered = [.. Lightmaps];
        FirstIndex = LightmapTable.Append(registered);
        foreach (var renderer in GetComponentsInChildren<Renderer>(includeInactive: true))
        {
            if (renderer.LightmapIndex < 0 || renderer.GetComponentInParent<SceneLightmaps>(includeInactive: true) != this)
                continue;
            shifted.Add((renderer, renderer.LightmapIndex));
            renderer.LightmapIndex += FirstIndex;
        }
    }

    protected override void OnDisable()
    {
        LightmapTable.Remove(registered);
        foreach (var (renderer, localIndex) in shifted)
            renderer.OrNull()?.LightmapIndex = localIndex;
        shifted.Clear();
    }
}
