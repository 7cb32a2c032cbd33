namespace Engine;

// A pooled object is used again and again. A use ends where the pool takes the object back, not where somebody hides it.
public sealed partial class GameObject
{
    [OutlivesRestart] private static int uses;

    /// <summary>The number of its present use. What was freed together, such as the parts of a pooled model, has the same one.</summary>
    internal int UseNumber { get; private set; }

    /// <summary>Whether a pool has handed the object out. Its use then goes on when something that it is attached to is freed.</summary>
    public bool IsSpawned { get; set; }

    /// <summary>Whether the children are idle objects of a pool.</summary>
    public bool HoldsPooledObjects { get; init; }

    /// <summary>Whether a pool holds the object itself, idle or handed out without a parent. When it leaves without a new one, it joins the active scene.</summary>
    public bool IsPooled => Transform.Parent is { GameObject.HoldsPooledObjects: true };

    /// <summary>Whether it is idle in a pool, itself or as a part of something.</summary>
    public bool IsIdle => !IsSpawned && (IsPooled || Transform.Parent is { GameObject.IsIdle: true });

    /// <summary>
    /// Ends the present use of the object and of all below it that has none of its own. A pool calls this once it has taken the object back,
    /// whether or not that was active.
    /// </summary>
    public void Free()
    {
        uses++;
        VisitParts(static (part, _) => part.UseNumber = uses, Transform);
        VisitParts(static (part, used) => part.EndUse(used), Transform);
    }

    // From the end, since components and children may leave meanwhile.
    private void VisitParts(Action<GameObject, Transform> action, Transform used)
    {
        action(this, used);
        for (var i = Transform.ChildCount - 1; i >= 0; i--)
        {
            if (i < Transform.ChildCount && Transform.GetChild(i).GameObject is { IsSpawned: false } part)
                part.VisitParts(action, used);
        }
    }

    private void EndUse(Transform used)
    {
        for (var i = components.Count - 1; i >= 0; i--)
        {
            if (i < components.Count)
                components[i].EndUse(used);
        }
    }
}
