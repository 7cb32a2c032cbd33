using System.Numerics;

namespace Brennik;

/// <summary>Shows one 3D object in a raw image, through a camera of its own, and lets the player turn it by dragging.</summary>
[ScriptType]
public sealed partial class UI3DDisplay : Behaviour, IDragHandler, IAnyButtonHandler
{
    /// <summary>The degrees for each pixel and unit of speed. It is a constant, so that a drag turns as far at any frame rate.</summary>
    private const float DragDegrees = 0.02f;

    /// <summary>How far apart displays keep what they show, in metres.</summary>
    private const float StageDistance = 100f;

    /// <summary>Models of one window that stand closer than this, in metres, would be inside each other.</summary>
    private const float ModelDistance = 1f;

    /// <summary>The displays that have shown something, also those in closed windows, which may open beside others.</summary>
    private static readonly PerGame<List<UI3DDisplay>> Used = new(static () => []);

    private const float DefaultFieldOfView = 40f;
    private const float DefaultNear = 0.3f;
    private const float DefaultFar = 500f;
    private const float OrthographicFieldOfView = 60f;
    private const float DefaultOrthographicSize = 200f;
    private const float DefaultOrthographicFar = 200f;

    [Saved] internal int displayLayer;
    [Saved] private float dragSpeed = 10f;
    [Saved] private Vector3 displayRotation;
    [Saved] private Vector3 displayScale = Vector3.One;
    [Saved] internal bool autoFixed;
    [Saved] private float standScale = 0.1503516f;
    [Saved] private float scalePow = 2.5f;

    private float dragRotation;
    private float orthographicSize;
    [OutlivesUse] private UI3DDisplayCamera? displayCameraCtrl;

    [Saved("displayCamera"), ScriptMember]
    public Camera? DisplayCamera { get; set; }

    /// <summary>If set, this receives the object, and is scaled to undo the scale of the UI.</summary>
    [Saved("fitScaleRoot"), ScriptMember]
    public Transform? FitScaleRoot { get; internal set; }

    private GameObject? DisplayObject => displayCameraCtrl.OrNull()?.DisplayObject;

    private Quaternion ObjectRotation
    {
        get
        {
            var rotation = Rotations.Euler(displayRotation);
            return rotation * Rotations.AngleAxis(dragRotation, Vector3.Transform(Vector3.UnitY, rotation));
        }
    }

    [ScriptMember]
    public void DisplayPerspective(GameObject displayObject, Vector3 position, Vector3 rotation, float fieldOfView, float nearClipPlane, float farClipPlane) =>
        DisplayInternal(displayObject, Vector3.Zero, position, Rotations.Euler(rotation), new Lens(false, 0f, fieldOfView, nearClipPlane, farClipPlane));

    [ScriptMember]
    public void DisplayPerspectiveSimple(GameObject displayObject, Vector3 position, Vector3 rotation) =>
        DisplayPerspectiveWithOffset(displayObject, Vector3.Zero, position, rotation);

    [ScriptMember]
    public void DisplayPerspectiveWithOffset(GameObject displayObject, Vector3 offset, Vector3 position, Vector3 rotation) =>
        DisplayInternal(displayObject, offset, position, Rotations.Euler(rotation), new Lens(false, 0f, DefaultFieldOfView, DefaultNear, DefaultFar));

    [ScriptMember]
    public void DisplayOrthographic(
        GameObject displayObject, Vector3 position, Vector3 rotation, float orthographicSize, float nearClipPlane, float farClipPlane)
    {
        var lens = new Lens(true, orthographicSize, OrthographicFieldOfView, nearClipPlane, farClipPlane);
        DisplayInternal(displayObject, Vector3.Zero, position, Rotations.Euler(rotation), lens);
    }

    [ScriptMember]
    public void DisplayOrthographicSimple(GameObject displayObject, Vector3 position, Vector3 rotation) =>
        DisplayOrthographic(displayObject, position, rotation, DefaultOrthographicSize, DefaultNear, DefaultOrthographicFar);

    /// <summary>Shows the object with the local placement and the projection of another camera.</summary>
    [ScriptMember]
    public void Display(GameObject displayObject, Camera lookCamera)
    {
        var lens = new Lens(lookCamera.Orthographic, lookCamera.OrthographicSize, lookCamera.FieldOfView, lookCamera.Near, lookCamera.Far);
        DisplayInternal(displayObject, Vector3.Zero, lookCamera.Transform.LocalPosition, lookCamera.Transform.LocalRotation, lens);
    }

    /// <summary>Restores the object's renderers and forgets it; it stays where it is in the hierarchy.</summary>
    [ScriptMember]
    public void ClearDisplay() => displayCameraCtrl.OrNull()?.DisplayObject = null;

    [ScriptMember]
    public void ResetRotation()
    {
        dragRotation = 0f;
        ApplyRotation();
    }

    [ScriptMember]
    public void SetRotation(Vector3 rotation)
    {
        displayRotation = rotation;
        ApplyRotation();
    }

    [ScriptMember]
    public void SetScale(Vector3 scale)
    {
        displayScale = scale;
        DisplayObject.OrNull()?.Transform.LocalScale = scale;
    }

    [ScriptMember]
    public void SetDragSpeed(int dragSpeed) => this.dragSpeed = dragSpeed;

    [ScriptMember]
    public void OnDrag(PointerEventData data)
    {
        if (DisplayObject == null || dragSpeed <= 0f)
            return;
        dragRotation -= data.Delta.X * dragSpeed * DragDegrees;
        ApplyRotation();
    }

    protected override void OnFrame()
    {
        FitOrthographicSize();
        FitTexture();
    }

