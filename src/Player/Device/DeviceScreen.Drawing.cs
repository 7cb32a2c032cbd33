/*
 * Draws the overlay: the open dialog, then the banner, the dimming and the notch, each over what
 * came before. Draw is called by OnGui, or as Gui.Modal while a dialog is open, and the same pass
 * that draws a dialog also handles its keys and clicks. These end in Answer, which takes the
 * dialog off the queue. Positions are in units of a screen 768 high, which Gui.Matrix scales to
 * pixels.
 */
using System.Numerics;

namespace Player.Device;

internal sealed partial class DeviceScreen
{
    /// <summary>Everything is laid out for a screen of this height.</summary>
    private const float DesignHeight = 768f;

    /// <summary>For as long a dialog takes no answer, since a key or a click was meant for what was on the screen before it.</summary>
    private const float NoticeSeconds = 0.5f;

    private static readonly Color Paper = new(0.97f, 0.97f, 0.98f);
    private static readonly Color Ink = new(0.13f, 0.14f, 0.17f);

    private static readonly GuiStyle TitleStyle = new()
    {
        FontSize = 24,
        FontStyle = FontStyle.Bold,
        WordWrap = true,
        RichText = false,
        Normal = new GuiLook { TextColor = Ink },
    };

    /// <summary>
    /// Copies TitleStyle, and static fields are initialised in the order of the text, so TitleStyle
    /// and the Ink it uses have to stay above.
    /// </summary>
    private static readonly GuiStyle TextStyle = new(TitleStyle) { FontSize = 19, FontStyle = FontStyle.Normal };

    private static readonly GuiStyle ButtonStyle = new()
    {
        FontSize = 19,
        WordWrap = true,
        RichText = false,
        Alignment = Alignment.MiddleCenter,
        Normal = new GuiLook { BackgroundColor = new Color(0.85f, 0.87f, 0.91f), TextColor = Ink },
        Hover = new GuiLook { BackgroundColor = new Color(0.76f, 0.8f, 0.88f), TextColor = Ink },
        Active = new GuiLook { BackgroundColor = new Color(0.6f, 0.68f, 0.82f), TextColor = Ink },
    };

    private static readonly TextGenerator Measure = new();

    private static float Scale => Screen.Height / DesignHeight;

    private static void Draw()
    {
        Gui.Matrix = Matrix4.FromTrs(Vector3.Zero, Quaternion.Identity, new Vector3(Scale, Scale, 1f));
        // The height is 768 units on any screen, so only the width varies: 1920 by 1080 pixels
        // give a scale of 1.40625 and a width of about 1365 units.
        var width = Screen.Width / Scale;
        // Repaints draw a dialog from the start, while other events reach it only after the notice
        // time. AnswerWithKey has to be asked before drawing: once it has answered, this dialog is
        // off the queue, and a click on it would answer the next one.
        if (Dialog is { } dialog && (Gui.Event.Kind == GuiEventKind.Repaint || dialog.SecondsShown >= NoticeSeconds) && !AnswerWithKey())
            DrawDialog(dialog, width);
        if (Banner is { } banner)
            DrawBanner(banner, width);
        Darken(width);
        DrawNotch();
        Gui.Matrix = Matrix4.Identity;
    }

    private static void DrawBanner(Notification banner, float width)
    {
        const float maxMessageHeight = 120f, margin = 18f, gap = 8f, edge = 2f;
        var textWidth = MathF.Min(560f, width) - 2f * margin;
        // Only the first line of the title is shown.
        var titleHeight = HeightOf("A", TitleStyle, textWidth);
        // An empty message still takes 32 units, and one that needs more than 120 is cut off by
        // Label.
        var messageHeight = Math.Clamp(HeightOf(banner.Message, TextStyle, textWidth) + gap, 32f, maxMessageHeight);
        var rect = new Rect((width - textWidth) * 0.5f - margin, 14f, textWidth + 2f * margin, titleHeight + messageHeight + 3f * gap);
        // An edge, since there may be a dialog behind it.
        Gui.Fill(new Rect(rect.X - edge, rect.Y - edge, rect.Width + 2f * edge, rect.Height + 2f * edge), new Color(0f, 0f, 0f, 0.4f));
        Gui.Fill(rect, Paper);
        Label(new Rect(rect.X + margin, rect.Y + gap, textWidth, titleHeight), banner.Title, TitleStyle);
        Label(new Rect(rect.X + margin, rect.Y + titleHeight + 2f * gap, textWidth, messageHeight), banner.Message, TextStyle);
    }

    /// <summary>Return picks the same as a click on the button to the right, Escape the other one. Who is typing has to click if there is a choice.</summary>
    private static bool AnswerWithKey()
    {
        // Draw has found a dialog before it calls this, so Dialog isn't null here. With a single
        // button Escape picks that one, as Answer falls back to Yes.
        if ((Input.IsTyping && Dialog!.No is not null) || Gui.Event is not { Kind: GuiEventKind.KeyDown, Key: Key.Return or Key.KeypadEnter or Key.Escape or Key.Back })
            return false;
        Answer(yes: Gui.Event.Key is Key.Return or Key.KeypadEnter);
        return true;
    }

