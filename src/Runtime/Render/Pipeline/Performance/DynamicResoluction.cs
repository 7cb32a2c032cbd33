using System.Numerics;

namespace SrpEngine;

/// <summary>Moves the scale of the render buffers step by step: down while the main camera moves, up again when it rests.</summary>
public sealed class DynamicResoluction
{
    private const float SmallestScale = 0.1f;
    private const float SmallestMove = 0.00001f;

    private float curScale = 1f;
    private float targetScale = 1f;
    private float speed;
    private Vector3 oldMainCameraPosition;

    public void Execute(PipelineContext context)
    {
        if (context.modulesSetting.dynamicResoluction.useDynaimcResoluction && SystemInfos.IsSupportsDynamicScale())
            Step(context.modulesSetting.dynamicResoluction);
    }

    /// <summary>Moves the scale to another one, a step in each frame.</summary>
    public void TweenScaleTo(float targetScale, float speed)
    {
        this.targetScale = Math.Clamp(targetScale, SmallestScale, 1f);
        this.speed = speed;
    }

    public void SetScale(float targetScale) => curScale = this.targetScale = targetScale;

    public float GetScale() => curScale;

    /// <summary>The work of one frame on a GPU whose buffers can be scaled.</summary>
    internal void Step(ModulesSetting.DynamicResoluctionSetting setting)
    {
        if (curScale == targetScale || speed == 0f)
            CheckAutoScale(setting);
        else
            curScale = curScale < targetScale ? MathF.Min(curScale + speed, targetScale) : MathF.Max(curScale - speed, targetScale);
    }

    private void CheckAutoScale(ModulesSetting.DynamicResoluctionSetting setting)
    {
        if (!setting.useDynaimcResoluction || !setting.useAutoScaleInCameraMove)
            return;
        var position = Cameras.mainCameraPosition;
        if (IsSame(oldMainCameraPosition, Vector3.Zero))
            oldMainCameraPosition = position;
        if (IsSame(oldMainCameraPosition, position))
        {
            TweenScaleTo(1f, setting.autoResumeSpeed);
            return;
        }
        oldMainCameraPosition = position;
        TweenScaleTo(setting.autoScaleMin, setting.autoScaleSpeed);
    }

    private static bool IsSame(Vector3 a, Vector3 b) => Vector3.DistanceSquared(a, b) < SmallestMove * SmallestMove;
}
