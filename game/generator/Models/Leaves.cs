namespace Generator;

/// <summary>Cards with leaf clusters, and where each plant's cluster lies in the leaf atlas.</summary>
internal static class Leaves
{
    // The outlines fit tightly: a see-through pixel costs as much as a leaf.
    public static readonly Cluster
        Maple = new(new(0.01f, 0.51f), new(0.49f, 0.99f), [new(-0.494f, 0.331f), new(-0.494f, 1.02f), new(0.554f, 0.957f), new(0.322f, -0.099f)]),
        Needles = new(new(0.51f, 0.51f), new(0.99f, 0.99f), [new(-0.537f, 0f), new(-0.44f, 0.923f), new(0.484f, 0.955f), new(0.515f, 0f)]),
        Bamboo = new(new(0.01f, 0.01f), new(0.49f, 0.49f), [new(-0.5f, 0f), new(-0.5f, 1f), new(0.407f, 1f), new(0.407f, 0f)]),
        Grass = new(new(0.51f, 0.006f), new(0.99f, 0.49f), [new(-0.5f, 0f), new(-0.5f, 0.697f), new(0.5f, 0.966f), new(0.5f, 0f)]);

    /// <summary>A picture in the atlas.</summary>
    /// <param name="Outline">Corners around what is painted, clockwise; the picture is 1 wide and high, its foot at zero.</param>
    public sealed record Cluster(Vector2 Low, Vector2 High, Vector2[] Outline);

    public static void Leaf(this Model model, Vector3 foot, Vector3 right, Vector3 up, Cluster cluster, Vector3 normal)
    {
        model.Begin();
        model.Face([.. cluster.Outline.Select(at =>
            new Corner(foot + right * at.X + up * at.Y, cluster.Low + (cluster.High - cluster.Low) * (at + new Vector2(0.5f, 0f))) { Normal = normal })]);
    }

    /// <summary>Any direction, of length 1.</summary>
    public static Vector3 Direction(this Random random) =>
        new Vector3(random.NextSingle() - 0.5f, random.NextSingle() - 0.5f, random.NextSingle() - 0.5f).Normalized();
}
