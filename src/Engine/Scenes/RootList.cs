namespace Engine;

/// <summary>The ordered roots of a scene. Removal leaves a hole that is closed later, so its amortised cost is constant.</summary>
internal sealed class RootList
{
    private readonly List<GameObject?> slots = [];
    private int holes;

    public int Count => slots.Count - holes;

    /// <summary>The roots in order, valid until the next change.</summary>
    public List<GameObject> Items
    {
        get
        {
            Compact();
            return slots!;
        }
    }

    public void Add(GameObject root)
    {
        if (holes > Count)
            Compact();
        root.rootIndex = slots.Count;
        slots.Add(root);
    }

    public void Remove(GameObject root)
    {
        slots[root.rootIndex] = null;
        holes++;
    }

    public void Move(GameObject root, int index)
    {
        Remove(root);
        Compact();
        slots.Insert(Math.Clamp(index, 0, slots.Count), root);
        Renumber();
    }

    private void Compact()
    {
        if (holes == 0)
            return;
        slots.RemoveAll(static root => ReferenceEquals(root, null));
        holes = 0;
        Renumber();
    }

    private void Renumber()
    {
        for (var i = 0; i < slots.Count; i++)
            slots[i]!.rootIndex = i;
    }
}
