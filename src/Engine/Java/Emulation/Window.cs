namespace Engine.JavaEmulation;

/// <summary>The window that the activity is shown in.</summary>
[JavaName("android.view.Window")]
internal sealed class Window
{
    public WindowAttributes getAttributes() => new() { screenBrightness = Screen.Brightness };

    public void setAttributes(WindowAttributes attributes) => Screen.Brightness = attributes.screenBrightness;
}
