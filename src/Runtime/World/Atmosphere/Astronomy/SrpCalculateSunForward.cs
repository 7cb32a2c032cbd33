/*
 * Computes where the sun stands for a time and place, and when it rises and sets.
 * CalculateSunForward goes from days to mean anomaly, ecliptic longitude, declination and right
 * ascension, then to azimuth, altitude and a direction vector. For the times it finds the nearest
 * solar noon and the moment the sun sinks past an altitude, and mirrors that moment around noon
 * for the morning. Inputs and results share one SunInfo, while the helpers are pure functions.
 */
using System.Numerics;
using static System.Math;

namespace SrpEngine.SrpFeatures;

/// <summary>The low-precision formulas for the sun's position, rise and set. Angles are in radians, days count from J2000.0.</summary>
public static class SrpCalculateSunForward
{
    private const double degreesToRadians = PI / 180;
    private const double dayMs = 86_400_000;
    private const double j0 = 0.0009;
    private const double j1970 = 2440587.5;
    private const double j2000 = 2451545;
    /// <summary>
    /// Equals -10957.5, the shift from days since the Unix epoch to days since J2000.0.
    /// </summary>
    private const double jDiff = j1970 - j2000;
    private const double Perihelion = 102.9372 * degreesToRadians;
    private const double SunsetAltitude = -0.8 * degreesToRadians;
    private const double TwilightAltitude = -10 * degreesToRadians;

    /// <summary>Fills in the results. Where the sun never rises or sets, as in polar day and night, those times keep their values.</summary>
    public static void CalculateSunForward(SunInfo sunInfo, float rotateYDegrees)
    {
        // DateTime must hold UTC, because the subtraction ignores its Kind.
        var days = (sunInfo.DateTime - DateTime.UnixEpoch).TotalMilliseconds / dayMs + jDiff;
        var tilt = degreesToRadians * sunInfo.AxisTilt;
        // Longitude counts east as positive, but the formulas count west: -111.891 degrees becomes
        // about 1.953.
        var west = -degreesToRadians * sunInfo.Longitude;
        var latitude = degreesToRadians * sunInfo.Latitude;
        sunInfo.JulianDays = days;
        var anomaly = sunInfo.SolarMeanAnomaly = SolarMeanAnomaly(days);
        var longitude = sunInfo.EclipticLongitude = EclipticLongitude(anomaly);
        var declination = sunInfo.Declination = Declination(tilt, longitude, 0);
        sunInfo.RightAscension = RightAscension(tilt, longitude, 0);
        // The right ascension is already taken off, so the stored value is the hour angle that
        // Azimuth and Altitude expect.
        sunInfo.SiderealTime = SiderealTime(days, west) - sunInfo.RightAscension;
        sunInfo.Azimuth = Azimuth(sunInfo.SiderealTime, latitude, declination);
        sunInfo.Altitude = Altitude(sunInfo.SiderealTime, latitude, declination);
        ConvertAzimuthAtltitudeToUnitVector(sunInfo.Azimuth, sunInfo.Altitude, out var towardsSun);
        // The vector points to the sun. The turn around the vertical axis fits the compass to the
        // scene and leaves the altitude alone.
        sunInfo.UnitVectorUp = Vector3.Transform(towardsSun, Rotations.AngleAxis(rotateYDegrees, Vector3.UnitY));
        sunInfo.UnitVectorDown = -sunInfo.UnitVectorUp;

        var cycle = JulianCycle(days, west);
        var noon = SolarTransit(ApproxTransit(0, west, cycle), anomaly, longitude);
        SetTimes(TwilightAltitude, ref sunInfo.Dawn, ref sunInfo.Dusk);
        SetTimes(SunsetAltitude, ref sunInfo.SunRise, ref sunInfo.SunSet);

        void SetTimes(double altitude, ref TimeSpan morning, ref TimeSpan evening)
        {
            // The hour angle from Acos is never negative, so this is the evening passage. If it
            // comes a quarter of a day after noon, the morning one is put a quarter before.
            var setting = JulianDateForSunAltitude(altitude, west, latitude, declination, cycle, anomaly, longitude);
            // NaN means that the sun stays above or below the altitude all day. The results are
            // UTC times of day without a date, so in western longitudes the evening can be a
            // smaller value than the morning.
            if (double.IsFinite(setting))
                (morning, evening) = (JulianToDateTime(noon - (setting - noon)).TimeOfDay, JulianToDateTime(setting).TimeOfDay);
        }
    }

