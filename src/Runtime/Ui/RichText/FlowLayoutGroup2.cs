namespace Brennik;

/// <summary>The flow layout that prefabs pair with a <see cref="RichTextGroup2"/>.</summary>
public sealed class FlowLayoutGroup2 : FlowLayoutGroup;
