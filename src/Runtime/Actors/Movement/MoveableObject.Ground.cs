using System.Numerics;

// The ground under the model: its height, its type, water, and hovering above it.
public sealed partial class MoveableObject
{
    private int _groundLevel;
    private int _gridType;
    private Vector2? _lastGridTypePos;

    private bool checkWater;
    [OutlivesUse] private Action<bool>? enterWaterCallBack;

    private bool isFly;
    private Vector3 fly_offset;

    private bool isRaycastOptimize;
    private int lastCalcRaycastLayerMask = -1;
    private Vector3 lastCalcRaycastPosition;
    private float lastCalcRaycastHeight;

    /// <summary>The <see cref="GroundType"/> under the model. It is looked up once for each position.</summary>
    [ScriptMember]
    public int gridType
    {
        get
        {
            var position = new Vector2(Transform.Position.X, Transform.Position.Z);
            if (_lastGridTypePos is { } last && last.IsNear(position))
                return _gridType;
            _lastGridTypePos = position;
            var layers = GetMaskByWalkableLevel(_groundLevel <= GroundFirstLevel ? AnyLevel : _groundLevel) | AreaTypeLayers;
            return _gridType = NavMeshFindWay.GetCellTypeByMask(position.X, position.Y, layers);
        }
    }

    /// <summary>Whether the model watches for water while it is on the ground.</summary>
    [ScriptMember]
    public bool CheckWater
    {
        get => checkWater;
        set
        {
            if (checkWater == value)
                return;
            checkWater = value;
            PlaceAt(Standing);
        }
    }

    /// <summary>Kept for the scripts. A change repeats the check for water.</summary>
    [ScriptMember]
    public float WaterHeight
    {
        get;
        set
        {
            if (field == value)
                return;
            field = value;
            if (checkWater)
                PlaceAt(Standing);
        }
    }

    [ScriptMember] public bool IsInWater { get; private set; }

    /// <summary>Whether the model hovers at <see cref="SetFlyHeight"/>, which starts at the least height above the ground.</summary>
    [ScriptMember]
    public bool IsFly
    {
        get => isFly;
        set
        {
            SetFlyHeight = value ? MinFlyHeight + HeightByMask(WalkableLayers, Standing) : 0f;
            if (!value)
                SetFlyOffset(Vector3.Zero);
            isFly = value;
        }
    }

    /// <summary>The world height at which the model hovers.</summary>
    [ScriptMember] public float SetFlyHeight { get; set; }

    /// <summary>The least height above walkable ground while hovering.</summary>
    [ScriptMember] public float MinFlyHeight { get; set; } = 2f;

    /// <summary>Kept for the scripts, which apply it.</summary>
    [ScriptMember] public float MaxFlyHeight { get; set; } = 120f;

    [ScriptMember] public bool IsLimitHeight { get; set; }

    /// <summary>The least ground height while <see cref="IsLimitHeight"/> is on.</summary>
    [ScriptMember] public float LimitHeight { get; set; }

    [ScriptMember] public bool IsBlock() => gridType == (int)GroundType.Block;

    [ScriptMember] public bool IsWalkable() => gridType == (int)GroundType.Walkable;

    [ScriptMember] public bool IsSafety() => gridType == (int)GroundType.Safety;

    [ScriptMember] public bool IsObstacleWay() => gridType == (int)GroundType.ObstacleWay;

    [ScriptMember] public bool IsWater() => gridType == (int)GroundType.Water;

    [ScriptMember] public bool IsWaterRipple() => gridType == (int)GroundType.WaterRipple;

    [ScriptMember] public bool IsHighArea() => gridType == (int)GroundType.HighArea;

    [ScriptMember] public bool IsSafetyAttackArea() => gridType == (int)GroundType.SafetyAttack;

    [ScriptMember] public void SetGroundLevel(int level) => (_groundLevel, _lastGridTypePos) = (level, null);

    [ScriptMember] public void SetHeightLimit(float height) => (IsLimitHeight, LimitHeight) = (true, height);

