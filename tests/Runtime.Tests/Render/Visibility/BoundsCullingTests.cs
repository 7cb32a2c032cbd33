using System.Numerics;
using SrpEngine;
using SrpEngine.Modules;

namespace Runtime.Tests.Render.Visibility;

public sealed class BoundsCullingTests : VisibilityTest, IBoundsCullingObserver
{
    private readonly List<(bool Active, int Param)> reports = [];
    private readonly List<int> handles = [];
    private int observerCost;

    public int OnCullingInvoke(bool active, int param)
    {
        reports.Add((active, param));
        return observerCost;
    }

    public override void Dispose()
    {
        handles.ForEach(BoundsCullings.Instance.RemoveCullingBounds);
        base.Dispose();
    }

    [Theory]
    [InlineData(20, 20, 1f, true)]      // exactly at the near distance
    [InlineData(20, 19.9f, 1f, false)]
    [InlineData(20, 0, 0.086f, true)]   // 1 / (20 tan 30°) = 0.0866
    [InlineData(20, 0, 0.087f, false)]
    public void A_box_is_active_when_near_or_large_and_each_state_is_reported_once(float distance, float near, float size, bool isActive)
    {
        Add(distance, near, size, param: 7);
        RunFrames();
        Assert.Equal(isActive ? [(true, 7)] : [(true, 7), (false, 7)], reports);
    }

    [Theory]
    [InlineData(10, 0, 10)]
    [InlineData(10, 4, 2)]
    [InlineData(0, 0, 1)]
    public void Gathering_keeps_to_the_budget_and_counts_the_observers_work(int budget, int cost, int perFrame)
    {
        (Modules.boundsCPUCulling.budgetPerFrame, observerCost) = (budget, cost);
        for (var i = 0; i < 50; i++)
            Add(1, 5, 0, i);
        RunFrames(3);
        Assert.Equal(Enumerable.Range(0, 3 * perFrame), reports.Select(static report => report.Param));
    }

    [Fact]
    public void A_slot_reused_during_a_job_doesnt_get_its_result_and_more_boxes_than_at_first_fit()
    {
        var far = Add(500, 0, 1, param: -1);
        for (var i = 0; i < 3000; i++)
            Add(500, 0, 1, i);
        Frame.Run();
        BoundsCullings.Instance.RemoveCullingBounds(far);
        Assert.Equal(far, Add(1, 5, 1, param: -2));
        RunFrames();
        Assert.DoesNotContain(reports, static report => report is (false, < 0));
        Assert.Equal(3000, reports.Count(static report => !report.Active));
    }

    [Fact]
    public void Boxes_are_tested_again_after_the_engine_restarted_during_a_job()
    {
        Add(500, 0, 1, param: 0);
        Frame.Run();
        SRPEngine.DisposeEngine();
        GraphicsSettings.PipelineAsset = Pipeline;
        SRPEngine.StartUpEngine();
        RunFrames();
        Assert.Equal([(true, 0), (false, 0)], reports);
    }

    [Fact]
    public void A_scene_object_hears_when_it_leaves_and_enters_the_frustum_and_is_visible_with_culling_off()
    {
        List<bool> changes = [];
        var handle = new SrpSceneObj(Vector3.Zero, Vector3.One) { visibleChangedCallBack = changes.Add };
        handle.Enable();
        foreach (var x in (float[])[0, 50, 0, 50])
        {
            handle.UpdateCenter(new Vector3(x, 0, 0));
            RunFrames();
        }
        Assert.Equal([false, true, false], changes);
        Modules.sceneObjBoundsCullingSetting.useBoundsCulling = false;
        RunFrames();
        handle.Dispose();
        Assert.Equal([false, true, false, true], changes);
    }

    [Fact]
    public void A_wrapped_renderer_is_hidden_while_either_test_culls_it()
    {
        var renderer = CubeAt(5);
        renderer.RenderingLayerMask = 0xFF;
        var wrapper = new SRPMeshSceneObject(renderer.GameObject) { IsSizeCulled = true, IsOcclusionCulled = true };
        wrapper.IsSizeCulled = false;
        Assert.Equal((0x16u, true, false), (renderer.RenderingLayerMask, renderer.ForceRenderingOff, wrapper.IsVisible));
        wrapper.IsOcclusionCulled = false;
        Assert.Equal((0xFFu, false, true), (renderer.RenderingLayerMask, renderer.ForceRenderingOff, wrapper.IsVisible));
    }

    private int Add(float distance, float near, float size, int param)
    {
        handles.Add(BoundsCullings.Instance.AddCullingBounds(new Vector3(0, 0, distance - 5), Vector3.One, near, size, this, param, true));
        return handles[^1];
    }
}
