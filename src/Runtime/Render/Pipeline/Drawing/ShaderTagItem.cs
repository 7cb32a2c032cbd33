namespace SrpEngine;

/// <summary>The shader passes that a kind of draw takes, and those that others have added to them.</summary>
internal sealed class ShaderTagItem(params int[] tags)
{
    private readonly int originalTagCount = tags.Length;

    public List<int> TagIdList { get; } = [.. tags];

    /// <summary>The same for cameras of the UI.</summary>
    public List<int> UITagIdList { get; } = [.. tags];

    public void UpdateExtraShaderTag(List<int> extraTags, List<int> extraUITags)
    {
        TagIdList.RemoveRange(originalTagCount, TagIdList.Count - originalTagCount);
        TagIdList.AddRange(extraTags);
        UITagIdList.Clear();
        UITagIdList.AddRange(TagIdList);
        foreach (var tag in extraUITags)
        {
            if (!UITagIdList.Contains(tag))
                UITagIdList.Add(tag);
        }
    }
}
