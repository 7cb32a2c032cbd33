// The renderers below the graphic, which come and go.
public abstract partial class EmbeddedGraphic
{
    private readonly Descendants<Renderer> below;
    private Renderer[] seen = [];

    private protected List<EmbeddedRenderer> Contents { get; } = [];

    private protected abstract EmbeddedRenderer Embed(Renderer renderer);

    /// <summary>Takes in parts that were loaded or attached later, and lets those go that have left or went back to their pool.</summary>
    private protected void FollowRenderers()
    {
        if (ReferenceEquals(seen, below.All))
            return;
        var gone = Release(item => !IsKept(item));
        // What scripts have taken out may still be there. What a pool has used again at the same place is new.
        var known = seen.Except(gone.Select(static item => item.Renderer));
        seen = below.All;
        TakeIn(seen.Except(known));
    }

    /// <summary>Whether a renderer is still below the graphic, in the same use as before or freed together with it.</summary>
    private bool IsKept(EmbeddedRenderer item) =>
        item.Renderer != null && item.Renderer.Transform.IsChildOf(Transform) && (item.IsInUse || IsFreedWith(item.Renderer.Transform));

    private protected void TakeIn(IEnumerable<Renderer> renderers)
    {
        foreach (var renderer in renderers)
        {
            if (!Contents.Exists(item => item.Renderer == renderer))
                Contents.Add(Embed(renderer));
        }
        Contents.Sort(static (a, b) => a.Rank.CompareTo(b.Rank));
        Group.MarkDirty();
        TakeMaterials();
    }

    /// <summary>Gives renderers back as they were.</summary>
    private protected List<EmbeddedRenderer> Release(Predicate<EmbeddedRenderer> isLeaving)
    {
        var leaving = Contents.FindAll(isLeaving);
        Contents.RemoveAll(leaving.Contains);
        leaving.ForEach(LetGo);
        return leaving;
    }

    private protected virtual void LetGo(EmbeddedRenderer item) => item.Release();
}
