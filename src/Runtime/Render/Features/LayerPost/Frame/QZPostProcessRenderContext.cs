using SrpEngine;

namespace QZPostProcessing;

/// <summary>What the effects of a layer share while its frame is recorded.</summary>
public sealed class QZPostProcessRenderContext
{
    public CommandBuffer command = null!;
    public QZPostProcessResources resources = null!;
    public QZPropertySheetFactory propertySheets = null!;

    /// <summary>The sheet of the pass that will composite the built-in effects.</summary>
    public QZPropertySheet uberSheet = null!;

    /// <summary>The input and output of the current step.</summary>
    public TargetId source, destination;
    public RenderTextureFormat sourceFormat;

    /// <summary>Setting it also sets the sizes.</summary>
    public Camera? camera
    {
        get;
        set
        {
            field = value;
            (width, height) = value != null ? (value.PixelWidth, value.PixelHeight) : (0, 0);
        }
    }

    public int width { get; private set; }

    public int height { get; private set; }

    public int screenWidth => width;

    public int screenHeight => height;

    public bool isSceneView => Cameras.GetCameraTag(camera) == CameraTag.SceneCamera;

    public void Reset()
    {
        camera = null;
        (command, resources, uberSheet) = (null!, null!, null!);
        source = destination = TargetId.None;
        sourceFormat = RenderTextureFormat.ARGB32;
    }

    /// <summary>Acquires a bilinear temporary target without depth; a size of 0 or less stands for the screen's.</summary>
    public TargetId GetScreenSpaceTemporaryRT(CommandBuffer cmd, int nameID, RenderTextureFormat colorFormat, int widthOverride = 0, int heightOverride = 0)
    {
        var descriptor = new RenderTextureDescriptor(widthOverride > 0 ? widthOverride : screenWidth, heightOverride > 0 ? heightOverride : screenHeight, colorFormat);
        cmd.AcquireTarget(nameID, descriptor);
        return TargetId.Named(nameID);
    }
}
