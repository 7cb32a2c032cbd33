namespace Player.Device;

// The notch that some phones have in their left edge. F10 toggles it.
internal sealed partial class DeviceScreen
{
    /// <summary>The notch's depth and length, as fractions of the screen height.</summary>
    private const float NotchWidth = 0.06f, NotchLength = 0.3f;

    /// <summary>The screen size for which <see cref="NoteNotch"/> has described the notch; null if it hasn't.</summary>
    private static (int Width, int Height)? notedSize;

    private static void ChangeNotch()
    {
        if (DeviceSettings.Current.NotchScreenInfo.Length == 0)
        {
            NoteNotch();
            return;
        }
        (DeviceSettings.Current.NotchScreenInfo, DeviceSettings.Current.NotchScreenHeight) = ("", 0f);
        notedSize = null;
    }

    private static void NoteNotch()
    {
        var (width, height) = (Screen.Width, Screen.Height);
        var notch = (int)(height * NotchWidth);
        DeviceSettings.Current.NotchScreenInfo = $"{notch}_0_{width - notch}_{height}_{width}_{height}";
        DeviceSettings.Current.NotchScreenHeight = notch;
        notedSize = (width, height);
    }

    private static void DrawNotch()
    {
        var info = DeviceSettings.Current.NotchScreenInfo.AsSpan();
        if (float.TryParse(info[..Math.Max(info.IndexOf('_'), 0)], out var notch) && notch > 0f)
            Gui.Fill(new Rect(0f, DesignHeight * (0.5f - NotchLength * 0.5f), notch * DesignHeight / Screen.Height, DesignHeight * NotchLength), Color.Black);
    }
}
