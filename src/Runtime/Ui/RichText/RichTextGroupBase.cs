namespace Brennik;

/// <summary>Fills a flow layout with text pieces, line-ending spacers and objects, and estimates how full the current row is.</summary>
public abstract partial class RichTextGroupBase : Behaviour
{
    /// <summary>The width that an added object needs beyond its label.</summary>
    private const int LabelMargin = 10;

    /// <summary>The template of text pieces.</summary>
    [Saved] internal Text? textPrefab;

    private readonly List<GameObject> children = [];
    private float lastRowWidth;

    /// <summary>Whether nothing has been added since the last line ended.</summary>
    private bool isLineEmpty;

    private protected abstract RichTextPool Pool { get; }

    private protected abstract bool OwnsZeroWidthObjects { get; }

    private FlowLayoutGroup FlowLayout => field = field.OrNull() ?? GetComponent<FlowLayoutGroup>().OrNull()
        ?? throw new InvalidOperationException($"The rich-text group '{Name}' needs a flow layout group on its object.");

    private Text Template => textPrefab.OrNull() ?? throw new InvalidOperationException($"The rich-text group '{Name}' has no textPrefab.");

    /// <summary>A group that doesn't fit its width to the content needs no working width, which only helps until it has its size.</summary>
    private float RowWidth => MathF.Max(FlowLayout.WorkingRowWidth, FlowLayout.RowWidth);

    private float PixelsPerUnit => GetComponentInParent<Canvas>(includeInactive: true).OrNull()?.ScaleFactor ?? 1f;

    [ScriptMember]
    public void Clear()
    {
        // The pool's callback may add to this group or clear it again.
        var removed = ListPool<GameObject>.Get();
        removed.AddRange(children);
        children.Clear();
        FlowLayout.LastRowWidth = lastRowWidth = 0f;
        isLineEmpty = false;
        foreach (var child in removed)
        {
            if (child == null)
                continue;
            if (Pool.IsOn)
            {
                Pool.Push(child);
                continue;
            }
            child.Transform.SetParent(null);
            Destroy(child);
        }
        ListPool<GameObject>.Release(removed);
    }

    /// <summary>Appends an icon, a button or any other object, which then flows like a word.</summary>
    [ScriptMember]
    public void AddObject(GameObject go)
    {
        go.Transform.SetParent(FlowLayout.Transform, keepWorldTransform: false);
        var width = go.Transform is RectTransform rect ? rect.SizeDelta.X : 0f;
        if (go.GetComponentInChildren<Text>() is { } label)
        {
            WarnOfMissing(WithoutTags(label.Content), label, label.PixelsPerUnit);
            width = MathF.Max(width, label.PreferredWidth + LabelMargin);
        }
        if (width > 0f)
            UpdateRowLastWidth(width);
        if (width > 0f || OwnsZeroWidthObjects)
            children.Add(go);
        FlowLayout.MarkLayoutDirty();
    }

    /// <summary>Ends the row with a spacer that fills it.</summary>
    [ScriptMember]
    public void AddNewLine()
    {
        var spacer = Pool.PopPool(RichTextPool.NewLineName).OrNull() ?? new GameObject(RichTextPool.NewLineName, typeof(RectTransform));
        var size = spacer.GetOrAddComponent<LayoutElement>();
        size.PreferredWidth = FlowLayoutGroup.RestOfRow;
        // Only a blank line needs a height of its own.
        size.PreferredHeight = isLineEmpty && textPrefab != null ? textPrefab.UsedFont.Ascent(textPrefab.FontSize) + textPrefab.UsedFont.Descent(textPrefab.FontSize) : -1f;
        Append(spacer);
        isLineEmpty = true;
        lastRowWidth = 0f;
    }

    private void AddTextObject(string text, float width)
    {
        var piece = Pool.PopPool(RichTextPool.TextItemName).OrNull()?.GetComponent<Text>();
        if (piece == null)
        {
            piece = Instantiate(Template, Transform);
            piece.Name = RichTextPool.TextItemName;
            piece.GameObject.SetActive(true);
        }
        else
        {
            // The piece may come from a group with another template.
            piece.RectTransform.SizeDelta = Template.RectTransform.SizeDelta;
            piece.Font = Template.Font;
            piece.FontSize = Template.FontSize;
            piece.FontStyle = Template.FontStyle;
            piece.Alignment = Template.Alignment;
            piece.Color = Template.Color;
        }
        piece.HorizontalOverflow = HorizontalOverflow.Overflow;
        piece.VerticalOverflow = VerticalOverflow.Overflow;
        piece.Content = text;
        Append(piece.GameObject);
        UpdateRowLastWidth(width);
    }

    private void Append(GameObject child)
    {
        child.Transform.SetParent(FlowLayout.Transform, keepWorldTransform: false);
        children.Add(child);
        FlowLayout.MarkLayoutDirty();
    }

    private void UpdateRowLastWidth(float width)
    {
        isLineEmpty = false;
        lastRowWidth += FlowLayout.Spacing.X + width;
        if (lastRowWidth > RowWidth)
            lastRowWidth = width;
    }
}
