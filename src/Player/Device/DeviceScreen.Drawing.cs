using System.Numerics;

namespace Player.Device;

internal sealed partial class DeviceScreen
{
    /// <summary>Everything is laid out for a screen of this height.</summary>
    private const float DesignHeight = 768f;

    private static readonly Color Paper = new(0.97f, 0.97f, 0.98f);
    private static readonly Color Ink = new(0.13f, 0.14f, 0.17f);

    private static readonly GuiStyle TitleStyle = new()
    {
        FontSize = 24,
        FontStyle = FontStyle.Bold,
        WordWrap = true,
        Normal = new GuiLook { TextColor = Ink },
    };

    private static readonly GuiStyle TextStyle = new(TitleStyle) { FontSize = 19, FontStyle = FontStyle.Normal };

    private static readonly GuiStyle ButtonStyle = new()
    {
        FontSize = 19,
        WordWrap = true,
        Alignment = Alignment.MiddleCenter,
        Normal = new GuiLook { BackgroundColor = new Color(0.85f, 0.87f, 0.91f), TextColor = Ink },
        Hover = new GuiLook { BackgroundColor = new Color(0.76f, 0.8f, 0.88f), TextColor = Ink },
        Active = new GuiLook { BackgroundColor = new Color(0.6f, 0.68f, 0.82f), TextColor = Ink },
    };

    private static readonly TextGenerator Measure = new();

    private static float Scale => Screen.Height / DesignHeight;

    protected override void OnGui()
    {
        Gui.Matrix = Matrix4.FromTrs(Vector3.Zero, Quaternion.Identity, new Vector3(Scale, Scale, 1f));
        var width = Screen.Width / Scale;
        if (Dialog is { } dialog)
            DrawDialog(dialog, width);
        if (banner is not null)
            DrawBanner(banner, width);
        Darken(width);
        DrawNotch();
        Gui.Matrix = Matrix4.Identity;
    }

    private static void DrawBanner(Notification banner, float width)
    {
        var rect = new Rect(width * 0.5f - 280f, 14f, 560f, 84f);
        Fill(rect, Paper);
        Gui.Label(new Rect(rect.X + 18f, rect.Y + 8f, rect.Width - 36f, 32f), banner.Title, TitleStyle);
        Gui.Label(new Rect(rect.X + 18f, rect.Y + 44f, rect.Width - 36f, 32f), banner.Message, TextStyle);
    }

    private static void DrawDialog(DeviceDialog dialog, float width)
    {
        const float boxWidth = 520f, minHeight = 260f, margin = 28f, gap = 16f, buttonHeight = 46f;
        const float textWidth = boxWidth - 2f * margin, buttonWidth = (textWidth - gap) * 0.5f;

        Fill(new Rect(0f, 0f, width, DesignHeight), new Color(0f, 0f, 0f, 0.5f));
        var titleHeight = HeightOf(dialog.Title, TitleStyle, textWidth);
        var messageHeight = HeightOf(dialog.Message, TextStyle, textWidth);
        // The buttons stay on the screen however long the text is.
        var height = Math.Clamp(2f * margin + titleHeight + messageHeight + 2f * gap + buttonHeight, minHeight, DesignHeight);
        var rect = new Rect((width - boxWidth) * 0.5f, (DesignHeight - height) * 0.5f, boxWidth, height);
        Fill(rect, Paper);
        var text = new Rect(rect.X + margin, rect.Y + margin, textWidth, titleHeight);
        Gui.Label(text, dialog.Title, TitleStyle);
        Gui.Label(text with { Y = text.Y + titleHeight + gap, Height = messageHeight }, dialog.Message, TextStyle);
        var button = new Rect(text.X + buttonWidth + gap, rect.Y + height - margin - buttonHeight, buttonWidth, buttonHeight);
        if (Gui.Button(button, dialog.Yes.Label, ButtonStyle))
            Answer(yes: true);
        else if (dialog.No is { } no && Gui.Button(button with { X = text.X }, no.Label, ButtonStyle))
            Answer(yes: false);
    }

    private static float HeightOf(string text, GuiStyle style, float width) => string.IsNullOrEmpty(text) ? 0f : Measure.PreferredHeight(text, new TextSettings
    {
        // Word wrapping depends on the scale at which the text is drawn.
        Font = Font.BuiltIn,
        FontSize = style.FontSize,
        Style = style.FontStyle,
        ScaleFactor = Scale,
        Extents = new Vector2(width, 0f),
    }) / Scale;

    /// <summary>Dims the frame to the emulated brightness, but never so far that it can't be read.</summary>
    private static void Darken(float width)
    {
        const float darkest = 0.85f;
        var brightness = DeviceTool.getScreenBrightness();
        if (brightness < 1f)
            Fill(new Rect(0f, 0f, width, DesignHeight), new Color(0f, 0f, 0f, (1f - brightness) * darkest));
    }

    private static void Fill(Rect rect, Color color)
    {
        Gui.Color = color;
        Gui.DrawTexture(rect, Texture2D.White);
        Gui.Color = Color.White;
    }
}
