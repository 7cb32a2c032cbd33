namespace Runtime.Tests.Ui;

public sealed class PrefabLoaderTests : AssetTest
{
    [Fact]
    public void A_failed_load_is_reported_and_a_later_one_calls_the_latest_waiter()
    {
        var holder = new GameObject("holder");
        holder.SetActive(false);
        var loader = holder.AddComponent<UIPrefabLoaderAsync>();
        var heard = new List<string>();
        loader.Wait(_ => heard.Add("outdated"));
        loader.Wait(instance => heard.Add(instance.Transform.GetChild(0).Name));
        loader.Prefab = new AssetID("props", "nothing.prefab");
        holder.SetActive(true);
        var errors = Array.Empty<string>();
        RunUntil(() => (errors = TakeErrors()).Length > 0);
        Assert.Contains("nothing.prefab", Assert.Single(errors));

        loader.Prefab = new AssetID("props", "lantern.prefab");
        foreach (var isActive in (bool[])[false, true, false, true])
        {
            holder.SetActive(isActive);
            loader.Enabled = false;
            loader.Enabled = true;
        }
        RunUntil(() => heard.Count > 0);
        Frame.Run();
        loader.Wait(_ => heard.Add("at once"));
        Assert.Equal(["Lamp", "at once"], heard);
        Assert.Equal(1, holder.Transform.ChildCount);
    }

    [Fact]
    public void A_referenced_prefab_is_instantiated_once_when_its_placeholder_is_first_shown()
    {
        var holder = EngineObject.Instantiate(Load("props", "holder.prefab").GetObject<GameObject>()!);
        var heard = new List<string>();
        holder.GetComponent<UIPrefabLoader>()!.Wait(instance => heard.Add(instance.Transform.GetChild(0).Name));
        Assert.Equal(0, holder.Transform.ChildCount);
        foreach (var isActive in (bool[])[true, false, true])
            holder.SetActive(isActive);
        Assert.Equal(["Lamp"], heard);
        Assert.Equal(1, holder.Transform.ChildCount);
    }

    [Fact]
    public void Who_waits_once_in_a_pooled_cell_is_called_also_if_the_cell_is_used_again_before_the_load_ends()
    {
        var prefab = GameObject.CreateInert("cell");
        prefab.AddComponent<UIPrefabLoaderAsync>().Prefab = new AssetID("props", "lantern.prefab");
        var cell = GameObjectPool.Instance.Spawn(prefab)!;
        var heard = new List<string>();
        cell.GetComponent<UIPrefabLoader>()!.Wait(instance => heard.Add(instance.Transform.GetChild(0).Name));
        GameObjectPool.Instance.Free(cell);
        Assert.Same(cell, GameObjectPool.Instance.Spawn(prefab));
        RunUntil(() => cell.Transform.ChildCount > 0);
        Assert.Equal(["Lamp"], heard);
    }

    protected override void MakePackagedFiles()
    {
        WriteGame("props/holder.prefab", """{ "active": false, "Brennik.UIPrefabLoaderSync": { "prefab": "lantern.prefab" } }""");
        base.MakePackagedFiles();
    }

    [Fact]
    public void A_loader_that_a_script_adds_waits_for_its_prefab_and_shows_the_last_one_that_it_gets()
    {
        var loader = new GameObject("holder").AddComponent<UIPrefabLoaderAsync>();
        Frame.Run();
        var heard = "";
        loader.Wait(instance => heard = instance.Transform.GetChild(0).Name);
        loader.Prefab = new AssetID("streets", "street.prefab");
        loader.Prefab = new AssetID("props", "lantern.prefab");
        RunUntil(() => heard.Length > 0);
        Assert.Equal("Lamp", heard);
    }
}
