using System.Numerics;

namespace SrpEngine.SrpFeatures;

/// <summary>A calendar clock and a place on Earth, which turn the current sun body to where the real sun would be.</summary>
public class SrpDayNightCycleProfile : DataAsset
{
    public const float SecondsPerDay = 86400f;

    /// <summary>The time zone offset that stands for "derive it from the longitude".</summary>
    public const int AutomaticTimeZone = -1111;

    private const int SecondsPerHour = 3600;

    // The calendar stays a year inside what DateTime holds, so that time zones and sunsets can't leave that.
    private const int FirstYear = 2;
    private const int LastYear = 9998;

    // The sun body's radius and distance, as fractions of the camera's far distance.
    private const float SunScale = 0.36f;
    private const float SunDistance = 0.288f;

    // It starts high, so that the first update comes at once.
    private float accumulatedTime = 10f;

    /// <summary>Clock seconds for each real second.</summary>
    public float Speed = 10f;

    public float NightSpeed = 10f;

    /// <summary>The real seconds between updates.</summary>
    public float UpdateInterval = 0.03f;

    /// <summary>Local time, in seconds after midnight.</summary>
    public float TimeOfDay = SecondsPerDay / 2f;

    public int Year = 2000;
    public int Month = 9;
    public int Day = 21;
    public bool AdjustDateWhenDayEnds = true;

    /// <summary>Local time less UTC.</summary>
    public int TimeZoneOffsetSeconds = -21600;

    public double Latitude = 40.7608;
    public double Longitude = -111.891;
    public float AxisTilt = 23.439f;

    public SunInfo SunData { get; } = new();

    /// <summary>At exactly 1 the clock runs at <see cref="NightSpeed"/>.</summary>
    public float NightMultiplier { get; set; }

    /// <summary>The time of day as of the clock's last advance.</summary>
    public TimeSpan TimeOfDayTimespan { get; set; }

    public TimeSpan TimeOfDayTimeSpan
    {
        get => TimeSpan.FromMilliseconds(Math.Round(TimeOfDay * 1000.0));
        set => TimeOfDay = (float)value.TotalSeconds;
    }

    /// <summary>The clock's date and time. A value that is set is converted to the device's time zone.</summary>
    public DateTime DateTime
    {
        get => DateTime.SpecifyKind(Midnight.AddTicks(TimeOfDayTimeSpan.Ticks % TimeSpan.TicksPerDay), DateTimeKind.Local);
        set
        {
            var local = value.ToLocalTime();
            (Year, Month, Day) = local;
            TimeOfDayTimeSpan = local.TimeOfDay;
        }
    }

    protected virtual SrpSunObject? CurrentSun => VolumLightSys.Instance.sunObject;

    private DateTime Midnight
    {
        get
        {
            var (year, month) = (Math.Clamp(Year, FirstYear, LastYear), Math.Clamp(Month, 1, 12));
            return new DateTime(year, month, Math.Clamp(Day, 1, DateTime.DaysInMonth(year, month)), 0, 0, 0, DateTimeKind.Utc);
        }
    }

    /// <summary>A zero direction leaves the body as it is.</summary>
    public static void SetCelestialObjectForward(QZCelestialObject obj, Vector3 transformForward)
    {
        if (!transformForward.IsNear(Vector3.Zero))
            obj.Transform.Forward = transformForward;
    }

    /// <summary>Called in each frame; acts once in each <see cref="UpdateInterval"/>.</summary>
    public void UpdateFromProfile(bool updateTimeOfDay)
    {
        if (CurrentSun == null)
        {
            Log.Info("UpdateFromProfile fail");
            return;
        }
        accumulatedTime += Time.DeltaTime;
        if (accumulatedTime <= UpdateInterval)
            return;
        UpdateTimeOfDay(updateTimeOfDay);
        UpdateSuns(CurrentSun);
        accumulatedTime = 0f;
    }

    public void UpdateTimeZone()
    {
        if (TimeZoneOffsetSeconds == AutomaticTimeZone)
            TimeZoneOffsetSeconds = (int)(Longitude * 24 / 360) * SecondsPerHour;
    }

    public void UpdateTimeOfDay(bool updateTimeOfDay)
    {
        UpdateTimeZone();
        if (!updateTimeOfDay)
            return;
        TimeOfDay += (NightMultiplier == 1f ? NightSpeed : Speed) * accumulatedTime;
        var days = MathF.Floor(TimeOfDay / SecondsPerDay);
        TimeOfDay -= days * SecondsPerDay;
        if (AdjustDateWhenDayEnds && days != 0f)
            (Year, Month, Day) = Midnight.AddDays(days);
        TimeOfDayTimespan = TimeOfDayTimeSpan;
    }

    public void UpdateSuns(SrpSunObject? sun)
    {
        if (sun == null)
        {
            Log.Info("UpdateSuns erro");
            return;
        }
        SunData.DateTime = Midnight.AddSeconds((double)TimeOfDay - TimeZoneOffsetSeconds);
        (SunData.Latitude, SunData.Longitude, SunData.AxisTilt) = (Latitude, Longitude, AxisTilt);
        SrpCalculateSunForward.CalculateSunForward(SunData, sun.RotateYDegrees);
        SetCelestialObjectForward(sun, SunData.UnitVectorDown);
    }

    /// <summary>Puts the current sun body on the side that the light comes from, sized by the camera's view distance.</summary>
    public virtual void SetSkySphereScalesAndPositions(Camera camera, Vector3 sunOffsetControl)
    {
        if (CurrentSun == null)
            return;
        var body = CurrentSun.Transform;
        body.Position = camera.ViewPosition - SunDistance * camera.Far * body.Forward - sunOffsetControl;
        body.LocalScale = new Vector3(SunScale * camera.Far);
    }
}
