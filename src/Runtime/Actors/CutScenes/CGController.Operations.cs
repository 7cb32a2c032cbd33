using System.Globalization;
using System.Numerics;
using Brennik;

// Timed operations. Each runs once when the timeline reaches its time, and again after the timeline has moved back or started over.
public sealed partial class CGController
{
    /// <summary>Gets the timeline's time and the code of each callback operation.</summary>
    [ScriptMember, NotSaved] public Action<double, int>? frameOperaAction;

    /// <summary>Changing the length of this list after creation stops all operations.</summary>
    [ScriptMember] public List<FrameOpera>? frameOperaList = [];

    private const string ClickEffectName = "ClickEff";
    private const float DefaultClickEffectSeconds = 0.7f;

    /// <summary>Those that clicks have shown in this use.</summary>
    private readonly List<GameObject> clickEffects = [];

    /// <summary>Which operations have run.</summary>
    private bool[] frameOperaActiveList = [];

    /// <summary>The timeline's time when operations last ran.</summary>
    private double operationsTime;

    /// <summary>Replaces <see cref="frameOperaAction"/>.</summary>
    [ScriptMember] public void AddFrameOperaCallBack(Action<double, int>? action) => frameOperaAction = action;

    /// <returns>True while the object is still growing.</returns>
    private static bool ControlSize(in FrameOpera operation, double time)
    {
        if (operation.obj == null || !TryParsePivot(operation.param2, out var pivot))
            return false;
        var remaining = (float)(operation.frame + operation.param1 - time);
        var grown = operation.value * (1f - remaining / operation.param1);
        var scale = remaining > 0f ? MathF.Max(operation.param3, MathF.Min(operation.value, grown)) : 1f;
        operation.obj.Transform.LocalScale = new Vector3(scale);
        operation.obj.Transform.LocalPosition = pivot * (1f - scale) + Vector3.UnitY * (operation.param4 + scale);
        return remaining > 0f;
    }

    private static bool TryParsePivot(ReadOnlySpan<char> text, out Vector3 pivot)
    {
        const int axes = 3;
        pivot = default;
        Span<Range> parts = stackalloc Range[axes + 1];
        if (text.Split(parts, ',') != axes)
            return false;
        for (var axis = 0; axis < axes; axis++)
        {
            if (!float.TryParse(text[parts[axis]], CultureInfo.InvariantCulture, out var number))
                return false;
            pivot[axis] = number;
        }
        return true;
    }

    private void PrepareOperations()
    {
        frameOperaActiveList = new bool[frameOperaList?.Count ?? 0];
        var addClickBtnList = new HashSet<GameObject>();
        foreach (var operation in frameOperaList ?? [])
        {
            if (operation.operaType == FrameOperaType.ButtonTime && operation.obj != null
                && operation.obj.GetComponent<Button>() is { } button && addClickBtnList.Add(operation.obj))
                button.Click.Add(() => OnContinueClicked(button, operation));
        }
    }

    private void OnContinueClicked(Button button, in FrameOpera operation)
    {
        if (button.Transform.Parent.OrNull()?.Find(ClickEffectName).OrNull()?.GameObject is { } effect)
        {
            effect.SetActive(true);
            clickEffects.Add(effect);
            var seconds = operation.btnEffTime == 0f ? DefaultClickEffectSeconds : operation.btnEffTime;
            Tweens.DelayedCall(seconds, () => effect.OrNull()?.SetActive(false), this);
        }
        button.GameObject.SetActive(false);
        SetTimeLineSpeed(operation.value);
    }

    /// <summary>Without this the length of a frame would decide whether the operations just before the end run.</summary>
    private void RunLastOperations(TimelineDirector director)
    {
        if (IsActiveAndEnabled)
            RunOperations(director);
    }

    private void RunOperations(TimelineDirector director)
    {
        var time = director.Time;
        var state = director.State;
        if (time < operationsTime)
            RepeatOperations(director);
        operationsTime = time;
        for (var i = 0; i < frameOperaActiveList.Length && frameOperaList?.Count == frameOperaActiveList.Length; i++)
        {
            var operation = frameOperaList[i];
            if (time >= operation.frame && !frameOperaActiveList[i])
            {
                frameOperaActiveList[i] = true;
                if (operation.operaType == FrameOperaType.ControlSize)
                    frameOperaActiveList[i] = !ControlSize(operation, time);
                else
                    Run(operation, director, time);

                // A callback or a failed video may have ended the cut-scene or moved its timeline.
                if (IsDestroyed || director.State != state || director.Time != time)
                    return;
            }
        }
    }

    /// <summary>Lets those run again that the timeline has moved back to. One that starts over is past its first operations already.</summary>
    private void RepeatOperations(TimelineDirector director)
    {
        var startsOver = director.WrapMode == WrapMode.Loop && operationsTime >= director.Duration;
        for (var i = 0; i < frameOperaActiveList.Length && i < frameOperaList?.Count; i++)
            frameOperaActiveList[i] &= !startsOver && frameOperaList[i].frame < director.Time;
    }

    private void Run(FrameOpera operation, TimelineDirector director, double time)
    {
        switch (operation.operaType)
        {
            case FrameOperaType.Time:
                director.Speed = operation.value;
                break;
            case FrameOperaType.CallBack:
                frameOperaAction.Raise(time, Maths.ToInt(operation.value));
                break;
            case FrameOperaType.ActiveChange:
                operation.obj.OrNull()?.SetActive(operation.value == 1f);
                break;
            case FrameOperaType.Video when operation.obj.OrNull()?.GetComponent<VideoPlayer>() is { } player:
                CommandVideo(player, operation);
                break;
        }
    }
}
