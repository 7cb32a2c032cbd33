using SrpEngine;

/// <summary>A hemisphere for a star material, which stays around the main camera.</summary>
public sealed class QZStars : Behaviour
{
    protected override void OnEnable() => SkyMeshes.UseHemisphere(GameObject);

    protected override void OnFrame() => SkyMeshes.FollowMainCamera(Transform);
}
