namespace Brennik;

/// <summary>The brightness of the game's own window.</summary>
[ScriptType]
public static class ApplicationBrightness
{
    private static JavaObject Window => JavaObject.CurrentActivity!.Call<JavaObject>("getWindow");

    /// <param name="Brightness">From 0 to 1; a negative value means the user's own setting.</param>
    [ScriptMember]
    public static void SetApplicationBrightnessTo(float Brightness) => JavaObject.CurrentActivity!.Call("runOnUiThread", new JavaRunnable(() =>
    {
        var window = Window;
        var attributes = window.Call<JavaObject>("getAttributes");
        attributes.Set("screenBrightness", Brightness);
        window.Call("setAttributes", attributes);
    }));

    [ScriptMember] public static float GetApplicationBrightness() => Window.Call<JavaObject>("getAttributes").Get<float>("screenBrightness");
}
