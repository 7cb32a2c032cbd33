namespace Engine;

/// <summary>Says how much room its rectangle wants. Of several on one object the highest priority counts, and among equals the largest answer.</summary>
public interface ILayoutElement
{
    /// <summary>Called before the widths are read; the children have answered by then.</summary>
    void CalculateHorizontalInput();

    /// <summary>Called before the heights are read; the widths are settled by then.</summary>
    void CalculateVerticalInput();

    /// <summary>Below 0 is no answer, here and in the other five.</summary>
    float MinWidth { get; }

    float PreferredWidth { get; }

    /// <summary>The share of left-over room.</summary>
    float FlexibleWidth { get; }

    float MinHeight { get; }

    float PreferredHeight { get; }

    float FlexibleHeight { get; }

    int LayoutPriority { get; }
}
