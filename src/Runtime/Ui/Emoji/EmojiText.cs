using System.Diagnostics.CodeAnalysis;
using System.Numerics;
using Brennik;

namespace EmojiTextSpace;

/// <summary>A text with emoji, clickable spans, underlines and flashing spans, which sizes its rectangle to its content.</summary>
[ScriptType("EmojiTextSpace.EmojiText")]
public sealed partial class EmojiText : Text, ILayoutElement
{
    private const int NoHandle = -1;

    /// <summary>Kept for scripts that set it; it has no effect.</summary>
    [ScriptMember] public static bool drawRect;

    [Saved] private float _workingRowWidth = 200f;
    [Saved] private float _minRowWidth = 20f;
    [Saved] private LineMode _lineMode = LineMode.Under;
    [Saved] private float _lineScale = 0.5f;
    [Saved] private float _lineOffset;
    [Saved] private float _iconScale = 1f;
    [Saved] private float _bigIconScale = 1f;
    [Saved] private float _longIconScale = 1f;
    [Saved] private Vector2 _padding;
    [Saved] private bool _autoPadding;
    [Saved] private int _firstLinePaddingLeft;

    private int emojiHandleID = NoHandle;
    private string? emojiText;

    /// <summary><see cref="Text.PixelsPerUnit"/> of the present mesh.</summary>
    private float drawnPixelsPerUnit = 1f;

    private (int, FontStyle, Font, float) measuredLook;

    /// <summary>The markup.</summary>
    [AllowNull]
    public override string Content
    {
        get => base.Content;
        set
        {
            if (!string.IsNullOrEmpty(value) && value == base.Content && emojiText is not null)
                return;
            base.Content = value;
            ParseAndResize();
            MarkVerticesDirty();
        }
    }

    /// <summary>Without a material of its own the text still shows its lines and flashes; emoji need one that names their atlas.</summary>
    public override Material? Material
    {
        get => base.Material == DefaultMaterial ? DefaultEmojiMaterial : base.Material;
        set => base.Material = value;
    }

    /// <summary>The width at which the text wraps.</summary>
    [ScriptMember] public float workingRowWidth => _workingRowWidth;

    [ScriptMember] public float minRowWidth => _minRowWidth;

    [ScriptMember] public LineMode lineMode { get => _lineMode; set => SetAndRebuild(ref _lineMode, value); }

    /// <summary>The thickness of lines, as a fraction of the underscore's height.</summary>
    [ScriptMember] public float lineScale { get => _lineScale; set => SetAndRebuild(ref _lineScale, value); }

    /// <summary>Raises lines, in font pixels.</summary>
    [ScriptMember] public float lineOffset { get => _lineOffset; set => SetAndRebuild(ref _lineOffset, value); }

    /// <summary>The size of normal emoji as a multiple of the font size. Like the next two, it applies from the next text on.</summary>
    [ScriptMember] public float IconScale { get => _iconScale; set => SetAndRebuild(ref _iconScale, MathF.Max(value, 0f)); }

    [ScriptMember] public float BigIconScale { get => _bigIconScale; set => SetAndRebuild(ref _bigIconScale, MathF.Max(value, 0f)); }

    [ScriptMember] public float LongIconScale { get => _longIconScale; set => SetAndRebuild(ref _longIconScale, MathF.Max(value, 0f)); }

    /// <summary>Added to the measured size of the text.</summary>
    [ScriptMember] public Vector2 Padding { get => _padding; set => ResizeIf(EffectProperty.Set(ref _padding, value)); }

    /// <summary>A flag for the game's scripts; changing it sizes the rectangle again.</summary>
    [ScriptMember] public bool AutoPadding { get => _autoPadding; set => ResizeIf(EffectProperty.Set(ref _autoPadding, value)); }

    public override float PreferredWidth => LayoutGenerator.PreferredWidth(ParsedText, GetSettings(Vector2.Zero));

