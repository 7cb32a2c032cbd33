namespace Engine.Tests;

/// <summary>A test that draws: all of them share one offscreen display.</summary>
public abstract class GraphicsTest : EngineTest
{
    protected GraphicsTest(int width = 128, int height = 96)
    {
        if (!Display.IsOpen)
            Display.Open("Tests", width, height, offscreen: true);
    }

    /// <summary>The colour that a render texture has at a place, x and y from 0 to 1.</summary>
    protected static Color32 At(RenderTexture texture, float x, float y)
    {
        var image = texture.Read();
        var index = ((int)(y * (image.Height - 1)) * image.Width + (int)(x * (image.Width - 1))) * 4;
        return new Color32(image.Rgba[index], image.Rgba[index + 1], image.Rgba[index + 2], image.Rgba[index + 3]);
    }

    protected static void Near(Color32 expected, Color32 actual, int tolerance = 2) => Assert.True(
        Math.Abs(expected.R - actual.R) <= tolerance && Math.Abs(expected.G - actual.G) <= tolerance
        && Math.Abs(expected.B - actual.B) <= tolerance && Math.Abs(expected.A - actual.A) <= tolerance,
        $"expected {expected}, got {actual}");
}
