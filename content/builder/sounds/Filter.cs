namespace Korvo.ContentBuilder.Sounds;

using Korvo.Engine;

/// <summary>
/// A biquad filter, with the usual names of its coefficients. It is a struct that stores the last samples, so keep it in
/// a variable.
/// </summary>
struct Filter
{
    double _b0;
    double _b1;
    double _b2;
    double _a1;
    double _a2;

    // The state after the last sample, for the next one and the one after it.
    double _next;
    double _afterNext;

    public static Filter HighPass(double frequency, double q)
    {
        var (k, norm) = GetCoefficients(frequency, q);
        return Create(k, q, norm, b0: norm, b1: -2 * norm, b2: norm);
    }

    public static Filter LowPass(double frequency, double q)
    {
        var (k, norm) = GetCoefficients(frequency, q);
        return Create(k, q, norm, b0: k * k * norm, b1: 2 * k * k * norm, b2: k * k * norm);
    }

    /// <summary>Passes the frequencies around this one, like an object that resonates.</summary>
    public static Filter BandPass(double frequency, double q)
    {
        var (k, norm) = GetCoefficients(frequency, q);
        return Create(k, q, norm, b0: k / q * norm, b1: 0, b2: -k / q * norm);
    }

    /// <summary>Amplifies all frequencies above this one.</summary>
    public static Filter HighShelf(double frequency, double decibels, double q)
    {
        var (k, norm) = GetCoefficients(frequency, q);
        double high = Math.Pow(10, decibels / 20);
        double middle = Math.Sqrt(high) * k / q;
        return Create(
            k,
            q,
            norm,
            b0: (high + middle + k * k) * norm,
            b1: 2 * (k * k - high) * norm,
            b2: (high - middle + k * k) * norm
        );
    }

    /// <summary>Returns the values from which all coefficients are calculated, by the bilinear transform.</summary>
    static (double K, double Norm) GetCoefficients(double frequency, double q)
    {
        double k = Math.Tan(Math.PI * Math.Min(frequency, Instrument.MaxFrequency) / Mixer.SampleRate);
        return (k, 1 / (1 + k / q + k * k));
    }

    static Filter Create(double k, double q, double norm, double b0, double b1, double b2) =>
        new()
        {
            _b0 = b0,
            _b1 = b1,
            _b2 = b2,
            _a1 = 2 * (k * k - 1) * norm,
            _a2 = (1 - k / q + k * k) * norm,
        };

    /// <summary>Filters the next sample, in the transposed direct form II.</summary>
    public double Process(double sample)
    {
        double result = _b0 * sample + _next;
        _next = _b1 * sample - _a1 * result + _afterNext;
        _afterNext = _b2 * sample - _a2 * result;
        return result;
    }
}
