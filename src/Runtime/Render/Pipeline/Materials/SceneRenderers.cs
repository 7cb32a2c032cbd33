namespace Brennik;

/// <summary>Registers the renderers below it as scenery, which scene fades tint.</summary>
public sealed class SceneRenderers : Behaviour
{
    private readonly Descendants<BrennikRenderer> renderers;
    private LinkedListNode<SceneRenderers>? node;

    public SceneRenderers() => renderers = new Descendants<BrennikRenderer>(this);

    /// <summary>All live groups, in order of creation.</summary>
    public static LinkedList<SceneRenderers> Instances { get; } = [];

    /// <summary>All below it, inactive ones included.</summary>
    public BrennikRenderer[] Renderers => renderers.All;

    /// <summary>Visits the renderers of all groups that still exist.</summary>
    public static void ForEach(Action<BrennikRenderer> visit) => ForEach(visit, static (renderer, action) => action(renderer));

    /// <summary>The same with an argument, so that the action needs no closure.</summary>
    public static void ForEach<T>(T argument, Action<BrennikRenderer, T> visit)
    {
        foreach (var group in Instances)
        {
            foreach (var renderer in group.Renderers)
            {
                if (renderer != null)
                    visit(renderer, argument);
            }
        }
    }

    protected override void OnCreate() => node = Instances.AddLast(this);

    protected override void OnDestroy() => node?.List?.Remove(node);
}
