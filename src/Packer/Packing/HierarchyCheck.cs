namespace Packer;

/// <summary>Warns of what a scene or prefab says that is possible, but hardly meant.</summary>
internal sealed class HierarchyCheck(byte[] data, CheckedSource source)
{
    /// <summary>The tags by which the engine finds objects. A game may have others.</summary>
    private static readonly string[] Tags = [Camera.MainTag, "UICamera", "UISceneCamera", "UIEffect", "EditorOnly"];

    private readonly DataReader reader = new(data);

    /// <summary>Checks the next object, which may also be the scene, and all below it.</summary>
    public void Run()
    {
        for (var end = reader.EnterObject(); reader.Position < end;)
        {
            switch (reader.Name(), reader.Tag)
            {
                case ("objects" or "children", DataTag.List):
                    for (var count = reader.EnterList(); count > 0; count--)
                    {
                        if (reader.Tag == DataTag.Object)
                            Run();
                        else
                            reader.Skip();
                    }
                    break;
                case ("tag", DataTag.String):
                    var offset = reader.Position - reader.Start;
                    var tag = reader.String()!;
                    if (!Tags.Contains(tag) && Array.Find(Tags, known => IsSlip(tag, known)) is { } meant)
                        source.Report(offset, $"The engine has no tag '{tag}', but '{meant}'");
                    break;
                case (var type, DataTag.Object) when type.EndsWith(nameof(RawImage), StringComparison.Ordinal):
                    CheckImage();
                    break;
                default:
                    reader.Skip();
                    break;
            }
        }
    }

    private void CheckImage()
    {
        var (texture, offset, shown) = ("", 0, new float[4]);
        for (var end = reader.EnterObject(); reader.Position < end;)
        {
            switch (reader.Name().ToLowerInvariant(), reader.Tag, reader.NumberCount())
            {
                case ("texture", DataTag.String, _):
                    (offset, texture) = (reader.Position - reader.Start, reader.String()!);
                    break;
                case ("uvrect", DataTag.Numbers, 4):
                    reader.Numbers<float>(shown);
                    break;
                default:
                    reader.Skip();
                    break;
            }
        }
        if (Leaves(shown[0], shown[2]) || Leaves(shown[1], shown[3]))
            source.CheckRepeated(texture, offset);
    }

    /// <summary>Whether a range, which may run backwards, leaves the texture.</summary>
    private static bool Leaves(float start, float length) => MathF.Min(start, start + length) < -0.01f || MathF.Max(start, start + length) > 1.01f;

    /// <summary>Whether a tag differs from another one in capitals and blanks, or in one letter or two that are swapped. What adds to it is a tag of its own.</summary>
    private static bool IsSlip(string tag, string known)
    {
        tag = tag.Replace(" ", "").ToLowerInvariant();
        known = known.ToLowerInvariant();
        if (tag.Contains(known, StringComparison.Ordinal))
            return tag.Length == known.Length;
        var start = tag.AsSpan().CommonPrefixLength(known);
        var (left, right) = (tag[start..], known[start..]);
        while (left.Length > 0 && right.Length > 0 && left[^1] == right[^1])
            (left, right) = (left[..^1], right[..^1]);
        return left.Length <= 1 && right.Length <= 1 || left.Length == 2 && right.Length == 2 && left[0] == right[1] && left[1] == right[0];
    }
}
