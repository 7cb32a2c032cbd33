using System.Numerics;

namespace Brennik;

/// <summary>Hides renderers from a camera when all their custom bounds are outside its frustum.</summary>
[OutlivesRestart]
public sealed class CullingManager : Singleton<CullingManager>
{
    private readonly LinkedList<BrennikRenderer> renderers = new();

    // Those that are hidden from the camera being rendered.
    private readonly List<BrennikRenderer> culling = [];

    public LinkedListNode<BrennikRenderer> RegisterRenderer(BrennikRenderer renderer) => renderers.AddLast(renderer);

    public void UnregisterRenderer(LinkedListNode<BrennikRenderer> node) => renderers.Remove(node);

    /// <summary>Hides what lies outside the planes.</summary>
    public void CullingRenderers(Plane[] planes)
    {
        Log.Assert(culling.Count == 0);
        for (var node = renderers.First; node is not null;)
        {
            var renderer = node.Value;
            node = node.Next;
            if (renderer.CustomBounds is not { Length: > 0 } boxes || renderer.EngineRenderer is not { } target || target == null || IsAnyInside(planes, boxes))
                continue;
            renderer.Culled.Set(target, Views.All);
            culling.Add(renderer);
        }
    }

    /// <summary>Shows again what the last call has hidden.</summary>
    public void RestoreRenderers()
    {
        foreach (var renderer in culling)
            renderer.Culled.Clear();
        culling.Clear();
    }

    private static bool IsAnyInside(Plane[] planes, Bounds[] boxes)
    {
        foreach (ref readonly var box in boxes.AsSpan())
        {
            if (Frustum.Intersects(planes, box))
                return true;
        }
        return false;
    }
}