    protected override void OnDestroy() => ClearDisplay();

    private void ApplyRotation() => DisplayObject.OrNull()?.Transform.Rotation = ObjectRotation;

    private void DisplayInternal(GameObject target, Vector3 offset, Vector3 position, Quaternion rotation, Lens lens)
    {
        if (Image == null || DisplayCamera is not { IsDestroyed: false } camera || target == null)
        {
            Log.Assert(false, $"The display '{Name}' needs an image, a camera and an object to show.");
            return;
        }
        ShowTexture();
        camera.CullingMask = 1u << displayLayer;
        camera.GameObject.SetActive(true);
        var controller = camera.GameObject.GetOrAddComponent<UI3DDisplayCamera>();
        if (displayCameraCtrl != controller)
            displayCameraCtrl.OrNull()?.DisplayObject = null;
        displayCameraCtrl = controller;
        controller.DisplayObject = target;
        controller.DisplayLayer = displayLayer;

        var fitRoot = FitScaleRoot.OrNull();
        fitRoot.OrNull()?.LocalScale = Vector3.One;
        target.Transform.SetParent(fitRoot.OrNull() ?? Transform, keepWorldTransform: false);
        target.Transform.LocalPosition = offset;
        target.Transform.LocalRotation = ObjectRotation;
        target.Transform.LocalScale = displayScale;

        (camera.Orthographic, camera.OrthographicSize, camera.FieldOfView, camera.Near, camera.Far) = lens;
        orthographicSize = lens.OrthographicSize;
        camera.GameObject.Layer = GameLayers.Default;
        camera.Transform.LocalPosition = position + offset;
        camera.Transform.LocalRotation = rotation;

        if (fitRoot != null)
        {
            var worldScale = Matrix4.FromTrs(Vector3.Zero, Quaternion.Conjugate(fitRoot.Rotation), Vector3.One) * Grown(fitRoot);
            fitRoot.LocalScale = GrownScale(Transform) / new Vector3(worldScale.M00, worldScale.M11, worldScale.M22);
            // A stage carries the camera, so that it can be moved as a whole.
            if (!Transform.IsChildOf(fitRoot) && camera.Transform.IsChildOf(fitRoot))
                StandApart(fitRoot);
        }
        FitOrthographicSize();
    }

    /// <summary>
    /// Displays that are made from one prefab share a layer and have their stages at one place, so each camera would see its neighbours' objects
    /// too, and the lights would reach them. What was laid out together, side by side, stays as it is.
    /// </summary>
    private void StandApart(Transform stage)
    {
        Used.Value.RemoveAll(static display => display == null);
        if (!Used.Value.Contains(this))
            Used.Value.Add(this);
        var layout = Transform;
        while (layout != null && !stage.IsChildOf(layout))
            layout = layout.Parent;

        // Each of the others is in the way at one of these places at most.
        var (start, distance) = (Grown(stage).Position, 0f);
        for (var i = 1; i < Used.Value.Count && Used.Value.Exists(IsInTheWay); i++)
            distance += StageDistance;
        if (distance > 0f && !IsLitFromOutside(stage))
            stage.LocalPosition += Grown(stage.Parent).Inverse().TransformVector(Vector3.UnitX * distance);

        bool IsInTheWay(UI3DDisplay other)
        {
            if (other == this || other.displayLayer != displayLayer || other.DisplayObject is not { IsDestroyed: false } shown
                || other.FitScaleRoot == null || other.FitScaleRoot == stage)
                return false;
            var between = Vector3.Distance(Grown(other.FitScaleRoot).Position, start + Vector3.UnitX * distance);
            if (layout != null && !other.Transform.IsChildOf(layout))
                return between < StageDistance / 2f;
            // The pages of a window can take turns at one place.
            return between < ModelDistance && (shown.ActiveInHierarchy || !stage.GameObject.ActiveInHierarchy);
        }
    }

    /// <summary>Whether a stage has no light of its own, but one beside it that it would leave behind.</summary>
    private static bool IsLitFromOutside(Transform stage) => stage.GetComponentInChildren<Light>(includeInactive: true) == null
        && Array.Exists(stage.Root.GetComponentsInChildren<Light>(), light => light.Type != LightType.Directional
            && light.GetComponentInParent<UI3DDisplay>() == null && Vector3.Distance(Grown(light.Transform).Position, Grown(stage).Position) < light.Range);

    /// <summary>What a transform's world matrix will be once the windows have grown that open from a scale of zero.</summary>
    private static Matrix4 Grown(Transform? transform) => transform == null
        ? Matrix4.Identity
        : Grown(transform.Parent) * Matrix4.FromTrs(transform.LocalPosition, transform.LocalRotation, GrownScale(transform));

    private static Vector3 GrownScale(Transform transform)
    {
        var scale = transform.LocalScale;
        return new Vector3(scale.X == 0f ? 1f : scale.X, scale.Y == 0f ? 1f : scale.Y, scale.Z == 0f ? 1f : scale.Z);
    }

    private void FitOrthographicSize()
    {
        if (FitScaleRoot == null || DisplayCamera == null)
            return;
        var size = orthographicSize * FitScaleRoot.LocalScale.X;
        var parentScale = Transform.Parent.OrNull()?.LossyScale.X ?? 1f;
        if (!autoFixed)
            DisplayCamera.OrthographicSize = size;
        else if (DisplayCamera.Orthographic && standScale > parentScale)
            DisplayCamera.OrthographicSize = size * MathF.Pow(parentScale / standScale, scalePow);
    }

    private readonly record struct Lens(bool Orthographic, float OrthographicSize, float FieldOfView, float Near, float Far);
}
