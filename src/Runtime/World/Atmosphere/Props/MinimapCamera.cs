using System.Numerics;

namespace Brennik;

/// <summary>The orthographic camera that a map's minimap was taken with; converts between the world and the minimap.</summary>
[ScriptType("MinimapCamera")]
public sealed class MinimapCamera : Behaviour
{
    [Saved] private float snapEulerAnglesY;
    private Vector3 center;
    private float viewSize = 1f; // metres
    private float cameraOrthRadio = 1f;

    [ScriptMember] public static MinimapCamera? Instance { get; private set; }

    [ScriptMember, Saved("mapTexture")] public Texture2D? MapTexture { get; set; }

    [ScriptMember, Saved("mapTextureWidth")] public int MapTextureWidth { get; internal set; } = 512;

    [ScriptMember, Saved("mapTextureHeight")] public int MapTextureHeight { get; internal set; } = 512;

    /// <summary>The minimap's centre is (0, 0), and the view's edges are at ±0.5.</summary>
    [ScriptMember]
    public Vector2 TransformWorldToUV(Vector3 pos)
    {
        var local = Vector3.Transform((pos - center) / viewSize, Rotations.Euler(0f, -snapEulerAnglesY, 0f));
        return new Vector2(local.X * cameraOrthRadio, local.Z);
    }

    /// <summary>The world position, at height 0.</summary>
    [ScriptMember]
    public Vector3 TransformUVToWorld(Vector2 uv) =>
        center + Vector3.Transform(new Vector3(uv.X / cameraOrthRadio, 0f, uv.Y), Rotations.Euler(0f, snapEulerAnglesY, 0f)) * viewSize;

    protected override void OnCreate()
    {
        var mapCamera = GetComponent<Camera>();
        Log.Assert(Instance == null, "There is more than one minimap camera.");
        Log.Assert(mapCamera != null && mapCamera.Orthographic, "A minimap needs an orthographic camera on its object.");
        Instance = this;
        if (mapCamera == null)
            return;
        mapCamera.Enabled = false;
        viewSize = 2f * mapCamera.OrthographicSize;
        cameraOrthRadio = (float)MapTextureHeight / MapTextureWidth;
        center = Transform.Position with { Y = 0f };
        if (snapEulerAnglesY == 0f)
            snapEulerAnglesY = Transform.EulerAngles.Y;
    }

    protected override void OnDestroy()
    {
        // The next map's camera may have been created already.
        if (ReferenceEquals(Instance, this))
            Instance = null;
    }
}
