using System.Numerics;
using Player.Device;

namespace Runtime.Tests.Ui;

public sealed class ScreenAdapterTests : UiRuntimeTest
{
    [Theory]
    [InlineData("0_80_1080_2220_1080_2340", 1, 53, -27)]
    [InlineData("0_0_320_200_0_0", 0, 0, 0)]
    [InlineData("", 0, 0, 0)]
    public void A_safe_area_is_applied_and_reported_once(string notch, int reports, float bottom, float top)
    {
        DeviceSettings.Current.NotchScreenInfo = notch;
        Attach<CanvasScaler>(Ui.Root).ReferenceResolution = new Vector2(720f, 1560f);
        var panel = SafeAreaAdpater.Bind(Ui.Add<RectTransform>(0, 0, 10, 10).GameObject).RectTransform;
        var count = 0;
        SafeAreaAdpater.SetSafeAreaChangeCallBack(() => count++);
        RunSeconds(1.2f);
        Assert.Equal((reports, new Vector2(0f, bottom), new Vector2(0f, top)), (count, panel.OffsetMin, panel.OffsetMax));
        SafeAreaAdpater.SetSafeAreaChangeCallBack(() => count++);
        Assert.Equal(reports * 2, count);
    }

    // The screen is 320 by 200.
    [Theory]
    [InlineData(100, 100, false, 3.2f, 1f)]
    [InlineData(800, 400, false, 1f, 0f)]
    [InlineData(800, 400, true, 0.5f, 0f)]
    public void Backgrounds_cover_the_screen_and_canvases_match_its_tighter_side(int width, int height, bool shrinks, float scale, float match)
    {
        var scaler = Attach<CanvasScaler>(Ui.Root);
        (scaler.ReferenceResolution, scaler.Match) = (new Vector2(width, height), 0.5f);
        Attach<ResolutionAdapter>(scaler);
        var adapter = Ui.Add<ResolutionImageAdapter>(0, 0, 1, 1);
        (adapter.rawimage, adapter.is_limit_scale) = (Ui.Add<RawImage>(0, 0, 1, 1, adapter), shrinks);
        adapter.rawimage.Texture = new Texture2D(width, height);
        Frame.Run();
        Assert.Equal((scale, match), (adapter.rawimage.Transform.LocalScale.X, scaler.Match));

        foreach (var (screenWidth, tighter) in new[] { (10, 0f), (9000, 1f) })
        {
            Screen.Report(screenWidth, 200, false);
            Frame.Run();
            Assert.Equal(tighter, scaler.Match);
        }
    }
}
