namespace Korvo.ContentBuilder.Sounds;

using Korvo.Engine;

/// <summary>A biquad filter. It is a struct that stores the last samples, so keep it in a variable.</summary>
struct Filter
{
    double _b0;
    double _b1;
    double _b2;
    double _a1;
    double _a2;
    double _first;
    double _second;

    public static Filter HighPass(double frequency, double sharpness)
    {
        var (k, share) = Prepare(frequency, sharpness);
        return From(k, sharpness, share, share, -2 * share, share);
    }

    public static Filter LowPass(double frequency, double sharpness)
    {
        var (k, share) = Prepare(frequency, sharpness);
        return From(k, sharpness, share, k * k * share, 2 * k * k * share, k * k * share);
    }

    /// <summary>Passes the frequencies around this one, like an object that resonates.</summary>
    public static Filter Band(double frequency, double sharpness)
    {
        var (k, share) = Prepare(frequency, sharpness);
        return From(k, sharpness, share, k / sharpness * share, 0, -k / sharpness * share);
    }

    /// <summary>Amplifies all frequencies above this one.</summary>
    public static Filter HighShelf(double frequency, double decibels, double sharpness)
    {
        var (k, share) = Prepare(frequency, sharpness);
        double high = Math.Pow(10, decibels / 20);
        double middle = Math.Sqrt(high) * k / sharpness;
        return From(
            k,
            sharpness,
            share,
            (high + middle + k * k) * share,
            2 * (k * k - high) * share,
            (high - middle + k * k) * share
        );
    }

    static (double K, double Share) Prepare(double frequency, double sharpness)
    {
        double k = Math.Tan(Math.PI * Math.Min(frequency, Instrument.Highest) / Mixer.SampleRate);
        return (k, 1 / (1 + k / sharpness + k * k));
    }

    static Filter From(double k, double sharpness, double share, double b0, double b1, double b2) =>
        new()
        {
            _b0 = b0,
            _b1 = b1,
            _b2 = b2,
            _a1 = 2 * (k * k - 1) * share,
            _a2 = (1 - k / sharpness + k * k) * share,
        };

    public double Next(double sample)
    {
        double result = _b0 * sample + _first;
        _first = _b1 * sample - _a1 * result + _second;
        _second = _b2 * sample - _a2 * result;
        return result;
    }
}
