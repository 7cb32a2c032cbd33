namespace SRPWeatherSystem;

/// <summary>Runs while a weather of its type is the current one.</summary>
public interface IWeather
{
    /// <summary>A weather of this type begins, and lasts that many seconds.</summary>
    void Init(float weatherEndTime)
    {
    }

    void Update(float deltaTime)
    {
    }
}
