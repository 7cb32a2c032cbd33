namespace Engine;

/// <summary>Sets sizes and positions, one axis at a time.</summary>
public interface ILayoutController
{
    void PlaceHorizontally();

    void PlaceVertically();
}

/// <summary>A controller that places the children of its object.</summary>
public interface ILayoutGroup : ILayoutController;

/// <summary>Lets a child stay out of its parent's layout.</summary>
public interface ILayoutIgnorer
{
    bool IgnoreLayout { get; }
}
