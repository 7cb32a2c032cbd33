/*
 * Builds a straw-wrapped post from lofted tubes and saves it through FigureFile, which needs a
 * skeleton, so a single joint at the origin carries every vertex.
 */
namespace Generator;

/// <summary>A straw-bound post with two arms, drawn with the texture of the wanderer's hair and hat.</summary>
public static class TrainingPost
{
    private static readonly Band Dark = new(0, 3), Ribbon = new(1, 3), Straw = new(2, 3);

    public static void Save(string path)
    {
        var skeleton = new Skeleton();
        skeleton.Add("Foot", null, Vector3.Zero);
        var rigid = SkinnedPart.Rigid("Foot");
        var post = new SkinnedPart("Body", "wanderer-hair");
        post.Loft(Dark, 8, rigid, [Round(0f, 0.2f), Round(0.1f, 0.19f), Round(0.12f, 0.06f), Round(1.7f, 0.055f), Round(1.72f, 0f)]);
        // The first and last rings have radius 0.05, less than the post's there, so the straw's
        // open ends are hidden inside it.
        post.Loft(Straw, 10, rigid, [Round(0.62f, 0.05f), Round(0.6f, 0.2f), Round(0.85f, 0.14f), Round(1.1f, 0.18f), Round(1.35f, 0.14f), Round(1.56f, 0.18f), Round(1.55f, 0.05f)]);
        // The ribbons sit at the straw's two waists. Their radius of 0.155 clears the straw, which
        // is at most about 0.15 wide within 0.04 of a waist.
        foreach (var height in new[] { 0.85f, 1.35f })
            post.Loft(Ribbon, 10, rigid, [Round(height - 0.04f, 0.155f), Round(height + 0.04f, 0.155f)]);
        // The arms start on the post's axis, so their open ends are hidden, and close in a tip
        // without a size.
        foreach (var sign in new[] { -1f, 1f })
            post.Loft(Dark, 6, rigid, [new(0f, 1.2f, 0f, 0.03f, 0.03f), new(sign * 0.2f, 1.28f, 0.42f, 0.028f, 0.028f), new(sign * 0.2f, 1.28f, 0.43f)]);
        FigureFile.Save(path, skeleton, [post]);
    }

    private static Ring Round(float height, float radius) => new(0f, height, 0f, radius, radius);
}
