using System.Numerics;
using Runtime.Tests.Render.Visibility;
using SrpEngine.Modules;

namespace Runtime.Tests;

public sealed class ModelCullingTests : VisibilityTest, ICulling
{
    private readonly List<string> heard = [];

    void ICulling.InVisible() => heard.Add("in");

    void ICulling.OutVisible() => heard.Add("out");

    [Fact]
    public void Observers_and_scripts_hear_when_the_culling_box_leaves_and_enters_the_view()
    {
        var model = new GameObject("model").AddComponent<MoveableObject>();
        model.visibleChangeCallBack = isVisible => heard.Add($"script {isVisible}");
        model.AddCullingObj(this);
        model.AddCullingObj(this);
        Assert.Equal(["[MoveableObject] AddCullingObj 重复插入"], TakeErrors());
        foreach (var z in new[] { 0f, -20f, 0f, -20f })
        {
            model.Transform.Position = new Vector3(0f, 0f, z);
            model.SetCullingBounds(1f, 1f, 1f);
            RunFrames(2);
        }
        model.EnableCulling = false;
        RunFrames(2);
        Assert.Equal(["in", "out", "script False", "in", "script True", "out", "script False", "in"], heard);
    }
}
