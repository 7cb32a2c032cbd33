namespace SrpEngine.Modules;

/// <summary>Further shader passes that cameras draw, by name: for all cameras, and for those of the UI.</summary>
[OutlivesRestart]
public sealed class ExtraShaderTag : Singleton<ExtraShaderTag>, IRenderModule
{
    private readonly List<int> tags = [];
    private readonly List<int> uiTags = [];

    /// <summary>Changes with every change of the two lists.</summary>
    public int Session { get; private set; }

    public void Dispose()
    {
        tags.Clear();
        uiTags.Clear();
        Session = 0;
    }

    public List<int> GetExtraShaderTags() => tags;

    public List<int> GetExtraUIShaderTags() => uiTags;

    public void AddShaderTag(string name) => Add(tags, name);

    public void RemoveShaderTag(string name) => Remove(tags, name);

    public void AddUIShaderTag(string name) => Add(uiTags, name);

    public void RemoveUIShaderTag(string name) => Remove(uiTags, name);

    public int GetTagId(string tagName) => PassTag.Id(tagName);

    private void Add(List<int> list, string name)
    {
        var tag = GetTagId(name);
        if (list.Contains(tag))
            return;
        list.Add(tag);
        Session++;
    }

    private void Remove(List<int> list, string name)
    {
        if (list.Remove(GetTagId(name)))
            Session++;
    }
}