    public static double SolarMeanAnomaly(double days) => degreesToRadians * (357.5291 + 0.98560028 * days);

    public static double EclipticLongitude(double anomaly)
    {
        var equationOfCenter = degreesToRadians * (1.9148 * Sin(anomaly) + 0.02 * Sin(2 * anomaly) + 0.0003 * Sin(3 * anomaly));
        // The half turn changes the Earth's direction from the sun into the sun's direction from
        // the Earth.
        return equationOfCenter + anomaly + Perihelion + PI;
    }

    /// <summary>
    /// This latitude is measured from the ecliptic, not the observer's. The sun has 0, which leaves
    /// Asin(Sin(tilt) * Sin(longitude)): at a longitude of 90 degrees the declination equals the
    /// tilt.
    /// </summary>
    public static double Declination(double tilt, double longitude, double latitude) =>
        Asin(Sin(latitude) * Cos(tilt) + Cos(latitude) * Sin(tilt) * Sin(longitude));

    public static double RightAscension(double tilt, double longitude, double latitude) =>
        Atan2(Sin(longitude) * Cos(tilt) - Tan(latitude) * Sin(tilt), Cos(longitude));

    public static double SiderealTime(double days, double west) => degreesToRadians * (280.16 + 360.9856235 * days) - west;

    /// <summary>
    /// Measured from south and positive towards west: 0 at noon if the sun passes south of the
    /// observer.
    /// </summary>
    public static double Azimuth(double hourAngle, double latitude, double declination) =>
        Atan2(Sin(hourAngle), Cos(hourAngle) * Sin(latitude) - Tan(declination) * Cos(latitude));

    /// <summary>
    /// Rounding can push the sum just past 1, where Asin would give NaN.
    /// </summary>
    public static double Altitude(double hourAngle, double latitude, double declination) =>
        Asin(Clamp(Sin(latitude) * Sin(declination) + Cos(latitude) * Cos(declination) * Cos(hourAngle), -1, 1));

    public static void ConvertAzimuthAtltitudeToUnitVector(double azimuth, double altitude, out Vector3 vector) =>
        vector = new((float)Sin(azimuth) * (float)Cos(altitude), (float)Sin(altitude), (float)Cos(azimuth) * (float)Cos(altitude));

    /// <summary>
    /// The whole number of the solar noon nearest to days. ApproxTransit adds back the same terms:
    /// with west 0, 100.3 gives cycle 100 and a noon at 100.0009.
    /// </summary>
    public static double JulianCycle(double days, double west) => Round(days - j0 - west / Tau);

    /// <summary>
    /// An hour angle of 0 gives noon itself, and PI / 2 gives a quarter of a day later.
    /// </summary>
    public static double ApproxTransit(double hourAngle, double west, double cycle) => (hourAngle + west) / Tau + j0 + cycle;

    /// <summary>
    /// Takes the approximate transit as days and returns a full Julian date. The two sine terms
    /// shift it by at most 0.0122 days, about 18 minutes.
    /// </summary>
    public static double SolarTransit(double days, double anomaly, double longitude) => days + j2000 + 0.0053 * Sin(anomaly) + 0.0069 * Sin(-2 * longitude);

    /// <summary>NaN if the sun doesn't pass that altitude.</summary>
    public static double HourAngle(double altitude, double latitude, double declination) =>
        Acos((Sin(altitude) - Sin(latitude) * Sin(declination)) / (Cos(latitude) * Cos(declination)));

    public static double JulianDateForSunAltitude(double altitude, double west, double latitude, double declination, double cycle, double anomaly, double longitude) =>
        SolarTransit(ApproxTransit(HourAngle(altitude, latitude, declination), west, cycle), anomaly, longitude);

    /// <summary>
    /// Rounds to whole milliseconds; the result has the UTC kind of UnixEpoch.
    /// </summary>
    public static DateTime JulianToDateTime(double julianDate) => DateTime.UnixEpoch.AddMilliseconds(Round((julianDate - j1970) * dayMs));
}
