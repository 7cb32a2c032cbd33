namespace SrpEngine.Modules;

// How the tests combine: each renderer has a bit for each test that it passed, and shows if it has all bits of the tests in force.
public sealed partial class SRPEffect
{
    private const int NoOverride = -1;
    private const int AllTestsPassed = -1;
    private const int UnchangedCost = 5, ChangedCost = 10;

    /// <summary>What fails these tests will soon be back, so its particles are paused instead of stopped.</summary>
    private const CalcRenderingFlag PausingTests =
        CalcRenderingFlag.ScreenSize | CalcRenderingFlag.Distance | CalcRenderingFlag.AvageParticleSize | CalcRenderingFlag.QualityLod;

    /// <summary>One for each entry of the list that was ever tested.</summary>
    private readonly List<Part> parts = [];
    private CalcRenderingFlag usingCalcRenderingFlag;
    private int overrideCalcRenderingFlag = NoOverride;
    private SRPQualityLevel qualityLevel = SRPQualityLevel.Perfect;
    private int overrideQualityLevel = NoOverride;

    /// <summary>The tests that can hide a renderer.</summary>
    [Flags]
    public enum CalcRenderingFlag { Quality = 1, ScreenSize = 2, QualityLod = 4, ForceRenderingOff = 8, Distance = 16, AvageParticleSize = 32 }

    /// <summary>Shows every renderer, whatever the tests say.</summary>
    [ScriptMember]
    public void DisableOptimizeInUI()
    {
        SetForceRendereringOff(false);
        SetOverrideQualityLevel((int)SRPQualityLevel.Perfect);
        SetOverrideCalcRenderingFlag(0);
    }

    [ScriptMember]
    public void ResumeOptimizeInUI()
    {
        SetOverrideQualityLevel(NoOverride);
        SetOverrideCalcRenderingFlag(NoOverride);
    }

    /// <summary>Takes the pipeline's level, which acts while no override is set.</summary>
    [ScriptMember]
    public int SetQualityLevel(SRPQualityLevel level)
    {
        if (qualityLevel == level)
            return 0;
        qualityLevel = level;
        return overrideQualityLevel >= 0 ? 0 : CalcRenderersQualityActive(level, CalcRenderingFlag.Quality);
    }

    /// <summary>Pins the effect to a level; a negative one follows the pipeline again.</summary>
    [ScriptMember]
    public void SetOverrideQualityLevel(int level)
    {
        if (overrideQualityLevel == level)
            return;
        overrideQualityLevel = level;
        CalcRenderersQualityActive(level < 0 ? qualityLevel : (SRPQualityLevel)level, CalcRenderingFlag.Quality);
    }

    /// <summary>Replaces the set of tests in force by these <see cref="CalcRenderingFlag"/> bits; a negative value ends that.</summary>
    [ScriptMember]
    public void SetOverrideCalcRenderingFlag(int flag)
    {
        overrideCalcRenderingFlag = flag;
        UpdateRenderersActive();
    }

    [ScriptMember]
    public void SetForceRendereringOff(bool forceRendereringOff)
    {
        usingCalcRenderingFlag &= ~CalcRenderingFlag.ForceRenderingOff;
        if (forceRendereringOff)
            usingCalcRenderingFlag |= CalcRenderingFlag.ForceRenderingOff;
        UpdateRenderersActive();
    }

    /// <summary>Gives every renderer its bits; scripts may have lengthened the list since the last call.</summary>
    [ScriptMember]
    public void TryCreateRenderingFlags()
    {
        while (parts.Count < cullingRendererList.Count)
            parts.Add(new Part());
    }

    /// <summary>Shows what scripts have taken off the list.</summary>
    internal void ForgetRemoved()
    {
        for (var last = parts.Count - 1; last >= cullingRendererList.Count; last--)
        {
            parts[last].Show();
            parts.RemoveAt(last);
        }
    }

    /// <summary>Shows every renderer that the tests hide, without forgetting their results.</summary>
    private void ShowAll()
    {
        foreach (var part in parts)
            part.Show();
    }

    /// <summary>Applies the level in force, also to renderers that scripts have added to the list.</summary>
    private void UpdateQuality()
    {
        var level = overrideQualityLevel < 0 ? qualityLevel : (SRPQualityLevel)overrideQualityLevel;
        if (level != SRPQualityLevel.Perfect || parts.Count > 0)
            CalcRenderersQualityActive(level, CalcRenderingFlag.Quality);
    }

    private int CalcRenderersQualityActive(SRPQualityLevel level, CalcRenderingFlag test)
    {
        usingCalcRenderingFlag |= test;
        var cost = 0;
        for (var index = 0; index < cullingRendererList.Count; index++)
        {
            var renderer = cullingRendererList[index].renderer;
            if (renderer != null)
                cost += SetTestResult(index, test, !SRPQualityUtility.IsLimitedAt(renderer, level));
        }
        return cost;
    }

    private void EndTest(CalcRenderingFlag test)
    {
        // An effect that never ran the test keeps its renderers as others have set them.
        if ((usingCalcRenderingFlag & test) == 0)
            return;
        usingCalcRenderingFlag &= ~test;
        for (var index = 0; index < cullingRendererList.Count; index++)
            SetTestResult(index, test, hasPassed: false);
    }

    private int SetTestResult(int index, CalcRenderingFlag test, bool hasPassed)
    {
        TryCreateRenderingFlags();
        parts[index].Passed = hasPassed ? parts[index].Passed | (int)test : parts[index].Passed & ~(int)test;
        return UpdateRendererActive(index);
    }

    private void UpdateRenderersActive()
    {
        TryCreateRenderingFlags();
        for (var index = 0; index < cullingRendererList.Count; index++)
            UpdateRendererActive(index);
    }

    /// <summary>Applies the tests to a renderer. While the effect is inactive that waits for its return.</summary>
    private int UpdateRendererActive(int index)
    {
        var renderer = cullingRendererList[index].renderer;
        if (renderer == null)
            return 0;
        if (!isActive)
            return UnchangedCost;
        var hasChanged = IsHidden(index, out var isStopped) ? parts[index].Hide(renderer, isStopped) : parts[index].Show();
        return hasChanged ? ChangedCost : UnchangedCost;
    }

    private bool IsHidden(int index, out bool isStopped)
    {
        var tests = overrideCalcRenderingFlag >= 0 ? (CalcRenderingFlag)overrideCalcRenderingFlag : usingCalcRenderingFlag;
        var failed = tests & ~(CalcRenderingFlag)parts[index].Passed;
        var isPaused = (failed & PausingTests) != 0;
        isStopped = !isPaused && ((failed & CalcRenderingFlag.Quality) != 0 || (tests & CalcRenderingFlag.ForceRenderingOff) != 0);
        return isPaused || isStopped;
    }
}
