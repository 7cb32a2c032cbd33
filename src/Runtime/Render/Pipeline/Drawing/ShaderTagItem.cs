namespace SrpEngine;

/// <summary>The pass tags of one kind of draw, plus the extra tags registered at run time.</summary>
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
