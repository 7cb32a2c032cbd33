namespace Engine;

/// <summary>A behaviour on a camera's object that post-processes its image on the built-in path. Several run in component order.</summary>
public interface IImageEffect
{
    /// <summary>Draws the source into the destination. If it draws nothing there, the image passes unchanged.</summary>
    void RenderImage(RenderTexture source, RenderTexture destination);
}
