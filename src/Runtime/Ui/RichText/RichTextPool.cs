namespace Brennik;

/// <summary>Keeps the text pieces and spacers of cleared rich-text groups, which it knows by their names.</summary>
internal sealed class RichTextPool
{
    public const string TextItemName = "RichTextItem";
    public const string NewLineName = "RichTextNewLine";

    private const int CapacityPerKind = 30;

    private readonly Dictionary<string, Stack<GameObject>> idle = new() { [TextItemName] = [], [NewLineName] = [] };
    private Transform? poolTransform;
    private Action<GameObject>? backPoolCallback;

    public bool IsOn => poolTransform != null;

    public void Set(Transform? parent, Action<GameObject>? callback) => (poolTransform, backPoolCallback) = (parent, callback);

    /// <summary>Turns pooling off. The pooled objects stay under their parent.</summary>
    public void Clear()
    {
        Set(null, null);
        foreach (var objects in idle.Values)
            objects.Clear();
    }

    public GameObject? PopPool(string name)
    {
        while (idle[name].TryPop(out var taken))
        {
            // Pooled objects are destroyed with their parent.
            if (taken == null || taken.IsDying)
                continue;
            taken.SetActive(true);
            taken.Transform.LocalPosition = default;
            return taken;
        }
        return null;
    }

    public void Push(GameObject child)
    {
        var objects = idle.GetValueOrDefault(child.Name);
        if (objects is { Count: < CapacityPerKind })
        {
            child.SetActive(false);
            child.Transform.SetParent(poolTransform, keepWorldTransform: false);
            child.Free();
            objects.Push(child);
        }
        else if (objects is null && backPoolCallback is { } callback)
        {
            callback.Raise(child);
        }
        else
        {
            EngineObject.Destroy(child);
        }
    }
}
