using System.Numerics;
using Silk.NET.OpenGL;

namespace Engine;

/// <summary>The uniform block of the current view; its matrices persist until they are set again.</summary>
internal static class ViewBlock
{
    private const uint Binding = 0;

    /// <summary>In metres. Single precision holds differences from the points of so coarse a grid exactly.</summary>
    private const float OriginGrid = 1024f;

    private static StreamBuffer<ViewUniforms> buffer = null!;
    private static ViewUniforms current;
    private static bool hasChanged;

    public static ref readonly Matrix4 CameraToWorld => ref current.InverseView;

    public static void Start()
    {
        buffer = new StreamBuffer<ViewUniforms>(256);
        Set(Matrix4.Identity, Matrix4.Identity);
    }

    public static void Set(in Matrix4 view, in Matrix4 projection) => Set(view, projection, projection);

    /// <param name="view">From world to view space.</param>
    /// <param name="projection">From view to clip space.</param>
    /// <param name="unprojected">Shaders get its inverse.</param>
    public static void Set(in Matrix4 view, in Matrix4 projection, in Matrix4 unprojected)
    {
        current.View = view;
        current.Projection = projection;
        current.ViewProjection = projection * view;
        current.InverseView = view.Inverse();
        current.InverseProjection = unprojected.Inverse();
        current.InverseViewProjection = current.InverseView * current.InverseProjection;
        SetOrigin(view, projection);
        hasChanged = true;
    }

    private static void SetOrigin(in Matrix4 view, in Matrix4 projection)
    {
        var eye = current.InverseView.Project(Vector3.Zero) / OriginGrid;
        var origin = new Vector3(MathF.Round(eye.X), MathF.Round(eye.Y), MathF.Round(eye.Z)) * OriginGrid;
        if (!float.IsFinite(origin.LengthSquared()))
            origin = Vector3.Zero;  // the view is singular
        current.Origin = new Vector4(origin, 0f);
        current.OriginToClip = projection * (view * Matrix4.Translation(origin));
    }

    public static ViewUniforms Save() => current;

    public static void Restore(in ViewUniforms saved)
    {
        current = saved;
        hasChanged = true;
    }

    public static void SetRange(float near, float far)
    {
        current.Range.X = near;
        current.Range.Y = far;
        hasChanged = true;
    }

    public static void SetTargetSize(int width, int height)
    {
        if (current.Range.Z == width && current.Range.W == height)
            return;
        current.Range.Z = width;
        current.Range.W = height;
        hasChanged = true;
    }

    /// <summary>Uploads and binds the block if it has changed.</summary>
    public static void Upload()
    {
        if (!hasChanged)
            return;
        hasChanged = false;
        buffer.Append(1, out var index)[0] = current;
        var size = System.Runtime.CompilerServices.Unsafe.SizeOf<ViewUniforms>();
        GraphicsDevice.Gl.BindBufferRange(BufferTargetARB.UniformBuffer, Binding, buffer.Handle, index * size, (nuint)size);
    }

    public static void BeginFrame()
    {
        current.Time = new Vector4(Time.Now, Time.SinceSceneLoad, Time.DeltaTime, Time.RealNow);
        hasChanged = true;
    }

    public static void EndFrame()
    {
        buffer.EndFrame();
        hasChanged = true; // the buffer may have been replaced by a larger one
    }
}
