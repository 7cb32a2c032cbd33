/*
 * Keeps one asset manager and one window for as long as it lives, and posts runnables to the Java
 * UI thread without waiting.
 */
namespace Engine.JavaEmulation;

/// <summary>The application's activity.</summary>
[JavaName("android.app.Activity")]
internal sealed class Activity
{
    private readonly AssetManager assets = new();
    private readonly Window window = new();

    public AssetManager getAssets() => assets;

    public Window getWindow() => window;

    public void runOnUiThread([JavaName("java.lang.Runnable")] JavaProxy runnable) => JavaThread.Ui.Post(() => runnable.Run("run"));
}
