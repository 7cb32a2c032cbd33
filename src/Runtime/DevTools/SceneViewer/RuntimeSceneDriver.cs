using System.Globalization;

namespace Brennik;

/// <summary>The test character that the scene viewer puts into a map.</summary>
[ScriptOpen]
public sealed class RuntimeSceneDriver : TestCharacterDriver
{
    /// <summary>The name of a role's test controller among the built-in assets; roles are numbered in thousands.</summary>
    public static string GetAnimatorOCPath(string asset, string single)
    {
        var role = int.TryParse(asset.Replace(".prefab", ""), CultureInfo.InvariantCulture, out var number) ? number / 1000 : 0;
        return $"TestController/Role/{role}_ Controller{single}";
    }

    protected override void OnCreate()
    {
        var actor = Spawn(new AssetID("actors/role/1201001_prefab", "1201001.prefab"));
        if (Player != null)
            InstantiatePrefab("misc/projector_prefab", "HardShadowProjector.prefab").OrNull()?.GetComponent<ShadowProjector>().OrNull()?.SetTarget(Player.Transform);

        // A game without test controllers keeps the prefab's own.
        var controller = ProgramAssets.Load<AnimatorControllerAsset>(GetAnimatorOCPath(actor.AssetName, "2"));
        if (Animator != null && controller != null)
            Animator.Controller = controller;
    }

    protected override void OnGui() => DrawPanels(maxSpeed: 20f, size: 104f);
}
