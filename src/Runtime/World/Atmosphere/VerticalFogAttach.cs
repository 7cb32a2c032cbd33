namespace Brennik;

/// <summary>Lets a second camera render with the scene's one <see cref="VerticalFog"/>.</summary>
public sealed class VerticalFogAttach : Behaviour
{
    private VerticalFog? vertical_fog;

    protected override void OnStart()
    {
        var found = Scenes.FindAll<VerticalFog>();
        if (found.Length == 1)
        {
            vertical_fog = found[0];
            return;
        }
        foreach (var fog in found)
            Log.Error($"Single VerticalFog Expected! Multi In{fog.Name}", fog);
    }

    protected override void OnBeforeCull() => vertical_fog.OrNull()?.UpdateShaderSetting();

    protected override void OnAfterRender() => vertical_fog.OrNull()?.SwitchOff();
}