    public override float PreferredHeight => HeightAt(RectTransform.Rect.Width);

    /// <summary>A layout group gives it no wider a row than it takes by itself.</summary>
    float ILayoutElement.PreferredWidth => MathF.Min(PreferredWidth, _workingRowWidth);

    /// <summary>The rich text to lay out. Scripts fill a window before it is first shown, and ask how large its texts are, so it doesn't wait for that.</summary>
    private string ParsedText => emojiText ?? Parse();

    private (int, FontStyle, Font, float) Look => (FontSize, FontStyle, UsedFont, LineSpacing);

    [OutlivesRestart]
    private static Material DefaultEmojiMaterial =>
        field = field.OrNull() ?? new Material(Shader.Find("UI/EmojiText")) { HideFlags = HideFlags.DontUnload };

    /// <inheritdoc cref="EmojiTextUtil.BuildEmojiLookUp"/>
    [ScriptMember] public static void BuildEmojiLookUp(string text) => EmojiTextUtil.BuildEmojiLookUp(text);

    /// <inheritdoc cref="EmojiTextUtil.SetEmojiLookUp"/>
    [ScriptMember] public static void BuildEmojiLookUpNew(List<EmojiInfo> list) => EmojiTextUtil.SetEmojiLookUp(list);

    /// <summary>Empties the text and removes all click listeners.</summary>
    [ScriptMember]
    public void Clear()
    {
        base.Content = emojiText = "";
        buttons.Clear();
        clickListeners.Clear();
    }

    [ScriptMember] public Vector2 GetRectSize() => RectTransform.Rect.Size;

    /// <inheritdoc cref="EmojiTextUtil.GetEmojiIndex"/>
    public int[] GetEmojiIndex() => emojiHandleID == NoHandle ? [] : EmojiTextUtil.GetEmojiIndex(emojiHandleID);

    public override TextSettings GetSettings(Vector2 size) => base.GetSettings(size) with { QuadPerCharacter = false, IsChatMarkup = true };

    protected override void OnCreate()
    {
        base.OnCreate();
        ParseAndResize();
    }

    protected override void OnEnable()
    {
        Canvas.OrNull()?.AdditionalShaderChannels |= ShaderChannels.Uv1;
        base.OnEnable();
    }

    protected override void OnDestroy()
    {
        base.OnDestroy();
        Clear();
    }

    protected override void OnRelease()
    {
        if (emojiHandleID != NoHandle)
            EmojiTextUtil.ReleaseEmojiTextHandle(emojiHandleID);
        emojiHandleID = NoHandle;
    }

    private void ParseAndResize()
    {
        Parse();
        CalculateRect();
    }

    private string Parse()
    {
        if (emojiHandleID == NoHandle)
            emojiHandleID = EmojiTextUtil.AllocEmojiTextHandle();
        var setting = new EmojiTextSetting
        {
            fontSize = FontSize,
            emojiScale = _iconScale,
            bigEmojiScale = _bigIconScale,
            longEmojiScale = _longIconScale,
            workingRowWidth = _workingRowWidth,
            firstLinePaddingLeft = _firstLinePaddingLeft,
            text = this,
        };
        measuredLook = Look;
        return emojiText = EmojiTextUtil.ParseText(Content, setting, emojiHandleID);
    }

    private void CalculateRect()
    {
        var textWidth = PreferredWidth;
        var width = _padding.X + (textWidth < _minRowWidth ? _minRowWidth : MathF.Min(textWidth, _workingRowWidth));
        var size = new Vector2(width, _padding.Y + HeightAt(width));
        if (!size.Equals(RectTransform.Rect.Size))
            RectTransform.SizeDelta = size;
    }

    private float HeightAt(float width) => LayoutGenerator.PreferredHeight(ParsedText, GetSettings(new Vector2(width, 0f)));

    private void ResizeIf(bool hasChanged)
    {
        if (hasChanged)
            CalculateRect();
    }
}
