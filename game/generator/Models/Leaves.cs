namespace Generator;

/// <summary>Cards with leaf clusters, and where each plant's cluster lies in the leaf atlas.</summary>
internal static class Leaves
{
    public static readonly (Vector2 Low, Vector2 High)
        Maple = (new(0.01f, 0.51f), new(0.49f, 0.99f)),
        Needles = (new(0.51f, 0.51f), new(0.99f, 0.99f)),
        Bamboo = (new(0.01f, 0.01f), new(0.49f, 0.49f)),
        Grass = (new(0.51f, 0.006f), new(0.99f, 0.49f));

    public static void Leaf(this Model model, Vector3 foot, Vector3 right, Vector3 up, (Vector2 Low, Vector2 High) image, Vector3 normal) =>
        model.Card(foot, right, up, image.Low, image.High, normal);

    /// <summary>Any direction, of length 1.</summary>
    public static Vector3 Direction(this Random random) =>
        new Vector3(random.NextSingle() - 0.5f, random.NextSingle() - 0.5f, random.NextSingle() - 0.5f).Normalized();
}
