namespace SrpEngine;

/// <summary>Something about the picture that can be one of several things.</summary>
/// <param name="Name">What it is.</param>
/// <param name="Values">What it can be.</param>
/// <param name="Read">The place of the present value, or −1 if it is none of these.</param>
/// <param name="Write">Makes another value the present one.</param>
internal sealed record PictureChoice(string Name, string[] Values, Func<QelRenderPipelineAsset, int> Read, Action<QelRenderPipelineAsset, int> Write)
{
    private static readonly DepthView DepthView = new();

    public static readonly PictureChoice[] All =
    [
        Switch("Shadows", static p => p.shadow.isSupportShadow, static (p, on) => p.shadow.isSupportShadow = on),
        Switch("Soft edges", static p => p.shadow.isSupportSoftShadow, static (p, on) => p.shadow.isSupportSoftShadow = on),
        new("Cascades", ["1", "2", "4"], static p => (int)p.shadow.shadowCascades, static (p, i) => p.shadow.shadowCascades = (ShadowCascadesOption)i),
        new("Shadows over the picture", ["off", "sharp", "soft"],
            static p => p.shadow.useScreenShadow ? p.shadow.useScreenSoftShadow ? 2 : 1 : 0,
            static (p, i) => (p.shadow.useScreenShadow, p.shadow.useScreenSoftShadow) = (i > 0, i > 1)),
        Size("Resolution", static p => p.quality.mainCameraResolution, static (p, size) => p.quality.mainCameraResolution = size),
        Size("Resolution of glass and glow", static p => p.quality.mainCameraTransparentResolution, static (p, size) => p.quality.mainCameraTransparentResolution = size),
        Switch("Depth first", static p => p.optimizeSetting.preZSetting.usePreZ, static (p, on) => p.optimizeSetting.preZSetting.usePreZ = on),
        Switch("Depth view", static _ => DepthView.IsShown, static (p, on) => DepthView.Show(p, on)),
    ];

    public string Text(QelRenderPipelineAsset pipeline) => Read(pipeline) is >= 0 and var index ? Values[index] : "other";

    public void Next(QelRenderPipelineAsset pipeline) => Write(pipeline, (Read(pipeline) + 1) % Values.Length);

    private static PictureChoice Switch(string name, Func<QelRenderPipelineAsset, bool> read, Action<QelRenderPipelineAsset, bool> write) =>
        new(name, ["off", "on"], pipeline => read(pipeline) ? 1 : 0, (pipeline, index) => write(pipeline, index == 1));

    private static PictureChoice Size(string name, Func<QelRenderPipelineAsset, RtDimensionSize> read, Action<QelRenderPipelineAsset, RtDimensionSize> write)
    {
        RtDimensionSize[] sizes = [RtDimensionSize.Full, RtDimensionSize.Percent70, RtDimensionSize.Percent50];
        return new PictureChoice(name, ["100 %", "70 %", "50 %"], pipeline => Array.IndexOf(sizes, read(pipeline)), (pipeline, index) => write(pipeline, sizes[index]));
    }
}
