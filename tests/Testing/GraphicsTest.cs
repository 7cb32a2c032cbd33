namespace Testing;

/// <summary>A test that draws and checks pixels.</summary>
public abstract class GraphicsTest : EngineTest
{
    /// <summary>The colour that a render texture has at normalised coordinates.</summary>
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
