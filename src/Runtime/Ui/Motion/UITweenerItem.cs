using System.Numerics;

/// <summary>The entrance of one element of a <see cref="UITweener"/>.</summary>
[Saved]
public sealed class UITweenerItem
{
    [Saved("targetRect")]
    public RectTransform? TargetRect { get; internal set; }

    [Saved("moveType")]
    public MoveTypeEnum MoveType { get; internal set; }

    /// <summary>How far from its place the element starts.</summary>
    [Saved("distance")]
    public uint Distance { get; internal set; }

    [Saved("ease")]
    public Ease Ease { get; internal set; }

    /// <summary>Whether the element also fades in.</summary>
    [Saved("isAlpha")]
    public bool IsAlpha { get; internal set; }

    [Saved("alphaEase")]
    public Ease AlphaEase { get; internal set; }

    /// <summary>In seconds.</summary>
    [Saved("moveTime")]
    public float MoveTime { get; internal set; }

    internal Vector2 StartOffset => (float)Distance * MoveType switch
    {
        MoveTypeEnum.LeftToRight => -Vector2.UnitX,
        MoveTypeEnum.RightToLeft => Vector2.UnitX,
        MoveTypeEnum.TopToDown => Vector2.UnitY,
        _ => -Vector2.UnitY,
    };
}
