/// <summary>One item of a <see cref="ShrinkButton"/> menu.</summary>
[Saved]
public sealed class ShrinkTransList
{
    /// <summary>The object that is resized; a canvas group on it is faded.</summary>
    public GameObject? gameObj;

    /// <summary>The object that slides.</summary>
    public GameObject? move;

    /// <summary>The item's notification dot.</summary>
    public GameObject? redPoint;

    public GameObject? GetGameObj() => gameObj;

    public GameObject? GetMoveObj() => move;

    public GameObject? GetRedPointObj() => redPoint;
}
