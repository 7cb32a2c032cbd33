using Game;
using Runtime.Tests.Assets;

namespace Runtime.Tests.Actors;

public sealed class SceneAdditiveTests : AssetTest
{
    private static Scene? Square => Scenes.Find("square");

    [Fact]
    public void A_shared_scene_is_loaded_once_shows_for_any_enabled_user_and_goes_with_the_last()
    {
        var (first, second) = (AddUser(), AddUser());
        first.Enabled = second.Enabled = false;
        RunUntil(static () => Square is not null);
        RunSeconds(0.2f);
        var root = Assert.Single(Square!.Roots);
        Assert.False(root.ActiveSelf);

        first.Enabled = second.Enabled = true;
        EngineObject.DestroyNow(first);
        Frame.Run();
        Assert.True(root.ActiveSelf && !root.IsDestroyed);
        EngineObject.DestroyNow(second);
        Frame.Run();
        Assert.True(root.IsDestroyed);
        Assert.Null(Square);
    }

    [Fact]
    public void A_scene_whose_user_is_destroyed_during_the_load_is_unloaded_when_it_arrives()
    {
        EngineObject.DestroyNow(AddUser());
        RunUntil(static () => Square is not null);
        RunSeconds(0.2f);
        Assert.Null(Square);
    }

    private static SceneAdditive AddUser()
    {
        var holder = new GameObject("user");
        holder.SetActive(false);
        var user = holder.AddComponent<SceneAdditive>();
        user.sceneAsset = new AssetID("streets", "square.scene");
        holder.SetActive(true);
        return user;
    }
}
