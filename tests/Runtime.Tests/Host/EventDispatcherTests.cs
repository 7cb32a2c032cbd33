using Game;

namespace Runtime.Tests.Host;

public sealed class EventDispatcherTests : HostTest
{
    [Fact]
    public void Events_of_a_frame_arrive_in_one_call_with_the_disabled_ones_first()
    {
        Play("""
            log = {}
            function EnableGameObjAttachEvent(list) log[#log + 1] = "on " .. #list end
            function DisableGameObjAttachEvent(list) log[#log + 1] = "off " .. #list end
            function DestroyGameObjAttachEvent(ids) log[#log + 1] = "gone " .. #ids .. " " .. ids[0] end
            """);
        var points = Enumerable.Range(0, 300).Select(_ => new GameObject("point").AddComponent<GameObjectAttach>()).ToArray();
        Frame.Run();
        points[0].Enabled = false;
        points[0].Enabled = true;
        var id = points[1].InstanceId;
        EngineObject.DestroyNow(points[1].GameObject);
        Frame.Run();
        Assert.Equal($"on 300,off 2,on 1,gone 1 {id}", Lua("return table.concat(log, ',')"));
    }

    [Fact]
    public void A_component_enabled_and_disabled_in_one_frame_ends_disabled()
    {
        Play("""
            known = 0
            function EnableGameObjAttachEvent(list) known = known + #list end
            function DisableGameObjAttachEvent(list) known = known - #list end
            """);
        var point = new GameObject("point").AddComponent<GameObjectAttach>();
        Frame.Run();
        Assert.Equal(1.0, State["known"]);
        point.Enabled = false;
        point.Enabled = true;
        point.Enabled = false;
        Frame.Run();
        Assert.InRange((double)State["known"]!, -1.0, 0.0);
    }

    [Fact]
    public void What_a_handler_causes_waits_for_the_next_frame_and_a_failing_one_gets_each_event_once_more()
    {
        Play("""
            count = 0
            function EnableGameObjAttachEvent(list)
                count = count + #list
                if count == 1 then make() end
                error("handler")
            end
            function EnableLoadRawImageEvent(list) images = #list end
            """);
        State["make"] = (Action)(() => new GameObject("second").AddComponent<GameObjectAttach>());
        new GameObject("first").AddComponent<GameObjectAttach>();
        new GameObject("image").AddComponent<LoadRawImage>();
        Frame.Run();
        Assert.Equal(1.0, State["images"]);
        foreach (var count in (double[])[3.0, 4.0, 4.0])
        {
            Frame.Run();
            Assert.Equal(count, State["count"]);
        }
        Assert.Single(TakeErrors());
    }

    [Fact]
    public void An_event_that_failed_once_comes_again_whatever_became_of_older_ones()
    {
        Play("""
            seen = ""
            function EnableGameObjAttachEvent(list)
                for _, point in iter(list) do seen = seen .. point.name end
                seen = seen .. " "
                error("handler")
            end
            """);
        var (a, b) = (Add("a"), Add("b"));
        Frame.Run();
        a.SetActive(false);
        Add("c");
        Frame.Run();
        b.SetActive(false);
        a.SetActive(true);
        Frame.Run();
        Frame.Run();
        Frame.Run();
        Assert.Equal("ab bc ca a ", State["seen"]);
        Assert.Single(TakeErrors());

        static GameObject Add(string name) => new GameObject(name).AddComponent<GameObjectAttach>().GameObject;
    }
}
