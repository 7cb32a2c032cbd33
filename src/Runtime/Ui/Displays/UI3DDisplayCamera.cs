namespace Brennik;

/// <summary>Keeps the renderers of a displayed object on the display's layer, also those that it gains later.</summary>
public sealed class UI3DDisplayCamera : Behaviour
{
    private readonly Dictionary<Transform, RendererItem> cache = [];

    private PooledReference<Transform> displayed;

    public int DisplayLayer { get; set; }

    /// <summary>Null once a pool takes the object back. Assigning another one restores the renderers of the previous one.</summary>
    public GameObject? DisplayObject
    {
        get => displayed.Target.OrNull()?.GameObject;
        set
        {
            if (ReferenceEquals(DisplayObject, value))
                return;
            HandBack();
            displayed = new PooledReference<Transform>(value.OrNull()?.Transform);
        }
    }

    protected override void OnDisable() => HandBack();

    protected override void OnBeforeCull()
    {
        if (DisplayObject == null)
            return;
        Visit(DisplayObject.Transform);
        foreach (var (transform, item) in cache)
        {
            if (!item.IsExisted)
                cache.Remove(transform);
            item.IsExisted = false;
        }
    }

    private void Visit(Transform transform)
    {
        if (!cache.TryGetValue(transform, out var item))
            cache[transform] = item = new RendererItem(transform.GetComponent<Renderer>() is { Enabled: true } renderer ? renderer : null);
        item.IsExisted = true;
        if (item.Renderer != null)
        {
            if (item.Record == null || item.Record.IsDying)
                item.Record = AddRecord(item.Renderer);
            item.Record.SetLayer(DisplayLayer);
        }
        for (var i = 0; i < transform.ChildCount; i++)
        {
            if (transform.GetChild(i) is { GameObject.ActiveSelf: true } child)
                Visit(child);
        }
    }

    private UI3DDisplayRecord AddRecord(Renderer renderer)
    {
        if (renderer.GetComponent<UI3DDisplayRecord>() is { } existing)
            return existing;
        var record = renderer.GameObject.AddComponent<UI3DDisplayRecord>();
        record.Initialize(renderer, this);
        return record;
    }

    private void HandBack()
    {
        cache.Clear();
        if (DisplayObject == null)
            return;
        foreach (var record in DisplayObject.GetComponentsInChildren<UI3DDisplayRecord>(includeInactive: true))
            record.ManualDestroy();
    }

    private sealed class RendererItem(Renderer? renderer)
    {
        public Renderer? Renderer { get; } = renderer;

        public UI3DDisplayRecord? Record { get; set; }

        /// <summary>Whether the current walk has met the transform.</summary>
        public bool IsExisted { get; set; }
    }
}
