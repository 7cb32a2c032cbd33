namespace QZPostProcessing;

/// <summary>Settings of the bokeh blur on both sides of a lens's focus.</summary>
[ScriptType("QZPostProcessing.QZDepthOfField", HasNew = true)]
[QZPostProcess(typeof(QZDepthOfFieldRenderer), "QZ/Depth of Field", allowInSceneView: false)]
public sealed class QZDepthOfField : QZPostProcessEffectSettings
{
    /// <summary>In metres.</summary>
    [ScriptMember] public QZFloatParameter focusDistance = new() { value = 10f };

    /// <summary>The f-number; smaller ones blur more.</summary>
    [ScriptMember] public QZFloatParameter aperture = new() { value = 5.6f };

    /// <summary>In millimetres; longer ones blur more.</summary>
    [ScriptMember] public QZFloatParameter focalLength = new() { value = 50f };
    [ScriptMember] public QZKernelSizeParameter kernelSize = new() { value = KernelSize.Medium };
}
