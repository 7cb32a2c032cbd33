namespace Brennik;

/// <summary>The brightness of the game's own window.</summary>
[ScriptType]
public static class ApplicationBrightness
{
    private static JavaObject Window => JavaObject.CurrentActivity!.Call<JavaObject>("getWindow");

    /// <param name="Brightness">From 0 to 1; less than 0 is what the user prefers.</param>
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
