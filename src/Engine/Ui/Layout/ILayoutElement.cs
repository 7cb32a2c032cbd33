namespace Engine;

/// <summary>Reports the size that its rectangle wants. Among several on one object the highest priority wins, then the largest value.</summary>
public interface ILayoutElement
{
    /// <summary>Called before the widths are read, after the children have been calculated.</summary>
    void CalculateHorizontalInput()
    {
    }

    /// <summary>Called before the heights are read; the widths are settled by then.</summary>
    void CalculateVerticalInput()
    {
    }

    /// <summary>The minimum width. For this and the other five sizes a negative value means unspecified.</summary>
    float MinWidth => 0f;

    float PreferredWidth { get; }

    /// <summary>The weight with which the element takes leftover width.</summary>
    float FlexibleWidth => -1f;

    float MinHeight => 0f;

    float PreferredHeight { get; }

    float FlexibleHeight => -1f;

    int LayoutPriority => 0;
}