    private static void DrawDialog(DeviceDialog dialog, float width)
    {
        const float minHeight = 260f, margin = 28f, gap = 16f, scrollBar = 12f;
        var boxWidth = MathF.Min(520f, width);
        var textWidth = boxWidth - 2f * margin;
        // Two buttons and the gap fill the text's width: a box of 520 leaves 464 for text and 224
        // for each button.
        var buttonWidth = (textWidth - gap) * 0.5f;

        Gui.Fill(new Rect(0f, 0f, width, DesignHeight), new Color(0f, 0f, 0f, 0.5f));
        var titleHeight = HeightOf(dialog.Title, TitleStyle, textWidth);
        var messageHeight = HeightOf(dialog.Message, TextStyle, textWidth);
        var textHeight = titleHeight + gap + messageHeight;
        var contentHeight = textHeight + (dialog.Photos is { } shown ? gap + shown.HeightIn(textWidth) : 0f);
        // Both buttons get the height of the taller one. A missing second button counts as 46, the
        // least height, and so changes nothing.
        var buttonHeight = MathF.Max(ButtonHeight(dialog.Yes.Label, buttonWidth), ButtonHeight(dialog.No?.Label, buttonWidth));
        // The buttons stay on the screen however long the text is.
        var height = Math.Clamp(2f * margin + contentHeight + gap + buttonHeight, minHeight, DesignHeight);
        var rect = new Rect((width - boxWidth) * 0.5f, (DesignHeight - height) * 0.5f, boxWidth, height);
        Gui.Fill(rect, Paper);

        // The scroll bar gets its 12 units from the right margin, so the text keeps the width it
        // was measured for. The height is what the margins, the gap and the buttons leave: 142 for
        // a box of 260 with buttons of 46.
        var view = new Rect(rect.X + margin, rect.Y + margin, textWidth + scrollBar, height - 2f * margin - gap - buttonHeight);
        GuiLayout.BeginArea(view);
        dialog.Scroll = GuiLayout.BeginScrollView(dialog.Scroll);
        // The labels below are placed by rectangles and take no part in the layout, so this space
        // tells the scroll view how tall its content is.
        GuiLayout.Space(contentHeight);
        Gui.Label(new Rect(0f, 0f, textWidth, titleHeight), dialog.Title, TitleStyle);
        Gui.Label(new Rect(0f, titleHeight + gap, textWidth, messageHeight), dialog.Message, TextStyle);
        // The last argument is how far the top of the photos is scrolled past the top of the view;
        // it is negative while they begin below it. With a text of 300 and a scroll of 400 it is
        // 84.
        dialog.Photos?.Draw(new Rect(0f, textHeight + gap, textWidth, view.Height), dialog.Scroll.Y - textHeight - gap);
        GuiLayout.EndScrollView();
        GuiLayout.EndArea();

        var button = new Rect(rect.X + margin + buttonWidth + gap, rect.Y + height - margin - buttonHeight, buttonWidth, buttonHeight);
        // Yes is on the right and No on the left. At most one answer is given in a pass, since a
        // second would go to the next dialog or find the queue empty.
        if (Gui.Button(button, dialog.Yes.Label, ButtonStyle))
            Answer(yes: true);
        else if (dialog.No is { } no && Gui.Button(button with { X = rect.X + margin }, no.Label, ButtonStyle))
            Answer(yes: false);
    }

    private static float ButtonHeight(string? label, float width) => Math.Clamp(HeightOf(label, ButtonStyle, width) + 12f, 46f, 160f);

    /// <summary>A text that is cut off at the edges of its rectangle.</summary>
    private static void Label(Rect rect, string text, GuiStyle style)
    {
        // The area moves the origin to the rectangle's corner, hence the label starts at 0, 0.
        GuiLayout.BeginArea(rect);
        Gui.Label(rect with { X = 0f, Y = 0f }, text, style);
        GuiLayout.EndArea();
    }

    /// <summary>
    /// Takes font size and style from the given style, so a text has to be drawn with the style and
    /// width it was measured with. Null or empty text has no height.
    /// </summary>
    private static float HeightOf(string? text, GuiStyle style, float width) => string.IsNullOrEmpty(text) ? 0f : Measure.PreferredHeight(text, new TextSettings
    {
        Font = Font.BuiltIn,
        RichText = style.RichText,
        FontSize = style.FontSize,
        Style = style.FontStyle,
        ScaleFactor = Scale,
        Size = new Vector2(width, 0f),
    });

    /// <summary>Dims the frame to the emulated brightness, but never so far that it can't be read.</summary>
    private static void Darken(float width)
    {
        const float darkest = 0.85f;
        var brightness = DeviceTool.getScreenBrightness();
        // At full brightness nothing is drawn. A brightness of 0.5 gives black with an alpha of
        // 0.425, and 0 gives 0.85.
        if (brightness < 1f)
            Gui.Fill(new Rect(0f, 0f, width, DesignHeight), new Color(0f, 0f, 0f, (1f - brightness) * darkest));
    }
}
