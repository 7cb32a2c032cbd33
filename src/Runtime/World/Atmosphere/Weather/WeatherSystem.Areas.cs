using System.Numerics;
using SrpEngine;

namespace SRPWeatherSystem;

// The special areas, whose weathers lie over that of the queue.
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

    /// <summary>The ring of an area that the camera is in, and how far it has crossed that on its way to the core.</summary>
    private static (AreaGradientType Ring, float Progress) Locate(WeatherSpecialArea area, float distance)
    {
        var ringWidth = (area.rangeRadius - area.rangeLoop) / 2f;
        var fromCore = distance - area.rangeLoop;
        return fromCore <= 0f ? (AreaGradientType.Loop, 1f)
            : fromCore <= ringWidth ? (AreaGradientType.GradientToLoop, 1f - fromCore / ringWidth)
            : (AreaGradientType.WeatherToGradient, 2f - fromCore / ringWidth);
    }

    private int IndexOf(WeatherSpecialArea area) => specialAreas.FindIndex(listed => listed.weatherSpecialAreaID == area.weatherSpecialAreaID);

    private WeatherValues AddAreas(WeatherValues values)
    {
        // The earliest comes last. An area that begins inside another one then fades in over it.
        for (var i = specialAreas.Count - 1; i >= 0; i--)
        {
            var distance = Vector3.Distance(specialAreas[i].worldPos, cameraPosition);
            if (distance < specialAreas[i].rangeRadius)
                values = AddArea(specialAreas[i], distance, values);
        }
        return values;
    }

    private WeatherValues AddArea(WeatherSpecialArea area, float distance, in WeatherValues outside)
    {
        var (ring, progress) = Locate(area, distance);
        return ring switch
        {
            AreaGradientType.WeatherToGradient => WeatherValues.Lerp(outside, ReadShell(area, progress, outside), progress, scene),
            AreaGradientType.GradientToLoop => WeatherValues.Lerp(ReadShell(area, 1f, outside), ReadCore(area, progress, outside), progress, scene),
            _ => ReadCore(area, 1f, outside),
        };
    }

    private WeatherValues ReadShell(WeatherSpecialArea area, float fade, in WeatherValues outside)
    {
        var weather = weatherInfoDict.GetValueOrDefault(area.gradientWeatherID);
        return Read(weather, 1f, fade, outside) with { starIntensity = weather.starIntensity.ValueAt(1f) ?? outside.starIntensity };
    }

    private WeatherValues ReadCore(WeatherSpecialArea area, float fade, in WeatherValues outside) =>
        Read(weatherInfoDict.GetValueOrDefault(area.loopWeatherID), 1f, fade, outside);
}