    [ScriptMember] public void ResetHeightLimit() => (IsLimitHeight, LimitHeight) = (false, 0f);

    /// <summary>Lets a height query at the same point and layers as the last one reuse its result.</summary>
    [ScriptMember] public void SetIsRaycastOptimize(bool on) => isRaycastOptimize = on;

    /// <summary>The callback is told the present state at once, and each change afterwards.</summary>
    [ScriptMember]
    public void SetEnterWaterCallBack(Action<bool>? callback)
    {
        enterWaterCallBack = callback;
        callback.Raise(IsInWater);
    }

    [ScriptMember, Finite]
    public void SetFlyOffset(Vector3 offset)
    {
        fly_offset = offset;
        PlaceAt(Standing);
    }

    /// <summary>
    /// The point on the ground of the model's level above or below a point; the point itself where there is no ground. It also checks the
    /// model's own place for water.
    /// </summary>
    [ScriptMember]
    public Vector3 FixToGround(Vector3 position)
    {
        CheckForWater();
        return SnapToGround(position);
    }

    /// <summary>The highest surface of a layer at a point, where zero stands for the model's position; negative infinity if there is no surface.</summary>
    [ScriptMember]
    public float Height(int layer, Vector3 position = default) =>
        HeightByMask(1 << layer, position.Equals(Vector3.Zero) ? Transform.Position : position);

    protected override void OnLateFrame()
    {
        if (!IsHovering || !IsOnGround)
            return;
        var ground = HeightByMask(WalkableLayers, Standing);
        if (float.IsNegativeInfinity(ground))
            return;
        SetFlyHeight = MathF.Max(SetFlyHeight, ground + MinFlyHeight);
        SetFlyOffset(new Vector3(0f, SetFlyHeight - ground, 0f));
    }

    private bool IsHovering => isFly && SetFlyHeight > 0f;

    private Vector3 SnapToGround(Vector3 position)
    {
        var isGroundFirst = _groundLevel <= GroundFirstLevel;
        if (GroundRay.Cast(position.X, position.Z, GetMaskByWalkableLevel(isGroundFirst ? GroundLevel : _groundLevel), out var hit) ||
            (isGroundFirst && GroundRay.Cast(position.X, position.Z, GetMaskByWalkableLevel(AnyLevel), out hit)))
        {
            position.Y = IsLimitHeight ? MathF.Max(hit.Point.Y, LimitHeight) : hit.Point.Y;
        }
        return position;
    }

    private void CheckForWater()
    {
        if (!checkWater || IsDestroyed || IsWater() == IsInWater)
            return;
        // Stored first: a callback that places the model would otherwise be told again, without end.
        IsInWater = !IsInWater;
        enterWaterCallBack.Raise(IsInWater);
    }

    private float HeightByMask(int layerMask, Vector3 position)
    {
        if (isRaycastOptimize && layerMask == lastCalcRaycastLayerMask && position.Equals(lastCalcRaycastPosition))
            return lastCalcRaycastHeight;
        if (!Physics.Raycast(position + new Vector3(0f, GroundRay.Height, 0f), -Vector3.UnitY, out var hit, layerMask: layerMask))
            return float.NegativeInfinity;
        (lastCalcRaycastLayerMask, lastCalcRaycastPosition) = (layerMask, position);
        return lastCalcRaycastHeight = hit.Point.Y;
    }

    /// <summary>The higher of ground and building, or in a tunnel the one nearer to a height; that height where there is neither.</summary>
    private float GetNearestHeight(Vector3 position, float height)
    {
        var walkable = HeightByMask(WalkableLayers, position);
        if (float.IsNegativeInfinity(walkable))
            walkable = height;
        var building = HeightByMask(BuildingLayers, position);
        if (float.IsNegativeInfinity(building))
            return walkable;
        if (ActorQingGong.IsTunnelArea(position))
            return MathF.Abs(building - height) <= MathF.Abs(walkable - height) ? building : walkable;
        return MathF.Max(building, walkable);
    }
}
