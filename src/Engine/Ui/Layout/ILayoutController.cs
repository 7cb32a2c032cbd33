namespace Engine;

/// <summary>Sets sizes and positions, one axis at a time.</summary>
public interface ILayoutController
{
    void PlaceHorizontally();

    void PlaceVertically();
}
