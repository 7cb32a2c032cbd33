using System.Numerics;

namespace Engine;

/// <summary>
/// Shows one of several sets of renderers by the group's height on the screen, seen from as far away as the nearest model of the first set is.
/// While it is disabled it hides none of them.
/// </summary>
public sealed class LodGroup : Behaviour
{
    private const int Unselected = -1;

    private static readonly List<LodGroup> Running = [];

    private readonly OverrideSet hidden = new();
    private int selected = Unselected;

    /// <summary>The group's height in its object's space, in metres.</summary>
    public float Size = 1f;

    /// <summary>From the most detailed level on. Below the last level's height nothing is drawn.</summary>
    [Saved]
    public LodLevel[] Levels
    {
        get;
        set
        {
            ShowAll();
            field = value;
        }
    } = [];

    /// <summary>Selects the level of every group for a camera that is about to be culled.</summary>
    internal static void SelectLevels(Camera camera)
    {
        if (Running.Count == 0)
            return;
        var position = camera.ViewPosition;
        var scale = QualitySettings.LodBias * MathF.Abs(camera.Projection.M11) / 2f;
        foreach (var group in Running)
        {
            var distance = camera.HasParallelRays ? 1f : group.DistanceTo(position);
            var size = group.Size * group.Transform.LocalToWorld.Column(1).Xyz().Length();
            group.Select(scale * size / distance);
        }
    }

    protected override void OnEnable() => Running.Add(this);

    protected override void OnDisable()
    {
        Running.Remove(this);
        ShowAll();
    }

    /// <summary>
    /// The distance of the nearest model, since a group may have several houses. A model needn't stand where its object is: each piece of a large
    /// one may have the origin of the whole. Bounds that change by themselves, as those of smoke and characters do, would switch the levels back
    /// and forth, so the object's own position stands for a group that begins with one.
    /// </summary>
    private float DistanceTo(Vector3 position)
    {
        var nearest = float.PositiveInfinity;
        foreach (var renderer in Levels.Length > 0 ? Levels[0].Renderers : [])
        {
            if (renderer == null)
                continue;
            if (renderer is MeshRenderer)
                nearest = MathF.Min(nearest, Vector3.DistanceSquared(position, renderer.Bounds.Center));
            else if (float.IsInfinity(nearest))
                break;
        }
        return float.IsInfinity(nearest) ? Vector3.Distance(position, Transform.Position) : MathF.Sqrt(nearest);
    }

    private void Select(float screenHeight)
    {
        var level = Math.Max(Math.Min(QualitySettings.MaximumLodLevel, Levels.Length - 1), 0);
        while (level < Levels.Length && screenHeight < Levels[level].ScreenHeight)
            level++;
        if (level == selected)
            return;
        selected = level;
        // A renderer may belong to several levels.
        var shown = level < Levels.Length ? Levels[level].Renderers : [];
        foreach (var other in Levels)
        {
            foreach (var renderer in other.Renderers)
            {
                if (renderer != null)
                    hidden.Set(Renderer.HiddenState, renderer, shown.Contains(renderer) ? Views.None : Views.All);
            }
        }
    }

    private void ShowAll()
    {
        selected = Unselected;
        hidden.Clear();
    }
}
