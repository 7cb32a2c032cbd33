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
        FontSize = 24, FontStyle = FontStyle.Bold, WordWrap = true, Normal = new GuiLook { TextColor = Ink },
    };

    private static readonly GuiStyle TextStyle = new(TitleStyle) { FontSize = 19, FontStyle = FontStyle.Normal };

    private static readonly GuiStyle ButtonStyle = new()
    {
        FontSize = 19,
        Alignment = Alignment.MiddleCenter,
        Normal = new GuiLook { BackgroundColor = new Color(0.85f, 0.87f, 0.91f), TextColor = Ink },
        Hover = new GuiLook { BackgroundColor = new Color(0.76f, 0.8f, 0.88f), TextColor = Ink },
        Active = new GuiLook { BackgroundColor = new Color(0.6f, 0.68f, 0.82f), TextColor = Ink },
    };

    protected override void OnGui()
    {
        var scale = Screen.Height / DesignHeight;
        Gui.Matrix = Matrix4.Placement(Vector3.Zero, Quaternion.Identity, new Vector3(scale, scale, 1f));
        var width = Screen.Width / scale;
        if (banner is not null)
            DrawBanner(banner, width);
        if (Question is { } question)
            DrawQuestion(question, width);
        Darken(width);
        DrawNotch();
        Gui.Matrix = Matrix4.Identity;
    }

    private static void DrawBanner(Notification banner, float width)
    {
        var place = new Rect(width * 0.5f - 280f, 14f, 560f, 84f);
        Fill(place, Paper);
        Gui.Label(new Rect(place.X + 18f, place.Y + 8f, place.Width - 36f, 32f), banner.Title, TitleStyle);
        Gui.Label(new Rect(place.X + 18f, place.Y + 44f, place.Width - 36f, 32f), banner.Message, TextStyle);
    }

    private static void DrawQuestion(DeviceQuestion question, float width)
    {
        Fill(new Rect(0f, 0f, width, DesignHeight), new Color(0f, 0f, 0f, 0.5f));
        var place = new Rect(width * 0.5f - 260f, DesignHeight * 0.5f - 130f, 520f, 260f);
        Fill(place, Paper);
        Gui.Label(new Rect(place.X + 28f, place.Y + 22f, place.Width - 56f, 36f), question.Title, TitleStyle);
        Gui.Label(new Rect(place.X + 28f, place.Y + 68f, place.Width - 56f, 110f), question.Message, TextStyle);
        var button = new Rect(place.X + place.Width - 228f, place.Y + place.Height - 68f, 200f, 46f);
        if (Gui.Button(button, question.Yes.Label, ButtonStyle))
            Answer(yes: true);
        else if (question.No is { } no && Gui.Button(button with { X = button.X - 216f }, no.Label, ButtonStyle))
            Answer(yes: false);
    }

    /// <summary>A dark screen can still be read.</summary>
    private static void Darken(float width)
    {
        const float darkest = 0.85f;
        var brightness = Screen.Brightness >= 0f ? Screen.Brightness : DeviceSettings.Current.ScreenBrightness;
        if (brightness < 1f)
            Fill(new Rect(0f, 0f, width, DesignHeight), new Color(0f, 0f, 0f, (1f - brightness) * darkest));
    }

    private static void Fill(Rect place, Color color)
    {
        Gui.Color = color;
        Gui.DrawTexture(place, Texture2D.White);
        Gui.Color = Color.White;
    }
}
