using System.Numerics;

namespace Brennik;

/// <summary>A blob shadow: a quad on the ground below the object, which shrinks with height and gives way to real-time shadows.</summary>
[ScriptType, CallbackOrder(FrameOrder.BlobShadows)]
public sealed class SimpleShadow : Behaviour
{
    private const float RayStartHeight = 10000f;
    private const float CullingBoxHeight = 0.1f;

    /// <summary>Nobody stands on what is steeper than 60 degrees: the ray has met the side of a stone or a step.</summary>
    private const float SteepestNormalY = 0.5f;

    private static readonly Plane[] planes = new Plane[Frustum.PlaneCount];
    private static readonly Vector2[] CornerUvs = [new(0f, 0f), new(1f, 0f), new(0f, 1f), new(1f, 1f)];

    /// <summary>If set, the ground is only searched again after the object has moved or turned.</summary>
    public bool staticEnvironment;

    /// <summary>If set, the blob is hidden while real-time shadows are on and <see cref="relativeRenderer"/>, if any, casts one.</summary>
    public bool checkRealtimeShadow = true;
    public Renderer? relativeRenderer;

    [Saved] private Material? shadowMaterial;

    private SimpleShadowManager.ShadowID shadowID;
    private Vector3 groundPos;
    private Vector3 groundNormal = Vector3.UnitY;
    private bool hasGround;
    private Vector3 lastPosition;

    /// <summary>Starts as all zeros, which differs from every rotation.</summary>
    private Quaternion lastRotation;

    /// <summary>Shadows with the same material are drawn as one mesh.</summary>
    [ScriptMember]
    public Material? ShadowMaterial
    {
        get => shadowMaterial;
        set
        {
            if (shadowMaterial == value)
                return;
            shadowMaterial = value;
            RemoveFromShadowMesh();
            if (IsAttached && IsActiveAndEnabled)
                AddToShadowMesh();
        }
    }

    /// <summary>The width and the length of the quad while the object stands on the ground.</summary>
    [Saved("shadowSize"), ScriptMember]
    public Vector2 ShadowSize { get; set => Change(ref field, value); } = new(0.5f, 0.5f);

    /// <summary>The layers that count as ground. The topmost surface is taken, also if it is above the object.</summary>
    [Saved("groundMask"), ScriptMember]
    public int GroundMask { get; set => Change(ref field, value); } = -1;

    /// <summary>The height of the quad above the ground.</summary>
    [Saved("offset"), ScriptMember]
    public float Offset { get; set => Change(ref field, value); } = 0.01f;

    /// <summary>How fast the quad shrinks: at 1 it has half its size when the object is a metre up.</summary>
    [Saved("scaleDistance"), ScriptMember]
    public float ScaleDistance { get; set => Change(ref field, value); } = 1f;

    /// <summary>True if the quad must be written again.</summary>
    public bool Dirty { get; set; }

    /// <summary>True if the quad is in the main camera's view.</summary>
    public bool Visible { get; set; }

    private bool HasRealtimeShadow => QualitySettings.Shadows && (relativeRenderer == null || relativeRenderer.ShadowCasting != ShadowCasting.Off);

    /// <summary>Sets a material that takes effect when the shadow is next enabled.</summary>
    [ScriptMember]
    public void RawSetShadowMaterial(Material? material) => shadowMaterial = material;

    /// <summary>Writes the quad into a slot of its batch.</summary>
    public void UpdateShadowMesh(Vector3[] vertices, Vector2[] uvs, int index)
    {
        var height = Math.Abs(Transform.Position.Y - groundPos.Y);
        var scale = Math.Min(1f / (height * ScaleDistance + 1f), 1f);
        GroundQuads.WriteCorners(vertices, index, groundPos, OnGround(Transform.Forward), OnGround(Transform.Right), ShadowSize * scale);
        CornerUvs.CopyTo(GroundQuads.Of(uvs, index));
    }

    /// <summary>Lays the quad on the ground at a position; without ground the shadow leaves its batch.</summary>
    public void CheckGround(Vector3 position, Camera? camera)
    {
        hasGround = Physics.Raycast(position + Vector3.UnitY * RayStartHeight, -Vector3.UnitY, out var hit, layerMask: GroundMask);
        if (!hasGround)
        {
            RemoveFromShadowMesh();
            return;
        }

        var center = position with { Y = hit.Point.Y + Offset };
        var normal = hit.Normal.Y > SteepestNormalY ? hit.Normal : Vector3.UnitY;
        if (!center.IsNear(groundPos) || !normal.IsNear(groundNormal))
        {
            (groundPos, groundNormal) = (center, normal);
            Dirty = true;
        }

        CheckVisibility(camera);
    }

    public void AddToShadowMesh()
    {
        Log.Assert(!shadowID.IsValid);
        if (shadowMaterial != null)
            shadowID = SimpleShadowManager.Instance.AddShadow(this);
    }

    public void RemoveFromShadowMesh()
    {
        SimpleShadowManager.Instance.RemoveShadow(shadowID);
        shadowID.Reset();
    }

    protected override void OnEnable()
    {
        RemoveFromShadowMesh();
        AddToShadowMesh();
    }

    protected override void OnDisable() => RemoveFromShadowMesh();

    // Late, so that the shadow doesn't trail an object that moves in its frame callback.
    protected override void OnLateFrame()
    {
        var camera = Camera.Main;
        if (checkRealtimeShadow && HasRealtimeShadow)
        {
            RemoveFromShadowMesh();
            return;
        }

        var (position, rotation) = (Transform.Position, Transform.Rotation);
        var hasMoved = !position.IsNear(lastPosition) || !rotation.IsNear(lastRotation);
        if (hasMoved)
        {
            Dirty = true;
            (lastPosition, lastRotation) = (position, rotation);
        }

        if (hasMoved || !staticEnvironment)
            CheckGround(position, camera);
        else
            CheckVisibility(camera);
        if (hasGround && !shadowID.IsValid)
            AddToShadowMesh();
    }

    /// <summary>An axis as it lies on the slope, straight above or below itself.</summary>
    private Vector3 OnGround(Vector3 axis) =>
        axis with { Y = -(axis.X * groundNormal.X + axis.Z * groundNormal.Z) / groundNormal.Y };

    /// <summary>Without a main camera, as when a cut-scene's own draws, it can't be left out.</summary>
    private void CheckVisibility(Camera? camera)
    {
        var isVisible = true;
        if (camera != null)
        {
            GeometryUtilityHelper.ExtractPlanes(planes, camera);
            var extents = new Vector3(ShadowSize.X, CullingBoxHeight, ShadowSize.Y) / 2f;
            isVisible = Frustum.Intersects(planes, new Bounds(groundPos, extents));
        }
        Dirty |= isVisible != Visible;
        Visible = isVisible;
    }

    /// <summary>Stores a setting, and has the next update treat the object as moved.</summary>
    private void Change<T>(ref T setting, T value)
    {
        setting = value;
        lastRotation = default;
    }
}
