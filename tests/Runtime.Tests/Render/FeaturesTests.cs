using SrpEngine;

namespace Runtime.Tests.Render;

public sealed class FeaturesTests : PipelineTest
{
    private readonly List<string> runs = [];

    public FeaturesTests() => Feature.Allow(Pipeline, new Feature());

    private Feature Recording(string name, AttributeFlag needs = AttributeFlag.None) => new() { OnPass = pass => runs.Add($"{name} {(int)pass}"), Needs = needs };

    [Fact]
    public void Run_at_their_events_in_order_of_registration()
    {
        var (a, b) = (Recording("a"), Recording("b"));
        Features.Instance.AddFeature(a, CameraTagFlag.MainCamera, PassEvent.AfterRenderingTransparents);
        Features.Instance.AddFeature(a, CameraTagFlag.MainCamera, PassEvent.BeforeEarlyDrawPass);
        Features.Instance.AddFeature(b, Camera, PassEvent.AfterRenderingTransparents);
        Features.Instance.AddFeature(Recording("ui"), CameraTagFlag.UICamera, PassEvent.BeforeEarlyDrawPass);
        Frame.Run();
        Assert.Equal(["a 0", "a 3", "b 3"], runs);
        Features.Instance.RemoveFeature(a);
        runs.Clear();
        Frame.Run();
        Assert.Equal(["b 3"], runs);
    }

    [Fact]
    public void Settings_and_triggers_decide_whether_they_run()
    {
        var triggered = Recording("triggered");
        Features.Instance.AddFeature(triggered, CameraTagFlag.MainCamera, PassEvent.BeforeEarlyDrawPass, featureTrigger: triggered);
        Features.Instance.AddFeature(Recording("named"), CameraTagFlag.MainCamera, PassEvent.BeforeEarlyDrawPass, "Fog");
        Features.Instance.AddFeature(new Stranger { OnPass = _ => runs.Add("stranger") }, CameraTagFlag.MainCamera, PassEvent.BeforeEarlyDrawPass);
        Frame.Run();
        Assert.Equal(["triggered 0"], runs);
        runs.Clear();
        triggered.IsTriggered = false;
        Pipeline.featuresSetting.AddFeatureSetting("Fog", new BaseFeatureSetting { enable = true });
        Frame.Run();
        Assert.Equal(["named 0"], runs);
    }

    [Fact]
    public void Only_the_first_eligible_single_pass_feature_of_a_type_runs()
    {
        var first = Recording("first", AttributeFlag.SingleInPassEvent);
        Features.Instance.AddFeature(first, CameraTagFlag.MainCamera, PassEvent.BeforeEarlyDrawPass, featureTrigger: first);
        Features.Instance.AddFeature(Recording("second", AttributeFlag.SingleInPassEvent), CameraTagFlag.MainCamera, PassEvent.BeforeEarlyDrawPass);
        Features.Instance.AddFeature(Recording("free"), CameraTagFlag.MainCamera, PassEvent.BeforeEarlyDrawPass);
        Frame.Run();
        first.IsTriggered = false;
        Frame.Run();
        Assert.Equal(["first 0", "free 0", "second 0", "free 0"], runs);
    }

    [Fact]
    public void Changes_made_while_features_run_hold_from_the_next_frame_on()
    {
        var late = Recording("late");
        Feature? moving = null;
        moving = new Feature
        {
            OnPass = pass =>
            {
                runs.Add($"moving {(int)pass}");
                if (runs.Count > 1)
                    return;
                Features.Instance.AddFeature(late, CameraTagFlag.MainCamera, PassEvent.AfterRenderingTransparents);
                // Taken out and put in again: it must still be there afterwards.
                Features.Instance.RemoveFeature(moving!);
                Features.Instance.AddFeature(moving!, CameraTagFlag.MainCamera, PassEvent.BeforeEarlyDrawPass);
            },
        };
        Features.Instance.AddFeature(moving, CameraTagFlag.MainCamera, PassEvent.BeforeEarlyDrawPass);
        Frame.Run();
        Frame.Run();
        Assert.Equal(["moving 0", "moving 0", "late 3"], runs);
        Features.Instance.AddFeature(late, CameraTagFlag.MainCamera, PassEvent.AfterRenderingTransparents);
        Assert.Single(TakeErrors());
    }

    [Fact]
    public void A_feature_re_added_between_cameras_does_not_run_twice()
    {
        Feature? moving = null;
        moving = new Feature
        {
            OnPass = pass =>
            {
                runs.Add($"moving {(int)pass}");
                if (pass == PassEvent.BeforeEarlyDrawPass)
                    Features.Instance.RemoveFeature(moving!);
            },
        };
        void ComeBack(RenderContext context, Camera camera) =>
            Features.Instance.AddFeature(moving, CameraTagFlag.UICamera, PassEvent.AfterRenderingTransparents);
        Features.Instance.AddFeature(moving, CameraTagFlag.MainCamera | CameraTagFlag.UICamera, PassEvent.BeforeEarlyDrawPass);
        Features.Instance.AddFeature(moving, CameraTagFlag.MainCamera | CameraTagFlag.UICamera, PassEvent.AfterRenderingTransparents);
        AddCamera("UICamera", 1, CameraClear.Depth);
        RenderPipeline.CameraEnded += ComeBack;
        try
        {
            Frame.Run();
        }
        finally
        {
            RenderPipeline.CameraEnded -= ComeBack;
        }
        Assert.Equal(["moving 0", "moving 3", "moving 0", "moving 3"], runs);
        TakeErrors();
    }

    private sealed class Stranger : Feature;
}
