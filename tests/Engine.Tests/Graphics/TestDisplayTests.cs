namespace Engine.Tests;

public sealed class TestDisplayTests : GraphicsTest
{
    /// <summary>Whichever case runs second would find the other's image.</summary>
    [Theory]
    [InlineData(0.5f)]
    [InlineData(1f)]
    public void Each_test_starts_with_an_empty_screen(float brightness)
    {
        Assert.Equal(default, At(Display.Screen, 0.5f, 0.5f));
        Targets.Bind(Display.Screen, default);
        Targets.Clear(true, true, new Color(brightness, brightness, brightness));
    }
}
