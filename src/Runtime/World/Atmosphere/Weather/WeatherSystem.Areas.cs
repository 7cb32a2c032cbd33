using System.Numerics;

namespace SRPWeatherSystem;

// The special areas, and the progress values that they override.
public sealed partial class WeatherSystem
{
    private readonly List<WeatherSpecialArea> specialAreas = [];

    /// <summary>Adds an area, unless one with its id is listed or it names an unknown weather. Where areas overlap, the earlier wins.</summary>
    public void AddWeatherSpecialArea(WeatherSpecialArea area)
    {
        if (IndexOf(area) >= 0 || !IsKnown(area.gradientWeatherID) || !IsKnown(area.loopWeatherID))
            return;
        specialAreas.Add(area);
        Log.Info("加入了特殊区域");
    }

    public void RemoveWeatherSpecialArea(WeatherSpecialArea area)
    {
        if (IndexOf(area) is >= 0 and var index)
            specialAreas.RemoveAt(index);
    }

    /// <summary>Removes all areas.</summary>
    public void Clear() => specialAreas.Clear();

    // What has no length is complete at once.
    private static float Fraction(float elapsed, float length) => length > 0f ? elapsed / length : 1f;

    private int IndexOf(WeatherSpecialArea area) => specialAreas.FindIndex(listed => listed.weatherSpecialAreaID == area.weatherSpecialAreaID);

    private void UpdateProgress(Vector3 cameraPosition)
    {
        var state = weatherContext;
        state.weatherProg = Fraction(weatherPassTime, curWeather.timeLength);
        state.dayProg = Fraction(dayPassTime, weatherConfig.dayLength);
        state.lastWeatherProg = 1f;
        state.gradientProg = MathF.Min(Fraction(weatherPassTime, curWeather.gradientTime), 1f);
        state.needGradient = true;
        state.weatherSpecialArea = null;
        (state.areaType, state.lastAreaWeather, state.areaWeather) = (AreaGradientType.None, lastWeather, curWeather);
        foreach (var area in specialAreas)
        {
            var distance = Vector3.Distance(area.worldPos, cameraPosition);
            if (distance < area.rangeRadius)
            {
                EnterArea(area, distance);
                return;
            }
        }
    }

    private void EnterArea(WeatherSpecialArea area, float distance)
    {
        var state = weatherContext;
        var ringWidth = (area.rangeRadius - area.rangeLoop) / 2f;
        var fromCore = distance - area.rangeLoop;
        var gradientWeather = weatherInfoDict.GetValueOrDefault(area.gradientWeatherID);
        state.weatherSpecialArea = area;
        if (fromCore > 0f && fromCore > ringWidth)
        {
            (state.areaType, state.lastAreaWeather, state.areaWeather) = (AreaGradientType.WeatherToGradient, curWeather, gradientWeather);
            state.sGradientProg = 1f - (fromCore - ringWidth) / ringWidth;
            state.sWeatherProg = 1f;
            return;
        }
        (state.lastAreaWeather, state.areaWeather) = (gradientWeather, weatherInfoDict.GetValueOrDefault(area.loopWeatherID));
        state.weatherProg = 1f;
        state.needGradient = fromCore > 0f;
        state.areaType = state.needGradient ? AreaGradientType.GradientToLoop : AreaGradientType.Loop;
        if (state.needGradient)
            state.gradientProg = 1f - fromCore / ringWidth;
    }
}
