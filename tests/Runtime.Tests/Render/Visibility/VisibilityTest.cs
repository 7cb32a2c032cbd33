using SrpEngine;
using SrpEngine.Modules;

namespace Runtime.Tests.Render.Visibility;

/// <summary>A pipeline test whose scheduler runs and whose frames wait for the culling jobs, so that frame counts are exact.</summary>
public abstract class VisibilityTest : PipelineTest
{
    /// <summary>Enough for a change to be gathered, tested, reported and applied.</summary>
    private const int SettlingFrames = 8;

    protected VisibilityTest() => SRPEngine.CheckRuntimeInstance();

    protected ModulesSetting Modules => Pipeline.modulesSetting;

    protected static new void RunFrames(int count = SettlingFrames)
    {
        for (var frame = 0; frame < count; frame++)
        {
            Frame.Run();
            Assert.True(SpinWait.SpinUntil(static () => BoundsCullings.Instance.IsJobsCompleted() && SceneObjBoundsCullings.Instance.IsJobsCompleted(), 10_000));
        }
    }

    /// <summary>A unit cube straight ahead of the camera.</summary>
    protected static MeshRenderer CubeAt(float distance, Material? material = null) =>
        Box(new(0, 0, distance - 5), new(1), material.OrNull() ?? Flat(Color.White)).GetComponent<MeshRenderer>()!;
}
