using System.Numerics;

namespace SrpEngine.SrpFeatures;

/// <summary>The inputs and results of one calculation of the sun's position. Results are in radians and UTC.</summary>
public sealed class SunInfo
{
    /// <summary>Taken as UTC, whatever its kind.</summary>
    public DateTime DateTime;

    /// <summary>Degrees, north positive.</summary>
    public double Latitude;

    /// <summary>Degrees, east positive.</summary>
    public double Longitude;

    /// <summary>The obliquity of the ecliptic, in degrees.</summary>
    public double AxisTilt;

    /// <summary>Towards the sun.</summary>
    public Vector3 UnitVectorUp;

    public Vector3 UnitVectorDown;
    public TimeSpan Dawn;
    public TimeSpan SunRise;
    public TimeSpan SunSet;
    public TimeSpan Dusk;

    /// <summary>Days since the epoch J2000.0.</summary>
    public double JulianDays;

    public double Declination;
    public double RightAscension;

    /// <summary>From south (+z) towards west (+x).</summary>
    public double Azimuth;

    public double Altitude;
    public double SolarMeanAnomaly;
    public double EclipticLongitude;

    /// <summary>The local hour angle: sidereal time less right ascension.</summary>
    public double SiderealTime;
}
