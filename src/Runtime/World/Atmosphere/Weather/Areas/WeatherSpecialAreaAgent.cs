namespace SRPWeatherSystem;

/// <summary>Places a weather area where its object stands when it is enabled.</summary>
public sealed class WeatherSpecialAreaAgent : Behaviour
{
    public WeatherSpecialArea? weatherSpecialArea;

    /// <summary>A display option of authoring tools.</summary>
    public bool drawRange = true;

    /// <summary>The area, which a host may ask for before this agent is enabled.</summary>
    internal WeatherSpecialArea Area => weatherSpecialArea ??= new WeatherSpecialArea();

    protected override void OnEnable() => Area.worldPos = Transform.Position;
}
