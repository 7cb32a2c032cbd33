using System.Numerics;

namespace Engine;

/// <summary>Projects a material along its forward axis onto the opaque renderers in its frustum: decals, blob shadows, caustics.</summary>
[ScriptType("Engine.Projector")]
public sealed class Projector : Behaviour
{
    private static readonly List<Projector> Running = [];

    [ScriptMember] public bool Orthographic;

    /// <summary>Half the height of an orthographic projector's box, in metres.</summary>
    [ScriptMember] public float OrthographicSize = 10f;

    /// <summary>The vertical field of view, in degrees.</summary>
    [ScriptMember] public float FieldOfView = 60f;

    [ScriptMember] public float AspectRatio = 1f;

    [ScriptMember] public float Near = 0.1f;

    [ScriptMember] public float Far = 100f;

    /// <summary>Its first pass is drawn over the receivers, with <see cref="WorldToTexture"/> as "_ProjectionMatrix".</summary>
    [ScriptMember] public Material? Material;

    /// <summary>A bit for each layer that doesn't receive the projection.</summary>
    [ScriptMember] public uint IgnoreLayers;

    /// <summary>A render feature that draws this projector clears this, so that cameras don't draw it a second time.</summary>
    public bool DrawsItself = true;

    /// <summary>From world space to the projector's view space, which looks down −z like a camera's.</summary>
    public Matrix4 WorldToProjector => Matrix4.View(Transform.Position, Transform.Rotation);

    public Matrix4 Projection => Orthographic
        ? Matrix4.Orthographic(-OrthographicSize * AspectRatio, OrthographicSize * AspectRatio, -OrthographicSize, OrthographicSize, Near, Far)
        : Matrix4.Perspective(FieldOfView, AspectRatio, Near, Far);

    /// <summary>From world space to the texture: uv is xy / w, and z runs linearly from 0 at the near plane to 1 at the far plane.</summary>
    public Matrix4 WorldToTexture
    {
        get
        {
            var toTexture = Matrix4.Translation(new Vector3(0.5f)) * Matrix4.Scaling(new Vector3(0.5f)) * Projection;
            toTexture.SetRow(2, new Vector4(0f, 0f, -1f, -Near) / (Far - Near));
            return toTexture * WorldToProjector;
        }
    }

    internal static List<Projector> All => Running;

    protected override void OnEnable() => Running.Add(this);

    protected override void OnDisable() => Running.Remove(this);
}
